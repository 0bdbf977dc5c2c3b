#pragma once

namespace qro_common {

// Where something sits in a rectangle: top left to bottom right.
struct RectAlignmentValue {
    enum Alignment : int {
        TL = 0,
        T = 1,
        TR = 2,
        L = 3,
        CTR = 4,
        R = 5,
        BL = 6,
        B = 7,
        BR = 8,
    };
};

}  // namespace qro_common
