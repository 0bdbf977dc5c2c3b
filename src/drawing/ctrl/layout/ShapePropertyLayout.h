#pragma once

#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

namespace qro_drawing {
class Shape;
}

namespace qro_drawing_ctrl {

class GlowFormatResolver;
class LineFormatResolver;
class OuterShadowFormatResolver;
class ReflectionFormatResolver;

// Where one aspect of a shape is drawn: the shape itself or one of its effects. Twips and degrees.
struct ShapeLayoutInfo {
    float rotation = 0;
    // With which the bounds were made.
    float layoutRotation = 0;
    bool rotatable = true;
    bool flipVertical = false;
    bool flipHorizontal = false;
    // The frame of the shape, and what the aspect is made from.
    qro_graphics::Rect shapeRect;
    qro_graphics::Rect sourceRect;
    // All that is drawn, and the picture in it before it is turned.
    qro_graphics::Rect bounds;
    qro_graphics::Rect effectRect;
    // Of the picture from the corner of all that the shape draws.
    qro_graphics::Point offset;
    // About which the picture turns.
    qro_graphics::Point centre;
};

class ShapePropertyLayout {
public:
    // An effect that reaches further beyond its shape is left out.
    static constexpr float MAX_REACH = 17010;

    explicit ShapePropertyLayout(const qro_drawing::Shape& shape);

    ShapeLayoutInfo info;

protected:
    // Whether the shape is turned at all, so that its bounds differ from its frame.
    bool IsRotated() const;
    qro_graphics::Rect Rotate(qro_graphics::Rect rect, const qro_graphics::Point& centre) const;
};

// The shape with its line.
class TransformLayout final : public ShapePropertyLayout {
public:
    using ShapePropertyLayout::ShapePropertyLayout;

    void MakeLayout(const LineFormatResolver& line, const qro_graphics::Rect& rect,
                    const qro_graphics::Point& centre);

    float halfLineWidth = 0;
    // The frame inside all that the shape draws.
    qro_graphics::Point origin;
};

class GlowLayout final : public ShapePropertyLayout {
public:
    using ShapePropertyLayout::ShapePropertyLayout;

    // `frame` is the shape without its line.
    void MakeLayout(const qro_graphics::Rect& rect, const GlowFormatResolver& glow,
                    const qro_graphics::Rect& frame, const qro_graphics::Point& centre);
    // For a shape that doesn't glow.
    void MakeLayout(const qro_graphics::Rect& rect, const qro_graphics::Point& centre);

    // In pixels; 0 for none.
    float radius = 0;
    qro_graphics::Point origin;
};

// These two answer false when they leave the effect out. Then the layout stays as it was.

class ShadowLayout final : public ShapePropertyLayout {
public:
    using ShapePropertyLayout::ShapePropertyLayout;

    // `extent` is what the shape and its glow draw, `bottomShift` how far the glow lies below the
    // shape.
    bool MakeLayout(const qro_graphics::Rect& extent, const qro_graphics::Rect& transformBounds,
                    float bottomShift, const OuterShadowFormatResolver& shadow);

    // Added to the offset.
    qro_graphics::Point gap;
    bool isShown = false;
};

class ReflectionLayout final : public ShapePropertyLayout {
public:
    using ShapePropertyLayout::ShapePropertyLayout;

    bool MakeLayout(const qro_graphics::Rect& source, const qro_graphics::Rect& extent,
                    float bottomShift, const ReflectionFormatResolver& reflection);

    bool isShown = false;
};

}  // namespace qro_drawing_ctrl
