/*
 * Inserts and removes whole rows, keeping the document nodes and the matrix in step. An insertion
 * copies the look of a selected row into new nodes, puts them into the table and then adds
 * matching rows to the matrix. A removal first moves text and merge marks out of the leaving row,
 * then drops it from both. `Write` comes last, when the matrix has its final shape; deleting the
 * whole table goes without it.
 */
#include "write/ctrl/editing/tables/TableStructureModifier.h"

#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/ArrangeCellsEdit.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_write::CellFormat;
using qro_write::NodeUtils;
using qro_write::RowFormat;

namespace {

// Looks at direct children alone, so a paragraph inside a nested table isn't taken. Null if there
// is none.
const CompositeNode* findParagraph(const CompositeNode& cell) {
    for (int index = 0; index < cell.GetChildCount(); ++index) {
        if (cell.GetChildNode(index)->GetNodeType() == qro_text::NODE_PARAGRAPH)
            return static_cast<const CompositeNode*>(cell.GetChildNode(index));
    }
    return nullptr;
}

}  // namespace

// Takes over shading, borders, alignment and margins. The merge mark is left out here, as it is
// kept in the matrix row. The new cell gets one paragraph, with the formats of the model's first
// paragraph and of that paragraph's last child, or -1 where the model has none.
qro_write::CellNode* TableStructureModifier::CreateCell(const Cell& model) const {
    auto& formats = session_.GetDocument()->GetFormatManager().GetCellFormats();
    CellFormat format;
    if (model.node->GetFormatIndex() >= 0) {
        const CellFormat& old = *formats.Get(model.node->GetFormatIndex());
        if (old.HasShadeIndex())
            format.SetShadeIndex(old.GetShadeIndex());
        if (old.HasBorderIndex())
            format.SetBorderIndex(old.GetBorderIndex());
        if (old.HasAlign())
            format.SetAlign(old.GetAlign());
        if (old.HasMargins())
            format.SetMargins(old.GetMargins());
    }
    const CompositeNode* paragraph = findParagraph(*model.node);
    const qro_text::Node* mark =
        paragraph ? paragraph->GetChildNode(paragraph->GetChildCount() - 1) : nullptr;
    auto* cell = new qro_write::CellNode(4, formats.Register(format));
    cell->AppendChildNode(NodeUtils::CreateParagraphNode(
        true, mark ? mark->GetFormatIndex() : -1, paragraph ? paragraph->GetFormatIndex() : -1));
    return cell;
}

// Of the row format just the height is taken over. The new row has one cell for each model cell,
// in the same order, and `InsertRow` relies on that to pair them.
CompositeNode* TableStructureModifier::CreateRow(const Row& model) const {
    auto& formats = session_.GetDocument()->GetFormatManager().GetRowFormats();
    RowFormat format;
    const int old = model.node->GetFormatIndex();
    if (old >= 0 && formats.Get(old)->GetHeight())
        format.SetHeight(*formats.Get(old)->GetHeight());
    auto* row = new qro_write::RowNode(4, formats.Register(format), -1);
    for (const Cell& cell : model.cells)
        row->AppendChildNode(CreateCell(cell));
    const qro_text::Node& end = *model.node->GetChildNode(model.node->GetChildCount() - 1);
    NodeUtils::AppendRowBreakNode(*row, end.GetFormatIndex());
    return row;
}

// The row as the model of a new one next to it.
TableMatrix::Row TableStructureModifier::GetRowInfo(int rowIndex, bool below) {
    Row row = matrix_.rows[rowIndex];
    for (Cell& cell : row.cells) {
        // Suppose a merge starts in row 1 and ends in row 3. A row above row 1 gets an unmerged
        // cell, while one below it continues the merge, which then covers four rows. Cells that
        // already continue a merge keep their mark.
        if (cell.vMerge != CellFormat::MERGE_RESTART)
            continue;
        const bool isContinued = below && matrix_.FindContinuation(rowIndex, cell);
        cell.vMerge = isContinued ? CellFormat::MERGE_CONTINUE : CellFormat::MERGE_NONE;
    }
    return row;
}

// The matrix changes only after the nodes are in the table. An old width of 0 tells that a cell is
// new, and the selected mark now stands for what the command has made.
bool TableStructureModifier::InsertRow(int rowIndex, int count, const Row& model) {
    std::vector<CompositeNode*> nodes;
    for (int index = 0; index < count; ++index)
        nodes.push_back(CreateRow(model));
    if (!InsertNodes(*table_, rowIndex, nodes))
        return false;
    std::vector<Row> rows(count, model);
    for (int index = 0; index < count; ++index) {
        Row& row = rows[index];
        row.node = static_cast<qro_write::RowNode*>(table_->GetChildNode(rowIndex + index));
        for (size_t cell = 0; cell < row.cells.size(); ++cell) {
            row.cells[cell].node = static_cast<qro_write::CellNode*>(row.node->GetChildNode(cell));
            row.cells[cell].oldWidth = 0;
            row.cells[cell].selected = true;
        }
    }
    matrix_.rows.insert(matrix_.rows.begin() + rowIndex, rows.begin(), rows.end());
    return true;
}

// Needs at least one selected row. With rows 2 and 3 selected, two rows go in at index 2 modelled
// on row 2, or at index 4 modelled on row 3. The selected rows are read before `Deselect` clears
// the marks.
bool TableStructureModifier::InsertRows(bool below) {
    const std::vector<int> selected = matrix_.GetSelectedRows();
    const int modelIndex = below ? selected.back() : selected.front();
    const Row model = GetRowInfo(modelIndex, below);
    matrix_.Deselect();
    return InsertRow(modelIndex + below, static_cast<int>(selected.size()), model) && Write();
}

bool TableStructureModifier::InsertRowAbove() {
    return InsertRows(false);
}

bool TableStructureModifier::InsertRowBelow() {
    return InsertRows(true);
}

// Mends the merges around a row about to leave. If a merge starts here, the next cell becomes its
// start, or an unmerged cell when nothing follows it. If a merge of two rows ends here, the cell
// above is no longer merged. In the middle of a longer merge nothing has to change.
void TableStructureModifier::ProcessVmerge(int rowIndex) {
    for (const Cell& cell : matrix_.rows[rowIndex].cells) {
        Cell* next = matrix_.FindContinuation(rowIndex, cell);
        if (cell.vMerge == CellFormat::MERGE_RESTART && next) {
            next->vMerge = matrix_.FindContinuation(rowIndex + 1, *next) ? CellFormat::MERGE_RESTART
                                                                         : CellFormat::MERGE_NONE;
        } else if (cell.vMerge == CellFormat::MERGE_CONTINUE && !next && rowIndex > 0) {
            Row& above = matrix_.rows[rowIndex - 1];
            const int index = TableMatrix::GetCellIndex(above, cell.start);
            if (index < static_cast<int>(above.cells.size()) &&
                above.cells[index].vMerge == CellFormat::MERGE_RESTART)
                above.cells[index].vMerge = CellFormat::MERGE_NONE;
        }
    }
}

// The text of a merge sits in its first cell, so it would go with the row. It is exchanged with
// the content of the continuing cell below, unless the first cell is empty and the one below
// isn't.
void TableStructureModifier::PassOnMergedText(int rowIndex) {
    if (rowIndex + 1 >= static_cast<int>(matrix_.rows.size()))
        return;
    const std::vector<Cell>& leaving = matrix_.rows[rowIndex].cells;
    const std::vector<Cell>& staying = matrix_.rows[rowIndex + 1].cells;
    CellArrangement arrangement;
    for (const int index : {rowIndex, rowIndex + 1}) {
        arrangement.rows.push_back({matrix_.rows[index].node, {}});
        for (const Cell& cell : matrix_.rows[index].cells)
            arrangement.rows.back().cells.push_back({cell.node, getCellContent(*cell.node)});
    }
    const CompositeNode* heir = nullptr;
    for (size_t index = 0; index < leaving.size(); ++index) {
        const Cell* next = matrix_.FindContinuation(rowIndex, leaving[index]);
        // An empty cell passes on its look, and its number.
        if (leaving[index].vMerge != CellFormat::MERGE_RESTART || !next ||
            (leaving[index].node->GetSize() == 1 && next->node->GetSize() > 1))
            continue;
        heir = next->node;
        // `FindContinuation` returns a pointer into the next row's cells, so the distance from
        // their start is the cell's index there.
        arrangement.rows[0].cells[index].content.swap(
            arrangement.rows[1].cells[next - staying.data()].content);
    }
    // No edit is added when nothing was exchanged.
    if (heir)
        scope_.GetEdit().AddEdit(
            new ArrangeCellsEdit(session_, *table_, rowIndex, 2, arrangement, *heir));
}

// The order matters: `PassOnMergedText` finds the cell below by its continuing mark, which
// `ProcessVmerge` may replace, and both need the row to be still there.
bool TableStructureModifier::RemoveRow(int rowIndex) {
    PassOnMergedText(rowIndex);
    ProcessVmerge(rowIndex);
    if (!RemoveNode(*matrix_.rows[rowIndex].node))
        return false;
    matrix_.rows.erase(matrix_.rows.begin() + rowIndex);
    return true;
}

// The caret goes to where the table began, which has to be read before the removal. `table_` is
// null from then on.
bool TableStructureModifier::DeleteTable() {
    caret_ = NodeUtils::GetAbsStart(*table_);
    const CompositeNode& table = *std::exchange(table_, nullptr);
    return RemoveNode(table);
}

// When all rows are selected, the table itself goes, so that no table without rows is left.
bool TableStructureModifier::DeleteRow() {
    const std::vector<int> selected = matrix_.GetSelectedRows();
    if (selected.size() == matrix_.rows.size())
        return DeleteTable();
    for (size_t removed = 0; removed < selected.size(); ++removed) {
        // Rows removed before have shifted the later ones up: for selected rows 1 and 2, index 1
        // is removed twice.
        const int rowIndex = selected[removed] - static_cast<int>(removed);
        // Read anew for each row, after the earlier removals, so the caret ends up where the last
        // removed row began.
        caret_ = NodeUtils::GetAbsStart(*matrix_.rows[rowIndex].node);
        if (!RemoveRow(rowIndex))
            return false;
    }
    return Write();
}

}  // namespace qro_write_ctrl
