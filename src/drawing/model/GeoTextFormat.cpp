/*
 * Compares and orders text formats by one key, the mask first and then the values.
 */
#include "drawing/model/GeoTextFormat.h"

#include <tuple>

namespace qro_drawing {

auto GeoTextFormat::Key() const {
    // The tie holds references, so a key must not outlive its format.
    return std::tuple(GetMask(), std::tie(text_, alignment_, fontSize_, spacing_, fontIndex_, bold_,
                                          italic_, underline_, vertical_, kern_, trimmed_));
}

bool GeoTextFormat::operator==(const GeoTextFormat& other) const {
    return Key() == other.Key();
}

bool GeoTextFormat::operator<(const GeoTextFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_drawing
