#pragma once

#include "drawing/ctrl/layout/ShapeLayout.h"

namespace qro_drawing_ctrl {

// The layout of a group. Its children are the layouts of its members, which stand in its frame.
class GroupShapeLayout final : public ShapeLayout {
public:
    explicit GroupShapeLayout(const qro_drawing::Shape& shape) : ShapeLayout(shape) {}
    GroupShapeLayout(const GroupShapeLayout&) = default;

    GroupShapeLayout* Clone() const override { return new GroupShapeLayout(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::GROUP_SHAPE; }
    const char* GetName() const override { return "GroupShapeLayout"; }

    void MakeLayout(LayoutContext& context, qro_graphics::Point scale,
                    const Placement& placement) override;
    bool MakeTextboxLayout(LayoutContext& context) override;
    bool IsContains(const qro_graphics::Point& point, float zoom) const override;

    const ShapeLayout* GetMember(int index) const {
        return static_cast<const ShapeLayout*>(GetChild(index));
    }

private:
    // Moves a member from where the group's file has it to where the turned group shows it.
    void PlaceMember(ShapeLayout& member, qro_graphics::Point scale,
                     const Placement& placement) const;
    qro_graphics::Rect GetDrawnRect() const;
};

}  // namespace qro_drawing_ctrl
