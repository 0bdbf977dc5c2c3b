#pragma once

#include "common/colors/Color.h"

#include <deque>

namespace qro_drawing {
class IDrawingGroupContainer;
}
namespace qro_graphics {
struct Point;
struct Rect;
}  // namespace qro_graphics
namespace qro_renderer {
class Canvas;
}

namespace qro_drawing_ctrl {

class DrawingRenderContext;
class ShapeLayout;
class ShapeTextBoxRenderer;

// Draws shapes that have been laid out.
class DrawingRenderer {
public:
    // Both must outlive the renderer.
    DrawingRenderer(DrawingRenderContext& context,
                    const qro_drawing::IDrawingGroupContainer& container)
        : context_(context), container_(container) {}
    DrawingRenderer(const DrawingRenderer&) = delete;
    DrawingRenderer& operator=(const DrawingRenderer&) = delete;
    virtual ~DrawingRenderer() = default;

    // The canvas has been moved to the shape's place. The bounds tell that place, in pixels, and the
    // size; a position replaces the place where it is tested whether the shape can be seen.
    void DrawShape(qro_renderer::Canvas* canvas, const ShapeLayout& layout,
                   const qro_graphics::Rect& bounds, const qro_graphics::Point* position);

    // Draws the text of shapes. Null to draw them without.
    void SetTextBoxRenderer(ShapeTextBoxRenderer* renderer) { textBoxRenderer_ = renderer; }
    // The colours that the text of shapes is drawn on.
    void SetBackgroundColorStack(std::deque<qro_common::Color>* colors) {
        backgroundColorStack_ = colors;
    }

private:
    [[maybe_unused]] DrawingRenderContext& context_;
    [[maybe_unused]] const qro_drawing::IDrawingGroupContainer& container_;
    ShapeTextBoxRenderer* textBoxRenderer_ = nullptr;
    std::deque<qro_common::Color>* backgroundColorStack_ = nullptr;
};

}  // namespace qro_drawing_ctrl
