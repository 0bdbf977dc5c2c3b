/*
 * Carries out a navigation key: lays out the pages that the move may need, tries a move between
 * cells, and otherwise finds a target for the caret, selects it and brings it into view. Up, down
 * and page keys measure from a stored origin that lasts from one such move to the next. The layout
 * tree mutex guards the selection, but is released around layout, scrolling and the final
 * notifications.
 */
#include "write/ctrl/navigation/Navigate.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <optional>

#include "base/environment/Environment.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/CaretMove.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/CellNavigation.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/MissingPages.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"

namespace qro_write_ctrl {

using namespace qro_ctrl;

namespace {

bool canNavigate(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    return session.GetDocumentView()->GetPageFlowLayout() && selection.GetFocusRange() &&
           selection.GetType() != WriteSelection::SHAPES &&
           session.GetDocument()->GetStory(selection.GetFocusRange()->storyId);
}

// Page keys take the view with them. Answers the upper edge that it was asked to show.
float scrollByView(const ActionRequest& request, bool forward) {
    const WriteDocumentView& view = *request.session.GetDocumentView();
    // Pixels per twip, with 1440 twips to the inch. At zoom 1 and 96 pixels per inch, a view 960
    // pixels high covers 14400 twips.
    const float scale =
        view.GetZoom() * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    const float distance = std::trunc(view.GetHeight()) / scale;
    const auto y = static_cast<float>(view.GetTwipY());
    // Only the way back is limited here, at the top of the document. The way forward may ask for
    // more than the view can reach.
    const float top = forward ? y + distance : std::max(y - distance, 0.0f);
    moveTo(request.session, request.listeners, {static_cast<float>(view.GetTwipX()), top});
    return top;
}

// Just after an edit, only the pages are there that can be seen. Others are needed when the caret
// is about to leave these.
void layOutWay(const ActionRequest& request, const CaretMove::Keys& keys) {
    WriteDocumentSession& session = request.session;
    std::unique_lock lock(session.GetLayoutTreeMutex());
    const Range* focus = session.GetSelection().GetFocusRange();
    const qro_write::Story* story =
        focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
    if (!story)
        return;
    const int storyId = story->GetId();
    const int end = static_cast<int>(story->GetRootNode()->GetSize()) - 1;
    const WriteDocumentView& view = *session.GetDocumentView();
    const int page = std::max(session.GetSelection().GetAdjacentPageIndex(), 0);
    // What is needed has been copied by now, since the layout calls below run without the lock.
    lock.unlock();
    // The order of the tests matters: going to the end of the text needs the page of the last
    // position, a page key starts from the later of the caret's page and the last visible one, and
    // the rest start from the caret's page. The last test relies on the order of NavigationKey.
    if (keys.byWord && keys.key == NAVIGATION_LINE_END)
        layOutPageOf(session, request.listeners, storyId, end);
    else if (keys.key == NAVIGATION_PAGE_DOWN)
        layOutPages(session, request.listeners, std::max(page, view.GetLastVisiblePageIndex()) + 2);
    else if (keys.key <= NAVIGATION_RIGHT)
        layOutPages(session, request.listeners, page + 2);
}

// Selects what a key has led to. A cell that is covered to its end is selected itself.
void select(WriteDocumentSession& session, const Range& range) {
    WriteSelection& selection = session.GetSelection();
    const qro_text::CompositeNode& root =
        *session.GetDocument()->GetStory(range.storyId)->GetRootNode();
    const qro_write::CellNode* cell = range.IsEmpty() ? nullptr : findCell(root, range.GetLow());
    const Range cellRange = cell ? getCellRange(range.storyId, *cell) : range;
    // With a cell from 30 to 41, a range from 35 to 41 becomes the whole cell, while 35 to 40
    // stays text. Mark and dot then both hold the whole cell.
    if (cell && cellRange.end == range.GetHigh()) {
        selectRange(selection, cellRange, WriteSelection::CELLS);
        selection.SetMarkRange(cellRange);
        selection.SetDotRange(cellRange);
    } else {
        selectRange(selection, range);
    }
    // Taken at the end that moves, not at the lower one, so that the next move starts from the
    // caret's page.
    selection.SetAdjacentPageIndex(GetPageLayoutIndex(session, range.storyId, range.end));
}

}  // namespace

bool Navigate::Run(const ActionRequest& request, int key, bool extend, bool byWord) {
    WriteDocumentSession& session = request.session;
    const CaretMove::Keys keys{static_cast<NavigationKey>(key), extend, byWord};
    const bool scrollsView =
        (keys.key == NAVIGATION_PAGE_UP || keys.key == NAVIGATION_PAGE_DOWN) && !byWord;
    const VisiblePageChange page(request);
    // Takes the mutex itself, so it has to run before the lock below.
    layOutWay(request, keys);
    {
        std::unique_lock lock(session.GetLayoutTreeMutex());
        if (!canNavigate(session))
            return false;
        WriteSelection& selection = session.GetSelection();
        const OriginalSelection original(session);
        // Moves between cells come first; when one succeeds, the caret's own move and its origin
        // are left out.
        if (navigateCells(session, keys.key, extend)) {
            lock.unlock();
            finishSelecting(request);
            return true;
        }
        float viewTop = 0;
        if (scrollsView) {
            // The view is scrolled without the lock. The caret's target is then looked for from
            // the upper edge that was asked for.
            lock.unlock();
            viewTop = scrollByView(request, keys.key == NAVIGATION_PAGE_DOWN);
            lock.lock();
        }

        // Moves up and down keep the place along the line at which they began.
        const bool acrossLines =
            !byWord && (keys.key == NAVIGATION_UP || keys.key == NAVIGATION_DOWN || scrollsView);
        // A move along the line starts a new origin, and so does the first move across lines when
        // none is stored.
        if (!acrossLines || !selection.GetNavigationOrigin()) {
            selection.SetNavigationOrigin(*selection.GetFocusRange());
            selection.SetNavigationOriginPageIndex(selection.GetAdjacentPageIndex());
        }
        const Range origin = *selection.GetNavigationOrigin();
        const Range before = *selection.GetFocusRange();
        const std::optional<Range> target = CaretMove(session, keys, viewTop).Find();
        // The key has nowhere to go: the selection stays and no change is announced, but the key
        // counts as handled.
        if (!target)
            return true;
        select(session, *target);
        // Set after `select`, from the copy made before it. Two moves down from 40 both keep 40 as
        // the origin, whatever line the first one reaches; a step left to 94 makes 94 the origin.
        selection.SetNavigationOrigin(acrossLines ? origin : *target);
        if (!acrossLines)
            selection.SetNavigationOriginPageIndex(selection.GetAdjacentPageIndex());
        selectInShownInstance(session);
        // The flag is true when the caret has gone back within the same story.
        passClosedPlace(session, target->storyId == before.storyId && target->end < before.end);
    }
    // Runs after the lock's block, once the new selection is in place. Moves by word ask for the
    // target at the top, the others for the nearest fit.
    MoveToDotOrMark(session, request.listeners, true, -1, true,
                    byWord ? CaretAlignment::TOP : CaretAlignment::NEAREST);
    finishSelecting(request);
    page.Notify();
    return true;
}

}  // namespace qro_write_ctrl
