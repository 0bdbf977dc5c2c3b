/*
 * Keeps the layouts that are being scanned on a stack, with their absolute positions. ScanStarted
 * pushes and ScanEnded pops, so the two must come in pairs around the children.
 */
#include "ctrl/layout/LayoutScanner.h"

#include "ctrl/layout/AbstractLayout.h"

namespace qro_ctrl {

void LayoutScanner::ScanStarted(AbstractLayout& layout) {
    // The parent is still on top here: with it at x 100, a child at 20 lies at 120. A parent's
    // position that was corrected with SetLayoutX thus moves its later children, too.
    const qro_graphics::Point position(GetLayoutX() + layout.GetX(), GetLayoutY() + layout.GetY());
    entries_.push_back({&layout, position});
}

void LayoutScanner::ScanEnded(AbstractLayout& /*layout*/) {
    if (!entries_.empty())
        entries_.pop_back();
}

AbstractLayout* LayoutScanner::GetTopLayout() const {
    return entries_.empty() ? nullptr : entries_.back().layout;
}

float LayoutScanner::GetLayoutX() const {
    return entries_.empty() ? 0 : entries_.back().position.x;
}

void LayoutScanner::SetLayoutX(float x) {
    if (!entries_.empty())
        entries_.back().position.x = x;
}

float LayoutScanner::GetLayoutY() const {
    return entries_.empty() ? 0 : entries_.back().position.y;
}

void LayoutScanner::SetLayoutY(float y) {
    if (!entries_.empty())
        entries_.back().position.y = y;
}

}  // namespace qro_ctrl
