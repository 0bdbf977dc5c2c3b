#pragma once

#include "text/nodes/Node.h"
#include "text/nodes/NodeValue.h"

namespace qro_text {

// A manual line break.
class LineBreakNode final : public Node {
public:
    LineBreakNode(int formatIndex, NodeValue::BrClear clear) : Node(formatIndex), clear_(clear) {}

    LineBreakNode* Clone() const override { return new LineBreakNode(*this); }
    LineBreakNode* Create() const override {
        return new LineBreakNode(GetFormatIndex(), NodeValue::CLEAR_NONE);
    }
    int GetNodeType() const override { return NODE_LINE_BREAK; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    NodeValue::BrClear GetBrClear() const { return clear_; }
    void SetBrClear(NodeValue::BrClear clear) { clear_ = clear; }

    // The character that stands for a line break in the paragraph's text.
    static constexpr char16_t GetLineBreakCharacter() { return 11; }

private:
    NodeValue::BrClear clear_;
};

} // namespace qro_text
