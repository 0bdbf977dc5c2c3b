/*
 * Checks how the format of a shape is put together from several sources and how much room it then
 * takes. Pushing a shape on the handler lays its own formats over those its style refers to in the
 * theme, and these over the shapes pushed earlier; a getter looks through these layers for a
 * value. Popping has to undo the whole push. ShapePropertyLayouts reads the resolved formats, so
 * its shape must be on the handler while Make runs.
 */
#include "drawing/ctrl/layout/ShapePropertyLayouts.h"

#include <gtest/gtest.h>

#include "common/colors/ThemeManager.h"
#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"

namespace {

using namespace qro_drawing_ctrl;
using qro_common::Color;
using qro_common::ColorValue;
using qro_graphics::Rect;

class ShapeFormatTest : public testing::Test {
protected:
    // The theme's first line is dashed and green, its first fill blue.
    void AddTheme() {
        // The scheme stores indexes into formats_, not the formats, so the theme makes sense only
        // with the same FormatManager that the handler uses.
        qro_common::LineFormat line;
        line.SetDashStyle(qro_common::LineValue::DASH_DASH);
        line.GetFillFormat().SetColor(GREEN);
        qro_common::FillFormat fill;
        fill.SetColor(BLUE);
        auto* scheme = new qro_common::FormatScheme(u"");
        scheme->AddLineStyle(formats_.GetLineFormats().Register(line));
        scheme->AddFillStyle(formats_.GetFillFormats().Register(fill));
        themes_.PutTheme(u"theme", new qro_common::Theme(nullptr, nullptr, scheme));
        themes_.SetTheme(u"theme");
    }

    const Color GREEN{ColorValue::Rgb(0, 255, 0)};
    const Color BLUE{ColorValue::Rgb(0, 0, 255)};
    const Color RED{ColorValue::Rgb(255, 0, 0)};
    // handler_ is built from formats_ and themes_ and has to stay below them. The theme is added
    // later, after the handler exists, and must still be seen.
    qro_drawing::FormatManager formats_;
    qro_common::ThemeManager themes_;
    FormatResolveHandler handler_{formats_, themes_};
};

TEST_F(ShapeFormatTest, DirectFormatsComeBeforeTheThemeAndTheDefaults) {
    // With no shape pushed and no theme, the getters fall back on defaults: a width of 15 and the
    // default colours.
    EXPECT_EQ(handler_.GetLine().GetWidth(), 15);
    EXPECT_EQ(handler_.GetLine().GetFillFormatResolver()->GetColor(),
              qro_common::DEFAULT_LINE_COLOR);
    EXPECT_EQ(handler_.GetFill().GetColor(), qro_common::DEFAULT_FILL_COLOR);
    EXPECT_EQ(handler_.GetFill().GetGradientFill(), nullptr);

    AddTheme();
    qro_drawing::AutoShape shape;
    auto* style = new qro_drawing::ShapeStyle;
    // References count from 0, so this is the theme's dashed green line. The fill reference 5
    // points past the single fill style.
    style->SetLineReference(0);
    style->SetFillReference(5);
    shape.SetShapeStyle(style);
    qro_common::LineFormat line;
    // Just the width is set directly. The dash and the colour stay open and are taken from the
    // theme.
    line.SetWidth(60);
    shape.SetLineFormatIndex(formats_.GetLineFormats().Register(line));
    handler_.PushShape(shape);
    EXPECT_EQ(handler_.GetLine().GetWidth(), 60);
    EXPECT_EQ(handler_.GetLine().GetDashStyle(), qro_common::LineValue::DASH_DASH);
    EXPECT_EQ(handler_.GetLine().GetFillFormatResolver()->GetColor(), GREEN);
    EXPECT_TRUE(handler_.GetFill().IsEmpty()) << "the theme has no such fill";

    // A gradient over the theme's fill shows its first colour; a scene asks the top format only.
    qro_common::GradientFill gradient;
    gradient.SetGradientStops(std::vector{qro_common::GradientStop(RED, 0)});
    qro_common::FillFormat fill;
    fill.SetGradientFill(gradient);
    qro_common::Scene3dFormat scene;
    scene.SetCameraZoom(2);
    qro_drawing::AutoShape member;
    auto* memberStyle = new qro_drawing::ShapeStyle;
    // The theme's blue fill lies below the member's own gradient. Asking for a plain colour must
    // stop at the gradient and not go on to the blue.
    memberStyle->SetFillReference(0);
    member.SetShapeStyle(memberStyle);
    member.SetFillFormatIndex(formats_.GetFillFormats().Register(fill));
    member.SetScene3dFormatIndex(formats_.GetScene3dFormats().Register(scene));
    handler_.PushShape(member);
    EXPECT_EQ(handler_.GetFill().GetColor(), RED);
    EXPECT_EQ(handler_.GetLine().GetWidth(), 60) << "what the member leaves open";
    EXPECT_EQ(handler_.GetScene3d().GetCameraZoom(), 2);
    // The new top scene sets no zoom. The result is 0 and not the 2 below it, since scenes do not
    // look through the layers as lines and fills do.
    handler_.AppendScene3dFormat(formats_.GetScene3dFormats().Register({}));
    EXPECT_EQ(handler_.GetScene3d().GetCameraZoom(), 0);
}

TEST_F(ShapeFormatTest, PoppedShapesLeaveNothing) {
    AddTheme();
    qro_drawing::AutoShape shape;
    auto* style = new qro_drawing::ShapeStyle;
    style->SetLineReference(0);
    style->SetFillReference(0);
    shape.SetShapeStyle(style);
    // An empty fill of the shape's own sets nothing and must not hide the blue of the theme.
    shape.SetFillFormatIndex(formats_.GetFillFormats().Register({}));
    handler_.PushShape(shape);
    EXPECT_EQ(handler_.GetFill().GetColor(), BLUE);
    handler_.PopShape();
    // The push added both the shape's own fill and the theme's fill, so the pop has to remove
    // both. The line holds a resolver for its fill, which has to be emptied as well.
    EXPECT_TRUE(handler_.GetFill().IsEmpty());
    EXPECT_TRUE(handler_.GetLine().IsEmpty());
    EXPECT_TRUE(handler_.GetLine().GetFillFormatResolver()->IsEmpty());
}

TEST_F(ShapeFormatTest, LinesAndRotationTakeRoom) {
    const Rect frame(0, 0, 2000, 1000);
    // A line of width 20 reaches 10 beyond the frame on each side: 2000 + 20 by 1000 + 20. A
    // quarter turn about (1000, 500) makes the frame 1000 wide and 2000 high, starting at (500,
    // -500).
    const struct {
        const char* name;
        bool hasLine;
        float rotation;
        Rect expected;
    } cases[] = {
        {"no line", false, 0, {0, 0, 2000, 1000}},
        {"a line", true, 0, {-10, -10, 2020, 1020}},
        {"a full turn", true, 360, {-10, -10, 2020, 1020}},
        {"a quarter turn", false, 90, {500, -500, 1000, 2000}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        qro_drawing::AutoShape shape;
        shape.SetRotation(test.rotation);
        qro_common::LineFormat line;
        line.SetWidth(20);
        // The width stays 20 in each case; an unfilled line takes no room in spite of it.
        line.GetFillFormat().SetFilled(test.hasLine);
        shape.SetLineFormatIndex(formats_.GetLineFormats().Register(line));
        handler_.PushShape(shape);
        ShapePropertyLayouts places(shape, {});
        // The last argument is the centre of the frame, about which the shape turns.
        places.Make(handler_, frame, {1000, 500});
        handler_.PopShape();
        const Rect total = places.GetTotalBounds();
        EXPECT_NEAR(total.x, test.expected.x, 0.01);
        EXPECT_NEAR(total.y, test.expected.y, 0.01);
        EXPECT_NEAR(total.width, test.expected.width, 0.01);
        EXPECT_NEAR(total.height, test.expected.height, 0.01);
        // The origin is where the frame begins inside the total bounds: for bounds that start at
        // (-10, -10) it is (10, 10). This simple relation is checked without rotation.
        if (test.rotation == 0)
            EXPECT_EQ(places.transform.origin,
                      qro_graphics::Point(-test.expected.x, -test.expected.y));
    }
}

}  // namespace
