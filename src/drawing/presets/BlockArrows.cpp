/*
 * Builds block arrows: straight, double, multi-headed, bent, notched, striped and curved. Each
 * method passes BuildPreset a list that clamps the adj values, turns them into lengths and edge
 * positions, sets the text rectangle and then walks the outline. Later entries read earlier ones,
 * so an entry has to follow those it depends on. Limits are scaled by ss so that a head can fill
 * the available side without leaving it. In many of the arrows the text runs into the head up to
 * the point where the slanted edge meets the shaft's line, found by similar triangles. No state is
 * shared between the methods.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateBentArrow(GeometryProperties* geometry) {
    // th is the shaft thickness and aw2 half the head width. dh2 is how far the head stands out
    // beyond the shaft on one side, and it cannot go negative because a1 is limited to twice a2.
    enum {
        a2, maxAdj1, a1, a3, th, aw2, th2, dh2, ah, bw, bh, bs, maxAdj4, a4, bd, bd3, bd2, x3, x4,
        y3, y4, y5, y6
    };
    // The outer bend radius bd is held to the smaller of the room left of the head and the room
    // below dh2. The inner radius is bd less the thickness, floored at 0, so a tight bend gets a
    // square inner corner. With ss 100, a1 20000, a2 25000 and a4 40000, th is 20, dh2 is 15, bd
    // is 40 and bd2 is 20, and both arcs centre on (40, 55). With a4 10000, bd3 is -10, bd2
    // becomes 0 and x3 equals th. The inner arc has a negative sweep because the outline is on its
    // way back.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 50000,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        a3, PIN, 0, adj3, 50000,
        th, MUL_DIV, ss, a1, 100000,
        aw2, MUL_DIV, ss, a2, 100000,
        th2, MUL_DIV, th, 1, 2,
        dh2, ADD_SUB, aw2, 0, th2,
        ah, MUL_DIV, ss, a3, 100000,
        bw, ADD_SUB, r, 0, ah,
        bh, ADD_SUB, b, 0, dh2,
        bs, MIN, bw, bh,
        maxAdj4, MUL_DIV, 100000, bs, ss,
        a4, PIN, 0, adj4, maxAdj4,
        bd, MUL_DIV, ss, a4, 100000,
        bd3, ADD_SUB, bd, 0, th,
        bd2, MAX, bd3, 0,
        x3, ADD_SUB, th, bd2, 0,
        x4, ADD_SUB, r, 0, ah,
        y3, ADD_SUB, dh2, th, 0,
        y4, ADD_SUB, y3, dh2, 0,
        y5, ADD_SUB, dh2, bd, 0,
        y6, ADD_SUB, y3, bd2, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, b, LINE_TO, l, y5, ANGLE_ARC_TO, bd, bd, cd2, cd4, LINE_TO, x4, dh2,
        LINE_TO, x4, t, LINE_TO, r, aw2, LINE_TO, x4, y4, LINE_TO, x4, y3, LINE_TO, x3, y3,
        ANGLE_ARC_TO, bd2, bd2, _3cd4, -5400000, LINE_TO, th, b, CLOSE, END,
    });
}

// The shaft runs along the bottom from the left edge, then turns up into a head whose right corner
// touches r. All three adj values have the same fixed cap, so none of the limits depends on
// another value.
void GeometryFactory::CreateBentUpArrow(GeometryProperties* geometry) {
    enum { a1, a2, a3, y1, dx1, x1, dx3, x3, dx2, x2, x4, dy2, y2, x0, y3, y15 };
    // dx1 is the full head width and dx3 half of it, which puts the tip at x3. dy2 is the
    // thickness of the flat part and dx2 half that of the upright, so both parts are equally
    // thick: with ss 100 and a1 20000, dy2 is 20 and dx2 is 10 on each side of x3.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        a2, PIN, 0, adj2, 50000,
        a3, PIN, 0, adj3, 50000,
        y1, MUL_DIV, ss, a3, 100000,
        dx1, MUL_DIV, ss, a2, 50000,
        x1, ADD_SUB, r, 0, dx1,
        dx3, MUL_DIV, ss, a2, 100000,
        x3, ADD_SUB, r, 0, dx3,
        dx2, MUL_DIV, ss, a1, 200000,
        x2, ADD_SUB, x3, 0, dx2,
        x4, ADD_SUB, x3, dx2, 0,
        dy2, MUL_DIV, ss, a1, 100000,
        y2, ADD_SUB, b, 0, dy2,
        x0, MUL_DIV, x4, 1, 2,
        y3, ADD_DIV, y2, b, 2,
        y15, ADD_DIV, y1, b, 2,
        TEXT, l, y2, x4, b,
        PATH,
        MOVE_TO, l, y2, LINE_TO, x2, y2, LINE_TO, x2, y1, LINE_TO, x1, y1, LINE_TO, x3, t,
        LINE_TO, r, y1, LINE_TO, x4, y1, LINE_TO, x4, b, LINE_TO, l, b, CLOSE, END,
    });
}

// The notch at the left and the point at the right have the same depth x1, which keeps the slanted
// edges parallel.
void GeometryFactory::CreateChevron(GeometryProperties* geometry) {
    enum { maxAdj, a, x1, x2, x3, dx, il, ir };
    // dx tells whether the notch tip lies left of the point's base. With w 200, ss 100 and a
    // 50000, x1 is 50 and x2 is 150, so text gets 50 to 150. With a 150000 the two cross, dx is
    // -100, and text falls back to the full l to r instead of an inverted rectangle.
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 100000, w, ss,
        a, PIN, 0, adj1, maxAdj,
        x1, MUL_DIV, ss, a, 100000,
        x2, ADD_SUB, r, 0, x1,
        x3, MUL_DIV, x2, 1, 2,
        dx, ADD_SUB, x2, 0, x1,
        il, IF, dx, x1, l,
        ir, IF, dx, x2, r,
        TEXT, il, t, ir, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x2, t, LINE_TO, r, vc, LINE_TO, x2, b, LINE_TO, l, b,
        LINE_TO, x1, vc, CLOSE, END,
    });
}

// The head always spans the full width, so a1 only sets the shaft's share of w, and a value of
// 100000 makes the shaft as wide as the head.
void GeometryFactory::CreateDownArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, dy1, y1, dx1, x1, x2, dy2, y2 };
    // dy2 is how far the text can follow the shaft into the head. With w 100, h 200, ss 100 and
    // both adj values 50000, y1 is 150, x1 is 25 and dy2 is 25 * 50 / 50 = 25. The text then ends
    // at 175, where the head's edge crosses x1.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 100000, h, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        dy1, MUL_DIV, ss, a2, 100000,
        y1, ADD_SUB, b, 0, dy1,
        dx1, MUL_DIV, w, a1, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, dx1, 0,
        dy2, MUL_DIV, x1, dy1, wd2,
        y2, ADD_SUB, y1, dy2, 0,
        TEXT, x1, t, x2, y2,
        PATH,
        MOVE_TO, l, y1, LINE_TO, x1, y1, LINE_TO, x1, t, LINE_TO, x2, t, LINE_TO, x2, y1,
        LINE_TO, r, y1, LINE_TO, hc, b, CLOSE, END,
    });
}

// A limit scaled by w over ss lets the point take up the whole width, at which x1 reaches the left
// edge and the body disappears.
void GeometryFactory::CreateHomePlate(GeometryProperties* geometry) {
    enum { maxAdj, a, dx1, x1, ir, x2 };
    // Text ends halfway between the point's base and its tip. With w 200, ss 100 and a 50000, x1
    // is 150 and ir is 175.
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 100000, w, ss,
        a, PIN, 0, adj1, maxAdj,
        dx1, MUL_DIV, ss, a, 100000,
        x1, ADD_SUB, r, 0, dx1,
        ir, ADD_DIV, x1, r, 2,
        x2, MUL_DIV, x1, 1, 2,
        TEXT, l, t, ir, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, LINE_TO, r, vc, LINE_TO, x1, b, LINE_TO, l, b, CLOSE, END,
    });
}

// The head base x2 is measured from the left edge, and the text starts inside the head rather than
// at its base.
void GeometryFactory::CreateLeftArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, dx2, x2, dy1, y1, y2, dx1, x1 };
    // With w 200, h 100, ss 100 and both adj values 50000, x2 is 50, y1 is 25 and dx1 is 25 * 50 /
    // 50 = 25. The text starts at x1 = 25, where the head's slanted edge is level with the shaft's
    // top.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 100000, w, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        dx2, MUL_DIV, ss, a2, 100000,
        x2, ADD_SUB, l, dx2, 0,
        dy1, MUL_DIV, h, a1, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, dy1, 0,
        dx1, MUL_DIV, y1, dx2, hd2,
        x1, ADD_SUB, x2, 0, dx1,
        TEXT, x1, y1, r, y2,
        PATH,
        MOVE_TO, l, vc, LINE_TO, x2, t, LINE_TO, x2, y1, LINE_TO, r, y1, LINE_TO, r, y2,
        LINE_TO, x2, y2, LINE_TO, x2, b, CLOSE, END,
    });
}

// Each head may take at most half of w, so at the limit the two bases meet in the middle. The text
// inset dx1 is worked out once and applied to both ends.
void GeometryFactory::CreateLeftRightArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, x2, x3, dy, y1, y2, dx1, x1, x4 };
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, w, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        x2, MUL_DIV, ss, a2, 100000,
        x3, ADD_SUB, r, 0, x2,
        dy, MUL_DIV, h, a1, 200000,
        y1, ADD_SUB, vc, 0, dy,
        y2, ADD_SUB, vc, dy, 0,
        dx1, MUL_DIV, y1, x2, hd2,
        x1, ADD_SUB, x2, 0, dx1,
        x4, ADD_SUB, x3, dx1, 0,
        TEXT, x1, y1, x4, y2,
        PATH,
        MOVE_TO, l, vc, LINE_TO, x2, t, LINE_TO, x2, y1, LINE_TO, x3, y1, LINE_TO, x3, t,
        LINE_TO, r, vc, LINE_TO, x3, b, LINE_TO, x3, y2, LINE_TO, x2, y2, LINE_TO, x2, b, CLOSE,
        END,
    });
}

// The flat shaft runs along y4, half a head width above the bottom, so the lower corners of the
// side heads rest on b. The third head rises from its middle to the top.
void GeometryFactory::CreateLeftRightUpArrow(GeometryProperties* geometry) {
    enum {
        a2, maxAdj1, a1, q1, maxAdj3, a3, x1, dx2, x2, x5, dx3, x3, x4, x6, dy2, y2, y4, y3, y5, il,
        ir
    };
    // maxAdj3 is half of what twice a2 leaves of 100000, so a2 and a3 together stay within 50000
    // and the heads have room at the corners. With ss 100, a2 20000, a3 30000 and a1 20000, x1 is
    // 30, dx2 is 20 and dx3 is 10. il is then 10 * 30 / 20 = 15, the point where the side head is
    // as tall as the shaft. x1 doubles as the y of the upper head's base.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 50000,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        q1, ADD_SUB, 100000, 0, maxAdj1,
        maxAdj3, MUL_DIV, q1, 1, 2,
        a3, PIN, 0, adj3, maxAdj3,
        x1, MUL_DIV, ss, a3, 100000,
        dx2, MUL_DIV, ss, a2, 100000,
        x2, ADD_SUB, hc, 0, dx2,
        x5, ADD_SUB, hc, dx2, 0,
        dx3, MUL_DIV, ss, a1, 200000,
        x3, ADD_SUB, hc, 0, dx3,
        x4, ADD_SUB, hc, dx3, 0,
        x6, ADD_SUB, r, 0, x1,
        dy2, MUL_DIV, ss, a2, 50000,
        y2, ADD_SUB, b, 0, dy2,
        y4, ADD_SUB, b, 0, dx2,
        y3, ADD_SUB, y4, 0, dx3,
        y5, ADD_SUB, y4, dx3, 0,
        il, MUL_DIV, dx3, x1, dx2,
        ir, ADD_SUB, r, 0, il,
        TEXT, il, y3, ir, y5,
        PATH,
        MOVE_TO, l, y4, LINE_TO, x1, y2, LINE_TO, x1, y3, LINE_TO, x3, y3, LINE_TO, x3, x1,
        LINE_TO, x2, x1, LINE_TO, hc, t, LINE_TO, x5, x1, LINE_TO, x4, x1, LINE_TO, x4, y3,
        LINE_TO, x6, y3, LINE_TO, x6, y2, LINE_TO, r, y4, LINE_TO, x6, b, LINE_TO, x6, y5,
        LINE_TO, x1, y5, LINE_TO, x1, b, CLOSE, END,
    });
}

// The two shafts meet at the lower right, centred on x4 and y4, with one head pointing left and
// the other up.
void GeometryFactory::CreateLeftUpArrow(GeometryProperties* geometry) {
    enum {
        a2, maxAdj1, a1, maxAdj3, a3, x1, dx2, x2, y2, dx4, x4, y4, dx3, x3, x5, y3, y5, il, cx1,
        cy1
    };
    // A full head width plus the head length has to fit within ss, so a3 gets what twice a2 leaves
    // of 100000. With ss 100 and a2 25000, the heads are 50 wide and at most 50 long, and the left
    // head's upper corner can only just reach the other head's lower left corner on a square
    // shape.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 50000,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, ADD_SUB, 100000, 0, maxAdj1,
        a3, PIN, 0, adj3, maxAdj3,
        x1, MUL_DIV, ss, a3, 100000,
        dx2, MUL_DIV, ss, a2, 50000,
        x2, ADD_SUB, r, 0, dx2,
        y2, ADD_SUB, b, 0, dx2,
        dx4, MUL_DIV, ss, a2, 100000,
        x4, ADD_SUB, r, 0, dx4,
        y4, ADD_SUB, b, 0, dx4,
        dx3, MUL_DIV, ss, a1, 200000,
        x3, ADD_SUB, x4, 0, dx3,
        x5, ADD_SUB, x4, dx3, 0,
        y3, ADD_SUB, y4, 0, dx3,
        y5, ADD_SUB, y4, dx3, 0,
        il, MUL_DIV, dx3, x1, dx4,
        cx1, ADD_DIV, x1, x5, 2,
        cy1, ADD_DIV, x1, y5, 2,
        TEXT, il, y3, x4, y5,
        PATH,
        MOVE_TO, l, y4, LINE_TO, x1, y2, LINE_TO, x1, y3, LINE_TO, x3, y3, LINE_TO, x3, x1,
        LINE_TO, x2, x1, LINE_TO, x4, t, LINE_TO, r, x1, LINE_TO, x5, x1, LINE_TO, x5, y5,
        LINE_TO, x1, y5, LINE_TO, x1, b, CLOSE, END,
    });
}

// The tail is cut in by x1, computed with the slope of the head, so the notch edges run parallel
// to the head edges.
void GeometryFactory::CreateNotchedRightArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, dx2, x2, dy1, y1, y2, x1, x3 };
    // With w 200, h 100, ss 100 and both adj values 50000, dx2 is 50, dy1 is 25 and x1 is 25. The
    // same length sets both text ends: 25, at the notch tip, and 175, where the head narrows to
    // the shaft's height.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 100000, w, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        dx2, MUL_DIV, ss, a2, 100000,
        x2, ADD_SUB, r, 0, dx2,
        dy1, MUL_DIV, h, a1, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, dy1, 0,
        x1, MUL_DIV, dy1, dx2, hd2,
        x3, ADD_SUB, r, 0, x1,
        TEXT, x1, y1, x3, y2,
        PATH,
        MOVE_TO, l, y1, LINE_TO, x2, y1, LINE_TO, x2, t, LINE_TO, r, vc, LINE_TO, x2, b,
        LINE_TO, x2, y2, LINE_TO, l, y2, LINE_TO, x1, vc, CLOSE, END,
    });
}

// Shafts cross at hc and vc, and all the widths and lengths come from ss, so the four heads stay
// the same size on a shape that is not square.
void GeometryFactory::CreateQuadArrow(GeometryProperties* geometry) {
    enum {
        a2, maxAdj1, a1, q1, maxAdj3, a3, x1, dx2, x2, x5, dx3, x3, x4, x6, y2, y5, y3, y4, y6, il,
        ir
    };
    // a2 and a3 share a budget of 50000: an a2 of 10000 leaves up to 40000 for a3. This keeps a
    // head's base from passing the side corner of its neighbour. The text uses only the horizontal
    // bar, from y3 to y4, and extends into the left and right heads by the slope of their edges.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 50000,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        q1, ADD_SUB, 100000, 0, maxAdj1,
        maxAdj3, MUL_DIV, q1, 1, 2,
        a3, PIN, 0, adj3, maxAdj3,
        x1, MUL_DIV, ss, a3, 100000,
        dx2, MUL_DIV, ss, a2, 100000,
        x2, ADD_SUB, hc, 0, dx2,
        x5, ADD_SUB, hc, dx2, 0,
        dx3, MUL_DIV, ss, a1, 200000,
        x3, ADD_SUB, hc, 0, dx3,
        x4, ADD_SUB, hc, dx3, 0,
        x6, ADD_SUB, r, 0, x1,
        y2, ADD_SUB, vc, 0, dx2,
        y5, ADD_SUB, vc, dx2, 0,
        y3, ADD_SUB, vc, 0, dx3,
        y4, ADD_SUB, vc, dx3, 0,
        y6, ADD_SUB, b, 0, x1,
        il, MUL_DIV, dx3, x1, dx2,
        ir, ADD_SUB, r, 0, il,
        TEXT, il, y3, ir, y4,
        PATH,
        MOVE_TO, l, vc, LINE_TO, x1, y2, LINE_TO, x1, y3, LINE_TO, x3, y3, LINE_TO, x3, x1,
        LINE_TO, x2, x1, LINE_TO, hc, t, LINE_TO, x5, x1, LINE_TO, x4, x1, LINE_TO, x4, y3,
        LINE_TO, x6, y3, LINE_TO, x6, y2, LINE_TO, r, vc, LINE_TO, x6, y5, LINE_TO, x6, y4,
        LINE_TO, x4, y4, LINE_TO, x4, y6, LINE_TO, x5, y6, LINE_TO, hc, b, LINE_TO, x2, y6,
        LINE_TO, x3, y6, LINE_TO, x3, y4, LINE_TO, x1, y4, LINE_TO, x1, y5, CLOSE, END,
    });
}

// The text starts at the flat left end and runs into the head by dx2, which depends on the shaft's
// height.
void GeometryFactory::CreateRightArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, dx1, x1, dy1, y1, y2, dx2, x2 };
    // At a1 100000, y1 is 0, so dx2 is 0 and text stops at the head base. At a1 0, y1 equals hd2,
    // so dx2 equals dx1 and the text line reaches the tip.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 100000, w, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        dx1, MUL_DIV, ss, a2, 100000,
        x1, ADD_SUB, r, 0, dx1,
        dy1, MUL_DIV, h, a1, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, dy1, 0,
        dx2, MUL_DIV, y1, dx1, hd2,
        x2, ADD_SUB, x1, dx2, 0,
        TEXT, l, y1, x2, y2,
        PATH,
        MOVE_TO, l, y1, LINE_TO, x1, y1, LINE_TO, x1, t, LINE_TO, r, vc, LINE_TO, x1, b,
        LINE_TO, x1, y2, LINE_TO, l, y2, CLOSE, END,
    });
}

// Three closed figures share one path: two bars at the tail, then the arrow body with its head.
// They are parts of one shape, so each needs its own MOVE_TO and CLOSE before the single END.
void GeometryFactory::CreateStripedRightArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, x4, dx5, x5, dy1, y1, y2, dx6, x6 };
    // The body starts at 5/32 of ss, and 84375 is 27/32 of 100000, so the longest head stops where
    // the stripes' zone ends. With w and ss both 160, x4 is 25, the head is at most 135 long and
    // x5 is also 25.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 84375, w, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        x4, MUL_DIV, ss, 5, 32,
        dx5, MUL_DIV, ss, a2, 100000,
        x5, ADD_SUB, r, 0, dx5,
        dy1, MUL_DIV, h, a1, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, dy1, 0,
        dx6, MUL_DIV, dy1, dx5, hd2,
        x6, ADD_SUB, r, 0, dx6,
        TEXT, x4, y1, x6, y2,
        PATH,
        MOVE_TO, l, y1, LINE_TO, ssd32, y1, LINE_TO, ssd32, y2, LINE_TO, l, y2, CLOSE,
        MOVE_TO, ssd16, y1, LINE_TO, ssd8, y1, LINE_TO, ssd8, y2, LINE_TO, ssd16, y2, CLOSE,
        MOVE_TO, x4, y1, LINE_TO, x5, y1, LINE_TO, x5, t, LINE_TO, r, vc, LINE_TO, x5, b,
        LINE_TO, x5, y2, LINE_TO, x4, y2, CLOSE, END,
    });
}

// The tail is a single point at the lower left, from which two quadratic curves spread towards a
// tilted head at the right.
void GeometryFactory::CreateSwooshArrow(GeometryProperties* geometry) {
    enum {
        a1, maxAdj2, a2, ad1, ad2, xB, yB, alfa, dx0, xC, dx1, yF, xF, xE, yE, dy2, dy22, dy3, yD,
        dy4, yP1, xP1, dy5, yP2, xP2
    };
    // The head's base leans by alfa. dx0 and dx1 apply the same tangent to the heights ssd8 and
    // ad1, so the points at xC, xB, xF and xE lie on one straight line. The lower bound of 1 keeps
    // a1 above zero, and the 70000 limit leaves at least three tenths of w before the head: with w
    // 200 and ss 100, a2 stops at 140000 and xB at 60. yD puts the tip a twentieth of h above the
    // middle of the head's height.
    BuildPreset(geometry, {
        a1, PIN, 1, adj1, 75000,
        maxAdj2, MUL_DIV, 70000, w, ss,
        a2, PIN, 0, adj2, maxAdj2,
        ad1, MUL_DIV, h, a1, 100000,
        ad2, MUL_DIV, ss, a2, 100000,
        xB, ADD_SUB, r, 0, ad2,
        yB, ADD_SUB, t, ssd8, 0,
        alfa, MUL_DIV, cd4, 1, 14,
        dx0, TAN, ssd8, alfa,
        xC, ADD_SUB, xB, 0, dx0,
        dx1, TAN, ad1, alfa,
        yF, ADD_SUB, yB, ad1, 0,
        xF, ADD_SUB, xB, dx1, 0,
        xE, ADD_SUB, xF, dx0, 0,
        yE, ADD_SUB, yF, ssd8, 0,
        dy2, ADD_SUB, yE, 0, t,
        dy22, MUL_DIV, dy2, 1, 2,
        dy3, MUL_DIV, h, 1, 20,
        yD, ADD_SUB, t, dy22, dy3,
        dy4, MUL_DIV, hd6, 1, 1,
        yP1, ADD_SUB, hd6, dy4, 0,
        xP1, VAL, wd6,
        dy5, MUL_DIV, hd6, 1, 2,
        yP2, ADD_SUB, yF, dy5, 0,
        xP2, VAL, wd4,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, b, QUADRATIC_BEZIER_TO, xP1, yP1, xB, yB, LINE_TO, xC, t, LINE_TO, r, yD,
        LINE_TO, xE, yE, LINE_TO, xF, yF, QUADRATIC_BEZIER_TO, xP2, yP2, l, b, CLOSE, END,
    });
}

// Each head may take up to half of h, and the text extends into both by the same dy1.
void GeometryFactory::CreateUpDownArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, y2, y3, dx1, x1, x2, dy1, y1, y4 };
    // With w 100, h 200, ss 100 and both adj values 50000, the head bases are at 50 and 150 and x1
    // is 25. dy1 is 25 * 50 / 50 = 25, so text spans 25 to 175.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, h, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        y2, MUL_DIV, ss, a2, 100000,
        y3, ADD_SUB, b, 0, y2,
        dx1, MUL_DIV, w, a1, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, dx1, 0,
        dy1, MUL_DIV, x1, y2, wd2,
        y1, ADD_SUB, y2, 0, dy1,
        y4, ADD_SUB, y3, dy1, 0,
        TEXT, x1, y1, x2, y4,
        PATH,
        MOVE_TO, l, y2, LINE_TO, hc, t, LINE_TO, r, y2, LINE_TO, x2, y2, LINE_TO, x2, y3,
        LINE_TO, r, y3, LINE_TO, hc, b, LINE_TO, l, y3, LINE_TO, x1, y3, LINE_TO, x1, y2, CLOSE,
        END,
    });
}

// The text begins inside the head at y1 and runs to the bottom of the shaft, the reverse of the
// downward arrow.
void GeometryFactory::CreateUpArrow(GeometryProperties* geometry) {
    enum { maxAdj2, a1, a2, dy2, y2, dx1, x1, x2, dy1, y1 };
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 100000, h, ss,
        a1, PIN, 0, adj1, 100000,
        a2, PIN, 0, adj2, maxAdj2,
        dy2, MUL_DIV, ss, a2, 100000,
        y2, ADD_SUB, t, dy2, 0,
        dx1, MUL_DIV, w, a1, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, dx1, 0,
        dy1, MUL_DIV, x1, dy2, wd2,
        y1, ADD_SUB, y2, 0, dy1,
        TEXT, x1, y1, x2, b,
        PATH,
        MOVE_TO, hc, t, LINE_TO, r, y2, LINE_TO, x2, y2, LINE_TO, x2, b, LINE_TO, x1, b,
        LINE_TO, x1, y2, LINE_TO, l, y2, CLOSE, END,
    });
}

// The shaft rises from the bottom left, crosses the top and comes down on the right to a head
// whose tip is at y5. th is its thickness along the whole way.
void GeometryFactory::CreateUturnArrow(GeometryProperties* geometry) {
    enum {
        // The order of the clamps matters most here: a3 depends on a1, a5 on both, and a4 on the
        // position y4 that results from a5 and a3.
        a2, maxAdj1, a1, q2, q3, maxAdj3, a3, q1, minAdj5, a5, th, aw2, th2, dh2, y5, ah, y4, x9,
        bw, bs, maxAdj4, a4, bd, bd3, bd2, x3, x8, x6, x7, x4, x5, cx
    };
    // The tip must lie at least a shaft thickness plus a head length below the top. With h 200, ss
    // 100, a1 20000 and a3 30000, minAdj5 is 25000, so y5 is at least 50 and y4 at least 20, equal
    // to th. The outer radius is limited to half of x9, so both bends fit side by side, and to y4,
    // so the right bend ends above the head. The inner radius bd2 is floored at 0, and x3 serves
    // as an x for the left inner bend and as a y for the right one.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 25000,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        q2, MUL_DIV, a1, ss, h,
        q3, ADD_SUB, 100000, 0, q2,
        maxAdj3, MUL_DIV, q3, h, ss,
        a3, PIN, 0, adj3, maxAdj3,
        q1, ADD_SUB, a3, a1, 0,
        minAdj5, MUL_DIV, q1, ss, h,
        a5, PIN, minAdj5, adj5, 100000,
        th, MUL_DIV, ss, a1, 100000,
        aw2, MUL_DIV, ss, a2, 100000,
        th2, MUL_DIV, th, 1, 2,
        dh2, ADD_SUB, aw2, 0, th2,
        y5, MUL_DIV, h, a5, 100000,
        ah, MUL_DIV, ss, a3, 100000,
        y4, ADD_SUB, y5, 0, ah,
        x9, ADD_SUB, right, 0, dh2,
        bw, MUL_DIV, x9, 1, 2,
        bs, MIN, bw, y4,
        maxAdj4, MUL_DIV, bs, 100000, ss,
        a4, PIN, 0, adj4, maxAdj4,
        bd, MUL_DIV, ss, a4, 100000,
        bd3, ADD_SUB, bd, 0, th,
        bd2, MAX, bd3, 0,
        x3, ADD_SUB, th, bd2, 0,
        x8, ADD_SUB, right, 0, aw2,
        x6, ADD_SUB, x8, 0, aw2,
        x7, ADD_SUB, x6, dh2, 0,
        x4, ADD_SUB, x9, 0, bd,
        x5, ADD_SUB, x7, 0, bd2,
        cx, ADD_DIV, th, x7, 2,
        TEXT, left, top, right, bottom,
        PATH,
        MOVE_TO, left, bottom, LINE_TO, left, bd, ANGLE_ARC_TO, bd, bd, cd2, cd4, LINE_TO, x4, top,
        ANGLE_ARC_TO, bd, bd, _3cd4, cd4, LINE_TO, x9, y4, LINE_TO, right, y4, LINE_TO, x8, y5,
        LINE_TO, x6, y4, LINE_TO, x7, y4, LINE_TO, x7, x3, ANGLE_ARC_TO, bd2, bd2, 0, -5400000,
        LINE_TO, x3, th, ANGLE_ARC_TO, bd2, bd2, _3cd4, -5400000, LINE_TO, th, b, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
