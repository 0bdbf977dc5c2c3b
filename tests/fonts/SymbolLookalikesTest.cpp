/*
 * Checks which Unicode characters stand in for the codes of symbol fonts, first in the plain
 * lookup and then through FontManager. GetSymbolLookalike maps a font name and code to a
 * character, and ConfirmVisibleChar replaces the font and character with what can be shown. The
 * widths of the asked and the shown pair must agree, or text would be laid out differently from
 * how it is drawn.
 */
#include "fonts/SymbolLookalikes.h"

#include <gtest/gtest.h>

#include "fonts/FontManager.h"
#include "support/TestFonts.h"

namespace {

TEST(SymbolLookalikes, FollowTheEncodingsOfTheFonts) {
    // A code may come with or without the 0xF000 offset: in Symbol both 0xF061 and 'a' give α. A
    // code without a counterpart comes back unchanged, as 0xF0FF does.
    const struct {
        const char* font;
        unsigned int code;
        char32_t character;
    } cases[] = {{"Symbol", 0xF020, u' '},      {"Symbol", 0xF061, u'α'},
                 {"Symbol", 0xF07E, u'∼'},      {"Symbol", 0xF0A0, u'€'},
                 {"Symbol", 0xF0AE, u'→'},      {"Symbol", 0xF0B7, u'•'},
                 {"Symbol", 0xF0D2, u'®'},      {"Symbol", 0xF0E5, u'∑'},
                 {"Symbol", 0xF0FE, u'⎭'},      {"Symbol", 0xF07F, 0xF07F},
                 {"Symbol", 0xF0FF, 0xF0FF},    {"Symbol", u'a', u'α'},
                 {"Wingdings", 0xF0A7, u'▪'},   {"Wingdings", 0xF0FC, u'✓'},
                 {"Wingdings", 0xF0FF, 0xF0FF}, {"Wingdings 2", 0xF050, u'✓'},
                 {"Wingdings 3", 0xF070, u'▲'}, {"Webdings", 0xF061, u'✔'},
                 {"Webdings", 0xF0FF, U'🕊'}, {"Monotype Sorts", 0xF033, u'✓'},
                 {"ZapfDingbats", u'l', u'●'},  {"ITC Zapf Dingbats", 0xF0E4, u'➤'},
                 {"Marlett", 0xF020, u' '},     {"Marlett", 0xF061, 0xF061}};
    for (const auto& [font, code, character] : cases)
        EXPECT_EQ(qro_common::GetSymbolLookalike(font, code), character) << font << ' ' << code;
}

// The bullets of most lists come from a font that few systems have.
TEST(SymbolLookalikes, StandInForAMissingFont) {
    test_support::StartTestFonts();
    qro_common::FontManager& fonts = *qro_common::FontManager::instance;
    const int symbol = fonts.Register("Symbol");
    // The second pass asks the same again, so an answer remembered from the first must not differ.
    // Font and character are set anew because the call overwrites both.
    for (int pass = 0; pass < 2; ++pass) {
        int font = symbol;
        unsigned int character = 0xF0B7;
        EXPECT_TRUE(fonts.ConfirmVisibleChar(font, character, false, false));
        EXPECT_NE(font, symbol);
        EXPECT_EQ(character, u'•');
        EXPECT_EQ(fonts.GetCharAdvanceRatio(symbol, 0xF0B7, false, false),
                  fonts.GetCharAdvanceRatio(font, u'•', false, false));
    }
}

TEST(SymbolLookalikes, ABoxStandsForWhatNoFontHas) {
    test_support::StartTestFonts();
    qro_common::FontManager& fonts = *qro_common::FontManager::instance;
    // A box alone doesn't mean that a symbol is unknown. For 0xF06F in Wingdings the box is the
    // lookalike itself, while 0xF0EB in Marlett has none and the box merely fills its place.
    const struct {
        const char* font;
        unsigned int code;
        char32_t shown;
        bool isUnknown;
    } cases[] = {{"Marlett", 0xF0EB, U'□', true},
                 {"Marlett", 0xF020, U' ', false},
                 {"Wingdings", 0xF06F, U'□', false},
                 {"Wingdings 2", 0xF050, U'✓', false},
                 {"Monotype Sorts", 0xF033, U'✓', false}};
    for (const auto& [name, code, shown, isUnknown] : cases) {
        SCOPED_TRACE(name);
        // Kept apart from font, which ConfirmVisibleChar may change, since the width and
        // IsUnknownSymbol are asked for the original pair.
        const int named = fonts.Register(name);
        int font = named;
        unsigned int character = code;
        fonts.ConfirmVisibleChar(font, character, false, false);
        EXPECT_EQ(character, shown);
        EXPECT_EQ(fonts.GetCharAdvanceRatio(named, code, false, false),
                  fonts.GetCharAdvanceRatio(font, character, false, false));
        EXPECT_EQ(fonts.IsUnknownSymbol(named, code), isUnknown);
    }
}

}  // namespace
