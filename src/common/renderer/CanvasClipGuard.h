#pragma once

#include "common/renderer/Canvas.h"

namespace qro_renderer {

// Limits a canvas to a rectangle for the length of a scope.
class CanvasClipGuard {
public:
    CanvasClipGuard(Canvas& canvas, const qro_graphics::Rect& rect) : canvas_(canvas) {
        canvas_.PushClip(rect);
    }
    CanvasClipGuard(const CanvasClipGuard&) = delete;
    CanvasClipGuard& operator=(const CanvasClipGuard&) = delete;
    ~CanvasClipGuard() { canvas_.PopClip(); }

private:
    Canvas& canvas_;
};

}  // namespace qro_renderer
