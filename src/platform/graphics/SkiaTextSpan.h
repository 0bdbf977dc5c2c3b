#pragma once

#include <cstddef>
#include <string_view>

#include "platform/standin/skia/SkPaint.h"

namespace qro_ni {

// A piece of text together with its encoding, which the type of the text tells: bytes are UTF-8,
// the others UTF-16 and code points. Only glyph ids come in any type.
class SkiaTextSpan {
public:
    // The attribute's encoding counts when it is that of glyph ids.
    SkiaTextSpan(const char* text, int count, SkPaint::TextEncoding encoding)
        : SkiaTextSpan(text, count, 1, SkPaint::kUTF8_TextEncoding, encoding) {}
    SkiaTextSpan(const char16_t* text, int count, SkPaint::TextEncoding encoding)
        : SkiaTextSpan(text, count, 2, SkPaint::kUTF16_TextEncoding, encoding) {}
    SkiaTextSpan(const char32_t* text, int count, SkPaint::TextEncoding encoding)
        : SkiaTextSpan(text, count, 4, SkPaint::kUTF32_TextEncoding, encoding) {}

    // The bytes of the characters from `start` on, at most `count` of them; the text ends with a
    // zero.
    static std::string_view SelectCharacters(const char* text, int start, int count);

    bool IsEmpty() const { return byteCount_ == 0; }
    const void* GetText() const { return text_; }
    size_t GetByteCount() const { return byteCount_; }
    SkPaint::TextEncoding GetEncoding() const { return encoding_; }

    // Cuts off the first character. Not for an empty span.
    SkiaTextSpan TakeCharacter();

private:
    SkiaTextSpan(const void* text, int count, size_t unitSize, SkPaint::TextEncoding own,
                 SkPaint::TextEncoding attribute);

    const void* text_;
    size_t byteCount_;
    SkPaint::TextEncoding encoding_;
};

}  // namespace qro_ni
