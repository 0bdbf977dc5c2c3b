/*
 * Presents a FrameLayout through the interface of floating objects. The constructor marks the
 * frame as floating and copies its size; the other answers given here are read from the frame and
 * its format at each call, so a changed format shows at once. Several of them are casts from the
 * numbers of the format to the enums of layout.
 */
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"

#include "write/ctrl/layout/floating/FrameLayout.h"
#include "write/model/formats/Frame.h"

namespace qro_write_ctrl {

using qro_write::Frame;

FloatingFrameLayout::FloatingFrameLayout(FrameLayout* frame) : frame_(frame) {
    frame->SetFloating(true);
    // Copied once, while GetObjectWidth and GetObjectHeight ask the frame for its size at each
    // call.
    SetWidth(frame->GetWidth());
    SetHeight(frame->GetHeight());
}

FloatingFrameLayout::~FloatingFrameLayout() = default;

int FloatingFrameLayout::GetPos() const {
    return frame_->GetPos();
}

int FloatingFrameLayout::GetSize() const {
    return frame_->GetSize();
}

qro_text::Node* FloatingFrameLayout::GetNode() const {
    const qro_ctrl::AbstractLayout* first = frame_->GetChild(0);
    return first ? first->GetNode() : nullptr;
}

void FloatingFrameLayout::ScanChildren(qro_ctrl::LayoutScanner& scanner) {
    frame_->Scan(scanner);
}

// Goes with GetWrapText: a frame that allows nothing beside it reports top and bottom and no side
// for text, and any other wrap counts as square with text on both sides.
FloatingLayoutValue::WrapType FloatingFrameLayout::GetWrapType() const {
    return frame_->GetFrame().GetWrap() == Frame::WRAP_NOT_BESIDE
               ? FloatingLayoutValue::WRAP_TOP_AND_BOTTOM
               : FloatingLayoutValue::WRAP_SQUARE;
}

FloatingLayoutValue::WrapText FloatingFrameLayout::GetWrapText() const {
    return frame_->GetFrame().GetWrap() == Frame::WRAP_NOT_BESIDE
               ? FloatingLayoutValue::TEXT_NONE
               : FloatingLayoutValue::TEXT_BOTH_SIDES;
}

// The format has one horizontal distance for both sides: 180 gives 180 on the left and 180 on the
// right.
float FloatingFrameLayout::GetLeftSpace() const {
    return frame_->GetFrame().GetHorizontalSpace();
}

float FloatingFrameLayout::GetTopSpace() const {
    return frame_->GetFrame().GetVerticalSpace();
}

float FloatingFrameLayout::GetRightSpace() const {
    return frame_->GetFrame().GetHorizontalSpace();
}

float FloatingFrameLayout::GetBottomSpace() const {
    return frame_->GetFrame().GetVerticalSpace();
}

qro_write::AnchorValue::TYPE FloatingFrameLayout::GetHAnchor() const {
    // The cast relies on the format using the numbers of AnchorValue; GetHAlign and GetVAlign rely
    // on those of their enums likewise.
    return static_cast<qro_write::AnchorValue::TYPE>(frame_->GetFrame().GetHorizontalAnchor());
}

qro_write::AnchorValue::TYPE FloatingFrameLayout::GetVAnchor() const {
    using qro_write::AnchorValue;
    // PARAGRAPH makes IsAnchoredToText true, so an inline frame that names the page still depends
    // on where its paragraph stands.
    const Frame& frame = frame_->GetFrame();
    // In line means where the paragraph stands, whatever else the frame names.
    return frame.GetYAlignment() == AnchorValue::Y_INLINE
               ? AnchorValue::PARAGRAPH
               : static_cast<AnchorValue::TYPE>(frame.GetVerticalAnchor());
}

FloatingLayoutValue::HAlign FloatingFrameLayout::GetHAlign() const {
    return static_cast<FloatingLayoutValue::HAlign>(frame_->GetFrame().GetXAlignment());
}

FloatingLayoutValue::VAlign FloatingFrameLayout::GetVAlign() const {
    return static_cast<FloatingLayoutValue::VAlign>(frame_->GetFrame().GetYAlignment());
}

float FloatingFrameLayout::GetHPos() const {
    return frame_->GetFrame().GetX();
}

float FloatingFrameLayout::GetVPos() const {
    return frame_->GetFrame().GetY();
}

bool FloatingFrameLayout::IsLocked() const {
    return frame_->GetFrame().GetAnchorLock();
}

bool FloatingFrameLayout::IsDropCap() const {
    return frame_->GetFrame().GetDropCap() != Frame::DROP_CAP_NONE;
}

float FloatingFrameLayout::GetObjectWidth() const {
    return frame_->GetWidth();
}

float FloatingFrameLayout::GetObjectHeight() const {
    return frame_->GetHeight();
}

}  // namespace qro_write_ctrl
