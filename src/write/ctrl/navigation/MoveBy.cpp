/*
 * Scrolls the view by a distance, asks for the drawing cache to follow and reports how far the
 * view really went. The visible pages and the corner are noted before the move, since the cache
 * request and the event compare with them. Without a distance, without pages or when the view
 * doesn't move, the result is false and nothing is sent.
 */
#include "write/ctrl/navigation/MoveBy.h"

#include "base/Saturate.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/navigation/SelectionChange.h"

namespace qro_write_ctrl {

bool MoveBy::Run(const ActionRequest& request, float dx, float dy) {
    WriteDocumentSession& session = request.session;
    WriteDocumentView& view = *session.GetDocumentView();
    if ((dx == 0 && dy == 0) || view.GetPageCount() == 0)
        return false;
    const VisiblePageChange page(request);
    const int lastPage = view.GetLastVisiblePageIndex();
    const int x = view.GetX();
    const int y = view.GetY();
    if (!view.MoveBy(qro_base::SaturateToInt(dx), qro_base::SaturateToInt(dy)))
        return false;
    session.GetDrawingCacheRequester().RequestCache(page.GetPageBefore(), lastPage);
    page.Notify();

    // The document's edges may have ended the move early.
    auto movedX = static_cast<float>(view.GetX() - x);
    // Asked for 100 at 950, a view that can only reach 1000 reports 50.
    auto movedY = static_cast<float>(view.GetY() - y);
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::MOVED_BY, session.GetDocumentType(),
                                session.GetDocumentId());
    event.AddFloat(&movedX);
    event.AddFloat(&movedY);
    qro_ctrl::notifyActionEnded(event, request.listeners);
    return true;
}

}  // namespace qro_write_ctrl
