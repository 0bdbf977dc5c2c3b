/*
 * Builds mathematical signs as lists of formulas, a text rectangle and a path, all handed to
 * BuildPreset. Adjust values are pinned before they size anything; the lengths made from them give
 * the coordinates that rectangle and path refer to. The enumerators number the formulas from 0, so
 * an enum and its list must keep the same order. Proportions are parts of 100000, or of 200000
 * where half a length is wanted, and angles are 60000ths of a degree.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateMathDivide(GeometryProperties* geometry) {
    enum {
        a1, ma1, ma3h, ma3w, maxAdj3, a3, m4a3, maxAdj2, a2, dy1, yg, rad, dx1, y3, y4, a, y2, y1,
        y5, x1, x3, x2
    };
    // ma3h limits the bar plus four dot radii to 73490, and ma3w limits a radius to half the bar's
    // length. With w and h 200, adj1 20000 and the others 10000, dy1, yg and rad are 20: the bar
    // starts at y3 = 80, the upper dot is centred at 40 and its top y1 is 20. The lower dot
    // mirrors it from y5 = 180. Each arc's start angle must match its MOVE_TO: _3cd4 for a
    // circle's top, cd4 for its bottom.
    BuildPreset(geometry, {
        a1, PIN, 1000, adj1, 36745,
        ma1, ADD_SUB, 0, 0, a1,
        ma3h, ADD_DIV, 73490, ma1, 4,
        ma3w, MUL_DIV, 36745, w, h,
        maxAdj3, MIN, ma3h, ma3w,
        a3, PIN, 1000, adj3, maxAdj3,
        m4a3, MUL_DIV, -4, a3, 1,
        maxAdj2, ADD_SUB, 73490, m4a3, a1,
        a2, PIN, 0, adj2, maxAdj2,
        dy1, MUL_DIV, h, a1, 200000,
        yg, MUL_DIV, h, a2, 100000,
        rad, MUL_DIV, h, a3, 100000,
        dx1, MUL_DIV, w, 73490, 200000,
        y3, ADD_SUB, vc, 0, dy1,
        y4, ADD_SUB, vc, dy1, 0,
        a, ADD_SUB, yg, rad, 0,
        y2, ADD_SUB, y3, 0, a,
        y1, ADD_SUB, y2, 0, rad,
        y5, ADD_SUB, b, 0, y1,
        x1, ADD_SUB, hc, 0, dx1,
        x3, ADD_SUB, hc, dx1, 0,
        x2, ADD_SUB, hc, 0, rad,
        TEXT, x1, y3, x3, y4,
        PATH,
        MOVE_TO, hc, y1, ANGLE_ARC_TO, rad, rad, _3cd4, 21600000, CLOSE, MOVE_TO, hc, y5,
        ANGLE_ARC_TO, rad, rad, cd4, 21600000, CLOSE, MOVE_TO, x1, y3, LINE_TO, x3, y3,
        LINE_TO, x3, y4, LINE_TO, x1, y4, CLOSE, END,
    });
}

void GeometryFactory::CreateMathEqual(GeometryProperties* geometry) {
    enum { a1, _2a1, mAdj2, a2, dy1, dy2, dx1, y2, y3, y1, y4, x1, x2, yC1, yC2 };
    // The gap may take only what two bars leave of the height, which keeps the sign inside the
    // shape. With adj1 20000, mAdj2 is 60000; at h 100 and that full gap the bars run from 0 to 20
    // and from 80 to 100.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 36745,
        _2a1, MUL_DIV, a1, 2, 1,
        mAdj2, ADD_SUB, 100000, 0, _2a1,
        a2, PIN, 0, adj2, mAdj2,
        dy1, MUL_DIV, h, a1, 100000,
        dy2, MUL_DIV, h, a2, 200000,
        dx1, MUL_DIV, w, 73490, 200000,
        y2, ADD_SUB, vc, 0, dy2,
        y3, ADD_SUB, vc, dy2, 0,
        y1, ADD_SUB, y2, 0, dy1,
        y4, ADD_SUB, y3, dy1, 0,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, dx1, 0,
        yC1, ADD_DIV, y1, y2, 2,
        yC2, ADD_DIV, y3, y4, 2,
        TEXT, x1, y1, x2, y4,
        PATH,
        MOVE_TO, x1, y1, LINE_TO, x2, y1, LINE_TO, x2, y2, LINE_TO, x1, y2, CLOSE, MOVE_TO, x1, y3,
        LINE_TO, x2, y3, LINE_TO, x2, y4, LINE_TO, x1, y4, CLOSE, END,
    });
}

void GeometryFactory::CreateMathMinus(GeometryProperties* geometry) {
    enum { a1, dy1, dx1, y1, y2, x1, x2 };
    // dy1 is half the thickness, so adj1 at 100000 fills the height, while the length stays at
    // 73.49% of w.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 100000,
        dy1, MUL_DIV, h, a1, 200000,
        dx1, MUL_DIV, w, 73490, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, dy1, 0,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, dx1, 0,
        TEXT, x1, y1, x2, y2,
        PATH,
        MOVE_TO, x1, y1, LINE_TO, x2, y1, LINE_TO, x2, y2, LINE_TO, x1, y2, CLOSE, END,
    });
}

// xM, yM is the middle of the upper left arm's end, on the diagonal and lM / 2 from the corner. A
// and B lie th / 2 to either side of it, at right angles to the diagonal. Following the slope ta
// from B gives yC on the middle line, and from A gives xL at vc; the other corners are mirrored.
void GeometryFactory::CreateMathMultiply(GeometryProperties* geometry) {
    enum {
        a1, th, a, sa, ca, ta, dl, rw, lM, xM, yM, dxAM, dyAM, xA, yA, xB, yB, xBC, yBC, yC, xD, xE,
        yFE, xFE, xF, xL, yG, yH, yI, xC2, yC3
    };
    // With w and h 200 and adj1 20000, th is 40, xM about 48, A about (34, 62), B (62, 34) and yC
    // 72. sa and ca are at most 1, so rounding guides to integers would ruin the shape.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 51965,
        th, MUL_DIV, ss, a1, 100000,
        a, ATAN2, w, h,
        sa, SIN, 1, a,
        ca, COS, 1, a,
        ta, TAN, 1, a,
        dl, MOD, w, h, 0,
        rw, MUL_DIV, dl, 51965, 100000,
        lM, ADD_SUB, dl, 0, rw,
        xM, MUL_DIV, ca, lM, 2,
        yM, MUL_DIV, sa, lM, 2,
        dxAM, MUL_DIV, sa, th, 2,
        dyAM, MUL_DIV, ca, th, 2,
        xA, ADD_SUB, xM, 0, dxAM,
        yA, ADD_SUB, yM, dyAM, 0,
        xB, ADD_SUB, xM, dxAM, 0,
        yB, ADD_SUB, yM, 0, dyAM,
        xBC, ADD_SUB, hc, 0, xB,
        yBC, MUL_DIV, xBC, ta, 1,
        yC, ADD_SUB, yBC, yB, 0,
        xD, ADD_SUB, r, 0, xB,
        xE, ADD_SUB, r, 0, xA,
        yFE, ADD_SUB, vc, 0, yA,
        xFE, MUL_DIV, yFE, 1, ta,
        xF, ADD_SUB, xE, 0, xFE,
        xL, ADD_SUB, xA, xFE, 0,
        yG, ADD_SUB, b, 0, yA,
        yH, ADD_SUB, b, 0, yB,
        yI, ADD_SUB, b, 0, yC,
        xC2, ADD_SUB, r, 0, xM,
        yC3, ADD_SUB, b, 0, yM,
        TEXT, xA, yB, xE, yH,
        PATH,
        MOVE_TO, xA, yA, LINE_TO, xB, yB, LINE_TO, hc, yC, LINE_TO, xD, yB, LINE_TO, xE, yA,
        LINE_TO, xF, vc, LINE_TO, xE, yG, LINE_TO, xD, yH, LINE_TO, hc, yI, LINE_TO, xB, yH,
        LINE_TO, xA, yG, LINE_TO, xL, vc, CLOSE, END,
    });
}

// The slash leans by cadj2, at most 20 degrees either way. xadj2 is its shift over half the height
// and bhw its width along a horizontal line, so x2 to x7 are its left edge at different heights
// and rx2 to rx7 its right edge.
void GeometryFactory::CreateMathNotEqual(GeometryProperties* geometry) {
    enum {
        a1, crAng, _2a1, maxAdj3, a3, dy1, dy2, dx1, x1, x8, y2, y3, y1, y4, cadj2, xadj2, len, bhw,
        bhw2, x7, dx67, x6, dx57, x5, dx47, x4, dx37, x3, dx27, x2, rx7, rx6, rx5, rx4, rx3, rx2,
        dx7, rxt, lxt, rx, lx, dy3, dy4, ry, ly, dlx, drx, dly, dry, xC1, xC2, yC1, yC2, yC3, yC4
    };
    // Leaning right, the slash touches the top at x7 and its right corner drops by dy3, which
    // keeps the end square; otherwise the right corner touches. Upright, dy4 is 0 and both do. The
    // lower end is the upper one turned by half a circle. With h 200, a1 10000 and crAng 6600000,
    // xadj2 is about 36.4, len 106.4 and bhw 21.3.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        crAng, PIN, 4200000, adj2, 6600000,
        _2a1, MUL_DIV, a1, 2, 1,
        maxAdj3, ADD_SUB, 100000, 0, _2a1,
        a3, PIN, 0, adj3, maxAdj3,
        dy1, MUL_DIV, h, a1, 100000,
        dy2, MUL_DIV, h, a3, 200000,
        dx1, MUL_DIV, w, 73490, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x8, ADD_SUB, hc, dx1, 0,
        y2, ADD_SUB, vc, 0, dy2,
        y3, ADD_SUB, vc, dy2, 0,
        y1, ADD_SUB, y2, 0, dy1,
        y4, ADD_SUB, y3, dy1, 0,
        cadj2, ADD_SUB, crAng, 0, cd4,
        xadj2, TAN, hd2, cadj2,
        len, MOD, xadj2, hd2, 0,
        bhw, MUL_DIV, len, dy1, hd2,
        bhw2, MUL_DIV, bhw, 1, 2,
        x7, ADD_SUB, hc, xadj2, bhw2,
        dx67, MUL_DIV, xadj2, y1, hd2,
        x6, ADD_SUB, x7, 0, dx67,
        dx57, MUL_DIV, xadj2, y2, hd2,
        x5, ADD_SUB, x7, 0, dx57,
        dx47, MUL_DIV, xadj2, y3, hd2,
        x4, ADD_SUB, x7, 0, dx47,
        dx37, MUL_DIV, xadj2, y4, hd2,
        x3, ADD_SUB, x7, 0, dx37,
        dx27, MUL_DIV, xadj2, 2, 1,
        x2, ADD_SUB, x7, 0, dx27,
        rx7, ADD_SUB, x7, bhw, 0,
        rx6, ADD_SUB, x6, bhw, 0,
        rx5, ADD_SUB, x5, bhw, 0,
        rx4, ADD_SUB, x4, bhw, 0,
        rx3, ADD_SUB, x3, bhw, 0,
        rx2, ADD_SUB, x2, bhw, 0,
        dx7, MUL_DIV, dy1, hd2, len,
        rxt, ADD_SUB, x7, dx7, 0,
        lxt, ADD_SUB, rx7, 0, dx7,
        rx, IF, cadj2, rxt, rx7,
        lx, IF, cadj2, x7, lxt,
        dy3, MUL_DIV, dy1, xadj2, len,
        dy4, ADD_SUB, 0, 0, dy3,
        ry, IF, cadj2, dy3, t,
        ly, IF, cadj2, t, dy4,
        dlx, ADD_SUB, w, 0, rx,
        drx, ADD_SUB, w, 0, lx,
        dly, ADD_SUB, h, 0, ry,
        dry, ADD_SUB, h, 0, ly,
        xC1, ADD_DIV, rx, lx, 2,
        xC2, ADD_DIV, drx, dlx, 2,
        yC1, ADD_DIV, ry, ly, 2,
        yC2, ADD_DIV, y1, y2, 2,
        yC3, ADD_DIV, y3, y4, 2,
        yC4, ADD_DIV, dry, dly, 2,
        TEXT, x1, y1, x8, y4,
        PATH,
        MOVE_TO, x1, y1, LINE_TO, x6, y1, LINE_TO, lx, ly, LINE_TO, rx, ry, LINE_TO, rx6, y1,
        LINE_TO, x8, y1, LINE_TO, x8, y2, LINE_TO, rx5, y2, LINE_TO, rx4, y3, LINE_TO, x8, y3,
        LINE_TO, x8, y4, LINE_TO, rx3, y4, LINE_TO, drx, dry, LINE_TO, dlx, dly, LINE_TO, x3, y4,
        LINE_TO, x1, y4, LINE_TO, x1, y3, LINE_TO, x4, y3, LINE_TO, x5, y2, LINE_TO, x1, y2, CLOSE,
        END,
    });
}

void GeometryFactory::CreateMathPlus(GeometryProperties* geometry) {
    enum { a1, dx1, dy1, dx2, x1, x2, x3, x4, y1, y2, y3, y4 };
    // dx2 comes from ss and serves both axes, so the bars are equally thick in a shape that isn't
    // square: w 200, h 100 and adj1 20000 make both 20 thick. At the cap of 73490, dx2 equals half
    // the bar length along the shorter side.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 73490,
        dx1, MUL_DIV, w, 73490, 200000,
        dy1, MUL_DIV, h, 73490, 200000,
        dx2, MUL_DIV, ss, a1, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, dx2, 0,
        x4, ADD_SUB, hc, dx1, 0,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, 0, dx2,
        y3, ADD_SUB, vc, dx2, 0,
        y4, ADD_SUB, vc, dy1, 0,
        TEXT, x1, y2, x4, y3,
        PATH,
        MOVE_TO, x1, y2, LINE_TO, x2, y2, LINE_TO, x2, y1, LINE_TO, x3, y1, LINE_TO, x3, y2,
        LINE_TO, x4, y2, LINE_TO, x4, y3, LINE_TO, x3, y3, LINE_TO, x3, y4, LINE_TO, x2, y4,
        LINE_TO, x2, y3, LINE_TO, x1, y3, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
