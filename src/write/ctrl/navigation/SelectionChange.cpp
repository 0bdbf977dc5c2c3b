/*
 * Holds the steps that selecting actions share: replacing a selection, fitting old positions to
 * the present text, and finishing. An action changes the selection under the layout-tree mutex,
 * lets go of it, and then calls one of the finishing functions, which end the typing and notify
 * the host. A page watcher goes around all this: it is made before the change and asked to notify
 * after it.
 */
#include "write/ctrl/navigation/SelectionChange.h"

#include <algorithm>

#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeType.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/render/TableHandlerManager.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/WholeCharacters.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

// Leaves the type at NOTHING, so whoever adds a range has to set the type after this call, as
// selectRange does.
void clearSelection(WriteSelection& selection) {
    selection.ClearSelectionArea();
    selection.ClearAllRanges();
    selection.ClearCaretRectangle();
    selection.ClearDotRectangle();
    selection.ClearNavigationOrigin();
    selection.SetComposing(false);
    selection.SetType(WriteSelection::NOTHING);
}

bool leaveComposedWord(WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    if (!selection.GetComposing() || !focus)
        return false;
    // Takes the higher edge, so the caret lands behind the word whichever way the range runs.
    selection.SetCaret(focus->storyId, focus->GetHigh());
    return true;
}

void selectRange(WriteSelection& selection, const Range& range, WriteSelection::Type type) {
    auto* selected = new Range(range);  // the range may be one of those that go
    clearSelection(selection);
    selection.SetType(type);
    selection.AddRange(selected, true);
}

bool startAtBody(WriteDocumentSession& session) {
    if (session.GetSelection().GetFocusRange())
        return false;
    session.GetSelection().SetCaret(session.GetDocument()->GetMainStory()->GetId(), 0);
    return true;
}

int GetPageLayoutIndex(WriteDocumentSession& session, int storyId, int position) {
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    if (!pages)
        return 0;
    M2VParam query(session, storyId, position, true);
    // Body text stands in one place, so the search may begin at page 0. A header is repeated: with
    // the selection next to page 4, the search begins at 4 to find the copy there. A negative
    // index is raised to 0.
    const bool standsOnce = query.GetEffectiveStoryType() == qro_text::NODE_BODY;
    const int start = standsOnce ? 0 : session.GetSelection().GetAdjacentPageIndex();
    return pages->GetPageIndexContains(query, std::max(start, 0), true);
}

void keepCaretInStory(const qro_write::Document& document, Range& range) {
    const qro_write::Story* story = document.GetStory(range.storyId);
    if (!story || !range.IsEmpty() || !CheckEOR(*story->GetRootNode(), range.start))
        return;
    // In a story of size 12 the caret goes to 11; an empty story gives 0 instead of -1.
    range.start = range.end = std::max(static_cast<int>(story->GetRootNode()->GetSize()) - 1, 0);
    range.startBias = range.endBias = Range::FORWARD;
}

bool fitIntoStory(const qro_write::Document& document, Range& range) {
    const qro_write::Story* story = document.GetStory(range.storyId);
    if (!story)
        return false;
    const qro_text::CompositeNode& root = *story->GetRootNode();
    // In a text of size 10, an edge at 15 is first cut to 10 and then moved to the start of a
    // character, so that no edge splits one.
    const auto fit = [&root](int position) {
        return findCharacterStart(root, std::min(position, static_cast<int>(root.GetSize())));
    };
    range.start = fit(range.start);
    range.end = fit(range.end);
    // Comes last because both edges may have been cut to the same place, which turns the range
    // into a caret.
    keepCaretInStory(document, range);
    return true;
}

// The selection must also be of type TEXT: an empty range of a selected shape is no caret. Nor is
// a selection with ranges in two stories.
bool isCaret(const WriteSelection& selection) {
    return selection.GetType() == WriteSelection::TEXT && selection.GetFocusRange() &&
           selection.GetFocusRange()->IsEmpty() && selection.GetAllRanges().size() < 2;
}

void passClosedPlace(WriteDocumentSession& session, bool isBackward) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    WriteSelection& selection = session.GetSelection();
    const qro_write::Story* story =
        isCaret(selection) ? session.GetDocument()->GetStory(selection.GetFocusRange()->storyId)
                           : nullptr;
    if (!story)
        return;
    // Both steps work on a copy, the second on what the first has left. The selection is touched
    // only if the caret has really moved.
    Range caret = *selection.GetFocusRange();
    leaveHiddenPart(*story, caret, isBackward);
    leavePageNumber(*story, caret, isBackward);
    if (!(caret == *selection.GetFocusRange()))
        selection.SetFocusEdges(caret.start, caret.end);
}

qro_graphics::Point toPageFlow(const WriteDocumentView& view, float x, float y) {
    // Pixels per twip, as an inch has 1440 twips. With zoom 1 and a resolution of 96 this is 1/15,
    // so pixel 30 lies 450 twips from the view's origin, which is then added.
    const float scale =
        view.GetZoom() * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    return {x / scale + static_cast<float>(view.GetTwipX()),
            y / scale + static_cast<float>(view.GetTwipY())};
}

namespace {

// The cells have changed, but the grip that extends their selection may still be dragged.
void leaveTableHandlers(WriteDocumentSession& session) {
    TableHandlerManager* manager = session.GetTableHandlerManager();
    const TableHandler* dragged = manager ? manager->GetActivatedHandler() : nullptr;
    // Clearing all handlers would take away the grip under the finger, so in that case only its
    // kind is invalidated. Without a manager there is no such grip.
    if (dragged && dragged->type == TableHandler::CELL_SELECTION)
        manager->Invalidate(TableHandler::CELL_SELECTION);
    else
        session.ClearTableHandlers();
}

}  // namespace

// Call it after the selection has changed, since the formats are read from the new one. It takes
// the mutex itself.
void endTyping(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    session.SetTyping(false);
    session.SetTypingKey(-1);
    session.GetFormatContext().Refresh(*session.GetDocument(), session.GetSelection());
    selectInShownInstance(session);
    leaveTableHandlers(session);
}

void finishSelecting(const ActionRequest& request) {
    // The lock ends inside this call, so the notification goes out without it.
    endTyping(request.session);
    request.Notify(qro_ctrl::EventCode::SELECTION_CHANGED);
}

void finishSelectingShapes(const ActionRequest& request, int shapeId) {
    endTyping(request.session);
    // The type decides, not the id: if no shapes are selected any more, the id is dropped and the
    // plain event is sent.
    if (request.session.GetSelection().GetType() == WriteSelection::SHAPES)
        request.Notify(qro_ctrl::EventCode::SHAPE_SELECTION_CHANGED, shapeId, shapeId);
    else
        request.Notify(qro_ctrl::EventCode::SELECTION_CHANGED);
}

int VisiblePageChange::GetPage(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const int page = LayoutUtils::GetVisibleDotPageIndex(session);
    // A negative index means no page was found for the caret, so the first visible page stands in
    // for it.
    return page >= 0 ? page : session.GetDocumentView()->GetFirstVisiblePageIndex();
}

void VisiblePageChange::Notify() const {
    // Asks anew and compares: if page 3 was noted and 4 is shown now, 4 is sent; if it is still 3,
    // nothing is.
    const int page = GetPage(request_.session);
    if (page != before_)
        request_.Notify(qro_ctrl::EventCode::VISIBLE_PAGE_CHANGED, page);
}

}  // namespace qro_write_ctrl
