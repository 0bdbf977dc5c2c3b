/*
 * Runs the pixel effects of Native on premultiplied pictures and converts between that form and
 * the straight colours Native works with. Effects that change a picture in place go through
 * Change, which straightens the pixels, runs the effect and premultiplies the result. Glow,
 * OuterShadow and ReflectionEx write into a separate target and premultiply it afterwards. The
 * size and rectangle methods only forward numbers, so a caller can ask for dimensions without
 * touching pixels. Nothing is kept between calls.
 */
#include "platform/graphics/SkiaImageEffects.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "platform/graphics/SkiaConvert.h"
#include "platform/standin/effects/PixelEffects.h"

namespace qro_ni {

namespace {

using Pixels = SkiaImageEffects::Pixels;

// Lengths are given in pixels already.
constexpr float SCALE = 1;

// The pixels count as one block of 32-bit words without gaps between rows. Null data or a size of
// zero or less gives an empty span, which callers take as nothing to do.
std::span<uint32_t> Words(const Pixels& pixels) {
    if (!pixels.data || pixels.width <= 0 || pixels.height <= 0)
        return {};
    // Both factors are widened before the product, so a large picture can't overflow int.
    return {static_cast<uint32_t*>(pixels.data),
            static_cast<size_t>(pixels.width) * static_cast<size_t>(pixels.height)};
}

// The bytes of an ARGB value, alpha first.
std::array<uint8_t, 4> Bytes(unsigned int argb) {
    // Each cast keeps the low eight bits, so 0x80FF4020 gives 0x80, 0xFF, 0x40 and 0x20.
    return {static_cast<uint8_t>(argb >> 24), static_cast<uint8_t>(argb >> 16),
            static_cast<uint8_t>(argb >> 8), static_cast<uint8_t>(argb)};
}

// Undoes the multiplication by alpha.
uint32_t Straighten(uint32_t pixel) {
    const uint32_t alpha = pixel >> 24;
    // Zero alpha can't be a divisor, and at 255 straight and premultiplied values are the same.
    if (alpha == 0 || alpha == 255)
        return pixel;
    uint32_t straight = pixel & 0xFF000000;
    // Adding half of alpha rounds to the nearest value: with alpha 128, a channel of 64 becomes
    // (16320 + 64) / 128 = 128. A channel greater than its alpha would pass 255, as 200 does with
    // 398, and the cap keeps it from spilling into the next channel.
    for (int shift = 0; shift < 24; shift += 8)
        straight |= std::min(((pixel >> shift & 0xFF) * 255 + alpha / 2) / alpha, 255u) << shift;
    return straight;
}

// Runs a function on straight pixels in place.
template <typename Effect>
void Change(const Pixels& pixels, Effect effect) {
    const std::span<uint32_t> words = Words(pixels);
    // Returning here means that an effect never gets a null pointer or an empty size from Change.
    if (words.empty())
        return;
    // The order matters: the effect has to see straight colours, and the same memory must be
    // premultiplied again before the caller gets it back.
    std::transform(words.begin(), words.end(), words.begin(), Straighten);
    effect(words.data(), pixels.width, pixels.height);
    PremultiplyPixels(words, true);
}

}  // namespace

int SkiaImageEffects::GetGlowWidth(int width, int height, float radius) {
    return Native::GetGlowWidth(0, 0, width, height, radius);
}

int SkiaImageEffects::GetGlowHeight(int width, int height, float radius) {
    return Native::GetGlowHeight(0, 0, width, height, radius);
}

int SkiaImageEffects::GetOuterShadowWidth(int width, int height, const Projection& p) {
    return Native::GetOuterShadowWidth(width, height, p.scaleX, p.scaleY, p.skewX, p.skewY, p.blur,
                                       SCALE, SCALE);
}

int SkiaImageEffects::GetOuterShadowHeight(int width, int height, const Projection& p) {
    return Native::GetOuterShadowHeight(width, height, p.scaleX, p.scaleY, p.skewX, p.skewY, p.blur,
                                        SCALE, SCALE);
}

int SkiaImageEffects::GetReflectionWidth(int width, int height, const Projection& p) {
    return Native::GetReflectionWidth(width, height, p.scaleX, p.scaleY, p.skewX, p.skewY, p.blur,
                                      SCALE, SCALE);
}

int SkiaImageEffects::GetReflectionHeight(int width, int height, float endPosition,
                                          const Projection& p) {
    // The end position of the fade counts for the height only; the width is asked for without it.
    return Native::GetReflectionHeight(width, height, endPosition, p.scaleX, p.scaleY, p.skewX,
                                       p.skewY, p.blur, SCALE, SCALE);
}

SkiaImageEffects::Rect SkiaImageEffects::GetOuterShadowRect(const Rect& rect, const Projection& p,
                                                            const Placement& placement) {
    // The same rectangle fills both rectangle parameters of the call below.
    const Native::Type::rectf from{rect.x, rect.y, rect.width, rect.height};
    const Native::Type::rectf to = Native::GetOuterShadowRect(
        from, from, p.blur, placement.direction, placement.distance, placement.alignment, p.scaleX,
        p.scaleY, p.skewX, p.skewY, SCALE, SCALE);
    return {to.x, to.y, to.width, to.height};
}

SkiaImageEffects::Point SkiaImageEffects::Glow(const Pixels& target, const Pixels& source,
                                               unsigned int argb, float radius) {
    // If either picture is empty, nothing is drawn and the caller gets a default point.
    if (Words(target).empty() || Words(source).empty())
        return {};
    const auto [alpha, red, green, blue] = Bytes(argb);
    const Native::Type::pointf offset =
        Native::Glow(Words(target).data(), Words(source).data(), target.width, target.height, alpha,
                     red, green, blue, radius, 0, 0, source.width, source.height, SCALE, SCALE);
    PremultiplyPixels(Words(target), false);
    return {offset.x, offset.y};
}

void SkiaImageEffects::OuterShadow(const Pixels& target, const Pixels& source, unsigned int argb,
                                   const Projection& p, const Placement& placement) {
    // The source is handed over as it is, whereas ReflectionEx straightens it first.
    if (Words(target).empty() || Words(source).empty())
        return;
    const auto [alpha, red, green, blue] = Bytes(argb);
    Native::OuterShadow(Words(target).data(), Words(source).data(), target.width, target.height,
                        alpha, red, green, blue, p.blur, placement.direction, placement.distance,
                        placement.alignment, p.scaleX, p.scaleY, p.skewX, p.skewY,
                        placement.rotatesWithShape, 0, 0, source.width, source.height, SCALE,
                        SCALE);
    PremultiplyPixels(Words(target), false);
}

SkiaImageEffects::Point SkiaImageEffects::ReflectionEx(const Pixels& target, const Pixels& source,
                                                       const Projection& p,
                                                       const Placement& placement,
                                                       const Fade& fade) {
    if (Words(target).empty() || Words(source).empty())
        return {};
    // The source has to keep its premultiplied pixels, so they are straightened into a copy. It
    // takes four bytes for each source pixel and lasts until the method returns.
    std::vector<uint32_t> straight(Words(source).size());
    std::transform(Words(source).begin(), Words(source).end(), straight.begin(), Straighten);
    const Native::Type::pointf offset = Native::ReflectionEx(
        Words(target).data(), straight.data(), target.width, target.height, p.blur,
        placement.direction, placement.distance, placement.alignment, fade.startAlpha,
        fade.startPosition, fade.endAlpha, fade.endPosition, fade.direction, p.scaleX, p.scaleY,
        p.skewX, p.skewY, placement.rotatesWithShape, 0, 0, source.width, source.height, SCALE,
        SCALE);
    // The flag is true here and in Change, but false after Glow and OuterShadow, which paint with
    // a given colour.
    PremultiplyPixels(Words(target), true);
    return {offset.x, offset.y};
}

void SkiaImageEffects::InnerShadow(const Pixels& pixels, unsigned int argb, float blur,
                                   float direction, float distance) {
    const auto [alpha, red, green, blue] = Bytes(argb);
    // The captures rename the colour bytes because a C++17 lambda can't capture structured
    // bindings directly.
    Change(pixels,
           [=, a = alpha, r = red, g = green, b = blue](uint32_t* words, int width, int height) {
               Native::InnerShadow(words, width, height, a, r, g, b, blur, direction, distance,
                                   SCALE, SCALE);
           });
}

void SkiaImageEffects::SoftEdge(const Pixels& pixels, float radius) {
    Change(pixels, [=](uint32_t* words, int width, int height) {
        Native::SoftEdge(words, width, height, radius, SCALE, SCALE);
    });
}

void SkiaImageEffects::Bevel2(const Pixels& pixels, int style) {
    Change(pixels, [=](uint32_t* words, int width, int height) {
        Native::Bevel2(words, width, height, style, SCALE, SCALE);
    });
}

void SkiaImageEffects::Grayscale(const Pixels& pixels) {
    Change(pixels, [](uint32_t* words, int width, int height) {
        Native::Grayscale(words, width, height, false);
    });
}

void SkiaImageEffects::BiLevel(const Pixels& pixels, float threshold) {
    Change(pixels, [=](uint32_t* words, int width, int height) {
        Native::BiLevel(words, width, height, threshold);
    });
}

void SkiaImageEffects::Duotone(const Pixels& pixels, unsigned int dark, unsigned int light) {
    const std::array<uint8_t, 4> first = Bytes(dark);
    const std::array<uint8_t, 4> second = Bytes(light);
    // References are enough here, since Change runs the lambda before it returns.
    Change(pixels, [&](uint32_t* words, int width, int height) {
        // Alpha goes first and the colour bytes follow in reverse, unlike in the shadow calls. A
        // dark colour of 0xFF102030 is passed as 0xFF, 0x30, 0x20, 0x10.
        Native::Duotone(words, width, height, first[0], first[3], first[2], first[1], second[0],
                        second[3], second[2], second[1]);
    });
}

void SkiaImageEffects::Luminance(const Pixels& pixels, float brightness, float contrast) {
    // Brightness has to work on straight colours, because a premultiplied translucent pixel would
    // count as darker than it is.
    Change(pixels, [=](uint32_t* words, int width, int height) {
        Native::Luminance(words, width, height, brightness, contrast);
    });
}

}  // namespace qro_ni
