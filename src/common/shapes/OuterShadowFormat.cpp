/*
 * Compares two shadows by the mask first and then by the values in the order of the key, so equal
 * values under different masks are still unequal.
 */
#include "common/shapes/OuterShadowFormat.h"

#include <tuple>

namespace qro_common {

auto OuterShadowFormat::Key() const {
    return std::tuple(GetMask(),
                      std::tie(enabled_, color_, blurRadius_, distance_, direction_, alignment_,
                               xScale_, yScale_, xSkew_, ySkew_, rotateWithShape_));
}

bool OuterShadowFormat::operator==(const OuterShadowFormat& other) const {
    return Key() == other.Key();
}

bool OuterShadowFormat::operator<(const OuterShadowFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
