/*
 * Checks the text that numbers get in various formats, from digits and Roman numerals to words,
 * ordinals and Korean letters, and what becomes of values that a format cannot write: they come
 * out as digits or as nothing.
 */
#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"

namespace {

using qro_write_ctrl::NumberingFormatUtils;

// Starts with an empty string, because MakeNumberFormatString appends to what is there.
std::string GetText(int format, int value) {
    std::u16string text;
    NumberingFormatUtils::MakeNumberFormatString(text, format, value);
    return qro_base::ToUtf8(text);
}

// Latin letters are repeated beyond Z: 53 has two full rounds of 26 behind it and gives AAA.
// Format 24 begins again instead, so 15 gives the same as 1.
TEST(NumberText, WritesValuesInEveryFormat) {
    // clang-format off
    const struct {
        int format;
        int value;
        const char* text;
    } cases[] = {
        {0, -3, "-3"}, {0, 0, "0"}, {8, 12, "12"}, {60, 4, "4"}, {-1, 4, "4"},
        {1, 1994, "MCMXCIV"}, {2, 4, "iv"}, {1, 0, ""}, {1, 5008, "MMMMMVIII"}, {1, -2, "-2"},
        {3, 1, "A"}, {4, 26, "z"}, {4, 27, "aa"}, {3, 53, "AAA"}, {3, 0, ""}, {4, -30, ""},
        {5, 1, "1st"}, {5, 2, "2nd"}, {5, 3, "3rd"}, {5, 4, "4th"}, {5, 11, "11th"},
        {5, 12, "12th"}, {5, 13, "13th"}, {5, 21, "21st"}, {5, 111, "111th"}, {5, 122, "122nd"},
        {6, 0, "zero"}, {6, 15, "fifteen"}, {6, 100, "one hundred"}, {6, 2000, "two thousand"},
        {6, 1234, "one thousand two hundred thirty-four"}, {6, 10000, "10000"}, {6, -1, "-1"},
        {7, 9, "ninth"}, {7, 20, "twentieth"}, {7, 21, "twenty-first"}, {7, 100, "one hundredth"},
        {7, 2012, "two thousand twelfth"},
        {18, 1, "①"}, {18, 15, "⑮"}, {18, 16, "16"}, {18, 0, "0"},
        {22, 7, "07"}, {22, 10, "10"}, {22, -4, "-4"},
        {24, 1, "가"}, {24, 14, "하"}, {24, 15, "가"}, {25, 1, "ㄱ"}, {25, -20, ""},
        {57, 3, "- 3 -"},
    };
    // clang-format on
    for (const auto& [format, value, text] : cases)
        EXPECT_EQ(GetText(format, value), text) << "format " << format << ", value " << value;
}

// The limit counts UTF-8 bytes. Repeating letters without end would give 32768 a text of 1261
// letters, while INT32_MIN in digits takes 11.
TEST(NumberText, StaysShortForHugeValues) {
    for (int format = -1; format <= 61; ++format) {
        for (const int value : {2'000'000'000, INT32_MAX, INT32_MIN, 32768})
            EXPECT_LE(GetText(format, value).size(), 16u) << format << " " << value;
    }
}

TEST(NumberText, IsAppended) {
    std::u16string text = u"Page ";
    NumberingFormatUtils::MakeNumberFormatString(text, 0, 7);
    NumberingFormatUtils::GetRomanString(text, 7, 1);
    EXPECT_EQ(text, u"Page 7VII");
}

}  // namespace
