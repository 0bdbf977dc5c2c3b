/*
 * Writes a number in one of the list formats and appends it to the caller's text, which keeps what
 * it already holds. A switch picks the format, and the formats share small helpers for digits,
 * letters, series and words. A value outside the range of a format mostly comes out as decimal
 * digits; letters and the Korean series add nothing below 1, and neither does a Roman zero.
 */
#include "write/ctrl/numbering/NumberingFormatUtils.h"

#include <string_view>

#include "base/characters/NumberText.h"

namespace qro_write_ctrl {

namespace {

// The formats with a text of their own, as level formats and fields number them. Every other one
// gives decimal digits.
enum NUMBER_FORMAT : int {
    UPPER_ROMAN = 1,
    LOWER_ROMAN = 2,
    UPPER_LETTER = 3,
    LOWER_LETTER = 4,
    ORDINAL = 5,
    CARDINAL_TEXT = 6,
    ORDINAL_TEXT = 7,
    DECIMAL_ENCLOSED_CIRCLE = 18,
    DECIMAL_ZERO = 22,
    GANADA = 24,
    CHOSUNG = 25,
    NUMBER_IN_DASH = 57,
};

// Letters and Roman numerals grow with their value, so what a hostile file asks for is cut off
// here.
constexpr int LARGEST_LONG_TEXT = 32767;
constexpr int LARGEST_IN_WORDS = 9999;

constexpr std::u16string_view GANADA_SERIES = u"가나다라마바사아자차카타파하";
constexpr std::u16string_view CHOSUNG_SERIES = u"ㄱㄴㄷㄹㅁㅂㅅㅇㅈㅊㅋㅌㅍㅎ";

constexpr std::u16string_view CARDINALS[] = {
    u"zero",     u"one",     u"two",     u"three",     u"four",     u"five",    u"six",
    u"seven",    u"eight",   u"nine",    u"ten",       u"eleven",   u"twelve",  u"thirteen",
    u"fourteen", u"fifteen", u"sixteen", u"seventeen", u"eighteen", u"nineteen"};
constexpr std::u16string_view ORDINALS[] = {
    u"zeroth",    u"first",     u"second",      u"third",      u"fourth",
    u"fifth",     u"sixth",     u"seventh",     u"eighth",     u"ninth",
    u"tenth",     u"eleventh",  u"twelfth",     u"thirteenth", u"fourteenth",
    u"fifteenth", u"sixteenth", u"seventeenth", u"eighteenth", u"nineteenth"};
// The index is the tens digit. Numbers below 20 have words of their own, so the first two entries
// aren't reached.
constexpr std::u16string_view CARDINAL_TENS[] = {
    u"", u"", u"twenty", u"thirty", u"forty", u"fifty", u"sixty", u"seventy", u"eighty", u"ninety"};
constexpr std::u16string_view ORDINAL_TENS[] = {
    u"",         u"",         u"twentieth",  u"thirtieth", u"fortieth",
    u"fiftieth", u"sixtieth", u"seventieth", u"eightieth", u"ninetieth"};

void AppendDecimal(std::u16string& text, int value) {
    // The longest value, -2147483648, takes 11 characters, which leaves room for one more.
    char16_t digits[12];
    text += qro_base::IntegerToArray16(value, digits);
}

// a to z, then aa to zz, then aaa.
void AppendLetters(std::u16string& text, int value, char16_t first) {
    // The letter repeats with each round of 26: 26 gives one z, 27 gives aa and 28 gives bb.
    if (value >= 1)
        text.append((value - 1) / 26 + 1, static_cast<char16_t>(first + (value - 1) % 26));
}

// Starts again behind the last one.
void AppendFromSeries(std::u16string& text, int value, std::u16string_view series) {
    // Both series have 14 characters, so 15 gives the first one again.
    if (value >= 1)
        text += series[(value - 1) % series.size()];
}

std::u16string_view GetOrdinalSuffix(int value) {
    const int tens = value / 10 % 10;
    const int units = value % 10;
    // The teens take th whatever their units: 11 and 111 get th, but 121 gets st. The units of a
    // negative value aren't above 0, so it gets th too.
    if (tens == 1 || units < 1 || units > 3)
        return u"th";
    constexpr std::u16string_view SUFFIXES[] = {u"st", u"nd", u"rd"};
    return SUFFIXES[units - 1];
}

// Only the last word of an ordinal is one.
void AppendWords(std::u16string& text, int value, bool ordinal) {
    // Works from the thousands down and calls itself for the count before a unit, which stays a
    // cardinal. 1342 becomes "one thousand three hundred forty-two", or "forty-second" at the end
    // of the ordinal.
    struct Unit {
        int size;
        std::u16string_view name;
    };
    for (const auto& [unit, name] : {Unit{1000, u" thousand"}, Unit{100, u" hundred"}}) {
        if (value < unit)
            continue;
        AppendWords(text, value / unit, false);
        text += name;
        value %= unit;
        // A round number ends here, without a blank behind it and without a "zero": 1300 as an
        // ordinal is "one thousand three hundredth".
        if (value == 0) {
            text += ordinal ? u"th" : u"";
            return;
        }
        text += u' ';
    }
    if (value >= 20) {
        const int tens = value / 10;
        value %= 10;
        if (value == 0) {
            text += (ordinal ? ORDINAL_TENS : CARDINAL_TENS)[tens];
            return;
        }
        // The units follow, so the tens stay cardinal even in an ordinal.
        text += CARDINAL_TENS[tens];
        text += u'-';
    }
    text += (ordinal ? ORDINALS : CARDINALS)[value];
}

void AppendWordsOrDigits(std::u16string& text, int value, bool ordinal) {
    // A negative value would index the word tables below their start. The digits that stand in for
    // words get no ordinal suffix.
    if (value < 0 || value > LARGEST_IN_WORDS)
        AppendDecimal(text, value);
    else
        AppendWords(text, value, ordinal);
}

}  // namespace

void NumberingFormatUtils::MakeNumberFormatString(std::u16string& text, int format, int value) {
    switch (format) {
        case UPPER_ROMAN:
        case LOWER_ROMAN:
            return GetRomanString(text, value, format == UPPER_ROMAN ? 1 : 0);
        case UPPER_LETTER:
        case LOWER_LETTER:
            // The length grows by one letter per 26, so even the largest value allowed here gives
            // 1261 letters.
            if (value > LARGEST_LONG_TEXT)
                return AppendDecimal(text, value);
            return AppendLetters(text, value, format == UPPER_LETTER ? u'A' : u'a');
        case ORDINAL:
            AppendDecimal(text, value);
            text += GetOrdinalSuffix(value);
            return;
        case CARDINAL_TEXT:
            return GetCardinalString(text, value);
        case ORDINAL_TEXT:
            return GetOrdinalString(text, value);
        case DECIMAL_ENCLOSED_CIRCLE:
            return GetDecimalEnclosedCircle(text, value);
        case DECIMAL_ZERO:
            // Pads to two digits: 7 becomes 07, while 10 and negative values stay as they are.
            if (value >= 0 && value <= 9)
                text += u'0';
            return AppendDecimal(text, value);
        case GANADA:
            return AppendFromSeries(text, value, GANADA_SERIES);
        case CHOSUNG:
            return AppendFromSeries(text, value, CHOSUNG_SERIES);
        case NUMBER_IN_DASH:
            text += u"- ";
            AppendDecimal(text, value);
            text += u" -";
            return;
        default:
            return AppendDecimal(text, value);
    }
}

void NumberingFormatUtils::GetRomanString(std::u16string& text, int value, int letterCase) {
    // The symbols of a digit: i for one, v for five, x for ten of its place.
    constexpr std::string_view PATTERNS[] = {"",  "i",  "ii",  "iii",  "iv",
                                             "v", "vi", "vii", "viii", "ix"};
    if (value < 0 || value > LARGEST_LONG_TEXT)
        return AppendDecimal(text, value);
    const std::u16string_view symbols = letterCase == 1 ? u"IVXLCDM" : u"ivxlcdm";
    // There is no symbol above the thousand, so it is repeated: 4000 is MMMM, and the limit keeps
    // this to 32 of them.
    text.append(value / 1000, symbols.back());
    // Place is the index of the symbol for one: 4 for hundreds, 2 for tens, 0 for units. The
    // symbols for five and ten follow it. 1994 gives M, then CM, XC and IV.
    int place = 4;
    for (const int digit : {value / 100 % 10, value / 10 % 10, value % 10}) {
        for (const char symbol : PATTERNS[digit])
            text += symbols[place + (symbol == 'i' ? 0 : symbol == 'v' ? 1 : 2)];
        place -= 2;
    }
}

void NumberingFormatUtils::GetCardinalString(std::u16string& text, int value) {
    AppendWordsOrDigits(text, value, false);
}

void NumberingFormatUtils::GetOrdinalString(std::u16string& text, int value) {
    AppendWordsOrDigits(text, value, true);
}

void NumberingFormatUtils::GetDecimalEnclosedCircle(std::u16string& text, int value) {
    constexpr char16_t CIRCLED_ONE = 0x2460;
    // 1 gives U+2460 and 15 gives U+246E; 0, negative values and those from 16 on become digits.
    if (value >= 1 && value <= 15)
        text += static_cast<char16_t>(CIRCLED_ONE + value - 1);
    else
        AppendDecimal(text, value);
}

}  // namespace qro_write_ctrl
