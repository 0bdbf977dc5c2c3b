/*
 * Linear searches that turn words into codes and back; the first match wins, so the order of a
 * table decides which of several words is written.
 */
#include "write/filter/docx/names/DocxValueNames.h"

#include <algorithm>

namespace qro_write_filter::value_names {

int GetCode(ValueNames names, std::u16string_view word) {
    const auto found = std::ranges::find(names, word, &ValueName::name);
    return found != names.end() ? found->value : 0;
}

// An empty word gives 0 whatever the list holds; otherwise the result is the word's place.
int GetCode(NameList names, std::u16string_view word) {
    const auto found = std::ranges::find(names, word);
    return found != names.end() && !word.empty() ? static_cast<int>(found - names.begin()) : 0;
}

std::u16string_view GetWord(ValueNames names, int code) {
    const auto found = std::ranges::find(names, code, &ValueName::value);
    return found != names.end() ? found->name : std::u16string_view();
}

// A negative code becomes a huge size_t and fails the same bounds check as one past the end.
std::u16string_view GetWord(NameList names, int code) {
    const auto index = static_cast<size_t>(code);
    return index < names.size() ? names[index] : std::u16string_view();
}

}  // namespace qro_write_filter::value_names
