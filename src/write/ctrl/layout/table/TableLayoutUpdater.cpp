/*
 * Decides whether a text change can be handled by laying out a few rows of a table again, and does
 * so. NoteChange accepts a change inside one cell and marks its row as stale. KeepsColumns then
 * measures words in the stale rows, because a column widened by a word would affect the whole
 * table. Update lays the rows out last. The three share only the stale span and the word columns
 * kept in the table.
 */
#include "write/ctrl/layout/table/TableLayoutUpdater.h"

#include <algorithm>

#include "base/ScopedValue.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/table/LongestWord.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;

namespace {

// The nodes around a cell, the outermost first.
void pushParents(qro_write_filter::WriteFormatResolveHandler& resolver, const CompositeNode* node) {
    // Recursion goes up to the root before it pushes anything, so that formats of outer nodes lie
    // below those of inner ones. The node itself is pushed last.
    if (!node)
        return;
    pushParents(resolver, node->GetParent());
    resolver.PushNode(node);
}

std::unique_ptr<IWriteParagraphReader> makeReader(LayoutContext& context, bool skipHidden) {
    return std::unique_ptr<IWriteParagraphReader>(
        qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(context.GetFormatResolver(),
                                                                       skipHidden));
}

}  // namespace

bool TableLayoutUpdater::NoteChange(int start, int end) {
    const qro_write::TableNode& table = table_.GetTableNode();
    if (table_.IsInvalid() || table_.GetFrameIndex() >= 0 || table.GetTablePosition() ||
        table_.GetChildCount() != table.GetChildCount())
        return false;
    // What changes outside may join the table with another one, which deletes one of them.
    if (start < 0)
        return false;
    // The child counts were found equal above, so the same index may be used for the layout's rows
    // and the node's.
    const int index = table.GetChildIndex(start);
    const RowLayout* layout = table_.GetRow(index);
    if (!layout || layout->mayHide)
        return false;
    const auto& row = static_cast<const qro_write::RowNode&>(*table.GetChildNode(index));
    // Equal counts don't prove equal rows: one may have been replaced, or cells added to it.
    if (&layout->GetRowNode() != &row || layout->cellCount != row.GetChildCount())
        return false;
    const qro_text::Node* cell = row.GetChildNode(row.GetChildIndex(start - row.GetStart()));
    if (!cell || cell->GetNodeType() != qro_text::NODE_CELL)
        return false;
    // A cell that changes as a whole may have another format, on which its neighbours depend.
    const int cellStart = row.GetStart() + cell->GetStart();
    // For a row at 40 with a cell at 10 of size 20, the cell spans 50 to 70. A change from 52 to
    // 60 is noted; 50 to 70 and 65 to 71 are refused.
    const int cellEnd = cellStart + static_cast<int>(cell->GetSize());
    if (end > cellEnd || (start == cellStart && end == cellEnd))
        return false;
    table_.AddStaleRow(index);
    return true;
}

bool TableLayoutUpdater::KeepsColumns(PagedSession& session) const {
    const std::vector<TableLayout::WordColumn>& columns = table_.GetWordColumns();
    if (columns.empty())
        return true;
    LayoutContext context(session, LayoutContext::REFRESH);
    qro_write_filter::WriteFormatResolveHandler& resolver = context.GetFormatResolver();
    const auto reader = makeReader(context, true);
    const auto root = context.rootNodes.Push(
        static_cast<CompositeNode*>(qro_text::NodeUtils::GetRootNode(table_.GetTableNode())));
    const TableLayout::RowSpan& stale = table_.GetStaleRows();
    for (int index = stale.first; index <= stale.last; ++index) {
        const qro_write::RowNode& row = table_.GetRow(index)->GetRowNode();
        // Places are asked for unmirrored, since the word columns count from the row's start.
        for (const GridPlace& place : FindGridPlaces(context.GetFormatManager(), row, false)) {
            const TableLayout::WordColumn& column = columns[place.start];
            // A cell over several columns doesn't decide the width of any single one, and -1 marks
            // columns that words don't widen.
            if (place.end != place.start + 1 || column.width < 0)
                continue;
            // Formats of the previous cell have to go before the parents of this one are pushed.
            resolver.Reset();
            pushParents(resolver, place.cell);
            const float word = MeasureLongestWord(context, *reader, *place.cell);
            // True only if this cell had the longest word and that word has changed. For a width
            // of 100 and a longest word of 140, a change to 120 needs new columns, and so does one
            // to 90, as the column was widened before. In another cell, 130 changes nothing but
            // 150 does.
            const bool wasLongest = column.cell == place.cell && word != column.longestWord;
            if (column.IsWidenedBy(word) && (wasLongest || word > column.longestWord))
                return false;
            if (wasLongest && column.IsWidenedBy(column.longestWord))
                return false;
        }
    }
    return true;
}

void TableLayoutUpdater::Update(LayoutContext& context, bool skipHidden) {
    if (table_.GetStaleRows().IsEmpty())
        return;
    // Pages further up show the same table, and may be drawn now.
    const std::lock_guard lock(context.GetSession().GetLayoutTreeMutex());
    // The rows are laid out apart from the place where the context stands, so its origin, page
    // start and frame are set aside until the function ends. The frame is -1 because NoteChange
    // refuses tables in text frames.
    const auto withoutPauses = context.ForbidPauses();
    const auto origin = context.origins.Push({0, 0});
    const qro_base::ScopedValue pageStart(context.pageStart);
    const qro_base::ScopedValue stopAfterLine(context.stopAfterLine, false);
    const qro_base::ScopedValue frame(context.currentFrameIndex, -1);
    const qro_base::ScopedValue frameTracking(context.frameTracking, true);
    const std::unique_ptr<IWriteParagraphReader> reader = makeReader(context, skipHidden);
    table_.LayoutStaleRows(context, *reader);
    reader->Clear();
}

}  // namespace qro_write_ctrl
