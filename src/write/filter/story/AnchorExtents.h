#pragma once

#include "write/model/formats/ShapePosition.h"

namespace qro_write {
class Document;
class SectionProperties;
class ShapeNode;
}  // namespace qro_write

namespace qro_write_filter {

// The width of the text in a section's first column, in twips.
float GetColumnWidth(const qro_write::SectionProperties& section);

// How far a shape stands from what its place is measured from, in twips. Programs that don't know
// offsets in percent need them.
struct ShapeOffsets {
    float x = 0;
    float y = 0;
};

// Offsets in percent are parts of the page, its margins or its column, whose sizes are those of the
// section.
ShapeOffsets GetShapeOffsets(const qro_write::Document& document, const qro_write::ShapeNode& node);

// The position of a shape of this size for programs that don't know what stands in the margins of a
// page: it is measured from the page itself. The offsets are twips.
qro_write::ShapePosition MeasureMarginsFromPage(const qro_write::Document& document,
                                                const qro_write::ShapeNode& node, float width,
                                                float height);

}  // namespace qro_write_filter
