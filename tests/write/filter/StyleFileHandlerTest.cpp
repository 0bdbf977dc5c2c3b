/*
 * Runs fragments of a docx styles part through the handler and checks what ends up in the
 * document. A fragment is wrapped in a w:styles root and read into a StoryPart, whose context maps
 * style ids to indices and whose document gives the style and format managers. The tests then
 * follow the indices: from an id to a Style, and from the Style to its formats. An index of -1
 * means that there is none. Some fragments carry stray end tags, and reading has to succeed in
 * spite of them.
 */
#include "write/filter/docx/read/formats/StyleFileHandler.h"

#include <gtest/gtest.h>

#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLSource.h"
#include "fonts/FontManager.h"
#include "support/StoryPart.h"
#include "support/TestFonts.h"
#include "text/formats/RunFonts.h"
#include "write/model/formats/FormatManager.h"

namespace {

using qro_write::Style;
using qro_write::TableStyleOverride;
using test_support::StoryPart;

class StyleFileHandlerTest : public testing::Test {
protected:
    void Read(const std::string& content) { ReadInto(part, content); }
    // Static and given its part, so that a test can read several files into parts of their own.
    // The wrapped text stays in a local until the handler is done, because the stream is given a
    // pointer to its bytes.
    static void ReadInto(StoryPart& part, const std::string& content) {
        const std::string text = StoryPart::Wrap("w:styles", content);
        qro_xml::XMLSource source(new qro_base::MemoryInputStream(text.data(), text.size()));
        EXPECT_TRUE(
            qro_write_filter::StyleFileHandler(source, part.document, part.context).Handle());
    }
    int GetIndex(const char16_t* id) { return part.context.FindStyleIndex(id).value_or(-1); }
    // For ids that have been registered, since the style is dereferenced without a look at the
    // index.
    const Style& GetStyle(const char16_t* id) { return *styles.GetStyle(GetIndex(id)); }

    // Has to stay in front of the two references: they are bound to objects inside it, and members
    // are initialized in the order of their declaration.
    StoryPart part;
    qro_write::StyleManager& styles = part.document.GetStyleManager();
    qro_write::FormatManager& formats = part.document.GetFormatManager();
};

TEST_F(StyleFileHandlerTest, ReadsDefaults) {
    test_support::StartTestFonts();
    EXPECT_EQ(part.document.GetDefaultRunFormatIndex(), -1);
    Read(
        "<w:docDefaults><w:rPrDefault><w:rPr><w:rFonts w:ascii=\"Arial\"/><w:sz w:val=\"22\"/>"
        "</w:rPr></w:rPrDefault><w:pPrDefault><w:pPr><w:spacing w:after=\"160\"/></w:pPr>"
        "</w:pPrDefault></w:docDefaults></w:rPrDefault></w:pPrDefault>");
    const int run = part.document.GetDefaultRunFormatIndex();
    ASSERT_GE(run, 0);
    // w:sz counts half points, so 22 is read as 11 points.
    EXPECT_EQ(formats.GetRunFormats().Get(run)->GetSize(), 11);
    EXPECT_GE(part.document.GetDefaultRunFontsIndex(), 0);
    const int paragraph = part.document.GetDefaultParagraphFormatIndex();
    ASSERT_GE(paragraph, 0);
    EXPECT_EQ(formats.GetParagraphFormats().Get(paragraph)->GetSpacingAfter(), 160);
    // The default paragraph format points at the default run format, although the file gives them
    // in separate elements.
    EXPECT_EQ(formats.GetParagraphFormats().Get(paragraph)->GetRunIndex(), run);
}

// The theme may have no font for a script.
TEST_F(StyleFileHandlerTest, ReadsFontsBesideThoseOfTheTheme) {
    using qro_text::RunFonts;
    test_support::StartTestFonts();
    Read(
        "<w:docDefaults><w:rPrDefault><w:rPr><w:rFonts w:eastAsiaTheme=\"minorEastAsia\" "
        "w:eastAsia=\"Batang\" w:cstheme=\"minorBidi\"/></w:rPr></w:rPrDefault></w:docDefaults>");
    // Two sets of fonts come from one w:rFonts. The default set has Batang in place of the theme's
    // East Asian font, while the run format still refers to the theme for it.
    const RunFonts& standIns = *formats.GetRunFonts().Get(part.document.GetDefaultRunFontsIndex());
    EXPECT_FALSE(standIns.IsThemeFont(RunFonts::EAST_ASIA));
    EXPECT_EQ(standIns.GetEastAsia(), qro_common::FontManager::instance->Register("Batang"));
    EXPECT_TRUE(standIns.IsThemeFont(RunFonts::CS));
    const int run = part.document.GetDefaultRunFormatIndex();
    EXPECT_TRUE(formats.GetRunFonts()
                    .Get(formats.GetRunFormats().Get(run)->GetRunFontsIndex())
                    ->IsThemeFont(RunFonts::EAST_ASIA));
}

TEST_F(StyleFileHandlerTest, ReadsStyles) {
    Read(
        "<w:latentStyles><w:style w:styleId=\"Latent\"/></w:latentStyles>"
        "<w:style w:type=\"paragraph\" w:default=\"1\" w:styleId=\"a\"><w:name w:val=\"Normal\"/>"
        "<w:qFormat/><w:rPr><w:b/></w:rPr>"
        "<w:rPrChange><w:rPr><w:i/></w:rPr></w:rPrChange></w:style>"
        "<w:style w:type=\"character\" w:customStyle=\"1\" w:styleId=\"b\">"
        "<w:name w:val=\"My text\"/><w:aliases w:val=\"x,y\"/><w:link w:val=\"a\"/>"
        "<w:hidden/><w:semiHidden w:val=\"0\"/><w:autoRedefine/><w:personal/>"
        "<w:trPr><w:hidden/></w:trPr></w:style><w:style w:styleId=\"c\"/>");
    EXPECT_EQ(GetIndex(u"Latent"), -1);

    const Style& normal = GetStyle(u"a");
    EXPECT_EQ(normal.GetType(), Style::PARAGRAPH);
    // The flags are compared as a whole, so a flag too many fails as well. BUILT_IN follows from
    // the missing w:customStyle, the other two from w:default and w:qFormat.
    EXPECT_EQ(normal.GetFlags(),
              1 << Style::DEFAULT | 1 << Style::BUILT_IN | 1 << Style::QUICK_FORMAT);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::PARAGRAPH), GetIndex(u"a"));
    const qro_text::RunFormat& run = *formats.GetRunFormats().Get(normal.GetRunFormatIndex());
    EXPECT_TRUE(run.HasBold());
    EXPECT_FALSE(run.HasItalic()) << "from before a tracked change";
    EXPECT_EQ(normal.GetParagraphFormatIndex(), -1);
    EXPECT_EQ(normal.GetTableStyleOverridesIndex(), -1);

    const Style& custom = GetStyle(u"b");
    EXPECT_EQ(custom.GetType(), Style::CHARACTER);
    EXPECT_EQ(custom.GetUIName(), u"My text");
    EXPECT_EQ(custom.GetAliases(), u"x,y");
    EXPECT_EQ(custom.GetLink(), u"a");
    // w:semiHidden has the value 0 and adds no flag, and w:customStyle keeps BUILT_IN out.
    EXPECT_EQ(custom.GetFlags(),
              1 << Style::HIDDEN | 1 << Style::AUTO_REDEFINE | 1 << Style::PERSONAL);
    // The w:hidden inside w:trPr belongs to the rows. The flags above can't show that, as the
    // style has a w:hidden of its own.
    EXPECT_TRUE(formats.GetRowFormats().Get(custom.GetRowFormatIndex())->GetHidden());

    EXPECT_EQ(GetStyle(u"c").GetType(), Style::NONE);
    EXPECT_EQ(GetStyle(u"c").GetName(), u"c") << "a style without a name";
}

TEST_F(StyleFileHandlerTest, TakesTheColourOfFilledLetters) {
    // The glow comes first and has a colour too. It must be passed over, since the letters take
    // the colour of their fill: FF6600, or 255, 102 and 0.
    Read(
        "<w:style w:type=\"paragraph\" w:styleId=\"a\"><w:rPr><w14:glow><w14:srgbClr w14:val="
        "\"00FF00\"/></w14:glow><w14:textFill><w14:solidFill><w14:srgbClr w14:val=\"FF6600\"/>"
        "</w14:solidFill></w14:textFill></w:rPr></w:style>");
    EXPECT_EQ(formats.GetRunFormats().Get(GetStyle(u"a").GetRunFormatIndex())->GetColor(),
              qro_common::Color(qro_common::ColorValue::Rgb(255, 102, 0)));
}

TEST_F(StyleFileHandlerTest, ResolvesStylesThatComeLater) {
    // The style a names c and b before either has been read, so its references can't be settled
    // until those styles are known. The style b names itself as the next one.
    Read(
        "<w:style w:styleId=\"a\"><w:basedOn w:val=\"c\"/><w:next w:val=\"b\"/></w:style>"
        "<w:style w:styleId=\"b\"><w:basedOn w:val=\"a\"/><w:next w:val=\"b\"/></w:style>"
        "<w:style w:styleId=\"c\"><w:basedOn w:val=\"missing\"/></w:style>"
        "<w:style w:styleId=\"t\" w:type=\"table\"><w:basedOn w:val=\"missing\"/></w:style>");
    EXPECT_EQ(GetStyle(u"a").GetBasedOnStyleIndex(), GetIndex(u"c"));
    EXPECT_EQ(GetStyle(u"a").GetNextStyleIndex(), GetIndex(u"b"));
    EXPECT_EQ(GetStyle(u"b").GetBasedOnStyleIndex(), GetIndex(u"a"));
    EXPECT_EQ(GetStyle(u"b").GetNextStyleIndex(), GetIndex(u"b"));
    // A base that isn't in the file falls back to index 0 here, but not for a table style. A
    // w:next that isn't given has no such fallback and stays at -1.
    EXPECT_EQ(GetStyle(u"c").GetBasedOnStyleIndex(), 0);
    EXPECT_EQ(GetStyle(u"t").GetBasedOnStyleIndex(), -1) << "text doesn't make a table";
    EXPECT_EQ(GetStyle(u"c").GetNextStyleIndex(), -1);
}

TEST_F(StyleFileHandlerTest, DecidesBetweenStylesOfOneName) {
    Style stored(Style::PARAGRAPH);
    stored.SetName(u"heading 1");
    stored.SetBuiltIn(true);
    const int heading = styles.AddStyle(stored);
    const std::string custom = "<w:style w:customStyle=\"1\" w:type=";
    Read("<w:style w:type=\"paragraph\" w:styleId=\"h\"><w:name w:val=\"heading 1\"/></w:style>" +
         custom + "\"paragraph\" w:styleId=\"first\"><w:name w:val=\"Mine\"/></w:style>" + custom +
         "\"paragraph\" w:styleId=\"second\"><w:name w:val=\"Mine\"/><w:basedOn w:val=\"later\"/>"
         "</w:style>" +
         custom + "\"character\" w:styleId=\"letters\"><w:name w:val=\"Mine\"/></w:style>");
    // Name and type match the stored style, so h takes over its index, and whatever refers to that
    // index now reaches the file's style.
    EXPECT_EQ(GetIndex(u"h"), heading);
    EXPECT_EQ(GetStyle(u"h").GetStyleId(), u"h") << "the file's style takes the place";
    // Of two styles with one name and type the first stays. The id of the second leads to it, so
    // references to either id still resolve.
    EXPECT_EQ(GetIndex(u"second"), GetIndex(u"first"));
    EXPECT_EQ(GetStyle(u"second").GetStyleId(), u"first");
    // The w:basedOn of the second is dropped with it and must not reach the first, which names no
    // base.
    EXPECT_EQ(GetStyle(u"first").GetBasedOnStyleIndex(), -1);
    EXPECT_EQ(GetStyle(u"letters").GetType(), Style::CHARACTER)
        << "no style of another type is lost";
    EXPECT_EQ(GetStyle(u"letters").GetName(), u"letters");
}

// LibreOffice writes them with capitals. Copies made of its documents may have both.
TEST_F(StyleFileHandlerTest, KnowsBuiltInStylesWithCapitalsAndWithout) {
    const struct {
        // The names in the file, then those under which s0 and s1 are found afterwards. Whichever
        // heading comes first takes the stored style and its lower-case name. A second one is kept
        // as Heading 1, even if the file spells it in lower case, as in the last case.
        const char* names[2];
        const char16_t* expected[2];
    } cases[] = {{{"Heading 1", "Title"}, {u"heading 1", u"Title"}},
                 {{"HEADING 1", "Mine"}, {u"heading 1", u"Mine"}},
                 {{"heading 1", "Heading 1"}, {u"heading 1", u"Heading 1"}},
                 {{"Heading 1", "heading 1"}, {u"heading 1", u"Heading 1"}}};
    for (const auto& [names, expected] : cases) {
        SCOPED_TRACE(names[0]);
        StoryPart file;
        qro_write::StyleManager& manager = file.document.GetStyleManager();
        Style stored(Style::PARAGRAPH);
        stored.SetName(u"heading 1");
        stored.SetBuiltIn(true);
        const int heading = manager.AddStyle(stored);
        std::string xml;
        for (const int index : {0, 1}) {
            xml += "<w:style w:type=\"paragraph\" w:styleId=\"s" + std::to_string(index) +
                   "\"><w:name w:val=\"" + names[index] + "\"/></w:style>";
        }
        ReadInto(file, xml);
        EXPECT_EQ(manager.GetStyle(heading)->GetStyleId(), u"s0");
        for (const int index : {0, 1}) {
            const Style* style = manager.GetStyle(manager.FindStyleByName(expected[index], true));
            ASSERT_TRUE(style);
            EXPECT_EQ(style->GetStyleId(), index == 0 ? u"s0" : u"s1");
        }
    }
}

TEST_F(StyleFileHandlerTest, ReadsThePartsOfTableStyles) {
    Read(
        "<w:style w:type=\"table\" w:styleId=\"t\"><w:name w:val=\"T\"/>"
        "<w:tblPr><w:tblStyleRowBandSize w:val=\"2\"/></w:tblPr>"
        "<w:tblStylePr w:type=\"firstRow\"><w:rPr><w:b/></w:rPr><w:tcPr><w:vAlign"
        " w:val=\"center\"/></w:tcPr></w:tblStylePr>"
        "<w:tblStylePr><w:pPr/></w:tblStylePr><w:tblStylePr w:type=\"swCell\"/>"
        "</w:tblStylePr></w:style>");
    const Style& style = GetStyle(u"t");
    EXPECT_EQ(formats.GetTableFormats().Get(style.GetTableFormatIndex())->GetRowBandSize(), 2);
    // The w:b stands in the part for the first row, so the style itself has no run format.
    EXPECT_EQ(style.GetRunFormatIndex(), -1);
    ASSERT_GE(style.GetTableStyleOverridesIndex(), 0);
    const auto& parts =
        *styles.GetTableStyleOverrideSets().Get(style.GetTableStyleOverridesIndex());
    for (int type = 0; type < TableStyleOverride::TYPE_COUNT; ++type) {
        // swCell has no content and is recorded all the same, as BOTTOM_LEFT_CELL. The part
        // without a type is left out, together with its w:pPr.
        const bool given =
            type == TableStyleOverride::FIRST_ROW || type == TableStyleOverride::BOTTOM_LEFT_CELL;
        EXPECT_EQ(parts.GetTableStyleOverride(type) >= 0, given) << type;
    }
    const TableStyleOverride& firstRow = *styles.GetTableStyleOverrides().Get(
        parts.GetTableStyleOverride(TableStyleOverride::FIRST_ROW));
    EXPECT_TRUE(formats.GetRunFormats().Get(firstRow.GetRunFormatIndex())->HasBold());
    EXPECT_EQ(formats.GetCellFormats().Get(firstRow.GetCellFormatIndex())->GetAlign(), 1);
    EXPECT_EQ(firstRow.GetParagraphFormatIndex(), -1);
}

TEST_F(StyleFileHandlerTest, KeepsTheListsOfStyles) {
    Read(
        "<w:style w:styleId=\"a\"><w:pPr><w:numPr><w:numId w:val=\"3\"/></w:numPr></w:pPr>"
        "</w:style><w:style w:styleId=\"b\"><w:pPr><w:numPr/></w:pPr></w:style>"
        "<w:style w:styleId=\"c\"/>");
    // The style a maps to list 3. A w:numPr without a number is noted as -1, which differs from c:
    // that has no w:numPr and gets no entry.
    const std::map<int, int> expected = {{GetIndex(u"a"), 3}, {GetIndex(u"b"), -1}};
    EXPECT_EQ(part.context.styleNumberings, expected);
}

// Ends without their starts, and content after the last style.
TEST_F(StyleFileHandlerTest, SurvivesUnbalancedElements) {
    Read(
        "</w:rPr></w:style></w:tblStylePr><w:style w:styleId=\"a\"><w:rPr><w:b/></w:rPr></w:rPr>"
        "</w:pPr></w:tcPr></w:style></w:style><w:tcPr><w:tblStylePr></w:tcPr>");
    // The surplus ends before the style don't hide it, and those inside and after it don't take
    // back the bold letters.
    EXPECT_TRUE(formats.GetRunFormats().Get(GetStyle(u"a").GetRunFormatIndex())->HasBold());
    EXPECT_EQ(GetStyle(u"a").GetParagraphFormatIndex(), -1);
}

}  // namespace
