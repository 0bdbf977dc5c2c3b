/*
 * Finds table cells by position or by range, and builds selections made of cells. Such a selection
 * holds one range for each cell, and a mark and a dot range for the two cells that span it.
 * SelectCells replaces the session's selection as a whole, and needs a focus range to be there
 * because it takes the story from it.
 */
#include "write/ctrl/navigation/CellSelection.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"

namespace qro_write_ctrl {

using qro_write::CellNode;
using qro_write::RowNode;

CellNode* findCell(const qro_text::CompositeNode& root, int position) {
    return static_cast<CellNode*>(root.GetChildNode(position, qro_text::NODE_CELL, false));
}

CellNode* findCellOrLast(const qro_text::CompositeNode& root, int position) {
    const qro_text::Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
    // The mark is a child of the row and not part of a cell, so the lookup steps back by one, into
    // the cell that ends just before it.
    const bool isRowMark = leaf && leaf->GetNodeType() == qro_text::NODE_ROW_BREAK;
    return findCell(root, isRowMark ? position - 1 : position);
}

CellNode* findCell(const qro_text::CompositeNode& root, const Range& range) {
    // An empty range covers nothing and is looked up by its position alone.
    qro_text::Node* covered = range.IsEmpty() ? nullptr : GetNode(qro_text::NODE_CELL, range, root);
    return covered ? static_cast<CellNode*>(covered) : findCell(root, range.GetLow());
}

Range getCellRange(int storyId, const CellNode& cell) {
    const int start = qro_text::NodeUtils::GetAbsStart(cell);
    // The biases make both ends lean into the cell. A cell at 40 with 25 positions gives 40 to 65,
    // and 65 is also where the next cell would start.
    return {
        storyId, start, start + static_cast<int>(cell.GetSize()), Range::FORWARD, Range::BACKWARD,
        -1,      -1};
}

const CellNode* findFirstShownCell(const WriteSelection& selection,
                                   const qro_write::Document& document) {
    const Range* focus = selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = focus ? selection.GetRanges(focus->storyId) : nullptr;
    if (!ranges || selection.GetType() != WriteSelection::CELLS)
        return nullptr;
    const CellNode* first = nullptr;
    for (const auto& range : *ranges) {
        const auto* cell =
            static_cast<const CellNode*>(GetNode(qro_text::NODE_CELL, *range, document));
        if (cell && !CheckContinueCell(*cell, document.GetFormatManager().GetCellFormats()))
            return cell;
        // Remembers the first cell found, as the answer for when each selected cell continues a
        // merge.
        first = first ? first : cell;
    }
    return first;
}

bool SelectCells(WriteDocumentSession& session, CellNode& first, CellNode& second) {
    const qro_text::CompositeNode* table = first.GetParent()->GetParent();
    // Checked before anything is changed, so a refusal leaves the old selection in place.
    if (table != second.GetParent()->GetParent())
        return false;
    const qro_write::Document& document = *session.GetDocument();
    const auto [firstStart, firstEnd] = GetGridIndexRangeOfCell(first, document);
    const auto [secondStart, secondEnd] = GetGridIndexRangeOfCell(second, document);
    const int firstRow = table->GetIndexOfChild(first.GetParent());
    const int secondRow = table->GetIndexOfChild(second.GetParent());

    WriteSelection& selection = session.GetSelection();
    // Read before the selection is cleared, as it comes from the focus range of that selection.
    const int storyId = selection.GetFocusRange()->storyId;
    clearSelection(selection);
    selection.SetType(WriteSelection::CELLS);
    // The two cells may be given in any order. Rows 3 and 1 are walked from 1 to 3, and the
    // columns likewise from the lower start to the higher end. Going downward adds the ranges in
    // the order of the text.
    for (int index = std::min(firstRow, secondRow); index <= std::max(firstRow, secondRow);
         ++index) {
        const auto& row = static_cast<const RowNode&>(*table->GetChildNode(index));
        for (const CellNode* cell : GetCellsBetweenRange(row, std::min(firstStart, secondStart),
                                                         std::max(firstEnd, secondEnd), document))
            selection.AddRange(new Range(getCellRange(storyId, *cell)), true);
    }
    // Mark and dot keep the order of the arguments, not the sorted one, so extending later still
    // starts from the same cell.
    selection.SetMarkRange(getCellRange(storyId, first));
    selection.SetDotRange(getCellRange(storyId, second));
    return true;
}

}  // namespace qro_write_ctrl
