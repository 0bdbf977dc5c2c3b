/*
 * Settles the type of a shape and the rectangle it occupies, converting group units and the bounds
 * of shapes that lie on their sides.
 */
#include "drawing/filter/officeart/read/ShapePlace.h"

#include "common/graphics/TransformUtil.h"
#include "drawing/filter/ShapeTurn.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/model/GroupShape.h"

namespace qro_drawing_filter {

using qro_drawing::ShapeValue;
using qro_graphics::Rect;

// A shape that brings points isn't the rectangle that it would be otherwise.
ShapeValue::ShapeType GetShapeType(int type, const OfficeArtProperties& properties) {
    if (type != NOT_PRIMITIVE)
        return static_cast<ShapeValue::ShapeType>(type);
    return properties.Has(OfficeArtId::P_VERTICES) ? ShapeValue::CUSTOM : ShapeValue::RECT;
}

void ScaleToGroup(const Rect& space, const Rect& group, Rect& bounds) {
    if (space.width != 0) {
        // The result is relative to the group's own corner. With a space from 1000 that is 2000
        // wide and a group 500 wide, x = 1500 becomes 500 / 2000 * 500 = 125.
        bounds.x = (bounds.x - space.x) / space.width * group.width;
        bounds.width = bounds.width / space.width * group.width;
    }
    if (space.height != 0) {
        bounds.y = (bounds.y - space.y) / space.height * group.height;
        bounds.height = bounds.height / space.height * group.height;
    }
}

void SetStoredBounds(Rect bounds, qro_drawing::Shape& shape) {
    // The turn is taken from the shape itself, so its rotation must be set before this call.
    // Children are then measured in the bounds after they are turned.
    if (ShapeTurn::Get(shape).LiesOnSide())
        qro_graphics::TransformUtil::Rotate(bounds, 90);
    shape.SetBounds(bounds);
    if (qro_drawing::GroupShape* const group = shape.AsGroupShape())
        group->SetChildBounds({0, 0, bounds.width, bounds.height});
}

}  // namespace qro_drawing_filter
