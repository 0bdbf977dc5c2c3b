/*
 * Describes an ellipse, a line, a rectangle and a rounded rectangle as lists for BuildPreset, with
 * computed values first, then any text rectangle, then the outline.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateEllipse(GeometryProperties* geometry) {
    enum { idx, idy, il, ir, it, ib };
    // One angle serves both COS and SIN, so the text corners lie on the ellipse itself. Each arc
    // starts at the angle where the previous one ended.
    BuildPreset(geometry, {
        idx, COS, wd2, 2700000,
        idy, SIN, hd2, 2700000,
        il, ADD_SUB, hc, 0, idx,
        ir, ADD_SUB, hc, idx, 0,
        it, ADD_SUB, vc, 0, idy,
        ib, ADD_SUB, vc, idy, 0,
        TEXT, il, it, ir, ib,
        PATH,
        MOVE_TO, l, vc, ANGLE_ARC_TO, wd2, hd2, cd2, cd4, ANGLE_ARC_TO, wd2, hd2, _3cd4, cd4,
        ANGLE_ARC_TO, wd2, hd2, 0, cd4, ANGLE_ARC_TO, wd2, hd2, cd4, cd4, CLOSE, END,
    });
}

// The path stays open and the list sets no text rectangle.
void GeometryFactory::CreateLine(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        PATH,
        MOVE_TO, l, t, LINE_TO, r, b, END,
    });
}

void GeometryFactory::CreateRect(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        TEXT, l, t, r, b,
        PATH,
        MOVE_TO, l, t, LINE_TO, r, t, LINE_TO, r, b, LINE_TO, l, b, CLOSE, END,
    });
}

void GeometryFactory::CreateRoundRect(GeometryProperties* geometry) {
    enum { a, x1, x2, y2, il, ir, ib };
    // The 50000 cap holds the radius to half of ss, so neighbouring corners can meet but not
    // overlap. A radius of 100 insets the text by about 29.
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
        LINE_TO, x1, b, ANGLE_ARC_TO, x1, x1, cd4, cd4, CLOSE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
