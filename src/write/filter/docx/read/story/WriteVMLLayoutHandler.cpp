/*
 * Turns the style, wrap and line attributes of a VML shape that stands in the text into the
 * position and size held by the anchor of the open drawing. The handlers pass grouped shapes on to
 * the base class, and do nothing for the others while no anchor is set. The style has to come
 * first: it resets the wrap type and takes the shape, and the wrap type and the ends of a line
 * then build on what it left in the anchor. A line needs its start before its end, because the end
 * is measured from the offset that the start has moved.
 */
#include "write/filter/docx/read/story/WriteVMLLayoutHandler.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/geometry/ShapePath.h"
#include "write/filter/docx/read/DocxAttributes.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_drawing_filter::GetTwipValue;
using qro_drawing_filter::ReadInteger;
using qro_drawing_filter::VMLConstants;
using qro_drawing_filter::VMLValueImporter;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

struct Offset {
    float x;
    float y;
};

// "x,y"; a value without a comma is that of y.
Offset ReadOffset(std::u16string_view text) {
    const size_t comma = text.find(u',');
    // "3pt" gives x = 0 and y = 3pt, while "3pt," still has a comma and so gives x = 3pt.
    if (comma == text.npos)
        return {0, GetTwipValue(text)};
    return {GetTwipValue(text.substr(0, comma)), GetTwipValue(text.substr(comma + 1))};
}

// The sign alone decides: -5 puts the shape behind the text, 2 in front of it, and 0 lets the text
// flow around it.
ShapePositionValue::WrapType GetWrapTypeOfZOrder(int zOrder) {
    return zOrder < 0   ? ShapePositionValue::BEHIND_TEXT
           : zOrder > 0 ? ShapePositionValue::IN_FRONT_OF_TEXT
                        : ShapePositionValue::SQUARE;
}

}  // namespace

// The properties of a style, applied in their order.
void WriteVMLLayoutHandler::HandleShapeStyle(Shape& shape, const std::u16string& style,
                                             const CssTable& css) {
    if (shape.GetGrouped()) {
        VMLLayoutHandler::HandleShapeStyle(shape, style, css);
        return;
    }
    if (!anchor_)
        return;
    // INLINE is the state that z-index and position test in HandleStyle, so it must be set before
    // the declarations run. It also clears a wrap type that an earlier style left in the same
    // anchor.
    anchor_->position.SetWrapType(ShapePositionValue::INLINE);
    anchor_->Take(shape);

    // The order of z-index and position makes no difference to a single pair. With z-index -1
    // first, the number is just stored and position then turns it into BEHIND_TEXT. With position
    // first, the shape leaves INLINE and z-index then sets BEHIND_TEXT.
    qro_drawing_filter::ForEachDeclaration(
        style, css,
        [&](int property, std::u16string_view value) { HandleStyle(property, value, shape); });
}

void WriteVMLLayoutHandler::HandleStyle(int cssId, std::u16string_view value, Shape& shape) {
    ShapePosition& position = anchor_->position;
    const VMLValueImporter& words = context_.valueImporter;
    const std::u16string word(value);
    switch (cssId) {
        case VMLConstants::CSS_VISIBILITY:
            // Other values leave the flag as it is, so a later "visible" doesn't undo "hidden".
            if (value.starts_with(u"hidden"))
                position.SetHidden(true);
            break;
        case VMLConstants::CSS_MARGIN_LEFT:
            // The margin is added to the offset and doesn't replace it, as HandleLineFrom does
            // with the start of a line.
            position.SetXOffset(position.GetXOffset() + GetTwipValue(value));
            break;
        case VMLConstants::CSS_MARGIN_TOP:
            position.SetYOffset(position.GetYOffset() + GetTwipValue(value));
            break;
        case VMLConstants::CSS_WIDTH:
            // Width and height arrive as separate properties, so each one passes on the other as
            // the shape has it now.
            SetSize(shape, GetTwipValue(value), shape.GetBounds().height);
            break;
        case VMLConstants::CSS_HEIGHT:
            SetSize(shape, shape.GetBounds().width, GetTwipValue(value));
            break;
        case VMLConstants::CSS_Z_INDEX:
            position.SetZOrder(ReadInteger(value));
            // A z-index by itself must not lift a shape out of its line: while the type is INLINE,
            // the number waits for position to use it.
            if (position.GetWrapType() != ShapePositionValue::INLINE)
                position.SetWrapType(GetWrapTypeOfZOrder(position.GetZOrder()));
            break;
        case VMLConstants::CSS_POSITION:
            position.SetWrapType(position.GetWrapType() != ShapePositionValue::INLINE
                                     ? ShapePositionValue::IN_FRONT_OF_TEXT
                                     : GetWrapTypeOfZOrder(position.GetZOrder()));
            break;
        // These three concern the shape itself and not its place in the text, so the base class
        // handles them.
        case VMLConstants::CSS_ROTATION:
        case VMLConstants::CSS_FLIP:
        case VMLConstants::CSS_V_TEXT_ANCHOR:
            VMLLayoutHandler::HandleStyle(cssId, value, shape);
            break;
        case VMLConstants::CSS_MSO_POSITION_HORIZONTAL:
            position.SetXAlignment(Narrow<int8_t>(words.GetXAlign(word)));
            break;
        case VMLConstants::CSS_MSO_POSITION_HORIZONTAL_RELATIVE:
            position.SetHorizontalRelativeFrom(Narrow<uint8_t>(words.GetHAnchor(word)));
            break;
        case VMLConstants::CSS_MSO_POSITION_VERTICAL:
            position.SetYAlignment(Narrow<int8_t>(words.GetYAlign(word)));
            break;
        case VMLConstants::CSS_MSO_POSITION_VERTICAL_RELATIVE:
            position.SetVerticalRelativeFrom(Narrow<uint8_t>(words.GetVAnchor(word)));
            break;
        case VMLConstants::CSS_MSO_WRAP_DISTANCE_LEFT:
            position.SetDistanceLeft(GetTwipValue(value));
            break;
        case VMLConstants::CSS_MSO_WRAP_DISTANCE_RIGHT:
            position.SetDistanceRight(GetTwipValue(value));
            break;
        case VMLConstants::CSS_MSO_WRAP_DISTANCE_TOP:
            position.SetDistanceTop(GetTwipValue(value));
            break;
        case VMLConstants::CSS_MSO_WRAP_DISTANCE_BOTTOM:
            position.SetDistanceBottom(GetTwipValue(value));
            break;
    }
}

// Shape and anchor must agree on the size, so the handlers here change it through this method and
// not on one of the two.
void WriteVMLLayoutHandler::SetSize(Shape& shape, float width, float height) {
    shape.SetSize(width, height);
    anchor_->SetSize(width, height);
}

void WriteVMLLayoutHandler::HandleWrapType(Shape& shape, const std::u16string& value) {
    if (shape.GetGrouped()) {
        VMLLayoutHandler::HandleWrapType(shape, value);
        return;
    }
    if (!anchor_)
        return;
    ShapePosition& position = anchor_->position;
    // INLINE is what the importer gives for "none". With "none", a SQUARE shape moves in front of
    // the text, while one that is BEHIND_TEXT or still INLINE keeps its type. Other words replace
    // whatever the style has set.
    const int type = context_.valueImporter.GetWrapType(value);
    // "none" leaves a shape where its style puts it, before or behind the text, but not beside it.
    if (type != ShapePositionValue::INLINE)
        position.SetWrapType(static_cast<ShapePositionValue::WrapType>(type));
    else if (position.GetWrapType() == ShapePositionValue::SQUARE)
        position.SetWrapType(ShapePositionValue::IN_FRONT_OF_TEXT);
}

// Pairs of numbers, x first. What is left over at the end goes to the last point.
void WriteVMLLayoutHandler::HandleWrapCoords(Shape& shape, const std::u16string& value) {
    using qro_drawing::LineTo;
    using qro_drawing::Value;
    if (shape.GetGrouped()) {
        VMLLayoutHandler::HandleWrapCoords(shape, value);
        return;
    }
    if (!anchor_)
        return;
    auto polygon = std::make_shared<qro_drawing::ShapePath>();
    // Points into the polygon at the segment being filled. While it is null no point has begun,
    // which is how the first one becomes a MoveTo and the later ones LineTo.
    qro_drawing::Segment* point = nullptr;
    const std::u16string_view text = value;
    size_t start = 0;
    bool isX = true;
    // Reads the numbers that have a blank after them. For "0 0 21600 0" these are the first three:
    // a MoveTo to 0,0 and a LineTo that has its x of 21600 but still lacks y.
    for (size_t end; (end = text.find(u' ', start)) != text.npos; start = end + 1) {
        if (isX) {
            point =
                point ? static_cast<qro_drawing::Segment*>(new LineTo) : new qro_drawing::MoveTo;
            polygon->AddSegment(point);
        }
        point->AddArgument(new Value(ReadInteger(text.substr(start, end - start))));
        isX = !isX;
    }
    // The last number has no blank after it: in "0 0 21600 0" it is the y of the LineTo. A value
    // without a blank has opened no point, and its number is dropped.
    if (point && start < text.size())
        point->AddArgument(new Value(ReadInteger(text.substr(start))));

    // Guarantees at least two segments, whatever the text held. An empty value ends as two lines
    // to 0,0, and a single point is followed by both of them.
    if (polygon->GetSegmentCount() < 2) {
        for (int i = 0; i < 2; ++i) {
            auto* origin = new LineTo;
            origin->AddArgument(new Value(0), new Value(0));
            polygon->AddSegment(origin);
        }
    }
    anchor_->position.SetWrapPolygon(std::move(polygon));
}

// The ends of a line count from where its style puts it.
void WriteVMLLayoutHandler::HandleLineFrom(Shape& shape, const std::u16string& value) {
    if (shape.GetGrouped()) {
        VMLLayoutHandler::HandleLineFrom(shape, value);
        return;
    }
    if (!anchor_)
        return;
    const Offset from = ReadOffset(value);
    ShapePosition& position = anchor_->position;
    // A margin-left of 10 and a start at x = 5 give an offset of 15.
    position.SetXOffset(position.GetXOffset() + from.x);
    position.SetYOffset(position.GetYOffset() + from.y);
}

void WriteVMLLayoutHandler::HandleLineTo(Shape& shape, const std::u16string& value,
                                         const qro_graphics::Rect& group) {
    if (shape.GetGrouped()) {
        VMLLayoutHandler::HandleLineTo(shape, value, group);
        return;
    }
    if (!anchor_)
        return;
    const Offset to = ReadOffset(value);
    ShapePosition& position = anchor_->position;
    // The offset is the start of the line by now. The differences keep their sign for
    // HandleLineDirection, and must be taken before the offset moves below. From 10,20 to 4,50
    // they are -6 and 30, so the size is 6 by 30.
    const float width = to.x - position.GetXOffset();
    const float height = to.y - position.GetYOffset();
    SetSize(shape, std::abs(width), std::abs(height));
    HandleLineDirection(shape, width, height);
    // The anchor wants the top left corner, whichever end that is: from 10,20 to 4,50 it is 4,20.
    position.SetXOffset(std::min(position.GetXOffset(), to.x));
    position.SetYOffset(std::min(position.GetYOffset(), to.y));
}

void WriteVMLLayoutHandler::HandlePointBounds(Shape& shape, const qro_graphics::Rect& bounds) {
    if (shape.GetGrouped()) {
        VMLLayoutHandler::HandlePointBounds(shape, bounds);
        return;
    }
    if (!anchor_)
        return;
    // The bounds are final: unlike the ends of a line they replace the offset that the style has
    // summed up.
    SetSize(shape, bounds.width, bounds.height);
    anchor_->position.SetXOffset(bounds.x);
    anchor_->position.SetYOffset(bounds.y);
}

}  // namespace qro_write_filter
