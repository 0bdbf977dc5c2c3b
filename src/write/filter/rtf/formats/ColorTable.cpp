/*
 * Looks up colours by the numbers the file gives them and matches them to a fixed row of marker
 * colours. FindHighlight builds on Find, so both agree on which numbers exist.
 */
#include "write/filter/rtf/formats/ColorTable.h"

#include <algorithm>
#include <iterator>

namespace qro_write_filter {

namespace {

using qro_common::ColorValue;

// From the index 1 on.
constexpr ColorValue::Rgb HIGHLIGHTS[] = {
    {0x00, 0x00, 0x00}, {0x00, 0x00, 0xFF}, {0x00, 0xFF, 0xFF}, {0x00, 0xFF, 0x00},
    {0xFF, 0x00, 0xFF}, {0xFF, 0x00, 0x00}, {0xFF, 0xFF, 0x00}, {0xFF, 0xFF, 0xFF},
    {0x00, 0x00, 0x8B}, {0x00, 0x8B, 0x8B}, {0x00, 0x64, 0x00}, {0x80, 0x00, 0x80},
    {0x8B, 0x00, 0x00}, {0x80, 0x80, 0x00}, {0xA9, 0xA9, 0xA9}, {0xD3, 0xD3, 0xD3},
};

constexpr int GetDistance(ColorValue::Rgb a, ColorValue::Rgb b) {
    const int red = a.red - b.red;
    const int green = a.green - b.green;
    const int blue = a.blue - b.blue;
    return red * red + green * green + blue * blue;
}

}  // namespace

std::optional<qro_common::Color> ColorTable::Find(int number) const {
    if (number >= 0 && static_cast<size_t>(number) < colors_.size())
        return colors_[number];
    return number == 0 ? std::optional(qro_common::Color()) : std::nullopt;
}

std::optional<int> ColorTable::FindHighlight(int number) const {
    if (number == 0)
        return 0;
    const auto color = Find(number);
    // An automatic colour has no red, green and blue to measure, so it must leave before the value
    // is read below.
    if (!color || color->IsAutomatic())
        return std::nullopt;
    // The smallest sum of squared differences wins, and the first entry wins a tie. Pure red has
    // distance 0 to the entry at offset 5 and gives 6, as 0 means no marker.
    const auto* nearest = std::ranges::min_element(
        HIGHLIGHTS, {},
        [rgb = *color->GetRgbValue()](ColorValue::Rgb entry) { return GetDistance(entry, rgb); });
    return static_cast<int>(nearest - std::begin(HIGHLIGHTS)) + 1;
}

}  // namespace qro_write_filter
