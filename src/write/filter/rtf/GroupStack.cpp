/*
 * An inner group starts with a copy of the outer one's destination and formats, so that dropping
 * the copy brings the old ones back.
 */
#include "write/filter/rtf/GroupStack.h"

#include <utility>

namespace qro_write_filter {

void GroupStack::Begin() {
    // The first entry stands for the file: 1000 open groups make 1001 entries, and the next brace
    // is the first that is only counted.
    if (sharedGroups_ > 0 || groups_.size() > MAX_NESTING) {
        ++sharedGroups_;
        return;
    }
    Group& outer = groups_.back();
    outer.hasContent = true;
    Group inner;
    inner.destination = outer.destination;
    inner.state = outer.state;
    inner.fallbackLength = outer.fallbackLength;
    groups_.push_back(std::move(inner));
}

bool GroupStack::End() {
    if (sharedGroups_ > 0) {
        --sharedGroups_;
        return true;
    }
    if (groups_.size() == 1)
        return false;
    groups_.pop_back();
    return true;
}

void GroupStack::Open(std::unique_ptr<Destination> destination) {
    Group& group = groups_.back();
    group.destination = destination.get();
    group.opened = std::move(destination);
}

}  // namespace qro_write_filter
