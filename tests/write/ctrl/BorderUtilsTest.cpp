/*
 * Checks the arithmetic behind borders without drawing: how thick a line is in twips and pixels,
 * how parallel lines share that thickness, where the four sides of a box go, and which of two
 * neighbouring lines wins. Most tests walk through a table of cases with exact results. Borders
 * refer to lines by an index into the document's format manager, so the fixture's document has to
 * accompany them into the functions that compute bounds. The screen resolution is state shared by
 * the whole process; the fixture sets it for each test and puts the old value back.
 */
#include "write/ctrl/layout/BorderUtils.h"

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

using namespace qro_write_ctrl;
using qro_common::ColorValue;
using qro_graphics::Rect;
using qro_text::Border;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

// Width and space are in twips. The style comes as an int because the tables of cases hold it that
// way.
BorderLine MakeLine(int style, float width, ColorValue::Rgb color = {}, short space = 0,
                    bool shadow = false) {
    return BorderLine(static_cast<BORDER_STYLE::Enum>(style), width, space, false, color, false,
                      shadow, false);
}

class BorderUtilsTest : public testing::Test {
protected:
    // At 160 dots per inch a pixel is 1440 / 160 = 9 twips, so many widths in the cases don't
    // divide evenly and show how fractions are treated.
    BorderUtilsTest() { environment_.SetScreenResolution(160); }
    // Runs after a failed expectation too, and also undoes a resolution that a test has set
    // itself.
    ~BorderUtilsTest() override { environment_.SetScreenResolution(oldResolution_); }

    // Registers the line in document_ and puts its index on the four outer sides. The border is
    // only meaningful together with this document.
    Border MakeBorder(const BorderLine& line) {
        const int index = document_.GetFormatManager().GetBorderLines().Register(line);
        Border border;
        for (const auto side :
             {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT})
            border.SetBorderIndex(side, index);
        return border;
    }

    qro_base::Environment& environment_ = *qro_base::Environment::GetInstance();
    // Initialised after environment_, which it reads, and before the constructor's body changes
    // the resolution. The order of the declarations matters here.
    const uint16_t oldResolution_ = environment_.GetScreenResolution();
    qro_write::Document document_;
};

}  // namespace

TEST_F(BorderUtilsTest, MeasuresLines) {
    struct Case {
        int style;
        int width;
        float zoom;
        int twips;
        int pixels;
        int grown;
    };
    // The total thickness includes the gaps: DOUBLE of 10 is 3 * 10 = 30 twips, TRIPLE of 18 is 5
    // * 18 = 90. DOUBLE_WAVE shows that whole pixels are formed before zooming: 110 / 9 gives 12,
    // and 12 * 1.4 = 16.8 is cut to 16, while 12.2 * 1.4 would give 17. The last case must end at
    // the largest int instead of overflowing.
    const Case cases[] = {
        {BORDER_STYLE::NONE, 40, 1, 0, 0, 0},
        {BORDER_STYLE::NIL, 40, 1, 0, 0, 0},
        {BORDER_STYLE::SINGLE, 2, 1, 2, 1, 1},
        {BORDER_STYLE::DOUBLE, 10, 1, 30, 3, 0},
        {BORDER_STYLE::DOUBLE, 2, 1, 6, 3, 3},
        {BORDER_STYLE::TRIPLE, 18, 2, 90, 20, 0},
        {BORDER_STYLE::THIN_THICK_SMALL_GAP, 40, 1, 70, 7, 0},
        {BORDER_STYLE::WAVE, 10, 1, 70, 7, 0},
        {BORDER_STYLE::WAVE, 4, 1, 60, 6, 0},
        {BORDER_STYLE::DOUBLE_WAVE, 4, 1, 110, 12, 0},
        {BORDER_STYLE::DOUBLE_WAVE, 4, 1.5f, 110, 18, 0},
        {BORDER_STYLE::DOUBLE_WAVE, 4, 1.4f, 110, 16, 0},
        {BORDER_STYLE::THREE_D_EMBOSS, 23, 1, 53, 6, 0},
        {BORDER_STYLE::THREE_D_EMBOSS, 24, 1, 84, 9, 0},
        {BORDER_STYLE::SINGLE, 2000000000, 1000, 2000000000, 2147483647, 0},
    };
    for (const Case& test : cases) {
        const auto style = static_cast<BORDER_STYLE::Enum>(test.style);
        // Receives the pixels added to a line that would be too thin to see. A SINGLE of 2 twips
        // is less than a pixel and grows by 1; a DOUBLE of 6 twips grows to 3, one for each line
        // and one for the gap.
        int grown = 0;
        EXPECT_EQ(BorderUtils::CalcTwipBorderSize(style, static_cast<float>(test.width)),
                  test.twips)
            << style;
        EXPECT_EQ(BorderUtils::CalcZoomedPixelBorderSize(test.width, style, test.zoom, grown),
                  test.pixels)
            << style;
        EXPECT_EQ(grown, test.grown) << style;
    }
}

TEST_F(BorderUtilsTest, SharesThicknessAmongParallelLines) {
    struct Case {
        BORDER_STYLE::Enum style;
        int width;
        std::vector<int> ratio;
        int pixels;
        std::vector<int> widths;
    };
    // The widths always add up to the pixels given. With 8:3:3 and 7 pixels, each 3 is due 1.5 and
    // gets 1, and the 8 takes the remaining 5. With 15:59:15 and 9 pixels the outer parts get 1
    // and the middle 7. If there are too few pixels, as with 2 for 1:1:1, one part gets nothing. A
    // single line has no ratio and so no widths.
    const Case cases[] = {
        {BORDER_STYLE::SINGLE, 40, {}, 5, {}},
        {BORDER_STYLE::DOUBLE, 40, {1, 1, 1}, 2, {0, 1, 1}},
        {BORDER_STYLE::THIN_THICK_SMALL_GAP, 40, {8, 3, 3}, 7, {5, 1, 1}},
        {BORDER_STYLE::THIN_THICK_SMALL_GAP, 0, {0, 1, 1}, 3, {1, 1, 1}},
        {BORDER_STYLE::THICK_THIN_LARGE_GAP, 20, {3, 4, 6}, 13, {3, 4, 6}},
        {BORDER_STYLE::THREE_D_EMBOSS, 59, {15, 59, 15}, 9, {1, 7, 1}},
        {BORDER_STYLE::THREE_D_EMBOSS, 60, {1, 2, 1}, 9, {2, 5, 2}},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(BorderUtils::GetMultiLineRatio(test.style, test.width), test.ratio);
        EXPECT_EQ(BorderUtils::GetMultiLineWidth(test.ratio, test.pixels), test.widths);
    }
}

TEST_F(BorderUtilsTest, PlacesLinesAroundABox) {
    using Placement = BorderUtils::Placement;
    struct Case {
        const char* what;
        BorderLine line;
        Placement placement;
        bool noShadow;
        bool noSpacing;
        bool shiftInward;
        BorderUtils::SideRects rects;  // by side: top, left, bottom, right
    };
    const BorderLine single = MakeLine(BORDER_STYLE::SINGLE, 30, {}, 45, true);  // 2 and 3 pixels
    const Rect box(100, 100, 200, 50);
    // Outside, the top line begins at 100 - 2 = 98, and with the distance at 100 - 3 - 2 = 95.
    // Inside with the distance it begins at 103. Room for a shadow moves it inward by another 2,
    // the thickness of the line. A line thinner than a pixel takes its added pixel from the box,
    // so it begins at 100 and not at 99.
    const Case cases[] = {
        {"outside",
         single,
         BorderUtils::OUTSIDE,
         true,
         true,
         false,
         {Rect(98, 98, 204, 2), {98, 98, 2, 54}, {98, 150, 204, 2}, {300, 98, 2, 54}}},
        {"outside with distance",
         single,
         BorderUtils::OUTSIDE,
         true,
         false,
         false,
         {Rect(95, 95, 210, 2), {95, 95, 2, 60}, {95, 153, 210, 2}, {303, 95, 2, 60}}},
        {"outside, shifted",
         single,
         BorderUtils::OUTSIDE,
         true,
         true,
         true,
         {Rect(100, 100, 200, 2), {100, 100, 2, 50}, {100, 148, 200, 2}, {298, 100, 2, 50}}},
        {"inside with distance",
         single,
         BorderUtils::INSIDE,
         true,
         false,
         false,
         {Rect(103, 103, 194, 2), {103, 103, 2, 44}, {103, 145, 194, 2}, {295, 103, 2, 44}}},
        {"inside with room for a shadow",
         single,
         BorderUtils::INSIDE,
         false,
         true,
         false,
         {Rect(102, 102, 196, 2), {102, 102, 2, 46}, {102, 146, 196, 2}, {296, 102, 2, 46}}},
        {"a thin line grows toward the box",
         MakeLine(BORDER_STYLE::SINGLE, 2),
         BorderUtils::OUTSIDE,
         true,
         true,
         false,
         {Rect(100, 100, 200, 1), {100, 100, 1, 50}, {100, 149, 200, 1}, {299, 100, 1, 50}}},
        {"none", MakeLine(BORDER_STYLE::NIL, 30), BorderUtils::OUTSIDE, true, true, false, {}},
    };
    // Overrides the fixture's resolution: with 15 twips to the pixel, 30 and 45 twips are exactly
    // 2 and 3 pixels.
    environment_.SetScreenResolution(96);
    for (const Case& test : cases) {
        EXPECT_EQ(
            BorderUtils::GetPixelBorderBounds(document_, MakeBorder(test.line), test.placement, box,
                                              test.noShadow, test.noSpacing, test.shiftInward, 1),
            test.rects)
            << test.what;
    }

    Border top;
    top.SetBorderIndex(BORDER_TYPE::TOP,
                       document_.GetFormatManager().GetBorderLines().Register(single));
    // Only the top has a line, so the other rectangles stay empty and the width isn't extended at
    // the corners. The top is at 0.6 - 45 - 30 = -74.4, which becomes -74.
    EXPECT_EQ(BorderUtils::GetTwipBorderBounds(document_, top, BorderUtils::OUTSIDE,
                                               {0.4f, 0.6f, 100, 50}, true, false),
              (BorderUtils::SideRects{Rect(0, -74, 100, 30)}));
    const Border around = MakeBorder(single);
    // A single line around text must give the same rectangles as a border with that line on four
    // sides. The border passed last is also changed by the call: it goes in with only a top and
    // comes back with all sides, as the next expectation shows.
    EXPECT_EQ(BorderUtils::GetPixelTextBorderBounds(document_, single, box, 1, top),
              BorderUtils::GetPixelBorderBounds(document_, around, BorderUtils::OUTSIDE, box, false,
                                                false, false, 1));
    EXPECT_EQ(top, around);
}

// A line across the canvas's edge must not lose a pixel.
TEST_F(BorderUtilsTest, KeepsThicknessAtEveryPosition) {
    const Border border = MakeBorder(MakeLine(BORDER_STYLE::SINGLE, 18));
    // The positions run through zero, where cutting off fractions changes direction: -0.5 becomes
    // 0, but rounding down gives -1. If the two edges of a line were treated differently there,
    // its 18 / 9 = 2 pixels could shrink to 1.
    for (float position = -12; position < 2; position += 0.3f) {
        const auto rects =
            BorderUtils::GetPixelBorderBounds(document_, border, BorderUtils::OUTSIDE,
                                              {position, position, 10, 10}, true, true, false, 1);
        EXPECT_EQ(rects[BORDER_TYPE::TOP].height, 2) << position;
        EXPECT_EQ(rects[BORDER_TYPE::LEFT].width, 2) << position;
        EXPECT_EQ(rects[BORDER_TYPE::BOTTOM].height, 2) << position;
        EXPECT_EQ(rects[BORDER_TYPE::RIGHT].width, 2) << position;
    }
}

TEST_F(BorderUtilsTest, ComparesLinesOfNeighbours) {
    constexpr ColorValue::Rgb RED(0xFF, 0, 0);
    constexpr ColorValue::Rgb GRAY(0x80, 0x80, 0x80);
    const BorderLine none = MakeLine(BORDER_STYLE::NONE, 40);
    const BorderLine single = MakeLine(BORDER_STYLE::SINGLE, 20);
    const BorderLine dotted = MakeLine(BORDER_STYLE::DOTTED, 20);
    const BorderLine thickRed = MakeLine(BORDER_STYLE::SINGLE, 80, RED);
    const BorderLine gray = MakeLine(BORDER_STYLE::SINGLE, 20, GRAY);
    const BorderLine inset = MakeLine(BORDER_STYLE::INSET, 80);
    struct Case {
        const BorderLine* line;
        const BorderLine* other;
        bool wins;
        bool loses;
    };
    // Null stands for a side without a line, and even a line of style NONE beats it. Among the
    // other cases, thicker beats thinner, black beats grey and DOTTED beats SINGLE at equal width,
    // but SINGLE beats an INSET four times as wide. Two equal INSET lines each win against the
    // other, so the comparison is no strict order and doesn't suit a sort.
    const Case cases[] = {
        {nullptr, nullptr, false, false}, {&none, nullptr, true, false},
        {&single, &none, true, false},    {&thickRed, &single, true, false},
        {&single, &gray, true, false},    {&dotted, &single, true, false},
        {&single, &single, false, false}, {&single, &inset, true, false},
        {&inset, &inset, true, true},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(BorderUtils::CompareBorderLine(test.line, test.other, nullptr), test.wins)
            << &test - cases;
        // The same pair in reverse. Checking both directions tells a tie, where neither wins, from
        // a real decision.
        EXPECT_EQ(BorderUtils::CompareBorderLine(test.other, test.line, nullptr), test.loses)
            << &test - cases;
    }
}
