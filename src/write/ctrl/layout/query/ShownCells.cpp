#include "write/ctrl/layout/query/ShownCells.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossRowLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;
using qro_graphics::Point;

namespace {

void addCell(FloatingContainerLayout& cell, const Point& row, bool isRepeated,
             std::vector<ShownCell>& cells) {
    qro_graphics::Rect bounds = cell.GetBounds();
    bounds.x += row.x;
    bounds.y += row.y;
    cells.push_back({&cell, bounds, isRepeated});
}

void addRows(const TableLayout& table, int firstRow, int lastRow, const Point& origin,
             bool isRepeated, std::vector<ShownCell>& cells) {
    for (int index = firstRow; index <= lastRow; ++index) {
        const RowLayout& row = *table.GetRow(index);
        for (int column = 0; CellLayout* cell = row.GetCell(column); ++column) {
            // The piece of a row beside these rows shows the merged cells that reach into it.
            if (cell->lastRowIndex > lastRow)
                continue;
            addCell(*cell, origin + Point(row.GetX(), row.GetY()), isRepeated, cells);
            // The line below a merged cell lies in the next row, which answers for it.
            const RowLayout& last = *table.GetRow(std::max(cell->lastRowIndex, index));
            qro_graphics::Rect& bounds = cells.back().bounds;
            bounds.height =
                std::min(bounds.height, origin.y + last.GetY() + last.GetHeight() - bounds.y);
        }
    }
}

float getGap(float start, float length, float place) {
    return std::max({start - place, place - start - length, 0.0f});
}

}  // namespace

std::vector<ShownCell> FindShownCells(const qro_ctrl::AbstractLayout& table) {
    std::vector<ShownCell> cells;
    if (table.GetType() == LayoutType::TABLE_REF) {
        const TableLayout& whole = static_cast<const TableLayoutRef&>(table).GetTableLayout();
        addRows(whole, 0, whole.GetChildCount() - 1, {}, false, cells);
        return cells;
    }
    const auto& part = static_cast<const CrossTableLayoutRef&>(table);
    for (int index = 0; const qro_ctrl::AbstractLayout* child = part.GetChild(index); ++index) {
        const Point place(child->GetX(), child->GetY());
        if (child->GetType() == LayoutType::ROWS_REF) {
            const auto& rows = static_cast<const RowsLayoutRef&>(*child);
            // Rows are placed in the whole table.
            const float top = part.GetTableLayout().GetRow(rows.GetFirstRow())->GetY();
            addRows(part.GetTableLayout(), rows.GetFirstRow(), rows.GetLastRow(),
                    place - Point(0, top), part.IsContinuation() && rows.GetRepeatedHeader(),
                    cells);
        } else {
            const auto& row = static_cast<const CrossRowLayout&>(*child);
            for (int column = 0; CrossCellLayout* cell = row.GetCell(column); ++column)
                addCell(*cell, place, false, cells);
        }
    }
    return cells;
}

void SortByDistance(std::vector<ShownCell>& cells, const Point& place) {
    const auto getDistance = [&place](const ShownCell& cell) {
        const qro_graphics::Rect& bounds = cell.bounds;
        // The cells of a row needn't begin at quite the same height.
        const float rows =
            std::round(getGap(bounds.y, bounds.height, place.y) / (2 * LayoutUtils::TWIP_EPSILON));
        return std::pair(rows, getGap(bounds.x, bounds.width, place.x));
    };
    std::stable_sort(cells.begin(), cells.end(), [&](const ShownCell& a, const ShownCell& b) {
        return getDistance(a) < getDistance(b);
    });
}

}  // namespace qro_write_ctrl
