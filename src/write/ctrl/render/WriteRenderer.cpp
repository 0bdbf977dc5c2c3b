/*
 * Passes a document and a context on to a PageFlowRenderer, made anew for one draw, either from
 * the stored pair or from the caller's.
 */
#include "write/ctrl/render/WriteRenderer.h"

#include "write/ctrl/render/PageFlowRenderer.h"
#include "write/ctrl/render/WriteRenderContext.h"

namespace qro_write_ctrl {

void WriteRenderer::Draw(qro_renderer::Canvas& canvas, float x, float y, float width,
                         float height) {
    if (document_ && renderContext_)
        DrawDocument(*document_, *renderContext_, canvas, {x, y, width, height});
}

void WriteRenderer::DrawDocument(qro_write::Document& document, WriteRenderContext& context,
                                 qro_renderer::Canvas& canvas, const qro_graphics::Rect& area) {
    // Reads no member, so what another thread sets through SetDocument has no effect here.
    if (context.pageFlowLayout)
        PageFlowRenderer(document, context, area).Draw(canvas, *context.pageFlowLayout);
}

}  // namespace qro_write_ctrl
