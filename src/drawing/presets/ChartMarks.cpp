/*
 * Builds chart marker shapes on a fixed 10 by 10 grid that scales to the shape's size. Each marker
 * pairs an unfilled path for its strokes with an unstroked square for its background, so line and
 * fill formatting act on separate parts. There are no adjustments and no text rectangle.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include "drawing/presets/PresetNotation.h"

namespace qro_drawing {

using namespace notation;

// clang-format off

void GeometryFactory::CreateChartPlus(GeometryProperties* geometry) {
    // The second MOVE_TO lifts the pen, so both bars belong to one path without a line joining
    // them.
    BuildPreset(geometry, {
        PATH, 10, 10,
        MOVE_TO, 5, 0, LINE_TO, 5, 10, MOVE_TO, 0, 5, LINE_TO, 10, 5, NO_FILL, END,
        PATH, 10, 10,
        MOVE_TO, 0, 0, LINE_TO, 0, 10, LINE_TO, 10, 10, LINE_TO, 10, 0, CLOSE, NO_STROKE, END,
    });
}

// Three strokes: both diagonals and a vertical bar, with no horizontal one.
void GeometryFactory::CreateChartStar(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        PATH, 10, 10,
        MOVE_TO, 0, 0, LINE_TO, 10, 10, MOVE_TO, 0, 10, LINE_TO, 10, 0, MOVE_TO, 5, 0,
        LINE_TO, 5, 10, NO_FILL, END,
        PATH, 10, 10,
        MOVE_TO, 0, 0, LINE_TO, 0, 10, LINE_TO, 10, 10, LINE_TO, 10, 0, CLOSE, NO_STROKE, END,
    });
}

// The diagonals reach the grid corners, so the cross fills the whole box.
void GeometryFactory::CreateChartX(GeometryProperties* geometry) {
    BuildPreset(geometry, {
        PATH, 10, 10,
        MOVE_TO, 0, 0, LINE_TO, 10, 10, MOVE_TO, 0, 10, LINE_TO, 10, 0, NO_FILL, END,
        PATH, 10, 10,
        MOVE_TO, 0, 0, LINE_TO, 0, 10, LINE_TO, 10, 10, LINE_TO, 10, 0, CLOSE, NO_STROKE, END,
    });
}

// clang-format on

}  // namespace qro_drawing
