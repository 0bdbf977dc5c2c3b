#include "write/ctrl/navigation/ChangePage.h"

#include <algorithm>
#include <mutex>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/MissingPages.h"

namespace qro_write_ctrl {

namespace {

// A blank page before an odd or even one has no place of its own: the next page stands for it.
const PageLayout& findShownPage(const PageFlowLayout& pages, int index) {
    while (index + 1 < pages.GetChildCount() && pages.GetPage(index)->HasFlag(PageLayout::BLANK))
        ++index;
    return *pages.GetPage(index);
}

}  // namespace

bool ChangePage::Run(const ActionRequest& request, int pageIndex) {
    WriteDocumentSession& session = request.session;
    WriteDocumentView& view = *session.GetDocumentView();
    const VisiblePageChange page(request);
    // Just after an edit, only the pages are there that can be seen.
    constexpr int MANY = 1 << 20;
    layOutPages(session, request.listeners, std::clamp(pageIndex, 0, MANY) + 1);
    const int lastPage = view.GetLastVisiblePageIndex();
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        const int count = view.GetPageCount();
        if (count == 0)
            return false;
        const PageLayout& target =
            findShownPage(*view.GetPageFlowLayout(), std::clamp(pageIndex, 0, count - 1));
        const float scale =
            view.GetZoom() * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
        if (!view.MoveTo(qro_base::SaturateToInt(target.GetX() * scale),
                         qro_base::SaturateToInt(target.GetY() * scale)))
            return true;
    }
    session.GetDrawingCacheRequester().RequestCache(page.GetPageBefore(), lastPage);
    page.Notify();
    request.Notify(qro_ctrl::EventCode::PAGE_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
