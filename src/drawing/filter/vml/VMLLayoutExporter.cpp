/*
 * Builds the style text that places a group member: its bounds, scaled by its group's member
 * scale, then whatever GetTurn adds for rotation and mirroring.
 */
#include "drawing/filter/vml/VMLLayoutExporter.h"

#include "drawing/filter/ShapeTurn.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/GroupShape.h"

namespace qro_drawing_filter {

using qro_drawing::Shape;

std::string VMLLayoutExporter::GetShapeStyle(const Shape& shape) const {
    const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
    const float scale = GetMemberScale(shape.GetParent());
    return "position:absolute;left:" + FormatNumber(bounds.x * scale) +
           ";top:" + FormatNumber(bounds.y * scale) +
           ";width:" + FormatNumber(bounds.width * scale) +
           ";height:" + FormatNumber(bounds.height * scale) + GetTurn(shape);
}

std::string VMLLayoutExporter::GetTurn(const Shape& shape) {
    const ShapeTurn turn = ShapeTurn::Get(shape);
    std::string text;
    if (turn.rotation != 0)
        text += ";rotation:" + FormatNumber(turn.rotation);
    // At least one axis is mirrored here, so a missing vertical flip means x and a missing
    // horizontal one y; both give "flip:x y".
    if (turn.flipHorizontal || turn.flipVertical)
        text += !turn.flipVertical ? ";flip:x" : !turn.flipHorizontal ? ";flip:y" : ";flip:x y";
    return text;
}

}  // namespace qro_drawing_filter
