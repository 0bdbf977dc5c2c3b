/*
 * Gathers raw bytes in one buffer and finished UTF-16 in another, and turns the first into the
 * second when the code page or the charset changes, when a character comes in another way, or when
 * the text is taken. Whatever writes to the finished text directly decodes the waiting bytes
 * first, so that the order stays that of the file. A counter set by AddUnicode is used up by the
 * bytes and symbols that follow.
 */
#include "write/filter/rtf/tokens/TextDecoder.h"

#include <algorithm>
#include <utility>

#include "base/characters/CharsetConverterManager.h"
#include "base/characters/ICharsetConverter.h"
#include "base/environment/Environment.h"

namespace qro_write_filter {

namespace {

constexpr bool IsAscii(char byte) {
    return static_cast<unsigned char>(byte) < 0x80;
}

// Whether the lower half of the encoding is that of ASCII.
bool HasAscii(qro_base::ICharsetConverter& converter) {
    // One byte must give exactly one unit, the same letter, which no encoding with units of 16
    // bits does.
    char16_t unit = 0;
    return converter.ToUTF16("A", 1, &unit, 1) == 1 && unit == u'A';
}

}  // namespace

void TextDecoder::SetDocumentCodePage(int codePage) {
    if (codePage == documentCodePage_)
        return;
    // The waiting bytes were written in the old code page, so they must be decoded before it
    // changes. Without a converter, Decode looks for a new one when it needs it.
    Decode();
    documentCodePage_ = codePage;
    converter_ = nullptr;
}

void TextDecoder::SetFontCharset(int charset) {
    if (charset == charset_)
        return;
    Decode();
    charset_ = charset;
    converter_ = nullptr;
}

void TextDecoder::AddBytes(std::string_view bytes) {
    // With 2 left to skip, "?ab" adds only "b"; with 3 left, a single byte adds nothing and 2
    // remain for the next call.
    const size_t skipped = std::min(bytes.size(), static_cast<size_t>(fallbackLeft_));
    fallbackLeft_ -= static_cast<int>(skipped);
    bytes_.append(bytes.substr(skipped));
}

void TextDecoder::AddUnicode(int value, int fallbackLength) {
    constexpr int FIRST_SUPPLEMENTARY = 0x10000;
    constexpr int LAST = 0x10FFFF;

    Decode();
    // The standard wants signed units of 16 bits, but some programs write whole code points.
    if (value >= FIRST_SUPPLEMENTARY && value <= LAST) {
        // 0x1F600 gives the offset 0xF600, and so the pair 0xD83D and 0xDE00.
        const int offset = value - FIRST_SUPPLEMENTARY;
        text_ += static_cast<char16_t>(0xD800 + (offset >> 10));
        text_ += static_cast<char16_t>(0xDC00 + (offset & 0x3FF));
    } else {
        // The cast brings negative numbers back to their unit: -3913 becomes 0xF0B7.
        text_ += static_cast<char16_t>(value);
    }
    // A negative length would turn into a huge size_t in AddBytes and swallow all text behind it.
    fallbackLeft_ = std::max(fallbackLength, 0);
}

void TextDecoder::AddSymbol(char16_t character) {
    if (SkipAsFallback())
        return;
    Decode();
    text_ += character;
}

bool TextDecoder::SkipAsFallback() {
    if (fallbackLeft_ == 0)
        return false;
    --fallbackLeft_;
    return true;
}

std::u16string TextDecoder::Take() {
    Decode();
    fallbackLeft_ = 0;
    return std::exchange(text_, {});
}

void TextDecoder::Decode() {
    if (bytes_.empty())
        return;
    // ASCII is widened byte by byte, so plain text never looks for a converter.
    if (std::ranges::all_of(bytes_, IsAscii)) {
        text_.append(bytes_.begin(), bytes_.end());
        bytes_.clear();
        return;
    }
    if (!converter_)
        converter_ = FindConverter();
    const size_t start = text_.size();
    size_t length = bytes_.size();
    // Few code pages give more than one unit for a byte; the converter then says how many.
    for (size_t capacity = 0; capacity < length;) {
        // The first round offers one unit per byte. If 4 bytes need 6 units, the second round
        // offers 6, and the loop ends as soon as the answer fits.
        capacity = length;
        text_.resize(start + capacity);
        length = static_cast<size_t>(
            converter_->ToUTF16(bytes_.data(), bytes_.size(), text_.data() + start, capacity));
    }
    text_.resize(start + length);
    bytes_.clear();
}

// The charset of the font goes first, then the code page of the document, and Cp1252 when neither
// gives a usable converter.
qro_base::ICharsetConverter* TextDecoder::FindConverter() const {
    auto& manager = *qro_base::Environment::GetInstance()->GetCharsetConverterManager();
    if (charset_ != DEFAULT_CHARSET) {
        if (auto* converter = manager.Get(manager.GetEncodingFromWindowsCharset(charset_)))
            return converter;
    }
    // Some programs name UTF-16, in which no RTF file can be written.
    auto* converter = manager.Get(manager.GetEncodingFromWindowsCodePage(documentCodePage_));
    return converter && HasAscii(*converter) ? converter : manager.Get("Cp1252");
}

}  // namespace qro_write_filter
