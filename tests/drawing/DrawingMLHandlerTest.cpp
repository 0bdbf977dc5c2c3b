/*
 * These tests put pieces of DrawingML into the header of a document, have the whole part read and
 * look at the shape that comes out. A shape holds indexes, not formats, so the helpers fetch its
 * fill, line and other formats from the pools of the document's FormatManager. The cases cover
 * pictures, groups, geometries, colours, fills, lines, effects, theme styles, text, charts and
 * diagrams. The last one feeds elements in wrong places and numbers beyond all limits.
 */
#include "drawing/filter/drawingml/DrawingMLHandler.h"

#include <gtest/gtest.h>

#include "common/colors/ThemeManager.h"
#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ChartImporter.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "support/StoryPart.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace {

using namespace qro_common;
using namespace qro_drawing;
using qro_graphics::Insets;
using Effect = ColorValue::Effect;

// Drawings in the text of a header.
class DrawingMLHandlerTest : public testing::Test {
protected:
    // The relationship rId1 below leads to this name, so pictures that are found have the image
    // index 7.
    DrawingMLHandlerTest() { part_.context.images[u"media/image1.png"] = 7; }

    // The shape of a drawing that is 200 by 100 twips large.
    Shape* ReadDrawing(const std::string& content) {
        // One twip is 635 of the file's units, so 127000 by 63500 become 200 by 100. Content
        // without a size of its own gets this one.
        const qro_write::Story* story = part_.ReadHeader(
            "<w:p><w:r><w:drawing><wp:inline><wp:extent cx='127000' cy='63500'/><a:graphic>"
            "<a:graphicData>" +
                content + "</a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>",
            {{"word/_rels/header1.xml.rels",
              "<Relationships><Relationship Id='rId1' Target='media/image1.png'/>"
              "<Relationship Id='rId2' Target='charts/chart1.xml'/></Relationships>"}});
        // The story's first node is the paragraph, and the paragraph's first node stands for the
        // drawing.
        auto* paragraph =
            static_cast<qro_text::CompositeNode*>(story->GetRootNode()->GetChildNode(0));
        const qro_text::Node* node = paragraph->GetChildNode(0);
        // Null means that the content made no shape. The helpers below don't check for it, so they
        // need content that does.
        if (node->GetNodeType() != qro_text::NODE_SHAPE)
            return nullptr;
        // The node knows only the id of the shape, and the shape itself is kept in the document's
        // drawing container.
        return drawings_.FindShape(static_cast<const qro_write::ShapeNode*>(node)->GetShapeId());
    }
    // The others go behind the properties but still inside the shape, which is where its style
    // belongs. The shapes stay in the document, so a test can hold several at once.
    AutoShape& ReadShape(const std::string& properties, const std::string& others = {}) {
        return *ReadDrawing("<wps:wsp><wps:spPr>" + properties + "</wps:spPr>" + others +
                            "</wps:wsp>")
                    ->AsAutoShape();
    }
    // This needs properties with a fill, because without one the index is -1.
    const FillFormat& ReadFill(const std::string& properties) {
        return *formats_.GetFillFormats().Get(ReadShape(properties).GetFillFormatIndex());
    }
    const LineFormat& ReadLine(const std::string& properties) {
        return *formats_.GetLineFormats().Get(ReadShape(properties).GetLineFormatIndex());
    }

    // part_ has to stand first, as the two references below are taken from it when the fixture is
    // built.
    test_support::StoryPart part_;
    const qro_write::DrawingGroupContainer& drawings_ = part_.document.GetDrawingGroupContainer();
    const FormatManager& formats_ = drawings_.GetFormatManager();
};

TEST_F(DrawingMLHandlerTest, ReadsPictures) {
    // The text is left open inside the shape properties, so that one picture can end there and the
    // other can add an outline first.
    const std::string picture =
        "<pic:pic><pic:blipFill><a:blip r:embed='rId1'><a:biLevel thresh='25000'/><a:extLst>"
        "<a:ext uri='x'><a14:imgProps><a14:imgLayer r:embed='rId9'><a14:imgEffect>"
        "<a14:brightnessContrast bright='20000'/></a14:imgEffect></a14:imgLayer></a14:imgProps>"
        "</a:ext></a:extLst></a:blip><a:srcRect l='10000' b='-5000'/>"
        "<a:stretch><a:fillRect/></a:stretch></pic:blipFill><pic:spPr>"
        "<a:xfrm rot='5400000' flipH='1'><a:off x='635' y='1270'/><a:ext cx='6350' cy='317'/>"
        "</a:xfrm>";
    const AutoShape& plain = *ReadDrawing(picture + "</pic:spPr></pic:pic>")->AsAutoShape();
    const AutoShape& round =
        *ReadDrawing(picture + "<a:prstGeom prst='ellipse'/></pic:spPr></pic:pic>")->AsAutoShape();
    // An outline changes only the image format: both shapes stay picture frames, and the ellipse
    // is kept as the preset of the image, which is a rectangle if none is given.
    for (const AutoShape* shape : {&plain, &round}) {
        EXPECT_EQ(shape->GetShapeType(), ShapeValue::PICTURE_FRAME);
        // 635, 1270 and 6350 units are 1, 2 and 10 twips. The height of 317 isn't a whole number
        // of twips, and its fraction must be kept.
        EXPECT_EQ(shape->GetBounds(), ShapeBounds(1, 2, 10, 317 / 635.0f));
        // Angles are 60000ths of a degree, so 5400000 is 90.
        EXPECT_EQ(shape->GetRotation(), 90);
        EXPECT_TRUE(shape->GetFlipHorizontal() && !shape->GetFlipVertical());
        // The picture's blipFill is the image itself and doesn't count as a fill of the shape.
        EXPECT_EQ(shape->GetFillFormatIndex(), -1);
        const ImageFormat& image = *formats_.GetImageFormats().Get(shape->GetImageFormatIndex());
        EXPECT_EQ(image.GetImageIndex(), 7);
        // The order is top, left, bottom, right, and 100000 stands for the whole side. A negative
        // crop is allowed and adds room.
        EXPECT_EQ(image.GetCrop(), Insets(0, 0.1f, -0.05f, 0));
        EXPECT_EQ(image.GetEffectKind(), ImageFormat::BI_LEVEL);
        EXPECT_EQ(image.GetBiLevelThreshold(), 0.25f);
        EXPECT_FALSE(image.HasBrightness()) << "the picture has it already";
        EXPECT_EQ(image.GetPresetShapeType(),
                  shape == &round ? ShapeValue::ELLIPSE : ShapeValue::RECT);
    }

    // One that lies outside of the document, and one that is missing.
    for (const char* blip : {"<a:blip r:link='rId1'/>", "<a:blip r:embed='rId8'/>"}) {
        const Shape* shape = ReadDrawing("<pic:pic><pic:blipFill>" + std::string(blip) +
                                         "</pic:blipFill></pic:pic>");
        // The format is there even so, with -1 for the image, and the frame keeps the size of the
        // drawing.
        EXPECT_EQ(formats_.GetImageFormats().Get(shape->GetImageFormatIndex())->GetImageIndex(),
                  -1);
        EXPECT_EQ(shape->GetBounds().width, 200);
    }
}

TEST_F(DrawingMLHandlerTest, ReadsGroups) {
    const GroupShape* group =
        ReadDrawing(
            "<wpg:wgp><wpg:grpSpPr><a:xfrm><a:ext cx='6350' cy='6350'/>"
            "<a:chOff x='-635' y='0'/><a:chExt cx='12700' cy='12700'/></a:xfrm></wpg:grpSpPr>"
            "<wps:wsp/><wpg:grpSp><pic:pic/></wpg:grpSp><wps:wsp/></wpg:wgp>")
            ->AsGroupShape();
    ASSERT_TRUE(group);
    // The group has no offset, so it starts at 0, and 6350 units are 10 twips.
    EXPECT_EQ(group->GetBounds(), ShapeBounds(0, 0, 10, 10));
    // The children count in a space of their own, here from -1 and 20 wide, so they appear at half
    // their size in the group that is 10 wide.
    EXPECT_EQ(group->GetChildBounds(), ShapeBounds(-1, 0, 20, 20));
    // The inner group counts as one child beside the two shapes, and the picture is a child of
    // that group.
    ASSERT_EQ(group->GetChildCount(), 3);
    EXPECT_EQ(group->GetChild(1)->AsGroupShape()->GetChildCount(), 1);

    const GroupShape* canvas =
        ReadDrawing("<wpc:wpc><wpc:bg/><wps:wsp/></wpc:wpc>")->AsGroupShape();
    // A canvas gives no space for its children, so they count in the size of the drawing.
    EXPECT_EQ(canvas->GetChildBounds(), ShapeBounds(0, 0, 200, 100));
}

TEST_F(DrawingMLHandlerTest, ReadsPresetsAndTheirAdjustValues) {
    const AutoShape& adjusted = ReadShape(
        "<a:prstGeom prst='roundRect'><a:avLst><a:gd name='adj' fmla='val 50000'/></a:avLst>"
        "</a:prstGeom><a:noFill/>");
    EXPECT_EQ(adjusted.GetShapeType(), ShapeValue::ROUND_RECT);
    EXPECT_EQ(adjusted.GetAdjustValue()->GetValues(), std::vector<int>{50000});
    EXPECT_GE(adjusted.GetFillFormatIndex(), 0) << "what follows the outline is read, too";
    const AutoShape& plain = ReadShape("<a:prstGeom prst='roundRect'><a:avLst/></a:prstGeom>");
    // An empty list leaves the value that the preset has by default.
    EXPECT_EQ(plain.GetAdjustValue()->GetValues(), std::vector<int>{16667});
    // Shapes of one preset share the same geometry object, since their own adjust values are kept
    // in the shape. Changing that geometry for one shape would change the others.
    EXPECT_EQ(plain.GetGeometry(), adjusted.GetGeometry());
    // An unknown preset becomes a rectangle.
    EXPECT_EQ(ReadShape("<a:prstGeom prst='what'/>").GetShapeType(), ShapeValue::RECT);

    // Values are placed by their name, not by their order: adj2 alone changes the second value,
    // and the first keeps its default of 50000.
    const AutoShape& headOnly = ReadShape(
        "<a:prstGeom prst='rightArrow'><a:avLst><a:gd name='adj2' fmla='val 30000'/></a:avLst>"
        "</a:prstGeom>");
    EXPECT_EQ(headOnly.GetAdjustValue()->GetValues(), (std::vector<int>{50000, 30000}));
    // "hf" doesn't follow the usual pattern of adj names, but has its place between the two other
    // values, which keep their defaults.
    const AutoShape& wideStar = ReadShape(
        "<a:prstGeom prst='star5'><a:avLst><a:gd name='hf' fmla='val 90000'/></a:avLst>"
        "</a:prstGeom>");
    EXPECT_EQ(wideStar.GetAdjustValue()->GetValues(), (std::vector<int>{19098, 90000, 110557}));
}

TEST_F(DrawingMLHandlerTest, ReadsGeometries) {
    // With a frame 200 wide and adj at 30, late is 200 + 30 - 0 = 230 and half is 230 * 1 / 2 =
    // 115. "early" uses a formula that comes after it and "odd" has an unknown operator, so both
    // are 0. The doubled spaces in the formulas must do no harm.
    const AutoShape& shape = ReadShape(
        "<a:custGeom><a:avLst><a:gd name='adj' fmla='val  30'/></a:avLst><a:gdLst>"
        "<a:gd name='early' fmla='*/ late 1 1'/><a:gd name='odd' fmla='what 1 2'/>"
        "<a:gd name='late' fmla='+-  w adj  0'/><a:gd name='half' fmla='*/ late 1 2'/></a:gdLst>"
        "<a:cxnLst><a:cxn ang='0'><a:pos x='1' y='2'/></a:cxn></a:cxnLst>"
        "<a:rect l='l' t='t' r='half' b='b'/>"
        "<a:pathLst><a:path w='300' h='100' stroke='0' fill='none'>"
        "<a:moveTo><a:pt x='half' y='odd'/></a:moveTo><a:lnTo><a:pt x='7'/></a:lnTo>"
        "<a:arcTo wR='1' hR='2' stAng='cd4' swAng='5'/><a:close/></a:path>"
        "<a:path/></a:pathLst></a:custGeom><a:ln><a:bevel/></a:ln>");
    EXPECT_EQ(shape.GetShapeType(), ShapeValue::CUSTOM);
    // The line stands behind the geometry, so this shows that reading went on after it.
    EXPECT_GE(shape.GetLineFormatIndex(), 0);
    const GeometryProperties& geometry = *shape.GetGeometry();
    const GeometryContext context{.formulas = geometry.GetFormulas(),
                                  .adjustValue = shape.GetAdjustValue(),
                                  .frame = qro_graphics::Rect(0, 0, 200, 100)};
    const float results[] = {0, 0, 230, 115};
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(context.GetFormulaResult(i, true), results[i]) << i;
    ASSERT_TRUE(geometry.GetTextBoxRect());
    // The text box goes from the left edge at 0 to half, which is 115.
    EXPECT_EQ(geometry.GetTextBoxRect()->GetResult(&context).width, 115);

    ASSERT_EQ(geometry.GetShapePathCount(), 2);
    const ShapePath& path = *geometry.GetShapePath(0);
    EXPECT_EQ(path.GetCoordinateSpace()->GetRect(), qro_graphics::Rect(0, 0, 300, 100));
    // The attributes stroke and fill of the path become segments after its drawing commands,
    // followed by an END. The point without a y is incomplete, so its LINE_TO has no arguments at
    // all.
    const std::pair<Segment::SegmentType, int> commands[] = {
        {Segment::MOVE_TO, 2}, {Segment::LINE_TO, 0},   {Segment::ANGLE_ARC_TO, 4},
        {Segment::CLOSE, 0},   {Segment::NO_STROKE, 0}, {Segment::NO_FILL, 0},
        {Segment::END, 0}};
    ASSERT_EQ(path.GetSegmentCount(), static_cast<int>(std::size(commands)));
    for (int i = 0; i < path.GetSegmentCount(); ++i) {
        EXPECT_EQ(path.GetSegment(i)->GetType(), commands[i].first) << i;
        EXPECT_EQ(path.GetSegment(i)->GetArgumentCount(), commands[i].second) << i;
    }
    // A path without a size counts in the units of the file, here the whole size of the drawing.
    EXPECT_EQ(geometry.GetShapePath(1)->GetCoordinateSpace()->GetRect(),
              qro_graphics::Rect(0, 0, 127000, 63500));
}

TEST_F(DrawingMLHandlerTest, ReadsColors) {
    // The colour is passed by value and gets the effects in the given order, as the reader does
    // with the child elements.
    const auto transformed = [](Color color, std::initializer_list<Effect> effects) {
        for (const Effect& effect : effects)
            color.SetEffect(effect.type, effect.value);
        return color;
    };
    // Shares come as 100000ths or with a percent sign and become fractions, and angles become
    // degrees: 5400000 is 90 and 7200000 is 120. The scrgbClr is held within 0 and 1, so 150000
    // gives 1 and -5000 gives 0. A system colour takes the lastClr that was saved with it.
    const std::pair<const char*, Color> cases[] = {
        {"<a:srgbClr val='4F81BD'/>", ColorValue::Rgb(79, 129, 189)},
        {"<a:schemeClr val='accent1'><a:lumMod val='75000'/><a:lumOff val='25000'/></a:schemeClr>",
         transformed(ColorValue::ACCENT1, {{Effect::LUM_MOD, 0.75f}, {Effect::LUM_OFF, 0.25f}})},
        {"<a:prstClr val='ltSlateGrey'><a:hueOff val='5400000'/><a:gray/></a:prstClr>",
         transformed(static_cast<ColorValue::PresetColor>(73),
                     {{Effect::HUE_OFF, 90}, {Effect::GRAY, 0}})},
        {"<a:scrgbClr r='150000' g='-5000' b='50%'/>", ColorValue::SCRGBColor(1, 0, 0.5f)},
        {"<a:hslClr hue='7200000' sat='100000' lum='50%'/>", ColorValue::HSLColor(120, 1, 0.5f)},
        {"<a:sysClr val='window' lastClr='FFFFFF'><a:alpha val='38000'/></a:sysClr>",
         transformed(ColorValue::Rgb(255, 255, 255), {{Effect::ALPHA, 0.38f}})},
    };
    for (const auto& [xml, color] : cases) {
        // Each colour is read once as the fill of the shape and once as that of its line, since
        // the reader has to hand it to the right one.
        const std::string fill = "<a:solidFill>" + std::string(xml) + "</a:solidFill>";
        EXPECT_EQ(ReadFill(fill).GetColor(), color) << xml;
        EXPECT_EQ(ReadLine("<a:ln>" + fill + "</a:ln>").GetFillFormat().GetColor(), color) << xml;
    }
}

TEST_F(DrawingMLHandlerTest, ReadsFills) {
    // "No fill" is a format of its own that says so, and differs from a shape that has no fill
    // format.
    EXPECT_FALSE(ReadFill("<a:noFill/>").GetFilled());
    // This fill stands in the shape but outside of its properties, so it must not be taken.
    EXPECT_EQ(ReadShape("", "<a:solidFill><a:srgbClr val='0'/></a:solidFill>").GetFillFormatIndex(),
              -1);

    const FillFormat& pattern = ReadFill(
        "<a:pattFill prst='wave'><a:fgClr><a:srgbClr val='FF0000'/></a:fgClr>"
        "<a:bgClr><a:srgbClr val='0000FF'/></a:bgClr></a:pattFill>");
    EXPECT_EQ(pattern.GetFillType(), FillFormat::PATTERN);
    ASSERT_TRUE(pattern.GetPatternFill());
    EXPECT_EQ(pattern.GetPatternFill()->GetStyle(), PatternImageValue::WAVE);
    EXPECT_EQ(pattern.GetPatternFill()->GetForeColor(), Color(ColorValue::Rgb(255, 0, 0)));
    EXPECT_EQ(pattern.GetPatternFill()->GetBackColor(), Color(ColorValue::Rgb(0, 0, 255)));

    // The gradient has both a direction and a path. The path decides the type, but the angle is
    // kept.
    const std::string gradient =
        "<a:gradFill flip='xy' rotWithShape='0'><a:gsLst><a:gs pos='0'><a:srgbClr val='FF0000'/>"
        "</a:gs><a:gs pos='40000'><a:srgbClr val='0000FF'/></a:gs></a:gsLst>"
        "<a:lin ang='5400000' scaled='0'/><a:path path='circle'><a:fillToRect l='50000' t='10'/>"
        "</a:path></a:gradFill>";
    const FillFormat& shaded = ReadFill(gradient);
    const FillFormat& line = ReadLine("<a:ln>" + gradient + "</a:ln>").GetFillFormat();
    // The same text serves for the shape and for its line, and both must give the same gradient.
    for (const FillFormat* fill : {&shaded, &line}) {
        EXPECT_EQ(fill->GetFillType(), FillFormat::GRADIENT);
        ASSERT_TRUE(fill->GetGradientFill());
        const GradientFill& part = *fill->GetGradientFill();
        // The positions of the stops become fractions, 40000 being 0.4.
        EXPECT_EQ(part.GetGradientStops(),
                  (std::vector<GradientStop>{{Color(ColorValue::Rgb(255, 0, 0)), 0},
                                             {Color(ColorValue::Rgb(0, 0, 255)), 0.4f}}));
        EXPECT_EQ(part.GetTileFlip(), GradientFillValue::FLIP_XY);
        EXPECT_TRUE(!part.GetRotateWithShape() && !part.GetScaled());
        // Unlike the rotation of a shape, this angle stays in the units of the file.
        EXPECT_EQ(part.GetAngle(), 5400000);
        EXPECT_EQ(part.GetGradientType(), GradientFillValue::CIRCLE);
        // This rectangle isn't scaled to fractions either; the order is top, left, bottom, right.
        EXPECT_EQ(part.GetFillToRect(), Insets(10, 50000, 0, 0));
    }

    const FillFormat& picture = ReadFill(
        "<a:blipFill><a:blip r:embed='rId1'><a:alphaModFix amt='50000'/></a:blip>"
        "<a:tile tx='5' sx='50000' flip='x' algn='ctr'/></a:blipFill>");
    EXPECT_EQ(picture.GetFillType(), FillFormat::PICTURE);
    // The image is known twice, to the fill itself and through the image format that the image
    // fill points to, and both must agree.
    EXPECT_EQ(picture.GetImageId(), 7);
    ASSERT_TRUE(picture.GetImageFill());
    const ImageFill& part = *picture.GetImageFill();
    EXPECT_EQ(formats_.GetImageFormats().Get(part.GetImageFormatIndex())->GetImageIndex(), 7);
    EXPECT_EQ(part.GetMode(), ImageFill::TILE);
    EXPECT_EQ(part.GetAlpha(), 0.5f);
    // The offset stays as it is in the file, while scale and alpha become fractions.
    EXPECT_EQ(part.GetTileXOffset(), 5);
    EXPECT_EQ(part.GetTileXScale(), 0.5f);
    EXPECT_EQ(part.GetTileFlip(), GradientFillValue::FLIP_X);
    EXPECT_EQ(part.GetTileAlignment(), RectAlignmentValue::CTR);
}

TEST_F(DrawingMLHandlerTest, ReadsLines) {
    const LineFormat& line = ReadLine(
        "<a:ln w='12700' cap='rnd' cmpd='thickThin'><a:noFill/><a:prstDash val='lgDashDot'/>"
        "<a:miter lim='800000'/><a:headEnd type='triangle' w='lg'/><a:tailEnd type='oval' "
        "len='sm'/>"
        "</a:ln>");
    // 12700 units divided by 635 are 20 twips.
    EXPECT_EQ(line.GetWidth(), 20);
    EXPECT_EQ(line.GetCapStyle(), LineValue::CAP_RND);
    EXPECT_EQ(line.GetCompoundStyle(), LineValue::COMPOUND_THICK_THIN);
    EXPECT_FALSE(line.GetFillFormat().GetFilled());
    EXPECT_EQ(line.GetDashStyle(), LineValue::DASH_LG_DASH_DOT);
    EXPECT_EQ(line.GetJoinStyle(), LineValue::JOIN_MITER);
    // The miter limit is kept in the units of the file, unlike the width.
    EXPECT_EQ(line.GetMiterLimit(), 800000);
    EXPECT_EQ(line.GetStartArrowHead(), LineValue::ARROW_HEAD_TRIANGLE);
    EXPECT_EQ(line.GetStartArrowWidth(), LineValue::ARROW_WIDTH_LG);
    // The head has a width but no length. The format remembers that it wasn't given, instead of
    // storing a default as if it were.
    EXPECT_FALSE(line.HasStartArrowLength());
    EXPECT_EQ(line.GetEndArrowHead(), LineValue::ARROW_HEAD_OVAL);
    EXPECT_EQ(line.GetEndArrowLength(), LineValue::ARROW_LENGTH_SM);
}

TEST_F(DrawingMLHandlerTest, ReadsWordsThatOtherProgramsWrite) {
    // These words each lead to the style that comes nearest. Without that the fill would lose its
    // pattern.
    const std::pair<const char*, PatternImageValue::STYLE> patterns[] = {
        {"horz", PatternImageValue::LT_HORZ},      {"vert", PatternImageValue::LT_VERT},
        {"cross", PatternImageValue::SM_GRID},     {"dnDiag", PatternImageValue::LT_DN_DIAG},
        {"upDiag", PatternImageValue::LT_UP_DIAG}, {"diagCross", PatternImageValue::OPEN_DMND},
    };
    for (const auto& [word, style] : patterns) {
        const FillFormat& fill =
            ReadFill("<a:pattFill prst='" + std::string(word) + "'><a:fgClr/></a:pattFill>");
        ASSERT_TRUE(fill.GetPatternFill()) << word;
        EXPECT_EQ(fill.GetPatternFill()->GetStyle(), style) << word;
    }
    // Here the system colour has no lastClr, so the reader needs a colour of its own for
    // "highlight".
    EXPECT_EQ(ReadFill("<a:solidFill><a:sysClr val='highlight'/></a:solidFill>").GetColor(),
              Color(ColorValue::Rgb(0x33, 0x99, 0xFF)));

    using Words = qro_drawing_filter::DrawingMLValueImporter;
    // Names for parts of the width, the height and the shorter side, which formulas can use like w
    // and h.
    EXPECT_EQ(Words::GetArg(u"wd3"), Argument::WIDTH_DIV3);
    EXPECT_EQ(Words::GetArg(u"hd3"), Argument::HEIGHT_DIV3);
    EXPECT_EQ(Words::GetArg(u"ssd16"), Argument::SHORTEST_SIDE_DIV16);
}

TEST_F(DrawingMLHandlerTest, ReadsOwnDashesAsTheNearestPattern) {
    // The arguments are percent of the line width and the three zeros turn them into 1000ths: 50
    // becomes "50000", half the width of the line.
    const auto dash = [](int length, int gap) {
        return "<a:ds d='" + std::to_string(length) + "000' sp='" + std::to_string(gap) + "000'/>";
    };
    // The pattern is chosen by the number of dashes and their lengths, not by equal numbers, so
    // 495 and 198 still make a dash. The same dash twice counts as one, a percent sign is
    // accepted, an empty list is a solid line and lengths of 0 make dots.
    const std::pair<std::string, int> cases[] = {
        {"", LineValue::DASH_SOLID},
        {dash(50, 50), LineValue::DASH_SYS_DOT},
        {dash(495, 198), LineValue::DASH_DASH},
        {"<a:ds d='800%' sp='300%'/>", LineValue::DASH_LG_DASH},
        {dash(300, 100) + dash(300, 100), LineValue::DASH_SYS_DASH},
        {dash(120, 110) + dash(350, 110), LineValue::DASH_SYS_DASH_DOT},
        // Dots first.
        {dash(50, 201) + dash(50, 201) + dash(503, 201), LineValue::DASH_LG_DASH_DOT_DOT},
        {dash(0, 0), LineValue::DASH_SYS_DOT},
    };
    for (const auto& [dashes, style] : cases) {
        EXPECT_EQ(ReadLine("<a:ln><a:custDash>" + dashes + "</a:custDash></a:ln>").GetDashStyle(),
                  style)
            << dashes;
    }
}

TEST_F(DrawingMLHandlerTest, ReadsEffects) {
    const AutoShape& shape = ReadShape(
        "<a:effectLst><a:glow rad='101600'><a:srgbClr val='FF0000'/></a:glow>"
        "<a:innerShdw blurRad='7' dist='8' dir='9'/>"
        "<a:outerShdw blurRad='50800' dist='38100' dir='2700000' sy='-100000' algn='tl'>"
        "<a:srgbClr val='0000FF'/></a:outerShdw>"
        "<a:reflection stA='52000' endPos='35000'/><a:softEdge rad='63500'/></a:effectLst>"
        "<a:scene3d><a:camera prst='perspectiveFront' fov='5'><a:rot lat='1' lon='2' rev='3'/>"
        "</a:camera><a:lightRig rig='threePt' dir='t'><a:rot lat='4' lon='5' rev='6'/></a:lightRig>"
        "<a:backdrop><a:anchor x='1' y='2' z='3'/></a:backdrop></a:scene3d>"
        "<a:sp3d extrusionH='76200' prstMaterial='metal'><a:bevelT w='63500'/>"
        "<a:contourClr><a:srgbClr val='00FF00'/></a:contourClr></a:sp3d>");
    const GlowFormat& glow = *formats_.GetGlowFormats().Get(shape.GetGlowFormatIndex());
    EXPECT_EQ(glow.GetRadius(), 101600);
    EXPECT_EQ(glow.GetColor(), Color(ColorValue::Rgb(255, 0, 0)));
    const InnerShadowFormat& inner =
        *formats_.GetInnerShadowFormats().Get(shape.GetInnerShadowFormatIndex());
    // The three numbers have one digit each, so they can be checked together: 7 * 100 + 8 * 10 + 9
    // = 789.
    EXPECT_EQ(inner.GetBlurRadius() * 100 + inner.GetDistance() * 10 + inner.GetDirection(), 789);
    const OuterShadowFormat& outer =
        *formats_.GetOuterShadowFormats().Get(shape.GetOuterShadowFormatIndex());
    // Lengths and directions of effects stay in the units of the file.
    EXPECT_EQ(outer.GetBlurRadius(), 50800);
    EXPECT_EQ(outer.GetDistance(), 38100);
    EXPECT_EQ(outer.GetDirection(), 2700000);
    // -100000 becomes -1, a shadow turned upside down at its full height.
    EXPECT_EQ(outer.GetYScale(), -1);
    EXPECT_EQ(outer.GetAlignment(), RectAlignmentValue::TL);
    EXPECT_EQ(outer.GetColor(), Color(ColorValue::Rgb(0, 0, 255)));
    const ReflectionFormat& reflection =
        *formats_.GetReflectionFormats().Get(shape.GetReflectionFormatIndex());
    // The reflection's shares become fractions: 52000 is 0.52.
    EXPECT_EQ(reflection.GetStartAlpha(), 0.52f);
    EXPECT_EQ(reflection.GetEndPosition(), 0.35f);
    EXPECT_EQ(formats_.GetSoftEdgeFormats().Get(shape.GetSoftEdgeFormatIndex())->GetRadius(),
              63500);

    const Scene3dFormat& scene = *formats_.GetScene3dFormats().Get(shape.GetScene3dFormatIndex());
    EXPECT_EQ(scene.GetCameraStyle(), Scene3DValue::CAMERA_PERSPECTIVE_FRONT);
    EXPECT_EQ(scene.GetCameraFieldOfView(), 5);
    // The camera and the light rig both hold a rot element, so the reader has to know in which of
    // them it is: the 3 belongs to the camera, the 6 to the light.
    EXPECT_EQ(scene.GetCameraRevolution(), 3);
    EXPECT_EQ(scene.GetLightRigStyle(), Scene3DValue::LIGHT_RIG_THREE_PT);
    EXPECT_EQ(scene.GetLightRigRevolution(), 6);
    EXPECT_EQ(scene.GetBackdropAnchor(), qro_graphics::Point3d(1, 2, 3));
    const Sp3dFormat& solid = *formats_.GetSp3dFormats().Get(shape.GetSp3dFormatIndex());
    EXPECT_EQ(solid.GetExtrusionHeight(), 76200);
    EXPECT_EQ(solid.GetMaterialStyle(), Sp3DValue::MATERIAL_METAL);
    // The bevel names no preset, and then it is a circle.
    EXPECT_EQ(solid.GetTopBevelStyle(), Sp3DValue::BEVEL_CIRCLE);
    EXPECT_EQ(solid.GetTopBevelWidth(), 63500);
    // The colour stands within the contour and must go to the solid format, not to one of the
    // effects read before it.
    EXPECT_EQ(solid.GetContourColor(), Color(ColorValue::Rgb(0, 255, 0)));
}

TEST_F(DrawingMLHandlerTest, ReadsWhatComesFromTheTheme) {
    // References count from 1 in the file and from 0 in the model, so 2 becomes 1. The 1002 of the
    // fill gives 1 as well, and "minor" is font 1.
    const std::string style =
        "<wps:style><a:lnRef idx='2'><a:schemeClr val='accent1'/></a:lnRef>"
        "<a:fillRef idx='1002'><a:srgbClr val='FF0000'/></a:fillRef><a:effectRef idx='3'/>"
        "<a:fontRef idx='minor'><a:schemeClr val='lt1'/></a:fontRef></wps:style>";
    const AutoShape& shape = ReadShape(
        "<a:prstGeom prst='ellipse'/><a:effectLst><a:outerShdw dist='5'/></a:effectLst>", style);
    const ShapeStyle& read = *shape.GetShapeStyle();
    EXPECT_EQ(read.GetLineReference(), 1);
    EXPECT_EQ(read.GetLineReferenceColor(), Color(ColorValue::ACCENT1));
    EXPECT_EQ(read.GetFillReference(), 1);
    EXPECT_EQ(read.GetFillReferenceColor(), Color(ColorValue::Rgb(255, 0, 0)));
    EXPECT_EQ(read.GetFontReference(), 1);
    EXPECT_EQ(read.GetFontReferenceColor(), Color(ColorValue::LT1));
    // The shadow comes from the shape's own list of effects, which goes before the style.
    EXPECT_EQ(
        formats_.GetOuterShadowFormats().Get(shape.GetOuterShadowFormatIndex())->GetDistance(), 5);
    // The own list holds no 3D settings, so these still come from the third effect style.
    EXPECT_TRUE(shape.HasScene3dFormatIndex() && shape.HasSp3dFormatIndex());
    // The same style gives a cube no 3D format.
    EXPECT_FALSE(ReadShape("<a:prstGeom prst='cube'/>", style).HasSp3dFormatIndex());
}

// The effects that shapes choose are the theme's, in their own colour. A list of their own goes
// first, also an empty one.
TEST_F(DrawingMLHandlerTest, TakesEffectsFromTheTheme) {
    FormatScheme* scheme = new FormatScheme(u"Flat");
    OuterShadowFormat shadow;
    shadow.SetDistance(7);
    // The placeholder stands for the colour that a shape names in its reference, while the shade
    // is part of the theme and has to survive the exchange.
    Color dark(ColorValue::PLACEHOLDER);
    dark.SetEffect(Effect::SHADE, 0.5f);
    shadow.SetColor(dark);
    // The first style is empty and the second has a shadow and a 3D format, so what a shape gets
    // shows which style was chosen.
    scheme->AddEffectStyle({});
    scheme->AddEffectStyle({.outerShadow = formats_.GetOuterShadowFormats().Register(shadow),
                            .sp3d = formats_.GetSp3dFormats().Register({})});
    // The theme has to be put and chosen before the shapes are read, as they take its effects
    // while they are read.
    part_.document.GetThemeManager().PutTheme(u"T", new Theme(nullptr, nullptr, scheme));
    part_.document.GetThemeManager().SetTheme(u"T");

    // The return type is written out, since the lambda would otherwise return a copy of the shape.
    const auto read = [&](const char* index, const char* properties) -> const AutoShape& {
        return ReadShape(properties, "<wps:style><a:effectRef idx='" + std::string(index) +
                                         "'><a:schemeClr val='accent2'/></a:effectRef>"
                                         "</wps:style>");
    };
    // 0 means no style, 1 is the empty one, and 3 and -5 lie outside the two that the theme has.
    for (const char* index : {"0", "1", "3", "-5"})
        EXPECT_FALSE(read(index, "").HasOuterShadowFormatIndex()) << index;
    // The empty list takes away the shadow but not the 3D format, which isn't part of such a list.
    const AutoShape& empty = read("2", "<a:effectLst/>");
    EXPECT_TRUE(!empty.HasOuterShadowFormatIndex() && empty.HasSp3dFormatIndex());

    const AutoShape& shape = read("2", "");
    ASSERT_TRUE(shape.HasOuterShadowFormatIndex());
    const auto& taken = *formats_.GetOuterShadowFormats().Get(shape.GetOuterShadowFormatIndex());
    EXPECT_EQ(taken.GetDistance(), 7);
    // The expected colour is the accent of the reference with the shade of the theme's
    // placeholder.
    Color own(ColorValue::ACCENT2);
    own.SetEffect(Effect::SHADE, 0.5f);
    EXPECT_EQ(taken.GetColor(), own);
}

TEST_F(DrawingMLHandlerTest, ReadsHowTextLiesInShapes) {
    // The body begins inside the opening tag, so it has to bring the attributes, the ">" that ends
    // them and what the element holds.
    const auto read = [&](const std::string& attributes, const std::string& body) {
        const Shape* shape = ReadDrawing("<wps:wsp " + attributes + "><wps:bodyPr " + body +
                                         "</wps:bodyPr></wps:wsp>");
        return *formats_.GetTextFormats().Get(shape->GetTextFormatIndex());
    };
    const TextFormat format = read("",
                                   "lIns='0' tIns='6350' anchor='ctr' wrap='none' upright='1' "
                                   "rot='-5400000' vert='vert270'><a:spAutoFit/>");
    // In the order top, left, bottom, right: 6350 units are 10 twips, the left is given as 0, and
    // the other two keep their defaults of 72 and 144.
    EXPECT_EQ(format.GetInsets(), Insets(10, 0, 72, 144));
    EXPECT_EQ(format.GetAnchor(), TextValue::ANCHOR_MIDDLE);
    EXPECT_EQ(format.GetWrapMode(), TextValue::WRAP_NONE);
    EXPECT_TRUE(format.GetUpright() && format.GetFitShapeToText());
    // The rotation of the text stays in the units of the file.
    EXPECT_EQ(format.GetTextRotation(), -5400000);
    EXPECT_EQ(format.GetTextFlow(), qro_text::TextDirectionValue::BT_LR);

    // The attribute of the shape turns horizontal text into another flow, so both elements have to
    // be read together. normAutofit shrinks the text rather than fitting the shape, so that flag
    // stays off.
    const TextFormat eastAsian = read("normalEastAsianFlow='1'", "vert='horz'><a:normAutofit/>");
    EXPECT_EQ(eastAsian.GetTextFlow(), qro_text::TextDirectionValue::LR_TB_V);
    EXPECT_FALSE(eastAsian.GetUpright() || eastAsian.GetFitShapeToText());
}

// They keep their room also when what they show is missing.
TEST_F(DrawingMLHandlerTest, ReadsChartsAndDiagrams) {
    // rId2 is a relationship to a chart and rId9 doesn't exist. Either way there is a shape of the
    // drawing's size.
    for (const char* id : {"rId2", "rId9"}) {
        const Shape* chart = ReadDrawing("<c:chart r:id='" + std::string(id) + "'/>");
        EXPECT_EQ(chart->AsAutoShape()->GetShapeType(), ShapeValue::HOST_CONTROL);
        EXPECT_EQ(chart->GetBounds().width, 200);
    }
    const auto& charts = part_.context.drawingMLContext.chartImporter->charts;
    // Only the chart with a relationship is noted for the importer. Its path is resolved against
    // the folder "word" of the header.
    ASSERT_EQ(charts.size(), 1u);
    EXPECT_EQ(charts[0].partPath, "word/charts/chart1.xml");
    // The note names the container and the shape, which is enough to find the place of the chart
    // again later.
    EXPECT_TRUE(drawings_.GetDrawingContainer(charts[0].drawingContainerIndex)
                    ->FindShape(charts[0].shapeId));

    // The relationship is missing, but the diagram still becomes a group that is marked as one and
    // has the drawing's size.
    const Shape* diagram = ReadDrawing("<dgm:relIds r:dm='rId9'/>");
    ASSERT_TRUE(diagram && diagram->AsGroupShape());
    EXPECT_TRUE(diagram->GetDiagram());
    EXPECT_EQ(diagram->GetBounds().width, 200);
}

// Whatever stands where it has no place, and numbers beyond all limits.
TEST_F(DrawingMLHandlerTest, SurvivesOddDocuments) {
    // 1e999 is too large even for a double and becomes infinite, while 1e99 and 9e99 fit a double
    // but not a float. Lines, colours, paths and geometries also stand inside each other, so a
    // reader that keeps track of the current element must not lose it.
    const AutoShape& shape = ReadShape(
        "<a:gs pos='1e99'/><a:pt x='1' y='1'/><a:bevelT/><a:rot lat='1'/><a:blip r:embed='rId1'/>"
        "<a:custGeom><a:gdLst><a:gd/></a:gdLst><a:path w='1e999' "
        "h='-1'><a:path/><a:close/></a:path>"
        "<a:prstGeom prst='rect'/></a:custGeom>"
        "<a:ln w='9e99'><a:ln><a:solidFill><a:gradFill/></a:solidFill></a:ln></a:ln>"
        "<a:solidFill><a:srgbClr><a:srgbClr val='zz'/><a:tint/></a:srgbClr></a:solidFill>"
        "<a:xfrm rot='1e99'><a:ext cx='1e999' cy='-1e999'/></a:xfrm>",
        "<a:lnRef idx='2'><a:srgbClr val='0'/></a:lnRef><a:effectRef idx='1'/>");
    // Positions are computed from these values, so infinite or undefined ones mustn't reach the
    // model.
    EXPECT_TRUE(std::isfinite(shape.GetBounds().width) && std::isfinite(shape.GetRotation()));
    EXPECT_TRUE(
        std::isfinite(formats_.GetLineFormats().Get(shape.GetLineFormatIndex())->GetWidth()));
}

}  // namespace
