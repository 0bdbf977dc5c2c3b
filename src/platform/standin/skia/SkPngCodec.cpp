#include "platform/standin/skia/SkImageCodecs.h"

#include <png.h>

#include <algorithm>
#include <vector>

#include "platform/standin/skia/SkStream.h"

namespace {

uint32_t straight(uint32_t value, uint32_t alpha) {
    return alpha == 0 ? 0 : std::min((value * 255 + alpha / 2) / alpha, 255u);
}

}  // namespace

bool SkDecodePng(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) {
        return false;
    }
    image.format = PNG_FORMAT_RGBA;
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, static_cast<int>(image.width),
                      static_cast<int>(image.height));
    if (!pixels || !bitmap->allocPixels()) {
        png_image_free(&image);
        return !pixels;
    }
    if (!png_image_finish_read(&image, nullptr, bitmap->getPixels(), bitmap->rowBytes(), nullptr)) {
        return false;
    }
    auto* pixel = static_cast<uint8_t*>(bitmap->getPixels());
    for (const uint8_t* end = pixel + bitmap->getSize(); pixel < end; pixel += 4) {
        if (pixel[3] != 255) {
            for (int i = 0; i < 3; ++i) {
                pixel[i] = static_cast<uint8_t>(SkMulDiv255(pixel[i], pixel[3]));
            }
        }
    }
    return true;
}

bool SkEncodePng(SkWStream* stream, const SkBitmap& bitmap) {
    const auto width = static_cast<size_t>(bitmap.width());
    std::vector<uint8_t> pixels;
    pixels.reserve(width * static_cast<size_t>(bitmap.height()) * 4);
    bool isOpaque = true;
    for (int y = 0; y < bitmap.height(); ++y) {
        for (int x = 0; x < bitmap.width(); ++x) {
            const SkPMColor color = bitmap.getPixel(x, y);
            const uint32_t alpha = color >> 24;
            isOpaque = isOpaque && alpha == 255;
            for (int shift = 0; shift < 24; shift += 8) {
                pixels.push_back(static_cast<uint8_t>(straight(color >> shift & 0xFF, alpha)));
            }
            pixels.push_back(static_cast<uint8_t>(alpha));
        }
    }
    if (isOpaque) {
        size_t to = 0;
        for (size_t from = 0; from < pixels.size(); from += 4, to += 3) {
            std::copy_n(&pixels[from], 3, &pixels[to]);
        }
    }

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(bitmap.width());
    image.height = static_cast<png_uint_32>(bitmap.height());
    image.format = isOpaque ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA;
    // Room for the worst case, so that the picture is compressed only once.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<uint8_t> file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), 0, nullptr)) {
        return false;
    }
    return stream->write(file.data(), size);
}
