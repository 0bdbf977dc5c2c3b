#pragma once

#include "common/shapes/Sp3DValue.h"

namespace qro_drawing_ctrl {

// The codes by which the effects of pictures know the bevels. Those that they lack look like the
// cool slant. Only the top bevel can be seen.
struct BevelConverter {
    using BevelStyle = qro_common::Sp3DValue::BevelStyle;

    static constexpr int ConvertBevel(BevelStyle top, int, int, BevelStyle, int, int) {
        using qro_common::Sp3DValue;
        switch (top) {
            case Sp3DValue::BEVEL_NONE:
                return 0;
            case Sp3DValue::BEVEL_CIRCLE:
                return 1;
            case Sp3DValue::BEVEL_RELAXED_INSET:
                return 2;
            case Sp3DValue::BEVEL_ANGLE:
                return 5;
            case Sp3DValue::BEVEL_SOFT_ROUND:
                return 6;
            default:
                return 4;
        }
    }
};

}  // namespace qro_drawing_ctrl
