/*
 * Runs formatting actions on a shape in an opened document and checks both the value an action
 * returns and the model it leaves behind. The fixture builds a paragraph with one shape, Open
 * opens the document and selects the shape, and Get reads a format back after an action. What an
 * action has to find, such as a style or a group, is set up before the document is opened. An
 * action gives true when it changed something; a value that is already set or a number out of
 * range gives false. The last tests aim at the members of a group and at the box that holds the
 * caret.
 */
#include <gtest/gtest.h>

#include "ctrl/shapes/ShapeUIUtil.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeFormats.h"
#include "support/EditedDocument.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"

using namespace qro_common;
using namespace qro_write_ctrl;
using qro_drawing::Shape;
using qro_drawing::TextFormat;

namespace {

class ShapeFormatActionsTest : public testing::Test {
protected:
    // Only builds the content. Opening is left to the tests, so that they can resize, style or
    // regroup the shape before that.
    ShapeFormatActionsTest() {
        document.builder.BeginParagraph();
        document.builder.AddText(u"text ");
        shape = &document.builder.AddShape(3000, 2000);
        document.builder.EndParagraph();
    }

    void Open() {
        document.Open();
        Select(*shape);
    }
    // Finds the anchor by the shape id and only in the main story, so a shape anchored in another
    // story can't be selected this way. A group works too, as its anchor carries the id of the
    // group.
    void Select(const Shape& selected) {
        selectShapes(
            document.session,
            {document.session.GetDocument()->GetMainStory()->FindShapeNode(selected.GetShapeId())});
    }

    // The format of the shape, or an empty one.
    template <typename Format>
    Format Get(Shape& formatted) {
        // Built anew in each call, so a test sees the state after the latest action. The result is
        // a copy. An empty one doesn't tell a missing format from one with default values, which
        // is why some tests check the format index, where -1 stands for none.
        const qro_drawing::ShapeFormats formats(formatted, GetDrawings().GetFormatManager());
        return formats.Get<Format>() ? *formats.Get<Format>() : Format();
    }
    template <typename Format>
    Format Get() {
        return Get<Format>(*shape);
    }
    qro_write::DrawingGroupContainer& GetDrawings() {
        return document.session.GetDocument()->GetDrawingGroupContainer();
    }

    test_support::EditedDocument document;
    // Refers to the shape that the builder added to the document. The fixture doesn't own it.
    Shape* shape = nullptr;
};

TEST_F(ShapeFormatActionsTest, FillShapes) {
    Open();
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_COLOR, 0x40FF8000));
    EXPECT_EQ(Get<FillFormat>().GetColor().GetARGB(nullptr, nullptr).ToArgb32(), 0x40FF8000);
    // The colour is already set, so nothing changes and the action says so.
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_COLOR, 0x40FF8000));
    EXPECT_TRUE(document.RunReversibly(ActionId::CLEAR_SHAPE_FILL));
    EXPECT_FALSE(Get<FillFormat>().GetFilled());

    // Each form of a gradient changes its own part and keeps the others.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_GRADIENT, 3));
    // Reads the fill again in each call and returns a copy, which doesn't depend on the temporary
    // FillFormat. It needs a gradient to be there, as the pointer isn't checked.
    const auto gradient = [&] { return *Get<FillFormat>().GetGradientFill(); };
    EXPECT_TRUE(Get<FillFormat>().GetFilled());
    EXPECT_EQ(gradient().GetAngle(), 2700000);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_GRADIENT, 0, 900000, false));
    EXPECT_EQ(gradient().GetAngle(), 900000);
    // The angle was changed after preset 3 had been applied, so finding the stops of that preset
    // shows that only the angle was replaced.
    EXPECT_EQ(gradient().GetGradientStops(), *qro_ctrl::ShapeUIUtil::GetGradientStops(3));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_GRADIENT, 2, 2));
    EXPECT_EQ(gradient().GetFillToRect().left, 50000);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_GRADIENT, 5, 4));
    EXPECT_EQ(gradient().GetGradientType(), GradientFillValue::LINEAR);
    EXPECT_TRUE(
        document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_GRADIENT, 1, 0, true, 3, false, 7));
    EXPECT_EQ(gradient().GetTileFlip(), GradientFillValue::FLIP_XY);
    // Numbers that name nothing would end up in files.
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_FILL_GRADIENT, 30));
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_FILL_GRADIENT, 9, 0, true, 0, false, 1));
}

TEST_F(ShapeFormatActionsTest, DrawLinesAroundShapes) {
    Open();
    const auto line = [&] { return Get<LineFormat>(); };
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LINE_WIDTH, 50.0f));
    // The action takes a width in a unit 20 times as large as the one in the model: 50 * 20 =
    // 1000.
    EXPECT_EQ(line().GetWidth(), 1000);
    // HasFilled tells whether the line states at all if it is drawn. Setting a width has to write
    // that down too.
    EXPECT_TRUE(line().GetFillFormat().HasFilled());
    // Negative numbers choose fixed widths instead of giving one: -2 stands for 640 and -1 for 0.
    // They aren't steps from the current width, so the same -2 changes nothing the second time. A
    // number without a width, such as -7, is refused.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LINE_WIDTH, -2.0f));
    EXPECT_EQ(line().GetWidth(), 640);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_LINE_WIDTH, -2.0f));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_SHAPE_LINE_WIDTH, 0.15f));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LINE_WIDTH, -1.0f));
    EXPECT_EQ(line().GetWidth(), 0);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_LINE_WIDTH, -7.0f));

    EXPECT_TRUE(document.RunReversibly(ActionId::CLEAR_SHAPE_LINE));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LINE_STYLE, 6, 0, 1));
    // The line was cleared just before. Choosing a style has to switch it on again, or the user
    // would see no effect.
    EXPECT_TRUE(line().GetFillFormat().GetFilled());
    EXPECT_EQ(line().GetJoinStyle(), LineValue::JOIN_MITER);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_LINE_STYLE, 11, 0, 1));
    // The first three numbers describe the start of the line and the last three its end, so the 4
    // becomes the oval head at the end.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LINE_PAIR_ARROW, 5, 0, 2, 4, 1, 0));
    EXPECT_EQ(line().GetStartArrowWidth(), LineValue::ARROW_WIDTH_LG);
    EXPECT_EQ(line().GetEndArrowHead(), LineValue::ARROW_HEAD_OVAL);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_LINE_END, 6, 0));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LINE_GRADIENT, 0, 2));
    EXPECT_EQ(line().GetFillFormat().GetGradientFill()->GetAngle(), 5400000);
    // The colour 0 has no opacity, and the line counts as not drawn afterwards instead of becoming
    // black.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LINE_COLOR, 0));
    EXPECT_FALSE(line().GetFillFormat().GetFilled());
}

TEST_F(ShapeFormatActionsTest, GiveEffectsAndTakeThemAway) {
    shape->SetSize(200, 100);  // effects take long to draw
    Open();
    const int id = document.session.GetDocumentId();
    // Calls a method of the native interface twice with the same index. The first call has to
    // change the shape and the second has to find nothing left to do.
    const auto apply = [&](auto command, int index) {
        EXPECT_TRUE((document.interface.*command)(0, id, index));
        EXPECT_FALSE((document.interface.*command)(0, id, index));
    };
    using Host = qro_ctrl::NativeInterface;
    apply(&Host::ChangeShapeInnerShadowByIndex, 8);
    apply(&Host::ChangeShapeOuterShadowByIndex, 9);
    apply(&Host::ChangeShapeGlowByIndex, 1);
    apply(&Host::ChangeShapeReflectionByIndex, 4);
    apply(&Host::ChangeShapeSoftEdgeByIndex, 2);
    EXPECT_EQ(Get<OuterShadowFormat>().GetYScale(), 0.25f);
    EXPECT_EQ(Get<ReflectionFormat>().GetEndPosition(), 1);
    EXPECT_EQ(Get<ReflectionFormat>().GetYScale(), -1);
    EXPECT_FALSE(document.interface.ChangeShapeGlowByIndex(0, id, 18));

    apply(&Host::ChangeShapeBottomBevelByIndex, 3);
    apply(&Host::ChangeShapeTopBevelByIndex, 1);
    // Read after the top bevel was set as well: both bevels share one Sp3dFormat, and the second
    // mustn't wipe out the first. The width is 11 points at 12700 EMU each, 139700.
    EXPECT_EQ(Get<Sp3dFormat>().GetBottomBevelWidth(), 11 * 12700);
    EXPECT_EQ(Get<Sp3dFormat>().GetTopBevelStyle(), Sp3DValue::BEVEL_CIRCLE);
    // No action asked for a scene. It comes along with the bevel.
    EXPECT_EQ(Get<Scene3dFormat>().GetCameraStyle(), Scene3DValue::CAMERA_ORTHOGRAPHIC_FRONT);

    for (const int clear : {ActionId::CLEAR_SHAPE_INNER_SHADOW, ActionId::CLEAR_SHAPE_OUTER_SHADOW,
                            ActionId::CLEAR_SHAPE_GLOW, ActionId::CLEAR_SHAPE_REFLECTION,
                            ActionId::CLEAR_SHAPE_SOFT_EDGE, ActionId::CLEAR_SHAPE_BEVEL}) {
        // Each effect can be cleared once. The second run fails and adds no step to the undo
        // history, which the count of the undo below relies on.
        EXPECT_TRUE(document.Run(clear)) << clear;
        EXPECT_FALSE(document.Run(clear)) << clear;
    }
    // Clearing the bevel takes away the scene that came with it.
    EXPECT_EQ(shape->GetScene3dFormatIndex(), -1);
    // Six clears succeeded, so six steps lead back to the shape with all its effects. The bevel
    // was cleared last and the inner shadow first, so finding both again covers the whole range.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 6, true));
    EXPECT_TRUE(shape->HasScene3dFormatIndex() && shape->HasInnerShadowFormatIndex());
}

TEST_F(ShapeFormatActionsTest, ApplyWholeLooks) {
    Open();
    // Set before the preset to show that a preset changes the look of the line but leaves its
    // arrow alone.
    EXPECT_TRUE(document.Run(ActionId::CHANGE_SHAPE_LINE_START_ARROW, 5, 1, 1));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_PRESET_STYLE, 7));
    EXPECT_EQ(Get<LineFormat>().GetStartArrowHead(), LineValue::ARROW_HEAD_TRIANGLE);
    EXPECT_EQ(Get<OuterShadowFormat>().GetDistance(), 45398);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_PRESET_STYLE, 42));

    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_STYLE, 0));
    EXPECT_EQ(Get<LineFormat>().GetWidth(), 30);
    // The shadow came from the preset. A style replaces the whole look, so effects that it lacks
    // have to go.
    EXPECT_EQ(shape->GetOuterShadowFormatIndex(), -1);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_STYLE, 0));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_STYLE, 14));
    // An index of -1 means that the shape refers to no line format of its own any more.
    EXPECT_EQ(shape->GetLineFormatIndex(), -1);
    EXPECT_EQ(Get<OuterShadowFormat>().GetDistance(), 108000);
    EXPECT_EQ(Get<FillFormat>().GetGradientFill()->GetGradientStops().size(), 2u);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_STYLE, 56));
    EXPECT_EQ(shape->GetFillFormatIndex(), -1);
}

// A shape with a ShapeStyle can get its line from there, so leaving the format out wouldn't hide
// it. The line must state that it isn't filled: HasFilled is true while GetFilled is false.
TEST_F(ShapeFormatActionsTest, HideWhatTheThemeDraws) {
    auto* style = new qro_drawing::ShapeStyle;
    style->SetLineReference(0);
    shape->SetShapeStyle(style);
    Open();
    EXPECT_TRUE(document.Run(ActionId::CHANGE_SHAPE_STYLE, 4));
    EXPECT_TRUE(Get<LineFormat>().GetFillFormat().HasFilled());
    EXPECT_FALSE(Get<LineFormat>().GetFillFormat().GetFilled());
}

TEST_F(ShapeFormatActionsTest, FormatTheShapesOfGroups) {
    qro_write::DrawingContainer& drawing = *GetDrawings().GetDrawingContainer(0);
    // RemoveShape hands the shape over, and it lives on here as the pattern for the members of the
    // group.
    const std::unique_ptr<Shape> member(drawing.RemoveShape(shape->GetShapeId()));
    auto* group = new qro_drawing::GroupShape;
    // The anchor in the text knows its shape by id. With the id of the removed shape, the group
    // takes its place there.
    group->SetShapeId(member->GetShapeId());
    group->SetSize(3000, 2000);
    // Equal bounds inside and outside mean that the members aren't scaled.
    group->SetChildBounds(group->GetBounds());
    drawing.AddShape(group, nullptr);
    for (int count = 0; count < 2; ++count) {
        Shape* child = member->Clone();
        // A clone has the id of its pattern, which the group uses now, so each member needs a new
        // one.
        child->SetShapeId(drawing.IncreaseLastShapeId());
        drawing.AddShape(child, group);
    }
    document.Open();
    Select(*group);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_COLOR, -1));
    // The fill goes to the members and not to the group. Both members then share one stored
    // format, as their equal indices show.
    EXPECT_EQ(group->GetFillFormatIndex(), -1);
    EXPECT_GE(group->GetChild(0)->GetFillFormatIndex(), 0);
    EXPECT_EQ(group->GetChild(0)->GetFillFormatIndex(), group->GetChild(1)->GetFillFormatIndex());
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LOCK_ASPECT_RATIO, true));
    // The aspect ratio is the other way round: it belongs to the group as a whole, and the members
    // stay as they were.
    EXPECT_TRUE(group->GetLockAspectRatio() && !group->GetChild(0)->GetLockAspectRatio());
}

TEST_F(ShapeFormatActionsTest, FormatTheShapeWithTheCaret) {
    document.builder.AddParagraph(u"more");
    const qro_write::Story& text = document.builder.AddTextBox(*shape, u"boxed");
    document.Open();
    document.Select(2, 2);
    // The caret stands in the main text and no shape is selected, so there is nothing to fill.
    // Once the caret is inside the box, the box itself is the target.
    EXPECT_FALSE(document.Run(ActionId::CHANGE_SHAPE_FILL_COLOR, -1));
    document.Select(1, 1, text.GetId());
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_FILL_COLOR, -1));

    // A shape without settings for its text has none to change.
    shape->SetTextFormatIndex(-1);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_TEXT_BOX_V_ALIGN, 1));
    shape->SetTextFormatIndex(GetDrawings().GetDefaultTextFormatIndex());
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TEXT_BOX_V_ALIGN, 1));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TEXT_BOX_TEXT_FLOW, 1));
    EXPECT_EQ(Get<TextFormat>().GetTextFlow(), 1);
    EXPECT_FALSE(document.Run(ActionId::CHANGE_TEXT_BOX_TEXT_FLOW, 6));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SHAPE_LOCK_ASPECT_RATIO, true));
    EXPECT_TRUE(shape->GetLockAspectRatio());
}

}  // namespace
