#include "write/ctrl/layout/LayoutContext.h"

#include "common/renderer/CompatSpaceWidth.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "math/ctrl/layout/MathLayoutBuilder.h"
#include "write/ctrl/layout/floating/WriteShapeTextBoxLayoutBuilder.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

LayoutContext::LayoutContext(WriteDocumentSession& session, Mode mode)
    : mode(mode),
      session_(session),
      document_(*session.GetDocument()),
      view_(*session.GetDocumentView()),
      bodyNode_(document_.GetMainStory()->GetRootNode()),
      compatSettings_(document_.GetDocProperties().GetCompatibilityProperties()),
      formatResolver_(std::make_unique<qro_write_filter::WriteFormatResolveHandler>(document_)),
      shapeLayoutContext_(std::make_unique<qro_drawing_ctrl::LayoutContext>()) {
    if (compatSettings_ && compatSettings_->GetBalanceSingleByteDoubleByteWidth())
        compatSpaceWidth_ = std::make_unique<qro_renderer::CompatSpaceWidth>();
    shapeLayoutContext_->SetTextBoxLayoutBuilder(new WriteShapeTextBoxLayoutBuilder(*this));
}

LayoutContext::~LayoutContext() = default;

qro_write::FormatManager& LayoutContext::GetFormatManager() const {
    return document_.GetFormatManager();
}

qro_write_filter::WriteFormatResolveHandler& LayoutContext::GetNumberingFormatResolver() {
    if (!numberingFormatResolver_) {
        numberingFormatResolver_ =
            std::make_unique<qro_write_filter::WriteFormatResolveHandler>(document_);
    }
    return *numberingFormatResolver_;
}

qro_renderer::FontSizeStorage& LayoutContext::GetFontSizeStorage() const {
    return view_.GetFontSizeStorage();
}

ParagraphTabsCacheManager& LayoutContext::GetTabsCache() const {
    return view_.GetTabsCacheManager();
}

HeaderFooterLayoutBuilder& LayoutContext::GetHeaderFooterLayoutBuilder() {
    if (!headerFooterBuilder_)
        headerFooterBuilder_ = std::make_unique<HeaderFooterLayoutBuilder>(session_);
    return *headerFooterBuilder_;
}

WriteTextLayoutBuilder& LayoutContext::GetTextLayoutBuilder() {
    if (!textLayoutBuilder_) {
        textLayoutBuilder_ =
            std::make_unique<WriteTextLayoutBuilder>(*this, WriteTextLayoutBuilder::PARAGRAPH);
    }
    return *textLayoutBuilder_;
}

qro_math_ctrl::MathLayoutBuilder& LayoutContext::GetMathLayoutBuilder() {
    if (!mathLayoutBuilder_)
        mathLayoutBuilder_ = std::make_unique<qro_math_ctrl::MathLayoutBuilder>();
    return *mathLayoutBuilder_;
}

qro_write::DrawingContainer* LayoutContext::GetDrawingContainer() const {
    if (rootNodes.IsEmpty())
        return nullptr;
    return document_.GetDrawingGroupContainer().GetDrawingContainer(
        GetDrawingContainerIndex(rootNodes.GetValues()));
}

bool LayoutContext::IsSkipHidden() const {
    return document_.GetDocProperties().GetView() == qro_write::DocProperties::VIEW_PRINT;
}

void LayoutContext::AdoptSettings(const LayoutContext& caller) {
    mode = caller.mode;
    pausePollInterval = caller.pausePollInterval;
    gridType = caller.gridType;
    gridLinePitch = caller.gridLinePitch;
    gridCharPitch = caller.gridCharPitch;
    pageNumber = caller.pageNumber;
    pageBodyHeight = caller.pageBodyHeight;
}

qro_write::Story* LayoutContext::GetStory() const {
    return storyIds_.empty() ? nullptr : document_.GetStory(storyIds_.back());
}

void LayoutContext::SelectStory() {
    const qro_write::Story* story = GetStory();
    storyLength = story ? static_cast<int>(story->GetRootNode()->GetSize()) : 0;
    numberingContext = story ? session_.GetNumberingContext(storyIds_.back()) : nullptr;
}

LayoutContext::StoryScope::StoryScope(LayoutContext& context, int storyId) : context_(context) {
    context_.storyIds_.push_back(storyId);
    context_.SelectStory();
}

LayoutContext::StoryScope::~StoryScope() {
    context_.storyIds_.pop_back();
    context_.SelectStory();
}

}  // namespace qro_write_ctrl
