#pragma once

#include <cmath>

#include "base/Saturate.h"

namespace qro_drawing_filter {

// In which DrawingML counts. Percentages are whole at 100000, and a twip has 635 EMU.
constexpr double WHOLE = 100000;
constexpr double EMU_PER_TWIP = 635;

inline int ToEmu(float twips) {
    return qro_base::SaturateToInt(std::round(twips * EMU_PER_TWIP));
}

inline int ToPercentage(float fraction) {
    return qro_base::SaturateToInt(std::round(fraction * WHOLE));
}

inline int ToAngle(float degrees) {
    constexpr float PARTS_PER_DEGREE = 60000;
    return qro_base::SaturateToInt(std::round(degrees * PARTS_PER_DEGREE));
}

}  // namespace qro_drawing_filter
