#pragma once

namespace qro_write {

struct ShapePositionValue {
    enum WrapType : int {
        INLINE = 0,
        SQUARE = 1,
        TIGHT = 2,
        BEHIND_TEXT = 3,
        IN_FRONT_OF_TEXT = 4,
        THROUGH = 5,
        TOP_AND_BOTTOM = 6,
    };

    // The sides on which text may flow.
    enum WrapText : int {
        BOTH_SIDES = 0,
        LEFT = 1,
        RIGHT = 2,
        LARGEST = 3,
    };
};

} // namespace qro_write
