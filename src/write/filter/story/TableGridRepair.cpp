/*
 * Works out new column widths for a table and rewrites the spans of its cells to match. The
 * constructor copies the row and cell formats into rows_, and the later steps work on these
 * copies. The two Build methods give each cell a width, turn the cells' edges into columns, fit
 * the rows to them and store the result. FollowWidths keeps the spans and only sizes the columns
 * anew. IsUniform, IsTooNarrow and FollowWidths read the present grid unchecked, so HoldsRows must
 * be true before they are called.
 */
#include "write/filter/story/TableGridRepair.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "base/Narrow.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_write::CellFormat;
using qro_write::RowFormat;
using qro_write::TableWidth;

namespace {

// Edges that are closer than this are one. Programs round the widths of cells on their own.
constexpr float TOLERANCE = 0.5f;
// Rows and cells count columns in a byte.
constexpr int MAX_COLUMNS = 255;
// The widest page, in twips.
constexpr double MAX_WIDTH = 31680;
// Widths of this type say that the table is as wide as the text.
constexpr float WHOLE = 5000;

// What a row leaves free at an end, 0 when it doesn't say.
float GetGap(int columnCount, const TableWidth& width) {
    // A gap counts only if it has columns and a width in twips; a percentage gives 0 here.
    return columnCount > 0 && width.GetType() == TableWidth::TWIPS
               ? TableGridRepair::LimitWidth(width.GetValue())
               : 0;
}

// Such a cell is as wide as the one above, whatever it says.
bool ContinuesMerge(const CellFormat& cell) {
    return cell.GetVMerge() == CellFormat::MERGE_CONTINUE;
}

// How many columns from the first one on fill the width: one at least.
int CountCovered(const std::vector<float>& columns, int first, float width) {
    // With columns of 100, 50 and 200, a width of 150 from the first one on covers two. The
    // tolerance keeps a rounding difference from taking in one more column.
    const int count = static_cast<int>(columns.size());
    // A row can have more cells than there are columns left. The cell still gets one, and
    // StoreGrid adds it to the grid.
    if (first >= count)
        return 1;
    int end = first + 1;
    for (float covered = columns[first]; end < count && covered < width - TOLERANCE; ++end)
        covered += columns[end];
    return end - first;
}

}  // namespace

float TableGridRepair::LimitWidth(double width) {
    return static_cast<float>(std::clamp(width, 0.0, MAX_WIDTH));
}

TableGridRepair::TableGridRepair(const qro_write::FormatManager& formats,
                                 qro_write::TableNode& table)
    : formats_(formats), table_(table) {
    for (int index = 0; index < table.GetChildCount(); ++index) {
        Row row;
        row.node = static_cast<qro_write::RowNode*>(table.GetChildNode(index));
        // A row or cell without a format has a negative index, which must not reach the pool. It
        // gets a default format instead.
        if (row.node->GetFormatIndex() >= 0)
            row.format = *formats.GetRowFormats().Get(row.node->GetFormatIndex());
        // The last child is the row's break.
        for (int cell = 0; cell + 1 < row.node->GetChildCount(); ++cell) {
            const int formatIndex = row.node->GetChildNode(cell)->GetFormatIndex();
            // One cell without a format makes this false for the whole table, and BuildFromTwips
            // then leaves the formats alone.
            everyCellFormatted_ &= formatIndex >= 0;
            row.cells.push_back(formatIndex >= 0 ? *formats.GetCellFormats().Get(formatIndex)
                                                 : CellFormat());
        }
        row.widthBefore = GetGap(row.format.GetGridBefore(), row.format.GetWidthBefore());
        rows_.push_back(std::move(row));
    }
}

// The free columns at both ends count too, since the grid has to hold them like those of the
// cells.
int TableGridRepair::CountColumns(const Row& row) const {
    int count = row.format.GetGridBefore() + row.format.GetGridAfter();
    for (const CellFormat& cell : row.cells)
        count += cell.GetGridSpan();
    return count;
}

bool TableGridRepair::Fits() const {
    const qro_write::TableGrid* grid = table_.GetTableGrid();
    // HoldsRows comes first because it rules out a missing grid, which the comparison of the rows
    // would dereference.
    return HoldsRows() && std::all_of(rows_.begin(), rows_.end(), [&](const Row& row) {
               return CountColumns(row) == grid->GetWidthCount();
           });
}

bool TableGridRepair::HoldsRows() const {
    const qro_write::TableGrid* grid = table_.GetTableGrid();
    // A grid whose widths are all zero is as good as none.
    if (!grid || std::none_of(grid->GetWidths().begin(), grid->GetWidths().end(),
                              [](float width) { return width > 0; })) {
        return false;
    }
    return std::all_of(rows_.begin(), rows_.end(),
                       [&](const Row& row) { return CountColumns(row) <= grid->GetWidthCount(); });
}

bool TableGridRepair::IsUniform() const {
    constexpr float ROUNDING = 2;
    const std::vector<float>& widths = table_.GetTableGrid()->GetWidths();
    // The grid must have at least one column here, or there is nothing to dereference.
    const auto [narrowest, widest] = std::minmax_element(widths.begin(), widths.end());
    return *widest - *narrowest <= ROUNDING;
}

bool TableGridRepair::IsTooNarrow() const {
    constexpr float NO_ROOM = 100;
    const std::vector<float>& widths = table_.GetTableGrid()->GetWidths();
    return std::all_of(widths.begin(), widths.end(), [](float width) { return width <= NO_ROOM; });
}

void TableGridRepair::BuildFromTwips() {
    for (Row& row : rows_) {
        row.widths.clear();
        for (size_t index = 0; index < row.cells.size(); ++index) {
            // A cell without a format adds no edge, so the row has fewer widths than cells from
            // here on.
            if (row.node->GetChildNode(index)->GetFormatIndex() < 0)
                continue;
            const TableWidth& width = row.cells[index].GetWidth();
            // Nothing has been stored yet, so the table keeps its grid and formats.
            if (width.GetType() != TableWidth::TWIPS)
                return;
            row.widths.push_back(LimitWidth(width.GetValue()));
        }
    }
    if (!MakeColumns())
        return;
    // FitRow looks up the widths by the index of the cell, which works only if no cell was skipped
    // above. Otherwise the spans stay empty, and StoreGrid replaces the grid without touching the
    // rows.
    if (everyCellFormatted_)
        std::for_each(rows_.begin(), rows_.end(), [this](Row& row) { FitRow(row); });
    StoreGrid();
}

void TableGridRepair::BuildForTextWidth(float textWidth) {
    const float tableWidth = GetTableWidth(textWidth);
    // This has to come before MustAlignCells: it turns percentages into twips, so that such cells
    // count as having a width there.
    for (Row& row : rows_)
        ShareWidth(row, tableWidth);
    if (MustAlignCells())
        AlignCells(tableWidth);
    if (!MakeColumns())
        return;
    for (Row& row : rows_)
        FitRow(row);
    StoreGrid();
}

// Cells that don't say how wide they are stand in line with those that do, if the rows are alike.
bool TableGridRepair::MustAlignCells() const {
    const auto isGiven = [](const CellFormat& cell) {
        return cell.GetWidth().GetType() == TableWidth::TWIPS && cell.GetWidth().GetValue() > 0;
    };
    const bool isComplete = std::all_of(rows_.begin(), rows_.end(), [&](const Row& row) {
        return std::all_of(row.cells.begin(), row.cells.end(), isGiven);
    });
    // A row with more columns than cells has wider cells or free columns, so its cells can't be
    // matched to those of other rows by their index alone.
    return !isComplete && std::all_of(rows_.begin(), rows_.end(), [this](const Row& row) {
        return row.cells.size() == rows_.front().cells.size() &&
               CountColumns(row) == static_cast<int>(row.cells.size());
    });
}

// A column is as wide as its cells ask for. Those of which no cell asks share what is left.
void TableGridRepair::AlignCells(float tableWidth) {
    std::vector<float> widths(rows_.empty() ? 0 : rows_.front().cells.size());
    for (const Row& row : rows_) {
        for (size_t index = 0; index < widths.size(); ++index) {
            const TableWidth& width = row.cells[index].GetWidth();
            if (width.GetType() == TableWidth::TWIPS)
                widths[index] = std::max(widths[index], LimitWidth(width.GetValue()));
        }
    }
    // Zero marks a column for which no cell gave a width.
    const auto sharing = static_cast<float>(std::count(widths.begin(), widths.end(), 0.0f));
    const float rest = tableWidth - std::accumulate(widths.begin(), widths.end(), 0.0f);
    // With a table width of 1000 and columns of 200, 300 and 0, the rest is 500 and goes to the
    // third. If the rest comes to no more than one twip a column, each of them gets an equal part
    // of the table width instead, and the sum exceeds it. When no column is zero, the share goes
    // unused.
    const float share =
        rest > sharing ? rest / sharing : tableWidth / static_cast<float>(widths.size());
    std::replace(widths.begin(), widths.end(), 0.0f, share);
    // With the same widths in each row the edges coincide, so MakeColumns doesn't split columns
    // between rows.
    for (Row& row : rows_)
        row.widths = widths;
}

void TableGridRepair::FollowWidths(float textWidth) {
    // Without widths to follow, the grid stays as it is, unless its columns are too narrow for
    // text.
    if (!HasWidths() && !IsTooNarrow())
        return;
    const float tableWidth = GetTableWidth(textWidth);
    float widest = 0;
    for (Row& row : rows_) {
        ShareWidth(row, tableWidth);
        widest = std::max(widest, std::accumulate(row.widths.begin(), row.widths.end(), 0.0f));
    }
    // Cells that ask for more than there is get less.
    if (widest > std::max(tableWidth, textWidth)) {
        // With 9000 twips to fill and a widest row of 12000, the factor is 0.75. All rows take the
        // same one, so their edges stay in line with each other.
        const float factor = std::max(tableWidth, textWidth) / widest;
        widest *= factor;
        for (Row& row : rows_) {
            for (float& width : row.widths)
                width *= factor;
        }
    }
    // The check needs the widths after scaling, since it compares each with the widest row.
    if (FollowsWidths(widest))
        return;
    SizeColumns(std::max(tableWidth, textWidth));
    StoreGrid();
}

// Narrow cells come first: a wider one only adds what its columns still lack.
void TableGridRepair::SizeColumns(float limit) {
    struct Claim {
        int first;
        int span;
        float width;
    };
    std::vector<Claim> claims;
    for (Row& row : rows_) {
        row.before = row.format.GetGridBefore();
        row.columnCount = row.before;
        row.spans.clear();
        // The free columns in front ask for their width like a cell. Without such columns the
        // claim has span 0 and width 0 and is passed over below.
        claims.push_back({0, row.before, row.widthBefore});
        for (size_t index = 0; index < row.cells.size(); ++index) {
            const int span = row.cells[index].GetGridSpan();
            // A cell that continues a merge makes no claim of its own, but its span still moves
            // the next cell on.
            if (!ContinuesMerge(row.cells[index]))
                claims.push_back({row.columnCount, span, row.widths[index]});
            row.spans.push_back(span);
            row.columnCount += span;
        }
    }
    // Claims of equal span stay in the order of the rows, which keeps the result predictable.
    std::stable_sort(claims.begin(), claims.end(),
                     [](const Claim& a, const Claim& b) { return a.span < b.span; });

    const std::vector<float>& old = table_.GetTableGrid()->GetWidths();
    columns_.assign(old.size(), 0);
    for (const Claim& claim : claims) {
        const auto begin = columns_.begin() + claim.first;
        const auto end = begin + claim.span;
        const float missing = claim.width - std::accumulate(begin, end, 0.0f);
        if (missing <= TOLERANCE)
            continue;
        // What is missing goes to the columns that are still zero, if there are some. If the first
        // of two columns has 1000 and a cell across both asks for 3000, the second gets 2000. If
        // both had 1000, each would grow by 500.
        const auto unsized = std::count(begin, end, 0.0f);
        const float share = missing / static_cast<float>(unsized > 0 ? unsized : claim.span);
        std::for_each(begin, end, [&](float& column) {
            if (unsized == 0 || column == 0)
                column += share;
        });
    }
    // A column that got nothing from the claims keeps its old width, for example one that only
    // lies in the free space behind the rows.
    for (size_t index = 0; index < columns_.size(); ++index) {
        if (columns_[index] == 0)
            columns_[index] = old[index];
    }
    // Columns are only shrunk to the limit, never stretched to it: a total of 10000 with a limit
    // of 9000 scales each by 0.9.
    const float total = std::accumulate(columns_.begin(), columns_.end(), 0.0f);
    if (total > limit) {
        for (float& column : columns_)
            column *= limit / total;
    }
}

bool TableGridRepair::HasWidths() const {
    const auto isGiven = [](const TableWidth& width) {
        return width.GetValue() > 0 &&
               (width.GetType() == TableWidth::TWIPS || width.GetType() == TableWidth::PERCENT);
    };
    if (table_.GetFormatIndex() >= 0 &&
        isGiven(formats_.GetTableFormats().Get(table_.GetFormatIndex())->GetWidth())) {
        return true;
    }
    // If the table itself gives no width, a single cell without one is enough to make this false.
    return std::all_of(rows_.begin(), rows_.end(), [&](const Row& row) {
        return std::all_of(row.cells.begin(), row.cells.end(),
                           [&](const CellFormat& cell) { return isGiven(cell.GetWidth()); });
    });
}

bool TableGridRepair::FollowsWidths(float width) const {
    // Programs that lay tables out make them somewhat narrower or wider than they are asked to.
    constexpr float LEAST_TOTAL = 0.9f;
    // Shares of the total are compared, not widths, so a grid that is larger or smaller throughout
    // can still pass. In a grid of 9000, a column of 4500 has a share of 0.5; a cell that asks for
    // 5000 of 9000 has 0.556, which is too far off.
    constexpr float SHARE_TOLERANCE = 0.05f;
    const std::vector<float>& columns = table_.GetTableGrid()->GetWidths();
    const float total = std::accumulate(columns.begin(), columns.end(), 0.0f);
    if (total < width * LEAST_TOTAL)
        return false;
    return std::all_of(rows_.begin(), rows_.end(), [&](const Row& row) {
        auto column = columns.begin() + row.format.GetGridBefore();
        for (size_t index = 0; index < row.cells.size(); ++index) {
            const auto end = column + row.cells[index].GetGridSpan();
            const float share = std::accumulate(column, end, 0.0f) / total;
            if (!ContinuesMerge(row.cells[index]) &&
                std::abs(share - row.widths[index] / width) > SHARE_TOLERANCE) {
                return false;
            }
            // Merged cells are not compared, but their columns have to be passed over as well.
            column = end;
        }
        return true;
    });
}

float TableGridRepair::GetTableWidth(float textWidth) const {
    if (table_.GetFormatIndex() < 0)
        return textWidth;
    const TableWidth& width = formats_.GetTableFormats().Get(table_.GetFormatIndex())->GetWidth();
    // Percentages count in parts of 5000: 2500 in a text of 9000 twips gives 4500. A width of zero
    // or of another type falls back to the width of the text.
    const float value = width.GetType() == TableWidth::PERCENT
                            ? LimitWidth(textWidth * width.GetValue() / WHOLE)
                        : width.GetType() == TableWidth::TWIPS ? LimitWidth(width.GetValue())
                                                               : 0;
    return value > 0 ? value : textWidth;
}

// In a table of 9000, take a cell of 3000, one of 1000 parts in 5000, which is 1800, and one
// across two columns without a width. The rest is 4200, so each column shares 2100 and the last
// cell gets 4200.
void TableGridRepair::ShareWidth(Row& row, float tableWidth) {
    float rest = tableWidth - row.widthBefore -
                 GetGap(row.format.GetGridAfter(), row.format.GetWidthAfter());
    int sharedColumns = 0;
    row.widths.clear();
    for (CellFormat& cell : row.cells) {
        // The copy of the format is changed too, so StoreFormats writes the width in twips and
        // MustAlignCells sees it as given.
        if (cell.GetWidth().GetType() == TableWidth::PERCENT) {
            const float twips = LimitWidth(tableWidth * cell.GetWidth().GetValue() / WHOLE);
            cell.SetWidth(TableWidth(TableWidth::TWIPS, twips));
        }
        const bool given = cell.GetWidth().GetType() == TableWidth::TWIPS;
        row.widths.push_back(given ? LimitWidth(cell.GetWidth().GetValue()) : 0);
        rest -= row.widths.back();
        if (row.widths.back() == 0)
            sharedColumns += std::max<int>(cell.GetGridSpan(), 1);
    }
    if (sharedColumns == 0)
        return;
    // The others may have left nothing.
    const float share = rest > sharedColumns
                            ? rest / static_cast<float>(sharedColumns)
                            : tableWidth / static_cast<float>(std::max(CountColumns(row), 1));
    for (size_t index = 0; index < row.cells.size(); ++index) {
        if (row.widths[index] == 0)
            row.widths[index] = share * static_cast<float>(row.cells[index].GetGridSpan());
    }
}

bool TableGridRepair::MakeColumns() {
    std::vector<float> edges;
    // Rows with widths of 100 and 200 and of 150 and 150 have edges at 100, 150 and 300, which
    // make columns of 100, 50 and 150.
    for (const Row& row : rows_) {
        float x = row.widthBefore;
        if (x > 0)
            edges.push_back(x);
        for (const float width : row.widths)
            edges.push_back(x += width);
    }
    std::sort(edges.begin(), edges.end());
    columns_.clear();
    if (edges.empty())
        return false;
    // Where rows have too many edges of their own, the closest ones become one.
    float tolerance = TOLERANCE;
    do {
        columns_.assign(1, edges.front());
        float last = edges.front();
        for (const float edge : edges) {
            // An edge is compared with the last one kept, not with its neighbour, so a chain of
            // close edges can't merge without end. The next column is measured from the kept edge,
            // too, so the small differences don't add up.
            if (edge - last > tolerance) {
                columns_.push_back(edge - last);
                last = edge;
            }
        }
        // The tolerance doubles with each pass, which starts over from the same edges, until the
        // columns can be counted in a byte.
        tolerance *= 2;
    } while (columns_.size() > MAX_COLUMNS);
    return true;
}

// Each cell gets at least one column, so a row may need more of them than were made.
void TableGridRepair::FitRow(Row& row) const {
    const int count = static_cast<int>(columns_.size());
    const int cellCount = static_cast<int>(row.cells.size());
    // If the width in front is unknown, the row keeps its number of free columns, but no more than
    // leave one for each cell.
    row.before = row.widthBefore > 0
                     ? CountCovered(columns_, 0, row.widthBefore)
                     : std::min<int>(row.format.GetGridBefore(), std::max(count - cellCount, 0));
    row.columnCount = row.before;
    row.spans.clear();
    for (int index = 0; index < cellCount; ++index) {
        // Each later cell has one column set aside. On columns of 100, 50 and 150, a row with
        // widths of 150 and 150 has two free for its first cell, which covers both, and the last
        // column is left for the second.
        const int free = count - row.columnCount - (cellCount - index - 1);
        const int span = CountCovered(columns_, row.columnCount, row.widths[index]);
        // A row with more cells than columns still gives each cell one, so columnCount can exceed
        // the number of columns.
        row.spans.push_back(std::min(span, std::max(free, 1)));
        row.columnCount += row.spans.back();
    }
}

void TableGridRepair::StoreFormats(const Row& row) const {
    for (size_t index = 0; index < row.spans.size(); ++index) {
        CellFormat cell = row.cells[index];
        cell.SetGridSpan(qro_base::Narrow<uint8_t>(row.spans[index]));
        // Formats are shared by their index in the pool, so the changed copy is registered and the
        // node gets the new index.
        row.node->GetChildNode(index)->SetFormatIndex(formats_.GetCellFormats().Register(cell));
    }

    RowFormat format = row.format;
    // Counts on columns_ having its final size, which StoreGrid sees to first. Of three columns, a
    // row that covers one leaves two behind it, and their widths add up to the new width after it.
    const int after = static_cast<int>(columns_.size()) - row.columnCount;
    if (row.before != format.GetGridBefore())
        format.SetGridBefore(qro_base::Narrow<uint8_t>(row.before));
    if (after > 0) {
        const float width = std::accumulate(columns_.end() - after, columns_.end(), 0.0f);
        format.SetGridAfter(qro_base::Narrow<uint8_t>(std::min(after, MAX_COLUMNS)));
        format.SetWidthAfter(TableWidth(TableWidth::TWIPS, width));
    } else if (format.GetGridAfter() > 0) {
        format.ClearGridAfter();
        format.ClearWidthAfter();
    }
    // A row whose format didn't change keeps its index, even if that says it has none.
    if (!(format == row.format))
        row.node->SetFormatIndex(formats_.GetRowFormats().Register(format));
}

void TableGridRepair::StoreGrid() {
    int widest = static_cast<int>(columns_.size());
    for (const Row& row : rows_)
        widest = std::max(widest, row.columnCount);
    // Columns that only the longest row needs get the average width: three of 300 in all add a
    // fourth of 100. The callers make sure that there is at least one column to divide by.
    const float total = std::accumulate(columns_.begin(), columns_.end(), 0.0f);
    columns_.resize(widest, total / static_cast<float>(columns_.size()));
    for (const Row& row : rows_) {
        // Rows that weren't fitted have no spans and keep their formats.
        if (!row.spans.empty())
            StoreFormats(row);
    }
    table_.SetTableGrid(new qro_write::TableGrid(columns_));
}

}  // namespace qro_write_filter
