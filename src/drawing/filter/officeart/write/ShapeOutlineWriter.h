#pragma once

#include "drawing/model/ShapeValue.h"

namespace qro_drawing {
class AutoShape;
}

namespace qro_drawing_filter {

class OfficeArtProperties;

// The outline of a shape: that of a preset with its adjust values, or else what is drawn. Answers
// the type that the shape has in the file.
qro_drawing::ShapeValue::ShapeType WriteOutline(const qro_drawing::AutoShape& shape,
                                                OfficeArtProperties& properties);

}  // namespace qro_drawing_filter
