/*
 * Hands the initials and author read so far to each comment that ends, and anchors the comments to
 * the ranges of their numbers at the end.
 */
#include "write/filter/rtf/annotations/RTFComments.h"

#include "write/model/Document.h"
#include "write/model/annotations/CommentManager.h"

namespace qro_write_filter {

void RTFComments::Add(qro_write::Comment& comment, int number) {
    comment.SetInitials(std::exchange(initials_, {}));
    comment.SetAuthor(std::exchange(author_, {}));
    comments_.emplace_back(number, &comment);
}

void RTFComments::SetRanges(qro_write::Document& document) {
    for (const auto& [number, comment] : comments_) {
        // A lookup with find adds no empty range for a number that has none.
        if (const auto range = ranges_.find(number); range != ranges_.end())
            range->second.Anchor(comment->GetRange());
    }
    document.GetCommentManager().UpdateComments();
}

}  // namespace qro_write_filter
