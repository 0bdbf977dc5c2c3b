/*
 * Builds a clip that holds one new table made from cells of a story. Both entries find a first and
 * a last cell in the same table and hand them to copyCellsBetween, which gathers the rows between
 * them, clones their cells and fits each row to one common span of grid columns. The anchors
 * follow last, cell by cell, because they go by positions that exist only once the new table hangs
 * in the clip's content. Changed looks of rows and cells are registered with the document's format
 * manager.
 */
#include "write/ctrl/editing/clipboard/CellCopy.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "text/nodes/ContentNode.h"
#include "write/ctrl/editing/clipboard/AnchorCopy.h"
#include "write/ctrl/editing/clipboard/NoteMarks.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::CellNode;
using qro_write::NodeUtils;
using qro_write::RowNode;
using qro_write::TableNode;

// Makes each cell that continues a vertical merge begin one instead. Pass a copied row with its
// cells already in it: the cells are changed, although the row comes as const.
void beginMerges(const qro_write::Document& document, const qro_text::CompositeNode& row) {
    auto& formats = document.GetFormatManager().GetCellFormats();
    for (int index = 0; index < row.GetChildCount(); ++index) {
        qro_text::Node& cell = *row.GetChildNode(index);
        if (cell.GetNodeType() != qro_text::NODE_CELL || !CheckContinueCell(cell, formats))
            continue;
        // The change is made to a copy of the format, since other cells can share the same index.
        qro_write::CellFormat format = *formats.Get(cell.GetFormatIndex());
        format.SetVMerge(qro_write::CellFormat::MERGE_RESTART);
        cell.SetFormatIndex(formats.Register(format));
    }
}

namespace {

std::unique_ptr<TableNode> makeTable(const TableNode& source, int firstColumn, int endColumn) {
    constexpr float UNKNOWN_WIDTH = -1;
    const qro_write::TablePosition* position = source.GetTablePosition();
    auto grid = std::make_unique<qro_write::TableGrid>();
    const qro_write::TableGrid* widths = source.GetTableGrid();
    // The end column isn't included: from 2 to 5, the widths of columns 2, 3 and 4 become those of
    // 0, 1 and 2. A column that the source's grid doesn't list still gets an entry, so that the
    // new grid has one for each copied column.
    for (int column = firstColumn; column < endColumn; ++column)
        grid->AddWidth(widths && column < widths->GetWidthCount() ? widths->GetWidth(column)
                                                                  : UNKNOWN_WIDTH);
    return std::make_unique<TableNode>(4, source.GetFormatIndex(),
                                       position ? new qro_write::TablePosition(*position) : nullptr,
                                       grid.release());
}

// A row of the source with the cells to copy from it. There is at least one, as findRows leaves
// out rows without any.
struct CopiedRow {
    const RowNode* node;
    std::vector<CellNode*> cells;
    int firstColumn;  // of the source's grid
    int endColumn;
};

// From the row of one cell to that of the other, the cells that stand in the columns of both. The
// first row has some.
std::vector<CopiedRow> findRows(const qro_write::Document& document, const TableNode& table,
                                const CellNode& first, const CellNode& last) {
    const auto firstSpan = GetGridIndexRangeOfCell(first, document);
    const auto lastSpan = GetGridIndexRangeOfCell(last, document);
    // The first cell may stand to the right of the last one, so both count: spans of 3 to 4 and 1
    // to 2 give the columns from 1 up to 4.
    const int firstColumn = std::min(firstSpan.first, lastSpan.first);
    const int endColumn = std::max(firstSpan.second, lastSpan.second);
    std::vector<CopiedRow> rows;
    const int endRow = NodeUtils::GetIndexInParent(*last.GetParent());
    // The row of the first cell must not stand below that of the last one. Otherwise nothing is
    // found, and copyCellsBetween relies on a front row.
    for (int index = NodeUtils::GetIndexInParent(*first.GetParent()); index <= endRow; ++index) {
        const auto& row = *static_cast<const RowNode*>(table.GetChildNode(index));
        std::vector<CellNode*> cells = GetCellsBetweenRange(row, firstColumn, endColumn, document);
        if (cells.empty())
            continue;
        // Measured on the cells that were found, as they needn't fill the asked columns exactly.
        const int start = GetGridIndexRangeOfCell(*cells.front(), document).first;
        const int end = GetGridIndexRangeOfCell(*cells.back(), document).second;
        rows.push_back({&row, std::move(cells), start, end});
    }
    return rows;
}

// The format of a row that fills the copied columns.
int fitRow(const qro_write::Document& document, const CopiedRow& row, int firstColumn,
           int endColumn) {
    // Example: when columns 1 up to 5 are copied and the cells of this row span 2 up to 4, it gets
    // one free grid column before them and one after. A row without a format starts from the
    // default one.
    auto& formats = document.GetFormatManager().GetRowFormats();
    const int index = row.node->GetFormatIndex();
    const qro_write::RowFormat old = index >= 0 ? *formats.Get(index) : qro_write::RowFormat();
    qro_write::RowFormat format = old;
    // Without widths, the grid tells how wide the free columns are.
    if (const int before = row.firstColumn - firstColumn; before != old.GetGridBefore()) {
        format.SetGridBefore(before);
        format.ClearWidthBefore();
    }
    if (const int after = endColumn - row.endColumn; after != old.GetGridAfter()) {
        format.SetGridAfter(after);
        format.ClearWidthAfter();
    }
    // A row that already fits keeps its index, even a negative one, and nothing is registered.
    return format == old ? index : formats.Register(format);
}

// The cells stand in one table.
std::unique_ptr<ClipContents> copyCellsBetween(const qro_write::Document& document,
                                               const qro_write::Story& story, const CellNode& first,
                                               const CellNode& last) {
    const auto& source = *static_cast<const TableNode*>(last.GetParent()->GetParent());
    const std::vector<CopiedRow> rows = findRows(document, source, first, last);
    // The widest span over all rows, so that the free columns computed in fitRow can't become
    // negative.
    int firstColumn = rows.front().firstColumn;
    int endColumn = rows.front().endColumn;
    for (const CopiedRow& row : rows) {
        firstColumn = std::min(firstColumn, row.firstColumn);
        endColumn = std::max(endColumn, row.endColumn);
    }
    std::unique_ptr<TableNode> table = makeTable(source, firstColumn, endColumn);
    // Pairs each source cell with its clone for the anchors, which have to wait until the clones
    // have their final positions.
    std::vector<std::pair<const CellNode*, const CellNode*>> copies;
    for (const CopiedRow& row : rows) {
        auto* copy = new RowNode(4, fitRow(document, row, firstColumn, endColumn), -1);
        for (const CellNode* cell : row.cells) {
            auto* cellCopy = static_cast<CellNode*>(cell->Clone());
            copy->AppendChildNode(cellCopy);
            copies.emplace_back(cell, cellCopy);
        }
        // The last child of the source's row is its break, whose format the new break takes over.
        NodeUtils::AppendRowBreakNode(
            *copy, row.node->GetChildNode(row.node->GetChildCount() - 1)->GetFormatIndex());
        // Compares addresses, so the loop must go by reference. Lower rows keep their continued
        // cells, as those have copied rows above them to go on from.
        if (&row == &rows.front())
            beginMerges(document, *copy);
        table->AppendChildNode(copy);
    }
    auto content = std::make_unique<qro_text::ContentNode>(2, 0);
    content->AppendChildNode(table.release());
    auto clip = std::make_unique<ClipContents>(ClipContents::CELLS, false);
    clip->SetContent(std::move(content));
    partNoteMarks(story, *clip->GetContent());
    AnchorCopy anchors(document, story, *clip);
    // Copied cells need not follow each other in the source, so each has its own distance between
    // old and new position, and one call for the whole range wouldn't do.
    for (const auto& [cell, copy] : copies)
        anchors.Copy(NodeUtils::GetAbsStart(*cell), static_cast<int>(cell->GetSize()),
                     NodeUtils::GetAbsStart(*copy));
    return clip;
}

}  // namespace

std::unique_ptr<ClipContents> copyCells(const qro_write::Document& document,
                                        const WriteSelection& selection) {
    const int storyId = selection.GetFocusRange()->storyId;
    const qro_write::Story* story = document.GetStory(storyId);
    const WriteSelection::Ranges* ranges = selection.GetRanges(storyId);
    if (!story || !ranges || ranges->empty())
        return nullptr;
    const auto* first =
        static_cast<CellNode*>(GetNode(qro_text::NODE_CELL, **ranges->begin(), *story));
    const auto* last =
        static_cast<CellNode*>(GetNode(qro_text::NODE_CELL, **ranges->rbegin(), *story));
    // The cells need a common table, since rows and grid columns are counted in it. A cell of a
    // nested table and one of the table around it are turned down here.
    if (!first || !last || first->GetParent()->GetParent() != last->GetParent()->GetParent())
        return nullptr;
    return copyCellsBetween(document, *story, *first, *last);
}

// Climbs from the node at the start to the first one that reaches the end. Text within one cell
// stops at that cell or below it, and text beyond the row climbs past it; both give null. So does
// text that runs up to the very end of the row.
std::unique_ptr<ClipContents> copyCells(const qro_write::Document& document,
                                        const qro_write::Story& story, int start, int end) {
    const qro_text::Node* row = GetNode(story, qro_text::NODE_NONE, start, true);
    const auto getEnd = [](const qro_text::Node& node) {
        return NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
    };
    while (row && getEnd(*row) < end)
        row = row->GetParent();
    if (!row || row->GetNodeType() != qro_text::NODE_ROW || getEnd(*row) == end)
        return nullptr;
    // Looks up the child of the row at a position in the story. The end isn't part of the text,
    // hence the call with end - 1.
    const auto findCell = [row](int position) {
        const auto& cells = static_cast<const qro_text::CompositeNode&>(*row);
        return static_cast<const CellNode*>(
            cells.GetChildNode(cells.GetChildIndex(position - NodeUtils::GetAbsStart(cells))));
    };
    return copyCellsBetween(document, story, *findCell(start), *findCell(end - 1));
}

}  // namespace qro_write_ctrl
