#pragma once

#include "text/nodes/CompositeNode.h"

namespace qro_text {

// The number or bullet of a list paragraph, made for a layout or a query and no part of the story.
// It is the root of a small tree of its own with one paragraph.
class NumberingNode : public CompositeNode {
public:
    NumberingNode(size_t capacity, int formatIndex) : CompositeNode(capacity, formatIndex) {}

    NumberingNode* Clone() const override { return new NumberingNode(*this); }
    NumberingNode* Create() const override { return new NumberingNode(4, GetFormatIndex()); }
    int GetNodeType() const override { return NODE_NUMBERING; }
    bool IsChild(const Node* node) const override {
        return node && node->GetNodeType() == NODE_PARAGRAPH;
    }
    bool IsContainable(const Node* node) const override {
        return node && node->GetNodeType() >= NODE_PARAGRAPH;
    }
    bool IsRoot() const override { return true; }
    bool IsTop() const override { return true; }
    bool IsContentsParent() const override { return true; }

    bool AppendSelf(Node* node, NodeChangeListeners* /*listeners*/) override {
        AppendChildNode(node);
        return true;
    }
    bool InsertSelf(int, int, Node*, NodeChangeListeners*) override { return false; }
};

}  // namespace qro_text
