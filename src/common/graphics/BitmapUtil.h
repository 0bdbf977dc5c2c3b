#pragma once

#include "common/graphics/BitmapType.h"

namespace qro_graphics {

class Bitmap;

struct BitmapUtil {
    // 0 for configurations whose pixels have no whole number of bytes.
    static int ComputeBytesPerPixel(BitmapType::CONFIG config);
    // Multiplies the colours by the alpha. Both bitmaps have 32-bit pixels, whatever the name says.
    static Bitmap* ConvertARGB8888IntoRGB888(const Bitmap& src, Bitmap* dst);
    // Packs pixels of three bytes into 16 bits, high byte first. Returns 0.
    static int convertRGB888ToRGB565(const Bitmap& src, Bitmap& dst);
};

}  // namespace qro_graphics
