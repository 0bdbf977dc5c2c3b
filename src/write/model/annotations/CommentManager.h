#pragma once

#include <unordered_set>

#include "write/model/annotations/AnnotationManager.h"
#include "write/model/annotations/Comment.h"

namespace qro_write {

// The comments of a document, in text order after an update. Lists are null when nothing was found.
class CommentManager : public AnnotationManager<Comment> {
public:
    const List& GetComments() const { return annotations_; }
    int GetCommentCount() const { return static_cast<int>(annotations_.size()); }
    // Null for an index that isn't there.
    Comment* GetCommentFromIndex(int index) const;
    // The index of the comment with the same id, -1 when there is none.
    int GetCommentIndex(const Comment& comment) const;

    // Adopts the comment, which may already be listed.
    void AddComment(Comment* comment);
    // Take comments out of the list; they are then the caller's.
    void ClearComment(Comment* comment);
    void ClearComments(const List& comments);
    // Sorts the comments. Call it after adding, and after changing a range.
    void UpdateComments();

    // The comments that meet a range; one without a range of its own counts where its mark stands.
    std::unique_ptr<List> Intersects(const qro_text::NodeRange& range) const;
    bool IsIntersects(const qro_text::NodeRange& range) const;
    // The comments whose marks stand in a range of the story with this root.
    std::unique_ptr<List> FindComments(const qro_text::Node& root, int start, int length) const;
    // The flags leave out the comments that enclose the range on both sides, that lie inside it,
    // and that cross one of its ends.
    std::unique_ptr<List> FindComments(const qro_text::NodeRange& range, bool excludeEnclosing,
                                       bool excludeContained, bool excludePartial) const;

private:
    std::unordered_set<const Comment*> listed_;  // as documents may have many thousands
};

}  // namespace qro_write
