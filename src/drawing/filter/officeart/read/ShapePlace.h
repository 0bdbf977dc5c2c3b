#pragma once

#include "common/graphics/Rect.h"
#include "drawing/model/ShapeValue.h"

namespace qro_drawing {
class Shape;
}

namespace qro_drawing_filter {

class OfficeArtProperties;

// The type of a shape that may bring its own outline.
inline constexpr int NOT_PRIMITIVE = 100;

// A type that files give a shape with these properties, up to the text box.
qro_drawing::ShapeValue::ShapeType GetShapeType(int type, const OfficeArtProperties& properties);

// From the units of a group to its size. An axis along which the group has no extent keeps its
// units.
void ScaleToGroup(const qro_graphics::Rect& space, const qro_graphics::Rect& group,
                  qro_graphics::Rect& bounds);

// Gives the shape the bounds that a file stores: those of shapes that lie on their sides are as
// they are seen. The members of a group are measured in them.
void SetStoredBounds(qro_graphics::Rect bounds, qro_drawing::Shape& shape);

}  // namespace qro_drawing_filter
