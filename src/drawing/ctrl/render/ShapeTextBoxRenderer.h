#pragma once

namespace qro_drawing {
class ShapeStyle;
}
namespace qro_graphics {
struct Rect;
}
namespace qro_renderer {
class Canvas;
}

namespace qro_drawing_ctrl {

class ShapeTextBoxLayout;

// Draws the text of shapes for the drawing renderer.
class ShapeTextBoxRenderer {
public:
    virtual ~ShapeTextBoxRenderer() = default;

    // The text box in its rectangle on the canvas, in pixels. The style gives text without a colour
    // its own one, and may be null. The origin is the place of the shape in the view.
    virtual void DrawTextBox(qro_renderer::Canvas& canvas, const ShapeTextBoxLayout& textBox,
                             const qro_drawing::ShapeStyle* style, const qro_graphics::Rect& frame,
                             const qro_graphics::Rect& origin, float zoom) = 0;
};

}  // namespace qro_drawing_ctrl
