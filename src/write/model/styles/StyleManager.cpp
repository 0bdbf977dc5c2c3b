/*
 * Keeps the table of styles free of duplicates in name and built-in flag, and searches it by name,
 * by contents or by link.
 */
#include "write/model/styles/StyleManager.h"

namespace qro_write {

int StyleManager::AddStyle(const Style& style) {
    // A full table still accepts a style that it already has, which may then become the default.
    if (GetStyleCount() >= MAXIMUM_STYLE_COUNT && styles_.Find(style) < 0)
        return -1;
    const int index = styles_.Register(style);
    // NONE is 5 and has no place among the four defaults, where at() would throw.
    if (style.GetDefault() && style.GetType() < Style::TYPE_COUNT)
        SetDefaultStyleIndex(style.GetType(), index);
    return index;
}

int StyleManager::FindStyleByContents(const Style& style) const {
    const int count = GetStyleCount();
    for (int index = 0; index < count; ++index) {
        if (*styles_.Get(index) == style)
            return index;
    }
    return -1;
}

int StyleManager::FindStyleByName(std::u16string_view name, bool builtIn) const {
    Style style;
    // Cuts the name at its first null character; without one, find gives npos and the whole name
    // stays.
    style.SetName(std::u16string(name.substr(0, name.find(u'\0'))));
    style.SetBuiltIn(builtIn);
    return styles_.Find(style);
}

// Documents name it in different ways.
int StyleManager::FindLinkedStyle(const Style& style) const {
    if (style.GetLink().empty())
        return -1;
    // Style ids go before names, and within each, styles that aren't marked as installed go first.
    for (const auto getName : {&Style::GetStyleId, &Style::GetName}) {
        for (const bool installed : {false, true}) {
            for (int index = 0; index < GetStyleCount(); ++index) {
                const Style& other = *GetStyle(index);
                if (other.GetInstalled() == installed && (other.*getName)() == style.GetLink())
                    return index;
            }
        }
    }
    return -1;
}

const Style* StyleManager::GetStyle(int index) const {
    return index >= 0 && index < GetStyleCount() ? styles_.Get(index) : nullptr;
}

} // namespace qro_write
