/*
 * Checks the shared caches that hand out pattern tiles, line tiles and dash effects. Requests name
 * a style, colours or a width, and comparing the returned pointers shows which requests share an
 * entry. TestGraphics supplies the bitmaps, so the pattern test can read single pixels and the
 * line test can make bitmap creation fail. The dash test also calls CreateDashPathEffect, whose
 * result it owns, to look at the intervals themselves.
 */
#include "common/renderer/DashEffectUtil.h"
#include "common/renderer/LineImageManager.h"
#include "common/renderer/PatternImageManager.h"
#include "fonts/FontManager.h"
#include "support/TestGraphics.h"

#include <gtest/gtest.h>

#include <thread>

using namespace qro_graphics;
using namespace qro_renderer;
using qro_common::PatternImageValue;

namespace {

// The caches outlive every test, so each test uses colours and widths of its own.

unsigned int GetPixel(const Bitmap* tile, unsigned int x, unsigned int y) {
    // The cast is unchecked, so the tile must have been created as a TestBitmap; the pattern test
    // sets up TestGraphics before it asks for one.
    return static_cast<const TestBitmap*>(tile)->GetPixel(x, y);
}

TEST(PatternImageManager, MakesTiles) {
    const TestGraphics graphics;
    PatternImageManager& patterns = PatternImageManager::GetInstance();
    constexpr unsigned int BACK = 0xFF0000FF;
    constexpr unsigned int FORE = 0xFFFF8000;
    const Bitmap* tile = patterns.Get(PatternImageValue::PCT50, BACK, FORE);
    ASSERT_NE(tile, nullptr);
    // Red is the lowest byte in memory.
    EXPECT_EQ(GetPixel(tile, 0, 0), 0xFF0080FFu);
    // FORE 0xFFFF8000 reads as 0xFF0080FF because red and blue trade places, and BACK 0xFF0000FF
    // becomes 0xFFFF0000 in the same way. The neighbours to the right and below hold the other
    // colour.
    EXPECT_EQ(GetPixel(tile, 1, 0), 0xFFFF0000u);
    EXPECT_EQ(GetPixel(tile, 0, 1), 0xFFFF0000u);
    EXPECT_EQ(patterns.Get(PatternImageValue::PCT50, BACK, FORE), tile);
    EXPECT_NE(patterns.Get(PatternImageValue::PCT50, FORE, BACK), tile);

    for (const int plain : {0, 50, 255}) {
        const auto style = static_cast<PatternImageValue::STYLE>(plain);
        EXPECT_EQ(GetPixel(patterns.Get(style, BACK, FORE), 7, 7), 0xFF0080FFu);
    }
}

TEST(PatternImageManager, RecognisesPatterns) {
    const PatternImageManager& patterns = PatternImageManager::GetInstance();
    unsigned int pixels[64];
    for (int i = 0; i < 64; ++i)
        pixels[i] = (i + i / 8) % 2 ? 0xFF000000 : 0xFFFFFFFF;
    const std::unique_ptr<unsigned char[]> rows(patterns.CreatePattern(pixels, 64));
    ASSERT_NE(rows, nullptr);
    // The first row alternates between white and black, so every other bit of its byte is set:
    // 0x55 is 01010101.
    EXPECT_EQ(rows[0], 0x55);
    EXPECT_EQ(rows[63], 0);
    EXPECT_EQ(patterns.GetStyle(rows.get(), 8), PatternImageValue::PCT50);
    rows[0] = 0x12;
    EXPECT_EQ(patterns.GetStyle(rows.get(), 8), PatternImageValue::NONE);
    // An 8 by 8 pattern needs 64 pixels; 63 give null rather than a partly filled result.
    EXPECT_EQ(patterns.CreatePattern(pixels, 63), nullptr);
}

TEST(LineImageManager, MakesTilesOfBoundedSize) {
    TestGraphics graphics;
    qro_common::FontManager fonts(nullptr);
    LineImageManager& lines = LineImageManager::GetInstance();
    const struct {
        int type;
        float width;
        unsigned int tileWidth;
        unsigned int tileHeight;
    } cases[] = {
        {38, 2, 20, 4}, {38, 5, 20, 15}, {36, 0.5f, 20, 3}, {3, 5, 35, 6}, {31, 2, 35, 12}};
    for (const auto& c : cases) {
        const Bitmap* tile =
            lines.Get(fonts, static_cast<StrokeType::TYPE>(c.type), 0xFF000000, 0x11, c.width);
        ASSERT_NE(tile, nullptr) << c.type;
        EXPECT_EQ(tile->GetWidth(), c.tileWidth) << c.type;
        EXPECT_EQ(tile->GetHeight(), c.tileHeight) << c.type;
    }
    // Widths that are negative, not a number or too large for a tile yield null; 3e38 is close to
    // the largest float.
    for (const float width : {1e9f, 3e38f, -5.0f, NAN})
        EXPECT_EQ(lines.Get(fonts, StrokeType::SOLID, 0, 0, width), nullptr) << width;

    // A failure is not remembered.
    graphics.bitmaps.fails = true;
    EXPECT_EQ(lines.Get(fonts, StrokeType::WAVE, 0, 0, 77), nullptr);
    graphics.bitmaps.fails = false;
    EXPECT_NE(lines.Get(fonts, StrokeType::WAVE, 0, 0, 77), nullptr);
}

TEST(DashEffectUtil, ScalesDashesWithTheLine) {
    const struct {
        int type;
        StrokeType::CAP cap;
        float width;
        std::vector<float> intervals;
    } cases[] = {
        {4, StrokeType::BUTT_CAP, 2.2f, {2.2f, 2.2f}},
        {5, StrokeType::ROUND_CAP, 2, {7, 6}},
        {20, StrokeType::BUTT_CAP, 2, {6, 3}},
        {29, StrokeType::BUTT_CAP, 3, {24, 6, 6, 6, 6, 6}},
    };
    for (const auto& c : cases) {
        const std::unique_ptr<DashPathEffect> effect(DashEffectUtil::CreateDashPathEffect(
            static_cast<StrokeType::TYPE>(c.type), c.cap, StrokeType::MITER_JOIN, c.width));
        ASSERT_NE(effect, nullptr);
        EXPECT_EQ(effect->GetIntervals(), c.intervals) << c.type;
        EXPECT_EQ(effect->GetPhase(), c.type == 29 ? 10 : 0);
    }

    const auto get = [](StrokeType::TYPE type, float width) {
        return DashEffectUtil::GetInstance().GetPathEffect(type, StrokeType::BUTT_CAP,
                                                           StrokeType::MITER_JOIN, width);
    };
    // Widths 1.6, 2.2 and 2.5 share one effect and 2.6 does not, which fits a key rounded to whole
    // numbers with 2.5 going down to 2.
    EXPECT_EQ(get(StrokeType::DOT, 2.2f), get(StrokeType::DOT, 1.6f));
    EXPECT_EQ(get(StrokeType::DOT, 2.2f), get(StrokeType::DOT, 2.5f));
    EXPECT_NE(get(StrokeType::DOT, 2.2f), get(StrokeType::DOT, 2.6f));
    // 0.1 shares the effect of width 1 instead of falling to 0.
    EXPECT_EQ(get(StrokeType::DOT, 0.1f), get(StrokeType::DOT, 1));
    EXPECT_EQ(get(StrokeType::DOT, 0)->GetIntervals(), (std::vector<float>{15, 15}));
    EXPECT_EQ(get(StrokeType::SOLID, 1), nullptr);
}

}  // namespace
