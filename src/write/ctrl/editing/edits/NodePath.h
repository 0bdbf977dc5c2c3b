#pragma once

#include <vector>

#include "text/nodes/CompositeNode.h"

namespace qro_write_ctrl {

// The way from the root of a story to a node, by the indices of the children. It leads to the same
// place whenever the history has come back to the same state.
class NodePath {
public:
    NodePath() = default;
    explicit NodePath(const qro_text::Node& node) {
        for (const qro_text::Node* step = &node; step->GetParent(); step = step->GetParent())
            indices_.insert(indices_.begin(), step->GetParent()->GetIndexOfChild(step));
    }

    // The node must not be a leaf.
    qro_text::CompositeNode& Follow(qro_text::CompositeNode& root) const {
        qro_text::CompositeNode* node = &root;
        for (int index : indices_)
            node = static_cast<qro_text::CompositeNode*>(node->GetChildNode(index));
        return *node;
    }

    bool operator==(const NodePath&) const = default;

private:
    std::vector<int> indices_;
};

}  // namespace qro_write_ctrl
