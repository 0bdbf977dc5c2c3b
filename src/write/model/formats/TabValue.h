#pragma once

namespace qro_write {

struct TabValue {
    enum ALIGN : int {
        LEFT = 0,
        CENTER = 1,
        RIGHT = 2,
        DECIMAL = 3,
        BAR = 4,
        NUMBER = 5,
        // Takes away an inherited stop at its position.
        CLEAR = 6,
    };

    enum LEAD : int {
        NONE = 0,
        DOT = 1,
        HYPHEN = 2,
        UNDERSCORE = 3,
        HEAVY = 4,
        MIDDLE_DOT = 6,
    };
};

} // namespace qro_write
