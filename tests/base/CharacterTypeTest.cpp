/*
 * Checks a table that gives each UTF-16 unit one byte, made of flags and a type in the bits of
 * TYPE_MASK, and the case mapping of units and strings. Samples pin down single entries, while the
 * counts over the whole table reveal changes that no sample touches.
 */
#include "base/characters/CharacterType.h"

#include <gtest/gtest.h>

namespace {

using qro_base::CharacterType;

TEST(CharacterTypeTest, classifiesUnits) {
    // Each pair is a unit and its complete byte. U+0041 has 0x60 and U+00C0 has 0x64: the same
    // upper bits, but another type in the low ones.
    const std::pair<int, int> cases[] = {
        {0x0041, 0x60}, {0x0061, 0xA0}, {0x00C0, 0x64}, {0x00DF, 0xA4}, {0x0030, 0x10},
        {0x0660, 0x15}, {0x0020, 0x08}, {0x3000, 0x09}, {0x200B, 0x0E}, {0x4E00, 0x21},
        {0xFF21, 0x61}, {0x05D0, 0x25}, {0x01C5, 0x24}, {0x0300, 0x06}, {0xE000, 0x06},
        {0xD800, 0x00}, {0x0750, 0x07}, {0x00A0, 0x04}, {0x2007, 0x06}, {0x1369, 0x10},
        {0x02EC, 0x06}, {0x1885, 0x20},
    };
    for (const auto& [unit, type] : cases)
        EXPECT_EQ(CharacterType::charTypes[unit], type) << std::hex << unit;
}

TEST(CharacterTypeTest, countsOfEveryClass) {
    int lower = 0, upper = 0, letters = 0, digits = 0, blanks = 0;
    int types[8] = {};
    for (const uint8_t type : CharacterType::charTypes) {
        // The comparison makes 0 or 1 of a flag, whatever its bit is, so that the sums count
        // units.
        lower += (type & CharacterType::LOWER_CASE) != 0;
        upper += (type & CharacterType::UPPER_CASE) != 0;
        letters += (type & CharacterType::LETTER) != 0;
        digits += (type & CharacterType::DIGIT) != 0;
        blanks += (type & CharacterType::WHITE_SPACE) != 0;
        ++types[type & CharacterType::TYPE_MASK];
    }
    EXPECT_EQ(lower, 886);
    EXPECT_EQ(upper, 707);
    EXPECT_EQ(letters, 45851);
    EXPECT_EQ(digits, 208);
    EXPECT_EQ(blanks, 27);
    // The eight counts add up to 65536, one for each possible unit, so a unit that changes its
    // type alters two of them.
    const int expected[8] = {6496, 41820, 0, 0, 720, 3200, 9188, 4112};
    for (int type = 0; type < 8; ++type)
        EXPECT_EQ(types[type], expected[type]) << type;
}

TEST(CharacterTypeTest, mapsCase) {
    // Units without a simple partner map to themselves. So do some that Unicode gives one, such as
    // the Roman numeral U+2160 and the circled letter U+24B6, and half of a surrogate pair like
    // U+D801.
    const std::pair<char16_t, char16_t> lowerCases[] = {
        {0x0041, 0x0061}, {0x0061, 0x0061}, {0x0130, 0x0069}, {0x0178, 0x00FF}, {0x01C4, 0x01C6},
        {0x01C5, 0x01C5}, {0x03F4, 0x03B8}, {0x03F9, 0x03F2}, {0x2126, 0x03C9}, {0x212A, 0x006B},
        {0x04C0, 0x04C0}, {0x10A0, 0x10A0}, {0x2160, 0x2160}, {0x24B6, 0x24B6}, {0x13A0, 0x13A0},
        {0xFF21, 0xFF41}, {0x0000, 0x0000}, {0xFFFF, 0xFFFF}, {0xD801, 0xD801},
    };
    for (const auto& [from, to] : lowerCases)
        EXPECT_EQ(CharacterType::ToLowerCase(from), to) << std::hex << int{from};
    // The mappings don't undo each other: U+0131 becomes I, whose small letter is the ordinary i.
    // U+00DF stays because its usual capital form is two letters, which one unit can't hold.
    const std::pair<char16_t, char16_t> upperCases[] = {
        {0x0069, 0x0049}, {0x00DF, 0x00DF}, {0x00B5, 0x039C}, {0x00FF, 0x0178}, {0x0131, 0x0049},
        {0x017F, 0x0053}, {0x03C2, 0x03A3}, {0x03F2, 0x03F9}, {0x1E9B, 0x1E60}, {0x1F80, 0x1F88},
        {0x1FBE, 0x0399}, {0x01C5, 0x01C5}, {0x0250, 0x0250}, {0x10D0, 0x10D0}, {0x2170, 0x2170},
        {0x24D0, 0x24D0},
    };
    for (const auto& [from, to] : upperCases)
        EXPECT_EQ(CharacterType::ToUpperCase(from), to) << std::hex << int{from};

    // The old text shows that the result replaces what the string held; an empty input must empty
    // it too.
    std::u16string out = u"old";
    qro_base::toLowerCase(u"\u00C0B1\u00DF", out);
    EXPECT_EQ(out, u"\u00E0b1\u00DF");
    qro_base::toUpperCase(u"\u00E0b1\u00DF", out);
    EXPECT_EQ(out, u"\u00C0B1\u00DF");
    qro_base::toUpperCase(u"", out);
    EXPECT_EQ(out, u"");
}

}  // namespace
