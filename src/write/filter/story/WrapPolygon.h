#pragma once

#include <array>
#include <vector>

namespace qro_drawing {
class ShapePath;
}

namespace qro_write_filter {

// The corners that text wraps around, x first; a shape measures 21600 each way. Fewer than three
// make no outline, and give none.
std::vector<std::array<int, 2>> GetWrapPoints(const qro_drawing::ShapePath* polygon);

}  // namespace qro_write_filter
