#pragma once

#include <algorithm>
#include <cmath>

namespace qro_drawing_filter {

// From the gain of a picture, which is 1 when nothing changes, to a contrast between -1 and 1.
inline float ConvertGainToContrast(float gain) {
    const float percent = std::trunc(gain <= 1 ? gain * 50 : 100 - 50 / gain);
    return (percent < 0 ? percent + 100 : std::min(percent, 100.0f)) / 100 * 2 - 1;
}

inline float ConvertContrastToGain(float contrast) {
    const float percent = (contrast + 1) * 50;
    return percent <= 50 ? percent / 50 : 50 / (100 - percent);
}

}  // namespace qro_drawing_filter
