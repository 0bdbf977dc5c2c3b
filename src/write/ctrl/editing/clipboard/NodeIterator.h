#pragma once

#include <vector>

#include "text/nodes/CompositeNode.h"

namespace qro_write_ctrl {

// Walks the nodes below a root in the order of the text, each one before what it holds.
class NodeIterator {
public:
    explicit NodeIterator(const qro_text::CompositeNode& root) : levels_{{&root, 0}} {}

    // Null at the end.
    qro_text::Node* Next();

private:
    struct Level {
        const qro_text::CompositeNode* node;
        int next;  // index of a child
    };

    std::vector<Level> levels_;
};

}  // namespace qro_write_ctrl
