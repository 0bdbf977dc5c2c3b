/*
 * Works out where a shape, its glow, its shadow and its reflection lie, in twips. The sizes of the
 * effects come from ImageEffects in pixels, so rectangles are scaled to pixels, handed over and
 * scaled back. The layouts don't call each other: the caller passes the bounds of one on to the
 * next. An effect that can't be measured or reaches too far is left out; the glow then falls back
 * to a plain layout, while shadow and reflection answer false before they change a member.
 */
#include "drawing/ctrl/layout/ShapePropertyLayout.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "common/graphics/TransformUtil.h"
#include "common/renderer/ImageEffects.h"
#include "common/shapes/RectAlignmentValue.h"
#include "drawing/ctrl/format/ShapeFormatResolvers.h"
#include "drawing/ctrl/layout/EffectLengths.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_ctrl {

using qro_base::SaturateToInt;
using qro_common::RectAlignmentValue;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_renderer::ImageEffects;

namespace {

float PixelsPerTwip() {
    constexpr float TWIPS_PER_INCH = 1440;
    // At 96 dots per inch this is 96 / 1440, so 15 twips make a pixel.
    return qro_base::Environment::GetInstance()->GetScreenResolution() / TWIPS_PER_INCH;
}

Rect Scale(const Rect& rect, float factor) {
    return {rect.x * factor, rect.y * factor, rect.width * factor, rect.height * factor};
}

// Grows to all sides, away from the first corner also when a size is negative.
Rect Grow(const Rect& rect, float distance) {
    // A width of -100 and a distance of 10 move the corner by +10 and make the width -120.
    const float x = rect.width < 0 ? -distance : distance;
    const float y = rect.height < 0 ? -distance : distance;
    return {rect.x - x, rect.y - y, rect.width + 2 * x, rect.height + 2 * y};
}

// Also true for what isn't a number.
bool ReachesTooFar(const Rect& effect, const Rect& shape) {
    // The largest overshoot of the four sides. A shape from 0 to 1000 and an effect from -200 to
    // 1300 give 200 on the left and 300 on the right, so 300.
    const float reach = std::max({shape.x - effect.x, shape.y - effect.y,
                                  effect.x + effect.width - shape.x - shape.width,
                                  effect.y + effect.height - shape.y - shape.height});
    // Negated so that a reach of NaN counts as too far. std::max can pass over a NaN that isn't
    // its first term, so width and height are tested on their own.
    return !(reach <= ShapePropertyLayout::MAX_REACH) || !std::isfinite(effect.width) ||
           !std::isfinite(effect.height);
}

bool IsFlat(const ImageEffects::Projection& projection) {
    return projection.scaleX == 0 || projection.scaleY == 0;
}

}  // namespace

ShapePropertyLayout::ShapePropertyLayout(const qro_drawing::Shape& shape) {
    // Until MakeLayout runs, frame, source and bounds are those of the shape itself.
    info.rotation = shape.GetRotation();
    info.rotatable = shape.IsRotateOK();
    info.flipVertical = shape.GetFlipVertical();
    info.flipHorizontal = shape.GetFlipHorizontal();
    info.shapeRect = shape.GetBounds();
    info.sourceRect = shape.GetBounds();
    info.bounds = shape.GetBounds();
}

bool ShapePropertyLayout::IsRotated() const {
    // Full turns count as none: 720 leaves a remainder of 0.
    return std::fmod(info.rotation, 360.f) != 0;
}

Rect ShapePropertyLayout::Rotate(Rect rect, const Point& centre) const {
    if (IsRotated())
        qro_graphics::TransformUtil::Rotate(rect, centre, info.rotation);
    return rect;
}

void TransformLayout::MakeLayout(const LineFormatResolver& line, const Rect& rect,
                                 const Point& centre) {
    info.shapeRect = rect;
    const bool hasLine = !line.IsEmpty() && line.GetFillFormatResolver()->IsFilled();
    // The line is centred on the edge of the frame, so half of it lies outside. A frame of 1000 by
    // 500 at (0, 0) with a line of 20 has its source at (-10, -10) with 1020 by 520 and, when it
    // isn't turned, its origin at (10, 10).
    halfLineWidth = hasLine ? line.GetWidth() / 2 : 0;
    info.sourceRect = Grow(rect, halfLineWidth);
    info.bounds = Rotate(info.sourceRect, centre);
    info.effectRect = {rect.x - info.bounds.x, rect.y - info.bounds.y, rect.width, rect.height};
    info.layoutRotation = info.rotation;
    info.centre = centre;
    origin = {info.effectRect.x, info.effectRect.y};
}

void GlowLayout::MakeLayout(const Rect& rect, const GlowFormatResolver& glow, const Rect& frame,
                            const Point& centre) {
    const float pixelsPerTwip = PixelsPerTwip();
    const float wanted = EffectLengths(1).ToPixels(glow.GetRadius());
    // The limit is MAX_REACH in pixels, 1134 where 15 twips make a pixel. A negative radius or NaN
    // fails too and gets the layout without a glow.
    if (!ImageEffects::instance || !(wanted >= 0 && wanted <= MAX_REACH * pixelsPerTwip)) {
        MakeLayout(rect, centre);
        return;
    }
    radius = wanted;
    info.sourceRect = rect;
    const Rect pixels = Scale(rect, pixelsPerTwip);
    const int width = SaturateToInt(pixels.width);
    const int height = SaturateToInt(pixels.height);
    const Rect glowRect =
        Scale({pixels.x - radius, pixels.y - radius,
               static_cast<float>(ImageEffects::instance->GetGlowWidth(width, height, radius)),
               static_cast<float>(ImageEffects::instance->GetGlowHeight(width, height, radius))},
              1 / pixelsPerTwip);
    // `centre` counts from the corner of the frame, info.centre from the corner of the glow's
    // picture. With a centre at 500, a frame at 0 and a picture that starts at -160, it becomes
    // 660.
    info.centre = {frame.x - glowRect.x + centre.x, frame.y - glowRect.y + centre.y};
    info.bounds = Rotate(glowRect, centre);
    info.effectRect = {glowRect.x - info.bounds.x, glowRect.y - info.bounds.y, glowRect.width,
                       glowRect.height};
    origin = {rect.x - info.bounds.x, rect.y - info.bounds.y};
    info.layoutRotation = info.rotation;
}

void GlowLayout::MakeLayout(const Rect& rect, const Point& centre) {
    radius = 0;
    info.sourceRect = rect;
    // Turned like the shape with its line, so a missing glow covers just what the shape covers.
    info.bounds = Rotate(rect, centre);
    info.layoutRotation = info.rotation;
    info.centre = {centre.x - rect.x, centre.y - rect.y};
    info.effectRect = {rect.x - info.bounds.x, rect.y - info.bounds.y, rect.width, rect.height};
    origin = {2 * rect.x - info.bounds.x, 2 * rect.y - info.bounds.y};
}

bool ShadowLayout::MakeLayout(const Rect& extent, const Rect& transformBounds, float bottomShift,
                              const OuterShadowFormatResolver& shadow) {
    const EffectLengths lengths(1);
    const ImageEffects::Projection projection = lengths.GetProjection(shadow);
    if (!ImageEffects::instance || IsFlat(projection))
        return false;
    const float pixelsPerTwip = PixelsPerTwip();
    const Rect thrown = Scale(
        ImageEffects::instance->GetOuterShadowRect(Scale(extent, pixelsPerTwip), projection,
                                                   lengths.GetPlacement(shadow, info.rotation)),
        1 / pixelsPerTwip);
    // Nothing has been written up to here, so a refused shadow leaves the layout as it was.
    if (ReachesTooFar(thrown, extent))
        return false;
    isShown = true;
    // The share of the shape in the height of the extent, the rest being glow. An extent without
    // height counts as all shape, which avoids a division by zero.
    const float shapePart = extent.height == 0 ? 1 : transformBounds.height / extent.height;
    // Half of what the glow adds to the height of the shadow: with 500 of 800 belonging to the
    // shape, a shadow 400 high gives (400 - 250) / 2 = 75. If the sign isn't turned below, a
    // bottomShift of 150 then makes it -75.
    gap.y = (thrown.height - thrown.height * shapePart) / 2;
    // Compares by the order of the enumeration: a shadow that is mirrored top to bottom and
    // aligned at BL or a later value shifts the other way.
    if (shadow.GetAlignment() >= RectAlignmentValue::BL && shadow.GetYScale() < 0)
        gap.y = -gap.y;
    gap.y -= bottomShift;
    info.bounds = thrown;
    info.effectRect = thrown;
    info.centre = {thrown.width / 2, thrown.height / 2};
    info.layoutRotation = info.rotation;
    return true;
}

bool ReflectionLayout::MakeLayout(const Rect& source, const Rect& extent, float bottomShift,
                                  const ReflectionFormatResolver& reflection) {
    const EffectLengths lengths(1);
    const ImageEffects::Projection projection = lengths.GetProjection(reflection);
    // The line at which the shape is mirrored doesn't turn.
    if (!ImageEffects::instance || (reflection.GetRotateWithShape() && IsRotated()))
        return false;
    const float pixelsPerTwip = PixelsPerTwip();
    const Rect pixels = Scale(extent, pixelsPerTwip);
    float width = 0;
    float height = 0;
    // A flat reflection has no size but still gets a place: the method goes on and can answer true
    // with isShown false.
    if (!IsFlat(projection)) {
        const int wholeWidth = SaturateToInt(pixels.width);
        const int wholeHeight = SaturateToInt(pixels.height);
        width = static_cast<float>(
            ImageEffects::instance->GetReflectionWidth(wholeWidth, wholeHeight, projection));
        height = static_cast<float>(ImageEffects::instance->GetReflectionHeight(
            wholeWidth, wholeHeight, reflection.GetEndPosition(), projection));
    }
    const float distance = lengths.ToPixels(reflection.GetDistance());
    // Centred below the extent. The mirror line is the bottom of the shape, not of the extent,
    // hence twice the shift: in pixels, an extent that ends at 100 with a shift of 10 has the
    // shape end at 90, its own end mirrored to 80, and a distance of 4 puts the top at 84.
    const Rect mirrored = Scale(
        {pixels.x + (pixels.width - width) / 2,
         pixels.y + pixels.height + distance - 2 * bottomShift * pixelsPerTwip, width, height},
        1 / pixelsPerTwip);
    if (ReachesTooFar(mirrored, extent))
        return false;
    isShown = !IsFlat(projection);
    info.sourceRect = source;
    info.bounds = mirrored;
    info.effectRect = mirrored;
    // Counts from the frame for now; ShapePropertyLayouts::ArrangeOffsets takes off the corner of
    // the whole drawing.
    info.offset = {mirrored.x, mirrored.y};
    info.centre = {mirrored.width / 2, mirrored.height / 2};
    info.layoutRotation = info.rotation;
    return true;
}

}  // namespace qro_drawing_ctrl
