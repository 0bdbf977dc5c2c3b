#pragma once

#include "text/nodes/Node.h"

namespace qro_text {

// A run of characters in one run format; the paragraph holds the characters.
class TextNode : public Node {
public:
    TextNode(uint64_t size, int formatIndex) : Node(formatIndex), size_(size) {}

    TextNode* Clone() const override { return new TextNode(*this); }
    TextNode* Create() const override { return new TextNode(1, GetFormatIndex()); }
    int GetNodeType() const override { return NODE_TEXT; }
    uint64_t GetSize() const override { return size_; }
    void SetSize(uint64_t size) override { size_ = size; }
    void IncreaseSize(int delta) override { size_ += static_cast<int64_t>(delta); }
    void DecreaseSize(int delta) override { size_ -= static_cast<int64_t>(delta); }

    // Runs of one format may merge.
    bool CanJoin(const Node* next) const override;
    void Join(Node* next, NodeChangeListeners* listeners) override;
    void JoinMyLeft(Node* left, NodeChangeListeners* listeners) override;
    // The position counts from the paragraph's start, as this node's own start does.
    void Split(int position, Node* right, NodeChangeListeners* listeners) override;

private:
    uint64_t size_;
};

} // namespace qro_text
