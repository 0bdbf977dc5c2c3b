/*
 * Merges the selected cells into the first of them. MergeText gathers their text, reshapes the
 * rows of the matrix and hands the new arrangement to one edit; rows left without anything of
 * their own then go. The matrix must stay in step with the table throughout, since later steps
 * find rows by their index in it and Write comes last. Heights are measured before any row goes.
 */
#include "write/ctrl/editing/tables/TableStructureModifier.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/ArrangeCellsEdit.h"
#include "write/ctrl/editing/tables/CellBlock.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableLimits.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_write::CellFormat;
using qro_write::CellNode;

namespace {

// A cell without text still has a size of 1.
bool isEmpty(const TableMatrix::Cell& cell) {
    return cell.node->GetSize() == 1;
}

// Such a row shows nothing of its own.
bool isContinued(const TableMatrix::Row& row) {
    return std::ranges::all_of(row.cells, [](const TableMatrix::Cell& cell) {
        return cell.vMerge == CellFormat::MERGE_CONTINUE;
    });
}

}  // namespace

bool TableStructureModifier::MergeBox(int futureRowCount) {
    const std::optional<CellBlock> block = ResolveForMerge(matrix_);
    const std::vector<CellNode*> cells = matrix_.GetSelectedCells();
    if (!block || cells.size() < 2)
        return false;
    // Has to come before MergeText, because the layout is asked by the row indexes of the
    // unchanged table.
    const float height = GetHeight(*block);
    const size_t rowCount = matrix_.rows.size();
    MergeText(*block, *cells.front());
    // What files keep in cells that nobody sees leaves with its row.
    for (int index = block->endRow - static_cast<int>(rowCount - matrix_.rows.size()) - 1;
         index > block->firstRow; --index) {
        if (isContinued(matrix_.rows[index]) && !RemoveRow(index))
            return false;
    }
    // The row that stays makes up for the height of those that went. Three rows of 300 and a
    // futureRowCount of 3 give 899 / 3, cut to 299. The count must not be 0.
    if (matrix_.rows.size() < rowCount && height > 1)
        SetLeastHeight(matrix_.rows[block->firstRow],
                       (height - 1) / static_cast<float>(futureRowCount));
    return Write();
}

void TableStructureModifier::MergeText(const CellBlock& block, CellNode& target) {
    std::vector<Node*> text;
    CellArrangement merged;
    const auto begin = matrix_.rows.begin() + block.firstRow;
    const auto end = matrix_.rows.begin() + block.endRow;
    for (auto row = begin; row != end; ++row) {
        for (const Cell& cell : row->cells) {
            // Read before MergeRow, which erases cells of this row. The text is gathered row by
            // row, and empty cells add no blank paragraphs.
            const std::vector<Node*> content = getCellContent(*cell.node);
            if (cell.selected && !isEmpty(cell))
                text.insert(text.end(), content.begin(), content.end());
        }
        // The reference stays valid, as MergeRow erases only cells behind the one it answers.
        const Cell& taker = MergeRow(*row, block, target);
        // The text of the taker is already gathered, so it doesn't keep the row; text in another
        // continued cell does. The first row stays in any case, because the target in it never
        // continues a merge.
        const bool leaves =
            isContinued(*row) && std::ranges::all_of(row->cells, [&taker](const Cell& cell) {
                return &cell == &taker || isEmpty(cell);
            });
        if (leaves) {
            row->node = nullptr;
            continue;
        }
        merged.rows.push_back({row->node, {}});
        for (const Cell& cell : row->cells) {
            // The nodes of this cell move to the target, so it gets a new paragraph in their
            // place. The target itself is filled further down.
            const bool isEmptied = &cell == &taker && !isEmpty(cell) && cell.node != &target;
            merged.rows.back().cells.push_back(
                {cell.node, isEmptied ? std::vector<Node*>{qro_text::NodeUtils::CreateParagraphNode(
                                            true, -1, -1)}
                                      : getCellContent(*cell.node)});
        }
    }
    if (!text.empty()) {
        auto& cells = merged.rows.front().cells;
        // The target is the first selected cell and its row stays, so the search succeeds. If all
        // cells were empty, it keeps its own content.
        std::ranges::find(cells, &target, &CellArrangement::Cell::node)->content = std::move(text);
    }
    // The edit is given the old number of rows, whereas merged holds just those that stay.
    scope_.GetEdit().AddEdit(new ArrangeCellsEdit(session_, *table_, block.firstRow,
                                                  block.endRow - block.firstRow, merged, target));
    // Rows without a node are those marked above as leaving.
    std::erase_if(matrix_.rows, [](const Row& row) { return !row.node; });
    EndMerges(block.firstRow, block.firstRow + static_cast<int>(merged.rows.size()));
}

// The selected cells of the row become one, which is answered.
const TableMatrix::Cell& TableStructureModifier::MergeRow(Row& row, const CellBlock& block,
                                                          const CellNode& target) {
    // ResolveForMerge has made sure that each row of the block has a selected cell, so this one
    // exists.
    const auto first = std::ranges::find_if(row.cells, &Cell::selected);
    row.cells.erase(first + 1, std::find_if_not(first, row.cells.end(),
                                                [](const Cell& cell) { return cell.selected; }));
    const bool isTarget = first->node == &target;
    first->start = block.firstColumn;
    first->end = block.endColumn;
    first->width = matrix_.GetWidth(first->start, first->end);
    // Only the target stays selected, so that the selection in the matrix is the merged cell
    // alone.
    first->selected = isTarget;
    if (block.endRow - block.firstRow == 1)
        first->vMerge = CellFormat::MERGE_NONE;
    else
        first->vMerge = isTarget ? CellFormat::MERGE_RESTART : CellFormat::MERGE_CONTINUE;
    // The rows of a whole table may begin apart.
    if (first == row.cells.begin())
        row.before = matrix_.GetWidth(0, first->start);
    return *first;
}

// Cells no longer begin a merge when the rows that went on with it are gone.
void TableStructureModifier::EndMerges(int firstRow, int endRow) {
    for (int index = firstRow; index < endRow; ++index) {
        for (Cell& cell : matrix_.rows[index].cells) {
            // If all rows below the target have left, its MERGE_RESTART has nothing to span and is
            // taken back here.
            if (cell.vMerge == CellFormat::MERGE_RESTART && !matrix_.FindContinuation(index, cell))
                cell.vMerge = CellFormat::MERGE_NONE;
        }
    }
}

// Answers 0 when the table has no layout, and MergeBox then sets no height.
float TableStructureModifier::GetHeight(const CellBlock& block) const {
    const TableLayout* layout = session_.GetDocumentView()->GetTableLayouts().Find(table_);
    float height = 0;
    for (int index = block.firstRow; layout && index < block.endRow; ++index)
        height += layout->GetRow(index) ? layout->GetRow(index)->GetHeight() : 0;
    return height;
}

void TableStructureModifier::SetLeastHeight(const Row& row, float height) {
    // Capped at the maximum and cut to a whole number. AT_LEAST still lets the row grow with its
    // text.
    const int twips = static_cast<int>(std::min(height, MAXIMUM_ROW_HEIGHT));
    changeFormat(scope_, *row.node, session_.GetDocument()->GetFormatManager().GetRowFormats(),
                 [twips](qro_write::RowFormat& format) {
                     format.SetHeight({qro_write::RowHeight::AT_LEAST, twips});
                 });
}

}  // namespace qro_write_ctrl
