#pragma once

namespace qro_drawing {

struct TextValue {
    // Where the text of a shape sits between its top and bottom.
    enum AnchorType : int {
        ANCHOR_TOP = 0,
        ANCHOR_MIDDLE = 1,
        ANCHOR_BOTTOM = 2,
        ANCHOR_TOP_CENTERED = 3,
        ANCHOR_MIDDLE_CENTERED = 4,
        ANCHOR_BOTTOM_CENTERED = 5,
        ANCHOR_TOP_BASELINE = 6,
        ANCHOR_BOTTOM_BASELINE = 7,
        ANCHOR_TOP_CENTERED_BASELINE = 8,
        ANCHOR_BOTTOM_CENTERED_BASELINE = 9,
        ANCHOR_DISTRIBUTED = 11,
    };

    enum WrapMode : int {
        WRAP_SQUARE = 0,
        WRAP_BY_POINTS = 1,
        WRAP_NONE = 2,
        WRAP_TOP_BOTTOM = 3,
        WRAP_THROUGH = 4,
    };
};

}  // namespace qro_drawing
