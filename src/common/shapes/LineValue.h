/*
 * Numbers the settings of a line: its compound, dash, cap and join styles and the heads at its
 * ends.
 */
#pragma once

namespace qro_common {

// The settings of a line, named as DrawingML names them.
struct LineValue {
    // Zero is a real setting in each enum, so a zeroed value reads as CAP_RND or JOIN_BEVEL and
    // not as unset.
    enum CompoundStyle : int {
        COMPOUND_SNG = 0,
        COMPOUND_DBL = 1,
        COMPOUND_THICK_THIN = 2,
        COMPOUND_THIN_THICK = 3,
        COMPOUND_TRI = 4,
    };

    enum DashStyle : int {
        DASH_SOLID = 0,
        DASH_SYS_DASH = 1,
        DASH_SYS_DOT = 2,
        DASH_SYS_DASH_DOT = 3,
        DASH_SYS_DASH_DOT_DOT = 4,
        DASH_DOT = 5,
        DASH_DASH = 6,
        DASH_LG_DASH = 7,
        DASH_DASH_DOT = 8,
        DASH_LG_DASH_DOT = 9,
        DASH_LG_DASH_DOT_DOT = 10,
    };

    enum CapStyle : int {
        CAP_RND = 0,
        CAP_SQ = 1,
        CAP_FLAT = 2,
    };

    enum JoinStyle : int {
        JOIN_BEVEL = 0,
        JOIN_MITER = 1,
        JOIN_ROUND = 2,
    };

    enum ArrowHead : int {
        ARROW_HEAD_NONE = 0,
        ARROW_HEAD_ARROW = 1,
        ARROW_HEAD_STEALTH = 2,
        ARROW_HEAD_DIAMOND = 3,
        ARROW_HEAD_OVAL = 4,
        ARROW_HEAD_TRIANGLE = 5,
    };

    // Length and width are separate enums, so one head can combine them freely, such as
    // ARROW_LENGTH_LG with ARROW_WIDTH_SM.
    enum ArrowLength : int {
        ARROW_LENGTH_SM = 0,
        ARROW_LENGTH_MED = 1,
        ARROW_LENGTH_LG = 2,
    };

    enum ArrowWidth : int {
        ARROW_WIDTH_SM = 0,
        ARROW_WIDTH_MED = 1,
        ARROW_WIDTH_LG = 2,
    };
};

}  // namespace qro_common
