/*
 * Converts whole strings between UTF-8 and UTF-16. Towards UTF-8, code points are read one by one
 * and appended as one to four bytes. The other way, a temporary UtfDecoder takes all bytes in one
 * call, with flush set so that a character cut off at the end still yields U+FFFD.
 */
#include "base/characters/Utf8.h"

#include "base/characters/UtfDecoder.h"

namespace qro_base {

namespace {

constexpr char32_t REPLACEMENT = 0xFFFD;

// Reads the code point at the index and moves the index behind it.
char32_t ReadCodePoint(std::u16string_view text, size_t& index) {
    const char32_t unit = text[index++];
    if (unit < 0xD800 || unit > 0xDFFF)
        return unit;
    // At the end of the text the partner reads as 0, which is no low surrogate.
    const char32_t next = index < text.size() ? text[index] : 0;
    if (unit > 0xDBFF || next < 0xDC00 || next > 0xDFFF)
        return REPLACEMENT;
    ++index;
    // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600.
    return 0x10000 + ((unit - 0xD800) << 10) + (next - 0xDC00);
}

void AppendCodePoint(std::string& out, char32_t code) {
    if (code < 0x80) {
        out += static_cast<char>(code);
        return;
    }
    const int trailing = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    constexpr unsigned char LEAD[] = {0, 0xC0, 0xE0, 0xF0};
    // U+20AC has two trailing bytes and becomes E2 82 AC.
    out += static_cast<char>(LEAD[trailing] | code >> 6 * trailing);
    for (int i = trailing - 1; i >= 0; --i)
        out += static_cast<char>(0x80 | (code >> 6 * i & 0x3F));
}

}  // namespace

std::string ToUtf8(std::u16string_view text) {
    std::string out;
    out.reserve(text.size());
    for (size_t index = 0; index < text.size();)
        AppendCodePoint(out, ReadCodePoint(text, index));
    return out;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string out(text.size() + 2, u'\0');
    const char* source = text.data();
    char16_t* target = out.data();
    UtfDecoder("utf-8").Decode(source, source + text.size(), target, true);
    out.resize(static_cast<size_t>(target - out.data()));
    return out;
}

}  // namespace qro_base
