#include "write/ctrl/actions/DrawPage.h"

#include <cmath>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "common/Params.h"
#include "ctrl/actions/ActionContext.h"
#include "write/ctrl/actions/DocumentDrawing.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

bool DrawPage::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                        qro_ctrl::ActionListeners& listeners) {
    auto* session =
        static_cast<WriteDocumentSession*>(context.GetDocumentSession(params->GetInt32(0)));
    if (!session)
        return false;
    auto& canvas = *static_cast<qro_renderer::Canvas*>(params->Get(1));
    const int pageIndex = params->GetInt32(2);
    const int mode = params->GetInt32(3);
    const float width = params->GetFloat(4);
    const float height = params->GetFloat(5);

    const std::lock_guard lock(session->GetLayoutTreeMutex());
    const PageFlowLayout* pageFlow = session->GetDocumentView()->GetPageFlowLayout();
    const qro_ctrl::AbstractLayout* page = pageFlow ? pageFlow->GetChild(pageIndex) : nullptr;
    // A blank page between two sections has no width.
    if (!page || page->GetWidth() <= 0)
        return false;

    WriteRenderContext renderContext;
    fillRenderContext(*session, listeners, renderContext);
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    renderContext.zoom = std::trunc(width * 1440 / resolution) / page->GetWidth();
    renderContext.pageIndex = pageIndex;
    renderContext.twipX = qro_base::SaturateToInt(pageFlow->GetX() + page->GetX());
    renderContext.twipY = qro_base::SaturateToInt(pageFlow->GetY() + page->GetY());
    renderContext.viewWidth = width;
    renderContext.viewHeight = height;
    renderContext.renderMode = static_cast<unsigned char>(mode);
    drawDocument(context, *session, renderContext, canvas, {0, 0, width, height});
    return true;
}

}  // namespace qro_write_ctrl
