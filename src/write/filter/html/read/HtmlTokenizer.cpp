/*
 * Turns the characters of a reader into tokens, one for each call of Next, until the text ends.
 * The methods share one character of lookahead: whoever reads too far gives it back with Return
 * before another method goes on. The start tag of an element such as a script puts its name into
 * rawElement_, and the next call of Next then reads up to its end without looking for other tags.
 * The tag found there waits in endingTag_ until ReadAttributes takes the rest of it, so these two
 * fields carry the state from call to call.
 */
#include "write/filter/html/read/HtmlTokenizer.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "base/characters/BufferedReader.h"
#include "write/filter/html/names/HtmlEntities.h"
#include "write/filter/html/names/Keyword.h"

namespace qro_write_filter {

namespace {

// A piece may come out slightly longer, since a reference is added whole: at 4095 characters, "&"
// with an unknown name of eight letters still adds nine.
constexpr size_t LONGEST_TEXT = 4096;
constexpr size_t LONGEST_STYLE_SHEET = 1u << 22;
constexpr size_t LONGEST_VALUE = 1u << 20;
constexpr size_t LONGEST_SOURCE = 1u << 25;  // may hold a whole picture
constexpr size_t MOST_ATTRIBUTES = 1000;
constexpr char16_t REPLACEMENT_CHARACTER = 0xFFFD;
constexpr char16_t NO_BREAK_SPACE = 0xA0;

constexpr std::u16string_view STYLE = u"style";
constexpr std::u16string_view SCRIPT = u"script";
constexpr std::u16string_view TITLE = u"title";
constexpr std::u16string_view TEXT_AREA = u"textarea";
// Compared with names that are in lower case already. With "</" in front, a name has to fit into
// the 16 characters that ReadRawText keeps: "</noframes" takes 10.
constexpr std::u16string_view RAW_TEXT_ELEMENTS[] = {SCRIPT,    STYLE,      TITLE,      u"xmp",
                                                     u"iframe", u"noembed", u"noframes"};

constexpr bool IsBlank(int c) {
    return c == ' ' || c == '\n' || c == '\t' || c == '\r' || c == '\f';
}

constexpr bool IsLetter(int c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

constexpr bool IsDigit(int c) {
    return c >= '0' && c <= '9';
}

// Gives 16 for what is no digit, which fails the test against base 10 as well as 16. END stays
// negative under the "|" and so is no digit either.
constexpr int GetDigitValue(int c) {
    if (IsDigit(c))
        return c - '0';
    const int letter = c | 0x20;
    return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : 16;
}

// Only the text is lowered for the comparison, so the word has to come in lower case.
bool EndsWithWord(std::u16string_view text, std::u16string_view start, std::u16string_view word) {
    if (text.size() < start.size() + word.size())
        return false;
    const std::u16string_view end = text.substr(text.size() - word.size());
    return std::equal(end.begin(), end.end(), word.begin(),
                      [](char16_t a, char16_t b) { return toLowerAscii(a) == b; }) &&
           text.substr(0, text.size() - word.size()).ends_with(start);
}

// Numbers from 128 on mean what Windows has there, where Unicode has only controls.
char32_t GetNumberedCharacter(uint32_t number) {
    constexpr char16_t WINDOWS[] = {0x20AC, 0x81,   0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                    0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0x8D,   0x017D, 0x8F,
                                    0x90,   0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                    0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x9D,   0x017E, 0x0178};
    constexpr uint32_t FIRST_WINDOWS = 0x80;
    constexpr uint32_t LAST = 0x10FFFF;
    // "&#150;" is entry 22 of the table, the dash 0x2013.
    if (number >= FIRST_WINDOWS && number < FIRST_WINDOWS + std::size(WINDOWS))
        return WINDOWS[number - FIRST_WINDOWS];
    const bool isSurrogate = number >= 0xD800 && number < 0xE000;
    if (number == 0 || number > LAST || isSurrogate || number == HtmlTokenizer::KEPT_BLANK)
        return REPLACEMENT_CHARACTER;
    return number;
}

void AppendCharacter(std::u16string& text, char32_t c) {
    if (c < 0x10000) {
        text += static_cast<char16_t>(c);
        return;
    }
    // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 that surrogates don't count. 0x1F600
    // gives 0xD7C0 + 0x7D = 0xD83D and 0xDC00 + 0x200 = 0xDE00.
    text += static_cast<char16_t>(0xD7C0 + (c >> 10));
    text += static_cast<char16_t>(0xDC00 + (c & 0x3FF));
}

}  // namespace

HtmlTokenizer::HtmlTokenizer(qro_base::BufferedReader& reader) : reader_(reader) {
    constexpr int BYTE_ORDER_MARK = 0xFEFF;
    if (const int first = Read(); first != BYTE_ORDER_MARK)
        Return(first);
}

int HtmlTokenizer::Read() {
    // NOTHING differs from END, so the end of the text can be given back and read again like a
    // character.
    if (returned_ != NOTHING)
        return std::exchange(returned_, NOTHING);
    const int c = reader_.ReadUnit();
    return c == KEPT_BLANK || c == 0 ? REPLACEMENT_CHARACTER : c;
}

bool HtmlTokenizer::Next(HtmlToken& token) {
    token.kind = HtmlToken::TEXT;
    token.name.clear();
    token.attributes.clear();
    token.text.clear();
    // A style sheet goes out alone, and the tag behind it comes with the next call. Without text
    // the tag follows in this same call.
    if (!rawElement_.empty()) {
        ReadRawText(token);
        if (!token.text.empty())
            return true;
    }
    if (!endingTag_.empty()) {
        token.kind = endingKind_;
        token.name = std::exchange(endingTag_, {});
        return ReadAttributes(token);
    }

    while (true) {
        ReadText(token);
        if (!token.text.empty())
            return true;
        // ReadText stopped without text, so this is either the end or the "<" that ReadMarkup
        // expects to be taken already.
        if (const int c = Read(); c == END)
            return false;
        if (ReadMarkup(token))
            return true;
        if (!token.text.empty())
            return true;
    }
}

// Stops in front of a "<".
void HtmlTokenizer::ReadText(HtmlToken& token) {
    while (token.text.size() < LONGEST_TEXT) {
        const int c = Read();
        if (c == END || c == '<') {
            Return(c);
            return;
        }
        if (c == '&')
            ReadReference(token.text, false);
        else
            token.text += static_cast<char16_t>(c);
    }
}

bool HtmlTokenizer::ReadMarkup(HtmlToken& token) {
    const int c = Read();
    if (IsLetter(c)) {
        token.kind = HtmlToken::START_TAG;
        return ReadTag(token, c) && BeginElement(token);
    }
    if (c == '!') {
        SkipDeclaration();
        return false;
    }
    if (c == '?') {
        SkipTo(u'>');
        return false;
    }
    if (c != '/') {
        // A "<" that begins no tag becomes a piece of its own: "a < b" comes as "a ", "<" and "
        // b".
        token.text = u"<";
        Return(c);
        return false;
    }

    const int next = Read();
    if (IsLetter(next)) {
        token.kind = HtmlToken::END_TAG;
        return ReadTag(token, next);
    }
    // "</" at the very end is text, "</>" vanishes, and "</3>" is skipped up to its ">".
    if (next == END)
        token.text = u"</";
    else if (next != '>')
        SkipTo(u'>');
    return false;
}

// False for a tag that the text ends in.
bool HtmlTokenizer::ReadTag(HtmlToken& token, int first) {
    int c = first;
    for (; c != END && !IsBlank(c) && c != '/' && c != '>'; c = Read())
        token.name += toLowerAscii(static_cast<char16_t>(c));
    Return(c);
    return ReadAttributes(token);
}

bool HtmlTokenizer::BeginElement(HtmlToken& token) {
    const auto* raw =
        std::find(std::begin(RAW_TEXT_ELEMENTS), std::end(RAW_TEXT_ELEMENTS), token.name);
    const bool isRaw = raw != std::end(RAW_TEXT_ELEMENTS);
    // A textarea doesn't set rawElement_, so tags inside it are still read as tags. It is here
    // only for the check below.
    if (!isRaw && token.name != TEXT_AREA)
        return true;
    // As in XML, where no end tag follows. The whole page would be its text.
    if (token.endsItself) {
        // Next goes on reading into this same token, which therefore has to be an empty text
        // again.
        token = HtmlToken();
        return false;
    }
    if (isRaw)
        rawElement_ = *raw;
    return true;
}

bool HtmlTokenizer::ReadAttributes(HtmlToken& token) {
    while (true) {
        int c = Read();
        // Only a "/" directly in front of the ">" counts. In "<a href=x/>" it belongs to the
        // value, and the tag doesn't end itself.
        token.endsItself = false;
        for (; IsBlank(c) || c == '/'; c = Read())
            token.endsItself = c == '/';
        if (c == '>')
            return true;
        if (c == END)
            return false;

        HtmlAttribute attribute;
        // The first character is taken whatever it is, even a "=", so each round moves on: "<a
        // =b>" has an attribute named "=b".
        do {
            attribute.name += toLowerAscii(static_cast<char16_t>(c));
            c = Read();
        } while (c != END && !IsBlank(c) && c != '/' && c != '>' && c != '=');
        while (IsBlank(c))
            c = Read();
        if (c == '=')
            ReadAttributeValue(attribute);
        else
            Return(c);
        // Those beyond the limit are still read, otherwise the end of the tag would be missed.
        if (token.attributes.size() < MOST_ATTRIBUTES)
            token.attributes.push_back(std::move(attribute));
    }
}

void HtmlTokenizer::ReadAttributeValue(HtmlAttribute& attribute) {
    const size_t longest = attribute.name == u"src" ? LONGEST_SOURCE : LONGEST_VALUE;
    std::u16string& value = attribute.value;
    int c = Read();
    while (IsBlank(c))
        c = Read();
    const int quote = c == '"' || c == '\'' ? c : END;
    if (quote != END)
        c = Read();
    const auto isLast = [quote](int last) {
        return last == END || (quote != END ? last == quote : IsBlank(last) || last == '>');
    };
    for (; !isLast(c); c = Read()) {
        if (c == '&')
            ReadReference(value, true);
        else
            value += static_cast<char16_t>(c);
        // Only the stored value is cut. Reading goes on to the real end, so that the rest isn't
        // taken for more attributes.
        if (value.size() > longest)
            value.resize(longest);
    }
    // Without quotes the value may have ended at the ">" of the tag, which ReadAttributes still
    // has to see. A closing quote is used up.
    if (quote == END)
        Return(c);
}

// Reads what follows an "&". What is no reference stays as it is written.
void HtmlTokenizer::ReadReference(std::u16string& text, bool inAttribute) {
    constexpr size_t LONGEST_NAME = 8;
    // Old pages leave out the ";" behind the names of the first characters.
    constexpr char16_t LAST_WITHOUT_END = 0xFF;

    int c = Read();
    if (c == '#') {
        ReadNumberReference(text);
        return;
    }
    std::string name;
    for (; (IsLetter(c) || IsDigit(c)) && name.size() < LONGEST_NAME; c = Read())
        name += static_cast<char>(c);

    std::optional<char16_t> character = findHtmlEntity(name);
    const bool hasEnd = c == ';';
    // A "=" behind the name points to a parameter in an address: "?a=1&copy=2" has to stay as it
    // is.
    const bool goesOn = IsLetter(c) || IsDigit(c) || (inAttribute && c == '=');
    if (character && !hasEnd && (goesOn || *character > LAST_WITHOUT_END))
        character.reset();
    if (!character) {
        text += u'&';
        text.append(name.begin(), name.end());
        Return(c);
        return;
    }
    // Values of attributes keep the real character, as the mark is meant for text alone.
    text += *character == NO_BREAK_SPACE && !inAttribute ? KEPT_BLANK : *character;
    if (!hasEnd)
        Return(c);
}

void HtmlTokenizer::ReadNumberReference(std::u16string& text) {
    constexpr uint32_t TOO_LARGE = 0x110000;
    std::u16string written = u"&#";
    int c = Read();
    const int base = c == 'x' || c == 'X' ? 16 : 10;
    if (base == 16) {
        written += static_cast<char16_t>(c);
        c = Read();
    }
    if (GetDigitValue(c) >= base) {
        text += written;
        Return(c);
        return;
    }
    uint32_t number = 0;
    // Capping after each digit keeps the product within 32 bits however many digits follow, and
    // the cap itself lies beyond the last character, so it ends as the replacement character.
    for (; GetDigitValue(c) < base; c = Read())
        number = std::min(number * base + GetDigitValue(c), TOO_LARGE);
    AppendCharacter(text, GetNumberedCharacter(number));
    if (c != ';')
        Return(c);
}

void HtmlTokenizer::SkipDeclaration() {
    const int first = Read();
    const int second = first == '-' ? Read() : END;
    if (second == '-') {
        SkipComment();
        return;
    }
    // This may be the ">" already, as in "<!>" or "<!->". SkipTo would otherwise run on to the
    // next one.
    Return(first == '-' ? second : first);
    SkipTo(u'>');
}

void HtmlTokenizer::SkipComment() {
    // "<!-->" and "<!--->" are whole comments.
    int dashes = 2;
    bool ends = false;
    for (int c = Read(); c != END; c = Read()) {
        if (c == '>' && (dashes >= 2 || ends))
            return;
        // "--!>" closes a comment too. The flag lasts for one character, so "--! >" doesn't.
        ends = c == '!' && dashes >= 2;
        dashes = c == '-' ? dashes + 1 : 0;
    }
}

void HtmlTokenizer::SkipTo(char16_t last) {
    int c = Read();
    while (c != END && c != last)
        c = Read();
}

void HtmlTokenizer::ReadRawText(HtmlToken& token) {
    constexpr size_t LONGEST_WORD = 16;
    bool wanted = rawElement_ == STYLE;
    const bool isScript = rawElement_ == SCRIPT;
    // A script may hide in a comment, and write scripts there.
    bool hidden = false;
    bool writesScript = false;

    std::u16string sheet;
    std::u16string& text = token.text;
    int c = Read();
    for (; c != END; c = Read()) {
        if (isScript && c == '>' && text.ends_with(u"--")) {
            hidden = writesScript = false;
        } else if (IsBlank(c) || c == '/' || c == '>') {
            // In "<!-- <script></script> --></script>" the first end tag closes only the script
            // that is written, and the last one ends the element. The names count only before a
            // blank, "/" or ">", so "</scripts>" ends nothing.
            if (hidden && EndsWithWord(text, u"<", SCRIPT))
                writesScript = true;
            else if (writesScript && EndsWithWord(text, u"</", SCRIPT))
                writesScript = false;
            else if (TakeEndingTag(text))
                break;
        }
        text += static_cast<char16_t>(c);
        hidden |= isScript && text.ends_with(u"<!--");
        if (wanted && text.size() == LONGEST_STYLE_SHEET) {
            // The sheet is set aside at its limit. From here on the text is only a window of the
            // last characters, just long enough to recognise the ending tag.
            sheet = text;
            text.erase(0, text.size() - LONGEST_WORD);
            wanted = false;
        }
        if (!wanted && text.size() > 2 * LONGEST_WORD)
            text.erase(0, LONGEST_WORD);
    }
    // What stands behind the name of the ending tag goes back, for ReadAttributes to find the ">".
    Return(c);
    // Nothing was set aside for other elements than style sheets, so their text becomes empty
    // here.
    if (!wanted)
        text = std::move(sheet);
    rawElement_.clear();
}

bool HtmlTokenizer::TakeEndingTag(std::u16string& text) {
    constexpr std::u16string_view BODY = u"body";
    if (EndsWithWord(text, u"</", rawElement_)) {
        text.resize(text.size() - rawElement_.size() - 2);
        // Copied while rawElement_ still holds the name; ReadRawText clears it afterwards.
        endingTag_ = rawElement_;
        endingKind_ = HtmlToken::END_TAG;
        return true;
    }
    // Pages that forget to close these would be empty.
    if ((rawElement_ == STYLE || rawElement_ == TITLE) && EndsWithWord(text, u"<", BODY)) {
        text.resize(text.size() - BODY.size() - 1);
        endingTag_ = BODY;
        endingKind_ = HtmlToken::START_TAG;
        return true;
    }
    return false;
}

}  // namespace qro_write_filter
