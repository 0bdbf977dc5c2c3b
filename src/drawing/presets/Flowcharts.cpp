/*
 * Builds flowchart symbols, mostly from outlines on small unit grids that stretch to the shape's
 * size, so the coordinates read as simple fractions. Formulas are used mainly to place the text
 * rectangle inside the outline, and for curved symbols also the rim points. None of the shapes
 * takes adjustments. Symbols with inner lines are split into a fill-only path, the inner lines,
 * and an outline-only path, so that the inner lines are never filled and the outline is stroked
 * just once.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateFlowChartAlternateProcess(GeometryProperties* geometry) {
    enum { x2, y2, il, ir, ib };
    BuildPreset(geometry, {
        x2, ADD_SUB, r, 0, ssd6,
        y2, ADD_SUB, b, 0, ssd6,
        il, MUL_DIV, ssd6, 29289, 100000,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, il,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, l, ssd6, ANGLE_ARC_TO, ssd6, ssd6, cd2, cd4, LINE_TO, x2, t,
        ANGLE_ARC_TO, ssd6, ssd6, _3cd4, cd4, LINE_TO, r, y2, ANGLE_ARC_TO, ssd6, ssd6, 0, cd4,
        LINE_TO, ssd6, b, ANGLE_ARC_TO, ssd6, ssd6, cd4, cd4, CLOSE, END,
    });
}

// The outline passes through the centre (1, 1) twice, which makes two triangles joined at their
// tips out of one closed path.
void GeometryFactory::CreateFlowChartCollate(GeometryProperties* geometry) {
    enum { ir, ib };
    BuildPreset(geometry, {
        ir, MUL_DIV, w, 3, 4,
        ib, MUL_DIV, h, 3, 4,
        TEXT, wd4, hd4, ir, ib,
        PATH, 2, 2,
        MOVE_TO, 0, 0, LINE_TO, 2, 0, LINE_TO, 1, 1, LINE_TO, 2, 2, LINE_TO, 0, 2, LINE_TO, 1, 1,
        CLOSE, END,
    });
}

// 2700000 is 45 degrees in 60000ths, so idx and idy give the rim point on the diagonal and the
// text rectangle is inscribed in the ellipse. The rim is drawn as four quarter arcs starting from
// the left.
void GeometryFactory::CreateFlowChartConnector(GeometryProperties* geometry) {
    enum { idx, idy, il, ir, it, ib };
    BuildPreset(geometry, {
        idx, COS, wd2, 2700000,
        idy, SIN, hd2, 2700000,
        il, ADD_SUB, hc, 0, idx,
        ir, ADD_SUB, hc, idx, 0,
        it, ADD_SUB, vc, 0, idy,
        ib, ADD_SUB, vc, idy, 0,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, vc, ANGLE_ARC_TO, wd2, hd2, cd2, cd4, ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4,
        ANGLE_ARC_TO, wd2, hd2, 0, cd4, ANGLE_ARC_TO, wd2, hd2, cd4, cd4, CLOSE, END,
    });
}

// On a diamond, the points a quarter and three quarters along each axis lie on the slanted sides,
// so the text rectangle touches the outline at its corners.
void GeometryFactory::CreateFlowChartDecision(GeometryProperties* geometry) {
    enum { ir, ib };
    BuildPreset(geometry, {
        ir, MUL_DIV, w, 3, 4,
        ib, MUL_DIV, h, 3, 4,
        TEXT, wd4, hd4, ir, ib,
        PATH, 2, 2,
        MOVE_TO, 0, 1, LINE_TO, 1, 0, LINE_TO, 2, 1, LINE_TO, 1, 2, CLOSE, END,
    });
}

// The half ellipse starts at the top centre and sweeps 180 degrees clockwise to the bottom centre.
// Only the right side is curved, so text is inset there and at top and bottom but starts at the
// left edge.
void GeometryFactory::CreateFlowChartDelay(GeometryProperties* geometry) {
    enum { idx, idy, ir, it, ib };
    BuildPreset(geometry, {
        idx, COS, wd2, 2700000,
        idy, SIN, hd2, 2700000,
        ir, ADD_SUB, hc, idx, 0,
        it, ADD_SUB, vc, 0, idy,
        ib, ADD_SUB, vc, idy, 0,
        TEXT, l, it, ir, ib,
        PATH,
        MOVE_TO, l, t, LINE_TO, hc, t, ANGLE_ARC_TO, wd2, hd2, _3cd4, cd2, LINE_TO, l, b, CLOSE,
        END,
    });
}

// The right arc has radii 1 and 3 on the 6 by 6 grid, so it bulges from x = 5 exactly to the edge
// at 6. Text keeps to the middle four sixths, between the point and the arc.
void GeometryFactory::CreateFlowChartDisplay(GeometryProperties* geometry) {
    enum { x2 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, 5, 6,
        TEXT, wd6, t, x2, b,
        PATH, 6, 6,
        MOVE_TO, 0, 3, LINE_TO, 1, 0, LINE_TO, 5, 0, ANGLE_ARC_TO, 1, 3, _3cd4, cd2, LINE_TO, 1, 6,
        CLOSE, END,
    });
}

// Text stops at 17322 of 21600, where the wavy edge begins on the right. The control point at
// 23922 lies below the grid, but a Bezier curve is only pulled towards it, and this one stays
// inside the box.
void GeometryFactory::CreateFlowChartDocument(GeometryProperties* geometry) {
    enum { y1, y2 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, 17322, 21600,
        y2, MUL_DIV, h, 20172, 21600,
        TEXT, l, t, r, y1,
        PATH, 21600, 21600,
        MOVE_TO, 0, 0, LINE_TO, 21600, 0, LINE_TO, 21600, 17322,
        CUBIC_BEZIER_TO, 10800, 17322, 10800, 23922, 0, 20172, CLOSE, END,
    });
}

// At half height the triangle spans exactly a quarter to three quarters of the width, so the text
// rectangle takes that span and the lower half.
void GeometryFactory::CreateFlowChartExtract(GeometryProperties* geometry) {
    enum { x2 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, 3, 4,
        TEXT, wd4, vc, x2, b,
        PATH, 2, 2,
        MOVE_TO, 0, 2, LINE_TO, 1, 0, LINE_TO, 2, 2, CLOSE, END,
    });
}

// The slant takes one fifth of the width on each side, and the text avoids both fifths.
void GeometryFactory::CreateFlowChartInputOutput(GeometryProperties* geometry) {
    enum { x3, x4, x5, x6 };
    BuildPreset(geometry, {
        x3, MUL_DIV, w, 2, 5,
        x4, MUL_DIV, w, 3, 5,
        x5, MUL_DIV, w, 4, 5,
        x6, MUL_DIV, w, 9, 10,
        TEXT, wd5, t, x5, b,
        PATH, 5, 5,
        MOVE_TO, 0, 5, LINE_TO, 1, 0, LINE_TO, 5, 0, LINE_TO, 4, 5, CLOSE, END,
    });
}

// The inner lines lie an eighth in from the left and top, and text starts beyond them. They use an
// 8 by 8 grid while the box uses 1 by 1; both scale to the same size, so they line up.
void GeometryFactory::CreateFlowChartInternalStorage(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, wd8, hd8, r, b,
        PATH, 1, 1,
        MOVE_TO, 0, 0, LINE_TO, 1, 0, LINE_TO, 1, 1, LINE_TO, 0, 1, CLOSE, NO_STROKE, END,
        PATH, 8, 8,
        MOVE_TO, 1, 0, LINE_TO, 1, 8, MOVE_TO, 0, 1, LINE_TO, 8, 1, NO_FILL, END,
        PATH, 1, 1,
        MOVE_TO, 0, 0, LINE_TO, 1, 0, LINE_TO, 1, 1, LINE_TO, 0, 1, CLOSE, NO_FILL, END,
    });
}

// The body outline shows only the back of the lid. The second path adds the front rim, sweeping
// from right to left through the lower half. That rim reaches 2 of 6 grid rows, which is why text
// starts at a third of the height.
void GeometryFactory::CreateFlowChartMagneticDisk(GeometryProperties* geometry) {
    enum { y3 };
    BuildPreset(geometry, {
        y3, MUL_DIV, h, 5, 6,
        TEXT, l, hd3, r, y3,
        PATH, 6, 6,
        MOVE_TO, 0, 1, ANGLE_ARC_TO, 3, 1, cd2, cd2, LINE_TO, 6, 5, ANGLE_ARC_TO, 3, 1, 0, cd2,
        CLOSE, NO_STROKE, END,
        PATH, 6, 6,
        MOVE_TO, 6, 1, ANGLE_ARC_TO, 3, 1, 0, cd2, NO_FILL, END,
        PATH, 6, 6,
        MOVE_TO, 0, 1, ANGLE_ARC_TO, 3, 1, cd2, cd2, LINE_TO, 6, 5, ANGLE_ARC_TO, 3, 1, 0, cd2,
        CLOSE, NO_FILL, END,
    });
}

// A disk laid on its side: the second path draws the hidden-side curve of the right end cap. It
// bulges left to x = 4 of 6, so the text ends at two thirds of the width.
void GeometryFactory::CreateFlowChartMagneticDrum(GeometryProperties* geometry) {
    enum { x2 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, 2, 3,
        TEXT, wd6, t, x2, b,
        PATH, 6, 6,
        MOVE_TO, 1, 0, LINE_TO, 5, 0, ANGLE_ARC_TO, 1, 3, _3cd4, cd2, LINE_TO, 1, 6,
        ANGLE_ARC_TO, 1, 3, cd4, cd2, CLOSE, NO_STROKE, END,
        PATH, 6, 6,
        MOVE_TO, 5, 6, ANGLE_ARC_TO, 1, 3, cd4, cd2, NO_FILL, END,
        PATH, 6, 6,
        MOVE_TO, 1, 0, LINE_TO, 5, 0, ANGLE_ARC_TO, 1, 3, _3cd4, cd2, LINE_TO, 1, 6,
        ANGLE_ARC_TO, 1, 3, cd4, cd2, CLOSE, NO_FILL, END,
    });
}

// The last arc stops early at ang1, the angle of the box diagonal. That point of the ellipse is at
// height ib, so the following line to (r, ib) is horizontal and forms the top of the tail. Using
// 45 degrees instead would fit only when width and height are equal.
void GeometryFactory::CreateFlowChartMagneticTape(GeometryProperties* geometry) {
    enum { idx, idy, il, ir, it, ib, ang1 };
    BuildPreset(geometry, {
        idx, COS, wd2, 2700000,
        idy, SIN, hd2, 2700000,
        il, ADD_SUB, hc, 0, idx,
        ir, ADD_SUB, hc, idx, 0,
        it, ADD_SUB, vc, 0, idy,
        ib, ADD_SUB, vc, idy, 0,
        ang1, ATAN2, w, h,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, hc, b, ANGLE_ARC_TO, wd2, hd2, cd4, cd4, ANGLE_ARC_TO, wd2, hd2, cd2, cd4,
        ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4, ANGLE_ARC_TO, wd2, hd2, 0, ang1, LINE_TO, r, ib,
        LINE_TO, r, b, CLOSE, END,
    });
}

// The top edge rises from one fifth down on the left to the top right corner, so text starts below
// its lowest point.
void GeometryFactory::CreateFlowChartManualInput(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, l, hd5, r, b,
        PATH, 5, 5,
        MOVE_TO, 0, 1, LINE_TO, 5, 0, LINE_TO, 5, 5, LINE_TO, 0, 5, CLOSE, END,
    });
}

// The sides slope in by a fifth towards the bottom, and text is limited to the width of the
// narrower bottom edge.
void GeometryFactory::CreateFlowChartManualOperation(GeometryProperties* geometry) {
    enum { x3, x4 };
    BuildPreset(geometry, {
        x3, MUL_DIV, w, 4, 5,
        x4, MUL_DIV, w, 9, 10,
        TEXT, wd5, t, x3, b,
        PATH, 5, 5,
        MOVE_TO, 0, 0, LINE_TO, 5, 0, LINE_TO, 4, 5, LINE_TO, 1, 5, CLOSE, END,
    });
}

// The triangle points down, so its wide part, and with it the text, is in the upper half.
void GeometryFactory::CreateFlowChartMerge(GeometryProperties* geometry) {
    enum { x2 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, 3, 4,
        TEXT, wd4, t, x2, vc,
        PATH, 2, 2,
        MOVE_TO, 0, 0, LINE_TO, 2, 0, LINE_TO, 1, 2, CLOSE, END,
    });
}

// Three stacked pages. In the filled path, each rear page is only the strip that shows beyond the
// page in front, so the areas do not overlap. In the stroked path those strips are left open, so
// no line is drawn along the hidden edges. The last path traces the whole silhouette but is
// neither filled nor stroked. Text is confined to the front page.
void GeometryFactory::CreateFlowChartMultidocument(GeometryProperties* geometry) {
    enum { y2, y8, x3, x4, x5 };
    BuildPreset(geometry, {
        y2, MUL_DIV, h, 3675, 21600,
        y8, MUL_DIV, h, 20782, 21600,
        x3, MUL_DIV, w, 9298, 21600,
        x4, MUL_DIV, w, 12286, 21600,
        x5, MUL_DIV, w, 18595, 21600,
        TEXT, l, y2, x5, y8,
        PATH, 21600, 21600,
        MOVE_TO, 0, 20782, CUBIC_BEZIER_TO, 9298, 23542, 9298, 18022, 18595, 18022,
        LINE_TO, 18595, 3675, LINE_TO, 0, 3675, CLOSE, MOVE_TO, 1532, 3675, LINE_TO, 1532, 1815,
        LINE_TO, 20000, 1815, LINE_TO, 20000, 16252,
        CUBIC_BEZIER_TO, 19298, 16252, 18595, 16352, 18595, 16352, LINE_TO, 18595, 3675, CLOSE,
        MOVE_TO, 2972, 1815, LINE_TO, 2972, 0, LINE_TO, 21600, 0, LINE_TO, 21600, 14392,
        CUBIC_BEZIER_TO, 20800, 14392, 20000, 14467, 20000, 14467, LINE_TO, 20000, 1815, CLOSE,
        NO_STROKE, END,
        PATH, 21600, 21600,
        MOVE_TO, 0, 3675, LINE_TO, 18595, 3675, LINE_TO, 18595, 18022,
        CUBIC_BEZIER_TO, 9298, 18022, 9298, 23542, 0, 20782, CLOSE, MOVE_TO, 1532, 3675,
        LINE_TO, 1532, 1815, LINE_TO, 20000, 1815, LINE_TO, 20000, 16252,
        CUBIC_BEZIER_TO, 19298, 16252, 18595, 16352, 18595, 16352, MOVE_TO, 2972, 1815,
        LINE_TO, 2972, 0, LINE_TO, 21600, 0, LINE_TO, 21600, 14392,
        CUBIC_BEZIER_TO, 20800, 14392, 20000, 14467, 20000, 14467, NO_FILL, END,
        PATH, 21600, 21600,
        MOVE_TO, 0, 20782, CUBIC_BEZIER_TO, 9298, 23542, 9298, 18022, 18595, 18022,
        LINE_TO, 18595, 16352, CUBIC_BEZIER_TO, 18595, 16352, 19298, 16252, 20000, 16252,
        LINE_TO, 20000, 14467, CUBIC_BEZIER_TO, 20000, 14467, 20800, 14392, 21600, 14392,
        LINE_TO, 21600, 0, LINE_TO, 2972, 0, LINE_TO, 2972, 1815, LINE_TO, 1532, 1815,
        LINE_TO, 1532, 3675, LINE_TO, 0, 3675, CLOSE, NO_STROKE, NO_FILL, END,
    });
}

// The short bar is on a 5 by 5 grid at row 4. At four fifths of the height the triangle runs from
// two fifths to three fifths of the width, so the bar ends exactly on its sides.
void GeometryFactory::CreateFlowChartOfflineStorage(GeometryProperties* geometry) {
    enum { x4 };
    BuildPreset(geometry, {
        x4, MUL_DIV, w, 3, 4,
        TEXT, wd4, t, x4, vc,
        PATH, 2, 2,
        MOVE_TO, 0, 0, LINE_TO, 2, 0, LINE_TO, 1, 2, CLOSE, NO_STROKE, END,
        PATH, 5, 5,
        MOVE_TO, 2, 4, LINE_TO, 3, 4, NO_FILL, END,
        PATH, 2, 2,
        MOVE_TO, 0, 0, LINE_TO, 2, 0, LINE_TO, 1, 2, CLOSE, NO_FILL, END,
    });
}

// The point takes the lowest fifth of the height, and text stops where it begins.
void GeometryFactory::CreateFlowChartOffpageConnector(GeometryProperties* geometry) {
    enum { y1 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, 4, 5,
        TEXT, l, t, r, y1,
        PATH, 10, 10,
        MOVE_TO, 0, 0, LINE_TO, 10, 0, LINE_TO, 10, 8, LINE_TO, 5, 10, LINE_TO, 0, 8, CLOSE, END,
    });
}

// The right arc sweeps by -10800000, minus 180 degrees, so it curves into the shape, while the
// left one sweeps forward and bulges out. With a positive sign the right side would bulge beyond
// the box.
void GeometryFactory::CreateFlowChartOnlineStorage(GeometryProperties* geometry) {
    enum { x2 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, 5, 6,
        TEXT, wd6, t, x2, b,
        PATH, 6, 6,
        MOVE_TO, 1, 0, LINE_TO, 6, 0, ANGLE_ARC_TO, 1, 3, _3cd4, -10800000, LINE_TO, 1, 6,
        ANGLE_ARC_TO, 1, 3, cd4, cd2, CLOSE, END,
    });
}

// The ellipse is traced twice, first for the fill and last for the outline, with the centre lines
// between them as an unfilled path.
void GeometryFactory::CreateFlowChartOr(GeometryProperties* geometry) {
    enum { idx, idy, il, ir, it, ib };
    BuildPreset(geometry, {
        idx, COS, wd2, 2700000,
        idy, SIN, hd2, 2700000,
        il, ADD_SUB, hc, 0, idx,
        ir, ADD_SUB, hc, idx, 0,
        it, ADD_SUB, vc, 0, idy,
        ib, ADD_SUB, vc, idy, 0,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, vc, ANGLE_ARC_TO, wd2, hd2, cd2, cd4, ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4,
        ANGLE_ARC_TO, wd2, hd2, 0, cd4, ANGLE_ARC_TO, wd2, hd2, cd4, cd4, CLOSE, NO_STROKE, END,
        MOVE_TO, hc, t, LINE_TO, hc, b, MOVE_TO, l, vc, LINE_TO, r, vc, NO_FILL, END,
        MOVE_TO, l, vc, ANGLE_ARC_TO, wd2, hd2, cd2, cd4, ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4,
        ANGLE_ARC_TO, wd2, hd2, 0, cd4, ANGLE_ARC_TO, wd2, hd2, cd4, cd4, CLOSE, NO_FILL, END,
    });
}

// The bars lie an eighth in from each side, and the text fits between them.
void GeometryFactory::CreateFlowChartPredefinedProcess(GeometryProperties* geometry) {
    enum { x2 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, 7, 8,
        TEXT, wd8, t, x2, b,
        PATH, 1, 1,
        MOVE_TO, 0, 0, LINE_TO, 1, 0, LINE_TO, 1, 1, LINE_TO, 0, 1, CLOSE, NO_STROKE, END,
        PATH, 8, 8,
        MOVE_TO, 1, 0, LINE_TO, 1, 8, MOVE_TO, 7, 0, LINE_TO, 7, 8, NO_FILL, END,
        PATH, 1, 1,
        MOVE_TO, 0, 0, LINE_TO, 1, 0, LINE_TO, 1, 1, LINE_TO, 0, 1, CLOSE, NO_FILL, END,
    });
}

// The slanted ends take a fifth of the width each, and the text fits between them.
void GeometryFactory::CreateFlowChartPreparation(GeometryProperties* geometry) {
    enum { x2 };
    BuildPreset(geometry, {
        x2, MUL_DIV, w, 4, 5,
        TEXT, wd5, t, x2, b,
        PATH, 10, 10,
        MOVE_TO, 0, 5, LINE_TO, 2, 0, LINE_TO, 8, 0, LINE_TO, 10, 5, LINE_TO, 8, 10, LINE_TO, 2, 10,
        CLOSE, END,
    });
}

void GeometryFactory::CreateFlowChartProcess(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, l, t, r, b,
        PATH, 1, 1,
        MOVE_TO, 0, 0, LINE_TO, 1, 0, LINE_TO, 1, 1, LINE_TO, 0, 1, CLOSE, END,
    });
}

// Only the top left corner is cut, by a fifth of each dimension; text starts below the cut so it
// can use the full width.
void GeometryFactory::CreateFlowChartPunchedCard(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, l, hd5, r, b,
        PATH, 5, 5,
        MOVE_TO, 0, 1, LINE_TO, 1, 0, LINE_TO, 5, 0, LINE_TO, 5, 5, LINE_TO, 0, 5, CLOSE, END,
    });
}

// Each wavy edge is two half ellipses with opposite sweep signs: a negative sweep dips one way, a
// positive one the other. The top wave reaches down to row 4 of 20 and the bottom wave up to row
// 16, which gives the text limits of one fifth and four fifths.
void GeometryFactory::CreateFlowChartPunchedTape(GeometryProperties* geometry) {
    enum { y2, ib };
    BuildPreset(geometry, {
        y2, MUL_DIV, h, 9, 10,
        ib, MUL_DIV, h, 4, 5,
        TEXT, l, hd5, r, ib,
        PATH, 20, 20,
        MOVE_TO, 0, 2, ANGLE_ARC_TO, 5, 2, cd2, -10800000, ANGLE_ARC_TO, 5, 2, cd2, cd2,
        LINE_TO, 20, 18, ANGLE_ARC_TO, 5, 2, 0, -10800000, ANGLE_ARC_TO, 5, 2, 0, cd2, CLOSE, END,
    });
}

// A diamond split by a horizontal line. The line runs between its left and right corners, so it
// needs no computed end points.
void GeometryFactory::CreateFlowChartSort(GeometryProperties* geometry) {
    enum { ir, ib };
    BuildPreset(geometry, {
        ir, MUL_DIV, w, 3, 4,
        ib, MUL_DIV, h, 3, 4,
        TEXT, wd4, hd4, ir, ib,
        PATH, 2, 2,
        MOVE_TO, 0, 1, LINE_TO, 1, 0, LINE_TO, 2, 1, LINE_TO, 1, 2, CLOSE, NO_STROKE, END,
        PATH, 2, 2,
        MOVE_TO, 0, 1, LINE_TO, 2, 1, NO_FILL, END,
        PATH, 2, 2,
        MOVE_TO, 0, 1, LINE_TO, 1, 0, LINE_TO, 2, 1, LINE_TO, 1, 2, CLOSE, NO_FILL, END,
    });
}

// The text rectangle's corners double as the ends of the diagonal cross. They are rim points at 45
// degrees, so the strokes end on the ellipse even when it is stretched.
void GeometryFactory::CreateFlowChartSummingJunction(GeometryProperties* geometry) {
    enum { idx, idy, il, ir, it, ib };
    BuildPreset(geometry, {
        idx, COS, wd2, 2700000,
        idy, SIN, hd2, 2700000,
        il, ADD_SUB, hc, 0, idx,
        ir, ADD_SUB, hc, idx, 0,
        it, ADD_SUB, vc, 0, idy,
        ib, ADD_SUB, vc, idy, 0,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, vc, ANGLE_ARC_TO, wd2, hd2, cd2, cd4, ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4,
        ANGLE_ARC_TO, wd2, hd2, 0, cd4, ANGLE_ARC_TO, wd2, hd2, cd4, cd4, CLOSE, NO_STROKE, END,
        MOVE_TO, il, it, LINE_TO, ir, ib, MOVE_TO, ir, it, LINE_TO, il, ib, NO_FILL, END,
        MOVE_TO, l, vc, ANGLE_ARC_TO, wd2, hd2, cd2, cd4, ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4,
        ANGLE_ARC_TO, wd2, hd2, 0, cd4, ANGLE_ARC_TO, wd2, hd2, cd4, cd4, CLOSE, NO_FILL, END,
    });
}

// The end caps have radii 3475 and 10800 on the 21600 grid, so they stretch with the shape and are
// not true semicircles in general. The text insets follow from them: 0.29289 * 3475 is about 1018
// and 0.29289 * 10800 about 3163.
void GeometryFactory::CreateFlowChartTerminator(GeometryProperties* geometry) {
    enum { il, ir, it, ib };
    BuildPreset(geometry, {
        il, MUL_DIV, w, 1018, 21600,
        ir, MUL_DIV, w, 20582, 21600,
        it, MUL_DIV, h, 3163, 21600,
        ib, MUL_DIV, h, 18437, 21600,
        TEXT, il, it, ir, ib,
        PATH, 21600, 21600,
        MOVE_TO, 3475, 0, LINE_TO, 18125, 0, ANGLE_ARC_TO, 3475, 10800, _3cd4, cd2,
        LINE_TO, 3475, 21600, ANGLE_ARC_TO, 3475, 10800, cd4, cd2, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
