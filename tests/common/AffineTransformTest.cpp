/*
 * Checks matrices by where they send points, and the rectangle helpers by the rectangles they
 * give. The table of operations covers the order in which combined steps act: Translate and Scale
 * put their step before the existing ones, the Post variants after them. Each case is also run
 * backwards through Inverse, so its matrix must be invertible.
 */
#include "common/graphics/AffineTransform.h"

#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/TransformUtil.h"

#include <gtest/gtest.h>

#include <functional>

using namespace qro_graphics;

namespace {

void ExpectPoint(Point actual, Point expected, float tolerance = 1e-3f) {
    EXPECT_NEAR(actual.x, expected.x, tolerance);
    EXPECT_NEAR(actual.y, expected.y, tolerance);
}

TEST(AffineTransform, MapsPointsAsItsOperationsSay) {
    struct Case {
        const char* name;
        std::function<void(AffineTransform&)> apply;
        Point from;
        Point to;
    };
    const Case cases[] = {
        {"rotation about a point", [](auto& m) { m.SetToRotation(90, 10, 0); }, {11, 0}, {10, 1}},
        {"scale about a point", [](auto& m) { m.SetToScale(2, 3, 10, 10); }, {11, 11}, {12, 13}},
        {"skew", [](auto& m) { m.SetToSkew(0.5f, 0); }, {0, 10}, {5, 10}},
        {"scale acts before the move",
         [](auto& m) {
             // The later call acts first: (1, 1) is scaled to (2, 2), then moved to (7, 2).
             m.Translate(5, 0);
             m.Scale(2, 2);
         },
         {1, 1},
         {7, 2}},
        {"scale acts after the move",
         [](auto& m) {
             // Here the move comes first: (1, 1) goes to (6, 1), then to (12, 2).
             m.Translate(5, 0);
             m.PostScale(2, 2);
         },
         {1, 1},
         {12, 2}},
        {"rotation acts after the move",
         [](auto& m) {
             // (1, 0) moves to (6, 0), turns to (0, 6) and ends at (0, 7).
             m.Translate(5, 0);
             m.PostRotate(90);
             m.PostTranslate(0, 1);
         },
         {1, 0},
         {0, 7}},
        {"rotation about a point acts before the scale",
         [](auto& m) {
             // (11, 0) turns about (10, 0) to (10, 1), and the older scale then doubles it to (20,
             // 2).
             m.SetToScale(2, 2);
             TransformUtil::Rotate(m, {10, 0}, 90);
         },
         {11, 0},
         {20, 2}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        AffineTransform matrix;
        c.apply(matrix);
        ExpectPoint(matrix.GetTransformPoint(c.from), c.to);
        Point back;
        TransformUtil::Inverse(matrix, back, c.to);
        ExpectPoint(back, c.from);
    }
}

TEST(AffineTransform, QuarterTurnsAreExact) {
    AffineTransform matrix;
    matrix.SetToRotation(90);
    // Compared exactly, since a plain float cosine of 90 degrees leaves a tiny remainder instead
    // of 0.
    EXPECT_EQ(matrix.GetMatrix(), (std::array<float, 9>{0, -1, 0, 1, 0, 0, 0, 0, 1}));
    matrix.SetToRotation(0.01f);
    // Element 3 holds the sine. At 0.01 degrees, about 0.00017, it is dropped to 0; at 0.02
    // degrees, about 0.00035, it stays.
    EXPECT_EQ(matrix.GetMatrix()[3], 0);
    matrix.SetToRotation(0.02f);
    EXPECT_GT(matrix.GetMatrix()[3], 0);
}

TEST(AffineTransform, KnowsTheIdentity) {
    AffineTransform matrix;
    matrix.SetToSkew(0, 0);
    // The numbers are those of the identity, but a skew still sets the type to GENERAL.
    EXPECT_EQ(matrix.GetType(), AffineTransform::GENERAL);
    matrix.SetToTranslation(0, 0);
    EXPECT_EQ(matrix.GetType(), AffineTransform::IDENTITY);
    matrix.PreScale(1, 1);
    EXPECT_EQ(matrix.GetType(), AffineTransform::IDENTITY);
}

TEST(TransformUtil, RotatesRectanglesByCornersOrBounds) {
    AffineTransform quarter;
    quarter.SetToRotation(90);
    Rect rect;
    TransformUtil::Transform(quarter, rect, Rect(0, 0, 10, 20));
    // Two opposite corners are mapped: (10, 20) goes to (-20, 10), so the width turns negative.
    EXPECT_EQ(rect, Rect(-0.0f, 0, -20, 10));

    rect = Rect(0, 0, 10, 20);
    TransformUtil::Rotate(rect, 90);
    // This overload turns about the center (5, 10) and gives upright bounds: 20 by 10 around the
    // same center.
    EXPECT_EQ(rect, Rect(-5, 5, 20, 10));
    TransformUtil::Scale(rect, 2, 2, -5, 5);
    EXPECT_EQ(rect, Rect(-5, 5, 40, 20));
}

TEST(GraphicsUtil, FindsTheBoundsOfPoints) {
    // Both points are negative, so a maximum that started at 0 would give a width of 5 instead of
    // 2.
    const Point points[] = {{-5, -1}, {-3, -2}};
    Rect bounds(1, 2, 3, 4);
    GraphicsUtil::ConvertPointsToBounds(bounds, points, 1);
    // A single point leaves the rectangle as it was, while no points at all give a negative width.
    EXPECT_EQ(bounds, Rect(1, 2, 3, 4));
    GraphicsUtil::ConvertPointsToBounds(bounds, points, 2);
    EXPECT_EQ(bounds, Rect(-5, -2, 2, 1));
    GraphicsUtil::ConvertPointsToBounds(bounds, points, 0);
    EXPECT_LT(bounds.width, 0);
}

}  // namespace
