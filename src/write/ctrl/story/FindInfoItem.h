#pragma once

#include <vector>

#include "write/ctrl/story/WriteSelection.h"

namespace qro_write_ctrl {

// What was found in one story, in the order of the text: which match is current, and which the user
// has seen.
class FindInfoItem {
public:
    explicit FindInfoItem(int storyId = -1) : storyId_(storyId) {}

    int GetStoryId() const { return storyId_; }
    const WriteSelection::Ranges& GetRanges() const { return ranges_; }
    int GetCount() const { return static_cast<int>(ranges_.size()); }
    // Null for an index without a match.
    const Range* GetRange(int index) const;
    // For the search, which goes forward. Of two matches that begin at the same place the first is
    // kept.
    void AddRange(const Range& range);

    // -1 for none.
    int GetCurrentIndex() const { return currentIndex_; }
    const Range* GetCurrentRange() const { return currentRange_; }
    void SetCurrentIndex(int index);

    // Makes a match the current one.
    void Visit(int index);
    // The one before or behind that; the first and the last one are neighbours.
    void VisitNext(bool backward);
    bool IsVisitedItem(int index) const;
    int GetVisitCount() const { return visitCount_; }
    bool IsAllVisited() const { return visitCount_ == GetCount(); }
    void ResetVisitList(bool resetIndex);
    // Whether the current match is the first or the last one, and has been seen.
    bool IsInFirst() const { return currentIndex_ == 0 && IsVisitedItem(0); }
    bool IsInLast() const {
        return currentIndex_ == GetCount() - 1 && IsVisitedItem(currentIndex_);
    }

    // A match was replaced by text that is so much longer. The one behind it takes its index.
    void RemoveFindRange(int index, int position, int delta);

private:
    int storyId_;
    WriteSelection::Ranges ranges_;
    int currentIndex_ = -1;
    const Range* currentRange_ = nullptr;
    std::vector<bool> visited_;  // by match
    int visitCount_ = 0;
};

}  // namespace qro_write_ctrl
