#pragma once

#include <string_view>

#include "common/colors/ColorValue.h"

namespace qro_common {

class Color;

// Conversions between colour models, without any gamma.
class ColorUtil {
public:
    ColorUtil() = delete;

    // Saturation and luminance are multiplied by the factors first.
    static ColorValue::Rgb ToRGB(const ColorValue::HSLColor& color, float saturationFactor,
                                 float luminanceFactor);
    static ColorValue::Rgb ToRGB(const ColorValue::SCRGBColor& color);
    static ColorValue::HSLColor ToHSL(const ColorValue::Rgb& rgb);
    static ColorValue::HSLColor ToHSL(const ColorValue::ARgb& argb);
    static ColorValue::HSLColor ToHSL(const Color& color);
    static ColorValue::SCRGBColor ToSCRGB(const ColorValue::Rgb& rgb);

    static unsigned char ToGray(unsigned char red, unsigned char green, unsigned char blue);
    static unsigned char ToLightGray(unsigned char red, unsigned char green, unsigned char blue);
    // These make the colour a plain gray. Its transforms stay.
    static void ToGray(Color& color);
    static void ToInverseGray(Color& color);
    static void ToLightGray(Color& color);
};

// Six hexadecimal digits, red first. Of a longer number the lowest 24 bits count.
ColorValue::Rgb ReadRgb(std::u16string_view text);

}  // namespace qro_common
