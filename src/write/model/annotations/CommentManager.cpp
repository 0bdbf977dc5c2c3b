/*
 * Keeps the comments twice: as a list that gives the order, and as a set of the same pointers that
 * answers quickly whether one is listed. Adding and clearing must change both together. Adding
 * puts a comment last, and sorting is left to UpdateComments, so that many can be added before one
 * sort.
 */
#include "write/model/annotations/CommentManager.h"

#include <algorithm>

#include "base/DereferenceLess.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/TakeFromList.h"
#include "write/model/nodes/CommentRefNode.h"

namespace qro_write {
namespace {

bool Meets(const Comment& comment, const qro_text::NodeRange& range) {
    constexpr int NONE = qro_text::NodePosition::NO_POSITION;
    // Texts of other stories only have the same offsets.
    const qro_text::Node* node = range.GetStartNode() ? range.GetStartNode() : range.GetEndNode();
    const qro_text::Node* root = comment.GetCommentedRoot();
    // A comment is turned away here only when both roots are known; otherwise the offsets alone
    // decide.
    if (node && root && qro_text::NodeUtils::GetRootNode(*node) != root)
        return false;
    const qro_text::NodeRange& own = comment.GetRange();
    if (own.GetStart() != NONE && own.GetEnd() != NONE)
        return own.Intersects(range);

    const int start = range.GetStart();
    const int end = range.GetEnd();
    const int position = comment.GetPos();
    // Both ends count, and a missing end is taken from the other: with a start of 5 and no end,
    // just a mark at 5 meets the range.
    return (start != NONE ? start : end) <= position && position <= (end != NONE ? end : start);
}

}  // namespace

Comment* CommentManager::GetCommentFromIndex(int index) const {
    return index >= 0 && index < GetCommentCount() ? annotations_[index] : nullptr;
}

int CommentManager::GetCommentIndex(const Comment& comment) const {
    // Compares ids and not pointers, so another Comment object with the same id finds the listed
    // one.
    const auto found = std::find_if(
        annotations_.begin(), annotations_.end(),
        [&comment](const Comment* listed) { return listed->GetId() == comment.GetId(); });
    return found != annotations_.end() ? static_cast<int>(found - annotations_.begin()) : -1;
}

void CommentManager::AddComment(Comment* comment) {
    if (listed_.insert(comment).second)
        annotations_.push_back(comment);
}

void CommentManager::ClearComment(Comment* comment) {
    // Asking the set first spares a walk through the whole list for a comment that isn't in it.
    if (listed_.erase(comment) > 0)
        std::erase(annotations_, comment);
}

void CommentManager::ClearComments(const List& comments) {
    // What was taken must leave the set too, or AddComment would later pass over it as already
    // listed.
    for (const Comment* taken : TakeFromList(annotations_, comments))
        listed_.erase(taken);
}

void CommentManager::UpdateComments() {
    std::stable_sort(annotations_.begin(), annotations_.end(), qro_base::DereferenceLess());
}

std::unique_ptr<CommentManager::List> CommentManager::Intersects(
    const qro_text::NodeRange& range) const {
    std::unique_ptr<List> found;
    for (Comment* comment : annotations_) {
        if (Meets(*comment, range))
            Collect(found, comment);
    }
    return found;
}

bool CommentManager::IsIntersects(const qro_text::NodeRange& range) const {
    return std::any_of(annotations_.begin(), annotations_.end(),
                       [&range](const Comment* comment) { return Meets(*comment, range); });
}

std::unique_ptr<CommentManager::List> CommentManager::FindComments(const qro_text::Node& root,
                                                                   int start, int length) const {
    std::unique_ptr<List> found;
    for (Comment* comment : annotations_) {
        const int position = comment->GetPos();
        // The start must not be negative: a comment without a mark has position -1, and this first
        // test keeps its null node from being dereferenced. A start of 10 and a length of 5 take
        // marks at 10 to 14.
        if (position >= start && position < start + length &&
            qro_text::NodeUtils::GetRootNode(*comment->GetReferenceNode()) == &root)
            Collect(found, comment);
    }
    return found;
}

std::unique_ptr<CommentManager::List> CommentManager::FindComments(const qro_text::NodeRange& range,
                                                                   bool excludeEnclosing,
                                                                   bool excludeContained,
                                                                   bool excludePartial) const {
    return FindIntersecting(range, excludeEnclosing, excludeContained, excludePartial);
}

}  // namespace qro_write
