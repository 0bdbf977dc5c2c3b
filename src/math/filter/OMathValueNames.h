#pragma once

#include <span>
#include <string_view>

// The words that properties of equations have for values in files. The code of a word, in the
// document model, is its place in the list.
namespace qro_math_filter::value_names {

using ValueNames = std::span<const std::u16string_view>;

// clang-format off
inline constexpr std::u16string_view FRACTION_TYPE[] = {u"bar", u"lin", u"noBar", u"skw"};
inline constexpr std::u16string_view LIMIT_LOCATION[] = {u"undOvr", u"subSup"};
inline constexpr std::u16string_view POSITION[] = {u"bot", u"top"};
inline constexpr std::u16string_view BASE_JUSTIFICATION[] = {u"center", u"top", u"bottom"};
inline constexpr std::u16string_view COLUMN_JUSTIFICATION[] = {u"center", u"left", u"right"};
inline constexpr std::u16string_view BREAK_ON_BINARY_OPERATORS[] = {u"before", u"after", u"repeat"};
inline constexpr std::u16string_view BREAK_ON_BINARY_SUBTRACTION[] = {u"--", u"-+", u"+-"};
inline constexpr std::u16string_view DEFAULT_JUSTIFICATION[] =
    {u"centerGroup", u"center", u"left", u"right"};
inline constexpr std::u16string_view DELIMITER_SHAPE[] = {u"centered", u"match"};
inline constexpr std::u16string_view SCRIPT[] =
    {u"double-struck", u"fraktur", u"monospace", u"roman", u"sans-serif", u"script"};
inline constexpr std::u16string_view STYLE[] = {u"b", u"i", u"bi", u"p"};
// clang-format on

// 0 for an unknown word.
constexpr int GetCode(ValueNames names, std::u16string_view word) {
    for (size_t code = 0; code < names.size(); ++code) {
        if (names[code] == word)
            return static_cast<int>(code);
    }
    return 0;
}

// The word of code 0 for an unknown code.
constexpr std::u16string_view GetWord(ValueNames names, int code) {
    const auto index = static_cast<size_t>(code);
    return index < names.size() ? names[index] : names[0];
}

}  // namespace qro_math_filter::value_names
