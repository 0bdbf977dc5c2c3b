/*
 * Orders two reflections by their masks and, when those are equal, by the values in the order of
 * the key.
 */
#include "common/shapes/ReflectionFormat.h"

#include <tuple>

namespace qro_common {

// std::tie holds references, so the key is for use at once and must not outlive the object.
auto ReflectionFormat::Key() const {
    return std::tuple(GetMask(),
                      std::tie(enabled_, blurRadius_, distance_, direction_, alignment_,
                               startAlpha_, startPosition_, endAlpha_, endPosition_, fadeDirection_,
                               xScale_, yScale_, xSkew_, ySkew_, rotateWithShape_));
}

bool ReflectionFormat::operator==(const ReflectionFormat& other) const {
    return Key() == other.Key();
}

bool ReflectionFormat::operator<(const ReflectionFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
