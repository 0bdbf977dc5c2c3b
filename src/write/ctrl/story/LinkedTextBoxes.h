#pragma once

#include <map>
#include <vector>

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

// Text flows from one box into the next one that it is linked to. The first box of a chain keeps
// the text.

// Append the shapes with which chains start, or all linked shapes: the shape itself, or for a group
// those in it.
void GetFirstLinkedShapesInGroupShape(qro_drawing::Shape& shape,
                                      std::vector<qro_drawing::Shape*>& shapes);
void GetLinkedShapesInGroupShape(qro_drawing::Shape& shape,
                                 std::vector<qro_drawing::Shape*>& shapes);

// For each linked shape among these, and in the groups, by id: whether all boxes of its chain are
// there, too.
std::map<int, bool> ResolveTxbxFullLinkInfo(const std::vector<qro_drawing::Shape*>& shapes);

}  // namespace qro_write_ctrl
