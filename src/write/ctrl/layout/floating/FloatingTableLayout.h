#pragma once

#include <memory>

#include "write/ctrl/layout/floating/FloatingLayout.h"

namespace qro_write {
class TablePosition;
}

namespace qro_write_ctrl {

class TableLayout;

// A table beside the text, or the part of one that stands on a page.
class FloatingTableLayout final : public FloatingLayout {
public:
    // Takes ownership of the TableLayoutRef or CrossTableLayoutRef. One that goes on from an earlier
    // page looks at its predecessor only while it is filled.
    explicit FloatingTableLayout(qro_ctrl::AbstractLayout* reference);
    ~FloatingTableLayout() override;

    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::FLOATING_TABLE; }
    const char* GetName() const override { return "FloatingTableLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

    void ScanChildren(qro_ctrl::LayoutScanner& scanner) override;
    using FloatingLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;
    FloatingLayoutValue::WrapType GetWrapType() const override {
        return FloatingLayoutValue::WRAP_SQUARE;
    }
    FloatingLayoutValue::WrapText GetWrapText() const override {
        return FloatingLayoutValue::TEXT_BOTH_SIDES;
    }
    float GetLeftSpace() const override;
    float GetTopSpace() const override;
    float GetRightSpace() const override;
    float GetBottomSpace() const override;
    qro_write::AnchorValue::TYPE GetHAnchor() const override;
    qro_write::AnchorValue::TYPE GetVAnchor() const override;
    FloatingLayoutValue::HAlign GetHAlign() const override;
    FloatingLayoutValue::VAlign GetVAlign() const override;
    FloatingLayoutValue::PosType GetHPosType() const override {
        return FloatingLayoutValue::POS_DISTANCE;
    }
    FloatingLayoutValue::PosType GetVPosType() const override {
        return FloatingLayoutValue::POS_DISTANCE;
    }
    float GetHPos() const override;
    float GetVPos() const override;
    int GetZIndex() const override { return -1; }
    bool AllowOverlap() const override { return GetInHeaderFooter() || allowOverlap_; }
    bool AllowInCell() const override { return true; }
    bool IsHidden() const override { return false; }
    bool IsLocked() const override { return false; }
    bool IsContentLayer() const override { return true; }
    float GetBlankWidth() const override { return 257; }

    void SetAllowOverlap(bool allow) { allowOverlap_ = allow; }
    float GetLeftIndent() const { return leftIndent_; }
    void SetLeftIndent(float indent) { leftIndent_ = indent; }

    // The TableLayoutRef or CrossTableLayoutRef.
    qro_ctrl::AbstractLayout* GetReference() const { return reference_.get(); }
    // The whole table.
    TableLayout* GetTableLayout() const;
    // Whether the table goes on on a later page.
    bool IsCrossed() const;

private:
    // The defaults for a table that has lost its position.
    const qro_write::TablePosition& GetTablePosition() const;

    std::unique_ptr<qro_ctrl::AbstractLayout> reference_;
    float leftIndent_ = 0;
    bool allowOverlap_ = false;
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
