#include "drawing/ctrl/layout/ShapeLayout.h"

#include "drawing/model/Shape.h"

namespace qro_drawing_ctrl {

ShapeLayout::ShapeLayout(const qro_drawing::Shape& shape) : CompositeLayout(1), shape_(&shape) {}

void ShapeLayout::Layout(LayoutContext& context, float width, float height) {
    const qro_drawing::ShapeBounds& own = shape_->GetBounds();
    MakeLayout(context, {own.width > 0 ? width / own.width : 1,
                         own.height > 0 ? height / own.height : 1});
}

void ShapeLayout::ApplyShapeBounds(qro_graphics::Point scale) {
    const qro_drawing::ShapeBounds& own = shape_->GetBounds();
    SetBounds({scale.x * own.x, scale.y * own.y, scale.x * own.width, scale.y * own.height});
}

}  // namespace qro_drawing_ctrl
