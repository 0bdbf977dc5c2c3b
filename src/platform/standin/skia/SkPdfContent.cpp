/*
 * Appends the text forms of PDF values to one byte string; calls chain, and number leaves a space
 * behind so that the next token can follow at once.
 */
#include "platform/standin/skia/SkPdfContent.h"

#include <charconv>
#include <cmath>
#include <iterator>

SkPdfContent& SkPdfContent::number(double value, int places) {
    constexpr double kScales[] = {1, 10, 100, 1e3, 1e4, 1e5, 1e6};
    constexpr double kLargest = 1e9;
    const double scale = kScales[places];
    const double limited = std::isnan(value) ? 0 : std::fmin(std::fmax(value, -kLargest), kLargest);
    // Whole units avoid exponents, which PDF doesn't allow. With 3 places -0.25 becomes -250 and
    // prints as -0.25, since the loop below stops once the rest is 0.
    long long units = std::llround(limited * scale);
    if (units < 0) {
        bytes_ += '-';
        units = -units;
    }
    const auto whole = static_cast<long long>(scale);
    char digits[24];
    const auto end = std::to_chars(digits, std::end(digits), units / whole).ptr;
    bytes_.append(digits, static_cast<size_t>(end - digits));
    if (long long rest = units % whole; rest != 0) {
        bytes_ += '.';
        for (long long place = whole / 10; rest != 0; place /= 10) {
            bytes_ += static_cast<char>('0' + rest / place);
            rest %= place;
        }
    }
    bytes_ += ' ';
    return *this;
}

SkPdfContent& SkPdfContent::glyph(uint32_t id) {
    char escaped[4];
    char* end = escaped;
    for (const auto byte : {static_cast<char>(id >> 8), static_cast<char>(id)}) {
        // A bare carriage return in a string would be read as a line feed, and brackets or
        // backslashes could shift its end.
        if (byte == '(' || byte == ')' || byte == '\\' || byte == '\r') {
            *end++ = '\\';
        }
        *end++ = byte == '\r' ? 'r' : byte;
    }
    bytes_.append(escaped, static_cast<size_t>(end - escaped));
    return *this;
}

SkPdfContent& SkPdfContent::hex(unsigned value, int digits) {
    for (int shift = 4 * (digits - 1); shift >= 0; shift -= 4) {
        bytes_ += "0123456789ABCDEF"[value >> shift & 15];
    }
    return *this;
}

SkPdfContent& SkPdfContent::hexText(std::u32string_view text) {
    for (const char32_t c : text) {
        const bool isCharacter = c <= 0x10FFFF && (c < 0xD800 || c >= 0xE000);
        if (isCharacter && c >= 0x10000) {
            // Beyond 16 bits a character takes two surrogates: U+1F600 becomes D83D DE00. Lone
            // surrogates and values past the range become FFFD.
            hex(0xD800 + ((c - 0x10000) >> 10), 4);
            hex(0xDC00 + ((c - 0x10000) & 0x3FF), 4);
        } else {
            hex(isCharacter ? c : 0xFFFD, 4);
        }
    }
    return *this;
}
