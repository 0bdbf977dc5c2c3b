#pragma once

#include "text/nodes/Node.h"

namespace qro_write {

// The mark that closes a table row. No paragraph has a character for it.
class RowBreakNode final : public qro_text::Node {
public:
    explicit RowBreakNode(int formatIndex) : Node(formatIndex) {}

    RowBreakNode* Clone() const override { return new RowBreakNode(*this); }
    RowBreakNode* Create() const override { return new RowBreakNode(GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_ROW_BREAK; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}
};

}  // namespace qro_write
