/*
 * Lays out single shapes, groups, gradients and word art and compares the resulting places with
 * numbers worked out by hand. The layout tests share a fixture: shapes refer by index to formats
 * registered in formats_, and a layout finds them through the resolve handler in the context. The
 * gradient and word art warp tests call static functions and need no fixture. In all of them y
 * grows downwards.
 */
#include <gtest/gtest.h>

#include <memory>

#include "common/colors/ThemeManager.h"
#include "common/graphics/PathFactory.h"
#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/GroupShapeLayout.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/ctrl/layout/WordArtWarpConverter.h"
#include "drawing/ctrl/render/ShaderFactory.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "platform/StartUp.h"
#include "support/TestFonts.h"

namespace {

using namespace qro_drawing_ctrl;
using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
using qro_drawing::ShapeValue;
using qro_graphics::Insets;
using qro_graphics::Point;
using qro_graphics::Rect;

class ShapeLayoutTest : public testing::Test {
protected:
    // The handler is made before a test registers its formats and still has to find them, so it
    // works on formats_ and themes_ themselves. Both are declared before context_ and therefore
    // outlive it.
    ShapeLayoutTest() {
        qro_ni::StartUp();
        context_.SetFormatResolveHandler(new FormatResolveHandler(formats_, themes_));
    }

    // The caller has to take over the new shape, with a unique_ptr or by adding it to a group.
    static AutoShape* MakeShape(const Rect& bounds, float rotation = 0) {
        auto* shape = new AutoShape(ShapeValue::RECT, false, false);
        shape->SetBounds(bounds);
        shape->SetRotation(rotation);
        return shape;
    }
    void SetLine(AutoShape& shape, float width) {
        qro_common::LineFormat line;
        line.SetWidth(width);
        shape.SetLineFormatIndex(formats_.GetLineFormats().Register(line));
    }

    qro_drawing::FormatManager formats_;
    qro_common::ThemeManager themes_;
    LayoutContext context_;
};

TEST_F(ShapeLayoutTest, LinesAndOutlinesTakeRoomAroundTheFrame) {
    // Positive extents reach out of the frame. A line lies half outside, so a width of 15 gives
    // 7.5 on each side. The layout extents come in steps of 30 here: 22.5 becomes 30, while 7.5
    // becomes 0 on two sides and 30 on the other two. A quarter turn about the centre makes 2000 x
    // 1000 into 1000 x 2000, which is 500 more above and below and 500 less at the left and right.
    const struct {
        const char* name;
        float line;
        float rotation;
        Insets rendering;
        Insets layout;
    } cases[] = {
        {"no line", 0, 0, {}, {}},
        {"a thin line", 15, 0, {7.5f, 7.5f, 7.5f, 7.5f}, {0, 0, 30, 30}},
        {"a wide line", 45, 0, {22.5f, 22.5f, 22.5f, 22.5f}, {30, 30, 30, 30}},
        {"a quarter turn", 0, 90, {500, -500, 500, -500}, {500, -500, 500, -500}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        const std::unique_ptr<AutoShape> shape(MakeShape({0, 0, 2000, 1000}, test.rotation));
        // Without a line format the shape has no line at all; the case does not stand for a line
        // of width 0.
        if (test.line > 0)
            SetLine(*shape, test.line);
        AutoShapeLayout layout(*shape);
        layout.Layout(context_, 2000, 1000);
        EXPECT_EQ(layout.GetRenderingExtent(), test.rendering);
        EXPECT_EQ(layout.GetLayoutExtent(), test.layout);
    }

    // The tip of a callout stands outside of its frame.
    AutoShape callout(ShapeValue::WEDGE_RECT_CALLOUT, false, false);
    callout.SetBounds({300, 300, 1000, 1000});
    AutoShapeLayout layout(callout);
    // The size comes from these arguments and not from the bounds of the shape, which are 1000
    // wide.
    layout.Layout(context_, 2000, 1000);
    EXPECT_EQ(layout.GetWidth(), 2000);
    // The tip is at 1125, an eighth of the height below the frame. Nothing sticks out at the top.
    EXPECT_NEAR(layout.GetRenderingExtent().bottom, 125, 1);
    EXPECT_EQ(layout.GetRenderingExtent().top, 0);
}

TEST_F(ShapeLayoutTest, MembersTurnAndScaleWithTheirGroup) {
    GroupShape group;
    group.SetBounds({700, 700, 2000, 1000});
    group.SetChildBounds({100, 100, 4000, 2000});
    // The group shows 4000 x 2000 child units in 2000 x 1000, so it halves its members: (100, 100)
    // is the child origin and becomes (0, 0), and 1000 x 400 becomes 500 x 200.
    group.AddChild(MakeShape({100, 100, 1000, 400}, 30));
    // A new layout is made after each change of the group, because a finished one holds the places
    // of the earlier state.
    const auto layOut = [&] {
        auto layout = std::make_unique<GroupShapeLayout>(group);
        layout->Layout(context_, 2000, 1000);
        return layout;
    };
    const auto getRotation = [](const GroupShapeLayout& layout) {
        return layout.GetMember(0)->GetPropertyLayouts()->transform.info.rotation;
    };
    auto layout = layOut();
    EXPECT_EQ(layout->GetMember(0)->GetBounds(), Rect(0, 0, 500, 200));
    EXPECT_EQ(getRotation(*layout), 30);

    group.SetFlipHorizontal(true);
    layout = layOut();
    // Mirrored in a width of 2000, the member's left edge comes to 2000 - 0 - 500 = 1500.
    EXPECT_EQ(layout->GetMember(0)->GetBounds(), Rect(1500, 0, 500, 200));
    EXPECT_EQ(getRotation(*layout), -30) << "in a mirror, things turn the other way round";
    EXPECT_TRUE(layout->GetMember(0)->GetPropertyLayouts()->transform.info.flipHorizontal);

    group.SetFlipHorizontal(false);
    group.SetRotation(180);
    layout = layOut();
    // A half turn about (1000, 500) takes the member's centre from (250, 100) to (1750, 900),
    // which puts its corner at (1500, 800). The angles add up: 30 + 180 = 210. The hit tests below
    // use the new and the old centre.
    EXPECT_EQ(layout->GetMember(0)->GetX(), 1500);
    EXPECT_NEAR(layout->GetMember(0)->GetY(), 800, 0.1f);
    EXPECT_EQ(getRotation(*layout), 210);
    EXPECT_TRUE(layout->IsContains({1750, 900}, 1));
    EXPECT_FALSE(layout->IsContains({250, 100}, 1));

    // Nothing is compared here. A group without width or members gives no scale to compute, and
    // the call just has to come back.
    GroupShape empty;
    empty.SetBounds({0, 0, 0, 100});
    GroupShapeLayout(empty).Layout(context_, 500, 100);
}

TEST(ShaderFactory, GradientsRunAsTheirAngleSays) {
    const unsigned int colors[] = {0xFFFF0000, 0xFF0000FF};
    const float positions[] = {0, 1};
    const Rect rect(10, 10, 200, 100);
    // The axis runs through the centre (110, 60) and is long enough for the end colours to meet
    // the corners. At 45 degrees unscaled it reaches (100 + 50) / 2 = 75 to either side in x and
    // y, so it starts at (35, -15), outside the rectangle.
    const struct {
        int angle;
        // Bends the direction to the proportions of the rectangle. For 45 degrees in 200 x 100 it
        // becomes (1, 2), so that lines of equal colour run parallel to a diagonal; the axis then
        // reaches 40 in x and 80 in y from the centre.
        bool scaled;
        Point start;
        Point end;
    } cases[] = {
        {0, true, {10, 60}, {210, 60}},      {90, true, {110, 10}, {110, 110}},
        {180, false, {210, 60}, {10, 60}},   {270, false, {110, 110}, {110, 10}},
        {45, false, {35, -15}, {185, 135}},  {135, false, {185, -15}, {35, 135}},
        {315, false, {35, 135}, {185, -15}}, {45, true, {70, -20}, {150, 140}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.angle);
        const std::unique_ptr<qro_graphics::LinearGradient> shader(
            ShaderFactory::CreateFillShadeScale(colors, positions, 2, rect, test.angle,
                                                test.scaled));
        EXPECT_NEAR(shader->GetStart().x, test.start.x, 0.01f);
        EXPECT_NEAR(shader->GetStart().y, test.start.y, 0.01f);
        EXPECT_NEAR(shader->GetEnd().x, test.end.x, 0.01f);
        EXPECT_NEAR(shader->GetEnd().y, test.end.y, 0.01f);
    }
    const std::unique_ptr<qro_graphics::RadialGradient> corner(
        ShaderFactory::CreateFillShadeCircle(colors, positions, 2, rect, {1, 1, 0, 0}));
    // The centre is at the full width and height of the rectangle: 10 + 200 and 10 + 100.
    EXPECT_EQ(corner->GetCenter(), Point(210, 110));
}

TEST(WordArt, TextTakesTheFormOfItsShape) {
    const Rect bounds(0, 0, 1000, 100);
    // The bounds are 1000 wide and 100 high. The triangle pushes the top edge down by 60 at the
    // left and leaves it alone in the middle, and the bottom stays where it is. Fading up draws
    // the top corner in by a quarter of the width. Slanting may lift a point out of the bounds,
    // here to -50.
    const struct {
        int type;
        Point from;
        Point to;
    } cases[] = {
        {ShapeValue::TEXT_PLAIN_TEXT, {500, 50}, {500, 50}},
        {ShapeValue::TEXT_TRIANGLE, {0, 0}, {0, 60}},
        {ShapeValue::TEXT_TRIANGLE, {500, 0}, {500, 0}},
        {ShapeValue::TEXT_TRIANGLE, {500, 100}, {500, 100}},
        {ShapeValue::TEXT_STOP, {0, 0}, {0, 25}},
        {ShapeValue::TEXT_STOP, {500, 0}, {500, 0}},
        {ShapeValue::TEXT_SLANT_UP, {1000, 50}, {1000, -50}},
        {ShapeValue::TEXT_CHEVRON, {0, 0}, {0, 25}},
        {ShapeValue::TEXT_FADE_UP, {0, 0}, {250, 0}},
        {ShapeValue::TEXT_FADE_UP, {0, 100}, {0, 100}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.type);
        // The warp changes the point in place, so it works on a copy.
        Point point = test.from;
        WordArtWarpConverter::ChangeWordArtShape(point, bounds,
                                                 static_cast<ShapeValue::ShapeType>(test.type));
        EXPECT_EQ(point, test.to);
    }
    // Text without a size, and text longer than whole numbers reach.
    for (int type = 136; type <= 175; ++type) {
        // With a width and height of 0, a ratio such as x / width would be 0 / 0 and give NaN,
        // which would then spread through the whole path.
        for (const float width : {0.0f, 1e9f}) {
            Point point(width / 3, 1);
            WordArtWarpConverter::ChangeWordArtShape(point, {0, 0, width, width},
                                                     static_cast<ShapeValue::ShapeType>(type));
            EXPECT_TRUE(std::isfinite(point.x) && std::isfinite(point.y)) << type;
        }
    }
}

TEST_F(ShapeLayoutTest, WordArtFillsItsFrame) {
    test_support::StartTestFonts();
    AutoShape shape(ShapeValue::TEXT_PLAIN_TEXT, true, false);
    shape.SetBounds({0, 0, 2000, 1000});
    qro_drawing::GeoTextFormat text;
    text.SetText(u"Sale\nnow");
    shape.SetGeoTextFormatIndex(formats_.GetGeoTextFormats().Register(text));
    AutoShapeLayout layout(shape);
    layout.Layout(context_, 2000, 1000);
    ASSERT_TRUE(layout.GetFillPath());
    // Two lines of unequal length still have to reach all four edges, so the text is stretched in
    // both directions.
    const Rect drawn = layout.GetFillPath()->GetBounds();
    EXPECT_NEAR(drawn.x, 0, 1);
    EXPECT_NEAR(drawn.y, 0, 1);
    EXPECT_NEAR(drawn.width, 2000, 1);
    EXPECT_NEAR(drawn.height, 1000, 1);
    // A plain box would have a handful of segments; this many shows that real letter outlines were
    // used.
    EXPECT_GT(layout.GetFillPath()->GetSegmentCount(), 100);

    // Each letter takes memory, however small the frame is.
    text.SetText(std::u16string(1'000'000, u'@'));
    shape.SetGeoTextFormatIndex(formats_.GetGeoTextFormats().Register(text));
    AutoShapeLayout longText(shape);
    longText.Layout(context_, 2000, 1000);
    // A million letters must not give a path in proportion, so the length of the text that is
    // drawn has to be limited. Fill and stroke share one path object, which also saves a second
    // copy.
    EXPECT_LT(longText.GetFillPath()->GetSegmentCount(), 30'000);
    EXPECT_EQ(longText.GetStrokePath(), longText.GetFillPath());
}

}  // namespace
