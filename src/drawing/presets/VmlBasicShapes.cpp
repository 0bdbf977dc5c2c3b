#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

namespace {

void AddParallelogramFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, w, 0, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, w, 0, g2,
        MID, a0, w,
        MID, g1, 0,
        MUL_DIV, h, w, a0,
        MUL_DIV, g6, 1, 2,
        ADD_SUB, h, 0, g7,
        MUL_DIV, w, 1, 2,
        // g10
        ADD_SUB, a0, 0, g9,
        IF, g10, g8, 0,
        IF, g10, g7, h,
    });
}

void AddOctagonFormulas(GeometryProperties* geometry) {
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
    });
}

void AddHexagonFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, w, 0, a0,
        ADD_SUB, h, 0, a0,
        MUL_DIV, g0, 2929, 10000,
        ADD_SUB, w, 0, g3,
        ADD_SUB, h, 0, g3,
    });
}

void AddLeftBraceFormulas(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, a0,
        ADD_SUB, a1, 0, a0,
        ADD_SUB, a1, a0, 0,
        MUL_DIV, a0, 9598, 32768,
        ADD_SUB, 21600, 0, g4,
        ADD_SUB, 21600, 0, a1,
        MIN, a1, g6,
        MUL_DIV, g7, 1, 2,
        MUL_DIV, a0, 2, 1,
        // g10
        ADD_SUB, 21600, 0, g9,
        VAL, a1,
    });
}

}  // namespace

void GeometryFactory::CreateRectVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0, 21600, 21600, 0, 21600,
        CLOSE, END,
    });
}

void GeometryFactory::CreateArcVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a2,
        VAL, a3,
        VAL, a4,
        PATH,
        CLOCKWISE_ARC, -21600, 0, 21600, 43200, 0, 0, 21600, 21600,
        NO_FILL, END,
        PATH,
        CLOCKWISE_ARC, -21600, 0, 21600, 43200, 0, 0, 21600, 21600,
        LINE_TO, 0, 21600,
        NO_STROKE, CLOSE, END,
    });
}

void GeometryFactory::CreateEllipseVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 10800, 21600, 21600, 10800, 10800, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateDiamondVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5400, 5400, 16200, 16200,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, 0, 10800, 10800, 21600, 21600, 10800,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLineVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 21600,
        NO_FILL, END,
    });
}

void GeometryFactory::CreateParallelogramVml(GeometryProperties* geometry) {
    AddParallelogramFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 1800, 1800, 19800, 19800,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, 0, 21600, g1, 21600, 21600, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateBlockArcVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a1,
        VAL, a0,
        ADD_SUB, 0, 0, a0,
        SUMANGLE, a0, 0, 180,
        SUMANGLE, a0, 0, 90,
        MUL_DIV, g4, 2, 1,
        SUMANGLE, a0, 90, 0,
        MUL_DIV, g6, 2, 1,
        ABS, a0,
        SUMANGLE, g8, 0, 90,
        // g10
        IF, g9, g7, g5,
        SUMANGLE, g10, 0, 360,
        IF, g10, g11, g10,
        SUMANGLE, g12, 0, 360,
        IF, g12, g13, g12,
        ADD_SUB, 0, 0, g14,
        VAL, 10800,
        ADD_SUB, 10800, 0, a1,
        MUL_DIV, a1, 1, 2,
        ADD_SUB, g18, 5400, 0,
        // g20
        COS, g19, a0,
        SIN, g19, a0,
        ADD_SUB, g20, 10800, 0,
        ADD_SUB, g21, 10800, 0,
        ADD_SUB, 10800, 0, g20,
        ADD_SUB, a1, 10800, 0,
        IF, g9, g17, g25,
        IF, g9, 0, 21600,
        COS, 10800, a0,
        SIN, 10800, a0,
        // g30
        SIN, a1, a0,
        ADD_SUB, g28, 10800, 0,
        ADD_SUB, g29, 10800, 0,
        ADD_SUB, g30, 10800, 0,
        IF, g4, 0, g31,
        IF, a0, g34, 0,
        IF, g6, g35, g31,
        ADD_SUB, 21600, 0, g36,
        IF, g4, 0, g33,
        IF, a0, g38, g32,
        // g40
        IF, g6, g39, 0,
        IF, g4, g32, 21600,
        IF, g6, g41, g33,
        TEXT, g36, g40, g37, g42,
        PATH,
        ANGLE_ELLIPSE, 10800, 10800, g0, g0, g2, g14, 10800, 10800, 10800, 10800, g3, g15,
        CLOSE, END,
    });
}

void GeometryFactory::CreateSmileyFaceVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 33030, 0, a0,
        MUL_DIV, a0, 4, 3,
        MUL_DIV, g0, 1, 3,
        ADD_SUB, g1, 0, g2,
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 10800, 21600, 21600, 10800, 10800, 0,
        CLOSE, END,
        MOVE_TO, 7340, 6445,
        ELLIPTICAL_QUADRANT_X, 6215, 7570, 7340, 8695, 8465, 7570, 7340, 6445,
        CLOSE, NO_FILL, END,
        MOVE_TO, 14260, 6445,
        ELLIPTICAL_QUADRANT_X, 13135, 7570, 14260, 8695, 15385, 7570, 14260, 6445,
        CLOSE, NO_FILL, END,
        MOVE_TO, 4960, g0,
        CURVE_TO, 8853, g3, 12747, g3, 16640, g0,
        NO_FILL, END,
    });
}

void GeometryFactory::CreateTrapezoidVml(GeometryProperties* geometry) {
    AddParallelogramFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 1800, 1800, 19800, 19800,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, g0, 21600, g1, 21600, 21600, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateOctagonVml(GeometryProperties* geometry) {
    AddOctagonFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 0, 0, 21600, 21600,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, 0, g0, 0, g2, g0, 21600, g1, 21600, 21600, g2, 21600, g0, g1, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateIsocelesTriangleVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, g1, 10800, 0,
        TEXT, g1, 10800, g2, 18000,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, 0, 21600,
        R_LINE_TO, 21600, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateRightTriangleVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 1800, 12600, 12600, 19800,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, 21600,
        R_LINE_TO, 21600, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateHexagonVml(GeometryProperties* geometry) {
    AddHexagonFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 1800, 1800, 19800, 19800,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, 0, 10800, g0, 21600, g1, 21600, 21600, 10800, g1, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreatePlusVml(GeometryProperties* geometry) {
    AddOctagonFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 0, 0, 21600, 21600,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, g0, g0, 0, g0, 0, g2, g0, g2, g0, 21600, g1, 21600, g1, g2, 21600, g2, 21600, g0,
            g1, g0, g1, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreatePentagonVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 4200, 5077, 17400, 21600,
        PATH,
        MOVE_TO, 10800, 0,
        LINE_TO, 0, 8259, 4200, 21600,
        R_LINE_TO, 13200, 0,
        LINE_TO, 21600, 8259,
        CLOSE, END,
    });
}

void GeometryFactory::CreateCanVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, a0, 1, 2,
        ADD_SUB, h, 0, g1,
        TEXT, 0, g0, 21600, g2,
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, g1,
        LINE_TO, 0, g2,
        ELLIPTICAL_QUADRANT_Y, 10800, 21600, 21600, g2,
        LINE_TO, 21600, g1,
        ELLIPTICAL_QUADRANT_Y, 10800, 0,
        CLOSE, END,
        MOVE_TO, 0, g1,
        ELLIPTICAL_QUADRANT_Y, 10800, g0, 21600, g1,
        NO_FILL, END,
    });
}

void GeometryFactory::CreateCubeVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, w, 0, a0,
        ADD_SUB, h, 0, a0,
        MID, h, a0,
        MUL_DIV, g1, 1, 2,
        MUL_DIV, g2, 1, 2,
        MID, w, a0,
        TEXT, 0, g0, g1, 21600,
        PATH,
        MOVE_TO, g0, 0,
        LINE_TO, 0, g0, 0, 21600, g1, 21600, 21600, g2, 21600, 0,
        CLOSE, END,
        MOVE_TO, 0, g0,
        NO_FILL,
        LINE_TO, g1, g0, 21600, 0,
        END,
        MOVE_TO, g1, g0,
        NO_FILL,
        LINE_TO, g1, 21600,
        END,
    });
}

void GeometryFactory::CreateBevelVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, w, 0, a0,
        ADD_SUB, h, 0, a0,
        MUL_DIV, w, 1, 2,
        MUL_DIV, h, 1, 2,
        MUL_DIV, a0, 1, 2,
        MUL_DIV, a0, 3, 2,
        ADD_SUB, g1, g5, 0,
        ADD_SUB, g2, g5, 0,
        TEXT, g0, g0, g1, g2,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, 21600,
        R_LINE_TO, 21600, 0,
        LINE_TO, 21600, 0,
        CLOSE, END,
        MOVE_TO, g0, g0,
        NO_FILL,
        LINE_TO, g0, g2, g1, g2, g1, g0,
        CLOSE, END,
        MOVE_TO, 0, 0,
        NO_FILL,
        LINE_TO, g0, g0,
        END,
        MOVE_TO, 0, 21600,
        NO_FILL,
        LINE_TO, g0, g2,
        END,
        MOVE_TO, 21600, 21600,
        NO_FILL,
        LINE_TO, g1, g2,
        END,
        MOVE_TO, 21600, 0,
        NO_FILL,
        LINE_TO, g1, g0,
        END,
    });
}

void GeometryFactory::CreateFoldedCornerVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, g0,
        MUL_DIV, g1, 8481, 32768,
        ADD_SUB, g2, g0, 0,
        MUL_DIV, g1, 1117, 32768,
        ADD_SUB, g4, g0, 0,
        MUL_DIV, g1, 11764, 32768,
        ADD_SUB, g6, g0, 0,
        MUL_DIV, g1, 6144, 32768,
        ADD_SUB, g8, g0, 0,
        // g10
        MUL_DIV, g1, 20480, 32768,
        ADD_SUB, g10, g0, 0,
        MUL_DIV, g1, 6144, 32768,
        ADD_SUB, g12, g0, 0,
        TEXT, 0, 0, 21600, g13,
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 0, 21600, g0, 21600, 21600, g0, 21600, 0,
        CLOSE, END,
        MOVE_TO, g0, 21600,
        NO_FILL,
        LINE_TO, g3, g5,
        CURVE_TO, g7, g9, g11, g13, 21600, g0,
        END,
    });
}

void GeometryFactory::CreateDonutVml(GeometryProperties* geometry) {
    AddHexagonFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 0, 10800,
        ELLIPTICAL_QUADRANT_Y, 10800, 0, 21600, 10800, 10800, 21600, 0, 10800,
        CLOSE,
        MOVE_TO, g0, 10800,
        ELLIPTICAL_QUADRANT_Y, 10800, g2, g1, 10800, 10800, g0, g0, 10800,
        CLOSE, END,
    });
}

void GeometryFactory::CreateNoSmokingVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        MUL_DIV, g0, 2, 1,
        ADD_SUB, 21600, 0, g1,
        MUL_DIV, g2, g2, 1,
        MUL_DIV, g0, g0, 1,
        ADD_SUB, g3, 0, g4,
        MUL_DIV, g5, 1, 8,
        SQRT, g6,
        MUL_DIV, g4, 1, 8,
        SQRT, g8,
        // g10
        ADD_SUB, g7, g9, 0,
        ADD_SUB, g7, 0, g9,
        ADD_SUB, g10, 10800, 0,
        ADD_SUB, 10800, 0, g10,
        ADD_SUB, g11, 10800, 0,
        ADD_SUB, 10800, 0, g11,
        ADD_SUB, 21600, 0, g0,
        TEXT, 3163, 3163, 18437, 18437,
        PATH,
        MOVE_TO, 0, 10800,
        ELLIPTICAL_QUADRANT_Y, 10800, 0, 21600, 10800, 10800, 21600, 0, 10800,
        CLOSE,
        ARC, g0, g0, g16, g16, g12, g14, g15, g13,
        CLOSE,
        ARC, g0, g0, g16, g16, g13, g15, g14, g12,
        CLOSE, END,
    });
}

void GeometryFactory::CreateHeartVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 5037, 2277, 16557, 13677,
        PATH,
        MOVE_TO, 10860, 2187,
        CURVE_TO, 10451, 1746, 9529, 1018, 9015, 730, 7865, 152, 6685, 0, 5415, 0,
            4175, 152, 2995, 575, 1967, 1305, 1150, 2187, 575, 3222, 242, 4220,
            0, 5410, 242, 6560, 575, 7597,
        LINE_TO, 10860, 21600, 20995, 7597,
        R_CURVE_TO, 485, -1037, 605, -2187, 485, -3377,
        CURVE_TO, 21115, 3222, 20420, 2187, 19632, 1305, 18575, 575, 17425, 152, 16275, 0,
            15005, 0, 13735, 152, 12705, 730,
        R_CURVE_TO, -529, 288, -1451, 1016, -1845, 1457,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLightningBoltVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        TEXT, 8757, 7437, 13917, 14277,
        PATH,
        MOVE_TO, 8472, 0,
        LINE_TO, 0, 3890, 7602, 8382, 5022, 9705,
        R_LINE_TO, 7200, 4192,
        LINE_TO, 10012, 14915,
        R_LINE_TO, 11588, 6685,
        LINE_TO, 14767, 12877,
        R_LINE_TO, 1810, -870,
        LINE_TO, 11050, 6797,
        R_LINE_TO, 1810, -717,
        CLOSE, END,
    });
}

void GeometryFactory::CreateSunVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        ADD_SUB, 10800, 0, a0,
        MUL_DIV, g0, 30274, 32768,
        MUL_DIV, g0, 12540, 32768,
        ADD_SUB, g1, 10800, 0,
        ADD_SUB, g2, 10800, 0,
        ADD_SUB, 10800, 0, g1,
        ADD_SUB, 10800, 0, g2,
        MUL_DIV, g0, 23170, 32768,
        ADD_SUB, g7, 10800, 0,
        ADD_SUB, 10800, 0, g7,
        // g10
        MUL_DIV, g5, 3, 4,
        MUL_DIV, g6, 3, 4,
        ADD_SUB, g10, 791, 0,
        ADD_SUB, g11, 791, 0,
        ADD_SUB, g11, 2700, 0,
        ADD_SUB, 21600, 0, g10,
        ADD_SUB, 21600, 0, g12,
        ADD_SUB, 21600, 0, g13,
        ADD_SUB, 21600, 0, g14,
        VAL, a0,
        // g20
        ADD_SUB, 21600, 0, a0,
        TEXT, g9, g9, g8, g8,
        PATH,
        MOVE_TO, 21600, 10800,
        LINE_TO, g15, g14, g15, g18,
        CLOSE, END,
        MOVE_TO, 18436, 3163,
        LINE_TO, g17, g12, g16, g13,
        CLOSE, END,
        MOVE_TO, 10800, 0,
        LINE_TO, g14, g10, g18, g10,
        CLOSE, END,
        MOVE_TO, 3163, 3163,
        LINE_TO, g12, g13, g13, g12,
        CLOSE, END,
        MOVE_TO, 0, 10800,
        LINE_TO, g10, g18, g10, g14,
        CLOSE, END,
        MOVE_TO, 3163, 18436,
        LINE_TO, g13, g16, g12, g17,
        CLOSE, END,
        MOVE_TO, 10800, 21600,
        LINE_TO, g18, g15, g14, g15,
        CLOSE, END,
        MOVE_TO, 18436, 18436,
        LINE_TO, g16, g17, g17, g16,
        CLOSE, END,
        MOVE_TO, 10800, g19,
        ELLIPTICAL_QUADRANT_X, g19, 10800, 10800, g20, g20, 10800, 10800, g19,
        CLOSE, END,
    });
}

void GeometryFactory::CreateMoonVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, a0,
        MUL_DIV, a0, a0, g1,
        MUL_DIV, 21600, 21600, g1,
        MUL_DIV, g3, 2, 1,
        ADD_SUB, g4, 0, g2,
        ADD_SUB, g5, 0, a0,
        MUL_DIV, g5, 1, 2,
        ADD_SUB, g7, 0, a0,
        MUL_DIV, g8, 1, 2,
        // g10
        ADD_SUB, 10800, 0, g9,
        ADD_SUB, g9, 10800, 0,
        MUL_DIV, a0, 9598, 32768,
        ADD_SUB, 21600, 0, g12,
        ELLIPSE, g13, 21600, 10800,
        ADD_SUB, 10800, 0, g14,
        ADD_SUB, g14, 10800, 0,
        TEXT, g12, g15, g0, g16,
        PATH,
        MOVE_TO, 21600, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 21600, 21600,
        CLOCKWISE_ARC_TO, g0, g10, g6, g11, 21600, 21600, 21600, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateBracketPairVml(GeometryProperties* geometry) {
    AddOctagonFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, g3, g3, g4, g5,
        PATH,
        MOVE_TO, g0, 0,
        NO_FILL,
        ELLIPTICAL_QUADRANT_X, 0, g0,
        LINE_TO, 0, g2,
        ELLIPTICAL_QUADRANT_Y, g0, 21600,
        END,
        MOVE_TO, g1, 0,
        NO_FILL,
        ELLIPTICAL_QUADRANT_X, 21600, g0,
        LINE_TO, 21600, g2,
        ELLIPTICAL_QUADRANT_Y, g1, 21600,
        END,
        MOVE_TO, g0, 0,
        NO_STROKE,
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

void GeometryFactory::CreateBracePairVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        VAL, w,
        VAL, h,
        MUL_DIV, w, 1, 2,
        MUL_DIV, h, 1, 2,
        ADD_SUB, w, 0, a0,
        ADD_SUB, h, 0, a0,
        ADD_SUB, g4, 0, a0,
        ADD_SUB, g4, a0, 0,
        MUL_DIV, a0, 2, 1,
        // g10
        ADD_SUB, w, 0, g9,
        MUL_DIV, a0, 9598, 32768,
        ADD_SUB, h, 0, g11,
        ADD_SUB, g11, a0, 0,
        ADD_SUB, w, 0, g13,
        TEXT, g13, g11, g14, g12,
        PATH,
        MOVE_TO, g9, 0,
        NO_FILL,
        ELLIPTICAL_QUADRANT_X, g0, g0,
        LINE_TO, g0, g7,
        ELLIPTICAL_QUADRANT_Y, 0, g4, g0, g8,
        LINE_TO, g0, g6,
        ELLIPTICAL_QUADRANT_Y, g9, 21600,
        END,
        MOVE_TO, g10, 0,
        NO_FILL,
        ELLIPTICAL_QUADRANT_X, g5, g0,
        LINE_TO, g5, g7,
        ELLIPTICAL_QUADRANT_Y, 21600, g4, g5, g8,
        LINE_TO, g5, g6,
        ELLIPTICAL_QUADRANT_Y, g10, 21600,
        END,
        MOVE_TO, g9, 0,
        NO_STROKE,
        ELLIPTICAL_QUADRANT_X, g0, g0,
        LINE_TO, g0, g7,
        ELLIPTICAL_QUADRANT_Y, 0, g4, g0, g8,
        LINE_TO, g0, g6,
        ELLIPTICAL_QUADRANT_Y, g9, 21600,
        LINE_TO, g10, 21600,
        ELLIPTICAL_QUADRANT_X, g5, g6,
        LINE_TO, g5, g8,
        ELLIPTICAL_QUADRANT_Y, 21600, g4, g5, g7,
        LINE_TO, g5, g0,
        ELLIPTICAL_QUADRANT_Y, g10, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreatePlaqueVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, w, 0, a0,
        ADD_SUB, h, 0, a0,
        MUL_DIV, g0, 7071, 10000,
        ADD_SUB, w, 0, g3,
        ADD_SUB, h, 0, g3,
        VAL, w,
        VAL, h,
        MUL_DIV, w, 1, 2,
        MUL_DIV, h, 1, 2,
        TEXT, g3, g3, g4, g5,
        PATH,
        MOVE_TO, g0, 0,
        ELLIPTICAL_QUADRANT_Y, 0, g0,
        LINE_TO, 0, g2,
        ELLIPTICAL_QUADRANT_X, g0, 21600,
        LINE_TO, g1, 21600,
        ELLIPTICAL_QUADRANT_Y, 21600, g2,
        LINE_TO, 21600, g0,
        ELLIPTICAL_QUADRANT_X, g1, 0,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLeftBracketVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, a0,
        MUL_DIV, a0, 9598, 32768,
        ADD_SUB, 21600, 0, g2,
        TEXT, 6326, g2, 21600, g3,
        PATH,
        MOVE_TO, 21600, 0,
        ELLIPTICAL_QUADRANT_X, 0, g0,
        LINE_TO, 0, g1,
        ELLIPTICAL_QUADRANT_Y, 21600, 21600,
        END,
    });
}

void GeometryFactory::CreateRightBracketVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        VAL, a0,
        ADD_SUB, 21600, 0, a0,
        MUL_DIV, a0, 9598, 32768,
        ADD_SUB, 21600, 0, g2,
        TEXT, 0, g2, 15274, g3,
        PATH,
        MOVE_TO, 0, 0,
        ELLIPTICAL_QUADRANT_X, 21600, g0,
        LINE_TO, 21600, g1,
        ELLIPTICAL_QUADRANT_Y, 0, 21600,
        END,
    });
}

void GeometryFactory::CreateLeftBraceVml(GeometryProperties* geometry) {
    AddLeftBraceFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 13963, g4, 21600, g5,
        PATH,
        MOVE_TO, 21600, 0,
        ELLIPTICAL_QUADRANT_X, 10800, g0,
        LINE_TO, 10800, g2,
        ELLIPTICAL_QUADRANT_Y, 0, g11, 10800, g3,
        LINE_TO, 10800, g1,
        ELLIPTICAL_QUADRANT_Y, 21600, 21600,
        END,
    });
}

void GeometryFactory::CreateRightBraceVml(GeometryProperties* geometry) {
    AddLeftBraceFormulas(geometry);
    BuildVmlPreset(geometry, {
        TEXT, 0, g4, 7637, g5,
        PATH,
        MOVE_TO, 0, 0,
        ELLIPTICAL_QUADRANT_X, 10800, g0,
        LINE_TO, 10800, g2,
        ELLIPTICAL_QUADRANT_Y, 21600, g11, 10800, g3,
        LINE_TO, 10800, g1,
        ELLIPTICAL_QUADRANT_Y, 0, 21600,
        END,
    });
}

// clang-format on

}  // namespace qro_drawing
