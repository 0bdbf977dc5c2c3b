/*
 * Pins down the character classes and the UTF-16 arithmetic of TextUtils. The classes are
 * collected into strings over a range of codes, so a character too many shows as clearly as a
 * missing one.
 */
#include "text/TextUtils.h"

#include <gtest/gtest.h>

#include <string>

using qro_common::LangCode;
using qro_text_ctrl::TextUtils;

TEST(TextUtilsTest, ClassesOfCharacters) {
    std::u16string placeholders, wordbreaks, separators, hebrewSeparators;
    // Codes go upwards, so the expected strings have to be sorted by code.
    for (char16_t c = 0; c < 0x3000; ++c) {
        if (TextUtils::IsNonVisualCharacter(c))
            placeholders += c;
        if (TextUtils::IsWordbreak(c))
            wordbreaks += c;
        if (TextUtils::IsNumberSeparator(c, LangCode::LANGUAGE_CODE{0x0409}))
            separators += c;
        if (TextUtils::IsNumberSeparator(c, LangCode::LANGUAGE_CODE{0x040D}))
            hebrewSeparators += c;
    }
    EXPECT_EQ(placeholders, u"\x01\x05\x13\x14\x15");
    EXPECT_EQ(wordbreaks, u"\t!\"#$%&+,-./:;?@^_`|~");
    EXPECT_EQ(separators, u",.:");
    EXPECT_EQ(hebrewSeparators, u"+,-./:");
    // Hebrew without a region counts as Hebrew: 0x040D and 0x000D share the lower bits that name
    // the language.
    EXPECT_TRUE(TextUtils::IsNumberSeparator(u'-', LangCode::LANGUAGE_CODE{0x000D}));
}

TEST(TextUtilsTest, Surrogates) {
    // Covers both ends of the range that needs pairs. In between, 0x1F600 splits into 0xD83D and
    // 0xDE00.
    for (uint32_t codePoint : {0x10000u, 0x1F600u, 0x2A6D6u, 0x10FFFFu}) {
        const char16_t high = TextUtils::GetHighSurrogate(codePoint);
        const char16_t low = TextUtils::GetLowSurrogate(codePoint);
        EXPECT_TRUE(TextUtils::IsHighSurrogate(high) && !TextUtils::IsLowSurrogate(high));
        EXPECT_TRUE(TextUtils::IsLowSurrogate(low) && !TextUtils::IsHighSurrogate(low));
        EXPECT_EQ(TextUtils::MakeUcsChar(high, low), codePoint);
        EXPECT_EQ(TextUtils::GetCharSize(codePoint), 2);
    }
    EXPECT_EQ(TextUtils::GetCharSize(0xFFFF), 1);
    // 0xE000 directly follows the surrogates, and 0x1D800 would pass for one if cut to 16 bits.
    EXPECT_FALSE(TextUtils::IsSurrogate(0xE000) || TextUtils::IsSurrogate(0x1D800));
}
