/*
 * Keeps a stack of composites, each with the index of its next child, so that a walk can pause
 * after any node.
 */
#include "write/ctrl/editing/clipboard/NodeIterator.h"

namespace qro_write_ctrl {

qro_text::Node* NodeIterator::Next() {
    while (!levels_.empty()) {
        Level& level = levels_.back();
        if (level.next == level.node->GetChildCount()) {
            levels_.pop_back();
            continue;
        }
        qro_text::Node* child = level.node->GetChildNode(level.next++);
        // The push may move the levels, so level mustn't be used after it.
        if (!child->IsLeaf())
            levels_.push_back({static_cast<const qro_text::CompositeNode*>(child), 0});
        return child;
    }
    return nullptr;
}

}  // namespace qro_write_ctrl
