#include "drawing/ctrl/render/DrawingRenderer.h"

namespace qro_drawing_ctrl {

// Nothing is drawn yet: shapes leave the room blank that layout gives them.
void DrawingRenderer::DrawShape(qro_renderer::Canvas* /*canvas*/, const ShapeLayout& /*layout*/,
                                const qro_graphics::Rect& /*bounds*/,
                                const qro_graphics::Point* /*position*/) {}

}  // namespace qro_drawing_ctrl
