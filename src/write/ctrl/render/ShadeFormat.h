#pragma once

#include <cstdint>

namespace qro_write_ctrl {

// How a shading is painted. Colours are ARGB.
struct ShadeFormat {
    uint32_t color = 0;         // of the pattern, or of a plain fill
    uint32_t patternColor = 0;  // behind the pattern
    uint8_t pattern = 0;        // as in qro_write::Shade; 100 is a plain fill
    uint8_t alpha = 255;        // of `color`
    bool hasFill = false;       // whether anything is painted
    bool hasPattern = false;
};

}  // namespace qro_write_ctrl
