#pragma once

#include "common/renderer/Canvas.h"

namespace qro_renderer {

// Keeps the transform and the clip of a canvas for the length of a scope.
class CanvasStateGuard {
public:
    explicit CanvasStateGuard(Canvas& canvas) : canvas_(canvas) { canvas_.Save(); }
    CanvasStateGuard(const CanvasStateGuard&) = delete;
    CanvasStateGuard& operator=(const CanvasStateGuard&) = delete;
    ~CanvasStateGuard() { canvas_.Restore(); }

private:
    Canvas& canvas_;
};

}  // namespace qro_renderer
