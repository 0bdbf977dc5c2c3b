#pragma once

#include "text/nodes/Node.h"

namespace qro_text {

class TabNode final : public Node {
public:
    // Where the text behind the tab goes. Most tabs lead to the next stop of the paragraph, others
    // to the start, the middle or the end of the line, whatever stops there are.
    enum Target : int { NEXT_STOP, LINE_START, LINE_CENTER, LINE_END };

    explicit TabNode(int formatIndex) : Node(formatIndex) {}

    TabNode* Clone() const override { return new TabNode(*this); }
    TabNode* Create() const override { return new TabNode(GetFormatIndex()); }
    int GetNodeType() const override { return NODE_TAB; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    Target GetTarget() const { return target_; }
    void SetTarget(Target target) { target_ = target; }
    // What fills the tab unless it leads to a stop, which has its own; a code of the tab stops.
    int GetLeader() const { return leader_; }
    void SetLeader(int leader) { leader_ = leader; }

    // The character that stands for a tab in the paragraph's text.
    static constexpr char16_t GetTabCharacter() { return 9; }

private:
    Target target_ = NEXT_STOP;
    int leader_ = 0;
};

} // namespace qro_text
