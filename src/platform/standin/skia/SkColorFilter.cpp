/*
 * Blends the filter's colour onto premultiplied pixels; plain colours are premultiplied, sent the
 * same way and converted back.
 */
#include "platform/standin/skia/SkColorFilter.h"

#include <algorithm>

SkColorFilter* SkColorFilter::CreateModeFilter(SkColor color, SkXfermode::Mode mode) {
    return new SkColorFilter(color, mode);
}

SkPMColor SkColorFilter::apply(SkPMColor pixel) const {
    return SkXfermode::Blend(mode_, SkPreMultiplyColor(color_), pixel);
}

SkColor SkColorFilter::applyToColor(SkColor color) const {
    const SkPMColor result = apply(SkPreMultiplyColor(color));
    const uint32_t alpha = result >> 24;
    if (alpha == 0) {
        return 0;
    }
    // Divides by alpha, rounded: 64 at alpha 128 gives 128. Red returns from the lowest bits to
    // bits 16 to 23.
    const auto straight = [&](int shift) {
        return std::min(((result >> shift & 0xFF) * 255 + alpha / 2) / alpha, 255u);
    };
    return alpha << 24 | straight(0) << 16 | straight(8) << 8 | straight(16);
}
