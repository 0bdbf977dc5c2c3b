#include "write/ctrl/actions/DrawPage.h"

#include <cmath>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "write/ctrl/actions/DocumentDrawing.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/render/WriteRenderContext.h"

namespace qro_write_ctrl {

bool DrawPage::Run(const ActionRequest& request, qro_renderer::Canvas& canvas, int pageIndex,
                   int mode, float width, float height) {
    WriteDocumentSession& session = request.session;
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const PageFlowLayout* pageFlow = session.GetDocumentView()->GetPageFlowLayout();
    const qro_ctrl::AbstractLayout* page = pageFlow ? pageFlow->GetChild(pageIndex) : nullptr;
    // A blank page between two sections has no width.
    if (!page || page->GetWidth() <= 0)
        return false;

    WriteRenderContext renderContext;
    fillRenderContext(session, request.listeners, renderContext);
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    renderContext.zoom = std::trunc(width * 1440 / resolution) / page->GetWidth();
    renderContext.pageIndex = pageIndex;
    renderContext.twipX = qro_base::SaturateToInt(pageFlow->GetX() + page->GetX());
    renderContext.twipY = qro_base::SaturateToInt(pageFlow->GetY() + page->GetY());
    renderContext.viewWidth = width;
    renderContext.viewHeight = height;
    renderContext.renderMode = static_cast<unsigned char>(mode);
    drawDocument(request.context, session, renderContext, canvas, {0, 0, width, height});
    return true;
}

}  // namespace qro_write_ctrl
