#pragma once

#include <string_view>
#include <vector>

namespace qro_write_filter {

constexpr bool isCssBlank(char16_t c) {
    return c == u' ' || c == u'\t' || c == u'\n' || c == u'\r' || c == u'\f';
}

// Without the blanks around it.
std::u16string_view trimCss(std::u16string_view text);

// The first of these characters that stands neither in quotes nor in brackets of any kind; npos
// without one.
size_t findCssMark(std::u16string_view text, std::u16string_view marks);

// The parts between such characters, without blanks around them. Empty parts are left out.
std::vector<std::u16string_view> splitCss(std::u16string_view text, std::u16string_view marks);

}  // namespace qro_write_filter
