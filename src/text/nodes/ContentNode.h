/*
 * Gives CompositeNode the rules of a container that takes paragraphs as direct children and lets
 * any non-null node stand deeper down. It counts as a contents parent, so a search for a place
 * that holds paragraphs can end at it.
 */
#pragma once

#include "text/nodes/CompositeNode.h"

namespace qro_text {

// A free-standing container for copied, removed or generated content.
class ContentNode final : public CompositeNode {
public:
    ContentNode(size_t capacity, int formatIndex) : CompositeNode(capacity, formatIndex) {}

    ContentNode* Clone() const override { return new ContentNode(*this); }
    ContentNode* Create() const override { return new ContentNode(2, GetFormatIndex()); }
    int GetNodeType() const override { return NODE_COMPOSITE_CONTENT; }
    bool IsChild(const Node* node) const override {
        return node && node->GetNodeType() == NODE_PARAGRAPH;
    }
    bool IsContainable(const Node* node) const override { return node != nullptr; }
    bool IsTop() const override { return true; }
    bool IsContentsParent() const override { return true; }

    // Makes no IsChild check of its own and reports success whatever the node is.
    bool AppendSelf(Node* node, NodeChangeListeners*) override {
        AppendChildNode(node);
        return true;
    }
    // Refuses every insertion and leaves the node untouched.
    bool InsertSelf(int, int, Node*, NodeChangeListeners*) override { return false; }
};

} // namespace qro_text
