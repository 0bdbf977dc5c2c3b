/*
 * Reads a table into plain rows and cells with grid columns, widths and merge marks, and answers
 * questions about them. The constructor fills the matrix, `Select` then marks cells from the
 * selection, and commands query or change the result. Vertical merges aren't stored as spans: a
 * cell just tells whether it starts or continues one, and `FindContinuation` follows the merge
 * from row to row by grid column.
 */
#include "write/ctrl/editing/tables/TableMatrix.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;
using qro_write::CellFormat;

namespace {

// Returns at least `count` widths. With `count` 3, an own grid of 2 columns gives way to a shown
// grid of 3; if that is too short as well, the own 2 are kept and a third of 1440 is added.
std::vector<float> readColumns(const qro_write::TableGrid* grid,
                               const qro_write::TableGrid* shownGrid, int count) {
    constexpr float DEFAULT_WIDTH = 1440;
    const auto isComplete = [count](const qro_write::TableGrid* candidate) {
        return candidate && candidate->GetWidthCount() >= count;
    };
    if (!isComplete(grid) && isComplete(shownGrid))
        grid = shownGrid;
    std::vector<float> columns = grid ? grid->GetWidths() : std::vector<float>();
    columns.resize(std::max(static_cast<int>(columns.size()), count), DEFAULT_WIDTH);
    // The negated comparison also catches NaN, which would spoil every sum that includes the
    // column.
    for (float& width : columns) {
        if (!(width > 0) || !std::isfinite(width))
            width = 0;
    }
    return columns;
}

// Whether a selected cell, row or table holds the start of a cell.
bool isCovered(const qro_write::CellNode& cell, const WriteSelection::Ranges& ranges) {
    const int start = NodeUtils::GetAbsStart(cell);
    const auto behind = ranges.upper_bound(start);
    return behind != ranges.begin() && start < (*std::prev(behind))->GetHigh();
}

// A caret at the mark that ends a row counts as one in its last cell.
bool holdsCaret(const qro_write::CellNode& cell, const Range& range) {
    // If a row starts at 10 and has size 8, its mark is at 17. A last cell from 14 to 17 then
    // holds the positions 14 to 16, and 17 as well.
    const int start = NodeUtils::GetAbsStart(cell);
    const int end = start + static_cast<int>(cell.GetSize());
    const qro_text::Node& row = *cell.GetParent();
    const int rowMark = NodeUtils::GetAbsStart(row) + static_cast<int>(row.GetSize()) - 1;
    return range.GetLow() >= start &&
           (range.GetLow() < end || (end == rowMark && range.GetLow() == rowMark));
}

}  // namespace

TableMatrix::TableMatrix(const qro_write::TableNode& table, const qro_write::TableGrid* shownGrid,
                         const qro_write::FormatManager& formats) {
    int columnCount = 0;
    // The rows are gone through twice: `GetWidth` may sum up to the last column of the widest row,
    // so the columns have to be complete before any cell is measured.
    for (int index = 0; index < table.GetChildCount(); ++index) {
        auto* node = static_cast<qro_write::RowNode*>(table.GetChildNode(index));
        columnCount = std::max(columnCount, CountGridColumns(formats, *node));
        rows.push_back({node, 0, {}});
    }
    columns = readColumns(table.GetTableGrid(), shownGrid, columnCount);
    for (Row& row : rows) {
        for (const GridPlace& place : FindGridPlaces(formats, *row.node, false)) {
            const float width = GetWidth(place.start, place.end);
            row.cells.push_back(
                {place.cell, place.start, place.end, width, width, place.vMerge, false});
        }
        row.before = row.cells.empty() ? 0 : GetWidth(0, row.cells.front().start);
    }
}

// Without a focus range the marks stay as they were. For a selection of table, rows or cells, the
// start of a cell has to be covered; for other types just the low end of each range counts, so
// text selected across two cells marks the first.
void TableMatrix::Select(const WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = focus ? selection.GetRanges(focus->storyId) : nullptr;
    if (!ranges)
        return;
    const bool isWhole = selection.GetType() == WriteSelection::TABLE ||
                         selection.GetType() == WriteSelection::ROWS ||
                         selection.GetType() == WriteSelection::CELLS;
    for (Row& row : rows) {
        for (Cell& cell : row.cells) {
            cell.selected = isWhole ? isCovered(*cell.node, *ranges)
                                    : std::ranges::any_of(*ranges, [&cell](const auto& range) {
                                          return holdsCaret(*cell.node, *range);
                                      });
        }
    }
    // A single merged cell stays one selected cell, and `GetSelectedRows` then gives one row for
    // it.
    if (GetSelectedCells().size() > 1)
        SelectContinuations();
}

// Going from top to bottom lets one pass follow a whole merge: a cell marked here is met again in
// the next row and marks the one below it.
void TableMatrix::SelectContinuations() {
    for (size_t index = 0; index < rows.size(); ++index) {
        for (const Cell& cell : rows[index].cells) {
            Cell* next = cell.selected ? FindContinuation(static_cast<int>(index), cell) : nullptr;
            if (next)
                next->selected = true;
        }
    }
}

void TableMatrix::Deselect() {
    for (Row& row : rows) {
        for (Cell& cell : row.cells)
            cell.selected = false;
    }
}

std::vector<qro_write::CellNode*> TableMatrix::GetSelectedCells() const {
    std::vector<qro_write::CellNode*> selected;
    for (const Row& row : rows) {
        for (const Cell& cell : row.cells) {
            if (cell.selected)
                selected.push_back(cell.node);
        }
    }
    return selected;
}

// The indices ascend, which row commands rely on when they take the first or last one or count
// rows already removed.
std::vector<int> TableMatrix::GetSelectedRows() const {
    std::vector<int> selected;
    for (size_t index = 0; index < rows.size(); ++index) {
        const std::vector<Cell>& cells = rows[index].cells;
        if (std::any_of(cells.begin(), cells.end(), [](const Cell& cell) { return cell.selected; }))
            selected.push_back(static_cast<int>(index));
    }
    return selected;
}

// The end column isn't included, so equal columns give 0. Neither may lie beyond the number of
// columns.
float TableMatrix::GetWidth(int startColumn, int endColumn) const {
    return std::accumulate(columns.begin() + startColumn, columns.begin() + endColumn, 0.0f);
}

// Needs the cells in grid order. With cells ending at 2 and 5, column 1 gives index 0, column 2
// gives 1, and column 5 gives 2, the number of cells.
int TableMatrix::GetCellIndex(const Row& row, int column) {
    const auto found = std::find_if(row.cells.begin(), row.cells.end(),
                                    [column](const Cell& cell) { return cell.end > column; });
    return static_cast<int>(found - row.cells.begin());
}

// The cell below is found by the first grid column alone; its width isn't compared. The pointer
// leads into `rows` and is lost when rows or cells are inserted or erased.
TableMatrix::Cell* TableMatrix::FindContinuation(int rowIndex, const Cell& cell) {
    if (rowIndex + 1 >= static_cast<int>(rows.size()) || cell.vMerge == CellFormat::MERGE_NONE)
        return nullptr;
    Row& next = rows[rowIndex + 1];
    const int index = GetCellIndex(next, cell.start);
    if (index == static_cast<int>(next.cells.size()))
        return nullptr;
    return next.cells[index].vMerge == CellFormat::MERGE_CONTINUE ? &next.cells[index] : nullptr;
}

// For a cell in row 3 that goes on in rows 4 and 5, the search starts from rows 3, 4 and 5 in
// turn; the last one finds nothing, and the count is 3.
int TableMatrix::GetCountVmerge(int rowIndex, const Cell& cell) {
    int count = 1;
    for (const Cell* next = FindContinuation(rowIndex, cell); next;
         next = FindContinuation(rowIndex + count - 1, *next))
        ++count;
    return count;
}

}  // namespace qro_write_ctrl
