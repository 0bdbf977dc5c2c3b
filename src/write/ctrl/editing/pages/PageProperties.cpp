/*
 * Writes paper size, margins and orientation into the properties of a section, after turning float
 * lengths into whole twips no longer than the longest paper. SetPageSize takes the size of an
 * upright page and swaps it for a landscape section, while SetPageOrientation swaps what is
 * stored, so the two give the same page in either order. Neither moves columns or makes room for
 * text.
 */
#include "write/ctrl/editing/pages/PageProperties.h"

#include <algorithm>
#include <utility>

#include "base/Saturate.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

namespace {

// Keeps the sign, since top and bottom margins may be negative; toExtent is for lengths that may
// not.
int toTwips(float length) {
    constexpr auto LONGEST = static_cast<int>(LONGEST_PAPER);
    return std::clamp(qro_base::SaturateToInt(length), -LONGEST, LONGEST);
}

int toExtent(float length) {
    return std::max(toTwips(length), 0);
}

}  // namespace

bool SetPageSize(qro_write::SectionProperties& section, float width, float height) {
    constexpr int LEAST = 720;
    // Written as a negation so that NaN is refused too, before anything in the section has
    // changed.
    if (!(width > 0 && height > 0))
        return false;
    if (!section.GetPortrait())
        std::swap(width, height);
    section.SetPageSizeGiven(true);
    // A side shorter than 720 twips is raised to that, so a width of 500 is stored as 720.
    section.SetPageWidth(std::max(toTwips(width), LEAST));
    section.SetPageHeight(std::max(toTwips(height), LEAST));
    return true;
}

bool SetPageMargins(qro_write::SectionProperties& section, float top, float left, float bottom,
                    float right, float header, float footer, float gutter) {
    section.SetMarginsGiven(true);
    // Headers that are too tall may only push the text down where these are positive.
    section.SetTopMargin(toTwips(top));
    section.SetBottomMargin(toTwips(bottom));
    section.SetLeftMargin(toExtent(left));
    section.SetRightMargin(toExtent(right));
    section.SetHeaderDistance(toExtent(header));
    section.SetFooterDistance(toExtent(footer));
    section.SetGutter(toExtent(gutter));
    return true;
}

bool SetPageOrientation(qro_write::SectionProperties& section, bool portrait) {
    if (section.GetPortrait() == portrait)
        return true;
    // Paper of 12240 by 15840 becomes 15840 by 12240. Without the early return above, asking for
    // the same orientation twice would turn the page back.
    section.SetPageSizeGiven(true);
    const int width = section.GetPageWidth();
    section.SetPageWidth(section.GetPageHeight());
    section.SetPageHeight(width);
    section.SetPortrait(portrait);
    return true;
}

}  // namespace qro_write_ctrl
