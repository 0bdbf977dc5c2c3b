#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "common/graphics/Path.h"
#include "common/graphics/Rect.h"

namespace qro_drawing {
class AutoShape;
}

namespace qro_drawing_filter {

// A part of an outline that is filled and stroked by itself.
struct DrawnFigure {
    std::unique_ptr<qro_graphics::Path> path;
    bool isFilled = true;
    bool isStroked = true;
};

// What the commands of a shape's own outline draw: lines and curves only, without formulas.
struct DrawnOutline {
    // In which the figures count.
    qro_graphics::Rect space;
    std::vector<DrawnFigure> figures;
};

// Nothing for a shape without an outline.
std::optional<DrawnOutline> DrawOutline(const qro_drawing::AutoShape& shape);

}  // namespace qro_drawing_filter
