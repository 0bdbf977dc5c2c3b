#pragma once

#include <memory>

#include "drawing/model/Shape.h"
#include "write/ctrl/editing/shapes/ShapePlace.h"

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;

// Pictures and charts become as wide as the text of the shape that they go into, and no wider than
// the lines of a cell. Comes before any change of the text, as the pages know the lines.
void fitIntoText(WriteDocumentSession& session, const ShapePlace& place, qro_drawing::Shape& shape);

// Brings a new shape into the text, selects it and tells the host. Null when the place doesn't take
// it; the shape is gone then.
qro_write::ShapeNode* insertNewShape(EditScope& scope, std::unique_ptr<qro_drawing::Shape> shape,
                                     const ShapePlace& place);

}  // namespace qro_write_ctrl
