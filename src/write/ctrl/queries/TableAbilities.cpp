/*
 * Answers by reading the selected table into a matrix and testing its cells. Nothing is changed
 * here, and without a selected table the answer is false.
 */
#include "write/ctrl/queries/TableAbilities.h"

#include <algorithm>

#include "write/ctrl/editing/tables/CellBlock.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

bool canMergeCells(WriteDocumentSession& session) {
    const int type = session.GetSelection().GetType();
    if ((type != WriteSelection::TABLE && type != WriteSelection::CELLS) ||
        !isTableSelected(session))
        return false;
    const TableMatrix matrix = readSelectedTable(session);
    // One cell alone has nothing to merge with, so this count is tested before the matrix is
    // resolved.
    return matrix.GetSelectedCells().size() > 1 && ResolveForMerge(matrix);
}

// Accepts a text selection too and sets no minimum of cells, unlike canMergeCells.
bool canSplitCells(WriteDocumentSession& session) {
    const int type = session.GetSelection().GetType();
    return (type == WriteSelection::TABLE || type == WriteSelection::CELLS ||
            type == WriteSelection::TEXT) &&
           isTableSelected(session) && ResolveForMerge(readSelectedTable(session));
}

bool canInsertColumns(WriteDocumentSession& session, int maximum) {
    if (!isTableSelected(session))
        return false;
    const TableMatrix matrix = readSelectedTable(session);
    const std::vector<int> selected = matrix.GetSelectedRows();
    if (selected.empty())
        return false;
    // The widest row stands for the table's column count, as rows may differ in their number of
    // cells.
    size_t count = 0;
    for (const TableMatrix::Row& row : matrix.rows)
        count = std::max(count, row.cells.size());
    const std::vector<TableMatrix::Cell>& first = matrix.rows[selected.front()].cells;
    // The selected cells of the first selected row are the columns to add. With a widest row of 5
    // and 2 selected cells the sum is 7, which passes for a maximum of 8 but not for 7.
    count += std::count_if(first.begin(), first.end(),
                           [](const TableMatrix::Cell& cell) { return cell.selected; });
    return static_cast<int>(count) < maximum;
}

}  // namespace qro_write_ctrl
