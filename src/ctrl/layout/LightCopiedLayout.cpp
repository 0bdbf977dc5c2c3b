/*
 * Takes a snapshot of a layout tree by asking each layout once for its values and copying them, so
 * later changes to the source don't show. Nodes aren't kept: GetNode answers null.
 */
#include "ctrl/layout/LightCopiedLayout.h"

#include "ctrl/layout/CompositeLayout.h"

namespace qro_ctrl {

LightCopiedLayout::LightCopiedLayout(const AbstractLayout& source)
    : AbstractLayout(source), position_(source.GetPos()), size_(source.GetSize()),
      type_(source.GetType()), invalid_(source.IsInvalid()),
      contentInvalid_(source.IsContentInvalid()), name_(source.GetName()) {
    // Children are only found in a CompositeLayout, which a snapshot isn't; a snapshot is
    // therefore copied with Clone, which takes its children along.
    const auto* composite = dynamic_cast<const CompositeLayout*>(&source);
    if (!composite)
        return;
    children_.reserve(composite->GetChildCount());
    // Each child goes through this same constructor, which copies the whole subtree.
    for (int index = 0; index < composite->GetChildCount(); ++index)
        children_.push_back(std::make_unique<LightCopiedLayout>(*composite->GetChild(index)));
}

LightCopiedLayout::LightCopiedLayout(const LightCopiedLayout& other)
    : AbstractLayout(other), position_(other.position_), size_(other.size_), type_(other.type_),
      invalid_(other.invalid_), contentInvalid_(other.contentInvalid_), name_(other.name_) {
    children_.reserve(other.children_.size());
    for (const auto& child : other.children_)
        children_.emplace_back(child->Clone());
}

LightCopiedLayout* LightCopiedLayout::GetChild(int index) const {
    return index >= 0 && index < static_cast<int>(children_.size()) ? children_[index].get()
                                                                    : nullptr;
}

}  // namespace qro_ctrl
