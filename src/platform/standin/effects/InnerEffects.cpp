#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "platform/standin/effects/PixelEffects.h"
#include "platform/standin/effects/Plane.h"

namespace Native {

namespace {

/// The blurred alpha of a picture, with room around it for the blur.
Plane blurredAlpha(const uint32_t* pixels, int width, int height, int room) {
    Plane plane(width + 2 * room, height + 2 * room);
    for (int y = 0; y < height; ++y, pixels += width) {
        std::transform(pixels, pixels + width, plane.row(y + room) + room,
                       [](uint32_t pixel) { return static_cast<uint8_t>(pixel >> 24); });
    }
    plane.blur(room);
    return plane;
}

/// The colour of a pixel moved by a part of the way to another colour; the alpha stays.
uint32_t mix(uint32_t pixel, const float (&color)[3], float part) {
    uint32_t mixed = pixel & 0xFF000000;
    for (int i = 0; i < 3; ++i) {
        const auto from = static_cast<float>(pixel >> 8 * i & 0xFF);
        mixed |= static_cast<uint32_t>(from + (color[i] - from) * part + 0.5f) << 8 * i;
    }
    return mixed;
}

enum Bevel : int { kNone = 0, kCircle = 1, kRelaxedInset = 2, kCoolSlant = 4, kAngle = 5 };

/// How steeply a bevel rises at a part of its width; negative where it falls.
float slopeOf(int style, float part) {
    constexpr float pi = std::numbers::pi_v<float>;
    switch (style) {
        case kCircle:
            return std::sqrt(1 - part);
        case kRelaxedInset:
            return std::cos(pi * part);
        case kCoolSlant:
            return 1 - part / 2;
        case kAngle:
            return 1;
        default:
            return std::sin(pi * part);
    }
}

}  // namespace

void InnerShadow(uint32_t* pixels, int width, int height, uint8_t alpha, uint8_t red, uint8_t green,
                 uint8_t blue, float blur, float direction, float distance, float lengthX,
                 float lengthY) {
    const int room = BlurReach(blur * lengthX, std::max(width, height));
    const Plane light = blurredAlpha(pixels, width, height, room);
    const double angle = direction * std::numbers::pi / 180;
    const auto shiftX = static_cast<float>(distance * std::cos(angle) * lengthX + room);
    const auto shiftY = static_cast<float>(distance * std::sin(angle) * lengthY + room);
    const float color[] = {static_cast<float>(red), static_cast<float>(green),
                           static_cast<float>(blue)};
    const float strength = alpha / (255.f * 255.f);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x, ++pixels) {
            const float lit =
                light.sample(static_cast<float>(x) + shiftX, static_cast<float>(y) + shiftY);
            *pixels = mix(*pixels, color, (255 - lit) * strength);
        }
    }
}

void SoftEdge(uint32_t* pixels, int width, int height, float radius, float lengthX, float) {
    const int room = BlurReach(radius * lengthX, std::max(width, height));
    const Plane inside = blurredAlpha(pixels, width, height, room);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x, ++pixels) {
            // Half of what lies around an edge is inside; nothing is left there.
            const int left = std::max(2 * inside.at(x + room, y + room) - 255, 0);
            const uint32_t alpha = (*pixels >> 24) * static_cast<uint32_t>(left) / 255;
            *pixels = (*pixels & 0xFFFFFF) | alpha << 24;
        }
    }
}

void Bevel2(uint32_t* pixels, int width, int height, int style, float, float) {
    constexpr float kWhite[] = {255, 255, 255};
    constexpr float kBlack[] = {0, 0, 0};
    constexpr float kStrongest = 0.6f;
    if (style <= kNone) {
        return;
    }
    // The blurred shape is half as high at its edges and flat inside.
    const int bevel = std::clamp(std::min(width, height) / 8, 3, 32);
    const Plane relief = blurredAlpha(pixels, width, height, bevel);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x, ++pixels) {
            const auto heightAt = [&](int dx, int dy) {
                return static_cast<float>(relief.at(x + bevel + dx, y + bevel + dy));
            };
            const float part = std::max(heightAt(0, 0) / 127.5f - 1, 0.f);
            if (part >= 1) {
                continue;
            }
            // The light comes from the top left, and inwards the shape rises.
            const float toRight = heightAt(2, 0) - heightAt(-2, 0);
            const float toBottom = heightAt(0, 2) - heightAt(0, -2);
            const float steepness = std::max(std::hypot(toRight, toBottom), 1.f);
            const float lit = (toRight + toBottom) / steepness / std::numbers::sqrt2_v<float>;
            const float shade = lit * slopeOf(style, part) * kStrongest;
            *pixels = mix(*pixels, shade > 0 ? kWhite : kBlack, std::abs(shade));
        }
    }
}

}  // namespace Native
