#include "write/ctrl/render/WriteRenderer.h"

#include "write/ctrl/render/PageFlowRenderer.h"
#include "write/ctrl/render/WriteRenderContext.h"

namespace qro_write_ctrl {

void WriteRenderer::Draw(qro_renderer::Canvas& canvas, float x, float y, float width,
                         float height) {
    if (!document_ || !renderContext_ || !renderContext_->pageFlowLayout)
        return;
    qro_graphics::Rect viewRect(x, y, width, height);
    PageFlowRenderer renderer(*document_, *renderContext_, viewRect);
    renderer.Draw(canvas, *renderContext_->pageFlowLayout);
}

}  // namespace qro_write_ctrl
