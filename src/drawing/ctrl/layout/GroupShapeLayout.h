#pragma once

#include "drawing/ctrl/layout/ShapeLayout.h"

namespace qro_drawing_ctrl {

// The layout of a group. Its children are the layouts of its members.
class GroupShapeLayout final : public ShapeLayout {
public:
    explicit GroupShapeLayout(const qro_drawing::Shape& shape) : ShapeLayout(shape) {}
    GroupShapeLayout(const GroupShapeLayout&) = default;

    GroupShapeLayout* Clone() const override { return new GroupShapeLayout(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::GROUP_SHAPE; }
    const char* GetName() const override { return "GroupShapeLayout"; }
    bool MakeTextboxLayout(LayoutContext& context) override;

protected:
    void MakeLayout(LayoutContext& context, qro_graphics::Point scale) override;
};

}  // namespace qro_drawing_ctrl
