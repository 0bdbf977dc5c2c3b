#include "write/ctrl/navigation/SelectPosition.h"

#include <mutex>

#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/SelectionChange.h"

namespace qro_write_ctrl {

bool SelectPosition::Run(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    const VisiblePageChange page(request);
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        const WriteSelection& informed = session.GetDocumentView()->GetInformedSelection();
        if (!informed.GetFocusRange())
            return false;
        WriteSelection& selection = session.GetSelection();
        // Whoever leaves the header comes back to the body's selection.
        if (!IsInHeaderFooter(session) && IsInHeaderFooter(session, informed.GetFocusRange()))
            session.GetSavedSelection() = selection;
        selection = informed;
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
