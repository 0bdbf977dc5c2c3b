#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/colors/ColorValue.h"
#include "common/graphics/Rect.h"

namespace qro_write_ctrl {

// A stroke that the user has drawn over a page. Lengths are twips.
struct InkStroke {
    qro_graphics::Rect box;
    std::u16string path;  // in a space of 21600 by 21600 over the box; empty for preset shapes
    std::optional<qro_common::ColorValue::ARgb> fill;
    std::optional<qro_common::ColorValue::ARgb> line;
    float lineWidth = 0;
};

struct InkDrawing {
    qro_graphics::Rect box;  // counts from the corner of the view
    std::vector<InkStroke> strokes;
};

// How the host has drawn: in pixels, at a zoom.
struct InkScreen {
    float zoom;
    int resolution;
};

// Reads a drawing as the host writes it: a line that doesn't matter, the box, then a line for each
// stroke. What the fields of a stroke are depends on the type of its shape. Strokes that lack some
// are left out; a drawing without strokes is none.
std::optional<InkDrawing> readInkDrawing(const std::u16string& text, int shapeType,
                                         const InkScreen& screen);

}  // namespace qro_write_ctrl
