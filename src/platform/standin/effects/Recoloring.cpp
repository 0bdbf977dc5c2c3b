/*
 * Recolours pictures in place, with red in the lowest byte of a pixel. Most of it rests on a
 * weighted brightness per pixel, which is written back as gray, compared with a threshold or used
 * to mix two colours; Luminance instead sends the colour bytes through a table.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <span>

#include "platform/standin/effects/PixelEffects.h"

namespace Native {

namespace {

std::span<uint32_t> all(uint32_t* pixels, int width, int height) {
    return {pixels, static_cast<size_t>(width) * static_cast<size_t>(height)};
}

/// 0 to 255.
uint32_t lumaOf(uint32_t pixel) {
    // The weights add up to 1000 and the 500 rounds, so white stays 255 and pure red becomes 76.
    return (299 * (pixel & 0xFF) + 587 * (pixel >> 8 & 0xFF) + 114 * (pixel >> 16 & 0xFF) + 500) /
           1000;
}

uint32_t gray(uint32_t pixel, uint32_t value) {
    return (pixel & 0xFF000000) | value * 0x010101;
}

}  // namespace

void Grayscale(uint32_t* pixels, int width, int height, bool) {
    for (uint32_t& pixel : all(pixels, width, height)) {
        pixel = gray(pixel, lumaOf(pixel));
    }
}

void BiLevel(uint32_t* pixels, int width, int height, float threshold) {
    for (uint32_t& pixel : all(pixels, width, height)) {
        // A threshold of 0.5 means 127.5: 127 turns black and 128 white.
        pixel = gray(pixel, static_cast<float>(lumaOf(pixel)) >= threshold * 255 ? 255 : 0);
    }
}

void Luminance(uint32_t* pixels, int width, int height, float brightness, float contrast) {
    // Full contrast leaves only black and white.
    const float gain = contrast <= 0 ? 1 + contrast : 1 / std::max(1 - contrast, 1 / 256.f);
    std::array<uint32_t, 256> values;
    for (size_t i = 0; i < values.size(); ++i) {
        // The gain turns around the middle, 127.5. At full contrast it is 256, which sends 127 to
        // 0 and 128 to 255.
        const float value = gain * (static_cast<float>(i) - 127.5f) + 127.5f * (1 + brightness);
        values[i] = static_cast<uint32_t>(std::clamp(value, 0.f, 255.f) + 0.5f);
    }
    for (uint32_t& pixel : all(pixels, width, height)) {
        pixel = (pixel & 0xFF000000) | values[pixel >> 16 & 0xFF] << 16 |
                values[pixel >> 8 & 0xFF] << 8 | values[pixel & 0xFF];
    }
}

void Duotone(uint32_t* pixels, int width, int height, uint8_t alpha1, uint8_t blue1, uint8_t green1,
             uint8_t red1, uint8_t alpha2, uint8_t blue2, uint8_t green2, uint8_t red2) {
    // Ordered like the bytes of a pixel from the lowest up, so that mix(i) belongs to byte i.
    const std::array<uint32_t, 4> dark{red1, green1, blue1, alpha1};
    const std::array<uint32_t, 4> light{red2, green2, blue2, alpha2};
    for (uint32_t& pixel : all(pixels, width, height)) {
        const uint32_t luma = lumaOf(pixel);
        const auto mix = [&](size_t i) {
            return (dark[i] * (255 - luma) + light[i] * luma + 127) / 255;
        };
        // The mixed alpha scales the pixel's own, so clear pixels stay clear.
        const uint32_t alpha = ((pixel >> 24) * mix(3) + 127) / 255;
        pixel = alpha << 24 | mix(2) << 16 | mix(1) << 8 | mix(0);
    }
}

}  // namespace Native
