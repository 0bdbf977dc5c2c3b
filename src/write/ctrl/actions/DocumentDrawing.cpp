/*
 * Draws documents through the renderer of the context. For a single page, drawPage fills a render
 * context whose zoom fits the page to the requested width and whose origin is the corner of the
 * page, then passes it to drawDocument. The requested height only limits the picture and has no
 * part in the zoom.
 */
#include "write/ctrl/actions/DocumentDrawing.h"

#include <cmath>

#include "base/environment/Environment.h"
#include "ctrl/actions/ActionContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteRenderer.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

void drawDocument(qro_ctrl::ActionContext& context, WriteDocumentSession& session,
                  WriteRenderContext& renderContext, qro_renderer::Canvas& canvas,
                  const qro_graphics::Rect& clip) {
    // The cast relies on the context of the word processor, whose GetDocumentRenderer makes a
    // WriteRenderer.
    auto& renderer = static_cast<WriteRenderer&>(*context.GetDocumentRenderer());
    renderer.DrawDocument(*session.GetDocument(), renderContext, canvas, clip);
}

bool drawPage(qro_ctrl::ActionContext& context, WriteDocumentSession& session,
              qro_renderer::Canvas& canvas, const PageRequest& request) {
    const qro_ctrl::AbstractLayout* page =
        request.pages ? request.pages->GetChild(request.index) : nullptr;
    // A blank page between two sections has no width.
    if (!page || page->GetWidth() <= 0)
        return false;

    WriteRenderContext renderContext;
    fillRenderContext(session, request.pages, session.GetActionListeners(), renderContext);
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // Pixels become twips before the division. At 96 pixels per inch, 408 pixels are 6120 twips,
    // so a page 12240 twips wide gets a zoom of 0.5.
    renderContext.zoom = std::trunc(request.width * 1440 / resolution) / page->GetWidth();
    renderContext.pageIndex = request.index;
    // A view centres its pages at fractions of a twip too.
    renderContext.twipX = request.pages->GetX() + page->GetX();
    // The place of a page counts from the page flow, so the offset of the flow is added.
    renderContext.twipY = request.pages->GetY() + page->GetY();
    renderContext.viewWidth = request.width;
    renderContext.viewHeight = request.height;
    renderContext.renderMode = static_cast<unsigned char>(request.mode);
    // Who hides comments doesn't want their marks in what is sent either.
    renderContext.displayComments = session.GetDisplayComment();
    renderContext.isStopped = request.isStopped;
    drawDocument(context, session, renderContext, canvas, {0, 0, request.width, request.height});
    return true;
}

}  // namespace qro_write_ctrl
