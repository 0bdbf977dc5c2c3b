/*
 * Builds callouts that join a text box to one, two or four arrows. Each method hands BuildPreset
 * one list: limits and clamped adj values, then lengths and coordinates, then the text rectangle
 * and a closed outline. A formula reads only built-in names or names set earlier in its list, so
 * keep that order when adding entries. The clamps build on each other: the shaft limit follows
 * from the head width, and the box limit from the head length. The methods share no state of their
 * own and work only through the geometry pointer passed in.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateDownArrowCallout(GeometryProperties* geometry) {
    // These names stand in the same order as the formulas that set them, so a value read before it
    // is set is easy to spot.
    enum {
        maxAdj2, a2, maxAdj1, a1, maxAdj3, a3, q2, maxAdj4, a4, dx1, dx2, x1, x2, x3, x4, dy3, y3,
        y2, y1
    };
    // Limiting a1 to twice a2 keeps the shaft half-width dx2 within the head half-width dx1,
    // because dx2 divides by 200000 and dx1 by 100000. q2 restates the head length as a share of
    // h, and the box may use only the rest. With w 100, h 200, ss 100 and a3 50000, q2 is 25000
    // and a4 stops at 75000, so the box bottom y2 and the head base y3 both land on 150 and the
    // shaft shrinks to nothing instead of folding back.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, w, ss,
        a2, PIN, 0, adj2, maxAdj2,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, MUL_DIV, 100000, h, ss,
        a3, PIN, 0, adj3, maxAdj3,
        q2, MUL_DIV, a3, ss, h,
        maxAdj4, ADD_SUB, 100000, 0, q2,
        a4, PIN, 0, adj4, maxAdj4,
        dx1, MUL_DIV, ss, a2, 100000,
        dx2, MUL_DIV, ss, a1, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, dx2, 0,
        x4, ADD_SUB, hc, dx1, 0,
        dy3, MUL_DIV, ss, a3, 100000,
        y3, ADD_SUB, b, 0, dy3,
        y2, MUL_DIV, h, a4, 100000,
        y1, MUL_DIV, y2, 1, 2,
        TEXT, l, t, r, y2,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, y2, LINE_TO, x3, y2, LINE_TO, x3, y3,
        LINE_TO, x4, y3, LINE_TO, hc, b, LINE_TO, x1, y3, LINE_TO, x2, y3, LINE_TO, x2, y2,
        LINE_TO, l, y2, CLOSE, END,
    });
}

// The head points left and the box sits against the right edge, so w takes the part that h plays
// in the downward callout, and the head width is limited by h.
void GeometryFactory::CreateLeftArrowCallout(GeometryProperties* geometry) {
    enum {
        maxAdj2, a2, maxAdj1, a1, maxAdj3, a3, q2, maxAdj4, a4, dy1, dy2, y1, y2, y3, y4, x1, dx2,
        x2, x3
    };
    // The box is measured back from r, so an a4 of 0 collapses it onto the right edge. With w 200,
    // ss 100 and a3 50000, x1 is 50, a4 stops at 75000 and x2 is 200 - 150 = 50, which is the head
    // base.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, h, ss,
        a2, PIN, 0, adj2, maxAdj2,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, MUL_DIV, 100000, w, ss,
        a3, PIN, 0, adj3, maxAdj3,
        q2, MUL_DIV, a3, ss, w,
        maxAdj4, ADD_SUB, 100000, 0, q2,
        a4, PIN, 0, adj4, maxAdj4,
        dy1, MUL_DIV, ss, a2, 100000,
        dy2, MUL_DIV, ss, a1, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, 0, dy2,
        y3, ADD_SUB, vc, dy2, 0,
        y4, ADD_SUB, vc, dy1, 0,
        x1, MUL_DIV, ss, a3, 100000,
        dx2, MUL_DIV, w, a4, 100000,
        x2, ADD_SUB, r, 0, dx2,
        x3, ADD_DIV, x2, r, 2,
        TEXT, x2, t, r, b,
        PATH,
        MOVE_TO, l, vc, LINE_TO, x1, y1, LINE_TO, x1, y2, LINE_TO, x2, y2, LINE_TO, x2, t,
        LINE_TO, r, t, LINE_TO, r, b, LINE_TO, x2, b, LINE_TO, x2, y3, LINE_TO, x1, y3,
        LINE_TO, x1, y4, CLOSE, END,
    });
}

// Two heads share w, so the limit for a3 starts from 50000 instead of 100000, and q2 is measured
// against wd2. The box is centred on hc and grows equally both ways.
void GeometryFactory::CreateLeftRightArrowCallout(GeometryProperties* geometry) {
    enum {
        maxAdj2, a2, maxAdj1, a1, maxAdj3, a3, q2, maxAdj4, a4, dy1, dy2, y1, y2, y3, y4, x1, x4,
        dx2, x2, x3
    };
    // With w 200, ss 100 and a3 25000, x1 is 25, q2 is 25000 and a4 stops at 75000. Then dx2 is 75
    // and x2 is 25, so the widest box just touches both heads.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, h, ss,
        a2, PIN, 0, adj2, maxAdj2,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, MUL_DIV, 50000, w, ss,
        a3, PIN, 0, adj3, maxAdj3,
        q2, MUL_DIV, a3, ss, wd2,
        maxAdj4, ADD_SUB, 100000, 0, q2,
        a4, PIN, 0, adj4, maxAdj4,
        dy1, MUL_DIV, ss, a2, 100000,
        dy2, MUL_DIV, ss, a1, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, 0, dy2,
        y3, ADD_SUB, vc, dy2, 0,
        y4, ADD_SUB, vc, dy1, 0,
        x1, MUL_DIV, ss, a3, 100000,
        x4, ADD_SUB, r, 0, x1,
        dx2, MUL_DIV, w, a4, 200000,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, dx2, 0,
        TEXT, x2, t, x3, b,
        PATH,
        MOVE_TO, l, vc, LINE_TO, x1, y1, LINE_TO, x1, y2, LINE_TO, x2, y2, LINE_TO, x2, t,
        LINE_TO, x3, t, LINE_TO, x3, y2, LINE_TO, x4, y2, LINE_TO, x4, y1, LINE_TO, r, vc,
        LINE_TO, x4, y4, LINE_TO, x4, y3, LINE_TO, x3, y3, LINE_TO, x3, b, LINE_TO, x2, b,
        LINE_TO, x2, y3, LINE_TO, x1, y3, LINE_TO, x1, y4, CLOSE, END,
    });
}

// All four heads take their size from ss, so they match even when w and h differ, while the box
// follows w and h separately through dx1 and dy1.
void GeometryFactory::CreateQuadArrowCallout(GeometryProperties* geometry) {
    enum {
        a2, maxAdj1, a1, maxAdj3, a3, q2, maxAdj4, a4, dx2, dx3, ah, dx1, dy1, x8, x2, x7, x3, x6,
        x4, x5, y8, y2, y7, y3, y6, y4, y5
    };
    // The limit for a3 is what a2 leaves of 50000, so head length plus half head width stays
    // within half of ss. a4 has a1 as its lower bound, which stops the box from becoming narrower
    // than the shafts on a square shape. That range cannot invert: a2 20000 and a3 30000 give a
    // maxAdj4 of 40000, the same as the largest a1. ah is used as an x and as a y, since it is the
    // head length from both the left and the top edge.
    BuildPreset(geometry, {
        a2, PIN, 0, adj2, 50000,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, ADD_SUB, 50000, 0, a2,
        a3, PIN, 0, adj3, maxAdj3,
        q2, MUL_DIV, a3, 2, 1,
        maxAdj4, ADD_SUB, 100000, 0, q2,
        a4, PIN, a1, adj4, maxAdj4,
        dx2, MUL_DIV, ss, a2, 100000,
        dx3, MUL_DIV, ss, a1, 200000,
        ah, MUL_DIV, ss, a3, 100000,
        dx1, MUL_DIV, w, a4, 200000,
        dy1, MUL_DIV, h, a4, 200000,
        x8, ADD_SUB, r, 0, ah,
        x2, ADD_SUB, hc, 0, dx1,
        x7, ADD_SUB, hc, dx1, 0,
        x3, ADD_SUB, hc, 0, dx2,
        x6, ADD_SUB, hc, dx2, 0,
        x4, ADD_SUB, hc, 0, dx3,
        x5, ADD_SUB, hc, dx3, 0,
        y8, ADD_SUB, b, 0, ah,
        y2, ADD_SUB, vc, 0, dy1,
        y7, ADD_SUB, vc, dy1, 0,
        y3, ADD_SUB, vc, 0, dx2,
        y6, ADD_SUB, vc, dx2, 0,
        y4, ADD_SUB, vc, 0, dx3,
        y5, ADD_SUB, vc, dx3, 0,
        TEXT, x2, y2, x7, y7,
        PATH,
        MOVE_TO, l, vc, LINE_TO, ah, y3, LINE_TO, ah, y4, LINE_TO, x2, y4, LINE_TO, x2, y2,
        LINE_TO, x4, y2, LINE_TO, x4, ah, LINE_TO, x3, ah, LINE_TO, hc, t, LINE_TO, x6, ah,
        LINE_TO, x5, ah, LINE_TO, x5, y2, LINE_TO, x7, y2, LINE_TO, x7, y4, LINE_TO, x8, y4,
        LINE_TO, x8, y3, LINE_TO, r, vc, LINE_TO, x8, y6, LINE_TO, x8, y5, LINE_TO, x7, y5,
        LINE_TO, x7, y7, LINE_TO, x5, y7, LINE_TO, x5, y8, LINE_TO, x6, y8, LINE_TO, hc, b,
        LINE_TO, x3, y8, LINE_TO, x4, y8, LINE_TO, x4, y7, LINE_TO, x2, y7, LINE_TO, x2, y5,
        LINE_TO, ah, y5, LINE_TO, ah, y6, CLOSE, END,
    });
}

// The box starts at the left edge and the head ends at the right one, so x2 is a plain share of w
// while x3 is measured back from r.
void GeometryFactory::CreateRightArrowCallout(GeometryProperties* geometry) {
    enum {
        maxAdj2, a2, maxAdj1, a1, maxAdj3, a3, q2, maxAdj4, a4, dy1, dy2, y1, y2, y3, y4, dx3, x3,
        x2, x1
    };
    // With w 200, ss 100 and a3 25000, x3 is 175, q2 is 12500 and a4 stops at 87500. x2 is then
    // 175 as well, so the box can reach the head base but not pass it.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, h, ss,
        a2, PIN, 0, adj2, maxAdj2,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, MUL_DIV, 100000, w, ss,
        a3, PIN, 0, adj3, maxAdj3,
        q2, MUL_DIV, a3, ss, w,
        maxAdj4, ADD_SUB, 100000, 0, q2,
        a4, PIN, 0, adj4, maxAdj4,
        dy1, MUL_DIV, ss, a2, 100000,
        dy2, MUL_DIV, ss, a1, 200000,
        y1, ADD_SUB, vc, 0, dy1,
        y2, ADD_SUB, vc, 0, dy2,
        y3, ADD_SUB, vc, dy2, 0,
        y4, ADD_SUB, vc, dy1, 0,
        dx3, MUL_DIV, ss, a3, 100000,
        x3, ADD_SUB, r, 0, dx3,
        x2, MUL_DIV, w, a4, 100000,
        x1, MUL_DIV, x2, 1, 2,
        TEXT, l, t, x2, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x2, t, LINE_TO, x2, y2, LINE_TO, x3, y2, LINE_TO, x3, y1,
        LINE_TO, r, vc, LINE_TO, x3, y4, LINE_TO, x3, y3, LINE_TO, x2, y3, LINE_TO, x2, b,
        LINE_TO, l, b, CLOSE, END,
    });
}

// This is the downward callout turned over: the head length y1 is measured from the top, and the
// box height dy2 is taken back from b.
void GeometryFactory::CreateUpArrowCallout(GeometryProperties* geometry) {
    enum {
        maxAdj2, a2, maxAdj1, a1, maxAdj3, a3, q2, maxAdj4, a4, dx1, dx2, x1, x2, x3, x4, y1, dy2,
        y2, y3
    };
    // The outline starts at the top left corner of the box, climbs the left side of the shaft,
    // rounds the head and returns down the right side. Text is confined to the box, from y2 to b.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, w, ss,
        a2, PIN, 0, adj2, maxAdj2,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, MUL_DIV, 100000, h, ss,
        a3, PIN, 0, adj3, maxAdj3,
        q2, MUL_DIV, a3, ss, h,
        maxAdj4, ADD_SUB, 100000, 0, q2,
        a4, PIN, 0, adj4, maxAdj4,
        dx1, MUL_DIV, ss, a2, 100000,
        dx2, MUL_DIV, ss, a1, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, dx2, 0,
        x4, ADD_SUB, hc, dx1, 0,
        y1, MUL_DIV, ss, a3, 100000,
        dy2, MUL_DIV, h, a4, 100000,
        y2, ADD_SUB, b, 0, dy2,
        y3, ADD_DIV, y2, b, 2,
        TEXT, l, y2, r, b,
        PATH,
        MOVE_TO, l, y2, LINE_TO, x2, y2, LINE_TO, x2, y1, LINE_TO, x1, y1, LINE_TO, hc, t,
        LINE_TO, x4, y1, LINE_TO, x3, y1, LINE_TO, x3, y2, LINE_TO, r, y2, LINE_TO, r, b,
        LINE_TO, l, b, CLOSE, END,
    });
}

// Both heads use the same length y1, and together they may fill h, which is why a3 is limited by
// half of h.
void GeometryFactory::CreateUpDownArrowCallout(GeometryProperties* geometry) {
    enum {
        maxAdj2, a2, maxAdj1, a1, maxAdj3, a3, q2, maxAdj4, a4, dx1, dx2, x1, x2, x3, x4, y1, y4,
        dy2, y2, y3
    };
    // Here q2 is a share of hd2 because the box grows from vc. With h 200, ss 100 and a3 50000, q2
    // is 50000, a4 stops at 50000, and the box spans 50 to 150, exactly between the head bases y1
    // and y4.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 50000, w, ss,
        a2, PIN, 0, adj2, maxAdj2,
        maxAdj1, MUL_DIV, a2, 2, 1,
        a1, PIN, 0, adj1, maxAdj1,
        maxAdj3, MUL_DIV, 50000, h, ss,
        a3, PIN, 0, adj3, maxAdj3,
        q2, MUL_DIV, a3, ss, hd2,
        maxAdj4, ADD_SUB, 100000, 0, q2,
        a4, PIN, 0, adj4, maxAdj4,
        dx1, MUL_DIV, ss, a2, 100000,
        dx2, MUL_DIV, ss, a1, 200000,
        x1, ADD_SUB, hc, 0, dx1,
        x2, ADD_SUB, hc, 0, dx2,
        x3, ADD_SUB, hc, dx2, 0,
        x4, ADD_SUB, hc, dx1, 0,
        y1, MUL_DIV, ss, a3, 100000,
        y4, ADD_SUB, b, 0, y1,
        dy2, MUL_DIV, h, a4, 200000,
        y2, ADD_SUB, vc, 0, dy2,
        y3, ADD_SUB, vc, dy2, 0,
        TEXT, l, y2, r, y3,
        PATH,
        MOVE_TO, l, y2, LINE_TO, x2, y2, LINE_TO, x2, y1, LINE_TO, x1, y1, LINE_TO, hc, t,
        LINE_TO, x4, y1, LINE_TO, x3, y1, LINE_TO, x3, y2, LINE_TO, r, y2, LINE_TO, r, y3,
        LINE_TO, x3, y3, LINE_TO, x3, y4, LINE_TO, x4, y4, LINE_TO, hc, b, LINE_TO, x1, y4,
        LINE_TO, x2, y4, LINE_TO, x2, y3, LINE_TO, l, y3, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
