/*
 * Keeps the measures that layouts of shapes share: the scaled frame, how far drawing reaches
 * beyond it and how far text stays away. Layout turns a wanted size into a scale and leaves the
 * rest to MakeLayout of the derived class.
 */
#include "drawing/ctrl/layout/ShapeLayout.h"

#include <cmath>

#include "drawing/ctrl/format/ShapeFormatResolvers.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_ctrl {

ShapeLayout::ShapeLayout(const qro_drawing::Shape& shape) : CompositeLayout(1), shape_(&shape) {}

void ShapeLayout::Layout(LayoutContext& context, float width, float height) {
    givenWidth_ = width;
    givenHeight_ = height;
    const qro_drawing::ShapeBounds& own = shape_->GetBounds();
    // A shape 1000 wide laid out at 1500 gets a scale of 1.5; one without a size gets 1, which
    // avoids dividing by zero.
    MakeLayout(context,
               {own.width > 0 ? width / own.width : 1, own.height > 0 ? height / own.height : 1},
               {});
}

void ShapeLayout::ApplyShapeBounds(qro_graphics::Point scale) {
    const qro_drawing::ShapeBounds& own = shape_->GetBounds();
    SetBounds({scale.x * own.x, scale.y * own.y, scale.x * own.width, scale.y * own.height});
}

// With a frame 1000 wide, a total from -50 to 1050 gives 50 on the left and on the right.
void ShapeLayout::ApplyRenderingExtent(const qro_graphics::Rect& total) {
    renderingExtent_ = {-total.y, -total.x, total.y + total.height - GetHeight(),
                        total.x + total.width - GetWidth()};
    layoutExtent_ = renderingExtent_;
}

void ShapeLayout::ApplyLayoutExtent(const LineFormatResolver& line) {
    if (line.IsEmpty() || !line.GetFillFormatResolver()->IsFilled())
        return;
    constexpr float STEP = 30;
    // Goes to the next step even from a full one: 50 becomes 60, and 60 becomes 90.
    const auto roundUp = [](float extent) { return STEP * std::trunc(extent / STEP + 1); };
    layoutExtent_ = {roundUp(renderingExtent_.top), roundUp(renderingExtent_.left),
                     roundUp(renderingExtent_.bottom), roundUp(renderingExtent_.right)};
    if (!propertyLayouts_ || propertyLayouts_->transform.info.rotation != 0)
        return;
    // Half of a thin line, or what is left of a wider one, needs no room before the shape.
    constexpr float TWIPS_PER_POINT = 20;
    const float points = line.GetWidth() / TWIPS_PER_POINT;
    const float rest = std::fmod(points, 3.0f);
    // A line of 1 point gives back one step at the left and top, one of 3 points, with a rest of
    // 0, doesn't.
    if (points < 0.75f || (rest >= 0.75f && rest < 2.25f)) {
        layoutExtent_.left -= STEP;
        layoutExtent_.top -= STEP;
    }
}

ShapeLayout::Placement ShapeLayout::GetOwnPlacement(const Placement& placement) const {
    // In a mirror, things turn the other way round.
    const bool isMirrored = placement.flipHorizontal != placement.flipVertical;
    // The caller adds the shape's rotation afterwards, so taking it off twice leaves it reversed:
    // -2 * 30 + 30 = -30.
    return {isMirrored ? placement.rotation - 2 * shape_->GetRotation() : placement.rotation,
            placement.flipHorizontal != shape_->GetFlipHorizontal(),
            placement.flipVertical != shape_->GetFlipVertical()};
}

}  // namespace qro_drawing_ctrl
