#include "write/filter/docx/read/story/WriteVMLLayoutHandler.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "base/characters/NumberText.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/geometry/ShapePath.h"
#include "write/filter/docx/read/DocxAttributes.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_drawing_filter::VMLConstants;
using qro_drawing_filter::VMLValueImporter;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

int ReadInteger(std::u16string_view text) {
    return qro_base::atoi_utf16_2(text.data(), text.size());
}

// In twips. Only points and inches are told by their last letter; other numbers are twips.
float ReadLength(std::u16string_view text) {
    constexpr int TWIPS_PER_POINT = 20;
    constexpr int TWIPS_PER_INCH = 1440;
    const char16_t unit = text.size() < 2 ? u'0' : text.back();
    const int twips = unit == u't' ? TWIPS_PER_POINT : unit == u'n' ? TWIPS_PER_INCH : 1;
    if (twips > 1)
        text.remove_suffix(2);
    return static_cast<float>(qro_base::atof_utf16_2(text.data(), text.size()) * twips);
}

// In whole degrees. The suffix "fd" stands behind a number of 65536ths of a degree.
int ReadRotation(std::u16string_view text) {
    constexpr int DENOMINATOR = 65536;
    int degrees;
    if (text.size() >= 2 && text.back() == u'd')
        degrees = ReadInteger(text.substr(0, text.size() - 2)) / DENOMINATOR;
    else
        degrees = ReadInteger(text);
    return degrees < 0 ? degrees + 360 : degrees;
}

struct Offset {
    float x;
    float y;
};

// "x,y"; a value without a comma is that of y.
Offset ReadOffset(std::u16string_view text) {
    const size_t comma = text.find(u',');
    if (comma == text.npos)
        return {0, ReadLength(text)};
    return {ReadLength(text.substr(0, comma)), ReadLength(text.substr(comma + 1))};
}

ShapePositionValue::WrapType GetWrapTypeOfZOrder(int zOrder) {
    return zOrder < 0   ? ShapePositionValue::BEHIND_TEXT
           : zOrder > 0 ? ShapePositionValue::IN_FRONT_OF_TEXT
                        : ShapePositionValue::SQUARE;
}

void SetFlip(std::u16string_view value, Shape& shape) {
    const bool both = value.size() > 1;
    if (both || value == u"x")
        shape.SetFlipHorizontal(true);
    if (both || value != u"x")
        shape.SetFlipVertical(true);
    if (shape.GetRotation() != 0 && shape.GetFlipHorizontal() != shape.GetFlipVertical())
        shape.SetRotation(360 - shape.GetRotation());
}

void SetTextAnchor(qro_drawing::TextValue::AnchorType anchor,
                   const qro_drawing::FormatManager& formats, Shape& shape) {
    qro_drawing::TextFormat format;
    if (shape.HasTextFormatIndex())
        format = *formats.GetTextFormats().Get(shape.GetTextFormatIndex());
    format.SetAnchor(anchor);
    shape.SetTextFormatIndex(formats.GetTextFormats().Register(format));
}

}  // namespace

// The properties of a style, applied in their order.
void WriteVMLLayoutHandler::HandleShapeStyle(Shape& shape, const std::u16string& style,
                                             const CssTable& css) {
    constexpr int NO_PROPERTY = -1;
    if (shape.GetGrouped()) {
        VMLLayoutHandler::HandleShapeStyle(shape, style, css);
        return;
    }
    if (!anchor_)
        return;
    anchor_->position.SetWrapType(ShapePositionValue::INLINE);
    anchor_->Take(shape);

    const std::u16string_view text = style;
    int property = NO_PROPERTY;
    size_t start = 0;
    for (size_t end = 0; end <= text.size(); ++end) {
        if (end == text.size() || text[end] == u';') {
            HandleStyle(property, text.substr(start, end - start), shape);
            start = end + 1;
        } else if (text[end] == u':') {
            const auto* found = css.FindNode(text.substr(start, end - start));
            property = found ? found->value : NO_PROPERTY;
            start = end + 1;
        }
    }
}

void WriteVMLLayoutHandler::HandleStyle(int cssId, std::u16string_view value, Shape& shape) {
    if (value.empty())
        return;
    ShapePosition& position = anchor_->position;
    const VMLValueImporter& words = context_.valueImporter;
    const std::u16string word(value);
    switch (cssId) {
        case VMLConstants::CSS_VISIBILITY:
            if (value.starts_with(u"hidden"))
                position.SetHidden(true);
            break;
        case VMLConstants::CSS_MARGIN_LEFT:
            position.SetXOffset(position.GetXOffset() + ReadLength(value));
            break;
        case VMLConstants::CSS_MARGIN_TOP:
            position.SetYOffset(position.GetYOffset() + ReadLength(value));
            break;
        case VMLConstants::CSS_WIDTH:
            SetSize(shape, ReadLength(value), shape.GetBounds().height);
            break;
        case VMLConstants::CSS_HEIGHT:
            SetSize(shape, shape.GetBounds().width, ReadLength(value));
            break;
        case VMLConstants::CSS_Z_INDEX:
            position.SetZOrder(ReadInteger(value));
            if (position.GetWrapType() != ShapePositionValue::INLINE)
                position.SetWrapType(GetWrapTypeOfZOrder(position.GetZOrder()));
            break;
        case VMLConstants::CSS_POSITION:
            position.SetWrapType(position.GetWrapType() != ShapePositionValue::INLINE
                                     ? ShapePositionValue::IN_FRONT_OF_TEXT
                                     : GetWrapTypeOfZOrder(position.GetZOrder()));
            break;
        case VMLConstants::CSS_ROTATION:
            shape.SetRotation(static_cast<float>(ReadRotation(value)));
            break;
        case VMLConstants::CSS_FLIP:
            SetFlip(value, shape);
            break;
        case VMLConstants::CSS_V_TEXT_ANCHOR:
            SetTextAnchor(words.GetTextAnchor(word), context_.container.GetFormatManager(), shape);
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
            position.SetDistanceLeft(ReadLength(value));
            break;
        case VMLConstants::CSS_MSO_WRAP_DISTANCE_RIGHT:
            position.SetDistanceRight(ReadLength(value));
            break;
        case VMLConstants::CSS_MSO_WRAP_DISTANCE_TOP:
            position.SetDistanceTop(ReadLength(value));
            break;
        case VMLConstants::CSS_MSO_WRAP_DISTANCE_BOTTOM:
            position.SetDistanceBottom(ReadLength(value));
            break;
    }
}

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
    const int type = context_.valueImporter.GetWrapType(value);
    // "none" leaves a shape where its style puts it: before or behind the text.
    if (type != ShapePositionValue::INLINE)
        anchor_->position.SetWrapType(static_cast<ShapePositionValue::WrapType>(type));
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
    qro_drawing::Segment* point = nullptr;
    const std::u16string_view text = value;
    size_t start = 0;
    bool isX = true;
    for (size_t end; (end = text.find(u' ', start)) != text.npos; start = end + 1) {
        if (isX) {
            point =
                point ? static_cast<qro_drawing::Segment*>(new LineTo) : new qro_drawing::MoveTo;
            polygon->AddSegment(point);
        }
        point->AddArgument(new Value(ReadInteger(text.substr(start, end - start))));
        isX = !isX;
    }
    if (point && start < text.size())
        point->AddArgument(new Value(ReadInteger(text.substr(start))));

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
    SetSize(shape, std::abs(to.x - position.GetXOffset()), std::abs(to.y - position.GetYOffset()));
    position.SetXOffset(std::min(position.GetXOffset(), to.x));
    position.SetYOffset(std::min(position.GetYOffset(), to.y));
}

}  // namespace qro_write_filter
