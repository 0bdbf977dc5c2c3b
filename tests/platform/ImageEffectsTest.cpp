/*
 * Runs the picture effects of SkiaImageEffects on small pictures and checks sizes, places and
 * single pixels. A Picture owns its pixels and lends them to an effect through pixels(). For glow,
 * shadow and reflection there are methods that tell the size of the result, and the test passes a
 * target of its own along with the shape; the other effects change the picture in place. Pixels
 * hold red in the lowest byte and are multiplied by their alpha, while color arguments are ARGB.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <limits>
#include <utility>
#include <vector>

#include "platform/graphics/SkiaImageEffects.h"

namespace {

using qro_ni::SkiaImageEffects;
using qro_renderer::ImageEffects;

constexpr uint32_t kRed = 0xFF0000FF;
// As a color argument of an effect the same number means red, as the glow test shows.
constexpr uint32_t kBlue = 0xFFFF0000;

struct Picture {
    Picture(int width, int height, uint32_t color = 0)
        : width(width), height(height), words(static_cast<size_t>(width) * height, color) {}

    // The result points into words, so it is valid until words is resized or replaced.
    ImageEffects::Pixels pixels() {
        return {words.data(), static_cast<unsigned int>(width), static_cast<unsigned int>(height)};
    }
    uint32_t& at(int x, int y) { return words[static_cast<size_t>(y) * width + x]; }
    uint32_t alphaAt(int x, int y) { return at(x, y) >> 24; }

    int width;
    int height;
    std::vector<uint32_t> words;
};

TEST(ImageEffectsTest, GlowSurroundsTheShape) {
    SkiaImageEffects effects;
    Picture shape(40, 20, kBlue);
    // The radius of 9.5 is rounded up to a margin of 10 on each side: 40 + 20 = 60 and 20 + 20 =
    // 40. The shape thus begins at (10, 10) of the glow, and Glow returns (-10, -10).
    ASSERT_EQ(effects.GetGlowWidth(40, 20, 9.5f), 60);
    ASSERT_EQ(effects.GetGlowHeight(40, 20, 9.5f), 40);
    Picture glow(60, 40);
    EXPECT_EQ(effects.Glow(glow.pixels(), shape.pixels(), 0xFFFF0000, 9.5f),
              qro_graphics::Point(-10, -10));
    EXPECT_EQ(glow.at(30, 20), kRed);
    EXPECT_GT(glow.alphaAt(30, 8), 100u);
    EXPECT_GT(glow.alphaAt(30, 8), glow.alphaAt(30, 5));
    EXPECT_LT(glow.alphaAt(30, 0), 10u);
    EXPECT_EQ(glow.at(30, 5) & 0xFF, glow.alphaAt(30, 5)) << "red, multiplied by its alpha";
}

TEST(ImageEffectsTest, ShadowsFallWhereTheyAreThrown) {
    SkiaImageEffects effects;
    const qro_graphics::Rect shape{100, 100, 40, 20};
    // A projection holds blur, two scales and two skew angles; a placement begins with direction
    // in degrees, distance and anchor, from 0 at the top left to 8 at the bottom right. A blur of
    // 3 adds 3 on each side: 40 + 6 = 46. Halving from the bottom right keeps the corner (140,
    // 120), so the result starts at (120, 110). A skew of -45 moves the top by the height of 20,
    // hence the width of 60.
    const struct {
        const char* name;
        ImageEffects::Projection projection;
        ImageEffects::Placement placement;
        qro_graphics::Rect expected;
    } cases[] = {
        {"to the right", {}, {0, 5, 4, false}, {105, 100, 40, 20}},
        {"downwards and blurred", {3, 1, 1, 0, 0}, {90, 10, 4, false}, {97, 107, 46, 26}},
        {"half as large, from the top left",
         {0, 0.5f, 0.5f, 0, 0},
         {0, 0, 0, false},
         {100, 100, 20, 10}},
        {"half as large, from the bottom right",
         {0, 0.5f, 0.5f, 0, 0},
         {0, 0, 8, false},
         {120, 110, 20, 10}},
        {"mirrored below the shape", {0, 1, -1, 0, 0}, {0, 0, 7, false}, {100, 120, 40, 20}},
        {"leaning to the right", {0, 1, 1, -45, 0}, {0, 0, 6, false}, {100, 100, 60, 20}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        const auto rect = effects.GetOuterShadowRect(shape, test.projection, test.placement);
        EXPECT_NEAR(rect.x, test.expected.x, 0.01);
        EXPECT_NEAR(rect.y, test.expected.y, 0.01);
        EXPECT_NEAR(rect.width, test.expected.width, 0.01);
        EXPECT_NEAR(rect.height, test.expected.height, 0.01);
        EXPECT_NEAR(effects.GetOuterShadowWidth(40, 20, test.projection), rect.width, 1);
        EXPECT_NEAR(effects.GetOuterShadowHeight(40, 20, test.projection), rect.height, 1);
    }

    Picture square(20, 20, kRed);
    Picture shadow(40, 20);
    // The bottom stays and row 2 moves right by about 18, to columns 18 to 38, which include 30
    // but not 5. Blue times half alpha is 0x80.
    effects.OuterShadow(shadow.pixels(), square.pixels(), 0x800000FF, {0, 1, 1, -45, 0}, {});
    EXPECT_EQ(shadow.at(30, 2), 0x80800000u) << "the top leans to the right";
    EXPECT_EQ(shadow.at(5, 2), 0u);
    EXPECT_EQ(shadow.at(5, 17), 0x80800000u);
}

TEST(ImageEffectsTest, ReflectionsAreMirroredAndFade) {
    SkiaImageEffects effects;
    Picture shape(10, 20, kRed);
    for (int x = 0; x < 10; ++x) {
        shape.at(x, 19) = kBlue;
    }
    const ImageEffects::Projection down{0, 1, -1, 0, 0};
    ASSERT_EQ(effects.GetReflectionWidth(10, 20, down), 10);
    ASSERT_EQ(effects.GetReflectionHeight(10, 20, 0.5f, down), 10);
    Picture reflection(10, 10);
    effects.ReflectionEx(reflection.pixels(), shape.pixels(), down, {}, {1, 0, 0, 0.5f, 90});
    EXPECT_GT(reflection.at(5, 0) >> 16 & 0xFF, 200u) << "the lowest row is blue";
    EXPECT_GT(reflection.at(5, 1) & 0xFF, 200u);
    // Alpha falls from 255 to 0 over 10 rows; the middle of row 5 is at 5.5, which leaves 255 *
    // 0.45 = 115.
    EXPECT_NEAR(static_cast<int>(reflection.alphaAt(5, 5)), 115, 10);
    EXPECT_LT(reflection.alphaAt(5, 9), 30u);
}

TEST(ImageEffectsTest, EdgesTurnDarkSoftAndRaised) {
    SkiaImageEffects effects;
    const uint32_t gray = 0xFF808080;
    Picture shadowed(60, 60, gray);
    // The angle 225 points to the top left, where the edges darken.
    effects.InnerShadow(shadowed.pixels(), 0xFF000000, 4, 225, 6);
    EXPECT_LT(shadowed.at(2, 30) & 0xFF, 0x40u);
    EXPECT_LT(shadowed.at(30, 2) & 0xFF, 0x40u);
    EXPECT_EQ(shadowed.at(57, 57), gray);

    Picture soft(60, 60, gray);
    effects.SoftEdge(soft.pixels(), 10);
    EXPECT_EQ(soft.at(30, 30), gray);
    EXPECT_LT(soft.alphaAt(0, 30), 30u);
    EXPECT_LT(soft.at(3, 30) & 0xFF, 0x80u) << "what is left is multiplied by its alpha";

    for (const int style : {1, 4, 5, 6}) {
        Picture raised(60, 60, gray);
        effects.Bevel2(raised.pixels(), style);
        EXPECT_GT(raised.at(2, 30) & 0xFF, 0x80u) << style;
        EXPECT_LT(raised.at(57, 30) & 0xFF, 0x80u) << style;
        EXPECT_EQ(raised.at(30, 30), gray) << style;
    }
}

TEST(ImageEffectsTest, RecolorsPictures) {
    SkiaImageEffects effects;
    // Opaque red, half of white, nothing.
    const auto recolored = [](auto effect) {
        Picture picture(3, 1);
        picture.words = {kRed, 0x80808080, 0};
        effect(picture.pixels());
        return picture.words;
    };
    using Words = std::vector<uint32_t>;
    // Red weighs 0.299 in gray: 0.299 * 255 = 76 = 0x4C.
    EXPECT_EQ(recolored([&](auto pixels) { effects.Grayscale(pixels); }),
              (Words{0xFF4C4C4C, 0x80808080, 0}));
    EXPECT_EQ(recolored([&](auto pixels) { effects.BiLevel(pixels, 0.5f); }),
              (Words{0xFF000000, 0x80808080, 0}));
    // The gray 0x4C becomes the share of the second color: 0x4C of red and the remaining 0xB3 of
    // blue.
    EXPECT_EQ(recolored([&](auto pixels) { effects.Duotone(pixels, 0xFF0000FF, 0xFFFF0000); }),
              (Words{0xFFB3004C, 0x80000080, 0}));
    EXPECT_EQ(recolored([&](auto pixels) { effects.Luminance(pixels, 1, 0); }),
              (Words{0xFF8080FF, 0x80808080, 0}));
    EXPECT_EQ(recolored([&](auto pixels) { effects.Luminance(pixels, 0, -1); }),
              (Words{0xFF808080, 0x80404040, 0}));
}

TEST(ImageEffectsTest, SizesOfAnyLengthAreAnswered) {
    SkiaImageEffects effects;
    constexpr int most = std::numeric_limits<int>::max();
    EXPECT_EQ(effects.GetGlowWidth(10, 10, 1e30f), most);
    EXPECT_EQ(effects.GetOuterShadowWidth(10, 10, {0, 1, 1, 90, 0}), most);
    EXPECT_EQ(effects.GetReflectionHeight(10, 10, 1, {0, 1, 1e20f, 0, 0}), most);
    // The target is as large as it is, whatever the effect would need.
    Picture shape(8, 8, kRed);
    Picture target(5, 5);
    // The calls from here on have no expectations; they pass if they return, even with null
    // pixels.
    effects.Glow(target.pixels(), shape.pixels(), kRed, 1e30f);
    effects.OuterShadow(target.pixels(), shape.pixels(), kRed, {1e30f, 0, 0, 90, 90}, {});
    effects.ReflectionEx(target.pixels(), shape.pixels(), {1e30f, 1e-30f, 1, 89, 89}, {}, {});
    effects.InnerShadow(shape.pixels(), kRed, 1e30f, 1e30f, 1e30f);
    effects.SoftEdge(shape.pixels(), 1e30f);
    effects.SoftEdge({nullptr, 8, 8}, 3);
}

}  // namespace
