#pragma once

#include <string>
#include <string_view>

#include "base/NonCopyable.h"

namespace qro_base {
class ICharsetConverter;
}

namespace qro_write_filter {

// Collects the text between two words that aren't text themselves, and makes UTF-16 of it. A
// character may be spread over plain and escaped bytes, so they are decoded together.
//
// The reader adds bytes, \u and words that stand for characters; it takes the text before any other
// word, and at braces.
class TextDecoder : public qro_base::NonCopyable {
public:
    // Of \fcharset: the font leaves the code page to the document.
    static constexpr int DEFAULT_CHARSET = 1;

    // From \ansicpg, or 10000 for \mac, 437 for \pc and 850 for \pca.
    void SetDocumentCodePage(int codePage);

    // The \fcharset of the font in which the bytes that follow are written; DEFAULT_CHARSET for
    // fonts that name none. Cheap when nothing changes.
    void SetFontCharset(int charset);

    // Bytes of text, plain or escaped.
    void AddBytes(std::string_view bytes);

    // The number of \u, and the \uc in force: as many bytes or symbols behind it are for readers
    // that don't know Unicode, and are left out.
    void AddUnicode(int value, int fallbackLength);

    // A word that stands for a character, such as \emdash.
    void AddSymbol(char16_t character);

    // For a symbol that is more than text, such as \tab: whether it is the stand-in of a \u, which
    // uses it up, so that it must be ignored.
    bool SkipAsFallback();

    bool IsEmpty() const { return bytes_.empty() && text_.empty(); }

    // All text since the last call. What is left of a fallback doesn't reach beyond it. Escaped
    // bytes may give control characters, which the texts of list levels need and no story may take.
    std::u16string Take();

private:
    void Decode();
    qro_base::ICharsetConverter* FindConverter() const;

    int documentCodePage_ = 1252;
    int charset_ = DEFAULT_CHARSET;
    // Shared with others; null until the first byte above 0x7F needs one.
    qro_base::ICharsetConverter* converter_ = nullptr;

    std::string bytes_;
    std::u16string text_;
    int fallbackLeft_ = 0;
};

}  // namespace qro_write_filter
