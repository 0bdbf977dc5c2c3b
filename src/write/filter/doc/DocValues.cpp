/*
 * Translates colours, border types and fields between the binary format and the document model,
 * where a list of single pairs would be clumsy. Colours and fields use the place in an array as
 * one of the two numbers, and borders use ranges that run in parallel. Both directions read the
 * same constant table, so a change to an entry changes reading and writing together.
 */
#include "write/filter/doc/DocValues.h"

#include <algorithm>
#include <iterator>

namespace qro_write_filter::doc_values {

using qro_common::Color;
using qro_common::ColorValue;

namespace {

// By index, from 1.
constexpr ColorValue::Rgb ICO_COLORS[] = {
    {0x00, 0x00, 0x00}, {0x00, 0x00, 0xFF}, {0x00, 0xFF, 0xFF}, {0x00, 0xFF, 0x00},
    {0xFF, 0x00, 0xFF}, {0xFF, 0x00, 0x00}, {0xFF, 0xFF, 0x00}, {0xFF, 0xFF, 0xFF},
    {0x00, 0x00, 0x80}, {0x00, 0x80, 0x80}, {0x00, 0x80, 0x00}, {0x80, 0x00, 0x80},
    {0x80, 0x00, 0x00}, {0x80, 0x80, 0x00}, {0x80, 0x80, 0x80}, {0xC0, 0xC0, 0xC0},
};

// Border types in a row that have styles in a row.
struct BorderTypes {
    // Both ends belong to the range. The distance from the first type is also the distance from
    // the first style, so the order of BORDER_STYLE must not change within a range.
    int first;
    int last;
    int style;  // of the first
};

// Where a type or a style stands in several ranges, the first one counts. The format has no thick
// lines apart from their width, and a hairline is a single one.
constexpr BorderTypes BORDER_TYPES[] = {
    {0, 0, BORDER_STYLE::NONE},         {1, 1, BORDER_STYLE::SINGLE}, {1, 1, BORDER_STYLE::THICK},
    {3, 3, BORDER_STYLE::DOUBLE},       {5, 5, BORDER_STYLE::SINGLE}, {6, 27, BORDER_STYLE::DOTTED},
    {64, 227, BORDER_STYLE::ART_FIRST}, {0, 0, BORDER_STYLE::NIL},    {255, 255, BORDER_STYLE::NIL},
};

// The codes that the begin marks of fields have, by FieldType. 0 is for fields that came later.
constexpr uint8_t FIELD_CODES[] = {
    0,  0,  81, 84, 93, 38, 17, 54, 53, 52, 79, 89, 63, 92, 0,  19,  // clang-format off
    80, 21, 0,  40, 78, 31, 45, 46, 0,  85, 64, 25, 58, 0,  49, 29,
    69, 39, 94, 71, 83, 70, 5,  47, 50, 88, 7,  55, 36, 67, 68, 8,
    14, 18, 20, 56, 90, 51, 59, 44, 75, 41, 42, 72, 28, 26, 27, 87,
    33, 37, 48, 23, 77, 35, 11, 3,  24, 22, 65, 66, 12, 6,  43, 10,
    16, 0,  57, 74, 9,  30, 32, 15, 73, 13, 62, 61, 60, 4,  34, 95,
};  // clang-format on

}  // namespace

Color GetIcoColor(int ico) {
    if (ico == 0)
        return {};
    // Index 1 is the first entry. Negative indexes are treated like those above 16.
    const bool known = ico > 0 && ico <= static_cast<int>(std::size(ICO_COLORS));
    return known ? ICO_COLORS[ico - 1] : ColorValue::Rgb();
}

std::optional<int> FindIco(const Color& color, const qro_common::ColorScheme* scheme) {
    if (color.IsAutomatic())
        return 0;
    // A theme colour is resolved first, as only its red, green and blue can be compared.
    const ColorValue::Rgb rgb = color.GetARGB(scheme, nullptr).ToRgb();
    const auto* found = std::find(std::begin(ICO_COLORS), std::end(ICO_COLORS), rgb);
    if (found == std::end(ICO_COLORS))
        return std::nullopt;
    // Red stands at place 5 and gives 6, which GetIcoColor turns back into red.
    return static_cast<int>(found - std::begin(ICO_COLORS)) + 1;
}

int FindNearestIco(const Color& color, const qro_common::ColorScheme* scheme) {
    if (color.IsAutomatic())
        return 0;
    const ColorValue::Rgb rgb = color.GetARGB(scheme, nullptr).ToRgb();
    // Squares are enough to compare distances, and their sum is at most 195,075. For 10 00 00 in
    // hexadecimal, black is 256 away and dark red 12,544, so the result is 1. Of equally near
    // colours the first one wins.
    const auto getDistance = [&rgb](const ColorValue::Rgb& other) {
        const int red = rgb.red - other.red;
        const int green = rgb.green - other.green;
        const int blue = rgb.blue - other.blue;
        return red * red + green * green + blue * blue;
    };
    const auto* nearest = std::ranges::min_element(ICO_COLORS, {}, getDistance);
    return static_cast<int>(nearest - std::begin(ICO_COLORS)) + 1;
}

BORDER_STYLE::Enum GetBorderStyle(int brcType) {
    for (const BorderTypes& types : BORDER_TYPES) {
        // Type 7 is one past the start of its range and gives the style after DOTTED. Type 2 is in
        // no range and gives NONE.
        if (brcType >= types.first && brcType <= types.last)
            return static_cast<BORDER_STYLE::Enum>(types.style + brcType - types.first);
    }
    return BORDER_STYLE::NONE;
}

int GetBrcType(BORDER_STYLE::Enum style) {
    for (const BorderTypes& types : BORDER_TYPES) {
        // SINGLE gives 1, not 5, and THICK gives 1 as well.
        if (style >= types.style && style - types.style <= types.last - types.first)
            return types.first + style - types.style;
    }
    return 0;
}

int GetFieldType(int flt) {
    const auto* found = std::find(std::begin(FIELD_CODES), std::end(FIELD_CODES), flt);
    // 0 fills the gaps of the table and names no field. Code 81 stands at place 2, so it gives 2.
    const bool known = flt != 0 && found != std::end(FIELD_CODES);
    return known ? static_cast<int>(found - std::begin(FIELD_CODES)) : 0;
}

int GetFlt(int fieldType) {
    const bool known = fieldType >= 0 && fieldType < static_cast<int>(std::size(FIELD_CODES));
    // A type inside the table may still give 0, when its entry is a gap.
    return known ? FIELD_CODES[fieldType] : 0;
}

}  // namespace qro_write_filter::doc_values
