#include "write/ctrl/editing/pages/PageProperties.h"

#include <algorithm>
#include <utility>

#include "base/Saturate.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

using qro_base::SaturateToInt;

void SetPageSize(qro_write::SectionProperties& section, float width, float height) {
    if (!section.GetPortrait())
        std::swap(width, height);
    section.SetPageWidth(SaturateToInt(width));
    section.SetPageHeight(SaturateToInt(height));
    section.MakeRoomForText();
}

void SetPageMargins(qro_write::SectionProperties& section, float top, float left, float bottom,
                    float right, float header, float footer, float gutter) {
    // Headers that are too tall may only push the text down where these are positive.
    section.SetTopMargin(SaturateToInt(top));
    section.SetBottomMargin(SaturateToInt(bottom));
    section.SetLeftMargin(std::max(SaturateToInt(left), 0));
    section.SetRightMargin(std::max(SaturateToInt(right), 0));
    section.SetHeaderDistance(std::max(SaturateToInt(header), 0));
    section.SetFooterDistance(std::max(SaturateToInt(footer), 0));
    section.SetGutter(std::max(SaturateToInt(gutter), 0));
    section.MakeRoomForText();
}

void SetPageOrientation(qro_write::SectionProperties& section, bool portrait) {
    if (section.GetPortrait() == portrait)
        return;
    const int width = section.GetPageWidth();
    section.SetPageWidth(section.GetPageHeight());
    section.SetPageHeight(width);
    section.SetPortrait(portrait);
    section.MakeRoomForText();
}

}  // namespace qro_write_ctrl
