/*
 * Carries the selection along with a finger, one event per call. The first touch only begins the
 * drag; later events move it, and the outcome is read from the direction of the focus range. The
 * selection changes under the layout tree mutex, and `finishSelecting` runs once the block has
 * released it.
 */
#include "write/ctrl/navigation/MoveSelection.h"

#include <mutex>

#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/SelectionDrag.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/render/TableHandlerManager.h"

namespace qro_write_ctrl {

bool MoveSelection::Run(const ActionRequest& request, float x, float y, unsigned int event,
                        unsigned int* selected) {
    constexpr unsigned int BACKWARD = 1;
    constexpr unsigned int FORWARD = 2;
    WriteDocumentSession& session = request.session;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        // Comes before the early returns, so that the table handlers hear of the lifted finger
        // even without pages or a focus story.
        if (event == SELECTION_EVENT::UP && session.GetTableHandlerManager())
            session.GetTableHandlerManager()->OnUp();
        WriteSelection& selection = session.GetSelection();
        if (!session.GetDocumentView()->GetPageFlowLayout() || !getFocusStory(session))
            return true;
        const OriginalSelection original(session);
        SelectionDrag drag(session, SelectionDrag::Grip::TEXT);
        if (event == SELECTION_EVENT::DOWN) {
            drag.Begin();
            return true;
        }
        if (!drag.MoveTo(toPageFlow(*session.GetDocumentView(), x, y),
                         event == SELECTION_EVENT::UP))
            return false;
        // Only a text range whose start lies behind its end counts as backward, such as 20 to 10.
        // A caret and other types of selection count as forward.
        const Range& focus = *selection.GetFocusRange();
        *selected = selection.GetType() == WriteSelection::TEXT && focus.start > focus.end
                        ? BACKWARD
                        : FORWARD;
    }
    finishSelecting(request);
    return *selected == FORWARD;
}

}  // namespace qro_write_ctrl
