#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateRect(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t,
        LINE_TO, r, t,
        LINE_TO, r, b,
        LINE_TO, l, b,
        CLOSE, END,
    });
}

void GeometryFactory::CreateRoundRect(GeometryProperties* geometry) {
    constexpr PresetToken x1 = guide(1), x2 = guide(2), y2 = guide(3);
    constexpr PresetToken il = guide(4), ir = guide(5), ib = guide(6);
    BuildPreset(geometry, {
        PIN, 0, adjust(0), 50000,
        MUL_DIV, ss, guide(0), 100000,
        ADD_SUB, r, 0, x1,
        ADD_SUB, b, 0, x1,
        MUL_DIV, x1, 29289, 100000,
        ADD_SUB, r, 0, il,
        ADD_SUB, b, 0, il,
        TEXT, il, il, ir, ib,
        PATH,
        MOVE_TO, l, x1,
        ANGLE_ARC_TO, x1, x1, cd2, cd4,
        LINE_TO, x2, t,
        ANGLE_ARC_TO, x1, x1, _3cd4, cd4,
        LINE_TO, r, y2,
        ANGLE_ARC_TO, x1, x1, 0, cd4,
        LINE_TO, x1, b,
        ANGLE_ARC_TO, x1, x1, cd4, cd4,
        CLOSE, END,
    });
}

void GeometryFactory::CreateEllipse(GeometryProperties* geometry) {
    constexpr PresetToken idx = guide(0), idy = guide(1);
    constexpr PresetToken il = guide(2), ir = guide(3), it = guide(4), ib = guide(5);
    BuildPreset(geometry, {
        COS, wd2, 2700000,
        SIN, hd2, 2700000,
        ADD_SUB, hc, 0, idx,
        ADD_SUB, hc, idx, 0,
        ADD_SUB, vc, 0, idy,
        ADD_SUB, vc, idy, 0,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, vc,
        ANGLE_ARC_TO, wd2, hd2, cd2, cd4,
        ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4,
        ANGLE_ARC_TO, wd2, hd2, 0, cd4,
        ANGLE_ARC_TO, wd2, hd2, cd4, cd4,
        CLOSE, END,
    });
}

void GeometryFactory::CreateLine(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        PATH,
        MOVE_TO, l, t,
        LINE_TO, r, b,
        END,
    });
}

// clang-format on

}  // namespace qro_drawing
