/*
 * Checks how the segments of preset geometries turn into graphics paths. DrawPath builds a
 * geometry from tokens and lets the segments of its first path draw in turn into one TestPath,
 * which Describe makes into a short string to compare. Their order matters, as relative segments
 * and angle arcs go on from the point reached before. Without a size after PATH, path units equal
 * those of the frame.
 */
#include <cmath>
#include <initializer_list>
#include <sstream>
#include <string>

#include <gtest/gtest.h>

#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/presets/PresetNotation.h"
#include "support/TestPath.h"

using namespace qro_drawing;
using namespace qro_drawing::notation;

namespace {

// The letters of the segments with their end points, rounded.
std::string Describe(const qro_graphics::Path& path) {
    std::ostringstream text;
    for (const qro_graphics::PathSegment* segment : path.GetSegments()) {
        if (segment->type == qro_graphics::PathSegment::START)
            continue;
        text << (text.tellp() > 0 ? " " : "");
        switch (segment->type) {
            case qro_graphics::PathSegment::MOVE:
                text << 'M';
                break;
            case qro_graphics::PathSegment::LINE:
                text << 'L';
                break;
            case qro_graphics::PathSegment::QUAD:
                text << 'Q';
                break;
            case qro_graphics::PathSegment::CUBIC:
                text << 'C';
                break;
            default:
                // Here continue goes on with the loop, so no coordinates follow the Z.
                text << 'Z';
                continue;
        }
        // Control points are left out, so the string tells nothing about the bend of a curve.
        const qro_graphics::Point& end = segment->points.back();
        text << std::lround(end.x) << ',' << std::lround(end.y);
    }
    return text.str();
}

// Draws the first path of a geometry on a shape of 200 by 100.
TestPath DrawPath(std::initializer_list<PresetToken> words) {
    GeometryProperties geometry;
    BuildPreset(&geometry, words);
    const ShapePath shapePath(*geometry.GetShapePath(0));
    const GeometryContext context{.formulas = geometry.GetFormulas(),
                                  .coordinateSpace = shapePath.GetCoordinateSpace(),
                                  .frame = qro_graphics::Rect(0, 0, 200, 100)};
    TestPath path;
    for (int i = 0; i < shapePath.GetSegmentCount(); ++i)
        shapePath.GetSegment(i)->GetResult(&path, &context);
    return path;
}

std::string Draw(std::initializer_list<PresetToken> words) {
    return Describe(DrawPath(words));
}

}  // namespace

TEST(SegmentTest, DrawsLinesAndCurvesInTheFrame) {
    // The space is ten times as large as the frame.
    EXPECT_EQ(Draw({PATH, 2000, 1000, MOVE_TO, 100, 100, LINE_TO, 200, 100, 200, 200, CLOSE, END}),
              "M10,10 L20,10 L20,20 Z");
    // Each pair of R_LINE_TO counts from the point before it: 100,100, then 200,100, then 200,200.
    // R_MOVE_TO uses its first pair to reach 300,300 and ignores 900,900; the curve ends at
    // 400,400, which is 40,40 in the frame.
    EXPECT_EQ(
        Draw({PATH, 2000, 1000, MOVE_TO, 100,        100, R_LINE_TO, 100, 0, 0,   100, R_MOVE_TO,
              100,  100,  900,  900,     R_CURVE_TO, 0,   0,         0,   0, 100, 100}),
        "M10,10 L20,10 L20,20 M30,30 C40,40");
    // Twelve numbers give CURVE_TO two curves. QUADRATIC_BEZIER_TO needs four for its curve, and
    // the pair 9,9 left over draws nothing.
    EXPECT_EQ(Draw({PATH,
                    CURVE_TO,
                    1,
                    1,
                    2,
                    2,
                    3,
                    3,
                    4,
                    4,
                    5,
                    5,
                    6,
                    6,
                    CUBIC_BEZIER_TO,
                    1,
                    1,
                    2,
                    2,
                    7,
                    7,
                    QUADRATIC_BEZIER_TO,
                    1,
                    1,
                    8,
                    8,
                    9,
                    9}),
              "C3,3 C6,6 C7,7 Q8,8");
    // A space of size 0 moves the point to the origin instead of dividing by zero.
    EXPECT_EQ(Draw({PATH, 0, 0, MOVE_TO, 0, 5}), "M0,0");
}

TEST(SegmentTest, DrawsNothingWithTheWrongNumberOfArguments) {
    // A wrong count drops the whole segment, not just the surplus. Twelve numbers are too many for
    // CUBIC_BEZIER_TO, though CURVE_TO takes them as two curves.
    EXPECT_EQ(Draw({PATH,
                    MOVE_TO,
                    1,
                    2,
                    3,
                    4,
                    LINE_TO,
                    1,
                    2,
                    3,
                    LINE_TO,
                    CURVE_TO,
                    1,
                    2,
                    3,
                    4,
                    5,
                    6,
                    7,
                    8,
                    R_MOVE_TO,
                    R_CURVE_TO,
                    1,
                    2,
                    QUADRATIC_BEZIER_TO,
                    1,
                    2,
                    CUBIC_BEZIER_TO,
                    1,
                    2,
                    3,
                    4,
                    5,
                    6,
                    7,
                    8,
                    9,
                    10,
                    11,
                    12,
                    ARC,
                    0,
                    0,
                    9,
                    9,
                    ANGLE_ELLIPSE,
                    1,
                    2,
                    3,
                    ANGLE_ARC_TO,
                    1,
                    2,
                    3,
                    ELLIPTICAL_QUADRANT_X,
                    1}),
              "");
}

// An arc gets one quadratic curve for each eighth of a turn. Halfway along the top right quarter,
// x is 100 + 100 * 0.707 = 171 and y is 50 - 50 * 0.707 = 15.
TEST(SegmentTest, DrawsArcs) {
    // Up and to the left along the quarter at the top right, or the long way round.
    EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 0, ARC_TO, 0, 0, 200, 100, 200, 50, 100, 0}),
              "M0,0 L200,50 L200,50 Q171,15 Q100,0");
    // Clockwise, the same two points are three quarters of a turn apart, hence six curves.
    EXPECT_EQ(Draw({PATH, CLOCKWISE_ARC, 0, 0, 200, 100, 200, 50, 100, 0}),
              "M200,50 L200,50 Q171,85 Q100,100 Q29,85 Q0,50 Q29,15 Q100,0");
    // The quarters alternate: the first leaves 0,0 horizontally, the second leaves 100,50
    // vertically.
    EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 0, ELLIPTICAL_QUADRANT_X, 100, 50, 200, 100}),
              "M0,0 L0,0 Q71,15 Q100,50 L100,50 Q129,85 Q200,100");
    // A quarter counter-clockwise from the right; the second ellipse has no size and ends it all.
    constexpr int QUARTER = 90 * 65536;
    // Each ellipse takes six numbers: centre, radii and two angles in 65536ths of a degree. The
    // third would be drawable but comes after the one with radii of 0.
    EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 0, ANGLE_ELLIPSE, 100, 50, 100, 50, 0, QUARTER, 9,
                    9,    0,       0, 0, QUARTER,       100, 50, 100, 50, 0, QUARTER}),
              "M0,0 L200,50 Q171,15 Q100,0");
    // ANGLE_ELLIPSE draws a line to the start of its arc, ANGLE_ELLIPSE_TO moves there.
    EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 0, ANGLE_ELLIPSE_TO, 100, 50, 100, 50, 0, QUARTER}),
              "M0,0 M200,50 Q171,15 Q100,0");
}

TEST(SegmentTest, DrawsAngleArcsFromTheCurrentPoint) {
    // These angles are 60000ths of a degree and grow clockwise. Starting at cd2, half a turn,
    // makes the current point the left end of the circle, so the centre is 50,50 and a quarter
    // more leads to the top at 50,0.
    EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 50, ANGLE_ARC_TO, 50, 50, cd2, cd4}), "M0,50 C50,0");
    EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 50, ANGLE_ARC_TO, 50, 50, cd2, cd2}), "M0,50 C50,0 C100,50");
    // In a space of its own, and the other way round: through the lower half of the frame.
    const TestPath lowerHalf =
        DrawPath({PATH, 100, 100, MOVE_TO, 0, 50, ANGLE_ARC_TO, 50, 50, cd2, -10800000, CLOSE});
    EXPECT_TRUE(Describe(lowerHalf).ends_with(" C200,50 Z")) << Describe(lowerHalf);
    // Either half would end at 200,50, so the bounds and a point near the bottom have to show that
    // the lower one was drawn.
    EXPECT_NEAR(lowerHalf.GetBounds().y, 50, 0.01);
    EXPECT_TRUE(lowerHalf.IsVisible({100, 98}));
    for (const int wholeTurn : {21600000, -21600000})
        EXPECT_TRUE(
            Draw({PATH, MOVE_TO, 0, 50, ANGLE_ARC_TO, 50, 50, cd2, wholeTurn}).ends_with(" C0,50"));
    // A turn of one 60000th of a degree counts as none.
    for (const int noTurn : {0, 1, -1})
        EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 50, ANGLE_ARC_TO, 50, 50, cd2, noTurn}), "M0,50");
    EXPECT_EQ(Draw({PATH, MOVE_TO, 0, 50, ANGLE_ARC_TO, 0, 0, cd2, cd4}), "M0,50");
}

// Shapes without a size divide by it.
TEST(SegmentTest, DrawsNothingWithResultsThatAreNoNumbers) {
    // The enumerators follow the order of the formulas: none is 0 * 1 / 0, not a number, and
    // endless is 1 * 1 / 0, infinity. In the path they stand for these results, not for 0 and 1,
    // as R_LINE_TO with plain zeros would add L0,50. One such argument drops its whole segment, so
    // LINE_TO doesn't even draw to 1,2.
    enum { none, endless };
    // clang-format off
    EXPECT_EQ(Draw({
        none, MUL_DIV, 0, 1, 0,
        endless, MUL_DIV, 1, 1, 0,
        PATH,
        MOVE_TO, 0, 50, MOVE_TO, none, 1, LINE_TO, 1, 2, 3, endless, R_LINE_TO, none, none,
        CURVE_TO, 1, 1, 2, 2, endless, 3, ELLIPTICAL_QUADRANT_X, 100, none,
        ARC_TO, 0, 0, 200, 100, endless, 50, 100, 0,
        ANGLE_ELLIPSE, 100, 50, 100, 50, 0, none,
        ANGLE_ARC_TO, 9, 9, cd2, none, ANGLE_ARC_TO, endless, 9, cd2, cd4,
    }), "M0,50");
    // clang-format on
}
