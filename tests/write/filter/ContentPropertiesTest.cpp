/*
 * Parses small pieces of WordprocessingML and DrawingML as a header and compares the paragraph and
 * run formats that come out with expected ones. Each test builds its XML from strings, reads it
 * through ReadParagraphs and looks the nodes up by position. Nodes hold only an index into the
 * tables of the format manager, where -1 stands for no format, so the fixture turns indexes into
 * formats. The lookups need a story that was read, which is why the reading is asserted before
 * them.
 */
#include "write/filter/docx/read/story/ContentFileHandler.h"

#include <gtest/gtest.h>

#include "math/model/MathRunFormat.h"
#include "support/StoryPart.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace {

using qro_common::Color;
using qro_common::ColorValue;
using qro_text::ParagraphFormat;
using qro_text::ParagraphNode;
using qro_text::RunFormat;
using qro_write::NumberingRef;
using test_support::StoryPart;

std::string FormattedRun(const std::string& properties) {
    return "<w:r><w:rPr>" + properties + "</w:rPr><w:t>a</w:t></w:r>";
}

// Reads paragraphs and looks their formats up.
class ContentPropertiesTest : public testing::Test {
protected:
    bool ReadParagraphs(const std::string& content) {
        story_ = part_.ReadHeader(content);
        return story_ != nullptr;
    }
    const ParagraphNode& GetParagraph(int index) const {
        return static_cast<const ParagraphNode&>(*story_->GetRootNode()->GetChildNode(index));
    }
    // Needs a paragraph that has a format: the result of the lookup is dereferenced at once, so
    // tests that expect none compare the index with -1 instead.
    const ParagraphFormat& GetParagraphFormat(int index) const {
        return *formatManager_.GetParagraphFormats().Get(GetParagraph(index).GetFormatIndex());
    }
    const RunFormat& GetRunFormat(int paragraph, int child) const {
        return *formatManager_.GetRunFormats().Get(
            GetParagraph(paragraph).GetChildNode(child)->GetFormatIndex());
    }

    StoryPart part_;
    // Refers into part_, so part_ has to be declared, and thereby initialised, before it.
    qro_write::FormatManager& formatManager_ = part_.document.GetFormatManager();
    qro_write::Story* story_ = nullptr;
};

TEST_F(ContentPropertiesTest, GivesFormatsToParagraphsAndRuns) {
    // The properties of the paragraph mark stand in w:pPr, yet they are expected on the last child
    // of the paragraph, behind its runs: child 1 here.
    const std::string paragraph =
        "<w:p><w:pPr><w:jc w:val=\"center\"/><w:rPr><w:i/></w:rPr></w:pPr>" +
        FormattedRun("<w:b/>") + "</w:p>";
    ASSERT_TRUE(ReadParagraphs(paragraph + "<w:p>" + FormattedRun("<w:sz w:val=\"20\"/>") +
                               "<w:r><w:t>b</w:t></w:r></w:p>" + paragraph));

    ParagraphFormat expected;
    expected.SetLogicalAlign(1);
    expected.SetRunIndex(GetParagraph(0).GetChildNode(1)->GetFormatIndex());
    EXPECT_EQ(GetParagraphFormat(0), expected);
    // Equal formats share one index, so the first and the third paragraph can be compared by
    // number.
    EXPECT_EQ(GetParagraph(0).GetFormatIndex(), GetParagraph(2).GetFormatIndex());

    RunFormat bold;
    bold.SetBold(true);
    EXPECT_EQ(GetRunFormat(0, 0), bold);
    RunFormat italic;
    italic.SetItalic(true);
    EXPECT_EQ(GetRunFormat(0, 1), italic) << "the paragraph mark";

    EXPECT_EQ(GetParagraph(1).GetFormatIndex(), -1) << "nothing comes from the paragraph before";
    RunFormat size;
    // w:sz counts half points, so 20 becomes 10.
    size.SetSize(10);
    EXPECT_EQ(GetRunFormat(1, 0), size);
    EXPECT_EQ(GetParagraph(1).GetChildNode(1)->GetFormatIndex(), -1);
    EXPECT_EQ(GetParagraph(1).GetChildNode(2)->GetFormatIndex(), -1);
}

TEST_F(ContentPropertiesTest, IgnoresEndsWithoutAStart) {
    // None of these end tags in the paragraph has a start, and the w:rPr of the run is closed
    // twice. They must neither give the paragraph a format nor take the bold from the run.
    ASSERT_TRUE(ReadParagraphs("<w:p></w:rPr></w:pPr></w:numPr></w:tabs></w:pBdr>" +
                               FormattedRun("<w:b/></w:rPr></w:pPr>") + "</w:p>"));
    EXPECT_EQ(GetParagraph(0).GetFormatIndex(), -1);
    EXPECT_EQ(GetRunFormat(0, 0).GetBold(), RunFormat::TOGGLE_ON);
}

TEST_F(ContentPropertiesTest, RunsFollowTheirDirection) {
    // Both runs have the same properties, so the second one would show a direction that outlives
    // its w:dir.
    ASSERT_TRUE(ReadParagraphs("<w:p><w:dir w:val=\"rtl\">" + FormattedRun("<w:b/>") + "</w:dir>" +
                               FormattedRun("<w:b/>") + "</w:p>"));
    EXPECT_TRUE(GetRunFormat(0, 0).GetRtl());
    EXPECT_FALSE(GetRunFormat(0, 1).HasRtl());
}

TEST_F(ContentPropertiesTest, ReadsNumbering) {
    // Leads from the w:numId of the text to the number that a reference holds: 5 becomes 3. There
    // is no entry for 77, so that case gets -1 but keeps its level.
    part_.context.numberingInstances[5] = 3;
    // Levels run from 0 to 8, so 12 and -5 both become 0, while a missing level stays -1. A
    // w:numId of 0 means no numbering, which is why that case loses its level 1 and has the third
    // value set.
    const struct {
        const char* properties;
        NumberingRef expected;
    } cases[] = {
        {"<w:ilvl w:val=\"2\"/><w:numId w:val=\"5\"/>", {3, 2}},
        {"<w:ilvl w:val=\"12\"/><w:numId w:val=\"5\"/>", {3, 0}},
        {"<w:ilvl w:val=\"-5\"/><w:numId w:val=\"5\"/>", {3, 0}},
        {"<w:numId w:val=\"5\"/>", {3, -1}},
        {"<w:ilvl w:val=\"2\"/>", {-1, 2}},
        {"<w:ilvl w:val=\"1\"/><w:numId w:val=\"0\"/>", {-1, -1, true}},
        {"<w:ilvl w:val=\"1\"/><w:numId w:val=\"77\"/>", {-1, 1}},
    };
    std::string content;
    for (const auto& test : cases) {
        content +=
            std::string("<w:p><w:pPr><w:numPr>") + test.properties + "</w:numPr></w:pPr></w:p>";
    }
    // The paragraph with an empty w:numPr follows those of the cases, so index points to it once
    // the loop below is done.
    ASSERT_TRUE(ReadParagraphs(content + "<w:p><w:pPr><w:numPr/></w:pPr></w:p>"));
    const auto& references = part_.document.GetNumberingManager().GetNumberingRefs();
    int index = 0;
    for (const auto& test : cases) {
        const int reference = GetParagraphFormat(index++).GetNumberingRefIndex();
        ASSERT_GE(reference, 0) << test.properties;
        EXPECT_EQ(*references.Get(reference), test.expected) << test.properties;
    }
    EXPECT_FALSE(GetParagraphFormat(index).HasNumberingRefIndex());
}

TEST_F(ContentPropertiesTest, KeepsColoursOfEffectsOutOfTheText) {
    // Effects use the same colour elements as the fill of the letters. The last run has both in
    // one a:rPr, where the orange of the outline comes first and must not be taken for the accent
    // of the text.
    const std::string orange =
        "<w14:srgbClr w14:val=\"F79646\"><w14:alpha w14:val=\"1\"/></w14:srgbClr>";
    const std::string accent = "<w14:schemeClr w14:val=\"accent1\"/>";
    const std::string red = "<w:color w:val=\"FF0000\"/>";
    ASSERT_TRUE(ReadParagraphs(
        "<w:p>" + FormattedRun(red + "<w14:glow w14:rad=\"63500\">" + orange + "</w14:glow>") +
        FormattedRun(red + "<w:shadow/><w14:shadow w14:blurRad=\"5\">" + accent + "</w14:shadow>") +
        FormattedRun(red + "<w14:props3d><w14:contourClr>" + orange +
                     "</w14:contourClr></w14:props3d>") +
        "<a:r><a:rPr><a:ln><a:solidFill>" + orange + "</a:solidFill></a:ln><a:solidFill>" + accent +
        "</a:solidFill></a:rPr><a:t>b</a:t></a:r></w:p>"));
    const Color expected(ColorValue::Rgb(255, 0, 0));
    EXPECT_EQ(GetRunFormat(0, 0).GetColor(), expected);
    EXPECT_EQ(GetRunFormat(0, 1).GetColor(), expected);
    EXPECT_EQ(GetRunFormat(0, 1).GetShadow(), RunFormat::TOGGLE_ON);
    EXPECT_EQ(GetRunFormat(0, 2).GetColor(), expected);
    EXPECT_EQ(GetRunFormat(0, 3).GetColor(), Color(ColorValue::ACCENT1));
}

// The colour beside a fill is for programs without effects.
TEST_F(ContentPropertiesTest, TakesTheColourOfFilledLetters) {
    const std::string orange = "<w14:srgbClr w14:val=\"FF6600\"/>";
    const std::string accent = "<w14:schemeClr w14:val=\"accent2\"/>";
    const std::string fill =
        "<w14:textFill><w14:solidFill>" + orange + "</w14:solidFill></w14:textFill>";
    const std::string outline =
        "<w14:textOutline><w14:solidFill>" + accent + "</w14:solidFill></w14:textOutline>";
    // A gradient gives a single colour, here that of its second and last stop. An explicit w:color
    // wins whether it stands before or behind the fill, so the order of the elements may not
    // decide.
    const struct {
        std::string properties;
        Color expected;
    } cases[] = {
        {fill, ColorValue::Rgb(255, 102, 0)},
        {fill + outline, ColorValue::Rgb(255, 102, 0)},
        {"<w14:textFill><w14:gradFill><w14:gsLst><w14:gs>" + orange + "</w14:gs><w14:gs>" + accent +
             "</w14:gs></w14:gsLst></w14:gradFill></w14:textFill>",
         ColorValue::ACCENT2},
        {"<w:color w:val=\"00FF00\"/>" + fill, ColorValue::Rgb(0, 255, 0)},
        {fill + "<w:color w:val=\"00FF00\"/>", ColorValue::Rgb(0, 255, 0)},
    };
    for (const auto& test : cases) {
        // Every round replaces story_, so paragraph 0 is that of the current case.
        ASSERT_TRUE(ReadParagraphs("<w:p>" + FormattedRun(test.properties) + "</w:p>"));
        EXPECT_EQ(GetRunFormat(0, 0).GetColor(), test.expected) << test.properties;
    }
}

TEST_F(ContentPropertiesTest, ReadsThePropertiesOfDrawingText) {
    ASSERT_TRUE(ReadParagraphs(
        "<a:p><a:pPr algn=\"just\" fontAlgn=\"t\" marL=\"457200\" indent=\"-228600\" rtl=\"1\"/>"
        "<a:r><a:rPr b=\"1\" i=\"0\" sz=\"1050\" baseline=\"-25000\" cap=\"small\" u=\"sng\""
        " kern=\"1200\" spc=\"-50\"/><a:t>a</a:t></a:r></a:p>"));
    ParagraphFormat paragraph;
    paragraph.SetLogicalAlign(3);
    paragraph.SetTextAlign(0);
    // Distances in drawings are in EMU, 635 to a twip: 457200 becomes 720 and -228600 becomes
    // -360.
    paragraph.SetLeft(720);
    paragraph.SetFirstLine(-360);
    paragraph.SetBidi(true);
    EXPECT_EQ(GetParagraphFormat(0), paragraph);

    RunFormat run;
    run.SetBold(true);
    run.SetItalic(false);
    // Sizes and spacing come in hundredths of a point: 1050 is 10.5 points, and a spacing of -50
    // is half a point less, or -10 twips. The kerning of 1200 is 12 points, expected as 48, four
    // to a point.
    run.SetSize(10.5f);
    run.SetVertAlign(RunFormat::SUBSCRIPT);
    run.SetSmallCaps(true);
    run.SetKern(48);
    run.SetSpacing(-10);
    qro_text::Underline underline;
    underline.SetType(qro_text::Underline::SINGLE);
    // A run refers to its underline by index, so the expected one can be looked up only after the
    // reading has stored it. The check below keeps two formats without an underline from passing
    // as equal.
    run.SetUnderlineIndex(formatManager_.GetUnderlines().Find(underline));
    EXPECT_TRUE(run.HasUnderlineIndex());
    EXPECT_EQ(GetRunFormat(0, 0), run);
}

TEST_F(ContentPropertiesTest, KeepsTheRunPropertiesOfEquationsApart) {
    // Both property elements are called rPr and differ only in their namespace. The second must
    // not replace the bold of the first, and its content belongs in the table of math formats.
    ASSERT_TRUE(ReadParagraphs(
        "<w:p><w:r><w:rPr><w:b/></w:rPr><m:rPr><m:nor/></m:rPr><w:t>a</w:t></w:r></w:p>"));
    EXPECT_EQ(GetRunFormat(0, 0).GetBold(), RunFormat::TOGGLE_ON);
    qro_math::MathRunFormat expected;
    expected.SetNormalText(true);
    EXPECT_GE(formatManager_.GetMathRunFormats().Find(expected), 0);
}

}  // namespace
