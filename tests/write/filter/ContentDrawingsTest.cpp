/*
 * Reads headers with DrawingML, VML and embedded objects and checks the shapes, stories and fields
 * that come out. A shape in a paragraph leaves one \x01 character and a ShapeNode in the story;
 * the node has the position and an id, by which the shape itself is found in the document's
 * DrawingGroupContainer. Text inside a shape goes to a story of its own, reached through the
 * shape's client text box. The helpers at the top nest XML strings, and the tests follow these
 * links from node to shape to inner story.
 */
#include <gtest/gtest.h>

#include "common/OleData.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/geometry/ShapePath.h"
#include "support/StoryPart.h"
#include "support/TestFonts.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/filter/docx/read/story/ContentFileHandler.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/ShapeNode.h"

namespace {

using qro_drawing::Shape;
using qro_write::AnchorValue;
using qro_write::Field;
using qro_write::ShapeNode;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;
using qro_write::Story;
using test_support::StoryPart;

std::string InRun(const std::string& content) {
    return "<w:r>" + content + "</w:r>";
}

std::string Text(const std::string& text) {
    return InRun("<w:t>" + text + "</w:t>");
}

std::string Paragraph(const std::string& content) {
    return "<w:p>" + content + "</w:p>";
}

// The extent is in EMU, 635 to a twentieth of a point: 914400 by 457200 becomes 1440 by 720, the
// size checked further down.
std::string Inline(const std::string& graphic) {
    return InRun("<w:drawing><wp:inline><wp:extent cx=\"914400\" cy=\"457200\"/><a:graphic>" +
                 graphic + "</a:graphic></wp:inline></w:drawing>");
}

// The attributes are put straight behind the tag name, so they have to begin with a space.
std::string TextBox(const std::string& content, const std::string& attributes = "") {
    return "<wps:wsp><wps:txbx" + attributes + "><w:txbxContent>" + content +
           "</w:txbxContent></wps:txbx></wps:wsp>";
}

std::string Picture(const std::string& content) {
    return InRun("<w:pict>" + content + "</w:pict>");
}

std::string VmlTextBox(const std::string& id, const std::string& next, const std::string& text) {
    return Picture("<v:shape id=\"" + id + "\"><v:textbox style=\"mso-next-textbox:#" + next +
                   "\"><w:txbxContent>" + Paragraph(Text(text)) +
                   "</w:txbxContent></v:textbox></v:shape>");
}

Shape* GetShape(const StoryPart& part, const ShapeNode& node) {
    return part.document.GetDrawingGroupContainer().FindShape(node.GetShapeId());
}

// The story of the text in a shape, or null.
Story* GetTextBoxStory(const StoryPart& part, const Shape& shape) {
    // A shape without a client text box gives a null that survives the cast and ends in a null
    // story.
    const auto* textBox = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    return textBox ? part.document.GetStory(textBox->GetStoryId()) : nullptr;
}

TEST(ContentDrawingsTest, PlacesShapesWhereTheirAnchorsSay) {
    const auto anchored = [](const std::string& attributes, const std::string& content) {
        return Paragraph(InRun("<w:drawing><wp:anchor " + attributes + ">" + content +
                               "<wps:wsp/></wp:anchor></w:drawing>"));
    };
    // Each function starts from a default ShapePosition and sets only what the XML changes, so
    // whatever it leaves out must have stayed at its default.
    const struct {
        std::string content;
        std::function<void(ShapePosition&)> expected;
    } cases[] = {
        {Paragraph(Inline("<pic:pic/>")), [](ShapePosition&) {}},
        {anchored("behindDoc=\"0\" allowOverlap=\"0\" layoutInCell=\"false\" locked=\"1\" "
                  "hidden=\"1\" distL=\"635\" distT=\"1270\" relativeHeight=\"251659264\"",
                  "<wp:wrapNone/>"),
         [](ShapePosition& position) {
             // wrapNone leaves behindDoc to decide: 0 puts the shape in front of the text.
             position.SetWrapType(ShapePositionValue::IN_FRONT_OF_TEXT);
             position.SetAllowOverlap(false);
             position.SetLayoutInCell(false);
             position.SetLocked(true);
             position.SetHidden(true);
             // Distances are EMU as well: 635 becomes 1 and 1270 becomes 2.
             position.SetDistanceLeft(1);
             position.SetDistanceTop(2);
             position.SetZOrder(251659264);
         }},
        {anchored("behindDoc=\"1\"", "<wp:docPr hidden=\"true\"/>"),
         [](ShapePosition& position) {
             // Without a wrap element behindDoc alone decides, and hidden may come from docPr as
             // well as from the anchor.
             position.SetWrapType(ShapePositionValue::BEHIND_TEXT);
             position.SetHidden(true);
         }},
        {anchored("behindDoc=\"1\"", "<wp:wrapSquare wrapText=\"largest\"/>"),
         [](ShapePosition& position) {
             // The square wrap takes precedence over behindDoc.
             position.SetWrapType(ShapePositionValue::SQUARE);
             position.SetWrapText(ShapePositionValue::LARGEST);
         }},
        {anchored("",
                  "<wp:positionH relativeFrom=\"page\">\n  <wp:posOffset>\n 635 </wp:posOffset>"
                  "</wp:positionH>\n<wp:positionV relativeFrom=\"paragraph\">\n"
                  "<wp:align> top</wp:align></wp:positionV>"),
         [](ShapePosition& position) {
             // The line breaks and blanks around the number and the alignment are dropped. The
             // vertical paragraph isn't set here because it is the default.
             position.SetHorizontalRelativeFrom(AnchorValue::PAGE);
             position.SetXOffset(1);
             position.SetYAlignment(AnchorValue::Y_TOP);
         }},
        {anchored("",
                  "<wp:positionH relativeFrom=\"margin\"><wp14:pctPosHOffset>50000"
                  "</wp14:pctPosHOffset></wp:positionH><wp:positionV relativeFrom=\"line\">"
                  "<wp14:pctPosVOffset>-25000</wp14:pctPosVOffset></wp:positionV>"),
         [](ShapePosition& position) {
             position.SetHorizontalRelativeFrom(AnchorValue::MARGIN);
             // Percentages are given in thousandths: 50000 is 50 percent, stored as 0.5 with a
             // flag that tells it from a length.
             position.SetXOffset(0.5f);
             position.SetXOffsetIsPercentage(true);
             position.SetVerticalRelativeFrom(AnchorValue::LINE);
             position.SetYOffset(-0.25f);
             position.SetYOffsetIsPercentage(true);
         }},
    };
    // Only what stands in this tuple is compared, so a new property of ShapePosition goes
    // unchecked until it is added. The wrap polygon isn't in it.
    const auto key = [](const ShapePosition& p) {
        return std::tuple(p.GetHorizontalRelativeFrom(), p.GetVerticalRelativeFrom(),
                          p.GetXAlignment(), p.GetYAlignment(), p.GetXOffset(), p.GetYOffset(),
                          p.GetXOffsetIsPercentage(), p.GetYOffsetIsPercentage(),
                          p.GetDistanceLeft(), p.GetDistanceTop(), p.GetDistanceRight(),
                          p.GetDistanceBottom(), p.GetZOrder(), p.GetWrapType(), p.GetWrapText(),
                          p.GetLayoutInCell(), p.GetAllowOverlap(), p.GetHidden(), p.GetLocked());
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.content);
        StoryPart part;
        const Story* story = part.ReadHeader(test.content);
        ASSERT_TRUE(story);
        ASSERT_EQ(story->GetShapeNodeList().size(), 1u);
        ShapeNode& node = *story->GetShapeNodeList()[0];
        ShapePosition expected;
        test.expected(expected);
        EXPECT_EQ(key(node.GetShapePosition()), key(expected));
        const Shape* shape = GetShape(part, node);
        ASSERT_TRUE(shape && shape->GetClientBounds());
        // The shape's bounds and the node have to share one ShapePosition, not two equal ones, so
        // that a change through either is seen by both.
        EXPECT_EQ(
            static_cast<qro_write::WriteShapeBounds*>(shape->GetClientBounds())->GetShapePosition(),
            &node.GetShapePosition());
    }
}

TEST(ContentDrawingsTest, GivesTopLevelShapesTheSizeOfTheirAnchor) {
    StoryPart part;
    // The unknown a:foo leaves no character, and two shapes in one inline make one node.
    const Story* story =
        part.ReadHeader(Paragraph(Text("a") + Inline("<wpg:wgp><wps:wsp/><pic:pic/></wpg:wgp>") +
                                  Inline("<a:foo/>") + Inline("<wps:wsp/><wps:wsp/>")) +
                        // No paragraph holds it.
                        Inline("<wps:wsp/>"));
    ASSERT_TRUE(story);
    EXPECT_EQ(StoryPart::GetText(*story), u"a\u0001\u0001\n");
    ASSERT_EQ(story->GetShapeNodeList().size(), 2u);
    for (const ShapeNode* node : story->GetShapeNodeList()) {
        const Shape* shape = GetShape(part, *node);
        EXPECT_EQ(shape->GetBounds().width, 1440);
        EXPECT_EQ(shape->GetClientBounds()->GetHeight(), 720);
    }
    // The size of the anchor stops at the group: its first child has no client bounds.
    const auto* group = GetShape(part, *story->GetShapeNodeList()[0])->AsGroupShape();
    ASSERT_TRUE(group);
    ASSERT_EQ(group->GetChildCount(), 2);
    EXPECT_FALSE(group->GetChild(0)->GetClientBounds());
}

TEST(ContentDrawingsTest, LimitsTheNestingOfGroups) {
    const auto nest = [](const std::string& group, const std::string& shape) {
        std::string starts, ends;
        // Runs well past MAX_GROUP_NESTING, so that groups have to be left out on the way in and
        // their ends matched on the way back.
        for (int level = 0; level < 20000; ++level) {
            starts += "<" + group + ">";
            ends += "</" + group + ">";
        }
        return starts + shape + ends;
    };
    StoryPart part;
    const Story* story =
        part.ReadHeader(Paragraph(Inline(nest("a:grpSp", "<wps:wsp/>")) +
                                  Picture(nest("v:group", "<v:shape/>")) + Inline("<wps:wsp/>")));
    ASSERT_TRUE(story);
    ASSERT_EQ(story->GetShapeNodeList().size(), 3u);
    for (int index = 0; index < 2; ++index) {
        const Shape* shape = GetShape(part, *story->GetShapeNodeList()[index]);
        // The groups up to the limit are kept, one inside the other. The shape isn't lost with the
        // deeper ones but sits in the last group that was kept.
        for (int level = 0; level < qro_drawing::GroupShape::MAX_GROUP_NESTING; ++level) {
            ASSERT_TRUE(shape->AsGroupShape());
            ASSERT_EQ(shape->AsGroupShape()->GetChildCount(), 1);
            shape = shape->AsGroupShape()->GetChild(0);
        }
        EXPECT_TRUE(shape->AsAutoShape());
    }
}

TEST(ContentDrawingsTest, KeepsThePolygonThatTextWrapsAround) {
    StoryPart part;
    // The third point has no y, which then counts as 0.
    const Story* story = part.ReadHeader(Paragraph(
        InRun("<w:drawing><wp:anchor><wp:wrapTight><wp:wrapPolygon><wp:start x=\"0\" y=\"-5\"/>"
              "<wp:lineTo x=\"21600\" y=\"7\"/><wp:lineTo x=\"1\"/></wp:wrapPolygon></wp:wrapTight>"
              "<wps:wsp/></wp:anchor></w:drawing>")));
    ASSERT_TRUE(story);
    const ShapePosition& position = story->GetShapeNodeList().at(0)->GetShapePosition();
    EXPECT_EQ(position.GetWrapType(), ShapePositionValue::TIGHT);
    const qro_drawing::ShapePath* polygon = position.GetWrapPolygon();
    ASSERT_TRUE(polygon);
    const struct {
        qro_drawing::Segment::SegmentType type;
        int x, y;
    } expected[] = {{qro_drawing::Segment::MOVE_TO, 0, -5},
                    {qro_drawing::Segment::LINE_TO, 21600, 7},
                    {qro_drawing::Segment::LINE_TO, 1, 0}};
    ASSERT_EQ(polygon->GetSegmentCount(), 3);
    for (int index = 0; index < 3; ++index) {
        const qro_drawing::Segment& segment = *polygon->GetSegment(index);
        EXPECT_EQ(segment.GetType(), expected[index].type);
        EXPECT_EQ(segment.GetArgument(0)->GetResult(nullptr, true), expected[index].x);
        EXPECT_EQ(segment.GetArgument(1)->GetResult(nullptr, false), expected[index].y);
    }
}

// What is open around a text box goes on behind it, at any depth.
TEST(ContentDrawingsTest, ReadsTheTextOfShapesIntoStoriesOfTheirOwn) {
    const auto mark = [](const std::string& type) {
        return InRun("<w:fldChar w:fldCharType=\"" + type + "\"/>");
    };
    const std::string bold = "<w:rPr><w:b/></w:rPr>";
    // Puts the text box into a group, so the shape with the text is the child and not the shape of
    // the node.
    const auto vml = [](const std::string& content) {
        return Picture("<v:group><v:shape><v:textbox><w:txbxContent>" + content +
                       "</w:txbxContent></v:textbox></v:shape></v:group>");
    };
    StoryPart part;
    // Three levels of text boxes: the bold run holds the first, its VML group the second, and that
    // one an empty third. The field begun in the first box is never closed there and must not take
    // the outer field's end.
    const Story* story = part.ReadHeader(Paragraph(
        mark("begin") +
        InRun(bold + "<w:drawing><wp:inline>" +
              TextBox(Paragraph(Text("b") + mark("begin") +
                                vml(Paragraph(Text("c") + Inline(TextBox(""))) + Paragraph("")) +
                                Text("d"))) +
              "</wp:inline></w:drawing><w:t>a</w:t>") +
        mark("end")));
    ASSERT_TRUE(story);
    EXPECT_EQ(StoryPart::GetText(*story),
              u"\x13\x01"
              u"a\x15\n");
    const auto& fields = story->GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 1u);
    // The outer field still ends at its own mark: \x13 is at 0, the shape at 1, "a" at 2 and \x15
    // at 3.
    EXPECT_EQ(fields[0]->GetEndPos(), 3);
    // Child 2 is the run with "a", behind the field's begin and the shape. Its bold was read
    // before the text box and has to survive it.
    const qro_text::Node* run =
        static_cast<const qro_text::CompositeNode*>(story->GetRootNode()->GetChildNode(0))
            ->GetChildNode(2);
    EXPECT_TRUE(
        part.document.GetFormatManager().GetRunFormats().Get(run->GetFormatIndex())->GetBold());

    // One story per round, from the outside in. The empty text box still has a paragraph, so its
    // text is a lone mark.
    for (const char16_t* text : {u"b\x13\x01"
                                 u"d\n",
                                 u"c\x01\n\n", u"\n"}) {
        ASSERT_EQ(story->GetShapeNodeList().size(), 1u);
        ShapeNode* node = story->GetShapeNodeList()[0];
        const Shape* shape = GetShape(part, *node);
        if (const auto* group = shape->AsGroupShape())
            shape = group->GetChild(0);
        const Story* inner = GetTextBoxStory(part, *shape);
        ASSERT_TRUE(inner);
        EXPECT_EQ(StoryPart::GetText(*inner), text);
        EXPECT_EQ(inner->GetOwnerStory(), story);
        // The way back leads to the node in the owner's text, which is the group's node when the
        // box is inside a group.
        EXPECT_EQ(static_cast<qro_text::TextBoxNode*>(inner->GetRootNode())->GetShapeNode(), node);
        story = inner;
    }
    EXPECT_TRUE(story->GetShapeNodeList().empty());
}

// A text box that held its own shape would never end.
TEST(ContentDrawingsTest, LeavesOpenShapesOutOfTheirOwnText) {
    const std::string vml = "<v:shape><v:textbox><w:txbxContent>";
    const std::string drawingML = "<wps:wsp><wps:txbx><w:txbxContent>";
    // These have no shape of their own. Taking the one still open around them would put a shape
    // into its own text.
    const std::string emptyPicture = Paragraph(Picture(""));
    const std::string emptyDrawing = Paragraph(InRun("<w:drawing/>"));
    // The last two close the picture or drawing, and then the header, while the text box is still
    // open; that open shape has to be forgotten before the empty one arrives.
    for (const std::string& content : {
             Picture(vml + emptyPicture + "</w:txbxContent></v:textbox></v:shape>"),
             InRun("<w:drawing>" + drawingML + emptyDrawing +
                   "</w:txbxContent></wps:txbx></wps:wsp></w:drawing>"),
             // These end too early.
             InRun("<w:pict>" + vml + "<w:p></w:pict></w:p></w:hdr>" + emptyPicture),
             InRun("<w:drawing>" + drawingML + "<w:p></w:drawing></w:p></w:hdr>" + emptyDrawing),
         }) {
        SCOPED_TRACE(content);
        StoryPart part;
        ASSERT_TRUE(part.ReadHeader(Paragraph(content)));
        EXPECT_EQ(part.document.GetStories().size(), 2u);
        for (const auto& [id, story] : part.document.GetStories()) {
            if (story->GetType() == qro_text::NODE_TEXTBOX)
                EXPECT_TRUE(story->GetShapeNodeList().empty());
        }
    }
}

// Even when no paragraphs stand between them.
TEST(ContentDrawingsTest, GoesOnBehindTextBoxesThatNestTooDeep) {
    std::string nested = Paragraph(Text("x"));
    // Thirty levels without a shape around them. Their text "x" doesn't reach the header, but the
    // levels must be closed again so that "y" does.
    for (int level = 0; level < 30; ++level)
        nested = "<w:txbxContent>" + nested + "</w:txbxContent>";
    StoryPart part;
    const Story* story = part.ReadHeader(nested + Paragraph(Text("y")));
    ASSERT_TRUE(story);
    EXPECT_EQ(StoryPart::GetText(*story), u"y\n");
}

TEST(ContentDrawingsTest, LinksTextBoxes) {
    const auto linked = [](const std::string& sequence) {
        return Inline("<wps:wsp><wps:linkedTxbx id=\"1\" seq=\"" + sequence + "\"/></wps:wsp>");
    };
    const std::string first = Inline(TextBox(Paragraph(Text("x")), " id=\"1\""));
    // In the first case shape 0 holds the text, and seq 1 and 2 make it go on in shape 2 and then
    // 1; shape 3 repeats seq 1 and isn't linked. In the outlines, c names a d that doesn't exist,
    // which ends the chain. Of the circle only the link from shape 1 to shape 0 is kept, so shape
    // 1 is the first one.
    const struct {
        const char* name;
        std::string content;
        std::vector<int> next;  // by number of the shape, -1 for none
    } cases[] = {
        {"in the order of their numbers",
         first + linked("2") + linked("1") + linked("1"),
         {2, -1, 1, -1}},
        {"alone", first, {-1}},
        {"the outlines of others",
         VmlTextBox("a", "b", "x") + VmlTextBox("c", "d", "") + VmlTextBox("b", "c", ""),
         {2, -1, 1}},
        {"in a circle", VmlTextBox("a", "b", "x") + VmlTextBox("b", "a", "y"), {-1, 0}},
        {"with itself", VmlTextBox("a", "a", "x"), {-1}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        StoryPart part;
        const Story* story = part.ReadHeader(Paragraph(test.content));
        ASSERT_TRUE(story);
        const auto& nodes = story->GetShapeNodeList();
        ASSERT_EQ(nodes.size(), test.next.size());
        // Turns next around: with {2, -1, 1, -1} shape 2 follows 0 and shape 1 follows 2, so
        // previous has the ids of 0 and 2 there and -1 elsewhere.
        std::vector<int> previous(nodes.size(), -1);
        for (size_t index = 0; index < nodes.size(); ++index) {
            const int next = test.next[index];
            EXPECT_EQ(GetShape(part, *nodes[index])->GetNextLinkedTextBox(),
                      next < 0 ? -1 : nodes[next]->GetShapeId());
            if (next >= 0)
                previous[next] = nodes[index]->GetShapeId();
        }
        int textBoxes = 0;
        for (size_t index = 0; index < nodes.size(); ++index) {
            const Shape& shape = *GetShape(part, *nodes[index]);
            EXPECT_EQ(shape.GetPreviousLinkedTextBox(), previous[index]);
            // A box that continues another has no story of its own, and neither has an unlinked
            // one without text, such as shape 3 of the first case.
            EXPECT_EQ(GetTextBoxStory(part, shape) != nullptr,
                      previous[index] < 0 && shape.GetClientTextbox());
            textBoxes += shape.GetClientTextbox() != nullptr;
        }
        EXPECT_EQ(textBoxes, 1) << "the text is in the first one";
        EXPECT_EQ(part.document.GetStories().size(), 2u);
    }
}

TEST(ContentDrawingsTest, ReadsTheFontOfTextInDrawings) {
    test_support::StartTestFonts();
    StoryPart part;
    const Story* story = part.ReadHeader(Paragraph(
        Inline("<wps:wsp><a:txSp><a:txBody><a:p><a:r><a:rPr><a:latin typeface=\"Arial\"/></a:rPr>"
               "<a:t>x</a:t></a:r></a:p></a:txBody></a:txSp></wps:wsp>")));
    ASSERT_TRUE(story);
    const Story* text = GetTextBoxStory(part, *GetShape(part, *story->GetShapeNodeList().at(0)));
    ASSERT_TRUE(text);
    EXPECT_EQ(StoryPart::GetText(*text), u"x\n");
    const auto& paragraph =
        static_cast<const qro_text::CompositeNode&>(*text->GetRootNode()->GetChildNode(0));
    const qro_write::FormatManager& formats = part.document.GetFormatManager();
    // Font numbers lead through two tables: the run's format has an index of RunFonts, and that
    // entry has indexes into the document's fonts.
    const auto* format = formats.GetRunFormats().Get(paragraph.GetChildNode(0)->GetFormatIndex());
    const auto* fonts = formats.GetRunFonts().Get(format->GetRunFontsIndex());
    EXPECT_EQ(part.document.GetFonts().at(fonts->GetAscii()), "Arial");
    // Only a latin typeface was given, so the font for complex scripts stays unset.
    EXPECT_EQ(fonts->GetCs(), -1);
}

class EmbeddedObjectTest : public testing::Test {
protected:
    EmbeddedObjectTest() {
        auto object = std::make_unique<qro_common::OleData>();
        object->SetData({1, 2, 3});
        // The key equals the Target of the relationship in Read; this is how the object finds its
        // data.
        part_.context.embeddedObjects[u"embeddings/a.bin"] = std::move(object);
    }

    // The shape is always s1, so another shapeId names a shape that isn't there.
    static std::string Object(const std::string& shapeId, const std::string& content = "") {
        return "<v:shape id=\"s1\"/><o:OLEObject ProgID=\"Word.Document.12\" ShapeID=\"" + shapeId +
               "\" DrawAspect=\"Icon\" r:id=\"rId1\">" + content + "</o:OLEObject>";
    }

    const Story* Read(const std::string& object) {
        const std::string namespaceName =
            "http://schemas.openxmlformats.org/package/2006/relationships";
        return part_.ReadHeader(
            Paragraph(InRun("<w:object>" + object + "</w:object>") + Text("a")),
            {{"word/_rels/header1.xml.rels",
              "<Relationships xmlns=\"" + namespaceName +
                  "\"><Relationship Id=\"rId1\" Type=\"package\" Target=\"embeddings/a.bin\"/>"
                  "</Relationships>"}});
    }

    StoryPart part_;
};

TEST_F(EmbeddedObjectTest, IsAFieldWhoseResultIsItsPicture) {
    // Two objects for the same shape in one w:object: only the first becomes a field, and its
    // field codes go to the end of the instruction.
    const Story* story = Read(Object("s1", "<o:FieldCodes>\\f 0</o:FieldCodes>") +
                              Object("s1", "<o:FieldCodes>x</o:FieldCodes>"));
    ASSERT_TRUE(story);
    EXPECT_EQ(StoryPart::GetText(*story),
              u"\x13 EMBED Word.Document.12 \\f 0 \x14\x01\x15"
              u"a\n");
    const auto& fields = story->GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 1u);
    EXPECT_TRUE(fields[0]->HasFlag(Field::FLAG_ZOMBIE_EMBED));
    // What is kept under EMBED is an OleData with the bytes from the constructor, and with kind
    // and icon taken from ProgID and DrawAspect.
    const auto* data = static_cast<const qro_common::OleData*>(fields[0]->GetData(Field::EMBED));
    ASSERT_TRUE(data);
    EXPECT_EQ(data->GetData(), (std::vector<uint8_t>{1, 2, 3}));
    EXPECT_EQ(data->GetKind(), qro_common::OLE_PROG_ID::WORD_DOCUMENT_12);
    EXPECT_TRUE(data->GetDisplayAsIcon());
    EXPECT_TRUE(GetShape(part_, *story->GetShapeNodeList().at(0))->GetOleObject());
}

TEST_F(EmbeddedObjectTest, IsAPictureWhenSomethingIsMissing) {
    const Story* story = Read(Object("s2", "<o:FieldCodes>\\f 0</o:FieldCodes>"));
    ASSERT_TRUE(story);
    // Without its shape the object makes no field, and the picture of s1 stays as a plain shape.
    EXPECT_EQ(StoryPart::GetText(*story),
              u"\x01"
              u"a\n");
    EXPECT_TRUE(story->GetFieldManager().GetAllFields().empty());
}

TEST(ContentDrawingsTest, ReadsTheColorOfThePages) {
    using qro_common::Color;
    using qro_common::ColorValue;
    // Shade and tint are bytes in hex and are stored as a share of 255: BF is 191, 99 is 153.
    const auto themed = [](ColorValue::SchemeColor slot, ColorValue::Effect::Type effect,
                           int value) {
        Color color(slot);
        color.SetEffect(effect, static_cast<float>(value) / 255);
        return color;
    };
    const Color white(ColorValue::Rgb(255, 255, 255));
    // A theme color wins over w:color, and its shade may stand before or behind it. The shade
    // becomes LUM for background1 but LUM_MOD for accent1. The fill of v:background wins over
    // w:color, and the number in brackets behind it is ignored.
    const struct {
        const char* content;
        Color color;
    } cases[] = {
        {"<w:background/>", white},
        {"<w:background w:color=\"auto\"/>", white},
        {"<w:background w:color=\"FF8000\"/>", ColorValue::Rgb(255, 128, 0)},
        {"<w:background w:color=\"F\" w:themeColor=\"background1\" w:themeShade=\"BF\"/>",
         themed(ColorValue::LT1, ColorValue::Effect::LUM, 191)},
        {"<w:background w:themeShade=\"BF\" w:themeColor=\"accent1\"/>",
         themed(ColorValue::ACCENT1, ColorValue::Effect::LUM_MOD, 191)},
        {"<w:background w:themeColor=\"accent1\" w:themeTint=\"99\"/>",
         themed(ColorValue::ACCENT1, ColorValue::Effect::TINT, 153)},
        {"<w:background w:color=\"FF0000\"><v:background fillcolor=\"#00ff00 "
         "[3]\"/></w:background>",
         ColorValue::Rgb(0, 255, 0)},
    };
    for (const auto& test : cases) {
        StoryPart part;
        // The color belongs to the document, so the story that comes back isn't needed.
        part.ReadHeader(test.content + Paragraph(""));
        EXPECT_EQ(part.document.GetBackgroundColor(), test.color) << test.content;
    }
}

}  // namespace
