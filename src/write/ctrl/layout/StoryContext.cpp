/*
 * Keeps track of the story that a pass is laying out while stories nest. A StoryScope pushes an id
 * when it begins and pops it when it ends, and both times SelectStory derives the length and the
 * numbering context again from the innermost id. The drawing container is looked up by the
 * separate stack of root nodes instead.
 */
#include "write/ctrl/layout/StoryContext.h"

#include "drawing/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_write_filter::WriteFormatResolveHandler;

StoryContext::StoryContext(PagedSession& session, Mode mode)
    : PassContext(session, mode),
      formatResolver_(std::make_unique<WriteFormatResolveHandler>(GetDocument())),
      shapeLayoutContext_(std::make_unique<qro_drawing_ctrl::LayoutContext>()) {}

StoryContext::~StoryContext() = default;

// Built on first use and then kept as long as the context.
WriteFormatResolveHandler& StoryContext::GetNumberingFormatResolver() {
    if (!numberingFormatResolver_)
        numberingFormatResolver_ = std::make_unique<WriteFormatResolveHandler>(GetDocument());
    return *numberingFormatResolver_;
}

qro_write::DrawingContainer* StoryContext::GetDrawingContainer() const {
    if (rootNodes.IsEmpty())
        return nullptr;
    return GetDocument().GetDrawingGroupContainer().GetDrawingContainer(
        GetDrawingContainerIndex(rootNodes.GetValues()));
}

qro_write::Story* StoryContext::GetStory() const {
    return storyIds_.empty() ? nullptr : GetDocument().GetStory(storyIds_.back());
}

void StoryContext::SelectStory() {
    const qro_write::Story* story = GetStory();
    // Without a story the length is 0 and the numbering context null, so nothing of the previous
    // story stays behind.
    storyLength = story ? static_cast<int>(story->GetRootNode()->GetSize()) : 0;
    numberingContext = story ? GetSession().GetNumberingContext(storyIds_.back()) : nullptr;
}

StoryContext::StoryScope::StoryScope(StoryContext& context, int storyId) : context_(context) {
    context_.storyIds_.push_back(storyId);
    context_.SelectStory();
}

// Takes off whichever id is last, so scopes have to end in the reverse order of their start.
StoryContext::StoryScope::~StoryScope() {
    context_.storyIds_.pop_back();
    context_.SelectStory();
}

}  // namespace qro_write_ctrl
