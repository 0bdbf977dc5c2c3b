#pragma once

#include <algorithm>
#include <string_view>

namespace qro_write_filter {

// A word of HTML or CSS and what it stands for. Tables of them serve reader and writer: where
// several words mean the same, the first one is written.
template <typename Value>
struct Keyword {
    std::string_view name;  // in lower case
    Value value;
};

constexpr char16_t toLowerAscii(char16_t c) {
    return c >= u'A' && c <= u'Z' ? static_cast<char16_t>(c - u'A' + u'a') : c;
}

// Whether a text is this word; the case of its letters doesn't count.
constexpr bool isKeyword(std::u16string_view text, std::string_view name) {
    return text.size() == name.size() &&
           std::equal(text.begin(), text.end(), name.begin(), [](char16_t c, char letter) {
               return toLowerAscii(c) == static_cast<unsigned char>(letter);
           });
}

// Null for a word that the table doesn't have.
template <typename Value, size_t N>
constexpr const Value* findKeyword(const Keyword<Value> (&table)[N], std::u16string_view text) {
    for (const Keyword<Value>& keyword : table) {
        if (isKeyword(text, keyword.name))
            return &keyword.value;
    }
    return nullptr;
}

// Empty for a value that no word stands for.
template <typename Value, size_t N>
constexpr std::string_view findKeywordName(const Keyword<Value> (&table)[N], const Value& value) {
    for (const Keyword<Value>& keyword : table) {
        if (keyword.value == value)
            return keyword.name;
    }
    return {};
}

}  // namespace qro_write_filter
