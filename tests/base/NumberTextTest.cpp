/*
 * Checks the conversions between numbers and text, and two helpers for narrow strings. The readers
 * take the longest number at the start of a text and give 0 when there is none, so they report no
 * errors. The writers fill a buffer of the caller and return where the text begins, which isn't
 * the start of the buffer for each of them.
 */
#include "base/characters/NumberText.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace {

using namespace qro_base;

TEST(NumberTextTest, readsIntegers) {
    // Spaces and tabs may come first, but no line break, and then one sign directly before the
    // digits. The first other character ends the number, so "0x1F" is 0. Too large values wrap
    // around modulo 2^32: 4294967297 gives 1.
    const std::pair<const char16_t*, int32_t> cases[] = {
        {u" \t 42abc", 42}, {u"+7", 7},     {u"-", 0},
        {u"", 0},           {u"\n5", 0},    {u"- 5", 0},
        {u"--5", 0},        {u"-+5", 0},    {u"0x1F", 0},
        {u"00012", 12},     {u"-2147483648", std::numeric_limits<int32_t>::min()},
        {u"4294967297", 1}, {u"2147483648", std::numeric_limits<int32_t>::min()},
    };
    for (const auto& [text, value] : cases)
        EXPECT_EQ(atoi_utf16(text), value) << value;
}

TEST(NumberTextTest, countedReadersStopAtTheirCount) {
    // Not terminated: reading on is caught by the address sanitizer.
    const std::vector<char16_t> year = {u'2', u'0', u'1', u'0'};
    const std::vector<char16_t> blanks = {u' ', u' '};
    EXPECT_EQ(atoi_utf16_2(year.data(), 4), 2010);
    EXPECT_EQ(atoi_utf16_2(year.data(), 2), 20);
    EXPECT_EQ(atoi_utf16_2(blanks.data(), 2), 0);
    // The count covers only the sign, so no digit is left to read.
    EXPECT_EQ(atoi_utf16_2(u"-5", 1), 0);
    // The pointer is just behind the last element; with a count of 0 it must not be read.
    EXPECT_EQ(atoi_utf16_2(year.data() + 4, 0), 0);
    EXPECT_EQ(atof_utf16_2(year.data(), 4), 2010.0);
    EXPECT_EQ(atof_utf16_2(u"30.5", 2), 30.0);
    EXPECT_EQ(atof_utf16_2(u"100,200", 3), 100.0);
}

TEST(NumberTextTest, readsDecimals) {
    // There are no exponents, so "1e3" is 1, and a second point ends the number. Digits may be
    // missing on one side of the point.
    const std::pair<const char16_t*, double> cases[] = {
        {u"12.5pt", 12.5}, {u".25", 0.25}, {u"5.", 5},      {u".", 0},
        {u"1e3", 1},       {u"-0.5", -0.5}, {u"1.2.3", 1.2}, {u"\t+3", 3},
    };
    for (const auto& [text, value] : cases)
        EXPECT_EQ(atof_utf16(text), value) << value;
    // The sign is applied even without digits, which gives negative zero.
    EXPECT_TRUE(std::signbit(atof_utf16(u"-")));
}

TEST(NumberTextTest, writesIntegers) {
    // Room for the longest text, the 20 characters of the smallest int64_t, and the terminating
    // zero.
    char narrow[21];
    char16_t wide[21];
    EXPECT_EQ(IntegerToArray(0, narrow), narrow);
    EXPECT_STREQ(narrow, "0");
    EXPECT_STREQ(IntegerToArray(std::numeric_limits<int32_t>::min(), narrow), "-2147483648");
    EXPECT_STREQ(Int64ToArray(std::numeric_limits<int64_t>::min(), narrow),
                 "-9223372036854775808");
    EXPECT_EQ(std::u16string(IntegerToArray16(-7, wide)), u"-7");
    EXPECT_EQ(std::u16string(Int64ToArray16(9223372036854775807, wide)), u"9223372036854775807");

    char buffer[16];
    // This one fills the buffer from its end: 16 less ten digits and the terminating zero leaves
    // the text at index 5. The 11 below is the least that holds every uint32_t.
    EXPECT_EQ(uint32ToString(4294967295u, buffer, 16), buffer + 5);
    EXPECT_STREQ(buffer + 5, "4294967295");
    EXPECT_STREQ(uint32ToString(0, buffer, 11), "0");
}

TEST(NumberTextTest, writesDecimals) {
    struct Case {
        double value;
        int digits;
        const char* text;
    };
    // Halves are rounded away from zero, and a carry may add a digit: 99.96 becomes 100.0. 2.675
    // gives 2.67 because the nearest double lies slightly below it. Zeros at the end may stay, as
    // in 3.100, but a whole number keeps only one decimal, or none when no digits are asked for. A
    // negative value that rounds to zero keeps its minus, while -0.0 has none.
    const Case cases[] = {
        {3.14159, 2, "3.14"},  {2.5, 0, "3"},       {-2.5, 0, "-3"},      {3.0, 2, "3.0"},
        {3.0, 0, "3"},         {0.5, 1, "0.5"},     {1.25, 1, "1.3"},     {12.345, 2, "12.35"},
        {0.96, 1, "1.0"},      {99.96, 1, "100.0"}, {9.5, 0, "10"},       {0.0, 0, "0"},
        {0.0, 2, "0.0"},       {-0.0, 0, "0"},      {-0.3, 0, "-0"},      {-0.001, 2, "-0.00"},
        {0.1, 20, "0.1"},      {3.1, 3, "3.100"},   {3.5, 3, "3.5"},      {2.675, 2, "2.67"},
        {0.7, 0, "1"},         {3.0, -1, "3.0"},    {1.0 / 3, 20, "0.33333333333333330"},
        {123456.789, 6, "123456.789000"},           {2147483647.5, 0, "2147483648"},
    };
    for (const Case& c : cases) {
        char narrow[21];
        char16_t wide[21];
        EXPECT_STREQ(FloatToArray(c.value, c.digits, narrow, false), c.text);
        const std::string text = c.text;
        EXPECT_EQ(std::u16string(FloatToArray(c.value, c.digits, wide, false)),
                  std::u16string(text.begin(), text.end()));
    }
    char buffer[21];
    // The last argument asks for the decimal of a whole number even with 0 digits.
    EXPECT_STREQ(FloatToArray(3.0, 0, buffer, true), "3.0");
    // Values without a sensible text still stay inside the buffer.
    for (const double value : {1e300, -std::numeric_limits<double>::infinity(), std::nan("")})
        FloatToArray(value, 20, buffer, true);
}

TEST(NumberTextTest, trimsAndMeasuresUtf8) {
    // Line breaks and vertical tabs are trimmed like spaces, but a carriage return stays.
    const std::pair<std::string, std::string> cases[] = {
        {"  ab \n", "ab"}, {"\tab", "ab"}, {"ab\r", "ab\r"}, {"a b", "a b"},
        {"", ""},          {" \t\n\v", ""},
    };
    for (auto [text, trimmed] : cases)
        EXPECT_EQ(trim(text), trimmed);
    // A first byte tells the length of its character. Bytes that can't start one, such as 0x80 and
    // 0xFE, give 7; the forms of five and six bytes are still counted, though UTF-8 now ends at
    // four.
    const std::pair<int, int> leads[] = {{0x41, 1}, {0x7F, 1}, {0x80, 7}, {0xBF, 7}, {0xC3, 2},
                                         {0xE4, 3}, {0xF0, 4}, {0xF8, 5}, {0xFD, 6}, {0xFE, 7}};
    for (const auto& [lead, count] : leads)
        EXPECT_EQ(getUtf8CharByteCount(static_cast<unsigned char>(lead)), count) << lead;
}

}  // namespace
