/*
 * Compares fills by one key, the mask before the values, so fills with equal values but different
 * masks are unequal.
 */
#include "common/shapes/FillFormat.h"

#include <tuple>

namespace qro_common {

// Refers to the fields without copying them, so a key must not outlive its fill.
auto FillFormat::Key() const {
    return std::tuple(GetMask(),
                      std::tie(filled_, fillType_, color_, secondColor_, imageId_, gradientFill_,
                               patternFill_, imageFill_));
}

bool FillFormat::operator==(const FillFormat& other) const {
    return Key() == other.Key();
}

bool FillFormat::operator<(const FillFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
