/*
 * Turns the colour texts of VML attributes into colours of the drawing model. HandleColor cuts off
 * an editor's index, then sends the text on by its form: a number to HandleRgbColor, a long text
 * to HandleFunctionColor, a short one to the table of names. HandleLineColor goes through
 * HandleColor just for functions. Functions start from the line or fill colour of the shape, so
 * its formats should be set before such a text is handled.
 */
#include "drawing/filter/vml/VMLColors.h"

#include <algorithm>
#include <string>

#include "base/characters/NumberText.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/filter/vml/VMLShapeInfo.h"
#include "drawing/filter/vml/VMLValueImporter.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using Effect = ColorValue::Effect;

namespace {

// Longer texts are functions.
constexpr size_t MAX_NAME_LENGTH = 10;

// Takes 0xRRGGBB and ignores the top byte: 0x123456 becomes 0x12, 0x34, 0x56.
ColorValue::Rgb ToRgb(uint32_t color) {
    return {static_cast<unsigned char>(color >> 16), static_cast<unsigned char>(color >> 8),
            static_cast<unsigned char>(color)};
}

// A shape without a line format gets the colour of a default one. The result is a copy, since that
// default is a temporary.
Color GetLineColor(const VMLShapeInfo& shape) {
    return (shape.line ? *shape.line : qro_common::LineFormat()).GetFillFormat().GetColor();
}

Color GetFillColor(const VMLShapeInfo& shape) {
    return (shape.fill ? *shape.fill : qro_common::FillFormat()).GetColor();
}

// For "fill darken(118)" the fill colour is taken first, then darkened by 118 / 255, about 0.46.
// Without a blank the function works on the colour that the caller passed in.
void HandleFunctionColor(std::u16string_view value, const VMLShapeInfo& shape, Color& color) {
    if (const size_t blank = value.find(u' '); blank != value.npos) {
        const std::u16string_view base = value.substr(0, blank);
        if (base == u"line" || (base == u"lineOrFill" && shape.stroked && shape.line))
            color = GetLineColor(shape);
        else if (base == u"fill" || base == u"lineOrFill")
            color = GetFillColor(shape);
        // Effects of the base must go, or the new ones would be stacked on them.
        color.RemoveEffect();
        value.remove_prefix(blank + 1);
    }
    const bool isDarker = value.starts_with(u"darken(");
    if (!isDarker && !value.starts_with(u"lighten("))
        return;
    const int amount = ReadInteger(value.substr(value.find(u'(') + 1));
    // The shade or tint has to stand between the two gamma effects, so the order of these calls
    // matters.
    color.SetEffect(Effect::GAMMA, 0);
    color.SetEffect(isDarker ? Effect::SHADE : Effect::TINT, static_cast<float>(amount) / 255);
    color.SetEffect(Effect::INV_GAMMA, 0);
}

}  // namespace

// Names are tried before digits, even behind a number sign. Short numbers are doubled digit by
// digit, so "#f80" is read as ff8800, and of longer ones the first six digits count.
ColorValue::Rgb HandleRgbColor(std::u16string_view value) {
    constexpr size_t DIGITS = 6;
    if (value.starts_with(u'#'))
        value.remove_prefix(1);
    value = value.substr(0, value.find(u' '));
    if (const uint32_t color = VMLValueImporter::GetColor(value);
        color != VMLValueImporter::NO_COLOR)
        return ToRgb(color);
    std::u16string digits;
    for (const char16_t unit : value.substr(0, DIGITS))
        digits.append(value.size() < DIGITS ? 2 : 1, unit);
    // Four or five digits would be doubled to eight or ten, so the rest is cut off.
    digits.resize(std::min(digits.size(), DIGITS));
    return ToRgb(static_cast<uint32_t>(qro_base::ReadHexadecimal(digits)));
}

ColorValue::Rgb HandleFillColor(std::u16string_view value) {
    if (value.starts_with(u'#'))
        return HandleRgbColor(value);
    return ToRgb(VMLValueImporter::GetColor(value.substr(0, value.find(u' '))));
}

// An empty text leaves the colour as it is. The index must be cut off before the length is tested:
// "black [3213]" has 12 characters and would otherwise be handled as a function.
void HandleColor(std::u16string_view value, const VMLShapeInfo& shape, Color& color) {
    if (value.empty())
        return;
    // Editors add an index of their own to a name.
    if (const std::u16string_view name = value.substr(0, value.find(u" ["));
        VMLValueImporter::GetColor(name) != VMLValueImporter::NO_COLOR)
        value = name;
    if (value.starts_with(u'#'))
        color.SetRGB(HandleRgbColor(value));
    else if (value.size() > MAX_NAME_LENGTH)
        HandleFunctionColor(value, shape, color);
    else
        color = Color(ToRgb(VMLValueImporter::GetColor(value)));
}

// Here a parenthesis tells a function, not the length, so a long name is still looked up as a
// name.
void HandleLineColor(std::u16string_view value, const VMLShapeInfo& shape, Color& color) {
    if (value.find(u'(') != value.npos)
        HandleColor(value, shape, color);
    else
        color = HandleRgbColor(value);
}

void HandleOpacity(std::u16string_view value, Color& color) {
    color.SetAlpha(ReadFixed(value));
}

}  // namespace qro_drawing_filter
