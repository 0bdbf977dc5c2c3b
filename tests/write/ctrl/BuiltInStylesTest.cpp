/*
 * Checks the styles, formats and theme that a document has before anything is read into it. The
 * fixture fills a document, and the tests follow its indexes: a style is found by name and refers
 * to entries in the pools of the format manager, and a negative index means that the part isn't
 * set. Table styles go one step further, through a set that maps regions of the table to
 * overrides. One test resolves formats through paragraphs in the document, the others read stored
 * entries directly. The theme comes from a separate call, so tests that need one make that call
 * first.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <set>

#include "common/RunLanguage.h"
#include "common/colors/ThemeManager.h"
#include "drawing/model/FormatManager.h"
#include "fonts/FontManager.h"
#include "support/DocumentBuilder.h"
#include "support/TestFonts.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/styles/DefaultThemeInitializer.h"
#include "write/ctrl/styles/DefaultThemeInitializerFactory.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/ctrl/styles/EnStyleInitializer.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/Shade.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/StyleManager.h"

namespace {

using qro_common::Color;
using qro_common::ColorValue;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_write::Style;
using Override = qro_write::TableStyleOverride;

class BuiltInStyles : public testing::Test {
protected:
    // The fonts are started first, so that they are there when the styles are made. The document
    // is a member and exists before this body runs.
    BuiltInStyles() {
        test_support::StartTestFonts();
        qro_write_ctrl::InitializeDocument(document);
    }

    const Style& GetStyle(std::u16string_view name) const {
        const int index = styles.FindStyleByName(name, true);
        EXPECT_GE(index, 0);
        return *styles.GetStyle(index);
    }
    const qro_text::RunFormat& GetRun(const Style& style) const {
        return *formats.GetRunFormats().Get(style.GetRunFormatIndex());
    }
    const qro_text::ParagraphFormat& GetParagraph(const Style& style) const {
        return *formats.GetParagraphFormats().Get(style.GetParagraphFormatIndex());
    }
    const qro_write::TableFormat& GetTable(const Style& style) const {
        return *formats.GetTableFormats().Get(style.GetTableFormatIndex());
    }
    // Goes from the style to its set and from there to the override of the region. Both indexes
    // have to be set, so a caller that isn't sure looks for a negative one first.
    const Override& GetOverride(const Style& style, int region) const {
        const auto* set =
            styles.GetTableStyleOverrideSets().Get(style.GetTableStyleOverridesIndex());
        return *styles.GetTableStyleOverrides().Get(set->GetTableStyleOverride(region));
    }
    // Takes the index of a cell format and not a style, because overrides have cell formats with
    // shades just as styles do.
    const qro_write::Shade& GetShade(int cellFormatIndex) const {
        return *formats.GetShades().Get(
            formats.GetCellFormats().Get(cellFormatIndex)->GetShadeIndex());
    }
    // Null for a side that isn't set.
    const qro_text::BorderLine* GetLine(int borderIndex, BORDER_TYPE::Enum side) const {
        const int line = formats.GetBorders().Get(borderIndex)->GetBorderIndex(side);
        return line < 0 ? nullptr : formats.GetBorderLines().Get(line);
    }

    qro_write::Document document;
    // These two refer into the document and so have to be declared after it.
    const qro_write::StyleManager& styles = document.GetStyleManager();
    const qro_write::FormatManager& formats = document.GetFormatManager();
};

TEST_F(BuiltInStyles, AreThereBeforeAnyFileIsRead) {
    // Ends the test on a wrong count, as the lookups below go up to index 118.
    ASSERT_EQ(styles.GetStyleCount(), 119);
    std::set<std::u16string> ids;
    for (int index = 0; index < styles.GetStyleCount(); ++index) {
        const Style& style = *styles.GetStyle(index);
        // A base comes before the styles built on it, so a chain of bases can't run in a circle. A
        // negative index, for no base, passes too.
        EXPECT_LT(style.GetBasedOnStyleIndex(), index);
        EXPECT_TRUE(style.GetBuiltIn());
        EXPECT_TRUE(ids.insert(style.GetStyleId()).second) << index;
    }
    const struct {
        int index;
        std::u16string_view name;
    } order[] = {{0, u"Normal"},
                 {1, u"Default Paragraph Font"},
                 {2, u"No Spacing"},
                 {20, u"heading 9 Char"},
                 {26, u"FollowedHyperlink"},
                 {35, u"toc 9"},
                 {36, u"Normal Table"},
                 {37, u"Table Grid"},
                 {80, u"Table Web 3"},
                 {81, u"No Grid"},
                 {82, u"Box Title"},
                 {83, u"Light Shading"},
                 {118, u"Medium Grid 3 Accent 5"}};
    // A style added in the middle moves those behind it, so these samples tell where the order
    // breaks.
    for (const auto& [index, name] : order)
        EXPECT_EQ(styles.GetStyle(index)->GetName(), name);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::PARAGRAPH), 0);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::CHARACTER), 1);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::TABLE), 36);
    EXPECT_EQ(document.GetFonts().size(), 5u);

    const int runFormats = formats.GetRunFormats().GetSize();
    // A second call has to leave the document as it is: no style twice, and no run format added to
    // the pool either.
    qro_write_ctrl::InitializeDocument(document);
    EXPECT_EQ(styles.GetStyleCount(), 119);
    EXPECT_EQ(formats.GetRunFormats().GetSize(), runFormats);
}

TEST_F(BuiltInStyles, ShapeParagraphs) {
    test_support::DocumentBuilder builder(document);
    // The line spacing of 276 is 1.15 times the 240 of No Spacing. The style toc 9 lies eight
    // levels below toc 1, and its left of 1760 is 8 * 220.
    const struct {
        std::u16string_view style;
        float size;
        bool bold;
        int before, after, line, left;
    } cases[] = {
        {u"Normal", 11, false, 0, 200, 276, 0},    {u"No Spacing", 11, false, 0, 0, 240, 0},
        {u"heading 1", 14, true, 480, 0, 276, 0},  {u"heading 2", 13, true, 200, 0, 276, 0},
        {u"heading 9", 11, true, 240, 60, 276, 0}, {u"Title", 26, false, 0, 300, 240, 0},
        {u"toc 1", 11, false, 0, 200, 276, 0},     {u"toc 9", 11, false, 0, 200, 276, 1760},
    };
    for (const auto& expected : cases) {
        qro_text::ParagraphFormat format;
        // The paragraph carries nothing but its style, so the values that come out stem from the
        // style, from what it is based on or from the document's defaults.
        format.SetStyleIndex(styles.FindStyleByName(expected.style, true));
        const auto& paragraph = builder.AddParagraph(u"text", builder.Add(format));
        qro_write_filter::WriteFormatResolveHandler resolver(document);
        // The paragraph goes in before its run, and as locals the two are destroyed in the reverse
        // order. The resolver is new for each case, so nothing is left over from the one before.
        const qro_filter::PushedNode pushed(resolver, &paragraph);
        const qro_filter::PushedNode run(resolver, paragraph.GetChildNode(0));
        const auto& resolved = resolver.GetParagraphResolver();
        EXPECT_EQ(resolver.GetRunResolver().GetSize(), expected.size);
        EXPECT_EQ(resolver.GetRunResolver().GetBold(), expected.bold);
        EXPECT_EQ(resolved.GetSpacingBefore(), expected.before);
        EXPECT_EQ(resolved.GetSpacingAfter(), expected.after);
        EXPECT_EQ(resolved.GetSpacingLine(), expected.line);
        EXPECT_EQ(resolved.GetLeft(), expected.left);
    }
}

TEST_F(BuiltInStyles, FollowTheThemeAndBelongTogether) {
    const Style& heading = GetStyle(u"heading 3");
    const Style& character = GetStyle(u"heading 3 Char");
    EXPECT_EQ(heading.GetLink(), character.GetName());
    EXPECT_EQ(heading.GetNextStyleIndex(), 0);
    EXPECT_EQ(character.GetNextStyleIndex(), -1);
    // The paragraph style and its linked character style use the very same run format, so a
    // heading and a word styled like it look alike.
    EXPECT_EQ(heading.GetRunFormatIndex(), character.GetRunFormatIndex());
    // Outline levels count from 0, so heading 3 is at 2.
    EXPECT_EQ(GetParagraph(heading).GetOutlineLevel(), 2);
    EXPECT_TRUE(GetParagraph(heading).GetKeepNext());
    // The colour is kept as a reference to the theme and not as fixed red, green and blue, so it
    // changes with the theme.
    EXPECT_EQ(GetRun(heading).GetColor(), Color(ColorValue::ACCENT1));
    const auto* fonts = formats.GetRunFonts().Get(GetRun(heading).GetRunFontsIndex());
    EXPECT_EQ(*fonts, qro_text::RunFonts(0, 2, 0, 1, 0, 0xFF));

    const Style& title = GetStyle(u"Title");
    EXPECT_FALSE(GetRun(title).HasUnderlineIndex());
    EXPECT_TRUE(GetRun(GetStyle(u"Title Char")).HasUnderlineIndex());
    const auto* line = GetLine(GetParagraph(title).GetBorderIndex(), BORDER_TYPE::BOTTOM);
    EXPECT_EQ(line->GetWidth(), 20);
    EXPECT_EQ(line->GetSpace(), 4);
    EXPECT_EQ(GetRun(GetStyle(u"FollowedHyperlink")).GetColor(),
              Color(ColorValue::ARgb(255, 0x80, 0, 0x80)));
    EXPECT_EQ(GetStyle(u"Subtitle Char").GetNextStyleIndex(), 1);

    const auto* defaults = formats.GetRunFormats().Get(document.GetDefaultRunFormatIndex());
    EXPECT_EQ(*formats.GetRunLanguages().Get(defaults->GetRunLanguageIndex()),
              qro_common::RunLanguage(0x409, 0x401, 0x412));
}

TEST_F(BuiltInStyles, OfTablesTakeTheirFormatsFromTheTables) {
    const Style& normal = GetStyle(u"Normal Table");
    // The id is the UI name without its spaces, not the name by which the style is found. The
    // table format exists but sets nothing, which is what a mask of 0 says.
    EXPECT_EQ(normal.GetUIName(), u"Table Normal");
    EXPECT_EQ(normal.GetStyleId(), u"TableNormal");
    EXPECT_EQ(GetTable(normal).GetMask(), 0u);

    const Style& plain = GetStyle(u"Table 3D effects 3");
    EXPECT_EQ(plain.GetStyleId(), u"Table3Deffects3");
    EXPECT_FALSE(plain.HasRunFormatIndex() || plain.HasTableFormatIndex() ||
                 plain.HasRowFormatIndex() || plain.HasCellFormatIndex());

    const Style& list = GetStyle(u"Table List 7");
    const int border = GetTable(list).GetBorderIndex();
    EXPECT_EQ(GetLine(border, BORDER_TYPE::TOP)->GetColor(), Color(ColorValue::Rgb(0, 0x80, 0)));
    EXPECT_EQ(GetLine(border, BORDER_TYPE::LEFT)->GetWidth(), 6);
    EXPECT_EQ(GetLine(border, BORDER_TYPE::INSIDE_HORIZONTAL)->GetColor(),
              Color(ColorValue::Rgb(0, 0, 0)));
    EXPECT_EQ(GetLine(border, BORDER_TYPE::INSIDE_VERTICAL), nullptr);

    const Style& colorful = GetStyle(u"Table Colorful 2");
    EXPECT_EQ(GetShade(colorful.GetCellFormatIndex()).GetPattern(), 20);
    EXPECT_EQ(GetShade(colorful.GetCellFormatIndex()).GetPatternColor(),
              Color(ColorValue::Rgb(0xFF, 0xFD, 0xAA)));

    const Style& web = GetStyle(u"Table Web 3");
    EXPECT_EQ(GetTable(web).GetCellSpacing(), 20);
    EXPECT_EQ(formats.GetRowFormats().Get(web.GetRowFormatIndex())->GetCellSpacing(), 20);
    // The two classic tables share one entry in the pool, so a change made to that entry would
    // show in both.
    EXPECT_EQ(GetStyle(u"Table Classic 1").GetTableFormatIndex(),
              GetStyle(u"Table Classic 2").GetTableFormatIndex());
    EXPECT_EQ(GetTable(GetStyle(u"Table List 2")).GetRowBandSize(), 2);
}

TEST_F(BuiltInStyles, OfTablesVaryInTheirThemeColor) {
    Color tinted(ColorValue::ACCENT3);
    tinted.SetEffect(ColorValue::Effect::TINT, 127 / 255.0f);

    const Style& grid = GetStyle(u"Medium Grid 2 Accent 3");
    EXPECT_EQ(grid.GetStyleId(), u"MediumGrid2-Accent3");
    EXPECT_EQ(GetRun(grid).GetColor(), Color(ColorValue::TX1));
    EXPECT_EQ(GetLine(GetTable(grid).GetBorderIndex(), BORDER_TYPE::INSIDE_VERTICAL)->GetColor(),
              Color(ColorValue::ACCENT3));
    const Override& band = GetOverride(grid, Override::ODD_VERTICAL_BAND);
    EXPECT_EQ(GetShade(band.GetCellFormatIndex()).GetFill(), tinted);
    EXPECT_FALSE(band.HasRunFormatIndex());
    const Override& lastColumn = GetOverride(grid, Override::LAST_COLUMN);
    const auto* run = formats.GetRunFormats().Get(lastColumn.GetRunFormatIndex());
    // Bold is set to off here, which differs from not being set: only a set value can take back
    // the bold that another part gives.
    EXPECT_TRUE(run->HasBold() && !run->GetBold());

    const Style& shading = GetStyle(u"Light Shading");
    const Override& firstRow = GetOverride(shading, Override::FIRST_ROW);
    const int border =
        formats.GetCellFormats().Get(firstRow.GetCellFormatIndex())->GetBorderIndex();
    EXPECT_EQ(GetLine(border, BORDER_TYPE::BOTTOM)->GetColor(), Color(ColorValue::TX1));
    // NIL is a line that is there and says that none is drawn, unlike a side without a line, for
    // which GetLine gives null.
    EXPECT_EQ(GetLine(border, BORDER_TYPE::LEFT)->GetStyle(), BORDER_STYLE::NIL);
    const auto* paragraph = formats.GetParagraphFormats().Get(firstRow.GetParagraphFormatIndex());
    EXPECT_TRUE(paragraph->HasSpacingBefore() && paragraph->GetSpacingLine() == 240);
    const auto* set = styles.GetTableStyleOverrideSets().Get(shading.GetTableStyleOverridesIndex());
    EXPECT_EQ(set->GetTableStyleOverride(Override::EVEN_HORIZONTAL_BAND), -1);

    const Override& plainBand = GetOverride(GetStyle(u"Box Title"), Override::ODD_HORIZONTAL_BAND);
    EXPECT_FALSE(formats.GetCellFormats().Get(plainBand.GetCellFormatIndex())->HasShadeIndex());
}

TEST_F(BuiltInStyles, LeaveTheTextOfTablesReadable) {
    // Fills and text colours can refer to the theme, and its colour scheme is read below to turn
    // them into red, green and blue.
    qro_write_ctrl::EnsureTheme(document);
    const auto getBrightness = [&](const Color& color) {
        const ColorValue::ARgb rgb =
            color.GetARGB(document.GetThemeManager().GetTheme()->GetColorScheme(), nullptr);
        // The weights 2, 5 and 1 add up to 8, so the result stays between 0 and 255. A colour of
        // 0xF79646 gives (494 + 750 + 70) / 8 = 164, which is 164 away from black and 91 from
        // white, both more than the 40 asked for below.
        return (2 * rgb.red + 5 * rgb.green + rgb.blue) / 8;
    };
    int fillCount = 0;
    for (int index = 0; index < styles.GetStyleCount(); ++index) {
        const Style& style = *styles.GetStyle(index);
        const int setIndex = style.GetTableStyleOverridesIndex();
        // A style without overrides has a negative set index and takes no turn.
        for (int region = 0; setIndex >= 0 && region <= Override::BOTTOM_LEFT_CELL; ++region) {
            const auto* set = styles.GetTableStyleOverrideSets().Get(setIndex);
            if (set->GetTableStyleOverride(region) < 0)
                continue;
            const Override& part = GetOverride(style, region);
            const int cellFormat = part.GetCellFormatIndex();
            if (cellFormat < 0 || !formats.GetCellFormats().Get(cellFormat)->HasShadeIndex())
                continue;
            Color text = ColorValue::Rgb(0, 0, 0);
            // The override comes last and so wins over the style; black stays if neither has a
            // colour.
            for (const int run : {style.GetRunFormatIndex(), part.GetRunFormatIndex()}) {
                if (run >= 0 && formats.GetRunFormats().Get(run)->HasColor())
                    text = formats.GetRunFormats().Get(run)->GetColor();
            }
            const int fill = getBrightness(GetShade(cellFormat).GetFill());
            EXPECT_GT(std::abs(getBrightness(text) - fill), 40) << index << ' ' << region;
            ++fillCount;
        }
    }
    // Without this, the test would also pass if the conditions above skipped every region.
    EXPECT_GT(fillCount, 100);
}

TEST_F(BuiltInStyles, CanBeginADocumentThatNoFileFills) {
    qro_write_ctrl::EnStyleInitializer initializer;
    initializer.SetDocument(&document);
    initializer.InitializeDefaultProperties();
    EXPECT_EQ(document.GetMainStory()->GetRootNode()->GetSize(), 1u);
    initializer.MakeNormalStyle();
    initializer.MakeQuoteStyle();
    // The two calls add one style to the 119, since Normal is already there. Quote is then based
    // on it, at index 0.
    EXPECT_EQ(styles.GetStyleCount(), 120);
    EXPECT_EQ(GetStyle(u"Quote").GetBasedOnStyleIndex(), 0);
}

TEST_F(BuiltInStyles, ComeWithATheme) {
    EXPECT_EQ(qro_write_ctrl::DefaultThemeInitializerFactory::Create(1), nullptr);
    qro_common::ThemeManager& themes = document.GetThemeManager();
    qro_write_ctrl::EnsureTheme(document);
    const qro_common::Theme* theme = themes.GetTheme();
    ASSERT_NE(theme, nullptr);
    // The second call has to keep the theme that is there, and comparing pointers shows that it
    // isn't made anew. Choosing it by its name leads to the same object, too.
    qro_write_ctrl::EnsureTheme(document);
    EXPECT_EQ(themes.GetTheme(), theme);
    themes.SetTheme(u"Office Theme");
    EXPECT_EQ(themes.GetTheme(), theme);

    EXPECT_EQ(theme->GetColorScheme()->GetColor(ColorValue::TX1), Color(ColorValue::Rgb(0, 0, 0)));
    EXPECT_EQ(theme->GetColorScheme()->GetColor(ColorValue::ACCENT6),
              Color(ColorValue::Rgb(0xF7, 0x96, 0x46)));

    const qro_common::FontManager& fontManager = *qro_common::FontManager::instance;
    const auto& major = theme->GetFontScheme()->GetMajorFonts();
    const auto& minor = theme->GetFontScheme()->GetMinorFonts();
    EXPECT_EQ(major.latin, fontManager.GetFontIndex("Cambria"));
    EXPECT_EQ(minor.GetScriptFont(0x411), fontManager.GetFontIndex("ＭＳ 明朝"));
    EXPECT_EQ(minor.eastAsian, -1);
    EXPECT_EQ(major.scripts.size(), 30u);

    const auto& drawingFormats = document.GetDrawingGroupContainer().GetFormatManager();
    const auto& lines = theme->GetFormatScheme()->GetLineStyles();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(theme->GetFormatScheme()->GetFillStyles().size(), 1u);
    // The theme keeps only the indexes of its line styles; the formats lie in the format manager
    // of the drawing group, not in the document's own.
    const auto* first = drawingFormats.GetLineFormats().Get(lines[0]);
    EXPECT_EQ(first->GetWidth(), 15);
    EXPECT_EQ(first->GetFillFormat().GetColor().GetEffects().size(), 2u);
    EXPECT_EQ(drawingFormats.GetLineFormats().Get(lines[2])->GetWidth(), 60);
}

}  // namespace
