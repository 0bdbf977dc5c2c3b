#pragma once

#include "common/graphics/Point.h"

namespace qro_drawing {
class GeoTextFormat;
}

namespace qro_write {

// How wide and how high the letters of a text are in its font and size, in one line; nothing for an
// empty text.
qro_graphics::Point MeasureGeoText(const qro_drawing::GeoTextFormat& text);

}  // namespace qro_write
