#include "write/filter/html/read/HtmlEncoding.h"

#include <algorithm>

#include "base/environment/Environment.h"
#include "write/filter/html/names/Keyword.h"

namespace qro_write_filter {

namespace {

constexpr const char* UTF_8 = "UTF-8";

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

std::string ToLowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    return lower;
}

void RemoveComments(std::string& head) {
    size_t start = 0;
    while ((start = head.find("<!--", start)) != std::string::npos) {
        const size_t end = head.find("-->", start);
        head.erase(start, end == std::string::npos ? end : end - start + 3);
    }
}

// The word behind the name and "=", with or without quotes. Empty without one.
std::string_view FindValue(std::string_view tag, std::string_view name) {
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
    const auto converter = converters ? converters->Create(name) : nullptr;
    return converter && HasPlainLetters(*converter) ? name : std::string();
}

}  // namespace

std::string findHtmlEncoding(std::string_view head) {
    for (const ByteOrderMark& mark : BYTE_ORDER_MARKS) {
        if (head.starts_with(mark.bytes))
            return mark.encoding;
    }
    std::string text = ToLowerCase(head.substr(0, HTML_HEAD_SIZE));
    RemoveComments(text);
    for (size_t start = text.find("<meta"); start != text.npos; start = text.find("<meta", start)) {
        const size_t end = std::min(text.find('>', start), text.size());
        const std::string_view tag = std::string_view(text).substr(start, end - start);
        if (std::string encoding = FindEncoding(FindValue(tag, "charset")); !encoding.empty())
            return encoding;
        start = end;
    }
    if (text.starts_with("<?xml")) {
        const std::string_view declaration = std::string_view(text).substr(0, text.find('>'));
        if (std::string encoding = FindEncoding(FindValue(declaration, "encoding"));
            !encoding.empty()) {
            return encoding;
        }
    }
    return UTF_8;
}

}  // namespace qro_write_filter
