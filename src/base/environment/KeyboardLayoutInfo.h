#pragma once

#include <cstdint>

namespace qro_base {

// The language of the current keyboard input: a Windows language id, 0 when none is set.
struct KeyboardLayoutInfo {
    uint32_t languageId = 0;
    bool rightToLeft = false;
};

}  // namespace qro_base
