/*
 * Chains the layouts of a shape and its effects. Make goes from the shape to the glow, the shadow
 * and the reflection, because each is measured from the bounds of those before it. A shadow or
 * reflection that is left out takes over the info of its predecessor and so adds nothing to the
 * united bounds. Once the total is known, ArrangeOffsets turns positions around the frame into
 * offsets from the corner of the total.
 */
#include "drawing/ctrl/layout/ShapePropertyLayouts.h"

#include <algorithm>

#include "drawing/ctrl/format/FormatResolveHandler.h"

namespace qro_drawing_ctrl {

using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

Rect Unite(const Rect& a, const Rect& b) {
    // A rectangle without a size still counts with its position: (0, 0, 100, 50) and (50, 80, 0,
    // 0) unite to a height of 80.
    const float left = std::min(a.x, b.x);
    const float top = std::min(a.y, b.y);
    return {left, top, std::max(a.x + a.width, b.x + b.width) - left,
            std::max(a.y + a.height, b.y + b.height) - top};
}

float BottomOf(const Rect& rect) {
    return rect.y + rect.height;
}

Point CornerOf(const Rect& rect) {
    return {rect.x, rect.y};
}

}  // namespace

ShapePropertyLayouts::ShapePropertyLayouts(const qro_drawing::Shape& shape,
                                           const Placement& placement)
    : transform(shape), glow(shape), shadow(shape), reflection(shape) {
    for (ShapeLayoutInfo* info : {&transform.info, &glow.info, &shadow.info, &reflection.info}) {
        // The turn of the group is added to that of the shape, but the flips replace the shape's,
        // which they already contain.
        info->rotation += placement.rotation;
        info->flipHorizontal = placement.flipHorizontal;
        info->flipVertical = placement.flipVertical;
    }
}

void ShapePropertyLayouts::Make(const FormatResolveHandler& formats, const Rect& frame,
                                const Point& centre) {
    transform.MakeLayout(formats.GetLine(), frame, centre);
    const Rect& shape = transform.info.bounds;

    if (!formats.GetGlow().IsEmpty() && formats.GetGlow().IsGlowed())
        glow.MakeLayout(transform.info.sourceRect, formats.GetGlow(), frame, centre);
    else
        glow.MakeLayout(transform.info.sourceRect, centre);

    const OuterShadowFormatResolver& shadowFormat = formats.GetOuterShadow();
    const bool hasShadow = !shadowFormat.IsEmpty() && shadowFormat.IsOuterShadowed();
    // How far the glow reaches below the shape. It is 0 without a glow, as both bounds are then
    // made from the same rectangle.
    const float glowShift = BottomOf(glow.info.bounds) - BottomOf(shape);
    if (!hasShadow ||
        !shadow.MakeLayout(Unite(shape, glow.info.bounds), shape, glowShift, shadowFormat))
        shadow.info = glow.info;

    const ReflectionFormatResolver& reflectionFormat = formats.GetReflection();
    const bool hasReflection = !reflectionFormat.IsEmpty() && reflectionFormat.IsRefletioned();
    const float shadowShift = std::max(BottomOf(shadow.info.bounds) - BottomOf(shape), 0.f);
    // Also true without a shadow, whose info was just copied from the glow. The two shifts then
    // differ only if the glow ends above the shape, where shadowShift is held at 0.
    const bool glowEndsLast = BottomOf(glow.info.bounds) == BottomOf(shadow.info.bounds);
    if (!hasReflection ||
        !reflection.MakeLayout(transform.info.sourceRect, GetReflectionForegroundBounds(),
                               glowEndsLast ? glowShift : shadowShift, reflectionFormat))
        reflection.info = shadow.info;

    // Has to come last, since the total includes the bounds of the reflection.
    ArrangeOffsets(CornerOf(GetTotalBounds()));
}

void ShapePropertyLayouts::ArrangeOffsets(const Point& corner) {
    const Rect& shape = transform.info.bounds;
    const Rect& lit = glow.info.bounds;
    // Some values below are added to what MakeLayout stored, so this may run just once for each
    // time the layouts are made.
    const Point toGlow = CornerOf(lit) - corner;
    // Shape at -10, glow at -160 and corner at -200 give toGlow = 40 and an offset of 150 + 40 =
    // 190.
    transform.info.offset = CornerOf(shape) - CornerOf(lit) + toGlow;
    // Places the text as if the shape sat in the middle of its glow: widths of 1320 and 1020 add
    // half of 300 to toGlow.
    textOffset_ = toGlow + Point(lit.width - shape.width, lit.height - shape.height) * 0.5f;
    glow.info.offset = toGlow;
    glow.info.centre = glow.info.centre + toGlow + CornerOf(glow.info.effectRect);
    // The gap moves the shadow but is not part of its bounds, so the total doesn't grow with it.
    shadow.info.offset = CornerOf(shadow.info.bounds) - corner + shadow.gap;
    reflection.info.offset = reflection.info.offset - corner;
    // Needs the new offset from above: an origin of 10 in the shape's bounds becomes 200 from the
    // corner.
    transform.origin = transform.origin + transform.info.offset;
}

void ShapePropertyLayouts::MakeDefault(const Rect& total) {
    transform.info.sourceRect = total;
    transform.info.bounds = total;
    transform.info.effectRect = total;
    glow.info = transform.info;
    shadow.info = transform.info;
    reflection.info = transform.info;
}

Rect ShapePropertyLayouts::GetTotalBounds() const {
    return Unite(GetReflectionForegroundBounds(), reflection.info.bounds);
}

// Leaves out the reflection, so Make can use it to lay the reflection out.
Rect ShapePropertyLayouts::GetReflectionForegroundBounds() const {
    return Unite(Unite(transform.info.bounds, glow.info.bounds), shadow.info.bounds);
}

Rect ShapePropertyLayouts::GetNotRotatedBounds() const {
    // Make renews the shapeRect of the transform alone. Those of glow and shadow still hold the
    // bounds the shape had at construction.
    return Unite(Unite(transform.info.shapeRect, glow.info.shapeRect), shadow.info.shapeRect);
}

}  // namespace qro_drawing_ctrl
