/*
 * Compares outlines by mask, then by the stroke's values and last by the fill. The fill brings its
 * own comparison, so a difference in its mask alone makes two outlines unequal.
 */
#include "common/shapes/LineFormat.h"

#include <tuple>

namespace qro_common {

auto LineFormat::Key() const {
    return std::tuple(GetMask(),
                      std::tie(compoundStyle_, dashStyle_, width_, capStyle_, miterLimit_,
                               joinStyle_, startArrowHead_, startArrowLength_, startArrowWidth_,
                               endArrowHead_, endArrowLength_, endArrowWidth_, fillFormat_));
}

bool LineFormat::operator==(const LineFormat& other) const {
    return Key() == other.Key();
}

bool LineFormat::operator<(const LineFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
