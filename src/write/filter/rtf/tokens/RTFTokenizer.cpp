/*
 * Splits a stream into tokens for braces, words, text and raw data. Next peeks at one byte,
 * chooses the reader for it and loops over what yields no token. Text and data are views into the
 * buffer or into a single stored byte, so they hold only until the next call. Words remember those
 * before them until a brace or text ends the row.
 */
#include "write/filter/rtf/tokens/RTFTokenizer.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "base/io/InputStream.h"

namespace qro_write_filter {

namespace {

// Of bytes and of the end of the file alike, whatever the locale.
constexpr bool IsLetter(int byte) {
    return (byte >= 'a' && byte <= 'z') || (byte >= 'A' && byte <= 'Z');
}

constexpr bool IsDigit(int byte) {
    return byte >= '0' && byte <= '9';
}

constexpr bool IsWhiteSpace(int byte) {
    return byte == ' ' || (byte >= '\t' && byte <= '\r');
}

constexpr bool IsText(char byte) {
    // The cast keeps bytes from 0x80 on as text where char is signed.
    return static_cast<unsigned char>(byte) >= ' ' && byte != '{' && byte != '}' && byte != '\\';
}

// -1 for other characters.
constexpr int GetHexValue(int byte) {
    if (IsDigit(byte))
        return byte - '0';
    if (byte >= 'a' && byte <= 'f')
        return byte - 'a' + 10;
    if (byte >= 'A' && byte <= 'F')
        return byte - 'A' + 10;
    return -1;
}

}  // namespace

RTFTokenizer::Token RTFTokenizer::Next() {
    while (true) {
        // Comes first, as braces and backslashes within raw data mean nothing.
        if (dataLeft_ > 0)
            return ReadData();
        const int byte = Peek();
        switch (byte) {
            case END_OF_FILE:
                return Token::END;
            case '{':
            case '}':
                Advance();
                EndWords();
                return byte == '{' ? Token::GROUP_BEGIN : Token::GROUP_END;
            case '\\': {
                Advance();
                Token token;
                // False means that there is no token yet: a star was noted, or the next byte is to
                // be read as if no backslash stood before it.
                if (ReadEscape(token))
                    return token;
                break;
            }
            case '\t':
                Advance();
                return MakeWord("tab");
            default:
                // Line ends only break the file into lines. Other control characters mean nothing
                // either, and in the text of a document they would stand for fields and pictures.
                if (byte < ' ' || (byte == ' ' && starred_)) {
                    // A space behind a star goes as well, since ReadText would clear the star. The
                    // word in "\* \word" is thus still starred.
                    Advance();
                    break;
                }
                return ReadText();
        }
    }
}

bool RTFTokenizer::FillBuffer() {
    if (ended_)
        return false;
    const unsigned long count = in_.Read(buffer_.data(), buffer_.size());
    position_ = 0;
    // A count larger than the buffer can't be a number of bytes read, and is treated as the end.
    end_ = count > buffer_.size() ? 0 : count;
    ended_ = end_ == 0;
    return !ended_;
}

int RTFTokenizer::Peek() {
    if (position_ == end_ && !FillBuffer())
        return END_OF_FILE;
    // Unsigned, so that byte 0xE9 gives 233 and isn't taken for a control character.
    return static_cast<unsigned char>(buffer_[position_]);
}

void RTFTokenizer::EndWords() {
    starred_ = false;
    word_ = {};
}

RTFTokenizer::Token RTFTokenizer::ReadText() {
    EndWords();
    const std::string_view rest(buffer_.data() + position_, end_ - position_);
    // Stops at the end of the buffer, too, so one stretch of text may come as several tokens. It
    // has at least one byte, as Next has peeked at it.
    bytes_ = {rest.begin(), std::ranges::find_if_not(rest, IsText)};
    position_ += bytes_.size();
    return Token::TEXT;
}

RTFTokenizer::Token RTFTokenizer::ReadData() {
    if (Peek() == END_OF_FILE) {
        // The file ends before its data does. Without the reset, Next would keep coming back here.
        dataLeft_ = 0;
        return Token::END;
    }
    // With 10000 bytes to go and 4000 in the buffer, this token has 4000, and later calls bring
    // the rest.
    const size_t length = std::min(end_ - position_, static_cast<size_t>(dataLeft_));
    bytes_ = {buffer_.data() + position_, length};
    position_ += length;
    dataLeft_ -= static_cast<int>(length);
    return Token::DATA;
}

bool RTFTokenizer::ReadEscape(Token& token) {
    const int byte = Peek();
    if (IsLetter(byte)) {
        token = ReadWord();
        return true;
    }
    // What can't be escaped means the same without the backslash.
    if (byte == END_OF_FILE || byte == '\t')
        return false;
    Advance();
    switch (byte) {
        case '*':
            // Waits for the next word, which MakeWord marks with it.
            starred_ = true;
            return false;
        case '\'':
            token = ReadEscapedByte();
            return true;
        case '\r':
            if (Peek() == '\n')
                Advance();
            [[fallthrough]];
        case '\n':
            token = MakeWord("par");
            return true;
        case '-':
        case '_':
        case '|':
        case '~': {
            const char name = static_cast<char>(byte);
            token = MakeWord({&name, 1});
            return true;
        }
        default:
            // Escaped braces and backslashes end up here, as text of one byte.
            token = MakeByte(static_cast<char>(byte));
            return true;
    }
}

RTFTokenizer::Token RTFTokenizer::ReadWord() {
    // Longer than any known word, so that the beginning of a longer one is none either.
    std::array<char, 32> name;
    size_t length = 0;
    for (int byte = Peek(); IsLetter(byte); byte = Peek()) {
        if (length < name.size())
            name[length++] = static_cast<char>(byte);
        Advance();
    }
    // Must come before ReadValue, which overwrites the default value that the table gives.
    const Token token = MakeWord({name.data(), length});

    int byte = Peek();
    if (byte == '-' || IsDigit(byte)) {
        ReadValue();
        byte = Peek();
    }
    if (word_.word == RTFWord::BIN && word_.hasValue) {
        // From the next call on, Next returns data. A negative count means none.
        dataLeft_ = std::max(word_.value, 0);
        // Anything else is data already.
        if (byte == ' ')
            Advance();
    } else if (IsWhiteSpace(byte)) {
        // Just one such character belongs to the word. Of two spaces behind "\b" the second is
        // text.
        Advance();
    }
    return token;
}

void RTFTokenizer::ReadValue() {
    using Limits = std::numeric_limits<int32_t>;
    const bool negative = Peek() == '-';
    if (negative)
        Advance();
    int64_t value = 0;
    for (int byte = Peek(); IsDigit(byte); byte = Peek()) {
        // Stops at 2147483648, one above the maximum, so that more digits can't overflow and the
        // minimum, -2147483648, can still be reached.
        value = std::min<int64_t>(value * 10 + (byte - '0'), int64_t{Limits::max()} + 1);
        Advance();
    }
    word_.hasValue = true;
    // 99999999999 becomes 2147483647, and with a minus sign -2147483648.
    word_.value = static_cast<int32_t>(negative ? -value : std::min<int64_t>(value, Limits::max()));
}

RTFTokenizer::Token RTFTokenizer::ReadEscapedByte() {
    int value = 0;
    for (int i = 0; i < 2; ++i) {
        // Only peeks, so that a character which is no digit stays for the next token: "\'4}" gives
        // "_" and then the end of the group.
        const int digit = GetHexValue(Peek());
        // What stands in place of a digit may be a brace that the document needs.
        if (digit < 0)
            return MakeByte('_');
        // "\'e9" gives 14 * 16 + 9 = 233.
        value = value * 16 + digit;
        Advance();
    }
    return MakeByte(static_cast<char>(value));
}

RTFTokenizer::Token RTFTokenizer::MakeWord(std::string_view name) {
    const ControlWord previous = std::exchange(word_, FindControlWord(name));
    // After the words a, b and c, a fourth one has a as first, b as second and c as previous.
    // Unknown words at the beginning don't count: the first known one takes the place.
    const bool isSecond = previous.first == RTFWord::UNKNOWN;
    word_.first = isSecond ? previous.word : previous.first;
    const bool isThird = !isSecond && previous.second == RTFWord::UNKNOWN;
    word_.second = isThird ? previous.word : previous.second;
    word_.previous = previous.word;
    // A star holds for one word only.
    word_.starred = std::exchange(starred_, false);
    return Token::WORD;
}

RTFTokenizer::Token RTFTokenizer::MakeByte(char byte) {
    EndWords();
    // Kept in a member because the view in bytes_ outlives this call.
    byte_ = byte;
    bytes_ = {&byte_, 1};
    return Token::TEXT;
}

}  // namespace qro_write_filter
