/*
 * Keeps the matches of a search in a map with one list per story, and an iterator to the current
 * story. A search makes a story current through SetStoryId, which adds an empty list where there
 * is none, and UpdateFindInfoItem drops the lists that stayed empty. Totals and the order are
 * summed over the map on demand. When no story is current the iterator stands at the end and a
 * spare item is handed out instead, so whatever erases entries must also put the iterator right.
 */
#include "write/ctrl/story/FindContext.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "write/model/Document.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

bool FindContext::SetContext(const qro_write::Document& document, const std::u16string& text,
                             int storyId, bool matchCase, bool wholeWord, Scope scope) {
    SetStoryId(document, storyId);
    const bool isElsewhere = selectionMoved_ && scope_ != scope;
    if (isElsewhere)
        scope_ = scope;
    // One move of the selection counts for one call only.
    selectionMoved_ = false;
    // This has to compare before the fields below are overwritten, or no difference would be
    // found.
    const bool isChanged = isElsewhere || IsFindInfoChanged(text, matchCase, wholeWord);
    text_ = text;
    matchCase_ = matchCase;
    wholeWord_ = wholeWord;
    return isChanged;
}

bool FindContext::IsFindInfoChanged(const std::u16string& text, bool matchCase,
                                    bool wholeWord) const {
    return text_ != text || matchCase_ != matchCase || wholeWord_ != wholeWord;
}

FindInfoItem& FindContext::GetFindInfoItem() {
    return current_ != items_.end() ? current_->second : noItem_;
}

const FindInfoItem& FindContext::GetFindInfoItem() const {
    return Items::const_iterator(current_) != items_.end() ? current_->second : noItem_;
}

const FindInfoItem* FindContext::GetFindInfoItem(int storyType, int storyId) const {
    const auto item = items_.find({storyType, storyId});
    return item != items_.end() ? &item->second : nullptr;
}

void FindContext::SetStoryId(const qro_write::Document& document, int storyId) {
    const qro_write::Story& story = *document.GetStory(storyId);
    const std::pair key(story.GetType(), story.GetId());
    // A story that is already listed keeps its matches, since try_emplace changes nothing then.
    current_ = items_.try_emplace(key, story.GetId()).first;
}

void FindContext::MoveTo(const qro_write::Document& document, int storyId) {
    const qro_write::Story& story = *document.GetStory(storyId);
    current_ = items_.find({story.GetType(), story.GetId()});
    // A story that isn't listed gives way to the first one of its type, or else of the next higher
    // type, and behind the last to the first of all. The smallest int puts the bound before
    // negative ids, too. With (1, 4) and (5, 2) listed, (3, 7) leads to (5, 2) and (6, 1) to (1,
    // 4).
    if (current_ == items_.end())
        current_ = items_.lower_bound({story.GetType(), std::numeric_limits<int>::min()});
    if (current_ == items_.end())
        current_ = items_.begin();
}

void FindContext::SetFindInfoItem(const qro_write::Document& document, const Range& caret,
                                  int direction) {
    MoveTo(document, caret.storyId);
    FindInfoItem& item = GetFindInfoItem();
    // The first match that begins at the caret or behind it. With matches at 5, 20 and 40 and a
    // caret at 10 this is the one at 20: forward sets index 0, so that a step comes to 20, and
    // backward sets 1, so that a step comes to 5.
    const auto next = item.GetRanges().lower_bound(caret.GetLow());
    if (next == item.GetRanges().end())
        return;
    const auto index = static_cast<int>(std::distance(item.GetRanges().begin(), next));
    item.SetCurrentIndex(direction == BACKWARD ? index : index - 1);
}

void FindContext::UpdateFindInfoItem(const qro_write::Document& document, int storyId) {
    // The current story may be among those erased, so the iterator must not be used before MoveTo
    // has set it anew.
    std::erase_if(items_, [](const auto& entry) { return entry.second.GetCount() == 0; });
    MoveTo(document, storyId);
}

void FindContext::MoveNextItem() {
    if (current_ != items_.end() && ++current_ == items_.end())
        current_ = items_.begin();
}

void FindContext::MovePrevItem() {
    if (current_ != items_.end())
        current_ = std::prev(current_ == items_.begin() ? items_.end() : current_);
}

bool FindContext::IsInLast() const {
    // The test for an empty map comes first because its end has no predecessor.
    return !items_.empty() && current_ == std::prev(items_.end()) && GetFindInfoItem().IsInLast();
}

int FindContext::GetTotal() const {
    int total = 0;
    for (const auto& [key, item] : items_)
        total += item.GetCount();
    return total;
}

int FindContext::GetVisitCount() const {
    int count = 0;
    for (const auto& [key, item] : items_)
        count += item.GetVisitCount();
    return count;
}

int FindContext::GetOrder() const {
    if (Items::const_iterator(current_) == items_.end())
        return 0;
    // With 3 matches in the first story and index 2 in the second, the order is 5.
    int order = current_->second.GetCurrentIndex();
    for (auto item = items_.begin(); item != Items::const_iterator(current_); ++item)
        order += item->second.GetCount();
    return order;
}

std::vector<const Range*> FindContext::GetAllFindRanges() const {
    // The pointers lead into the lists, so they hold only until the match is removed or the lists
    // are cleared.
    std::vector<const Range*> ranges;
    for (const auto& [key, item] : items_) {
        for (const auto& range : item.GetRanges())
            ranges.push_back(range.get());
    }
    return ranges;
}

void FindContext::ResetVisitList(bool resetIndex) {
    for (auto& [key, item] : items_)
        item.ResetVisitList(resetIndex);
    if (resetIndex)
        current_ = items_.begin();
}

bool FindContext::CheckFocusedRange(const Range& range) const {
    const Range* current = GetFindInfoItem().GetCurrentRange();
    return current && *current == range;
}

bool FindContext::IsLastMatch(const Range& selected) const {
    // Unlike CheckFocusedRange, this ignores the bias and which edge moves: a selection from 9 to
    // 4 is the same as one from 4 to 9.
    const auto isSame = [&selected](const Range& range) {
        return range.storyId == selected.storyId && range.GetLow() == selected.GetLow() &&
               range.GetHigh() == selected.GetHigh();
    };
    // Searches also lead back to where they began.
    return searchedScope_ != SCOPE_NONE && isSame(lastSelectedRange_) && !isSame(startRange_);
}

void FindContext::RemoveFindRange(int index, int direction, const WriteSelection& selection,
                                  int position, int delta) {
    if (current_ == items_.end())
        return;
    current_->second.RemoveFindRange(index, position, delta);
    const Range* focus = selection.GetFocusRange();
    if (focus && startRange_.storyId == focus->storyId) {
        // The search may have begun inside of what was replaced.
        for (int* edge : {&startRange_.start, &startRange_.end}) {
            // Edges behind the position move along with the text, but not to before it. For
            // position 10 and a delta of -4, an edge at 20 goes to 16, one at 12 to 10, and one at
            // 10 stays.
            if (position < *edge)
                *edge = std::max(*edge + delta, position);
        }
    }
    if (current_->second.GetCount() > 0)
        return;
    // The step to a neighbour comes before the erasing, which leaves other map iterators valid. If
    // it leads around to the same entry, that was the only story, and none is current afterwards.
    const auto emptied = current_;
    if (direction == BACKWARD)
        MovePrevItem();
    else
        MoveNextItem();
    if (current_ == emptied)
        current_ = items_.end();
    items_.erase(emptied);
}

void FindContext::Reset(bool all) {
    if (all) {
        text_.clear();
        matchCase_ = wholeWord_ = false;
    }
    // The start range is kept, whatever `all` says.
    replacing_ = selectionMoved_ = false;
    scope_ = searchedScope_ = SCOPE_NONE;
    lastSelectedRange_.Reset();
    items_.clear();
    current_ = items_.end();
}

}  // namespace qro_write_ctrl
