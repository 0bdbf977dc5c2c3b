/*
 * Runs the renderer over a shape without a target to draw on, so that its bitmaps get made, and
 * then reports to the caller and the host in turn.
 */
#include "drawing/ctrl/render/DrawingCache.h"

#include "common/renderer/RenderingUtils.h"
#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/render/DrawingRenderer.h"

namespace qro_drawing_ctrl {

void requestDrawingCache(const ShapeLayout& layout, qro_ctrl::NativeInterface& nativeInterface,
                         int documentId, DrawingRenderer& renderer,
                         const std::function<void()>& drawn) {
    qro_graphics::Rect bounds;
    qro_renderer::RenderingUtils::CalcPixelScreenRegion(layout, 0, 0, 1, bounds);
    renderer.DrawShape(nullptr, layout, bounds, nullptr);
    // Must follow the drawing, which still reads the layout, and precede the event.
    drawn();
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::SHAPE_IMAGE_DRAWN, 0, documentId);
    nativeInterface.OnActionEnded(event);
}

}  // namespace qro_drawing_ctrl
