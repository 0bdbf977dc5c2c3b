/*
 * Reads lengths, widths, colours, margins and borders from CSS values and HTML attributes.
 * ParseLengthString splits a length into number and unit, and ToTwips converts the units of fixed
 * size; widths, margins and borders build on these two. Values of several parts are split at
 * blanks outside brackets, and each part is read alone. What can't be read gives nothing, 0 or a
 * default, depending on the method.
 */
#include "write/filter/html/read/CssValues.h"

#include <algorithm>
#include <vector>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "write/filter/html/names/CssNames.h"
#include "write/filter/html/read/CssText.h"

namespace qro_write_filter {

using qro_common::ColorValue;
using qro_write::TableWidth;

namespace {

constexpr std::u16string_view BLANKS = u" \t\r\n\f";

struct Unit {
    std::string_view name;
    float twips;
};

// Relative units such as "em" have no entry, so ToTwips gives nothing for them. "12pt" is 12 * 20
// = 240 twips.
constexpr Unit UNITS[] = {
    {"px", TWIPS_PER_PIXEL}, {"pt", 20},    {"in", 1440},
    {"cm", 360000.0f / 635}, {"mm", 56.7f}, {"pc", 240},
};

std::optional<unsigned char> ReadColorPart(std::u16string_view text) {
    constexpr float WHOLE = 255;
    const CssLength part = CssValues::ParseLengthString(text);
    if (!part.hasNumber)
        return std::nullopt;
    // "50%" is 127.5, which the cast cuts to 127. Numbers out of range go to the nearer end, so
    // "300" gives 255.
    const float value = part.unit == u"%" ? part.number * WHOLE / 100 : part.number;
    return static_cast<unsigned char>(std::clamp(value, 0.0f, WHOLE));
}

std::optional<ColorValue::Rgb> ReadHexadecimalColor(std::u16string_view digits) {
    const bool isNumber = std::all_of(digits.begin(), digits.end(), [](char16_t c) {
        return (c >= u'0' && c <= u'9') || (toLowerAscii(c) >= u'a' && toLowerAscii(c) <= u'f');
    });
    if (!isNumber || (digits.size() != 3 && digits.size() != 6))
        return std::nullopt;
    const auto number = static_cast<uint32_t>(qro_base::ReadHexadecimal(digits));
    // A single digit stands for itself twice, which is a factor of 17: "fa0" gives 15 * 17 = 255,
    // 10 * 17 = 170 and 0. With six digits the cast keeps the lowest byte of the shifted number.
    const auto part = [&](int index) {
        return digits.size() == 6
                   ? static_cast<unsigned char>(number >> (16 - 8 * index))
                   : static_cast<unsigned char>((number >> (8 - 4 * index) & 15) * 17);
    };
    return ColorValue::Rgb(part(0), part(1), part(2));
}

// What stands in "rgb(...)", or "rgba(...)" without its last part.
std::optional<ColorValue::Rgb> ReadFunctionColor(std::u16string_view text) {
    const size_t open = text.find(u'(');
    if (open == text.npos || text.back() != u')')
        return std::nullopt;
    const std::u16string_view name = text.substr(0, open);
    if (!isKeyword(name, "rgb") && !isKeyword(name, "rgba"))
        return std::nullopt;
    // Commas, blanks and the slash all separate, so "rgb(1, 2, 3)" and "rgb(1 2 3 / 50%)" give the
    // same colour; a fourth part is ignored.
    const auto parts = splitCss(text.substr(open + 1, text.size() - open - 2), u", /\t");
    if (parts.size() < 3)
        return std::nullopt;
    const auto red = ReadColorPart(parts[0]);
    const auto green = ReadColorPart(parts[1]);
    const auto blue = ReadColorPart(parts[2]);
    if (!red || !green || !blue)
        return std::nullopt;
    return ColorValue::Rgb(*red, *green, *blue);
}

}  // namespace

std::optional<float> CssLength::ToTwips() const {
    if (!hasNumber)
        return std::nullopt;
    if (unit.empty())
        return number == 0 ? std::optional(0.0f) : std::nullopt;
    for (const Unit& known : UNITS) {
        if (isKeyword(unit, known.name))
            return number * known.twips;
    }
    return std::nullopt;
}

// The unit is a view into the text and mustn't outlive it. ".5in" gives 0.5 and "in", while "-"
// and "auto" have no digit and so no number.
CssLength CssValues::ParseLengthString(std::u16string_view text) {
    constexpr float LARGEST = 1e6f;
    const size_t end = std::min(text.find_first_not_of(u"+-.0123456789"), text.size());
    CssLength length;
    length.hasNumber = text.substr(0, end).find_first_of(u"0123456789") != text.npos;
    if (!length.hasNumber)
        return length;
    const auto number = static_cast<float>(qro_base::atof_utf16_2(text.data(), end));
    length.number = std::clamp(number, -LARGEST, LARGEST);
    length.unit = trimCss(text.substr(end));
    return length;
}

int16_t CssValues::ConvertStringToTwipValue(std::u16string_view text) {
    // "30in" would be 43200 twips and gives 32767. Percentages and relative units give 0.
    return qro_base::SaturateCast<int16_t>(ParseLengthString(text).ToTwips().value_or(0));
}

std::optional<float> CssValues::ConvertPixels(std::u16string_view text) {
    CssLength length = ParseLengthString(text);
    // A unit in the text wins: "10" means ten pixels, "10pt" ten points. "auto" still gives
    // nothing, as ToTwips asks for the number first.
    if (length.unit.empty())
        length.unit = u"px";
    return length.ToTwips();
}

std::optional<TableWidth> CssValues::ConvertStringToWidth(std::u16string_view text) {
    const CssLength length = ParseLengthString(text);
    // Percent has to be caught before ToTwips, which has no such unit.
    if (length.hasNumber && length.unit == u"%")
        return TableWidth(TableWidth::PERCENT, length.number * TABLE_WIDTH_PER_PERCENT);
    const std::optional<float> twips = length.ToTwips();
    return twips ? std::optional(TableWidth(TableWidth::TWIPS, *twips)) : std::nullopt;
}

std::optional<TableWidth> CssValues::ConvertAttributeToWidth(std::u16string_view text) {
    // ConvertPixels would give nothing for a percentage.
    if (text.ends_with(u'%'))
        return ConvertStringToWidth(text);
    const std::optional<float> twips = ConvertPixels(text);
    return twips ? std::optional(TableWidth(TableWidth::TWIPS, *twips)) : std::nullopt;
}

std::optional<ColorValue::Rgb> CssValues::ConvertStringToColor(std::u16string_view text) {
    if (text.empty())
        return std::nullopt;
    if (text.front() == u'#')
        return ReadHexadecimalColor(text.substr(1));
    if (const CssColor* color = findKeyword(CSS_COLORS, text))
        return color->rgb;
    return ReadFunctionColor(text);
}

std::optional<ColorValue::Rgb> CssValues::FindColor(std::u16string_view text) {
    for (const std::u16string_view part : splitCss(text, BLANKS)) {
        if (const auto color = ConvertStringToColor(part))
            return color;
    }
    return std::nullopt;
}

qro_write::Margins CssValues::ConvertStringToMargins(std::u16string_view text) {
    std::vector<float> sides;
    for (const std::u16string_view part : splitCss(text, BLANKS))
        sides.push_back(ConvertStringToTwipValue(part));
    // CSS goes clockwise from the top, the result from the left: "1pt 2pt 3pt 4pt" gives {80, 20,
    // 40, 60}. With two or three values, a missing side takes that of the opposite one. A part
    // that is no length counts as 0 and keeps its place.
    switch (sides.size()) {
        case 1:
            return {sides[0], sides[0], sides[0], sides[0]};
        case 2:
            return {sides[1], sides[0], sides[1], sides[0]};
        case 3:
            return {sides[1], sides[0], sides[1], sides[2]};
        case 4:
            return {sides[3], sides[0], sides[1], sides[2]};
        default:
            return {108, 0, 108, 0};
    }
}

qro_text::BorderLine CssValues::ConvertStringToBorderLine(std::u16string_view text) {
    qro_text::BorderLine line;
    for (const std::u16string_view part : splitCss(text, BLANKS)) {
        // Each part is tried as a style, then as a colour, then as a width, and a later one of the
        // same kind replaces the earlier. Widths that come out below 1 change nothing.
        if (const auto* style = findKeyword(CSS_BORDER_STYLES, part))
            line.SetStyle(*style);
        else if (const auto color = ConvertStringToColor(part))
            line.SetColor(*color);
        else if (const int16_t width = ConvertStringToTwipValue(part); width >= 1)
            line.SetWidth(width);
    }
    return line;
}

}  // namespace qro_write_filter
