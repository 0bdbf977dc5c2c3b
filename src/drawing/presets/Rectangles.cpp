/*
 * Describes rectangle-like shapes, from bevels and cubes to cut and rounded corners, as word lists
 * that BuildPreset adds to the given geometry. The methods are independent of one another and
 * share no state. Within a list an adjust value is pinned to its range, scaled by the shorter side
 * or by the width and height, and turned into the coordinates that the text rectangle and the
 * paths use. The tab shapes take no adjust value and size their tabs by the diagonal. An
 * enumerator's value is the index of its guide, so a formula that is added, removed or moved needs
 * the same change in the enum above it.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateBevel(GeometryProperties* geometry) {
    enum { a, x1, x2, y2 };
    // The pin at 50000 keeps the border x1 within half the shorter side, so the inner rectangle
    // can shrink to nothing but not turn inside out. For 400 by 200 and adj1 = 12500, x1 is 25, x2
    // is 375 and y2 is 175. The five faces are filled without a stroke, and the last path strokes
    // all edges without a fill, so an edge shared by two faces is drawn once.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        x1, MUL_DIV, ss, a, 100000,
        x2, ADD_SUB, r, 0, x1,
        y2, ADD_SUB, b, 0, x1,
        TEXT, x1, x1, x2, y2,
        PATH,
        MOVE_TO, x1, x1, LINE_TO, x2, x1, LINE_TO, x2, y2, LINE_TO, x1, y2, CLOSE, NO_STROKE, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, x2, x1, LINE_TO, x1, x1, CLOSE, NO_STROKE, END,
        MOVE_TO, l, b, LINE_TO, x1, y2, LINE_TO, x2, y2, LINE_TO, r, b, CLOSE, NO_STROKE, END,
        MOVE_TO, l, t, LINE_TO, x1, x1, LINE_TO, x1, y2, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, r, t, LINE_TO, r, b, LINE_TO, x2, y2, LINE_TO, x2, x1, CLOSE, NO_STROKE, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, x1, x1,
        LINE_TO, x2, x1, LINE_TO, x2, y2, LINE_TO, x1, y2, CLOSE, MOVE_TO, l, t, LINE_TO, x1, x1,
        MOVE_TO, l, b, LINE_TO, x1, y2, MOVE_TO, r, t, LINE_TO, x2, x1, MOVE_TO, r, b,
        LINE_TO, x2, y2, NO_FILL, END,
    });
}

void GeometryFactory::CreateCorner(GeometryProperties* geometry) {
    enum { maxAdj1, maxAdj2, a1, a2, x1, dy1, y1, cx1, cy1, d, it, ir };
    // The limits let each arm grow to the full side: for 400 by 200, maxAdj2 is 200000, which
    // makes x1 = 400, the whole width. IF takes its second argument when d is above zero and the
    // third otherwise. A shape wider than high therefore puts the text in the bottom arm, while a
    // square or tall one puts it in the left arm.
    BuildPreset(geometry, {
        maxAdj1, MUL_DIV, 100000, h, ss,
        maxAdj2, MUL_DIV, 100000, w, ss,
        a1, PIN, 0, adj1, maxAdj1,
        a2, PIN, 0, adj2, maxAdj2,
        x1, MUL_DIV, ss, a2, 100000,
        dy1, MUL_DIV, ss, a1, 100000,
        y1, ADD_SUB, b, 0, dy1,
        cx1, MUL_DIV, x1, 1, 2,
        cy1, ADD_DIV, y1, b, 2,
        d, ADD_SUB, w, 0, h,
        it, IF, d, y1, t,
        ir, IF, d, r, x1,
        TEXT, l, it, ir, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, LINE_TO, x1, y1, LINE_TO, r, y1, LINE_TO, r, b,
        LINE_TO, l, b, CLOSE, END,
    });
}

void GeometryFactory::CreateCornerTabs(GeometryProperties* geometry) {
    enum { md, dx, y1, x1 };
    // MOD is the root of the sum of the squares, so md is the diagonal: 300 by 400 gives 500 and a
    // tab of dx = 25. The four triangles are paths of their own, and the text rectangle keeps
    // clear of them by dx on each side.
    BuildPreset(geometry, {
        md, MOD, w, h, 0,
        dx, MUL_DIV, 1, md, 20,
        y1, ADD_SUB, 0, b, dx,
        x1, ADD_SUB, 0, r, dx,
        TEXT, dx, dx, x1, y1,
        PATH,
        MOVE_TO, l, t, LINE_TO, dx, t, LINE_TO, l, dx, CLOSE, END,
        MOVE_TO, l, y1, LINE_TO, dx, b, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, x1, t, LINE_TO, r, t, LINE_TO, r, dx, CLOSE, END,
        MOVE_TO, r, y1, LINE_TO, r, b, LINE_TO, x1, b, CLOSE, END,
    });
}

void GeometryFactory::CreateCube(GeometryProperties* geometry) {
    enum { a, y1, y4, y2, y3, x4, x2, x3 };
    // The depth y1 serves on both axes, as the height of the top face and as the width of the side
    // face. For 400 by 200 and adj1 = 25000 it is 50, so the front face runs from (0, 50) to (350,
    // 200) and holds the text. The three faces are filled first, and the edges are then stroked
    // once by a path without a fill.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 100000,
        y1, MUL_DIV, ss, a, 100000,
        y4, ADD_SUB, b, 0, y1,
        y2, MUL_DIV, y4, 1, 2,
        y3, ADD_DIV, y1, b, 2,
        x4, ADD_SUB, r, 0, y1,
        x2, MUL_DIV, x4, 1, 2,
        x3, ADD_DIV, y1, r, 2,
        TEXT, l, y1, x4, b,
        PATH,
        MOVE_TO, l, y1, LINE_TO, x4, y1, LINE_TO, x4, b, LINE_TO, l, b, CLOSE, NO_STROKE, END,
        MOVE_TO, x4, y1, LINE_TO, r, t, LINE_TO, r, y4, LINE_TO, x4, b, CLOSE, NO_STROKE, END,
        MOVE_TO, l, y1, LINE_TO, y1, t, LINE_TO, r, t, LINE_TO, x4, y1, CLOSE, NO_STROKE, END,
        MOVE_TO, l, y1, LINE_TO, y1, t, LINE_TO, r, t, LINE_TO, r, y4, LINE_TO, x4, b,
        LINE_TO, l, b, CLOSE, MOVE_TO, l, y1, LINE_TO, x4, y1, LINE_TO, r, t, MOVE_TO, x4, y1,
        LINE_TO, x4, b, NO_FILL, END,
    });
}

void GeometryFactory::CreateDiagStripe(GeometryProperties* geometry) {
    enum { a, x2, x1, x3, y2, y1, y3 };
    // The offsets are scaled by the width and the height separately, not by ss, which keeps the
    // inner edge parallel to the diagonal from bottom left to top right. For 400 by 200 and adj1 =
    // 50000 that edge runs from (0, 100) to (200, 0). At 0 the stripe fills the whole triangle,
    // and at 100000 it has no width left.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 100000,
        x2, MUL_DIV, w, a, 100000,
        x1, MUL_DIV, x2, 1, 2,
        x3, ADD_DIV, x2, r, 2,
        y2, MUL_DIV, h, a, 100000,
        y1, MUL_DIV, y2, 1, 2,
        y3, ADD_DIV, y2, b, 2,
        TEXT, l, t, x3, y3,
        PATH,
        MOVE_TO, l, y2, LINE_TO, x2, t, LINE_TO, r, t, LINE_TO, l, b, CLOSE, END,
    });
}

void GeometryFactory::CreateFoldedCorner(GeometryProperties* geometry) {
    enum { a, dy2, dy1, x1, x2, y2, y1 };
    // The tip of the fold lies a fifth of the fold size in from the cut on both axes. With ss =
    // 300 and adj1 = 20000, dy2 is 60 and dy1 is 12. The text ends at y2, above the fold. The last
    // path has no CLOSE: it runs round the fold first and then along the outline, ending where the
    // fold meets the right side.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        dy2, MUL_DIV, ss, a, 100000,
        dy1, MUL_DIV, dy2, 1, 5,
        x1, ADD_SUB, r, 0, dy2,
        x2, ADD_SUB, x1, dy1, 0,
        y2, ADD_SUB, b, 0, dy2,
        y1, ADD_SUB, y2, dy1, 0,
        TEXT, l, t, r, y2,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, y2, LINE_TO, x1, b, LINE_TO, l, b, CLOSE,
        NO_STROKE, END,
        MOVE_TO, x1, b, LINE_TO, x2, y1, LINE_TO, r, y2, CLOSE, NO_STROKE, END,
        MOVE_TO, x1, b, LINE_TO, x2, y1, LINE_TO, r, y2, LINE_TO, x1, b, LINE_TO, l, b,
        LINE_TO, l, t, LINE_TO, r, t, LINE_TO, r, y2, NO_FILL, END,
    });
}

void GeometryFactory::CreateFrame(GeometryProperties* geometry) {
    enum { a1, x1, x4, y4 };
    // Both rectangles belong to one path, and the inner one runs the opposite way round, so it
    // cuts a hole. Split by an END, it would be filled as a second shape. At adj1 = 50000 the hole
    // closes along the shorter side.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        x1, MUL_DIV, ss, a1, 100000,
        x4, ADD_SUB, r, 0, x1,
        y4, ADD_SUB, b, 0, x1,
        TEXT, x1, x1, x4, y4,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, x1, x1,
        LINE_TO, x1, y4, LINE_TO, x4, y4, LINE_TO, x4, x1, CLOSE, END,
    });
}

void GeometryFactory::CreateHalfFrame(GeometryProperties* geometry) {
    enum { maxAdj2, a2, x1, g1, g2, maxAdj1, a1, y1, dx2, x2, dy2, y2, cx1, cy1, cx2, cy2 };
    // The limit of adj1 depends on the pinned adj2, so a2 and x1 have to be worked out first. For
    // 400 by 200 and adj2 = 50000, x1 is 100, g2 is 150 and maxAdj1 is 75000. At that limit y1 =
    // 150 and x2 = x1 = 100, so the inner corner just reaches the slanted ends; beyond it the
    // outline would cross itself. Using w / h for dx2 and h / w for dy2 keeps both ends on the
    // diagonal.
    BuildPreset(geometry, {
        maxAdj2, MUL_DIV, 100000, w, ss,
        a2, PIN, 0, adj2, maxAdj2,
        x1, MUL_DIV, ss, a2, 100000,
        g1, MUL_DIV, h, x1, w,
        g2, ADD_SUB, h, 0, g1,
        maxAdj1, MUL_DIV, 100000, g2, ss,
        a1, PIN, 0, adj1, maxAdj1,
        y1, MUL_DIV, ss, a1, 100000,
        dx2, MUL_DIV, y1, w, h,
        x2, ADD_SUB, r, 0, dx2,
        dy2, MUL_DIV, x1, h, w,
        y2, ADD_SUB, b, 0, dy2,
        cx1, MUL_DIV, x1, 1, 2,
        cy1, ADD_DIV, y2, b, 2,
        cx2, ADD_DIV, x2, r, 2,
        cy2, MUL_DIV, y1, 1, 2,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, x2, y1, LINE_TO, x1, y1, LINE_TO, x1, y2,
        LINE_TO, l, b, CLOSE, END,
    });
}

void GeometryFactory::CreatePlaque(GeometryProperties* geometry) {
    enum { a, x1, x2, y2, il, ir, ib };
    // The arcs are centred on the corners of the shape, and the negative sweep, in 60000ths of a
    // degree, makes them curve inwards by 90 degrees. The first starts at (0, x1) at angle cd4 and
    // ends at (x1, 0). The factor 0.70711 is the cosine of 45 degrees, so the corners of the text
    // rectangle touch the middle of the arcs.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        x1, MUL_DIV, ss, a, 100000,
        x2, ADD_SUB, r, 0, x1,
        y2, ADD_SUB, b, 0, x1,
        il, MUL_DIV, x1, 70711, 100000,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, il,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, l, x1, ANGLE_ARC_TO, x1, x1, cd4, -5400000, LINE_TO, x2, t,
        ANGLE_ARC_TO, x1, x1, cd2, -5400000, LINE_TO, r, y2, ANGLE_ARC_TO, x1, x1, _3cd4, -5400000,
        LINE_TO, x1, b, ANGLE_ARC_TO, x1, x1, 0, -5400000, CLOSE, END,
    });
}

void GeometryFactory::CreatePlaqueTabs(GeometryProperties* geometry) {
    enum { md, dx, y1, x1 };
    // Each tab is a quarter disc of radius dx around a corner. An arc starts at the current point,
    // so the start angle must match the side from which that point faces the corner: cd4 for a
    // point below it, _3cd4 for one above it.
    BuildPreset(geometry, {
        md, MOD, w, h, 0,
        dx, MUL_DIV, 1, md, 20,
        y1, ADD_SUB, 0, b, dx,
        x1, ADD_SUB, 0, r, dx,
        TEXT, dx, dx, x1, y1,
        PATH,
        MOVE_TO, l, t, LINE_TO, dx, t, ANGLE_ARC_TO, dx, dx, 0, cd4, CLOSE, END,
        MOVE_TO, l, y1, ANGLE_ARC_TO, dx, dx, _3cd4, cd4, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, r, t, LINE_TO, r, dx, ANGLE_ARC_TO, dx, dx, cd4, cd4, CLOSE, END,
        MOVE_TO, x1, b, ANGLE_ARC_TO, dx, dx, cd2, cd4, LINE_TO, r, b, CLOSE, END,
    });
}

void GeometryFactory::CreateRound1Rect(GeometryProperties* geometry) {
    enum { a, dx1, x1, idx, ir };
    // The factor 0.29289 is 1 minus the cosine of 45 degrees, the distance from the side to the
    // middle of the arc. With dx1 = 100 the text ends about 29 before the right side.
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        dx1, MUL_DIV, ss, a, 100000,
        x1, ADD_SUB, r, 0, dx1,
        idx, MUL_DIV, dx1, 29289, 100000,
        ir, ADD_SUB, r, 0, idx,
        TEXT, l, t, ir, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, ANGLE_ARC_TO, dx1, dx1, _3cd4, cd4, LINE_TO, r, b,
        LINE_TO, l, b, CLOSE, END,
    });
}

void GeometryFactory::CreateRound2DiagRect(GeometryProperties* geometry) {
    enum { a1, a2, x1, y1, a, x2, y2, dx1, dx2, d, dx, ir, ib };
    // The guide a is a radius here, not a pinned adjust value. It rounds the top right and bottom
    // left corners, x1 the other two. IF picks the larger inset for all four sides of the text;
    // when both are equal, the third argument gives the same result.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        a2, PIN, 0, adj2, 50000,
        x1, MUL_DIV, ss, a1, 100000,
        y1, ADD_SUB, b, 0, x1,
        a, MUL_DIV, ss, a2, 100000,
        x2, ADD_SUB, r, 0, a,
        y2, ADD_SUB, b, 0, a,
        dx1, MUL_DIV, x1, 29289, 100000,
        dx2, MUL_DIV, a, 29289, 100000,
        d, ADD_SUB, dx1, 0, dx2,
        dx, IF, d, dx1, dx2,
        ir, ADD_SUB, r, 0, dx,
        ib, ADD_SUB, b, 0, dx,
        TEXT, dx, dx, ir, ib,
        PATH,
        MOVE_TO, x1, t, LINE_TO, x2, t, ANGLE_ARC_TO, a, a, _3cd4, cd4, LINE_TO, r, y1,
        ANGLE_ARC_TO, x1, x1, 0, cd4, LINE_TO, a, b, ANGLE_ARC_TO, a, a, cd4, cd4, LINE_TO, l, x1,
        ANGLE_ARC_TO, x1, x1, cd2, cd4, CLOSE, END,
    });
}

void GeometryFactory::CreateRound2SameRect(GeometryProperties* geometry) {
    enum { a1, a2, tx1, tx2, bx1, bx2, by1, d, tdx, bdx, il, ir, ib };
    // The top corners share tx1 and the bottom ones bx1. The text is inset by its own corner size
    // at top and bottom, but by the larger one at the sides. With ss = 200, adj1 = 50000 and adj2
    // = 0, the sides and top are inset by about 29 and the bottom by nothing.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        a2, PIN, 0, adj2, 50000,
        tx1, MUL_DIV, ss, a1, 100000,
        tx2, ADD_SUB, r, 0, tx1,
        bx1, MUL_DIV, ss, a2, 100000,
        bx2, ADD_SUB, r, 0, bx1,
        by1, ADD_SUB, b, 0, bx1,
        d, ADD_SUB, tx1, 0, bx1,
        tdx, MUL_DIV, tx1, 29289, 100000,
        bdx, MUL_DIV, bx1, 29289, 100000,
        il, IF, d, tdx, bdx,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, bdx,
        TEXT, il, tdx, ir, ib,
        PATH,
        MOVE_TO, tx1, t, LINE_TO, tx2, t, ANGLE_ARC_TO, tx1, tx1, _3cd4, cd4, LINE_TO, r, by1,
        ANGLE_ARC_TO, bx1, bx1, 0, cd4, LINE_TO, bx1, b, ANGLE_ARC_TO, bx1, bx1, cd4, cd4,
        LINE_TO, l, tx1, ANGLE_ARC_TO, tx1, tx1, cd2, cd4, CLOSE, END,
    });
}

void GeometryFactory::CreateSnip1Rect(GeometryProperties* geometry) {
    enum { a, dx1, x1, it, ir };
    // The top right corner of the text lies on the middle of the cut. For 400 by 200 and adj1 =
    // 20000 the cut runs from (360, 0) to (400, 40), and the text corner is (380, 20).
    BuildPreset(geometry, {
        a, PIN, 0, adj1, 50000,
        dx1, MUL_DIV, ss, a, 100000,
        x1, ADD_SUB, r, 0, dx1,
        it, MUL_DIV, dx1, 1, 2,
        ir, ADD_DIV, x1, r, 2,
        TEXT, l, it, ir, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, x1, t, LINE_TO, r, dx1, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
    });
}

void GeometryFactory::CreateSnip2DiagRect(GeometryProperties* geometry) {
    enum { a1, a2, lx1, lx2, ly1, rx1, rx2, ry1, d, dx, il, ir, ib };
    // The lx1 cut serves top left and bottom right, rx1 the other two corners. Half of the larger
    // cut insets the text on all sides: cuts of 20 and 60 give d = -40, dx = 60 and an inset of
    // 30.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        a2, PIN, 0, adj2, 50000,
        lx1, MUL_DIV, ss, a1, 100000,
        lx2, ADD_SUB, r, 0, lx1,
        ly1, ADD_SUB, b, 0, lx1,
        rx1, MUL_DIV, ss, a2, 100000,
        rx2, ADD_SUB, r, 0, rx1,
        ry1, ADD_SUB, b, 0, rx1,
        d, ADD_SUB, lx1, 0, rx1,
        dx, IF, d, lx1, rx1,
        il, MUL_DIV, dx, 1, 2,
        ir, ADD_SUB, r, 0, il,
        ib, ADD_SUB, b, 0, il,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, lx1, t, LINE_TO, rx2, t, LINE_TO, r, rx1, LINE_TO, r, ly1, LINE_TO, lx2, b,
        LINE_TO, rx1, b, LINE_TO, l, ry1, LINE_TO, l, lx1, CLOSE, END,
    });
}

void GeometryFactory::CreateSnip2SameRect(GeometryProperties* geometry) {
    enum { a1, a2, tx1, tx2, bx1, bx2, by1, d, dx, il, ir, it, ib };
    // The side inset of the text is half of the larger cut, while top and bottom take half of
    // their own cut, so a large cut at one end does not push the text away from the other.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        a2, PIN, 0, adj2, 50000,
        tx1, MUL_DIV, ss, a1, 100000,
        tx2, ADD_SUB, r, 0, tx1,
        bx1, MUL_DIV, ss, a2, 100000,
        bx2, ADD_SUB, r, 0, bx1,
        by1, ADD_SUB, b, 0, bx1,
        d, ADD_SUB, tx1, 0, bx1,
        dx, IF, d, tx1, bx1,
        il, MUL_DIV, dx, 1, 2,
        ir, ADD_SUB, r, 0, il,
        it, MUL_DIV, tx1, 1, 2,
        ib, ADD_DIV, by1, b, 2,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, tx1, t, LINE_TO, tx2, t, LINE_TO, r, tx1, LINE_TO, r, by1, LINE_TO, bx2, b,
        LINE_TO, bx1, b, LINE_TO, l, by1, LINE_TO, l, tx1, CLOSE, END,
    });
}

void GeometryFactory::CreateSnipRoundRect(GeometryProperties* geometry) {
    enum { a1, a2, x1, dx2, x2, il, ir };
    // The first adjust value rounds the top left corner, the second cuts the top right one. The
    // text takes its left and top inset from the arc, and its right edge from the middle of the
    // cut.
    BuildPreset(geometry, {
        a1, PIN, 0, adj1, 50000,
        a2, PIN, 0, adj2, 50000,
        x1, MUL_DIV, ss, a1, 100000,
        dx2, MUL_DIV, ss, a2, 100000,
        x2, ADD_SUB, r, 0, dx2,
        il, MUL_DIV, x1, 29289, 100000,
        ir, ADD_DIV, x2, r, 2,
        TEXT, il, il, ir, b,
        PATH,
        MOVE_TO, x1, t, LINE_TO, x2, t, LINE_TO, r, dx2, LINE_TO, r, b, LINE_TO, l, b,
        LINE_TO, l, x1, ANGLE_ARC_TO, x1, x1, cd2, cd4, CLOSE, END,
    });
}

void GeometryFactory::CreateSquareTabs(GeometryProperties* geometry) {
    enum { md, dx, y1, x1 };
    // The tabs are squares with a side of a twentieth of the diagonal. The words 0, b, dx mean 0 +
    // b - dx, the same as b, 0, dx in the other shapes.
    BuildPreset(geometry, {
        md, MOD, w, h, 0,
        dx, MUL_DIV, 1, md, 20,
        y1, ADD_SUB, 0, b, dx,
        x1, ADD_SUB, 0, r, dx,
        TEXT, dx, dx, x1, y1,
        PATH,
        MOVE_TO, l, t, LINE_TO, dx, t, LINE_TO, dx, dx, LINE_TO, l, dx, CLOSE, END,
        MOVE_TO, l, y1, LINE_TO, dx, y1, LINE_TO, dx, b, LINE_TO, l, b, CLOSE, END,
        MOVE_TO, x1, t, LINE_TO, r, t, LINE_TO, r, dx, LINE_TO, x1, dx, CLOSE, END,
        MOVE_TO, x1, y1, LINE_TO, r, y1, LINE_TO, r, b, LINE_TO, x1, b, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
