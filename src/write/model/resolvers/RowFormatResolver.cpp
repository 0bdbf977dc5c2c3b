/*
 * Answers a row's height and its toggle properties from the stack of formats that the base class
 * keeps. The uppermost format with a height wins, while a toggle goes from the direct formats to
 * the groups.
 */
#include "write/model/resolvers/RowFormatResolver.h"

#include "text/formats/RunFormat.h"

namespace qro_write_filter {

const qro_write::RowHeight* RowFormatResolver::GetHeight() const {
    for (const Format* format : FromTop()) {
        if (format && format->HasHeight())
            return format->GetHeight();
    }
    return nullptr;
}

bool RowFormatResolver::GetToggleValue(ToggleGetter getter, int property, bool unset) const {
    if (GetFormats().empty())
        return false;
    if (!GetGroup(0).empty()) {
        if (const auto direct = GetAbsoluteToggle(GetGroup(0).back(), property, getter))
            return *direct;
    }
    return ResolveToggle(property, 0, unset, [&](Formats group) {
        return GetStyleToggleValue(getter, property, group, unset);
    });
}

bool RowFormatResolver::GetStyleToggleValue(ToggleGetter getter, int property, Formats group,
                                            bool unset) {
    using qro_text::RunFormat;
    bool value = unset;
    for (auto format = group.rbegin(); format != group.rend(); ++format) {
        // An off value does not end the walk, unlike in RunFormatResolver, so a format further
        // down can still switch the property on. With unset false, two inverting formats give
        // false, but one inverting format above an on gives true.
        if (!*format || !(*format)->IsMarked(property))
            continue;
        const int toggle = ((*format)->*getter)();
        if (toggle == RunFormat::TOGGLE_ON)
            return true;
        if (toggle == RunFormat::TOGGLE_INVERTED)
            value = !value;
    }
    return value;
}

}  // namespace qro_write_filter
