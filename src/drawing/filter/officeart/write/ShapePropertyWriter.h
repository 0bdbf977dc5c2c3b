#pragma once

#include "drawing/model/ShapeValue.h"

namespace qro_drawing {
class Shape;
}

namespace qro_drawing_filter {

struct OfficeArtAnchor;
class OfficeArtProperties;
struct PropertySource;

// All that the shape itself has but for the number of its picture. Answers its type in the file,
// which for a group is none.
qro_drawing::ShapeValue::ShapeType WriteProperties(qro_drawing::Shape& shape,
                                                   const PropertySource& source,
                                                   OfficeArtProperties& properties);

// The same for a picture that is drawn with its effects already.
void WriteDrawnPicture(const qro_drawing::Shape& shape, OfficeArtProperties& properties);

// What the document says of a shape that floats over its text.
void WriteAnchor(const OfficeArtAnchor& anchor, OfficeArtProperties& properties);

}  // namespace qro_drawing_filter
