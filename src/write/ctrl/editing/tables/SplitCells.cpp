/*
 * Splits the selected cells in two stages: a check that only reads the table, then an undivided
 * edit that changes it. Run asks check for a Refusal and either starts CellSplit or sends the
 * refusal to the host. Several selected cells go through checkBlock and are merged before the
 * split, while a single cell goes through checkCell. Both stages read the table anew, and the lock
 * of the check is released before the edit starts.
 */
#include "write/ctrl/editing/tables/SplitCells.h"

#include <algorithm>
#include <mutex>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/tables/CellBlock.h"
#include "write/ctrl/editing/tables/TableLimits.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/tables/TableStructureModifier.h"

namespace qro_write_ctrl {

namespace {

// As the host knows them.
enum Refusal : int { NOT_REFUSED = 0, TOO_NARROW = 1, NOT_POSSIBLE = 2 };

using Row = TableMatrix::Row;

int countSelected(const Row& row) {
    return static_cast<int>(std::count_if(row.cells.begin(), row.cells.end(),
                                          [](const auto& cell) { return cell.selected; }));
}

// Compares the width of each future column with the limit. A block 1000 wide can have 4 columns of
// 250, but not 5 of 200.
bool isTooNarrow(const TableMatrix& matrix, const CellBlock& block, int columns) {
    constexpr float NARROWEST_COLUMN = 226.8f;  // 4 mm
    return matrix.GetWidth(block.firstColumn, block.endColumn) / static_cast<float>(columns) <
           NARROWEST_COLUMN;
}

// Whether the cells would come out as they are.
bool isSplitSo(const TableMatrix& matrix, const CellBlock& block, int columns) {
    // Selecting 2 rows with 3 unmerged cells each and asking for 3 columns and 2 rows would change
    // nothing. A vertically merged cell in the block makes it a real change.
    return std::all_of(
        matrix.rows.begin() + block.firstRow, matrix.rows.begin() + block.endRow,
        [columns](const Row& row) {
            const bool isMerged =
                std::any_of(row.cells.begin(), row.cells.end(), [](const auto& cell) {
                    return cell.selected && cell.vMerge != qro_write::CellFormat::MERGE_NONE;
                });
            return !isMerged && countSelected(row) == columns;
        });
}

// Other cells of these rows tie the merged cell to their number.
bool takesWholeRows(const TableMatrix& matrix, const CellBlock& block) {
    return std::all_of(
        matrix.rows.begin() + block.firstRow, matrix.rows.begin() + block.endRow,
        [](const Row& row) { return countSelected(row) == static_cast<int>(row.cells.size()); });
}

Refusal checkBlock(const TableMatrix& matrix, int columns, int rows) {
    const std::optional<CellBlock> block = ResolveForMerge(matrix);
    if (!block || isTooNarrow(matrix, *block, columns))
        return NOT_POSSIBLE;
    // Fewer rows than the block has must divide its height evenly: 4 rows can become 2, but not 3.
    // More rows need a block of one row or one that takes whole rows.
    const int height = block->endRow - block->firstRow;
    bool isPossible = false;
    if (rows == height)
        isPossible = !isSplitSo(matrix, *block, columns);
    else if (rows < height)
        isPossible = height % rows == 0;
    else
        isPossible = height == 1 || takesWholeRows(matrix, *block);
    return isPossible ? NOT_REFUSED : NOT_POSSIBLE;
}

// Unlike checkBlock, this tells a cell that is too narrow apart from one that can't be split.
Refusal checkCell(TableMatrix& matrix, int columns, int rows) {
    const std::optional<CellBlock> block = ResolveForMerge(matrix);
    if (!block)
        return NOT_POSSIBLE;
    if (isTooNarrow(matrix, *block, columns))
        return TOO_NARROW;
    const Row& row = matrix.rows[block->firstRow];
    const int index = TableMatrix::GetCellIndex(row, block->firstColumn);
    // A cell merged over 4 rows can be split into 2 or 4, but not into 3 or 8. A cell of one row
    // takes any number.
    const int height = matrix.GetCountVmerge(block->firstRow, row.cells[index]);
    return height > 1 && height % rows != 0 ? NOT_POSSIBLE : NOT_REFUSED;
}

class CellSplit : public EditAction<int, int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int columns, int rows) override {
        TableStructureModifier table(scope);
        // The order matters: the block becomes one box first, then rows are split, then columns. A
        // count of 1 skips its step, and the first step that fails ends the edit.
        const bool isBlock = table.GetTouchedCells().size() > 1;
        if (!table.IsValid() || (isBlock && !table.MergeBox(rows)) ||
            (rows > 1 && !table.SplitRow(rows)) || (columns > 1 && !table.SplitCell(columns)))
            return false;
        selectCells(scope, table.GetTouchedCells());
        return scope.GetEdit().GetEditCount() > 0;
    }
};

// Reads the layout of the table, too.
Refusal check(WriteDocumentSession& session, int columns, int rows) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    // A fully selected table skips the checks, so only the edit itself can still turn it down.
    if (session.GetSelection().GetType() == WriteSelection::TABLE)
        return NOT_REFUSED;
    TableMatrix matrix = readSelectedTable(session);
    return matrix.GetSelectedCells().size() > 1 ? checkBlock(matrix, columns, rows)
                                                : checkCell(matrix, columns, rows);
}

}  // namespace

bool SplitCells::Run(const ActionRequest& request, int columns, int rows) {
    if (!canHaveCells(rows, columns) || !isTableSelected(request.session))
        return false;
    const Refusal refusal = check(request.session, columns, rows);
    if (refusal == NOT_REFUSED)
        return CellSplit(GetId()).Run(request, columns, rows);
    request.Notify(qro_ctrl::EventCode::TABLE_CHANGED, static_cast<int>(GetId()), refusal);
    return false;
}

}  // namespace qro_write_ctrl
