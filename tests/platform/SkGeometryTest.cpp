/*
 * Checks the geometry beneath the drawing without any canvas: matrices, paths, pixel regions,
 * clips and path effects. Expected values are mostly small enough to work out by hand. Where
 * shapes are random or curved, two independent ways to the same pixels are compared: their regions
 * are combined with xor, and the area that remains is the number of pixels in dispute. The random
 * generators have fixed seeds, so a failing round can be repeated.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkDashPathEffect.h"
#include "platform/standin/skia/SkPath1DPathEffect.h"
#include "platform/standin/skia/SkPathMeasure.h"
#include "platform/standin/skia/SkRegion.h"

namespace {

SkPath circle(float x, float y, float radius) {
    SkPath path;
    path.addCircle(x, y, radius);
    return path;
}

TEST(SkMatrixTest, AppliesTheLastMapFirstAndInverts) {
    SkMatrix matrix = SkMatrix::Translate(10, 20);
    matrix.preConcat(SkMatrix::Scale(2, 3));
    // The scale added by preConcat() works first: 1 * 2 + 10 is 12 and 1 * 3 + 20 is 23.
    // postConcat() works last and multiplies both by 10.
    EXPECT_EQ(matrix.mapPoint({1, 1}), (SkPoint{12, 23}));
    matrix.postConcat(SkMatrix::Scale(10, 10));
    EXPECT_EQ(matrix.mapPoint({1, 1}), (SkPoint{120, 230}));

    SkMatrix inverse;
    ASSERT_TRUE(matrix.invert(&inverse));
    EXPECT_NEAR(inverse.mapPoint({120, 230}).x, 1, 1e-5);
    EXPECT_NEAR(inverse.mapPoint({120, 230}).y, 1, 1e-5);
    EXPECT_FALSE(SkMatrix::Scale(0, 3).invert(&inverse));

    matrix.setRotate(90);
    EXPECT_TRUE(matrix.mapsRectsToRects());
    // Compared exactly, so a quarter turn must not carry the rounding errors of sine and cosine.
    EXPECT_EQ(matrix.mapPoint({1, 0}), (SkPoint{0, 1}));
}

TEST(SkPathTest, ArcsRunClockwiseAndJoin) {
    SkPath path;
    // Angle 0 is the rightmost point, (20, 10). As y grows downwards, 90 degrees clockwise end at
    // the bottom, (10, 20).
    path.arcTo({0, 0, 20, 20}, 0, 90, false);
    SkPoint last;
    path.getLastPt(&last);
    EXPECT_NEAR(last.x, 10, 1e-4);
    EXPECT_NEAR(last.y, 20, 1e-4);
    // Starts at the leftmost point of the second circle, (100, 10), so the joining line goes 90 to
    // the right and 10 up.
    path.arcTo({100, 0, 120, 20}, 180, 360, false);
    EXPECT_EQ(path.verbs()[2], SkPath::kLine_Verb) << "the second arc is joined to the first";
    // A quarter of a circle of radius 10 is 5 pi long, and the whole one 20 pi.
    EXPECT_NEAR(SkFlattenPath(path, 0.01f)[0].length(), 5 * M_PI + std::hypot(90, 10) + 20 * M_PI,
                0.1);
}

TEST(SkPathTest, ContinuesFromTheStartOfAClosedContour) {
    SkPath path;
    path.addRect(5, 5, 10, 10);
    path.lineTo(20, 20);
    const std::vector<SkContour> contours = SkFlattenPath(path, 1);
    ASSERT_EQ(contours.size(), 2u);
    // Closing brings the current point back to the corner where the rectangle began, so the new
    // contour starts there without a moveTo().
    EXPECT_EQ(contours[1].points().front(), (SkPoint{5, 5}));
}

TEST(SkPathTest, CurvesStaySmoothHoweverFarTheyReach) {
    SkPath curve;
    curve.moveTo(0, 0);
    // The square of 1e21 doesn't fit in a float, so an estimate of the number of pieces made with
    // squares in that type would overflow.
    curve.cubicTo(0, 1e21f, 1e21f, 1e21f, 1e21f, 0);
    EXPECT_GT(SkFlattenPath(curve, 0.1f).front().points().size(), 500u);
}

TEST(SkRegionTest, PathsCoverPixelsByTheirCentre) {
    const SkRegion clip({0, 0, 100, 100});
    SkRegion region;
    SkPath path;
    path.addRect(10.5f, 10.51f, 20.5f, 20.51f);
    ASSERT_TRUE(region.setPath(path, clip));
    // Column 10 has its centre at 10.5, exactly on the left edge, and counts; column 20 lies on
    // the right edge and doesn't. Row 10 is just above the top at 10.51, while row 20 is still
    // inside.
    EXPECT_EQ(region.getBounds(), (SkIRect{10, 11, 20, 21}));

    path.setFillType(SkPath::kInverseWinding_FillType);
    // An inverse fill has no end of its own; the clip supplies one.
    ASSERT_TRUE(region.setPath(path, clip));
    EXPECT_FALSE(region.contains(15, 15));
    EXPECT_TRUE(region.contains(5, 5));

    SkPath twice = circle(50, 50, 40);
    twice.addPath(circle(50, 50, 20));
    region.setPath(twice, clip);
    // Both circles run the same way, so the middle is enclosed twice: filled by the winding rule,
    // a hole by the even-odd rule.
    EXPECT_TRUE(region.contains(50, 50));
    twice.setFillType(SkPath::kEvenOdd_FillType);
    region.setPath(twice, clip);
    EXPECT_FALSE(region.contains(50, 50));
    EXPECT_TRUE(region.contains(50, 20));
}

TEST(SkRegionTest, CombinesAndAnswers) {
    SkRegion region({0, 0, 10, 10});
    // op() returns whether anything is left. The xor removes the shared square from 5 to 10.
    EXPECT_TRUE(region.op(SkIRect{5, 5, 15, 15}, SkRegion::kXOR_Op));
    EXPECT_FALSE(region.contains(7, 7));
    EXPECT_TRUE(region.contains(12, 12));
    // contains() asks for the whole rectangle, and its corner is now missing; intersects() is
    // content with a part.
    EXPECT_FALSE(region.contains(SkIRect{0, 0, 10, 10}));
    EXPECT_TRUE(region.intersects(SkIRect{0, 0, 10, 10}));
    region.translate(100, 0);
    EXPECT_EQ(region.getBounds(), (SkIRect{100, 0, 115, 15}));
    // The region is source and target at once, so it must not be changed while it is still being
    // read. An empty result also resets the bounds.
    EXPECT_FALSE(region.op(region, SkRegion::kDifference_Op));
    EXPECT_EQ(region.getBounds(), SkIRect());
    EXPECT_TRUE(region == SkRegion());
}

// The outline of any region, filled again, is the region.
TEST(SkRegionTest, BoundaryPathEnclosesTheSamePixels) {
    std::mt19937 random(7);
    const auto below = [&](int limit) {
        return static_cast<int>(random() % static_cast<unsigned>(limit));
    };
    const SkRegion all({0, 0, 40, 40});
    for (int round = 0; round < 200; ++round) {
        SkRegion region;
        for (int i = 0; i < 12; ++i) {
            const int x = below(30);
            const int y = below(30);
            // Corners reach 29 and sides 8, so everything stays within the 40 by 40 of the region
            // used for filling. Overlaps under xor make holes and corners that touch.
            region.op(SkIRect{x, y, x + 1 + below(8), y + 1 + below(8)}, SkRegion::kXOR_Op);
        }
        SkPath outline;
        // An empty region has no outline and must say so; the path then stays empty and fills to
        // an empty region again.
        ASSERT_EQ(region.getBoundaryPath(&outline), !region.isEmpty());
        SkRegion again;
        again.setPath(outline, all);
        ASSERT_TRUE(again == region) << "round " << round;
    }
}

TEST(SkClipTest, CombinesShapesLikePixels) {
    const SkRect limit{0, 0, 60, 60};
    const SkRegion all(limit.roundOut());
    const SkPath shapes[] = {circle(20, 20, 15.3f), circle(35, 25, 12.7f), circle(25, 45, 11.1f)};
    for (int op = SkRegion::kDifference_Op; op <= SkRegion::kReplace_Op; ++op) {
        SkClip clip(SkRect{5, 5, 50, 50});
        SkRegion expected({5, 5, 50, 50});
        for (const SkPath& shape : shapes) {
            // The same operation goes to the clip as a shape and to the region as pixels, and both
            // carry their state from one shape to the next.
            clip.op(shape, static_cast<SkRegion::Op>(op), limit);
            SkRegion pixels;
            pixels.setPath(shape, all);
            expected.op(pixels, static_cast<SkRegion::Op>(op));
        }
        SkRegion result;
        clip.forEachPixelRect([&](const SkIRect& rect) { result.op(rect, SkRegion::kUnion_Op); });
        // Curves are cut in slightly different places, so a pixel at the very edge may differ.
        SkRegion difference = result;
        difference.op(expected, SkRegion::kXOR_Op);
        int count = 0;
        for (const SkIRect& rect : difference.getRects()) {
            count += rect.width() * rect.height();
        }
        EXPECT_LE(count, 4) << "operation " << op;
    }
}

// The more often an outline crosses itself, the longer it takes to join it as polygons.
TEST(SkClipTest, CutsScribblesWithoutChangingWhatTheyFill) {
    const SkRect area{10, 20, 70, 60};
    const SkRegion pixels(area.roundOut());
    std::mt19937 random(1);
    for (const int count : {3, 7, 50, 2000}) {
        for (const SkPath::FillType type : {SkPath::kWinding_FillType, SkPath::kEvenOdd_FillType}) {
            SCOPED_TRACE(testing::Message() << count << " points, fill type " << type);
            SkPath scribble;
            scribble.setFillType(type);
            for (int i = 0; i < count; ++i) {
                // The points spread from -450 to 549, far beyond the area of 60 by 40, so most
                // lines are there to be cut away.
                const auto x = static_cast<float>(random() % 1000) - 450;
                const auto y = static_cast<float>(random() % 1000) - 450;
                i == 0 ? scribble.moveTo(x, y) : scribble.lineTo(x, y);
            }
            SkRegion expected;
            expected.setPath(scribble, pixels);
            const auto countWrong = [&](const SkRegion& region) {
                SkRegion difference = region;
                difference.op(expected, SkRegion::kXOR_Op);
                int wrong = 0;
                for (const SkIRect& rect : difference.getRects()) {
                    wrong += rect.width() * rect.height();
                }
                return wrong;
            };
            SkRegion cut;
            // Cutting may change the outline in any way outside the area, but inside it the same
            // pixels must stay filled under both fill types.
            cut.setPath(SkCutPath(scribble, area), pixels);
            const int allowed = count > 100 ? 24 : 2;  // where an edge meets the middle of a pixel
            EXPECT_LE(countWrong(cut), allowed);

            SkClip clip(SkRect{0, 0, 100, 100});
            // The square's farthest corner is about 85 from (40, 40), so this circle covers all of
            // it and the clip loses nothing.
            clip.op(circle(40, 40, 200), SkRegion::kIntersect_Op, {0, 0, 100, 100});
            clip.op(scribble, SkRegion::kDifference_Op, {0, 0, 100, 100});
            SkRegion left;
            clip.forEachPixelRect([&](const SkIRect& rect) { left.op(rect, SkRegion::kUnion_Op); });
            // The scribble was taken out of the clip, so what the clip lacks within the area is
            // the scribble itself.
            SkRegion outside = pixels;
            outside.op(left, SkRegion::kDifference_Op);
            EXPECT_LE(countWrong(outside), allowed);
        }
    }
}

TEST(SkClipTest, StaysARectangleWhereItCan) {
    const SkRect limit{0, 0, 100, 100};
    SkClip clip(limit);
    SkPath path;
    path.addRect({10, 10, 200, 50});
    clip.op(path, SkRegion::kIntersect_Op, limit);
    EXPECT_TRUE(clip.isRect());
    // The path reaches to 200, but the clip it is intersected with ends at 100.
    EXPECT_EQ(clip.bounds(), (SkRect{10, 10, 100, 50}));
    // This takes the lower half over the full width, so what remains is still one rectangle. A
    // narrower piece would leave a notch.
    clip.op({10, 30, 100, 50}, SkRegion::kDifference_Op, limit);
    EXPECT_TRUE(clip.isRect());
    EXPECT_EQ(clip.bounds(), (SkRect{10, 10, 100, 30}));
    clip.op({0, 0, 5, 5}, SkRegion::kIntersect_Op, limit);
    EXPECT_TRUE(clip.isEmpty());
}

// Gives the start and end of each dash along a horizontal line, or an empty list when the effect
// reports anything but a stroke.
std::vector<std::pair<float, float>> dashesOf(const SkDashPathEffect& effect, float length) {
    SkPath line;
    line.moveTo(0, 0);
    line.lineTo(length, 0);
    SkPath dashed;
    std::vector<std::pair<float, float>> dashes;
    if (effect.filterPath(line, 1, &dashed) == SkPathEffect::Result::stroke) {
        for (const SkContour& dash : SkFlattenPath(dashed, 1)) {
            dashes.push_back({dash.points().front().x, dash.points().back().x});
        }
    }
    return dashes;
}

TEST(SkPathEffectTest, DashesFollowPhaseAndFit) {
    using Dashes = std::vector<std::pair<float, float>>;
    const float intervals[] = {6, 4};
    EXPECT_EQ(dashesOf({intervals, 2, 0}, 25), (Dashes{{0, 6}, {10, 16}, {20, 25}}));
    // A phase of 3 starts in the middle of the first dash: 3 of its 6 are left, then a gap of 4
    // leads to the next dash at 7.
    EXPECT_EQ(dashesOf({intervals, 2, 3}, 15), (Dashes{{0, 3}, {7, 13}}));
    // With the last argument the pattern is stretched to fit whole repeats: 15 takes two of 7.5
    // instead of 10, so the dash of 6 shrinks to 4.5.
    EXPECT_EQ(dashesOf({intervals, 2, 0, true}, 15), (Dashes{{0, 4.5f}, {7.5f, 12}}));
    const float nothing[] = {0, 0};
    EXPECT_EQ(dashesOf({nothing, 2, 0}, 25), Dashes()) << "the caller draws a solid line";
}

// Each dash takes memory, and a few short commands draw very many lines.
TEST(SkPathEffectTest, DashesOfAllLinesHaveOneLimit) {
    const float intervals[] = {1, 1};
    const SkDashPathEffect dashes(intervals, 2, 0);
    SkPath lines;
    SkPath result;
    const auto addLines = [&](int count) {
        for (; count > 0; --count) {
            lines.moveTo(0, 0);
            lines.lineTo(10000, 0);
        }
    };
    // Ten lines of 10,000 with a period of 2 make 50,000 dashes, which is accepted.
    addLines(10);
    EXPECT_EQ(dashes.filterPath(lines, 1, &result), SkPathEffect::Result::stroke);
    // The path keeps the first ten, so 1010 lines would make about five million dashes. No single
    // line is longer than before, so the limit must count them together.
    addLines(1000);
    EXPECT_EQ(dashes.filterPath(lines, 1, &result), SkPathEffect::Result::unchanged);
}

TEST(SkPathEffectTest, StampsBecomeBandsAlongThePath) {
    SkPath stamp;
    stamp.addRect(0, 1, 6, 3);
    // The stamp is 6 long and advances by 6, so the copies touch and form one band.
    const SkPath1DPathEffect effect(stamp, 6, 0, SkPath1DPathEffect::kMorph_Style);
    SkPath corner;
    corner.moveTo(0, 0);
    corner.lineTo(50, 0);
    corner.lineTo(50, 50);
    SkPath bands;
    // The effect hands back finished outlines, so they are to be filled and not stroked with the
    // width of 1.
    ASSERT_EQ(effect.filterPath(corner, 1, &bands), SkPathEffect::Result::fill);
    SkRegion region;
    region.setPath(bands, SkRegion({-10, -10, 60, 60}));
    // The stamp's y from 1 to 3 becomes the distance to the right of the path. Going down at x =
    // 50, that side is the left of the picture, so the band lies at 47 to 49, and the two bands
    // meet in a full corner.
    SkRegion expected({0, 1, 49, 3});
    expected.op(SkIRect{47, 1, 49, 50}, SkRegion::kUnion_Op);
    EXPECT_TRUE(region == expected);
}

}  // namespace
