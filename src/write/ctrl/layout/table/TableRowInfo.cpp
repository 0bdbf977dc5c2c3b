/*
 * Works out the border lines, border widths and margins of a row's cells before the row is laid
 * out. InformRowLayoutInfo replaces info_, which still describes the row above when it starts, and
 * fills it cell by cell through MakeCellLayoutInfo. For merged cells this depends on mergedEnds_,
 * so FindMergedEnds has to run for the row first. GetTableLine and GetCellLine turn border indexes
 * into a line and a width.
 */
#include "write/ctrl/layout/table/TableBuilder.h"

#include <algorithm>
#include <utility>

#include "text/formats/BorderLine.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::BORDER_TYPE;

void TableLayout::Builder::InformRowLayoutInfo(RowLayout& row, const Settings& settings,
                                               bool separated) {
    // Has to be read before info_ is replaced. Where cells touch, rows share a line: if the row
    // above has a bottom border of 30 and this row's top borders are 15, maxTopBorder becomes 30.
    // Separated cells share nothing and start from 0.
    const float previousBottomBorder = separated ? 0 : info_.maxBottomBorder;
    RowLayoutInfo info;
    info.insideVBorder = info_.insideVBorder;
    info.insideHBorder = info_.insideHBorder;

    // "Left" is where the first cell of the row stands.
    Line left = GetTableLine(settings.border, BORDER_TYPE::LEFT);
    Line right = GetTableLine(settings.border, BORDER_TYPE::RIGHT);
    const Line top = GetTableLine(settings.border, BORDER_TYPE::TOP);
    const Line bottom = GetTableLine(settings.border, BORDER_TYPE::BOTTOM);
    const Line insideV = GetTableLine(settings.border, BORDER_TYPE::INSIDE_VERTICAL);
    const Line insideH = GetTableLine(settings.border, BORDER_TYPE::INSIDE_HORIZONTAL);
    // Settings name the sides from the row's start. After the swap, both the widths and the lines
    // are as seen, and MakeCellLayoutInfo must not mirror them again.
    if (table_.rightToLeft_)
        std::swap(left, right);
    info.tableLeftBorder = left.width;
    info.tableTopBorder = top.width;
    info.tableRightBorder = right.width;
    info.tableBottomBorder = bottom.width;
    if (!separated && settings.border) {
        info.insideVBorder = insideV.width;
        info.insideHBorder = insideH.width;
    }
    row.tableLines.left = left.line;
    row.tableLines.right = right.line;
    // Hidden rows don't count here: the outer line goes to the first row that is seen, even if its
    // index isn't 0.
    row.tableLines.top = row.rowIndex == firstRow_ ? top.line : nullptr;
    row.tableLines.bottom = row.rowIndex == lastRow_ ? bottom.line : nullptr;
    row.tableLines.insideV = insideV.line;
    row.tableLines.insideH = insideH.line;
    // MakeCellLayoutInfo reads the table's widths from info_ and the lines from the row, so both
    // have to be complete before the loop.
    info_ = std::move(info);
    info_.maxTopBorder = previousBottomBorder;

    const std::vector<GridPlace> places =
        FindGridPlaces(formats_, row.GetRowNode(), table_.rightToLeft_);
    for (const GridPlace& place : places) {
        const qro_filter::PushedNode pushed(resolver_, place.cell);
        // A continued part gets no entry in info_.cells and doesn't raise the maxima. The cell
        // that starts the merge speaks for it.
        if (resolver_.GetCellResolver().GetVMerge() == CellLayoutInfo::MERGE_CONTINUE)
            continue;
        const CellLayoutInfo cell = MakeCellLayoutInfo(settings, &place == &places.front(),
                                                       &place == &places.back(), row, *place.cell);
        info_.maxTopMargin = std::max(info_.maxTopMargin, cell.topMargin);
        info_.maxBottomMargin = std::max(info_.maxBottomMargin, cell.bottomMargin);
        info_.maxTopBorder = std::max(info_.maxTopBorder, cell.topBorder);
        info_.maxBottomBorder = std::max(info_.maxBottomBorder, cell.bottomBorder);
        // The places are in the order seen, so front and back are the outer cells in either
        // direction.
        if (!separated && &place == &places.front())
            info_.firstCellLeftBorder = cell.leftBorder;
        if (!separated && &place == &places.back())
            info_.lastCellRightBorder = cell.rightBorder;
        info_.cells[place.cell] = cell;
    }
}

// The cell has to be pushed. "First" and "last" are as the row is seen.
CellLayoutInfo TableLayout::Builder::MakeCellLayoutInfo(const Settings& settings, bool isFirst,
                                                        bool isLast, const RowLayout& row,
                                                        const qro_write::CellNode& cell) const {
    const auto& format = resolver_.GetCellResolver();
    const auto getOwnLine = [&](BORDER_TYPE::Enum side) {
        return GetCellLine(format.ResolveBorderLine(side, formats_.GetBorders()));
    };
    // An own line wins because it exists, whatever its width. The table's line is used only where
    // the cell has none.
    const auto choose = [](const Line& own, const Line& other) { return own.line ? own : other; };
    const Line insideV{row.tableLines.insideV, info_.insideVBorder};
    const Line insideH{row.tableLines.insideH, info_.insideHBorder};

    // Formats name the sides from the start of the row.
    const bool mirrored = table_.rightToLeft_;
    const Line left = choose(getOwnLine(mirrored ? BORDER_TYPE::RIGHT : BORDER_TYPE::LEFT),
                             isFirst ? Line{row.tableLines.left, info_.tableLeftBorder} : insideV);
    const Line right =
        choose(getOwnLine(mirrored ? BORDER_TYPE::LEFT : BORDER_TYPE::RIGHT),
               isLast ? Line{row.tableLines.right, info_.tableRightBorder} : insideV);
    const Line top = choose(
        getOwnLine(BORDER_TYPE::TOP),
        row.rowIndex == firstRow_ ? Line{row.tableLines.top, info_.tableTopBorder} : insideH);
    const auto merged = mergedEnds_.find(&cell);
    // A cell that isn't in the map ends in its own row and uses its own lower line.
    const MergedEnd end = merged != mergedEnds_.end()
                              ? merged->second
                              : MergedEnd{row.rowIndex, getOwnLine(BORDER_TYPE::BOTTOM)};
    // The merge may go on into hidden rows, hence the comparison with >=: with lastRow_ at 4, an
    // end at 5 is still the table's edge. The table's line is fetched anew, as
    // row.tableLines.bottom is null unless this very row is the last.
    const Line bottom =
        choose(end.bottom,
               end.row >= lastRow_ ? GetTableLine(settings.border, BORDER_TYPE::BOTTOM) : insideH);

    CellLayoutInfo info;
    qro_write::Margins margins = format.GetMargins();
    // The settings have to be inherited before the sides are read, and under their logical names:
    // left and right change places only afterwards.
    margins.Inherit(settings.margins);
    info.leftMargin = mirrored ? margins.GetRight() : margins.GetLeft();
    info.topMargin = margins.GetTop();
    info.rightMargin = mirrored ? margins.GetLeft() : margins.GetRight();
    info.bottomMargin = margins.GetBottom();
    info.leftBorder = left.width;
    info.topBorder = top.width;
    info.rightBorder = right.width;
    info.bottomBorder = bottom.width;
    info.leftLine = left.line;
    info.topLine = top.line;
    info.rightLine = right.line;
    info.bottomLine = bottom.line;
    info.diagonalLine1 = getOwnLine(BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT).line;
    info.diagonalLine2 = getOwnLine(BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT).line;
    info.vMerge = format.GetVMerge();
    info.verticalAlignment = format.GetAlign();
    return info;
}

// For each cell that starts a merge, walks down row by row until no continuing cell lies below its
// first column. The row's index among the table's nodes is used, which MakeCellLayoutInfo compares
// with lastRow_.
void TableLayout::Builder::FindMergedEnds(const qro_write::RowNode& row) {
    mergedEnds_.clear();
    const int firstIndex = table_.node_.GetIndexOfChild(&row);
    for (const GridPlace& place : FindGridPlaces(formats_, row, false)) {
        if (place.vMerge != CellLayoutInfo::MERGE_RESTART)
            continue;
        const qro_write::CellNode* lastCell = place.cell;
        // Stays like this if nothing continues the cell below. The merge then ends where it
        // starts.
        int lastRow = firstIndex;
        for (int index = firstIndex + 1; index < table_.node_.GetChildCount(); ++index) {
            const auto& below =
                static_cast<const qro_write::RowNode&>(*table_.node_.GetChildNode(index));
            const std::vector<GridPlace> places = FindGridPlaces(formats_, below, false);
            const auto covering =
                std::find_if(places.begin(), places.end(), [&place](const GridPlace& other) {
                    // Only the first column has to be covered, so widths may differ: a start of 2
                    // is met by a cell from 1 to 3, but not by one from 0 to 2.
                    return other.start <= place.start && place.start < other.end;
                });
            if (covering == places.end() || covering->vMerge != CellLayoutInfo::MERGE_CONTINUE)
                break;
            lastRow = index;
            lastCell = covering->cell;
        }
        // The lower line is resolved from the formats of the last part, so its row and cell have
        // to be pushed, the row first.
        const qro_filter::PushedNode pushedRow(resolver_, table_.node_.GetChildNode(lastRow));
        const qro_filter::PushedNode pushedCell(resolver_, lastCell);
        const int line = resolver_.GetCellResolver().ResolveBorderLine(BORDER_TYPE::BOTTOM,
                                                                       formats_.GetBorders());
        mergedEnds_[place.cell] = {lastRow, GetCellLine(line)};
    }
}

TableLayout::Builder::Line TableLayout::Builder::GetTableLine(const qro_text::Border* border,
                                                              BORDER_TYPE::Enum side) const {
    // Without a border the index is -1, which gives no line and a width of 0.
    Line line = GetCellLine(border ? border->GetBorderIndex(side) : -1);
    if (line.line)
        line.width += line.line->GetSpace();
    return line;
}

TableLayout::Builder::Line TableLayout::Builder::GetCellLine(int index) const {
    // An index below 0 stands for no border, and one that yields no line is treated alike, so
    // callers need to test only the line pointer.
    const qro_text::BorderLine* line = index >= 0 ? formats_.GetBorderLines().Get(index) : nullptr;
    if (!line)
        return {};
    return {line, static_cast<float>(
                      BorderUtils::CalcTwipBorderSize(line->GetStyle(), line->GetWidth()))};
}

}  // namespace qro_write_ctrl
