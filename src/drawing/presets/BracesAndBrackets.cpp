/*
 * Builds paired and single braces and brackets. Each method clamps its adj values, derives arc
 * radii and a text rectangle, and then gives BuildPreset two figures separated by END. The first
 * is closed and marked NO_STROKE, so it supplies only the fill; the second follows the same
 * curves, stays open and is marked NO_FILL, so it supplies only the lines. A change to the curves
 * therefore has to be made in both figures, or the fill and the lines will no longer match.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateBracePair(GeometryProperties* geometry) {
    // x1 is the radius of every arc, and x2 is twice that, since each brace bends outward once and
    // inward once across its width.
    enum { a, x1, x2, x3, x4, y2, y3, y4, it, il, ir, ib };
    // Four arcs are stacked along each side, so the radius is held to a quarter of ss. With h and
    // ss 100 and a 25000, x1 is 25 and y3 and y4 are both 75, which leaves no straight part. The
    // arcs with a negative sweep form the middle point. In the second figure a MOVE_TO to x3
    // replaces the line across the top, so the two braces are drawn apart.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 25000,
        x1, MUL_DIV, ss, a, 100000,
        x2, MUL_DIV, ss, a, 50000,
        x3, ADD_SUB, r, 0, x2,
        x4, ADD_SUB, r, 0, x1,
        y2, ADD_SUB, vc, 0, x1,
        y3, ADD_SUB, vc, x1, 0,
        y4, ADD_SUB, b, 0, x1,
        it, MUL_DIV, x1, 29289, 100000,
        il, ADD_SUB, x1, it, 0,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, it,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, x2, b, ANGLE_ARC_TO, x1, x1, cd4, cd4, LINE_TO, x1, y3,
        ANGLE_ARC_TO, x1, x1, 0, -5400000, ANGLE_ARC_TO, x1, x1, cd4, -5400000, LINE_TO, x1, x1,
        ANGLE_ARC_TO, x1, x1, cd2, cd4, LINE_TO, x3, t, ANGLE_ARC_TO, x1, x1, _3cd4, cd4,
        LINE_TO, x4, y2, ANGLE_ARC_TO, x1, x1, cd2, -5400000, ANGLE_ARC_TO, x1, x1, _3cd4, -5400000,
        LINE_TO, x4, y4, ANGLE_ARC_TO, x1, x1, 0, cd4, CLOSE, NO_STROKE, END,
        MOVE_TO, x2, b, ANGLE_ARC_TO, x1, x1, cd4, cd4, LINE_TO, x1, y3,
        ANGLE_ARC_TO, x1, x1, 0, -5400000, ANGLE_ARC_TO, x1, x1, cd4, -5400000, LINE_TO, x1, x1,
        ANGLE_ARC_TO, x1, x1, cd2, cd4, MOVE_TO, x3, t, ANGLE_ARC_TO, x1, x1, _3cd4, cd4,
        LINE_TO, x4, y2, ANGLE_ARC_TO, x1, x1, cd2, -5400000, ANGLE_ARC_TO, x1, x1, _3cd4, -5400000,
        LINE_TO, x4, y4, ANGLE_ARC_TO, x1, x1, 0, cd4, NO_FILL, END,
    });
}

// The filled area is a full rounded rectangle, but the lines cover only its left and right sides.
void GeometryFactory::CreateBracketPair(GeometryProperties* geometry) {
    enum { a, x1, x2, y2, il, ir, ib };
    // A radius of at most half of ss lets the two arcs of a side meet without overlapping. The
    // second figure starts at the lower left arc so that the left bracket is one unbroken line,
    // then jumps to x2 for the right one.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        x1, MUL_DIV, ss, a, 100000,
        x2, ADD_SUB, r, 0, x1,
        y2, ADD_SUB, b, 0, x1,
        il, MUL_DIV, x1, 29289, 100000,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, il,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, l, x1, ANGLE_ARC_TO, x1, x1, cd2, cd4, LINE_TO, x2, t,
        ANGLE_ARC_TO, x1, x1, _3cd4, cd4, LINE_TO, r, y2, ANGLE_ARC_TO, x1, x1, 0, cd4,
        LINE_TO, x1, b, ANGLE_ARC_TO, x1, x1, cd4, cd4, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, b, ANGLE_ARC_TO, x1, x1, cd4, cd4, LINE_TO, l, x1,
        ANGLE_ARC_TO, x1, x1, cd2, cd4, MOVE_TO, x2, t, ANGLE_ARC_TO, x1, x1, _3cd4, cd4,
        LINE_TO, r, y2, ANGLE_ARC_TO, x1, x1, 0, cd4, NO_FILL, END,
    });
}

// a2 places the middle point along h, and the radius limit follows from it, so a2 has to be
// clamped before a1.
void GeometryFactory::CreateLeftBrace(GeometryProperties* geometry) {
    enum { a2, q1, q2, q3, maxAdj1, a1, y1, y3, y4, dx1, dy1, il, it, ib };
    // q2 is the shorter part of the height on either side of the point, and half of it is the most
    // an arc may take, as each part holds two arcs. With h 200, ss 100 and a2 25000, q3 is 12500,
    // a1 stops at 25000 and y1 is 25, so two arcs fill the 50 above the point. With a2 at 0 or
    // 100000, y1 is 0 and the arcs flatten. CLOSE adds the straight right side for the fill only.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 100000,
        q1, ADD_SUB, 100000, 0, a2,
        q2, MIN, q1, a2,
        q3, MUL_DIV, q2, 1, 2,
        maxAdj1, MUL_DIV, q3, h, ss,
        a1, PIN, 0, adj1, maxAdj1,
        y1, MUL_DIV, ss, a1, 100000,
        y3, MUL_DIV, h, a2, 100000,
        y4, ADD_SUB, y3, y1, 0,
        dx1, COS, wd2, 2700000,
        dy1, SIN, y1, 2700000,
        il, ADD_SUB, r, 0, dx1,
        it, ADD_SUB, y1, 0, dy1,
        ib, ADD_SUB, b, dy1, y1,
        TEXT, il, it, r, ib,
        PATH,
        MOVE_TO, r, b, ANGLE_ARC_TO, wd2, y1, cd4, cd4, LINE_TO, hc, y4,
        ANGLE_ARC_TO, wd2, y1, 0, -5400000, ANGLE_ARC_TO, wd2, y1, cd4, -5400000, LINE_TO, hc, y1,
        ANGLE_ARC_TO, wd2, y1, cd2, cd4, CLOSE, NO_STROKE, END,
        MOVE_TO, r, b, ANGLE_ARC_TO, wd2, y1, cd4, cd4, LINE_TO, hc, y4,
        ANGLE_ARC_TO, wd2, y1, 0, -5400000, ANGLE_ARC_TO, wd2, y1, cd4, -5400000, LINE_TO, hc, y1,
        ANGLE_ARC_TO, wd2, y1, cd2, cd4, NO_FILL, END,
    });
}

// The arcs span the full w but have a height of y1, so they are elliptical unless the two are
// equal.
void GeometryFactory::CreateLeftBracket(GeometryProperties* geometry) {
    enum { maxAdj, a, y1, y2, dx1, dy1, il, it, ib };
    // y1 is at most half of h, where the two arcs meet at mid-height. The text's left corners are
    // computed with the arcs' own radii, so they lie on the curves.
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 50000, h, ss,
        a, PIN, 0, adj1, maxAdj,
        y1, MUL_DIV, ss, a, 100000,
        y2, ADD_SUB, b, 0, y1,
        dx1, COS, w, 2700000,
        dy1, SIN, y1, 2700000,
        il, ADD_SUB, r, 0, dx1,
        it, ADD_SUB, y1, 0, dy1,
        ib, ADD_SUB, b, dy1, y1,
        TEXT, il, it, r, ib,
        PATH,
        MOVE_TO, r, b, ANGLE_ARC_TO, w, y1, cd4, cd4, LINE_TO, l, y1, ANGLE_ARC_TO, w, y1, cd2, cd4,
        CLOSE, NO_STROKE, END,
        MOVE_TO, r, b, ANGLE_ARC_TO, w, y1, cd4, cd4, LINE_TO, l, y1, ANGLE_ARC_TO, w, y1, cd2, cd4,
        NO_FILL, END,
    });
}

// Mirrors the left brace, but the outline runs from the top down, so it needs y2, the end of the
// straight part above the point, and y4, the start of the last arc.
void GeometryFactory::CreateRightBrace(GeometryProperties* geometry) {
    enum { a2, q1, q2, q3, maxAdj1, a1, y1, y3, y2, y4, dx1, dy1, ir, it, ib };
    // The two arcs with negative sweeps meet at the point on the right edge at height y3. Clamping
    // a1 by the shorter side keeps y2 from rising above the end of the first arc.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 100000,
        q1, ADD_SUB, 100000, 0, a2,
        q2, MIN, q1, a2,
        q3, MUL_DIV, q2, 1, 2,
        maxAdj1, MUL_DIV, q3, h, ss,
        a1, PIN, 0, adj1, maxAdj1,
        y1, MUL_DIV, ss, a1, 100000,
        y3, MUL_DIV, h, a2, 100000,
        y2, ADD_SUB, y3, 0, y1,
        y4, ADD_SUB, b, 0, y1,
        dx1, COS, wd2, 2700000,
        dy1, SIN, y1, 2700000,
        ir, ADD_SUB, l, dx1, 0,
        it, ADD_SUB, y1, 0, dy1,
        ib, ADD_SUB, b, dy1, y1,
        TEXT, l, it, ir, ib,
        PATH,
        MOVE_TO, l, t, ANGLE_ARC_TO, wd2, y1, _3cd4, cd4, LINE_TO, hc, y2,
        ANGLE_ARC_TO, wd2, y1, cd2, -5400000, ANGLE_ARC_TO, wd2, y1, _3cd4, -5400000,
        LINE_TO, hc, y4, ANGLE_ARC_TO, wd2, y1, 0, cd4, CLOSE, NO_STROKE, END,
        MOVE_TO, l, t, ANGLE_ARC_TO, wd2, y1, _3cd4, cd4, LINE_TO, hc, y2,
        ANGLE_ARC_TO, wd2, y1, cd2, -5400000, ANGLE_ARC_TO, wd2, y1, _3cd4, -5400000,
        LINE_TO, hc, y4, ANGLE_ARC_TO, wd2, y1, 0, cd4, NO_FILL, END,
    });
}

// The outline goes from the top left over the right edge to the bottom left, and the text is
// bounded on the right by ir, taken from the same arcs.
void GeometryFactory::CreateRightBracket(GeometryProperties* geometry) {
    enum { maxAdj, a, y1, y2, dx1, dy1, ir, it, ib };
    // With h 200, ss 100 and an a of 100000, the limit, y1 and y2 are both 100 and the straight
    // part vanishes.
    BuildPreset(geometry, {
        maxAdj, MUL_DIV, 50000, h, ss,
        a, PIN, 0, adj1, maxAdj,
        y1, MUL_DIV, ss, a, 100000,
        y2, ADD_SUB, b, 0, y1,
        dx1, COS, w, 2700000,
        dy1, SIN, y1, 2700000,
        ir, ADD_SUB, l, dx1, 0,
        it, ADD_SUB, y1, 0, dy1,
        ib, ADD_SUB, b, dy1, y1,
        TEXT, l, it, ir, ib,
        PATH,
        MOVE_TO, l, t, ANGLE_ARC_TO, w, y1, _3cd4, cd4, LINE_TO, r, y2, ANGLE_ARC_TO, w, y1, 0, cd4,
        CLOSE, NO_STROKE, END,
        MOVE_TO, l, t, ANGLE_ARC_TO, w, y1, _3cd4, cd4, LINE_TO, r, y2, ANGLE_ARC_TO, w, y1, 0, cd4,
        NO_FILL, END,
    });
}

// clang-format on

}  // namespace qro_drawing
