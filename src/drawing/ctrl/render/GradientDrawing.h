#pragma once

#include "common/graphics/Rect.h"

namespace qro_common {
class Color;
class ColorScheme;
class GradientFill;
}  // namespace qro_common
namespace qro_graphics {
class Path;
}
namespace qro_renderer {
class Canvas;
}

namespace qro_drawing_ctrl {

// Paints gradients over outlines, with the attribute of the canvas.
class GradientDrawing {
public:
    // Where the colours come from: those of a gradient without any of its own, of the theme, and
    // the one in place of the theme's placeholder. All but the first may be null.
    struct Colors {
        const qro_common::Color& first;
        const qro_common::Color* second;
        const qro_common::ColorScheme* scheme;
        const qro_common::Color* placeholder;
    };

    // Both must outlive this.
    GradientDrawing(const qro_common::GradientFill& gradient, const Colors& colors)
        : gradient_(gradient), colors_(colors) {}

    // The gradient runs through a rectangle of a shape that is turned by so many degrees.
    void Draw(qro_renderer::Canvas& canvas, const qro_graphics::Path& path,
              const qro_graphics::Rect& rect, float rotation) const;

private:
    // Runs from the focus to the four sides.
    void DrawRect(qro_renderer::Canvas& canvas, const qro_graphics::Path& path,
                  const qro_graphics::Rect& rect, float rotation) const;

    const qro_common::GradientFill& gradient_;
    const Colors colors_;
};

}  // namespace qro_drawing_ctrl
