/*
 * Gives each style of the manager an identifier that no other style has. The constructor does all
 * the work once and stores the results by style index; Get only looks them up.
 */
#include "write/filter/docx/write/styles/StyleIds.h"

#include <unordered_set>

#include "base/characters/Utf8.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

// Styles from files keep what they had: documents and macros know them by it.
StyleIds::StyleIds(const qro_write::StyleManager& styles) : ids_(styles.GetStyleCount()) {
    std::unordered_set<std::u16string> taken;
    // Styles that aren't installed claim their identifiers first, so an installed one that wants
    // the same gets the number.
    for (const bool installed : {false, true}) {
        for (int index = 0; index < styles.GetStyleCount(); ++index) {
            const qro_write::Style& style = *styles.GetStyle(index);
            if (style.GetInstalled() != installed)
                continue;
            const std::u16string wanted =
                style.GetStyleId().empty() ? u"Style" : style.GetStyleId();
            std::u16string id = wanted;
            // If "Title" is taken, "Title1" is tried next, then "Title2".
            for (int number = 1; !taken.insert(id).second; ++number)
                id = wanted + qro_base::ToUtf16(std::to_string(number));
            ids_[index] = std::move(id);
        }
    }
}

const std::u16string& StyleIds::Get(int styleIndex) const {
    static const std::u16string none;
    return styleIndex >= 0 && styleIndex < static_cast<int>(ids_.size()) ? ids_[styleIndex] : none;
}

}  // namespace qro_write_filter
