/*
 * Changes sets of border-line indices: replacing one side, turning the outer sides and filling
 * gaps from another set.
 */
#include "text/formats/Border.h"

#include <algorithm>
#include <utility>

namespace qro_text {

int Border::SetBorderIndex(BORDER_TYPE::Enum side, int index) {
    return std::exchange(lines_.at(side), index);
}

void Border::Rotate(int steps) {
    constexpr int OUTER_SIDES = 4;
    if (steps > 0)
        std::rotate(lines_.begin(), lines_.begin() + steps % OUTER_SIDES,
                    lines_.begin() + OUTER_SIDES);
}

void Border::ApplyNewBorderLine(const Border& other) {
    for (int side = 0; side < SIDE_COUNT; ++side) {
        if (lines_[side] < 0 && other.lines_[side] >= 0)
            lines_[side] = other.lines_[side];
    }
}

}  // namespace qro_text
