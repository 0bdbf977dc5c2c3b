/*
 * Builds equality and order of glows on one key, so that both take in the mask and the same
 * values.
 */
#include "common/shapes/GlowFormat.h"

#include <tuple>

namespace qro_common {

auto GlowFormat::Key() const {
    return std::tuple(GetMask(), std::tie(enabled_, color_, radius_, height_));
}

bool GlowFormat::operator==(const GlowFormat& other) const {
    return Key() == other.Key();
}

bool GlowFormat::operator<(const GlowFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
