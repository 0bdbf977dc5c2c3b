/*
 * Creates the paragraph text builder on the first request and returns the same one afterwards.
 */
#include "write/ctrl/layout/LineContext.h"

#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

namespace qro_write_ctrl {

LineContext::LineContext(PagedSession& session, Mode mode) : StoryContext(session, mode) {}

// Defined here because unique_ptr needs the builder's full type to delete it.
LineContext::~LineContext() = default;

WriteTextLayoutBuilder& LineContext::GetTextLayoutBuilder() {
    if (!textLayoutBuilder_) {
        textLayoutBuilder_ =
            std::make_unique<WriteTextLayoutBuilder>(*this, WriteTextLayoutBuilder::PARAGRAPH);
    }
    return *textLayoutBuilder_;
}

}  // namespace qro_write_ctrl
