#pragma once

#include "write/model/nodes/StoryContentNode.h"

namespace qro_write {

// The root of a header story.
class HeaderNode final : public StoryContentNode {
public:
    using StoryContentNode::StoryContentNode;

    HeaderNode* Clone() const override { return new HeaderNode(*this); }
    HeaderNode* Create() const override { return new HeaderNode(4, GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_HEADER; }
    bool IsRoot() const override { return true; }

    // Whether the story only fills the place of a header that the document doesn't have.
    bool GetDummy() const { return dummy_; }
    void SetDummy(bool dummy) { dummy_ = dummy; }

private:
    bool dummy_ = false;
};

}  // namespace qro_write
