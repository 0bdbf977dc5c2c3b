/*
 * Owns a list of child layouts, derives its position and size from them, and copies by cloning
 * each child.
 */
#include "ctrl/CompositeLayout.h"

namespace qro_ctrl {

CompositeLayout::CompositeLayout(int capacity) {
    children_.reserve(static_cast<size_t>(capacity));
}

CompositeLayout::CompositeLayout(const CompositeLayout& other) : AbstractLayout(other) {
    children_.reserve(other.children_.size());
    for (const auto& child : other.children_)
        children_.emplace_back(child->Clone());
}

int CompositeLayout::GetPos() const {
    return children_.empty() ? 0 : children_.front()->GetPos();
}

int CompositeLayout::GetSize() const {
    if (children_.empty())
        return 0;
    const AbstractLayout& last = *children_.back();
    // Gaps between children count too: with the first at 5 and the last at 20 with size 4, the
    // size is 19.
    return last.GetPos() + last.GetSize() - GetPos();
}

AbstractLayout* CompositeLayout::GetChild(int index) const {
    return index >= 0 && index < GetChildCount() ? children_[index].get() : nullptr;
}

// Takes ownership, so the child must come from new and be added only once.
void CompositeLayout::AddChild(AbstractLayout* child) {
    children_.emplace_back(child);
}

void CompositeLayout::RemoveAll() {
    children_.clear();
}

}  // namespace qro_ctrl
