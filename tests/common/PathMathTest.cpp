/*
 * Tests the geometry under the paths: arc construction, polynomial roots, crossings, distances and
 * ready-made shapes. Expected values are mostly worked out by hand, while distances to curves are
 * also compared with densely sampled random ones. Small helpers compare point and root lists with
 * a tolerance.
 */
#include "common/graphics/PathUtil.h"

#include "common/graphics/PathGeometryUtil.h"
#include "common/graphics/PathSegment.h"
#include "support/TestGraphics.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

using namespace qro_graphics;

namespace {

void ExpectPoints(const std::vector<Point>& actual, const std::vector<Point>& expected) {
    // The loop indexes both lists, so a difference in size has to stop the helper first.
    ASSERT_EQ(actual.size(), expected.size());
    for (size_t i = 0; i < actual.size(); ++i) {
        EXPECT_NEAR(actual[i].x, expected[i].x, 2e-3) << i;
        EXPECT_NEAR(actual[i].y, expected[i].y, 2e-3) << i;
    }
}

std::vector<Point> BuildArc(float start, float sweep) {
    Point points[PathGeometryUtil::MAX_ARC_POINTS];
    // The caller supplies a fixed array and the count tells how much of it was filled.
    const int count = PathGeometryUtil::BuildArcPoints(Rect(0, 0, 100, 50), start, sweep, points);
    return {points, points + count};
}

TEST(PathGeometryUtil, BuildsArcs) {
    // Each 45° piece is a quadratic curve, and neighbours share a point, so 90° gives 5 points.
    // The first control point is at y = 25 + 25 * tan 22.5° = 35.355.
    ExpectPoints(BuildArc(0, 90),
                 {{100, 25}, {100, 35.355f}, {85.355f, 42.678f}, {70.711f, 50}, {50, 50}});
    ExpectPoints(BuildArc(0, -90),
                 {{100, 25}, {100, 14.645f}, {85.355f, 7.322f}, {70.711f, 0}, {50, 0}});
    ExpectPoints(BuildArc(45, 30), {{85.355f, 42.678f}, {75.556f, 47.577f}, {62.941f, 49.148f}});
    ExpectPoints(BuildArc(0, 0), {{100, 25}});
    // Nearly a full turn takes eight pieces: 1 + 8 * 2 = 17 points.
    EXPECT_EQ(BuildArc(0, 359.9f).size(), 17u);
}

TEST(PathGeometryUtil, EndsForAnyAngle) {
    // Huge, infinite and undefined angles must neither loop endlessly nor write more points than
    // the array holds.
    for (const float start : {1e9f, -3e20f, 360001.0f, 359999.0f, INFINITY, NAN}) {
        for (const float sweep : {359.99997f, -359.99997f, 1e30f, NAN})
            EXPECT_LE(BuildArc(start, sweep).size(), 17u);
    }
}

TEST(PathGeometryUtil, FindsRootsBetweenZeroAndOne) {
    float roots[2] = {};
    // The roots of t² - t + 0.21 add up to 1 and multiply to 0.21, hence 0.3 and 0.7.
    EXPECT_EQ(FindUnitQuadRoots(1, -1, 0.21f, roots), 2);
    EXPECT_NEAR(roots[0], 0.3, 1e-6);
    EXPECT_NEAR(roots[1], 0.7, 1e-6);
    EXPECT_EQ(FindUnitQuadRoots(0, 2, -1, roots), 1);
    EXPECT_EQ(roots[0], 0.5f);
    // The roots are exactly 0 and 1, and the ends of the interval don't count.
    EXPECT_EQ(FindUnitQuadRoots(1, -1, 0, roots), 0);
}

std::vector<double> GetRealParts(const std::vector<PathUtil::Root>& roots) {
    std::vector<double> parts;
    for (const PathUtil::Root& root : roots)
        parts.push_back(root.real);
    return parts;
}

void ExpectRoots(const std::vector<PathUtil::Root>& actual, const std::vector<double>& expected) {
    ASSERT_EQ(actual.size(), expected.size());
    for (size_t i = 0; i < actual.size(); ++i) {
        EXPECT_NEAR(GetRealParts(actual)[i], expected[i], 1e-5) << i;
        EXPECT_EQ(actual[i].imaginary, 0) << i;
    }
}

TEST(PathUtil, SolvesPolynomials) {
    // Roots come in the order the solver finds them, not sorted, and the expected lists depend on
    // that.
    ExpectRoots(PathUtil::QuadraticEquation(1, -3, 2), {2, 1});
    // Without a square term there is no result, although x + 1 has a root.
    EXPECT_TRUE(PathUtil::QuadraticEquation(0, 1, 1).empty());
    EXPECT_EQ(PathUtil::QuadraticEquation(1, 0, 1)[1].imaginary, -1);
    ExpectRoots(PathUtil::CubicEquation(1, -6, 11, -6), {3, 1, 2});
    // The triple root of (x - 1)³ is reported twice, not three times.
    ExpectRoots(PathUtil::CubicEquation(1, -3, 3, -1), {1, 1});
    const std::vector<PathUtil::Root> roots = PathUtil::CubicEquation(1, 0, 0, -8);
    ASSERT_EQ(roots.size(), 3u);
    EXPECT_NEAR(roots[0].real, 2, 1e-9);
    EXPECT_NEAR(roots[1].real, -1, 1e-9);
    // This is the square root of 3 at float precision. It differs from the double value by about
    // 3e-8, more than the tolerance allows.
    EXPECT_NEAR(roots[1].imaginary, 1.7320507764816284, 1e-9);

    std::vector<double> coefficients = {1, -10, 35, -50, 24};
    // The quartic has the roots 1 to 4, which come out in pairs, one for each quadratic factor.
    ExpectRoots(PathUtil::BairstowMethod(coefficients), {2, 1, 4, 3});
    coefficients = {0, 0, 2, -4};
    ExpectRoots(PathUtil::BairstowMethod(coefficients), {2});
    // Leading zeros are removed from the caller's vector, which leaves 2x - 4 and its root 2.
    EXPECT_EQ(coefficients, (std::vector<double>{2, -4}));
    // Empty, zero and undefined coefficients must still let the iteration end.
    for (std::vector<double> odd : {std::vector<double>{}, {0}, {0, 0, 0}, {1, NAN, 0, 0, 1}})
        EXPECT_LE(PathUtil::BairstowMethod(odd).size(), 1u);
}

TEST(PathUtil, CountsCrossings) {
    EXPECT_EQ(PathUtil::GetIntersectCount({0, 0}, {10, 0}, {5, -5}, {5, 5}), 1);
    // Touching at a shared end point is no crossing, and neither is the overlap of parallel lines
    // below.
    EXPECT_EQ(PathUtil::GetIntersectCount({0, 0}, {10, 0}, {0, 0}, {0, 5}), 0);
    EXPECT_EQ(PathUtil::GetIntersectCount({0, 0}, {10, 0}, {5, 0}, {15, 0}), 0);
    const Point arch[] = {{0, 0}, {0, 40}, {40, 40}, {40, 0}};
    EXPECT_EQ(PathUtil::GetIntersectCount({-10, 10}, {50, 10}, arch), 2);
    // This line ends at x = 20, inside the arch, so it meets only the left side.
    EXPECT_EQ(PathUtil::GetIntersectCount({-10, 10}, {20, 10}, arch), 1);
    // The control points reach y = 40, but the curve peaks at 0.75 * 40 = 30, so a line at 35
    // misses it.
    EXPECT_EQ(PathUtil::GetIntersectCount({-10, 35}, {50, 35}, arch), 0);
}

TEST(PathUtil, MeasuresDistances) {
    EXPECT_FLOAT_EQ(PathUtil::GetDistance({5, 5}, {0, 0}, {10, 0}), 5);
    // The perpendicular foot lies outside the segment, so the nearer end (10, 0) counts: √(25 +
    // 25).
    EXPECT_FLOAT_EQ(PathUtil::GetDistance({5, 5}, {10, 0}, {20, 0}), std::sqrt(50.0f));
    // The curve peaks at y = 75, which is 25 below 100.
    EXPECT_NEAR(PathUtil::GetDistance({50, 100}, {0, 0}, {0, 100}, {100, 100}, {100, 0}), 25, 1e-3);
    EXPECT_NEAR(PathUtil::GetDistance({50, 0}, {0, 0}, {0, 100}, {100, 100}, {100, 0}), 50, 1e-3);
    // A plain parabola, from one of its own points.
    EXPECT_NEAR(PathUtil::GetDistance({30, 15}, {0, 0}, {30, 0}, {60, 60}), 0, 1e-3);
}

// Against the nearest of many points on the curve.
TEST(PathUtil, MeasuresDistancesFromAnyCurve) {
    std::mt19937 random(11);
    std::uniform_real_distribution<float> side(-1000, 1000);
    for (int i = 0; i < 3000; ++i) {
        Point p[5];
        for (Point& point : p)
            point = Point(side(random), side(random));
        if (i % 3 == 0)
            p[3] = p[2];
        // An index divisible by ten is also even, so this case is a quadratic whose control and
        // end points coincide, a straight line.
        if (i % 10 == 0)
            p[1] = p[2] = (p[0] + p[3]) * 0.5f;
        const bool isQuad = i % 2 == 0;
        const float distance = isQuad ? PathUtil::GetDistance(p[4], p[0], p[1], p[2])
                                      : PathUtil::GetDistance(p[4], p[0], p[1], p[2], p[3]);
        if (isQuad) {
            // The conversion writes its result into p, so the three input points are copied out
            // first. After that one sampling loop serves both kinds of curve.
            const Point quad[3] = {p[0], p[1], p[2]};
            PathUtil::ConvertQuadToCubic(p, quad);
        }
        float nearest = INFINITY;
        for (int step = 0; step <= 500; ++step) {
            const float t = step / 500.0f;
            const float u = 1 - t;
            const Point on = p[0] * (u * u * u) + p[1] * (3 * u * u * t) + p[2] * (3 * u * t * t) +
                             p[3] * (t * t * t);
            nearest = std::min(nearest, PathUtil::GetDistance(p[4], on));
        }
        // The true distance can't exceed that to a sampled point, apart from rounding. It can be
        // smaller, as the nearest point may lie between two samples.
        ASSERT_LE(distance, nearest + 0.01f) << i;
        ASSERT_GE(distance, nearest - 6) << i;
    }
}

TEST(PathUtil, CreatesPaths) {
    const TestGraphics graphics;
    std::unique_ptr<Path> path(PathUtil::CreateOvalPath(Rect(0, 0, 20, 10), PathType::CLOCKWISE));
    EXPECT_EQ(path->GetSegmentCount(), 11);
    // Segment 3 completes the first quarter from the right: clockwise it arrives at the bottom,
    // the other way at the top.
    EXPECT_EQ(path->GetSegment(3)->points[2], Point(10, 10));
    path.reset(PathUtil::CreateOvalPath(Rect(0, 0, 20, 10), PathType::COUNTER_CLOCKWISE));
    EXPECT_EQ(path->GetSegment(3)->points[2], Point(10, 0));

    path.reset(PathUtil::CreateRotaionPath(Rect(0, 0, 10, 10), Rect(0, 0, 10, 20), 90));
    // The turn is about the centre of the first rectangle, (5, 5). The corner (10, 20) of the
    // second one goes to (-10, 10).
    EXPECT_EQ(path->GetBounds(), Rect(-10, 0, 20, 10));

    PathSegment curve(PathSegment::QUAD, {{1, 2}, {3, 4}});
    PathSegment broken(PathSegment::CUBIC, {{1, 2}});
    path.reset(PathUtil::CreatePath({&curve, &broken}));
    ASSERT_EQ(path->GetSegmentCount(), 2);
    // A curve with one point too few takes the current point, here the origin, as its start. The
    // cubic with a single point is left out.
    EXPECT_EQ(path->GetSegment(1)->points, (std::vector<Point>{{0, 0}, {1, 2}, {3, 4}}));
}

}  // namespace
