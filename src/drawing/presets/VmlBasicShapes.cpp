#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateRectVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 0, 0,
        LINE_TO, 21600, 0, 21600, 21600, 0, 21600,
        CLOSE, END,
    });
}

void GeometryFactory::CreateEllipseVml(GeometryProperties* geometry) {
    BuildVmlPreset(geometry, {
        PATH,
        MOVE_TO, 10800, 0,
        ELLIPTICAL_QUADRANT_X, 0, 10800, 10800, 21600, 21600, 10800, 10800, 0,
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

// clang-format on

}  // namespace qro_drawing
