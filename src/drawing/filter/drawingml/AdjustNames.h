#pragma once

#include <string>

#include "drawing/model/ShapeValue.h"

namespace qro_drawing_filter {

// What DrawingML calls an adjust value of a preset that has so many. Empty for a value that the
// preset doesn't know.
std::string GetAdjustName(qro_drawing::ShapeValue::ShapeType preset, int index, int count);

}  // namespace qro_drawing_filter
