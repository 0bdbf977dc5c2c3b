/*
 * Compares inner shadows by mask, then by the values in the key's order, where the colour comes
 * last despite its property number 1.
 */
#include "common/shapes/InnerShadowFormat.h"

#include <tuple>

namespace qro_common {

auto InnerShadowFormat::Key() const {
    return std::tuple(GetMask(), std::tie(enabled_, blurRadius_, direction_, distance_, color_));
}

bool InnerShadowFormat::operator==(const InnerShadowFormat& other) const {
    return Key() == other.Key();
}

bool InnerShadowFormat::operator<(const InnerShadowFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
