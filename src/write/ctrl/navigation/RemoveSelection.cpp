/*
 * Clears the selection and ends header or footer editing under the layout tree mutex, then
 * announces it after the release.
 */
#include "write/ctrl/navigation/RemoveSelection.h"

#include <mutex>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/navigation/SelectionChange.h"

namespace qro_write_ctrl {

bool RemoveSelection::Run(const ActionRequest& request) {
    bool leavesHeader = false;
    {
        const std::lock_guard lock(request.session.GetLayoutTreeMutex());
        WriteSelection& selection = request.session.GetSelection();
        // Read before the flag is reset below; afterwards nothing would tell that the body has to
        // be drawn anew and listeners notified.
        leavesHeader = selection.GetHeaderFooterEditing();
        clearSelection(selection);
        selection.SetHeaderFooterEditing(false);
        // The text of the body gets its colours back.
        if (leavesHeader)
            request.session.GetDocumentView()->SetModifiedRectangle({});
    }
    finishSelecting(request);
    if (leavesHeader)
        request.Notify(qro_ctrl::EventCode::CONTENT_LAID_OUT);
    return true;
}

}  // namespace qro_write_ctrl
