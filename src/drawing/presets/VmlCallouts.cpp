#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

namespace {

void AddRightArrowCalloutFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        VAL, a3,
        ADD_SUB, 21600, 0, a1,
        ADD_SUB, 21600, 0, a3,
        MUL_DIV, a0, 1, 2,
    });
}

void AddLeftArrowCalloutFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        VAL, a3,
        ADD_SUB, 21600, 0, a1,
        ADD_SUB, 21600, 0, a3,
        ADD_SUB, a0, 21600, 0,
        MUL_DIV, g6, 1, 2,
    });
}

void AddLeftRightArrowCalloutFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        VAL, a2,
        VAL, a3,
        ADD_SUB, 21600, 0, a1,
        ADD_SUB, 21600, 0, a3,
        ADD_SUB, a0, 21600, 0,
        MUL_DIV, g6, 1, 2,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, 21600, 0, a2,
    });
}

void AddWedgeRectCalloutFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 10800, 0, a0,
        ADD_SUB, 10800, 0, a1,
        ADD_SUB, a0, 0, a1,
        ADD_SUB, g0, g1, 0,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, 21600, 0, a1,
        IF, g0, 3600, 12600,
        IF, g0, 9000, 18000,
        IF, g1, 3600, 12600,
        IF, g1, 9000, 18000,
        // g10
        IF, g2, 0, a0,
        IF, g3, g10, 0,
        IF, a0, 0, g11,
        IF, g2, g6, a0,
        IF, g3, g6, g13,
        IF, g5, g6, g14,
        IF, g2, a0, 21600,
        IF, g3, 21600, g16,
        IF, g4, 21600, g17,
        IF, g2, a0, g6,
        // g20
        IF, g3, g19, g6,
        IF, a1, g6, g20,
        IF, g2, g8, a1,
        IF, g3, g22, g8,
        IF, a0, g8, g23,
        IF, g2, 21600, a1,
        IF, g3, 21600, g25,
        IF, g5, 21600, g26,
        IF, g2, a1, g8,
        IF, g3, g8, g28,
        // g30
        IF, g4, g8, g29,
        IF, g2, a1, 0,
        IF, g3, g31, 0,
        IF, a1, 0, g32,
        VAL, a0,
        VAL, a1,
    });
}

}  // namespace

void GeometryFactory::CreateRightArrowCalloutVml(GeometryProperties* geometry) {
    AddRightArrowCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 0, 0, g0, 21600,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, 21600, g0, 21600, g0, g5, g2, g5, g2, g4, 21600, 10800, g2, g1, g2, g3, g0, g3,
            g0, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLeftArrowCalloutVml(GeometryProperties* geometry) {
    AddLeftArrowCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, g0, 0, 21600, 21600,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g0, g3, g2, g3, g2, g1, 0, 10800, g2, g4, g2, g5, g0, g5, g0, 21600, 21600, 21600,
            21600, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateUpArrowCalloutVml(GeometryProperties* geometry) {
    AddLeftArrowCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 0, g0, 21600, 21600,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, g3, g0, g3, g2, g1, g2, 10800, 0, g4, g2, g5, g2, g5, g0, 21600, g0, 21600, 21600,
            0, 21600,
        CLOSE, END,
    });
}

void GeometryFactory::CreateDownArrowCalloutVml(GeometryProperties* geometry) {
    AddRightArrowCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 0, 0, 21600, g0,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0, 21600, g0, g5, g0, g5, g2, g4, g2, 10800, 21600, g1, g2, g3, g2, g3, g0,
            0, g0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLeftRightArrowCalloutVml(GeometryProperties* geometry) {
    AddLeftRightArrowCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, g0, 0, g8, 21600,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g0, g3, g2, g3, g2, g1, 0, 10800, g2, g4, g2, g5, g0, g5, g0, 21600, g8, 21600,
            g8, g5, g9, g5, g9, g4, 21600, 10800, g9, g1, g9, g3, g8, g3, g8, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateUpDownArrowCalloutVml(GeometryProperties* geometry) {
    AddLeftRightArrowCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 0, g0, 21600, g8,
        PATH,
        MOVE_TO, 0, g0,
        LINE_TO, g3, g0, g3, g2, g1, g2, 10800, 0, g4, g2, g5, g2, g5, g0, 21600, g0, 21600, g8,
            g5, g8, g5, g9, g4, g9, 10800, 21600, g1, g9, g3, g9, g3, g8, 0, g8,
        CLOSE, END,
    });
}

void GeometryFactory::CreateQuadArrowCalloutVml(GeometryProperties* geometry) {
    AddLeftRightArrowCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, g0, g0, g8, g8,
        PATH,
        MOVE_TO, g0, g0,
        LINE_TO, g3, g0, g3, g2, g1, g2, 10800, 0, g4, g2, g5, g2, g5, g0, g8, g0, g8, g3, g9, g3,
            g9, g1, 21600, 10800, g9, g4, g9, g5, g8, g5, g8, g8, g5, g8, g5, g9, g4, g9,
            10800, 21600, g1, g9, g3, g9, g3, g8, g0, g8, g0, g5, g2, g5, g2, g4, 0, 10800, g2, g1,
            g2, g3, g0, g3,
        CLOSE, END,
    });
}

void GeometryFactory::CreateWedgeRectCalloutVml(GeometryProperties* geometry) {
    AddWedgeRectCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, g8, g12, g24, 0, g9, 0, 21600, g6, 21600, g15, g27, g7, 21600, 21600, 21600,
            21600, g9, g18, g30, 21600, g8, 21600, 0, g7, 0, g21, g33, g6, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateWedgeRRectCalloutVml(GeometryProperties* geometry) {
    AddWedgeRectCalloutFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 791, 791, 20809, 20809,
        PATH,
        MOVE_TO, 3600, 0,
        ELLIPTICAL_QUADRANT_X, 0, 3600,
        LINE_TO, 0, g8, g12, g24, 0, g9, 0, 18000,
        ELLIPTICAL_QUADRANT_Y, 3600, 21600,
        LINE_TO, g6, 21600, g15, g27, g7, 21600, 18000, 21600,
        ELLIPTICAL_QUADRANT_X, 21600, 18000,
        LINE_TO, 21600, g9, g18, g30, 21600, g8, 21600, 3600,
        ELLIPTICAL_QUADRANT_Y, 18000, 0,
        LINE_TO, g7, 0, g21, g33, g6, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateWedgeEllipseCalloutVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, a1,
        ADD_SUB, 10800, 0, a0,
        ADD_SUB, 10800, 0, a1,
        ATAN2, g2, g3,
        SUMANGLE, g4, 11, 0,
        SUMANGLE, g4, 0, 11,
        COS, 10800, g4,
        SIN, 10800, g4,
        COS, 10800, g5,
        // g10
        SIN, 10800, g5,
        COS, 10800, g6,
        SIN, 10800, g6,
        ADD_SUB, 10800, 0, g7,
        ADD_SUB, 10800, 0, g8,
        ADD_SUB, 10800, 0, g9,
        ADD_SUB, 10800, 0, g10,
        ADD_SUB, 10800, 0, g11,
        ADD_SUB, 10800, 0, g12,
        MOD, g2, g3, 0,
        // g20
        ADD_SUB, g19, 0, 10800,
        IF, g20, a0, g13,
        IF, g20, a1, g14,
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        CLOCKWISE_ARC, 0, 0, 21600, 21600, g15, g16, g17, g18,
        LINE_TO, g21, g22,
        CLOSE, END,
    });
}

void GeometryFactory::CreateCloudCalloutVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, a0, 0, 10800,
        ADD_SUB, a1, 0, 10800,
        COSATAN2, 10800, g0, g1,
        SINATAN2, 10800, g0, g1,
        ADD_SUB, g2, 10800, 0,
        ADD_SUB, g3, 10800, 0,
        ADD_SUB, g4, 0, a0,
        ADD_SUB, g5, 0, a1,
        MOD, g6, g7, 0,
        MUL_DIV, 600, 11, 1,
        // g10
        ADD_SUB, g8, 0, g9,
        MUL_DIV, g10, 1, 3,
        MUL_DIV, 600, 3, 1,
        ADD_SUB, g11, g12, 0,
        MUL_DIV, g13, g6, g8,
        MUL_DIV, g13, g7, g8,
        ADD_SUB, g14, a0, 0,
        ADD_SUB, g15, a1, 0,
        MUL_DIV, 600, 8, 1,
        MUL_DIV, g11, 2, 1,
        // g20
        ADD_SUB, g18, g19, 0,
        MUL_DIV, g20, g6, g8,
        MUL_DIV, g20, g7, g8,
        ADD_SUB, g21, a0, 0,
        ADD_SUB, g22, a1, 0,
        MUL_DIV, 600, 2, 1,
        ADD_SUB, a0, 600, 0,
        ADD_SUB, a0, 0, 600,
        ADD_SUB, a1, 600, 0,
        ADD_SUB, a1, 0, 600,
        // g30
        ADD_SUB, g16, g25, 0,
        ADD_SUB, g16, 0, g25,
        ADD_SUB, g17, g25, 0,
        ADD_SUB, g17, 0, g25,
        ADD_SUB, g23, g12, 0,
        ADD_SUB, g23, 0, g12,
        ADD_SUB, g24, g12, 0,
        ADD_SUB, g24, 0, g12,
        VAL, a0,
        VAL, a1,
        TEXT, 2977, 3262, 17087, 17337,
        PATH,
        ARC, 0, 7165, 4345, 13110, 1950, 7185, 1080, 12690,
            475, 11732, 4835, 17650, 1080, 12690, 2910, 17640,
            2387, 9757, 10107, 20300, 2910, 17640, 8235, 19545,
            7660, 12382, 14412, 21597, 8235, 19545, 14280, 18330,
            12910, 11080, 18695, 18947, 14280, 18330, 18690, 15045,
            14822, 5862, 21597, 15082, 18690, 15045, 20895, 7665,
            15772, 2592, 21105, 9865, 20895, 7665, 19140, 2715,
            14330, 0, 19187, 6595, 19140, 2715, 14910, 1170,
            10992, 0, 15357, 5945, 14910, 1170, 11250, 1665,
            6692, 650, 12025, 7917, 11250, 1665, 7005, 2580,
            1912, 1972, 8665, 11162, 7005, 2580, 1950, 7185,
        CLOSE, END,
        ARC, 0, 7165, 4345, 13110, 1080, 12690, 2340, 13080,
        NO_FILL, END,
        ARC, 475, 11732, 4835, 17650, 2910, 17640, 3465, 17445,
        NO_FILL, END,
        ARC, 7660, 12382, 14412, 21597, 7905, 18675, 8235, 19545,
        NO_FILL, END,
        ARC, 7660, 12382, 14412, 21597, 14280, 18330, 14400, 17370,
        NO_FILL, END,
        ARC, 12910, 11080, 18695, 18947, 18690, 15045, 17070, 11475,
        NO_FILL, END,
        ARC, 15772, 2592, 21105, 9865, 20175, 9015, 20895, 7665,
        NO_FILL, END,
        ARC, 14330, 0, 19187, 6595, 19200, 3345, 19140, 2715,
        NO_FILL, END,
        ARC, 14330, 0, 19187, 6595, 14910, 1170, 14550, 1980,
        NO_FILL, END,
        ARC, 10992, 0, 15357, 5945, 11250, 1665, 11040, 2340,
        NO_FILL, END,
        ARC, 1912, 1972, 8665, 11162, 7650, 3270, 7005, 2580,
        NO_FILL, END,
        ARC, 1912, 1972, 8665, 11162, 1950, 7185, 2070, 7890,
        NO_FILL, END,
        MOVE_TO, g23, g37,
        ELLIPTICAL_QUADRANT_X, g35, g24, g23, g36, g34, g24, g23, g37,
        CLOSE, END,
        MOVE_TO, g16, g33,
        ELLIPTICAL_QUADRANT_X, g31, g17, g16, g32, g30, g17, g16, g33,
        CLOSE, END,
        MOVE_TO, g38, g29,
        ELLIPTICAL_QUADRANT_X, g27, g39, g38, g28, g26, g39, g38, g29,
        CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
