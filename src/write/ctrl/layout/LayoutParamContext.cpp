/*
 * Keeps the format state of a layout pass as a stack. Each entry pairs a format resolver with the
 * paragraph reader that is built on it. The constructor pushes the entry for the document itself,
 * a FormatScope pushes a fresh one for as long as it lives, and both getters answer from the top.
 */
#include "write/ctrl/layout/LayoutParamContext.h"

#include "common/renderer/CompatSpaceWidth.h"
#include "write/ctrl/WriteDocumentSession.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/DocProperties.h"
#include "write/model/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

struct LayoutParamContext::FormatContext {
    explicit FormatContext(qro_write::Document& document)
        : resolver(document),
          reader(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(
              resolver,
              document.GetDocProperties().GetView() == qro_write::DocProperties::VIEW_PRINT)) {}

    // Must stay declared before the reader, which is created from it: members are initialised in
    // this order and destroyed in reverse.
    qro_write_filter::WriteFormatResolveHandler resolver;
    std::unique_ptr<IWriteParagraphReader> reader;
};

LayoutParamContext::LayoutParamContext(WriteDocumentSession& session)
    : session_(session), document_(*session.GetDocument()) {
    const qro_write::CompatibilityProperties* settings =
        document_.GetDocProperties().GetCompatibilityProperties();
    if (settings && settings->GetBalanceSingleByteDoubleByteWidth())
        compatSpaceWidth_ = std::make_unique<qro_renderer::CompatSpaceWidth>();
    // This entry stays at the bottom, so back() is valid outside of any scope too.
    formatContexts_.push_back(std::make_unique<FormatContext>(document_));
}

LayoutParamContext::~LayoutParamContext() = default;

LayoutParamContext::FormatScope::FormatScope(LayoutParamContext& context) : context_(context) {
    context_.formatContexts_.push_back(std::make_unique<FormatContext>(context_.document_));
}

LayoutParamContext::FormatScope::~FormatScope() {
    // Removes whatever is on top, so scopes have to end in the reverse order of their creation.
    context_.formatContexts_.pop_back();
}

qro_write_filter::WriteFormatResolveHandler& LayoutParamContext::GetFormatResolver() const {
    return formatContexts_.back()->resolver;
}

IWriteParagraphReader& LayoutParamContext::GetReader() const {
    return *formatContexts_.back()->reader;
}

void LayoutParamContext::Clear() {
    shapeInfo_.reset();
    items_.clear();
    hitChain.clear();
}

void LayoutParamContext::SetShapeInfo(const ShapeInfo& info) {
    shapeInfo_ = std::make_unique<ShapeInfo>(info);
}

}  // namespace qro_write_ctrl
