/*
 * Draws, replaces or removes lines at the edges and diagonals of the selected cells. A position
 * code is looked up as a set of side bits; a single diagonal is toggled cell by cell, any other
 * set is drawn. Drawing goes through the selected rows and decides for each cell which of its
 * edges lie inside or at the rim of the selection, then gives the rows above and below the
 * matching line. Each change ends in SetLine, which registers a new border and puts its index into
 * the cell's format.
 */
#include "write/ctrl/editing/tables/ChangeCellBorder.h"

#include <algorithm>

#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"

namespace qro_write_ctrl {

using qro_text::Border;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;
using qro_write::CellFormat;

namespace {

// Sides of the selected cells as a whole; each code of the host stands for some.
enum Side : unsigned int {
    // Single bits, so that sets can be joined and tested: OUTSIDE is 1 + 2 + 4 + 8 = 15 and INSIDE
    // is 16 + 32 = 48.
    TOP = 1,
    LEFT = 2,
    BOTTOM = 4,
    RIGHT = 8,
    INSIDE_HORIZONTAL = 16,
    INSIDE_VERTICAL = 32,
    DIAGONAL_DOWN = 64,
    DIAGONAL_UP = 128,
    OUTSIDE = TOP | LEFT | BOTTOM | RIGHT,
    INSIDE = INSIDE_HORIZONTAL | INSIDE_VERTICAL
};

// The index is the position code, so the order must stay as it is: 9 is top and bottom, 10 the
// inner lines, 11 the rim, 12 both.
constexpr unsigned int SIDES[] = {
    OUTSIDE | INSIDE | DIAGONAL_DOWN | DIAGONAL_UP,  // takes all lines away
    TOP,
    LEFT,
    BOTTOM,
    RIGHT,
    INSIDE_HORIZONTAL,
    INSIDE_VERTICAL,
    DIAGONAL_DOWN,
    DIAGONAL_UP,
    TOP | BOTTOM,
    INSIDE,
    OUTSIDE,
    OUTSIDE | INSIDE,
};
constexpr int NO_BORDERS = 0;

// Draws a line around and between the selected cells of a table. Cells next to them get it, too:
// both sides of an edge have to agree.
class BorderDrawing {
public:
    // Members are set up in the order of their declaration, and line_ is registered through
    // formats_, so formats_ has to be declared before it.
    BorderDrawing(EditScope& scope, const BorderLine& line)
        : scope_(scope),
          formats_(scope.GetSession().GetDocument()->GetFormatManager()),
          line_(formats_.GetBorderLines().Register(line)),
          matrix_(readSelectedTable(scope.GetSession())) {
        // Comes before the rows are read, so that rows_ also holds the rows a merged cell reaches
        // down to.
        matrix_.SelectContinuations();
        rows_ = matrix_.GetSelectedRows();
    }

    void Draw(unsigned int sides) {
        for (int row : rows_) {
            const std::vector<Cell>& cells = matrix_.rows[row].cells;
            for (size_t index = 0; index < cells.size(); ++index) {
                if (cells[index].selected)
                    DrawCell(row, static_cast<int>(index), sides);
            }
        }
        // The edge above the selection is also the bottom of the row before it; likewise below for
        // the row after.
        if (sides & TOP)
            DrawNextRow(rows_.front(), rows_.front() - 1, BORDER_TYPE::BOTTOM);
        if (sides & BOTTOM)
            DrawNextRow(rows_.back(), rows_.back() + 1, BORDER_TYPE::TOP);
    }

    // Takes it away from cells that have one.
    void ToggleDiagonal(BORDER_TYPE::Enum side) {
        // Each cell is judged by itself: in a mixed selection, those with the diagonal lose it and
        // the others get it.
        for (qro_write::CellNode* cell : matrix_.GetSelectedCells()) {
            const int old = GetBorder(*cell).GetBorderIndex(side);
            const BorderLine* line = old >= 0 ? formats_.GetBorderLines().Get(old) : nullptr;
            // A line of style NONE or NIL is registered but not visible, so the cell counts as
            // having none.
            const bool isDrawn = line && line->GetStyle() != BORDER_STYLE::NONE &&
                                 line->GetStyle() != BORDER_STYLE::NIL;
            SetLine(*cell, side, isDrawn ? -1 : line_);
        }
    }

private:
    using Cell = TableMatrix::Cell;

    void DrawCell(int row, int index, unsigned int sides) {
        const std::vector<Cell>& cells = matrix_.rows[row].cells;
        const Cell& cell = cells[index];
        // An edge between two selected cells is an inner one, otherwise it belongs to the rim.
        // With A and B selected in a row A, B, C, INSIDE_VERTICAL sets the right of A and the left
        // of B, while RIGHT sets the right of B and the left of C.
        const bool hasLeft = index > 0 && cells[index - 1].selected;
        const bool hasRight =
            index + 1 < static_cast<int>(cells.size()) && cells[index + 1].selected;
        if (sides & (hasLeft ? INSIDE_VERTICAL : LEFT))
            SetLine(*cell.node, BORDER_TYPE::LEFT, line_);
        if (sides & (hasRight ? INSIDE_VERTICAL : RIGHT))
            SetLine(*cell.node, BORDER_TYPE::RIGHT, line_);
        if (sides & LEFT && !hasLeft && index > 0)
            SetLine(*cells[index - 1].node, BORDER_TYPE::RIGHT, line_);
        if (sides & RIGHT && !hasRight && index + 1 < static_cast<int>(cells.size()))
            SetLine(*cells[index + 1].node, BORDER_TYPE::LEFT, line_);

        // No line is drawn where a merged cell passes from one row to the next: its top is set
        // only at its first row, its bottom only at its last.
        const bool isContinued = matrix_.FindContinuation(row, cell) != nullptr;
        if (cell.vMerge != CellFormat::MERGE_CONTINUE &&
            sides & (row == rows_.front() ? TOP : INSIDE_HORIZONTAL))
            SetLine(*cell.node, BORDER_TYPE::TOP, line_);
        if (!isContinued && sides & (row == rows_.back() ? BOTTOM : INSIDE_HORIZONTAL))
            SetBottom(row, cell);
        if (sides & DIAGONAL_DOWN)
            SetLine(*cell.node, BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT, line_);
        if (sides & DIAGONAL_UP)
            SetLine(*cell.node, BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT, line_);
    }

    // A merged cell is drawn with the lines of its first cell.
    void SetBottom(int row, const Cell& cell) {
        // Climbs from the last row of a merged cell to its first and sets the bottom in each, as
        // the first one's counts. It ends at a cell that doesn't continue another, or at row 0.
        SetLine(*cell.node, BORDER_TYPE::BOTTOM, line_);
        if (cell.vMerge != CellFormat::MERGE_CONTINUE || row == 0)
            return;
        const std::vector<Cell>& above = matrix_.rows[row - 1].cells;
        // Cells of one merge begin at the same grid column but may differ in index, so the column
        // is what is searched for.
        const size_t index = TableMatrix::GetCellIndex(matrix_.rows[row - 1], cell.start);
        if (index < above.size() && above[index].vMerge != CellFormat::MERGE_NONE)
            SetBottom(row - 1, above[index]);
    }

    // Only where the row has an edge at the end of the selected cells.
    void DrawNextRow(int selectedRow, int row, BORDER_TYPE::Enum side) {
        if (row < 0 || row >= static_cast<int>(matrix_.rows.size()))
            return;
        // The span starts out reversed, so that any selected cell narrows start and widens end.
        int start = static_cast<int>(matrix_.columns.size());
        int end = 0;
        for (const Cell& cell : matrix_.rows[selectedRow].cells) {
            start = cell.selected ? std::min(start, cell.start) : start;
            end = cell.selected ? std::max(end, cell.end) : end;
        }
        const std::vector<Cell>& cells = matrix_.rows[row].cells;
        if (std::none_of(cells.begin(), cells.end(),
                         [end](const Cell& cell) { return cell.end == end; }))
            return;
        for (const Cell& cell : cells) {
            // Takes the cells that overlap the span. For columns 2 to 4, cells 1 to 3 and 3 to 4
            // get the line, while one that starts at 4 is left out.
            if (cell.end <= start || cell.start >= end)
                continue;
            // The row above may hold the end of a merged cell, whose first cell needs the line as
            // well.
            if (side == BORDER_TYPE::BOTTOM)
                SetBottom(row, cell);
            else
                SetLine(*cell.node, side, line_);
        }
    }

    // Answers a copy; a cell without a format or without a border of its own gives an empty
    // Border.
    Border GetBorder(const qro_write::CellNode& cell) const {
        const int format = cell.GetFormatIndex();
        const int index =
            format >= 0 ? formats_.GetCellFormats().Get(format)->GetBorderIndex() : -1;
        return index >= 0 ? *formats_.GetBorders().Get(index) : Border();
    }

    void SetLine(qro_write::CellNode& cell, BORDER_TYPE::Enum side, int line) {
        // Changes only one side of the copy and registers the result, so the other sides keep
        // their lines. A line of -1 takes the side's line away.
        Border border = GetBorder(cell);
        border.SetBorderIndex(side, line);
        const int index = formats_.GetBorders().Register(border);
        changeFormat(scope_, cell, formats_.GetCellFormats(),
                     [index](CellFormat& format) { format.SetBorderIndex(index); });
    }

    EditScope& scope_;
    const qro_write::FormatManager& formats_;
    const int line_;
    TableMatrix matrix_;
    std::vector<int> rows_;  // with selected cells
};

}  // namespace

bool ChangeCellBorder::CanEdit(const WriteDocumentSession& session, int, float, int, int) {
    return isTableSelected(session);
}

bool ChangeCellBorder::Edit(EditScope& scope, int style, float width, int color, int position) {
    // An unknown code changes nothing but still counts as done.
    if (position < 0 || position >= static_cast<int>(std::size(SIDES)))
        return true;
    BorderLine line;
    if (position == NO_BORDERS) {
        // Taking borders away means drawing a NIL line on all sides, with no width or colour set.
        line.SetStyle(BORDER_STYLE::NIL);
    } else {
        line.SetStyle(static_cast<BORDER_STYLE::Enum>(style));
        line.SetWidth(width);
        // 0xFF8000 gives 255, 128 and 0, as each cast keeps the lowest byte. With 0 no colour is
        // set.
        if (color != 0)
            line.SetColor(qro_common::ColorValue::Rgb(static_cast<unsigned char>(color >> 16),
                                                      static_cast<unsigned char>(color >> 8),
                                                      static_cast<unsigned char>(color)));
    }
    BorderDrawing drawing(scope, line);
    // Compares the whole set, not a bit: code 0 also contains the diagonals but must go to Draw,
    // which sets them without toggling.
    if (SIDES[position] == DIAGONAL_DOWN)
        drawing.ToggleDiagonal(BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT);
    else if (SIDES[position] == DIAGONAL_UP)
        drawing.ToggleDiagonal(BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT);
    else
        drawing.Draw(SIDES[position]);
    return true;
}

}  // namespace qro_write_ctrl
