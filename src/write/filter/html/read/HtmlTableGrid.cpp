/*
 * Settles the columns of a finished table and writes them into its cells, rows and grid. FitRows
 * counts the columns anew, and the widths are made for the columns it leaves, so it has to run
 * first. MakeColumns reads what the cells ask for, and SetWidths gives each cell the sum of its
 * columns; SetAllWidths then goes down into nested tables with the room of their cells. Formats
 * come from shared pools, so a change registers a changed copy and stores its index.
 */
#include "write/filter/html/read/HtmlTableGrid.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "base/Narrow.h"
#include "write/filter/html/names/CssNames.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_write::CellFormat;
using qro_write::TableWidth;

namespace {

// Calls visit(cell, format, first column) for each cell of the row, and answers where it ends.
template <typename Visit>
int VisitCells(const qro_write::FormatManager& formats, const qro_text::Node& row,
               const Visit& visit) {
    const auto& node = static_cast<const CompositeNode&>(row);
    int column = 0;
    // The last child is the row's break.
    for (int index = 0; index + 1 < node.GetChildCount(); ++index) {
        auto& cell = static_cast<CompositeNode&>(*node.GetChildNode(index));
        const int format = cell.GetFormatIndex();
        // One branch is a temporary, so the whole expression is one, too: known is a copy, and
        // stays valid when visit registers formats in the same pool.
        const CellFormat& known =
            format >= 0 ? *formats.GetCellFormats().Get(format) : CellFormat();
        // This is the span from before the visit, so FitRows may store new spans and still count
        // in the columns of the file.
        const int span = std::max<int>(known.GetGridSpan(), 1);
        visit(cell, known, column);
        column += span;
    }
    return column;
}

void SetFormat(const qro_write::FormatManager& formats, CompositeNode& cell,
               const CellFormat& format) {
    cell.SetFormatIndex(formats.GetCellFormats().Register(format));
}

// The widths of some columns together; nothing when one isn't known or they differ in kind.
TableWidth AddUp(const std::vector<TableWidth>& widths, size_t first, size_t count) {
    // As the count is at least 1, passing this check also means that the first width exists.
    if (first + count > widths.size())
        return {};
    TableWidth sum(widths[first].GetType(), 0);
    for (size_t column = first; column < first + count; ++column) {
        if (widths[column].GetType() != sum.GetType())
            return {};
        sum.SetValue(sum.GetValue() + widths[column].GetValue());
    }
    return sum;
}

}  // namespace

// A cell that begins in column c sets a mark at c + 1, and the sums over the marks give each old
// column its new number. With spans of 2 and 1 in one row and of 3 in the next, cells begin in
// columns 0 and 2. The marks are 0, 1, 0, 1 and the sums 0, 1, 1, 2. So the spans become 1 and 1
// in the first row, and 2 in the next.
void HtmlTableGrid::FitRows(const std::vector<TableWidth>& columnWidths) const {
    // How many cells begin in front of a column of the file.
    std::vector<int> columns(1, 0);
    for (int row = 0; row < table_.GetChildCount(); ++row) {
        VisitCells(formats_, *table_.GetChildNode(row),
                   [&](CompositeNode&, const CellFormat&, int column) {
                       if (columns.size() < static_cast<size_t>(column) + 2)
                           columns.resize(column + 2, 0);
                       columns[column + 1] = 1;
                   });
    }
    std::partial_sum(columns.begin(), columns.end(), columns.begin());
    const auto getColumn = [&](int column) {
        // No new columns come behind the last beginning, so a span that reaches far out ends at
        // the last one.
        return columns[std::min<size_t>(column, columns.size() - 1)];
    };

    for (int row = 0; row < table_.GetChildCount(); ++row) {
        qro_text::Node& node = *table_.GetChildNode(row);
        const int end = VisitCells(
            formats_, node, [&](CompositeNode& cell, const CellFormat& known, int column) {
                const int span = std::max<int>(known.GetGridSpan(), 1);
                CellFormat format = known;
                // This is at least 1, as the cell's own beginning lies between the two columns.
                format.SetGridSpan(
                    qro_base::Narrow<uint8_t>(getColumn(column + span) - getColumn(column)));
                if (!format.HasWidth()) {
                    // The given widths belong to the columns of the file, hence the old column and
                    // span.
                    const TableWidth width = AddUp(columnWidths, column, span);
                    if (width.GetType() != TableWidth::NIL)
                        format.SetWidth(width);
                }
                SetFormat(formats_, cell, format);
            });
        // A row that ends after the first of two columns lacks 2 - 1 = 1, which its format has to
        // name as grid behind the cells.
        const int missing = columns.back() - getColumn(end);
        if (missing == 0)
            continue;
        const int index = node.GetFormatIndex();
        auto format = index >= 0 ? *formats_.GetRowFormats().Get(index) : qro_write::RowFormat();
        format.SetGridAfter(qro_base::Narrow<uint8_t>(missing));
        node.SetFormatIndex(formats_.GetRowFormats().Register(format));
    }
}

// What the table asks for, as far as there is room; 0 when it asks for nothing.
float HtmlTableGrid::GetTableWidth(float available) const {
    const int index = table_.GetFormatIndex();
    if (index < 0)
        return 0;
    const TableWidth& width = formats_.GetTableFormats().Get(index)->GetWidth();
    const float wanted = width.GetType() == TableWidth::PERCENT
                             ? available * width.GetValue() / (100 * TABLE_WIDTH_PER_PERCENT)
                         : width.GetType() == TableWidth::TWIPS ? width.GetValue()
                                                                : 0;
    return std::clamp(wanted, 0.0f, available);
}

std::vector<float> HtmlTableGrid::MakeColumns(float available) const {
    const float given = GetTableWidth(available);
    float total = given > 0 ? given : available;
    std::vector<float> columns;
    for (int row = 0; row < table_.GetChildCount(); ++row) {
        const int end = VisitCells(formats_, *table_.GetChildNode(row),
                                   [&](CompositeNode&, const CellFormat& format, int column) {
                                       if (columns.size() < static_cast<size_t>(column) + 1)
                                           columns.resize(column + 1, 0);
                                       const TableWidth& width = format.GetWidth();
                                       // A wide cell doesn't tell how its width is shared among
                                       // its columns. A column that has nothing but such cells
                                       // stays 0, which means unknown below.
                                       if (format.GetGridSpan() > 1 || width.GetValue() <= 0)
                                           return;
                                       const float twips = width.GetType() == TableWidth::PERCENT
                                                               ? total * width.GetValue() /
                                                                     (100 * TABLE_WIDTH_PER_PERCENT)
                                                               : width.GetValue();
                                       columns[column] = std::max(columns[column], twips);
                                   });
        // A wide cell at the end of a row makes no entries for its further columns, but SetWidths
        // adds them up.
        if (columns.size() < static_cast<size_t>(end))
            columns.resize(end, 0);
    }

    // Columns without a width share what is left, and get at least some room for text.
    constexpr float LEAST_PART = 0.25f;
    const auto unknown = static_cast<float>(std::count(columns.begin(), columns.end(), 0.0f));
    const float known = std::accumulate(columns.begin(), columns.end(), 0.0f);
    if (unknown > 0) {
        // Of four columns in 8720, three ask for 3000 each. Nothing is left for the last one, so
        // it gets a quarter of an even part, 545, and then all shrink by 8720 / 9545.
        const float least = total / static_cast<float>(columns.size()) * LEAST_PART;
        const float share = std::max((total - known) / unknown, least);
        std::replace(columns.begin(), columns.end(), 0.0f, share);
    } else if (given == 0) {
        // Without a width of its own, a table whose columns are all known becomes no wider than
        // they are together.
        total = std::min(total, known);
    }
    const float sum = std::accumulate(columns.begin(), columns.end(), 0.0f);
    // A table of 4000 with two columns of 1000 gets two of 2000. Without columns the sum is 0, but
    // then nothing is divided.
    for (float& column : columns)
        column *= total / sum;
    return columns;
}

void HtmlTableGrid::SetWidths(float available) const {
    std::vector<float> columns = MakeColumns(available);
    for (int row = 0; row < table_.GetChildCount(); ++row) {
        VisitCells(formats_, *table_.GetChildNode(row),
                   [&](CompositeNode& cell, const CellFormat& known, int column) {
                       const auto first = columns.begin() + column;
                       // This relies on spans of at least 1 that stay within the columns, as
                       // FitRows leaves them.
                       const float width =
                           std::accumulate(first, first + known.GetGridSpan(), 0.0f);
                       CellFormat format = known;
                       format.SetWidth(TableWidth(TableWidth::TWIPS, width));
                       SetFormat(formats_, cell, format);
                   });
    }
    table_.SetTableGrid(new qro_write::TableGrid(std::move(columns)));
}

void HtmlTableGrid::SetAllWidths(float available) const {
    constexpr float LEAST_WIDTH = 200;
    SetWidths(available);
    const qro_write::Margins margins =
        table_.GetFormatIndex() >= 0
            ? formats_.GetTableFormats().Get(table_.GetFormatIndex())->GetMargins()
            : qro_write::Margins();
    for (int row = 0; row < table_.GetChildCount(); ++row) {
        VisitCells(formats_, *table_.GetChildNode(row),
                   [&](CompositeNode& cell, const CellFormat& format, int) {
                       const float width =
                           format.GetWidth().GetValue() - margins.GetLeft() - margins.GetRight();
                       for (int index = 0; index < cell.GetChildCount(); ++index) {
                           qro_text::Node& child = *cell.GetChildNode(index);
                           if (child.GetNodeType() != qro_text::NODE_TABLE)
                               continue;
                           // Margins wider than a narrow cell would leave less than nothing, hence
                           // the least width. A cell of 250 with margins of 100 on both sides
                           // leaves 50, and its table gets 200.
                           HtmlTableGrid(formats_, static_cast<qro_write::TableNode&>(child))
                               .SetAllWidths(std::max(width, LEAST_WIDTH));
                       }
                   });
    }
}

}  // namespace qro_write_filter
