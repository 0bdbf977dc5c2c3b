#pragma once

#include <vector>

namespace qro_write_ctrl {

// Finds the grid for the rows of a table. Edges of different rows that nearly meet become one line
// of the grid; those of one row never do, so that each cell keeps a column.
class GridFitter {
public:
    // For each row, from the left: where its first cell begins, and where each cell ends, in twips.
    explicit GridFitter(const std::vector<std::vector<float>>& rows);

    // The widths of the grid columns, in whole twips.
    std::vector<float> GetWidths() const;
    // For each edge of a row how many grid columns stand before it.
    const std::vector<int>& GetColumns(int row) const { return columns_[row]; }

private:
    std::vector<float> lines_{0};
    std::vector<std::vector<int>> columns_;
};

}  // namespace qro_write_ctrl
