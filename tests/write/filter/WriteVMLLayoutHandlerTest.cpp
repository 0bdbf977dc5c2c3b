/*
 * Checks how style strings and wrap elements of VML become a shape's bounds, rotation, text format
 * and position in the text. The fixture borrows the handler of a StoryPart and gives it a table
 * from CSS names to ids. Place points the handler at a new anchor and feeds it one style; the
 * tests then read the shape and the anchor, or first pass more values to the same handler. The
 * handler keeps the anchor it was given last, so later calls land there until SetAnchor is called
 * again.
 */
#include "write/filter/docx/read/story/WriteVMLLayoutHandler.h"

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/geometry/ShapePath.h"
#include "support/StoryPart.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using qro_drawing::AutoShape;
using qro_drawing_filter::VMLConstants;
using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;
using qro_write_filter::ShapeAnchor;

class WriteVMLLayoutHandlerTest : public testing::Test {
protected:
    // The table is filled from the constants in the handler's own context, so a name found here
    // leads to the id under which that context knows it.
    WriteVMLLayoutHandlerTest() {
        for (unsigned short id = 0; id < VMLConstants::CSS_COUNT; ++id)
            css.Insert(part.context.vmlContext.constants.GetCss(id), id);
    }

    // The shape, and its anchor, as a style alone places them.
    struct Placed {
        AutoShape shape;
        ShapeAnchor anchor;
    };
    // The anchor lives on the heap so that its address, which the handler goes on holding, stays
    // the same when the result is returned. Keep the result for as long as further values are sent
    // to the handler. An empty style still sets up a fresh anchor.
    std::unique_ptr<Placed> Place(const std::u16string& style) {
        auto placed = std::make_unique<Placed>();
        handler.SetAnchor(&placed->anchor);
        handler.HandleShapeStyle(placed->shape, style, css);
        return placed;
    }
    // The types of the segments and their numbers.
    std::string ReadPolygon(const std::u16string& value) {
        const auto placed = Place(u"");
        handler.HandleWrapCoords(placed->shape, value);
        // The pointer is used without a check, so the handler has to set a polygon even for an
        // empty string.
        const qro_drawing::ShapePath& polygon = *placed->anchor.position.GetWrapPolygon();
        std::string text;
        for (int i = 0; i < polygon.GetSegmentCount(); ++i) {
            const qro_drawing::Segment& segment = *polygon.GetSegment(i);
            // Whatever isn't a move is written as L, and its numbers follow: a move to 1, 2 and a
            // line to 3, 4 read "M1,2L3,4". A segment without numbers would leave just its letter.
            text += segment.GetType() == qro_drawing::Segment::MOVE_TO ? 'M' : 'L';
            for (int j = 0; j < segment.GetArgumentCount(); ++j) {
                const auto* number = static_cast<qro_drawing::Value*>(segment.GetArgument(j));
                text += (j ? "," : "") + std::to_string(number->GetValue());
            }
        }
        return text;
    }

    test_support::StoryPart part;
    qro_write_filter::WriteVMLLayoutHandler& handler = part.vmlLayoutHandler;
    qro_drawing_filter::VMLLayoutHandler::CssTable css{101};
};

// Lengths come out in twentieths of a point: 10pt is 200, 1in is 72 * 20 = 1440 and 9pt is 180.
// Numbers without a unit stay as they are, so the distances 2 and 3 are stored unchanged. The
// unknown property in the middle must not stop those behind it from being read.
TEST_F(WriteVMLLayoutHandlerTest, PlacesShapes) {
    const auto placed = Place(
        u"position:absolute;margin-left:10pt;margin-top:1in;width:100pt;height:50pt;z-index:-3;"
        u"visibility:hidden;unknown:9;mso-position-horizontal:center;"
        u"mso-position-horizontal-relative:margin;mso-position-vertical:absolute;"
        u"mso-position-vertical-relative:page;mso-wrap-distance-left:0;mso-wrap-distance-right:9pt;"
        u"mso-wrap-distance-top:2;mso-wrap-distance-bottom:3;v-text-anchor:middle;");
    const ShapePosition& position = placed->anchor.position;
    EXPECT_EQ(position.GetXOffset(), 200);
    EXPECT_EQ(position.GetYOffset(), 1440);
    EXPECT_EQ(position.GetZOrder(), -3);
    // No wrap element is given here, so the negative z-index of the absolutely placed shape
    // decides.
    EXPECT_EQ(position.GetWrapType(), ShapePositionValue::BEHIND_TEXT);
    EXPECT_TRUE(position.GetHidden());
    EXPECT_EQ(position.GetXAlignment(), AnchorValue::X_CENTER);
    EXPECT_EQ(position.GetHorizontalRelativeFrom(), AnchorValue::MARGIN);
    // The value "absolute" stands for no alignment, and the offset from margin-top is kept beside
    // it.
    EXPECT_EQ(position.GetYAlignment(), AnchorValue::Y_NONE);
    EXPECT_EQ(position.GetVerticalRelativeFrom(), AnchorValue::PAGE);
    EXPECT_EQ(position.GetDistanceLeft(), 0);
    EXPECT_EQ(position.GetDistanceRight(), 180);
    EXPECT_EQ(position.GetDistanceTop(), 2);
    EXPECT_EQ(position.GetDistanceBottom(), 3);

    const AutoShape& shape = placed->shape;
    // The margins go to the anchor, so the bounds start at 0, 0 and hold just the size: 100 * 20 =
    // 2000 by 50 * 20 = 1000.
    EXPECT_EQ(shape.GetBounds(), qro_drawing::ShapeBounds(0, 0, 2000, 1000));
    ASSERT_TRUE(shape.GetClientBounds());
    EXPECT_EQ(shape.GetClientBounds()->GetWidth(), 2000);
    EXPECT_EQ(shape.GetClientBounds()->GetHeight(), 1000);
    const auto& formats = part.document.GetDrawingGroupContainer().GetFormatManager();
    // The shape holds only an index; the format with the text anchor lies in the document's format
    // manager. The index has to exist before it can be used for the lookup, hence the ASSERT.
    ASSERT_TRUE(shape.HasTextFormatIndex());
    EXPECT_EQ(formats.GetTextFormats().Get(shape.GetTextFormatIndex())->GetAnchor(),
              qro_drawing::TextValue::ANCHOR_MIDDLE);
}

// A pixel counts 1440 / 96 = 15, so 240px give 3600; 2cm are 2 / 2.54 * 1440 = 1133.9, rounded to
// 1134; a pica has 12 points, so 1.5pc give 360. Case matters in names, so "Width" sets nothing.
// An empty value keeps the width set before it, and a part without a colon goes to the property
// ahead of it: "width:1pt;7pt" ends as 7 * 20 = 140.
TEST_F(WriteVMLLayoutHandlerTest, ReadsLengths) {
    const struct {
        const char16_t* style;
        float width;
    } cases[] = {
        {u"width:240px", 3600}, {u"width:2cm", 1134},
        {u"width:20mm", 1134},  {u"width:1.5pc", 360},
        {u"width: 10pt", 200},  {u"width:10pt ", 200},
        {u"width:.5in", 720},   {u"width:auto", 0},
        {u"width:t", 0},        {u"width:5pt;width:", 100},
        {u"width:12", 12},      {u"Width:12pt", 0},
        {u":5pt;;", 0},         {u"width:1pt;7pt", 140},
    };
    for (const auto& [style, width] : cases) {
        EXPECT_EQ(Place(style)->shape.GetBounds().width, width) << testing::PrintToString(style);
    }
}

// Negative angles are brought into the circle, so -90 becomes 270, and fractions are dropped. The
// suffix fd counts 65536ths of a degree: 5898240 / 65536 = 90. A flip by x alone behind the
// rotation mirrors the angle, 360 - 30 = 330, while a flip by both x and y leaves it at 30, as two
// mirrorings cancel out.
TEST_F(WriteVMLLayoutHandlerTest, TurnsShapes) {
    const struct {
        const char16_t* style;
        float rotation;
        bool horizontal, vertical;
    } cases[] = {
        {u"rotation:-90", 270, false, false},      {u"rotation:45.7", 45, false, false},
        {u"rotation:5898240fd", 90, false, false}, {u"rotation:-5898240fd", 270, false, false},
        {u"rotation:30;flip:x", 330, true, false}, {u"flip:y;rotation:30", 30, false, true},
        {u"rotation:30;flip:x y", 30, true, true},
    };
    for (const auto& [style, rotation, horizontal, vertical] : cases) {
        const auto placed = Place(style);
        EXPECT_EQ(placed->shape.GetRotation(), rotation) << testing::PrintToString(style);
        EXPECT_EQ(placed->shape.GetFlipHorizontal(), horizontal) << testing::PrintToString(style);
        EXPECT_EQ(placed->shape.GetFlipVertical(), vertical) << testing::PrintToString(style);
    }
}

// Without position:absolute the shape stays inline whatever its z-index. With it, a negative
// z-index means behind the text and a positive one in front, in whichever order the two properties
// come; with no z-index the text wraps in a square. The element "none" keeps the -5 behind the
// text and otherwise chooses the front, whereas topAndBottom overrules the z-index.
TEST_F(WriteVMLLayoutHandlerTest, ChoosesTheWrapping) {
    const struct {
        const char16_t* style;
        const char16_t* element;  // the type that it gives
        ShapePositionValue::WrapType type;
    } cases[] = {
        {u"z-index:-5", nullptr, ShapePositionValue::INLINE},
        {u"position:absolute", nullptr, ShapePositionValue::SQUARE},
        {u"position:absolute;z-index:-5", nullptr, ShapePositionValue::BEHIND_TEXT},
        {u"z-index:5;position:absolute", nullptr, ShapePositionValue::IN_FRONT_OF_TEXT},
        {u"position:absolute;z-index:-5", u"none", ShapePositionValue::BEHIND_TEXT},
        {u"position:absolute", u"none", ShapePositionValue::IN_FRONT_OF_TEXT},
        {u"position:absolute;z-index:-5", u"topAndBottom", ShapePositionValue::TOP_AND_BOTTOM},
    };
    for (const auto& [style, element, type] : cases) {
        const auto placed = Place(style);
        // The element has to follow the style, because the outcome of "none" depends on the
        // z-index read before.
        if (element)
            handler.HandleWrapType(placed->shape, element);
        EXPECT_EQ(placed->anchor.position.GetWrapType(), type) << testing::PrintToString(style);
    }
}

// The first pair of numbers is a move and each further pair a line. Input too short for that still
// gives a polygon, with two lines to 0, 0 at its end; the odd "1 2 3" keeps all its numbers in the
// move.
TEST_F(WriteVMLLayoutHandlerTest, ReadsWrapPolygons) {
    EXPECT_EQ(ReadPolygon(u"-5 0 -5 100 200 100"), "M-5,0L-5,100L200,100");
    EXPECT_EQ(ReadPolygon(u"1 2 3"), "M1,2,3L0,0L0,0");
    EXPECT_EQ(ReadPolygon(u"7"), "L0,0L0,0");
    EXPECT_EQ(ReadPolygon(u""), "L0,0L0,0");
}

// The two ends span the box, even when the line runs to the left. From 200, 400 to 100, 800 the
// offset is the smaller of each, 100 and 400, and the size is 200 - 100 = 100 by 800 - 400 = 400.
TEST_F(WriteVMLLayoutHandlerTest, PlacesLines) {
    const auto placed = Place(u"position:absolute");
    handler.HandleLineFrom(placed->shape, u"10pt,20pt");
    handler.HandleLineTo(placed->shape, u"5pt,40pt", {});
    EXPECT_EQ(placed->anchor.position.GetXOffset(), 100);
    EXPECT_EQ(placed->anchor.position.GetYOffset(), 400);
    EXPECT_EQ(placed->shape.GetBounds(), qro_drawing::ShapeBounds(0, 0, 100, 400));
    EXPECT_EQ(placed->shape.GetClientBounds()->GetHeight(), 400);
}

TEST_F(WriteVMLLayoutHandlerTest, LeavesOtherShapesAlone) {
    // Two shapes in one picture: each has bounds of its own, and the last one the position.
    AutoShape second;
    // Declared behind second, so the anchor in it, which ends up pointing at second, is destroyed
    // first.
    const auto first = Place(u"width:5pt");
    handler.HandleShapeStyle(second, u"width:7pt", css);
    EXPECT_EQ(first->shape.GetClientBounds()->GetWidth(), 100);
    EXPECT_EQ(second.GetClientBounds()->GetWidth(), 140);
    EXPECT_EQ(first->anchor.GetShape(), &second);

    // The handler still has the anchor of first, but a grouped shape must not move it: neither the
    // margin nor the wrap type may arrive there.
    AutoShape member;
    member.SetGrouped(true);
    handler.HandleShapeStyle(member, u"margin-left:5pt", css);
    handler.HandleWrapType(member, u"tight");
    EXPECT_EQ(first->anchor.position.GetXOffset(), 0);
    EXPECT_EQ(first->anchor.position.GetWrapType(), ShapePositionValue::INLINE);

    // Without an anchor there is nowhere to put a position, yet each of these calls has to return
    // normally, and the style makes no client bounds.
    handler.SetAnchor(nullptr);
    AutoShape loose;
    handler.HandleShapeStyle(loose, u"width:5pt", css);
    handler.HandleWrapCoords(loose, u"1 2 3 4");
    handler.HandleWrapType(loose, u"tight");
    handler.HandleLineFrom(loose, u"1,2");
    handler.HandleLineTo(loose, u"1,2", {});
    EXPECT_FALSE(loose.GetClientBounds());
}

}  // namespace
