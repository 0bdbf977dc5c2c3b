#pragma once

#include <string>
#include <string_view>

namespace qro_write {

// The built-in styles: the identifiers that DOC files give them, their names in documents and the
// names that users see.
struct StyleValue {
    static constexpr int STYLE_COUNT = 267;
    // The identifier of all other styles.
    static constexpr int USER_STYLE_ID = 4094;

    // Both are empty for an identifier that no built-in style has.
    static std::u16string GetStyleName(int id);
    static std::u16string GetUIName(int id);

    // By the exact name in documents; USER_STYLE_ID when it isn't a built-in one.
    static int GetStyleId(std::u16string_view name);
    // The built-in name that differs from this one at most in capitals; empty when there is none.
    static std::u16string FindStyleName(std::u16string_view name);
    // A name that isn't a built-in one is its own user-interface name.
    static std::u16string GetUIName(std::u16string_view name);
};

} // namespace qro_write
