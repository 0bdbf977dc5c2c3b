#include "write/ctrl/actions/DrawPage.h"

#include <mutex>

#include "write/ctrl/actions/DocumentDrawing.h"

namespace qro_write_ctrl {

bool DrawPage::Run(const ActionRequest& request, qro_renderer::Canvas& canvas, int pageIndex,
                   int mode, float width, float height) {
    const std::lock_guard lock(request.session.GetLayoutTreeMutex());
    PageFlowLayout* pages = request.session.GetDocumentView()->GetPageFlowLayout();
    return drawPage(request.context, request.session, canvas,
                    {pages, pageIndex, mode, width, height});
}

}  // namespace qro_write_ctrl
