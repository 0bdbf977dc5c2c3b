/*
 * Replaces the session's selection by the one that the view was last asked about. A copy of that
 * one is checked against the present text first, so a failure leaves the session's selection as it
 * was. The change happens under the layout-tree mutex, and the host hears of it only after the
 * lock has ended.
 */
#include "write/ctrl/navigation/SelectPosition.h"

#include <mutex>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

// The text may have changed since it was asked about. False when what was found there is gone.
bool fitIntoText(const qro_write::Document& document, WriteSelection& selection) {
    // A copy, to tell below whether fitting has moved an edge.
    Range range = *selection.GetFocusRange();
    if (selection.GetType() == WriteSelection::SHAPES) {
        // The shape must still be anchored exactly where the range begins.
        const qro_write::ShapeNode* anchor = GetShapeNode(document, range, true);
        return anchor && qro_text::NodeUtils::GetAbsStart(*anchor) == range.GetLow();
    }
    if (!fitIntoStory(document, range))
        return false;
    // Selecting anew drops all other ranges, so this is done only when the focus range had to
    // change.
    if (!(range == *selection.GetFocusRange()))
        selectRange(selection, range, selection.GetType());
    return true;
}

}  // namespace

bool SelectPosition::Run(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    // Made before the lock, as it takes the same mutex itself, and before the change, as it notes
    // the page shown until now.
    const VisiblePageChange page(request);
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        WriteSelection informed = session.GetDocumentView()->GetInformedSelection();
        if (!informed.GetFocusRange() || !fitIntoText(*session.GetDocument(), informed))
            return false;
        WriteSelection& selection = session.GetSelection();
        // Whoever leaves the header comes back to the body's selection.
        if (!IsInHeaderFooter(session) && IsInHeaderFooter(session, informed.GetFocusRange()))
            session.GetSavedSelection() = selection;
        selection = informed;
        // Comes after the assignment, and before the focus range is taken as the origin for
        // navigation below.
        adjustHeaderFooterInstanceToOriginalStoryId(session, selection);
        selection.ClearCaretRectangle();
        selection.ClearDotRectangle();
        selection.SetComposing(false);
        selection.SetHeaderFooterEditing(IsInHeaderFooter(session));
        selection.SetNavigationOrigin(*selection.GetFocusRange());
        selection.SetNavigationOriginPageIndex(selection.GetAdjacentPageIndex());
    }
    finishSelecting(request);
    page.Notify();
    return true;
}

}  // namespace qro_write_ctrl
