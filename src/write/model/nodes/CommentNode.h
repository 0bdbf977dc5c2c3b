#pragma once

#include "write/model/nodes/StoryContentNode.h"

namespace qro_write {

// The root of the story that holds a comment's text.
class CommentNode final : public StoryContentNode {
public:
    using StoryContentNode::StoryContentNode;

    CommentNode* Clone() const override { return new CommentNode(*this); }
    CommentNode* Create() const override { return new CommentNode(4, GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_COMMENT_STORY; }
    bool IsRoot() const override { return true; }
};

}  // namespace qro_write
