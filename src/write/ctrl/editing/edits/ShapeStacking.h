#pragma once

#include <vector>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;

// The anchors of a story's shapes as they are stacked: first those in line with the text, then the
// floating ones from the lowest to the highest.
std::vector<qro_write::ShapeNode*> GetStackedShapes(const qro_write::Story& story);

// Moves a shape to another place among the shapes that GetStackedShapes lists, or in its group
// among the shapes there. The shapes between move by one. Answers the place that it had, -1 when
// either place doesn't exist.
int MoveShapeInZOrder(WriteDocumentSession& session, const Range& shape, int place);

}  // namespace qro_write_ctrl
