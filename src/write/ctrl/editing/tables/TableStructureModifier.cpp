/*
 * Brings a table in line with the matrix that was read from it: Write turns the cell widths of the
 * rows into one common grid, then stores that grid, the table width, and the place of each row and
 * cell in it. The matrix is both input and output, since fitted widths and columns flow back into
 * it and a later Write starts from them. Formats are touched just where something differs, and
 * edits go through the scope. InsertNodes and RemoveNode change the node tree alone and leave the
 * matrix as it is.
 */
#include "write/ctrl/editing/tables/TableStructureModifier.h"

#include <cmath>

#include "text/nodes/ContentNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/lists/ListEditing.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/GridFitter.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_write::TableWidth;

namespace {

// What a row leaves free keeps how its width was given as long as that is right.
bool isOutdated(const TableWidth& width, float now) {
    // Less than one twip counts as rounding: a stored 500 stays for 500.6 and is outdated for
    // 501.2. Widths of another type are not compared, as their value isn't in twips.
    return width.GetType() == TableWidth::TWIPS && std::abs(width.GetValue() - now) >= 1;
}

}  // namespace

TableStructureModifier::TableStructureModifier(EditScope& scope)
    : scope_(scope),
      session_(scope.GetSession()),
      table_(GetTableNode(session_.GetSelection(), *session_.GetDocument())) {
    // readSelectedTable needs a table, so the matrix stays empty without one and IsValid answers
    // false.
    if (!table_)
        return;
    matrix_ = readSelectedTable(session_);
    oldWidth_ = matrix_.GetWidth(0, static_cast<int>(matrix_.columns.size()));
}

bool TableStructureModifier::Write() {
    constexpr size_t MAXIMUM_COLUMN_COUNT = 255;
    std::vector<std::vector<float>> rows;
    for (const Row& row : matrix_.rows) {
        // A row becomes its running edges, which are one more than its cells: 100 before it and
        // cells of 200 and 300 give 100, 300, 600.
        rows.push_back({row.before});
        for (const Cell& cell : row.cells)
            rows.back().push_back(rows.back().back() + cell.width);
    }
    const GridFitter fitter(rows);
    const std::vector<float> widths = fitter.GetWidths();
    // Checked before this method writes anything, but the caller may already have inserted or
    // removed nodes, which the scope then has to take back.
    if (widths.size() > MAXIMUM_COLUMN_COUNT)
        return false;

    // The new columns have to be in the matrix before the table, rows and cells are written, as
    // their widths are measured over column indexes from here on.
    matrix_.columns = widths;
    if (!table_->GetTableGrid() || table_->GetTableGrid()->GetWidths() != widths)
        ApplyNewTableGrid(session_, *table_, std::make_unique<qro_write::TableGrid>(widths),
                          &scope_.GetEdit());
    WriteTableWidth();
    for (size_t index = 0; index < matrix_.rows.size(); ++index) {
        Row& row = matrix_.rows[index];
        const std::vector<int>& edges = fitter.GetColumns(static_cast<int>(index));
        WriteRow(row, edges, static_cast<int>(widths.size()));
        for (size_t cell = 0; cell < row.cells.size(); ++cell)
            WriteCell(row.cells[cell], edges[cell], edges[cell + 1]);
    }
    return true;
}

// A table that keeps its width also keeps how it was given.
void TableStructureModifier::WriteTableWidth() {
    const float width = matrix_.GetWidth(0, static_cast<int>(matrix_.columns.size()));
    // The old width stays when the change is too small, so small changes add up: two of 0.6 twips
    // each are written at the second Write.
    if (std::abs(width - oldWidth_) < 1)
        return;
    changeFormat(scope_, *table_, session_.GetDocument()->GetFormatManager().GetTableFormats(),
                 [width](qro_write::TableFormat& format) {
                     const int type = format.GetWidth().GetType();
                     // A percentage turns into twips here, as it would no longer fit the new
                     // columns. Other types keep what they have.
                     if (type == TableWidth::TWIPS || type == TableWidth::PERCENT)
                         format.SetWidth({TableWidth::TWIPS, width});
                 });
    oldWidth_ = width;
}

// The edges are column indexes. With four columns and edges 1, 3, 4 the row leaves one column free
// before it and none after, and its cells span two and one.
void TableStructureModifier::WriteRow(Row& row, const std::vector<int>& edges, int columnCount) {
    const int before = edges.front();
    const int after = columnCount - edges.back();
    row.before = matrix_.GetWidth(0, before);
    changeFormat(
        scope_, *row.node, session_.GetDocument()->GetFormatManager().GetRowFormats(),
        [&](qro_write::RowFormat& format) {
            const float widthAfter = matrix_.GetWidth(edges.back(), columnCount);
            // Count and width are set together, so that a new count can't stand beside the width
            // of the old one.
            if (format.GetGridBefore() != before ||
                isOutdated(format.GetWidthBefore(), row.before)) {
                format.SetGridBefore(before);
                format.SetWidthBefore({TableWidth::TWIPS, row.before});
            }
            if (format.GetGridAfter() != after || isOutdated(format.GetWidthAfter(), widthAfter)) {
                format.SetGridAfter(after);
                format.SetWidthAfter({TableWidth::TWIPS, widthAfter});
            }
        });
}

// Cells that keep their width also keep how it was given.
void TableStructureModifier::WriteCell(Cell& cell, int start, int end) {
    cell.start = start;
    cell.end = end;
    cell.width = matrix_.GetWidth(start, end);
    auto& formats = session_.GetDocument()->GetFormatManager().GetCellFormats();
    // This has to come before the format changes, as the check reads the cell's present format.
    // Just a cell that newly becomes hidden loses its numbering; one that was hidden before is
    // left alone.
    if (cell.vMerge == qro_write::CellFormat::MERGE_CONTINUE &&
        !CheckContinueCell(*cell.node, formats))
        EndLists(*cell.node);
    changeFormat(scope_, *cell.node, formats, [&cell](qro_write::CellFormat& format) {
        if (format.GetGridSpan() != cell.end - cell.start)
            format.SetGridSpan(cell.end - cell.start);
        if (format.GetVMerge() != cell.vMerge)
            format.SetVMerge(cell.vMerge);
        if (std::abs(cell.width - cell.oldWidth) >= 1)
            format.SetWidth({TableWidth::TWIPS, cell.width});
    });
    cell.oldWidth = cell.width;
}

void TableStructureModifier::EndLists(const qro_write::CellNode& hidden) {
    const int start = qro_text::NodeUtils::GetAbsStart(hidden);
    const Range text(session_.GetSelection().GetFocusRange()->storyId, start,
                     start + static_cast<int>(hidden.GetSize()), Range::FORWARD, Range::BACKWARD,
                     -1, -1);
    for (const ListParagraph& paragraph : CollectListParagraphs(*session_.GetDocument(), {text}))
        RemoveNumbering(scope_, paragraph);
}

bool TableStructureModifier::InsertNodes(CompositeNode& parent, int index,
                                         const std::vector<CompositeNode*>& nodes) {
    // Gathered under one content node, the nodes go in as a single insertion at the index, in the
    // order given.
    auto content = std::make_unique<qro_text::ContentNode>(nodes.size(), -1);
    for (CompositeNode* node : nodes)
        content->AppendChildNode(node);
    return InsertChildrenTo(session_, parent, index, std::move(content), &scope_.GetEdit());
}

// The offset is taken from where the node stands now, so it has to be in the tree still, and
// offsets moved by earlier removals do no harm.
bool TableStructureModifier::RemoveNode(const qro_text::Node& node) {
    return RemoveNodes(session_, session_.GetSelection().GetFocusRange()->storyId,
                       qro_text::NodeUtils::GetAbsStart(node), static_cast<int>(node.GetSize()),
                       &scope_.GetEdit());
}

}  // namespace qro_write_ctrl
