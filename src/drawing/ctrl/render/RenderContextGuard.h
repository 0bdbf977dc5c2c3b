#pragma once

#include "drawing/ctrl/render/DrawingRenderContext.h"

namespace qro_drawing_ctrl {

// Lets a picture be drawn apart from the view: at a zoom of its own, and all of it.
class RenderContextGuard {
public:
    RenderContextGuard(DrawingRenderContext& context, float zoom)
        : context_(context), zoom_(context.zoom), visibleRegion_(context.visibleRegion) {
        context.zoom = zoom;
        context.visibleRegion = nullptr;
    }
    RenderContextGuard(const RenderContextGuard&) = delete;
    RenderContextGuard& operator=(const RenderContextGuard&) = delete;
    ~RenderContextGuard() {
        context_.zoom = zoom_;
        context_.visibleRegion = visibleRegion_;
    }

private:
    DrawingRenderContext& context_;
    float zoom_;
    const qro_graphics::Rect* visibleRegion_;
};

}  // namespace qro_drawing_ctrl
