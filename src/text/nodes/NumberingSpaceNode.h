#pragma once

#include "text/nodes/NumberingNode.h"

namespace qro_text {

// What stands between the number of a list paragraph and its text: a space or a tab.
class NumberingSpaceNode final : public NumberingNode {
public:
    using NumberingNode::NumberingNode;

    NumberingSpaceNode* Clone() const override { return new NumberingSpaceNode(*this); }
    NumberingSpaceNode* Create() const override {
        return new NumberingSpaceNode(4, GetFormatIndex());
    }
    int GetNodeType() const override { return NODE_NUMBERING_SPACE; }
};

}  // namespace qro_text
