/*
 * Builds connector lines that start at the top left corner and end at the bottom right, apart from
 * one plain line that rises from bottom left to top right. Other directions are not handled here.
 * Adjustments place the inner legs as hundred-thousandths of width or height, and the curved forms
 * derive their Bezier control points from midpoints between those legs. The connectors carry
 * NO_FILL, because an open bent path would otherwise enclose a fillable area.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateBentConnector2(GeometryProperties* geometry) {
    // One fixed corner at the top right, so there is nothing to adjust.
    BuildPreset(geometry, {
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, NO_FILL, END,
    });
}

// The adjustment moves the vertical leg: at 50000 with width 800, x1 is 400. Values below 0 or
// above 100000 push the leg outside the box, and the line doubles back to reach its end.
void GeometryFactory::CreateBentConnector3(GeometryProperties* geometry) {
    enum { x1 };
    BuildPreset(geometry, {
        x1, MUL_DIV, w, adj1, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, LINE_TO, x1, b, LINE_TO, r, b, NO_FILL, END,
    });
}

// Leaves horizontally and arrives vertically. The first adjustment sets the vertical leg at x1 and
// the second the horizontal leg at y2.
void GeometryFactory::CreateBentConnector4(GeometryProperties* geometry) {
    enum { x1, x2, y2, y1 };
    BuildPreset(geometry, {
        x1, MUL_DIV, w, adj1, 100000,
        x2, ADD_DIV, x1, r, 2,
        y2, MUL_DIV, h, adj2, 100000,
        y1, ADD_DIV, t, y2, 2,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, LINE_TO, x1, y2, LINE_TO, r, y2, LINE_TO, r, b, NO_FILL, END,
    });
}

// The first and third adjustments place the two vertical legs, and the second places the
// horizontal leg between them. x3 may be smaller than x1, in which case the middle leg runs
// backwards.
void GeometryFactory::CreateBentConnector5(GeometryProperties* geometry) {
    enum { x1, x3, x2, y2, y1, y3 };
    BuildPreset(geometry, {
        x1, MUL_DIV, w, adj1, 100000,
        x3, MUL_DIV, w, adj3, 100000,
        x2, ADD_DIV, x1, x3, 2,
        y2, MUL_DIV, h, adj2, 100000,
        y1, ADD_DIV, t, y2, 2,
        y3, ADD_DIV, b, y2, 2,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, LINE_TO, x1, y2, LINE_TO, x3, y2, LINE_TO, x3, b,
        LINE_TO, r, b, NO_FILL, END,
    });
}

// The control points lie halfway along the top edge and halfway down the right edge, so the curve
// leaves horizontally and arrives vertically.
void GeometryFactory::CreateCurvedConnector2(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, CUBIC_BEZIER_TO, wd2, t, r, hd2, r, b, NO_FILL, END,
    });
}

// Two curves meet at (x2, vc). The control points on both sides of the join share x2, which keeps
// the tangent vertical there and avoids a kink.
void GeometryFactory::CreateCurvedConnector3(GeometryProperties* geometry) {
    enum { x2, x1, x3, y3 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, adj1, 100000,
        x1, ADD_DIV, l, x2, 2,
        x3, ADD_DIV, r, x2, 2,
        y3, MUL_DIV, h, 3, 4,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, CUBIC_BEZIER_TO, x1, t, x2, hd4, x2, vc,
        CUBIC_BEZIER_TO, x2, y3, x3, b, r, b, NO_FILL, END,
    });
}

// Three curves join at (x2, y1) and (x3, y4). With width and height 800 and both adjustments at
// 50000, the joins are (400, 200) and (600, 400). The neighbouring control points lie on a
// vertical line at the first join and a horizontal one at the second, so moving one without its
// partner would break the smooth bend.
void GeometryFactory::CreateCurvedConnector4(GeometryProperties* geometry) {
    enum { x2, x1, x3, x4, x5, y4, y1, y2, y3, y5 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, adj1, 100000,
        x1, ADD_DIV, l, x2, 2,
        x3, ADD_DIV, r, x2, 2,
        x4, ADD_DIV, x2, x3, 2,
        x5, ADD_DIV, x3, r, 2,
        y4, MUL_DIV, h, adj2, 100000,
        y1, ADD_DIV, t, y4, 2,
        y2, ADD_DIV, t, y1, 2,
        y3, ADD_DIV, y1, y4, 2,
        y5, ADD_DIV, b, y4, 2,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, CUBIC_BEZIER_TO, x1, t, x2, y2, x2, y1,
        CUBIC_BEZIER_TO, x2, y3, x4, y4, x3, y4, CUBIC_BEZIER_TO, x5, y4, r, y5, r, b, NO_FILL, END,
    });
}

// Four curves join at (x3, y1), (x1, y4) and (x6, y5). Both outer legs are placed by adjustments
// first, since x1 is the midpoint between them and x4 and x5 depend on x1 in turn.
void GeometryFactory::CreateCurvedConnector5(GeometryProperties* geometry) {
    enum { x3, x6, x1, x2, x4, x5, x7, y4, y1, y2, y3, y5, y6, y7 };
    BuildPreset(geometry, {
        x3, MUL_DIV, w, adj1, 100000,
        x6, MUL_DIV, w, adj3, 100000,
        x1, ADD_DIV, x3, x6, 2,
        x2, ADD_DIV, l, x3, 2,
        x4, ADD_DIV, x3, x1, 2,
        x5, ADD_DIV, x6, x1, 2,
        x7, ADD_DIV, x6, r, 2,
        y4, MUL_DIV, h, adj2, 100000,
        y1, ADD_DIV, t, y4, 2,
        y2, ADD_DIV, t, y1, 2,
        y3, ADD_DIV, y1, y4, 2,
        y5, ADD_DIV, b, y4, 2,
        y6, ADD_DIV, y5, y4, 2,
        y7, ADD_DIV, y5, b, 2,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, CUBIC_BEZIER_TO, x2, t, x3, y2, x3, y1,
        CUBIC_BEZIER_TO, x3, y3, x4, y4, x1, y4, CUBIC_BEZIER_TO, x5, y4, x6, y6, x6, y5,
        CUBIC_BEZIER_TO, x6, y7, x7, b, r, b, NO_FILL, END,
    });
}

void GeometryFactory::CreateLineInv(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        PATH,
        MOVE_TO, l, b, LINE_TO, r, t, END,
    });
}

// A single diagonal; direction changes have to come from outside this geometry.
void GeometryFactory::CreateStraightConnector1(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, b, NO_FILL, END,
    });
}

// clang-format on

}  // namespace qro_drawing
