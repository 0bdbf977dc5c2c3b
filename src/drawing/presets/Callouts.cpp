/*
 * Builds callout shapes by handing BuildPreset one flat list per shape: first formulas that turn
 * adjustments into coordinates, then a text rectangle, then the drawing paths. Formulas read only
 * the built-in values, the adjustments and results listed above them, so their order matters. The
 * line callouts differ in the number of leader points, whether the box is stroked, and whether a
 * vertical accent bar is drawn. The cloud and wedge callouts instead measure their tip from the
 * centre of the shape and derive bubbles or a wedge from that offset.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateAccentBorderCallout1(GeometryProperties* geometry) {
    // The enumerators name this shape's computed values and are listed in the order the formulas
    // below define them. They are local, so each method can reuse names such as x1 with a
    // different meaning.
    enum { y1, x1, y2, x2 };
    // Adjustments are hundred-thousandths of the height (odd ones) or width (even ones), measured
    // from the top left corner. With width 2000 and the second adjustment at -8000, x1 is 2000 *
    // -8000 / 100000 = -160, which puts the bar and the start of the leader 160 units left of the
    // box. The bar and leader carry NO_FILL because they are open lines.
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
        PATH,
        MOVE_TO, x1, t, LINE_TO, x1, b, NO_FILL, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, NO_FILL, END,
    });
}

// The third adjustment pair adds an elbow: the leader starts on the accent bar at (x1, y1), bends
// at (x2, y2) and ends at (x3, y3). Bar and leader share x1, so moving the second adjustment moves
// both and keeps them joined.
void GeometryFactory::CreateAccentBorderCallout2(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, x1, t, LINE_TO, x1, b, NO_FILL, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, NO_FILL, END,
    });
}

// Four adjustment pairs give the leader two bends. The points are joined in pair order, so
// swapping two pairs would reroute the line rather than just rename its points.
void GeometryFactory::CreateAccentBorderCallout3(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3, y4, x4 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        y4, MUL_DIV, h, adj7, 100000,
        x4, MUL_DIV, w, adj8, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, x1, t, LINE_TO, x1, b, NO_FILL, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, LINE_TO, x4, y4, NO_FILL, END,
    });
}

// NO_STROKE on the rectangle leaves only its fill, so the accent bar and the leader are the only
// lines drawn. The flags stand before END and belong to that one path, which is why the bar and
// leader can still be stroked.
void GeometryFactory::CreateAccentCallout1(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, t, LINE_TO, x1, b, NO_FILL, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, NO_FILL, END,
    });
}

// Uses the same six coordinates as the bordered two-segment version, with the box outline
// suppressed.
void GeometryFactory::CreateAccentCallout2(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, t, LINE_TO, x1, b, NO_FILL, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, NO_FILL, END,
    });
}

// A three-segment leader next to an unstroked box; the bar spans the full height whatever y1 is,
// so the leader can meet it at different heights.
void GeometryFactory::CreateAccentCallout3(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3, y4, x4 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        y4, MUL_DIV, h, adj7, 100000,
        x4, MUL_DIV, w, adj8, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, t, LINE_TO, x1, b, NO_FILL, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, LINE_TO, x4, y4, NO_FILL, END,
    });
}

// No accent bar here, so x1 and y1 only place the start of the leader. Nothing ties that start to
// the box edge: an x1 of 0 touches the left side, while a negative one leaves a gap.
void GeometryFactory::CreateBorderCallout1(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, NO_FILL, END,
    });
}

// The leader is a single open polyline through three points, so its bend is a real line join and
// not two separate ends.
void GeometryFactory::CreateBorderCallout2(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, NO_FILL, END,
    });
}

// Takes eight adjustments, two for each of the four leader points, vertical value first.
void GeometryFactory::CreateBorderCallout3(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3, y4, x4 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        y4, MUL_DIV, h, adj7, 100000,
        x4, MUL_DIV, w, adj8, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, LINE_TO, x4, y4, NO_FILL, END,
    });
}

// With neither border nor bar, the leader is the only stroked part; the rectangle still supplies
// the fill behind the text.
void GeometryFactory::CreateCallout1(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, NO_FILL, END,
    });
}

// One bend in the leader, with the box filled but not outlined.
void GeometryFactory::CreateCallout2(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, NO_FILL, END,
    });
}

// Two bends in the leader, with the box filled but not outlined. NO_FILL on the leader matters
// more here, since a bent open path encloses an area that could otherwise be filled.
void GeometryFactory::CreateCallout3(GeometryProperties* geometry) {
    enum { y1, x1, y2, x2, y3, x3, y4, x4 };
    BuildPreset(geometry, {
        y1, MUL_DIV, h, adj1, 100000,
        x1, MUL_DIV, w, adj2, 100000,
        y2, MUL_DIV, h, adj3, 100000,
        x2, MUL_DIV, w, adj4, 100000,
        y3, MUL_DIV, h, adj5, 100000,
        x3, MUL_DIV, w, adj6, 100000,
        y4, MUL_DIV, h, adj7, 100000,
        x4, MUL_DIV, w, adj8, 100000,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, y1, LINE_TO, x2, y2, LINE_TO, x3, y3, LINE_TO, x4, y4, NO_FILL, END,
    });
}

// Draws a cloud plus three circles that shrink towards the tip. The cloud outline and its inner
// puff lines use fixed coordinates on a 43200 by 43200 grid that stretches with the shape, while
// the circles use real shape coordinates and radii taken from the shorter side, so they stay round
// when the shape is stretched.
void GeometryFactory::CreateCloudCallout(GeometryProperties* geometry) {
    enum {
        dxPos, dyPos, xPos, yPos, ht, wt, g2, g3, g4, g5, g6, g7, g8, g9, g10, g11, g12, g13, g14,
        g15, g16, g17, g18, g19, g20, g21, g22, g23, g24, g25, g26, x23, x24, x25, il, it, ir, ib,
        g27, g28, g29, g30, pang
    };
    // ht to g5 find where the line from centre to tip crosses the ellipse inscribed in the box,
    // and g8 is the distance from the tip to that point. g9 is the room the circles take beyond
    // the tip, and g11 is a third of what remains, used as the gap. With a shorter side of 21600
    // and g8 = 9600, g10 is 3000 and the gap 1000, so the centres lie 0, 2800 and 6800 from the
    // tip with radii 600, 1200 and 1800. Each circle starts one radius right of its centre,
    // matching its start angle of 0.
    BuildPreset(geometry, {
        dxPos, MUL_DIV, w, adj1, 100000,
        dyPos, MUL_DIV, h, adj2, 100000,
        xPos, ADD_SUB, hc, dxPos, 0,
        yPos, ADD_SUB, vc, dyPos, 0,
        ht, COSATAN2, hd2, dxPos, dyPos,
        wt, SINATAN2, wd2, dxPos, dyPos,
        g2, COSATAN2, wd2, ht, wt,
        g3, SINATAN2, hd2, ht, wt,
        g4, ADD_SUB, hc, g2, 0,
        g5, ADD_SUB, vc, g3, 0,
        g6, ADD_SUB, g4, 0, xPos,
        g7, ADD_SUB, g5, 0, yPos,
        g8, MOD, g6, g7, 0,
        g9, MUL_DIV, ss, 6600, 21600,
        g10, ADD_SUB, g8, 0, g9,
        g11, MUL_DIV, g10, 1, 3,
        g12, MUL_DIV, ss, 1800, 21600,
        g13, ADD_SUB, g11, g12, 0,
        g14, MUL_DIV, g13, g6, g8,
        g15, MUL_DIV, g13, g7, g8,
        g16, ADD_SUB, g14, xPos, 0,
        g17, ADD_SUB, g15, yPos, 0,
        g18, MUL_DIV, ss, 4800, 21600,
        g19, MUL_DIV, g11, 2, 1,
        g20, ADD_SUB, g18, g19, 0,
        g21, MUL_DIV, g20, g6, g8,
        g22, MUL_DIV, g20, g7, g8,
        g23, ADD_SUB, g21, xPos, 0,
        g24, ADD_SUB, g22, yPos, 0,
        g25, MUL_DIV, ss, 1200, 21600,
        g26, MUL_DIV, ss, 600, 21600,
        x23, ADD_SUB, xPos, g26, 0,
        x24, ADD_SUB, g16, g25, 0,
        x25, ADD_SUB, g23, g12, 0,
        il, MUL_DIV, w, 2977, 21600,
        it, MUL_DIV, h, 3262, 21600,
        ir, MUL_DIV, w, 17087, 21600,
        ib, MUL_DIV, h, 17337, 21600,
        g27, MUL_DIV, w, 67, 21600,
        g28, MUL_DIV, h, 21577, 21600,
        g29, MUL_DIV, w, 21582, 21600,
        g30, MUL_DIV, h, 1235, 21600,
        pang, ATAN2, dxPos, dyPos,
        TEXT, il, it, ir, ib,
        PATH, 43200, 43200,
        MOVE_TO, 3900, 14370, ANGLE_ARC_TO, 6753, 9190, -11429249, 7426832,
        ANGLE_ARC_TO, 5333, 7267, -8646143, 5396714, ANGLE_ARC_TO, 4365, 5945, -8748475, 5983381,
        ANGLE_ARC_TO, 4857, 6595, -7859164, 7034504, ANGLE_ARC_TO, 5333, 7273, -4722533, 6541615,
        ANGLE_ARC_TO, 6775, 9220, -2776035, 7816140, ANGLE_ARC_TO, 5785, 7867, 37501, 6842000,
        ANGLE_ARC_TO, 6752, 9215, 1347096, 6910353, ANGLE_ARC_TO, 7720, 10543, 3974558, 4542661,
        ANGLE_ARC_TO, 4360, 5918, -16496525, 8804134, ANGLE_ARC_TO, 4345, 5945, -14809710, 9151131,
        CLOSE, END,
        PATH,
        MOVE_TO, x23, yPos, ANGLE_ARC_TO, g26, g26, 0, 21600000, CLOSE, END,
        PATH,
        MOVE_TO, x24, g17, ANGLE_ARC_TO, g25, g25, 0, 21600000, CLOSE, END,
        PATH,
        MOVE_TO, x25, g24, ANGLE_ARC_TO, g12, g12, 0, 21600000, CLOSE, END,
        PATH, 43200, 43200,
        MOVE_TO, 4693, 26177, ANGLE_ARC_TO, 4345, 5945, 5204520, 1585770, MOVE_TO, 6928, 34899,
        ANGLE_ARC_TO, 4360, 5918, 4416628, 686848, MOVE_TO, 16478, 39090,
        ANGLE_ARC_TO, 6752, 9215, 8257449, 844866, MOVE_TO, 28827, 34751,
        ANGLE_ARC_TO, 6752, 9215, 387196, 959901, MOVE_TO, 34129, 22954,
        ANGLE_ARC_TO, 5785, 7867, -4217541, 4255042, MOVE_TO, 41798, 15354,
        ANGLE_ARC_TO, 5333, 7273, 1819082, 1665090, MOVE_TO, 38324, 5426,
        ANGLE_ARC_TO, 4857, 6595, -824660, 891534, MOVE_TO, 29078, 3952,
        ANGLE_ARC_TO, 4857, 6595, -8950887, 1091722, MOVE_TO, 22141, 4720,
        ANGLE_ARC_TO, 4365, 5945, -9809656, 1061181, MOVE_TO, 14000, 5192,
        ANGLE_ARC_TO, 6753, 9190, -4002417, 739161, MOVE_TO, 4127, 15789,
        ANGLE_ARC_TO, 6753, 9190, 9459261, 711490, NO_FILL, END,
    });
}

// Draws an ellipse with a wedge cut into its rim and pulled out to the tip. The outline is one
// closed path: tip, first rim point, the long way round the ellipse, then CLOSE back to the tip.
// The text rectangle uses the rim points at 45 degrees, so its corners touch the ellipse.
void GeometryFactory::CreateWedgeEllipseCallout(GeometryProperties* geometry) {
    enum {
        dxPos, dyPos, xPos, yPos, sdx, sdy, pang, stAng, enAng, dx1, dy1, x1, y1, dx2, dy2, x2, y2,
        stAng1, enAng1, swAng1, swAng2, swAng, idx, idy, il, ir, it, ib
    };
    // Angles are in 60000ths of a degree, so 660000 is 11 degrees to either side of the tip
    // direction. The offsets are cross-scaled by height and width to get the ellipse's parametric
    // angle, and ATAN2 then turns the rim points back into the true angles the arc takes. For a
    // circle with its tip straight right, the rim angles are 11 and -11, the difference is -22,
    // and adding a full turn gives a sweep of 338. Without that step the arc would cover only the
    // short mouth of the wedge.
    BuildPreset(geometry, {
        dxPos, MUL_DIV, w, adj1, 100000,
        dyPos, MUL_DIV, h, adj2, 100000,
        xPos, ADD_SUB, hc, dxPos, 0,
        yPos, ADD_SUB, vc, dyPos, 0,
        sdx, MUL_DIV, dxPos, h, 1,
        sdy, MUL_DIV, dyPos, w, 1,
        pang, ATAN2, sdx, sdy,
        stAng, ADD_SUB, pang, 660000, 0,
        enAng, ADD_SUB, pang, 0, 660000,
        dx1, COS, wd2, stAng,
        dy1, SIN, hd2, stAng,
        x1, ADD_SUB, hc, dx1, 0,
        y1, ADD_SUB, vc, dy1, 0,
        dx2, COS, wd2, enAng,
        dy2, SIN, hd2, enAng,
        x2, ADD_SUB, hc, dx2, 0,
        y2, ADD_SUB, vc, dy2, 0,
        stAng1, ATAN2, dx1, dy1,
        enAng1, ATAN2, dx2, dy2,
        swAng1, ADD_SUB, enAng1, 0, stAng1,
        swAng2, ADD_SUB, swAng1, 21600000, 0,
        swAng, IF, swAng1, swAng1, swAng2,
        idx, COS, wd2, 2700000,
        idy, SIN, hd2, 2700000,
        il, ADD_SUB, hc, 0, idx,
        ir, ADD_SUB, hc, idx, 0,
        it, ADD_SUB, vc, 0, idy,
        ib, ADD_SUB, vc, idy, 0,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, xPos, yPos, LINE_TO, x1, y1, ANGLE_ARC_TO, wd2, hd2, stAng1, swAng, CLOSE, END,
    });
}

// Every side of the rectangle has a spare vertex between two base points, and only the side facing
// the tip moves its vertex out to it. The other three vertices stay on their edges, so they add no
// visible corner and one path serves all directions.
void GeometryFactory::CreateWedgeRectCallout(GeometryProperties* geometry) {
    enum {
        dxPos, dyPos, xPos, yPos, dx, dy, dq, ady, adq, dz, xg1, xg2, x1, x2, yg1, yg2, y1, y2, t1,
        xl, t2, xt, t3, xr, t4, xb, t5, yl, t6, yt, t7, yr, t8, yb
    };
    // IF picks its second operand when the first is positive, otherwise the third. dz compares the
    // vertical offset with the horizontal one rescaled by height / width, so the box diagonals
    // decide the side: positive means top or bottom. Take width 1200, height 600 and adjustments
    // -20000 and 60000: the offsets are -240 and 360, dq is -120 and dz is 240, so the bottom side
    // is chosen. x1 and x2 become 200 and 500, and the bottom edge runs (500, 600), (360, 660),
    // (200, 600).
    BuildPreset(geometry, {
        dxPos, MUL_DIV, w, adj1, 100000,
        dyPos, MUL_DIV, h, adj2, 100000,
        xPos, ADD_SUB, hc, dxPos, 0,
        yPos, ADD_SUB, vc, dyPos, 0,
        dx, ADD_SUB, xPos, 0, hc,
        dy, ADD_SUB, yPos, 0, vc,
        dq, MUL_DIV, dxPos, h, w,
        ady, ABS, dyPos,
        adq, ABS, dq,
        dz, ADD_SUB, ady, 0, adq,
        xg1, IF, dxPos, 7, 2,
        xg2, IF, dxPos, 10, 5,
        x1, MUL_DIV, w, xg1, 12,
        x2, MUL_DIV, w, xg2, 12,
        yg1, IF, dyPos, 7, 2,
        yg2, IF, dyPos, 10, 5,
        y1, MUL_DIV, h, yg1, 12,
        y2, MUL_DIV, h, yg2, 12,
        t1, IF, dxPos, l, xPos,
        xl, IF, dz, l, t1,
        t2, IF, dyPos, x1, xPos,
        xt, IF, dz, t2, x1,
        t3, IF, dxPos, xPos, r,
        xr, IF, dz, r, t3,
        t4, IF, dyPos, xPos, x1,
        xb, IF, dz, t4, x1,
        t5, IF, dxPos, y1, yPos,
        yl, IF, dz, y1, t5,
        t6, IF, dyPos, t, yPos,
        yt, IF, dz, t6, t,
        t7, IF, dxPos, yPos, y1,
        yr, IF, dz, y1, t7,
        t8, IF, dyPos, yPos, b,
        yb, IF, dz, t8, b,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, LINE_TO, xt, yt, LINE_TO, x2, t, LINE_TO, r, t,
        LINE_TO, r, y1, LINE_TO, xr, yr, LINE_TO, r, y2, LINE_TO, r, b, LINE_TO, x2, b,
        LINE_TO, xb, yb, LINE_TO, x1, b, LINE_TO, l, b, LINE_TO, l, y2, LINE_TO, xl, yl,
        LINE_TO, l, y1, CLOSE, END,
    });
}

// Chooses the wedge side exactly as the plain rectangle does, then rounds the corners with a
// radius set by the third adjustment as a share of the shorter side.
void GeometryFactory::CreateWedgeRoundRectCallout(GeometryProperties* geometry) {
    enum {
        dxPos, dyPos, xPos, yPos, dq, ady, adq, dz, xg1, xg2, x1, x2, yg1, yg2, y1, y2, t1, xl, t2,
        xt, t3, xr, t4, xb, t5, yl, t6, yt, t7, yr, t8, yb, u1, u2, v2, il, ir, ib
    };
    // The path runs clockwise from the left edge, and each quarter arc starts at the angle where
    // the preceding edge ends: 180, 270, 0 and 90 degrees. The text inset is 0.29289 of the
    // radius, which is 1 - cos 45, so the text corners just touch the arcs; a radius of 100 gives
    // an inset of about 29.
    BuildPreset(geometry, {
        dxPos, MUL_DIV, w, adj1, 100000,
        dyPos, MUL_DIV, h, adj2, 100000,
        xPos, ADD_SUB, hc, dxPos, 0,
        yPos, ADD_SUB, vc, dyPos, 0,
        dq, MUL_DIV, dxPos, h, w,
        ady, ABS, dyPos,
        adq, ABS, dq,
        dz, ADD_SUB, ady, 0, adq,
        xg1, IF, dxPos, 7, 2,
        xg2, IF, dxPos, 10, 5,
        x1, MUL_DIV, w, xg1, 12,
        x2, MUL_DIV, w, xg2, 12,
        yg1, IF, dyPos, 7, 2,
        yg2, IF, dyPos, 10, 5,
        y1, MUL_DIV, h, yg1, 12,
        y2, MUL_DIV, h, yg2, 12,
        t1, IF, dxPos, l, xPos,
        xl, IF, dz, l, t1,
        t2, IF, dyPos, x1, xPos,
        xt, IF, dz, t2, x1,
        t3, IF, dxPos, xPos, r,
        xr, IF, dz, r, t3,
        t4, IF, dyPos, xPos, x1,
        xb, IF, dz, t4, x1,
        t5, IF, dxPos, y1, yPos,
        yl, IF, dz, y1, t5,
        t6, IF, dyPos, t, yPos,
        yt, IF, dz, t6, t,
        t7, IF, dxPos, yPos, y1,
        yr, IF, dz, y1, t7,
        t8, IF, dyPos, yPos, b,
        yb, IF, dz, t8, b,
        u1, MUL_DIV, ss, adj3, 100000,
        u2, ADD_SUB, r, 0, u1,
        v2, ADD_SUB, b, 0, u1,
        il, MUL_DIV, u1, 29289, 100000,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, il,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, l, u1, ANGLE_ARC_TO, u1, u1, cd2, cd4, LINE_TO, x1, t, LINE_TO, xt, yt,
        LINE_TO, x2, t, LINE_TO, u2, t, ANGLE_ARC_TO, u1, u1, _3cd4, cd4, LINE_TO, r, y1,
        LINE_TO, xr, yr, LINE_TO, r, y2, LINE_TO, r, v2, ANGLE_ARC_TO, u1, u1, 0, cd4,
        LINE_TO, x2, b, LINE_TO, xb, yb, LINE_TO, x1, b, LINE_TO, u1, b,
        ANGLE_ARC_TO, u1, u1, cd4, cd4, LINE_TO, l, y2, LINE_TO, xl, yl, LINE_TO, l, y1, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
