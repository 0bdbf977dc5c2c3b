#pragma once

#include <string_view>

#include "base/AKHashMap.h"

namespace qro_drawing_filter {

// From the names of style properties to VMLConstants::CSS.
using CssTable = qro_base::AKHashMap<char16_t, int>;

// Calls `apply` with the number and the value of each property of a style, in their order. Nothing
// is trimmed. A name that isn't in the table has the number -1, and a value without a name belongs
// to the property before it.
template <typename Apply>
void ForEachDeclaration(std::u16string_view style, const CssTable& css, Apply apply) {
    int property = -1;
    size_t start = 0;
    for (size_t end = 0; end <= style.size(); ++end) {
        if (end == style.size() || style[end] == u';') {
            if (end > start)
                apply(property, style.substr(start, end - start));
            start = end + 1;
        } else if (style[end] == u':') {
            const auto* found = css.FindNode(style.substr(start, end - start));
            property = found ? found->value : -1;
            start = end + 1;
        }
    }
}

}  // namespace qro_drawing_filter
