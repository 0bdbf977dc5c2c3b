#pragma once

#include <algorithm>
#include <cmath>

#include "common/renderer/Canvas.h"

namespace qro_drawing_ctrl {

// How many pixels one unit of the canvas becomes. Files that keep drawing as drawing have none, and
// get pictures as fine as they are printed.
inline float GetDeviceScale(qro_renderer::Canvas& canvas, float unitsPerInch) {
    const float scale = std::hypot(canvas.GetTrasnformIndex(0), canvas.GetTrasnformIndex(3));
    constexpr float PRINTED_RESOLUTION = 300;
    return canvas.GetBitmap() ? scale : std::max(scale, PRINTED_RESOLUTION / unitsPerInch);
}

}  // namespace qro_drawing_ctrl
