/*
 * Turns style declarations and line ends into the bounds, rotation, flips and text anchor of a
 * shape. HandleShapeStyle sends each declaration through HandleStyle, which changes one property
 * and keeps the rest. A line takes two steps that share the shape's bounds: HandleLineFrom leaves
 * the first end in them, and HandleLineTo replaces it by the box of both ends and mirrors the
 * shape by its direction.
 */
#include "drawing/filter/vml/VMLLayoutHandler.h"

#include <algorithm>
#include <cmath>

#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_filter {

using qro_drawing::Shape;
using qro_drawing::ShapeBounds;

namespace {

// In whole degrees. The suffix "fd" stands behind a number of 65536ths of a degree.
int ReadRotation(std::u16string_view text) {
    constexpr int DENOMINATOR = 65536;
    const int number = ReadInteger(text);
    // The division drops the fraction of a degree: "-5898240fd" gives -90 and then 270, while "45"
    // is taken as it stands.
    const int degrees = text.ends_with(u'd') ? number / DENOMINATOR : number;
    return degrees < 0 ? degrees + 360 : degrees;
}

void SetFlip(std::u16string_view value, Shape& shape) {
    const bool both = value.size() > 1;
    if (both || value == u"x")
        shape.SetFlipHorizontal(true);
    if (both || value != u"x")
        shape.SetFlipVertical(true);
    // Mirroring one axis reverses the sense of rotation, so 30 becomes 330; mirroring both does
    // not. Only a rotation set before the flip is seen here, and 0 is skipped as it would become
    // 360.
    if (shape.GetRotation() != 0 && shape.GetFlipHorizontal() != shape.GetFlipVertical())
        shape.SetRotation(360 - shape.GetRotation());
}

void SetTextAnchor(qro_drawing::TextValue::AnchorType anchor,
                   const qro_drawing::FormatManager& formats, Shape& shape) {
    // Works on a copy, so the format registered before stays unchanged; the shape then gets the
    // index of the changed copy.
    qro_drawing::TextFormat format;
    if (shape.HasTextFormatIndex())
        format = *formats.GetTextFormats().Get(shape.GetTextFormatIndex());
    format.SetAnchor(anchor);
    shape.SetTextFormatIndex(formats.GetTextFormats().Register(format));
}

}  // namespace

void VMLLayoutHandler::HandleShapeStyle(Shape& shape, const std::u16string& style,
                                        const CssTable& css) {
    ForEachDeclaration(style, css, [&](int property, std::u16string_view value) {
        HandleStyle(property, value, shape);
    });
}

void VMLLayoutHandler::HandleStyle(int cssId, std::u16string_view value, Shape& shape) {
    ShapeBounds bounds = shape.GetBounds();
    switch (cssId) {
        case VMLConstants::CSS_LEFT:
            bounds.x = GetTwipValue(value);
            break;
        case VMLConstants::CSS_TOP:
            bounds.y = GetTwipValue(value);
            break;
        case VMLConstants::CSS_WIDTH:
            bounds.width = GetTwipValue(value);
            break;
        case VMLConstants::CSS_HEIGHT:
            bounds.height = GetTwipValue(value);
            break;
        case VMLConstants::CSS_ROTATION:
            shape.SetRotation(static_cast<float>(ReadRotation(value)));
            break;
        case VMLConstants::CSS_FLIP:
            SetFlip(value, shape);
            break;
        case VMLConstants::CSS_V_TEXT_ANCHOR:
            SetTextAnchor(VMLValueImporter::GetTextAnchor(std::u16string(value)),
                          context_.container.GetFormatManager(), shape);
            break;
    }
    shape.SetBounds(bounds);
}

void VMLLayoutHandler::HandleLineFrom(Shape& shape, const std::u16string& value) {
    const std::u16string_view text = value;
    const size_t comma = text.find(u',');
    ShapeBounds bounds = shape.GetBounds();
    // Without a comma x stays as it is, and npos + 1 wraps round to 0 below, so the whole text is
    // read as y.
    if (comma != text.npos)
        bounds.x = GetTwipValue(text.substr(0, comma));
    bounds.y = GetTwipValue(text.substr(comma + 1));
    shape.SetBounds(bounds);
}

void VMLLayoutHandler::HandleLineTo(Shape& shape, const std::u16string& value,
                                    const qro_graphics::Rect& group) {
    const std::u16string_view text = value;
    const size_t comma = text.find(u',');
    const ShapeBounds from = shape.GetBounds();
    const float x = comma != text.npos ? GetTwipValue(text.substr(0, comma)) : from.x;
    const float y = GetTwipValue(text.substr(comma + 1));
    // A line from 100,50 to 40,90 in a group at 10,10 gives x 30, y 40, width 60 and height 40;
    // its negative width then mirrors the shape horizontally.
    shape.SetBounds({std::min(x, from.x) - group.x, std::min(y, from.y) - group.y,
                     std::abs(x - from.x), std::abs(y - from.y)});
    HandleLineDirection(shape, x - from.x, y - from.y);
}

void VMLLayoutHandler::HandleLineDirection(Shape& shape, float width, float height) {
    // Toggles instead of setting, so a flip that the shape already has and a line that runs
    // backwards cancel out.
    if (width < 0)
        shape.SetFlipHorizontal(!shape.GetFlipHorizontal());
    if (height < 0)
        shape.SetFlipVertical(!shape.GetFlipVertical());
}

void VMLLayoutHandler::HandlePointBounds(Shape& shape, const qro_graphics::Rect& bounds) {
    shape.SetBounds(bounds);
}

}  // namespace qro_drawing_filter
