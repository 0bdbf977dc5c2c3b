#include "drawing/ctrl/layout/GroupShapeLayout.h"

#include <memory>

#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/model/GroupShape.h"

namespace qro_drawing_ctrl {

void GroupShapeLayout::MakeLayout(LayoutContext& context, qro_graphics::Point scale) {
    ApplyShapeBounds(scale);
    const auto& group = static_cast<const qro_drawing::GroupShape&>(GetShape());
    const qro_drawing::ShapeBounds& space = group.GetChildBounds();
    const float scaleX = space.width != 0 ? GetWidth() / space.width : scale.x;
    const float scaleY = space.height != 0 ? GetHeight() / space.height : scale.y;
    for (int index = 0; index < group.GetChildCount(); ++index) {
        const qro_drawing::Shape& shape = *group.GetChild(index);
        std::unique_ptr<ShapeLayout> member;
        if (shape.AsGroupShape())
            member = std::make_unique<GroupShapeLayout>(shape);
        else
            member = std::make_unique<AutoShapeLayout>(shape);
        const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
        member->Layout(context, scaleX * bounds.width, scaleY * bounds.height);
        member->SetX(scaleX * (bounds.x - space.x));
        member->SetY(scaleY * (bounds.y - space.y));
        const bool isLinked =
            shape.GetPreviousLinkedTextBox() >= 0 || shape.GetNextLinkedTextBox() >= 0;
        if (isLinked && context.shapeLayouts)
            context.shapeLayouts->AddMemberLayout(shape, *member);
        AddChild(member.release());
    }
}

bool GroupShapeLayout::MakeTextboxLayout(LayoutContext& context) {
    for (int index = 0; index < GetChildCount(); ++index) {
        if (static_cast<ShapeLayout*>(GetChild(index))->MakeTextboxLayout(context))
            return true;
    }
    return false;
}

}  // namespace qro_drawing_ctrl
