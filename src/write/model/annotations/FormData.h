#pragma once

#include <compare>
#include <string>
#include <utility>
#include <vector>

namespace qro_write {

// The properties of a form field. Nothing here changes them: they are kept as the elements that
// DOCX files have for them, in their order.
struct FormElement {
    int depth;  // 0 for the outermost ones
    std::string name;
    std::vector<std::pair<std::string, std::u16string>> attributes;

    auto operator<=>(const FormElement&) const = default;
};

using FormData = std::vector<FormElement>;

// What stands in the text for a check box, off and on. Files have it in the properties only.
constexpr char16_t CHECK_BOXES[] = {u'\u2610', u'\u2612'};

}  // namespace qro_write
