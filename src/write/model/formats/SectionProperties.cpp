#include "write/model/formats/SectionProperties.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace qro_write {

namespace {

// What is left of a page's width and height at least.
constexpr int LEAST_ROOM = 360;

// Shrinks the lengths in proportion, when together they leave less than that. Their signs stay.
void Shrink(int size, int& first, int& second, int gutter) {
    const int room = std::max(size - LEAST_ROOM - gutter, 0);
    const int64_t used = int64_t{std::abs(first)} + std::abs(second);
    if (used <= room)
        return;
    first = static_cast<int>(first * int64_t{room} / used);
    second = static_cast<int>(second * int64_t{room} / used);
}

}  // namespace

void SectionProperties::MakeRoomForText() {
    gutter_ = std::clamp(gutter_, 0, std::max(std::min(pageWidth_, pageHeight_) - LEAST_ROOM, 0));
    Shrink(pageWidth_, leftMargin_, rightMargin_, gutter_);
    Shrink(pageHeight_, topMargin_, bottomMargin_, gutter_);
    // They may begin anywhere on the page. The layout keeps some lines of the text free of them.
    const int lowest = std::max(pageHeight_ - LEAST_ROOM, 0);
    headerDistance_ = std::min(headerDistance_, lowest);
    footerDistance_ = std::min(footerDistance_, lowest);

    const int width = pageWidth_ - leftMargin_ - rightMargin_ - gutter_;
    if (cols_.GetEqualWidth()) {
        const int gapCount = std::max(cols_.GetCount() - 1, 1);
        cols_.SetSpace(std::min(cols_.GetSpace(), std::max(width - LEAST_ROOM, 0) / gapCount));
        return;
    }
    int64_t used = 0;
    for (int index = 0; index < cols_.GetColCount(); ++index) {
        const Col& col = *cols_.GetCol(static_cast<size_t>(index));
        used += std::max(col.GetWidth(), 0) + std::max(col.GetSpaceAfter(), 0);
    }
    if (used > pageWidth_)
        cols_.SetEqualWidth(true);
}

}  // namespace qro_write
