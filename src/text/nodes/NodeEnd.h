#pragma once

#include "text/nodes/Node.h"

namespace qro_text {

// Where the node ends in its parent.
inline int GetEnd(const Node& node) {
    return node.GetStart() + static_cast<int>(node.GetSize());
}

} // namespace qro_text
