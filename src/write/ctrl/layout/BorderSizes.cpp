/*
 * Works out how thick a border is, in twips or in pixels, and how that thickness is split among
 * the lines and gaps of its style. CalcTwipBorderSize and CalcZoomedPixelBorderSize each switch
 * over the style, and their sums go with the part lists of GetMultiLineRatio, so a change to the
 * parts of a style concerns all three. The pixel size also takes its minimum from the length of
 * that list. GetMultiLineWidth then turns a list and a total into whole widths. Nothing is stored
 * between calls; the screen resolution is read anew from the environment.
 */
#include "write/ctrl/layout/BorderUtils.h"

#include <algorithm>
#include <numeric>

#include "base/MathUtil.h"
#include "base/Saturate.h"
#include "base/environment/Environment.h"

namespace qro_write_ctrl {

using qro_base::SaturateToInt;
using qro_text::BORDER_STYLE;

namespace {

constexpr int DOUBLE_WAVE_SIZE = 110;
// Wider lines in relief stand further apart.
constexpr int THIN_RELIEF = 23;

float CalcWaveSize(int width) {
    constexpr float AMPLITUDE = 60;
    const float growth = (static_cast<float>(width) * 0.125f - 0.75f) * 20;
    return growth < 0 ? AMPLITUDE : growth + AMPLITUDE;
}

int GetScreenResolution() {
    return qro_base::Environment::GetInstance()->GetScreenResolution();
}

}  // namespace

int BorderUtils::CalcTwipBorderSize(BORDER_STYLE::Enum style, float width) {
    switch (style) {
        case BORDER_STYLE::NONE:
        case BORDER_STYLE::NIL:
            return 0;
        case BORDER_STYLE::DOUBLE:
        case BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP:
            return SaturateToInt(3 * width);
        case BORDER_STYLE::TRIPLE:
            return SaturateToInt(5 * width);
        // The ratio is 2 to 1 to 1, so a total of twice the width leaves the thick line its full
        // width: 24 makes 48, shared out as 24, 12 and 12.
        case BORDER_STYLE::THIN_THICK_MEDIUM_GAP:
        case BORDER_STYLE::THICK_THIN_MEDIUM_GAP:
            return SaturateToInt(2 * width);
        case BORDER_STYLE::THIN_THICK_SMALL_GAP:
        case BORDER_STYLE::THICK_THIN_SMALL_GAP:
            return SaturateToInt(width + 30);
        case BORDER_STYLE::THIN_THICK_THIN_SMALL_GAP:
            return SaturateToInt(width + 60);
        // The fixed addend is the sum of the constant parts in GetMultiLineRatio, here 30 and 15.
        case BORDER_STYLE::THIN_THICK_LARGE_GAP:
        case BORDER_STYLE::THICK_THIN_LARGE_GAP:
            return SaturateToInt(width + 45);
        case BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP:
            return SaturateToInt(2 * width + 60);
        case BORDER_STYLE::WAVE:
            return SaturateToInt(CalcWaveSize(SaturateToInt(width)));
        case BORDER_STYLE::DOUBLE_WAVE:
            return DOUBLE_WAVE_SIZE;
        case BORDER_STYLE::THREE_D_EMBOSS:
        case BORDER_STYLE::THREE_D_ENGRAVE:
            return SaturateToInt(width + (SaturateToInt(width) <= THIN_RELIEF ? 30 : 60));
        default:
            return SaturateToInt(width);
    }
}

int BorderUtils::CalcZoomedPixelBorderSize(int width, BORDER_STYLE::Enum style, float zoom,
                                           int& grown) {
    // An inch has 1440 twips. At zoom 1 and a resolution of 96 this is 1/15, so 30 twips are 2
    // pixels.
    const double pixelsPerTwip = double{zoom} * GetScreenResolution() / 1440;
    // One line is brought to whole pixels before the styles multiply it, so that the equal parts
    // of a double or triple border come out equally thick.
    const double line = SaturateToInt(pixelsPerTwip * width + 0.5);
    double size = line;
    // Styles without a ratio list count as one part, which keeps a very thin single line at one
    // pixel instead of none.
    size_t parts = std::max<size_t>(GetMultiLineRatio(style, width).size(), 1);
    switch (style) {
        // Leaves before the minimum is applied; otherwise an absent border would be one pixel
        // thick.
        case BORDER_STYLE::NONE:
        case BORDER_STYLE::NIL:
            return 0;
        case BORDER_STYLE::SINGLE:
        case BORDER_STYLE::THICK:
        case BORDER_STYLE::DOTTED:
        case BORDER_STYLE::DASHED:
        case BORDER_STYLE::DOT_DASH:
        case BORDER_STYLE::DOT_DOT_DASH:
        case BORDER_STYLE::DASH_SMALL_GAP:
        case BORDER_STYLE::DASH_DOT_STROKED:
        case BORDER_STYLE::OUTSET:
        case BORDER_STYLE::INSET:
            break;
        case BORDER_STYLE::DOUBLE:
        case BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP:
            size = 3 * line;
            break;
        case BORDER_STYLE::TRIPLE:
            size = 5 * line;
            break;
        case BORDER_STYLE::THIN_THICK_MEDIUM_GAP:
        case BORDER_STYLE::THICK_THIN_MEDIUM_GAP:
            size = 2 * line;
            break;
        case BORDER_STYLE::THIN_THICK_SMALL_GAP:
        case BORDER_STYLE::THICK_THIN_SMALL_GAP:
            // The gap is added as a fraction and only the sum is made whole, further down.
            size = line + 30 * pixelsPerTwip;
            break;
        case BORDER_STYLE::THIN_THICK_THIN_SMALL_GAP:
            size = line + 60 * pixelsPerTwip;
            break;
        case BORDER_STYLE::THIN_THICK_LARGE_GAP:
        case BORDER_STYLE::THICK_THIN_LARGE_GAP:
            size = line + 45 * pixelsPerTwip;
            break;
        case BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP:
            size = 2 * line + 60 * pixelsPerTwip;
            break;
        case BORDER_STYLE::THREE_D_EMBOSS:
        case BORDER_STYLE::THREE_D_ENGRAVE:
            size = line + (width <= THIN_RELIEF ? 30 : 60) * pixelsPerTwip;
            break;
        case BORDER_STYLE::WAVE:
            size = CalcWaveSize(width) * pixelsPerTwip;
            break;
        case BORDER_STYLE::DOUBLE_WAVE:
            // The ratio list is empty for this style, so its two waves have to be counted here.
            parts = 2;
            // Halving and doubling as integers makes the size even, so both waves get the same
            // height. At 1/15 pixel per twip, 110 twips are 7.33 pixels, which become 7 and then
            // 6.
            size = SaturateToInt(DOUBLE_WAVE_SIZE * pixelsPerTwip) / 2 * 2;
            break;
        default:
            // Pictures are drawn as thin bands.
            size = line * pixelsPerTwip + 0.5;
            break;
    }
    const int pixels = SaturateToInt(size);
    const int least = static_cast<int>(parts);
    if (pixels >= least)
        return pixels;
    // Written in this case only, so the caller has to set it beforehand. A triple border whose
    // line comes to 0 pixels has five parts: the result is 5, and so is the growth.
    grown = least - pixels;
    return least;
}

int BorderUtils::GetPixelSize(const qro_text::BorderLine* line, float zoom) {
    int grown = 0;
    return line ? CalcZoomedPixelBorderSize(SaturateToInt(line->GetWidth()), line->GetStyle(), zoom,
                                            grown)
                : 0;
}

// Parts are relative, not pixels. Where a list contains the width, its other numbers are twips
// too, so the proportions change with the width.
std::vector<int> BorderUtils::GetMultiLineRatio(BORDER_STYLE::Enum style, int width) {
    constexpr int WIDE_RELIEF = 60;
    if (width < 1)
        width = 8 * qro_base::MathUtil::Round(72.0 / GetScreenResolution());
    std::vector<int> ratio;
    switch (style) {
        case BORDER_STYLE::DOUBLE:
            return {1, 1, 1};
        case BORDER_STYLE::TRIPLE:
            return {1, 1, 1, 1, 1};
        case BORDER_STYLE::THIN_THICK_MEDIUM_GAP:
            return {2, 1, 1};
        case BORDER_STYLE::THICK_THIN_MEDIUM_GAP:
            return {1, 1, 2};
        case BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP:
            return {1, 1, 2, 1, 1};
        case BORDER_STYLE::THIN_THICK_SMALL_GAP:
            ratio = {width, 15, 15};
            break;
        case BORDER_STYLE::THICK_THIN_SMALL_GAP:
            ratio = {15, 15, width};
            break;
        case BORDER_STYLE::THIN_THICK_THIN_SMALL_GAP:
            ratio = {15, 15, width, 15, 15};
            break;
        case BORDER_STYLE::THIN_THICK_LARGE_GAP:
            ratio = {30, width, 15};
            break;
        case BORDER_STYLE::THICK_THIN_LARGE_GAP:
            ratio = {15, width, 30};
            break;
        case BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP:
            ratio = {15, width, 30, width, 15};
            break;
        case BORDER_STYLE::THREE_D_EMBOSS:
        case BORDER_STYLE::THREE_D_ENGRAVE: {
            const int edge = width < WIDE_RELIEF ? 15 : 30;
            ratio = {edge, width, edge};
            break;
        }
        // Waves, double waves and absent borders end up here as well, not just single lines, so an
        // empty list doesn't prove that there is one line.
        default:
            return {};
    }
    // Starting from 0 works because gcd(0, n) is n. Each list built above holds a positive
    // constant, so the divisor is never 0. A width of 30 with a small gap gives {30, 15, 15},
    // which becomes {2, 1, 1}.
    const int divisor = std::accumulate(ratio.begin(), ratio.end(), 0, std::gcd<int, int>);
    for (int& part : ratio)
        part /= divisor;
    return ratio;
}

std::vector<int> BorderUtils::GetMultiLineWidth(const std::vector<int>& ratio, int total) {
    if (ratio.empty())
        return {};
    // The sum starts from 0.0 to make the division one of doubles; with an integer sum the
    // fraction of the unit would be lost.
    const double unit = total / std::accumulate(ratio.begin(), ratio.end(), 0.0);
    std::vector<int> widths;
    // Each part gets at least one pixel, so that no thin line or gap vanishes. This can push the
    // sum above the total.
    for (const int part : ratio)
        widths.push_back(std::max(SaturateToInt(part * unit), 1));
    // The broadest part takes what rounding has left over.
    const auto broadest = std::max_element(ratio.begin(), ratio.end()) - ratio.begin();
    // The correction may be negative, if parts were raised to 1. With {2, 1, 1} and a total of 9
    // the unit is 2.25, the thin parts get 2 each, and the first ends at 5. Among equals the first
    // one takes it: {1, 1, 1} and 4 give 2, 1, 1.
    widths[broadest] += total - std::accumulate(widths.begin(), widths.end(), 0);
    return widths;
}

}  // namespace qro_write_ctrl
