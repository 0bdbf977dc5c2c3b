#pragma once

#include <optional>
#include <string>
#include <vector>

namespace qro_write_ctrl {

// A switch of a field's instruction, such as \* roman.
struct FieldSwitch {
    char16_t character = 0;  // behind the backslash
    std::optional<std::u16string> argument = {};
};

// In the order of the instruction.
using FieldArguments = std::vector<std::u16string>;
using FieldSwitches = std::vector<FieldSwitch>;

}  // namespace qro_write_ctrl
