/*
 * Runs RTF snippets through RTFTokenizer and compares a compact text form of the token sequence.
 * The input comes from a stream that hands out a few bytes per read, so the same snippet is cut at
 * different places and must still give the same result. The lookup of control words, with their
 * kinds and default values, is tested directly as well.
 */
#include "write/filter/rtf/tokens/RTFTokenizer.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "base/io/InputStream.h"

namespace {

using qro_write_filter::ControlWord;
using qro_write_filter::RTFTokenizer;
using qro_write_filter::RTFWord;

// Gives at most so many bytes at once, so that tokens are cut anywhere.
class PiecewiseStream : public qro_base::InputStream {
public:
    // Keeps a view and no copy, so the bytes must outlive the stream.
    PiecewiseStream(std::string_view bytes, size_t piece) : bytes_(bytes), piece_(piece) {}

    int Read() override { return -1; }
    // The count is the smallest of the requested length, the piece size and what is left, and so
    // it becomes 0 once the bytes are used up.
    unsigned long Read(char* buffer, unsigned long length) override {
        const size_t count = bytes_.copy(buffer, std::min<size_t>(length, piece_));
        bytes_.remove_prefix(count);
        return count;
    }
    bool Close() override { return true; }
    unsigned long Available() override { return bytes_.size(); }
    bool Skip(unsigned long) override { return false; }

private:
    std::string_view bytes_;
    size_t piece_;
};

std::string describe(const ControlWord& word) {
    // Built from the word list itself and indexed by the enum value, so both must keep the same
    // order; the "?" behind the last word is what UNKNOWN prints.
    static constexpr std::string_view NAMES[] = {
#define QRO_NAME(name, word, kind, defaultValue) name,
        QRO_RTF_WORDS(QRO_NAME)
#undef QRO_NAME
            "?"};
    std::string text = word.starred ? "*" : "";
    text += NAMES[static_cast<size_t>(word.word)];
    if (word.hasValue)
        text += "=" + std::to_string(word.value);
    return text + " ";
}

// Braces as they are, words with their numbers, text in quotes and data in angle brackets.
std::string tokenize(std::string_view rtf, size_t piece) {
    using Token = RTFTokenizer::Token;
    PiecewiseStream in(rtf, piece);
    RTFTokenizer tokenizer(in);
    std::string result;
    Token previous = Token::END;
    while (true) {
        const Token token = tokenizer.Next();
        // The closing mark is written only when the token type changes. Neighbouring TEXT or DATA
        // tokens thus merge into one run, and the result does not depend on how the tokenizer
        // divides them.
        if (token != previous && (previous == Token::TEXT || previous == Token::DATA))
            result += previous == Token::TEXT ? "'" : ">";
        switch (token) {
            case Token::END:
                return result;
            case Token::GROUP_BEGIN:
                result += "{";
                break;
            case Token::GROUP_END:
                result += "}";
                break;
            case Token::WORD:
                result += describe(tokenizer.GetWord());
                break;
            case Token::TEXT:
            case Token::DATA:
                if (token != previous)
                    result += token == Token::TEXT ? "'" : "<";
                result += tokenizer.GetBytes();
                break;
        }
        previous = token;
    }
}

TEST(RTFTokenizer, cutsFilesIntoTokens) {
    struct Case {
        std::string_view rtf;
        std::string_view tokens;
    };
    // Numbers beyond the int range are clamped to its ends. A hex escape without two digits gives
    // one "_" and uses up the digit it did find, but not a brace: \'4} is "_" and then the end of
    // the group. \bin takes its bytes uninterpreted, braces included, and ends early if the input
    // does, as in 2000000000 announced and two delivered. A \* does not reach into a nested group.
    constexpr Case CASES[] = {
        {"", ""},
        {R"({\b bold} text. More)", "{b 'bold'}' text. More'"},
        {R"(\li-720 a\b0  b\fs24\i)", "li=-720 'a'b=0 ' b'fs=24 i "},
        {R"(\red00\red-0\li-x\fs2-1)", "red=0 red=0 li=0 'x'fs=2 '-1'"},
        {R"(\li99999999999\li-99999999999)", "li=2147483647 li=-2147483648 "},
        {R"(\B\nosuchword7 a\clNoWrap)", "? ?=7 'a'clNoWrap "},
        // Line ends say nothing, unless they are escaped.
        {"a\r\nb\n c\\b\nd", "'ab c'b 'd'"},
        {"a\\\r\nb\\\rc\\\nd\te\\\tf", "'a'par 'b'par 'c'par 'd'tab 'e'tab 'f'"},
        {R"(\{\\\}\:\~\_\-\|\;)", R"('{\}:'~ _ - | ';')"},
        {R"(\'41l\'e\'zz{\'}\'4})", "'Al__zz'{'_'}'_'}"},
        {R"({\*\fldinst x}{\* \fldinst}{\*}\b{\*{\b}})", "{*fldinst 'x'}{*fldinst }{}b {{b }}"},
        {std::string_view("a\0b\x13\x7F\xE9", 6), "'ab\x7F\xE9'"},
        // Raw data is no RTF, and one space before it belongs to the word.
        {R"({\bin4 }{\x}\b)", "{bin=4 <}{\\x>}b "},
        {R"(\bin3}{}\bin2  }\bin2)"
         "\n{}",
         "bin=3 <}{}>bin=2 < }>bin=2 <\n{>}"},
        {R"(\bin0 a\bin-5 b\bin c)", "bin=0 'a'bin=-5 'b'bin 'c'"},
        {R"(\bin2000000000 ab)", "bin=2000000000 <ab>"},
        {R"(a\)", "'a'"},
        {R"(a\')", "'a_'"},
        {R"(\*)", ""},
    };
    for (const auto& [rtf, tokens] : CASES) {
        // Pieces of one to three bytes cut inside words, hex escapes and raw data; 100000 exceeds
        // the length of the snippets and so leaves them whole.
        for (const size_t piece : {1, 2, 3, 100000})
            EXPECT_EQ(tokenize(rtf, piece), tokens) << rtf << " in pieces of " << piece;
    }
}

TEST(RTFTokenizer, knowsWordsWithTheirDefaults) {
    // No number is given here, so the 24 is the default of the word.
    const ControlWord size = qro_write_filter::FindControlWord("fs");
    EXPECT_EQ(size.word, RTFWord::FS);
    EXPECT_EQ(size.kind, ControlWord::VALUE);
    EXPECT_EQ(size.value, 24);
    EXPECT_EQ(qro_write_filter::FindControlWord("-").word, RTFWord::OPTIONAL_HYPHEN);
    EXPECT_EQ(qro_write_filter::FindControlWord("~").word, RTFWord::NONBREAKING_SPACE);
    // Names must match in full and in case: neither "Fs" nor the longer "fsx" may be taken for
    // "fs".
    for (const char* name : {"", "f\xE9", "Fs", "~~", "fsx"})
        EXPECT_EQ(qro_write_filter::FindControlWord(name).word, RTFWord::UNKNOWN) << name;
}

}  // namespace
