/*
 * Lays out the slots of a scheme from its named colours and looks a colour up by slot.
 */
#include "common/colors/ColorScheme.h"

#include <algorithm>

namespace qro_common {

ColorScheme::ColorScheme(const std::u16string& name,
                         const std::array<Color, NAMED_COLOR_COUNT>& colors)
    : name_(name) {
    std::copy(colors.begin(), colors.end(), colors_.begin());
    // Light comes before dark here, the other way round than in the first four slots.
    colors_[12] = colors[ColorValue::LT1];
    colors_[13] = colors[ColorValue::DK1];
    colors_[14] = colors[ColorValue::LT2];
    colors_[15] = colors[ColorValue::DK2];
}

const Color& ColorScheme::GetColor(int slot) const {
    return colors_[slot >= 0 && slot < COLOR_COUNT ? slot : 0];
}

}  // namespace qro_common
