#pragma once

namespace qro_drawing {
class AutoShape;
}

namespace qro_drawing_filter {

class OfficeArtProperties;

// Gives the shape the outline that it brings, and the values that adjust a preset one.
void ReadOutline(const OfficeArtProperties& properties, qro_drawing::AutoShape& shape);

}  // namespace qro_drawing_filter
