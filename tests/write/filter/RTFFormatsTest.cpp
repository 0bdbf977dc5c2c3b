/*
 * Imports small RTF files and checks which run and paragraph formats the document holds at a given
 * word. Open puts the body of a test behind fixed font and colour tables and leaves the imported
 * document in session_; Look then finds a word there, builds resolvers for its node and hands them
 * to the check. Larger formats such as borders or tabs come back as indexes, which the checks look
 * up in the format manager of the same document. Open therefore has to run before Look or
 * GetFormats, and what they return belongs to the latest import.
 */
#include <gtest/gtest.h>

#include "common/RunLanguage.h"
#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "support/NodePath.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFImportFilter.h"
#include "write/filter/rtf/formats/ColorTable.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/Tabs.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace {

using qro_common::ColorValue;
using qro_filter::IFilterListener;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::Underline;
using qro_write::Frame;
using qro_write::Shade;
using qro_write_filter::WriteFormatResolveHandler;
using test_support::NodePath;
using test_support::TemporaryFolder;
using test_support::TestFilterSession;

// Fonts 0 to 2 and colours 0 to 2, which the cases name by number. The colour table begins with an
// empty entry, so 0 is the automatic colour, 1 is red and 2 is a blue of 200. "Second Cyr" carries
// a suffix for its character set that the expected font names leave out.
constexpr std::string_view TABLES =
    "{\\fonttbl{\\f0\\fnil\\fcharset0 First;}{\\f1\\fswiss\\fcharset204 Second Cyr;}"
    "{\\f2 Third;}}{\\colortbl;\\red255\\green0\\blue0;\\red0\\green0\\blue200;}";

class RTFFormats : public testing::Test {
protected:
    using Runs = qro_write_filter::RunFormatResolver;
    using Paragraphs = qro_write_filter::ParagraphFormatResolver;

    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Opens a file whose text is about the tables above.
    void Open(std::string_view body) {
        // Font 0 is the default through \deff0, which is why cases that name no font expect
        // "First". The body lands inside the outer group, so its own braces must balance.
        const std::string file =
            "{\\rtf1\\ansi\\deff0" + std::string(TABLES) + std::string(body) + "}";
        // Replaces the session of an earlier call, so references into the previous document must
        // not be kept across two calls.
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.rtf", file));
        qro_write_filter::RTFImportFilter filter;
        // A failed assertion leaves this function but not the test that called it.
        ASSERT_EQ(session_->Import(filter), IFilterListener::SUCCESS);
    }

    const qro_write::FormatManager& GetFormats() const {
        return session_->document.GetFormatManager();
    }

    // At the run that begins with the text, and its paragraph.
    template <typename Check>
    void Look(std::u16string_view text, Check&& check) {
        // Finds the first occurrence, so a word to look for must not occur earlier in the body,
        // not even inside another word.
        const size_t place = session_->GetBodyText().find(text);
        // Returns before the check runs, as a missing word has no node to resolve.
        ASSERT_NE(place, std::u16string::npos);
        const auto* root = session_->document.GetMainStory()->GetRootNode();
        WriteFormatResolveHandler handler(session_->document);
        // The offset in the body text serves as the position of the text node. The path must be
        // built before the resolvers are asked and stay alive while the check uses them, so
        // neither resolver may be kept beyond the check.
        const NodePath path(handler,
                            *root->GetChildNode(static_cast<int>(place), qro_text::NODE_TEXT));
        check(handler.GetRunResolver(), handler.GetParagraphResolver());
    }

    // Goes through three steps: the run gives an index into the table of run fonts, that entry
    // gives a font for the slot, and the font manager gives its name. A font without a name yields
    // an empty string, which then shows up as a plain mismatch.
    std::string GetFont(const Runs& run, RunFonts::SLOT slot) const {
        auto& fonts = GetFormats().GetRunFonts();
        const std::string* name = qro_common::FontManager::instance->GetFontName(
            fonts.Get(run.GetFontIndex(fonts))->GetFont(slot));
        return name ? *name : "";
    }

    // Declared before session_, so that it is destroyed after it and the file's folder outlasts
    // the session.
    TemporaryFolder folder_;
    std::unique_ptr<TestFilterSession> session_;
};

TEST_F(RTFFormats, givesTextWhatItsWordsSay) {
    struct Case {
        std::string_view words;
        // A plain function pointer, so the lambdas in the table can't capture anything. Returning
        // int lets flags, sizes and colours share one column of expected values.
        int (*get)(const Runs&);
        int value;
    };
    // Cuts off fractions. The \fs21 case has a getter of its own for that reason: 21 half points
    // are 10.5, which it multiplies by 10 to compare 105.
    constexpr auto GET_SIZE = [](const Runs& run) { return int(run.GetSize()); };
    // Adds the two flags, so 2 means both and 0 neither; a case where just one arrives would give
    // 1.
    constexpr auto COUNT_LOOKS = [](const Runs& run) { return run.IsBold() + run.IsItalic(); };
    const Case CASES[] = {
        {"", [](const Runs& run) { return run.IsBold() + run.IsItalic() + run.IsVanish(); }, 0},
        {"", [](const Runs& run) { return int(run.GetSize() + run.GetSizeCs()); }, 24},
        {"\\b", [](const Runs& run) { return int(run.IsBold()); }, 1},
        {"\\b\\b0", [](const Runs& run) { return int(run.IsBold()); }, 0},
        {"\\b\\plain", [](const Runs& run) { return int(run.IsBold()); }, 0},
        {"\\b\\pard", [](const Runs& run) { return int(run.IsBold()); }, 1},
        {"{\\i}\\caps", [](const Runs& run) { return int(run.IsItalic()); }, 0},
        {"\\fs21", [](const Runs& run) { return int(run.GetSize() * 10); }, 105},
        // These are about complex scripts, and about East Asian text where that is named.
        {"\\afs72", GET_SIZE, 12},
        {"\\dbch\\afs72", GET_SIZE, 36},
        {"\\dbch\\rtlch\\afs72", GET_SIZE, 12},
        {"\\ab\\ai", COUNT_LOOKS, 0},
        {"\\dbch\\ab\\ai", COUNT_LOOKS, 2},
        {"\\dbch\\fcs1\\ab\\ai", COUNT_LOOKS, 0},
        {"\\fs-3", [](const Runs& run) { return int(run.GetSize()); }, 12},
        {"\\dn4", [](const Runs& run) { return run.GetPosition(); }, -40},
        {"\\dn-4", [](const Runs& run) { return run.GetPosition(); }, -40},
        {"\\up2000000000", [](const Runs& run) { return run.GetPosition(); }, INT16_MAX},
        {"\\expnd4", [](const Runs& run) { return run.GetSpacing(); }, 20},
        {"\\kerning28", [](const Runs& run) { return run.GetKern(); }, 56},
        {"\\highlight1", [](const Runs& run) { return run.GetHightlightColor(); }, 6},
        {"\\highlight2", [](const Runs& run) { return run.GetHightlightColor(); }, 2},
        {"\\highlight1\\highlight0", [](const Runs& run) { return run.GetHightlightColor(); }, 0},
        {"\\highlight1\\highlight9", [](const Runs& run) { return run.GetHightlightColor(); }, 6},
        {"\\cf1", [](const Runs& run) { return int(run.GetColor().GetRgbValue()->red); }, 255},
        {"\\cf1\\cf0", [](const Runs& run) { return int(run.GetColor().IsAutomatic()); }, 1},
        {"\\cf1\\cf5", [](const Runs& run) { return int(run.GetColor().IsAutomatic()); }, 0},
    };
    for (const Case& c : CASES) {
        // The space ends the last control word and is swallowed with it. Where the words are empty
        // it is part of the text, which does no harm since Look searches for the word alone.
        Open(std::string(c.words) + " text\\par");
        Look(u"text", [&](const Runs& run, const Paragraphs&) {
            EXPECT_EQ(c.get(run), c.value) << c.words;
        });
    }
}

// Bold in one group doesn't reach another, wherever in the group it was set.
TEST_F(RTFFormats, bringsOldFormatsBackBehindBraces) {
    // The second group closes before \par, so its tab and its centring are gone when the paragraph
    // ends. That is what the checks at "three" rely on, although "four" stands in the same
    // paragraph.
    Open("{\\i one \\b two} three{\\tqr\\tx500\\qc\\f1 four}\\par");
    Look(u"two", [](const Runs& run, const Paragraphs&) { EXPECT_TRUE(run.IsBold()); });
    Look(u"three", [&](const Runs& run, const Paragraphs& paragraph) {
        EXPECT_FALSE(run.IsBold() || run.IsItalic());
        EXPECT_EQ(GetFont(run, RunFonts::ASCII), "First");
        EXPECT_EQ(paragraph.GetAlign(false), qro_common::JCValue::LEFT);
        EXPECT_EQ(paragraph.GetTabsIndex(), -1);
    });
    // A font belongs to the run and not to the paragraph, so it holds for the text inside the
    // group even though the alignment set beside it is lost.
    Look(u"four", [&](const Runs& run, const Paragraphs&) {
        EXPECT_EQ(GetFont(run, RunFonts::ASCII), "Second");
    });
}

TEST_F(RTFFormats, choosesTheFontSlots) {
    struct Case {
        std::string_view words;
        std::array<std::string_view, 4> fonts;  // by RunFonts::SLOT
    };
    // A plain \f1 reaches three slots and leaves the one for complex scripts at the default. An
    // unknown number such as \f77 changes nothing. After \loch, \hich or \dbch a font word sets a
    // single slot: \hich\af1 accounts for the lone "Second" in the fourth case. In the last one,
    // \af2 after \fcs1 goes to complex scripts, and \f1 after \fcs0 to the other three.
    constexpr Case CASES[] = {
        {"", {"First", "First", "First", "First"}},
        {"\\f1", {"Second", "Second", "Second", "First"}},
        {"\\f77", {"First", "First", "First", "First"}},
        {"\\loch\\af2\\hich\\af1\\dbch\\f2", {"Third", "Third", "Second", "First"}},
        {"\\rtlch\\fcs1 \\af2\\ltrch\\fcs0 \\f1", {"Second", "Second", "Second", "Third"}},
    };
    for (const Case& c : CASES) {
        Open(std::string(c.words) + " text\\par");
        Look(u"text", [&](const Runs& run, const Paragraphs&) {
            // The slot is also the index into the expected names, so their order in the table has
            // to follow the enum.
            for (const auto slot :
                 {RunFonts::ASCII, RunFonts::EAST_ASIA, RunFonts::H_ANSI, RunFonts::CS})
                EXPECT_EQ(GetFont(run, slot), c.fonts[slot]) << c.words << ", slot " << slot;
        });
    }
}

TEST_F(RTFFormats, keepsUnderlinesShadesLanguagesAndBordersOfRuns) {
    Open(
        "\\uldb\\ulc1\\chshdng2500\\chcbpat2\\lang1031\\lang1025\\langfe1042"
        "\\chbrdr\\brdrs\\brdrw10 text{\\ulnone\\ul0 bare}\\par");
    Look(u"text", [&](const Runs& run, const Paragraphs&) {
        const Underline& underline = *GetFormats().GetUnderlines().Get(run.GetUnderlineIndex());
        EXPECT_EQ(underline, Underline(Underline::DOUBLE, false, ColorValue::Rgb(255, 0, 0)));
        const Shade& shade = *GetFormats().GetShades().Get(run.GetShadeIndex());
        EXPECT_EQ(shade.GetPattern(), 25);
        EXPECT_EQ(shade.GetFill(), ColorValue::Rgb(0, 0, 200));
        auto& languages = GetFormats().GetRunLanguages();
        // The second \lang doesn't replace the first: 1025 is Arabic and goes to the place for
        // complex scripts, while 1031 stays as the main language and 1042 comes from \langfe.
        EXPECT_EQ(*languages.Get(run.GetRunLanguageIndex(languages)),
                  qro_common::RunLanguage(1031, 1025, 1042));
        const auto& border = *GetFormats().GetBorders().Get(run.GetBorderIndex());
        // An index below 0 means that there is no line. \chbrdr names no side, so left and top
        // must share the same stored line.
        EXPECT_GE(border.GetBorderIndex(BORDER_TYPE::LEFT), 0);
        EXPECT_EQ(border.GetBorderIndex(BORDER_TYPE::LEFT),
                  border.GetBorderIndex(BORDER_TYPE::TOP));
    });
    Look(u"bare",
         [&](const Runs& run, const Paragraphs&) { EXPECT_EQ(run.GetUnderlineIndex(), -1); });
}

TEST_F(RTFFormats, givesParagraphsWhatTheirWordsSay) {
    struct Case {
        std::string_view words;
        int (*get)(const Paragraphs&);
        int value;
    };
    // Packs height and rule into one number, which works as long as the rule is a single digit.
    // For example, \sl300 gives 300 * 10 plus RULE_AT_LEAST.
    constexpr auto GET_LINE = [](const Paragraphs& p) {
        return p.GetSpacingLine() * 10 + p.GetSpacingRule();
    };
    // The alignment relative to the reading direction, not to the page.
    constexpr auto GET_ALIGN = [](const Paragraphs& p) { return int(p.GetLogicalAlign()); };
    // The sign of \sl chooses between exact and least height, \slmult1 makes the height a
    // multiple, and a later \sl undoes that. \sl0 stands for single spacing, 240. For
    // right-to-left paragraphs \qr and \ql swap in the model whatever the order of the words, also
    // when a style has already swapped its own. Without either word the logical side stays the
    // left one. Indents stop at 31680, and negative spacing becomes 0.
    const Case CASES[] = {
        {"\\sl0", GET_LINE, 2400 + ParagraphFormat::RULE_AUTO},
        {"\\sl0\\slmult0", GET_LINE, 2400 + ParagraphFormat::RULE_AUTO},
        {"\\sl-240", GET_LINE, 2400 + ParagraphFormat::RULE_EXACT},
        {"\\sl-240\\slmult0", GET_LINE, 2400 + ParagraphFormat::RULE_EXACT},
        {"\\sl300", GET_LINE, 3000 + ParagraphFormat::RULE_AT_LEAST},
        {"\\sl360\\slmult1", GET_LINE, 3600 + ParagraphFormat::RULE_AUTO},
        {"\\sl360\\slmult1\\sl300", GET_LINE, 3000 + ParagraphFormat::RULE_AT_LEAST},
        {"\\qr", GET_ALIGN, qro_common::JCValue::RIGHT},
        // The model names the side on which lines begin the left one.
        {"\\rtlpar\\qr", GET_ALIGN, qro_common::JCValue::LEFT},
        {"\\qr\\rtlpar", GET_ALIGN, qro_common::JCValue::LEFT},
        {"\\ql\\rtlpar", GET_ALIGN, qro_common::JCValue::RIGHT},
        {"\\rtlpar", GET_ALIGN, qro_common::JCValue::LEFT},
        {"\\qj\\rtlpar", GET_ALIGN, qro_common::JCValue::BOTH},
        {"{\\stylesheet{\\s1\\ql\\rtlpar A;}}\\pard\\s1\\qr\\rtlpar", GET_ALIGN,
         qro_common::JCValue::LEFT},
        {"\\qc\\plain", GET_ALIGN, qro_common::JCValue::CENTER},
        {"\\qc\\pard", GET_ALIGN, qro_common::JCValue::LEFT},
        {"\\li720\\fi-360", [](const Paragraphs& p) { return p.GetLeftIndent(false); }, 720},
        {"\\li720\\fi-360", [](const Paragraphs& p) { return p.GetFirstLineIndent(); }, -360},
        {"\\li2147483647", [](const Paragraphs& p) { return p.GetLeftIndent(false); }, 31680},
        {"\\sb120\\sa-5", [](const Paragraphs& p) { return p.GetSpacingBeforeValue(); }, 120},
        {"\\sb120\\sa-5", [](const Paragraphs& p) { return p.GetSpacingAfterValue(); }, 0},
        {"\\hyphpar0", [](const Paragraphs& p) { return int(p.IsSupressAutoHypens()); }, 1},
        {"\\hyphpar", [](const Paragraphs& p) { return int(p.IsSupressAutoHypens()); }, 0},
        {"\\nowidctlpar", [](const Paragraphs& p) { return int(p.IsWidowControl()); }, 0},
    };
    for (const Case& c : CASES) {
        Open(std::string(c.words) + " text\\par");
        Look(u"text", [&](const Runs&, const Paragraphs& paragraph) {
            EXPECT_EQ(c.get(paragraph), c.value) << c.words;
        });
    }
}

TEST_F(RTFFormats, readsTabsBordersAndFramesOfParagraphs) {
    // \tqr and \tldot hold just for the next \tx, so the stop at 300 is a plain left one. Words
    // after \brdrb describe the bottom line until \brdrt turns to the top one.
    Open(
        "\\tqr\\tldot\\tx900\\tx300\\brdrb\\brdrdb\\brdrw20\\brsp40\\brdrcf2\\brdrt\\brdrart18"
        "\\phpg\\posx0\\posyc\\absw2000\\absh-500 text\\par\\pard plain\\par");
    Look(u"text", [&](const Runs&, const Paragraphs& paragraph) {
        using qro_write::TabValue;
        // Built in ascending order although the file names 900 first, since the order of the words
        // must not matter.
        qro_write::Tabs tabs;
        tabs.AddTab({TabValue::LEFT, 300, TabValue::NONE});
        tabs.AddTab({TabValue::RIGHT, 900, TabValue::DOT});
        EXPECT_EQ(*GetFormats().GetTabs().Get(paragraph.GetTabsIndex()), tabs);

        const auto& border =
            *GetFormats().GetBorders().Get(paragraph.ResolveBorder(GetFormats().GetBorders()));
        const auto& lines = GetFormats().GetBorderLines();
        EXPECT_EQ(*lines.Get(border.GetBorderIndex(BORDER_TYPE::BOTTOM)),
                  qro_text::BorderLine(BORDER_STYLE::DOUBLE, 20, 40, false,
                                       ColorValue::Rgb(0, 0, 200), false, false, false));
        // Art borders are numbered differently in the model: 18 in the file is style 42 here.
        EXPECT_EQ(lines.Get(border.GetBorderIndex(BORDER_TYPE::TOP))->GetStyle(), 42);
        EXPECT_EQ(border.GetBorderIndex(BORDER_TYPE::LEFT), -1);

        const Frame& frame =
            *GetFormats().GetFrames().Get(paragraph.ResolveFrameIndex(GetFormats().GetFrames()));
        EXPECT_EQ(frame.GetHorizontalAnchor(), qro_write::AnchorValue::PAGE);
        // A position of 0 is stored as 1.
        EXPECT_EQ(frame.GetX(), 1);
        EXPECT_EQ(frame.GetYAlignment(), qro_write::AnchorValue::Y_CENTER);
        EXPECT_EQ(frame.GetWidth(), 2000);
        // A negative height in the file means an exact one, which is rule 2.
        EXPECT_EQ(frame.GetHeightRule(), 2);
    });
    // \pard has to clear tabs, borders and frame together, or they would leak into this paragraph.
    Look(u"plain", [&](const Runs&, const Paragraphs& paragraph) {
        EXPECT_EQ(paragraph.GetTabsIndex(), -1);
        EXPECT_EQ(paragraph.GetBorderIndex(), -1);
        EXPECT_EQ(paragraph.ResolveFrameIndex(GetFormats().GetFrames()), -1);
    });
}

TEST_F(RTFFormats, readsFontAndColourTablesOfAllPrograms) {
    // The first three fonts stand without groups and are parted by semicolons alone. "Arial CE"
    // loses its suffix, but "CENTURY" must not lose the letters it begins with. Font 5 has a
    // nested group inside its name, which is skipped, and font 6 is ended by its brace. In font 7
    // the letters l and r are second bytes of two-byte characters, so they must be decoded
    // together with the escaped bytes before them. Font 8 loses its @ and the stray \par.
    Open(
        "{\\fonttbl\\f0\\fswiss Helvetica;\\f3\\fcharset238 Arial CE;\\f4\\fcharset238 CENTURY;"
        "{\\f5 Two{\\*\\falt Other} Parts;}{\\f6 No Semicolon}{\\f7\\fcharset128 \\'82l\\'82r;}"
        "{\\f8 @Turned\\par;}}"
        "\\f0 a\\f3 b\\f4 c\\f5 d\\f6 e\\f7 f\\f8 g\\par");
    constexpr std::pair<std::u16string_view, std::string_view> FONTS[] = {
        {u"a", "Helvetica"}, {u"b", "Arial"},        {u"c", "CENTURY"},
        {u"d", "Two Parts"}, {u"e", "No Semicolon"}, {u"f", "\xEF\xBC\xAD\xEF\xBC\xB3"},
        {u"g", "Turned"},
    };
    for (const auto& entry : FONTS) {
        Look(entry.first, [&](const Runs& run, const Paragraphs&) {
            EXPECT_EQ(GetFont(run, RunFonts::ASCII), entry.second);
        });
    }

    // Without an automatic colour, the first one has the number 0.
    qro_write_filter::ColorTable colors;
    // An empty table still answers for number 0, so \cf0 works in files without a colour table.
    EXPECT_TRUE(colors.Find(0)->IsAutomatic());
    colors.Add(ColorValue::Rgb(1, 2, 3));
    EXPECT_EQ(colors.Find(0), ColorValue::Rgb(1, 2, 3));
    // Numbers past the end or below 0 give no colour rather than a default, which lets the caller
    // keep the earlier one.
    EXPECT_FALSE(colors.Find(1) || colors.Find(-1));
}

}  // namespace
