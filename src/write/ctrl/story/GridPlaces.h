#pragma once

#include <vector>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The grid columns that a cell covers, counted from the left as the table is seen.
struct GridPlace {
    qro_write::CellNode* cell;
    int start;
    int end;
    int vMerge;  // a CellLayoutInfo::Merge
};

// The places of all cells of a row, as its formats say. The table's grid may have fewer columns.
std::vector<GridPlace> FindGridPlaces(const qro_write::FormatManager& formats,
                                      const qro_write::RowNode& row, bool rightToLeft);

// How many columns the row covers, with those that it leaves free at its ends.
int CountGridColumns(const qro_write::FormatManager& formats, const qro_write::RowNode& row);

}  // namespace qro_write_ctrl
