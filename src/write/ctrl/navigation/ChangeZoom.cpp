/*
 * Works out the zoom that the document gets and sets it under the layout tree's mutex; listeners
 * hear of it after the mutex is free. FIT_PAGE and requests below the minimum are replaced by a
 * zoom computed from the view's width, while other finite numbers go through as they are. Only
 * fitting a page scrolls too, back to the twip that was at the top before.
 */
#include "write/ctrl/navigation/ChangeZoom.h"

#include <algorithm>
#include <cmath>
#include <mutex>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"

namespace qro_write_ctrl {

namespace {

constexpr float SMALLEST_ZOOM = 0.1f;

float getPixelsPerTwip() {
    return static_cast<float>(qro_base::Environment::GetInstance()->GetScreenResolution()) / 1440;
}

// The zoom at which a width in twips fills the view.
float fit(const WriteDocumentView& view, float width) {
    // The view is measured in pixels, so it is turned into twips first: at 96 pixels to the inch,
    // 1240 pixels are 18600 twips, and a width of 12400 gives a zoom of 1.5.
    const float viewWidth = std::trunc(view.GetWidth()) / getPixelsPerTwip();
    return width > 0 ? std::max(viewWidth / width, SMALLEST_ZOOM) : SMALLEST_ZOOM;
}

float fitPage(const WriteDocumentView& view) {
    const PageFlowLayout& pages = *view.GetPageFlowLayout();
    const PageLayout* page = pages.GetPage(view.GetFirstVisiblePageIndex());
    if (!page)
        page = pages.GetPage(0);
    // The room left of the page is counted twice, so that the same room stays on its right.
    return fit(view, 2 * page->GetX() + page->GetWidth());
}

}  // namespace

bool ChangeZoom::Run(const ActionRequest& request, float zoom) {
    if (!std::isfinite(zoom))
        return false;
    WriteDocumentSession& session = request.session;
    WriteDocumentView& view = *session.GetDocumentView();
    // Read before the zoom changes, since this is the place to scroll back to.
    const auto twipY = static_cast<float>(view.GetTwipY());
    bool fitsPage = false;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        fitsPage = zoom == FIT_PAGE && view.GetPageCount() > 0;
        if (fitsPage) {
            zoom = fitPage(view);
        } else if (zoom < WriteDocumentView::MINIMUM_ZOOM) {
            const qro_ctrl::AbstractLayout* content = view.GetContentLayout();
            // The requested number is dropped here: content too wide for the minimum zoom gets the
            // one at which it fits, other content the minimum itself.
            zoom = std::min(fit(view, content ? content->GetWidth() : 0),
                            WriteDocumentView::MINIMUM_ZOOM);
        }
        session.GetDocument()->SetZoom(zoom);
    }
    request.Notify(qro_ctrl::EventCode::ZOOM_CHANGED);
    if (fitsPage) {
        view.MoveTo(view.GetX(), qro_base::SaturateToInt(twipY * zoom * getPixelsPerTwip()));
        request.Notify(qro_ctrl::EventCode::MOVED_TO);
    }
    return true;
}

}  // namespace qro_write_ctrl
