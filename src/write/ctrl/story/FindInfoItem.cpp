/*
 * Holds the matches of one story in a set ordered by their lower edge, beside a vector of seen
 * flags with the same indexes and a count of the flags set. The current index is changed through
 * SetCurrentIndex alone, which also looks up the pointer to the match, so the two stay in step.
 */
#include "write/ctrl/story/FindInfoItem.h"

#include <algorithm>
#include <iterator>
#include <memory>

namespace qro_write_ctrl {

const Range* FindInfoItem::GetRange(int index) const {
    if (index < 0 || index >= GetCount())
        return nullptr;
    // The set has no access by index, so this walks from the nearer end: of 10 matches, index 8 is
    // two steps back from the end.
    return index < GetCount() / 2 ? std::next(ranges_.begin(), index)->get()
                                  : std::prev(ranges_.end(), GetCount() - index)->get();
}

void FindInfoItem::AddRange(const Range& range) {
    ranges_.insert(ranges_.end(), std::make_unique<Range>(range));
    visited_.resize(ranges_.size());
}

void FindInfoItem::SetCurrentIndex(int index) {
    currentIndex_ = index;
    currentRange_ = GetRange(index);
}

void FindInfoItem::Visit(int index) {
    if (index < 0 || index >= GetCount())
        return;
    visitCount_ += !visited_[index];
    visited_[index] = true;
    SetCurrentIndex(index);
}

void FindInfoItem::VisitNext(bool backward) {
    const int last = GetCount() - 1;
    if (backward)
        Visit(currentIndex_ > 0 ? currentIndex_ - 1 : last);
    else
        Visit(currentIndex_ < last ? currentIndex_ + 1 : 0);
}

bool FindInfoItem::IsVisitedItem(int index) const {
    return index >= 0 && index < GetCount() && visited_[index];
}

void FindInfoItem::ResetVisitList(bool resetIndex) {
    if (resetIndex)
        SetCurrentIndex(-1);
    std::fill(visited_.begin(), visited_.end(), false);
    visitCount_ = 0;
}

void FindInfoItem::RemoveFindRange(int index, int position, int delta) {
    const Range* range = GetRange(index);
    if (!range)
        return;
    ranges_.erase(ranges_.find(range->GetLow()));
    for (auto behind = ranges_.upper_bound(position); behind != ranges_.end(); ++behind) {
        (*behind)->start += delta;
        (*behind)->end += delta;
    }
    visitCount_ -= visited_[index];
    visited_.erase(visited_.begin() + index);
    // The pointer may have led to the erased match. Looking up the same index again gives the one
    // behind it, or null if there is none.
    SetCurrentIndex(currentIndex_);
}

}  // namespace qro_write_ctrl
