/*
 * Converts between RGB, scRGB and HSL and derives grays. The conversions work on plain values and
 * keep no state, and the effects in Color go through them for each hue, saturation or luminance
 * change. The overloads that take a Color first resolve its base value, then store the gray in its
 * place.
 */
#include "common/colors/ColorUtil.h"

#include <algorithm>

#include "base/MathUtil.h"
#include "base/characters/NumberText.h"
#include "common/colors/Color.h"

namespace qro_common {

using qro_base::MathUtil;

namespace {

struct Weights {
    float red;
    float green;
    float blue;
};

// How much of each channel a fully saturated colour of a hue has.
Weights FindHueWeights(float hue) {
    // A weight is full from 60 degrees on and falls to 0 at the edge of its range. Hue 30 gives
    // red 1, green 0.5 and blue 0, and hue 360 gives the same red as 0.
    const auto weight = [](float degrees) { return std::min(degrees / 60, 1.0f); };
    if (hue < 120)
        return {weight(120 - hue), weight(hue), 0};
    if (hue < 240)
        return {0, weight(240 - hue), weight(hue - 120)};
    return {weight(hue - 240), 0, weight(360 - hue)};
}

// Uses no scheme and no effects, so a scheme colour counts as black.
ColorValue::Rgb ResolveBase(const Color& color) {
    return color.GetRGB(nullptr, nullptr);
}

// The effects of the colour stay and still apply on top of the gray.
void SetToGray(Color& color, unsigned char gray) {
    color.SetRGB(gray, gray, gray);
}

}  // namespace

ColorValue::Rgb ColorUtil::ToRGB(const ColorValue::HSLColor& color, float saturationFactor,
                                 float luminanceFactor) {
    const float saturation = saturationFactor * color.saturation;
    const float luminance = luminanceFactor * color.luminance;
    const auto channel = [=](float weight) {
        // Without saturation the weight is 1 for all channels, which makes each equal to the
        // luminance. At full saturation it runs from 0 to 2, so hue 30 at luminance 0.5 gives 1,
        // 0.5 and 0.
        weight = weight * (2 * saturation) + (1 - saturation);
        const float value = luminance < 0.5f ? luminance * weight
                                             : ((1 - luminance) * weight + 2 * luminance) - 1;
        return static_cast<unsigned char>(MathUtil::Round(std::clamp(value, 0.0f, 1.0f) * 255));
    };
    const Weights weights = FindHueWeights(color.hue);
    return {channel(weights.red), channel(weights.green), channel(weights.blue)};
}

// Scales straight to bytes without a power curve: 0.2 gives 51.
ColorValue::Rgb ColorUtil::ToRGB(const ColorValue::SCRGBColor& color) {
    const auto channel = [](float fraction) {
        return static_cast<unsigned char>(MathUtil::Round(fraction * 255));
    };
    return {channel(color.red), channel(color.green), channel(color.blue)};
}

ColorValue::HSLColor ColorUtil::ToHSL(const ColorValue::Rgb& rgb) {
    const auto [red, green, blue] = ToSCRGB(rgb);
    const float max = std::max({red, green, blue});
    const float min = std::min({red, green, blue});
    const float difference = max - min;
    const float luminance = (max + min) * 0.5f;

    // Black and white are left out because the divisor would be 0.
    float saturation = 0;
    if (luminance > 0 && luminance < 1)
        saturation = difference / (luminance < 0.5f ? 2 * luminance : 2 - 2 * luminance);

    float hue = 0;
    if (difference > 0) {
        // The second test in each condition settles ties, so that one branch applies. Yellow, with
        // red and green at the maximum, takes the green one: -1 + 2 = 1, or 60 degrees.
        if (red == max && green != max)
            hue = (green - blue) / difference;
        if (green == max && blue != max)
            hue = (blue - red) / difference + 2;
        if (blue == max && red != max)
            hue = (red - green) / difference + 4;
        // Magenta comes out as -60 and has to be wrapped to 300.
        hue = MathUtil::GetNormalizedDegree(hue * 60);
    }
    return {hue, std::clamp(saturation, 0.0f, 1.0f), std::clamp(luminance, 0.0f, 1.0f)};
}

ColorValue::HSLColor ColorUtil::ToHSL(const ColorValue::ARgb& argb) {
    return ToHSL(argb.ToRgb());
}

ColorValue::HSLColor ColorUtil::ToHSL(const Color& color) {
    return ToHSL(ResolveBase(color));
}

ColorValue::SCRGBColor ColorUtil::ToSCRGB(const ColorValue::Rgb& rgb) {
    return {rgb.red / 255.0f, rgb.green / 255.0f, rgb.blue / 255.0f};
}

// The weights add up to 1, which keeps the sum within a byte. The cast drops the fraction: pure
// red is 54.2 and gives 54.
unsigned char ColorUtil::ToGray(unsigned char red, unsigned char green, unsigned char blue) {
    return static_cast<unsigned char>(green * 0.7152f + red * 0.2126f + blue * 0.0722f);
}

// Squeezes the gray into 128 to 255; the integer division makes 255 / 2 = 127, so the sum still
// fits.
unsigned char ColorUtil::ToLightGray(unsigned char red, unsigned char green, unsigned char blue) {
    return static_cast<unsigned char>(128 + ToGray(red, green, blue) / 2);
}

void ColorUtil::ToGray(Color& color) {
    const ColorValue::Rgb rgb = ResolveBase(color);
    SetToGray(color, ToGray(rgb.red, rgb.green, rgb.blue));
}

// Inverts the gray and not the channels: pure red gives 255 - 54 = 201.
void ColorUtil::ToInverseGray(Color& color) {
    const ColorValue::Rgb rgb = ResolveBase(color);
    SetToGray(color, 255 - ToGray(rgb.red, rgb.green, rgb.blue));
}

void ColorUtil::ToLightGray(Color& color) {
    const ColorValue::Rgb rgb = ResolveBase(color);
    SetToGray(color, ToLightGray(rgb.red, rgb.green, rgb.blue));
}

// The casts keep the low eight bits of each shift, so FF8000 gives 255, 128 and 0, and bits above
// the lowest 24 are dropped.
ColorValue::Rgb ReadRgb(std::u16string_view text) {
    const int64_t value = qro_base::ReadHexadecimal(text);
    return {static_cast<unsigned char>(value >> 16), static_cast<unsigned char>(value >> 8),
            static_cast<unsigned char>(value)};
}

}  // namespace qro_common
