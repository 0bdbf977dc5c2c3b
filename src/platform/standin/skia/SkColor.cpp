/*
 * Multiplies red, green and blue by alpha and swaps red with blue: 0x80FF0000 becomes 0x80000080.
 */
#include "platform/standin/skia/SkColor.h"

SkPMColor SkPreMultiplyColor(SkColor color) {
    const uint32_t alpha = color >> 24;
    const uint32_t red = SkMulDiv255(color >> 16 & 0xFF, alpha);
    const uint32_t green = SkMulDiv255(color >> 8 & 0xFF, alpha);
    const uint32_t blue = SkMulDiv255(color & 0xFF, alpha);
    return alpha << 24 | blue << 16 | green << 8 | red;
}
