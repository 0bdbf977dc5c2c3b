#pragma once

namespace qro_write {

// What the position of a floating table, text frame or shape is measured from.
struct AnchorValue {
    enum TYPE : int {
        COLUMN = 0,
        CHARACTER = 1,
        MARGIN = 2,
        PAGE = 3,
        INSIDE_MARGIN = 4,
        LEFT_MARGIN = 5,
        OUTSIDE_MARGIN = 6,
        RIGHT_MARGIN = 7,
        BOTTOM_MARGIN = 8,
        TOP_MARGIN = 9,
        LINE = 10,
        PARAGRAPH = 11,
    };

    // Alignments that take the place of an offset.
    enum X_ALIGNMENT : int {
        X_NONE = -1,
        X_LEFT = 0,
        X_CENTER = 1,
        X_RIGHT = 2,
        X_INSIDE = 3,
        X_OUTSIDE = 4,
    };
    enum Y_ALIGNMENT : int {
        Y_NONE = -1,
        Y_INLINE = 0,
        Y_TOP = 1,
        Y_CENTER = 2,
        Y_BOTTOM = 3,
        Y_INSIDE = 4,
        Y_OUTSIDE = 5,
    };
};

} // namespace qro_write
