#pragma once

#include "text/nodes/CompositeNode.h"

namespace qro_write {

// What the nodes that directly hold paragraphs and tables have in common.
class StoryContentNode : public qro_text::CompositeNode {
public:
    using CompositeNode::CompositeNode;

    bool IsChild(const Node* node) const override;
    bool IsContainable(const Node* node) const override;
    bool IsContentsParent() const override { return true; }
    bool IsTop() const override { return true; }

    bool AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) override;
    bool InsertSelf(int childIndex, int position, Node* node,
                    qro_text::NodeChangeListeners* listeners) override;
};

}  // namespace qro_write
