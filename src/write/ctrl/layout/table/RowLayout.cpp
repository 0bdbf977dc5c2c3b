/*
 * Lays out the cells of one table row and settles the row's height. This takes two steps, each in
 * a variant with and without cell spacing: first the cells are placed on the grid and their
 * content is laid out, then the height is fitted to the content, to merged cells that end here and
 * to the height rule. Cells that must wait for a height are listed with the context's current
 * table. Fitting reads the heights of the rows above, so rows have to be finished from the top
 * down.
 */
#include "write/ctrl/layout/table/RowLayout.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "text/formats/BorderLine.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/model/formats/RowHeight.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;

namespace {

bool isUpright(const CellLayout& cell) {
    return TextDirectionValue::IsVertical(cell.GetTextDirection());
}

// What the cell's text takes of the row, from the cell's upper edge.
float getNaturalHeight(const CellLayout& cell) {
    // The bottom margin is left out, because FitHeight adds it once for the whole row.
    return cell.topInset + cell.GetContentHeight();
}

// Upright text doesn't make a row higher, but alone it needs a height: that of its longest line, or
// for long text as much as lets its lines stand beside each other.
float getUprightHeight(const CellLayout& cell) {
    constexpr float COMFORTABLE_LENGTH = 1440;
    constexpr float WRAPPING_LOSS = 1.25f;
    float longest = 0;
    float area = 0;
    for (int index = 0; index < cell.GetChildCount(); ++index) {
        if (cell.GetChild(index)->GetType() != qro_ctrl::LayoutType::PARAGRAPH)
            continue;
        const auto& paragraph = static_cast<const ParagraphLayout&>(*cell.GetChild(index));
        for (int number = 0; const LineLayout* line = paragraph.GetLine(number); ++number) {
            float length = 0;
            for (int block = 0; block < line->GetChildCount(); ++block)
                length += line->GetBlock(block)->GetUsedExtent();
            longest = std::max(longest, length);
            area += length * line->GetWidth();
        }
    }
    // Insets may take up the whole cell; the least room of 1 keeps the division below from
    // failing.
    const float room = std::max(cell.GetWidth() - cell.leftInset - cell.rightInset, 1.0f);
    const float length =
        std::min(longest, std::max(COMFORTABLE_LENGTH, area / room * WRAPPING_LOSS));
    return cell.topInset + length + cell.bottomInset;
}

// How much higher a merged cell is than its part in the last row.
float getHeightAbove(const TableLayout& table, const CellLayout& cell, int rowIndex) {
    // For a cell that starts in row 2 and ends in row 4, rows of 300 and 400 give 700. If it
    // starts in this row, no height is added and only its own offset counts, negated.
    float height = -cell.GetY();
    for (int index = cell.firstRowIndex; index < rowIndex; ++index)
        height += table.GetRow(index)->GetHeight();
    return height;
}

// Lays the content out from scratch once the cell's height is known, and passes that height on.
// The row and cell nodes and the origin are pushed again, as the call comes after LayoutCells has
// dropped them.
void relayoutUprightText(LayoutContext& context, IWriteParagraphReader& reader,
                         const qro_graphics::Point& rowPosition, CellLayout& cell) {
    const qro_filter::PushedNode row(context.GetFormatResolver(), cell.GetCellNode().GetParent());
    const qro_filter::PushedNode node(context.GetFormatResolver(), &cell.GetCellNode());
    const auto origin =
        context.PushOrigin(rowPosition.x + cell.GetX(), rowPosition.y + cell.GetY());
    cell.RemoveAll();
    // The context has to forget the floating layouts while the cell still lists them; after the
    // next step they couldn't be found here.
    for (const FloatingLayout* layout : cell.GetOrderedLayouts())
        LayoutUtils::ForgetFloatingLayout(context, *layout);
    cell.RemoveFloatingLayouts();
    cell.LayoutChildren(context, reader, cell.GetTextDirection(), cell.GetPos(), cell.GetHeight(),
                        cell.GetHeight());
}

}  // namespace

// The count takes in cells that get no layout of their own, so it may be larger than the number of
// children.
RowLayout::RowLayout(qro_write::RowNode& node, int rowIndex)
    : CompositeLayout(1), cellCount(node.GetChildCount()), rowIndex(rowIndex), node_(node) {}

int RowLayout::GetPos() const {
    return qro_text::NodeUtils::GetAbsStart(node_);
}

int RowLayout::GetSize() const {
    return static_cast<int>(node_.GetSize());
}

qro_text::Node* RowLayout::GetNode() const {
    return &node_;
}

CellLayout* RowLayout::GetCell(int index) const {
    return static_cast<CellLayout*>(GetChild(index));
}

CellLayout* RowLayout::FindChild(int column) const {
    // Cells stand in the order of their columns.
    int first = 0;
    for (int end = GetChildCount(); first < end;) {
        const int middle = first + (end - first) / 2;
        if (GetCell(middle)->startGridColumn < column)
            first = middle + 1;
        else
            end = middle;
    }
    // The search ends at the first cell that doesn't start before the column. The answer is null
    // for a column in the middle of a wide cell, for one where a cell from above goes on, and
    // behind the last cell.
    CellLayout* cell = GetCell(first);
    return cell && cell->startGridColumn == column ? cell : nullptr;
}

// The insets have to be set before LayoutCells, which hands the upper one to the cells.
void RowLayout::LayoutCombined(LayoutContext& context, IWriteParagraphReader& reader,
                               const std::vector<float>& edges, bool rightToLeft,
                               const RowLayoutInfo& info, int startColumn, int endColumn,
                               float lineLength, float bottomLimit) {
    startGridColumn = startColumn;
    endGridColumn = endColumn;
    topMargin = info.maxTopMargin;
    bottomMargin = info.maxBottomMargin;
    topInset = info.maxTopMargin + info.maxTopBorder;
    bottomInset = info.maxBottomMargin + info.maxBottomBorder;
    ruleInset_ = topInset;
    LayoutCells(context, reader, edges, rightToLeft, info, lineLength, bottomLimit);
}

void RowLayout::LayoutSeparated(LayoutContext& context, IWriteParagraphReader& reader,
                                const std::vector<float>& edges, bool rightToLeft,
                                float cellSpacing, const RowLayoutInfo& info, bool isFirstRow,
                                bool isLastRow, int startColumn, int endColumn, float lineLength,
                                float bottomLimit) {
    separated = true;
    this->cellSpacing = cellSpacing;
    startGridColumn = startColumn;
    endGridColumn = endColumn;
    topMargin = info.maxTopMargin;
    bottomMargin = info.maxBottomMargin;
    // Neighbouring rows share the spacing by halves: of 30, an inner row has 15 above and 15
    // below. The first and last rows take the whole 30 and the table's border at the outer edge.
    topInset = info.maxTopMargin + info.maxTopBorder +
               (isFirstRow ? info.tableTopBorder + cellSpacing : cellSpacing / 2);
    bottomInset = info.maxBottomMargin + info.maxBottomBorder +
                  (isLastRow ? cellSpacing + info.tableBottomBorder : cellSpacing / 2);
    // Counts the whole spacing in every row, unlike the upper inset, since PlaceCell also moves
    // each cell down by all of it.
    ruleInset_ = cellSpacing + info.maxTopBorder + info.maxTopMargin;
    LayoutCells(context, reader, edges, rightToLeft, info, lineLength, bottomLimit);
}

void RowLayout::LayoutCells(LayoutContext& context, IWriteParagraphReader& reader,
                            const std::vector<float>& edges, bool rightToLeft,
                            const RowLayoutInfo& info, float lineLength, float bottomLimit) {
    const auto origin = context.PushOrigin(GetX(), GetY());
    qro_write_filter::WriteFormatResolveHandler& resolver = context.GetFormatResolver();
    const int lastEdge = static_cast<int>(edges.size()) - 1;
    const std::vector<GridPlace> places =
        FindGridPlaces(context.GetFormatManager(), node_, rightToLeft);
    for (const GridPlace& place : places) {
        const qro_filter::PushedNode pushed(resolver, place.cell);
        const auto& format = resolver.GetCellResolver();
        // With combined borders a cell without width gets no layout. With spacing it does get one,
        // and PlaceCell keeps its width at 0.
        if (place.start == place.end && !separated)
            continue;
        // The cell that started the merge covers this place, so a continued one leaves only the
        // flag, by which the page split knows that the row can't be cut off from the one above.
        if (format.GetVMerge() == CellLayoutInfo::MERGE_CONTINUE) {
            hasContinueCell = true;
            continue;
        }

        const auto direction = static_cast<TextDirectionValue::DIRECTION>(format.GetTextFlow());
        const auto pushedDirection = context.cellTextDirections.Push(direction);
        hasVerticalText |=
            direction != TextDirectionValue::LR_TB && direction != TextDirectionValue::LR_TB_V;
        const auto known = info.cells.find(place.cell);
        const CellLayoutInfo cellInfo =
            known != info.cells.end() ? known->second : CellLayoutInfo();
        auto owned = std::make_unique<CellLayout>(*place.cell, rowIndex);
        CellLayout& cell = *owned;
        AddChild(owned.release());
        cell.cellBorders = {cellInfo.leftLine,   cellInfo.rightLine,     cellInfo.topLine,
                            cellInfo.bottomLine, cellInfo.diagonalLine1, cellInfo.diagonalLine2};
        // Columns behind the grid are cut to its last edge, as PlaceCell uses them as indexes. The
        // grid therefore needs at least one edge.
        cell.startGridColumn = std::min(place.start, lastEdge);
        cell.endGridColumn = std::min(place.end, lastEdge);
        cell.verticalAlignment = cellInfo.verticalAlignment;
        // First and last go by the row's places, skipped cells included: behind a cell that goes
        // on from above, no other cell counts as first.
        PlaceCell(cell, edges, cellInfo, info.tableTopBorder, &place == &places.front(),
                  &place == &places.back());

        if (separated)
            cell.LayoutSeparated(context, reader, cell.GetPos(), cellInfo, lineLength, bottomLimit);
        else
            cell.LayoutCombined(context, reader, cell.GetPos(), cellInfo, topInset, lineLength,
                                bottomLimit);
        hasNumbering |= cell.hasNumbering;
        if (format.GetVMerge() == CellLayoutInfo::MERGE_RESTART) {
            cell.vMergeState = CellLayoutInfo::MERGE_RESTART;
            hasRestartCell = true;
        }
        // Upright text needs the row's height for the length of its lines. Without a given length
        // it waits in the same list as merged cells, even if it isn't merged.
        const bool waitsForHeight = isUpright(cell) && lineLength == UNBOUNDED;
        if (cell.vMergeState == CellLayoutInfo::MERGE_RESTART || waitsForHeight)
            context.tables.Top()->pendingMergedCells.push_back(&cell);
    }
}

void RowLayout::PlaceCell(CellLayout& cell, const std::vector<float>& edges,
                          const CellLayoutInfo& info, float tableTopBorder, bool isFirst,
                          bool isLast) const {
    const float left = edges[cell.startGridColumn];
    const float width = edges[cell.endGridColumn] - left;
    if (!separated) {
        // Neighbours share their border.
        cell.SetX(left - GetX() - info.leftBorder / 2);
        // With edges at 1000 and 3000, the row at 1000 and borders of 20, the cell starts at -10
        // and is 2020 wide. Its right neighbour starts at 1990, so both cover the same 20.
        cell.SetWidth(width + (info.leftBorder + info.rightBorder) / 2);
        return;
    }
    const float half = cellSpacing / 2;
    const float before = isFirst ? cellSpacing : info.leftBorder / 2 + half;
    const float after = isLast ? info.rightBorder / 2 + cellSpacing : half + info.rightBorder;
    cell.SetX(left - GetX() + info.leftBorder / 2 + (isFirst ? cellSpacing : half));
    cell.SetY(tableTopBorder + cellSpacing);
    // An inner cell in a column of 2000, with a spacing of 30 and borders of 10, loses 20 on the
    // left and 25 on the right, which leaves 1955. A column narrower than its losses gives 0.
    cell.SetWidth(std::max(width - before - after, 0.0f));
}

void RowLayout::LayoutCombinedAfter(LayoutContext& context, IWriteParagraphReader& reader,
                                    TableLayout& table, const qro_write::RowHeight* height,
                                    const RowLayoutInfo&) {
    ApplyHeightRule(height);
    FitHeight(context, &reader, table, context.tables.Top()->finishedMergedCells);
}

void RowLayout::LayoutSeparatedAfter(LayoutContext& context, IWriteParagraphReader& reader,
                                     TableLayout& table, const qro_write::RowHeight* height,
                                     const RowLayoutInfo& info, bool isLastRow) {
    // This goes into the row's height only, so the cells end above the table's lower edge.
    spaceBelow_ = isLastRow ? info.maxBottomBorder + cellSpacing : 0;
    ApplyHeightRule(height);
    FitHeight(context, &reader, table, context.tables.Top()->finishedMergedCells);
}

// Without a rule the fields keep their defaults. A value of 0 still sets hasHeightRule, though
// FitHeight then takes no height from it; -1 doesn't set it.
void RowLayout::ApplyHeightRule(const qro_write::RowHeight* height) {
    if (!height)
        return;
    specifiedHeight = static_cast<float>(height->GetValue());
    exactHeight = specifiedHeight > 0 && height->GetRule() == qro_write::RowHeight::EXACT;
    hasHeightRule = specifiedHeight > 0 ? height->GetRule() != qro_write::RowHeight::AUTOMATIC
                                        : specifiedHeight > -1;
}

// Finds the height first and only then sets it on the cells that end in this row, since any one of
// them may raise it for the others. Without a reader, upright text asks for no height and isn't
// laid out again.
void RowLayout::FitHeight(LayoutContext& context, IWriteParagraphReader* reader,
                          const TableLayout& table, const std::vector<CellLayout*>& endingCells) {
    float height = 0;
    for (int index = 0; const CellLayout* cell = GetCell(index); ++index) {
        // A cell that starts a merge is judged in the row where it ends, and upright text has to
        // make do with the height that the others need.
        if (cell->vMergeState != CellLayoutInfo::MERGE_RESTART && !isUpright(*cell))
            height = std::max(height, cell->GetY() + getNaturalHeight(*cell));
    }
    for (CellLayout* cell : endingCells) {
        cell->lastRowIndex = rowIndex;
        const float needed =
            isUpright(*cell) ? (reader ? getUprightHeight(*cell) : 0) : getNaturalHeight(*cell);
        // The rows above already give a merged cell part of its height: if it needs 1000 and they
        // have 700, it asks for 300 here.
        height = std::max(height, needed - getHeightAbove(table, *cell, rowIndex));
    }
    if (hasHeightRule && specifiedHeight > 0) {
        // A least height of 500 with an inset of 40 makes 540, or more if the content is higher.
        // An exact 500 with combined borders stays 500 whatever the content. The bottom margin
        // comes on top in both cases.
        const float target = specifiedHeight + (exactHeight && !separated ? 0 : ruleInset_);
        height = exactHeight ? target : std::max(height, target);
    }
    height += bottomMargin;

    for (int index = 0; CellLayout* cell = GetCell(index); ++index) {
        if (cell->vMergeState == CellLayoutInfo::MERGE_RESTART)
            continue;
        cell->SetHeight(height - cell->GetY());
        cell->bottomInset = bottomMargin;
        if (const qro_text::BorderLine* line = cell->cellBorders.bottom; line && separated) {
            cell->bottomInset += static_cast<float>(
                BorderUtils::CalcTwipBorderSize(line->GetStyle(), line->GetWidth()));
        }
        LayoutUtils::AdjustCellLayoutVerticalAlignment(context, *cell);
    }
    for (CellLayout* cell : endingCells) {
        cell->SetHeight(getHeightAbove(table, *cell, rowIndex) + height);
        const qro_text::BorderLine* line = cell->cellBorders.top;
        if (!cell->cellBorders.bottom) {
            cell->cellBorders.bottom = tableLines.bottom;
        } else if (!separated && line && cell->vMergeState == CellLayoutInfo::MERGE_RESTART &&
                   rowIndex + 1 < table.GetTableNode().GetChildCount()) {
            // Down to the border of the row below.
            cell->SetHeight(cell->GetHeight() + static_cast<float>(BorderUtils::CalcTwipBorderSize(
                                                    line->GetStyle(), line->GetWidth())));
        }
        if (reader && isUpright(*cell)) {
            const RowLayout& first =
                cell->firstRowIndex == rowIndex ? *this : *table.GetRow(cell->firstRowIndex);
            // The cell's height has to be set before this, as the new layout uses it, and the
            // alignment has to wait until after, as the content changes. The origin is that of the
            // row where the cell starts.
            relayoutUprightText(context, *reader, {first.GetX(), first.GetY()}, *cell);
        }
        LayoutUtils::AdjustCellLayoutVerticalAlignment(context, *cell);
    }
    SetHeight(height + spaceBelow_);
}

// Fits the height again after the first layout. The merged cells that end here are found by their
// last row, which the first fitting has set, so all rows up to the top are searched. An exact
// height doesn't depend on content, and such rows are left as they are.
void RowLayout::UpdateRowHeight(LayoutContext& context, TableLayout& table) {
    if (exactHeight && hasHeightRule)
        return;
    std::vector<CellLayout*> endingCells;
    for (int row = rowIndex; row >= 0; --row) {
        for (int index = 0; CellLayout* cell = table.GetRow(row)->GetCell(index); ++index) {
            if (cell->vMergeState == CellLayoutInfo::MERGE_RESTART &&
                cell->lastRowIndex == rowIndex)
                endingCells.push_back(cell);
        }
    }
    FitHeight(context, nullptr, table, endingCells);
}

}  // namespace qro_write_ctrl
