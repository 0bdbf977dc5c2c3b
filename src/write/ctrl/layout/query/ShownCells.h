#pragma once

#include <vector>

#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

namespace qro_ctrl {
class AbstractLayout;
}

namespace qro_write_ctrl {

class FloatingContainerLayout;

// A cell that a table shows on a page, or the piece of one. Its place is relative to the part of
// the table that stands there.
struct ShownCell {
    FloatingContainerLayout* layout;
    qro_graphics::Rect bounds;
    bool isRepeated;  // it stands in the header that the table shows on every page
};

// All of them, row by row, for a reference to a table or to a part of one. A merged cell is listed
// once, with the place that it covers.
std::vector<ShownCell> FindShownCells(const qro_ctrl::AbstractLayout& table);

// Sorts cells by how many rows, and then how far along the row, they are away from a place.
void SortByDistance(std::vector<ShownCell>& cells, const qro_graphics::Point& place);

}  // namespace qro_write_ctrl
