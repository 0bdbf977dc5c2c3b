/*
 * Paints the borders of a table whose neighbouring cells share their lines. A TablePainter walks
 * the grid backwards, works out pixel rectangles for the lines of each place that has a cell,
 * lengthens those that would stop short at a corner and paints them from thin to thick. A place
 * leaves its top and left lines to the neighbours there, if it has them. Line sizes are whole
 * pixels at the given zoom, and halves of them are rounded down.
 */
#include "write/ctrl/render/BordersPainter.h"

#include <algorithm>
#include <array>

#include "write/ctrl/render/BorderLinePainter.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

// Lives for one call of PaintOverlappedTable and only refers to the caller's grid, which must stay
// as it is meanwhile.
class TablePainter {
public:
    TablePainter(qro_renderer::Canvas& canvas, const BorderGrid& grid,
                 const qro_common::ColorScheme* scheme, float zoom)
        : grid_(grid), zoom_(zoom), painter_(canvas, scheme, zoom) {}

    // From the end, so that the lines of a cell lie over those of the cells behind it.
    void Paint() {
        for (int row = static_cast<int>(grid_.size()) - 1; row >= 0; --row) {
            for (int column = static_cast<int>(grid_[row].size()) - 1; column >= 0; --column) {
                if (grid_[row][column].cell)
                    PaintPlace(row, column);
            }
        }
    }

private:
    // Null beyond the edges of the table, and where it has no cell.
    const BorderCellInfo* GetPlace(int row, int column) const {
        // The column is checked against its own row, as rows may differ in length.
        if (row < 0 || row >= static_cast<int>(grid_.size()) || column < 0 ||
            column >= static_cast<int>(grid_[row].size()))
            return nullptr;
        const BorderCellInfo& place = grid_[row][column];
        return place.cell ? &place : nullptr;
    }

    int GetSize(const BorderLine* line) const { return BorderUtils::GetPixelSize(line, zoom_); }

    // A missing line connects with nothing, so callers may pass null.
    static bool IsConnectable(const BorderLine* line, const BorderLine* other) {
        return line && other && line->IsConnectable(*other);
    }

    void PaintPlace(int row, int column) {
        const BorderCellInfo& place = grid_[row][column];
        const BorderLines& lines = place.lines;
        const BorderCellInfo* around[4];
        around[BORDER_TYPE::TOP] = GetPlace(row - 1, column);
        around[BORDER_TYPE::LEFT] = GetPlace(row, column - 1);
        around[BORDER_TYPE::BOTTOM] = GetPlace(row + 1, column);
        around[BORDER_TYPE::RIGHT] = GetPlace(row, column + 1);

        BorderUtils::SideRects rects = BorderUtils::GetPixelBorderBounds(
            lines, BorderUtils::INSIDE, GetOutline(place), true, true, false, zoom_);
        BorderBox box = {lines, rects};
        // The cell before has painted what they share.
        box.painted[BORDER_TYPE::TOP] = !around[BORDER_TYPE::TOP];
        box.painted[BORDER_TYPE::LEFT] = !around[BORDER_TYPE::LEFT];
        for (int side = 0; side < 4; ++side) {
            if (around[side])
                box.neighbors[side] = around[side]->lines;
        }
        MeetThickerLines(box, rects);

        // Painted before the sides, which thus cover the ends of the diagonals.
        if (lines[BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT] ||
            lines[BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT])
            painter_.PaintDiagonals(lines, GetDiagonalBox(row, column));
        std::array sides{BORDER_TYPE::LEFT, BORDER_TYPE::RIGHT, BORDER_TYPE::TOP,
                         BORDER_TYPE::BOTTOM};
        // Corners belong to the thicker line.
        std::ranges::stable_sort(sides, {}, [&](auto side) { return GetSize(lines[side]); });
        // Later lines cover earlier ones: sizes of 1 left, 3 right, 1 top and 2 bottom are painted
        // left, top, bottom, right. Equal sizes keep the order of the array, which puts level
        // lines over upright ones.
        for (const BORDER_TYPE::Enum side : sides) {
            if (box.painted[side])
                painter_.PaintBorder(box, side);
        }
    }

    // Upright lines stand in the middle of the grid's, the others hang below them.
    Rect GetOutline(const BorderCellInfo& place) const {
        // Lines of 3 left, 2 right and 2 bottom turn a rect at 10, 20 with size 100 by 30 into one
        // at 9, 20 with size 102 by 32, since 3 / 2 is 1 here.
        const auto left = static_cast<float>(GetSize(place.lines[BORDER_TYPE::LEFT]) / 2);
        const auto right = static_cast<float>(GetSize(place.lines[BORDER_TYPE::RIGHT]) / 2);
        const auto bottom = static_cast<float>(GetSize(place.lines[BORDER_TYPE::BOTTOM]));
        const Rect& rect = place.rect;
        return BorderUtils::RoundRect(
            {rect.x - left, rect.y, rect.width + left + right, rect.height + bottom});
    }

    // Makes lines longer where they would end short of a thicker one.
    void MeetThickerLines(const BorderBox& box, BorderUtils::SideRects& sides) const {
        const BorderLine* left = box.lines[BORDER_TYPE::LEFT];
        const BorderLine* right = box.lines[BORDER_TYPE::RIGHT];
        const BorderLine* bottom = box.lines[BORDER_TYPE::BOTTOM];
        // Not below 0, so a thinner line at the corner shortens nothing.
        const auto getExcess = [this](const BorderLine* other, const BorderLine* own) {
            return std::max(GetSize(other) - GetSize(own), 0);
        };

        const BorderLine* bottomAtRight = box.neighbors[BORDER_TYPE::RIGHT][BORDER_TYPE::BOTTOM];
        // If the right line joins only the bottom line of the next cell, it goes on to the far
        // side of that one: 1 pixel here and 3 there make it 2 longer.
        if (!IsConnectable(right, bottom) && IsConnectable(right, bottomAtRight))
            sides[BORDER_TYPE::RIGHT].height +=
                static_cast<float>(getExcess(bottomAtRight, bottom));

        Rect& bottomRect = sides[BORDER_TYPE::BOTTOM];
        const BorderLines& below = box.neighbors[BORDER_TYPE::BOTTOM];
        // A left line that is not painted here does not count as joined, so the cell below is
        // asked too.
        const bool joinsLeft = box.painted[BORDER_TYPE::LEFT] && IsConnectable(bottom, left);
        if (!joinsLeft && IsConnectable(bottom, below[BORDER_TYPE::LEFT])) {
            const auto half = static_cast<float>(getExcess(below[BORDER_TYPE::LEFT], left) / 2);
            // Both change together, which keeps the right end in place. Upright lines are centred
            // on the grid, hence the half: 5 pixels below against 1 here move the start by 2.
            bottomRect.x -= half;
            bottomRect.width += half;
        }
        if (!IsConnectable(bottom, right) && IsConnectable(bottom, below[BORDER_TYPE::RIGHT]))
            bottomRect.width += static_cast<float>(getExcess(below[BORDER_TYPE::RIGHT], right) / 2);
    }

    // All of a merged cell, from its first place on.
    Rect GetDiagonalBox(int row, int column) const {
        const BorderCellInfo& first = grid_[row][column];
        const auto belongs = [&](int otherRow, int otherColumn) {
            const BorderCellInfo* place = GetPlace(otherRow, otherColumn);
            return place && place->cell == first.cell;
        };
        // Looks down the first column and along the first row only, so the cell has to fill a
        // rectangle. GetPlace gives null at the edges, which ends both loops.
        int lastRow = row;
        while (belongs(lastRow + 1, column))
            ++lastRow;
        int lastColumn = column;
        while (belongs(row, lastColumn + 1))
            ++lastColumn;
        const Rect& last = grid_[lastRow][lastColumn].rect;
        // The top line hangs below the grid's, so the diagonals begin under it: y 20 and size 2
        // give 22, and a last place ending at 80 leaves a height of 58.
        const float top = first.rect.y + static_cast<float>(GetSize(first.lines[BORDER_TYPE::TOP]));
        return BorderUtils::RoundRect(
            {first.rect.x, top, last.x + last.width - first.rect.x, last.y + last.height - top});
    }

    const BorderGrid& grid_;
    const float zoom_;
    BorderLinePainter painter_;
};

}  // namespace

void BordersPainter::PaintOverlappedTable(qro_renderer::Canvas& canvas, const BorderGrid& grid,
                                          const qro_common::ColorScheme* scheme, float zoom) {
    TablePainter(canvas, grid, scheme, zoom).Paint();
}

}  // namespace qro_write_ctrl
