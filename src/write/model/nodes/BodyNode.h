/*
 * Defines the root node of the body story, whose direct children are sections, while nodes of
 * other types count as containable unless they are a body themselves.
 */
#pragma once

#include "text/nodes/CompositeNode.h"

namespace qro_write {

// The root of the body story. It holds sections.
class BodyNode final : public qro_text::CompositeNode {
public:
    BodyNode(size_t capacity, int formatIndex) : CompositeNode(capacity, formatIndex) {}

    BodyNode* Clone() const override { return new BodyNode(*this); }
    // Unlike Clone, takes over nothing but the format index.
    BodyNode* Create() const override { return new BodyNode(2, GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_BODY; }
    // Narrower than IsContainable: a paragraph passes there but not here. Null fails in both.
    bool IsChild(const Node* node) const override {
        return node && node->GetNodeType() == qro_text::NODE_SECTION;
    }
    bool IsContainable(const Node* node) const override {
        return node && node->GetNodeType() != qro_text::NODE_BODY;
    }
    bool IsRoot() const override { return true; }
    bool IsTop() const override { return true; }

    // Makes a section for the first paragraph or table.
    bool AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) override;
    bool InsertSelf(int childIndex, int position, Node* node,
                    qro_text::NodeChangeListeners* listeners) override;
};

}  // namespace qro_write
