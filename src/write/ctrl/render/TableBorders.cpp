/*
 * Draws the borders of a table, whole or split into pieces. Rows with separated cells are painted
 * right away, first the row's own frame and then its cells. Rows that share their lines are
 * collected in a grid, whose edges are resolved once neighbours are known, and painted together by
 * DrawGrid. That call comes before a separated row and once more at the end, or the last rows
 * would be missing.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <utility>

#include "text/formats/BorderLine.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossRowLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/render/BordersPainter.h"
#include "write/ctrl/render/WriteRenderContext.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;
using qro_graphics::Rect;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

Rect endAt(const Rect& rect, float end) {
    // Cuts the right side at `end` but never widens: x = 10 and a width of 100 give 50 for an end
    // of 60, and 0 for an end of 5.
    return {rect.x, rect.y, std::min(rect.width, std::max(end - rect.x, 0.0f)), rect.height};
}

}  // namespace

// Draws rows one after the other. Those that share their lines wait until DrawGrid.
class WriteBaseRenderer::TableBorders {
public:
    TableBorders(WriteBaseRenderer& renderer, const TableLayout& table, float originX)
        : renderer_(renderer), table_(table) {
        // A table that is wider than the cell around it still shows its last line there.
        const float end = std::floor(renderer.cellEnd_) - GetHalfEndLine();
        // Columns beyond the end shrink to no width there. If cellEnd_ is 200.6 and half the line
        // takes 1 pixel, no edge lies further right than 199.
        for (const float edge : table.GetColumnEdges())
            edges_.push_back(std::min(originX + renderer.ToPixels(edge), end));
    }

    // Both indices are inclusive. Hidden rows are passed over without ending the grid, so the
    // visible rows around them still share a line.
    void DrawRows(const Rect& origin, int firstRow, int lastRow) {
        for (int index = firstRow; index <= lastRow; ++index) {
            const RowLayout& row = *table_.GetRow(index);
            if (row.hidden)
                continue;
            const Rect region = renderer_.GetRegion(row, origin);
            if (!row.separated) {
                AddRow(row, region);
                continue;
            }
            // The collected rows lie above this one and can't share lines with it, so their grid
            // ends here.
            DrawGrid();
            renderer_.DrawRowBorder(row, region);
            for (int cell = 0; const CellLayout* layout = row.GetCell(cell); ++cell)
                renderer_.DrawCellBorder(*layout, renderer_.GetRegion(*layout, region));
        }
    }

    // Like DrawRows for part of a row: the cells of the shared grid come from the full row, but
    // the area is that of the piece.
    void DrawPiece(const CrossRowLayout& piece, const Rect& region) {
        const RowLayout& row = piece.GetRowLayout();
        if (!row.separated) {
            AddRow(row, region);
            return;
        }
        DrawGrid();
        renderer_.DrawRowBorder(row, region);
        for (int cell = 0; const CrossCellLayout* layout = piece.GetCell(cell); ++cell)
            renderer_.DrawCellBorder(layout->GetCellLayout(), renderer_.GetRegion(*layout, region));
    }

    // Does nothing on an empty grid, so it may be called after every group of rows.
    void DrawGrid() {
        if (grid_.empty())
            return;
        const WriteRenderContext& context = renderer_.renderContext_;
        // Helper lines are for the screen, and just while marks are shown.
        const bool gridlines =
            context.showAllMarks && context.renderMode != WriteRenderContext::PAGE_OUTPUT;
        BorderUtils::GetTableBordersBounds(grid_, renderer_.colorScheme_, gridlines);
        BordersPainter::PaintOverlappedTable(*renderer_.canvas_, grid_, renderer_.colorScheme_,
                                             renderer_.zoom_);
        // The next rows start a new grid and must not be resolved against those already painted.
        grid_.clear();
    }

private:
    // In whole pixels.
    float GetHalfEndLine() const {
        // The last cell of the first visible row stands for the right side of the whole table.
        // Without a line there, GetPixelSize gets null.
        const RowLayout* row = table_.GetFirstVisibleRow();
        const CellLayout* cell = row ? row->GetCell(row->GetChildCount() - 1) : nullptr;
        const BorderLine* line = cell ? BorderUtils::GetLines(*cell)[BORDER_TYPE::RIGHT] : nullptr;
        return static_cast<float>(BorderUtils::GetPixelSize(line, renderer_.zoom_) / 2);
    }

    void AddRow(const RowLayout& row, const Rect& rect) {
        // Without a gap that rounding might leave.
        if (!grid_.empty()) {
            // Stretches the former row to the top of the new one: from y = 10 with a height of
            // 19.6, it gets a height of 20 if the new row begins at 30.
            for (BorderCellInfo& place : grid_.back())
                place.rect.height = rect.y - place.rect.y;
        }
        // There is one place fewer than edges, and the count is unsigned, so the table needs at
        // least one edge.
        std::vector<BorderCellInfo>& places = grid_.emplace_back(edges_.size() - 1);
        for (size_t column = 0; column < places.size(); ++column) {
            const float x = edges_[column];
            places[column].rect = {x, rect.y, edges_[column + 1] - x, rect.height};
        }
        // Places are filled from the nearest source first, and later sources leave filled ones
        // alone. The row's own cells thus go before those that reach down from above.
        AddCells(row, row.rowIndex, places);
        if (grid_.size() > 1)
            ContinueCells(grid_[grid_.size() - 2], row.rowIndex, places);
        const auto isReached = [](const RowLayout& other) {
            return other.hasContinueCell || other.hidden;
        };
        const auto isFilled = [&places] {
            return std::ranges::all_of(places, [](const auto& place) { return place.cell; });
        };
        // Looks further up when a grid begins within a merged cell, as after a page break. For row
        // 5 and a cell that covers rows 2 to 6, rows 5, 4 and 3 each lead one row up until row 2
        // yields the cell. Hidden rows are crossed too, since a cell may begin in one. The search
        // ends early once the places are filled.
        for (int index = row.rowIndex;
             index > 0 && isReached(*table_.GetRow(index)) && !isFilled(); --index)
            AddCells(*table_.GetRow(index - 1), row.rowIndex, places);
    }

    // Those of the row above that cover this one too. Long merged cells are found at once this way.
    static void ContinueCells(const std::vector<BorderCellInfo>& above, int coveredRow,
                              std::vector<BorderCellInfo>& places) {
        for (size_t column = 0; column < places.size(); ++column) {
            const CellLayout* cell = above[column].cell;
            // Rows may have been left out in between, so the cell's last row decides and not mere
            // adjacency.
            if (!places[column].cell && cell && cell->lastRowIndex >= coveredRow)
                places[column].cell = cell;
        }
    }

    // Those that cover a row, which may be further down.
    static void AddCells(const RowLayout& row, int coveredRow,
                         std::vector<BorderCellInfo>& places) {
        const int count = static_cast<int>(places.size());
        for (int index = 0; const CellLayout* cell = row.GetCell(index); ++index) {
            if (cell->lastRowIndex < coveredRow)
                continue;
            // The end column is exclusive: a cell from 1 to 3 fills the places 1 and 2. Columns
            // the grid doesn't have are cut off.
            const int end = std::min(cell->endGridColumn, count);
            for (int column = cell->startGridColumn; column < end; ++column) {
                if (!places[column].cell)
                    places[column].cell = cell;
            }
        }
    }

    WriteBaseRenderer& renderer_;
    const TableLayout& table_;
    std::vector<float> edges_;  // of the columns
    // The rows collected since the last DrawGrid. Its places point to cells of table_, which must
    // outlive it.
    BorderGrid grid_;
};

void WriteBaseRenderer::DrawTableBorder(const TableLayout& table, const Rect& origin, int firstRow,
                                        int lastRow) {
    TableBorders borders(*this, table, origin.x);
    borders.DrawRows(origin, firstRow, lastRow);
    borders.DrawGrid();
}

// The pieces go through one TableBorders, so a split row and the whole rows next to it can share
// their lines.
void WriteBaseRenderer::DrawCrossTableBorder(const CrossTableLayoutRef& reference,
                                             const Rect& origin, int firstPiece, int lastPiece) {
    const TableLayout& table = reference.GetTableLayout();
    TableBorders borders(*this, table, origin.x);
    for (int index = firstPiece; index <= lastPiece; ++index) {
        const qro_ctrl::AbstractLayout& piece = *reference.GetChild(index);
        if (piece.GetType() == LayoutType::CROSS_ROW) {
            borders.DrawPiece(static_cast<const CrossRowLayout&>(piece), GetRegion(piece, origin));
            continue;
        }
        const auto& rows = static_cast<const RowsLayoutRef&>(piece);
        Rect tableOrigin = origin;
        // Rows are placed by their position in the full table, so the origin is moved to make the
        // first one land where the reference stands. If that row is at 500 in the table and the
        // reference at 0, the origin goes up by 500.
        tableOrigin.y += ToPixels(rows.GetY() - table.GetRow(rows.GetFirstRow())->GetY());
        borders.DrawRows(tableOrigin, rows.GetFirstRow(), rows.GetLastRow());
    }
    borders.DrawGrid();
}

void WriteBaseRenderer::DrawRowBorder(const RowLayout& row, const Rect& rect) {
    // Around a row, bevels look the other way than around its cells.
    std::array<std::optional<BorderLine>, 4> turned;
    BorderLines lines = {};
    for (const auto& [side, line] : {std::pair(BORDER_TYPE::TOP, row.tableLines.top),
                                     std::pair(BORDER_TYPE::LEFT, row.tableLines.left),
                                     std::pair(BORDER_TYPE::BOTTOM, row.tableLines.bottom),
                                     std::pair(BORDER_TYPE::RIGHT, row.tableLines.right)}) {
        lines[side] = line;
        if (!line ||
            (line->GetStyle() != BORDER_STYLE::OUTSET && line->GetStyle() != BORDER_STYLE::INSET))
            continue;
        turned[side] = *line;
        turned[side]->SetStyle(line->GetStyle() == BORDER_STYLE::OUTSET ? BORDER_STYLE::INSET
                                                                        : BORDER_STYLE::OUTSET);
        lines[side] = &*turned[side];
    }
    // The frame ends with the cell around the table, just as its cells do in DrawCellBorder.
    BordersPainter::PaintTable(*canvas_, lines, colorScheme_, endAt(rect, cellEnd_), zoom_);
}

void WriteBaseRenderer::DrawCellBorder(const CellLayout& cell, const Rect& rect) {
    BordersPainter::PaintTable(*canvas_, BorderUtils::GetLines(cell), colorScheme_,
                               endAt(rect, cellEnd_), zoom_);
}

}  // namespace qro_write_ctrl
