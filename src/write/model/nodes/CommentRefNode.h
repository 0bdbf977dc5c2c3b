#pragma once

#include "text/nodes/Node.h"
#include "write/model/Forward.h"

namespace qro_write {

// The mark of a comment in the text.
class CommentRefNode final : public qro_text::Node {
public:
    CommentRefNode(int formatIndex, Comment* comment) : Node(formatIndex), comment_(comment) {}

    CommentRefNode* Clone() const override { return new CommentRefNode(*this); }
    CommentRefNode* Create() const override {
        return new CommentRefNode(GetFormatIndex(), nullptr);
    }
    int GetNodeType() const override { return qro_text::NODE_COMMENT_REF; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}
    uint8_t GetUsage() const override { return usage_; }
    void SetUsage(uint8_t usage) override { usage_ = usage; }

    // Not owned.
    Comment* GetComment() const { return comment_; }
    void SetComment(Comment* comment) { comment_ = comment; }

    // The character that stands for the mark in the paragraph's text.
    static constexpr char16_t GetCommentRefCharacter() { return 5; }

private:
    Comment* comment_;
    uint8_t usage_ = 0;
};

}  // namespace qro_write
