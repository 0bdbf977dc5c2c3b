/*
 * Walks raw text of several encodings one character at a time. The constructor fixes the length in
 * bytes and the encoding; after that TakeCharacter hands out the front of the span and moves the
 * span itself past it, so a caller can loop until IsEmpty. SelectCharacters works apart from the
 * spans, on zero-terminated UTF-8.
 */
#include "platform/graphics/SkiaTextSpan.h"

#include <algorithm>
#include <cstring>

#include "common/renderer/Canvas.h"

namespace qro_ni {

SkiaTextSpan::SkiaTextSpan(const void* text, int count, size_t unitSize, SkPaint::TextEncoding own,
                           SkPaint::TextEncoding attribute)
    : text_(text),
      byteCount_(text && count > 0 ? static_cast<size_t>(count) * unitSize : 0),
      encoding_(own) {
    if (attribute == SkPaint::kGlyphID_TextEncoding) {
        encoding_ = attribute;
        // An odd last byte can't form a two-byte glyph id: 5 bytes become 4.
        byteCount_ -= byteCount_ % 2;
    }
}

std::string_view SkiaTextSpan::SelectCharacters(const char* text, int start, int count) {
    const std::string_view all = text ? text : "";
    const auto skip = [&](size_t position, int characters) {
        for (; characters > 0 && position < all.size(); --characters) {
            const auto lead = static_cast<unsigned char>(all[position]);
            position += static_cast<size_t>(qro_renderer::Canvas::GetUtf8CharByteCount(lead));
        }
        // A lead byte near the end may announce more bytes than remain, and substr throws for a
        // start beyond the end.
        return std::min(position, all.size());
    };
    const size_t first = skip(0, start);
    return all.substr(first, skip(first, count) - first);
}

SkiaTextSpan SkiaTextSpan::TakeCharacter() {
    const auto* bytes = static_cast<const unsigned char*>(text_);
    size_t size = 2;
    if (encoding_ == SkPaint::kUTF8_TextEncoding) {
        size = static_cast<size_t>(qro_renderer::Canvas::GetUtf8CharByteCount(*bytes));
    } else if (encoding_ == SkPaint::kUTF32_TextEncoding) {
        size = 4;
    } else if (encoding_ == SkPaint::kUTF16_TextEncoding && byteCount_ >= 4) {
        char16_t pair[2];
        std::memcpy(pair, bytes, sizeof pair);
        // A high surrogate and a low one, such as D83D DE00, make one character of 4 bytes; a lone
        // one is taken as 2.
        if (pair[0] >= 0xD800 && pair[0] < 0xDC00 && pair[1] >= 0xDC00 && pair[1] < 0xE000)
            size = 4;
    }
    SkiaTextSpan character = *this;
    // A truncated last character takes what is left, so byteCount_ can't wrap below zero.
    character.byteCount_ = std::min(size, byteCount_);
    text_ = bytes + character.byteCount_;
    byteCount_ -= character.byteCount_;
    return character;
}

}  // namespace qro_ni
