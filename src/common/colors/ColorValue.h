#pragma once

#include <compare>
#include <cstdint>

namespace qro_common {

// The plain values that colours are made of.
struct ColorValue {
    struct Rgb {
        constexpr Rgb() = default;
        constexpr Rgb(unsigned char r, unsigned char g, unsigned char b)
            : red(r), green(g), blue(b) {}

        // red | green << 8 | blue << 16
        constexpr uint32_t Pack() const { return red | green << 8 | uint32_t{blue} << 16; }
        constexpr operator uint32_t() const { return Pack(); }
        constexpr auto operator<=>(const Rgb&) const = default;

        unsigned char red = 0;
        unsigned char green = 0;
        unsigned char blue = 0;
    };

    struct SRGBColor {
        constexpr SRGBColor() = default;
        constexpr SRGBColor(unsigned char r, unsigned char g, unsigned char b)
            : red(r), green(g), blue(b) {}

        unsigned char red = 0;
        unsigned char green = 0;
        unsigned char blue = 0;
    };

    struct ARgb {
        constexpr ARgb() = default;
        constexpr ARgb(unsigned char a, unsigned char r, unsigned char g, unsigned char b)
            : alpha(a), red(r), green(g), blue(b) {}

        // From an integer 0xAARRGGBB, the order of palettes, the renderer and the host.
        static constexpr ARgb FromArgb32(uint32_t argb) {
            return {static_cast<unsigned char>(argb >> 24), static_cast<unsigned char>(argb >> 16),
                    static_cast<unsigned char>(argb >> 8), static_cast<unsigned char>(argb)};
        }

        // 0xAARRGGBB, the order of palettes, the renderer and the host.
        constexpr uint32_t ToArgb32() const {
            return uint32_t{alpha} << 24 | red << 16 | green << 8 | blue;
        }
        // alpha | red << 8 | green << 16 | blue << 24: the bytes reversed against ToArgb32.
        constexpr uint32_t Pack() const {
            return alpha | red << 8 | green << 16 | uint32_t{blue} << 24;
        }
        constexpr operator uint32_t() const { return Pack(); }
        constexpr Rgb ToRgb() const { return {red, green, blue}; }
        constexpr auto operator<=>(const ARgb&) const = default;

        unsigned char alpha = 0;
        unsigned char red = 0;
        unsigned char green = 0;
        unsigned char blue = 0;
    };

    // A slot of the theme's colour scheme. Any other number is a valid value too.
    enum SchemeColor : uint32_t {
        DK1 = 0,
        LT1 = 1,
        DK2 = 2,
        LT2 = 3,
        ACCENT1 = 4,
        ACCENT2 = 5,
        ACCENT3 = 6,
        ACCENT4 = 7,
        ACCENT5 = 8,
        ACCENT6 = 9,
        HLINK = 10,
        FOL_HLINK = 11,
        BG1 = 12,
        TX1 = 13,
        PLACEHOLDER = 16,
    };

    // An index into the DrawingML preset colours in the order of their names; the ones used
    // outside of files have a name here.
    enum PresetColor : uint32_t {
        BLACK = 7,
        GRAY = 50,
        WHITE = 136,
        AUTOMATIC = 140,
    };

    // Fractions from 0 to 1.
    struct SCRGBColor {
        constexpr SCRGBColor() = default;
        constexpr SCRGBColor(float r, float g, float b) : red(r), green(g), blue(b) {}
        constexpr auto operator<=>(const SCRGBColor&) const = default;

        float red = 0;
        float green = 0;
        float blue = 0;
    };

    // Hue in degrees, 0 <= hue < 360; saturation and luminance from 0 to 1.
    struct HSLColor {
        constexpr HSLColor() = default;
        constexpr HSLColor(float h, float s, float l) : hue(h), saturation(s), luminance(l) {}
        constexpr auto operator<=>(const HSLColor&) const = default;

        float hue = 0;
        float saturation = 0;
        float luminance = 0;
    };

    // One DrawingML colour transform.
    struct Effect {
        enum Type : int {
            ALPHA = 0,
            ALPHA_MOD = 1,
            ALPHA_OFF = 2,
            BLUE = 3,
            BLUE_MOD = 4,
            BLUE_OFF = 5,
            COMP = 6,
            GAMMA = 7,
            GRAY = 8,
            GREEN = 9,
            GREEN_MOD = 10,
            GREEN_OFF = 11,
            HUE = 12,
            HUE_MOD = 13,
            HUE_OFF = 14,
            INV = 15,
            INV_GAMMA = 16,
            LUM = 17,
            LUM_MOD = 18,
            LUM_OFF = 19,
            RED = 20,
            RED_MOD = 21,
            RED_OFF = 22,
            SAT = 23,
            SAT_MOD = 24,
            SAT_OFF = 25,
            SHADE = 26,
            TINT = 27,
        };

        constexpr auto operator<=>(const Effect&) const = default;

        Type type = ALPHA;
        float value = 0;
    };
};

}  // namespace qro_common
