#pragma once

#include "write/model/nodes/StoryContentNode.h"

namespace qro_write {

// A table cell. Cells never merge by themselves.
class CellNode final : public StoryContentNode {
public:
    using StoryContentNode::StoryContentNode;

    CellNode* Clone() const override { return new CellNode(*this); }
    CellNode* Create() const override { return new CellNode(4, GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_CELL; }
    bool CanJoin(const Node*) const override { return false; }
};

}  // namespace qro_write
