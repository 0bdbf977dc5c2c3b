/*
 * Describes the VML block arrows, straight, bent, curved and circular, as word lists for
 * BuildVmlPreset. The drawing area runs from 0 to 21600 on both axes, with 10800 as the middle.
 * Guides go by position, g0 being the first formula, so one inserted in the middle renumbers those
 * after it and every use of them. Arrows with common formulas first call a helper and then add
 * their text rectangle and paths in a second call; the helper must come first, as its guides stay
 * in the geometry and take the numbers that the second call uses. Vertical arrows often reuse the
 * layout of horizontal ones with x and y swapped.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

namespace {

void AddCurvedLeftArrowFormulas(GeometryProperties* geometry) {
    // The arrow is cut from two equal ellipses, one shifted down by g14, whose half height is g4.
    // ELLIPSE v, a, b gives b * sqrt(1 - (v / a)^2), so g9 is the height of the curve at x = a2,
    // where the head begins. With a0 = 12960, a1 = 19440 and a2 = 7200, g4 is 7560, g9 about 7128,
    // and the ellipses are met at y = g10, about 14688, and y = g12, about 19008. They cross at
    // (g24, g16), about (20700, 9720).
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        ADD_SUB, a0, w, a1,
        MUL_DIV, g3, 1, 2,
        ADD_SUB, a1, a1, w,
        ADD_SUB, g5, a1, a0,
        MUL_DIV, g6, 1, 2,
        MID, w, a0,
        ELLIPSE, a2, h, g4,
        // g10
        ADD_SUB, g4, g9, 0,
        ADD_SUB, g10, a1, w,
        ADD_SUB, g7, g9, 0,
        ADD_SUB, g11, w, a0,
        ADD_SUB, g5, 0, a0,
        MUL_DIV, g14, 1, 2,
        MID, g4, g7,
        ADD_SUB, a0, a1, w,
        MUL_DIV, g17, 1, 2,
        ADD_SUB, g16, 0, g18,
        // g20
        VAL, w,
        VAL, h,
        ADD_SUB, 0, 0, h,
        ADD_SUB, g16, 0, g4,
        ELLIPSE, g23, g4, h,
        ADD_SUB, g8, 128, 0,
        MUL_DIV, g5, 1, 2,
        ADD_SUB, g5, 0, 128,
        ADD_SUB, a0, g16, g11,
        ADD_SUB, w, 0, a0,
        // g30
        MUL_DIV, g29, 1, 2,
        MUL_DIV, h, h, 1,
        MUL_DIV, a2, a2, 1,
        ADD_SUB, g31, 0, g32,
        SQRT, g33,
        ADD_SUB, g34, h, 0,
        MUL_DIV, w, h, g35,
        ADD_SUB, g36, 64, 0,
        MUL_DIV, a0, 1, 2,
        ELLIPSE, g30, g38, h,
        // g40
        ADD_SUB, g39, 0, 64,
        MUL_DIV, g4, 1, 2,
        ADD_SUB, a1, 0, g41,
        MUL_DIV, h, 4390, 32768,
        MUL_DIV, h, 28378, 32768,
    });
}

void AddArrowFormulas(GeometryProperties* geometry) {
    // Here g5 is how far the head has narrowed from its tip at the edge of the shaft, which makes
    // g6 the place where the text must end. With a0 = 16200 and a1 = 5400, g3 and g4 are 5400, g5
    // is 2700 and g6 is 18900: the head's edge from (16200, 0) to (21600, 10800) is at y = 5400
    // there.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        ADD_SUB, h, 0, a1,
        ADD_SUB, 10800, 0, a1,
        ADD_SUB, w, 0, a0,
        MUL_DIV, g4, g3, 10800,
        ADD_SUB, w, 0, g5,
    });
}

void AddCurvedRightArrowFormulas(GeometryProperties* geometry) {
    // This follows the left arrow's formulas, but the ellipses are centred on the far side, in a
    // box g23 = 2 * h wide. Distances are therefore taken from that side: g9 = h - a2 goes into
    // ELLIPSE, and g26 = h - g25 turns the crossing point back into a coordinate. The extra
    // formulas shift the numbers, so the two sets cannot be exchanged.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        ADD_SUB, a0, w, a1,
        MUL_DIV, g3, 1, 2,
        ADD_SUB, a1, a1, w,
        ADD_SUB, g5, a1, a0,
        MUL_DIV, g6, 1, 2,
        MID, w, a0,
        ADD_SUB, h, 0, a2,
        // g10
        ELLIPSE, g9, h, g4,
        ADD_SUB, g4, g10, 0,
        ADD_SUB, g11, a1, w,
        ADD_SUB, g7, g10, 0,
        ADD_SUB, g12, w, a0,
        ADD_SUB, g5, 0, a0,
        MUL_DIV, g15, 1, 2,
        MID, g4, g7,
        ADD_SUB, a0, a1, w,
        MUL_DIV, g18, 1, 2,
        // g20
        ADD_SUB, g17, 0, g19,
        VAL, w,
        VAL, h,
        MUL_DIV, h, 2, 1,
        ADD_SUB, g17, 0, g4,
        ELLIPSE, g24, g4, h,
        ADD_SUB, h, 0, g25,
        ADD_SUB, g8, 128, 0,
        MUL_DIV, g5, 1, 2,
        ADD_SUB, g5, 0, 128,
        // g30
        ADD_SUB, a0, g17, g12,
        ELLIPSE, g20, g4, h,
        ADD_SUB, w, 0, a0,
        MUL_DIV, g32, 1, 2,
        MUL_DIV, h, h, 1,
        MUL_DIV, g9, g9, 1,
        ADD_SUB, g34, 0, g35,
        SQRT, g36,
        ADD_SUB, g37, h, 0,
        MUL_DIV, w, h, g38,
        // g40
        ADD_SUB, g39, 64, 0,
        MUL_DIV, a0, 1, 2,
        ELLIPSE, g33, g41, h,
        ADD_SUB, h, 0, g42,
        ADD_SUB, g43, 64, 0,
        MUL_DIV, g4, 1, 2,
        ADD_SUB, a1, 0, g45,
        MUL_DIV, h, 4390, 32768,
        MUL_DIV, h, 28378, 32768,
    });
}

}  // namespace

void GeometryFactory::CreateCurvedLeftArrowVml(GeometryProperties* geometry) {
    AddCurvedLeftArrowFormulas(geometry);
    // An arc takes a bounding box, a start point and an end point. The boxes begin at g22 =
    // -21600, so the ellipses are centred on x = 0 and just their right halves show. The path
    // follows the outer curves to the head, whose tip is (0, g8), and returns along the inner ones
    // through the crossing (g24, g16). The second path strokes the edge between the two bands and
    // must not be filled.
    BuildVmlPreset(geometry, {
        TEXT, g43, g41, g44, g42,
        PATH,
        CLOCKWISE_ARC, g22, 0, g21, g3, 0, 0, g21, g4, g22, g14, g21, g1, g21, g7, g2, g12,
        LINE_TO, g2, g13, 0, g8, g2, g11,
        ARC_TO, g22, 0, g21, g3, g2, g10, g24, g16, g22, g14, g21, g1, g24, g16, 0, g14,
        CLOSE, END,
        ARC, g22, g14, g21, g1, g21, g7, g24, g16,
        NO_FILL, END,
    });
}

void GeometryFactory::CreateArrowVml(GeometryProperties* geometry) {
    AddArrowFormulas(geometry);
    // The shaft lies between g1 and g2 = 21600 - a1, so a1 is the gap above and below it, and a0
    // is where the head begins.
    BuildVmlPreset(geometry, {
        TEXT, 0, g1, g6, g2,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g0, g1,
        LINE_TO, 0, g1,
        LINE_TO, 0, g2,
        LINE_TO, g0, g2,
        LINE_TO, g0, 21600,
        LINE_TO, 21600, 10800,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLeftArrowVml(GeometryProperties* geometry) {
    // In this direction a0 is the depth of the head itself. For a0 = a1 = 5400, g3 is 2700 and the
    // text starts at g4 = 2700, where the head's edge meets the top of the shaft. LINE_TO stays in
    // force for the pairs of coordinates that follow it.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        ADD_SUB, 21600, 0, a1,
        MUL_DIV, a0, a1, 10800,
        ADD_SUB, a0, 0, g3,
        TEXT, g4, g1, 21600, g2,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g0, g1, 21600, g1, 21600, g2, g0, g2, g0, 21600, 0, 10800,
        CLOSE, END,
    });
}

void GeometryFactory::CreateUpArrowVml(GeometryProperties* geometry) {
    // The formulas are those of the left arrow. The swapped coordinates make a0 the height of the
    // head and a1 the left edge of the shaft.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        ADD_SUB, 21600, 0, a1,
        MUL_DIV, a0, a1, 10800,
        ADD_SUB, a0, 0, g3,
        TEXT, g1, g4, g2, 21600,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, g1, g0, g1, 21600, g2, 21600, g2, g0, 21600, g0, 10800, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateDownArrowVml(GeometryProperties* geometry) {
    AddArrowFormulas(geometry);
    // The formulas of the right arrow serve here with x and y swapped, so g6 is now the bottom of
    // the text. This relies on both axes having the same length.
    BuildVmlPreset(geometry, {
        TEXT, g1, 0, g2, g6,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, g1, g0, g1, 0, g2, 0, g2, g0, 21600, g0, 10800, 21600,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLeftRightArrowVml(GeometryProperties* geometry) {
    // The second head mirrors the first through 21600 - a0, and g6 mirrors g5 for the text. For a0
    // = 4320 and a1 = 5400, g4 is 2160, so the text runs from 2160 to 19440.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, 21600, 0, a1,
        MUL_DIV, a0, a1, 10800,
        ADD_SUB, a0, 0, g4,
        ADD_SUB, 21600, 0, g5,
        TEXT, g5, g1, g6, g3,
        PATH,
        MOVE_TO, 0, 10800,
        LINE_TO, g0, 21600, g0, g3, g2, g3, g2, 21600, 21600, 10800, g2, 0, g2, g1, g0, g1, g0, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateUpDownArrowVml(GeometryProperties* geometry) {
    // The adjust values come in the opposite order to the left-right arrow: a0 is the left edge of
    // the shaft and a1 the height of the head. Loading a1 into g0 keeps the remaining formulas the
    // same.
    BuildVmlPreset(geometry, {
        VAL, a1,
        VAL, a0,
        ADD_SUB, 21600, 0, a1,
        ADD_SUB, 21600, 0, a0,
        MUL_DIV, a1, a0, 10800,
        ADD_SUB, a1, 0, g4,
        ADD_SUB, 21600, 0, g5,
        TEXT, g1, g5, g3, g6,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, 21600, g0, g3, g0, g3, g2, 21600, g2, 10800, 21600, 0, g2, g1, g2, g1, g0, 0, g0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateQuadArrowVml(GeometryProperties* geometry) {
    // All four heads use the same three distances: a0 to the wing, a1 to the shaft and a2 for the
    // depth. Both g6 and g7 are taken from the middle, so their signs cancel in g8. For 6480, 8640
    // and 4320, g8 is 4320 * -2160 / -4320 = 2160, where the left head is as high as the shaft.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, 21600, 0, a1,
        ADD_SUB, 21600, 0, a2,
        ADD_SUB, a0, 0, 10800,
        ADD_SUB, a1, 0, 10800,
        MUL_DIV, g7, a2, g6,
        ADD_SUB, 21600, 0, g8,
        TEXT, g8, g1, g9, g4,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, g0, g2, g1, g2, g1, g1, g2, g1, g2, g0, 0, 10800, g2, g3, g2, g4, g1, g4, g1, g5,
            g0, g5, 10800, 21600, g3, g5, g4, g5, g4, g4, g5, g4, g5, g3, 21600, 10800, g5, g0,
            g5, g1, g4, g1, g4, g2, g3, g2,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLeftRightUpArrowVml(GeometryProperties* geometry) {
    // Heights are stretched by 21600 / g3 so that the lower wings end at the bottom edge, and g7
    // shrinks the depth of the side heads by the inverse. For a0 = 5400, a1 = 8100 and a2 = 5400,
    // g3 is 16200, g5 is 7200, the tips lie at g8 = 14400 and g7 is 4050. The text then starts at
    // g13 = 4050 * -3600 / -7200 = 2025.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, 21600, 0, a1,
        MUL_DIV, g0, 21600, g3,
        MUL_DIV, g1, 21600, g3,
        MUL_DIV, g2, g3, 21600,
        MUL_DIV, 10800, 21600, g3,
        MUL_DIV, g4, 21600, g3,
        // g10
        ADD_SUB, 21600, 0, g7,
        ADD_SUB, g5, 0, g8,
        ADD_SUB, g6, 0, g8,
        MUL_DIV, g12, g7, g11,
        ADD_SUB, 21600, 0, g13,
        ADD_SUB, g0, 0, 10800,
        ADD_SUB, g1, 0, 10800,
        MUL_DIV, g2, g16, g15,
        TEXT, g13, g6, g14, g9,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, g0, g2, g1, g2, g1, g6, g7, g6, g7, g5, 0, g8, g7, 21600, g7, g9, g10, g9,
            g10, 21600, 21600, g8, g10, g5, g10, g6, g4, g6, g4, g2, g3, g2,
        CLOSE, END,
    });
}

void GeometryFactory::CreateBentArrowVml(GeometryProperties* geometry) {
    // The head is 12158 high with its tip at half of that, 6079, and g2 mirrors a1 within it, so
    // the shaft stays centred on the tip. For a0 = 15000 and a1 = 3000, g7 is about 3257 and the
    // text ends at g8, about 18257. The X quadrant leaves the level shaft horizontally, while the
    // Y quadrant leaves the upright leg vertically, so both bends join without a kink.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        ADD_SUB, 12158, 0, a1,
        ADD_SUB, g2, 0, a1,
        MUL_DIV, g3, 32768, 32059,
        MUL_DIV, g4, 1, 2,
        ADD_SUB, 21600, 0, a0,
        MUL_DIV, g6, a1, 6079,
        ADD_SUB, g7, a0, 0,
        TEXT, 12427, g1, g8, g2,
        PATH,
        MOVE_TO, 21600, 6079,
        LINE_TO, g0, 0, g0, g1, 12427, g1,
        ELLIPTICAL_QUADRANT_X, 0, 12158,
        LINE_TO, 0, 21600, g4, 21600, g4, 12158,
        ELLIPTICAL_QUADRANT_Y, 12427, g2,
        LINE_TO, g0, g2, g0, 12158,
        CLOSE, END,
    });
}

void GeometryFactory::CreateUturnArrowVml(GeometryProperties* geometry) {
    // No adjust value is used, so the outline is fixed. R_LINE_TO counts from the current point:
    // -2970 from (21600, 8310) leads to (18630, 8310). The first quadrant command takes two points
    // and draws the whole outer bend over (9250, 0) down to (0, 8485). The text goes into the left
    // leg, below the bend.
    BuildVmlPreset(geometry, {
        TEXT, 0, 8310, 6110, 21600,
        PATH,
        MOVE_TO, 15662, 14285,
        LINE_TO, 21600, 8310,
        R_LINE_TO, -2970, 0,
        ELLIPTICAL_QUADRANT_Y, 9250, 0, 0, 8485,
        LINE_TO, 0, 21600,
        R_LINE_TO, 6110, 0,
        LINE_TO, 6110, 8310,
        ELLIPTICAL_QUADRANT_Y, 8907, 5842,
        LINE_TO, 9725, 5842,
        ELLIPTICAL_QUADRANT_X, 12520, 8310,
        LINE_TO, 9725, 8310,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLeftUpArrowVml(GeometryProperties* geometry) {
    // g4 is the middle between a0 and 21600, the axis of both heads, and g5 mirrors a1 about it to
    // give the other edge of the shaft. For a0 = 7200, a1 = 18000 and a2 = 6000, g4 is 14400, g5
    // is 10800 and the text starts at g12 = 6000 * -3600 / -7200 = 3000. The same guides serve
    // both axes, which makes the two arms alike.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g3, 10800, 0,
        ADD_SUB, 21600, a0, a1,
        ADD_SUB, a1, a2, 0,
        MUL_DIV, g6, 1, 2,
        MUL_DIV, a1, 2, 1,
        ADD_SUB, g8, 0, 21600,
        // g10
        ADD_SUB, g5, 0, g4,
        ADD_SUB, a0, 0, g4,
        MUL_DIV, g2, g10, g11,
        TEXT, g12, g5, g1, g1,
        PATH,
        MOVE_TO, g4, 0,
        LINE_TO, g0, g2, g5, g2, g5, g5, g2, g5, g2, g0, 0, g4, g2, 21600, g2, g1, g1, g1, g1, g2,
            21600, g2,
        CLOSE, END,
    });
}

void GeometryFactory::CreateBentUpArrowVml(GeometryProperties* geometry) {
    // Only the upright arm has a head. The level arm reaches the bottom edge, so its top is g5
    // stretched by 21600 / a1: with a0 = 7200 and a1 = 18000, g5 is 10800 and g12 is 12960. The
    // text fills that arm from x = 0 to g1.
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g3, 10800, 0,
        ADD_SUB, 21600, a0, a1,
        ADD_SUB, a1, a2, 0,
        MUL_DIV, g6, 1, 2,
        MUL_DIV, a1, 2, 1,
        ADD_SUB, g8, 0, 21600,
        // g10
        MUL_DIV, 21600, g0, g1,
        MUL_DIV, 21600, g4, g1,
        MUL_DIV, 21600, g5, g1,
        MUL_DIV, 21600, g7, g1,
        MUL_DIV, a1, 1, 2,
        ADD_SUB, g5, 0, g4,
        ADD_SUB, g0, 0, g4,
        MUL_DIV, g2, g15, g16,
        TEXT, 0, g12, g1, 21600,
        PATH,
        MOVE_TO, g4, 0,
        LINE_TO, g0, g2, g5, g2, g5, g12, 0, g12, 0, 21600, g1, 21600, g1, g2, 21600, g2,
        CLOSE, END,
    });
}

void GeometryFactory::CreateCurvedRightArrowVml(GeometryProperties* geometry) {
    AddCurvedRightArrowFormulas(geometry);
    // The outline runs the opposite way to the left arrow, hence ARC first and CLOCKWISE_ARC_TO on
    // the way back. The tip is (g22, g8), and the bands cross at (g26, g17), where the stroked
    // second path ends.
    BuildVmlPreset(geometry, {
        TEXT, g47, g45, g48, g46,
        PATH,
        ARC, 0, 0, g23, g3, g22, 0, 0, g4, 0, g15, g23, g1, 0, g7, g2, g13,
        LINE_TO, g2, g14, g22, g8, g2, g12,
        CLOCKWISE_ARC_TO, 0, 0, g23, g3, g2, g11, g26, g17, 0, g15, g23, g1, g26, g17, g22, g15,
        CLOSE, END,
        ARC, 0, 0, g23, g3, 0, g4, g26, g17,
        NO_FILL, END,
    });
}

void GeometryFactory::CreateCurvedUpArrowVml(GeometryProperties* geometry) {
    AddCurvedLeftArrowFormulas(geometry);
    // These are the left arrow's points with x and y swapped. The swap mirrors the shape and so
    // reverses the sense of rotation, which is why each ARC has become a CLOCKWISE_ARC and the
    // reverse.
    BuildVmlPreset(geometry, {
        TEXT, g41, g43, g42, g44,
        PATH,
        ARC, 0, g22, g3, g21, 0, 0, g4, g21, g14, g22, g1, g21, g7, g21, g12, g2,
        LINE_TO, g13, g2, g8, 0, g11, g2,
        CLOCKWISE_ARC_TO, 0, g22, g3, g21, g10, g2, g16, g24, g14, g22, g1, g21, g16, g24, g14, 0,
        CLOSE, END,
        CLOCKWISE_ARC, g14, g22, g1, g21, g7, g21, g16, g24,
        NO_FILL, END,
    });
}

void GeometryFactory::CreateCurvedDownArrowVml(GeometryProperties* geometry) {
    AddCurvedRightArrowFormulas(geometry);
    // The curved right arrow with x and y swapped, and with the arc directions exchanged for the
    // same reason as in the up arrow.
    BuildVmlPreset(geometry, {
        TEXT, g45, g47, g46, g48,
        PATH,
        CLOCKWISE_ARC, 0, 0, g3, g23, 0, g22, g4, 0, g15, 0, g1, g23, g7, 0, g13, g2,
        LINE_TO, g14, g2, g8, g22, g12, g2,
        ARC_TO, 0, 0, g3, g23, g11, g2, g17, g26, g15, 0, g1, g23, g17, g26, g15, g22,
        CLOSE, END,
        CLOCKWISE_ARC, 0, 0, g3, g23, g4, 0, g17, g26,
        NO_FILL, END,
    });
}

void GeometryFactory::CreateStripedRightArrowVml(GeometryProperties* geometry) {
    AddArrowFormulas(geometry);
    // The tail is measured in steps of 675: a stripe of one step, a gap of one, a stripe of two,
    // another gap, and then the shaft from 3375, where the text starts too. The stripes are closed
    // paths of their own, but take their height from the same g1 and g2.
    BuildVmlPreset(geometry, {
        TEXT, 3375, g1, g6, g2,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g0, g1, 3375, g1, 3375, g2, g0, g2, g0, 21600, 21600, 10800,
        CLOSE, END,
        MOVE_TO, 1350, g1,
        LINE_TO, 1350, g2, 2700, g2, 2700, g1,
        CLOSE, END,
        MOVE_TO, 0, g1,
        LINE_TO, 0, g2, 675, g2, 675, g1,
        CLOSE, END,
    });
}

void GeometryFactory::CreateNotchedRightArrowVml(GeometryProperties* geometry) {
    AddArrowFormulas(geometry);
    // The notch is g5 deep, the amount by which the head narrows over the same height, so its
    // edges run parallel to those of the head. With a0 = 16200 and a1 = 5400 its inner point is
    // (2700, 10800), and the text starts there.
    BuildVmlPreset(geometry, {
        TEXT, g5, g1, g6, g2,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g0, g1, 0, g1, g5, 10800, 0, g2, g0, g2, g0, 21600, 21600, 10800,
        CLOSE, END,
    });
}

void GeometryFactory::CreateHomePlateVml(GeometryProperties* geometry) {
    // The right edge of the text is a0 / 2 + 10800, halfway between the start of the point and its
    // tip: 18900 for a0 = 16200.
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g1, 10800, 0,
        TEXT, 0, 0, g2, 21600,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, 0, 0, 0, 21600, g0, 21600, 21600, 10800,
        CLOSE, END,
    });
}

void GeometryFactory::CreateChevronVml(GeometryProperties* geometry) {
    // The notch g1 = 21600 - a0 is as deep as the point, so both ends are parallel. For a0 = 16200
    // it is 5400, and the text ends at g3 = 18900.
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g2, 10800, 0,
        TEXT, 0, 0, g3, 21600,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, 0, 0, g1, 10800, 0, 21600, g0, 21600, 21600, 10800,
        CLOSE, END,
    });
}

void GeometryFactory::CreateCircularArrowVml(GeometryProperties* geometry) {
    // The band runs between the radii a2 and 10800, from angle a0 to a1. A difference of zero or
    // less gains 360 degrees in g6, so a0 = 180 and a1 = 0 sweep 180. The two ellipses take
    // negated angles and opposite sweeps, there and back. The head stands out 2700 beyond the band
    // on both sides, and its tip lies half the head's width off the middle radius g20, at right
    // angles to it. For a1 = 0 and a2 = 5400, g20 is 8100 and the tip is (18900, 16200). The text
    // rectangle is the square inscribed in the outer circle.
    BuildVmlPreset(geometry, {
        VAL, a1,
        VAL, a0,
        ADD_SUB, a1, 0, a0,
        VAL, 10800,
        ADD_SUB, 0, 0, a1,
        SUMANGLE, g2, 360, 0,
        IF, g2, g2, g5,
        ADD_SUB, 0, 0, g6,
        VAL, a2,
        ADD_SUB, 0, 0, a0,
        // g10
        ADD_SUB, a2, 0, 2700,
        COS, g10, a1,
        SIN, g10, a1,
        COS, 13500, a1,
        SIN, 13500, a1,
        ADD_SUB, g11, 10800, 0,
        ADD_SUB, g12, 10800, 0,
        ADD_SUB, g13, 10800, 0,
        ADD_SUB, g14, 10800, 0,
        MUL_DIV, a2, 1, 2,
        // g20
        ADD_SUB, g19, 5400, 0,
        COS, g20, a1,
        SIN, g20, a1,
        ADD_SUB, g21, 10800, 0,
        ADD_SUB, g12, g23, g22,
        ADD_SUB, g22, g23, g11,
        COS, 10800, a1,
        SIN, 10800, a1,
        COS, a2, a1,
        SIN, a2, a1,
        // g30
        ADD_SUB, g26, 10800, 0,
        ADD_SUB, g27, 10800, 0,
        ADD_SUB, g28, 10800, 0,
        ADD_SUB, g29, 10800, 0,
        ADD_SUB, g19, 5400, 0,
        COS, g34, a0,
        SIN, g34, a0,
        MID, a0, a1,
        SUMANGLE, g37, 180, 0,
        IF, g2, g37, g38,
        // g40
        COS, 10800, g39,
        SIN, 10800, g39,
        COS, a2, g39,
        SIN, a2, g39,
        ADD_SUB, g40, 10800, 0,
        ADD_SUB, g41, 10800, 0,
        ADD_SUB, g42, 10800, 0,
        ADD_SUB, g43, 10800, 0,
        ADD_SUB, g35, 10800, 0,
        ADD_SUB, g36, 10800, 0,
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        ANGLE_ELLIPSE, 10800, 10800, g8, g8, g4, g6, 10800, 10800, 10800, 10800, g9, g7,
        LINE_TO, g30, g31, g17, g18, g24, g25, g15, g16, g32, g33,
        CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
