#pragma once

#include "drawing/ctrl/layout/ShapePropertyLayout.h"

namespace qro_drawing_ctrl {

class FormatResolveHandler;

// Where a shape and its effects are drawn.
class ShapePropertyLayouts {
public:
    // How the group around a shape turns and mirrors it.
    struct Placement {
        float rotation = 0;
        bool flipHorizontal = false;
        bool flipVertical = false;
    };

    // The flips are those of the shape and its groups together.
    ShapePropertyLayouts(const qro_drawing::Shape& shape, const Placement& placement);

    // The shape is the one that was pushed last. `frame` starts at (0, 0).
    void Make(const FormatResolveHandler& formats, const qro_graphics::Rect& frame,
              const qro_graphics::Point& centre);
    // For a group, which has no effects: all is drawn in one rectangle.
    void MakeDefault(const qro_graphics::Rect& total);

    // All that is drawn, without the reflection, and without turning the shape.
    qro_graphics::Rect GetTotalBounds() const;
    qro_graphics::Rect GetReflectionForegroundBounds() const;
    qro_graphics::Rect GetNotRotatedBounds() const;
    // From the corner of all that is drawn to that of the text's shape.
    const qro_graphics::Point& GetTextOffset() const { return textOffset_; }

    TransformLayout transform;
    GlowLayout glow;
    ShadowLayout shadow;
    ReflectionLayout reflection;

private:
    void ArrangeOffsets(const qro_graphics::Point& corner);

    qro_graphics::Point textOffset_;
};

}  // namespace qro_drawing_ctrl
