/*
 * Paints the blocks of a container: paragraphs go on to DrawParagraph, tables are laid out on the
 * canvas here. Both ways of drawing a table, whole or in the pieces that stand on a page, first
 * fill the row shades and gather the cells in view into one list, then sort and draw that list,
 * and then draw the borders. DrawCell calls DrawBlocks and DrawFloatingTables for its content, so
 * nested tables come back through the same code. The table stack, the shape lists, the resolver's
 * nodes and the background are therefore held by scoped guards, which give each level its own
 * state and bring back the outer one.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <algorithm>
#include <utility>

#include "base/ScopedValue.h"
#include "common/renderer/CanvasClipGuard.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossRowLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/readers/ParagraphTabsCacheManager.h"
#include "write/ctrl/render/TableHandlerManager.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;
using qro_filter::PushedNode;
using qro_graphics::Rect;

namespace {

// In twips. Layout leaves no room for it before the shape.
constexpr float HALF_SHAPE_LINE = 23;

// In twips. Null for no line.
float GetHalfSize(const qro_text::BorderLine* line) {
    // The size is a whole number and is halved only as a float, so 15 twips give 7.5 and not 7.
    const int size = line ? BorderUtils::CalcTwipBorderSize(line->GetStyle(), line->GetWidth()) : 0;
    return static_cast<float>(size) / 2;
}

// Lets the user drag the table, or the cell, that is selected.
void makeHandlers(const WriteRenderContext& context, const qro_text::Node* selected,
                  const qro_ctrl::AbstractLayout& layout, const Rect& region) {
    // Only the layout of the selected node gets a grip; with no manager or no selection nothing is
    // made.
    if (!context.tableHandler || !selected || layout.GetNode() != selected)
        return;
    // The region is shifted by the place of the text box before it is handed over; its size stays.
    const qro_graphics::Point& place = context.textBoxPlace;
    context.tableHandler->MakeHandler(
        {region.x + place.x, region.y + place.y, region.width, region.height}, layout);
}

}  // namespace

// A cell that is seen, or the piece of it that stands on the page.
struct WriteBaseRenderer::PlacedCell {
    // What is drawn: the whole cell, or a CrossCellLayout when only a piece of it stands here.
    const qro_ctrl::CompositeLayout* layout;
    // The whole cell in both cases, since row indices, grid column, borders and insets are read
    // from it.
    const CellLayout* cell;
    int row;  // the first one that it covers on the page
    Rect region;
};

// An index outside of the list, such as -1, means no shade and gives null.
const qro_write::Shade* WriteBaseRenderer::GetShade(int index) const {
    const auto& shades = formats_.GetShades();
    return index >= 0 && index < shades.GetSize() ? shades.Get(index) : nullptr;
}

// The children must follow each other downwards: the first one below the paint region ends the
// loop, and whatever comes after it isn't looked at.
void WriteBaseRenderer::DrawBlocks(const qro_ctrl::CompositeLayout& container, const Rect& rect,
                                   const Rect& area) {
    for (int index = 0; index < container.GetChildCount(); ++index) {
        if (!DrawBlock(*container.GetChild(index), rect, area, container.GetType()))
            return;
    }
}

// False only for a block below the paint region, which tells DrawBlocks to stop. Blocks above it
// and other kinds of children are skipped with true, because a later one may still be seen.
bool WriteBaseRenderer::DrawBlock(const qro_ctrl::AbstractLayout& block, const Rect& rect,
                                  const Rect& area, unsigned char containerType) {
    const int type = block.GetType();
    if (type != LayoutType::PARAGRAPH && type != LayoutType::TABLE_REF &&
        type != LayoutType::CROSS_TABLE_REF)
        return true;
    const Rect region = GetRegion(block, rect);
    // Only the vertical places matter here. A block that lies off to the side goes on, and its
    // lines or cells are tested one by one later.
    const ScreenPlace place = CheckOutOfScreenRegion(region);
    if (place == BELOW)
        return false;
    if (place == ABOVE)
        return true;

    if (type == LayoutType::TABLE_REF) {
        DrawTable(static_cast<const TableLayoutRef&>(block), region);
    } else if (type == LayoutType::CROSS_TABLE_REF) {
        DrawCrossTable(static_cast<const CrossTableLayoutRef&>(block), region);
    } else {
        const auto& paragraph = static_cast<const ParagraphLayout&>(block);
        const int format = paragraph.GetParagraphNode().GetFormatIndex();
        const qro_write_filter::TabsInfo* tabs = nullptr;
        if (tabsCacheManager_) {
            // DrawTable and DrawCrossTable push their table, so a paragraph in a nested table gets
            // the tabs of the innermost one.
            tabs = tables_.IsEmpty() ? tabsCacheManager_->GetDocumentTabsInfo(format)
                                     : tabsCacheManager_->GetTableTabsInfo(*tables_.Top(), format);
        }
        // In upright columns East Asian characters stand upright.
        const DIRECTION direction = paragraph.GetDirection();
        // The test is on the container too: the same TB_RL paragraph inside a cell keeps TB_RL.
        const bool isUprightColumn = containerType == LayoutType::COLUMN &&
                                     direction == qro_text::TextDirectionValue::TB_RL;
        DrawParagraph(paragraph, area, region, tabs,
                      isUprightColumn ? qro_text::TextDirectionValue::TB_RL_V : direction,
                      containerType);
        // The resolver serves whatever is drawn next.
        paragraphReader_->Clear();
    }
    return true;
}

void WriteBaseRenderer::DrawFloatingTables(const FloatingContainerLayout& container,
                                           const Rect& rect) {
    // Floating tables are in no order from top to bottom that could be relied on, so one out of
    // view is passed over and doesn't end the loop.
    for (const FloatingTableLayout* table : container.GetFloatingTableLayouts()) {
        const Rect tableRect = GetRegion(*table, rect);
        if (CheckOutOfScreenRegion(tableRect) != VISIBLE)
            continue;
        const qro_ctrl::AbstractLayout& reference = *table->GetReference();
        // The reference has a place of its own within the floating layout, hence the second
        // GetRegion on top of the first.
        const Rect region = GetRegion(reference, tableRect);
        if (reference.GetType() == LayoutType::TABLE_REF)
            DrawTable(static_cast<const TableLayoutRef&>(reference), region);
        else
            DrawCrossTable(static_cast<const CrossTableLayoutRef&>(reference), region);
    }
}

void WriteBaseRenderer::DrawTable(const TableLayoutRef& reference, const Rect& origin) {
    // These lists are declared before the guards that push them, so they are destroyed after the
    // guards have taken them off the stacks again.
    InlineShapeList shapes;
    std::vector<InlineShapeLayout> images;
    const auto pushedShapes = inlineShapes_.Push(&shapes);
    const auto pushedImages = inlineImages_.Push(&images);
    const TableLayout& table = reference.GetTableLayout();
    // All rows, with -1 for both limits so that no merged cell is held back. A table without rows
    // gives the range 0 to -1, which places nothing.
    DrawTable(table, origin, 0, table.GetChildCount() - 1, -1, -1, true);
    makeHandlers(renderContext_, renderContext_.selectedTable, reference, origin);
}

void WriteBaseRenderer::DrawTable(const TableLayout& table, const Rect& origin, int firstRow,
                                  int lastRow, int mergeLimitFirst, int mergeLimitLast,
                                  bool drawBorders) {
    const auto pushedTable = tables_.Push(&table.GetTableNode());
    // Has to stand while cells are placed and drawn: the row shade and the cell spacing are asked
    // from the table resolver.
    const PushedNode node(*formatResolver_, table.GetNode());
    std::vector<PlacedCell> cells;
    PlaceRows(table, origin, firstRow, lastRow, mergeLimitFirst, mergeLimitLast, cells);
    DrawPlacedCells(table, cells);
    // Borders come after the cells, so that shades and text don't cover them.
    if (drawBorders)
        DrawTableBorder(table, origin, firstRow, lastRow);
}

// Fills the shade of each row at once but only gathers the cells. All row shades thus lie beneath
// all cells, even where a merged cell reaches down over a later row. The origin is that of the
// table, not of the first row.
void WriteBaseRenderer::PlaceRows(const TableLayout& table, const Rect& origin, int firstRow,
                                  int lastRow, int mergeLimitFirst, int mergeLimitLast,
                                  std::vector<PlacedCell>& cells) {
    for (int index = firstRow; index <= lastRow; ++index) {
        const RowLayout& row = *table.GetRow(index);
        if (row.hidden)
            continue;
        const Rect region = GetRegion(row, origin);
        const ScreenPlace place = CheckOutOfScreenRegion(region);
        // Rows follow each other downwards, so none after this one can be seen.
        if (place == BELOW)
            break;
        // Above the visible rows, only cells that reach down into them are drawn.
        if (place == ABOVE && !row.hasRestartCell)
            continue;
        DrawRowShade(row, region);
        // GetCell is expected to answer null past the last cell, which ends the loop.
        for (int child = 0; const CellLayout* cell = row.GetCell(child); ++child) {
            // A piece of a row at the edge of the page shows such a cell.
            const bool merged = cell->firstRowIndex != cell->lastRowIndex;
            // With a piece of row 4 at the top of the page the limit is 4: a cell over rows 4 to 6
            // is left to PlaceCrossRow, one over rows 5 to 6 is placed here. Cells of a single row
            // are never held back.
            if (merged && mergeLimitFirst >= 0 && mergeLimitFirst >= cell->firstRowIndex)
                continue;
            // The same at the lower edge: with a limit of 9 a cell over rows 7 to 9 is left out,
            // one over rows 7 to 8 stays.
            if (merged && mergeLimitLast >= 0 && mergeLimitLast <= cell->lastRowIndex)
                continue;
            // Each cell is tested by itself, since it may lie off to the side or, when merged,
            // reach further than its row.
            const Rect cellRegion = GetRegion(*cell, region);
            if (CheckOutOfScreenRegion(cellRegion) == VISIBLE)
                cells.push_back({cell, cell, index, cellRegion});
        }
    }
}

void WriteBaseRenderer::DrawPlacedCells(const TableLayout& table, std::vector<PlacedCell>& cells) {
    // Text that is copied or read aloud comes in the order in which it was drawn.
    const int direction = table.GetRightToLeft() ? -1 : 1;
    // The row on the page comes first, then the column. Cells with equal keys stay in the order in
    // which they were placed.
    std::stable_sort(cells.begin(), cells.end(), [direction](const auto& a, const auto& b) {
        return std::pair(a.row, direction * a.cell->startGridColumn) <
               std::pair(b.row, direction * b.cell->startGridColumn);
    });
    for (auto place = cells.begin(); place != cells.end();) {
        // A piece of a merged cell may belong to a row of a page before.
        const int firstRow = place->cell->firstRowIndex;
        // Cells next to each other in the list share one push of their row. On a page that begins
        // with row 5, a merged cell from row 3 is sorted among the cells of row 5 but still gets
        // the node and the shade of row 3.
        const RowLayout& row = *table.GetRow(firstRow);
        const PushedNode node(*formatResolver_, row.GetNode());
        // The shade was already painted when the row was placed. Here it is only made known as the
        // background for as long as the row's cells are drawn.
        const BackgroundGuard background(*this, GetRowShade(row));
        // This loop moves the iterator of the outer one. Its first cell always matches, so the
        // outer loop gets ahead each time.
        for (; place != cells.end() && place->cell->firstRowIndex == firstRow; ++place) {
            // When DrawCellSelection answers true, the cell isn't drawn in the usual way.
            if (!DrawCellSelection(*place->layout, place->region))
                DrawCell(*place->layout, place->region);
        }
    }
}

// The row's node must be pushed on the resolver before the call, as both callers do; otherwise the
// index would be that of whatever node stands there. Rows that aren't separated have no shade of
// their own.
const qro_write::Shade* WriteBaseRenderer::GetRowShade(const RowLayout& row) const {
    return row.separated ? GetShade(formatResolver_->GetTableResolver().GetShadeIndex()) : nullptr;
}

void WriteBaseRenderer::DrawRowShade(const RowLayout& row, const Rect& region) {
    if (!row.separated)
        return;
    // While rows are being placed only the table is on the resolver, so the row is pushed here for
    // the moment of the lookup.
    const PushedNode node(*formatResolver_, row.GetNode());
    if (const qro_write::Shade* shade = GetRowShade(row))
        DrawShade(*shade, region, *GetPaintRegion());
}

// Takes a whole cell or a piece of one. The shade goes first, then the blocks, then the inline
// shapes, and the floating tables come last and lie on top.
void WriteBaseRenderer::DrawCell(const qro_ctrl::CompositeLayout& cell, const Rect& rect) {
    const PushedNode node(*formatResolver_, cell.GetNode());
    const auto top = PushTop(static_cast<qro_text::CompositeNode&>(*cell.GetNode()));
    const auto& format = formatResolver_->GetCellResolver();
    const auto direction = PushTextDirection(static_cast<DIRECTION>(format.GetTextFlow()));
    // A piece carries no borders or insets here; they are taken from the cell that it belongs to.
    const CellLayout& wholeCell = cell.GetType() == LayoutType::CROSS_CELL
                                      ? static_cast<const CrossCellLayout&>(cell).GetCellLayout()
                                      : static_cast<const CellLayout&>(cell);
    const qro_write::Shade* shade = GetShade(format.GetShadeIndex());
    if (shade) {
        // Neighbours that share a border meet in the middle of it.
        const bool shares = formatResolver_->GetTableResolver().GetCellSpacing() <= 0;
        // With borders of 30 twips on the left and 10 on the right, the shade starts 15 twips
        // further in and is 20 twips narrower. With cell spacing it fills the whole width.
        const float left = shares ? GetHalfSize(wholeCell.cellBorders.left) : 0;
        const float right = shares ? GetHalfSize(wholeCell.cellBorders.right) : 0;
        const Rect shaded(rect.x + ToPixels(left), rect.y, rect.width - ToPixels(left + right),
                          rect.height);
        DrawShade(*shade, shaded, *GetPaintRegion());
    }
    const BackgroundGuard background(*this, shade);
    // Stands before the return for cells without children, so that an empty cell gets its grip
    // too.
    makeHandlers(renderContext_, renderContext_.lastSelectedCell, cell, rect);
    if (cell.GetChildCount() == 0)
        return;

    // A nested cell may lower the end but never raise it: inside a cell that ends at 500, one that
    // ends at 520 still gets 500. The former value comes back when this cell is done.
    const qro_base::ScopedValue end(cellEnd_, std::min(cellEnd_, rect.x + rect.width));
    // Blocks are placed from the cell's rectangle. This one, moved by the left inset, only goes
    // along with them and reaches paragraphs as their container.
    Rect area = rect;
    area.x += ToPixels(wholeCell.leftInset);
    {
        // This clip ends with its block, because the shapes below need a wider one.
        const qro_renderer::CanvasClipGuard clip(*canvas_, rect);
        DrawBlocks(cell, rect, area);
    }
    // Half of a thin line around a shape or a picture stands outside of the text.
    const float reach = ToPixels(HALF_SHAPE_LINE);
    // 23 twips more on every side, so the width and the height grow by 46.
    const Rect shapeClip(rect.x - reach, rect.y - reach, rect.width + 2 * reach,
                         rect.height + 2 * reach);
    GatherInlineShapeLayouts(&shapeClip);
    {
        const qro_renderer::CanvasClipGuard clip(*canvas_, shapeClip);
        DrawInlineShapes(GetInlineImageLayouts());
    }
    // Back to the bounds of the cell itself for the floating tables.
    const qro_renderer::CanvasClipGuard clip(*canvas_, rect);
    DrawFloatingTables(static_cast<const FloatingContainerLayout&>(cell), rect);
}

// Draws the part of a table that stands on one page. Its children are pieces of single rows
// (CrossRowLayout) or runs of whole rows (RowsLayoutRef). The cells of all of them go into one
// list, so that the order of drawing holds across the pieces.
void WriteBaseRenderer::DrawCrossTable(const CrossTableLayoutRef& reference, const Rect& origin) {
    const int count = reference.GetChildCount();
    if (count == 0)
        return;
    InlineShapeList shapes;
    std::vector<InlineShapeLayout> images;
    const auto pushedShapes = inlineShapes_.Push(&shapes);
    const auto pushedImages = inlineImages_.Push(&images);

    // For a run of whole rows the answer is -1, which switches off that merge limit in PlaceRows.
    const auto getRowIndex = [&reference](int index) {
        const qro_ctrl::AbstractLayout& piece = *reference.GetChild(index);
        return piece.GetType() == LayoutType::CROSS_ROW
                   ? static_cast<const CrossRowLayout&>(piece).GetRowIndex()
                   : -1;
    };
    const TableLayout& table = reference.GetTableLayout();
    {
        const auto pushedTable = tables_.Push(&table.GetTableNode());
        const PushedNode node(*formatResolver_, table.GetNode());
        std::vector<PlacedCell> cells;
        int pageStart = -1;  // the first row on the page, but for the repeated header
        for (int index = 0; index < count; ++index) {
            const qro_ctrl::AbstractLayout& piece = *reference.GetChild(index);
            if (piece.GetType() == LayoutType::CROSS_ROW) {
                const auto& row = static_cast<const CrossRowLayout&>(piece);
                // Only the first row that isn't a repeated header sets it; later pieces leave it
                // alone.
                pageStart = pageStart < 0 ? row.GetRowIndex() : pageStart;
                PlaceCrossRow(row, GetRegion(row, origin), pageStart, cells);
                continue;
            }
            const auto& rows = static_cast<const RowsLayoutRef&>(piece);
            // With header row 0 repeated above rows 5 to 8, the page starts with row 5 and not
            // with 0.
            if (pageStart < 0 && !rows.GetRepeatedHeader())
                pageStart = rows.GetFirstRow();
            Rect tableOrigin = origin;
            // Rows keep their places within the whole table, so the origin is moved until the
            // first row of the run lands at the run's place. If the run is at 100 and its first
            // row at 900, the origin goes up by 800.
            tableOrigin.y += ToPixels(rows.GetY() - table.GetRow(rows.GetFirstRow())->GetY());
            // The limits come from the first and the last piece on the page: merged cells that
            // touch a split row there are placed by PlaceCrossRow, and drawing them here too would
            // double them.
            PlaceRows(table, tableOrigin, rows.GetFirstRow(), rows.GetLastRow(), getRowIndex(0),
                      getRowIndex(count - 1), cells);
        }
        DrawPlacedCells(table, cells);
    }
    // The table has left the table stack and the resolver by now; only the shape lists are still
    // pushed.
    DrawCrossTableBorder(reference, origin, 0, count - 1);
    makeHandlers(renderContext_, renderContext_.selectedTable, reference, origin);
}

// The counterpart of PlaceRows for one split row: it fills the shade over the piece's region and
// adds the parts of cells that are in view.
void WriteBaseRenderer::PlaceCrossRow(const CrossRowLayout& row, const Rect& region, int pageStart,
                                      std::vector<PlacedCell>& cells) {
    DrawRowShade(row.GetRowLayout(), region);
    for (int index = 0; const CrossCellLayout* part = row.GetCell(index); ++index) {
        // Merged cells may start in a row above.
        const CellLayout& cell = part->GetCellLayout();
        const Rect partRegion = GetRegion(*part, region);
        // A cell that starts in row 3 on a page that begins with row 5 is sorted as row 5, beside
        // its neighbours there; one that starts in row 7 keeps 7.
        if (CheckOutOfScreenRegion(partRegion) == VISIBLE)
            cells.push_back({part, &cell, std::max(cell.firstRowIndex, pageStart), partRegion});
    }
}

}  // namespace qro_write_ctrl
