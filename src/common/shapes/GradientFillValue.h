#pragma once

namespace qro_common {

// The kinds of gradients, and how tiles are mirrored.
struct GradientFillValue {
    enum GradientType : int {
        LINEAR = 0,
        CIRCLE = 1,
        RECT = 2,
        SHAPE = 3,
    };

    enum TileFilp : int {
        FLIP_NONE = 0,
        FLIP_X = 1,
        FLIP_Y = 2,
        FLIP_XY = 3,
    };
};

}  // namespace qro_common
