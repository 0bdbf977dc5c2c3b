#include "write/ctrl/layout/LineContext.h"

#include "math/ctrl/layout/MathLayoutBuilder.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

namespace qro_write_ctrl {

LineContext::LineContext(WriteDocumentSession& session, Mode mode) : StoryContext(session, mode) {}

LineContext::~LineContext() = default;

WriteTextLayoutBuilder& LineContext::GetTextLayoutBuilder() {
    if (!textLayoutBuilder_) {
        textLayoutBuilder_ =
            std::make_unique<WriteTextLayoutBuilder>(*this, WriteTextLayoutBuilder::PARAGRAPH);
    }
    return *textLayoutBuilder_;
}

qro_math_ctrl::MathLayoutBuilder& LineContext::GetMathLayoutBuilder() {
    if (!mathLayoutBuilder_)
        mathLayoutBuilder_ = std::make_unique<qro_math_ctrl::MathLayoutBuilder>();
    return *mathLayoutBuilder_;
}

}  // namespace qro_write_ctrl
