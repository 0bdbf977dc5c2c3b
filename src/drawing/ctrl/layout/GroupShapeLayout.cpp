/*
 * Lays out a group by laying out its members, which may be groups themselves, and moving each to
 * where the scaled, flipped and turned group shows it. Scale and placement pass down the tree,
 * while the drawn area comes back up: the group's extents are united from those of its placed
 * members. Hit tests and text layout are handed on to the members too.
 */
#include "drawing/ctrl/layout/GroupShapeLayout.h"

#include <algorithm>
#include <memory>

#include "common/graphics/TransformUtil.h"
#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/model/GroupShape.h"

namespace qro_drawing_ctrl {

using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

// All that a shape draws, where its frame stands.
Rect GetTotalRect(const ShapeLayout& layout) {
    const qro_graphics::Insets& extent = layout.GetRenderingExtent();
    return {layout.GetX() - extent.left, layout.GetY() - extent.top,
            extent.left + layout.GetWidth() + extent.right,
            extent.top + layout.GetHeight() + extent.bottom};
}

Rect Unite(const Rect& a, const Rect& b) {
    const float left = std::min(a.x, b.x);
    const float top = std::min(a.y, b.y);
    return {left, top, std::max(a.x + a.width, b.x + b.width) - left,
            std::max(a.y + a.height, b.y + b.height) - top};
}

}  // namespace

void GroupShapeLayout::MakeLayout(LayoutContext& context, Point scale, const Placement& placement) {
    ApplyShapeBounds(scale);
    FormatResolveHandler* const formats = context.GetFormatResolveHandler();
    // Without formats the group keeps its bounds and gets no members.
    if (!formats)
        return;
    const auto& group = static_cast<const qro_drawing::GroupShape&>(GetShape());
    const qro_drawing::ShapeBounds& space = group.GetChildBounds();
    // Members are measured in the group's own child space: if that is 2000 wide and the group is
    // 1000, they shrink by 0.5. A space without width or height takes the outer scale instead of
    // dividing by zero.
    const Point memberScale(space.width != 0 ? GetWidth() / space.width : scale.x,
                            space.height != 0 ? GetHeight() / space.height : scale.y);
    // The members turn with the group, so its rotation is added for them. The group's own property
    // layouts below get the rotation without it.
    Placement own = GetOwnPlacement(placement);
    own.rotation += group.GetRotation();

    for (int index = 0; index < group.GetChildCount(); ++index) {
        const qro_drawing::Shape& shape = *group.GetChild(index);
        std::unique_ptr<ShapeLayout> member;
        if (shape.AsGroupShape())
            member = std::make_unique<GroupShapeLayout>(shape);
        else
            member = std::make_unique<AutoShapeLayout>(shape);
        member->MakeLayout(context, memberScale, own);
        // Must follow MakeLayout, which for a nested group sets x and y from the unturned bounds
        // and would undo the move.
        PlaceMember(*member, memberScale, own);
        const bool isLinked =
            shape.GetPreviousLinkedTextBox() >= 0 || shape.GetNextLinkedTextBox() >= 0;
        if (isLinked && context.shapeLayouts)
            context.shapeLayouts->AddMemberLayout(shape, *member);
        AddChild(member.release());
    }

    ShapePropertyLayouts layouts(group, {placement.rotation, own.flipHorizontal, own.flipVertical});
    // Needs all members in place. The property layouts and then the rendering extent are set
    // before ApplyLayoutExtent, because it reads both.
    const Rect drawn = GetDrawnRect();
    layouts.MakeDefault(drawn);
    SetPropertyLayouts(layouts);
    ApplyRenderingExtent(drawn);
    ApplyLayoutExtent(formats->GetLine());
}

// Moves the centre, which stays put when the member turns about it, and then sets the unturned
// frame around it. In a group 1000 wide, a centre at 200 is flipped to 800. Flips come before the
// rotation, both about the middle of the group.
void GroupShapeLayout::PlaceMember(ShapeLayout& member, Point scale,
                                   const Placement& placement) const {
    const auto& group = static_cast<const qro_drawing::GroupShape&>(GetShape());
    const qro_drawing::ShapeBounds& bounds = member.GetShape().GetBounds();
    const Point middle(GetWidth() / 2, GetHeight() / 2);
    Point centre((bounds.x - group.GetChildBounds().x + bounds.width / 2) * scale.x,
                 (bounds.y - group.GetChildBounds().y + bounds.height / 2) * scale.y);
    if (placement.flipHorizontal)
        centre.x = 2 * middle.x - centre.x;
    if (placement.flipVertical)
        centre.y = 2 * middle.y - centre.y;
    qro_graphics::TransformUtil::Rotate(&centre, &centre, placement.rotation, 1, middle);
    member.SetX(centre.x - bounds.width * scale.x / 2);
    member.SetY(centre.y - bounds.height * scale.y / 2);
}

Rect GroupShapeLayout::GetDrawnRect() const {
    const bool isDiagram = GetShape().GetDiagram();
    // Starts from the first member, so that empty space in the group's frame doesn't count. A
    // diagram includes its frame, and a group without members has nothing else.
    Rect drawn = isDiagram || GetChildCount() == 0 ? Rect(0, 0, GetWidth(), GetHeight())
                                                   : GetTotalRect(*GetMember(0));
    for (int index = 0; index < GetChildCount(); ++index)
        drawn = Unite(drawn, GetTotalRect(*GetMember(index)));
    return drawn;
}

bool GroupShapeLayout::MakeTextboxLayout(LayoutContext& context) {
    for (int index = 0; index < GetChildCount(); ++index) {
        // The cast holds because MakeLayout adds only shape layouts as children. The search ends
        // at the first member that has text.
        if (static_cast<ShapeLayout*>(GetChild(index))->MakeTextboxLayout(context))
            return true;
    }
    return false;
}

bool GroupShapeLayout::IsContains(const Point& point, float zoom) const {
    for (int index = 0; index < GetChildCount(); ++index) {
        const ShapeLayout& member = *GetMember(index);
        // Members expect points from the corner of their own frame. A point in a gap between
        // members misses the group.
        if (member.IsContains(point - Point(member.GetX(), member.GetY()), zoom))
            return true;
    }
    return false;
}

}  // namespace qro_drawing_ctrl
