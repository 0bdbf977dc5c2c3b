/*
 * Keeps the user's selection as owned ranges, in one set per story, with a raw pointer to the
 * range that has the focus. New ranges go in through AddRange; a focus range that its set can't
 * hold lives in looseFocusRange_ instead. The sets order by lower edge, so edges change only by
 * taking a range out and adding it again. No empty set may stay in ranges_, because the methods
 * that move the focus dereference the first or last range unchecked.
 */
#include "write/ctrl/story/WriteSelection.h"

#include <algorithm>
#include <utility>

namespace qro_write_ctrl {

WriteSelection::WriteSelection(const WriteSelection& other) {
    *this = other;
}

WriteSelection& WriteSelection::operator=(const WriteSelection& other) {
    // Without this, the clearing below would empty the source before it is read.
    if (this == &other)
        return *this;
    ClearSelectionArea();
    ClearAllRanges();

    type_ = other.type_;
    adjacentPageIndex_ = other.adjacentPageIndex_;
    dotPageIndex_ = other.dotPageIndex_;
    headerFooterEditing_ = other.headerFooterEditing_;
    composing_ = other.composing_;
    dotRectangle_ = other.dotRectangle_;
    markRange_ = other.markRange_;
    dotRange_ = other.dotRange_;
    navigationOrigin_ = other.navigationOrigin_;
    navigationOriginPageIndex_ = other.navigationOriginPageIndex_;
    focusedTextBox_ = other.focusedTextBox_;

    for (const auto& [storyId, ranges] : other.ranges_) {
        for (const auto& range : ranges)
            AddRange(new Range(*range), false);
    }
    // The pointer itself leads into the other object, so the copy's focus is looked up by lower
    // edge. A loose focus is thus replaced by the range of the set that begins at the same offset,
    // or by null if none does.
    if (other.focusRange_) {
        if (const Ranges* ranges = GetRanges(other.focusRange_->storyId)) {
            const auto found = ranges->find(other.focusRange_->GetLow());
            focusRange_ = found != ranges->end() ? found->get() : nullptr;
        }
    }
    for (const auto& shape : other.selectedShapes_)
        selectedShapes_.push_back(std::make_unique<Range>(*shape));
    return *this;
}

WriteSelection::Ranges* WriteSelection::GetRanges(int storyId) {
    const auto found = ranges_.find(storyId);
    return found != ranges_.end() ? &found->second : nullptr;
}

const WriteSelection::Ranges* WriteSelection::GetRanges(int storyId) const {
    return const_cast<WriteSelection*>(this)->GetRanges(storyId);
}

void WriteSelection::SetFocusRange(Range* range) {
    focusRange_ = range;
    // Setting the loose range again must not delete it.
    if (looseFocusRange_.get() != range)
        looseFocusRange_.reset();
}

void WriteSelection::AddRange(Range* range, bool makeFocus) {
    std::unique_ptr<Range> owned(range);
    // Creates the set for a new story; it can't stay empty, as the range then goes in.
    Ranges& ranges = ranges_[range->storyId];
    if (ranges.find(range->GetLow()) == ranges.end()) {
        ranges.insert(std::move(owned));
        if (makeFocus)
            SetFocusRange(range);
    } else if (makeFocus) {
        // With 5 to 9 in the set, a new focus range of 5 to 12 ends up here, and 5 to 9 stays
        // where it is.
        looseFocusRange_ = std::move(owned);
        focusRange_ = range;
    }
}

void WriteSelection::SetFocusEdges(int start, int end) {
    if (!focusRange_)
        return;
    std::unique_ptr<Range> moved = std::move(looseFocusRange_);
    if (!moved) {
        Ranges& ranges = *GetRanges(focusRange_->storyId);
        const auto isFocus = [this](const auto& range) { return range.get() == focusRange_; };
        // The range object survives the extraction, and AddRange sorts it in by its new lower
        // edge. The set may be empty until then.
        moved =
            std::move(ranges.extract(std::find_if(ranges.begin(), ranges.end(), isFocus)).value());
    }
    moved->start = start;
    moved->end = end;
    AddRange(moved.release(), true);
}

void WriteSelection::SetCaret(int storyId, int offset) {
    ClearSelectionArea();
    ClearAllRanges();
    ClearDotRectangle();
    composing_ = false;
    type_ = TEXT;
    AddRange(new Range(storyId, offset, offset, Range::FORWARD, Range::FORWARD, -1, -1), true);
}

void WriteSelection::ClearRanges(int storyId) {
    // Must come before the erasing, which deletes the range that the story is read from.
    if (focusRange_ && focusRange_->storyId == storyId)
        SetFocusRange(nullptr);
    ranges_.erase(storyId);
}

void WriteSelection::ClearAllRanges() {
    SetFocusRange(nullptr);
    ranges_.clear();
    selectedShapes_.clear();
}

void WriteSelection::ClearSelectionArea() {
    ClearFloatingShapeSelectionArea();
    ClearCaretRectangle();
}

void WriteSelection::ChangeStoryId(int oldId, int newId) {
    if (oldId == newId)
        return;
    auto moved = ranges_.extract(oldId);
    if (!moved)
        return;
    if (looseFocusRange_ && looseFocusRange_->storyId == oldId)
        looseFocusRange_->storyId = newId;
    // The story is no part of the sort key, so it can change in place.
    for (const auto& range : moved.mapped())
        range->storyId = newId;

    // The set at the new id has to go first, or the insertion below would be refused.
    if (auto replaced = ranges_.extract(newId)) {
        // The focus outlives the set that it lay in.
        const auto focus =
            focusRange_ ? replaced.mapped().find(focusRange_->GetLow()) : replaced.mapped().end();
        // An equal offset isn't enough, as the focus may lie in another story.
        if (focus != replaced.mapped().end() && focus->get() == focusRange_)
            looseFocusRange_ = std::move(replaced.mapped().extract(focus).value());
    }
    moved.key() = newId;
    // The ranges keep their addresses, so a focus among them stays valid.
    ranges_.insert(std::move(moved));
    for (const auto& shape : selectedShapes_)
        shape->storyId = newId;
}

const Range* WriteSelection::MoveFocusFirstRange(int storyId) {
    if (const Ranges* ranges = GetRanges(storyId))
        SetFocusRange(ranges->begin()->get());
    return focusRange_;
}

const Range* WriteSelection::MoveFocusLastRange(int storyId) {
    if (const Ranges* ranges = GetRanges(storyId))
        SetFocusRange(ranges->rbegin()->get());
    return focusRange_;
}

const Range* WriteSelection::MoveFocusNextRange(int storyId) {
    const Ranges* ranges = GetRanges(storyId);
    if (ranges && focusRange_) {
        // With ranges at 0, 10 and 20 and the focus at 10, this finds 20; lower_bound in
        // MoveFocusPrevRange finds 10 and steps back to 0.
        const auto next = ranges->upper_bound(focusRange_->GetLow());
        if (next != ranges->end())
            SetFocusRange(next->get());
    }
    return focusRange_;
}

const Range* WriteSelection::MoveFocusPrevRange() {
    const Ranges* ranges = focusRange_ ? GetRanges(focusRange_->storyId) : nullptr;
    if (ranges) {
        const auto current = ranges->lower_bound(focusRange_->GetLow());
        if (current != ranges->begin())
            SetFocusRange(std::prev(current)->get());
    }
    return focusRange_;
}

}  // namespace qro_write_ctrl
