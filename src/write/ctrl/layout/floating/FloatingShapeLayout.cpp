/*
 * Presents a shape node and its drawing layout to the page as one floating box. The constructor
 * fixes the size of the box and places the drawing layout inside it. After that the answers come
 * from two sources: extents from the drawing layout, which may be null, and wrapping, distances,
 * anchors, alignment, offsets and flags from the node's shape position, which is read at each call
 * and not stored here. The function at the end puts such boxes in stacking order.
 */
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"

#include <algorithm>

#include "drawing/ctrl/layout/ShapeLayout.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::ShapePositionValue;

// The node is kept as a reference, so it must outlive this object. A null shapeLayout ends the
// constructor before any size or place is set; the scan and the extent methods check for that case
// too.
FloatingShapeLayout::FloatingShapeLayout(qro_write::ShapeNode& node,
                                         qro_drawing_ctrl::ShapeLayout* shapeLayout,
                                         std::shared_ptr<qro_ctrl::AbstractLayout> owned)
    : node_(node), shapeLayout_(shapeLayout), owned_(std::move(owned)) {
    if (!shapeLayout)
        return;
    // The box is larger than the shape by the rendering extent on each side, and the shape stands
    // at (left, top) within it. With extents of 10 left and right, a shape 200 wide gets a box of
    // 220.
    const qro_graphics::Insets& extent = shapeLayout->GetRenderingExtent();
    SetWidth(extent.left + shapeLayout->GetWidth() + extent.right);
    // The factor scales the extents together with the shape: 10 + 100 + 10 with a factor of 1.5
    // gives 180.
    SetHeight((extent.top + shapeLayout->GetHeight() + extent.bottom) *
              shapeLayout->GetHeightFactor());
    // The pages of a section share the shapes of their header, and one of them may be drawn now.
    if (shapeLayout->GetX() != extent.left)
        shapeLayout->SetX(extent.left);
    if (shapeLayout->GetY() != extent.top)
        shapeLayout->SetY(extent.top);
    if (shapeLayout->GetNode() != &node)
        shapeLayout->SetNode(&node);
}

int FloatingShapeLayout::GetPos() const {
    return qro_text::NodeUtils::GetAbsStart(node_);
}

qro_text::Node* FloatingShapeLayout::GetNode() const {
    return &node_;
}

void FloatingShapeLayout::ScanChildren(qro_ctrl::LayoutScanner& scanner) {
    if (shapeLayout_)
        shapeLayout_->Scan(scanner);
}

// A wrap type without a case of its own counts as square, so a new type needs a case here to be
// told apart.
FloatingLayoutValue::WrapType FloatingShapeLayout::GetWrapType() const {
    switch (node_.GetShapePosition().GetWrapType()) {
        case ShapePositionValue::TIGHT:
            return FloatingLayoutValue::WRAP_TIGHT;
        case ShapePositionValue::BEHIND_TEXT:
            return FloatingLayoutValue::WRAP_BEHIND_TEXT;
        case ShapePositionValue::IN_FRONT_OF_TEXT:
            return FloatingLayoutValue::WRAP_IN_FRONT_OF_TEXT;
        case ShapePositionValue::THROUGH:
            return FloatingLayoutValue::WRAP_THROUGH;
        case ShapePositionValue::TOP_AND_BOTTOM:
            return FloatingLayoutValue::WRAP_TOP_AND_BOTTOM;
        default:
            return FloatingLayoutValue::WRAP_SQUARE;
    }
}

FloatingLayoutValue::WrapText FloatingShapeLayout::GetWrapText() const {
    // Must come before the stored side is looked at: a shape with text only above and below has
    // none beside it, whatever side the node still records.
    if (node_.GetShapePosition().GetWrapType() == ShapePositionValue::TOP_AND_BOTTOM)
        return FloatingLayoutValue::TEXT_NONE;
    switch (node_.GetShapePosition().GetWrapText()) {
        case ShapePositionValue::LEFT:
            return FloatingLayoutValue::TEXT_LEFT;
        case ShapePositionValue::RIGHT:
            return FloatingLayoutValue::TEXT_RIGHT;
        case ShapePositionValue::LARGEST:
            return FloatingLayoutValue::TEXT_LARGEST;
        default:
            return FloatingLayoutValue::TEXT_BOTH_SIDES;
    }
}

// Already part of the width and height set in the constructor. Without a drawing layout the four
// rendering extents are 0.
float FloatingShapeLayout::GetRenderingExtentLeft() const {
    return shapeLayout_ ? shapeLayout_->GetRenderingExtent().left : 0;
}

float FloatingShapeLayout::GetRenderingExtentTop() const {
    return shapeLayout_ ? shapeLayout_->GetRenderingExtent().top : 0;
}

float FloatingShapeLayout::GetRenderingExtentRight() const {
    return shapeLayout_ ? shapeLayout_->GetRenderingExtent().right : 0;
}

float FloatingShapeLayout::GetRenderingExtentBottom() const {
    return shapeLayout_ ? shapeLayout_->GetRenderingExtent().bottom : 0;
}

// Not part of the box. The line splitter adds only the difference between layout and rendering
// extent, so the part they share isn't counted twice.
float FloatingShapeLayout::GetLayoutExtentLeft() const {
    return shapeLayout_ ? shapeLayout_->GetLayoutExtent().left : 0;
}

float FloatingShapeLayout::GetLayoutExtentTop() const {
    return shapeLayout_ ? shapeLayout_->GetLayoutExtent().top : 0;
}

float FloatingShapeLayout::GetLayoutExtentRight() const {
    return shapeLayout_ ? shapeLayout_->GetLayoutExtent().right : 0;
}

float FloatingShapeLayout::GetLayoutExtentBottom() const {
    return shapeLayout_ ? shapeLayout_->GetLayoutExtent().bottom : 0;
}

float FloatingShapeLayout::GetLeftSpace() const {
    return node_.GetShapePosition().GetDistanceLeft();
}

float FloatingShapeLayout::GetTopSpace() const {
    return node_.GetShapePosition().GetDistanceTop();
}

float FloatingShapeLayout::GetRightSpace() const {
    return node_.GetShapePosition().GetDistanceRight();
}

float FloatingShapeLayout::GetBottomSpace() const {
    return node_.GetShapePosition().GetDistanceBottom();
}

// The cast keeps the number, so both enumerations must give the same value to the same anchor. The
// other casts of anchors and alignments below depend on this too.
qro_write::AnchorValue::TYPE FloatingShapeLayout::GetHAnchor() const {
    return static_cast<qro_write::AnchorValue::TYPE>(
        node_.GetShapePosition().GetHorizontalRelativeFrom());
}

qro_write::AnchorValue::TYPE FloatingShapeLayout::GetVAnchor() const {
    return static_cast<qro_write::AnchorValue::TYPE>(
        node_.GetShapePosition().GetVerticalRelativeFrom());
}

FloatingLayoutValue::HAlign FloatingShapeLayout::GetHAlign() const {
    return static_cast<FloatingLayoutValue::HAlign>(node_.GetShapePosition().GetXAlignment());
}

FloatingLayoutValue::VAlign FloatingShapeLayout::GetVAlign() const {
    return static_cast<FloatingLayoutValue::VAlign>(node_.GetShapePosition().GetYAlignment());
}

// Tells how the number from GetHPos is to be read, so the two belong together: GetHPos returns the
// stored offset unchanged in both cases.
FloatingLayoutValue::PosType FloatingShapeLayout::GetHPosType() const {
    return node_.GetShapePosition().GetXOffsetIsPercentage() ? FloatingLayoutValue::POS_FRACTION
                                                             : FloatingLayoutValue::POS_DISTANCE;
}

FloatingLayoutValue::PosType FloatingShapeLayout::GetVPosType() const {
    return node_.GetShapePosition().GetYOffsetIsPercentage() ? FloatingLayoutValue::POS_FRACTION
                                                             : FloatingLayoutValue::POS_DISTANCE;
}

float FloatingShapeLayout::GetHPos() const {
    return node_.GetShapePosition().GetXOffset();
}

float FloatingShapeLayout::GetVPos() const {
    return node_.GetShapePosition().GetYOffset();
}

int FloatingShapeLayout::GetZIndex() const {
    return node_.GetShapePosition().GetZOrder();
}

// In a header or footer the node's own setting has no say; elsewhere it decides.
bool FloatingShapeLayout::AllowOverlap() const {
    return GetInHeaderFooter() || node_.GetShapePosition().GetAllowOverlap();
}

bool FloatingShapeLayout::AllowInCell() const {
    return node_.GetShapePosition().GetLayoutInCell();
}

bool FloatingShapeLayout::IsHidden() const {
    return node_.GetShapePosition().GetHidden();
}

bool FloatingShapeLayout::IsLocked() const {
    return node_.GetShapePosition().GetLocked();
}

// Only the two types that put the shape behind or in front of the text leave the content layer. A
// type that GetWrapType turns into square counts as content here as well.
bool FloatingShapeLayout::IsContentLayer() const {
    const auto type = node_.GetShapePosition().GetWrapType();
    return type != ShapePositionValue::BEHIND_TEXT && type != ShapePositionValue::IN_FRONT_OF_TEXT;
}

// The layouts must not be a view of the ordered list itself, since that list is overwritten first.
// The entries are compared through their pointers, so none may be null.
void fillZOrderedFloatingLayoutList(std::span<FloatingShapeLayout* const> layouts,
                                    std::vector<FloatingShapeLayout*>& ordered) {
    ordered.assign(layouts.begin(), layouts.end());
    // A stable sort keeps the given order among equal z-indexes: 5, 2, 5 becomes 2, then the first
    // 5, then the second.
    std::stable_sort(ordered.begin(), ordered.end(),
                     [](const FloatingShapeLayout* a, const FloatingShapeLayout* b) {
                         return a->GetZIndex() < b->GetZIndex();
                     });
}

}  // namespace qro_write_ctrl
