/*
 * Describes flowchart symbols as token lists in a 21600 by 21600 space and passes each, with the
 * caller's geometry, to BuildVmlPreset. A list holds a text rectangle (left, top, right, bottom)
 * in all but the plain process, then the path; only the alternate process has formulas and an
 * adjust value, the rest being constants. Symbols with inner lines close their filled outline
 * first and add the lines as further subpaths, each with its own END and marked NO_FILL so that
 * only the stroke is drawn.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateFlowChartProcessVml(GeometryProperties* geometry) {
    // R_LINE_TO counts from the current point: from 0,21600 the step 21600,0 leads to 21600,21600.
    // CLOSE then draws the top edge.
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, 21600,
        R_LINE_TO, 21600, 0,
        LINE_TO, 21600, 0,
        CLOSE, END,
    });
}

// a0 is the corner radius. g1 and g2 are where the far corners begin, taken from w and h, while
// the far edges are written as 21600, so the list expects a space of that size. The text is inset
// by 0.2929 of the radius, which is 1 less the cosine of 45 degrees, putting its corners on the
// arcs: a radius of 2700 gives about 790. The X quadrants leave along a horizontal edge and the Y
// quadrants along a vertical one; swapping them would bend the corners the wrong way.
void GeometryFactory::CreateFlowChartAlternateProcessVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, w, 0, a0,
        ADD_SUB, h, 0, a0,
        MUL_DIV, g0, 2929, 10000,
        ADD_SUB, w, 0, g3,
        ADD_SUB, h, 0, g3,
        VAL, w,
        VAL, h,
        MUL_DIV, w, 1, 2,
        MUL_DIV, h, 1, 2,
        TEXT, g3, g3, g4, g5,
        PATH,
        MOVE_TO, g0, 0,
        ELLIPTICAL_QUADRANT_X, 0, g0,
        LINE_TO, 0, g2,
        ELLIPTICAL_QUADRANT_Y, g0, 21600,
        LINE_TO, g1, 21600,
        ELLIPTICAL_QUADRANT_X, 21600, g2,
        LINE_TO, 21600, g0,
        ELLIPTICAL_QUADRANT_Y, g1, 0,
        CLOSE, END,
    });
}

// The text corners are the midpoints of the four slanted sides, for instance 5400,5400 halfway
// between 10800,0 and 0,10800.
void GeometryFactory::CreateFlowChartDecisionVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5400, 5400, 16200, 16200,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, 0, 10800, 10800, 21600, 21600, 10800,
        CLOSE, END,
    });
}

// The text spans only the width between the two slanted sides that is free at full height: from
// the top-left corner's x to the bottom-right corner's x.
void GeometryFactory::CreateFlowChartInputOutputVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 4321, 0, 17204, 21600,
        PATH,
        MOVE_TO, 4321, 0,
        LINE_TO, 21600, 0, 17204, 21600, 0, 21600,
        CLOSE, END,
    });
}

// The bars stand 2610 from either side, as 21600 less 2610 is 18990, and the text fills the space
// between them. Moving a bar means changing both its subpath and the text rectangle.
void GeometryFactory::CreateFlowChartPredefinedProcessVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 2610, 0, 18990, 21600,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, 21600,
        R_LINE_TO, 21600, 0,
        LINE_TO, 21600, 0,
        CLOSE, END,
        MOVE_TO, 2610, 0,
        NO_FILL,
        LINE_TO, 2610, 21600,
        END,
        MOVE_TO, 18990, 0,
        NO_FILL,
        LINE_TO, 18990, 21600,
        END,
    });
}

// The two inner lines cross at 4236,4236, which is also where the text begins.
void GeometryFactory::CreateFlowChartInternalStorageVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 4236, 4236, 21600, 21600,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, 21600,
        R_LINE_TO, 21600, 0,
        LINE_TO, 21600, 0,
        CLOSE, END,
        MOVE_TO, 4236, 0,
        NO_FILL,
        LINE_TO, 4236, 21600,
        END,
        MOVE_TO, 0, 4236,
        NO_FILL,
        LINE_TO, 21600, 4236,
        END,
    });
}

// The wavy bottom runs left to right, then the straight sides follow. In R_CURVE_TO both control
// points and the end point count from where the curve starts: from 0,20172 the first one ends at
// 2795,21085. An absolute curve follows, so a changed offset shifts just that one joint. The text
// stops at 17322, the highest point of the wave.
void GeometryFactory::CreateFlowChartDocumentVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 0, 21600, 17322,
        PATH,
        MOVE_TO, 0, 20172,
        R_CURVE_TO, 945, 400, 1887, 628, 2795, 913,
        CURVE_TO, 3587, 21312, 4342, 21370, 5060, 21597,
        R_CURVE_TO, 2037, 0, 2567, -227, 3095, -285,
        CURVE_TO, 8722, 21197, 9325, 20970, 9855, 20800,
        R_CURVE_TO, 490, -228, 945, -400, 1472, -740,
        CURVE_TO, 11817, 19887, 12347, 19660, 12875, 19375,
        R_CURVE_TO, 567, -228, 1095, -513, 1700, -740,
        CURVE_TO, 15177, 18462, 15782, 18122, 16537, 17950,
        R_CURVE_TO, 718, -113, 1398, -398, 2228, -513,
        CURVE_TO, 19635, 17437, 20577, 17322, 21597, 17322,
        LINE_TO, 21597, 0, 0, 0,
        CLOSE, END,
    });
}

// One closed outline goes round the whole stack of three pages, so the fill has no seams. The two
// open subpaths then draw the top and right edges of the front and middle pages. They have to end
// on the outline: 3675 plus 12677 is 16352, the same height that 18022 less 1670 gives, and 1815
// plus 12652 is 14467.
void GeometryFactory::CreateFlowChartMultidocumentVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 3675, 18595, 18022,
        PATH,
        MOVE_TO, 0, 20465,
        R_CURVE_TO, 810, 317, 1620, 452, 2397, 725,
        CURVE_TO, 3077, 21325, 3790, 21417, 4405, 21597,
        R_CURVE_TO, 1620, 0, 2202, -180, 2657, -272,
        CURVE_TO, 7580, 21280, 8002, 21010, 8455, 20917,
        R_CURVE_TO, 422, -135, 810, -405, 1327, -542,
        CURVE_TO, 10205, 20150, 10657, 19967, 11080, 19742,
        R_CURVE_TO, 517, -182, 970, -407, 1425, -590,
        CURVE_TO, 13087, 19017, 13605, 18745, 14255, 18610,
        R_CURVE_TO, 615, -180, 1262, -318, 1942, -408,
        CURVE_TO, 16975, 18202, 17785, 18022, 18595, 18022,
        R_LINE_TO, 0, -1670,
        LINE_TO, 19192, 16252,
        R_LINE_TO, 808, 0,
        LINE_TO, 20000, 14467,
        R_LINE_TO, 722, -75,
        LINE_TO, 21597, 14392, 21597, 0, 2972, 0,
        R_LINE_TO, 0, 1815,
        LINE_TO, 1532, 1815,
        R_LINE_TO, 0, 1860,
        LINE_TO, 0, 3675, 0, 20465,
        CLOSE, END,
        MOVE_TO, 1532, 3675,
        NO_FILL,
        LINE_TO, 18595, 3675,
        R_LINE_TO, 0, 12677,
        END,
        MOVE_TO, 2972, 1815,
        NO_FILL,
        LINE_TO, 20000, 1815,
        R_LINE_TO, 0, 12652,
        END,
    });
}

// Either end is two quarter ellipses, 3475 wide and 10800 high, and 21600 less 3475 gives 18125.
// The text corners lie on these ellipses at 45 degrees: 0.2929 of 3475 is about 1018, and of 10800
// about 3163.
void GeometryFactory::CreateFlowChartTerminatorVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 1018, 3163, 20582, 18437,
        PATH,
        MOVE_TO, 3475, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 3475, 21600,
        LINE_TO, 18125, 21600,
        ELLIPTICAL_QUADRANT_X, 21600, 10800, 18125, 0,
        CLOSE, END,
    });
}

// The relative steps land on the remaining corners: 17214 plus 4386 is 21600, and 17214 less 12861
// is 4353, straight below the start.
void GeometryFactory::CreateFlowChartPreparationVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 4353, 0, 17214, 21600,
        PATH,
        MOVE_TO, 4353, 0,
        LINE_TO, 17214, 0,
        R_LINE_TO, 4386, 10800,
        LINE_TO, 17214, 21600,
        R_LINE_TO, -12861, 0,
        LINE_TO, 0, 10800,
        CLOSE, END,
    });
}

// The top edge slopes up to the right, so the text begins level with its low left end.
void GeometryFactory::CreateFlowChartManualInputVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 4291, 21600, 21600,
        PATH,
        MOVE_TO, 0, 4292,
        LINE_TO, 21600, 0,
        R_LINE_TO, 0, 21600,
        LINE_TO, 0, 21600,
        CLOSE, END,
    });
}

// The step back from 17240 by 12880 puts the bottom-left corner at 4360, and CLOSE draws the left
// slant.
void GeometryFactory::CreateFlowChartManualOperationVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 4321, 0, 17204, 21600,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0, 17240, 21600,
        R_LINE_TO, -12880, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateFlowChartConnectorVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 10800, 21600, 21600, 10800, 10800, 0,
        CLOSE, END,
    });
}

// The sides end at 17255, where the point begins, and the text stops there too.
void GeometryFactory::CreateFlowChartOffpageConnectorVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 0, 21600, 17255,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0,
        R_LINE_TO, 0, 17255,
        LINE_TO, 10800, 21600, 0, 17255,
        CLOSE, END,
    });
}

// The cut corner has no token of its own: CLOSE draws it from 0,4338 back to 4321,0.
void GeometryFactory::CreateFlowChartPunchedCardVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 4321, 21600, 21600,
        PATH,
        MOVE_TO, 4321, 0,
        LINE_TO, 21600, 0,
        R_LINE_TO, 0, 21600,
        LINE_TO, 0, 21600, 0, 4338,
        CLOSE, END,
    });
}

// The outline starts at the lower right, follows the bottom wave to the left, climbs the left side
// and returns along the top wave. A CURVE_TO may carry several curves of six numbers, as the one
// that starts at 8100,21210 does with three, so numbers can only be added or removed in sixes. The
// text lies between the lowest point of the top wave, 4337, and the highest of the bottom wave,
// 17260.
void GeometryFactory::CreateFlowChartPunchedTapeVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 4337, 21600, 17260,
        PATH,
        MOVE_TO, 21597, 19450,
        R_CURVE_TO, -225, -558, -750, -1073, -1650, -1545,
        CURVE_TO, 18897, 17605, 17585, 17347, 16197, 17260,
        R_CURVE_TO, -1500, 87, -2700, 345, -3787, 645,
        CURVE_TO, 11472, 18377, 10910, 18892, 10800, 19450,
        R_CURVE_TO, -188, 515, -750, 1075, -1613, 1460,
        CURVE_TO, 8100, 21210, 6825, 21425, 5400, 21597, 3937, 21425, 2700, 21210, 1612, 20910,
            675, 20525, 150, 19965, 0, 19450,
        LINE_TO, 0, 2147,
        R_CURVE_TO, 150, 558, 675, 1073, 1612, 1460,
        CURVE_TO, 2700, 3950, 3937, 4165, 5400, 4337, 6825, 4165, 8100, 3950, 9187, 3607,
        R_CURVE_TO, 863, -387, 1425, -902, 1613, -1460,
        CURVE_TO, 10910, 1632, 11472, 1072, 12410, 600, 13497, 300, 14697, 85, 16197, 0,
        R_CURVE_TO, 1388, 85, 2700, 300, 3750, 600,
        CURVE_TO, 20847, 1072, 21372, 1632, 21597, 2147,
        CLOSE, END,
    });
}

// The diagonals stop at 3163 and 18437, where a 45 degree line meets the circle, so they don't
// stick out of it.
void GeometryFactory::CreateFlowChartSummingJunctionVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 10800, 21600, 21600, 10800, 10800, 0,
        CLOSE, END,
        MOVE_TO, 3163, 3163,
        NO_FILL,
        LINE_TO, 18437, 18437,
        END,
        MOVE_TO, 3163, 18437,
        NO_FILL,
        LINE_TO, 18437, 3163,
        END,
    });
}

// Unlike the diagonals of the summing junction, these lines run the full 0 to 21600, since the
// circle touches the edges of the space there.
void GeometryFactory::CreateFlowChartOrVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 10800, 21600, 21600, 10800, 10800, 0,
        CLOSE, END,
        MOVE_TO, 0, 10800,
        NO_FILL,
        LINE_TO, 21600, 10800,
        END,
        MOVE_TO, 10800, 0,
        NO_FILL,
        LINE_TO, 10800, 21600,
        END,
    });
}

// The order of the corners makes the outline cross itself at 10800,10800, giving two triangles
// that meet at their tips. Going round the corners in turn would give a plain rectangle.
void GeometryFactory::CreateFlowChartCollateVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5400, 5400, 16200, 16200,
        PATH,
        MOVE_TO, 21600, 21600,
        LINE_TO, 0, 21600, 21600, 0, 0, 0,
        CLOSE, END,
    });
}

// The same diamond as the decision symbol, with a level line between its side corners.
void GeometryFactory::CreateFlowChartSortVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5400, 5400, 16200, 16200,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, 0, 10800, 10800, 21600, 21600, 10800,
        CLOSE, END,
        MOVE_TO, 0, 10800,
        NO_FILL,
        LINE_TO, 21600, 10800,
        END,
    });
}

// At half height the triangle reaches from 5400 to 16200, so the text takes that width and the
// lower half.
void GeometryFactory::CreateFlowChartExtractVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5400, 10800, 16200, 21600,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, 21600, 21600, 0, 21600,
        CLOSE, END,
    });
}

// The extract symbol turned upside down, so the text moves to the upper half.
void GeometryFactory::CreateFlowChartMergeVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5400, 0, 16200, 10800,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0, 10800, 21600,
        CLOSE, END,
    });
}

// The right side repeats the left one, shifted by about 17997, so it curves inward where the left
// bulges out. The text lies between 3600, where the left bulge begins, and 17997, the deepest
// point on the right.
void GeometryFactory::CreateFlowChartOnlineStorageVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3600, 0, 17997, 21600,
        PATH,
        MOVE_TO, 3600, 21597,
        CURVE_TO, 2662, 21202, 1837, 20075, 1087, 18440, 487, 16240, 75, 13590, 0, 10770,
            75, 8007, 487, 5412, 1087, 3045, 1837, 1465, 2662, 337, 3600, 0,
        LINE_TO, 21597, 0,
        R_CURVE_TO, -937, 337, -1687, 1465, -2512, 3045,
        CURVE_TO, 18485, 5412, 18072, 8007, 17997, 10770,
        R_CURVE_TO, 75, 2820, 488, 5470, 1088, 7670,
        CURVE_TO, 19910, 20075, 20660, 21202, 21597, 21597,
        CLOSE, END,
    });
}

// The path goes to 0,0 itself, so that CLOSE draws the top edge and not a slant from the lower
// left.
void GeometryFactory::CreateFlowChartDelayVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 21600, 10800, 10800, 21600,
        LINE_TO, 0, 21600,
        LINE_TO, 0, 0,
        CLOSE, END,
    });
}

// ARC takes the box of the full ellipse, then a start and an end point, and begins the path
// itself, so no MOVE_TO is needed. The lines add the foot at the lower right: 21597 less 3432 is
// 18165, level with the start of the arc, and CLOSE joins the two.
void GeometryFactory::CreateFlowChartMagneticTapeVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        ARC, 0, 0, 21600, 21600, 18685, 18165, 10677, 21597,
        LINE_TO, 20990, 21597,
        R_LINE_TO, 0, -3432,
        CLOSE, END,
    });
}

// 3391 is half the height of the lid. The outline passes over the back of the lid, and the second
// subpath adds its front edge, which dips to 6782, twice 3391. The text starts below that and ends
// at 18209, where the bottom curve begins.
void GeometryFactory::CreateFlowChartMagneticDiskVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 0, 6782, 21600, 18209,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, 3391,
        LINE_TO, 0, 18209,
        ELLIPTICAL_QUADRANT_Y, 10800, 21600, 21600, 18209,
        LINE_TO, 21600, 3391,
        ELLIPTICAL_QUADRANT_Y, 10800, 0,
        CLOSE, END,
        MOVE_TO, 0, 3391,
        NO_FILL,
        ELLIPTICAL_QUADRANT_Y, 10800, 6782, 21600, 3391,
        END,
    });
}

// The disk laid on its side: the end cap is 3581 deep either way from 18019. The second subpath
// draws its inner edge through 14438, which is where the text stops.
void GeometryFactory::CreateFlowChartMagneticDrumVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3581, 0, 14438, 21600,
        PATH,
        MOVE_TO, 21600, 10800,
        ELLIPTICAL_QUADRANT_Y, 18019, 21600,
        LINE_TO, 3581, 21600,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 3581, 0,
        LINE_TO, 18019, 0,
        ELLIPTICAL_QUADRANT_X, 21600, 10800,
        CLOSE, END,
        MOVE_TO, 18019, 21600,
        NO_FILL,
        ELLIPTICAL_QUADRANT_X, 14438, 10800, 18019, 0,
        END,
    });
}

// The step of 14388 back from 17955 ends at 3567, the left edge of the text. The left tip sits at
// 10827, the height at which the curved right side reaches furthest.
void GeometryFactory::CreateFlowChartDisplayVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3567, 0, 17955, 21600,
        PATH,
        MOVE_TO, 17955, 0,
        R_CURVE_TO, 862, 282, 1877, 1410, 2477, 3045,
        CURVE_TO, 21035, 5357, 21372, 7895, 21597, 10827,
        R_CURVE_TO, -225, 2763, -562, 5300, -1165, 7613,
        CURVE_TO, 19832, 20132, 18817, 21260, 17955, 21597,
        R_LINE_TO, -14388, 0,
        LINE_TO, 0, 10827, 3567, 0,
        CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
