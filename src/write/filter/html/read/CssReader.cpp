/*
 * Turns style sheets and the texts of "style" attributes into rules and declarations that own
 * their strings. Comments are replaced first, then the text is cut at marks outside quotes and
 * brackets with the helpers of CssText.h. A sheet falls into heads and blocks: a head gives the
 * selectors, and its block goes through the same ReadDeclarations that serves attributes. A sheet
 * that ends in the middle of a rule loses that rule and keeps those before it.
 */
#include "write/filter/html/read/CssReader.h"

#include <algorithm>
#include <utility>

#include "write/filter/html/read/CssText.h"

namespace qro_write_filter {

namespace {

std::u16string RemoveComments(std::u16string_view text) {
    std::u16string result;
    result.reserve(text.size());
    char16_t quote = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const char16_t c = text[i];
        if (quote == 0 && text.substr(i).starts_with(u"/*")) {
            const size_t end = text.find(u"*/", i + 2);
            if (end == text.npos)
                break;
            result += u' ';
            i = end + 1;
            continue;
        }
        if (quote == c)
            quote = 0;
        else if (quote == 0 && (c == u'"' || c == u'\''))
            quote = c;
        // A quote that nobody closes ends with its line.
        else if (c == u'\n')
            quote = 0;
        result += c;
    }
    return result;
}

constexpr int GetHexadecimalDigit(char16_t c) {
    if (c >= u'0' && c <= u'9')
        return c - u'0';
    const char16_t letter = toLowerAscii(c);
    return letter >= u'a' && letter <= u'f' ? letter - u'a' + 10 : -1;
}

// Reads the name at the start of the text and takes it off, with its escapes undone.
std::u16string TakeName(std::u16string_view& text) {
    constexpr size_t MAX_DIGITS = 6;
    std::u16string name;
    while (!text.empty()) {
        const char16_t c = text.front();
        const bool isPlain = c >= 0x80 || c == u'-' || c == u'_' || (c >= u'0' && c <= u'9') ||
                             (toLowerAscii(c) >= u'a' && toLowerAscii(c) <= u'z');
        if (isPlain) {
            name += c;
            text.remove_prefix(1);
            continue;
        }
        if (c != u'\\' || text.size() < 2)
            break;
        // An escape is either up to six hexadecimal digits or a backslash before the character
        // itself: "\41 b" gives "Ab", and "\." gives a dot that doesn't start a class.
        text.remove_prefix(1);
        uint32_t code = 0;
        size_t digits = 0;
        while (digits < std::min(text.size(), MAX_DIGITS) && GetHexadecimalDigit(text[digits]) >= 0)
            code = code * 16 + GetHexadecimalDigit(text[digits++]);
        if (digits == 0) {
            name += text.front();
            text.remove_prefix(1);
            continue;
        }
        text.remove_prefix(digits);
        // One blank ends the number.
        if (!text.empty() && isCssBlank(text.front()))
            text.remove_prefix(1);
        // 0 and codes beyond 16 bits become the replacement character, as each escape adds just
        // one unit to the name.
        name += code > 0 && code < 0x10000 ? static_cast<char16_t>(code) : u'\xFFFD';
    }
    return name;
}

constexpr std::u16string_view NAMELESS_CLASS = u"NormalWeb";

// False for a selector that is more than an element and a class.
bool ReadSelector(std::u16string_view text, CssSelector& selector) {
    text = trimCss(text);
    selector.element = TakeName(text);
    std::transform(selector.element.begin(), selector.element.end(), selector.element.begin(),
                   toLowerAscii);
    while (!text.empty() && text.front() == u'.') {
        text.remove_prefix(1);
        selector.className = CssReader::ReadClassName(TakeName(text));
        if (selector.className.empty())
            selector.className = NAMELESS_CLASS;
    }
    // TakeName leaves what it can't take, so "a:hover", "ul li" and "*" fail here, and so does an
    // empty selector.
    return text.empty() && !(selector == CssSelector());
}

}  // namespace

std::u16string CssReader::ReadClassName(std::u16string_view attribute) {
    constexpr char16_t NO_BREAK_SPACE = 0xA0;
    std::u16string name(trimCss(attribute));
    std::replace(name.begin(), name.end(), NO_BREAK_SPACE, u' ');
    return name;
}

std::vector<CssRule> CssReader::ReadStyleSheet(std::u16string_view text) {
    // The views below point into this copy, which has to live as long as the loop; the rules copy
    // what they keep.
    const std::u16string sheet = RemoveComments(text);
    std::vector<CssRule> rules;
    std::u16string_view rest = sheet;
    while (!(rest = trimCss(rest)).empty()) {
        // Sheets may stand inside the marks of an HTML comment.
        for (const std::u16string_view mark : {u"<!--", u"-->"}) {
            if (rest.starts_with(mark))
                rest = trimCss(rest.substr(mark.size()));
        }
        // An at-rule may end with a semicolon, as "@import" does, or have a block, as "@media"
        // does. For other rules only the brace counts.
        const size_t start = findCssMark(rest, rest.starts_with(u'@') ? u"{;" : u"{");
        if (start == rest.npos)
            break;
        const std::u16string_view head = rest.substr(0, start);
        if (rest[start] == u';') {
            rest.remove_prefix(start + 1);
            continue;
        }
        rest.remove_prefix(start + 1);
        // Inner braces are counted, so the block of "@media" is skipped with all the rules inside
        // it.
        const size_t length = findCssMark(rest, u"}");
        if (length == rest.npos)
            break;
        const std::u16string_view block = rest.substr(0, length);
        rest.remove_prefix(length + 1);
        if (head.starts_with(u'@'))
            continue;

        CssRule rule;
        // Selectors are judged one by one: "p, a:hover" keeps the rule for "p" alone.
        for (const std::u16string_view part : splitCss(head, u",")) {
            if (CssSelector selector; ReadSelector(part, selector))
                rule.selectors.push_back(std::move(selector));
        }
        rule.declarations = ReadDeclarations(block);
        if (!rule.selectors.empty())
            rules.push_back(std::move(rule));
    }
    return rules;
}

CssDeclarations CssReader::ReadDeclarations(std::u16string_view text) {
    // Many styles may share them.
    constexpr size_t MAX_DECLARATIONS = 200;
    CssDeclarations declarations;
    const std::u16string plain = RemoveComments(text);
    // Semicolons in brackets or quotes don't split, which keeps "url(data:image/png;base64,...)"
    // whole.
    for (const std::u16string_view part : splitCss(plain, u";")) {
        const size_t colon = part.find(u':');
        if (colon == part.npos)
            continue;
        const CssProperty* property = findKeyword(CSS_PROPERTIES, trimCss(part.substr(0, colon)));
        if (!property)
            continue;
        // Unknown properties have been passed over by now and don't count towards the limit.
        if (declarations.size() == MAX_DECLARATIONS)
            break;
        std::u16string_view value = trimCss(part.substr(colon + 1));
        // The mark is cut off and gives no precedence: "red !important" is stored as "red".
        // Repeated properties are all kept, in their order.
        if (const size_t mark = value.rfind(u'!');
            mark != value.npos && isKeyword(trimCss(value.substr(mark + 1)), "important")) {
            value = trimCss(value.substr(0, mark));
        }
        declarations.push_back({*property, std::u16string(value)});
    }
    return declarations;
}

}  // namespace qro_write_filter
