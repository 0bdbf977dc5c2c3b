/*
 * Describes straight, bent and curved connector lines as token lists in a 21600 by 21600 space and
 * passes each, with the caller's geometry, to BuildVmlPreset. A list gives its formulas first,
 * then an open path from 0,0 to 21600,21600. Guides are known only by their position among the
 * formulas, so inserting or moving one changes what every later g number in that list means.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateStraightConnector1Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 21600,
        END,
    });
}

void GeometryFactory::CreateBentConnector2Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0,
        R_LINE_TO, 0, 21600,
        END,
    });
}

void GeometryFactory::CreateBentConnector3Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, g0, 0, g0, 21600, 21600, 21600,
        END,
    });
}

void GeometryFactory::CreateBentConnector4Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        MID, a0, w,
        MUL_DIV, a1, 1, 2,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, g0, 0, g0, g1, 21600, g1, 21600, 21600,
        END,
    });
}

// Runs across to a0, down to a1, across to a2, down to the bottom and across to the end, so a0 and
// a2 place the upright segments and a1 the level one.
void GeometryFactory::CreateBentConnector5Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        MUL_DIV, a1, 1, 2,
        MID, a0, a2,
        MID, a1, h,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, g0, 0, g0, g1, g2, g1, g2, 21600, 21600, 21600,
        END,
    });
}

void GeometryFactory::CreateCurvedConnector2Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        CURVE_TO, 10800, 0, 21600, 10800, 21600, 21600,
        END,
    });
}

// Two curves meet at g1,10800, with control points straight above and below the joint so that no
// kink shows. With a0 at 10800 the guides are 5400, 10800 and 16200.
void GeometryFactory::CreateCurvedConnector3Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        MID, a0, 0,
        VAL, a0,
        MID, a0, 21600,
        PATH,
        MOVE_TO, 0, 0,
        CURVE_TO, g0, 0, g1, 5400, g1, 10800, g1, 16200, g2, 21600, 21600, 21600,
        END,
    });
}

void GeometryFactory::CreateCurvedConnector4Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        MID, a0, 0,
        VAL, a0,
        MID, a0, 21600,
        MID, a0, g2,
        MID, g2, 21600,
        MID, a1, 0,
        MID, g5, 0,
        MID, a1, g5,
        VAL, a1,
        MID, a1, 21600,
        PATH,
        MOVE_TO, 0, 0,
        CURVE_TO, g0, 0, g1, g6, g1, g5, g1, g7, g3, g8, g2, g8, g4, g8, 21600, g9, 21600, 21600,
        END,
    });
}

// Four curves join at g2,g7, then g0,g10, then g5,g11. The midpoint of a0 and a2 has to come
// first, as g3 and g4 are computed from g0.
void GeometryFactory::CreateCurvedConnector5Vml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        MID, a0, a2,
        MID, a0, 0,
        VAL, a0,
        MID, a0, g0,
        MID, a2, g0,
        VAL, a2,
        MID, a2, 21600,
        MID, a1, 0,
        MID, g7, 0,
        MID, g7, a1,
        // g10
        VAL, a1,
        MID, a1, 21600,
        MID, g11, a1,
        MID, g11, 21600,
        PATH,
        MOVE_TO, 0, 0,
        CURVE_TO, g1, 0, g2, g8, g2, g7, g2, g9, g3, g10, g0, g10, g4, g10, g5, g12, g5, g11,
            g5, g13, g6, 21600, 21600, 21600,
        END,
    });
}

// clang-format on

}  // namespace qro_drawing
