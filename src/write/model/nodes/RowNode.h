#pragma once

#include "text/nodes/CompositeNode.h"

namespace qro_write {

// A table row. It holds cells, and a row break behind them.
class RowNode final : public qro_text::CompositeNode {
public:
    RowNode(size_t capacity, int formatIndex, int exceptionIndex)
        : CompositeNode(capacity, formatIndex), exceptionIndex_(exceptionIndex) {}

    RowNode* Clone() const override { return new RowNode(*this); }
    RowNode* Create() const override { return new RowNode(4, GetFormatIndex(), exceptionIndex_); }
    int GetNodeType() const override { return qro_text::NODE_ROW; }
    bool IsChild(const Node* node) const override;
    bool IsContainable(const Node* node) const override;
    bool CanJoin(const Node*) const override { return false; }

    // Makes a cell around what needs one.
    bool AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) override;
    // Inserts nothing; tells whether the node is a table or a paragraph.
    bool InsertSelf(int childIndex, int position, Node* node,
                    qro_text::NodeChangeListeners* listeners) override;
    // The row break gives a line feed.
    void FillContents(std::u16string& text, uint64_t start, uint64_t& remaining) const override;

    // The table format that this row has in place of the table's own, -1 for none.
    int GetExceptionIndex() const { return exceptionIndex_; }
    void SetExceptionIndex(int index) { exceptionIndex_ = index; }

private:
    int exceptionIndex_;
};

}  // namespace qro_write
