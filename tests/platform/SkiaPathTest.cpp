#include "platform/graphics/SkiaPath.h"

#include <gtest/gtest.h>

#include "common/graphics/AffineTransform.h"
#include "platform/graphics/SkiaRegion.h"

namespace {

using qro_graphics::AffineTransform;
using qro_graphics::PathType;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_graphics::Region;
using qro_ni::SkiaPath;
using qro_ni::SkiaRegion;

TEST(SkiaPathTest, BuildsBothSidesOfTheFigure) {
    SkiaPath path;
    path.RelativeLineTo(10, 0);
    path.RelativeQuadTo(5, 0, 5, 5);
    path.RelativeCubicTo(0, 5, -5, 5, -5, 10);
    path.RelativeMoveTo(5, -15);
    path.Close();
    Point last;
    path.GetLastPoint(last);
    EXPECT_EQ(last, Point(15, 0));

    SkPath replayed;
    EXPECT_EQ(SkiaPath::Iter(&replayed).Do(&path), path.GetSegmentCount());
    EXPECT_EQ(replayed.getBounds(), path.GetSkPath().getBounds());

    SkiaPath whole;
    whole.AddPath(path);
    whole.AddRect(20, 20, 10, 10, PathType::COUNTER_CLOCKWISE);
    EXPECT_EQ(whole.GetBounds(), Rect(0, 0, 30, 30));
    EXPECT_EQ(whole.Path::GetBounds(), Rect(0, 0, 30, 30));

    const std::unique_ptr<SkiaPath> copy(whole.Clone());
    whole.Reset();
    EXPECT_TRUE(whole.IsEmpty());
    EXPECT_EQ(whole.GetBounds(), Rect());
    EXPECT_EQ(copy->GetBounds(), Rect(0, 0, 30, 30));
}

TEST(SkiaPathTest, TransformsIntoOnePath) {
    AffineTransform doubled;
    doubled.SetToScale(2, 2);
    SkiaPath path;
    path.AddRect(1, 2, 3, 4, PathType::CLOCKWISE);
    SkiaPath other;
    EXPECT_TRUE(path.TransForm(doubled, &other, false));
    EXPECT_EQ(path.GetBounds(), Rect(1, 2, 3, 4));
    EXPECT_EQ(other.GetBounds(), Rect(2, 4, 6, 8));
    EXPECT_EQ(other.Path::GetBounds(), Rect(2, 4, 6, 8));

    EXPECT_TRUE(path.TransForm(doubled, &other, true));
    EXPECT_EQ(path.GetBounds(), path.Path::GetBounds());
    EXPECT_EQ(other.GetBounds(), other.Path::GetBounds());

    EXPECT_TRUE(other.TransForm(doubled));
    EXPECT_EQ(other.GetBounds(), Rect(4, 8, 12, 16));
    path.Reset();
    EXPECT_FALSE(path.TransForm(doubled, &other, false));
    EXPECT_EQ(other.GetBounds(), Rect(4, 8, 12, 16));
}

TEST(SkiaPathTest, FindsHits) {
    SkiaPath circle;
    circle.ArcTo({0, 0, 100, 100}, 0, 360, false);
    EXPECT_TRUE(circle.IsContains(50, 2, PathType::WINDING));
    EXPECT_TRUE(circle.IsContains(50, 97, PathType::WINDING));
    EXPECT_FALSE(circle.IsContains(5, 5, PathType::WINDING));

    SkiaPath frame;
    frame.AddRect(0, 0, 100, 100, PathType::CLOCKWISE);
    frame.AddRect(40, 40, 20, 20, PathType::CLOCKWISE);
    EXPECT_TRUE(frame.IsContains(50, 50, PathType::WINDING));
    EXPECT_FALSE(frame.IsContains(50, 50, PathType::EVEN_ODD));
    EXPECT_TRUE(frame.IsContains(0, 0, PathType::EVEN_ODD));
    EXPECT_FALSE(frame.IsContains(100, 50, PathType::WINDING)) << "on the right edge";
    EXPECT_FALSE(frame.IsContains(150, 50, PathType::INVERSE_WINDING)) << "out of the bounds";
    EXPECT_EQ(frame.GetSkPath().getFillType(), SkPath::kWinding_FillType);

    SkiaPath large;
    large.AddRect(-100000, 0, 200000, 100000, PathType::CLOCKWISE);
    EXPECT_TRUE(large.IsContains(99990, 99990, PathType::WINDING));
    EXPECT_FALSE(large.IsContains(100010, 10, PathType::WINDING));
    EXPECT_FALSE(SkiaPath().IsContains(0, 0, PathType::WINDING));
}

TEST(SkiaRegionTest, CountsWholePixels) {
    SkiaRegion region;
    EXPECT_TRUE(region.IsEmpty());
    EXPECT_EQ(region.GetBounds(), Rect());
    EXPECT_TRUE(region.SetRect({0.9f, 0.9f, 10.2f, 10.2f}));
    EXPECT_EQ(region.GetBounds(), Rect(0, 0, 11, 11));
    EXPECT_FALSE(region.SetRect({-0.5f, 2, 1, 1}));

    const auto combine = [](Region::OP operation) {
        SkiaRegion result;
        result.SetRect({0, 0, 10, 10});
        result.Op({5, 0, 10, 10}, operation);
        return result.GetBounds();
    };
    EXPECT_EQ(combine(Region::DIFFERENCE), Rect(0, 0, 5, 10));
    EXPECT_EQ(combine(Region::INTERSECT), Rect(5, 0, 5, 10));
    EXPECT_EQ(combine(Region::UNION), Rect(0, 0, 15, 10));
    EXPECT_EQ(combine(Region::XOR), Rect(5, 0, 10, 10)) << "replaces";
    EXPECT_EQ(combine(Region::REPLACE), Rect(5, 0, 10, 10));

    SkiaRegion clip;
    clip.SetRect({0, 0, 100, 5});
    SkiaPath path;
    path.AddRect(2, 2, 10, 10, PathType::CLOCKWISE);
    EXPECT_TRUE(region.SetPath(path, clip));
    EXPECT_EQ(region.GetBounds(), Rect(2, 2, 10, 3));
    EXPECT_TRUE(clip.Contains(region));
    EXPECT_TRUE(clip.Intersects(Rect(90, 4, 20, 20)));
    region.Translate(0, 10);
    EXPECT_FALSE(clip.Intersects(region));
    EXPECT_TRUE(region.Contains(2, 12));

    const Region& same = region;
    SkiaRegion copy;
    static_cast<Region&>(copy) = same;
    EXPECT_TRUE(copy == same);
    SkiaPath outline;
    EXPECT_TRUE(region.GetBoundaryPath(&outline));
    EXPECT_EQ(outline.GetBounds(), Rect(2, 12, 10, 3));
    EXPECT_FALSE(region.GetBoundaryPath(nullptr));
}

}  // namespace
