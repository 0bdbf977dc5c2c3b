/*
 * Gives the winding directions and fill rules of paths fixed integer values, as unscoped enums
 * within PathType.
 */
#pragma once

namespace qro_graphics {

struct PathType {
    enum ENUM_DIRECTION : int { CLOCKWISE = 0, COUNTER_CLOCKWISE = 1 };
    enum ENUM_FILLTYPE : int {
        WINDING = 0,
        EVEN_ODD = 1,
        INVERSE_WINDING = 2,
        INVERSE_EVEN_ODD = 3
    };
};

}  // namespace qro_graphics
