/*
 * Finds out how the bytes of an HTML file are to be read, trying the surest sign first. A
 * byte-order mark decides at once; then come the "meta" tags, the XML declaration, a check of all
 * bytes for UTF-8, the requested encoding and at last windows-1252. Names found in the page pass
 * through FindEncoding, which replaces aliases and accepts only what has a fitting converter. The
 * steps share no state: each opens the file anew, except that the first bytes serve both the mark
 * and the declaration.
 */
#include "write/filter/html/read/HtmlEncoding.h"

#include <algorithm>
#include <string_view>
#include <vector>

#include "base/characters/BufferedReader.h"
#include "base/characters/Utf8.h"
#include "base/characters/Utf8Check.h"
#include "base/environment/Environment.h"
#include "base/io/FileInputStream.h"
#include "base/io/StoppableFileStream.h"
#include "write/filter/html/names/Keyword.h"
#include "write/filter/html/read/CssText.h"
#include "write/filter/html/read/HtmlTokenizer.h"

namespace qro_write_filter {

namespace {

constexpr const char* UTF_8 = "UTF-8";
constexpr const char* WINDOWS_1252 = "windows-1252";

struct ByteOrderMark {
    std::string_view bytes;
    const char* encoding;
};

constexpr ByteOrderMark BYTE_ORDER_MARKS[] = {
    {"\xEF\xBB\xBF", UTF_8},
    {"\xFE\xFF", "UTF-16BE"},
    {"\xFF\xFE", "UTF-16LE"},
};

// Pages say these names and mean another encoding, which has more characters.
struct Alias {
    std::string_view name;
    const char* encoding;
};

// The names are in lower case, as FindEncoding compares them exactly; its callers lower the text
// of the page first.
constexpr Alias ALIASES[] = {
    {"ascii", "windows-1252"},      {"us-ascii", "windows-1252"},
    {"iso-8859-1", "windows-1252"}, {"iso8859-1", "windows-1252"},
    {"latin1", "windows-1252"},     {"latin-1", "windows-1252"},
    {"iso-8859-9", "windows-1254"}, {"tis-620", "windows-874"},
    {"iso-8859-11", "windows-874"}, {"euc-kr", "ms949"},
    {"ks_c_5601-1987", "ms949"},    {"gb2312", "GBK"},
    {"shift_jis", "windows-31j"},   {"shift-jis", "windows-31j"},
    {"sjis", "windows-31j"},        {"x-sjis", "windows-31j"},
};

constexpr bool IsBlank(char c) {
    return c == ' ' || c == '\t' || c == '\n' || c == '\r' || c == '\f';
}

// Changes ASCII letters alone, whatever the locale is; other bytes stay.
std::string ToLowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    return lower;
}

// The word behind the name and "=", with or without quotes. Empty without one.
std::string_view FindValue(std::string_view tag, std::string_view name) {
    // A name without "=" or without a word behind it doesn't end the search, which goes on after
    // it. "text/html; charset=utf-8" gives "utf-8", as a view into the tag.
    for (size_t found = tag.find(name); found != tag.npos; found = tag.find(name, found)) {
        found += name.size();
        size_t start = found;
        while (start < tag.size() && IsBlank(tag[start]))
            ++start;
        if (start == tag.size() || tag[start] != '=')
            continue;
        ++start;
        while (start < tag.size() &&
               (IsBlank(tag[start]) || tag[start] == '"' || tag[start] == '\''))
            ++start;
        size_t end = start;
        while (end < tag.size() && !IsBlank(tag[end]) &&
               std::string_view("\"';/>").find(tag[end]) == std::string_view::npos) {
            ++end;
        }
        if (end > start)
            return tag.substr(start, end - start);
    }
    return {};
}

// Whether the encoding has the letters where the tag could be read so far. Pages name UTF-16, too,
// though they aren't in it.
bool HasPlainLetters(qro_base::ICharsetConverter& converter) {
    constexpr std::string_view TAG = "<meta";
    char16_t text[2 * TAG.size()];
    // UTF-16 takes two bytes for a unit, so the five bytes can't give five characters and the
    // length gives it away.
    const int64_t length = converter.ToUTF16(TAG.data(), TAG.size(), text, std::size(text));
    return length == static_cast<int64_t>(TAG.size()) && isKeyword({text, TAG.size()}, TAG);
}

// Empty for a name that can't be meant.
std::string FindEncoding(std::string_view charset) {
    if (charset.empty())
        return {};
    const auto* alias = std::find_if(std::begin(ALIASES), std::end(ALIASES),
                                     [&](const Alias& entry) { return entry.name == charset; });
    std::string name(alias != std::end(ALIASES) ? std::string_view(alias->encoding) : charset);
    auto* converters = qro_base::Environment::GetInstance()->GetCharsetConverterManager();
    // A name is dropped where there is no converter for it, or no manager to ask. "iso-8859-1" has
    // become "windows-1252" by now.
    const auto converter = converters ? converters->Create(name) : nullptr;
    return converter && HasPlainLetters(*converter) ? name : std::string();
}

// What the page says in a "meta" tag. Such a tag stands before the text, if need be behind long
// scripts and styles. Careless pages have it a little later.
std::string FindNamedEncoding(const std::string& path, const std::function<bool()>& isStopped) {
    constexpr unsigned long BUFFER_SIZE = 32768;
    constexpr unsigned long LATEST = 1024;
    // Has a character for each byte.
    qro_base::BufferedReader reader(new qro_base::StoppableFileStream(path, isStopped),
                                    WINDOWS_1252, BUFFER_SIZE);
    // Taken before the first token, as the difference to a later Available() shows how far the
    // reading has come.
    const unsigned long size = reader.Available();
    HtmlTokenizer tokenizer(reader);
    HtmlToken token;
    bool isStyleSheet = false;
    while (tokenizer.Next(token)) {
        // Blanks, style sheets and early text are passed over. Any other text beyond LATEST ends
        // the search, so that a long page needn't be read whole.
        if (token.kind == HtmlToken::TEXT && !isStyleSheet && !trimCss(token.text).empty() &&
            size - reader.Available() > LATEST)
            return {};
        // Set after the test above, which thus sees whether the token before opened a style sheet.
        isStyleSheet = token.kind == HtmlToken::START_TAG && token.name == u"style";
        if (token.kind != HtmlToken::START_TAG || token.name != u"meta")
            continue;
        for (const auto& [name, value] : token.attributes) {
            if (name != u"charset" && name != u"content")
                continue;
            // The content of a tag says "charset=" itself.
            const std::string text =
                (name == u"charset" ? "charset=" : "") + ToLowerCase(qro_base::ToUtf8(value));
            // A name that can't be used doesn't end the search: a later attribute or tag may have
            // a better one.
            if (std::string encoding = FindEncoding(FindValue(text, "charset")); !encoding.empty())
                return encoding;
        }
    }
    return {};
}

bool IsUtf8(const std::string& path, const std::function<bool()>& isStopped) {
    constexpr size_t BLOCK_SIZE = 32768;
    qro_base::StoppableFileStream file(path, isStopped);
    qro_base::Utf8Check check;
    std::vector<char> block(BLOCK_SIZE);
    size_t size = 0;
    // The last, empty read has to reach the check, too, as it marks the end of the text. Even an
    // empty file passes here once.
    do {
        size = file.Read(block.data(), block.size());
        check.Read({block.data(), size}, size == 0);
    } while (size > 0);
    return check.IsUtf8();
}

// Gives at most the first 1024 bytes, and nothing for a file that can't be opened.
std::string ReadHead(const std::string& path) {
    constexpr size_t SIZE = 1024;
    qro_base::FileInputStream file(path, false);
    std::string head(SIZE, '\0');
    head.resize(file.IsOpen() ? file.Read(head.data(), head.size()) : 0);
    return head;
}

}  // namespace

std::string findHtmlEncoding(const std::string& path, const std::string& requested,
                             const std::function<bool()>& isStopped) {
    const std::string head = ReadHead(path);
    for (const ByteOrderMark& mark : BYTE_ORDER_MARKS) {
        if (head.starts_with(mark.bytes))
            return mark.encoding;
    }
    if (std::string encoding = FindNamedEncoding(path, isStopped); !encoding.empty())
        return encoding;
    if (head.starts_with("<?xml")) {
        // Limits the search to the declaration, or to the whole head if no ">" is in it.
        const std::string declaration = ToLowerCase(head.substr(0, head.find('>')));
        if (std::string encoding = FindEncoding(FindValue(declaration, "encoding"));
            !encoding.empty()) {
            return encoding;
        }
    }
    // Comes before the requested encoding, which therefore counts only for files that fail this
    // check.
    if (IsUtf8(path, isStopped))
        return UTF_8;
    auto* converters = qro_base::Environment::GetInstance()->GetCharsetConverterManager();
    // A requested name without a converter gives way to windows-1252.
    return converters && converters->Create(requested) ? requested : WINDOWS_1252;
}

}  // namespace qro_write_filter
