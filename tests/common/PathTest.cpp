/*
 * Tests whole paths: how segments are stored, copied and transformed, and what hit tests and
 * crossings report for them. Paths are built by drawing calls whose order matters, because each
 * segment starts where the last one ended and closing returns to the start of the current figure.
 * The ellipse test compares thousands of random points with the ellipse equation.
 */
#include "common/graphics/Path.h"

#include "common/graphics/AffineTransform.h"
#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/PathUtil.h"
#include "common/renderer/Stroke.h"
#include "support/TestGraphics.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

using namespace qro_graphics;

namespace {

class PathTest : public testing::Test {
protected:
    static std::vector<int> GetTypes(const Path& path) {
        std::vector<int> types;
        for (const PathSegment* segment : path.GetSegments())
            types.push_back(segment->type);
        return types;
    }

    // Without the closing call the same four corners form an open figure, which the inside test
    // treats differently.
    static void DrawSquare(Path& path, bool close = true) {
        path.MoveTo(0, 0);
        path.LineTo(10, 0);
        path.LineTo(10, 10);
        path.LineTo(0, 10);
        if (close)
            path.Close();
    }

    TestGraphics graphics_;
};

TEST_F(PathTest, KeepsItsSegments) {
    TestPath path;
    // A new path already holds one segment, which is why the counts and indexes below are one
    // higher than the number of drawing calls.
    EXPECT_FALSE(path.IsEmpty());
    EXPECT_EQ(path.GetBounds(), Rect());

    path.MoveTo(10, 10);
    path.LineTo(20, 10);
    path.QuadTo(25, 15, 20, 30);
    path.Close();
    EXPECT_EQ(GetTypes(path), (std::vector<int>{0, 1, 3, 5, 13}));
    // A curve stores the point it starts from before its control and end points.
    EXPECT_EQ(path.GetSegment(3)->points, (std::vector<Point>{{20, 10}, {25, 15}, {20, 30}}));
    EXPECT_EQ(path.GetSegment(4)->points, (std::vector<Point>{{10, 10}}));
    EXPECT_EQ(path.GetSegment(5), nullptr);
    EXPECT_EQ(path.GetSegmentType(-1), -1);
    // The right edge of 25 comes from the control point; the curve itself turns back at 22.5.
    EXPECT_EQ(path.GetBounds(), Rect(10, 10, 15, 20));
    // The bounds grow by half the width on each side: 10 - 2 = 8 and 15 + 4 = 19.
    EXPECT_EQ(path.GetStrokeBounds(4), Rect(8, 8, 19, 24));

    path.Reset();
    // Resetting also removes the initial segment, and then there is nothing to transform.
    EXPECT_TRUE(path.IsEmpty());
    AffineTransform matrix;
    EXPECT_FALSE(path.TransForm(matrix));
}

TEST_F(PathTest, AddsRectanglesBothWays) {
    TestPath path;
    path.AddRect(0, 0, 10, 20, PathType::CLOCKWISE);
    path.AddRect(0, 0, 10, 20, PathType::COUNTER_CLOCKWISE);
    EXPECT_EQ(path.GetSegment(2)->points[0], Point(10, 0));
    // The first rectangle fills segments 1 to 5, so 6 starts the second and 7 is its first edge,
    // going down instead of right.
    EXPECT_EQ(path.GetSegment(7)->points[0], Point(0, 20));
}

TEST_F(PathTest, WholeTurnsBecomeTwoArcs) {
    TestPath path;
    path.ArcTo(Rect(0, 0, 100, 50), 0, 360, true);
    EXPECT_EQ(path.GetBounds(), Rect(0, 0, 100, 50));
    // The initial segment is followed by two half turns, each a connecting segment and four
    // curves.
    EXPECT_EQ(path.GetSegmentCount(), 1 + 2 * (1 + 4));

    TestPath none;
    none.ArcTo(Rect(0, 0, -1, 50), 0, 90, true);
    // A negative width adds nothing at all, while a zero sweep below adds segments but no curve.
    EXPECT_EQ(none.GetSegmentCount(), 1);
    none.ArcTo(Rect(0, 0, 10, 10), 0, 0, true);
    EXPECT_EQ(GetTypes(none), (std::vector<int>{0, 1, 1}));
}

TEST_F(PathTest, ArcsStartNewPaths) {
    TestPath path;
    path.ArcTo(Rect(10, 10, 20, 20), 0, 90, false);
    EXPECT_EQ(path.GetSegment(1)->type, PathSegment::MOVE);
    // The box has its centre at (20, 20), so the arc starts 10 to the right of it.
    EXPECT_EQ(path.GetSegment(1)->points[0], Point(30, 20));
}

TEST_F(PathTest, FiguresCloseWhereTheyBegin) {
    // Also after the path was moved, copied or added to another one.
    TestPath path;
    path.MoveTo(1, 1);
    path.LineTo(5, 1);
    AffineTransform matrix;
    matrix.SetToTranslation(5, 0);
    EXPECT_TRUE(path.TransForm(matrix));
    TestPath copy(path);
    TestPath sum;
    sum.MoveTo(50, 50);
    // The start of the added figure must replace the (50, 50) set before, or closing would go back
    // there.
    sum.AddPath(path);
    for (Path* each :
         {static_cast<Path*>(&path), static_cast<Path*>(&copy), static_cast<Path*>(&sum)}) {
        each->Close();
        // The remembered start (1, 1) has to move along with the points, by 5 to the right.
        EXPECT_EQ(each->GetSegments().back()->points[0], Point(6, 1));
    }
    EXPECT_EQ(path.GetBounds(), Rect(6, 1, 4, 0));
}

TEST_F(PathTest, CopiesAndTransformsDeeply) {
    TestPath path;
    DrawSquare(path);
    TestPath target;
    AffineTransform matrix;
    matrix.SetToScale(2, 1);
    EXPECT_TRUE(path.TransForm(matrix, &target, false));
    // With a target given, the path itself stays untransformed.
    EXPECT_EQ(path.GetBounds(), Rect(0, 0, 10, 10));
    EXPECT_EQ(target.GetBounds(), Rect(0, 0, 20, 10));
    EXPECT_EQ(GetTypes(target), GetTypes(path));

    target = path;
    path = *&path;
    // The path is source and destination at once, so the loop must not run on into segments it has
    // just added. The result is 6 + 5 = 11, as the initial segment isn't repeated.
    path.AddPath(path);
    EXPECT_EQ(path.GetSegmentCount(), 11);
    EXPECT_EQ(target.GetSegmentCount(), 6);
}

TEST_F(PathTest, TellsWhatIsInside) {
    TestPath square;
    DrawSquare(square);
    TestPath open;
    DrawSquare(open, false);
    for (const Point& inside : {Point(5, 4), Point(5, 5), Point(1, 1), Point(9, 9)}) {
        EXPECT_TRUE(square.IsVisible(inside)) << inside.x << ' ' << inside.y;
        EXPECT_FALSE(open.IsVisible(inside));
    }
    // A point exactly on the right edge counts as outside.
    EXPECT_FALSE(square.IsVisible({10, 5}));
    EXPECT_FALSE(square.IsVisible({5, 10.5f}));

    // A hole is outside, by the even-odd rule.
    square.AddRect(3, 3, 4, 4, PathType::CLOCKWISE);
    EXPECT_FALSE(square.IsVisible({5, 5}));
    EXPECT_TRUE(square.IsVisible({2, 5}));
}

TEST_F(PathTest, HitsEllipsesEverywhere) {
    const Rect box(40, -30, 200, 120);
    const std::unique_ptr<Path> oval(PathUtil::CreateOvalPath(box, PathType::CLOCKWISE));
    std::mt19937 random(7);
    // The range reaches a tenth beyond the box on each side, so that points outside it are tried
    // as well.
    std::uniform_real_distribution<float> unit(-0.1f, 1.1f);
    int inside = 0;
    for (int i = 0; i < 4000; ++i) {
        const Point p(box.x + unit(random) * box.width, box.y + unit(random) * box.height);
        // The box has its centre at (140, 30) and radii of 100 and 60, so a scaled radius below 1
        // means inside.
        const float dx = (p.x - 140) / 100;
        const float dy = (p.y - 30) / 60;
        const float radius = std::sqrt(dx * dx + dy * dy);
        // The outline is made of curves that only approximate an ellipse, so points within one
        // percent of it are left undecided.
        if (std::fabs(radius - 1) < 0.01f)
            continue;
        inside += radius < 1;
        ASSERT_EQ(oval->IsVisible(p), radius < 1) << p.x << ' ' << p.y;
        // Five percent of the smaller radius is 3 units, well beyond what an outline of width 1
        // covers.
        if (std::fabs(radius - 1) > 0.05f)
            ASSERT_FALSE(oval->IsOutlineVisible(p, 1)) << p.x << ' ' << p.y;
    }
    // Makes sure that the loop tested a good number of points inside.
    EXPECT_GT(inside, 1000);
    EXPECT_TRUE(oval->IsVisible({140, 30}));
    EXPECT_TRUE(oval->IsOutlineVisible({140, -30}, 1));
    // The centre is 60 from the nearest edge and a width of 20 reaches only 10.
    EXPECT_FALSE(oval->IsOutlineVisible({140, 30}, 20));
}

TEST_F(PathTest, HitsOutlinesWithinTheirWidth) {
    TestPath square;
    DrawSquare(square);
    qro_renderer::Stroke stroke;
    EXPECT_TRUE(square.IsOutlineVisible({5, 0.5f}, &stroke));
    EXPECT_FALSE(square.IsOutlineVisible({5, 2}, &stroke));
    stroke.SetWidth(6);
    // A width of 6 covers 3 on each side of the edge, so a point 2 away is now hit.
    EXPECT_TRUE(square.IsOutlineVisible({5, 2}, &stroke));
    // The closing edge counts.
    EXPECT_TRUE(square.IsOutlineVisible({0.5f, 5}, 1));
}

TEST_F(PathTest, FindsCrossings) {
    TestPath square;
    DrawSquare(square);
    // Only crossed edges count: a rectangle entirely inside the square doesn't intersect it.
    EXPECT_FALSE(square.Intersects(Rect(2, 2, 5, 5), true));
    EXPECT_TRUE(square.Intersects(Rect(8, 2, 5, 5), true));
    EXPECT_TRUE(square.Intersects(Rect(-5, 2, 7, 5), false));
    // A line without length crosses nothing.
    EXPECT_FALSE(square.Intersects(Point(3, 3), Point(3, 3), true));

    TestPath arch;
    arch.MoveTo(0, 0);
    arch.CubicTo(0, 40, 40, 40, 40, 0);
    EXPECT_FALSE(arch.Intersects(Point(20, 20), Point(20, 50), true));
    // The curve peaks at y = 30, between the ends of this line. The crossing is reported only with
    // false as the last argument.
    EXPECT_TRUE(arch.Intersects(Point(20, 20), Point(20, 50), false));

    const std::unique_ptr<Path> flat(arch.CopyFlatten());
    // The initial segment and the move stay, and the curve becomes 31 lines, the last of them at
    // index 32.
    EXPECT_EQ(flat->GetSegmentCount(), 2 + 31);
    EXPECT_EQ(flat->GetSegmentType(32), PathSegment::LINE);
}

}  // namespace
