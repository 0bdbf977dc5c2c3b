/*
 * Lays a table out row by row. FitGrid first makes the column widths usable; Run then finds the
 * hidden rows, widens narrow columns, takes the edges and adds a row for each child node, while
 * RunStaleRows redoes a span of an existing table and moves what is below. Rows depend on those
 * above through two shared members: info_ carries border widths from row to row, and state_ holds
 * the merged cells still waiting for their last row. Rows therefore have to be added from top to
 * bottom.
 */
#include "write/ctrl/layout/table/TableBuilder.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numeric>

#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/LongestWord.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/model/formats/RowHeight.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/VisibleText.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

TableLayout::Builder::Builder(TableLayout& table, LayoutContext& context,
                              IWriteParagraphReader& reader)
    : table_(table),
      context_(context),
      reader_(reader),
      formats_(context.GetFormatManager()),
      resolver_(context.GetFormatResolver()),
      state_{table.node_, {}, {}} {}

void TableLayout::Builder::FitGrid() {
    // Repair comes first because it may add columns, and FitPaper has to measure and scale the
    // complete grid.
    RepairGrid();
    FitPaper();
}

void TableLayout::Builder::Run() {
    // Held in a named variable so that the state stays on the context's stack for the whole run;
    // cells laid out meanwhile find this table's merged cells there, not those of an outer table.
    const auto state = context_.tables.Push(&state_);
    // WidenColumns skips hidden rows and needs the margins from the settings, and the edges must
    // be read after it has changed the widths. AddRow relies on all of these.
    FindHiddenRows();
    settings_ = ReadSettings();
    WidenColumns();
    edges_ = table_.GetColumnEdges();
    table_.SetWidth(edges_.back());

    float y = 0;
    // A forced stop leaves the table with the rows made so far, and the height below covers just
    // those.
    for (int index = 0; index < table_.node_.GetChildCount() && !context_.forceStopped; ++index)
        y += AddRow(index, y);
    table_.SetHeight(y + info_.maxBottomBorder);
    table_.frameIndex_ = context_.currentFrameIndex;
    table_.Pack();
}

// Hidden flags come from the existing rows and the columns aren't widened again, so redone rows
// use the same edges as the rows that stay.
void TableLayout::Builder::RunStaleRows() {
    const auto state = context_.tables.Push(&state_);
    TakeHiddenRows();
    settings_ = ReadSettings();
    edges_ = table_.GetColumnEdges();

    const RowSpan stale = table_.staleRows_;
    // With two header rows, a span from row 1 or 2 may still meet the header, so the flag stays
    // false and AddRow decides; from row 3 on the header is over.
    headerEnded_ = table_.repeatedRowCount_ < stale.first;
    // The first redone row has to meet the borders of the visible row above it, just as it would
    // in a full run.
    TakeBorders(stale.first - 1);
    float y = table_.GetRow(stale.first)->GetY();
    int index = stale.first;
    for (; table_.GetRow(index); ++index) {
        // A merged cell begun in the span may reach beyond it. With rows 2 to 3 stale and a cell
        // from row 3 that ends in row 5, rows 4 and 5 are redone too and the loop ends at 6.
        if (index > stale.last && state_.pendingMergedCells.empty())
            break;
        y += AddRow(index, y);
        if (context_.forceStopped) {
            // The start of the span is kept and its end takes in the row just redone, so that a
            // later run repeats the whole span. Rows below haven't moved yet, nor has the table's
            // height changed.
            table_.staleRows_.last = std::max(stale.last, index);
            return;
        }
    }
    for (; RowLayout* row = table_.GetRow(index); ++index) {
        // These rows keep their layout and just move by the change in height above them.
        row->SetY(y);
        y += row->hidden ? 0 : row->GetHeight();
    }
    // At this point info_ belongs to the last redone row, but the height needs the lower border of
    // the last visible row of the table.
    TakeBorders(lastRow_);
    table_.SetHeight(y + info_.maxBottomBorder);
    table_.staleRows_ = {};
}

void TableLayout::Builder::TakeHiddenRows() {
    for (int index = 0; const RowLayout* row = table_.GetRow(index); ++index) {
        hiddenRows_.push_back(row->hidden);
        if (row->hidden)
            continue;
        firstRow_ = firstRow_ < 0 ? index : firstRow_;
        lastRow_ = index;
    }
}

// Looks upwards past hidden rows, which hand no borders on. Without a visible row, info_ stays
// cleared. The hidden flags must be filled in before.
void TableLayout::Builder::TakeBorders(int rowIndex) {
    while (rowIndex >= 0 && hiddenRows_[rowIndex])
        --rowIndex;
    info_ = {};
    if (rowIndex < 0)
        return;
    const RowLayout::HandedBorders& borders = table_.GetRow(rowIndex)->handedBorders;
    info_.maxBottomBorder = borders.bottom;
    info_.insideVBorder = borders.insideV;
    info_.insideHBorder = borders.insideH;
}

void TableLayout::Builder::FindHiddenRows() {
    const int count = table_.node_.GetChildCount();
    hiddenRows_.assign(count, false);
    for (int index = 0; index < count; ++index) {
        // A reader that doesn't skip hidden text makes every row count as visible.
        if (reader_.IsSkipHidden())
            hiddenRows_[index] = isRowHidden(resolver_, *table_.node_.GetChildNode(index));
        if (hiddenRows_[index])
            continue;
        if (firstRow_ < 0)
            firstRow_ = index;
        lastRow_ = index;
    }
}

int TableLayout::Builder::CountNeededColumns() const {
    int count = 0;
    for (int index = 0; index < table_.node_.GetChildCount(); ++index) {
        const auto& row = static_cast<const qro_write::RowNode&>(*table_.node_.GetChildNode(index));
        count = std::max(count, CountGridColumns(formats_, row));
    }
    return count;
}

// Files have grids with fewer columns than their rows, or none at all.
void TableLayout::Builder::RepairGrid() {
    constexpr int MAXIMUM_COLUMN_COUNT = 255;
    constexpr float NARROWEST_COLUMN = 144;
    std::vector<float>& widths = table_.grid_.GetWidths();
    for (float& width : widths) {
        // The negated comparison also catches NaN, which would otherwise spoil the total.
        if (!(width > 0) || !std::isfinite(width))
            width = 0;
    }
    float total = std::accumulate(widths.begin(), widths.end(), 0.0f);
    // A grid without any width is dropped, so that its columns count as missing and get equal
    // shares. If some widths are usable, the columns of width 0 stay.
    if (total == 0)
        widths.clear();

    // A negative count means not counted yet; the result is kept on the table, so fitting again
    // needn't go through the rows.
    if (table_.neededColumns_ < 0)
        table_.neededColumns_ = CountNeededColumns();
    const int missing =
        std::min(table_.neededColumns_, MAXIMUM_COLUMN_COUNT) - static_cast<int>(widths.size());
    if (missing <= 0)
        return;

    // The new columns share the width that is left. Where that is too little, all of them shrink.
    const float available = GetAvailableWidth();
    const float average = available / static_cast<float>(widths.size() + missing);
    float share = (available - total) / static_cast<float>(missing);
    // With 9000 available, two columns of 8900 together and one missing, the share would be 100.
    // It becomes the average, 3000, and the old columns shrink by 6000 / 8900. The average is in
    // the limit so that a grid of very many columns can have shares below 144.
    if (share < std::min(NARROWEST_COLUMN, average)) {
        share = average;
        // The total isn't 0 here: for an empty grid the share equals the average, and this branch
        // isn't taken.
        const float factor = (available - share * static_cast<float>(missing)) / total;
        for (float& width : widths)
            width *= factor;
    }
    widths.insert(widths.end(), missing, share);
}

// Cells beyond the edge of the paper, or of the cell around the table, would never be seen. Such a
// table becomes as wide as the text.
void TableLayout::Builder::FitPaper() {
    const AnchorInfo* anchor = context_.anchors.Top();
    // Without a bounded column there is nothing to fit the table to.
    if (!anchor || !(anchor->columnWidth > 0) || !(anchor->columnWidth < UNBOUNDED))
        return;
    std::vector<float>& widths = table_.grid_.GetWidths();
    const float total = std::accumulate(widths.begin(), widths.end(), 0.0f);
    if (total <= GetRoomOnPaper(*anchor))
        return;
    // The room decides whether to shrink, the column decides how far. For a column of 9000 and
    // room for 10500, a table of 10000 stays, while one of 12000 is scaled by 0.75 to 9000.
    for (float& width : widths)
        width *= anchor->columnWidth / total;
}

// How wide a table can be where this one will stand.
float TableLayout::Builder::GetRoomOnPaper(const AnchorInfo& anchor) const {
    if (table_.node_.GetTablePosition())
        return anchor.pageWidth;
    const auto& format = resolver_.GetTableResolver();
    const auto* section = context_.currentSectionProperties;
    const float left = anchor.columnX - anchor.originX;
    const float right = anchor.pageWidth - left - anchor.columnWidth;
    switch (format.GetAlign(section && section->GetRightToLeft())) {
        case qro_common::JCValue::CENTER:
            // A centred table sticks out equally on both sides, so the smaller side sets the
            // limit: a column of 9000 with 1440 on the left and 720 on the right has room for
            // 10440.
            return anchor.columnWidth + 2 * std::min(left, right);
        case qro_common::JCValue::RIGHT:
            return anchor.columnWidth + left;
        default:
            // The table starts at one edge of the column and can grow past the other. An indent
            // uses up room, and a negative one adds to it.
            return anchor.columnWidth + (table_.rightToLeft_ ? left : right) -
                   static_cast<float>(format.GetIndent());
    }
}

// Words aren't broken while other columns have room to spare.
void TableLayout::Builder::WidenColumns() {
    constexpr float WIDE_ENOUGH = 2000;  // for nearly any word
    constexpr float BORDERS = 20;
    std::vector<float>& widths = table_.grid_.GetWidths();
    const auto isNarrow = [](float width) { return width < WIDE_ENOUGH; };
    // If no column is narrow there is nothing to gain, and if all are, none has width to give.
    if (resolver_.GetTableResolver().GetLayout() == qro_write::TableFormat::LAYOUT_FIXED ||
        std::ranges::none_of(widths, isNarrow) || std::ranges::all_of(widths, isNarrow))
        return;

    std::vector<float> needed(widths.size(), 0);
    std::vector<WordColumn>& words = table_.wordColumns_;
    words.resize(widths.size());
    const float margins = settings_.margins.GetLeft() + settings_.margins.GetRight() + BORDERS;
    for (int index = 0; index < table_.node_.GetChildCount(); ++index) {
        auto& row = static_cast<qro_write::RowNode&>(*table_.node_.GetChildNode(index));
        if (hiddenRows_[index])
            continue;
        const qro_filter::PushedNode pushedRow(resolver_, &row);
        // Passing false keeps the places in the order of the grid widths, which they index here,
        // whatever the direction of the table.
        for (const GridPlace& place : FindGridPlaces(formats_, row, false)) {
            // A cell across several columns says nothing about which of them needs the width, so
            // it isn't measured.
            if (place.end != place.start + 1 || !isNarrow(widths[place.start]))
                continue;
            const qro_filter::PushedNode pushedCell(resolver_, place.cell);
            const float word = MeasureLongestWord(context_, reader_, *place.cell);
            WordColumn& column = words[place.start];
            // The text width before widening, since the widths change only after this loop.
            column.width = widths[place.start] - margins;
            if (word <= column.longestWord)
                continue;
            column.longestWord = word;
            column.cell = place.cell;
            needed[place.start] = word + margins;
        }
    }

    float missing = 0;
    float spare = 0;
    for (size_t column = 0; column < widths.size(); ++column) {
        missing += std::max(needed[column] - widths[column], 0.0f);
        spare += std::max(widths[column] - WIDE_ENOUGH, 0.0f);
    }
    if (missing <= 0 || spare <= 0)
        return;
    // Columns of 1000, 5000 and 2600 where the first needs 1900 miss 900 and can spare 3600. The
    // wide ones give a quarter of what they have above 2000 and become 4250 and 2450; the sum
    // stays 8600. If less can be spared than is missing, the narrow ones get a proportional part.
    const float given = std::min(missing, spare);
    for (size_t column = 0; column < widths.size(); ++column) {
        if (isNarrow(widths[column]))
            widths[column] += std::max(needed[column] - widths[column], 0.0f) * given / missing;
        else
            widths[column] -= (widths[column] - WIDE_ENOUGH) * given / spare;
    }
}

float TableLayout::Builder::GetAvailableWidth() const {
    using qro_write::TableWidth;
    constexpr float DEFAULT_WIDTH = 9000;
    float available = context_.columnWidth;
    // The anchor is preferred to the context's column; where its column is unbounded, its text
    // width stands in.
    if (const AnchorInfo* anchor = context_.anchors.Top())
        available = anchor->columnWidth < UNBOUNDED ? anchor->columnWidth : anchor->textWidth;
    if (!(available > 0) || !std::isfinite(available))
        available = DEFAULT_WIDTH;
    const TableWidth* width = resolver_.GetTableResolver().GetWidth();
    if (!width || !(width->GetValue() > 0))
        return available;
    constexpr float WHOLE_WIDTH = 5000;  // in fiftieths of a percent
    switch (width->GetType()) {
        case TableWidth::TWIPS:
            // Isn't limited to what is available; FitPaper deals with tables that are too wide.
            return width->GetValue();
        case TableWidth::PERCENT:
            // 2500 gives half of the available width, and anything above 5000 counts as the whole.
            return available * std::min(width->GetValue() / WHOLE_WIDTH, 1.0f);
        default:
            return available;
    }
}

TableLayout::Builder::Settings TableLayout::Builder::ReadSettings() const {
    const auto& format = resolver_.GetTableResolver();
    Settings settings;
    settings.margins = format.GetMargins();
    settings.cellSpacing = format.GetCellSpacing();
    if (format.GetBorderIndex() >= 0)
        settings.border = formats_.GetBorders().Get(format.ResolveBorder(formats_.GetBorders()));
    return settings;
}

// The row has to be pushed.
TableLayout::Builder::Settings TableLayout::Builder::ReadSettings(
    const qro_write::RowNode& row) const {
    // Only a row with exceptions can differ from the table, and the resolver takes them in just
    // while the row is pushed.
    return row.GetExceptionIndex() < 0 ? settings_ : ReadSettings();
}

// Returns how far the next row moves down. The cells are laid out while the row is pushed; then
// the merged cells that end here are found, because the final pass needs them to settle the
// height.
float TableLayout::Builder::AddRow(int index, float y) {
    auto& node = static_cast<qro_write::RowNode&>(*table_.node_.GetChildNode(index));
    auto row = std::make_unique<RowLayout>(node, index);
    row->SetY(y);
    // A hidden row is still placed, so that indices of rows and child nodes agree. It leaves the
    // borders and the waiting merged cells untouched for the next visible row.
    if (hiddenRows_[index]) {
        row->hidden = row->mayHide = true;
        PlaceRow(std::move(row));
        return 0;
    }

    FindMergedEnds(node);
    Settings settings;
    const qro_write::RowHeight* height = nullptr;
    {
        const qro_filter::PushedNode pushed(resolver_, &node);
        const auto& format = resolver_.GetRowResolver();
        settings = ReadSettings(node);
        height = format.GetHeight();
        row->canSplit = format.IsSplit();
        row->mayHide = format.IsHidden();
        // Once a visible row isn't a header, later ones don't repeat even if they are marked:
        // header, plain, header repeats just the first.
        headerEnded_ |= !format.IsHeader();
        row->repeatedHeader = !headerEnded_;
        if (!headerEnded_)
            table_.repeatedRowCount_ = std::max(table_.repeatedRowCount_, index + 1);
        // A row's own spacing wins even when it is 0, which gives that row combined borders in a
        // table with spacing.
        const float cellSpacing = format.Exists(qro_write::RowFormat::CELL_SPACING)
                                      ? static_cast<float>(format.GetCellSpacing())
                                      : settings.cellSpacing;
        SetColumns(*row, edges_);
        LayoutRow(*row, settings, cellSpacing);
    }
    FinishMergedCells(index, settings.margins);
    if (row->separated)
        row->LayoutSeparatedAfter(context_, reader_, table_, height, info_, index == lastRow_);
    else
        row->LayoutCombinedAfter(context_, reader_, table_, height, info_);
    state_.finishedMergedCells.clear();

    table_.hasNumbering_ |= row->hasNumbering;
    // Kept for RunStaleRows, which may start right below this row and then has no info_ from it.
    // The final pass has to come first.
    row->handedBorders = {info_.maxBottomBorder, info_.insideVBorder, info_.insideHBorder};
    const float rowHeight = row->GetHeight();
    PlaceRow(std::move(row));
    return rowHeight;
}

// Ownership goes to the table. A row that exists is replaced, others are appended, so new rows
// must come in order without gaps.
void TableLayout::Builder::PlaceRow(std::unique_ptr<RowLayout> row) {
    const int index = row->rowIndex;
    if (index < table_.GetChildCount())
        table_.SetChild(index, row.release());
    else
        table_.AddChild(row.release());
}

void TableLayout::Builder::SetColumns(RowLayout& row, const std::vector<float>& edges) const {
    const auto& format = resolver_.GetRowResolver();
    const int count = static_cast<int>(edges.size()) - 1;
    // Edges run from left to right, so in a right-to-left table the columns skipped after the row
    // lie at its left.
    const int before = table_.rightToLeft_ ? format.GetGridAfter() : format.GetGridBefore();
    const int after = table_.rightToLeft_ ? format.GetGridBefore() : format.GetGridAfter();
    row.startGridColumn = std::clamp(before, 0, count);
    // Skipping more columns than there are gives an empty row, not a negative width: of 4 columns
    // with 3 skipped on both sides, start and end are both 3.
    row.endGridColumn = std::clamp(count - after, row.startGridColumn, count);
    row.SetX(edges[row.startGridColumn]);
    row.SetWidth(edges[row.endGridColumn] - row.GetX());
}

void TableLayout::Builder::LayoutRow(RowLayout& row, const Settings& settings, float cellSpacing) {
    // The length of upright lines.
    const qro_write::RowHeight* height = resolver_.GetRowResolver().GetHeight();
    const bool isSpecified =
        height && height->GetRule() != qro_write::RowHeight::AUTOMATIC && height->GetValue() > 0;
    const float lineLength = isSpecified ? static_cast<float>(height->GetValue()) : UNBOUNDED;
    const bool separated = cellSpacing > 0;
    // Has to come before the layout, which reads the row's margins and borders from info_.
    InformRowLayoutInfo(row, settings, separated);
    if (separated) {
        row.LayoutSeparated(context_, reader_, edges_, table_.rightToLeft_, cellSpacing, info_,
                            row.rowIndex == firstRow_, row.rowIndex == lastRow_,
                            row.startGridColumn, row.endGridColumn, lineLength, UNBOUNDED);
    } else {
        row.LayoutCombined(context_, reader_, edges_, table_.rightToLeft_, info_,
                           row.startGridColumn, row.endGridColumn, lineLength, UNBOUNDED);
    }
}

// A merged cell ends in this row if the next visible row has a cell below it that doesn't continue
// a merge.
void TableLayout::Builder::FinishMergedCells(int rowIndex, const qro_write::Margins& margins) {
    std::vector<CellLayout*>& pending = state_.pendingMergedCells;
    if (pending.empty())
        return;
    if (rowIndex == lastRow_) {
        // Nothing visible follows, so whatever waits ends here. The swap counts on the finished
        // list being empty, which AddRow sees to after each visible row.
        state_.finishedMergedCells.swap(pending);
        return;
    }
    int next = rowIndex + 1;
    // Stops in range, because a visible row follows any that comes before lastRow_.
    while (hiddenRows_[next])
        ++next;
    const auto& row = static_cast<const qro_write::RowNode&>(*table_.node_.GetChildNode(next));
    for (const GridPlace& place : FindGridPlaces(formats_, row, table_.rightToLeft_)) {
        if (place.vMerge == CellLayoutInfo::MERGE_CONTINUE)
            continue;
        const auto isBelow = [&place](const CellLayout* cell) {
            // Ends are exclusive: a cell over columns 1 to 3 overlaps a place from 2 to 4 but not
            // one from 3 to 5.
            return cell->startGridColumn < place.end && place.start < cell->endGridColumn;
        };
        // Cells that go on waiting stay in front in their order, and the ended ones gather at the
        // back to be moved out together.
        const auto ended = std::stable_partition(pending.begin(), pending.end(),
                                                 [&](CellLayout* cell) { return !isBelow(cell); });
        const int format = place.cell->GetFormatIndex();
        const bool hasMargin =
            format >= 0 && formats_.GetCellFormats().Get(format)->GetMargins().HasBottom();
        for (auto cell = ended; cell != pending.end(); ++cell) {
            (*cell)->bottomMargin =
                hasMargin ? formats_.GetCellFormats().Get(format)->GetMargins().GetBottom()
                          : margins.GetBottom();
            state_.finishedMergedCells.push_back(*cell);
        }
        // Removed before the next place is looked at, so a merged cell with two cells below it
        // finishes once, with the margin found for the first.
        pending.erase(ended, pending.end());
    }
}

}  // namespace qro_write_ctrl
