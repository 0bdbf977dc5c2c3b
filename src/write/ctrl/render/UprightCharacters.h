#pragma once

#include <cstdint>

namespace qro_write_ctrl {

// How East Asian characters stand in lines that run down the page.

// False for those that turn with the line, such as brackets and dashes.
bool standsUpright(uint32_t character);
// Whether the character stands in the opposite corner of its square there.
constexpr bool changesCorner(uint32_t character) {
    return character == 0x3001 || character == 0x3002 || character == 0xFF0C || character == 0xFF0E;
}

}  // namespace qro_write_ctrl
