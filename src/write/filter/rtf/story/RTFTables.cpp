/*
 * Builds the tables of a story from paragraph depths, cell and row ends and row definitions. Two
 * stacks run side by side: definitions_ holds what was last said about rows at a depth and
 * outlives the tables, while tables_ holds those that are open, the innermost last. MakePlace
 * brings tables_ to the depth of a paragraph, EndCell counts cells, EndRow turns the definition
 * into formats, and CloseTable finishes the table. The formats wait for EndRow because a
 * definition may stand behind its cells.
 */
#include "write/filter/rtf/story/RTFTables.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_write::TablePosition;
using qro_write::TableWidth;

namespace {

// Other differences between two positions don't count, so they don't split a table.
bool HasSameAnchor(const TablePosition& a, const TablePosition& b) {
    return a.GetXAlignment() == b.GetXAlignment() && a.GetYAlignment() == b.GetYAlignment() &&
           a.GetHorizontalAnchor() == b.GetHorizontalAnchor() &&
           a.GetVerticalAnchor() == b.GetVerticalAnchor();
}

}  // namespace

// Definitions.

RowState& RTFTables::GetRow(int depth) {
    const int place = std::clamp(depth, 1, StoryBuilder::MAX_TABLE_DEPTH) - 1;
    // Growing may move the definitions, so a reference from an earlier call must not be used after
    // a call for a deeper row.
    if (static_cast<size_t>(place) >= definitions_.size())
        definitions_.resize(place + 1);
    return definitions_[place].row;
}

void RTFTables::BeginDefinition(int depth) {
    // GetRow comes first because it makes the entry that the next line reaches by its index.
    GetRow(depth) = RowState();
    definitions_[std::clamp(depth, 1, StoryBuilder::MAX_TABLE_DEPTH) - 1].isNew = true;
}

// Building.

int RTFTables::FindDepth(const ParagraphState& paragraph) const {
    // The flag alone means a depth of 1; with a tableDepth of 2 it adds nothing.
    const int depth = std::max(paragraph.tableDepth, paragraph.inTable ? 1 : 0);
    // Some programs don't say that the paragraphs of a row stand in it.
    return depth <= 0 && !definitions_.empty() && definitions_[0].isNew ? 1 : depth;
}

void RTFTables::MakePlace(int depth, RTFContext& context) {
    SetDepth(depth, context);
    // The anchor can be compared only when the table at the wanted depth is the innermost one. If
    // it differs, the second SetDepth opens a fresh table in place of the closed one.
    if (HasOtherAnchor()) {
        CloseTable(context);
        SetDepth(depth, context);
    }
}

void RTFTables::SetDepth(int depth, RTFContext& context) {
    const auto wanted = static_cast<size_t>(std::clamp(depth, 0, StoryBuilder::MAX_TABLE_DEPTH));
    while (tables_.size() > wanted)
        CloseTable(context);
    while (tables_.size() < wanted) {
        builder_.BeginTable();
        tables_.emplace_back();
    }
}

bool RTFTables::IsInMergedCell(int depth) const {
    // Cells count from 0, so cellCount is also the index of the cell that is still open.
    return GetDepth() == depth && !tables_.back().mergedCells.empty() &&
           tables_.back().mergedCells.back() == tables_.back().cellCount;
}

void RTFTables::EndCell() {
    // A table must be open here, which MakePlace with a depth of 1 or more sees to.
    Table& table = tables_.back();
    const auto& cells = GetRow(GetDepth()).cells;
    // If cell 1 of three is merged, the first call counts to 1, notes cell 1 and leaves the built
    // cell open; the second counts to 2 and ends it, with the text of both inside.
    const auto next = static_cast<size_t>(++table.cellCount);
    // The next one goes on in this one.
    if (next < cells.size() && cells[next].isMerged)
        table.mergedCells.push_back(table.cellCount);
    else
        builder_.EndCell();
}

void RTFTables::EndRow(int depth, RTFContext& context) {
    // Tables deeper than the row are closed first, and one is opened if there is none.
    SetDepth(std::max(depth, 1), context);
    RowState& row = GetRow(GetDepth());
    Table& table = tables_.back();
    if (table.cellCount == 0 && row.cells.empty())
        return;
    const int rowFormat =
        context.GetDocument().GetFormatManager().GetRowFormats().Register(row.row);
    // The cell formats need the count and the merged cells, so these are reset only afterwards.
    builder_.EndRow(rowFormat, MakeCellFormats(row, table, context));
    table.cellCount = 0;
    table.mergedCells.clear();
    // The edge must be in the list before MakeTableFormat looks for the smallest one, which needs
    // at least one entry.
    table.leftEdges.push_back(row.leftEdge);
    table.format = MakeTableFormat(row, context);
    if (row.position)
        table.position = row.position;
    // The definition stays for rows that come without one, but it no longer draws paragraphs into
    // a table or splits one by its anchor.
    definitions_[GetDepth() - 1].isNew = false;
    // The flag is cleared as it is read, or a next row that uses the same definition would close
    // its table too.
    if (std::exchange(row.isLast, false))
        CloseTable(context);
}

void RTFTables::CloseTable(RTFContext& context) {
    const Table table = std::move(tables_.back());
    tables_.pop_back();
    // The rows are reached through the builder, so this happens while it still has the table open.
    IndentRows(table, context);
    auto position = table.position ? std::make_unique<TablePosition>(*table.position) : nullptr;
    // Cells that no \row has made a row of are text.
    if (builder_.IsRowOpen())
        builder_.DissolveTable(table.format, {}, std::move(position));
    else
        builder_.EndTable(table.format, {}, std::move(position));
}

bool RTFTables::HasOtherAnchor() const {
    if (tables_.empty() || tables_.back().leftEdges.empty() || builder_.IsRowOpen() ||
        definitions_.size() < tables_.size()) {
        return false;
    }
    const Definition& definition = definitions_[tables_.size() - 1];
    const auto& position = tables_.back().position;
    // A new row without a position stays in the table. One with a position leaves a table that has
    // none or another anchor.
    return definition.isNew && definition.row.position &&
           !(position && HasSameAnchor(*position, *definition.row.position));
}

// Formats.

int RTFTables::MakeTableFormat(const RowState& row, RTFContext& context) const {
    constexpr float DEFAULT_MARGIN = 108;
    qro_write::TableFormat format = row.table;
    if (row.margins.GetMask() != 0)
        format.SetMargins(row.margins);
    if (row.tableWidth.GetType() != TableWidth::NIL)
        format.SetWidth(row.tableWidth);
    // Documents measure to the text of the first cell.
    if (!format.HasIndent()) {
        // With left edges of -108 and 200 and no margin given, the indent is -108 + 108 = 0.
        const float margin = row.margins.HasLeft() ? row.margins.GetLeft() : DEFAULT_MARGIN;
        const auto& edges = tables_.back().leftEdges;
        format.SetIndent(*std::ranges::min_element(edges) + static_cast<int>(margin));
    }
    if (const auto* style = context.GetStyles().Find(row.style, qro_write::Style::TABLE))
        format.SetStyleIndex(style->index);
    format.SetBorderIndex(context.GetFormats().GetBorder(row.borders));
    return context.GetDocument().GetFormatManager().GetTableFormats().Register(format);
}

std::vector<int> RTFTables::MakeCellFormats(const RowState& row, const Table& table,
                                            RTFContext& context) const {
    const int definedCount = static_cast<int>(row.cells.size());
    // For cells that have ended, what EndCell noted holds, even if the definition came later; for
    // the rest, the definition does. The binary search works because mergedCells grows in
    // ascending order.
    const auto isMerged = [&](int cell) {
        return cell < table.cellCount ? std::ranges::binary_search(table.mergedCells, cell)
                                      : row.cells[cell].isMerged;
    };
    std::vector<int> formats;
    int leftEdge = row.leftEdge;
    for (int index = 0; index < definedCount;) {
        CellState cell = row.cells[index];
        // From a left edge of 0, right edges 1000, 2000 and 3000 with the second cell merged give
        // two formats, 2000 and 1000 wide.
        while (++index < definedCount && isMerged(index)) {
            cell.rightEdge = row.cells[index].rightEdge;
            cell.borders.TakeLine(qro_text::BORDER_TYPE::RIGHT, row.cells[index].borders);
        }
        const auto width = static_cast<float>(int64_t{cell.rightEdge} - leftEdge);
        // An edge that lies further left than the one before gives a negative width, but doesn't
        // pull the start of the next cell back.
        leftEdge = std::max(leftEdge, cell.rightEdge);
        // Cells behind the last definition share its room.
        const int count =
            index < definedCount ? 1 : std::max(table.cellCount - definedCount, 0) + 1;
        formats.insert(formats.end(), static_cast<size_t>(count),
                       MakeCellFormat(cell, width / static_cast<float>(count), context));
    }
    return formats;
}

int RTFTables::MakeCellFormat(const CellState& cell, float width, RTFContext& context) const {
    qro_write::CellFormat format = cell.format;
    // The width between the edges wins; the one stated for the cell counts only if the edges leave
    // no room.
    if (width > 0)
        format.SetWidth({TableWidth::TWIPS, width});
    else if (cell.width.GetType() != TableWidth::NIL)
        format.SetWidth(cell.width);
    if (cell.margins.GetMask() != 0)
        format.SetMargins(cell.margins);
    if (const int shade = context.GetFormats().GetShade(cell.shade); shade >= 0)
        format.SetShadeIndex(shade);
    if (const int border = context.GetFormats().GetBorder(cell.borders); border >= 0)
        format.SetBorderIndex(border);
    return context.GetDocument().GetFormatManager().GetCellFormats().Register(format);
}

void RTFTables::IndentRows(const Table& table, RTFContext& context) const {
    qro_write::TableNode* node = builder_.GetTable();
    if (!node || table.leftEdges.empty())
        return;
    auto& pool = context.GetDocument().GetFormatManager().GetRowFormats();
    const int left = *std::ranges::min_element(table.leftEdges);
    const int count = std::min(node->GetChildCount(), static_cast<int>(table.leftEdges.size()));
    for (int index = 0; index < count; ++index) {
        // Left edges of 100, 400 and 100 give the second row a room of 300 and leave the others as
        // they are.
        const int64_t room = int64_t{table.leftEdges[index]} - left;
        if (room == 0)
            continue;
        qro_text::Node& row = *node->GetChildNode(index);
        // The format is copied and registered anew, since other rows may refer to the one in the
        // pool.
        qro_write::RowFormat format = *pool.Get(row.GetFormatIndex());
        // The builder finds out how many columns that are.
        format.SetGridBefore(1);
        format.SetWidthBefore({TableWidth::TWIPS, static_cast<float>(room)});
        row.SetFormatIndex(pool.Register(format));
    }
}

}  // namespace qro_write_filter
