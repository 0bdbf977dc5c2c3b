#pragma once

#include "common/graphics/Path.h"
#include "drawing/model/ShapeValue.h"

namespace qro_drawing_ctrl {

// Bends the outline of a text into the form that a shape type gives it.
struct WordArtWarpConverter {
    using ShapeType = qro_drawing::ShapeValue::ShapeType;

    // A new path, which is the caller's, with lines in place of curves.
    static qro_graphics::Path* CreateWarpPath(const qro_graphics::Path& text, ShapeType type);
    // Moves a point of a text with these bounds. Types without a form of their own leave it.
    static void ChangeWordArtShape(qro_graphics::Point& point, const qro_graphics::Rect& bounds,
                                   ShapeType type);
};

}  // namespace qro_drawing_ctrl
