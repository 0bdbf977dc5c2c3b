/*
 * Imports RTF files with drawn shapes and checks the shapes, their places, formats, texts and
 * links in the document. Open wraps a body into a file, imports it into session_ and looks through
 * all stories for broken nodes; OpenShape does so for the content of a single shape. A story holds
 * shape nodes with an id and a position, while the shape itself is found by that id in the drawing
 * container. Describe turns texts, text boxes and groups into one line, so that nested results can
 * be compared as strings.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <sstream>

#include "base/characters/Utf8.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeFormats.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/Segment.h"
#include "drawing/model/geometry/ShapePath.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/nodes/CompositeNode.h"
#include "write/filter/rtf/RTFImportFilter.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"

namespace {

using qro_common::FillFormat;
using qro_common::LineFormat;
using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing::ShapeFormats;
using qro_drawing::ShapeValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;
using qro_write::Story;
using test_support::TestFilterSession;

// The value goes in as it is, so it may hold groups and escapes, such as a whole picture for
// "pib".
std::string Property(std::string_view name, std::string_view value) {
    return "{\\sp{\\sn " + std::string(name) + "}{\\sv " + std::string(value) + "}}";
}

// Tests open several files in turn, and each import replaces the document. References to shapes,
// positions or formats are good until the next Open.
class RTFShapes : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    void Open(std::string_view body) {
        const std::string file = "{\\rtf1 " + std::string(body) + "}";
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.rtf", file));
        qro_write_filter::RTFImportFilter filter;
        // Doesn't stop at a failure, so that the story checks below still run; the body is printed
        // to tell the cases apart.
        EXPECT_EQ(session_->Import(filter), qro_filter::IFilterListener::SUCCESS) << body;
        // Goes through the stories of text boxes as well as the body, so text left half built
        // inside a shape is noticed in each test. An empty string means that no broken node was
        // found.
        for (const auto& [id, story] : session_->document.GetStories())
            EXPECT_EQ(test_support::FindBrokenNode(*story), "") << body;
    }
    // A shape of its own in the text, with these words and groups.
    void OpenShape(std::string_view content) {
        // Closes both groups itself, so the content must leave none of its own open.
        Open("{\\shp{\\*\\shpinst" + std::string(content) + "}}");
    }

    Story& GetBody() { return *session_->document.GetMainStory(); }
    // One of the shapes that stand in the story.
    Shape& GetShape(const Story& story, size_t index = 0) {
        // The index counts the shape nodes of this one story; shapes inside a group or in another
        // box's text are not among them. A missing index throws from at() and so fails the test
        // instead of reading past the list.
        return *session_->document.GetDrawingGroupContainer().FindShape(
            story.GetShapeNodeList().at(index)->GetShapeId());
    }
    Shape& GetShape(size_t index = 0) { return GetShape(GetBody(), index); }
    // The position belongs to the node in the text and not to the shape, so it has to be read from
    // there even when the shape is at hand.
    const ShapePosition& GetPosition(size_t index = 0) {
        return GetBody().GetShapeNodeList().at(index)->GetShapePosition();
    }

    template <typename Format>
    const Format& GetFormat(Shape& shape) {
        // The ShapeFormats object ends with this statement, so the format it returns must outlive
        // it.
        return *ShapeFormats(shape,
                             session_->document.GetDrawingGroupContainer().GetFormatManager())
                    .Get<Format>();
    }

    // Without placeholders, with slashes between paragraphs.
    static std::string GetText(const Story& story) {
        std::u16string units;
        // Counts as a limit on the characters to fetch; the largest value means the whole story.
        uint64_t remaining = UINT64_MAX;
        story.GetRootNode()->FillContents(units, 0, remaining);
        std::string text;
        for (const char16_t unit : units) {
            // Other control characters, placeholders among them, are left out. The cast below
            // keeps one byte of each unit, which is enough for the ASCII texts of these tests.
            if (unit == u'\r' || unit == u'\n')
                text += '/';
            else if (unit >= u' ')
                text += static_cast<char>(unit);
        }
        // The end of the last paragraph would otherwise leave a slash. With nothing but slashes,
        // or no text, the search gives npos, and adding 1 turns that into 0, so the result is
        // empty.
        return text.substr(0, text.find_last_not_of('/') + 1);
    }

    // Its type, bounds and text, members of groups in brackets.
    std::string Describe(const Shape& shape) {
        std::ostringstream text;
        const auto& bounds = shape.GetBounds();
        // Groups and pictures that aren't auto shapes begin straight with their bounds.
        if (const AutoShape* autoShape = shape.AsAutoShape())
            text << autoShape->GetShapeType() << ' ';
        // Rounded, since scaling by a group can leave fractions.
        text << std::lround(bounds.x) << ',' << std::lround(bounds.y) << ' '
             << std::lround(bounds.width) << 'x' << std::lround(bounds.height);
        if (const auto* box =
                static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox())) {
            const Story& story = *session_->document.GetStory(box->GetStoryId());
            text << " \"" << GetText(story) << '"';
            // Shapes standing in the text of the box follow in angle brackets. The call runs
            // through the same method, so boxes within boxes nest to any depth, as in "ac"<202 0,0
            // 0x0 "b">.
            for (size_t index = 0; index < story.GetShapeNodeList().size(); ++index)
                text << '<' << Describe(GetShape(story, index)) << '>';
        }
        // Members belong to the group itself and have no node in a story, so they are reached
        // through the group and not through GetShape.
        if (const GroupShape* group = shape.AsGroupShape()) {
            for (int index = 0; index < group->GetChildCount(); ++index)
                text << " [" << Describe(*group->GetChild(index)) << ']';
        }
        return text.str();
    }
    // The text of the body, then its shapes.
    std::string Describe() {
        // Each shape is preceded by a space, so the result starts with one when the body has no
        // text.
        std::string text = GetText(GetBody());
        for (size_t index = 0; index < GetBody().GetShapeNodeList().size(); ++index)
            text += " (" + Describe(GetShape(index)) + ")";
        return text;
    }

    test_support::TemporaryFolder folder_;
    std::unique_ptr<TestFilterSession> session_;
};

TEST_F(RTFShapes, buildsShapesGroupsAndTexts) {
    const std::string box = Property("shapeType", "202");
    // Leaves its group open; each case closes it after the text it adds.
    const std::string text = "{\\shptxt ";
    const std::string size = "\\shpright2000\\shpbottom1000";
    // Edges in the coordinates of the surrounding group: 100 wide and 200 high, starting at
    // 100,300.
    const std::string member = Property("relLeft", "100") + Property("relTop", "300") +
                               Property("relRight", "200") + Property("relBottom", "500");
    // A group space of 200 by 400 that starts at 100,100. In a group of 2000x1000 one unit is thus
    // 10 across and 2.5 down, and the member above lands at 0, (300 - 100) * 2.5 = 500 with
    // 1000x500. A group of that size nested inside scales by 5 and 1.25, which gives 0,250 and
    // 500x250.
    const std::string space = Property("groupLeft", "100") + Property("groupTop", "100") +
                              Property("groupRight", "300") + Property("groupBottom", "500");
    struct Case {
        std::string body;
        std::string_view result;
    };
    // Bounds of a shape in the text start at 0,0 whatever its edges say: left 200 and right 700
    // leave just a width of 500. A shape takes one text, so a second \shptxt, like one outside any
    // shape, falls into the body: hence "def". Text from gtextUNICODE makes a text box for type 1
    // but not for word art, 136. One \do group can give several shapes, each with the sizes that
    // follow it, while a polyline without points gives none.
    const Case cases[] = {
        // The text behind a box goes on where it stood, whatever the copy for old readers says.
        {"a{\\shp{\\*\\shpinst" + size + box + text +
             "b\\par c}}{\\shprslt{\\*\\do\\dprect}wrong}}d",
         "ad (202 0,0 2000x1000 \"b/c\")"},
        // Edges in any order; a group of words without a meaning.
        {"{\\shp{\\*\\shpinst\\shpright700\\shpleft200{\\*\\unknown x}{\\b "
         "y}\\shptop5\\shpbottom6" +
             Property("shapeType", "3") + "}}",
         " (3 0,0 500x1)"},
        {"{\\shpgrp{\\*\\shpinst" + size + "{\\shp{\\*\\shpinst" + member + box + text +
             "x{\\shp{\\*\\shpinst\\shpright9\\shpbottom9" + Property("shapeType", "1") +
             "}}}}}{\\shpgrp{\\*\\shpinst" + member + space + "{\\shp{\\*\\shpinst" + member +
             Property("shapeType", "1") + "}}}}" + space + "}}",
         " (0,0 2000x1000 [202 0,500 1000x500 \"x\"<1 0,0 9x9>]"
         " [0,500 1000x500 [1 0,250 500x250]])"},
        // A group without extent, and one that says nothing.
        {"{\\shpgrp{\\*\\shpinst" + size + "{\\shp{\\*\\shpinst" + member +
             Property("shapeType", "1") + "}}}}{\\shpgrp}",
         " (0,0 2000x1000 [1 100,300 100x200]) (0,0 0x0)"},
        // Each box has its own text, and text that no shape can take stays.
        {"{\\shp{\\*\\shpinst" + box + text + "a{\\shp{\\*\\shpinst" + box + text + "b}}}c}" +
             text + "d}}}e{\\shptxt f}",
         "def (202 0,0 0x0 \"ac\"<202 0,0 0x0 \"b\">)"},
        // The text of a plain shape, named like that of word art.
        {"{\\shp{\\*\\shpinst" + size + Property("shapeType", "1") +
             Property("gtextUNICODE", "a b") + "}}c{\\shp{\\*\\shpinst" + size +
             Property("shapeType", "136") + Property("gtextUNICODE", "d") + "}}",
         "c (1 0,0 2000x1000 \"a b\") (136 0,0 2000x1000)"},
        {"{\\*\\do\\dobxpage\\dobypage\\dprect\\dpx100\\dpy200\\dpxsize300\\dpysize400"
         "\\dptxbx{\\dptxbxtext old\\par}\\dpxsize10\\dpysize20}{\\*\\do\\dppolyline}",
         " (1 0,0 300x400) (202 0,0 10x20 \"old\")"},
    };
    for (const Case& c : cases) {
        Open(c.body);
        EXPECT_EQ(Describe(), c.result) << c.body;
    }
}

TEST_F(RTFShapes, placesShapes) {
    struct Case {
        std::string content;
        int wrapType;
        int wrapText;
        int horizontalRelation;
        int verticalRelation;
        int xAlignment;
    };
    using qro_write::AnchorValue;
    // The property posrelh overrules \shpbxpage, here after \shpbxignore, and posrelv does so
    // without such a word. Unknown numbers fall back: wrap 99 to inline, side -7 to both sides,
    // and posh 9 to no alignment. The case with posrelh 3 lies wholly above its line, from -900 to
    // -2, and is taken for inline although its wrap says otherwise.
    const Case cases[] = {
        {"", ShapePositionValue::IN_FRONT_OF_TEXT, ShapePositionValue::BOTH_SIDES,
         AnchorValue::COLUMN, AnchorValue::PARAGRAPH, AnchorValue::X_NONE},
        {"\\shpwr0", ShapePositionValue::INLINE, ShapePositionValue::BOTH_SIDES,
         AnchorValue::COLUMN, AnchorValue::PARAGRAPH, AnchorValue::X_NONE},
        {"\\shpwr2\\shpwrk1\\shpbxpage\\shpbymargin", ShapePositionValue::SQUARE,
         ShapePositionValue::LEFT, AnchorValue::PAGE, AnchorValue::MARGIN, AnchorValue::X_NONE},
        {"\\shpwr3\\shpbxpage\\shpbxignore" + Property("posrelh", "4") + Property("posh", "2"),
         ShapePositionValue::IN_FRONT_OF_TEXT, ShapePositionValue::BOTH_SIDES,
         AnchorValue::LEFT_MARGIN, AnchorValue::PARAGRAPH, AnchorValue::X_CENTER},
        {"\\shpwr3\\shpfblwtxt1" + Property("posrelv", "1") + Property("posh", "9"),
         ShapePositionValue::BEHIND_TEXT, ShapePositionValue::BOTH_SIDES, AnchorValue::COLUMN,
         AnchorValue::PAGE, AnchorValue::X_NONE},
        {"\\shpwr3\\shptop-900\\shpbottom-2" + Property("posrelh", "3"), ShapePositionValue::INLINE,
         ShapePositionValue::BOTH_SIDES, AnchorValue::CHARACTER, AnchorValue::PARAGRAPH,
         AnchorValue::X_NONE},
        {"\\shpwr99\\shpwrk-7", ShapePositionValue::INLINE, ShapePositionValue::BOTH_SIDES,
         AnchorValue::COLUMN, AnchorValue::PARAGRAPH, AnchorValue::X_NONE},
    };
    for (const Case& c : cases) {
        OpenShape(c.content);
        const ShapePosition& position = GetPosition();
        EXPECT_EQ(position.GetWrapType(), c.wrapType) << c.content;
        EXPECT_EQ(position.GetWrapText(), c.wrapText) << c.content;
        EXPECT_EQ(position.GetHorizontalRelativeFrom(), c.horizontalRelation) << c.content;
        EXPECT_EQ(position.GetVerticalRelativeFrom(), c.verticalRelation) << c.content;
        EXPECT_EQ(position.GetXAlignment(), c.xAlignment) << c.content;
    }

    // One that lies on its side is stored as it is seen.
    OpenShape("\\shpwr2\\shpleft0\\shptop0\\shpright2000\\shpbottom1000\\shpz5\\shplockanchor" +
              Property("rotation", "5898240") + Property("dyWrapDistTop", "63500"));
    // The frame of 2000x1000 has its middle at 1000,500. Turned by 90 degrees it is 1000 wide and
    // 2000 high around the same middle, so it begins at 1000 - 500 = 500 and 500 - 1000 = -500.
    const ShapePosition& position = GetPosition();
    EXPECT_FLOAT_EQ(position.GetXOffset(), 500);
    EXPECT_FLOAT_EQ(position.GetYOffset(), -500);
    EXPECT_FLOAT_EQ(GetShape().GetBounds().width, 1000);
    // Angles are stored in 65536ths of a degree: 5898240 / 65536 = 90.
    EXPECT_FLOAT_EQ(GetShape().GetRotation(), 90);
    EXPECT_EQ(position.GetZOrder(), 5);
    EXPECT_EQ(position.GetDistanceLeft(), 0);
    // Distances in properties are in EMU, 635 to a twip, so 63500 gives 100. The left one isn't
    // named and must stay 0 instead of taking a default.
    EXPECT_EQ(position.GetDistanceTop(), 100);

    // Old drawing objects use words of their own for place and kind, and they lie behind the text
    // when nothing else is said.
    Open("{\\*\\do\\dobxpage\\dobypara\\dpellipse\\dpx100\\dpy200}{\\*\\do\\dpline}");
    EXPECT_EQ(GetPosition().GetWrapType(), ShapePositionValue::BEHIND_TEXT);
    EXPECT_EQ(GetPosition().GetHorizontalRelativeFrom(), AnchorValue::PAGE);
    EXPECT_EQ(GetPosition().GetXOffset(), 100);
    // Objects that give no order are numbered from 10000 as they come in the file, so later ones
    // cover earlier ones.
    EXPECT_EQ(GetPosition(0).GetZOrder(), 10000);
    EXPECT_EQ(GetPosition(1).GetZOrder(), 10001);
}

TEST_F(RTFShapes, readsProperties) {
    // Colours are single numbers with red in the lowest byte: 255 is pure red and 65280 pure
    // green.
    const std::string colors = Property("shapeType", "1") + Property("fillColor", "255") +
                               Property("fillBackColor", "65280");
    OpenShape(colors + Property("lineWidth", "12700") + Property("fLine", "0") +
              Property("dxTextLeft", "91440") + Property("fRelFlipH", "1"));
    // A second colour alone makes no gradient.
    EXPECT_EQ(GetFormat<FillFormat>(GetShape()).GetFillType(), FillFormat::SOLID);
    EXPECT_EQ(GetFormat<FillFormat>(GetShape()).GetColor().GetRGB(nullptr, nullptr),
              qro_common::ColorValue::Rgb(255, 0, 0));
    // 12700 EMU are one point, or 20 twips. The inset below is converted in the same way: 91440 /
    // 635 = 144.
    EXPECT_EQ(GetFormat<LineFormat>(GetShape()).GetWidth(), 20);
    // Switching the line off keeps its width, so both can be checked on the same shape.
    EXPECT_FALSE(GetFormat<LineFormat>(GetShape()).GetFillFormat().GetFilled());
    EXPECT_EQ(GetFormat<qro_drawing::TextFormat>(GetShape()).GetInsets().left, 144);
    EXPECT_TRUE(GetShape().GetFlipHorizontal());

    // The list gives the size of an element, then the count, then pairs of a colour and a position
    // in 65536ths. The middle stop at 32768 thus lies at 0.5.
    OpenShape(colors + Property("fillType", "7") +
              Property("fillShadeColors", "8;3;(1,0);(16711680,32768);(2,65536)"));
    const auto& fill = GetFormat<FillFormat>(GetShape());
    EXPECT_EQ(fill.GetFillType(), FillFormat::GRADIENT);
    // Has to end the test on a mismatch, as the next line reads the second stop.
    ASSERT_EQ(fill.GetGradientFill()->GetGradientStops().size(), 3);
    EXPECT_FLOAT_EQ(fill.GetGradientFill()->GetGradientStops()[1].GetPosition(), 0.5f);

    Open("{\\shp{\\*\\shpinst" + Property("shapeType", "136") +
         Property("gtextUNICODE", "\\u1052\\'3f\\u1086\\'3f") + Property("gtextSpacing", "65536") +
         Property("gtextSize", "2359296") + Property("gtextFBold", "1") +
         Property("wzName", "PowerPlusWaterMarkObject1") + "}}{\\shp{\\*\\shpinst" +
         Property("wzName", "A box with a long name") + "}}");
    const auto& text = GetFormat<qro_drawing::GeoTextFormat>(GetShape());
    EXPECT_EQ(text.GetText(), u"\u041C\u043E");
    EXPECT_EQ(text.GetSpacing(), 1);
    // 2359296 / 65536 is 36 points, stored in twentieths.
    EXPECT_EQ(text.GetFontSize(), 36 * 20);
    EXPECT_TRUE(text.GetBold());
    // The name of the shape decides whether it is a watermark. The second shape shows that a long
    // name alone isn't enough.
    EXPECT_TRUE(GetShape(0).GetWatermark());
    EXPECT_FALSE(GetShape(1).GetWatermark());

    // Neither stands in the text.
    Open("{\\*\\listtable{\\*\\listpicture{\\shp}{\\shp}}}{\\*\\background{\\shp{\\*\\shpinst" +
         Property("fillColor", "13434879") + "}}}text");
    EXPECT_EQ(Describe(), "text");
    EXPECT_TRUE(session_->document.GetDocProperties().GetDisplayBackgroundShape());
    // 13434879 is CCFFFF in hexadecimal; with red in the lowest byte, that makes 255, 255, 204.
    EXPECT_EQ(session_->document.GetBackgroundColor().GetRGB(nullptr, nullptr),
              qro_common::ColorValue::Rgb(255, 255, 204));
    // Even empty shapes count as bullets, so the numbers by which lists refer to later pictures
    // don't shift.
    EXPECT_EQ(session_->document.GetNumberingManager().GetPictureBullets().size(), 2);
}

// Those of a group's members, too, and never in the text that one of them holds.
TEST_F(RTFShapes, readsPictures) {
    // The two differ in their last byte alone, so they must be kept as two images with the numbers
    // 0 and 1.
    const std::string first = "{\\pict\\pngblip 89504e470d0a1a0a01}";
    const std::string second = "{\\pict\\pngblip 89504e470d0a1a0a02}";
    Open("{\\shpgrp{\\*\\shpinst{\\shp{\\*\\shpinst" + Property("shapeType", "75") +
         Property("pib", first) + "}}{\\shp{\\*\\shpinst" + Property("fillType", "2") +
         Property("fillBlip", second) + "{\\shptxt a" + first + "}}}}}");
    const GroupShape& group = *GetShape().AsGroupShape();
    // Ends the test unless both members are there, since the lines below reach for each of them.
    ASSERT_EQ(group.GetChildCount(), 2);
    EXPECT_EQ(GetFormat<qro_drawing::ImageFormat>(*group.GetChild(0)).GetImageIndex(), 0);
    const FillFormat& fill = GetFormat<FillFormat>(*group.GetChild(1));
    EXPECT_EQ(fill.GetFillType(), FillFormat::PICTURE);
    EXPECT_EQ(fill.GetImageId(), 1);
    const auto* box =
        static_cast<const qro_write::WriteTextBox*>(group.GetChild(1)->GetClientTextbox());
    // The one shape is the picture that the text itself contains; the fill of the same member must
    // not add a second.
    EXPECT_EQ(session_->document.GetStory(box->GetStoryId())->GetShapeNodeList().size(), 1);
}

TEST_F(RTFShapes, readsOutlines) {
    // Gives 0 for a shape without geometry or paths, so a lost outline fails the comparison
    // instead of following a null pointer.
    const auto countSegments = [&] {
        const auto* geometry = GetShape().AsAutoShape()->GetGeometry();
        return geometry && geometry->GetShapePathCount() > 0
                   ? geometry->GetShapePath(0)->GetSegmentCount()
                   : 0;
    };
    // The element size and the count come first. There are 301 points because the outline starts
    // at one and draws 300 lines from it.
    std::string points = "8;301";
    for (int index = 0; index <= 300; ++index)
        points += ";(" + std::to_string(index) + ",-" + std::to_string(index) + ")";
    // Four entries describe the segments; the second one stands for 300 lines at once, so it must
    // be spread out before segments can be counted.
    OpenShape(Property("shapeType", "0") + Property("geoLeft", "100") +
              Property("geoRight", "500") + Property("pVerticies", points) +
              Property("pSegmentInfo", "2;4;16384;300;24577;32768"));
    EXPECT_EQ(GetShape().AsAutoShape()->GetShapeType(), ShapeValue::CUSTOM);
    // The count of a segment isn't limited to a byte.
    EXPECT_EQ(countSegments(), 1 + 300 + 2);
    const auto& space = *GetShape().AsAutoShape()->GetGeometry()->GetShapePath(0);
    // The width is the distance between the edges, 500 - 100, and not the right edge itself.
    EXPECT_EQ(space.GetCoordinateSpace()->GetRect().width, 400);

    // Some programs describe presets by formulas, in a space without extent.
    OpenShape(Property("shapeType", "1") + Property("geoRight", "0") + Property("geoBottom", "0") +
              Property("pVerticies", "8;4;(0,0);(-2147483645,0);(-2147483645,-2147483646);(0,2)") +
              Property("pSegmentInfo", "2;4;16384;3;24577;32768"));
    // The outline is dropped here and the preset type kept, where the earlier shape had to become
    // a custom one.
    EXPECT_EQ(GetShape().AsAutoShape()->GetShapeType(), ShapeValue::RECT);

    // Lists without a count, with far more elements announced than given, or with empty elements.
    // Each must still import and leave its shape in the text; the count must not be trusted for
    // reserving memory.
    for (const char* broken : {"", ";", "8", "8;9999999;(1", "8;1;;;(,);x"}) {
        OpenShape(Property("shapeType", "0") + Property("pVerticies", broken) +
                  Property("pSegmentInfo", broken));
        EXPECT_EQ(GetBody().GetShapeNodeList().size(), 1) << broken;
    }
}

TEST_F(RTFShapes, linksTextBoxes) {
    // A next id of 0 means that no box follows.
    const auto box = [](int id, int next, std::string_view text) {
        return "{\\shp{\\*\\shpinst\\shplid" + std::to_string(id) + Property("shapeType", "202") +
               Property("hspNext", std::to_string(next)) + "{\\shptxt " + std::string(text) + "}}}";
    };
    // Writes one letter per box, in the order of the body, for the box that its text flows on to:
    // "b" is the second box and "-" none. Ids in the document needn't be those of the file, so the
    // names are built from the shapes as they were imported.
    const auto getLinks = [&] {
        std::map<int, char> names{{-1, '-'}};
        for (size_t index = 0; index < GetBody().GetShapeNodeList().size(); ++index)
            names[GetShape(index).GetShapeId()] = static_cast<char>('a' + index);
        std::string links;
        for (size_t index = 0; index < GetBody().GetShapeNodeList().size(); ++index)
            links += names[GetShape(index).GetNextLinkedTextBox()];
        return links;
    };
    // In any order, and no further where a text would disappear.
    Open(box(2, 3, "") + box(1, 2, "text") + box(3, 0, "") + box(4, 5, "x") + box(5, 5, "y"));
    // The first box, id 2, goes on to id 3, the third, and the second, id 1, to the first. Box 4
    // isn't linked to box 5, which has the text "y" of its own, and box 5 can't follow itself.
    EXPECT_EQ(getLinks(), "ca---");
    EXPECT_EQ(GetShape(1).GetPreviousLinkedTextBox(), -1);
    // In a circle no text would begin.
    Open(box(1, 2, "") + box(2, 3, "") + box(3, 1, ""));
    // The link that would close the circle is dropped and the two before it stay, so the first box
    // remains a beginning.
    EXPECT_EQ(getLinks(), "bc-");
}

TEST_F(RTFShapes, survivesFilesMadeToCostTime) {
    const auto repeat = [](std::string_view text, int count) {
        std::string all;
        for (int index = 0; index < count; ++index)
            all += text;
        return all;
    };
    // Groups nested 900 deep must neither exhaust the stack nor leave more than one shape in the
    // body.
    Open(repeat("{\\shpgrp", 900) + "{\\shp{\\*\\shpinst{\\shptxt deep}}}" + repeat("}", 900));
    EXPECT_EQ(GetBody().GetShapeNodeList().size(), 1);
    // Here each level opens two groups and puts a shape into the text of the one around it, so the
    // body itself holds just the outermost.
    Open(repeat("{\\shp{\\shptxt x", 450) + repeat("}}", 450));
    EXPECT_EQ(GetBody().GetShapeNodeList().size(), 1);
    // A chain that names its boxes from the last one on.
    std::string chain;
    // Box 1 names 0 and so ends the chain, and each later box names the one before it. A reader
    // that walked the chain anew for each link would need about 200 million steps for 20000 boxes.
    for (int id = 1; id <= 20000; ++id) {
        chain += "{\\shp\\shplid" + std::to_string(id) +
                 Property("hspNext", std::to_string(id - 1)) + "}";
    }
    Open(chain);
    // Looks at the last box of the file, which is the head of the chain, so the link must have
    // been made however long the chain behind it is.
    EXPECT_EQ(GetShape(19999).GetNextLinkedTextBox(), GetShape(19998).GetShapeId());
}

}  // namespace
