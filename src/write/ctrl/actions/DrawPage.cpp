/*
 * Draws a single page under the layout-tree mutex by passing a request to drawPage, which stops
 * early if the session starts to close.
 */
#include "write/ctrl/actions/DrawPage.h"

#include <mutex>

#include "write/ctrl/actions/DocumentDrawing.h"

namespace qro_write_ctrl {

bool DrawPage::Run(const ActionRequest& request, qro_renderer::Canvas& canvas, int pageIndex,
                   int mode, float width, float height) {
    WriteDocumentSession& session = request.session;
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    const auto isClosing = [&session] { return session.IsClosing(); };
    // What is drawn while the document closes may be half a page.
    return drawPage(request.context, session, canvas,
                    {pages, pageIndex, mode, width, height, isClosing}) &&
           !isClosing();
}

}  // namespace qro_write_ctrl
