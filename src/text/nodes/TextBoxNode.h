#pragma once

#include "text/nodes/CompositeNode.h"

namespace qro_write {
class ShapeNode;
}

namespace qro_text {

// The root of a text box's story.
class TextBoxNode final : public CompositeNode {
public:
    TextBoxNode(size_t capacity, int formatIndex) : CompositeNode(capacity, formatIndex) {}

    TextBoxNode* Clone() const override { return new TextBoxNode(*this); }
    TextBoxNode* Create() const override { return new TextBoxNode(4, GetFormatIndex()); }
    int GetNodeType() const override { return NODE_TEXTBOX; }
    bool IsChild(const Node* node) const override {
        return node && node->GetNodeType() == NODE_PARAGRAPH;
    }
    bool IsContainable(const Node* node) const override { return node != nullptr; }
    bool IsRoot() const override { return true; }
    bool IsTop() const override { return true; }
    bool IsContentsParent() const override { return true; }

    bool AppendSelf(Node* node, NodeChangeListeners*) override {
        AppendChildNode(node);
        return true;
    }
    bool InsertSelf(int, int, Node*, NodeChangeListeners*) override { return false; }

    // The node that anchors the text box's shape; not owned, may be null.
    qro_write::ShapeNode* GetShapeNode() const { return shapeNode_; }
    void SetShapeNode(qro_write::ShapeNode* shapeNode) { shapeNode_ = shapeNode; }
    // Of the text boxes of a group, which share an anchor, the lower one is read first.
    int GetOrder() const { return order_; }
    void SetOrder(int order) { order_ = order; }

private:
    qro_write::ShapeNode* shapeNode_ = nullptr;
    int order_ = 0;
};

} // namespace qro_text
