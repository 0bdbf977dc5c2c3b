/*
 * Follows annotated ranges along rising offsets. Init sets the position and collects the ranges
 * open there, Read then moves forward and opens those whose starts it reaches, and the getters
 * answer for the last offset from the opened ones. Until Init, Read returns false and the getters
 * return null.
 */
#include "text/nodes/AnnotationRangeReader.h"

#include <algorithm>

namespace qro_text_ctrl {

void AnnotationRangeReader::Reset() {
    offset_ = NO_OFFSET;
    opened_.clear();
}

void AnnotationRangeReader::Init(int offset) {
    offset_ = offset;
    opened_.clear();
    for (next_ = 0; next_ < ranges_.size() && ranges_[next_]->start <= offset; ++next_) {
        // An end equal to the offset is kept for GetEndedAnnotationRange: a range from 3 to 5 is
        // still listed at 5, though GetAnnotationRange no longer finds it.
        if (ranges_[next_]->end >= offset)
            opened_.push_back(ranges_[next_]);
    }
}

bool AnnotationRangeReader::Read(bool& changed, int offset) {
    changed = false;
    if (offset_ == NO_OFFSET)
        return false;
    offset_ = offset;
    changed = GetEndedAnnotationRange() != nullptr;
    for (; next_ < ranges_.size() && ranges_[next_]->start <= offset; ++next_) {
        opened_.push_back(ranges_[next_]);
        changed = true;
    }
    return true;
}

// Where ranges overlap, the one opened first wins, unlike in FindLastOpened.
const AnnotationRange* AnnotationRangeReader::GetAnnotationRange() const {
    if (offset_ == NO_OFFSET)
        return nullptr;
    const auto found = std::ranges::find_if(opened_, [this](const AnnotationRange* range) {
        return range->start <= offset_ && offset_ < range->end;
    });
    return found != opened_.end() ? *found : nullptr;
}

const AnnotationRange* AnnotationRangeReader::GetStartedAnnotationRange() const {
    return FindLastOpened(&AnnotationRange::start);
}

const AnnotationRange* AnnotationRangeReader::GetEndedAnnotationRange() const {
    return FindLastOpened(&AnnotationRange::end);
}

const AnnotationRange* AnnotationRangeReader::FindLastOpened(int AnnotationRange::*edge) const {
    if (offset_ == NO_OFFSET)
        return nullptr;
    for (auto range = opened_.rbegin(); range != opened_.rend(); ++range) {
        if ((*range)->*edge == offset_)
            return *range;
    }
    return nullptr;
}

}  // namespace qro_text_ctrl
