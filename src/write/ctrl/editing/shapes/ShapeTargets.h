#pragma once

#include <optional>
#include <vector>

#include "write/ctrl/story/Range.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// The shapes that a command is meant for: the selected ones, each once and in the order in which
// they were selected, or the one in whose text the caret stands. A shape in a group is named by its
// own id and the anchor of the group. Shapes that are gone are left out.
std::vector<Range> getTargetShapes(const WriteDocumentSession& session);

// The one of them that the host drags. Where a page shows a copy of its header, the host knows the
// copy's id only: the shape is the one with the focus then.
std::optional<Range> findDraggedShape(const WriteDocumentSession& session, int shapeId);

}  // namespace qro_write_ctrl
