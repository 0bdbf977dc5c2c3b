#pragma once

namespace qro_drawing {
class FormatManager;
class Shape;
}  // namespace qro_drawing

namespace qro_drawing_filter {

class Blips;
class OfficeArtProperties;
struct OfficeArtAnchor;

// Gives a shape the formats, the outline and the rotation that all of its properties together say.
// Its type and how it is mirrored must be known. These functions know nothing of records: whatever
// format names properties like binary drawings can call them.
void ApplyProperties(const OfficeArtProperties& properties, const Blips& blips,
                     const qro_drawing::FormatManager& formats, qro_drawing::Shape& shape);

// What the properties say for the document that holds the shape.
void ReadAnchor(const OfficeArtProperties& properties, OfficeArtAnchor& anchor);

}  // namespace qro_drawing_filter
