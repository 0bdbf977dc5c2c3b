#include "write/filter/story/OfficeArtPosition.h"

#include "write/filter/story/WrapPolygon.h"

namespace qro_write_filter {

using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

constexpr int HORIZONTAL_RELATIONS[] = {
    AnchorValue::MARGIN,        AnchorValue::PAGE,           AnchorValue::COLUMN,
    AnchorValue::CHARACTER,     AnchorValue::LEFT_MARGIN,    AnchorValue::RIGHT_MARGIN,
    AnchorValue::INSIDE_MARGIN, AnchorValue::OUTSIDE_MARGIN,
};

constexpr int VERTICAL_RELATIONS[] = {
    AnchorValue::MARGIN,        AnchorValue::PAGE,           AnchorValue::PARAGRAPH,
    AnchorValue::LINE,          AnchorValue::TOP_MARGIN,     AnchorValue::BOTTOM_MARGIN,
    AnchorValue::INSIDE_MARGIN, AnchorValue::OUTSIDE_MARGIN,
};

constexpr int X_ALIGNMENTS[] = {
    AnchorValue::X_NONE,  AnchorValue::X_LEFT,   AnchorValue::X_CENTER,
    AnchorValue::X_RIGHT, AnchorValue::X_INSIDE, AnchorValue::X_OUTSIDE,
};

constexpr int Y_ALIGNMENTS[] = {
    AnchorValue::Y_NONE,   AnchorValue::Y_TOP,    AnchorValue::Y_CENTER,
    AnchorValue::Y_BOTTOM, AnchorValue::Y_INSIDE, AnchorValue::Y_OUTSIDE,
};

// A code that isn't in the table has no effect.
template <typename Value, size_t COUNT>
void Set(const int (&table)[COUNT], int code, void (ShapePosition::*set)(Value),
         ShapePosition& position) {
    if (code >= 0 && static_cast<size_t>(code) < COUNT)
        (position.*set)(static_cast<Value>(table[code]));
}

}  // namespace

void SetWrapType(int code, bool isBehindText, ShapePosition& position) {
    const int types[] = {
        ShapePositionValue::INLINE,
        ShapePositionValue::TOP_AND_BOTTOM,
        ShapePositionValue::SQUARE,
        isBehindText ? ShapePositionValue::BEHIND_TEXT : ShapePositionValue::IN_FRONT_OF_TEXT,
        ShapePositionValue::TIGHT,
        ShapePositionValue::THROUGH,
    };
    Set(types, code, &ShapePosition::SetWrapType, position);
}

void SetWrapSide(int code, ShapePosition& position) {
    if (code >= ShapePositionValue::BOTH_SIDES && code <= ShapePositionValue::LARGEST)
        position.SetWrapText(static_cast<ShapePositionValue::WrapText>(code));
}

void SetPosition(const qro_drawing_filter::OfficeArtAnchor& anchor, ShapePosition& position) {
    Set(HORIZONTAL_RELATIONS, anchor.horizontalRelation, &ShapePosition::SetHorizontalRelativeFrom,
        position);
    Set(VERTICAL_RELATIONS, anchor.verticalRelation, &ShapePosition::SetVerticalRelativeFrom,
        position);
    Set(X_ALIGNMENTS, anchor.horizontalAlignment, &ShapePosition::SetXAlignment, position);
    Set(Y_ALIGNMENTS, anchor.verticalAlignment, &ShapePosition::SetYAlignment, position);
    position.SetDistanceLeft(anchor.wrapDistance.left);
    position.SetDistanceTop(anchor.wrapDistance.top);
    position.SetDistanceRight(anchor.wrapDistance.right);
    position.SetDistanceBottom(anchor.wrapDistance.bottom);
    position.SetWrapPolygon(MakeWrapPolygon(anchor.wrapPolygon));
    position.SetHidden(anchor.isHidden);
    position.SetAllowOverlap(anchor.allowsOverlap);
    position.SetLayoutInCell(anchor.isLaidOutInCell);
}

}  // namespace qro_write_filter
