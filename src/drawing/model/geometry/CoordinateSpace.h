#pragma once

#include "common/graphics/Rect.h"

namespace qro_drawing {

// The rectangle in which a path counts; drawn, it covers the shape. As built, it is that of VML.
class CoordinateSpace {
public:
    CoordinateSpace() = default;
    CoordinateSpace(float x, float y, float width, float height) : rect_(x, y, width, height) {}
    explicit CoordinateSpace(const qro_graphics::Rect& rect) : rect_(rect) {}

    const qro_graphics::Rect& GetRect() const { return rect_; }
    void SetRect(const qro_graphics::Rect& rect) { rect_ = rect; }

private:
    qro_graphics::Rect rect_{0, 0, 21600, 21600};
};

}  // namespace qro_drawing
