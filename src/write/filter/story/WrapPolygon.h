#pragma once

#include <array>
#include <memory>
#include <vector>

#include "common/graphics/Point.h"

namespace qro_drawing {
class ShapePath;
}

namespace qro_write_filter {

// The corners that text wraps around, x first; a shape measures 21600 each way. Fewer than three
// make no outline, and give none.
std::vector<std::array<int, 2>> GetWrapPoints(const qro_drawing::ShapePath* polygon);

// The outline through these corners; null without any.
std::shared_ptr<const qro_drawing::ShapePath> MakeWrapPolygon(
    const std::vector<qro_graphics::Point>& corners);

}  // namespace qro_write_filter
