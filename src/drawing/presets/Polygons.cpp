/*
 * Builds polygons, from triangle to dodecagon, and a lightning bolt, each as formulas, a text
 * rectangle and a path passed to BuildPreset. Corners come from fixed fractions of w and h, from
 * sines and cosines about the centre, or from an inset measured on the shorter side ss. Insets are
 * pinned so that opposite corners can meet but not cross. As the enumerators are formula indexes,
 * a guide has to be added or moved in the enum and the list alike.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateDecagon(GeometryProperties* geometry) {
    enum { shd2, dx1, dx2, x1, x2, x3, x4, dy1, dy2, y1, y2, y3, y4 };
    // The corners sit at 36 and 72 degrees from the horizontal. The highest reach only sin 72,
    // about 0.951, of the radius, so adj1 stretches the height: at 105146 they meet the top and
    // bottom edges. adj1 isn't pinned, so a larger value puts them outside.
    BuildPreset(geometry, {
        shd2, MUL_DIV, hd2, adj1, 100000,
        dx1, COS, wd2, 2160000,
        dx2, COS, wd2, 4320000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, dx2, 0,
        x4, ADD_SUB, hc, dx1, 0,
        dy1, SIN, shd2, 4320000,
        dy2, SIN, shd2, 2160000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, 0, dy2,
        y3, ADD_SUB, vc, dy2, 0,
        y4, ADD_SUB, vc, dy1, 0,
        TEXT, x1, y2, x4, y3,
        PATH,
        MOVE_TO, l, vc, LINE_TO, x1, y2, LINE_TO, x2, y1, LINE_TO, x3, y1, LINE_TO, x4, y2,
        LINE_TO, r, vc, LINE_TO, x4, y3, LINE_TO, x3, y4, LINE_TO, x2, y4, LINE_TO, x1, y3, CLOSE,
        END,
    });
}

void GeometryFactory::CreateDiamond(GeometryProperties* geometry) {
    enum { ir, ib };
    // The text rectangle's corners are the midpoints of the four sides: with w 200 it runs from 50
    // to 150.
    BuildPreset(geometry, {
        ir, MUL_DIV, w, 3, 4,
        ib, MUL_DIV, h, 3, 4,
        TEXT, wd4, hd4, ir, ib,
        PATH,
        MOVE_TO, l, vc, LINE_TO, hc, t, LINE_TO, r, vc, LINE_TO, hc, b, CLOSE, END,
    });
}

void GeometryFactory::CreateDodecagon(GeometryProperties* geometry) {
    enum { x1, x2, x3, x4, y1, y2, y3, y4 };
    // The fractions pair up to 21600 (2894 with 18706, 7906 with 13694), which keeps the outline
    // symmetrical. Changing one means changing its partner.
    BuildPreset(geometry, {
        x1, MUL_DIV, w, 2894, 21600,
        x2, MUL_DIV, w, 7906, 21600,
        x3, MUL_DIV, w, 13694, 21600,
        x4, MUL_DIV, w, 18706, 21600,
        y1, MUL_DIV, h, 2894, 21600,
        y2, MUL_DIV, h, 7906, 21600,
        y3, MUL_DIV, h, 13694, 21600,
        y4, MUL_DIV, h, 18706, 21600,
        TEXT, x1, y1, x4, y4,
        PATH,
        MOVE_TO, l, y2, LINE_TO, x1, y1, LINE_TO, x2, t, LINE_TO, x3, t, LINE_TO, x4, y1,
        LINE_TO, r, y2, LINE_TO, r, y3, LINE_TO, x4, y4, LINE_TO, x3, b, LINE_TO, x2, b,
        LINE_TO, x1, y4, LINE_TO, l, y3, CLOSE, END,
    });
}

void GeometryFactory::CreateHeptagon(GeometryProperties* geometry) {
    enum {
        swd2, shd2, svc, dx1, dx2, dx3, dy1, dy2, dy3, x1, x2, x3, x4, x5, x6, y1, y2, y3, ib
    };
    // adj2 scales the centre svc and the radius shd2 alike, so the top corner stays at t while the
    // base moves. With h 200 and adj2 105210 both are 105.21, and y3 is 105.21 + 94.79 = 200, the
    // bottom edge.
    BuildPreset(geometry, {
        swd2, MUL_DIV, wd2, adj1, 100000,
        shd2, MUL_DIV, hd2, adj2, 100000,
        svc, MUL_DIV, vc, adj2, 100000,
        dx1, MUL_DIV, swd2, 97493, 100000,
        dx2, MUL_DIV, swd2, 78183, 100000,
        dx3, MUL_DIV, swd2, 43388, 100000,
        dy1, MUL_DIV, shd2, 62349, 100000,
        dy2, MUL_DIV, shd2, 22252, 100000,
        dy3, MUL_DIV, shd2, 90097, 100000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, 0, dx3,
        x4, ADD_SUB, hc, dx3, 0,
        x5, ADD_SUB, hc, dx2, 0,
        x6, ADD_SUB, hc, dx1, 0,
        y1, ADD_SUB, svc, 0, dy1,
        y2, ADD_SUB, svc, dy2, 0,
        y3, ADD_SUB, svc, dy3, 0,
        ib, ADD_SUB, b, 0, y1,
        TEXT, x2, y1, x5, ib,
        PATH,
        MOVE_TO, x1, y2, LINE_TO, x2, y1, LINE_TO, hc, t, LINE_TO, x5, y1, LINE_TO, x6, y2,
        LINE_TO, x4, y3, LINE_TO, x3, y3, CLOSE, END,
    });
}

// maxAdj makes the largest inset x1 half the width whatever the proportions, since x1 is measured
// on ss but bounded by w. adj2 stretches the height because sin 60 is only about 0.866: at 115470
// the flat sides reach the top and bottom edges.
void GeometryFactory::CreateHexagon(GeometryProperties* geometry) {
    enum {
        maxAdj, a, shd2, x1, x2, dy1, y1, y2, q1, q2, q3, q4, q5, q6, q7, q8, il, it, ir, ib
    };
    // q1 to q8 give the text inset in 24ths, growing in two straight pieces that meet where a is
    // half of maxAdj. With maxAdj 50000, a = 0 gives q8 = 2 and a = 25000 gives 2 + 2 = 4. Above
    // that the second piece starts from 4, and a = 50000 gives 4 + 3 = 7. q1 is negative, which is
    // why q7 divides by -1.
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 50000, w, ss,
        a, PIN, 0, adj1, maxAdj,
        shd2, MUL_DIV, hd2, adj2, 100000,
        x1, MUL_DIV, ss, a, 100000,
        x2, ADD_SUB, r, 0, x1,
        dy1, SIN, shd2, 3600000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, dy1, 0,
        q1, MUL_DIV, maxAdj, -1, 2,
        q2, ADD_SUB, a, q1, 0,
        q3, IF, q2, 4, 2,
        q4, IF, q2, 3, 2,
        q5, IF, q2, q1, 0,
        q6, ADD_DIV, a, q5, q1,
        q7, MUL_DIV, q6, q4, -1,
        q8, ADD_SUB, q3, q7, 0,
        il, MUL_DIV, w, q8, 24,
        it, MUL_DIV, h, q8, 24,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, it,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, vc, LINE_TO, x1, y1, LINE_TO, x2, y1, LINE_TO, r, vc, LINE_TO, x2, y2,
        LINE_TO, x1, y2, CLOSE, END,
    });
}

void GeometryFactory::CreateLightningBolt(GeometryProperties* geometry) {
    enum { x1, x3, x4, x5, x8, x9, x11, y1, y2, y4, y6, y7, y10, y11 };
    // The path has its own 21600 by 21600 space and uses plain numbers, but the text rectangle is
    // in the shape's units, so its edges are scaled by w and h: with w 216, x4 is 87.57.
    BuildPreset(geometry, {
        x1, MUL_DIV, w, 5022, 21600,
        x3, MUL_DIV, w, 8472, 21600,
        x4, MUL_DIV, w, 8757, 21600,
        x5, MUL_DIV, w, 10012, 21600,
        x8, MUL_DIV, w, 12860, 21600,
        x9, MUL_DIV, w, 13917, 21600,
        x11, MUL_DIV, w, 16577, 21600,
        y1, MUL_DIV, h, 3890, 21600,
        y2, MUL_DIV, h, 6080, 21600,
        y4, MUL_DIV, h, 7437, 21600,
        y6, MUL_DIV, h, 9705, 21600,
        y7, MUL_DIV, h, 12007, 21600,
        y10, MUL_DIV, h, 14277, 21600,
        y11, MUL_DIV, h, 14915, 21600,
        TEXT, x4, y4, x9, y10,
        PATH, 21600, 21600,
        MOVE_TO, 8472, 0, LINE_TO, 12860, 6080, LINE_TO, 11050, 6797, LINE_TO, 16577, 12007,
        LINE_TO, 14767, 12877, LINE_TO, 21600, 21600, LINE_TO, 10012, 14915, LINE_TO, 12222, 13987,
        LINE_TO, 5022, 9705, LINE_TO, 7602, 8382, LINE_TO, 0, 3890, CLOSE, END,
    });
}

void GeometryFactory::CreateNonIsoscelesTrapezoid(GeometryProperties* geometry) {
    enum { maxAdj, a1, a2, x1, x2, dx3, x3, x4, il, adjm, it, irt, ir };
    // Each upper corner has its own inset, capped at half the width so that x2 can't pass x3. The
    // text's top follows the larger inset, its sides their own. With w and h 300, a1 25000 and a2
    // 50000, the top edge runs from 75 to 150 and the text from 50 to 200, starting at y = 100.
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 50000, w, ss,
        a1, PIN, 0, adj1, maxAdj,
        a2, PIN, 0, adj2, maxAdj,
        x1, MUL_DIV, ss, a1, 200000,
        x2, MUL_DIV, ss, a1, 100000,
        dx3, MUL_DIV, ss, a2, 100000,
        x3, ADD_SUB, r, 0, dx3,
        x4, ADD_DIV, r, x3, 2,
        il, MUL_DIV, wd3, a1, maxAdj,
        adjm, MAX, a1, a2,
        it, MUL_DIV, hd3, adjm, maxAdj,
        irt, MUL_DIV, wd3, a2, maxAdj,
        ir, ADD_SUB, r, 0, irt,
        TEXT, il, it, ir, b,
        PATH,
        MOVE_TO, l, b, LINE_TO, x2, t, LINE_TO, x3, t, LINE_TO, r, b, CLOSE, END,
    });
}

void GeometryFactory::CreateOctagon(GeometryProperties* geometry) {
    enum { a, x1, x2, y2, il, ir, ib };
    // x1 serves as inset on both axes, so the corners are cut at 45 degrees, and half of it puts
    // the text's corners on the middle of the cuts. At the cap of 50000 a square becomes a
    // diamond.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        x1, MUL_DIV, ss, a, 100000,
        x2, ADD_SUB, r, 0, x1,
        y2, ADD_SUB, b, 0, x1,
        il, MUL_DIV, x1, 1, 2,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, il,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, l, x1, LINE_TO, x1, t, LINE_TO, x2, t, LINE_TO, r, x1, LINE_TO, r, y2,
        LINE_TO, x2, b, LINE_TO, x1, b, LINE_TO, l, y2, CLOSE, END,
    });
}

void GeometryFactory::CreateParallelogram(GeometryProperties* geometry) {
    enum { maxAdj, a, x1, x2, x6, x5, x3, x4, il, q1, q2, il2, it, ir, ib, q3, y1, y2 };
    // The slant x2 may take the whole width, hence 100000 in maxAdj. q2 moves the text's top inset
    // from 1/12 of the height without slant to 6/12 at full slant. With w 200, h 100 and a 100000,
    // maxAdj is 200000, x2 is 100, q2 is 3.5 / 12 and the text starts at (50, 29.2).
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 100000, w, ss,
        a, PIN, 0, adj1, maxAdj,
        x1, MUL_DIV, ss, a, 200000,
        x2, MUL_DIV, ss, a, 100000,
        x6, ADD_SUB, r, 0, x1,
        x5, ADD_SUB, r, 0, x2,
        x3, MUL_DIV, x5, 1, 2,
        x4, ADD_SUB, r, 0, x3,
        il, MUL_DIV, wd2, a, maxAdj,
        q1, MUL_DIV, 5, a, maxAdj,
        q2, ADD_DIV, 1, q1, 12,
        il2, MUL_DIV, q2, w, 1,
        it, MUL_DIV, q2, h, 1,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, it,
        q3, MUL_DIV, h, hc, x2,
        y1, PIN, 0, q3, h,
        y2, ADD_SUB, b, 0, y1,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, b, LINE_TO, x2, t, LINE_TO, r, t, LINE_TO, x5, b, CLOSE, END,
    });
}

void GeometryFactory::CreatePentagon(GeometryProperties* geometry) {
    enum { swd2, shd2, svc, dx1, dx2, dy1, dy2, x1, x2, x3, x4, y1, y2, it };
    // 18360000 is 306 degrees, whose sine is negative, so subtracting dy2 puts y2 below the
    // centre. svc and shd2 grow together to hold the top corner at t; at adj2 110557 the base
    // meets the bottom edge. The text's top is where the sloping sides are as wide as the base,
    // found by similar triangles as y1 * dx2 / dx1.
    BuildPreset(geometry, {
        swd2, MUL_DIV, wd2, adj1, 100000,
        shd2, MUL_DIV, hd2, adj2, 100000,
        svc, MUL_DIV, vc, adj2, 100000,
        dx1, COS, swd2, 1080000,
        dx2, COS, swd2, 18360000,
        dy1, SIN, shd2, 1080000,
        dy2, SIN, shd2, 18360000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, dx2, 0,
        x4, ADD_SUB, hc, dx1, 0,
        y1, ADD_SUB, svc, 0, dy1,
        y2, ADD_SUB, svc, 0, dy2,
        it, MUL_DIV, y1, dx2, dx1,
        TEXT, x2, it, x3, y2,
        PATH,
        MOVE_TO, x1, y1, LINE_TO, hc, t, LINE_TO, x4, y1, LINE_TO, x3, y2, LINE_TO, x2, y2, CLOSE,
        END,
    });
}

void GeometryFactory::CreatePlus(GeometryProperties* geometry) {
    enum { a, x1, x2, y2, d, il, ir, it, ib };
    // The text takes the longer bar: the horizontal one if w exceeds h, else the vertical one,
    // also for a square. With w 300, h 100 and a 25000, x1 is 25 and the text fills 0 to 300 by 25
    // to 75.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        x1, MUL_DIV, ss, a, 100000,
        x2, ADD_SUB, r, 0, x1,
        y2, ADD_SUB, b, 0, x1,
        d, ADD_SUB, w, 0, h,
        il, IF, d, l, x1,
        ir, IF, d, r, x2,
        it, IF, d, x1, t,
        ib, IF, d, y2, b,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, x1, LINE_TO, x1, x1, LINE_TO, x1, t, LINE_TO, x2, t, LINE_TO, x2, x1,
        LINE_TO, r, x1, LINE_TO, r, y2, LINE_TO, x2, y2, LINE_TO, x2, b, LINE_TO, x1, b,
        LINE_TO, x1, y2, LINE_TO, l, y2, CLOSE, END,
    });
}

void GeometryFactory::CreateRtTriangle(GeometryProperties* geometry) {
    enum { it, ir, ib };
    // ir and it are both 7/12, which puts the text's upper right corner exactly on the slanting
    // side.
    BuildPreset(geometry, {
        it, MUL_DIV, h, 7, 12,
        ir, MUL_DIV, w, 7, 12,
        ib, MUL_DIV, h, 11, 12,
        TEXT, wd12, it, ir, ib,
        PATH,
        MOVE_TO, l, b, LINE_TO, l, t, LINE_TO, r, b, CLOSE, END,
    });
}

void GeometryFactory::CreateTrapezoid(GeometryProperties* geometry) {
    enum { maxAdj, a, x1, x2, x3, x4, il, it, ir };
    // At the cap x2 and x3 meet and the shape is a triangle. The text insets grow with a up to a
    // third of each side: with w and h 300 and a 25000, x2 is 75 and both insets are 50.
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 50000, w, ss,
        a, PIN, 0, adj1, maxAdj,
        x1, MUL_DIV, ss, a, 200000,
        x2, MUL_DIV, ss, a, 100000,
        x3, ADD_SUB, right, 0, x2,
        x4, ADD_SUB, right, 0, x1,
        il, MUL_DIV, wd3, a, maxAdj,
        it, MUL_DIV, hd3, a, maxAdj,
        ir, ADD_SUB, right, 0, il,
        TEXT, il, it, ir, bottom,
        PATH,
        MOVE_TO, left, bottom, LINE_TO, x2, top, LINE_TO, x3, top, LINE_TO, right, bottom, CLOSE,
        END,
    });
}

void GeometryFactory::CreateTriangle(GeometryProperties* geometry) {
    enum { a, x1, x2, x3 };
    // adj1 moves the tip along the top edge. The text's upper corners are the midpoints of the two
    // sides, so its width stays w / 2: with w 200 and a 25000 the tip is at 50 and the text runs
    // from 25 to 125.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 100000,
        x1, MUL_DIV, w, a, 200000,
        x2, MUL_DIV, w, a, 100000,
        x3, ADD_SUB, x1, wd2, 0,
        TEXT, x1, vc, x3, b,
        PATH,
        MOVE_TO, l, b, LINE_TO, x2, t, LINE_TO, r, b, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
