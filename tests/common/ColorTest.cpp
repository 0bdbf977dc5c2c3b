/*
 * Checks how a Color turns into final ARGB bytes: from its own kind of value, through its list of
 * transforms, and through a scheme with an optional placeholder color. Most expectations go
 * through Resolve, which passes neither scheme nor placeholder, so scheme colors come out as 0
 * there. The rest covers the ordering of colors and the conversion to HSL and back.
 */
#include "common/colors/Color.h"

#include <gtest/gtest.h>

#include "common/colors/ColorScheme.h"
#include "common/colors/ColorUtil.h"
#include "common/shapes/ShapeFormatDefaults.h"

using namespace qro_common;
using Effect = ColorValue::Effect;

namespace {

// Slot n is (10 * n, 0, 0).
std::array<Color, ColorScheme::NAMED_COLOR_COUNT> MakeColors() {
    std::array<Color, ColorScheme::NAMED_COLOR_COUNT> colors;
    for (size_t slot = 0; slot < colors.size(); ++slot)
        colors[slot] = ColorValue::Rgb(static_cast<unsigned char>(10 * slot), 0, 0);
    return colors;
}

uint32_t Resolve(const Color& color) {
    return color.GetARGB(nullptr, nullptr).ToArgb32();
}

}  // namespace

TEST(Color, ResolvesEveryKind) {
    const struct {
        Color color;
        uint32_t argb;
    } cases[] = {
        {Color(), 0xFF000000},
        {ColorValue::Rgb(1, 2, 3), 0xFF010203},
        {ColorValue::PresetColor(0), 0xFFF0F8FF},
        {ColorValue::PresetColor(33), 0xFF8FBC8B},
        {ColorValue::PresetColor(66), 0xFFFAFA78},
        {ColorValue::PresetColor(139), 0xFF9ACD32},
        {ColorValue::PresetColor(141), 0xFF000000},
        {DEFAULT_FILL_COLOR, 0xFFFFFFFF},
        {ColorValue::SCRGBColor(1, 0.5f, 0), 0xFFFF8000},
        {ColorValue::HSLColor(60, 1, 0.5f), 0xFFFFFF00},
        {ColorValue::ACCENT1, 0x00000000},
    };
    for (const auto& [color, argb] : cases)
        EXPECT_EQ(Resolve(color), argb) << color.GetKind() << " " << color.GetValue();

    // Every alpha value must survive the way into a Color and back, so a rounding loss of a single
    // step shows up.
    for (int alpha = 0; alpha < 256; ++alpha) {
        const ColorValue::ARgb argb(static_cast<unsigned char>(alpha), 9, 8, 7);
        EXPECT_EQ(Color(argb).GetARGB(nullptr, nullptr), argb);
    }
    // The plain conversion to a number puts red below green and blue, with alpha lowest of all,
    // unlike ToArgb32 with alpha on top.
    EXPECT_EQ(uint32_t{Color(ColorValue::Rgb(1, 2, 3)).GetRGB(nullptr, nullptr)}, 0x030201u);
    EXPECT_EQ(uint32_t{Color(ColorValue::Rgb(1, 2, 3)).GetARGB(nullptr, nullptr)}, 0x030201FFu);
}

// Results are clamped or wrapped: blue 1.5 stops at FF, and a hue of 480 degrees is 120, green. An
// alpha of 0.5 comes out as 7F, cut down from 127.5. An unknown type changes nothing.
TEST(Color, AppliesTransforms) {
    const struct {
        Effect::Type type;
        float value;
        uint32_t from;
        uint32_t to;
    } cases[] = {
        {Effect::ALPHA, 0.5f, 0x102030, 0x7F102030},
        {Effect::ALPHA_MOD, -1, 0x102030, 0x00102030},
        {Effect::ALPHA_OFF, -0.5f, 0x102030, 0x7F102030},
        {Effect::BLUE, 1.5f, 0x102030, 0xFF1020FF},
        {Effect::GREEN_MOD, 0, 0x102030, 0xFF100030},
        {Effect::RED_OFF, -1, 0x102030, 0xFF002030},
        {Effect::COMP, 0, 0xFF0000, 0xFF00FFFF},
        {Effect::GRAY, 0, 0x00FF00, 0xFFB6B6B6},
        {Effect::HUE, 480, 0xFF0000, 0xFF00FF00},
        {Effect::HUE_OFF, -120, 0xFF0000, 0xFF0000FF},
        {Effect::HUE_MOD, 2, 0x00FF00, 0xFF0000FF},
        {Effect::INV, 0, 0xFFFF00, 0xFF0000FF},
        {Effect::LUM_MOD, 0, 0x4F81BD, 0xFF000000},
        {Effect::LUM_MOD, 0.5f, 0x808080, 0xFF404040},
        {Effect::LUM_OFF, 1, 0x4F81BD, 0xFFFFFFFF},
        {Effect::SAT, 0, 0xFF0000, 0xFF808080},
        {Effect::SHADE, 0, 0x4F81BD, 0xFF000000},
        {Effect::SHADE, 1, 0x4F81BD, 0xFF4F81BD},
        {Effect::TINT, 0, 0x4F81BD, 0xFFFFFFFF},
        // From a damaged file.
        {Effect::TINT, -1e30f, 0x4F81BD, 0xFFFFFFFF},
        {Effect::HUE_MOD, 1e30f, 0x808080, 0xFF808080},
        {Effect::Type(99), 1, 0x4F81BD, 0xFF4F81BD},
    };
    for (const auto& [type, value, from, to] : cases) {
        Color color = ColorValue::ARgb::FromArgb32(from).ToRgb();
        color.SetEffect(type, value);
        EXPECT_EQ(Resolve(color), to) << "type " << type << ", value " << value;
        // GetRGB leaves the transforms out and still gives the color that was set.
        EXPECT_EQ(color.GetRGB(nullptr, nullptr), ColorValue::ARgb::FromArgb32(from).ToRgb());
    }

    // Setting a transform again moves it to the end.
    Color color = ColorValue::Rgb(255, 0, 0);
    // Pure red has a luminance of 0.5. Adding 0.5 makes it white, which has no saturation left, so
    // halving that gives gray.
    color.SetEffect(Effect::LUM_OFF, 0.5f);
    color.SetEffect(Effect::LUM_MOD, 0.5f);
    EXPECT_EQ(Resolve(color), 0xFF808080);
    // Now the halving comes first: 0.5 becomes 0.25 and then 0.75, still fully saturated, which is
    // FF8080.
    color.SetEffect(Effect::LUM_OFF, 0.5f);
    EXPECT_EQ(Resolve(color), 0xFFFF8080);
}

TEST(Color, ResolvesSchemeSlots) {
    auto colors = MakeColors();
    // A slot that refers to itself must not be followed forever; it resolves to 0.
    colors[ColorValue::HLINK] = ColorValue::HLINK;
    colors[ColorValue::DK2].SetAlpha(0.5f);
    const ColorScheme scheme(u"Test", colors);
    const Color placeholder = ColorValue::Rgb(1, 2, 3);
    // A placeholder that is itself the placeholder color counts as none given.
    const Color circular = ColorValue::PLACEHOLDER;

    // The red byte tells which slot answered, as it is ten times the slot: hex 0A is slot 1, 14 is
    // slot 2, 28 is slot 4. So 12 and 15 stand for slots 1 and 2, and a placeholder without a
    // color falls back to slot 4. Numbers out of range give opaque black.
    const struct {
        uint32_t slot;
        const Color* placeholder;
        uint32_t argb;
    } cases[] = {
        {ColorValue::DK2, nullptr, 0x7F140000},
        {12, nullptr, 0xFF0A0000},
        {15, nullptr, 0x7F140000},
        {ColorValue::PLACEHOLDER, nullptr, 0xFF280000},
        {ColorValue::PLACEHOLDER, &placeholder, 0xFF010203},
        {ColorValue::PLACEHOLDER, &circular, 0xFF280000},
        {17, nullptr, 0xFF000000},
        {0xFFFFFFFF, nullptr, 0xFF000000},
        {ColorValue::HLINK, nullptr, 0},
    };
    for (const auto& [slot, given, argb] : cases) {
        const Color color = ColorValue::SchemeColor(slot);
        EXPECT_EQ(color.GetARGB(&scheme, given).ToArgb32(), argb) << "slot " << slot;
    }
}

TEST(Color, OrdersForInterning) {
    Color shaded = ColorValue::Rgb(1, 2, 3);
    shaded.SetEffect(Effect::SHADE, 0.5f);
    Color tinted = ColorValue::Rgb(1, 2, 3);
    tinted.SetEffect(Effect::TINT, 0.1f);
    // The value counts before the transforms, so both changed colors precede (1, 3, 0). The type
    // of a transform counts before its amount: shade 0.5 precedes tint 0.1.
    const Color ascending[] = {
        ColorValue::Rgb(1, 2, 3), shaded,     tinted, ColorValue::Rgb(1, 3, 0), ColorValue::DK1,
        ColorValue::LT1,          ColorValue::BLACK, Color(), ColorValue::SCRGBColor(0, 1, 0),
        ColorValue::HSLColor(0, 0, 0)};
    // Compares all pairs in both directions, and each color with itself, as a sorted container
    // needs a strict order that agrees with ==.
    for (size_t i = 0; i < std::size(ascending); ++i) {
        for (size_t j = 0; j < std::size(ascending); ++j) {
            EXPECT_EQ(ascending[i] < ascending[j], i < j) << i << " " << j;
            EXPECT_EQ(ascending[i] == ascending[j], i == j) << i << " " << j;
        }
    }
    // Removing the transforms must leave no trace, or equal colors would be kept twice.
    shaded.RemoveEffect();
    EXPECT_EQ(shaded, ascending[0]);
}

TEST(ColorUtil, ConvertsToHSLAndBack) {
    // The step is hex 1003, so blue and green change each time and red follows by carry: 4094
    // samples instead of 16 million.
    for (uint32_t rgb = 0; rgb <= 0xFFFFFF; rgb += 4099) {
        const ColorValue::Rgb color = ColorValue::ARgb::FromArgb32(rgb).ToRgb();
        EXPECT_EQ(ColorUtil::ToRGB(ColorUtil::ToHSL(color), 1, 1), color) << std::hex << rgb;
    }
    EXPECT_EQ(ColorUtil::ToHSL(ColorValue::Rgb(255, 0, 255)), ColorValue::HSLColor(300, 1, 0.5f));
    EXPECT_EQ(ColorUtil::ToHSL(ColorValue::Rgb(255, 255, 255)), ColorValue::HSLColor(0, 0, 1));

    Color color(ColorValue::WHITE);
    color.SetAlpha(0.5f);
    ColorUtil::ToInverseGray(color);
    // White turns black, but the alpha set before is kept.
    EXPECT_EQ(Resolve(color), 0x7F000000u);
}
