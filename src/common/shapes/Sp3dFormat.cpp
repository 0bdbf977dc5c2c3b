/*
 * Compares two formats by mask first, then by material, sizes, colours and bevels in the order of
 * the key.
 */
#include "common/shapes/Sp3dFormat.h"

#include <tuple>

namespace qro_common {

// Bevel heights and widths count even when the bevel style is BEVEL_NONE.
auto Sp3dFormat::Key() const {
    return std::tuple(GetMask(),
                      std::tie(materialStyle_, extrusionHeight_, contourWidth_, shapeDepth_,
                               extrusionColor_, contourColor_, bottomBevelStyle_,
                               bottomBevelHeight_, bottomBevelWidth_, topBevelStyle_,
                               topBevelHeight_, topBevelWidth_));
}

bool Sp3dFormat::operator==(const Sp3dFormat& other) const {
    return Key() == other.Key();
}

bool Sp3dFormat::operator<(const Sp3dFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
