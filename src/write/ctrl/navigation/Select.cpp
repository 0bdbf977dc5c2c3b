/*
 * Selects the word, the paragraph or the whole story around the focus, depending on the id under
 * which the action runs. A range is worked out first and selected only if there is one, so a
 * failed search leaves the focus as it was found. The layout tree mutex covers both steps and is
 * released before the change is announced.
 */
#include "write/ctrl/navigation/Select.h"

#include <mutex>
#include <optional>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/WordSelection.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

std::optional<Range> findRange(qro_write::Document& document, const Range& focus,
                               unsigned int actionId) {
    const qro_write::Story* story = document.GetStory(focus.storyId);
    if (!story)
        return std::nullopt;
    if (actionId == ActionId::SELECT_WORD)
        return findWordAtCaret(document, focus);
    const qro_text::CompositeNode* node = story->GetRootNode();
    if (actionId == ActionId::SELECT_PARAGRAPH) {
        // At the end there is no paragraph at the position itself, so the one before it is taken.
        const bool isAtEnd = CheckEOR(*node, focus.GetLow());
        node = GetParagraphNode(*node, focus.GetLow() - (isAtEnd ? 1 : 0));
    }
    if (!node)
        return std::nullopt;
    // For any other id the node is still the story's root. A paragraph at 20 with a size of 12
    // gives 20 to 32, so its last position is included.
    const int start = qro_text::NodeUtils::GetAbsStart(*node);
    return Range(focus.storyId, start, start + static_cast<int>(node->GetSize()), Range::FORWARD,
                 Range::BACKWARD, -1, -1);
}

}  // namespace

bool Select::Run(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        WriteSelection& selection = session.GetSelection();
        if (!session.GetDocumentView()->GetPageFlowLayout())
            return false;
        // Comes before the focus is checked and read, so the range is built in the story that this
        // call leaves in focus.
        if (GetId() == ActionId::SELECT_ALL)
            startAtBody(session);
        if (!selection.GetFocusRange())
            return false;
        const OriginalSelection original(session);
        const std::optional<Range> range =
            findRange(*session.GetDocument(), *selection.GetFocusRange(), GetId());
        if (!range)
            return false;
        selectRange(selection, *range);
        // The page is that of the range's start, as a long paragraph or a whole story may end
        // pages later.
        selection.SetAdjacentPageIndex(
            GetPageLayoutIndex(session, range->storyId, range->GetLow()));
    }
    finishSelecting(request);
    return true;
}

}  // namespace qro_write_ctrl
