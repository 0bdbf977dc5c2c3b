#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

namespace qro_write {

// A switch of a field's instruction, such as \* roman.
struct FieldSwitch {
    char16_t character = 0;  // behind the backslash
    std::optional<std::u16string> argument = {};
};

// In the order of the instruction.
using FieldArguments = std::vector<std::u16string>;
using FieldSwitches = std::vector<FieldSwitch>;

// The first switch with this character, null without one.
inline const FieldSwitch* findSwitch(const FieldSwitches& switches, char16_t character) {
    const auto found =
        std::find_if(switches.begin(), switches.end(),
                     [character](const FieldSwitch& item) { return item.character == character; });
    return found != switches.end() ? &*found : nullptr;
}

// Whether fields of a kind know a switch, and whether it takes an argument. All kinds know the
// general ones.
bool isFieldSwitch(int type, char16_t character, bool& takesArgument);

}  // namespace qro_write
