#pragma once

#include <span>
#include <string_view>

#include "write/filter/docx/names/DocxValueNames.h"

namespace qro_write_filter {

// The word that an attribute has for a code: the first one in the table. Empty for a code without a
// word.
constexpr std::u16string_view GetValueWord(std::span<const value_names::ValueName> names,
                                           int code) {
    for (const value_names::ValueName& name : names) {
        if (name.value == code)
            return name.name;
    }
    return {};
}

// The same for a table in the order of the codes.
constexpr std::u16string_view GetValueWord(std::span<const std::u16string_view> names, int code) {
    const auto index = static_cast<size_t>(code);
    return index < names.size() ? names[index] : std::u16string_view();
}

}  // namespace qro_write_filter
