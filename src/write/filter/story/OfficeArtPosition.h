#pragma once

#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_write_filter {

// DOC and RTF files number the same ways for text to flow around a shape. Another number leaves the
// shape as it is.
void SetWrapType(int code, bool isBehindText, qro_write::ShapePosition& position);
void SetWrapSide(int code, qro_write::ShapePosition& position);
// The number that stands for how text flows around the shape.
int GetWrapTypeCode(const qro_write::ShapePosition& position);

// What the properties of a binary drawing say about the place of its shape, but for the offsets.
void SetPosition(const qro_drawing_filter::OfficeArtAnchor& anchor,
                 qro_write::ShapePosition& position);
// The other way round. Files count from the margin where they don't know what a position is
// relative to.
void FillAnchor(const qro_write::ShapePosition& position,
                qro_drawing_filter::OfficeArtAnchor& anchor);

}  // namespace qro_write_filter
