/*
 * Works out one set of columns for a table whose rows each have edges of their own. AddRow
 * collects the edges of a row as it ends; Apply, called when the table is complete, merges the
 * edges of the rows into columns and writes into the formats of rows and cells how many columns
 * they cover. If the edges of one row aren't known, the table gets no grid at all.
 */
#include "write/filter/doc/read/DocTableGrid.h"

#include <algorithm>

#include "base/Narrow.h"
#include "write/filter/doc/read/RowProperties.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_write::TableWidth;

namespace {

// Rows and cells count columns in a byte.
constexpr size_t MAX_COLUMNS = 255;

TableWidth GetDistance(int from, int to) {
    return {TableWidth::TWIPS, static_cast<float>(to - from)};
}

}  // namespace

void DocTableGrid::AddRow(const RowProperties& row, const std::vector<int>& cellFormats,
                          const qro_write::FormatManager& formats) {
    const int cellCount = static_cast<int>(cellFormats.size());
    // The entry is made before the check, so a row that lacks definitions still counts, with empty
    // edges.
    Edges& edges = rows_.emplace_back();
    if (row.cells.size() < static_cast<size_t>(cellCount))
        return;
    int edge = row.cells.front().left;
    edges.push_back(edge);
    for (int index = 0; index < cellCount; ++index) {
        int width = row.cells[index].right - row.cells[index].left;
        for (const auto& [cells, value] : row.columnWidths) {
            if (cells.Contains(index))
                width = value;
        }
        // Edges are summed from widths, not read from the definitions, so a changed column width
        // moves the cells behind it too.
        edge += width;
        const int merge = formats.GetCellFormats().Get(cellFormats[index])->GetHMerge();
        // A merged cell widens the one before it: with edges 0, 1000 and a continuing cell of 500,
        // 1000 goes and 1500 comes. The first cell has none before it, and its left edge must
        // stay.
        if (index > 0 && merge == qro_write::CellFormat::MERGE_CONTINUE)
            edges.pop_back();
        // A cell without any width still needs a column.
        edges.push_back(std::max(edge, edges.back() + 1));
    }
}

std::optional<int> DocTableGrid::GetLeft() const {
    std::optional<int> left;
    for (const Edges& edges : rows_) {
        if (!edges.empty())
            left = std::min(left.value_or(edges.front()), edges.front());
    }
    return left;
}

std::vector<float> DocTableGrid::Apply(const qro_write::FormatManager& formats,
                                       qro_write::TableNode& table) const {
    // Rows with edges 0, 1000, 3000 and 0, 2000, 3000 give the columns 0, 1000, 2000, 3000. The
    // second cell of the first row then spans two. The checks come before any row is changed, so
    // an empty answer leaves the table as it was.
    Edges columns;
    for (const Edges& edges : rows_) {
        if (edges.empty())
            return {};
        columns.insert(columns.end(), edges.begin(), edges.end());
    }
    std::ranges::sort(columns);
    columns.erase(std::unique(columns.begin(), columns.end()), columns.end());
    if (columns.size() < 2 || columns.size() - 1 > MAX_COLUMNS ||
        static_cast<size_t>(table.GetChildCount()) != rows_.size())
        return {};

    for (size_t index = 0; index < rows_.size(); ++index) {
        auto& row = static_cast<qro_write::RowNode&>(*table.GetChildNode(static_cast<int>(index)));
        FitRow(formats, columns, rows_[index], row);
    }
    std::vector<float> widths;
    for (size_t index = 1; index < columns.size(); ++index)
        widths.push_back(static_cast<float>(columns[index] - columns[index - 1]));
    return widths;
}

void DocTableGrid::FitRow(const qro_write::FormatManager& formats, const Edges& columns,
                          const Edges& edges, qro_write::RowNode& row) const {
    // Both positions are edges of this row and so are found exactly in the columns. The limit on
    // columns in Apply keeps the count within a byte.
    const auto countColumns = [&](int from, int to) {
        return qro_base::Narrow<uint8_t>(std::ranges::lower_bound(columns, to) -
                                         std::ranges::lower_bound(columns, from));
    };
    qro_write::RowFormat format = *formats.GetRowFormats().Get(row.GetFormatIndex());
    // A row that starts further in than the table skips columns: with edges 1000, 3000 in the
    // columns above, one column of 1000 twips lies before it.
    if (edges.front() > columns.front()) {
        format.SetGridBefore(countColumns(columns.front(), edges.front()));
        format.SetWidthBefore(GetDistance(columns.front(), edges.front()));
    }
    if (edges.back() < columns.back()) {
        format.SetGridAfter(countColumns(edges.back(), columns.back()));
        format.SetWidthAfter(GetDistance(edges.back(), columns.back()));
    }
    row.SetFormatIndex(formats.GetRowFormats().Register(format));

    // The children of the row must match the edges one to one, without cells that merely continue
    // another.
    for (size_t index = 0; index + 1 < edges.size(); ++index) {
        qro_text::Node& cell = *row.GetChildNode(static_cast<int>(index));
        qro_write::CellFormat cellFormat = *formats.GetCellFormats().Get(cell.GetFormatIndex());
        cellFormat.SetGridSpan(countColumns(edges[index], edges[index + 1]));
        cell.SetFormatIndex(formats.GetCellFormats().Register(cellFormat));
    }
}

}  // namespace qro_write_filter
