/*
 * Works out how thick a whole border is from its style and the width of one line. Styles without a
 * line give 0, some multiply the width, some add a fixed space, and unlisted ones take the width
 * as it is. Waves follow rules of their own: the double one ignores the width.
 */
#include "write/ctrl/BorderUtils.h"

#include "base/Saturate.h"

namespace qro_write_ctrl {

using qro_base::SaturateToInt;
using qro_text::BORDER_STYLE;

namespace {

int CalcWaveSize(int width) {
    constexpr float AMPLITUDE = 60;
    // Up to a width of 6 the growth isn't above 0 and the size stays 60; beyond that each unit
    // adds 2.5. A width of 14 gives (1.75 - 0.75) * 20 = 20, so 80 in all.
    const float growth = (static_cast<float>(width) * 0.125f - 0.75f) * 20;
    return SaturateToInt(growth < 0 ? AMPLITUDE : growth + AMPLITUDE);
}

}  // namespace

int BorderUtils::CalcTwipBorderSize(BORDER_STYLE::Enum style, float width) {
    constexpr int DOUBLE_WAVE_SIZE = 110;
    constexpr int THIN_RELIEF = 23;
    switch (style) {
        case BORDER_STYLE::NONE:
        case BORDER_STYLE::NIL:
            return 0;
        case BORDER_STYLE::DOUBLE:
        case BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP:
            return SaturateToInt(3 * width);
        case BORDER_STYLE::TRIPLE:
            return SaturateToInt(5 * width);
        case BORDER_STYLE::THIN_THICK_MEDIUM_GAP:
        case BORDER_STYLE::THICK_THIN_MEDIUM_GAP:
            return SaturateToInt(2 * width);
        case BORDER_STYLE::THIN_THICK_SMALL_GAP:
        case BORDER_STYLE::THICK_THIN_SMALL_GAP:
            return SaturateToInt(width + 30);
        case BORDER_STYLE::THIN_THICK_THIN_SMALL_GAP:
            return SaturateToInt(width + 60);
        case BORDER_STYLE::THIN_THICK_LARGE_GAP:
        case BORDER_STYLE::THICK_THIN_LARGE_GAP:
            return SaturateToInt(width + 45);
        case BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP:
            return SaturateToInt(2 * width + 60);
        case BORDER_STYLE::WAVE:
            return CalcWaveSize(SaturateToInt(width));
        case BORDER_STYLE::DOUBLE_WAVE:
            return DOUBLE_WAVE_SIZE;
        case BORDER_STYLE::THREE_D_EMBOSS:
        case BORDER_STYLE::THREE_D_ENGRAVE:
            // The added space jumps when the width passes 23: a width of 23 gives 53, one of 24
            // gives 84.
            return SaturateToInt(width + (SaturateToInt(width) <= THIN_RELIEF ? 30 : 60));
        default:
            return SaturateToInt(width);
    }
}

}  // namespace qro_write_ctrl
