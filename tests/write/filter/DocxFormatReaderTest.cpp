/*
 * Feeds small pieces of WordprocessingML to DocxFormatReader and checks the formats that come out.
 * Read wraps a piece into a w:style element, runs a PropertyReader over it and returns its formats
 * for runs, paragraphs, tables, rows and cells. Fonts, borders, tabs and similar values stand in
 * those formats only as indexes into the FormatManager of the document, so the tests look them up
 * in the StoryPart they read with. The kind of reader, STYLES unless a test says otherwise, also
 * decides what counts.
 */
#include "write/filter/docx/read/formats/DocxFormatReader.h"

#include <gtest/gtest.h>

#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLSource.h"
#include "base/xml/XMLSourceHandler.h"
#include "common/RunLanguage.h"
#include "fonts/FontManager.h"
#include "support/StoryPart.h"
#include "support/TestFonts.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "write/model/formats/FitText.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/Shade.h"

namespace {

using namespace qro_write_filter;
using qro_common::Color;
using qro_common::ColorValue;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_write::Frame;
using test_support::StoryPart;

// Has the containers of properties, and nothing else that the readers of parts add.
class PropertyReader final : public qro_xml::XMLSourceHandler, public DocxFormatReader {
public:
    // XMLSourceHandler is the first base and so exists already when DocxFormatReader gets *this.
    // Readers of lists don't get the elements of sides and tables, but the five containers are
    // known to all kinds.
    PropertyReader(READER reader, qro_xml::XMLSource& source, StoryPart& part)
        : XMLSourceHandler(source), DocxFormatReader(reader, *this, part.document, part.context) {
        elements_.Add(GetRunElements());
        elements_.Add(GetParagraphElements());
        elements_.Add(GetBorderElements());
        if (reader != LISTS) {
            elements_.Add(GetSideElements());
            elements_.Add(GetTableElements());
        }
        // Each container opens a scope at its start tag and closes it at its end tag. The scopes
        // tell the reader to whom a shared property such as w:jc belongs.
        AddScope<RUN_SCOPE>(u"rPr");
        AddScope<PARAGRAPH_SCOPE>(u"pPr");
        AddScope<TABLE_SCOPE>(u"tblPr");
        AddScope<ROW_SCOPE>(u"trPr");
        AddScope<CELL_SCOPE>(u"tcPr");
    }

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override {
        elements_.Start(*this, prefix, localName, attributes);
    }
    void EndTag(std::u16string& prefix, std::u16string& localName) override {
        elements_.End(*this, prefix, localName);
    }
    void Text(std::u16string&) override {}

    const Formats& GetFormats() const { return formats_; }

private:
    template <SCOPE scope>
    void Open(std::u16string&, std::u16string&, XMLAttributes&) {
        PushScope(scope);
    }
    template <SCOPE scope>
    void Close(std::u16string&, std::u16string&) {
        PopScope(scope);
    }
    // The scope is a template argument, since the table takes plain pointers to methods, which
    // carry no data of their own.
    template <SCOPE scope>
    void AddScope(const char16_t* name) {
        elements_.Add(name, &PropertyReader::Open<scope>, &PropertyReader::Close<scope>);
    }

    DocxElementTable<PropertyReader> elements_;
};

// Returns a copy of the formats, because the reader that owns them ends here. The indexes in it
// refer to the document of the part, so calls with the same part can be compared by index.
DocxFormatReader::Formats Read(StoryPart& part, const std::string& content,
                               DocxFormatReader::READER kind = DocxFormatReader::STYLES) {
    // The stream gets a pointer into this text, which stays alive until the reader is done.
    const std::string text = StoryPart::Wrap("w:style", content);
    qro_xml::XMLSource source(new qro_base::MemoryInputStream(text.data(), text.size()));
    PropertyReader reader(kind, source, part);
    EXPECT_TRUE(reader.Handle());
    return reader.GetFormats();
}

// One element and what a getter should return for it. The getters return double, so that switches,
// whole numbers and fractions such as 10.5 fit in one table. The lambdas capture nothing and so
// turn into plain function pointers.
template <typename Format>
struct ValueCase {
    const char* element;
    double (*get)(const Format& format);
    double expected;
};

// A switch without a value is on. "On" with a capital letter isn't known: it sets the property,
// but to off. The Has methods tell such an explicit "off" from a property that is absent, like the
// bold of complex scripts, which w:b doesn't touch.
TEST(DocxFormatReaderTest, SwitchesPropertiesOnAndOff) {
    StoryPart part;
    RunFormat run = Read(part,
                         "<w:rPr><w:b/><w:i w:val=\"0\"/><w:caps w:val=\"On\"/>"
                         "<w:noProof w:val=\"true\"/><w:rtl/></w:rPr>")
                        .run;
    EXPECT_EQ(run.GetBold(), RunFormat::TOGGLE_ON);
    EXPECT_TRUE(run.HasItalic());
    EXPECT_EQ(run.GetItalic(), RunFormat::TOGGLE_OFF);
    EXPECT_TRUE(run.HasCaps());
    EXPECT_EQ(run.GetCaps(), RunFormat::TOGGLE_OFF);
    EXPECT_TRUE(run.GetNoProof());
    EXPECT_TRUE(run.GetRtl());
    EXPECT_FALSE(run.HasBoldCs());

    // Of two equal elements the later one counts, and its "false" remains a value that was set.
    run = Read(part, "<w:rPr><w:rtl/><w:rtl w:val=\"false\"/></w:rPr>").run;
    EXPECT_TRUE(run.HasRtl()) << "it may take back what a style says";
    EXPECT_FALSE(run.GetRtl());

    run = Read(part, "<w:rPr><w:cs/><w:snapToGrid/></w:rPr>").run;
    EXPECT_TRUE(run.GetCs());
    EXPECT_TRUE(run.HasSnapToGrid());

    const ParagraphFormat paragraph =
        Read(part,
             "<w:pPr><w:keepNext/><w:widowControl w:val=\"0\"/><w:snapToGrid w:val=\"0\"/>"
             "<w:bidi w:val=\"1\"/></w:pPr>")
            .paragraph;
    EXPECT_TRUE(paragraph.GetKeepNext());
    EXPECT_TRUE(paragraph.HasWidowControl());
    EXPECT_FALSE(paragraph.GetWidowControl());
    EXPECT_TRUE(paragraph.HasSnapToGrid());
    EXPECT_FALSE(paragraph.GetSnapToGrid());
    EXPECT_TRUE(paragraph.GetBidi());
}

// Sizes in plain numbers are half points, so 21 gives 10.5, while 12pt has its own unit and gives
// 12. A size that is too large is cut to 1638. A text that isn't a number, the smallest 32-bit
// number and a missing value leave the size unset.
TEST(DocxFormatReaderTest, ReadsTheValuesOfRuns) {
    using Format = const RunFormat&;
    // A position is kept in twentieths of a point: 3 half points are 30 and 3pt are 60. Names such
    // as "yellow" must match in case, otherwise the highlight is 0, and a style that the part
    // doesn't know gives -1.
    const ValueCase<RunFormat> cases[] = {
        {"<w:sz w:val=\"21\"/>", [](Format f) -> double { return f.GetSize(); }, 10.5},
        {"<w:sz w:val=\"12pt\"/>", [](Format f) -> double { return f.GetSize(); }, 12},
        {"<w:szCs w:val=\"x\"/>", [](Format f) -> double { return f.HasSizeCs(); }, 0},
        {"<w:sz w:val=\"-2147483648\"/>", [](Format f) -> double { return f.HasSize(); }, 0},
        {"<w:sz w:val=\"9999999\"/>", [](Format f) -> double { return f.GetSize(); }, 1638},
        {"<w:kern w:val=\"16\"/>", [](Format f) -> double { return f.GetKern(); }, 32},
        {"<w:rStyle w:val=\"missing\"/>", [](Format f) -> double { return f.GetStyleIndex(); }, -1},
        {"<w:position w:val=\"3\"/>", [](Format f) -> double { return f.GetPosition(); }, 30},
        {"<w:position w:val=\"-5\"/>", [](Format f) -> double { return f.GetPosition(); }, -50},
        {"<w:position w:val=\"3pt\"/>", [](Format f) -> double { return f.GetPosition(); }, 60},
        {"<w:w w:val=\"150%\"/>", [](Format f) -> double { return f.GetWidth(); }, 150},
        {"<w:spacing w:val=\"-20\"/>", [](Format f) -> double { return f.GetSpacing(); }, -20},
        {"<w:highlight w:val=\"yellow\"/>",
         [](Format f) -> double { return f.GetHightlightColor(); }, 7},
        {"<w:highlight w:val=\"Yellow\"/>",
         [](Format f) -> double { return f.GetHightlightColor(); }, 0},
        {"<w:effect w:val=\"sparkle\"/>", [](Format f) -> double { return f.GetEffect(); }, 6},
        {"<w:em w:val=\"underDot\"/>", [](Format f) -> double { return f.GetEm(); }, 4},
        {"<w:vertAlign w:val=\"subscript\"/>", [](Format f) -> double { return f.GetVertAlign(); },
         RunFormat::SUBSCRIPT},
        {"<w:sz/>", [](Format f) -> double { return f.HasSize(); }, 0},
    };
    StoryPart part;
    for (const auto& test : cases) {
        const auto formats = Read(part, std::string("<w:rPr>") + test.element + "</w:rPr>");
        EXPECT_EQ(test.get(formats.run), test.expected) << test.element;
        EXPECT_EQ(formats.paragraph, ParagraphFormat()) << test.element;
    }
}

TEST(DocxFormatReaderTest, ReadsColoursAndUnderlines) {
    StoryPart part;
    const auto getColor = [&](const std::string& attributes) {
        return Read(part, "<w:rPr><w:color " + attributes + "/></w:rPr>").run.GetColor();
    };
    EXPECT_EQ(getColor("w:val=\"ff0000\""), Color(ColorValue::Rgb(255, 0, 0)));
    // What the theme calls it says nothing about how it looks.
    EXPECT_TRUE(getColor("w:themeColor=\"hyperlink\" w:val=\"0000FF\"")
                    .LooksLike(Color(ColorValue::Rgb(0, 0, 255))));
    EXPECT_TRUE(getColor("w:val=\"auto\"").IsAutomatic());

    const auto& underlines = part.document.GetFormatManager().GetUnderlines();
    const auto getUnderline = [&](const std::string& attributes) {
        const RunFormat run = Read(part, "<w:rPr><w:u " + attributes + "/></w:rPr>").run;
        return *underlines.Get(run.GetUnderlineIndex());
    };
    EXPECT_EQ(getUnderline("w:color=\"FF0000\" w:val=\"wave\""),
              qro_text::Underline(qro_text::Underline::WAVE, false, {255, 0, 0}));
    // An empty w:u still registers an underline, so its index can be looked up: the kind is -1 and
    // the colour automatic.
    EXPECT_EQ(getUnderline(""), qro_text::Underline(-1, true, {}));
}

// For styles a theme attribute beats the plain name, whichever of the two comes first in the tag.
// Lists take no notice of the theme and use the plain name. StartTestFonts has to run before the
// reading, as the test looks the names up in the global FontManager.
TEST(DocxFormatReaderTest, PrefersThemeFonts) {
    test_support::StartTestFonts();
    StoryPart part;
    const auto getFonts = [&](const std::string& attributes, DocxFormatReader::READER reader) {
        const RunFormat run =
            Read(part, "<w:rPr><w:rFonts " + attributes + "/></w:rPr>", reader).run;
        return *part.document.GetFormatManager().GetRunFonts().Get(run.GetRunFontsIndex());
    };
    const auto findFont = [](const char* name) {
        return qro_common::FontManager::instance->GetFontIndex(name);
    };

    RunFonts fonts = getFonts(
        "w:ascii=\"Reader One\" w:asciiTheme=\"minorHAnsi\" w:eastAsiaTheme=\"majorEastAsia\""
        " w:eastAsia=\"Reader Two\" w:cs=\"Reader Three\" w:hint=\"eastAsia\"",
        DocxFormatReader::STYLES);
    EXPECT_EQ(fonts.GetAscii(), RunFonts::THEME_LATIN);
    EXPECT_TRUE(fonts.IsThemeFont(RunFonts::ASCII));
    EXPECT_FALSE(fonts.IsMajorFont(RunFonts::ASCII));
    EXPECT_EQ(fonts.GetEastAsia(), RunFonts::THEME_EAST_ASIA);
    EXPECT_TRUE(fonts.IsMajorFont(RunFonts::EAST_ASIA));
    EXPECT_EQ(fonts.GetHAnsi(), -1);
    EXPECT_EQ(fonts.GetCs(), findFont("Reader Three"));
    // The document's own list of fonts has the name under the same index as the FontManager.
    EXPECT_EQ(part.document.GetFonts().at(fonts.GetCs()), "Reader Three");
    EXPECT_EQ(fonts.GetHint(), RunFonts::HINT_EAST_ASIA);
    EXPECT_EQ(findFont("Reader Two"), -1) << "the theme has taken its place";

    // The text closes the first w:rFonts and opens a second one in the same w:rPr. The second adds
    // its font, while the font and the hint of the first remain.
    fonts = getFonts("w:ascii=\"Reader One\" w:hint=\"cs\"/><w:rFonts w:cs=\"Reader Three\"",
                     DocxFormatReader::LISTS);
    EXPECT_EQ(fonts, RunFonts(findFont("Reader One"), -1, -1, findFont("Reader Three"),
                              RunFonts::HINT_CS, 0));
    fonts = getFonts("w:asciiTheme=\"minorHAnsi\" w:ascii=\"Reader One\"", DocxFormatReader::LISTS);
    EXPECT_EQ(fonts, RunFonts(findFont("Reader One"), -1, -1, -1, -1, 0));
}

// RunLanguage takes the Latin language, the bidirectional one and then the East Asian one, so
// ar-SA, 0x401, comes second although it stands last in the tag. A reader of lists leaves the
// bidirectional language at 0.
TEST(DocxFormatReaderTest, ReadsLanguagesAndFittedText) {
    StoryPart part;
    const std::string content =
        "<w:rPr><w:lang w:val=\"en-US\" w:eastAsia=\"ko-KR\" w:bidi=\"ar-SA\"/>"
        "<w:fitText w:val=\"1440\" w:id=\"7\"/></w:rPr>";
    const auto& formatManager = part.document.GetFormatManager();
    const RunFormat run = Read(part, content).run;
    EXPECT_EQ(*formatManager.GetRunLanguages().Get(run.GetRunLanguageIndex()),
              qro_common::RunLanguage(0x409, 0x401, 0x412));
    EXPECT_EQ(*formatManager.GetFitTexts().Get(run.GetFitTextIndex()), qro_write::FitText(7, 1440));
    const RunFormat level = Read(part, content, DocxFormatReader::LISTS).run;
    EXPECT_EQ(*formatManager.GetRunLanguages().Get(level.GetRunLanguageIndex()),
              qro_common::RunLanguage(0x409, 0, 0x412));
}

// Plain distances are twentieths of a point, so 12pt and 240 are the same. An alignment with an
// unknown name still counts as set. For w:line, 0 is a value with atLeast but leaves the line
// spacing unset with exact, and a rule may come without a distance.
TEST(DocxFormatReaderTest, ReadsTheValuesOfParagraphs) {
    using Format = const ParagraphFormat&;
    const ValueCase<ParagraphFormat> cases[] = {
        {"<w:jc w:val=\"both\"/>", [](Format f) -> double { return f.GetLogicalAlign(); }, 3},
        {"<w:jc w:val=\"justify\"/>", [](Format f) -> double { return f.HasLogicalAlign(); }, 1},
        {"<w:textAlignment w:val=\"top\"/>", [](Format f) -> double { return f.GetTextAlign(); },
         0},
        {"<w:textDirection w:val=\"tbRl\"/>", [](Format f) -> double { return f.GetTextFlow(); },
         1},
        {"<w:outlineLvl w:val=\"2\"/>", [](Format f) -> double { return f.GetOutlineLevel(); }, 2},
        {"<w:ind w:start=\"360\"/>", [](Format f) -> double { return f.GetLeft(); }, 360},
        {"<w:spacing w:before=\"240\"/>", [](Format f) -> double { return f.GetSpacingBefore(); },
         240},
        {"<w:spacing w:before=\"12pt\"/>", [](Format f) -> double { return f.GetSpacingBefore(); },
         240},
        {"<w:spacing w:beforeLines=\"50\"/>",
         [](Format f) -> double { return f.GetSpacingBeforeLines(); }, 50},
        {"<w:spacing w:beforeAutospacing=\"1\"/>",
         [](Format f) -> double { return f.IsSpacingBeforeAuto(); }, 1},
        {"<w:spacing w:after=\"0\"/>", [](Format f) -> double { return f.HasSpacingAfter(); }, 1},
        {"<w:spacing w:afterLines=\"50\"/>",
         [](Format f) -> double { return f.GetSpacingAfterLines(); }, 50},
        {"<w:spacing w:afterAutospacing=\"on\"/>",
         [](Format f) -> double { return f.IsSpacingAfterAuto(); }, 1},
        {"<w:spacing w:line=\"360\"/>", [](Format f) -> double { return f.GetSpacingLine(); }, 360},
        {"<w:spacing w:line=\"0\" w:lineRule=\"atLeast\"/>",
         [](Format f) -> double { return f.HasSpacingLine(); }, 1},
        {"<w:spacing w:line=\"0\" w:lineRule=\"exact\"/>",
         [](Format f) -> double { return f.HasSpacingLine(); }, 0},
        {"<w:spacing w:lineRule=\"exact\"/>", [](Format f) -> double { return f.GetSpacingRule(); },
         ParagraphFormat::RULE_EXACT},
    };
    StoryPart part;
    for (const auto& test : cases) {
        const auto formats = Read(part, std::string("<w:pPr>") + test.element + "</w:pPr>");
        EXPECT_EQ(test.get(formats.paragraph), test.expected) << test.element;
        EXPECT_EQ(formats.run, RunFormat()) << test.element;
    }
}

// The stops come out sorted by position, 720 before 1440, though the tag for 1440 is first. The
// second stop at 720 is equal to the first and merges with it, and the one outside w:tabs is
// dropped, which leaves two.
TEST(DocxFormatReaderTest, ReadsTabStops) {
    StoryPart part;
    const ParagraphFormat format =
        Read(part,
             "<w:pPr><w:tabs><w:tab w:val=\"clear\" w:pos=\"1440\"/>"
             "<w:tab w:val=\"right\" w:leader=\"dot\" w:pos=\"720\"/>"
             "<w:tab w:val=\"right\" w:leader=\"dot\" w:pos=\"720\"/></w:tabs>"
             "<w:tab w:pos=\"9\"/></w:pPr>")
            .paragraph;
    const qro_write::Tabs& tabs =
        *part.document.GetFormatManager().GetTabs().Get(format.GetTabsIndex());
    ASSERT_EQ(tabs.GetTabCount(), 2);
    EXPECT_EQ(tabs.GetTab(0),
              qro_write::Tab(qro_write::TabValue::RIGHT, 720, qro_write::TabValue::DOT));
    // A cleared stop is kept like the others, as it may have to take back one that a style sets.
    EXPECT_EQ(tabs.GetTab(1),
              qro_write::Tab(qro_write::TabValue::CLEAR, 1440, qro_write::TabValue::NONE));
}

TEST(DocxFormatReaderTest, ReadsFrames) {
    StoryPart part;
    const auto getFrame = [&](const std::string& attributes, DocxFormatReader::READER reader) {
        const auto format =
            Read(part, "<w:pPr><w:framePr " + attributes + "/></w:pPr>", reader).paragraph;
        return *part.document.GetFormatManager().GetFrames().Get(format.GetFrameIndex());
    };
    // Both axes get a position and an alignment. Across, w:xAlign follows w:x and the alignment
    // holds; down, w:y follows w:yAlign, and the position 200 holds without an alignment.
    Frame frame = getFrame(
        "w:dropCap=\"drop\" w:lines=\"3\" w:wrap=\"around\" w:vAnchor=\"page\" w:hAnchor=\"margin\""
        " w:hSpace=\"141\" w:vSpace=\"10\" w:x=\"100\" w:xAlign=\"center\" w:yAlign=\"top\""
        " w:y=\"200\" w:anchorLock=\"1\"",
        DocxFormatReader::STORIES);
    EXPECT_EQ(frame.GetDropCap(), Frame::DROP_CAP_DROP);
    EXPECT_EQ(frame.GetLines(), 3);
    EXPECT_EQ(frame.GetVerticalAnchor(), qro_write::AnchorValue::PAGE);
    EXPECT_EQ(frame.GetHorizontalAnchor(), qro_write::AnchorValue::MARGIN);
    EXPECT_EQ(frame.GetHorizontalSpace(), 141);
    EXPECT_EQ(frame.GetVerticalSpace(), 10);
    EXPECT_EQ(frame.GetXAlignment(), qro_write::AnchorValue::X_CENTER);
    EXPECT_EQ(frame.GetYAlignment(), qro_write::AnchorValue::Y_NONE);
    EXPECT_EQ(frame.GetY(), 200);
    EXPECT_TRUE(frame.GetAnchorLock());

    // A width of 0 means automatic, and a height of 0 sets no rule. A height of 500 alone gives
    // the rule 1 in stories, but no rule in styles.
    frame = getFrame("w:w=\"2000\" w:h=\"0\"", DocxFormatReader::STORIES);
    EXPECT_FALSE(frame.GetAutomaticWidth());
    EXPECT_FALSE(frame.HasHeightRule());
    frame = getFrame("w:w=\"0\" w:h=\"500\"", DocxFormatReader::STORIES);
    EXPECT_TRUE(frame.GetAutomaticWidth());
    EXPECT_EQ(frame.GetHeightRule(), 1) << "at least";
    EXPECT_FALSE(getFrame("w:h=\"500\"", DocxFormatReader::STYLES).HasHeightRule());
    EXPECT_EQ(getFrame("", DocxFormatReader::STYLES), Frame());
}

// Widths of lines are given in eighths of a point and kept in twentieths, so 6 becomes 15 and 4
// becomes 10. The space is in whole points, so 1 becomes 20.
TEST(DocxFormatReaderTest, ReadsBorders) {
    StoryPart part;
    const auto& formatManager = part.document.GetFormatManager();
    // Gives nullptr for a side without a line, whose index is negative.
    const auto getLine = [&](int border, BORDER_TYPE::Enum side) {
        const int line = formatManager.GetBorders().Get(border)->GetBorderIndex(side);
        return line < 0 ? nullptr : formatManager.GetBorderLines().Get(line);
    };
    const std::string content =
        "<w:rPr><w:bdr w:val=\"double\" w:sz=\"6\" w:color=\"FF0000\"/></w:rPr>"
        "<w:pPr><w:pBdr><w:top w:val=\"single\" w:sz=\"4\" w:space=\"1\" w:color=\"auto\""
        " w:shadow=\"1\" w:frame=\"on\"/><w:between w:val=\"dotted\"/></w:pBdr>"
        "<w:left w:val=\"single\"/></w:pPr>";
    const auto formats = Read(part, content);
    // The single w:bdr of a run surrounds it, so all four sides get the same line.
    for (const auto side :
         {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT}) {
        const qro_text::BorderLine* line = getLine(formats.run.GetBorderIndex(), side);
        ASSERT_TRUE(line);
        EXPECT_EQ(*line, qro_text::BorderLine(qro_text::BORDER_STYLE::DOUBLE, 15, 0, false,
                                              {255, 0, 0}, false, false, false));
    }
    const int border = formats.paragraph.GetBorderIndex();
    ASSERT_TRUE(getLine(border, BORDER_TYPE::TOP));
    EXPECT_EQ(
        *getLine(border, BORDER_TYPE::TOP),
        qro_text::BorderLine(qro_text::BORDER_STYLE::SINGLE, 10, 20, true, {}, true, true, false));
    EXPECT_TRUE(getLine(border, BORDER_TYPE::BETWEEN));
    EXPECT_FALSE(getLine(border, BORDER_TYPE::LEFT)) << "it stands outside the borders";

    // A reader of lists registers a border as well, but without lines, since PropertyReader gave
    // it no elements of sides.
    const auto level = Read(part, content, DocxFormatReader::LISTS);
    EXPECT_TRUE(formatManager.GetBorders().Get(level.paragraph.GetBorderIndex())->IsEmpty());
}

// The same three properties go into a table, a cell and a row. The alignment is kept by the table
// and the row, the direction of the text by the cell, and nothing reaches the paragraph or the
// run, where some of them would also fit.
TEST(DocxFormatReaderTest, GivesSharedPropertiesToTheInnermostContainer) {
    StoryPart part;
    const std::string properties =
        "<w:jc w:val=\"center\"/><w:textDirection w:val=\"btLr\"/>"
        "<w:shd w:val=\"pct25\" w:color=\"auto\" w:fill=\"D9D9D9\"/>";
    // The second </w:tcPr> closes a container that isn't open. The scopes have to stay in order
    // all the same, or the row behind it would lose its alignment.
    const auto formats = Read(part, "<w:tblPr>" + properties + "</w:tblPr><w:tcPr>" + properties +
                                        "</w:tcPr></w:tcPr><w:trPr>" + properties + "</w:trPr>");
    EXPECT_EQ(formats.table.GetLogicalAlign(), 1);
    EXPECT_EQ(formats.row.GetAlign(), 1);
    EXPECT_EQ(formats.cell.GetTextFlow(), 2);
    EXPECT_EQ(formats.paragraph, ParagraphFormat());
    EXPECT_EQ(formats.run, RunFormat());

    qro_write::Shade shade(25);
    shade.SetFill(ColorValue::Rgb(0xD9, 0xD9, 0xD9));
    EXPECT_TRUE(formats.cell.HasShadeIndex());
    // Equal shades are registered once, so table and cell share one index.
    EXPECT_EQ(formats.cell.GetShadeIndex(), formats.table.GetShadeIndex());
    EXPECT_EQ(*part.document.GetFormatManager().GetShades().Get(formats.cell.GetShadeIndex()),
              shade);
}

// A length with a unit is converted, so 1in gives 1440 twentieths of a point, while the type pct
// doesn't change the number of an indent. Names are compared with their case, so "Fixed" isn't
// "fixed" and leaves the layout at 0.
TEST(DocxFormatReaderTest, ReadsTheValuesOfTables) {
    using Format = const qro_write::TableFormat&;
    const ValueCase<qro_write::TableFormat> cases[] = {
        {"<w:bidiVisual/>", [](Format f) -> double { return f.GetLogicalBidi(); }, 1},
        {"<w:tblCellSpacing w:w=\"20\" w:type=\"dxa\"/>",
         [](Format f) -> double { return f.GetCellSpacing(); }, 20},
        {"<w:tblInd w:type=\"pct\" w:w=\"-5\"/>", [](Format f) -> double { return f.GetIndent(); },
         -5},
        {"<w:tblInd w:w=\"1in\"/>", [](Format f) -> double { return f.GetIndent(); }, 1440},
        {"<w:tblLayout w:type=\"fixed\"/>", [](Format f) -> double { return f.GetLayout(); }, 1},
        {"<w:tblLayout w:type=\"Fixed\"/>", [](Format f) -> double { return f.GetLayout(); }, 0},
        {"<w:tblOverlap w:val=\"never\"/>", [](Format f) -> double { return f.GetOverlap(); }, 0},
        {"<w:tblStyle w:val=\"Grid\"/>", [](Format f) -> double { return f.GetStyleIndex(); }, 7},
        {"<w:tblStyle w:val=\"None\"/>", [](Format f) -> double { return f.GetStyleIndex(); }, -1},
        {"<w:tblStyleRowBandSize w:val=\"3\"/>",
         [](Format f) -> double { return f.GetRowBandSize(); }, 3},
        {"<w:tblStyleColBandSize w:val=\"2\"/>",
         [](Format f) -> double { return f.GetColBandSize(); }, 2},
    };
    StoryPart part;
    // Names of styles are looked up among these ids, so Grid gives 7 and None, which isn't there,
    // gives -1.
    part.context.styleIds.Insert(u"Grid", 7);
    for (const auto& test : cases) {
        const auto formats = Read(part, std::string("<w:tblPr>") + test.element + "</w:tblPr>");
        EXPECT_EQ(test.get(formats.table), test.expected) << test.element;
    }
    // Inside a cell these two elements must not change the table.
    const auto outside =
        Read(part, "<w:tcPr><w:tblCellSpacing w:w=\"9\"/><w:tblInd w:w=\"9\"/></w:tcPr>");
    EXPECT_EQ(outside.table, qro_write::TableFormat());
}

TEST(DocxFormatReaderTest, ReadsTheValuesOfRowsAndCells) {
    using Row = const qro_write::RowFormat&;
    // The switch is kept the other way round: w:cantSplit sets the split to false, and its value 0
    // sets it to true. HasSplit() is asked as well, so that a mere default can't pass. A height
    // without a rule means at least that height, and a rule alone still gives a height object.
    const ValueCase<qro_write::RowFormat> rowCases[] = {
        {"<w:cantSplit/>", [](Row f) -> double { return f.HasSplit() && !f.GetSplit(); }, 1},
        {"<w:cantSplit w:val=\"0\"/>", [](Row f) -> double { return f.HasSplit() && f.GetSplit(); },
         1},
        {"<w:tblHeader/>", [](Row f) -> double { return f.GetHeader(); }, 1},
        {"<w:gridBefore w:val=\"2\"/>", [](Row f) -> double { return f.GetGridBefore(); }, 2},
        {"<w:gridAfter w:val=\"1\"/>", [](Row f) -> double { return f.GetGridAfter(); }, 1},
        {"<w:tblCellSpacing w:w=\"15\"/>", [](Row f) -> double { return f.GetCellSpacing(); }, 15},
        {"<w:trHeight w:val=\"400\"/>", [](Row f) -> double { return f.GetHeight()->GetValue(); },
         400},
        {"<w:trHeight w:val=\"400\"/>", [](Row f) -> double { return f.GetHeight()->GetRule(); },
         qro_write::RowHeight::AT_LEAST},
        {"<w:trHeight w:hRule=\"exact\"/>",
         [](Row f) -> double { return f.GetHeight()->GetRule(); }, qro_write::RowHeight::EXACT},
    };
    using Cell = const qro_write::CellFormat&;
    // A span wraps at 256 and is at least 1: 300 gives 300 - 256 = 44, 256 gives 0 and so 1, and
    // -4 gives 1 as well. For merged cells a missing value gives 1, the same as "continue", and
    // "restart" gives 2.
    const ValueCase<qro_write::CellFormat> cellCases[] = {
        {"<w:gridSpan w:val=\"3\"/>", [](Cell f) -> double { return f.GetGridSpan(); }, 3},
        {"<w:gridSpan w:val=\"300\"/>", [](Cell f) -> double { return f.GetGridSpan(); }, 44},
        {"<w:gridSpan w:val=\"256\"/>", [](Cell f) -> double { return f.GetGridSpan(); }, 1},
        {"<w:gridSpan w:val=\"-4\"/>", [](Cell f) -> double { return f.GetGridSpan(); }, 1},
        {"<w:vMerge/>", [](Cell f) -> double { return f.GetVMerge(); }, 1},
        {"<w:vMerge w:val=\"restart\"/>", [](Cell f) -> double { return f.GetVMerge(); }, 2},
        {"<w:hMerge/>", [](Cell f) -> double { return f.GetHMerge(); }, 1},
        {"<w:hMerge w:val=\"continue\"/>", [](Cell f) -> double { return f.GetHMerge(); }, 1},
        {"<w:vAlign w:val=\"bottom\"/>", [](Cell f) -> double { return f.GetAlign(); }, 2},
        {"<w:noWrap/>", [](Cell f) -> double { return f.GetNoWrap(); }, 1},
        {"<w:tcFitText/>", [](Cell f) -> double { return f.GetFitText(); }, 1},
    };
    StoryPart part;
    for (const auto& test : rowCases) {
        const auto formats = Read(part, std::string("<w:trPr>") + test.element + "</w:trPr>");
        EXPECT_EQ(test.get(formats.row), test.expected) << test.element;
    }
    for (const auto& test : cellCases) {
        const auto formats = Read(part, std::string("<w:tcPr>") + test.element + "</w:tcPr>");
        EXPECT_EQ(test.get(formats.cell), test.expected) << test.element;
    }
}

// Percentages are kept in fiftieths, so 50% is 50 * 50 = 2500, the same as the plain 2500. Points
// become twentieths, 5.4 * 20 = 108, also when the type comes before the width, and 1337.5 keeps
// its fraction. Without a type the number is in twips, and without attributes the width is NIL.
TEST(DocxFormatReaderTest, ReadsTheWidthsOfTables) {
    using qro_write::TableWidth;
    const struct {
        const char* attributes;
        TableWidth width;
    } cases[] = {
        {"w:w=\"2500\" w:type=\"pct\"", {TableWidth::PERCENT, 2500}},
        {"w:w=\"50%\" w:type=\"pct\"", {TableWidth::PERCENT, 2500}},
        {"w:w=\"1337.5\" w:type=\"dxa\"", {TableWidth::TWIPS, 1337.5}},
        {"w:type=\"dxa\" w:w=\"5.4pt\"", {TableWidth::TWIPS, 108}},
        {"w:w=\"0\" w:type=\"auto\"", {TableWidth::AUTOMATIC, 0}},
        {"w:w=\"500\"", {TableWidth::TWIPS, 500}},
        {"", {TableWidth::NIL, 0}},
    };
    StoryPart part;
    for (const auto& [attributes, width] : cases) {
        const auto element = [attributes = attributes](const char* name) {
            return std::string("<w:") + name + " " + attributes + "/>";
        };
        // These elements stand in no container at all. Their names alone say whether they belong
        // to the table, the row or the cell.
        const auto formats =
            Read(part, element("tblW") + element("wBefore") + element("wAfter") + element("tcW"));
        EXPECT_EQ(formats.table.GetWidth(), width) << attributes;
        EXPECT_EQ(formats.row.GetWidthBefore(), width) << attributes;
        EXPECT_EQ(formats.row.GetWidthAfter(), width) << attributes;
        EXPECT_EQ(formats.cell.GetWidth(), width) << attributes;
        EXPECT_TRUE(formats.cell.HasWidth());
    }
}

// "start" and "end" are the newer names of the left and right side.
TEST(DocxFormatReaderTest, ReadsTheSidesOfTablesAndCells) {
    StoryPart part;
    // The stray </w:tblBorders> closes nothing, and the w:right behind it stands outside w:tcMar,
    // so its 1 must not replace the 20 of w:end.
    const auto formats =
        Read(part,
             "<w:tblPr><w:tblCellMar><w:left w:w=\"0\" w:type=\"dxa\"/></w:tblCellMar>"
             "<w:tblBorders><w:start w:val=\"single\"/><w:insideH w:val=\"single\"/></w:tblBorders>"
             "</w:tblPr><w:tcPr><w:tcBorders><w:end w:val=\"single\"/></w:tcBorders>"
             "<w:tcMar><w:start w:w=\"5.4pt\"/><w:end w:w=\"20\"/><w:top w:w=\"7\"/></w:tcMar>"
             "</w:tblBorders><w:right w:w=\"1\"/></w:tcPr>");
    // A margin of 0 that was set differs from one that was not mentioned, so only the left one is
    // set here.
    qro_write::Margins tableMargins;
    tableMargins.SetLeft(0);
    EXPECT_EQ(formats.table.GetMargins(), tableMargins);
    // The order is left, top, right, bottom. The left one is 5.4 * 20 = 108, and the bottom, which
    // the cell doesn't mention, is cleared instead of staying a 0 that was set.
    qro_write::Margins cellMargins(108, 7, 20, 0);
    cellMargins.ClearBottom();
    EXPECT_EQ(formats.cell.GetMargins(), cellMargins);

    // Lists the sides that have a line by rising number of BORDER_TYPE, so the expected vectors
    // must follow that order.
    const auto getSides = [&](int border) {
        std::vector<int> sides;
        for (int side = 0; side < qro_text::Border::SIDE_COUNT; ++side) {
            if (part.document.GetFormatManager().GetBorders().Get(border)->GetBorderIndex(
                    static_cast<BORDER_TYPE::Enum>(side)) >= 0)
                sides.push_back(side);
        }
        return sides;
    };
    EXPECT_EQ(getSides(formats.table.GetBorderIndex()),
              (std::vector<int>{BORDER_TYPE::LEFT, BORDER_TYPE::INSIDE_HORIZONTAL}));
    EXPECT_EQ(getSides(formats.cell.GetBorderIndex()), std::vector<int>{BORDER_TYPE::RIGHT});
}

}  // namespace
