/*
 * Checks the outlines that MathGlyphs draws for mathematical signs. The signs of its table have to
 * fill their box with closed contours and put ink where the sign has it, a root has to stretch
 * without growing bolder, and other characters take their shape from a font. The tests create a
 * TestGraphics before they ask for a path.
 */
#include "math/ctrl/glyphs/MathGlyphs.h"

#include <gtest/gtest.h>

#include "math/ctrl/glyphs/MathGlyphTable.h"
#include "support/TestFonts.h"
#include "support/TestGraphics.h"

namespace {

using qro_graphics::Path;
using qro_graphics::PathSegment;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_math_ctrl::MathGlyphs;

constexpr float BOX = 21600;

std::unique_ptr<Path> MakeGlyph(char32_t character) {
    return MathGlyphs::CreatePath(character, BOX, BOX);
}

// Every contour of the sign, with lines in place of curves.
std::vector<std::vector<Point>> GetContours(const Path& path) {
    // CopyFlatten hands over a new path, which has to live as long as its segments are read. The
    // points are copied, so the contours outlast it. A line before the first move would have no
    // contour to join.
    const std::unique_ptr<Path> flat(path.CopyFlatten());
    std::vector<std::vector<Point>> contours;
    for (const PathSegment* segment : flat->GetSegments()) {
        if (segment->type == PathSegment::MOVE)
            contours.emplace_back();
        if (segment->type == PathSegment::MOVE || segment->type == PathSegment::LINE)
            contours.back().push_back(segment->points[0]);
    }
    return contours;
}

// Positive for a contour that runs clockwise on the page.
float GetArea(const std::vector<Point>& contour) {
    // Adds the cross products of neighbouring corners. With y growing downwards, the square 0,0
    // 10,0 10,10 0,10 0,0 gives 0 + 100 + 100 + 0, halved to 100. There is no edge from the last
    // point to the first, so the contour has to repeat its start.
    float area = 0;
    for (size_t i = 1; i < contour.size(); ++i)
        area += contour[i - 1].x * contour[i].y - contour[i].x * contour[i - 1].y;
    return area / 2;
}

TEST(MathGlyphsTest, SignsFillTheirBoxWithClosedContours) {
    const TestGraphics graphics;
    char32_t previous = 0;
    for (const qro_math_ctrl::MathGlyph& glyph : qro_math_ctrl::GetMathGlyphs()) {
        SCOPED_TRACE(testing::Message() << std::hex << "U+" << uint32_t(glyph.character));
        // Strictly rising, so no sign can be in the table twice.
        EXPECT_GT(glyph.character, previous);
        previous = glyph.character;

        const std::unique_ptr<Path> path = MakeGlyph(glyph.character);
        const Rect bounds = path->GetBounds();
        // The longer side fills the box exactly; the shorter one may be less and is centred.
        EXPECT_EQ(std::max(bounds.width, bounds.height), BOX);
        EXPECT_NEAR(bounds.x + bounds.width / 2, BOX / 2, 1);
        EXPECT_NEAR(bounds.y + bounds.height / 2, BOX / 2, 1);

        const auto contours = GetContours(*path);
        // The first contour has to run clockwise, and each one has to return to exactly the point
        // where it began.
        EXPECT_GT(GetArea(contours.front()), 0);
        for (const std::vector<Point>& contour : contours) {
            EXPECT_EQ(contour.front().x, contour.back().x);
            EXPECT_EQ(contour.front().y, contour.back().y);
        }
    }
}

TEST(MathGlyphsTest, InkStandsWhereTheSignHasIt) {
    const TestGraphics graphics;
    // Points in the box of 21600. The double integral, for example, has strokes at 7400 and 14100
    // halfway down and a gap at 10800 between them, where the triple one has ink.
    const struct {
        char32_t character;
        std::vector<Point> ink;
        std::vector<Point> blank;
    } cases[] = {
        {U'\u222C', {{7400, 10800}, {14100, 10800}}, {{10800, 10800}}},
        {U'\u222D',
         {{4400, 10800}, {10800, 10800}, {17100, 10800}},
         {{10800, 300}, {10800, 21300}}},
        {U'\u222E',
         {{10800, 10800}, {6500, 10800}, {15000, 10800}},
         {{8500, 10800}, {13000, 10800}}},
        {U'\u222F', {{7900, 10800}, {3100, 10800}}, {{10800, 10800}, {5000, 10800}}},
        {U'\u2230', {{10800, 11000}}, {{7700, 11000}, {14000, 11000}}},
        {U'\u2232', {{14600, 11000}}, {{7800, 11000}, {12300, 11500}}},
        {U'\u220F', {{10800, 600}, {5000, 10800}, {16300, 10800}}, {{10800, 10800}}},
        {U'\u2210', {{10800, 21000}}, {{10800, 10800}}},
        {U'\u2211', {{10800, 10800}}, {{16000, 10800}}},
        {U'\u22C0', {{11400, 1500}}, {{10800, 10800}}},
        {U'\u22C1', {{10800, 19000}}, {{10800, 10800}}},
        {U'\u22C2', {{4000, 10800}}, {{10800, 10800}}},
        {U'\u22C3', {{4000, 10800}}, {{10800, 10800}}},
        {U'\u27E6', {{7800, 10800}}, {{9500, 10800}}},
        {U'\u20DB', {{2300, 10800}, {10800, 10800}, {19300, 10800}}, {{6500, 10800}}},
    };
    for (const auto& sign : cases) {
        const std::unique_ptr<Path> path = MakeGlyph(sign.character);
        for (const Point& point : sign.ink)
            EXPECT_TRUE(path->IsVisible(point)) << std::hex << uint32_t(sign.character) << " "
                                                << std::dec << point.x << " " << point.y;
        for (const Point& point : sign.blank)
            EXPECT_FALSE(path->IsVisible(point)) << std::hex << uint32_t(sign.character) << " "
                                                 << std::dec << point.x << " " << point.y;
    }
}

TEST(MathGlyphsTest, RootsGrowWithoutThickerStrokes) {
    const TestGraphics graphics;
    const std::unique_ptr<Path> root = MathGlyphs::CreateRadicalPath(BOX, 3 * BOX, 2 * BOX);
    // The bar reaches the right edge, the hook stands at the bottom.
    const Rect bounds = root->GetBounds();
    EXPECT_EQ(bounds.x + bounds.width, 3 * BOX);
    EXPECT_EQ(bounds.y, 0);
    EXPECT_EQ(bounds.height, 2 * BOX);
    // The bar is there at a depth of 700 and gone at 1600, although the root is twice as high as
    // BOX.
    EXPECT_TRUE(root->IsVisible({2.5f * BOX, 700}));
    EXPECT_FALSE(root->IsVisible({2.5f * BOX, 1600}));
    EXPECT_TRUE(root->IsVisible({10200, 2 * BOX - 400}));
}

TEST(MathGlyphsTest, OtherSignsComeFromAFont) {
    test_support::StartTestFonts();
    const TestGraphics graphics;
    EXPECT_FALSE(MathGlyphs::CreatePath(0, 100, 100));
    EXPECT_FALSE(MathGlyphs::CreatePath(U' ', 100, 100));

    // A sign from a font is fitted to the height of 1000, but stays narrower than 200 and is
    // centred at 100.
    const std::unique_ptr<Path> slash = MathGlyphs::CreatePath(U'/', 200, 1000);
    const Rect bounds = slash->GetBounds();
    EXPECT_NEAR(bounds.y, 0, 0.1);
    EXPECT_NEAR(bounds.height, 1000, 0.1);
    EXPECT_NEAR(bounds.x + bounds.width / 2, 100, 0.1);
    EXPECT_LT(bounds.width, 200);

    // A private character has no outline anywhere: a framed cross.
    const std::unique_ptr<Path> missing = MakeGlyph(U'\U0010FFFD');
    // Halfway down, the frame is at 600, the middle of the cross at 10800 and empty space between
    // them at 3000.
    EXPECT_TRUE(missing->IsVisible({600, 10800}));
    EXPECT_TRUE(missing->IsVisible({10800, 10800}));
    EXPECT_FALSE(missing->IsVisible({3000, 10800}));
}

}  // namespace
