/*
 * Builds the piece of a table row that stands on one page out of CrossCellLayout pieces. Layout
 * hands the work to a Filler that lives for one call: it places horizontal cells, then merged
 * cells that reach further down, then upright ones, since the later groups need the height that
 * the earlier ones have found. A merged cell's piece may be taken from the row above on the same
 * page or go on from the page before. If a cell finds no room, the piece is emptied and borrowed
 * cells return, so that the row can be tried again.
 */
#include "write/ctrl/layout/table/CrossRowLayout.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "base/ScopedValue.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"

namespace qro_write_ctrl {

namespace {

bool isUpright(const CrossCellLayout& part) {
    return qro_text::TextDirectionValue::IsVertical(part.GetTextDirection());
}

}  // namespace

// Makes the pieces of the row's cells, and of the merged cells that reach down into the row.
class CrossRowLayout::Filler {
public:
    // available_ reads row_, which therefore has to stay declared before it. pageStart_ keeps the
    // context's flag from before the first cell, because placing content changes it.
    Filler(CrossRowLayout& piece, LayoutContext& context, IWriteParagraphReader& reader,
           float available, CrossRowLayout* mergeSource, bool mergeSourceAbove)
        : piece_(piece),
          row_(piece.row_),
          table_(piece.crossTable_.GetTableLayout()),
          context_(context),
          reader_(reader),
          available_(available - row_.bottomInset),
          pageStart_(context.pageStart),
          mergeSource_(mergeSource),
          sourceAbove_(mergeSource && mergeSourceAbove) {}

    LayoutResult Run() {
        piece_.end_ = true;
        const bool fits =
            piece_.previous_ ? LayoutTopCrossCellLayout() : LayoutBottomCrossCellLayout();
        if (!fits) {
            // Borrowed pieces belong to the row above, so they must be out before RemoveAll
            // empties this one.
            GiveBackCells();
            piece_.RemoveAll();
            piece_.end_ = false;
            return RESULT_NO_ROOM;
        }
        LayoutUprightCells();
        if (piece_.GetChildCount() == 0)
            return RESULT_NEXT;
        const bool rowsFollow = MayRowsFollow() && piece_.LeavesRoom();
        // EndPage only lets the piece grow from the height set here, so the order matters.
        SetHeights(rowsFollow);
        if (!rowsFollow)
            piece_.EndPage(context_);
        if (row_.exactHeight && row_.hasHeightRule)
            piece_.end_ = true;
        return RESULT_NEXT;
    }

private:
    // A cell's piece that comes from the row above on the same page.
    struct BorrowedCell {
        CrossCellLayout* cell;
        int index;
        qro_graphics::Rect bounds;
    };

    // The first piece of the row. These answer whether every cell has found room.
    bool LayoutBottomCrossCellLayout() {
        // Walks along the grid columns; those before, between and behind the row's cells may be
        // covered by merged cells from above. In a row from column 0 whose first cell starts at 2,
        // columns 0 and 1 are gaps, and a merged cell over both moves column to 2 in one step.
        int column = row_.startGridColumn;
        for (int index = 0; CellLayout* cell = row_.GetCell(index); ++index) {
            while (column < cell->startGridColumn)
                LayoutMergedCellGap(column);
            CrossCellLayout& part = AddCell(*cell, nullptr);
            part.SetX(cell->GetX());
            part.SetY(cell->GetY());
            if (!LayoutCell(part))
                return false;
            column = std::max(column, cell->endGridColumn);
        }
        while (column < row_.endGridColumn)
            LayoutMergedCellGap(column);

        for (CrossCellLayout* part : pendingMergedCells_) {
            // Room counts from the piece's own top. A cell that begins 50 above the row, with
            // topInset 5 and contentHeight_ 100, gets 5 + 100 + 50 = 155, down to the end of the
            // row's text. One that begins in the row may use what the page has.
            const float room = part->GetY() < 0 ? row_.topInset + contentHeight_ - part->GetY()
                                                : available_ - part->GetY();
            Layout(*part, room);
            piece_.end_ &= part->IsEnd();
        }
        return true;
    }

    // The next piece of the same row.
    bool LayoutTopCrossCellLayout() {
        for (int index = 0; CrossCellLayout* previous = piece_.previous_->GetCell(index); ++index) {
            CrossCellLayout& part = AddCell(previous->GetCellLayout(), previous);
            part.SetX(previous->GetX());
            // The Y of the previous piece may be negative, as for a merged cell from a row above;
            // on a new page the cell's own Y counts.
            part.SetY(previous->GetCellLayout().GetY());
            if (!LayoutCell(part))
                return false;
        }
        return true;
    }

    bool LayoutCell(CrossCellLayout& part) {
        if (isUpright(part)) {
            uprightCells_.push_back(&part);
            return true;
        }
        const LayoutResult result = Layout(part, available_ - part.GetY());
        if (result == RESULT_NO_ROOM && part.GetChildCount() == 0)
            return false;
        if (EndsHere(part.GetCellLayout())) {
            Count(part);
            piece_.end_ &= part.IsEnd();
        }
        return true;
    }

    LayoutResult Layout(CrossCellLayout& part, float room) {
        // The cells before stand beside this one, not above it.
        context_.pageStart = pageStart_;
        const LayoutResult result = part.Layout(context_, reader_, room);
        if (result != RESULT_NO_ROOM || part.GetChildCount() > 0 || !pageStart_ || isUpright(part))
            return result;
        // An empty page takes a line that is too high for it.
        const qro_base::ScopedValue singleLine(context_.stopAfterLine, true);
        return part.Layout(context_, reader_, UNBOUNDED);
    }

    // Places the merged cell that covers a grid column, and goes on to the column behind it.
    void LayoutMergedCellGap(int& column) {
        CellLayout* cell = FindMergedCell(column);
        if (!cell) {
            ++column;
            return;
        }
        column = std::max(column + 1, cell->endGridColumn);
        CrossCellLayout* source = FindSourceCell(*cell);
        // The piece above already shows the cell on this page, so it moves down here instead of
        // being made twice.
        if (source && sourceAbove_) {
            BorrowCell(*source);
            return;
        }

        const RowLayout& firstRow = *table_.GetRow(cell->firstRowIndex);
        CrossCellLayout& part = AddCell(*cell, source);
        part.SetX(firstRow.GetX() + cell->GetX() - row_.GetX());
        // What the page before has shown isn't above the row.
        const bool startedBefore = mergeSource_ && !sourceAbove_;
        // Coordinates of the first row become those of this row. A first row at Y 100 and this one
        // at 180 give -80, so the piece starts above the row.
        part.SetY(startedBefore ? cell->GetY() : firstRow.GetY() + cell->GetY() - row_.GetY());
        if (isUpright(part)) {
            uprightCells_.push_back(&part);
            return;
        }
        if (!EndsHere(*cell)) {
            pendingMergedCells_.push_back(&part);
            return;
        }
        Layout(part, available_ - part.GetY());
        Count(part);
        piece_.end_ &= part.IsEnd();
    }

    // The other cells tell how long upright lines are.
    void LayoutUprightCells() {
        for (CrossCellLayout* part : uprightCells_) {
            const CellLayout& cell = part->GetCellLayout();
            // The other cells have settled GetContentHeight by now. With 100 for the row, 50 for
            // the rows below, 120 available with the bottom inset and a Y of 0, the piece gets
            // min(150, 120) = 120.
            const float height = GetContentHeight() + (MayRowsFollow() ? GetHeightBelow(cell) : 0);
            Layout(*part, std::min(height, available_ + row_.bottomInset) - part->GetY());
            if (EndsHere(cell))
                piece_.end_ &= part->IsEnd();
        }
    }

    CellLayout* FindMergedCell(int column) const {
        // Going up, the first row with a cell at the column decides. In row 4, a cell of rows 2 to
        // 5 is found in row 2 and taken, since 5 >= 4; one that ends in row 3 gives null.
        for (int index = piece_.rowIndex_ - 1; index >= 0; --index) {
            CellLayout* cell = table_.GetRow(index)->FindChild(column);
            if (cell)
                return cell->lastRowIndex >= piece_.rowIndex_ ? cell : nullptr;
        }
        return nullptr;
    }

    CrossCellLayout* FindSourceCell(const CellLayout& cell) const {
        for (int index = 0;
             CrossCellLayout* part = mergeSource_ ? mergeSource_->GetCell(index) : nullptr;
             ++index) {
            if (&part->GetCellLayout() == &cell)
                return part;
        }
        return nullptr;
    }

    // A merged cell stands in the lowest piece that it reaches on a page.
    void BorrowCell(CrossCellLayout& cell) {
        int index = 0;
        while (mergeSource_->GetCell(index) != &cell)
            ++index;
        borrowedCells_.push_back({&cell, index, cell.GetBounds()});
        mergeSource_->ClearChild(index);
        piece_.AddChild(&cell);
        cell.SetX(cell.GetX() + mergeSource_->GetX() - piece_.GetX());
        cell.SetY(cell.GetY() + mergeSource_->GetY() - piece_.GetY());
        // Its content is already on the page, so it counts here even if the cell reaches further
        // down.
        Count(cell);
        piece_.end_ &= cell.IsEnd();
    }

    void GiveBackCells() {
        // Each index was noted after earlier cells had left the list, so the last one returns
        // first. If B and then D leave A B C D, the indexes are 1 and 2; D back at 2 and B at 1
        // restore the order.
        for (auto borrowed = borrowedCells_.rbegin(); borrowed != borrowedCells_.rend();
             ++borrowed) {
            int index = 0;
            while (piece_.GetCell(index) != borrowed->cell)
                ++index;
            piece_.ClearChild(index);
            borrowed->cell->SetBounds(borrowed->bounds);
            mergeSource_->InsertChild(borrowed->index, borrowed->cell);
        }
    }

    CrossCellLayout& AddCell(CellLayout& cell, CrossCellLayout* previous) {
        // The shared pointer names the cell but owns the table, so the table lives as long as its
        // pieces. shared_from_this needs a table that is itself held by a shared_ptr.
        auto* part = new CrossCellLayout(
            row_, std::shared_ptr<CellLayout>(table_.shared_from_this(), &cell), previous);
        piece_.AddChild(part);
        part->SetWidth(cell.GetWidth());
        return *part;
    }

    bool EndsHere(const CellLayout& cell) const { return cell.lastRowIndex == piece_.rowIndex_; }

    void Count(const CrossCellLayout& part) {
        if (part.GetChildCount() == 0 || isUpright(part))
            return;
        // Measures the end of the text from the row's topInset. Y 0, an inset of 8, 50 of text and
        // a row inset of 5 give 53.
        const float top = part.GetY() + part.GetCellLayout().topInset;
        contentHeight_ = std::max(contentHeight_, top + part.GetContentHeight() - row_.topInset);
    }

    // Rows follow only the last piece of a row, and only at the top of a page.
    bool MayRowsFollow() const { return piece_.previous_ || (mergeSource_ && !sourceAbove_); }

    // What the cells ask for.
    float GetContentHeight() const {
        // With no counted text, as when the cells are upright, the row's own height stands in, as
        // far as the page allows.
        return contentHeight_ > 0 ? row_.topInset + contentHeight_ + row_.bottomInset
                                  : std::min(row_.GetHeight(), available_ + row_.bottomInset);
    }

    // Of the rows that a cell reaches below this one.
    float GetHeightBelow(const CellLayout& cell) const {
        float height = 0;
        for (int row = piece_.rowIndex_ + 1; row <= cell.lastRowIndex; ++row)
            height += table_.GetRow(row)->GetHeight();
        return height;
    }

    void SetHeights(bool rowsFollow) {
        float height = GetContentHeight();
        if (contentHeight_ > 0 && row_.hasHeightRule)
            height = std::max(height, std::min(row_.specifiedHeight, available_));
        // Merged cells show here what had no room beside the rows on the page before.
        for (int index = 0; rowsFollow && index < piece_.GetChildCount(); ++index) {
            const CrossCellLayout& part = *piece_.GetCell(index);
            const float needed =
                part.GetY() + part.GetHeight() - GetHeightBelow(part.GetCellLayout());
            if (!EndsHere(part.GetCellLayout()) && !isUpright(part))
                height = std::max(height, std::min(needed, available_));
        }
        piece_.SetHeight(height);

        for (int index = 0; CrossCellLayout* part = piece_.GetCell(index); ++index) {
            const CellLayout& cell = part->GetCellLayout();
            // From the piece's Y to the bottom of the row, and through the rows below for a cell
            // that reaches them. The alignment needs this height, so it comes last.
            float cellHeight = height - part->GetY();
            if (!EndsHere(cell)) {
                cellHeight += GetHeightBelow(cell);
                // Rows that don't fit on the page will take the cell over.
                if (cellHeight > available_)
                    cellHeight = std::max(part->GetHeight(), height - part->GetY());
            }
            part->SetHeight(cellHeight);
            LayoutUtils::AdjustCellLayoutVerticalAlignment(context_, *part);
        }
    }

    CrossRowLayout& piece_;
    RowLayout& row_;
    TableLayout& table_;
    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    const float available_;  // without the space below the text
    const bool pageStart_;   // nothing stands above the row
    CrossRowLayout* const mergeSource_;
    const bool sourceAbove_;
    float contentHeight_ = 0;  // of the cells that count for the row
    // Cells that reach further down: they are as high as the others let the row be.
    std::vector<CrossCellLayout*> pendingMergedCells_;
    std::vector<CrossCellLayout*> uprightCells_;
    std::vector<BorrowedCell> borrowedCells_;
};

CrossRowLayout::CrossRowLayout(CrossTableLayoutRef& crossTable, RowLayout& row,
                               CrossRowLayout* previous, int rowIndex)
    : CompositeLayout(1),
      crossTable_(crossTable),
      row_(row),
      previous_(previous),
      rowIndex_(rowIndex) {}

qro_text::Node* CrossRowLayout::GetNode() const {
    return row_.GetNode();
}

LayoutResult CrossRowLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                    float available, CrossRowLayout* mergeSource,
                                    bool mergeSourceAbove) {
    const auto origin = context.PushOrigin(GetX(), GetY());
    return Filler(*this, context, reader, available, mergeSource, mergeSourceAbove).Run();
}

void CrossRowLayout::EndPage(const LayoutContext& context) {
    // Two passes, because the height has to cover the longest text before the pieces are given
    // their share of it. A merged cell ends at the bottom of this row, as no row follows on the
    // page.
    for (int index = 0; const CrossCellLayout* part = GetCell(index); ++index) {
        if (isUpright(*part))
            continue;
        SetHeight(std::max(GetHeight(), part->GetY() + part->GetCellLayout().topInset +
                                            part->GetContentHeight() + row_.bottomInset));
    }
    for (int index = 0; CrossCellLayout* part = GetCell(index); ++index) {
        part->SetHeight(GetHeight() - part->GetY());
        LayoutUtils::AdjustCellLayoutVerticalAlignment(context, *part);
    }
}

CrossCellLayout* CrossRowLayout::GetCell(int index) const {
    return static_cast<CrossCellLayout*>(GetChild(index));
}

bool CrossRowLayout::LeavesRoom() const {
    for (int index = 0; const CrossCellLayout* part = GetCell(index); ++index) {
        if (!part->IsEnd() && !isUpright(*part))
            return row_.exactHeight && row_.hasHeightRule;
    }
    return IsEndExceptMergedCells();
}

bool CrossRowLayout::IsEndExceptMergedCells() const {
    if (row_.exactHeight && row_.hasHeightRule)
        return true;
    if (!row_.hasContinueCell && !row_.hasRestartCell)
        return end_;
    // Keeps the state of the last cell looked at, and the return reads it for a single cell, where
    // it can be no other. Merged cells that reach further down may be unfinished without holding
    // the row open.
    bool isMerged = false;
    for (int index = 0; const CrossCellLayout* part = GetCell(index); ++index) {
        const CellLayout& cell = part->GetCellLayout();
        isMerged = cell.vMergeState != CellLayoutInfo::MERGE_NONE && cell.lastRowIndex != rowIndex_;
        if (!isMerged && !part->IsEnd())
            return false;
    }
    // The only cell of a row has the row's whole height to itself.
    return GetChildCount() == 1 && isMerged ? GetCell(0)->IsEnd() : true;
}

}  // namespace qro_write_ctrl
