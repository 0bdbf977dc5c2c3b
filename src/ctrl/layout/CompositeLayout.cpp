/*
 * Keeps an ordered list of owned children and answers for them as one layout: position, size and
 * extent are derived from the children on demand or by the Update methods. Queries go down the
 * tree to the first child that contains them, and a scan shows this layout, then its children,
 * then its end. The raw pointers of the interface turn into owned ones on the way in, and the
 * Clear methods release them again.
 */
#include "ctrl/layout/CompositeLayout.h"

#include <algorithm>

#include "ctrl/layout/LayoutScanner.h"

namespace qro_ctrl {

CompositeLayout::CompositeLayout(int capacity) {
    children_.reserve(static_cast<size_t>(std::max(capacity, 0)));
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
    // Counts gaps between the children, too: a first child at 10 and a last one at 30 with size 5
    // give 25. The children must stand in story order for this.
    const AbstractLayout& last = *children_.back();
    return last.GetPos() + last.GetSize() - children_.front()->GetPos();
}

void CompositeLayout::ModelToView(M2VParam& param) {
    for (const auto& child : children_) {
        if (child && child->Contains(param)) {
            child->ModelToView(param);
            return;
        }
    }
}

void CompositeLayout::ViewToModel(V2MParam& param) {
    for (const auto& child : children_) {
        if (child && child->Contains(param)) {
            child->ViewToModel(param);
            return;
        }
    }
}

void CompositeLayout::Scan(LayoutScanner& scanner) {
    if (!scanner.Check(*this))
        return;
    scanner.ScanStarted(*this);
    ScanChildren(scanner);
    scanner.ScanEnded(*this);
}

void CompositeLayout::ScanChildren(LayoutScanner& scanner) {
    // By index, as a scanner may change the layouts that it visits.
    for (int index = 0, count = GetChildCount(); index < count; ++index) {
        // The count was taken before the loop, so children that are added during the scan at the
        // end aren't visited; where some were removed, GetChild answers null for the indexes left
        // over.
        if (AbstractLayout* child = GetChild(index))
            child->Scan(scanner);
    }
}

// Asks the children rather than comparing with GetPos and GetSize, so a position in a gap between
// two children isn't contained.
bool CompositeLayout::Contains(M2VParam& param) {
    return std::any_of(children_.begin(), children_.end(),
                       [&param](const auto& child) { return child && child->Contains(param); });
}

AbstractLayout* CompositeLayout::GetChild(int index) const {
    return IsIndex(index) ? children_[index].get() : nullptr;
}

void CompositeLayout::Pack() {
    // Moving the list is worth it only when the spare room exceeds a tenth of the children: with
    // 50 of them, 5 free places stay and 6 are given back.
    if (children_.capacity() - children_.size() > children_.size() / 10)
        children_.shrink_to_fit();
}

void CompositeLayout::RemoveChildren(int from) {
    if (IsIndex(from))
        children_.resize(from);
}

void CompositeLayout::RemoveAll() {
    children_.clear();
}

void CompositeLayout::ReverseChildren() {
    std::reverse(children_.begin(), children_.end());
}

float CompositeLayout::GetContentHeight() const {
    return children_.empty() ? 0 : children_.back()->GetY() + children_.back()->GetHeight();
}

void CompositeLayout::UpdateWidth() {
    float width = 0;
    for (const auto& child : children_) {
        // Stacked children need the widest one's width, others the sum: widths 30 and 50 give 50
        // or 80. UpdateHeight does the reverse.
        width = IsChildrenStacked() ? std::max(width, child->GetWidth())
                                    : width + child->GetWidth();
    }
    SetWidth(width);
}

void CompositeLayout::UpdateHeight() {
    float height = 0;
    for (const auto& child : children_) {
        height = IsChildrenStacked() ? height + child->GetHeight()
                                     : std::max(height, child->GetHeight());
    }
    SetHeight(height);
}

void CompositeLayout::AddChild(AbstractLayout* child) {
    children_.emplace_back(child);
}

void CompositeLayout::InsertChild(int index, AbstractLayout* child) {
    // Owned before the insertion, so that the child is deleted if the list can't grow. The index
    // is clamped: -1 inserts at the front, and one beyond the end appends.
    std::unique_ptr<AbstractLayout> owned(child);
    children_.insert(children_.begin() + std::clamp(index, 0, GetChildCount()), std::move(owned));
}

void CompositeLayout::SetChild(int index, AbstractLayout* child) {
    // Setting the child that already has the index must do nothing, as reset would delete it and
    // keep a pointer to it.
    if (children_.empty() && index == 0)
        AddChild(child);
    else if (IsIndex(index) && children_[index].get() != child)
        children_[index].reset(child);
}

void CompositeLayout::ClearAll() {
    ClearChildren(0);
}

void CompositeLayout::ClearChildren(int from) {
    if (!IsIndex(from))
        return;
    // Released first, because resize deletes whatever the dropped entries still own.
    for (auto child = children_.begin() + from; child != children_.end(); ++child)
        static_cast<void>(child->release());
    children_.resize(from);
}

void CompositeLayout::ClearChild(int index) {
    if (!IsIndex(index))
        return;
    static_cast<void>(children_[index].release());
    children_.erase(children_.begin() + index);
}

void CompositeLayout::RemoveChild(int index) {
    if (IsIndex(index))
        children_.erase(children_.begin() + index);
}

}  // namespace qro_ctrl
