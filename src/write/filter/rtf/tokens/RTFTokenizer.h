#pragma once

#include <array>
#include <string_view>

#include "base/NonCopyable.h"
#include "write/filter/rtf/tokens/ControlWords.h"

namespace qro_base {
class InputStream;
}

namespace qro_write_filter {

// Cuts an RTF file into groups, control words, text and raw data. It holds one block of the file,
// whatever the file says about lengths.
class RTFTokenizer : public qro_base::NonCopyable {
public:
    enum class Token {
        END,
        GROUP_BEGIN,
        GROUP_END,
        // See GetWord.
        WORD,
        // A piece of text in some code page, see GetBytes. Escaped bytes come like all others.
        TEXT,
        // A piece of the raw data behind \bin, see GetBytes.
        DATA,
    };

    // The stream stays the caller's.
    explicit RTFTokenizer(qro_base::InputStream& in) : in_(in) {}

    Token Next();

    // Both hold until the next call of Next.
    const ControlWord& GetWord() const { return word_; }
    std::string_view GetBytes() const { return bytes_; }

private:
    static constexpr int END_OF_FILE = -1;

    bool FillBuffer();
    // The next byte, which stays, or END_OF_FILE.
    int Peek();
    void Advance() { ++position_; }

    // Text or a brace comes.
    void EndWords();
    Token ReadText();
    Token ReadData();
    // Behind a backslash. False when it stood for nothing.
    bool ReadEscape(Token& token);
    Token ReadWord();
    // The number behind the word.
    void ReadValue();
    Token ReadEscapedByte();
    Token MakeWord(std::string_view name);
    Token MakeByte(char byte);

    qro_base::InputStream& in_;
    std::array<char, 16384> buffer_;
    size_t position_ = 0;
    size_t end_ = 0;
    bool ended_ = false;

    ControlWord word_;
    std::string_view bytes_;
    char byte_ = 0;
    // The next word follows \*.
    bool starred_ = false;
    // Bytes of \bin that are still to come.
    int dataLeft_ = 0;
};

}  // namespace qro_write_filter
