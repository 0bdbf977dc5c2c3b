#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qro_write {
class Field;
}

namespace qro_write_filter {

// What a form field shows that has no text of its own, but a state in its data. Readers make it the
// result where nothing else stands.
struct FormState {
    static std::u16string MakeCheckBox(bool checked);
    // Without a choice, or with one that isn't there, the first entry shows.
    static std::u16string MakeDropDown(const std::vector<std::u16string>& entries,
                                       std::optional<int> chosen);

    // Whether a field has just that for its result, which writers leave out then: the data tell it.
    static bool IsWholeResult(const qro_write::Field& field, std::u16string_view state);
};

}  // namespace qro_write_filter
