#pragma once

#include <optional>

#include "write/ctrl/editing/tables/TableMatrix.h"

namespace qro_write_ctrl {

// Selected cells that form a rectangle.
struct CellBlock {
    int firstRow;  // and the one behind the last
    int endRow;
    int firstColumn;  // of the grid, likewise
    int endColumn;
};

// The selected cells, if they can become one: a rectangle that cuts through no merged cell, or the
// whole table.
std::optional<CellBlock> ResolveForMerge(const TableMatrix& matrix);

}  // namespace qro_write_ctrl
