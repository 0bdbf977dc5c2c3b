/*
 * Builds the formats of tables, rows and cells from the properties collected at row ends, and
 * registers them in the pools of the format manager. A cell's format starts from its definition in
 * the row; values for ranges of cells are then laid over it in a fixed order, so a later one wins.
 * Shade, border and margins are worked out apart and set when there is something to set. For
 * tables there is a format made of what the rows share, and an exception for a row that departs
 * from it. No state is kept between calls.
 */
#include "write/filter/doc/read/DocTableFormats.h"

#include <utility>

#include "write/filter/doc/records/CSSA.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::BORDER_TYPE;
using qro_write::CellFormat;
using qro_write::Margins;
using qro_write::TableWidth;

namespace {

// Calls the setter of a cell's format with each value that is about the cell.
template <typename Value, typename Setter>
void ApplyValues(const CellRangeValues<Value>& values, int cell, const Setter& set) {
    // The values come in their stored order, so when two ranges contain the cell, a setter that
    // overwrites leaves the later one in force.
    for (const auto& [cells, value] : values) {
        if (cells.Contains(cell))
            set(value);
    }
}

Margins GetMargins(const RowProperties& row, int cell) {
    // Begins with the margins that the row gives its cells. A padding changes the sides whose bits
    // it has: one with TOP and LEFT leaves the bottom and right as they were.
    Margins margins = row.cell.GetMargins();
    ApplyValues(row.paddings, cell, [&](const RowProperties::Padding& padding) {
        const auto width = static_cast<float>(padding.width);
        if (padding.sides & CSSA::TOP)
            margins.SetTop(width);
        if (padding.sides & CSSA::LEFT)
            margins.SetLeft(width);
        if (padding.sides & CSSA::BOTTOM)
            margins.SetBottom(width);
        if (padding.sides & CSSA::RIGHT)
            margins.SetRight(width);
    });
    return margins;
}

// The merge passed in is what the definition says, and it holds when no range contains the cell.
// If a merged range begins at cell 2 and contains 3, cell 2 restarts and 3 continues. A later
// range that isn't merged sets the cells it contains back to none.
int GetMerge(const RowProperties& row, int cell, int merge) {
    for (const auto& [cells, merged] : row.merges) {
        if (!cells.Contains(cell))
            continue;
        if (!merged)
            merge = CellFormat::MERGE_NONE;
        else
            merge = cell == cells.first ? CellFormat::MERGE_RESTART : CellFormat::MERGE_CONTINUE;
    }
    return merge;
}

}  // namespace

int DocTableFormats::MakeRowFormat(const RowProperties& row, std::optional<bool> isHidden) const {
    qro_write::RowFormat format = row.row;
    // Without a word from the mark, the row keeps what its own properties say.
    if (isHidden)
        format.SetHidden(*isHidden);
    return formats_.GetRowFormats().Register(format);
}

std::vector<int> DocTableFormats::MakeCellFormats(const RowProperties& row, int cellCount) const {
    std::vector<int> formats;
    // The place in the answer is the number of the cell. There may be more cells than the row
    // defines; those start from an empty format and still get the values of ranges that contain
    // them.
    for (int cell = 0; cell < cellCount; ++cell)
        formats.push_back(formats_.GetCellFormats().Register(MakeCellFormat(row, cell)));
    return formats;
}

// What the definition of the row says of a cell comes first. The properties behind it change it.
CellFormat DocTableFormats::MakeCellFormat(const RowProperties& row, int cell) const {
    CellFormat format;
    if (static_cast<size_t>(cell) < row.cells.size()) {
        const RowProperties::Cell& definition = row.cells[cell];
        format = definition.format;
        // A definition without a width of its own gets it from its edges: left -108 and right 2292
        // make 2400 twips. Edges that are equal or reversed give none.
        if (format.GetWidth().GetType() == TableWidth::NIL && definition.right > definition.left) {
            const auto width = static_cast<float>(definition.right - definition.left);
            format.SetWidth({TableWidth::TWIPS, width});
        }
    }
    ApplyValues(row.textFlows, cell, [&](int flow) { format.SetTextFlow(flow); });
    ApplyValues(row.verticalAligns, cell,
                [&](int align) { format.SetAlign(static_cast<uint8_t>(align)); });
    ApplyValues(row.verticalMerges, cell,
                [&](int merge) { format.SetVMerge(static_cast<uint8_t>(merge)); });
    ApplyValues(row.widths, cell, [&](const TableWidth& width) { format.SetWidth(width); });
    // Must come after the widths above, so that a column width wins. DocTableGrid::AddRow uses the
    // same values for the edges, which keeps cell and grid in agreement.
    ApplyValues(row.columnWidths, cell, [&](int width) {
        format.SetWidth({TableWidth::TWIPS, static_cast<float>(width)});
    });
    ApplyValues(row.fitTexts, cell, [&](bool fitText) { format.SetFitText(fitText); });
    ApplyValues(row.noWraps, cell, [&](bool noWrap) { format.SetNoWrap(noWrap); });
    // The merge from the definition goes in as the starting point, so the format has to be filled
    // from it by now.
    format.SetHMerge(static_cast<uint8_t>(GetMerge(row, cell, format.GetHMerge())));

    // Margins without a side set are left out, so they don't replace those of the definition.
    // Shade and border do the same with -1.
    if (const Margins margins = GetMargins(row, cell); margins.GetMask() != 0)
        format.SetMargins(margins);
    if (const int shade = GetShade(row, cell); shade >= 0)
        format.SetShadeIndex(shade);
    if (const int border = GetBorder(row, cell); border >= 0)
        format.SetBorderIndex(border);
    return format;
}

int DocTableFormats::GetShade(const RowProperties& row, int cell) const {
    int shade = -1;
    // Where both lists have a shade for the cell, the raw one wins, as it comes second. A negative
    // entry counts as no shade and leaves the other in place.
    for (const std::vector<int>* shades : {&row.shades, &row.rawShades}) {
        if (static_cast<size_t>(cell) < shades->size() && (*shades)[cell] >= 0)
            shade = (*shades)[cell];
    }
    ApplyValues(row.shadeIndices, cell, [&](int index) { shade = index; });
    // Cells count from 0 here, so the odd ones, the first, third and so on, have even numbers.
    if (cell % 2 == 0)
        ApplyValues(row.oddShadeIndices, cell, [&](int index) { shade = index; });
    return shade;
}

int DocTableFormats::GetBorder(const RowProperties& row, int cell) const {
    // A side that a cell names has its line, and none when that isn't drawn. At the others the
    // lines of the table show.
    qro_text::Border border;
    if (static_cast<size_t>(cell) < row.cells.size())
        border = MakeBorder(row.cells[cell].lines);
    // The lines are taken by value because merging changes them. The result so far goes into each
    // new set, so the ranges build on one another in their order.
    ApplyValues(row.borders, cell, [&](qro_text::Border lines) {
        lines.ApplyNewBorderLine(border);
        border = lines;
    });
    return border.IsEmpty() ? -1 : formats_.GetBorders().Register(border);
}

qro_text::Border DocTableFormats::MakeBorder(const BorderLines& lines) const {
    qro_text::Border border;
    for (const auto& [side, line] : lines)
        border.SetBorderIndex(static_cast<BORDER_TYPE::Enum>(side),
                              formats_.GetBorderLines().Register(line));
    return border;
}

// For the first row of a table this gives -1, because DocTableReader takes the table's properties
// from that row.
int DocTableFormats::MakeTableException(const TableProperties& table,
                                        const RowProperties& row) const {
    const bool hasOtherMargins = !(row.table.GetMargins() == table.format.GetMargins());
    const bool hasOtherLines = row.tableLines != table.lines;
    if (!hasOtherMargins && !hasOtherLines)
        return -1;
    qro_write::TableFormat exception;
    if (hasOtherMargins)
        exception.SetMargins(row.table.GetMargins());
    if (hasOtherLines) {
        // Where the row has no line, that of the table mustn't show.
        BorderLines lines = row.tableLines;
        // Sides that the row has keep their line, since try_emplace leaves existing entries alone.
        // If the table has top and bottom and the row just top, bottom is added with a default
        // line.
        for (const auto& [side, line] : table.lines)
            lines.try_emplace(side);
        exception.SetBorderIndex(formats_.GetBorders().Register(MakeBorder(lines)));
    }
    return formats_.GetTableFormats().Register(exception);
}

int DocTableFormats::MakeTableFormat(const TableProperties& table, std::optional<int> left) const {
    qro_write::TableFormat format = table.format;
    format.SetBorderIndex(RegisterBorder(formats_, table.lines));
    // Documents measure to the text of the first cell.
    if (left && !format.GetLogicalAlign() && !format.GetPhysicalAlign() &&
        !format.GetLogicalBidi() && !format.GetPhysicalBidi()) {
        // The edge of the table is moved in by the cell's left margin and twice the spacing. With
        // left -108, a margin of 108 and a spacing of 15, the indent is 30. A table that is
        // aligned or runs right to left gets no indent from here.
        const float indent = static_cast<float>(*left) + format.GetMargins().GetLeft() +
                             2 * static_cast<float>(format.GetCellSpacing());
        format.SetIndent(static_cast<int>(indent));
    }
    return formats_.GetTableFormats().Register(format);
}

}  // namespace qro_write_filter
