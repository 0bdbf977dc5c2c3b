#pragma once

#include <cmath>

#include "base/Saturate.h"

namespace qro_drawing_filter {

// Numbers in the units of DrawingML.

inline int ToEmu(float twips) {
    constexpr double EMU_PER_TWIP = 635;
    return qro_base::SaturateToInt(std::round(twips * EMU_PER_TWIP));
}

inline int ToPercentage(float fraction) {
    constexpr float WHOLE = 100000;
    return qro_base::SaturateToInt(std::round(fraction * WHOLE));
}

inline int ToAngle(float degrees) {
    constexpr float PARTS_PER_DEGREE = 60000;
    return qro_base::SaturateToInt(std::round(degrees * PARTS_PER_DEGREE));
}

}  // namespace qro_drawing_filter
