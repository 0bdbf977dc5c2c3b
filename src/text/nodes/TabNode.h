#pragma once

#include "text/nodes/Node.h"

namespace qro_text {

class TabNode final : public Node {
public:
    explicit TabNode(int formatIndex) : Node(formatIndex) {}

    TabNode* Clone() const override { return new TabNode(*this); }
    TabNode* Create() const override { return new TabNode(GetFormatIndex()); }
    int GetNodeType() const override { return NODE_TAB; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    // The character that stands for a tab in the paragraph's text.
    static constexpr char16_t GetTabCharacter() { return 9; }
};

} // namespace qro_text
