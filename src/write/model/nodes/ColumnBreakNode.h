#pragma once

#include "text/nodes/Node.h"

namespace qro_write {

// Text resumes in the next column.
class ColumnBreakNode final : public qro_text::Node {
public:
    explicit ColumnBreakNode(int formatIndex) : Node(formatIndex) {}

    ColumnBreakNode* Clone() const override { return new ColumnBreakNode(*this); }
    ColumnBreakNode* Create() const override { return new ColumnBreakNode(GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_COLUMN_BREAK; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    // The character that stands for the node in the paragraph's text.
    static constexpr char16_t GetColumnBreakCharacter() { return 11; }
};

}  // namespace qro_write
