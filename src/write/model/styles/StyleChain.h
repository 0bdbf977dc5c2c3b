#pragma once

#include <type_traits>
#include <vector>

#include "write/model/styles/StyleManager.h"

namespace qro_write {

// Visits a style and the styles that it is based on, the given one first. Files may base a style on
// itself, so the walk ends before the first style that it has seen already. A visitor that answers
// a bool ends the walk by answering false.
template <typename Visitor>
void ForEachInStyleChain(const StyleManager& styles, int styleIndex, Visitor&& visit) {
    std::vector<bool> visited(styles.GetStyleCount());
    for (const Style* style = styles.GetStyle(styleIndex); style && !visited[styleIndex];
         style = styles.GetStyle(styleIndex)) {
        visited[styleIndex] = true;
        if constexpr (std::is_same_v<std::invoke_result_t<Visitor&, const Style&>, bool>) {
            if (!visit(*style))
                return;
        } else {
            visit(*style);
        }
        styleIndex = style->GetBasedOnStyleIndex();
    }
}

} // namespace qro_write
