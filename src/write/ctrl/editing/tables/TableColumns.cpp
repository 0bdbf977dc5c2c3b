/*
 * Inserts, resizes and deletes table columns through matrix_, a grid in which each cell covers the
 * columns from start up to, but not including, end. The methods adjust cells and widths in the
 * matrix first, and Write comes last to bring them to the document. Nodes are added or removed
 * before that, by InsertAddedCells or RemoveNode. Deleting can use up the whole table, after which
 * there is nothing left to write.
 */
#include "write/ctrl/editing/tables/TableStructureModifier.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/ArrangeCellsEdit.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::CellFormat;

namespace {

int countSelected(const TableMatrix::Row& row) {
    return static_cast<int>(std::count_if(row.cells.begin(), row.cells.end(),
                                          [](const auto& cell) { return cell.selected; }));
}

// A cell goes only if all its columns go. One that covers columns 1 to 3 stays when just column 2
// is deleted.
bool isDeleted(const TableMatrix::Cell& cell, const std::vector<bool>& deleted) {
    const auto end = deleted.begin() + cell.end;
    return std::find(deleted.begin() + cell.start, end, false) == end;
}

}  // namespace

// Adds as many columns as the first selected row has selected cells, each as wide as the leftmost
// of them. Needs at least one selected cell, since neither the row nor the cell is checked.
bool TableStructureModifier::InsertColumnLeft() {
    const Row& row = matrix_.rows[matrix_.GetSelectedRows().front()];
    const auto first = std::find_if(row.cells.begin(), row.cells.end(),
                                    [](const Cell& cell) { return cell.selected; });
    return InsertColumns(countSelected(row), first->start, first->width);
}

bool TableStructureModifier::InsertColumnRight() {
    const Row& row = matrix_.rows[matrix_.GetSelectedRows().front()];
    const auto last = std::find_if(row.cells.rbegin(), row.cells.rend(),
                                   [](const Cell& cell) { return cell.selected; });
    // The new ones are as wide as what they push aside.
    const Cell& model = last == row.cells.rbegin() ? *last : *std::prev(last);
    return InsertColumns(countSelected(row), last->end, model.width);
}

// Deselecting first leaves just the new cells selected. They must get into the document and the
// widths must fit the page before Write.
bool TableStructureModifier::InsertColumns(int count, int column, float width) {
    matrix_.Deselect();
    for (Row& row : matrix_.rows) {
        const int index = TableMatrix::GetCellIndex(row, column);
        const int nearest = std::min(index, static_cast<int>(row.cells.size()) - 1);
        // A cell that starts before the column and reaches over it is widened instead of cut: 2
        // new columns of 500 add 1000 to it. Other rows get new cells, at their end if they are
        // too short. A row without cells has nearest at -1 and is left alone.
        if (nearest == index && row.cells[index].start < column)
            row.cells[index].width += width * static_cast<float>(count);
        else if (nearest >= 0)
            AddCells(row, index, row.cells[nearest], count, width);
    }
    InsertAddedCells();
    FitIntoPage();
    return Write();
}

void TableStructureModifier::AddCells(Row& row, int cellIndex, const Cell& model, int count,
                                      float width) {
    // The model moves when the row grows.
    const Cell like = model;
    for (int index = cellIndex; index < cellIndex + count; ++index) {
        Cell cell;
        cell.node = CreateCell(like);
        cell.width = width;
        cell.selected = true;
        row.cells.insert(row.cells.begin() + index, cell);
    }
}

// New cells are known by their node having no parent yet. The edit covers one run of rows, from
// the first with a new cell to the last, including those between without any. If rows 1 and 3 have
// new cells, it starts at row 1 and covers 3 rows.
void TableStructureModifier::InsertAddedCells() {
    const auto hasAdded = [](const Row& row) {
        return std::ranges::any_of(row.cells,
                                   [](const Cell& cell) { return !cell.node->GetParent(); });
    };
    const auto first = std::ranges::find_if(matrix_.rows, hasAdded);
    const auto end = std::find_if(matrix_.rows.rbegin(), std::reverse_iterator(first), hasAdded);
    CellArrangement arrangement;
    for (auto row = first; row != end.base(); ++row) {
        arrangement.rows.push_back({row->node, {}});
        for (const Cell& cell : row->cells)
            arrangement.rows.back().cells.push_back({cell.node, getCellContent(*cell.node)});
    }
    // Without new cells, first is the end of the rows and must not be dereferenced below.
    if (arrangement.rows.empty())
        return;
    scope_.GetEdit().AddEdit(new ArrangeCellsEdit(
        session_, *table_, static_cast<int>(first - matrix_.rows.begin()),
        static_cast<int>(arrangement.rows.size()), arrangement, *first->cells.front().node));
}

// Takes one width for each grid column, as start and end of the cells index into them. A cell over
// several columns gets their sum, and the space before the row follows from the columns it skips.
bool TableStructureModifier::SetColumnWidths(const std::vector<float>& widths) {
    matrix_.columns = widths;
    for (Row& row : matrix_.rows) {
        for (Cell& cell : row.cells)
            cell.width = matrix_.GetWidth(cell.start, cell.end);
        row.before = row.cells.empty() ? 0 : matrix_.GetWidth(0, row.cells.front().start);
    }
    return Write();
}

// All rows shrink alike, so that their edges still meet.
void TableStructureModifier::FitIntoPage() {
    const PageFlowLayout& pages = *session_.GetDocumentView()->GetPageFlowLayout();
    const PageLayout* page = pages.GetPage(session_.GetSelection().GetAdjacentPageIndex());
    if (!page)
        page = pages.GetPage(0);
    if (!page)
        return;
    // The indent of the table takes away from the width it can have. The widest row, with the
    // space before it, decides the scale: 9000 available for 10000 makes a cell of 2000 into 1800.
    // A table that fits isn't stretched.
    float available = page->GetContentWidth();
    const auto& formats = session_.GetDocument()->GetFormatManager().GetTableFormats();
    if (table_->GetFormatIndex() >= 0)
        available -= static_cast<float>(formats.Get(table_->GetFormatIndex())->GetIndent());
    float total = 0;
    for (const Row& row : matrix_.rows) {
        float width = row.before;
        for (const Cell& cell : row.cells)
            width += cell.width;
        total = std::max(total, width);
    }
    if (available <= 0 || total <= available)
        return;
    for (Row& row : matrix_.rows) {
        row.before *= available / total;
        for (Cell& cell : row.cells)
            cell.width *= available / total;
    }
}

bool TableStructureModifier::DeleteColumns() {
    std::vector<bool> deleted(matrix_.columns.size(), false);
    for (const Row& row : matrix_.rows) {
        for (const Cell& cell : row.cells) {
            // One selected cell marks all the columns it covers, for every row of the table.
            if (cell.selected)
                std::fill(deleted.begin() + cell.start, deleted.begin() + cell.end, true);
        }
    }
    // Rows that would lose all their cells go first, so each row left has a cell for the steps
    // below to rely on.
    if (!RemoveEmptiedRows(deleted))
        return false;
    if (!table_)
        return true;
    for (Row& row : matrix_.rows) {
        if (!DeleteColumns(row, deleted))
            return false;
    }
    // The remaining cells keep their old column numbers, so the first deleted column still finds
    // its place in the top row. If nothing follows it, the caret goes to the last cell.
    const auto first = std::find(deleted.begin(), deleted.end(), true);
    const Row& row = matrix_.rows.front();
    const int next =
        std::min(TableMatrix::GetCellIndex(row, static_cast<int>(first - deleted.begin())),
                 static_cast<int>(row.cells.size()) - 1);
    caret_ = qro_text::NodeUtils::GetAbsStart(*row.cells[next].node);
    return Write();
}

bool TableStructureModifier::RemoveEmptiedRows(const std::vector<bool>& deleted) {
    // Goes backwards so that removing a row doesn't shift those still to be checked. When the only
    // row left is emptied too, the table itself is deleted.
    for (int index = static_cast<int>(matrix_.rows.size()) - 1; index >= 0; --index) {
        const std::vector<Cell>& cells = matrix_.rows[index].cells;
        const bool isEmptied = std::all_of(
            cells.begin(), cells.end(), [&](const Cell& cell) { return isDeleted(cell, deleted); });
        if (isEmptied && matrix_.rows.size() == 1)
            return DeleteTable();
        if (isEmptied && !RemoveRow(index))
            return false;
    }
    return true;
}

bool TableStructureModifier::DeleteColumns(Row& row, const std::vector<bool>& deleted) {
    const auto getDeletedWidth = [&](int start, int end) {
        float width = 0;
        for (int column = start; column < end; ++column)
            width += deleted[column] ? matrix_.columns[column] : 0;
        return width;
    };
    // Deleted columns before the first cell narrow the gap there. A cell that loses some of its
    // columns stays and gets narrower: over widths 500 and 700, losing the second leaves 500.
    row.before -= getDeletedWidth(0, row.cells.front().start);
    for (int index = static_cast<int>(row.cells.size()) - 1; index >= 0; --index) {
        Cell& cell = row.cells[index];
        if (!isDeleted(cell, deleted)) {
            cell.width -= getDeletedWidth(cell.start, cell.end);
            continue;
        }
        if (!RemoveNode(*cell.node))
            return false;
        row.cells.erase(row.cells.begin() + index);
    }
    return true;
}

}  // namespace qro_write_ctrl
