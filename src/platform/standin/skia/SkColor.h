#pragma once

#include <cstdint>

/// 0xAARRGGBB, not premultiplied.
using SkColor = uint32_t;
/// A pixel of a 32-bit bitmap: premultiplied, red in bits 0 to 7, alpha in bits 24 to 31.
using SkPMColor = uint32_t;

SkPMColor SkPreMultiplyColor(SkColor color);

/// x * y / 255, rounded.
constexpr uint32_t SkMulDiv255(uint32_t x, uint32_t y) {
    const uint32_t product = x * y + 128;
    return (product + (product >> 8)) >> 8;
}
