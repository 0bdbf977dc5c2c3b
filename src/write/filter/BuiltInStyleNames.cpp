/*
 * Gives a built-in style's name to the first spelling a file uses for it, remembering that
 * spelling so that a second one stays distinct.
 */
#include "write/filter/BuiltInStyleNames.h"

#include "write/model/styles/StyleManager.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_filter {

std::u16string BuiltInStyleNames::Find(const std::u16string& name, int type,
                                       const qro_write::StyleManager& styles) {
    const std::u16string builtIn = qro_write::StyleValue::FindStyleName(name);
    if (builtIn.empty())
        return name;
    const qro_write::Style* known = styles.GetStyle(styles.FindStyleByName(builtIn, true));
    // A style of another kind can't take the built-in's place.
    if (known && known->GetType() != type)
        return name;
    const std::u16string& owner = owners_.try_emplace(builtIn, name).first->second;
    if (owner == name)
        return builtIn;
    // The two swap names: if "Heading 1" already took "heading 1", a later "heading 1" becomes
    // "Heading 1".
    return name == builtIn ? owner : name;
}

}  // namespace qro_write_filter
