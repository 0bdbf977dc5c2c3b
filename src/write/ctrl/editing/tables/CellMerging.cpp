#include "write/ctrl/editing/tables/TableStructureModifier.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/MergeNodeEdit.h"
#include "write/ctrl/editing/tables/CellBlock.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;
using qro_write::CellFormat;
using qro_write::CellNode;

namespace {

bool isEmpty(const CellNode& cell) {
    return cell.GetSize() == 1;
}

}  // namespace

bool TableStructureModifier::MergeBox() {
    const std::optional<CellBlock> block = ResolveForMerge(matrix_);
    const std::vector<CellNode*> cells = matrix_.GetSelectedCells();
    if (!block || cells.size() < 2)
        return false;
    CellNode& target = *cells.front();
    const bool wasEmpty = isEmpty(target);
    for (int index = block->firstRow; index < block->endRow; ++index) {
        if (!MergeRow(target, matrix_.rows[index], *block))
            return false;
    }
    if (wasEmpty && !isEmpty(target))
        RemoveNode(*target.GetChildNode(0));
    return RemoveContinuedRows(*block) && Write();
}

bool TableStructureModifier::MergeRow(CellNode& target, Row& row, const CellBlock& block) {
    const auto first = std::find_if(row.cells.begin(), row.cells.end(),
                                    [](const Cell& cell) { return cell.selected; });
    const int index = static_cast<int>(first - row.cells.begin());
    const bool isTarget = first->node == &target;
    if (!isTarget && !MoveCellChildren(target, row, index, true))
        return false;
    while (index + 1 < static_cast<int>(row.cells.size()) && row.cells[index + 1].selected) {
        if (!MoveCellChildren(target, row, index + 1, false))
            return false;
        row.cells.erase(row.cells.begin() + index + 1);
    }
    Cell& merged = row.cells[index];
    merged.start = block.firstColumn;
    merged.end = block.endColumn;
    merged.width = matrix_.GetWidth(merged.start, merged.end);
    merged.selected = isTarget;
    if (block.endRow - block.firstRow == 1)
        merged.vMerge = CellFormat::MERGE_NONE;
    else
        merged.vMerge = isTarget ? CellFormat::MERGE_RESTART : CellFormat::MERGE_CONTINUE;
    // The rows of a whole table may begin apart.
    if (index == 0)
        row.before = matrix_.GetWidth(0, merged.start);
    return true;
}

bool TableStructureModifier::MoveCellChildren(CellNode& target, Row& row, int cellIndex,
                                              bool keep) {
    CellNode& source = *row.cells[cellIndex].node;
    if (isEmpty(source))
        return keep || RemoveNode(source);
    if (keep) {
        CellNode* empty = source.Create();
        empty->AppendChildNode(NodeUtils::CreateParagraphNode(true, -1, -1));
        if (!InsertNodes(*row.node, cellIndex + 1, {empty}))
            return false;
        row.cells[cellIndex].node = static_cast<CellNode*>(row.node->GetChildNode(cellIndex + 1));
    }
    scope_.GetEdit().AddEdit(new MergeNodeEdit(session_, source, target));
    return true;
}

// Rows that only go on with the merged cell show nothing of their own.
bool TableStructureModifier::RemoveContinuedRows(const CellBlock& block) {
    const TableLayout* layout = session_.GetDocumentView()->GetTableLayouts().Find(table_);
    float height = 0;
    for (int index = block.firstRow; layout && index < block.endRow; ++index)
        height += layout->GetRow(index) ? layout->GetRow(index)->GetHeight() : 0;
    bool isRemoved = false;
    for (int index = block.endRow - 1; index > block.firstRow; --index) {
        const std::vector<Cell>& cells = matrix_.rows[index].cells;
        if (!std::all_of(cells.begin(), cells.end(), [](const Cell& cell) {
                return cell.vMerge == CellFormat::MERGE_CONTINUE;
            }))
            continue;
        if (!RemoveRow(index))
            return false;
        isRemoved = true;
    }
    if (isRemoved && height > 1)
        changeFormat(
            scope_, *matrix_.rows[block.firstRow].node,
            session_.GetDocument()->GetFormatManager().GetRowFormats(),
            [height](qro_write::RowFormat& format) {
                format.SetHeight({qro_write::RowHeight::AT_LEAST, static_cast<int>(height) - 1});
            });
    return true;
}

}  // namespace qro_write_ctrl
