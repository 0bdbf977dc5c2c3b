#pragma once

namespace qro_renderer {

// The settings of lines. Numbers are kept by callers and must not change.
struct StrokeType {
    enum CAP : int { BUTT_CAP = 0, ROUND_CAP = 1, SQUARE_CAP = 2 };
    enum JOIN : int { MITER_JOIN = 0, ROUND_JOIN = 1, BEVEL_JOIN = 2 };

    enum TYPE : int {
        UNSET = 0,  // this and NO_LINE draw nothing
        NO_LINE = 1,
        WORDS = 2,
        SOLID = 3,
        DOT = 4,
        DASH = 5,
        LONG_DASH = 6,
        DASH_DOT = 7,
        DASH_DOT_DOT = 8,
        CUSTOM = 9,  // takes the path effect of the attribute
        DASH_SMALL_GAP = 10,
        BORDER_DASH = 11,
        HEAVY_SOLID = 12,  // the heavy types are drawn 1.5 times as wide
        HEAVY_DOT = 13,
        HEAVY_DASH = 14,
        HEAVY_LONG_DASH = 15,
        HEAVY_DASH_DOT = 16,
        HEAVY_BORDER_DASH = 17,
        HEAVY_DASH_DOT_DOT = 18,
        DASH_DOT_STROKED = 19,
        SHAPE_SYS_DASH = 20,
        SHAPE_SYS_DOT = 21,
        SHAPE_SYS_DASH_DOT = 22,
        SHAPE_SYS_DASH_DOT_DOT = 23,
        SHAPE_DOT = 24,
        SHAPE_DASH = 25,
        SHAPE_LONG_DASH = 26,
        SHAPE_DASH_DOT = 27,
        SHAPE_LONG_DASH_DOT = 28,
        SHAPE_LONG_DASH_DOT_DOT = 29,
        SHAPE_DOUBLE = 30,
        DOUBLE = 31,
        TRIPLE = 32,
        THICK_THIN = 33,
        THIN_THICK = 34,
        THIN_THICK_THIN = 35,
        WAVE = 36,  // waves are drawn from tiles
        DOUBLE_WAVE = 37,
        HEAVY_WAVE = 38
    };

    enum COMPOUNDSTYLE : int {
        SINGLE_LINE = 1,
        DOUBLE_LINE = 2,
        THICK_THIN_LINE = 3,
        THIN_THICK_LINE = 4,
        TRIPLE_LINE = 5
    };

    enum ARROW_HEAD : int {
        NO_ARROW = 0,
        OPEN_ARROW = 1,
        STEALTH_ARROW = 2,
        DIAMOND_ARROW = 3,
        OVAL_ARROW = 4,
        TRIANGLE_ARROW = 5
    };
    enum ARROW_LENGTH : int { SHORT_ARROW = 0, MEDIUM_LENGTH_ARROW = 1, LONG_ARROW = 2 };
    enum ARROW_WIDTH : int { NARROW_ARROW = 0, MEDIUM_WIDTH_ARROW = 1, WIDE_ARROW = 2 };
};

}  // namespace qro_renderer
