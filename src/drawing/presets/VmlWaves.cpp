/*
 * Draws waves from cubic curves whose points come from two shared formula lists, one for a single
 * wave and one for two in a row. A public method first adds its list and then the path, in that
 * order because the path refers to the formulas by number. a0 sets the height of the wave, and a1
 * slides the upper and lower edges apart sideways. CreateWaveVml and CreateDoubleWaveVml make a
 * closed outline with a text box, the others a pair of open lines.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

namespace {

// The factors 41/9 and 23/9 put the control points 32/9 of a0 to either side of the resting height
// g0. With a0 2700 they lie at 12300 and -6900, and the curve itself swings between about 0 and
// 5400.
void AddWaveFormulas(GeometryProperties* geometry) {
    // An a1 above 10800 moves the lower edge right: 12000 gives 0 to 19200 above and 2400 to 21600
    // below. With 9600 the two ranges change places. g31 and g32 bound the stretch that both edges
    // share.
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, g0, 41, 9,
        MUL_DIV, g0, 23, 9,
        ADD_SUB, 0, 0, g2,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, 21600, 0, g1,
        ADD_SUB, 21600, 0, g3,
        ADD_SUB, a1, 0, 10800,
        ADD_SUB, 21600, 0, a1,
        MUL_DIV, g8, 2, 3,
        // g10
        MUL_DIV, g8, 4, 3,
        MUL_DIV, g8, 2, 1,
        ADD_SUB, 21600, 0, g9,
        ADD_SUB, 21600, 0, g10,
        ADD_SUB, 21600, 0, g11,
        MUL_DIV, a1, 2, 3,
        MUL_DIV, a1, 4, 3,
        MUL_DIV, a1, 2, 1,
        ADD_SUB, 21600, 0, g15,
        ADD_SUB, 21600, 0, g16,
        // g20
        ADD_SUB, 21600, 0, g17,
        IF, g7, g14, 0,
        IF, g7, g13, g15,
        IF, g7, g12, g16,
        IF, g7, 21600, g17,
        IF, g7, 0, g20,
        IF, g7, g9, g19,
        IF, g7, g10, g18,
        IF, g7, g11, 21600,
        ADD_SUB, g24, 0, g21,
        // g30
        ADD_SUB, g4, 0, g0,
        MAX, g21, g25,
        MIN, g24, g28,
        MUL_DIV, g0, 2, 1,
        ADD_SUB, 21600, 0, g33,
        MID, g26, g27,
        MID, g24, g28,
        MID, g22, g23,
        MID, g21, g25,
    });
}

// Works like AddWaveFormulas, but splits an edge into two curves that join at g33 below and g40
// above. The joints come out the same in both branches of IF, since g16 is a1 again. With a1 12000
// they are at 12000 and 9600, the middles of 2400 to 21600 and 0 to 19200.
void AddDoubleWaveFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, g0, 41, 9,
        MUL_DIV, g0, 23, 9,
        ADD_SUB, 0, 0, g2,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, 21600, 0, g1,
        ADD_SUB, 21600, 0, g3,
        ADD_SUB, a1, 0, 10800,
        ADD_SUB, 21600, 0, a1,
        MUL_DIV, g8, 1, 3,
        // g10
        MUL_DIV, g8, 2, 3,
        MUL_DIV, g8, 4, 3,
        MUL_DIV, g8, 5, 3,
        MUL_DIV, g8, 2, 1,
        ADD_SUB, 21600, 0, g9,
        ADD_SUB, 21600, 0, g10,
        ADD_SUB, 21600, 0, g8,
        ADD_SUB, 21600, 0, g11,
        ADD_SUB, 21600, 0, g12,
        ADD_SUB, 21600, 0, g13,
        // g20
        MUL_DIV, a1, 1, 3,
        MUL_DIV, a1, 2, 3,
        MUL_DIV, a1, 4, 3,
        MUL_DIV, a1, 5, 3,
        MUL_DIV, a1, 2, 1,
        ADD_SUB, 21600, 0, g20,
        ADD_SUB, 21600, 0, g21,
        ADD_SUB, 21600, 0, g22,
        ADD_SUB, 21600, 0, g23,
        ADD_SUB, 21600, 0, g24,
        // g30
        IF, g7, g19, 0,
        IF, g7, g18, g20,
        IF, g7, g17, g21,
        IF, g7, g16, a1,
        IF, g7, g15, g22,
        IF, g7, g14, g23,
        IF, g7, 21600, g24,
        IF, g7, 0, g29,
        IF, g7, g9, g28,
        IF, g7, g10, g27,
        // g40
        IF, g7, g8, g8,
        IF, g7, g11, g26,
        IF, g7, g12, g25,
        IF, g7, g13, 21600,
        ADD_SUB, g36, 0, g30,
        ADD_SUB, g4, 0, g0,
        MAX, g30, g37,
        MIN, g36, g43,
        MUL_DIV, g0, 2, 1,
        ADD_SUB, 21600, 0, g48,
        // g50
        MID, g36, g43,
        MID, g30, g37,
    });
}

}  // namespace

// The upper edge runs from right to left and the lower one back, so that LINE_TO and CLOSE add the
// two sides without crossing. With a0 2700 the text box spans 5400 to 16200, between the swings of
// both edges.
void GeometryFactory::CreateWaveVml(GeometryProperties* geometry) {
    AddWaveFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, g31, g33, g32, g34,
        PATH,
        MOVE_TO, g28, g0,
        CURVE_TO, g27, g1, g26, g3, g25, g0,
        LINE_TO, g21, g4,
        CURVE_TO, g22, g5, g23, g6, g24, g4,
        CLOSE, END,
    });
}

// Goes round in the same direction as CreateWaveVml, with two curves to an edge.
void GeometryFactory::CreateDoubleWaveVml(GeometryProperties* geometry) {
    AddDoubleWaveFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, g46, g48, g47, g49,
        PATH,
        MOVE_TO, g43, g0,
        CURVE_TO, g42, g1, g41, g3, g40, g0, g39, g1, g38, g3, g37, g0,
        LINE_TO, g30, g4,
        CURVE_TO, g31, g5, g32, g6, g33, g4, g34, g5, g35, g6, g36, g4,
        CLOSE, END,
    });
}

// The upper edge of CreateWaveVml with its points in reverse order, so both lines run from left to
// right.
void GeometryFactory::CreateTextWave1Vml(GeometryProperties* geometry) {
    AddWaveFormulas(geometry);
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, g25, g0,
        CURVE_TO, g26, g3, g27, g1, g28, g0,
        MOVE_TO, g21, g4,
        CURVE_TO, g22, g5, g23, g6, g24, g4,
        END,
    });
}

// Both lines rise first from the left, as g3 and g5 are the higher control points.
void GeometryFactory::CreateTextWave3Vml(GeometryProperties* geometry) {
    AddDoubleWaveFormulas(geometry);
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, g37, g0,
        CURVE_TO, g38, g3, g39, g1, g40, g0, g41, g3, g42, g1, g43, g0,
        MOVE_TO, g30, g4,
        CURVE_TO, g31, g5, g32, g6, g33, g4, g34, g5, g35, g6, g36, g4,
        END,
    });
}

// Swaps the control heights of CreateTextWave3Vml, g1 with g3 and g5 with g6, so both lines dip
// first.
void GeometryFactory::CreateTextWave4Vml(GeometryProperties* geometry) {
    AddDoubleWaveFormulas(geometry);
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, g37, g0,
        CURVE_TO, g38, g1, g39, g3, g40, g0, g41, g1, g42, g3, g43, g0,
        MOVE_TO, g30, g4,
        CURVE_TO, g31, g6, g32, g5, g33, g4, g34, g6, g35, g5, g36, g4,
        END,
    });
}

// clang-format on

}  // namespace qro_drawing
