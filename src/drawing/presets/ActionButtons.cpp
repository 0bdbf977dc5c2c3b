/*
 * Describes button outlines as rows of notation that BuildPreset takes for the given geometry:
 * guides computed from the frame, then the text rectangle, then the paths. Apart from the blank
 * button, each symbol sits in a centred square whose side is three quarters of the shorter side
 * ss, so it keeps its proportions when the frame is stretched. The first path holds frame and
 * symbol without stroke, further ones fill the symbol or its parts, and the last two only draw
 * lines, symbol first, then frame. The same corners recur in several paths and have to be changed
 * together.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateActionButtonBackPrevious(GeometryProperties* geometry) {
    // The names are local to the function and are reused with other meanings elsewhere: g13 is
    // 3/16 of ss in the document button, but 3/4 of it in the beginning button. A row uses only
    // frame values and guides from rows above it.
    enum { dx2, g9, g10, g11, g12 };
    // ADD_SUB adds the second value and subtracts the third, so a 0 leaves just one of the two
    // steps. In a frame of 128 by 64, ss is 64, hc 64 and vc 32. That gives dx2 = 64 * 3 / 8 = 24,
    // g9 = 32 - 24 = 8, g10 = 56, g11 = 40 and g12 = 88. The arrow has its tip at (40, 32) and its
    // base from (88, 8) to (88, 56).
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g11, vc,
        LINE_TO, g12, g9, LINE_TO, g12, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g11, vc, LINE_TO, g12, g9, LINE_TO, g12, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g11, vc, LINE_TO, g12, g9, LINE_TO, g12, g10, CLOSE, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonBeginning(GeometryProperties* geometry) {
    // g13 is the side of the symbol's square. g14 and g15 are distances taken from it, which g16
    // and g17 turn into positions by adding the left edge g11.
    enum { dx2, g9, g10, g11, g12, g13, g14, g15, g16, g17 };
    // In a frame of 128 by 64, g13 is 48, so g14 = 6 and g15 = 12. The bar reaches from g11 = 40
    // to g16 = 46, and the arrow from its tip at g17 = 52 to g12 = 88, which leaves a gap of 6, as
    // wide as the bar. The line path runs around the bar the other way than the filled ones, with
    // the same four corners.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 1, 8,
        g15, MUL_DIV, g13, 1, 4,
        g16, ADD_SUB, g11, g14, 0,
        g17, ADD_SUB, g11, g15, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g17, vc,
        LINE_TO, g12, g9, LINE_TO, g12, g10, CLOSE, MOVE_TO, g16, g9, LINE_TO, g11, g9,
        LINE_TO, g11, g10, LINE_TO, g16, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g17, vc, LINE_TO, g12, g9, LINE_TO, g12, g10, CLOSE, MOVE_TO, g16, g9,
        LINE_TO, g11, g9, LINE_TO, g11, g10, LINE_TO, g16, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g17, vc, LINE_TO, g12, g9, LINE_TO, g12, g10, CLOSE, MOVE_TO, g16, g9,
        LINE_TO, g16, g10, LINE_TO, g11, g10, LINE_TO, g11, g9, CLOSE, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonBlank(GeometryProperties* geometry) {
    // Without a symbol to put between fill and border, a single path does for both, so it carries
    // neither NO_FILL nor NO_STROKE. The text gets the whole frame, as it does in the buttons with
    // a symbol, where it shares the space with the symbol.
    BuildPreset(geometry, {
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
    });
}

void GeometryFactory::CreateActionButtonDocument(GeometryProperties* geometry) {
    // The page is narrower than the square: dx1 is half its width, dx2 half its height, so it is
    // 9/16 by 3/4 of ss, a ratio of 3 to 4. g13 is the size of the folded corner and serves in
    // both directions, which keeps the fold at 45 degrees.
    enum { dx2, g9, g10, dx1, g11, g12, g13, g14, g15 };
    // In a frame of 128 by 64 the page spans 46 to 82 across and 8 to 56 down, and the fold runs
    // from (70, 8) to (82, 20). The second path leaves the corner out and the third fills it as a
    // triangle, so the two don't overlap. In the line path the inner edges of the fold stay open:
    // a CLOSE there would draw the slanted edge, already part of the outline, a second time.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        dx1, MUL_DIV, ss, 9, 32,
        g11, ADD_SUB, hc, 0, dx1,
        g12, ADD_SUB, hc, dx1, 0,
        g13, MUL_DIV, ss, 3, 16,
        g14, ADD_SUB, g12, 0, g13,
        g15, ADD_SUB, g9, g13, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g11, g9,
        LINE_TO, g14, g9, LINE_TO, g12, g15, LINE_TO, g12, g10, LINE_TO, g11, g10, CLOSE, NO_STROKE,
        END,
        MOVE_TO, g11, g9, LINE_TO, g14, g9, LINE_TO, g14, g15, LINE_TO, g12, g15, LINE_TO, g12, g10,
        LINE_TO, g11, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g14, g9, LINE_TO, g14, g15, LINE_TO, g12, g15, CLOSE, NO_STROKE, END,
        MOVE_TO, g11, g9, LINE_TO, g14, g9, LINE_TO, g12, g15, LINE_TO, g12, g10, LINE_TO, g11, g10,
        CLOSE, MOVE_TO, g12, g15, LINE_TO, g14, g15, LINE_TO, g14, g9, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonEnd(GeometryProperties* geometry) {
    // The mirror image of the beginning button: the distances from the left edge are 3/4 and 7/8
    // of g13 in place of 1/4 and 1/8. A change to one of the two buttons needs its counterpart in
    // the other to keep them a pair.
    enum { dx2, g9, g10, g11, g12, g13, g14, g15, g16, g17 };
    // In a frame of 128 by 64, g14 = 36 and g15 = 42. The arrow goes from its base at g11 = 40 to
    // its tip at g16 = 76, and the bar from g17 = 82 to g12 = 88, again with a gap of 6.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 3, 4,
        g15, MUL_DIV, g13, 7, 8,
        g16, ADD_SUB, g11, g14, 0,
        g17, ADD_SUB, g11, g15, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g16, vc,
        LINE_TO, g11, g9, LINE_TO, g11, g10, CLOSE, MOVE_TO, g17, g9, LINE_TO, g12, g9,
        LINE_TO, g12, g10, LINE_TO, g17, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g16, vc, LINE_TO, g11, g9, LINE_TO, g11, g10, CLOSE, MOVE_TO, g17, g9,
        LINE_TO, g12, g9, LINE_TO, g12, g10, LINE_TO, g17, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g16, vc, LINE_TO, g11, g10, LINE_TO, g11, g9, CLOSE, MOVE_TO, g17, g9,
        LINE_TO, g12, g9, LINE_TO, g12, g10, LINE_TO, g17, g10, CLOSE, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonForwardNext(GeometryProperties* geometry) {
    enum { dx2, g9, g10, g11, g12 };
    // The guides are those of the back button, and only g11 and g12 trade places in the paths: in
    // a frame of 128 by 64 the tip is at (88, 32) and the base at x = 40.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g12, vc,
        LINE_TO, g11, g9, LINE_TO, g11, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g12, vc, LINE_TO, g11, g9, LINE_TO, g11, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, g12, vc, LINE_TO, g11, g10, LINE_TO, g11, g9, CLOSE, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonHelp(GeometryProperties* geometry) {
    // g14 to g16, g41 and g42 serve as radii, while g27 to g37 are positions measured from the top
    // g9 or the left edge g11. The arcs join without lines between them, so radii and positions
    // depend on each other.
    enum {
        dx2, g9, g11, g13, g14, g15, g16, g19, g20, g21, g23, g24, g27, g29, g30, g31, g33, g36,
        g37, g41, g42
    };
    // ANGLE_ARC_TO takes two radii, a start angle and a sweep, in 60000ths of a degree, and begins
    // at the current point. The start angle therefore has to fit the place where the previous
    // piece ended. In a frame of 224 by 112 the mark starts at (88, 38), a half circle of radius
    // 24 leads to (136, 38), and two quarter arcs lead by (124, 56) to (118, 65), right above g37
    // = 118. The dot starts at (112, 80) with radius 9 and ends at 98, the bottom of the square.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g11, ADD_SUB, hc, 0, dx2,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 1, 7,
        g15, MUL_DIV, g13, 3, 14,
        g16, MUL_DIV, g13, 2, 7,
        g19, MUL_DIV, g13, 3, 7,
        g20, MUL_DIV, g13, 4, 7,
        g21, MUL_DIV, g13, 17, 28,
        g23, MUL_DIV, g13, 21, 28,
        g24, MUL_DIV, g13, 11, 14,
        g27, ADD_SUB, g9, g16, 0,
        g29, ADD_SUB, g9, g21, 0,
        g30, ADD_SUB, g9, g23, 0,
        g31, ADD_SUB, g9, g24, 0,
        g33, ADD_SUB, g11, g15, 0,
        g36, ADD_SUB, g11, g19, 0,
        g37, ADD_SUB, g11, g20, 0,
        g41, MUL_DIV, g13, 1, 14,
        g42, MUL_DIV, g13, 3, 28,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g33, g27,
        ANGLE_ARC_TO, g16, g16, cd2, cd2, ANGLE_ARC_TO, g14, g15, 0, cd4,
        ANGLE_ARC_TO, g41, g42, _3cd4, -5400000, LINE_TO, g37, g30, LINE_TO, g36, g30,
        LINE_TO, g36, g29, ANGLE_ARC_TO, g14, g15, cd2, cd4, ANGLE_ARC_TO, g41, g42, cd4, -5400000,
        ANGLE_ARC_TO, g14, g14, 0, -10800000, CLOSE, MOVE_TO, hc, g31,
        ANGLE_ARC_TO, g42, g42, _3cd4, 21600000, CLOSE, NO_STROKE, END,
        MOVE_TO, g33, g27, ANGLE_ARC_TO, g16, g16, cd2, cd2, ANGLE_ARC_TO, g14, g15, 0, cd4,
        ANGLE_ARC_TO, g41, g42, _3cd4, -5400000, LINE_TO, g37, g30, LINE_TO, g36, g30,
        LINE_TO, g36, g29, ANGLE_ARC_TO, g14, g15, cd2, cd4, ANGLE_ARC_TO, g41, g42, cd4, -5400000,
        ANGLE_ARC_TO, g14, g14, 0, -10800000, CLOSE, MOVE_TO, hc, g31,
        ANGLE_ARC_TO, g42, g42, _3cd4, 21600000, CLOSE, NO_STROKE, END,
        MOVE_TO, g33, g27, ANGLE_ARC_TO, g16, g16, cd2, cd2, ANGLE_ARC_TO, g14, g15, 0, cd4,
        ANGLE_ARC_TO, g41, g42, _3cd4, -5400000, LINE_TO, g37, g30, LINE_TO, g36, g30,
        LINE_TO, g36, g29, ANGLE_ARC_TO, g14, g15, cd2, cd4, ANGLE_ARC_TO, g41, g42, cd4, -5400000,
        ANGLE_ARC_TO, g14, g14, 0, -10800000, CLOSE, MOVE_TO, hc, g31,
        ANGLE_ARC_TO, g42, g42, _3cd4, 21600000, CLOSE, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonHome(GeometryProperties* geometry) {
    // Apart from dx2 and the edges g9 to g12, the guides come in two sets: g14 to g23 are
    // distances in sixteenths of the side g13, and g24 to g33 place them, the first four from the
    // top, the others from the left.
    enum {
        dx2, g9, g10, g11, g12, g13, g14, g15, g16, g17, g18, g19, g20, g21, g22, g23, g24, g25,
        g26, g27, g28, g29, g30, g31, g32, g33
    };
    // In a frame of 128 by 64 a sixteenth is 3. The roof falls from (64, 8) to (88, 32), one down
    // for one across, so the chimney's feet at (73, 17) and (79, 23) lie exactly on it. Moving g31
    // or g32 without g25 or g26 would lift the chimney off the roof. The second path fills chimney
    // and walls around the door, the third roof and door. The line path leaves the door open at
    // the bottom, since the outline already draws that edge.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 1, 16,
        g15, MUL_DIV, g13, 1, 8,
        g16, MUL_DIV, g13, 3, 16,
        g17, MUL_DIV, g13, 5, 16,
        g18, MUL_DIV, g13, 7, 16,
        g19, MUL_DIV, g13, 9, 16,
        g20, MUL_DIV, g13, 11, 16,
        g21, MUL_DIV, g13, 3, 4,
        g22, MUL_DIV, g13, 13, 16,
        g23, MUL_DIV, g13, 7, 8,
        g24, ADD_SUB, g9, g14, 0,
        g25, ADD_SUB, g9, g16, 0,
        g26, ADD_SUB, g9, g17, 0,
        g27, ADD_SUB, g9, g21, 0,
        g28, ADD_SUB, g11, g15, 0,
        g29, ADD_SUB, g11, g18, 0,
        g30, ADD_SUB, g11, g19, 0,
        g31, ADD_SUB, g11, g20, 0,
        g32, ADD_SUB, g11, g22, 0,
        g33, ADD_SUB, g11, g23, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, hc, g9,
        LINE_TO, g11, vc, LINE_TO, g28, vc, LINE_TO, g28, g10, LINE_TO, g33, g10, LINE_TO, g33, vc,
        LINE_TO, g12, vc, LINE_TO, g32, g26, LINE_TO, g32, g24, LINE_TO, g31, g24,
        LINE_TO, g31, g25, CLOSE, NO_STROKE, END,
        MOVE_TO, g32, g26, LINE_TO, g32, g24, LINE_TO, g31, g24, LINE_TO, g31, g25, CLOSE,
        MOVE_TO, g28, vc, LINE_TO, g28, g10, LINE_TO, g29, g10, LINE_TO, g29, g27,
        LINE_TO, g30, g27, LINE_TO, g30, g10, LINE_TO, g33, g10, LINE_TO, g33, vc, CLOSE, NO_STROKE,
        END,
        MOVE_TO, hc, g9, LINE_TO, g11, vc, LINE_TO, g12, vc, CLOSE, MOVE_TO, g29, g27,
        LINE_TO, g30, g27, LINE_TO, g30, g10, LINE_TO, g29, g10, CLOSE, NO_STROKE, END,
        MOVE_TO, hc, g9, LINE_TO, g31, g25, LINE_TO, g31, g24, LINE_TO, g32, g24, LINE_TO, g32, g26,
        LINE_TO, g12, vc, LINE_TO, g33, vc, LINE_TO, g33, g10, LINE_TO, g28, g10, LINE_TO, g28, vc,
        LINE_TO, g11, vc, CLOSE, MOVE_TO, g31, g25, LINE_TO, g32, g26, MOVE_TO, g33, vc,
        LINE_TO, g28, vc, MOVE_TO, g29, g10, LINE_TO, g29, g27, LINE_TO, g30, g27,
        LINE_TO, g30, g10, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonInformation(GeometryProperties* geometry) {
    // Here dx2 is also the radius of the disc, which fills the whole square. g38 is the radius of
    // the dot, and the other distances are parts of g13 that are placed from g9 or g11.
    enum {
        dx2, g9, g11, g13, g14, g17, g18, g19, g20, g22, g23, g24, g25, g28, g29, g30, g31, g32,
        g34, g35, g37, g38
    };
    // In a frame of 256 by 128 the disc has radius 48 around (128, 64). The dot starts at (128,
    // 19) and has radius 9, so it ends at 37, above the letter's top at g28 = 46. The stem reaches
    // from g34 = 119 to g35 = 137, centred on hc, and the foot from 110 to 146. A full sweep
    // returns to its start, so the dot needs no CLOSE before the next MOVE_TO.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g11, ADD_SUB, hc, 0, dx2,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 1, 32,
        g17, MUL_DIV, g13, 5, 16,
        g18, MUL_DIV, g13, 3, 8,
        g19, MUL_DIV, g13, 13, 32,
        g20, MUL_DIV, g13, 19, 32,
        g22, MUL_DIV, g13, 11, 16,
        g23, MUL_DIV, g13, 13, 16,
        g24, MUL_DIV, g13, 7, 8,
        g25, ADD_SUB, g9, g14, 0,
        g28, ADD_SUB, g9, g17, 0,
        g29, ADD_SUB, g9, g18, 0,
        g30, ADD_SUB, g9, g23, 0,
        g31, ADD_SUB, g9, g24, 0,
        g32, ADD_SUB, g11, g17, 0,
        g34, ADD_SUB, g11, g19, 0,
        g35, ADD_SUB, g11, g20, 0,
        g37, ADD_SUB, g11, g22, 0,
        g38, MUL_DIV, g13, 3, 32,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, hc, g9,
        ANGLE_ARC_TO, dx2, dx2, _3cd4, 21600000, CLOSE, NO_STROKE, END,
        MOVE_TO, hc, g9, ANGLE_ARC_TO, dx2, dx2, _3cd4, 21600000, CLOSE, MOVE_TO, hc, g25,
        ANGLE_ARC_TO, g38, g38, _3cd4, 21600000, MOVE_TO, g32, g28, LINE_TO, g32, g29,
        LINE_TO, g34, g29, LINE_TO, g34, g30, LINE_TO, g32, g30, LINE_TO, g32, g31,
        LINE_TO, g37, g31, LINE_TO, g37, g30, LINE_TO, g35, g30, LINE_TO, g35, g28, CLOSE,
        NO_STROKE, END,
        MOVE_TO, hc, g25, ANGLE_ARC_TO, g38, g38, _3cd4, 21600000, MOVE_TO, g32, g28,
        LINE_TO, g35, g28, LINE_TO, g35, g30, LINE_TO, g37, g30, LINE_TO, g37, g31,
        LINE_TO, g32, g31, LINE_TO, g32, g30, LINE_TO, g34, g30, LINE_TO, g34, g29,
        LINE_TO, g32, g29, CLOSE, NO_STROKE, END,
        MOVE_TO, hc, g9, ANGLE_ARC_TO, dx2, dx2, _3cd4, 21600000, CLOSE, MOVE_TO, hc, g25,
        ANGLE_ARC_TO, g38, g38, _3cd4, 21600000, MOVE_TO, g32, g28, LINE_TO, g35, g28,
        LINE_TO, g35, g30, LINE_TO, g37, g30, LINE_TO, g37, g31, LINE_TO, g32, g31,
        LINE_TO, g32, g30, LINE_TO, g34, g30, LINE_TO, g34, g29, LINE_TO, g32, g29, CLOSE, NO_FILL,
        END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonMovie(GeometryProperties* geometry) {
    // g14 to g21 are distances across and g22 to g30 distances down, on a grid that divides the
    // side g13 into 21600 parts. g31 to g38 place the former from the left edge, g39 to g47 the
    // latter from the top.
    enum {
        dx2, g9, g10, g11, g12, g13, g14, g15, g16, g17, g18, g19, g20, g21, g22, g23, g24, g25,
        g26, g27, g28, g29, g30, g31, g32, g33, g34, g35, g36, g37, g38, g39, g40, g41, g42, g43,
        g44, g45, g46, g47, g48
    };
    // In a frame of 192 by 96, g13 is 72 and g11 is 60, so g35 = 60 + 72 * 17010 / 21600 = 116.7.
    // The camera takes the full width of the square but only the part from 5280 to 15592 of its
    // height. The line path visits the same corners as the filled ones in the opposite order, so a
    // corner that is added or moved has to be put into all three.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 1455, 21600,
        g15, MUL_DIV, g13, 1905, 21600,
        g16, MUL_DIV, g13, 2325, 21600,
        g17, MUL_DIV, g13, 16155, 21600,
        g18, MUL_DIV, g13, 17010, 21600,
        g19, MUL_DIV, g13, 19335, 21600,
        g20, MUL_DIV, g13, 19725, 21600,
        g21, MUL_DIV, g13, 20595, 21600,
        g22, MUL_DIV, g13, 5280, 21600,
        g23, MUL_DIV, g13, 5730, 21600,
        g24, MUL_DIV, g13, 6630, 21600,
        g25, MUL_DIV, g13, 7492, 21600,
        g26, MUL_DIV, g13, 9067, 21600,
        g27, MUL_DIV, g13, 9555, 21600,
        g28, MUL_DIV, g13, 13342, 21600,
        g29, MUL_DIV, g13, 14580, 21600,
        g30, MUL_DIV, g13, 15592, 21600,
        g31, ADD_SUB, g11, g14, 0,
        g32, ADD_SUB, g11, g15, 0,
        g33, ADD_SUB, g11, g16, 0,
        g34, ADD_SUB, g11, g17, 0,
        g35, ADD_SUB, g11, g18, 0,
        g36, ADD_SUB, g11, g19, 0,
        g37, ADD_SUB, g11, g20, 0,
        g38, ADD_SUB, g11, g21, 0,
        g39, ADD_SUB, g9, g22, 0,
        g40, ADD_SUB, g9, g23, 0,
        g41, ADD_SUB, g9, g24, 0,
        g42, ADD_SUB, g9, g25, 0,
        g43, ADD_SUB, g9, g26, 0,
        g44, ADD_SUB, g9, g27, 0,
        g45, ADD_SUB, g9, g28, 0,
        g46, ADD_SUB, g9, g29, 0,
        g47, ADD_SUB, g9, g30, 0,
        g48, ADD_SUB, g9, g31, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g11, g39,
        LINE_TO, g11, g44, LINE_TO, g31, g44, LINE_TO, g32, g43, LINE_TO, g33, g43,
        LINE_TO, g33, g47, LINE_TO, g35, g47, LINE_TO, g35, g45, LINE_TO, g36, g45,
        LINE_TO, g38, g46, LINE_TO, g12, g46, LINE_TO, g12, g41, LINE_TO, g38, g41,
        LINE_TO, g37, g42, LINE_TO, g35, g42, LINE_TO, g35, g41, LINE_TO, g34, g40,
        LINE_TO, g32, g40, LINE_TO, g31, g39, CLOSE, NO_STROKE, END,
        MOVE_TO, g11, g39, LINE_TO, g11, g44, LINE_TO, g31, g44, LINE_TO, g32, g43,
        LINE_TO, g33, g43, LINE_TO, g33, g47, LINE_TO, g35, g47, LINE_TO, g35, g45,
        LINE_TO, g36, g45, LINE_TO, g38, g46, LINE_TO, g12, g46, LINE_TO, g12, g41,
        LINE_TO, g38, g41, LINE_TO, g37, g42, LINE_TO, g35, g42, LINE_TO, g35, g41,
        LINE_TO, g34, g40, LINE_TO, g32, g40, LINE_TO, g31, g39, CLOSE, NO_STROKE, END,
        MOVE_TO, g11, g39, LINE_TO, g31, g39, LINE_TO, g32, g40, LINE_TO, g34, g40,
        LINE_TO, g35, g41, LINE_TO, g35, g42, LINE_TO, g37, g42, LINE_TO, g38, g41,
        LINE_TO, g12, g41, LINE_TO, g12, g46, LINE_TO, g38, g46, LINE_TO, g36, g45,
        LINE_TO, g35, g45, LINE_TO, g35, g47, LINE_TO, g33, g47, LINE_TO, g33, g43,
        LINE_TO, g32, g43, LINE_TO, g31, g44, LINE_TO, g11, g44, CLOSE, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonReturn(GeometryProperties* geometry) {
    // g17 and g27 are the outer and inner radius of the bends. Their difference, a quarter of g13,
    // is the width of the band, and the straight parts have to keep to it.
    enum {
        dx2, g9, g10, g11, g12, g13, g14, g15, g16, g17, g18, g19, g20, g21, g22, g23, g24, g25,
        g26, g27
    };
    // In a frame of 128 by 64 the radii are 18 and 6. The inner arc from (70, 38) to (64, 44) and
    // the outer one from (64, 56) to (82, 38) share the centre (64, 38), the other two share (58,
    // 38), so the band stays 12 wide from the tail, 40 to 52, to the head's neck, 70 to 82. The
    // line path goes round the other way, so its sweeps have the opposite signs and its start
    // angles differ.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 7, 8,
        g15, MUL_DIV, g13, 3, 4,
        g16, MUL_DIV, g13, 5, 8,
        g17, MUL_DIV, g13, 3, 8,
        g18, MUL_DIV, g13, 1, 4,
        g19, ADD_SUB, g9, g15, 0,
        g20, ADD_SUB, g9, g16, 0,
        g21, ADD_SUB, g9, g18, 0,
        g22, ADD_SUB, g11, g14, 0,
        g23, ADD_SUB, g11, g15, 0,
        g24, ADD_SUB, g11, g16, 0,
        g25, ADD_SUB, g11, g17, 0,
        g26, ADD_SUB, g11, g18, 0,
        g27, MUL_DIV, g13, 1, 8,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g12, g21,
        LINE_TO, g23, g9, LINE_TO, hc, g21, LINE_TO, g24, g21, LINE_TO, g24, g20,
        ANGLE_ARC_TO, g27, g27, 0, cd4, LINE_TO, g25, g19, ANGLE_ARC_TO, g27, g27, cd4, cd4,
        LINE_TO, g26, g21, LINE_TO, g11, g21, LINE_TO, g11, g20,
        ANGLE_ARC_TO, g17, g17, cd2, -5400000, LINE_TO, hc, g10,
        ANGLE_ARC_TO, g17, g17, cd4, -5400000, LINE_TO, g22, g21, CLOSE, NO_STROKE, END,
        MOVE_TO, g12, g21, LINE_TO, g23, g9, LINE_TO, hc, g21, LINE_TO, g24, g21, LINE_TO, g24, g20,
        ANGLE_ARC_TO, g27, g27, 0, cd4, LINE_TO, g25, g19, ANGLE_ARC_TO, g27, g27, cd4, cd4,
        LINE_TO, g26, g21, LINE_TO, g11, g21, LINE_TO, g11, g20,
        ANGLE_ARC_TO, g17, g17, cd2, -5400000, LINE_TO, hc, g10,
        ANGLE_ARC_TO, g17, g17, cd4, -5400000, LINE_TO, g22, g21, CLOSE, NO_STROKE, END,
        MOVE_TO, g12, g21, LINE_TO, g22, g21, LINE_TO, g22, g20, ANGLE_ARC_TO, g17, g17, 0, cd4,
        LINE_TO, g25, g10, ANGLE_ARC_TO, g17, g17, cd4, cd4, LINE_TO, g11, g21, LINE_TO, g26, g21,
        LINE_TO, g26, g20, ANGLE_ARC_TO, g27, g27, cd2, -5400000, LINE_TO, hc, g19,
        ANGLE_ARC_TO, g27, g27, cd4, -5400000, LINE_TO, g24, g21, LINE_TO, hc, g21,
        LINE_TO, g23, g9, CLOSE, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

void GeometryFactory::CreateActionButtonSound(GeometryProperties* geometry) {
    // g20 and g23 are the outer ends of the slanted sound lines and g21 and g22 their inner ends.
    // The latter two are also the top and bottom of the speaker's box, so moving them changes
    // both.
    enum {
        dx2, g9, g10, g11, g12, g13, g14, g15, g16, g17, g18, g19, g20, g21, g22, g23, g24, g25,
        g26
    };
    // In a frame of 128 by 64 the box spans 40 to 55 across and 23 to 41 down, and the horn widens
    // to the full height, 8 to 56, at g25 = 70. The sound lines run from g26 = 76 to g12 = 88, the
    // upper one rising from 23 to 14 and the lower one falling from 41 to 50, mirrored about vc =
    // 32. They stand only in the line path, as open lines have no area to fill.
    BuildPreset(geometry, {
        dx2, MUL_DIV, ss, 3, 8,
        g9, ADD_SUB, vc, 0, dx2,
        g10, ADD_SUB, vc, dx2, 0,
        g11, ADD_SUB, hc, 0, dx2,
        g12, ADD_SUB, hc, dx2, 0,
        g13, MUL_DIV, ss, 3, 4,
        g14, MUL_DIV, g13, 1, 8,
        g15, MUL_DIV, g13, 5, 16,
        g16, MUL_DIV, g13, 5, 8,
        g17, MUL_DIV, g13, 11, 16,
        g18, MUL_DIV, g13, 3, 4,
        g19, MUL_DIV, g13, 7, 8,
        g20, ADD_SUB, g9, g14, 0,
        g21, ADD_SUB, g9, g15, 0,
        g22, ADD_SUB, g9, g17, 0,
        g23, ADD_SUB, g9, g19, 0,
        g24, ADD_SUB, g11, g15, 0,
        g25, ADD_SUB, g11, g16, 0,
        g26, ADD_SUB, g11, g18, 0,
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, MOVE_TO, g11, g21,
        LINE_TO, g11, g22, LINE_TO, g24, g22, LINE_TO, g25, g10, LINE_TO, g25, g9,
        LINE_TO, g24, g21, CLOSE, NO_STROKE, END,
        MOVE_TO, g11, g21, LINE_TO, g11, g22, LINE_TO, g24, g22, LINE_TO, g25, g10,
        LINE_TO, g25, g9, LINE_TO, g24, g21, CLOSE, NO_STROKE, END,
        MOVE_TO, g11, g21, LINE_TO, g24, g21, LINE_TO, g25, g9, LINE_TO, g25, g10,
        LINE_TO, g24, g22, LINE_TO, g11, g22, CLOSE, MOVE_TO, g26, g21, LINE_TO, g12, g20,
        MOVE_TO, g26, vc, LINE_TO, g12, vc, MOVE_TO, g26, g22, LINE_TO, g12, g23, NO_FILL, END,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, NO_FILL, END,
    });
}

// clang-format on

}  // namespace qro_drawing
