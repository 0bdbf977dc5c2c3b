/*
 * Feeds bytes, UTF-16 units and symbols to a TextDecoder and compares the text that Take()
 * returns, which also empties the decoder for the next round. The tests check whether the
 * document's code page or the font's charset decides, that mixed input keeps its order, and that
 * the fallback text behind a Unicode character is dropped.
 */
#include "write/filter/rtf/tokens/TextDecoder.h"

#include <gtest/gtest.h>

#include "platform/StartUp.h"

namespace {

using qro_write_filter::TextDecoder;

class RTFTextDecoder : public testing::Test {
protected:
    static void SetUpTestSuite() { qro_ni::StartUp(); }

    TextDecoder decoder_;
};

TEST_F(RTFTextDecoder, decodesWithTheCodePageOfFontOrDocument) {
    struct Case {
        int codePage;
        int charset;
        std::string_view bytes;
        std::u16string_view text;
    };
    // Without a charset the document's code page decides: CF F0 E8 under 1251 gives the same text
    // as under 1252 with charset 204.
    constexpr int NONE = TextDecoder::DEFAULT_CHARSET;
    constexpr Case CASES[] = {
        {1252, NONE, "\x80 caf\xE9", u"\u20AC café"},
        {1251, NONE, "\xCF\xF0\xE8", u"При"},
        {1251, 0, "\xE9", u"é"},
        {1252, 204, "\xCF\xF0\xE8", u"При"},
        {1252, 238, "\xB3\xF3\x64\x9F", u"łódź"},
        {1252, 161, "\xE1", u"α"},
        {1252, 177, "\xF9", u"ש"},
        {1252, 178, "\xC8", u"ب"},
        {1252, 222, "\x93\xA1\x94\x85", u"\u201Cก\u201D\u2026"},
        {1252, 163, "\xD0", u"Đ"},
        // The second byte of a character may look like a letter or a backslash.
        {1252, 128, "\x82l\x82r \x83\\\\", u"ＭＳ ソ\\"},
        {1252, 134, "\xCB\xCE\xCC\xE5", u"宋体"},
        {1252, 136, "\xB7s\xB2\xD3", u"新細"},
        {1252, 129, "\x8C\x63\xB0\xA1", u"똠가"},
        {10000, NONE, "\x8E", u"é"},
        {10001, 78, "\x82\xA8\x93\xC7", u"お読"},
        {1252, 89, "\x8F", u"П"},
        {437, NONE, "\x82\x9B", u"é¢"},
        {850, NONE, "\x9B\xD0", u"øð"},
        {65001, NONE, "\xC3\xA9", u"é"},
        {1200, NONE, "ab\xE9", u"abé"},
        {1252, 2, "\xB7", u"\u00B7"},
        // ICU has no Johab.
        {1251, 130, "\xCF", u"П"},
    };
    for (const auto& [codePage, charset, bytes, text] : CASES) {
        decoder_.SetDocumentCodePage(codePage);
        decoder_.SetFontCharset(charset);
        // Single bytes force the decoder to hold a lead byte until the next call: with charset
        // 128, 0x82 and then "l" must become one wide letter.
        for (const char& byte : bytes)
            decoder_.AddBytes({&byte, 1});
        EXPECT_EQ(decoder_.Take(), text) << "code page " << codePage << ", charset " << charset;
    }
}

TEST_F(RTFTextDecoder, keepsBytesUnitsAndSymbolsInOrder) {
    decoder_.AddBytes("a\xE9");
    decoder_.AddSymbol(u'\u2014');
    decoder_.AddBytes("b");
    decoder_.SetFontCharset(204);
    decoder_.AddBytes("\xCF");
    EXPECT_FALSE(decoder_.IsEmpty());
    EXPECT_EQ(decoder_.Take(), u"aé\u2014bП");
    EXPECT_TRUE(decoder_.IsEmpty());
    EXPECT_EQ(decoder_.Take(), u"");
}

TEST_F(RTFTextDecoder, leavesOutWhatStandsInForUnicode) {
    // -3913 is the signed 16-bit form of 0xF0B7 (65536 - 3913 = 61623), and the 1 drops the "?"
    // that follows.
    decoder_.AddUnicode(-3913, 1);
    decoder_.AddBytes("?a");
    decoder_.AddUnicode(8226, 3);
    decoder_.AddBytes("x");
    decoder_.AddSymbol(u'y');
    // Of the three fallback characters due after 8226, x and y used up two; this call takes the
    // third, so the next one returns false.
    EXPECT_TRUE(decoder_.SkipAsFallback());
    EXPECT_FALSE(decoder_.SkipAsFallback());
    decoder_.AddBytes("b");
    decoder_.AddUnicode(8226, -1);
    decoder_.AddBytes("c");
    EXPECT_EQ(decoder_.Take(), u"\uF0B7a\u2022b\u2022c");

    // A new character or the end of the text ends what an earlier one left open.
    decoder_.AddUnicode(-10179, 5);
    // The halves are D83D and DE00, which join to U+1F600; the second one also cancels the five
    // fallback characters still due from the first.
    decoder_.AddUnicode(-8704, 1);
    decoder_.AddBytes("?");
    decoder_.AddUnicode(0x1F600, 1);
    EXPECT_EQ(decoder_.Take(), u"\U0001F600\U0001F600");
    decoder_.AddBytes("First");
    EXPECT_EQ(decoder_.Take(), u"First");
}

}  // namespace
