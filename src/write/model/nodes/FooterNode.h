#pragma once

#include "write/model/nodes/StoryContentNode.h"

namespace qro_write {

// The root of a footer story.
class FooterNode final : public StoryContentNode {
public:
    using StoryContentNode::StoryContentNode;

    FooterNode* Clone() const override { return new FooterNode(*this); }
    FooterNode* Create() const override { return new FooterNode(4, GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_FOOTER; }
    bool IsRoot() const override { return true; }

    // Whether the story only fills the place of a footer that the document doesn't have.
    bool GetDummy() const { return dummy_; }
    void SetDummy(bool dummy) { dummy_ = dummy; }

private:
    bool dummy_ = false;
};

}  // namespace qro_write
