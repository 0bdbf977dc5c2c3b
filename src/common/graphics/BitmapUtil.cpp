/*
 * Works on raw pixel memory: it sizes pixels, premultiplies colours by their alpha and packs
 * 24-bit pixels into 16 bits. The two conversions write into a bitmap that the caller has already
 * made, clip to what fits there, and do nothing when either side has no pixels.
 */
#include "common/graphics/BitmapUtil.h"

#include "common/graphics/Bitmap.h"

#include <algorithm>
#include <cstddef>

namespace qro_graphics {

int BitmapUtil::ComputeBytesPerPixel(BitmapType::CONFIG config) {
    switch (config) {
        case BitmapType::ALPHA_8:
        case BitmapType::INDEX_8:
            return 1;
        case BitmapType::RGB_565:
        case BitmapType::ARGB_4444:
            return 2;
        case BitmapType::ARGB_8888:
            return 4;
        default:
            return 0;
    }
}

Bitmap* BitmapUtil::ConvertARGB8888IntoRGB888(const Bitmap& src, Bitmap* dst) {
    if (!dst || !src.GetPixels() || !dst->GetPixels())
        return dst;
    const auto* from = static_cast<const unsigned char*>(src.GetPixels());
    auto* to = static_cast<unsigned char*>(dst->GetPixels());
    // Both bitmaps are walked as one run of four-byte pixels without row padding, cut to what the
    // target holds.
    const size_t count = std::min(size_t{src.GetWidth()} * src.GetHeight(),
                                  size_t{dst->GetRowBytes()} * dst->GetHeight() / 4);
    for (size_t i = 0; i < count * 4; i += 4) {
        // Each byte is read before its place is written, so both bitmaps may share pixels. A
        // channel of 200 with alpha 128 becomes 100.
        const unsigned int alpha = from[i + 3];
        for (size_t channel = i; channel < i + 3; ++channel)
            to[channel] = static_cast<unsigned char>(from[channel] * alpha / 255);
        to[i + 3] = static_cast<unsigned char>(alpha);
    }
    return dst;
}

int BitmapUtil::convertRGB888ToRGB565(const Bitmap& src, Bitmap& dst) {
    const auto* from = static_cast<const unsigned char*>(src.GetPixels());
    auto* to = static_cast<unsigned char*>(dst.GetPixels());
    if (!from || !to)
        return 0;
    // Rows can be padded, so each one is found through its own row size.
    const unsigned int width =
        std::min({src.GetWidth(), src.GetRowBytes() / 3, dst.GetWidth(), dst.GetRowBytes() / 2});
    const unsigned int height = std::min(src.GetHeight(), dst.GetHeight());
    for (unsigned int y = 0; y < height; ++y) {
        const unsigned char* pixel = from + size_t{y} * src.GetRowBytes();
        unsigned char* packed = to + size_t{y} * dst.GetRowBytes();
        for (unsigned int x = 0; x < width; ++x, pixel += 3, packed += 2) {
            const int red = pixel[0] * 31 / 255;
            const int green = pixel[1] * 63 / 255;
            const int blue = pixel[2] * 31 / 255;
            // Red 255, green 128 and blue 0 scale to 31, 31 and 0. The bytes become 251 and 224,
            // as the cast drops the green bits already held by the first byte.
            packed[0] = static_cast<unsigned char>(red * 8 + green / 8);
            packed[1] = static_cast<unsigned char>(green * 32 + blue);
        }
    }
    return 0;
}

}  // namespace qro_graphics
