/*
 * Looks a style up by the first characters of a name and gives it to the selection; an unknown
 * name or a negative length changes nothing.
 */
#include "write/ctrl/editing/formats/ChangeParagraphStyle.h"

#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

bool ChangeParagraphStyle::Edit(EditScope& scope, const std::u16string& name, int length) {
    if (length < 0)
        return false;
    const qro_write::StyleManager& styles = scope.GetSession().GetDocument()->GetStyleManager();
    // A length beyond the end of the name is cut to it.
    const std::u16string_view wanted =
        std::u16string_view(name).substr(0, static_cast<size_t>(length));
    // Built-in styles come first; the second search runs only when none has the name.
    const int builtIn = styles.FindStyleByName(wanted, true);
    const int style = builtIn >= 0 ? builtIn : styles.FindStyleByName(wanted, false);
    return style >= 0 && FormatModifier(scope).ModifyStyle(style);
}

}  // namespace qro_write_ctrl
