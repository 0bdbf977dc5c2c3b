/*
 * Declares the floating object that wraps a text frame, and fixes the answers that are the same
 * for all frames. It owns the FrameLayout, so deleting this object deletes the frame, too. What
 * depends on the frame's format is looked up there at each call.
 */
#pragma once

#include <memory>

#include "write/ctrl/layout/floating/FloatingLayout.h"

namespace qro_write_ctrl {

class FrameLayout;

// A text frame beside the text.
class FloatingFrameLayout final : public FloatingLayout {
public:
    // Takes ownership of the frame.
    explicit FloatingFrameLayout(FrameLayout* frame);
    // Defined in the source file, because unique_ptr needs the complete FrameLayout to delete it,
    // and here the class is only declared.
    ~FloatingFrameLayout() override;

    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::FLOATING_FRAME; }
    const char* GetName() const override { return "FloatingFrameLayout"; }
    // That of the first paragraph or table.
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return true; }

    void ScanChildren(qro_ctrl::LayoutScanner& scanner) override;
    using FloatingLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;
    FloatingLayoutValue::WrapType GetWrapType() const override;
    FloatingLayoutValue::WrapText GetWrapText() const override;
    float GetLeftSpace() const override;
    float GetTopSpace() const override;
    float GetRightSpace() const override;
    float GetBottomSpace() const override;
    qro_write::AnchorValue::TYPE GetHAnchor() const override;
    qro_write::AnchorValue::TYPE GetVAnchor() const override;
    FloatingLayoutValue::HAlign GetHAlign() const override;
    FloatingLayoutValue::VAlign GetVAlign() const override;
    // GetHPos and GetVPos are therefore plain distances, the X and Y of the frame's format.
    FloatingLayoutValue::PosType GetHPosType() const override {
        return FloatingLayoutValue::POS_DISTANCE;
    }
    FloatingLayoutValue::PosType GetVPosType() const override {
        return FloatingLayoutValue::POS_DISTANCE;
    }
    float GetHPos() const override;
    float GetVPos() const override;
    int GetZIndex() const override { return -1; }
    bool AllowOverlap() const override { return true; }
    bool AllowInCell() const override { return false; }
    bool IsHidden() const override { return false; }
    bool IsLocked() const override;
    // Fits GetWrapType, which gives only square or top and bottom, never behind or in front of the
    // text.
    bool IsContentLayer() const override { return true; }
    // A gap of 900 beside the frame stays empty, one of 1000 can take text.
    float GetBlankWidth() const override { return 1000; }

    // Lent to the caller: the frame stays owned here.
    FrameLayout* GetFrameLayout() const { return frame_.get(); }
    bool IsDropCap() const;
    float GetObjectWidth() const;
    float GetObjectHeight() const;

private:
    std::unique_ptr<FrameLayout> frame_;
};

}  // namespace qro_write_ctrl
