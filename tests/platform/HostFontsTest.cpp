/*
 * Checks which font steps in when Calibri or Times New Roman can't show a character. Each test
 * starts the test fonts before it touches FontManager::instance, which it dereferences unchecked.
 * GetFontIndex or Register gives the index to start from; ConfirmVisibleChar and FindAccentingFont
 * then look for a font that has the character, and GetFontName tells which one it was.
 */
#include <gtest/gtest.h>

#include "fonts/FontManager.h"
#include "support/TestFonts.h"

namespace {

// East Asian fonts have these signs too, but as large as an ideograph.
TEST(HostFontsTest, MathematicalSignsFitLatinText) {
    test_support::StartTestFonts();
    qro_common::FontManager& fonts = *qro_common::FontManager::instance;
    for (const unsigned int sign : {0x226Au, 0x2208u, 0x21D4u, 0x1D465u}) {
        SCOPED_TRACE(sign);
        // ConfirmVisibleChar writes the font it settles on back into this variable, so each sign
        // has to start from Calibri again.
        int font = fonts.GetFontIndex("Calibri");
        unsigned int shown = sign;
        EXPECT_TRUE(fonts.ConfirmVisibleChar(font, shown, false, false));
        EXPECT_EQ(shown, sign);
        ASSERT_NE(fonts.GetFontName(font), nullptr);
        EXPECT_EQ(*fonts.GetFontName(font), "Noto Sans Math");
    }
}

TEST(HostFontsTest, FindAFontOfTheSameKindForAccents) {
    constexpr unsigned int O_WITH_DOT = 0x1ECD;
    constexpr unsigned int GRAVE = 0x300;
    constexpr unsigned int UNASSIGNED = 0x378;
    test_support::StartTestFonts();
    qro_common::FontManager& fonts = *qro_common::FontManager::instance;
    for (const auto& [font, accenting] :
         {std::pair("Calibri", "Noto Sans"), {"Times New Roman", "Noto Serif"}}) {
        const int index = fonts.Register(font);
        // The second pass repeats the question, so an answer kept from the first must be the same.
        for (int pass = 0; pass < 2; ++pass) {
            const std::string* found =
                fonts.GetFontName(fonts.FindAccentingFont(index, O_WITH_DOT, GRAVE));
            ASSERT_NE(found, nullptr);
            EXPECT_EQ(*found, accenting) << font;
        }
        // Unicode has no character 0x378, so the result must be -1 and not some substitute font.
        EXPECT_EQ(fonts.FindAccentingFont(index, UNASSIGNED, GRAVE), -1);
    }
}

TEST(HostFontsTest, ShowYoungLettersAndEmoji) {
    test_support::StartTestFonts();
    qro_common::FontManager& fonts = *qro_common::FontManager::instance;
    const struct {
        const char* subject;
        unsigned int character;
    } cases[] = {{"green circle", 0x1F7E2}, {"Fulani", 0x1E900}, {"Shan", 0xAA61},
                 {"Lisu", 0xA4D0},          {"Chakma", 0x11103}, {"Arabic", 0x8A0},
                 {"Cherokee", 0xAB70},      {"Latin", 0xAB53}};
    for (const auto& [subject, character] : cases) {
        SCOPED_TRACE(subject);
        int font = fonts.GetFontIndex("Calibri");
        unsigned int shown = character;
        EXPECT_TRUE(fonts.ConfirmVisibleChar(font, shown, false, false));
        EXPECT_EQ(shown, character);
        EXPECT_TRUE(fonts.GetCharMetrics(font, character, false, false));
    }
}

}  // namespace
