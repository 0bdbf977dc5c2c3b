/*
 * Maps offsets in stories to positions in the written text. AddStory opens a story, AddOffset then
 * records its offsets in ascending order, and Find looks them up. A place is stored only where
 * counting on from the last one would give a wrong position.
 */
#include "write/filter/doc/write/TextPositions.h"

#include <algorithm>
#include <iterator>

#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/Story.h"

namespace qro_write_filter {

bool TextPositions::AddStory(const qro_write::Story& story, uint32_t position) {
    const auto [entry, isNew] = places_.try_emplace(story.GetRootNode());
    // Offsets of a story that is already known are ignored until a new one is added.
    current_ = isNew ? &entry->second : nullptr;
    if (isNew) {
        stories_.push_back(&story);
        current_->push_back({0, position});
    }
    return isNew;
}

void TextPositions::AddOffset(int offset, uint32_t position) {
    if (!current_)
        return;
    const Place& last = current_->back();
    if (last.position + static_cast<uint32_t>(offset - last.offset) != position)
        current_->push_back({offset, position});
}

std::optional<uint32_t> TextPositions::Find(const qro_text::Node& root, int offset) const {
    const auto found = places_.find(&root);
    if (found == places_.end() || offset < 0)
        return std::nullopt;
    const std::vector<Place>& places = found->second;
    const auto next = std::ranges::upper_bound(places, offset, {}, &Place::offset);
    // There is a place before next, since AddStory starts each list with offset 0.
    const Place& place = *std::prev(next);
    // With places {0, 100} and {5, 102}, offset 4 gives 104, which is then cut to 102.
    const uint32_t position = place.position + static_cast<uint32_t>(offset - place.offset);
    // Of some characters fewer are written than the story has.
    return next == places.end() ? position : std::min(position, next->position);
}

std::optional<uint32_t> TextPositions::Find(const qro_text::Node& node) const {
    const qro_text::Node* root = &node;
    while (root->GetParent())
        root = root->GetParent();
    return Find(*root, qro_text::NodeUtils::GetAbsStart(node));
}

}  // namespace qro_write_filter
