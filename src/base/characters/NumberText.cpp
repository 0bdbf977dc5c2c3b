#include "base/characters/NumberText.h"

#include "base/Saturate.h"
#include "base/characters/Utf8.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <cstring>

namespace qro_base {

namespace {

// A text that ends at its terminator or after a count of units.
class Reader {
public:
    explicit Reader(const char16_t* text) : next_(text) {}
    Reader(const char16_t* text, size_t count) : next_(text), end_(text + count) {}

    // 0 at the end.
    char16_t Peek() const { return next_ == end_ ? u'\0' : *next_; }

    bool Skip(char16_t c) {
        if (Peek() != c)
            return false;
        ++next_;
        return true;
    }

    // Skips blanks and one sign; true for a minus.
    bool ReadSign() {
        while (Skip(u' ') || Skip(u'\t')) {
        }
        if (Skip(u'-'))
            return true;
        Skip(u'+');
        return false;
    }

    bool ReadDigit(int& digit) {
        const char16_t c = Peek();
        if (c < u'0' || c > u'9')
            return false;
        digit = c - u'0';
        ++next_;
        return true;
    }

private:
    const char16_t* next_;
    const char16_t* end_ = nullptr;
};

int32_t readInteger(Reader reader) {
    const bool negative = reader.ReadSign();
    uint32_t value = 0;
    int digit = 0;
    while (reader.ReadDigit(digit))
        value = value * 10 + static_cast<uint32_t>(digit);
    return static_cast<int32_t>(negative ? 0 - value : value);
}

double readDecimal(Reader reader) {
    const bool negative = reader.ReadSign();
    double whole = 0;
    double fraction = 0;
    int digit = 0;
    while (reader.ReadDigit(digit))
        whole = whole * 10 + digit;
    if (reader.Skip(u'.')) {
        double scale = 1;
        while (reader.ReadDigit(digit)) {
            scale = scale / 10;
            fraction = fraction + digit * scale;
        }
    }
    const double value = whole + fraction;
    return negative ? -value : value;
}

template <typename Integer>
char* writeInteger(Integer value, char* buffer) {
    constexpr size_t LONGEST = sizeof(Integer) == 4 ? 11 : 20;
    *std::to_chars(buffer, buffer + LONGEST, value).ptr = '\0';
    return buffer;
}

char16_t* widen(const char* text, char16_t* buffer) {
    std::copy_n(text, std::strlen(text) + 1, buffer);
    return buffer;
}

// The decimal digits of a value, whole ones first, while it is being written.
struct Digits {
    std::string text;
    size_t wholeCount = 0;

    void RoundUp() {
        for (size_t i = text.size(); i-- > 0;) {
            if (text[i] != '9') {
                ++text[i];
                return;
            }
            text[i] = '0';
        }
        text.insert(0, 1, '1');
        ++wholeCount;
    }
};

std::string formatFixed(double value, int fractionDigits, bool point) {
    constexpr size_t MOST_DIGITS = 17;

    const bool negative = value < 0;
    const double magnitude = std::fabs(value);
    const uint32_t whole = SaturateCast<uint32_t>(magnitude);
    double rest = magnitude - whole;
    if (!(rest < 1))  // beyond what can be written
        rest = 0;

    Digits digits;
    if (whole != 0)
        digits.text = std::to_string(whole);
    digits.wholeCount = digits.text.size();
    for (int i = 0; i < fractionDigits && rest > 0 && digits.text.size() < MOST_DIGITS; ++i) {
        rest = rest * 10;
        const double digit = std::floor(rest);
        rest = rest - digit;
        digits.text += static_cast<char>('0' + static_cast<int>(digit));
    }
    if (rest >= 0.5)
        digits.RoundUp();

    std::string text = negative ? "-" : "";
    text += digits.wholeCount ? digits.text.substr(0, digits.wholeCount) : "0";
    if (digits.text.size() > digits.wholeCount)
        text += "." + digits.text.substr(digits.wholeCount);
    else if (point || fractionDigits != 0)
        text += ".0";
    return text;
}

}  // namespace

int32_t atoi_utf16(const char16_t* text) {
    return readInteger(Reader(text));
}

int32_t atoi_utf16_2(const char16_t* text, size_t count) {
    return count ? readInteger(Reader(text, count)) : 0;
}

double atof_utf16(const char16_t* text) {
    return readDecimal(Reader(text));
}

double atof_utf16_2(const char16_t* text, size_t count) {
    return count ? readDecimal(Reader(text, count)) : 0;
}

int64_t ReadHexadecimal(std::u16string_view text) {
    return std::strtoll(ToUtf8(text).c_str(), nullptr, 16);
}

char* IntegerToArray(int32_t value, char* buffer) {
    return writeInteger(value, buffer);
}

char16_t* IntegerToArray16(int32_t value, char16_t* buffer) {
    char narrow[12];
    return widen(writeInteger(value, narrow), buffer);
}

char* Int64ToArray(int64_t value, char* buffer) {
    return writeInteger(value, buffer);
}

char16_t* Int64ToArray16(int64_t value, char16_t* buffer) {
    char narrow[21];
    return widen(writeInteger(value, narrow), buffer);
}

char* FloatToArray(double value, int fractionDigits, char* buffer, bool point) {
    return std::strcpy(buffer, formatFixed(value, fractionDigits, point).c_str());
}

char16_t* FloatToArray(double value, int fractionDigits, char16_t* buffer, bool point) {
    return widen(formatFixed(value, fractionDigits, point).c_str(), buffer);
}

char* uint32ToString(uint32_t value, char* buffer, int size) {
    char* next = buffer + size - 1;
    *next = '\0';
    do {
        *--next = static_cast<char>('0' + value % 10);
        value /= 10;
    } while (value != 0);
    return next;
}

int getUtf8CharByteCount(unsigned char lead) {
    if (lead < 0x80)
        return 1;
    if (lead < 0xC0 || lead > 0xFD)
        return 7;
    if (lead < 0xE0)
        return 2;
    if (lead < 0xF0)
        return 3;
    if (lead < 0xF8)
        return 4;
    return lead < 0xFC ? 5 : 6;
}

std::string& trim(std::string& text) {
    static constexpr char BLANKS[] = " \t\n\v";
    text.erase(text.find_last_not_of(BLANKS) + 1);
    text.erase(0, text.find_first_not_of(BLANKS));
    return text;
}

void printStr16(const std::u16string&) {}

}  // namespace qro_base
