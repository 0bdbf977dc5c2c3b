#include "write/model/annotations/Comment.h"

#include <tuple>

#include "text/nodes/NodeUtils.h"
#include "write/model/nodes/CommentRefNode.h"

namespace qro_write {

int Comment::GetPos() const {
    return referenceNode_ ? qro_text::NodeUtils::GetAbsStart(*referenceNode_) : -1;
}

bool Comment::operator==(const Comment& other) const {
    return GetRange() == other.GetRange();
}

bool Comment::operator<(const Comment& other) const {
    const auto key = [](const Comment& comment) {
        const int start = comment.GetRange().GetStart();
        const bool hasStart = start != qro_text::NodePosition::NO_POSITION;
        return std::tuple(hasStart ? start : comment.GetPos(), comment.id_);
    };
    return key(*this) < key(other);
}

}  // namespace qro_write
