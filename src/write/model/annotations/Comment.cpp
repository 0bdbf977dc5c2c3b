/*
 * Works out where a comment stands, from its own range or from its mark in the commented story,
 * and sorts comments by that place. The mark's offset is looked up in the node tree at each call.
 */
#include "write/model/annotations/Comment.h"

#include <tuple>

#include "text/nodes/NodeUtils.h"
#include "write/model/annotations/TextPlace.h"
#include "write/model/nodes/CommentRefNode.h"

namespace qro_write {

void Comment::CopyOrigin(const Comment& other) {
    author_ = other.author_;
    initials_ = other.initials_;
    date_ = other.date_;
    thread_ = other.thread_;
}

int Comment::GetPos() const {
    return referenceNode_ ? qro_text::NodeUtils::GetAbsStart(*referenceNode_) : -1;
}

const qro_text::Node* Comment::GetCommentedRoot() const {
    const qro_text::Node* node = referenceNode_ ? referenceNode_ : GetRange().GetStartNode();
    return node ? qro_text::NodeUtils::GetRootNode(*node) : nullptr;
}

bool Comment::operator==(const Comment& other) const {
    return GetRange() == other.GetRange();
}

bool Comment::operator<(const Comment& other) const {
    const auto key = [](const Comment& comment) {
        const int start = comment.GetRange().GetStart();
        // A comment whose range has no start stands where its mark does. The id breaks ties, so
        // two comments that are equal by range can still have a fixed order.
        const int position =
            start != qro_text::NodePosition::NO_POSITION ? start : comment.GetPos();
        const qro_text::Node* root = comment.GetCommentedRoot();
        return std::tuple(root ? FindTextPlace(*root, position) : TextPlace(), comment.id_);
    };
    return key(*this) < key(other);
}

}  // namespace qro_write
