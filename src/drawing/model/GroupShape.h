#pragma once

#include <memory>
#include <vector>

#include "drawing/model/Shape.h"

namespace qro_drawing {

// Shapes that move, turn and scale as one. The group owns them.
class GroupShape final : public Shape {
public:
    // Groups are copied, drawn and deleted by recursion. A reader that meets a deeper group takes
    // its shapes into the group above.
    static constexpr int MAX_GROUP_NESTING = 200;

    GroupShape() = default;
    GroupShape(const GroupShape& other);

    GroupShape* Clone() const override { return new GroupShape(*this); }
    int GetTypeInfo() const override { return GROUP_SHAPE; }
    // A group can do what any shape in it can.
    bool IsRotateOK() const override;
    bool IsArrowOK() const override;
    bool IsFillOK() const override;
    bool IsStrokeOK() const override;
    bool IsShadowOK() const override;
    bool IsAdjustable() const override;

    int GetChildCount() const { return static_cast<int>(children_.size()); }
    // In drawing order; null for a position that holds none.
    Shape* GetChild(int index) const;
    // Adopts the shape as its last child.
    void AddChild(Shape* child);
    // The shape is then the caller's, though it still names this group as its parent. Null when no
    // child has the id.
    Shape* RemoveChild(int shapeId);
    // Adopts these shapes in place of the children, which are then the caller's.
    void SetChildren(const std::vector<Shape*>& children);

    // clang-format off
    // The rectangle that the children's bounds are given in; it fills the bounds of the group.
    QRO_FORMAT_FIELD(ShapeBounds, ChildBounds, childBounds_, {})
    // clang-format on

    std::vector<std::unique_ptr<Shape>> children_;
};

}  // namespace qro_drawing
