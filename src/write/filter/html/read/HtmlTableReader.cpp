/*
 * Feeds the tags of tables into the story builder and makes good what pages leave out: a new row
 * ends the open row, a new cell the open cell, and the end of a table both. A stack holds the
 * state of the open tables, and the methods for rows and cells work on the innermost one. Cells
 * that span rows leave continuations, which later rows turn into empty merged cells. A table
 * starts in the builder with its first cell; its format, grid and widths are settled in EndTable,
 * when all rows are there.
 */
#include "write/filter/html/read/HtmlTableReader.h"

#include <algorithm>
#include <cmath>

#include "base/Narrow.h"
#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "write/filter/html/names/HtmlNames.h"
#include "write/filter/html/read/CssText.h"
#include "write/filter/html/read/CssValues.h"
#include "write/filter/html/read/HtmlStyles.h"
#include "write/filter/html/read/HtmlTableGrid.h"
#include "write/filter/html/read/ReadableColors.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/Style.h"

namespace qro_write_filter {

using qro_write::CellFormat;
using qro_write::TableWidth;

namespace {

// Rows and cells count columns in a byte.
constexpr int MAX_COLUMNS = 255;
constexpr int MAX_ROW_SPAN = 65534;

int ReadSpan(const std::u16string& value, int limit) {
    // So 0 counts as 1, and a colspan of 1000 as 255.
    return std::clamp(qro_base::atoi_utf16_2(value.data(), value.size()), 1, limit);
}

}  // namespace

// There is none while a table that is nested too deeply is open, so the tags of its rows and cells
// have no effect and the cell around it stays open.
HtmlTableReader::Table* HtmlTableReader::GetTable() {
    return flattenedTables_ == 0 && !tables_.empty() ? &tables_.back() : nullptr;
}

size_t HtmlTableReader::GetOpenCellCount() const {
    return std::count_if(tables_.begin(), tables_.end(),
                         [](const Table& table) { return table.isCellOpen; });
}

bool HtmlTableReader::IsOnColor() const {
    return std::ranges::any_of(tables_, [this](const Table& table) {
        // Outer tables count as well, as their colour lies behind the inner ones. A closed cell
        // keeps its format until the next one is read, so its colour counts only while the cell is
        // open.
        return isColored(formats_, table.format.GetShadeIndex()) ||
               (table.isCellOpen && isColored(formats_, table.cellFormat.GetShadeIndex()));
    });
}

void HtmlTableReader::SetAlignment(std::u16string_view align) {
    const int* known = findKeyword(HTML_ALIGNMENTS, align);
    alignment_ = known ? std::optional(*known) : std::nullopt;
}

// Around all cells.
void HtmlTableReader::AddOldLines(const Attributes& attributes,
                                  qro_write::TableFormat& format) const {
    const auto border = std::ranges::find_if(attributes, [](const HtmlAttribute& attribute) {
        return isKeyword(attribute.name, "border");
    });
    // The value only says whether there are lines: border="5" gives the same thin ones as
    // border="1".
    if (border != attributes.end() && trimCss(border->value) != u"0")
        cssFormats_.ApplyCSSToTableFormat({{CssProperty::BORDER, u"1px solid #000000"}}, format);
}

void HtmlTableReader::BeginTable(const Attributes& attributes, bool isRightToLeft) {
    // A table can't stand between the cells of another one, which must have ended.
    if (GetTable() && !GetTable()->isCellOpen)
        EndTable();
    // Every table within a flattened one is counted, too, so that each end tag takes back its own
    // beginning.
    if (flattenedTables_ > 0 || tables_.size() >= StoryBuilder::MAX_TABLE_DEPTH) {
        ++flattenedTables_;
        return;
    }
    qro_write::TableFormat& format = tables_.emplace_back().format;
    // This comes before the attributes, so that cellpadding can replace it.
    format.SetMargins({0, 0, 0, 0});
    // A nested table doesn't take over the alignment from around the outermost one.
    if (alignment_ && tables_.size() == 1)
        format.SetLogicalAlign(*alignment_);
    // A style of the table counts more.
    if (isCopy_)
        AddOldLines(attributes, format);
    for (const auto& [name, value] : attributes) {
        const HtmlAttributeName* attribute = findKeyword(HTML_ATTRIBUTES, name);
        if (!attribute)
            continue;
        switch (*attribute) {
            case HtmlAttributeName::CLASS:
                format.SetStyleIndex(styles_.GetStyleIndex(qro_write::Style::TABLE, value));
                break;
            case HtmlAttributeName::STYLE:
                cssFormats_.ApplyCSSToTableFormat(
                    makeReadable(CssReader::ReadDeclarations(value), IsOnColor()), format);
                break;
            case HtmlAttributeName::WIDTH:
                if (const auto width = CssValues::ConvertAttributeToWidth(trimCss(value)))
                    format.SetWidth(*width);
                break;
            case HtmlAttributeName::ALIGN:
                if (const int* align = findKeyword(HTML_ALIGNMENTS, trimCss(value)))
                    format.SetLogicalAlign(*align);
                break;
            case HtmlAttributeName::CELLSPACING:
                if (const auto spacing = CssValues::ConvertPixels(trimCss(value)))
                    format.SetCellSpacing(qro_base::SaturateCast<uint16_t>(std::round(*spacing)));
                break;
            case HtmlAttributeName::CELLPADDING:
                if (const auto padding = CssValues::ConvertPixels(trimCss(value)))
                    format.SetMargins({*padding, *padding, *padding, *padding});
                break;
            default:
                break;
        }
    }
    // This has to wait for all attributes, as align may come last. The page names a side as it is
    // seen, and in a table that runs from right to left the logical side is the opposite one.
    if (isRightToLeft) {
        format.SetLogicalBidi(true);
        if (format.HasLogicalAlign())
            format.SetLogicalAlign(mirrorAlignment(format.GetLogicalAlign()));
    }
}

void HtmlTableReader::EndTable() {
    if (flattenedTables_ > 0) {
        --flattenedTables_;
        return;
    }
    if (tables_.empty())
        return;
    EndRow();
    const Table& table = tables_.back();
    // Without a cell the builder was never told of this table, so there is nothing to end.
    if (table.hasRows) {
        const int format = formats_.GetTableFormats().Register(table.format);
        if (qro_write::TableNode* node = builder_.GetTable()) {
            // The grid reads the width and the margins of the table through this index.
            node->SetFormatIndex(format);
            const HtmlTableGrid grid(formats_, *node);
            grid.FitRows(table.columnWidths);
            // Tables in cells get their room when it is known.
            if (tables_.size() == 1)
                grid.SetAllWidths(HtmlTableGrid::TEXT_WIDTH);
            else
                grid.SetWidths(HtmlTableGrid::TEXT_WIDTH);
        }
        builder_.EndTable(format);
    }
    tables_.pop_back();
}

void HtmlTableReader::AddColumns(const Attributes& attributes) {
    Table* table = GetTable();
    if (!table)
        return;
    TableWidth width;
    int count = 1;
    for (const auto& [name, value] : attributes) {
        const HtmlAttributeName* attribute = findKeyword(HTML_ATTRIBUTES, name);
        if (!attribute)
            continue;
        if (*attribute == HtmlAttributeName::SPAN) {
            count = ReadSpan(value, MAX_COLUMNS);
        } else if (*attribute == HtmlAttributeName::WIDTH) {
            width = CssValues::ConvertAttributeToWidth(trimCss(value)).value_or(width);
        } else if (*attribute == HtmlAttributeName::STYLE) {
            for (const CssDeclaration& declaration : CssReader::ReadDeclarations(value)) {
                if (declaration.property == CssProperty::WIDTH)
                    width = CssValues::ConvertStringToWidth(declaration.value).value_or(width);
            }
        }
    }
    // A span of 3 with a width adds three equal entries. Columns without a width are added, too,
    // which keeps the later ones in their places.
    const size_t size = std::min<size_t>(table->columnWidths.size() + count, MAX_COLUMNS);
    table->columnWidths.resize(size, width);
}

void HtmlTableReader::BeginRow(const Attributes& attributes) {
    EndRow();
    Table* table = GetTable();
    if (!table)
        return;
    // The builder hears of the row only from BeginCell, as the row may stay without cells.
    table->isRowOpen = true;
    for (const auto& [name, value] : attributes) {
        if (isKeyword(name, "style")) {
            cssFormats_.ApplyCSSToRowFormat(CssReader::ReadDeclarations(value), table->rowFormat);
        } else if (isKeyword(name, "height")) {
            const int height =
                qro_base::SaturateToInt(CssValues::ConvertPixels(trimCss(value)).value_or(0));
            if (height > 0)
                table->rowFormat.SetHeight({qro_write::RowHeight::AT_LEAST, height});
        }
    }
}

void HtmlTableReader::EndRow() {
    Table* table = GetTable();
    if (!table || !table->isRowOpen)
        return;
    // EndCell would leave the last cell of a full row open.
    CloseCell(*table);
    if (table->hasCells) {
        // Cells from above that lie to the right of the last cell still have to come.
        AddContinuations(*table, true);
        builder_.EndRow(formats_.GetRowFormats().Register(table->rowFormat));
    } else {
        // Nobody sees a row without cells, but cells above may count it.
        for (Continuation& continuation : table->continuations)
            continuation.rows = std::max(continuation.rows - 1, 0);
    }
    table->rowFormat.Reset();
    table->isRowOpen = table->hasCells = false;
    table->column = 0;
}

void HtmlTableReader::BeginCell(const Attributes& attributes, bool isHeader) {
    Table* table = GetTable();
    if (!table)
        return;
    EndCell();
    // Still open means that the row is full: what follows goes into its last cell.
    if (table->isCellOpen)
        return;
    if (!table->hasRows) {
        // The paragraph keeps this table apart from one that stands directly in front of it.
        if (builder_.IsBehindTable())
            builder_.EndParagraph();
        builder_.BeginTable();
    }
    if (!table->hasCells)
        builder_.BeginRow();
    // A cell may come without a row tag, so it opens the row as well.
    table->hasRows = table->isRowOpen = table->hasCells = true;
    // Cells that come down from above at this place go in front of the new one. They may fill the
    // row, and then no further cell begins.
    AddContinuations(*table, false);
    if (table->column >= MAX_COLUMNS)
        return;
    builder_.BeginCell();
    table->isCellOpen = true;
    table->rowSpan = 1;
    ReadCellAttributes(attributes, isHeader, *table);
}

void HtmlTableReader::ReadCellAttributes(const Attributes& attributes, bool isHeader,
                                         Table& table) const {
    CellFormat& format = table.cellFormat;
    format.Reset();
    int columns = 1;
    for (const auto& [name, value] : attributes) {
        const HtmlAttributeName* attribute = findKeyword(HTML_ATTRIBUTES, name);
        if (!attribute)
            continue;
        switch (*attribute) {
            case HtmlAttributeName::STYLE:
                cssFormats_.ApplyCSSToCellFormat(
                    makeReadable(CssReader::ReadDeclarations(value), IsOnColor()), format);
                break;
            case HtmlAttributeName::WIDTH: {
                // A part of a table that has no width of its own says nothing.
                const auto width = CssValues::ConvertAttributeToWidth(trimCss(value));
                if (width && (isHeader || width->GetType() != TableWidth::PERCENT ||
                              table.format.HasWidth())) {
                    format.SetWidth(*width);
                }
                break;
            }
            case HtmlAttributeName::VALIGN:
                if (const int* align = findKeyword(HTML_VERTICAL_ALIGNMENTS, trimCss(value)))
                    format.SetAlign(static_cast<uint8_t>(*align));
                break;
            case HtmlAttributeName::COLSPAN:
                columns = ReadSpan(value, MAX_COLUMNS);
                break;
            case HtmlAttributeName::ROWSPAN:
                table.rowSpan = ReadSpan(value, MAX_ROW_SPAN);
                break;
            default:
                break;
        }
    }
    // At column 250, a colspan of 10 is cut to 5.
    columns = std::min(columns, std::max(MAX_COLUMNS - table.column, 1));
    format.SetGridSpan(qro_base::Narrow<uint8_t>(columns));
}

bool HtmlTableReader::IsRowFull(const Table& table) {
    // At column 250, an open cell of 5 columns fills the row, while one of 4 leaves room for
    // another.
    return table.column + table.cellFormat.GetGridSpan() >= MAX_COLUMNS;
}

void HtmlTableReader::EndCell() {
    // The last cell of a full row stays open to take the text of the cells behind it, until EndRow
    // closes it through CloseCell.
    if (Table* table = GetTable(); table && !IsRowFull(*table))
        CloseCell(*table);
}

void HtmlTableReader::CloseCell(Table& table) {
    if (!table.isCellOpen)
        return;
    CellFormat& format = table.cellFormat;
    const int columns = format.GetGridSpan();
    const size_t end = table.column + columns;
    if (table.continuations.size() < end)
        table.continuations.resize(end);
    // The cell covers what would have come down from above.
    std::fill(table.continuations.begin() + table.column, table.continuations.begin() + end,
              Continuation());
    // With a rowspan of 3, two rows below get a cell. The lower format is registered first, and
    // then the same object becomes the upper one, so both agree in span and width. Only the first
    // column gets an entry, which knows how many columns it covers.
    if (table.rowSpan > 1) {
        format.SetVMerge(CellFormat::MERGE_CONTINUE);
        const int below = formats_.GetCellFormats().Register(format);
        table.continuations[table.column] = {table.rowSpan - 1, columns, below};
        format.SetVMerge(CellFormat::MERGE_RESTART);
    }
    builder_.EndCell(formats_.GetCellFormats().Register(format));
    table.column += columns;
    table.isCellOpen = false;
}

void HtmlTableReader::AddContinuations(Table& table, bool toEnd) {
    // A small file could ask for more cells than fit into any memory.
    constexpr int MAX_CONTINUATIONS = 100000;
    const auto begin = table.continuations.begin();
    // Each turn puts in one cell from above. In front of a new cell this stops at the first free
    // column; at the end of a row, free columns in between become an empty cell. If the cells end
    // at column 1 and one comes down at column 3, a gap of 2 is filled first.
    while (table.column < static_cast<int>(table.continuations.size())) {
        const auto next =
            std::find_if(begin + table.column, table.continuations.end(),
                         [](const Continuation& continuation) { return continuation.rows > 0; });
        const int gap = static_cast<int>(next - begin) - table.column;
        if (next == table.continuations.end() || (gap > 0 && !toEnd))
            return;
        // The count runs on over all tables of this reader. Beyond the limit, the cells that wait
        // in this table are dropped and no longer reach down.
        if (++continuationCount_ > MAX_CONTINUATIONS) {
            table.continuations.clear();
            return;
        }
        if (gap > 0) {
            CellFormat format;
            format.SetGridSpan(qro_base::Narrow<uint8_t>(gap));
            AddEmptyCell(table, formats_.GetCellFormats().Register(format), gap);
        }
        // At 0 the search above passes this entry over.
        --next->rows;
        AddEmptyCell(table, next->format, next->columns);
    }
}

void HtmlTableReader::AddEmptyCell(Table& table, int format, int columns) {
    builder_.BeginCell();
    builder_.EndCell(format);
    // As in CloseCell, the next cell or search starts behind this one.
    table.column += columns;
}

}  // namespace qro_write_filter
