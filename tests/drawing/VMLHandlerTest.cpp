/*
 * Reads VML shapes from the text of a header and checks the drawing objects that come out: type,
 * paint, place, outline, pictures, shadows and text. ReadPicture wraps a fragment in a w:pict, has
 * StoryPart read it and follows the shape node to the shape. Fills, lines and other formats are
 * reached through indexes into formats_, which GetFill and GetLine turn into pointers or null. The
 * path parser, the converter of adjust values and the colour functions are also called directly,
 * without a document. Lengths are mostly expected in twips, 20 to a point.
 */
#include "drawing/filter/vml/VMLHandler.h"

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "drawing/filter/AdjustValueConverter.h"
#include "drawing/filter/vml/VMLColors.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/VMLPathReader.h"
#include "support/StoryPart.h"
#include "text/formats/TextDirectionValue.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace {

using namespace qro_common;
using namespace qro_drawing;
using qro_drawing_filter::VMLShapeInfo;
using qro_graphics::Insets;
using Effect = ColorValue::Effect;

// Packs a colour as 0xRRGGBB, which is never negative, so the tests can use -1 for no colour at
// all.
int ToHex(ColorValue::Rgb color) {
    return color.red << 16 | color.green << 8 | color.blue;
}

int ToHex(const Color& color) {
    // Gives the base colour without its effects: a colour with a shade of 0.2 still yields its
    // unshaded value, so effects have to be checked separately.
    return ToHex(color.GetRGB(nullptr, nullptr));
}

// Pictures in the text of a header.
class VMLHandlerTest : public testing::Test {
protected:
    // The key is the Target of rId1 in ReadPicture, so a shape that names rId1 gets image index 7.
    VMLHandlerTest() { part_.context.images[u"media/image1.png"] = 7; }

    // The fragment has to yield a shape as the first node of the first paragraph, because the
    // casts below are not checked. Groups are read with this method directly, since ReadShape
    // expects an AutoShape.
    Shape* ReadPicture(const std::string& content) {
        const qro_write::Story* story =
            part_.ReadHeader("<w:p><w:r><w:pict>" + content + "</w:pict></w:r></w:p>",
                             {{"word/_rels/header1.xml.rels",
                               "<Relationships><Relationship Id='rId1' Target='media/image1.png'/>"
                               "</Relationships>"}});
        auto* paragraph =
            static_cast<qro_text::CompositeNode*>(story->GetRootNode()->GetChildNode(0));
        const auto* node = static_cast<const qro_write::ShapeNode*>(paragraph->GetChildNode(0));
        // Copied into the fixture, so it describes the shape of the latest read. A test has to
        // look at it before it reads the next one.
        position_ = node->GetShapePosition();
        return drawings_.FindShape(node->GetShapeId());
    }
    AutoShape& ReadShape(const std::string& content) {
        return *ReadPicture(content)->AsAutoShape();
    }
    // Null for a shape without one.
    const FillFormat* GetFill(const Shape& shape) const {
        return shape.HasFillFormatIndex()
                   ? formats_.GetFillFormats().Get(shape.GetFillFormatIndex())
                   : nullptr;
    }
    const LineFormat* GetLine(const Shape& shape) const {
        return shape.HasLineFormatIndex()
                   ? formats_.GetLineFormats().Get(shape.GetLineFormatIndex())
                   : nullptr;
    }

    // Declared before the references below, which are bound to its document while the fixture is
    // built.
    test_support::StoryPart part_;
    const qro_write::DrawingGroupContainer& drawings_ = part_.document.GetDrawingGroupContainer();
    const FormatManager& formats_ = drawings_.GetFormatManager();
    qro_write::ShapePosition position_;
};

TEST_F(VMLHandlerTest, GivesShapesTheirTypeAndPaint) {
    constexpr int NONE = -1;
    // The type turns the fill off, and its stroke, lock and shadow are there to show that they do
    // not pass on to shapes. The second type has a number that stands for no preset.
    const std::string types =
        "<v:shapetype id='_x0000_t202' o:spt='202' filled='f'><v:stroke joinstyle='bevel'/>"
        "<o:lock aspectratio='t'/><v:shadow on='t'/></v:shapetype>"
        "<v:shapetype id='odd' o:spt='-9999'/>";
    // Line widths are in twips: v:shape starts with 15, which is 0.75pt, and the other elements
    // with 20, while '1.5pt' gives 30. A v:fill element overrides the attributes of its shape, so
    // on='t' beats filled='f'. Open outlines such as v:polyline and v:arc have no fill until a
    // fillcolor asks for one, and an empty v:fill does not undo filled='f'. A v:curve without
    // points becomes a RECT with neither line nor fill.
    const struct {
        std::string shape;
        ShapeValue::ShapeType type;
        float lineWidth;
        int lineColor;
        int fillColor;
    } cases[] = {
        {"<v:shape/>", ShapeValue::CUSTOM, 15, 0, 0xFFFFFF},
        {"<v:shape type='#_x0000_t202' strokeweight='1.5pt'/>", ShapeValue::TEXT_BOX, 30, 0, NONE},
        {"<v:shape type='#_x0000_t202' filled='t' stroked='f'/>", ShapeValue::TEXT_BOX, 0, NONE,
         0xFFFFFF},
        {"<v:shape type='#odd'/>", ShapeValue::CUSTOM, 15, 0, 0xFFFFFF},
        {"<v:shape o:spt='100' fillcolor='#4f81bd [3204]'/>", ShapeValue::CUSTOM, 15, 0, 0x4F81BD},
        // Their definitions were not read.
        {"<v:shape type='#_x0000_t75'/>", ShapeValue::PICTURE_FRAME, 0, NONE, NONE},
        {"<v:shape type='#_x0000_t13'/>", ShapeValue::ARROW, 15, 0, 0xFFFFFF},
        {"<v:shape type='_x0000_t136'/>", ShapeValue::TEXT_PLAIN_TEXT, 15, 0, 0xFFFFFF},
        {"<v:shape type='_x0000_t202'/>", ShapeValue::TEXT_BOX, 15, 0, NONE},
        {"<v:rect fillcolor='red [10]' strokecolor='#f00'/>", ShapeValue::RECT, 20, 0xFF0000,
         0xFF0000},
        {"<v:rect fillcolor='red'><v:fill on='false'/></v:rect>", ShapeValue::RECT, 20, 0, NONE},
        {"<v:rect fillcolor='blue'><v:fill color='red'/></v:rect>", ShapeValue::RECT, 20, 0,
         0xFF0000},
        {"<v:rect fillcolor='red' filled='f'><v:fill on='t'/></v:rect>", ShapeValue::RECT, 20, 0,
         0xFF0000},
        {"<v:oval fillcolor='window' stroked='false'/>", ShapeValue::ELLIPSE, 0, NONE, 0xFFFFFF},
        {"<v:line strokecolor='blue' strokeweight='2pt'/>", ShapeValue::LINE, 40, 0x0000FF, NONE},
        {"<v:polyline points='0,0,9,9' strokecolor='green' strokeweight='3pt'/>",
         ShapeValue::CUSTOM, 60, 0x008000, NONE},
        {"<v:arc strokecolor='red'/>", ShapeValue::CUSTOM, 20, 0xFF0000, NONE},
        {"<v:arc fillcolor='red'/>", ShapeValue::CUSTOM, 20, 0, 0xFF0000},
        {"<v:curve from='0,0' to='9pt,9pt' fillcolor='#00f'/>", ShapeValue::CUSTOM, 20, 0,
         0x0000FF},
        {"<v:polyline points='0,0,9,9' fillcolor='red'/>", ShapeValue::CUSTOM, 20, 0, 0xFF0000},
        {"<v:polyline points='0,0,9,9' fillcolor='red' filled='f'/>", ShapeValue::CUSTOM, 20, 0,
         NONE},
        {"<v:polyline points='0,0,9,9' filled='f'><v:fill/></v:polyline>", ShapeValue::CUSTOM, 20,
         0, NONE},
        {"<v:curve/>", ShapeValue::RECT, 0, NONE, NONE},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.shape);
        const AutoShape& shape = ReadShape(types + expected.shape);
        EXPECT_EQ(shape.GetShapeType(), expected.type);
        const LineFormat* line = GetLine(shape);
        // A missing line counts as width 0, and the check of the colour tells it from a line that
        // is there but has no width.
        EXPECT_EQ(line ? line->GetWidth() : 0, expected.lineWidth);
        EXPECT_EQ(line ? ToHex(line->GetFillFormat().GetColor()) : NONE, expected.lineColor);
        const FillFormat* fill = GetFill(shape);
        EXPECT_EQ(fill ? ToHex(fill->GetColor()) : NONE, expected.fillColor);
        EXPECT_FALSE(shape.GetLockAspectRatio() || shape.HasOuterShadowFormatIndex())
            << "what a shape type says of itself is for no shape";
    }
    // The suffix f means 65536ths: 13107 / 65536 is 0.199997, which becomes 19999 of 100000
    // because the rest is cut off, not rounded.
    EXPECT_EQ(ReadShape("<v:roundrect arcsize='13107f'/>").GetAdjustValue()->GetValue(0), 19999);
    // The id alone marks the shape as a watermark.
    EXPECT_TRUE(ReadShape("<v:shape id='PowerPlusWaterMarkObject1'/>").GetWatermark());
}

// Programs say it on the shape or on an element of its own, and count in different units.
TEST_F(VMLHandlerTest, ReadsColorsAndWidthsOfLines) {
    constexpr int NONE = -1;
    // A large number without a unit is in EMU, 38100 / 635 = 60, but a plain 1 gives the 20 twips
    // of one point. At 96 pixels to the inch, 2px is 1.5pt or 30 twips. The v:stroke element
    // overrides the shape, but its colour alone does not bring back a line that stroked='f' turned
    // off. A width of 3e-5mm comes out as 0, and the line is still there, with colour 0 and not
    // NONE. 'fill' in a stroke colour needs the fill of the shape to be known by then.
    const struct {
        std::string shape;
        std::string stroke;
        float width;
        int color;
    } cases[] = {
        {"", "color='#ff0000' weight='38100'", 60, 0xFF0000},
        {"", "on='f'", 0, NONE},
        {"stroked='f'", "on='t' color='blue' weight='2px'", 30, 0x0000FF},
        {"stroked='f'", "color='blue'", 0, NONE},
        {"strokecolor='red' strokeweight='3pt'", "joinstyle='round'", 60, 0xFF0000},
        {"strokeweight='38100'", "", 60, 0},
        {"strokeweight='1'", "", 20, 0},
        {"strokeweight='1mm'", "color='windowText'", 56.7f, 0},
        {"strokeweight='3e-5mm'", "", 0, 0},
        {"fillcolor='#010203'", "color='fill darken(255)'", 20, 0x010203},
    };
    for (const auto& expected : cases) {
        const std::string text =
            "<v:rect " + expected.shape + "><v:stroke " + expected.stroke + "/></v:rect>";
        const LineFormat* line = GetLine(ReadShape(text));
        // The tolerance is a few units in the last place, so 1mm has to come out as 56.7 and not
        // as the exact 56.693.
        EXPECT_FLOAT_EQ(line ? line->GetWidth() : 0, expected.width) << text;
        EXPECT_EQ(line ? ToHex(line->GetFillFormat().GetColor()) : NONE, expected.color) << text;
    }
}

TEST_F(VMLHandlerTest, PlacesMembersOfGroups) {
    // The group's own size has units, while the plain numbers of its members count in the
    // coordinates set by coordorigin and coordsize.
    const GroupShape& group = *ReadPicture(
                                   "<v:group style='width:100pt;height:1in' coordorigin='10,20' "
                                   "coordsize='1000,2000'><v:rect id='a' style='left:5;top:0.5in;"
                                   "width:7;height:8;rotation:90;flip:x'/>"
                                   "<v:line from='30,5' to='10,20'/></v:group>")
                                   ->AsGroupShape();
    // In twips: 100pt * 20 = 2000, and 1in = 1440.
    EXPECT_EQ(group.GetBounds(), ShapeBounds(0, 0, 2000, 1440));
    EXPECT_EQ(group.GetChildBounds(), ShapeBounds(10, 20, 1000, 2000));
    ASSERT_EQ(group.GetChildCount(), 2);
    const Shape& rect = *group.GetChild(0);
    // Plain numbers stay as they are, but a length with a unit is converted even inside a group:
    // 0.5in = 720.
    EXPECT_EQ(rect.GetBounds(), ShapeBounds(5, 720, 7, 8));
    // Mirroring on one axis reverses the sense of the rotation, so 90 becomes 360 - 90 = 270.
    EXPECT_EQ(rect.GetRotation(), 270);
    EXPECT_TRUE(rect.GetFlipHorizontal() && !rect.GetFlipVertical());
    const Shape& line = *group.GetChild(1);
    // The box starts at the smaller of each pair, x 10 and y 5, and the flips keep the direction:
    // the line runs from x 30 back to 10, hence the horizontal flip, and y grows from 5 to 20,
    // hence no vertical one.
    EXPECT_EQ(line.GetBounds(), ShapeBounds(10, 5, 20, 15));
    EXPECT_TRUE(line.GetFlipHorizontal() && !line.GetFlipVertical());
    // Members of groups are registered by id as well, with the address of the final shape.
    EXPECT_EQ(part_.vmlHandler.GetShapesById().at(u"a"), &rect);
}

// Commands as numbers, operands with the sign that they have in VML.
std::string Describe(const ShapePath& path) {
    std::string text;
    for (int i = 0; i < path.GetSegmentCount(); ++i) {
        const Segment& segment = *path.GetSegment(i);
        text += (i ? " " : "") + std::to_string(segment.GetType()) + ':';
        for (int j = 0; j < segment.GetArgumentCount(); ++j) {
            const Argument* argument = segment.GetArgument(j);
            text += j ? "," : "";
            if (const auto* value = dynamic_cast<const Value*>(argument))
                text += std::to_string(value->GetValue());
            else if (const auto* adjust = dynamic_cast<const AdjustIndex*>(argument))
                text += '#' + std::to_string(adjust->GetIndex());
            else
                text +=
                    '@' + std::to_string(static_cast<const FormulaIndex*>(argument)->GetIndex());
        }
    }
    return text;
}

TEST(VMLPathReaderTest, ReadsOutlines) {
    // An operand that is left out counts as 0, so 'm,l,21600' gives 0,0 and then 0,21600. The
    // signs @, # and - start a new operand without a comma, as in '@1@2#3'. Each e ends a path,
    // and more text after it starts another. In the case with wr, ha adds no segment, so its
    // numbers 3 and 4 go to the qx before it.
    const struct {
        const char16_t* text;
        std::vector<std::string> paths;
    } cases[] = {
        {u"m,l,21600r21600,l21600,xe", {"1:0,0 2:0,21600 7:21600,0 2:21600,0 4: 5:"}},
        {u"m@0,l@1@2#3e", {"1:@0,0 2:@1,@2,#3 5:"}},
        {u"m,@0l@1,@2,#3, 4,,@5 , 6xe", {"1:0,@0 2:@1,@2,#3,4,0,@5,6 4: 5:"}},
        {u"m 0,0 l 10,0 10 , 20 @1 30\n-5 x e", {"1:0,0 2:10,0,10,20,@1,30,-5 4: 5:"}},
        {u"m0,0l10,10em5,5l6,6e", {"1:0,0 2:10,10 5:", "1:5,5 2:6,6 5:"}},
        {u"m0,0 l100,100 x e", {"1:0,0 2:100,100 4: 5:"}},
        {u"m0,0l10,10nfe", {"1:0,0 2:10,10 9: 5:"}},
        {u"wr0,0,10,10,0,5,10,5qx1,2ha3,4q", {"16:0,0,10,10,0,5,10,5 17:1,2,3,4 19: 5:"}},
        // Nothing to give the numbers to, and no second letter.
        {u"1,2,@a", {"14: 5:"}},
        {u"", {"5:"}},
    };
    for (const auto& expected : cases) {
        std::vector<std::string> paths;
        // ParsePath splits the text at each e and returns one path for each piece.
        for (const auto& path : VMLPathReader::ParsePath(expected.text))
            paths.push_back(Describe(*path));
        EXPECT_EQ(paths, expected.paths) << qro_base::ToUtf8(expected.text);
    }
    // ParseVmlPath puts everything into the one path it is given, so an end command, 5, can stand
    // in the middle. For text without an x or e, it adds a close and an end after a line, but only
    // an end after qb.
    const std::pair<const char16_t*, std::string> strokes[] = {
        {u"m0,0l100,100", "1:0,0 2:100,100 4: 5:"},
        {u"m0,0qb10,10,20,0", "1:0,0 19:10,10,20,0 5:"},
        {u"m1,1em2,2x", "1:1,1 5: 1:2,2 4: 5:"},
    };
    for (const auto& [text, commands] : strokes) {
        ShapePath path;
        VMLPathReader::ParseVmlPath(text, path);
        EXPECT_EQ(Describe(path), commands);
    }
}

TEST_F(VMLHandlerTest, ReadsOutlinesOfShapes) {
    // The formulas refer to each other by position: @0 is the first adjust value, 5, @1 adds the
    // width and takes away 3, and @3 builds on @2, whose 'odd' is no known operation. The two
    // spaces in @1 must not shift its operands.
    const AutoShape& shape = ReadShape(
        "<v:shape coordsize='200,100' adj='5,,7' path='m@1,0l@3#2xe'><v:formulas>"
        "<v:f eqn='val #0'/><v:f eqn='sum @0  width 3'/><v:f eqn='odd 1 2'/>"
        "<v:f eqn='prod @2 height 1'/></v:formulas>"
        "<v:path textboxrect='0,@1,200,100;1,2,3,4'/></v:shape>");
    ASSERT_EQ(shape.GetShapeType(), ShapeValue::CUSTOM);
    const GeometryProperties& geometry = *shape.GetGeometry();
    ASSERT_EQ(geometry.GetShapePathCount(), 1);
    const ShapePath& path = *geometry.GetShapePath(0);
    EXPECT_EQ(path.GetCoordinateSpace()->GetRect(), qro_graphics::Rect(0, 0, 200, 100));
    EXPECT_EQ(Describe(path), "1:@1,0 2:@3,#2 4: 5:");
    // Formulas can be worked out only with all three: the formulas themselves, the adjust values
    // they name and the space that gives width and height.
    GeometryContext context;
    context.formulas = geometry.GetFormulas();
    context.adjustValue = shape.GetAdjustValue();
    context.coordinateSpace = path.GetCoordinateSpace();
    EXPECT_EQ(context.GetFormulaResult(1, true), 5 + 200 - 3);
    // The unknown @2 counts as 0, so @3 is 0 * 100 / 1. Were @2 dropped, 'prod' would move to
    // index 2 and path operands such as @3 would point past the end.
    EXPECT_EQ(context.GetFormulaResult(3, true), 0) << "an unknown formula keeps its place";
    // Puts the top and bottom of the text box into a path made for the purpose, so that Describe
    // can print them. They are cloned, which keeps the geometry's own arguments out of that path.
    // Only the first of the two rectangles in textboxrect is used, with top @1 and bottom 100.
    EXPECT_EQ(Describe([&] {
                  ShapePath edges;
                  edges.AddSegment(new MoveTo);
                  edges.GetSegment(0)->AddArgument(geometry.GetTextBoxRect()->GetTop()->Clone(),
                                                   geometry.GetTextBoxRect()->GetBottom()->Clone());
                  return edges;
              }()),
              "1:@1,100");

    const AutoShape& moved =
        ReadShape("<v:shape coordorigin='5,6' coordsize='20,10' path='m5,6l25,16e'/>");
    // The origin moves the coordinate space and leaves the numbers in the path alone.
    EXPECT_EQ(moved.GetGeometry()->GetShapePath(0)->GetCoordinateSpace()->GetRect(),
              qro_graphics::Rect(5, 6, 20, 10));

    // The preset gives the adjust values that are left out, and no more than it has.
    const AutoShape& smiley = ReadShape("<v:shape type='#_x0000_t96' adj='15510,9'/>");
    // This preset has one adjust value, so the 9 is dropped.
    EXPECT_EQ(smiley.GetAdjustValue()->GetValues(), std::vector{15510});
    const AutoShape& bent = ReadShape("<v:shape type='#_x0000_t96' adj=',9' path='m0,0e'/>");
    // A path of its own makes the shape CUSTOM, but the preset named by its type still fills in
    // the first adjust value, 17520.
    EXPECT_EQ(bent.GetShapeType(), ShapeValue::CUSTOM);
    EXPECT_EQ(bent.GetAdjustValue()->GetValues(), std::vector{17520});

    // Points may be separated by commas, by spaces or by a mix of both, and must give the same
    // outline.
    for (const char* points :
         {"10pt,20pt 30pt,50pt  20pt , 20pt ", "10pt,20pt,30pt,50pt,20pt,20pt"}) {
        const AutoShape& shape = ReadShape(std::string("<v:polyline points='") + points + "'/>");
        // The points become twips relative to the top left corner of the outline: 10pt,20pt is
        // 200,400 and turns into 0,0, and 30pt,50pt turns into 600 - 200, 1000 - 400.
        EXPECT_EQ(Describe(*shape.GetGeometry()->GetShapePath(0)), "1:0,0 2:400,600 2:200,0 5:");
    }
    const AutoShape& line = ReadShape("<v:polyline points='10pt,20pt,30pt,50pt,20pt,20pt'/>");
    EXPECT_EQ(line.GetBounds(), ShapeBounds(0, 0, 400, 600));
    // The corner that was taken off the points is not lost but becomes the position of the shape.
    EXPECT_EQ(position_.GetXOffset(), 200);
    EXPECT_EQ(position_.GetYOffset(), 400);
    EXPECT_TRUE(GetLine(line));

    const AutoShape& arc = ReadShape("<v:arc startangle='90' endangle='0'/>");
    // The angles become points on a square of 21600: the arc runs from the middle of the top edge,
    // 10800,0, to the middle of the right edge, 21600,10800.
    EXPECT_EQ(Describe(*arc.GetGeometry()->GetShapePath(0)),
              "16:0,0,21600,21600,10800,0,21600,10800 5:");
    const AutoShape& curve = ReadShape(
        "<v:curve from='10pt,20pt' control1='20pt,60pt' control2='30pt,10pt' to='50pt,20pt'/>");
    // The control points count for the box too. In twips the smallest x is 200, from the start,
    // and the smallest y is 200, from control2, so the start 200,400 becomes 0,200.
    EXPECT_EQ(Describe(*curve.GetGeometry()->GetShapePath(0)),
              "1:0,200 3:200,1000,400,0,800,200 5:");
    // The height of 1000 is the span of the control points, from y 200 to y 1200.
    EXPECT_EQ(curve.GetBounds(), ShapeBounds(0, 0, 800, 1000));

    // Their corners count to 100000.
    EXPECT_EQ(
        ReadShape("<v:shapetype id='_x0000_t2' o:spt='2'/><v:shape type='#_x0000_t2' adj='5400'/>")
            .GetAdjustValue()
            ->GetValues(),
        std::vector{25000});
    // Spaces and line breaks around names, values and semicolons must not hide a property: 80pt is
    // 1600 and 40pt is 800.
    EXPECT_EQ(ReadShape("<v:rect style=' position : absolute; width:80pt ;\n height:40pt; '/>")
                  .GetBounds(),
              ShapeBounds(0, 0, 1600, 800));
}

TEST_F(VMLHandlerTest, ReadsGradients) {
    // Without an angle the direction is 270, and a VML angle is subtracted from that: 270 + 135 =
    // 405, which is 45. The first colour is the fillcolor, red, and the second is white unless
    // color2 says otherwise. A focus of 50% puts red in the middle and color2 at both ends. In the
    // list of colours, 32768f is half of 65536, and the entry at 1 gives way to color2, so teal
    // does not show up.
    const struct {
        std::string fill;
        GradientFillValue::GradientType type;
        int degrees;
        // Positions in percent, and colours.
        std::vector<std::pair<int, int>> stops;
    } cases[] = {
        {"type='gradient'", GradientFillValue::LINEAR, 270, {{0, 0xFF0000}, {100, 0xFFFFFF}}},
        {"type='gradient' color2='blue' angle='-135' focus='50%'",
         GradientFillValue::LINEAR,
         45,
         {{0, 0x0000FF}, {50, 0xFF0000}, {100, 0x0000FF}}},
        {"type='gradient' color2='fill darken(0)' colors='0 lime;32768f #0000ff;1 teal'",
         GradientFillValue::LINEAR,
         270,
         {{0, 0xFF0000}, {0, 0x00FF00}, {50, 0x0000FF}, {100, 0xFF0000}}},
        {"type='gradientRadial' focusposition='.5,.5' focussize=''",
         GradientFillValue::RECT,
         270,
         {{0, 0xFF0000}, {100, 0xFFFFFF}}},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.fill);
        const FillFormat* fill =
            GetFill(ReadShape("<v:rect fillcolor='red'><v:fill " + expected.fill +
                              "><o:fill type='gradientUnscaled'/></v:fill></v:rect>"));
        ASSERT_TRUE(fill && fill->GetGradientFill());
        EXPECT_EQ(fill->GetFillType(), FillFormat::GRADIENT);
        const GradientFill& gradient = *fill->GetGradientFill();
        EXPECT_EQ(gradient.GetGradientType(), expected.type);
        // Angles are kept in 60000ths of a degree.
        EXPECT_EQ(gradient.GetAngle(), expected.degrees * 60000);
        // The nested o:fill asks for gradientUnscaled.
        EXPECT_FALSE(gradient.GetScaled());
        std::vector<std::pair<int, int>> stops;
        // Positions run from 0 to 1 and are compared as whole percent.
        for (const GradientStop& stop : gradient.GetGradientStops())
            stops.emplace_back(static_cast<int>(stop.GetPosition() * 100), ToHex(stop.GetColor()));
        EXPECT_EQ(stops, expected.stops);
        // A focus position of .5,.5 leaves half of each side, 50000 of 100000, so the gradient
        // closes in on the centre.
        if (expected.type == GradientFillValue::RECT)
            EXPECT_EQ(gradient.GetFillToRect(), Insets(50000, 50000, 50000, 50000));
    }
}

TEST_F(VMLHandlerTest, ReadsPictures) {
    // The imagedata makes the shape a picture frame, while its fill holds the same image in a
    // separate format, so each has settings of its own.
    const AutoShape& shape = ReadShape(
        "<v:shape stroked='f'><v:fill type='frame' r:id='rId1' opacity='.5'/>"
        "<v:imagedata r:id='rId1' cropleft='6554f' gain='2' blacklevel='.1'/></v:shape>");
    EXPECT_EQ(shape.GetShapeType(), ShapeValue::PICTURE_FRAME);
    const ImageFormat& image = *formats_.GetImageFormats().Get(shape.GetImageFormatIndex());
    EXPECT_EQ(image.GetImageIndex(), 7);
    // 6554 / 65536 is just above 0.1, so the test needs the tolerance.
    EXPECT_NEAR(image.GetCrop().left, 0.1f, 1e-4);
    EXPECT_EQ(image.GetEffectKind(), ImageFormat::LUMINANCE);
    // A gain of 2 becomes a contrast of 1 - 1/2 = 0.5, and a black level of .1 becomes a
    // brightness of twice that.
    EXPECT_EQ(image.GetLuminanceContrast(), 0.5f);
    EXPECT_EQ(image.GetLuminanceBrightness(), 0.2f);
    const FillFormat& fill = *GetFill(shape);
    ASSERT_TRUE(fill.GetImageFill());
    EXPECT_EQ(fill.GetFillType(), FillFormat::PICTURE);
    EXPECT_EQ(fill.GetImageFill()->GetMode(), ImageFill::STRETCH);
    EXPECT_EQ(fill.GetColor().GetAlpha(), 0.5f);

    // An id that leads to no image must leave the shape without an image format and must not stop
    // the reading.
    for (const char* id : {"rId2", ""}) {
        const std::string missing = std::string(" r:id='") + id + "'/>";
        const AutoShape& plain = ReadShape("<v:rect><v:fill type='pattern'" + missing +
                                           "<v:imagedata" + missing + "</v:rect>");
        EXPECT_FALSE(plain.HasImageFormatIndex());
    }
}

TEST_F(VMLHandlerTest, ReadsLinesAndShadows) {
    const AutoShape& shape = ReadShape(
        "<v:line><v:stroke dashstyle='dashDot' endarrow='block' endarrowwidth='wide' "
        "endarrowlength='short' endcap='round' linestyle='thinThin'/>"
        "<v:shadow on='t' color='red' opacity='32768f' offset='2pt,2pt' origin='-.5,-.5' "
        "matrix='66847f,,,6554f'/></v:line>");
    const LineFormat& line = *GetLine(shape);
    EXPECT_EQ(line.GetDashStyle(), LineValue::DASH_DASH_DOT);
    EXPECT_EQ(line.GetEndArrowHead(), LineValue::ARROW_HEAD_TRIANGLE);
    EXPECT_EQ(line.GetEndArrowWidth(), LineValue::ARROW_WIDTH_LG);
    EXPECT_EQ(line.GetEndArrowLength(), LineValue::ARROW_LENGTH_SM);
    EXPECT_EQ(line.GetCapStyle(), LineValue::CAP_RND);
    EXPECT_EQ(line.GetCompoundStyle(), LineValue::COMPOUND_DBL);
    // The names are matched whatever the case of their letters, and a pattern of numbers such as
    // '1 1' is mapped to a named style.
    const std::pair<const char*, LineValue::DashStyle> dashes[] = {
        {"shortdash", static_cast<LineValue::DashStyle>(1)},
        {"longDash", static_cast<LineValue::DashStyle>(7)},
        {"longdashdotdot", static_cast<LineValue::DashStyle>(10)},
        {"1 1", LineValue::DASH_SYS_DOT},
    };
    for (const auto& [word, style] : dashes) {
        const std::string stroke = std::string("<v:stroke dashstyle='") + word + "'/>";
        EXPECT_EQ(GetLine(ReadShape("<v:line>" + stroke + "</v:line>"))->GetDashStyle(), style);
    }
    const OuterShadowFormat& shadow =
        *formats_.GetOuterShadowFormats().Get(shape.GetOuterShadowFormatIndex());
    EXPECT_TRUE(shadow.GetEnabled());
    EXPECT_EQ(ToHex(shadow.GetColor()), 0xFF0000);
    EXPECT_EQ(shadow.GetColor().GetAlpha(), 0.5f);
    // The offset is 2pt each way, or 25400 EMU, so the distance is the diagonal: 25400 * 1.41421 =
    // 35921. Equal offsets give the 45 degrees below.
    EXPECT_EQ(shadow.GetDistance(), 35921);
    EXPECT_EQ(shadow.GetDirection(), 45 * 60000);
    // An origin of -.5,-.5 is the top left corner, counted from the centre.
    EXPECT_EQ(shadow.GetAlignment(), RectAlignmentValue::TL);
    // The first and fourth entries of the matrix are the scales: 66847 / 65536 = 1.02 and 6554 /
    // 65536 = 0.1. The empty ones between them must keep their places.
    EXPECT_NEAR(shadow.GetXScale(), 1.02f, 1e-4);
    EXPECT_NEAR(shadow.GetYScale(), 0.1f, 1e-4);
}

TEST_F(VMLHandlerTest, ReadsTexts) {
    const AutoShape& box = ReadShape(
        "<v:rect id='a' style='v-text-anchor:middle'><v:textbox inset='1pt,,.5in' style='"
        "layout-flow:vertical;mso-layout-flow-alt:bottom-to-top;mso-fit-shape-to-text:t;"
        "mso-next-textbox:#b'/></v:rect>");
    const TextFormat& format = *formats_.GetTextFormats().Get(box.GetTextFormatIndex());
    // VML lists left, top, right, bottom, but Insets starts with the top. Thus 1pt is the second
    // number, 20, .5in is the last, 720, and the two that are left out get 72.
    EXPECT_EQ(format.GetInsets(), Insets(72, 20, 72, 720));
    EXPECT_EQ(format.GetAnchor(), TextValue::ANCHOR_MIDDLE);
    // The layout flow says only that the text is vertical. The alternative flow turns it to
    // bottom-to-top, so both have to be read.
    EXPECT_EQ(format.GetTextFlow(), qro_text::TextDirectionValue::BT_LR);
    EXPECT_TRUE(format.GetFitShapeToText());
    // Stored under the id of the following box without its #, which works even though no shape 'b'
    // has been read.
    EXPECT_EQ(part_.vmlHandler.GetNextTextBoxes().at(u"b"), &box);

    const AutoShape& word = ReadShape(
        "<v:shape type='#_x0000_t136'><v:imagedata r:id='rId1'/>"
        "<v:textpath style='font-family:&quot;Arial&quot;;font-size:1pt;font-weight:700;"
        "font-style:italic' trim='t' string='DRAFT'/>"
        "</v:shape>");
    const GeoTextFormat& text = *formats_.GetGeoTextFormats().Get(word.GetGeoTextFormatIndex());
    // The font name is in escaped quotes, so the style has to be split after the XML has been
    // decoded. A weight of 700 counts as bold, and 1pt is kept as 20.
    EXPECT_EQ(text.GetText(), u"DRAFT");
    EXPECT_EQ(text.GetFontSize(), 20);
    EXPECT_TRUE(text.GetBold() && text.GetItalic() && text.GetTrimmed());
    // The shape is text by its type, so the imagedata does not turn it into a picture.
    EXPECT_FALSE(word.HasImageFormatIndex());
}

// VML measures in 21600ths of the shape, while the result is in 100000ths, for arrow heads of the
// shorter side. 16200 leaves a head of 5400, a quarter of the width: 500 of 2000 is half of the
// height 1000, so nearly 50000, but with a width of 500 it is a quarter of the shorter side.
// Fractions are cut off, hence 49998 and 24999. For CALLOUT90 each pair is swapped: 2000 / 21600
// gives 9259 and comes before the 4629 of 1000.
TEST(AdjustValueConverterTest, CountsAsDrawingMLDoes) {
    const struct {
        ShapeValue::ShapeType type;
        float width;
        std::vector<int> vml;
        std::vector<int> converted;
    } cases[] = {
        {ShapeValue::ARROW, 2000, {16200, 5400}, {50000, 49998}},
        {ShapeValue::ARROW, 500, {16200, 5400}, {50000, 24999}},
        {ShapeValue::CALLOUT90, 1000, {1000, 2000}, {0, 0, 9259, 4629}},
        // The box takes two thirds, counted from the right.
        {ShapeValue::LEFT_ARROW_CALLOUT,
         1000,
         {7200, 5400, 3600, 8100},
         {24999, 25000, 16666, 66666}},
        {ShapeValue::ROUND_RECT, 1000, {16667}, {16667}},
        {ShapeValue::SMILEY_FACE, 1000, {}, {-66060}},
        {ShapeValue::DONUT, 1000, {5400}, {}},
        {ShapeValue::CURVED_RIGHT_ARROW, 500, {10800, 21600, 0}, {100000, 100000, 100000}},
    };
    for (const auto& expected : cases) {
        AutoShape shape(expected.type, true, false);
        // The height is 1000 for all cases, so the width decides which side is the shorter one.
        shape.SetSize(expected.width, 1000);
        // Handed over to the shape below and not deleted here.
        auto* values = new AdjustValue;
        values->SetValues(expected.vml);
        shape.SetAdjustValue(values);
        const auto converted = qro_drawing_filter::AdjustValueConverter::GetToMlAdjustValue(shape);
        // A shape without values to convert, such as DONUT, still gives an object, with an empty
        // list.
        ASSERT_TRUE(converted);
        EXPECT_EQ(converted->GetValues(), expected.converted) << expected.type;
    }
}

TEST(VMLColorsTest, ReadsNumbersNamesAndFunctions) {
    // Three digits are doubled, so 0f8 is 00FF88, and a bracketed index after the colour is
    // ignored.
    const std::pair<const char16_t*, int> plain[] = {
        {u"#00FF00", 0x00FF00}, {u"#0f8 [3204]", 0x00FF88}, {u"navy", 0x000080}, {u"", 0}};
    for (const auto& [text, rgb] : plain)
        EXPECT_EQ(ToHex(qro_drawing_filter::HandleRgbColor(text)), rgb);

    VMLShapeInfo shape;
    // Fill and line get different colours, so the result shows which of them a function started
    // from.
    shape.GetFill().SetColor(ColorValue::Rgb(1, 2, 3));
    shape.GetLine().GetFillFormat().SetColor(ColorValue::Rgb(4, 5, 6));
    // The argument counts to 255: 51 / 255 is a shade of 0.2 and 102 / 255 a tint of 0.4.
    // 'lineOrFill' takes the line here, 4, 5, 6. A name that is not known leaves the colour as it
    // was.
    const struct {
        const char16_t* text;
        int rgb;
        float shade;
        float tint;
    } functions[] = {
        {u"fill darken(51)", 0x010203, 0.2f, 0},
        {u"lineOrFill lighten(102)", 0x040506, 0, 0.4f},
        {u"buttonFace [15]", 0x070809, 0, 0},
        {u"darken(", 0xFFFFFF, 0, 0},
        {u"black [3200]", 0, 0, 0},
        {u"red [0]", 0xFF0000, 0, 0},
        {u"lighten(((((", 0x070809, 0, 0},
    };
    for (const auto& expected : functions) {
        // A starting colour that no case asks for, so 0x070809 in the result means that
        // HandleColor left it unchanged.
        Color color(ColorValue::Rgb(7, 8, 9));
        qro_drawing_filter::HandleColor(expected.text, shape, color);
        // Both start at 0, the value expected of a colour without the effect.
        float shade = 0;
        float tint = 0;
        color.GetEffect(shade, Effect::SHADE);
        color.GetEffect(tint, Effect::TINT);
        EXPECT_EQ(ToHex(color), expected.rgb) << qro_base::ToUtf8(expected.text);
        EXPECT_EQ(shade, expected.shade);
        EXPECT_EQ(tint, expected.tint);
    }
}

}  // namespace
