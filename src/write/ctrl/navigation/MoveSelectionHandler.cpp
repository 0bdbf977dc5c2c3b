/*
 * Moves one end of the selection to a point, with the grip chosen by the handle that is dragged.
 * As with other drags, the first event only begins it, and listeners are served after the layout
 * tree mutex has been released. A drag that leads nowhere answers true, as if the handle had kept
 * its side.
 */
#include "write/ctrl/navigation/MoveSelectionHandler.h"

#include <mutex>

#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/SelectionDrag.h"
#include "write/ctrl/queries/SelectionQueries.h"

namespace qro_write_ctrl {

bool MoveSelectionHandler::Run(const ActionRequest& request, float x, float y, unsigned int event,
                               bool startHandle) {
    WriteDocumentSession& session = request.session;
    bool staysOnItsSide = true;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        WriteSelection& selection = session.GetSelection();
        if (!session.GetDocumentView()->GetPageFlowLayout() || !getFocusStory(session))
            return true;
        const OriginalSelection original(session);
        SelectionDrag drag(session, startHandle ? SelectionDrag::Grip::START_HANDLE
                                                : SelectionDrag::Grip::END_HANDLE);
        if (event == SELECTION_EVENT::DOWN) {
            drag.Begin();
            return true;
        }
        if (!drag.MoveTo(toPageFlow(*session.GetDocumentView(), x, y),
                         event == SELECTION_EVENT::UP))
            return true;
        const Range& focus = *selection.GetFocusRange();
        // The focus range ends at the dragged handle. A start handle with a range from 20 to 10 is
        // on its side; an end handle that takes 10 to 20 over to 10 to 5 isn't. A caret has no
        // sides.
        if (selection.GetType() == WriteSelection::TEXT && !focus.IsEmpty())
            staysOnItsSide = startHandle == (focus.end < focus.start);
    }
    finishSelecting(request);
    return staysOnItsSide;
}

}  // namespace qro_write_ctrl
