#pragma once

#include "write/ctrl/layout/floating/FloatingShapeLayout.h"

namespace qro_write_ctrl {

// Lists a floating shape with its place on the page.
class FloatingShapeLayoutRef final : public qro_ctrl::AbstractLayout {
public:
    // The layout belongs to its page or cell.
    explicit FloatingShapeLayoutRef(FloatingShapeLayout& layout) : layout_(layout) {}
    FloatingShapeLayoutRef(const FloatingShapeLayoutRef&) = default;

    FloatingShapeLayoutRef* Clone() const override { return new FloatingShapeLayoutRef(*this); }
    int GetPos() const override { return layout_.GetPos(); }
    int GetSize() const override { return layout_.GetSize(); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::FLOATING_SHAPE_REF; }
    const char* GetName() const override { return "FloatingShapeLayoutRef"; }
    qro_text::Node* GetNode() const override { return layout_.GetNode(); }

    FloatingShapeLayout& GetFloatingShapeLayout() const { return layout_; }

private:
    FloatingShapeLayout& layout_;
};

}  // namespace qro_write_ctrl
