/*
 * Splits selected cells of a table, down into rows or across into columns. SplitRow takes the
 * first selected cell: one merged over several rows is divided among those rows, a plain one gets
 * new rows below it. SplitCell divides the selected cells side by side. Both paths change matrix_
 * first and end with Write(), so a split that fails early returns before that call.
 */
#include "write/ctrl/editing/tables/TableStructureModifier.h"

#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"

namespace qro_write_ctrl {

using qro_write::CellFormat;

bool TableStructureModifier::SplitRow(int rowCount) {
    // Expects a selected cell, as the search below has no other end.
    const int rowIndex = matrix_.GetSelectedRows().front();
    const std::vector<Cell>& cells = matrix_.rows[rowIndex].cells;
    int cellIndex = 0;
    while (!cells[cellIndex].selected)
        ++cellIndex;
    const int count = matrix_.GetCountVmerge(rowIndex, cells[cellIndex]);
    if (cells[cellIndex].vMerge == CellFormat::MERGE_CONTINUE)
        return false;
    return count > 1 ? SplitMergedCell(rowIndex, cellIndex, count, rowCount)
                     : SplitPlainCell(rowIndex, cellIndex, rowCount);
}

bool TableStructureModifier::SplitMergedCell(int rowIndex, int cellIndex, int count, int rowCount) {
    // The parts must share the rows evenly: 6 rows in 2 parts give a height of 3, with restarts at
    // indexes 0 and 3. More parts than rows fail here too (2 % 3 is 2), so height is at least 1.
    if (count % rowCount != 0)
        return false;
    const int height = count / rowCount;
    Cell* cell = &matrix_.rows[rowIndex].cells[cellIndex];
    for (int index = 0; index < count; ++index) {
        // Looked up before vMerge changes, since the search is given the cell itself.
        Cell* next = matrix_.FindContinuation(rowIndex + index, *cell);
        cell->selected = index % height == 0;
        if (height == 1)
            cell->vMerge = CellFormat::MERGE_NONE;
        else
            cell->vMerge = cell->selected ? CellFormat::MERGE_RESTART : CellFormat::MERGE_CONTINUE;
        cell = next;
    }
    return Write();
}

// The other cells of the row grow over the new rows.
bool TableStructureModifier::SplitPlainCell(int rowIndex, int cellIndex, int rowCount) {
    Row below = matrix_.rows[rowIndex];
    for (size_t index = 0; index < below.cells.size(); ++index) {
        int& vMerge = matrix_.rows[rowIndex].cells[index].vMerge;
        const bool isSplit = static_cast<int>(index) == cellIndex;
        if (isSplit)
            vMerge = CellFormat::MERGE_NONE;
        else if (vMerge == CellFormat::MERGE_NONE)
            vMerge = CellFormat::MERGE_RESTART;
        // The split cell stays unmerged in the new rows, while its neighbours go on from the row
        // above.
        below.cells[index].vMerge = isSplit ? CellFormat::MERGE_NONE : CellFormat::MERGE_CONTINUE;
    }
    if (!InsertRow(rowIndex + 1, rowCount - 1, below))
        return false;
    for (int row = rowIndex + 1; row < rowIndex + rowCount; ++row) {
        std::vector<Cell>& cells = matrix_.rows[row].cells;
        for (size_t index = 0; index < cells.size(); ++index)
            cells[index].selected = static_cast<int>(index) == cellIndex;
    }
    return Write();
}

bool TableStructureModifier::SplitCell(int columnCount) {
    matrix_.SelectContinuations();
    for (Row& row : matrix_.rows) {
        // From right to left, so that added cells don't shift those still to be visited.
        for (int index = static_cast<int>(row.cells.size()) - 1; index >= 0; --index) {
            if (!row.cells[index].selected)
                continue;
            row.cells[index].width /= static_cast<float>(columnCount);
            // A copy, because row.cells grows. A width of 300 in 3 parts leaves 100 here and adds
            // two cells of 100.
            const Cell cell = row.cells[index];
            AddCells(row, index + 1, cell, columnCount - 1, cell.width);
            // Each part of a merged cell stays merged down the same rows.
            for (int part = 1; part < columnCount; ++part)
                row.cells[index + part].vMerge = cell.vMerge;
        }
    }
    InsertAddedCells();
    return Write();
}

}  // namespace qro_write_ctrl
