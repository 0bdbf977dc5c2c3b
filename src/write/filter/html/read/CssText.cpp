/*
 * Cuts CSS text into trimmed views at marks outside quotes and brackets; no characters are copied,
 * so the text must outlive its parts.
 */
#include "write/filter/html/read/CssText.h"

#include <algorithm>

namespace qro_write_filter {

std::u16string_view trimCss(std::u16string_view text) {
    while (!text.empty() && isCssBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && isCssBlank(text.back()))
        text.remove_suffix(1);
    return text;
}

size_t findCssMark(std::u16string_view text, std::u16string_view marks) {
    // Marks are tested before brackets, so a brace can be the mark itself: in "a{b}c}" the mark
    // "}" is found at 5, behind the inner pair.
    int depth = 0;
    char16_t quote = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const char16_t c = text[i];
        // An escaped character counts neither as a mark nor as a quote or bracket.
        if (c == u'\\') {
            ++i;
        } else if (quote != 0) {
            // A quote that nobody closes ends with its line.
            if (c == quote || c == u'\n')
                quote = 0;
        } else if (depth == 0 && marks.find(c) != marks.npos) {
            return i;
        } else if (c == u'"' || c == u'\'') {
            quote = c;
        } else if (c == u'(' || c == u'[' || c == u'{') {
            ++depth;
        } else if (c == u')' || c == u']' || c == u'}') {
            // A closing bracket too many must not hide the marks after it.
            depth = std::max(depth - 1, 0);
        }
    }
    return text.npos;
}

std::vector<std::u16string_view> splitCss(std::u16string_view text, std::u16string_view marks) {
    std::vector<std::u16string_view> parts;
    while (!text.empty()) {
        // Without a mark the rest is the last part.
        const size_t end = std::min(findCssMark(text, marks), text.size());
        if (const std::u16string_view part = trimCss(text.substr(0, end)); !part.empty())
            parts.push_back(part);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

}  // namespace qro_write_filter
