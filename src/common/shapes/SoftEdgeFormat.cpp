/*
 * Compares soft edges by mask, then enabled_, then radius_, so the radius counts even when the
 * edges are not enabled.
 */
#include "common/shapes/SoftEdgeFormat.h"

#include <tuple>

namespace qro_common {

auto SoftEdgeFormat::Key() const {
    return std::tuple(GetMask(), std::tie(enabled_, radius_));
}

bool SoftEdgeFormat::operator==(const SoftEdgeFormat& other) const {
    return Key() == other.Key();
}

bool SoftEdgeFormat::operator<(const SoftEdgeFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
