#pragma once

#include <optional>

#include "common/shapes/FillFormat.h"
#include "common/shapes/LineFormat.h"
#include "drawing/model/ShapeValue.h"

namespace qro_drawing_filter {

// What the elements of an open shape, or of a shape type, have said about its paint. Shapes begin
// with a copy of that of their type.
struct VMLShapeInfo {
    std::optional<qro_common::FillFormat> fill;
    std::optional<qro_common::LineFormat> line;
    bool filled = true;
    bool stroked = true;
    // Of a shape type only.
    qro_drawing::ShapeValue::ShapeType type = qro_drawing::ShapeValue::CUSTOM;

    // Begin a format when there is none.
    qro_common::FillFormat& GetFill() { return fill ? *fill : fill.emplace(); }
    qro_common::LineFormat& GetLine() { return line ? *line : line.emplace(); }
};

}  // namespace qro_drawing_filter
