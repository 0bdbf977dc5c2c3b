/*
 * Builds text warp presets, as a list of formulas followed by a path, in a square of 21600 units.
 * Formulas are numbered g0, g1 and so on by their place in the list, so inserting or removing one
 * shifts the later numbers that other formulas and the path use. ADD_SUB is its first operand plus
 * the second minus the third, MUL_DIV the first times the second over the third, and IF yields its
 * second operand when the first is above zero, else its third. Except for the single circle of
 * CreateTextArchUpCurveVml, a path draws the upper guide of the text, then the lower.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateTextPlainTextVml(GeometryProperties* geometry) {
    // Above 10800, a0 shortens both lines and slides the lower one right: 14400 gives 0 to 14400
    // above and 7200 to 21600 below. Under 10800 the slide is mirrored: 7200 gives 7200 to 21600
    // above and 0 to 14400 below. At 10800 both have full width.
    BuildVmlPreset(geometry, {
        ADD_SUB, a0, 0, 10800,
        MUL_DIV, a0, 2, 1,
        ADD_SUB, 21600, 0, g1,
        ADD_SUB, 0, 0, g2,
        ADD_SUB, 21600, 0, g3,
        IF, g0, g3, 0,
        IF, g0, 21600, g1,
        IF, g0, 0, g2,
        IF, g0, g4, 21600,
        MID, g5, g6,
        // g10
        MID, g8, g5,
        MID, g7, g8,
        MID, g6, g7,
        ADD_SUB, g6, 0, g5,
        PATH,
        MOVE_TO, g7, 0,
        LINE_TO, g8, 0,
        MOVE_TO, g5, 21600,
        LINE_TO, g6, 21600,
        END,
    });
}

// The corners are cut by a0. The relative line goes on from x = 7200 to 14400, which leaves the
// middle third flat on both sides.
void GeometryFactory::CreateTextStopVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, 7200, 0,
        R_LINE_TO, 7200, 0,
        LINE_TO, 21600, g0,
        MOVE_TO, 0, g1,
        LINE_TO, 7200, 21600,
        R_LINE_TO, 7200, 0,
        LINE_TO, 21600, g1,
        END,
    });
}

// Only the upper line bends, rising from a0 at the sides to 0 in the middle. The flat lower line
// is also split at 10800.
void GeometryFactory::CreateTextTriangleVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g1, 10800, 0,
        ADD_SUB, 21600, 0, g1,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, 10800, 0, 21600, g0,
        MOVE_TO, 0, 21600,
        R_LINE_TO, 10800, 0,
        LINE_TO, 21600, 21600,
        END,
    });
}

// The upper line stays flat at 0, and the lower one drops from a0 at the sides to 21600 in the
// middle.
void GeometryFactory::CreateTextTriangleInvertedVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g1, 10800, 0,
        ADD_SUB, 21600, 0, g1,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 10800, 0, 21600, 0,
        MOVE_TO, 0, g0,
        LINE_TO, 10800, 21600, 21600, g0,
        END,
    });
}

// Both lines rise by a0 towards the middle, so the text keeps one height. With a0 5400 that is
// 16200, from 5400 to 21600 at the sides and from 0 to 16200 in the middle.
void GeometryFactory::CreateTextChevronVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g2, 10800, 0,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, 10800, 0, 21600, g0,
        MOVE_TO, 0, 21600,
        LINE_TO, 10800, g1, 21600, 21600,
        END,
    });
}

// Here a0 is the text height itself. With 16200 the upper line dips from 0 to 5400 and the lower
// one from 16200 to 21600.
void GeometryFactory::CreateTextChevronInvertedVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g2, 10800, 0,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 10800, g1, 21600, 0,
        MOVE_TO, 0, g0,
        LINE_TO, 10800, 21600, 21600, g0,
        END,
    });
}

// The upper line is inset by a0 at both ends, 7200 to 14400 for an a0 of 7200, and shrinks to a
// point at 10800.
void GeometryFactory::CreateTextFadeUpVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, 21600, 0, g2,
        ADD_SUB, g1, 21600, g0,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g1, 0,
        MOVE_TO, 0, 21600,
        R_LINE_TO, 21600, 0,
        END,
    });
}

// Both lines climb by a0 to the right and stay parallel: with a0 12000 the text is 9600 high at
// either end.
void GeometryFactory::CreateTextSlantUpVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g2, 10800, 0,
        MUL_DIV, g1, 1, 2,
        ADD_SUB, g4, 10800, 0,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, 21600, 0,
        MOVE_TO, 0, 21600,
        LINE_TO, 21600, g1,
        END,
    });
}

// The text narrows to the right between two straight lines. With a0 9600, g1 is 12000 and g2 3000,
// so the height falls from 18600 to 9600.
void GeometryFactory::CreateTextCanUpVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        MUL_DIV, g1, 1, 4,
        MUL_DIV, a0, 1, 2,
        MUL_DIV, g2, 1, 2,
        ADD_SUB, g3, 10800, 0,
        ADD_SUB, g4, 10800, 0,
        ADD_SUB, g0, 21600, g2,
        MUL_DIV, g7, 1, 2,
        PATH,
        MOVE_TO, 0, g2,
        LINE_TO, 21600, 0,
        MOVE_TO, 0, 21600,
        LINE_TO, 21600, g0,
        END,
    });
}

// Two full ellipses of height a0, one at the top and one at the bottom, both walked over their
// upper point first. With a0 13500 and h 21600 the lower one spans 8100 to 21600. g2 and g3 count
// back from h but the path ends at a literal 21600, so the two agree when h is 21600.
void GeometryFactory::CreateTextRingInsideVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, h, 0, g1,
        ADD_SUB, h, 0, a0,
        ADD_SUB, g2, 0, g1,
        PATH,
        MOVE_TO, 0, g1,
        ELLIPTICAL_QUADRANT_Y, 10800, 0, 21600, g1, 10800, g0, 0, g1,
        MOVE_TO, 0, g2,
        ELLIPTICAL_QUADRANT_Y, 10800, g3, 21600, g2, 10800, 21600, 0, g2,
        END,
    });
}

// The same ellipses as in CreateTextRingInsideVml, walked the other way round: from the left end
// through the lower point first.
void GeometryFactory::CreateTextRingOutsideVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, h, 0, g1,
        ADD_SUB, h, 0, a0,
        ADD_SUB, g2, 0, g1,
        PATH,
        MOVE_TO, 0, g1,
        ELLIPTICAL_QUADRANT_Y, 10800, g0, 21600, g1, 10800, 0, 0, g1,
        MOVE_TO, 0, g2,
        ELLIPTICAL_QUADRANT_Y, 10800, 21600, 21600, g2, 10800, g3, 0, g2,
        END,
    });
}

// The arc starts at -a0, and its sweep g14 is brought into the range from -360 to 0 degrees. For
// a0 180, g9 is positive, so g10 is 2 * 180 + 180 = 540; taking off 360 twice gives 180 and then
// -180, a half circle. One subtraction would leave that case positive.
void GeometryFactory::CreateTextArchUpCurveVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a1,
        VAL, a0,
        ADD_SUB, 0, 0, a0,
        SUMANGLE, a0, 0, 180,
        SUMANGLE, a0, 0, 90,
        MUL_DIV, g4, 2, 1,
        SUMANGLE, a0, 90, 0,
        MUL_DIV, g6, 2, 1,
        ABS, a0,
        SUMANGLE, g8, 0, 90,
        // g10
        IF, g9, g7, g5,
        SUMANGLE, g10, 0, 360,
        IF, g10, g11, g10,
        SUMANGLE, g12, 0, 360,
        IF, g12, g13, g12,
        ADD_SUB, 0, 0, g14,
        VAL, 10800,
        COS, 10800, a0,
        SIN, 10800, a0,
        ADD_SUB, g17, 10800, 0,
        // g20
        ADD_SUB, g18, 10800, 0,
        ADD_SUB, 10800, 0, g17,
        IF, g9, 0, 21600,
        ADD_SUB, 10800, 0, g18,
        PATH,
        ANGLE_ELLIPSE, 10800, 10800, 10800, 10800, g2, g14,
        END,
    });
}

// The lower control points lie outside the square, but the curve doesn't: with a0 9600 it starts
// at 18000, its control points are at 22800, and its middle is a quarter of the first plus three
// quarters of the second, 21600.
void GeometryFactory::CreateTextCurveUpVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 3, 4,
        MUL_DIV, a0, 5, 4,
        MUL_DIV, a0, 3, 8,
        MUL_DIV, a0, 1, 8,
        ADD_SUB, 21600, 0, g3,
        ADD_SUB, g4, 21600, 0,
        MUL_DIV, a0, 1, 2,
        MUL_DIV, g5, 1, 2,
        ADD_SUB, g7, g8, 0,
        // g10
        MUL_DIV, a0, 7, 8,
        MUL_DIV, g5, 1, 3,
        ADD_SUB, g1, g2, 0,
        ADD_SUB, g12, g0, 0,
        MUL_DIV, g13, 1, 4,
        ADD_SUB, g11, 14400, g14,
        PATH,
        MOVE_TO, 0, g0,
        CURVE_TO, 7200, g2, 14400, g1, 21600, 0,
        MOVE_TO, 0, g5,
        CURVE_TO, 7200, g6, 14400, g6, 21600, g5,
        END,
    });
}

// Both lines sag by a0 in the middle, so the height there equals that at the sides, 21600 - a0.
void GeometryFactory::CreateTextCascadeDownVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, a0,
        MUL_DIV, g1, 1, 2,
        ADD_SUB, g2, 10800, 0,
        PATH,
        MOVE_TO, 0, 0,
        ELLIPTICAL_QUADRANT_Y, 10800, g0, 21600, 0,
        MOVE_TO, 0, g1,
        ELLIPTICAL_QUADRANT_Y, 10800, 21600, 21600, g1,
        END,
    });
}

// A cubic curve covers three quarters of the way to its control points, hence the factor 4/3: with
// a0 8100 they lie at 10800 and the upper line reaches 8100. The lower line mirrors it.
void GeometryFactory::CreateTextDeflateVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        MUL_DIV, a0, 4, 3,
        ADD_SUB, 21600, 0, g0,
        VAL, a0,
        ADD_SUB, 21600, 0, a0,
        PATH,
        MOVE_TO, 0, 0,
        CURVE_TO, 7200, g0, 14400, g0, 21600, 0,
        MOVE_TO, 0, 21600,
        CURVE_TO, 7200, g1, 14400, g1, 21600, 21600,
        END,
    });
}

// Subtracting 7200 makes up for the curve's ends at 21600, so that its middle lands on a0: for
// 14400 the control points are at 12000, and 5400 + 9000 is 14400.
void GeometryFactory::CreateTextDeflateBottomVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        MUL_DIV, a0, 4, 3,
        ADD_SUB, g0, 0, 7200,
        VAL, a0,
        MUL_DIV, a0, 2, 3,
        ADD_SUB, g3, 7200, 0,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0,
        MOVE_TO, 0, 21600,
        CURVE_TO, 7200, g1, 14400, g1, 21600, 21600,
        END,
    });
}

// clang-format on

}  // namespace qro_drawing
