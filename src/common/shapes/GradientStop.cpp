/*
 * Compares stops by colour, then position; the mask is left out, so stops differing in it alone
 * are equal.
 */
#include "common/shapes/GradientStop.h"

#include <tuple>

namespace qro_common {

auto GradientStop::Key() const {
    return std::tie(color_, position_);
}

bool GradientStop::operator==(const GradientStop& other) const {
    return Key() == other.Key();
}

bool GradientStop::operator<(const GradientStop& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
