#pragma once

#include <vector>

namespace qro_text {
class Node;
}

namespace qro_write {

// An offset in the story around all text boxes, then the order of each box down to the place and the
// offset in it. Places compare in the order of the text: what a text box holds comes where its shape
// stands.
using TextPlace = std::vector<int>;

// The place of an offset in the story of a node.
TextPlace FindTextPlace(const qro_text::Node& node, int offset);
// What stands for a node in the story around all text boxes: the node, or the anchor of the
// outermost box that it is in.
const qro_text::Node* GetOutermostAnchor(const qro_text::Node& node);

}  // namespace qro_write
