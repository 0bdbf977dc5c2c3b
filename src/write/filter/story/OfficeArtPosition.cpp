/*
 * Translates between the numeric codes of binary drawings and the model's values for where a shape
 * stands and how text flows around it. For the place and alignment, a code is an index into a
 * table: Set goes from code to value when reading, and FindCode goes back when writing.
 * SetPosition and FillAnchor carry the other properties over one by one. How text wraps is read by
 * SetWrapType and SetWrapSide, apart from SetPosition, while FillAnchor does fill in whether the
 * shape is behind the text.
 */
#include "write/filter/story/OfficeArtPosition.h"

#include <algorithm>
#include <iterator>

#include "write/filter/story/WrapPolygon.h"

namespace qro_write_filter {

using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

// The index of a value is its code in files, so the order must stay. FillAnchor writes the first
// four alone, so those must remain in front.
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
    // The check for negative codes comes first, because the cast would turn them into huge sizes.
    if (code >= 0 && static_cast<size_t>(code) < COUNT)
        (position.*set)(static_cast<Value>(table[code]));
}

// Of the first codes; 0 for another value.
template <size_t COUNT>
int FindCode(const int (&table)[COUNT], int value, ptrdiff_t limit) {
    // The limit cuts the search short: LEFT_MARGIN has index 4 among the horizontal relations, so
    // a limit of 4 misses it and gives 0, which is MARGIN.
    const int* const end = table + limit;
    const int* const found = std::find(table, end, value);
    return found == end ? 0 : static_cast<int>(found - table);
}

}  // namespace

void SetWrapType(int code, bool isBehindText, ShapePosition& position) {
    // Built on each call, since two entries depend on the arguments: code 0 sets the type that the
    // shape has already, and code 3 is in front of or behind the text.
    const int types[] = {
        position.GetWrapType(),  // the file doesn't say
        ShapePositionValue::TOP_AND_BOTTOM,
        ShapePositionValue::SQUARE,
        isBehindText ? ShapePositionValue::BEHIND_TEXT : ShapePositionValue::IN_FRONT_OF_TEXT,
        ShapePositionValue::TIGHT,
        ShapePositionValue::THROUGH,
    };
    Set(types, code, &ShapePosition::SetWrapType, position);
}

void SetWrapSide(int code, ShapePosition& position) {
    // The codes are the model's own values here, so a range check and a cast do without a table.
    if (code >= ShapePositionValue::BOTH_SIDES && code <= ShapePositionValue::LARGEST)
        position.SetWrapText(static_cast<ShapePositionValue::WrapText>(code));
}

int GetWrapTypeCode(const ShapePosition& position) {
    switch (position.GetWrapType()) {
        case ShapePositionValue::TOP_AND_BOTTOM:
            return 1;
        case ShapePositionValue::SQUARE:
            return 2;
        case ShapePositionValue::TIGHT:
            return 4;
        case ShapePositionValue::THROUGH:
            return 5;
        default:
            // Shapes in front of and behind the text share this code. FillAnchor tells them apart
            // by isBehindText, which SetWrapType needs again on reading.
            return 3;
    }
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

void FillAnchor(const ShapePosition& position, qro_drawing_filter::OfficeArtAnchor& anchor) {
    // Other programs don't know the margins behind them.
    constexpr ptrdiff_t RELATION_COUNT = 4;
    anchor.horizontalRelation =
        FindCode(HORIZONTAL_RELATIONS, position.GetHorizontalRelativeFrom(), RELATION_COUNT);
    anchor.verticalRelation =
        FindCode(VERTICAL_RELATIONS, position.GetVerticalRelativeFrom(), RELATION_COUNT);
    anchor.horizontalAlignment =
        FindCode(X_ALIGNMENTS, position.GetXAlignment(), std::ssize(X_ALIGNMENTS));
    anchor.verticalAlignment =
        FindCode(Y_ALIGNMENTS, position.GetYAlignment(), std::ssize(Y_ALIGNMENTS));
    // The values fill the braces by position, top before left, and not in the order of the setters
    // in SetPosition.
    anchor.wrapDistance = {position.GetDistanceTop(), position.GetDistanceLeft(),
                           position.GetDistanceBottom(), position.GetDistanceRight()};
    // Points are added after those that the anchor already has, so it has to come with an empty
    // polygon.
    for (const auto& [x, y] : GetWrapPoints(position.GetWrapPolygon()))
        anchor.wrapPolygon.emplace_back(static_cast<float>(x), static_cast<float>(y));
    anchor.isHidden = position.GetHidden();
    anchor.isBehindText = position.GetWrapType() == ShapePositionValue::BEHIND_TEXT;
    anchor.allowsOverlap = position.GetAllowOverlap();
    anchor.isLaidOutInCell = position.GetLayoutInCell();
}

}  // namespace qro_write_filter
