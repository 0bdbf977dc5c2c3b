/*
 * Rebuilds nested tables from a flat run of paragraph ends. The open tables form a stack, and the
 * depth of each paragraph opens or closes tables until the stack fits. Cell ends are counted, and
 * a row end turns the count into formats and hands the row to the StoryBuilder and to the grid.
 * Table formats and columns are made when a table closes or is split. Deleted cells at the start
 * of a row are held back until it is clear whether the row stays.
 */
#include "write/filter/doc/read/DocTableReader.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_filter {

using qro_write::TablePosition;

DocTableReader::DocTableReader(DocImportContext& context, StoryBuilder& story)
    : context_(context), story_(story), formats_(context.document.GetFormatManager()) {}

void DocTableReader::EndParagraph(const ParagraphEnd& end) {
    const ParagraphProperties& properties = end.properties;
    const bool hasCellMark = end.mark == CELL_MARK;
    const bool inTable = hasCellMark || properties.inTable;
    // A paragraph in a table gets at least depth 1, whatever number it has, so the code below can
    // rely on an open table.
    SetDepth(inTable ? std::clamp(properties.tableDepth, 1, StoryBuilder::MAX_TABLE_DEPTH) : 0);
    // The outermost table ends rows with the cell mark; inner ones use another mark and a property
    // of the paragraph.
    if (inTable && (hasCellMark ? properties.endsRow : properties.endsInnerRow)) {
        EndRow(end);
        return;
    }
    // Nothing of this row stands in the story yet, so the cell is just counted. Once a cell or
    // text is there, a deleted one goes in as usual.
    if (end.deleted && inTable && !story_.IsParagraphOpen() && !story_.IsRowOpen()) {
        ++tables_.back().deletedCells;
        return;
    }
    // Cells held back stand before this paragraph and must enter the story first.
    KeepDeletedCells();
    story_.EndParagraph(end.paragraphFormat, end.markFormat);
    if (hasCellMark || (inTable && properties.endsInnerCell))
        EndCell();
}

void DocTableReader::SetDepth(int depth) {
    const auto wanted = static_cast<size_t>(depth);
    while (tables_.size() > wanted)
        CloseTable();
    while (tables_.size() < wanted) {
        // The inner table lies in a cell behind the held ones, so the outer row has to receive
        // them before it begins.
        KeepDeletedCells();
        story_.BeginTable();
        tables_.emplace_back();
    }
}

void DocTableReader::EndCell() {
    story_.EndCell();
    ++tables_.back().cellCount;
}

void DocTableReader::KeepDeletedCells() {
    if (tables_.empty())
        return;
    // Counts down the member itself, so a second call adds nothing. Two held cells become two
    // empty ones and raise cellCount by two.
    for (int& count = tables_.back().deletedCells; count > 0; --count) {
        story_.BeginCell();
        EndCell();
    }
}

void DocTableReader::EndRow(const ParagraphEnd& end) {
    // The whole row was deleted: the held cells go with it. If something of it already stands in
    // the story, the row is completed as usual.
    if (end.deleted && !story_.IsRowOpen()) {
        tables_.back().deletedCells = 0;
        return;
    }
    KeepDeletedCells();
    // Text without a cell mark before the end of the row still makes a cell, and a row with
    // nothing in it gets an empty one.
    if (story_.IsCellOpen()) {
        EndCell();
    } else if (!story_.IsRowOpen()) {
        story_.BeginCell();
        EndCell();
    }

    const RowProperties row = end.properties.row.value_or(RowProperties());
    const TablePosition position = row.position.value_or(TablePosition());
    // A row placed elsewhere than those before it starts a new table. A missing position equals
    // the default one, so the two don't split.
    if (tables_.back().grid.HasRows() &&
        !(tables_.back().position.value_or(TablePosition()) == position))
        SplitTable();

    Table& table = tables_.back();
    if (!table.grid.HasRows())
        table.properties = {row.table, row.tableLines};
    // The count starts again at zero for the next row.
    const int cellCount = std::exchange(table.cellCount, 0);
    const std::vector<int> cellFormats = formats_.MakeCellFormats(row, cellCount);
    story_.EndRow(formats_.MakeRowFormat(row, IsMarkHidden(end)), cellFormats,
                  formats_.MakeTableException(table.properties, row));
    table.grid.AddRow(row, cellFormats, context_.document.GetFormatManager());
    if (row.position)
        table.position = row.position;
    // The entry goes by depth. It served this row, and the next one at this depth must not find
    // it.
    context_.storage.tableStyles.erase(static_cast<int>(tables_.size()));
}

std::optional<bool> DocTableReader::IsMarkHidden(const ParagraphEnd& end) const {
    const auto& formats = context_.document.GetFormatManager().GetRunFormats();
    const qro_text::RunFormat* mark = qro_common::Find(formats, end.markFormat);
    if (!mark || !mark->HasVanish())
        return {};
    if (mark->GetVanish() < qro_text::RunFormat::TOGGLE_INHERITED)
        return mark->GetVanish() == qro_text::RunFormat::TOGGLE_ON;
    // It is as hidden as the style of its paragraph, or just not.
    const qro_text::ParagraphNode paragraph(0, 0, end.paragraphFormat);
    WriteFormatResolveHandler look(context_.document);
    look.PushNode(&paragraph);
    look.ApplyRunFormat(*mark);
    return look.GetRunResolver().IsVanish();
}

void DocTableReader::SplitTable() {
    // Described while its node is still the story's current table.
    Description description = Describe(tables_.back());
    story_.SplitTable(description.format, std::move(description.columns),
                      std::move(description.position));
    // The row being ended belongs to the new table, so its cells move over; all else starts fresh.
    const int cellCount = tables_.back().cellCount;
    tables_.back() = Table();
    tables_.back().cellCount = cellCount;
}

void DocTableReader::CloseTable() {
    // Has to come before the table is taken off the stack, as it reads from there.
    Description description = Describe(tables_.back());
    const bool hasRows = tables_.back().grid.HasRows();
    tables_.pop_back();
    // Cells that no mark has made a row of are text.
    if (hasRows && !story_.IsRowOpen()) {
        story_.EndTable(description.format, std::move(description.columns),
                        std::move(description.position));
    } else {
        story_.DissolveTable(description.format, std::move(description.columns),
                             std::move(description.position));
    }
}

DocTableReader::Description DocTableReader::Describe(const Table& table) const {
    Description description;
    qro_write::TableNode* node = story_.GetTable();
    if (!node || !table.grid.HasRows())
        return description;
    description.format = formats_.MakeTableFormat(table.properties, table.grid.GetLeft());
    // This does more than answer widths: it also changes the formats of the rows and cells in the
    // node.
    description.columns = table.grid.Apply(context_.document.GetFormatManager(), *node);
    if (table.position)
        description.position = std::make_unique<TablePosition>(*table.position);
    return description;
}

}  // namespace qro_write_filter
