/*
 * Walks a tree depth first without recursion, visiting a parent before its children. MoveNext
 * steps down where it can and keeps the way back in parents_.
 */
#include "text/nodes/NodeTracer.h"

#include "text/nodes/CompositeNode.h"

namespace qro_text {

NodeTracer::NodeTracer(CompositeNode& root) : current_(&root) {}

bool NodeTracer::MoveNext() {
    while (true) {
        if (!current_->IsLeaf()) {
            Node* child = static_cast<CompositeNode*>(current_)->GetChildNode(++index_);
            if (child) {
                parents_.emplace_back(current_, index_);
                current_ = child;
                index_ = -1;
                return true;
            }
        }
        if (parents_.empty())
            return false;
        // Restores the index of the child just finished, so the next ++index_ reaches its right
        // sibling.
        std::tie(current_, index_) = parents_.back();
        parents_.pop_back();
    }
}

}  // namespace qro_text
