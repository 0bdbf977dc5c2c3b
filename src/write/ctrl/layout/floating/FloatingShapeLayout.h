#pragma once

#include <memory>
#include <span>
#include <vector>

#include "write/ctrl/layout/floating/FloatingLayout.h"

namespace qro_drawing_ctrl {
class ShapeLayout;
}
namespace qro_write {
class ShapeNode;
}

namespace qro_write_ctrl {

class LayoutParamContext;

// A floating shape, with room for its effects.
class FloatingShapeLayout final : public FloatingLayout {
public:
    // The shape's layout belongs to the view, which may replace it while this page still shows it:
    // a header's shape can have another size on pages of another size.
    FloatingShapeLayout(qro_write::ShapeNode& node, qro_drawing_ctrl::ShapeLayout* shapeLayout,
                        std::shared_ptr<qro_ctrl::AbstractLayout> owned = nullptr);

    int GetPos() const override;
    int GetSize() const override { return 1; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::FLOATING_SHAPE; }
    const char* GetName() const override { return "FloatingShapeLayout"; }
    qro_text::Node* GetNode() const override;

    void ScanChildren(qro_ctrl::LayoutScanner& scanner) override;
    using AbstractLayout::Contains;
    // Whether a point touches what is drawn, not just the room for it.
    bool Contains(qro_ctrl::V2MParam& param) override;
    // Answers a query about the shape itself, or about its text.
    void ModelToView(qro_ctrl::M2VParam& param) override;
    FloatingLayoutValue::WrapType GetWrapType() const override;
    FloatingLayoutValue::WrapText GetWrapText() const override;
    float GetRenderingExtentLeft() const override;
    float GetRenderingExtentTop() const override;
    float GetRenderingExtentRight() const override;
    float GetRenderingExtentBottom() const override;
    float GetLayoutExtentLeft() const override;
    float GetLayoutExtentTop() const override;
    float GetLayoutExtentRight() const override;
    float GetLayoutExtentBottom() const override;
    float GetLeftSpace() const override;
    float GetTopSpace() const override;
    float GetRightSpace() const override;
    float GetBottomSpace() const override;
    qro_write::AnchorValue::TYPE GetHAnchor() const override;
    qro_write::AnchorValue::TYPE GetVAnchor() const override;
    FloatingLayoutValue::HAlign GetHAlign() const override;
    FloatingLayoutValue::VAlign GetVAlign() const override;
    FloatingLayoutValue::PosType GetHPosType() const override;
    FloatingLayoutValue::PosType GetVPosType() const override;
    float GetHPos() const override;
    float GetVPos() const override;
    int GetZIndex() const override;
    bool AllowOverlap() const override;
    bool AllowInCell() const override;
    bool IsHidden() const override;
    bool IsLocked() const override;
    bool IsContentLayer() const override;
    float GetBlankWidth() const override { return 355; }

    // Tells a query, which stands at the container, about the shape.
    void InformShape(LayoutParamContext& context) const;

    qro_write::ShapeNode& GetShapeNode() const { return node_; }
    // May be null.
    qro_drawing_ctrl::ShapeLayout* GetShapeLayout() const { return shapeLayout_; }

private:
    qro_write::ShapeNode& node_;
    qro_drawing_ctrl::ShapeLayout* shapeLayout_;
    std::shared_ptr<qro_ctrl::AbstractLayout> owned_;
};

// Replaces a list by these layouts, as they are stacked: the lowest comes first.
void fillZOrderedFloatingLayoutList(std::span<FloatingShapeLayout* const> layouts,
                                    std::vector<FloatingShapeLayout*>& ordered);

}  // namespace qro_write_ctrl
