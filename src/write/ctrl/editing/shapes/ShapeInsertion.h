#pragma once

#include <memory>

#include "drawing/model/Shape.h"
#include "write/ctrl/editing/shapes/ShapePlace.h"

namespace qro_write_ctrl {

class EditScope;

// Brings a new shape into the text, selects it and tells the host. Pictures and charts in the text
// of a shape become as wide as that. Null when the place doesn't take it; the shape is gone then.
qro_write::ShapeNode* insertNewShape(EditScope& scope, std::unique_ptr<qro_drawing::Shape> shape,
                                     const ShapePlace& place);

}  // namespace qro_write_ctrl
