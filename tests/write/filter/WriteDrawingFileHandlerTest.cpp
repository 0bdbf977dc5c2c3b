/*
 * Reads drawing parts of diagrams with the handler and checks which text, formats and colors reach
 * the document. Read wraps shapes in a package, runs the handler and finds the resulting group
 * through the map from part names to shapes; a child then leads over its text box and story id to
 * its story. ReadText and ReadRun narrow this to one shape and one run. Several reads within a
 * test fill the same document.
 */
#include "write/filter/docx/read/story/WriteDrawingFileHandler.h"

#include <gtest/gtest.h>

#include "base/xml/XMLSource.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/Shape.h"
#include "support/StoryPart.h"
#include "support/TestFonts.h"
#include "support/TestPackage.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace {

using qro_text::ParagraphFormat;
using qro_text::ParagraphNode;
using qro_text::RunFormat;
using qro_write::Story;
using test_support::StoryPart;

class WriteDrawingFileHandlerTest : public testing::Test {
protected:
    void ReadPart(const std::string& shapes) {
        constexpr const char* NAME = "word/diagrams/drawing1.xml";
        const test_support::TestPackage package(
            {{NAME, StoryPart::Wrap("dsp:drawing", "<dsp:spTree>" + shapes + "</dsp:spTree>")}});
        qro_xml::XMLSource source(package.Get(), NAME);
        // Each read uses the same part name. With the map emptied, the entry found afterwards is
        // sure to come from this read.
        part.context.diagramDrawings.clear();
        qro_write_filter::WriteDrawingFileHandler reader(
            package.Get(), source, part.context.drawingMLContext, part.document, part.context);
        reader.SetDrawingContainer(drawings.GetDrawingContainer(0));
        EXPECT_TRUE(reader.Handle());
    }
    // Reads the shapes of a diagram, and answers the texts that they got.
    std::vector<Story*> Read(const std::string& shapes) {
        ReadPart(shapes);
        std::vector<Story*> texts;
        const qro_drawing::GroupShape& group =
            *drawings.FindShape(part.context.diagramDrawings.at(u"diagrams/drawing1.xml"))
                 ->AsGroupShape();
        // A shape without a text box gives a null pointer rather than being left out, so a text
        // has the same index as its shape.
        for (int i = 0; i < group.GetChildCount(); ++i) {
            const auto* textBox =
                static_cast<const qro_write::WriteTextBox*>(group.GetChild(i)->GetClientTextbox());
            texts.push_back(textBox ? part.document.GetStory(textBox->GetStoryId()) : nullptr);
        }
        return texts;
    }
    Story* ReadText(const std::string& paragraphs) {
        return Read("<dsp:sp><dsp:txBody>" + paragraphs + "</dsp:txBody></dsp:sp>").at(0);
    }
    static const ParagraphNode& GetParagraph(const Story& story, int index) {
        return static_cast<const ParagraphNode&>(*story.GetRootNode()->GetChildNode(index));
    }
    const ParagraphFormat& GetFormat(const ParagraphNode& paragraph) {
        return *formats.GetParagraphFormats().Get(paragraph.GetFormatIndex());
    }
    // The format of a run with these properties.
    const RunFormat& ReadRun(const std::string& attributes, const std::string& content = "") {
        const Story* story = ReadText("<a:p><a:r><a:rPr " + attributes + ">" + content +
                                      "</a:rPr><a:t>x</a:t></a:r></a:p>");
        return *formats.GetRunFormats().Get(
            GetParagraph(*story, 0).GetChildNode(0)->GetFormatIndex());
    }

    // This must stay the first member, since the two references below are initialized from its
    // document.
    StoryPart part;
    const qro_write::FormatManager& formats = part.document.GetFormatManager();
    qro_write::DrawingGroupContainer& drawings = part.document.GetDrawingGroupContainer();
};

TEST_F(WriteDrawingFileHandlerTest, GivesShapesTheirText) {
    // White space between elements is no text, while the blanks inside a:t are kept. A line break
    // comes out as \v. The end tags after the last shape match nothing and must add neither a
    // shape nor text.
    const auto texts = Read(R"(
        <dsp:sp><dsp:txBody><a:bodyPr/><a:lstStyle/>
            <a:p>
                <a:r><a:t>One </a:t></a:r><a:r><a:t>&amp;</a:t></a:r><a:br/>
                <a:fld><a:t> 2</a:t></a:fld>
            </a:p>
            <a:p><a:endParaRPr b="1"/></a:p><a:p/>
        </dsp:txBody></dsp:sp>
        <dsp:sp/>
        <dsp:sp><dsp:txBody></dsp:txBody></dsp:sp>
        </a:p></dsp:txBody>)");
    ASSERT_EQ(texts.size(), 3u);
    ASSERT_TRUE(texts[0] && !texts[1] && texts[2]);
    EXPECT_EQ(StoryPart::GetText(*texts[0]), u"One &\v 2\n\n\n");
    EXPECT_EQ(texts[0]->GetType(), qro_text::NODE_TEXTBOX);
    // The caret needs a paragraph.
    EXPECT_EQ(StoryPart::GetText(*texts[2]), u"\n");

    EXPECT_EQ(GetParagraph(*texts[0], 0).GetFormatIndex(), -1);
    EXPECT_EQ(GetParagraph(*texts[0], 0).GetChildNode(0)->GetFormatIndex(), -1);
    // The second paragraph has no runs, so its first node is the paragraph break, which takes its
    // format from a:endParaRPr. Without that element the index stays -1, as in the third
    // paragraph.
    EXPECT_GE(GetParagraph(*texts[0], 1).GetChildNode(0)->GetFormatIndex(), 0);
    EXPECT_EQ(GetParagraph(*texts[0], 2).GetChildNode(0)->GetFormatIndex(), -1);
}

// Other programs overlook the style of a shape in a group.
TEST_F(WriteDrawingFileHandlerTest, GivesTextTheColorOfItsShape) {
    const Story* story =
        Read(
            "<dsp:sp><dsp:style><a:fontRef idx='minor'><a:srgbClr val='FFEEDD'/></a:fontRef>"
            "</dsp:style><dsp:txBody><a:p><a:r><a:t>a</a:t></a:r><a:r><a:rPr "
            "b='1'/><a:t>b</a:t></a:r>"
            "<a:r><a:rPr><a:solidFill><a:srgbClr val='010203'/></a:solidFill></a:rPr><a:t>c</a:t>"
            "</a:r></a:p></dsp:txBody></dsp:sp>")
            .at(0);
    const ParagraphNode& paragraph = GetParagraph(*story, 0);
    const auto getColor = [&](int run) {
        const int format = paragraph.GetChildNode(run)->GetFormatIndex();
        return formats.GetRunFormats().Get(format)->GetColor().GetARGB(nullptr, nullptr).ToArgb32();
    };
    // A run without properties gets a format just to carry the color of the shape, and the bold
    // run gets the color in addition. The third run keeps its own fill.
    EXPECT_EQ(getColor(0), 0xFFFFEEDD);
    EXPECT_EQ(getColor(1), 0xFFFFEEDD);
    EXPECT_EQ(getColor(2), 0xFF010203);
}

TEST_F(WriteDrawingFileHandlerTest, ReadsParagraphProperties) {
    // Lengths are in EMU, 635 to a twip: 457200 / 635 is 720 and -12700 / 635 is -20. The 600 of
    // the right margin is less than a twip and becomes 0, so the rest is dropped, not rounded. The
    // empty a:pPr inside the field must not reset the paragraph's properties.
    const Story* story = ReadText(
        "<a:p><a:pPr algn='ctr' fontAlgn='base' marL='457200' marR='600' indent='-12700' rtl='1'/>"
        "<a:fld><a:pPr/><a:t>x</a:t></a:fld></a:p>");
    const ParagraphFormat& format = GetFormat(GetParagraph(*story, 0));
    EXPECT_EQ(format.GetLogicalAlign(), 1);
    EXPECT_EQ(format.GetTextAlign(), 2);
    EXPECT_EQ(format.GetLeft(), 720);
    EXPECT_EQ(format.GetRight(), 0);
    EXPECT_EQ(format.GetFirstLine(), -20);
    EXPECT_TRUE(format.GetBidi());
}

TEST_F(WriteDrawingFileHandlerTest, ReadsRunProperties) {
    // Size and spacing are given in hundredths of a point, so 1050 becomes 10.5 and 300 becomes 3.
    // The negative kern is raised to 0 but still counts as set, and i='0' is stored as an explicit
    // off.
    const RunFormat& run = ReadRun(
        "b='1' i='0' sz='1050' spc='300' kern='-100' baseline='-25000' cap='small' u='wavyHeavy' "
        "strike='sngStrike'");
    EXPECT_EQ(run.GetBold(), RunFormat::TOGGLE_ON);
    EXPECT_TRUE(run.HasItalic());
    EXPECT_EQ(run.GetItalic(), RunFormat::TOGGLE_OFF);
    EXPECT_EQ(run.GetSize(), 10.5f);
    EXPECT_EQ(run.GetSpacing(), 3);
    EXPECT_TRUE(run.HasKern());
    EXPECT_EQ(run.GetKern(), 0);
    EXPECT_EQ(run.GetVertAlign(), RunFormat::SUBSCRIPT);
    EXPECT_TRUE(run.GetSmallCaps());
    EXPECT_FALSE(run.HasCaps());
    EXPECT_EQ(formats.GetUnderlines().Get(run.GetUnderlineIndex())->GetType(), 16);
    EXPECT_TRUE(run.GetStrike());
    EXPECT_TRUE(ReadRun("strike='dblStrike'").GetDoubleStrike());
    // The value noStrike is stored as an explicit off: the property is present, though false.
    EXPECT_TRUE(ReadRun("strike='noStrike'").HasDoubleStrike());
    EXPECT_FALSE(ReadRun("strike='noStrike'").GetDoubleStrike());
}

TEST_F(WriteDrawingFileHandlerTest, ColorsText) {
    constexpr const char* RED = "<a:solidFill><a:srgbClr val='FF0000'/></a:solidFill>";
    constexpr const char* GREEN = "<a:solidFill><a:srgbClr val='00FF00'/></a:solidFill>";
    const qro_common::Color red = qro_common::ColorValue::Rgb(255, 0, 0);
    const std::string outline = std::string("<a:ln>") + GREEN + "</a:ln>";
    const std::string underline = std::string("<a:uFill>") + GREEN + "</a:uFill>";
    EXPECT_TRUE(ReadRun("", RED).GetColor() == red);
    // The outline before the fill and the underline fill after it hold a green a:solidFill of
    // their own. Neither may replace the red of the text, whatever the order.
    EXPECT_TRUE(ReadRun("", outline + RED + underline).GetColor() == red);
    EXPECT_FALSE(ReadRun("", outline).HasColor());
    EXPECT_FALSE(ReadRun("", "<a:gradFill/>").HasColor());

    // What changes the text doesn't change the shape.
    ReadRun("", std::string(RED) + "<a:effectLst><a:glow rad='1'/></a:effectLst>" + outline);
    const qro_drawing::Shape& shape =
        *drawings.FindShape(part.context.diagramDrawings.at(u"diagrams/drawing1.xml"))
             ->AsGroupShape()
             ->GetChild(0);
    EXPECT_FALSE(shape.HasFillFormatIndex() || shape.HasLineFormatIndex() ||
                 shape.HasGlowFormatIndex());
}

TEST_F(WriteDrawingFileHandlerTest, PutsBulletsIntoOneList) {
    // The font name checked at the end needs the test fonts, and this fixture doesn't start them
    // by itself.
    test_support::StartTestFonts();
    constexpr const char* ITEM = "<a:p><a:pPr marL='635'><a:buChar char='-'/></a:pPr></a:p>";
    const Story* first = ReadText(ITEM);
    // This item comes from a second drawing and follows a plain paragraph, hence the index 1
    // below. Both reads share the document, so the handler has to reuse the list that the first
    // one made.
    const Story* second = ReadText(std::string("<a:p/>") + ITEM);
    const int index = GetFormat(GetParagraph(*first, 0)).GetNumberingRefIndex();
    EXPECT_EQ(GetFormat(GetParagraph(*second, 1)).GetNumberingRefIndex(), index);

    const int level = qro_write::GetNumberingLevelIndex(index, part.document);
    ASSERT_GE(level, 0);
    const qro_text::NumberingFormat& format =
        *part.document.GetNumberingManager().GetNumberingFormats().Get(level);
    // The hyphen of a:buChar isn't kept; the shared list has its own bullet and font.
    EXPECT_EQ(format.GetLevelText(), u"•");
    EXPECT_EQ(format.GetNumberFormat(), qro_text::NumberingFormat::FORMAT_BULLET);
    const RunFormat& run = *formats.GetRunFormats().Get(format.GetRunFormatIndex());
    const int font = formats.GetRunFonts().Get(run.GetRunFontsIndex())->GetAscii();
    EXPECT_EQ(part.document.GetFonts().at(font), "굴림");
}

TEST_F(WriteDrawingFileHandlerTest, KeepsTheTextOfADamagedPart) {
    // The tag <1> is not well-formed, so the part breaks off inside an open paragraph. ReadPart
    // expects Handle to succeed all the same, and the text read so far must end as a proper
    // paragraph. The story is fetched by its id 0, not through the map, so nothing is demanded of
    // the shape.
    ReadPart("<dsp:sp><dsp:txBody><a:p><a:r><a:t>Rest</a:t><1>");
    EXPECT_EQ(StoryPart::GetText(*part.document.GetStory(0)), u"Rest\n");
}

}  // namespace
