/*
 * Scrolls the view to a point, then has the drawing cache follow and sends the events, or answers
 * false when the view stays. The visible pages are noted before the move, because the cache
 * request needs the old ones.
 */
#include "write/ctrl/navigation/MoveTo.h"

#include "base/Saturate.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/navigation/SelectionChange.h"

namespace qro_write_ctrl {

bool MoveTo::Run(const ActionRequest& request, float x, float y) {
    WriteDocumentView& view = *request.session.GetDocumentView();
    const VisiblePageChange page(request);
    const int lastPage = view.GetLastVisiblePageIndex();
    if (!view.MoveTo(qro_base::SaturateToInt(x), qro_base::SaturateToInt(y)))
        return false;
    request.session.GetDrawingCacheRequester().RequestCache(page.GetPageBefore(), lastPage);
    page.Notify();
    request.Notify(qro_ctrl::EventCode::MOVED_TO);
    return true;
}

}  // namespace qro_write_ctrl
