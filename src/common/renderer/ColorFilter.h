#pragma once

#include "common/renderer/RasterOpMode.h"

namespace qro_renderer {

// Combines every drawn colour with an ARGB colour; no filter while the mode is NONE.
struct ColorFilter {
    RasterOpMode::MODE mode = RasterOpMode::NONE;
    unsigned int color = 0;

    friend bool operator==(const ColorFilter&, const ColorFilter&) = default;
};

}  // namespace qro_renderer
