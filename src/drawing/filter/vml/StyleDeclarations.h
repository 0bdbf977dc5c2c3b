#pragma once

#include <string_view>

#include "base/AKHashMap.h"

namespace qro_drawing_filter {

// From the names of style properties to VMLConstants::CSS.
using CssTable = qro_base::AKHashMap<char16_t, int>;

inline std::u16string_view TrimBlanks(std::u16string_view text) {
    constexpr std::u16string_view BLANKS = u" \t\r\n";
    const size_t start = text.find_first_not_of(BLANKS);
    return start == text.npos ? std::u16string_view()
                              : text.substr(start, text.find_last_not_of(BLANKS) - start + 1);
}

// Calls `apply` with the number and the value of each property of a style, in their order, without
// the blanks around them. A name that isn't in the table has the number -1, and a value without a
// name belongs to the property before it.
template <typename Apply>
void ForEachDeclaration(std::u16string_view style, const CssTable& css, Apply apply) {
    int property = -1;
    size_t start = 0;
    for (size_t end = 0; end <= style.size(); ++end) {
        if (end == style.size() || style[end] == u';') {
            if (const auto value = TrimBlanks(style.substr(start, end - start)); !value.empty())
                apply(property, value);
            start = end + 1;
        } else if (style[end] == u':') {
            const auto* found = css.FindNode(TrimBlanks(style.substr(start, end - start)));
            property = found ? found->value : -1;
            start = end + 1;
        }
    }
}

}  // namespace qro_drawing_filter
