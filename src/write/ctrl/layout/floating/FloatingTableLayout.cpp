/*
 * Lets a table, or one page's part of it, take part in the layout as a floating object. It wraps a
 * reference to the table's layout: position, size, node and scanning are passed on to that
 * reference, while distances, anchors and alignment come from the table node's position record.
 * The left indent, set from outside, corrects the horizontal place and the left distance of a
 * table at the left edge.
 */
#include "write/ctrl/layout/floating/FloatingTableLayout.h"

#include <algorithm>

#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

// The reference must not be null, and its size is copied once, here.
FloatingTableLayout::FloatingTableLayout(qro_ctrl::AbstractLayout* reference)
    : reference_(reference) {
    SetWidth(reference->GetWidth());
    SetHeight(reference->GetHeight());
}

FloatingTableLayout::~FloatingTableLayout() = default;

int FloatingTableLayout::GetPos() const {
    return reference_->GetPos();
}

int FloatingTableLayout::GetSize() const {
    return reference_->GetSize();
}

qro_text::Node* FloatingTableLayout::GetNode() const {
    return reference_->GetNode();
}

void FloatingTableLayout::ScanChildren(qro_ctrl::LayoutScanner& scanner) {
    reference_->Scan(scanner);
}

// Any type other than CROSS_TABLE_REF is taken for a TableLayoutRef without a check, so the
// constructor must be given no third kind.
TableLayout* FloatingTableLayout::GetTableLayout() const {
    if (reference_->GetType() == qro_ctrl::LayoutType::CROSS_TABLE_REF)
        return &static_cast<CrossTableLayoutRef&>(*reference_).GetTableLayout();
    return &static_cast<TableLayoutRef&>(*reference_).GetTableLayout();
}

// The part that completes a split table is also a CrossTableLayoutRef, so the type alone doesn't
// answer this.
bool FloatingTableLayout::IsCrossed() const {
    return reference_->GetType() == qro_ctrl::LayoutType::CROSS_TABLE_REF &&
           !static_cast<const CrossTableLayoutRef&>(*reference_).IsComplete();
}

const qro_write::TablePosition& FloatingTableLayout::GetTablePosition() const {
    // One shared constant object, so the returned reference stays valid after the call.
    static const qro_write::TablePosition defaults;
    const qro_write::TablePosition* position = GetTableLayout()->GetTableNode().GetTablePosition();
    return position ? *position : defaults;
}

// A table at the left edge of its reference area stands there with its text, not with its border:
// its indent says how far that is.
float FloatingTableLayout::GetHPos() const {
    const qro_write::TablePosition& position = GetTablePosition();
    return position.GetX() == 0 && position.GetXAlignment() <= qro_write::AnchorValue::X_LEFT
               ? leftIndent_
               : position.GetX();
}

// Uses the same test as GetHPos, and the two must stay alike. The larger value wins: with an
// indent of 108, a distance of 180 stays 180, but one of 60 becomes 108.
float FloatingTableLayout::GetLeftSpace() const {
    const qro_write::TablePosition& position = GetTablePosition();
    return position.GetX() == 0 && position.GetXAlignment() <= qro_write::AnchorValue::X_LEFT
               ? std::max(position.GetLeftFromText(), leftIndent_)
               : position.GetLeftFromText();
}

float FloatingTableLayout::GetTopSpace() const {
    return GetTablePosition().GetTopFromText();
}

float FloatingTableLayout::GetRightSpace() const {
    return GetTablePosition().GetRightFromText();
}

float FloatingTableLayout::GetBottomSpace() const {
    return GetTablePosition().GetBottomFromText();
}

// The cast needs equal numbers for equal anchors in both enumerations, as do the casts below.
qro_write::AnchorValue::TYPE FloatingTableLayout::GetHAnchor() const {
    return static_cast<qro_write::AnchorValue::TYPE>(GetTablePosition().GetHorizontalAnchor());
}

qro_write::AnchorValue::TYPE FloatingTableLayout::GetVAnchor() const {
    return static_cast<qro_write::AnchorValue::TYPE>(GetTablePosition().GetVerticalAnchor());
}

FloatingLayoutValue::HAlign FloatingTableLayout::GetHAlign() const {
    return static_cast<FloatingLayoutValue::HAlign>(GetTablePosition().GetXAlignment());
}

FloatingLayoutValue::VAlign FloatingTableLayout::GetVAlign() const {
    return static_cast<FloatingLayoutValue::VAlign>(GetTablePosition().GetYAlignment());
}

float FloatingTableLayout::GetVPos() const {
    return GetTablePosition().GetY();
}

}  // namespace qro_write_ctrl
