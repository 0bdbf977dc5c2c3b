/*
 * Describes stars and bursts as closed outlines in a 21600 by 21600 space and passes them, with
 * the caller's geometry, to BuildVmlPreset. The two irregular seals and the five-pointed star are
 * constants. The regular seals have fixed outer tips and move their inner corners with a0: g0,
 * 10800 less a0, is the inner radius, MUL_DIV scales it by a cosine or sine written as a fraction
 * of 32768, and ADD_SUB places the result on either side of the centre, 10800.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateIrregularSeal1Vml(GeometryProperties* geometry) {
    // Relative steps are mixed with absolute points, so moving a point also moves the one reached
    // from it by R_LINE_TO: 0,8615 plus 3722,3160 gives 3722,11775. The four sides of the text
    // rectangle pass through inner corners, such as 4627,7617 on the left and 5667,13937 at the
    // bottom, and should move with them.
    BuildVmlPreset(geometry, {
        TEXT, 4627, 6320, 16702, 13937,
        PATH,
        MOVE_TO, 10800, 5800,
        LINE_TO, 8352, 2295, 7312, 6320, 370, 2295, 4627, 7617, 0, 8615,
        R_LINE_TO, 3722, 3160,
        LINE_TO, 135, 14587,
        R_LINE_TO, 5532, -650,
        LINE_TO, 4762, 17617, 7715, 15627,
        R_LINE_TO, 770, 5973,
        LINE_TO, 10532, 14935,
        R_LINE_TO, 2715, 4802,
        LINE_TO, 14020, 14457,
        R_LINE_TO, 4125, 3638,
        LINE_TO, 16837, 12942,
        R_LINE_TO, 4763, 348,
        LINE_TO, 17607, 10475, 21097, 8137, 16702, 7315, 18380, 4457,
        R_LINE_TO, -4225, 868,
        LINE_TO, 14522, 0,
        CLOSE, END,
    });
}

// Built like the first seal. The text again takes its sides from inner corners: 5372 is 4502 plus
// 870, 6382 comes from 8550,6382, 14640 from 14640,14350 and 15935 from 12180,15935.
void GeometryFactory::CreateIrregularSeal2Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5372, 6382, 14640, 15935,
        PATH,
        MOVE_TO, 11462, 4342,
        LINE_TO, 9722, 1887, 8550, 6382, 4502, 3625,
        R_LINE_TO, 870, 4192,
        LINE_TO, 1172, 8270,
        R_LINE_TO, 2763, 3322,
        LINE_TO, 0, 12877,
        R_LINE_TO, 3330, 2493,
        LINE_TO, 1285, 17825,
        R_LINE_TO, 3520, 415,
        LINE_TO, 4917, 21600, 7527, 18125,
        R_LINE_TO, 1173, 1587,
        LINE_TO, 9872, 17370,
        R_LINE_TO, 1740, 1472,
        LINE_TO, 12180, 15935,
        R_LINE_TO, 2762, 1435,
        LINE_TO, 14640, 14350,
        R_LINE_TO, 4237, 1282,
        LINE_TO, 16380, 12310,
        R_LINE_TO, 1890, -1020,
        LINE_TO, 16985, 9402, 21600, 6645, 16380, 6532, 18007, 3172, 14525, 5777, 14790, 0,
        CLOSE, END,
    });
}

// 23170 of 32768 is about 0.7071, the cosine and sine of 45 degrees, so one product serves both
// axes. With a0 at 8100, g0 is 2700, g1 about 1909, and the inner corners lie at 8891 and 12709.
// The text fills the square between them. A larger a0 gives thinner spikes, and at 10800 the inner
// corners fall together in the centre.
void GeometryFactory::CreateSeal4Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 10800, 0, a0,
        MUL_DIV, g0, 23170, 32768,
        ADD_SUB, g1, 10800, 0,
        ADD_SUB, 10800, 0, g1,
        TEXT, g3, g3, g2, g2,
        PATH,
        MOVE_TO, 21600, 10800,
        LINE_TO, g2, g3, 10800, 0, g3, g3, 0, 10800, g3, g2, 10800, 21600, g2, g2,
        CLOSE, END,
    });
}

// The relative steps give the inner corners 6720,13405, then 10800,16581 and last 13320,8259,
// which mirrors 8280,8259 about the middle.
void GeometryFactory::CreateStarVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 6720, 8259, 14880, 15628,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, 8280, 8259, 0, 8259,
        R_LINE_TO, 6720, 5146,
        LINE_TO, 4200, 21600,
        R_LINE_TO, 6600, -5019,
        LINE_TO, 17400, 21600, 14880, 13405, 21600, 8259,
        R_LINE_TO, -8280, 0,
        CLOSE, END,
    });
}

// The inner corners lie halfway between tips, at 22.5 degrees from the axes: 30274 and 12540 stand
// for its cosine and sine. With a0 at 2700, g0 is 8100 and the first inner corner, g3,g6, is near
// 18283,7700. The path starts at the right-hand tip and goes upward first, with tips and inner
// corners in turn. g7 to g9 serve only the text square, whose corners lie on the inner circle at
// 45 degrees.
void GeometryFactory::CreateSeal8Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 10800, 0, a0,
        MUL_DIV, g0, 30274, 32768,
        MUL_DIV, g0, 12540, 32768,
        ADD_SUB, g1, 10800, 0,
        ADD_SUB, g2, 10800, 0,
        ADD_SUB, 10800, 0, g1,
        ADD_SUB, 10800, 0, g2,
        MUL_DIV, g0, 23170, 32768,
        ADD_SUB, g7, 10800, 0,
        ADD_SUB, 10800, 0, g7,
        TEXT, g9, g9, g8, g8,
        PATH,
        MOVE_TO, 21600, 10800,
        LINE_TO, g3, g6, 18436, 3163, g4, g5, 10800, 0, g6, g5, 3163, 3163, g5, g6, 0, 10800,
            g5, g4, 3163, 18436, g6, g3, 10800, 21600, g4, g3, 18436, 18436, g3, g4,
        CLOSE, END,
    });
}

// Inner corners at 11.25 and 33.75 degrees are enough, since the other fourteen follow by swapping
// x and y or changing sides. g1 to g4 are the distances, g5 to g8 add them to the centre and g9 to
// g12 subtract them in the same order, so g5 pairs with g9.
void GeometryFactory::CreateSeal16Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 10800, 0, a0,
        MUL_DIV, g0, 32138, 32768,
        MUL_DIV, g0, 6393, 32768,
        MUL_DIV, g0, 27246, 32768,
        MUL_DIV, g0, 18205, 32768,
        ADD_SUB, g1, 10800, 0,
        ADD_SUB, g2, 10800, 0,
        ADD_SUB, g3, 10800, 0,
        ADD_SUB, g4, 10800, 0,
        ADD_SUB, 10800, 0, g1,
        // g10
        ADD_SUB, 10800, 0, g2,
        ADD_SUB, 10800, 0, g3,
        ADD_SUB, 10800, 0, g4,
        MUL_DIV, g0, 23170, 32768,
        ADD_SUB, g13, 10800, 0,
        ADD_SUB, 10800, 0, g13,
        TEXT, g15, g15, g14, g14,
        PATH,
        MOVE_TO, 21600, 10800,
        LINE_TO, g5, g10, 20777, 6667, g7, g12, 18436, 3163, g8, g11, 14932, 822, g6, g9, 10800, 0,
            g10, g9, 6667, 822, g12, g11, 3163, 3163, g11, g12, 822, 6667, g9, g10, 0, 10800,
            g9, g6, 822, 14932, g11, g8, 3163, 18436, g12, g7, 6667, 20777, g10, g5, 10800, 21600,
            g6, g5, 14932, 20777, g8, g7, 18436, 18436, g7, g8, 20777, 14932, g5, g6,
        CLOSE, END,
    });
}

// The same scheme with three angles, 7.5, 22.5 and 37.5 degrees: distances in g1 to g6, the far
// side in g7 to g12 and the near side in g13 to g18. The text square comes last, so its guides
// don't disturb that numbering.
void GeometryFactory::CreateSeal24Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 10800, 0, a0,
        MUL_DIV, g0, 32488, 32768,
        MUL_DIV, g0, 4277, 32768,
        MUL_DIV, g0, 30274, 32768,
        MUL_DIV, g0, 12540, 32768,
        MUL_DIV, g0, 25997, 32768,
        MUL_DIV, g0, 19948, 32768,
        ADD_SUB, g1, 10800, 0,
        ADD_SUB, g2, 10800, 0,
        ADD_SUB, g3, 10800, 0,
        // g10
        ADD_SUB, g4, 10800, 0,
        ADD_SUB, g5, 10800, 0,
        ADD_SUB, g6, 10800, 0,
        ADD_SUB, 10800, 0, g1,
        ADD_SUB, 10800, 0, g2,
        ADD_SUB, 10800, 0, g3,
        ADD_SUB, 10800, 0, g4,
        ADD_SUB, 10800, 0, g5,
        ADD_SUB, 10800, 0, g6,
        MUL_DIV, g0, 23170, 32768,
        // g20
        ADD_SUB, g19, 10800, 0,
        ADD_SUB, 10800, 0, g19,
        TEXT, g21, g21, g20, g20,
        PATH,
        MOVE_TO, 21600, 10800,
        LINE_TO, g7, g14, 21232, 8005, g9, g16, 20153, 5400, g11, g18, 18437, 3163, g12, g17,
            16200, 1447, g10, g15, 13595, 368, g8, g13, 10800, 0, g14, g13, 8005, 368, g16, g15,
            5400, 1447, g18, g17, 3163, 3163, g17, g18, 1447, 5400, g15, g16, 368, 8005, g13, g14,
            0, 10800, g13, g8, 368, 13595, g15, g10, 1447, 16200, g17, g12, 3163, 18437, g18, g11,
            5400, 20153, g16, g9, 8005, 21232, g14, g7, 10800, 21600, g8, g7, 13595, 21232, g10, g9,
            16200, 20153, g12, g11, 18437, 18437, g11, g12, 20153, 16200, g9, g10, 21232, 13595,
            g7, g8,
        CLOSE, END,
    });
}

// Four angles, from 5.625 degrees in steps of 11.25, give the distances g1 to g8. Adding 8 to a
// distance's number gives its guide right of or below the centre, and adding 16 the one left of or
// above it: g1 leads to g9 and g17. A formula inserted among them would break this and every pair
// in the path.
void GeometryFactory::CreateSeal32Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 10800, 0, a0,
        MUL_DIV, g0, 32610, 32768,
        MUL_DIV, g0, 3212, 32768,
        MUL_DIV, g0, 31357, 32768,
        MUL_DIV, g0, 9512, 32768,
        MUL_DIV, g0, 28899, 32768,
        MUL_DIV, g0, 15447, 32768,
        MUL_DIV, g0, 25330, 32768,
        MUL_DIV, g0, 20788, 32768,
        ADD_SUB, g1, 10800, 0,
        // g10
        ADD_SUB, g2, 10800, 0,
        ADD_SUB, g3, 10800, 0,
        ADD_SUB, g4, 10800, 0,
        ADD_SUB, g5, 10800, 0,
        ADD_SUB, g6, 10800, 0,
        ADD_SUB, g7, 10800, 0,
        ADD_SUB, g8, 10800, 0,
        ADD_SUB, 10800, 0, g1,
        ADD_SUB, 10800, 0, g2,
        ADD_SUB, 10800, 0, g3,
        // g20
        ADD_SUB, 10800, 0, g4,
        ADD_SUB, 10800, 0, g5,
        ADD_SUB, 10800, 0, g6,
        ADD_SUB, 10800, 0, g7,
        ADD_SUB, 10800, 0, g8,
        MUL_DIV, g0, 23170, 32768,
        ADD_SUB, g25, 10800, 0,
        ADD_SUB, 10800, 0, g25,
        TEXT, g27, g27, g26, g26,
        PATH,
        MOVE_TO, 21600, 10800,
        LINE_TO, g9, g18, 21392, 8693, g11, g20, 20777, 6667, g13, g22, 19780, 4800, g15, g24,
            18436, 3163, g16, g23, 16800, 1820, g14, g21, 14932, 822, g12, g19, 12907, 208,
            g10, g17, 10800, 0, g18, g17, 8693, 208, g20, g19, 6667, 822, g22, g21, 4800, 1820,
            g24, g23, 3163, 3163, g23, g24, 1820, 4800, g21, g22, 822, 6667, g19, g20, 208, 8693,
            g17, g18, 0, 10800, g17, g10, 208, 12907, g19, g12, 822, 14932, g21, g14, 1820, 16800,
            g23, g16, 3163, 18436, g24, g15, 4800, 19780, g22, g13, 6667, 20777, g20, g11,
            8693, 21392, g18, g9, 10800, 21600, g10, g9, 12907, 21392, g12, g11, 14932, 20777,
            g14, g13, 16800, 19780, g16, g15, 18436, 18436, g15, g16, 19780, 16800, g13, g14,
            20777, 14932, g11, g12, 21392, 12907, g9, g10,
        CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
