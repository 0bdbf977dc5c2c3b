#include "drawing/filter/vml/VMLLayoutExporter.h"

#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"

namespace qro_drawing_filter {

using qro_drawing::Shape;

namespace {

// The trapezoid of VML stands upside down.
bool IsFlippedVertically(const Shape& shape) {
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    const bool isTurned = autoShape && !autoShape->IsVML() &&
                          autoShape->GetShapeType() == qro_drawing::ShapeValue::TRAPEZOID;
    return shape.GetFlipVertical() != isTurned;
}

}  // namespace

std::string VMLLayoutExporter::GetShapeStyle(const Shape& shape) const {
    const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
    const float scale = GetMemberScale(shape.GetParent());
    return "position:absolute;left:" + FormatNumber(bounds.x * scale) +
           ";top:" + FormatNumber(bounds.y * scale) +
           ";width:" + FormatNumber(bounds.width * scale) +
           ";height:" + FormatNumber(bounds.height * scale) + GetTurn(shape);
}

float VMLLayoutExporter::GetMemberScale(const qro_drawing::GroupShape* group) {
    constexpr float SMALL = 10;
    constexpr float EMU_PER_TWIP = 635;
    if (!group)
        return 1;
    const qro_drawing::ShapeBounds& space = group->GetChildBounds();
    const auto isSmall = [](float side) { return side > 0 && side < SMALL; };
    return isSmall(space.width) || isSmall(space.height) ? EMU_PER_TWIP : 1;
}

// Readers turn a shape the other way round once they know that it is mirrored.
std::string VMLLayoutExporter::GetTurn(const Shape& shape) {
    const bool horizontal = shape.GetFlipHorizontal();
    const bool vertical = IsFlippedVertically(shape);
    float rotation = shape.GetRotation();
    if (rotation != 0 && horizontal != vertical)
        rotation = 360 - rotation;
    std::string text;
    if (rotation != 0)
        text += ";rotation:" + FormatNumber(rotation);
    if (horizontal || vertical)
        text += !vertical ? ";flip:x" : !horizontal ? ";flip:y" : ";flip:x y";
    return text;
}

}  // namespace qro_drawing_filter
