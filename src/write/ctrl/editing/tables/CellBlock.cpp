/*
 * Decides whether the selected cells can be merged and answers the box around them. The box is
 * measured first, in columns of the grid and not in cell numbers, because rows can divide the grid
 * differently. Each row is then held against it, unless the whole table is selected.
 */
#include "write/ctrl/editing/tables/CellBlock.h"

#include <algorithm>

namespace qro_write_ctrl {

using qro_write::CellFormat;

namespace {

bool isSelected(const TableMatrix::Cell& cell) {
    return cell.selected;
}

// A row's selected cells have to fill the columns of the block.
bool fills(const TableMatrix::Row& row, const CellBlock& block) {
    // The selected cells must be one unbroken run. For columns 2 to 5, cells 2–3 and 3–5 fit; a
    // gap between them or a cell that ends at 6 doesn't. A row with none selected fails before
    // std::prev is reached.
    const auto first = std::find_if(row.cells.begin(), row.cells.end(), isSelected);
    const auto end = std::find_if_not(first, row.cells.end(), isSelected);
    return first != end && first->start == block.firstColumn &&
           std::prev(end)->end == block.endColumn && std::none_of(end, row.cells.end(), isSelected);
}

bool isWholeTable(const TableMatrix& matrix) {
    return std::all_of(matrix.rows.begin(), matrix.rows.end(), [](const auto& row) {
        return std::all_of(row.cells.begin(), row.cells.end(), isSelected);
    });
}

}  // namespace

std::optional<CellBlock> ResolveForMerge(const TableMatrix& matrix) {
    const std::vector<int> rows = matrix.GetSelectedRows();
    if (rows.empty())
        return std::nullopt;
    // The columns start out reversed, so the first selected cell sets both.
    CellBlock block{rows.front(), rows.back() + 1, static_cast<int>(matrix.columns.size()), 0};
    for (int index : rows) {
        for (const TableMatrix::Cell& cell : matrix.rows[index].cells) {
            if (!cell.selected)
                continue;
            block.firstColumn = std::min(block.firstColumn, cell.start);
            block.endColumn = std::max(block.endColumn, cell.end);
        }
    }
    // Comes before the checks, as rows of a whole table may begin and end at different columns.
    if (isWholeTable(matrix))
        return block;
    const std::vector<TableMatrix::Cell>& top = matrix.rows[block.firstRow].cells;
    // A continued cell in the top row belongs to a merge that begins above the block.
    const bool isCut = std::any_of(top.begin(), top.end(), [](const TableMatrix::Cell& cell) {
        return cell.selected && cell.vMerge == CellFormat::MERGE_CONTINUE;
    });
    const bool isRectangle =
        std::all_of(matrix.rows.begin() + block.firstRow, matrix.rows.begin() + block.endRow,
                    [&block](const TableMatrix::Row& row) { return fills(row, block); });
    return isRectangle && !isCut ? std::optional(block) : std::nullopt;
}

}  // namespace qro_write_ctrl
