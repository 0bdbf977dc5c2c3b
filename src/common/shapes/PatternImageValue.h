/*
 * Numbers the preset patterns of a fill, from 0 for none up to 48, in a type of one byte.
 */
#pragma once

#include <cstdint>

namespace qro_common {

// The preset patterns, named as DrawingML names them.
struct PatternImageValue {
    enum STYLE : uint8_t {
        // PatternFill starts with this value.
        NONE = 0,
        // The number in a name is not its value: PCT5 is 1 and PCT50 is 7. The steps between the
        // names are uneven, so a percentage can't be calculated from the value.
        PCT5 = 1,
        PCT10 = 2,
        PCT20 = 3,
        PCT25 = 4,
        PCT30 = 5,
        PCT40 = 6,
        PCT50 = 7,
        PCT60 = 8,
        PCT70 = 9,
        PCT75 = 10,
        PCT80 = 11,
        PCT90 = 12,
        LT_DN_DIAG = 13,
        LT_UP_DIAG = 14,
        DK_DN_DIAG = 15,
        DK_UP_DIAG = 16,
        WD_DN_DIAG = 17,
        WD_UP_DIAG = 18,
        LT_VERT = 19,
        LT_HORZ = 20,
        NAR_VERT = 21,
        NAR_HORZ = 22,
        DK_VERT = 23,
        DK_HORZ = 24,
        DASH_DN_DIAG = 25,
        DASH_UP_DIAG = 26,
        DASH_HORZ = 27,
        DASH_VERT = 28,
        SM_CONFETTI = 29,
        LG_CONFETTI = 30,
        ZIG_ZAG = 31,
        WAVE = 32,
        DIAG_BRICK = 33,
        HORZ_BRICK = 34,
        WEAVE = 35,
        PLAID = 36,
        DIVOT = 37,
        DOT_GRID = 38,
        DOT_DMND = 39,
        SHINGLE = 40,
        TRELLIS = 41,
        SPHERE = 42,
        SM_GRID = 43,
        LG_GRID = 44,
        SM_CHECK = 45,
        LG_CHECK = 46,
        OPEN_DMND = 47,
        SOLID_DMND = 48,
    };
};

}  // namespace qro_common
