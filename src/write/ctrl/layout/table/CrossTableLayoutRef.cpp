/*
 * Fills one page's part of a table with runs of whole rows and with pieces of rows that cross a
 * page boundary. A short-lived Filler does the work: it reads from the part before where to go on,
 * repeats the header where that is due, shows more of a split row, adds the whole rows that fit
 * and may start the one that doesn't. The context's page start flag tells it when something has to
 * be placed even without room. Parts have to be filled in page order, as each looks at the last
 * child of the one before.
 */
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "base/ScopedValue.h"
#include "text/nodes/CompositeNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossRowLayout.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;

// Chooses the rows that stand on a page, and splits the one that crosses its end.
class CrossTableLayoutRef::Filler {
public:
    Filler(CrossTableLayoutRef& part, LayoutContext& context, float available)
        : part_(part),
          table_(*part.table_),
          context_(context),
          available_(available),
          pageStart_(context.pageStart) {
        part_.SetWidth(table_.GetWidth());
        Clear();
    }

    // Fills the part and, when no row could follow the repeated header, starts over without it.
    // The cells use the reader meanwhile, so its root and top are kept and set again at the end; a
    // reader that had none stays cleared.
    void Reference(IWriteParagraphReader& reader, bool force) {
        reader_ = &reader;
        force_ = force;
        qro_text::CompositeNode* root = reader.GetRoot();
        qro_text::CompositeNode* top = reader.GetTop();
        reader.Clear();
        {
            const auto origin = context_.origins.Push({0, 0});
            Fill(true);
            if (IsHeaderAlone()) {
                // It stands above other rows or not at all.
                Clear();
                // Only an empty page gets the second try. Elsewhere the part stays empty, so that
                // the rows can move to the next page.
                if (pageStart_)
                    Fill(false);
            }
        }
        reader.Clear();
        if (root && top)
            reader.Init(*root, *top);
        // The page still counts as empty when nothing was placed. Outside the body the flag
        // outlives placed rows, in line with AddChild, which clears it only in the body.
        context_.pageStart =
            pageStart_ && (part_.GetChildCount() == 0 || !part_.IsInBody(context_));
        SetHeight();
        context_.borderInfo = {};
    }

    // Places the first visible row whole or not at all, without a header. When it has no room, the
    // part keeps the height it had.
    void ReferenceFirstRow() {
        const int first = FindNextRow(-1);
        if (first < 0)
            return;
        // Merged cells bring the rows that they reach.
        int last = first;
        float height = 0;
        // The end of the loop moves while it runs: if row 0 has a cell down to row 2, and row 1
        // one down to row 3, rows 0 to 3 are taken together.
        for (int index = first; index <= last; ++index) {
            const RowLayout& row = *table_.GetRow(index);
            height += row.hidden ? 0 : row.GetHeight();
            for (int column = 0; const CellLayout* cell = row.GetCell(column); ++column)
                last = std::max(last, cell->lastRowIndex);
        }
        if (height >= available_)
            return;
        AddRows(first, last);
        SetHeight();
    }

    // Takes only whole rows. When none fits, the part stays without children, by which the caller
    // sees that a row may have to be split.
    void ReferenceByNote() {
        const RowsLayoutRef* last = GetLastRows(part_.previous_);
        const int start = FindNextRow(last ? last->GetLastRow() : -1);
        if (start < 0) {
            part_.complete_ = true;
        } else if (available_ > 0) {
            const int crossing = FindCrossingRow(start);
            if (crossing != start)
                AddRows(start, FindPreviousRow(crossing));
        }
        SetHeight();
        // The rest of the notes goes to the next page, too.
        if (part_.GetChildCount() == 0 && !part_.complete_)
            part_.SetHeight(available_);
    }

private:
    // Both answer -1 when there is none. Hidden rows don't count.
    int FindNextRow(int index) const {
        while (const RowLayout* row = table_.GetRow(++index)) {
            if (!row->hidden)
                return index;
        }
        return -1;
    }
    int FindPreviousRow(int index) const {
        while (--index >= 0 && table_.GetRow(index)->hidden) {
        }
        return index;
    }

    // The first row from the start on that doesn't fit; behind the last one when all do.
    int FindCrossingRow(int start) const {
        // Sums of float heights may miss by a little: with 1000 left, rows of 600 and 400.03 still
        // fit, as 0.02 remains of the added 0.05.
        constexpr float ROUNDING = 0.05f;
        float room = remaining_ + ROUNDING;
        int index = start;
        for (; const RowLayout* row = table_.GetRow(index); ++index) {
            room -= row->hidden ? 0 : row->GetHeight();
            if (room < 0)
                return index;
        }
        return index;
    }

    // Null when there is no part, or when it is empty or ends in a piece of a row. An empty part
    // asks for child -1, for which GetChild has to answer null.
    static const RowsLayoutRef* GetLastRows(const CrossTableLayoutRef* part) {
        const qro_ctrl::AbstractLayout* last =
            part ? part->GetChild(part->GetChildCount() - 1) : nullptr;
        return last && last->GetType() == LayoutType::ROWS_REF
                   ? static_cast<const RowsLayoutRef*>(last)
                   : nullptr;
    }
    static CrossRowLayout* GetLastPiece(const CrossTableLayoutRef* part) {
        qro_ctrl::AbstractLayout* last = part ? part->GetChild(part->GetChildCount() - 1) : nullptr;
        return last && last->GetType() == LayoutType::CROSS_ROW ? static_cast<CrossRowLayout*>(last)
                                                                : nullptr;
    }

    static bool IsMerged(const RowLayout& row) { return row.hasContinueCell || row.hasRestartCell; }
    // Whether the next page has to show more of the piece's cells.
    static bool GoesOn(const CrossRowLayout& splitRow) {
        if (!splitRow.IsEnd())
            return true;
        for (int index = 0; const CrossCellLayout* cell = splitRow.GetCell(index); ++index) {
            if (cell->GetCellLayout().lastRowIndex > splitRow.GetRowIndex())
                return true;
        }
        return false;
    }

    // Takes back all that a fill has placed. The context's flag is restored as well, since adding
    // a child may have cleared it.
    void Clear() {
        part_.RemoveAll();
        part_.complete_ = false;
        context_.pageStart = pageStart_;
        y_ = 0;
        remaining_ = available_;
        rowsPlaced_ = false;
    }

    bool IsHeaderAlone() const {
        const RowsLayoutRef* last = GetLastRows(&part_);
        return last && last->GetRepeatedHeader();
    }
    // Something has to stand on an empty page, or there would be no end of pages.
    bool MustPlace() const { return pageStart_ && y_ <= 0; }

    // With no part before, both lookups give null and the table starts at its first visible row.
    // Otherwise at most one of them finds something, as a part ends either in whole rows or in a
    // piece.
    void Fill(bool withHeader) {
        int start = FindNextRow(-1);
        CrossRowLayout* splitRow = GetLastPiece(part_.previous_);
        if (const RowsLayoutRef* rows = GetLastRows(part_.previous_))
            start = FindNextRow(rows->GetLastRow());
        else if (splitRow)
            start = FindNextRow(splitRow->GetRowIndex());
        if (splitRow && !GoesOn(*splitRow))
            splitRow = nullptr;

        // The header returns only once the page begins behind it. With two header rows, a page
        // that starts at row 1 repeats nothing, and one that starts at row 2 does. With no rows
        // left, -1 fails the test, too.
        const int next = splitRow ? splitRow->GetRowIndex() : start;
        if (withHeader && part_.continuation_ && next >= table_.GetRepeatedRowCount())
            RepeatHeader();
        if (!splitRow || ContinueRow(*splitRow, start))
            PlaceRows(start);
        // The position is read from the piece again after EndPage, because SetHeight builds on it.
        if (CrossRowLayout* last = GetLastPiece(&part_)) {
            last->EndPage(context_);
            y_ = last->GetY() + last->GetHeight();
        }
    }

    void RepeatHeader() {
        const int count = table_.GetRepeatedRowCount();
        if (count == 0)
            return;
        auto header = std::make_unique<RowsLayoutRef>(table_, 0, count - 1, true);
        // It may not take the room of the rows to which it belongs.
        constexpr float LARGEST_SHARE = 0.75f;
        // With 1000 left, a header of 749 is kept and one of 750 is dropped; the rows then go on
        // without it.
        if (header->GetHeight() < remaining_ * LARGEST_SHARE)
            Add(header.release());
    }

    // Shows more of a row that the page before has begun. Answers whether other rows may follow,
    // from the start on.
    bool ContinueRow(CrossRowLayout& previous, int& start) {
        // Only merged cells go on, in the row below, or the row itself.
        const bool rowEnded = start >= 0 && previous.IsEndExceptMergedCells();
        // Say the page before ended in row 4. If that row's own cells are done, row 5 begins here
        // and takes the merged cells from the old piece. If not, row 4 gets another piece, and row
        // 5 stays the start.
        std::unique_ptr<CrossRowLayout> splitRow =
            rowEnded ? MakePiece(start, nullptr, &previous, false)
                     : MakePiece(previous.GetRowIndex(), &previous, nullptr, false);
        // Nothing had room. Whole rows still get their turn on an empty page, but not below a
        // header, where Reference may fill the part again without it.
        if (!splitRow)
            return MustPlace();
        start = FindNextRow(splitRow->GetRowIndex());
        const bool rowsFollow = splitRow->LeavesRoom();
        Add(splitRow.release());
        return rowsFollow;
    }

    // Null when nothing of the row has room.
    std::unique_ptr<CrossRowLayout> MakePiece(int index, CrossRowLayout* previous,
                                              CrossRowLayout* mergeSource, bool sourceAbove) {
        RowLayout& row = *table_.GetRow(index);
        // Set before Layout, which gets the context and can tell from it whether the page is still
        // empty.
        context_.pageStart = MustPlace();
        auto splitRow = std::make_unique<CrossRowLayout>(part_, row, previous, index);
        splitRow->SetX(row.GetX());
        splitRow->SetY(y_);
        splitRow->SetWidth(row.GetWidth());
        splitRow->Layout(context_, *reader_, remaining_, mergeSource, sourceAbove);
        return splitRow->GetChildCount() > 0 ? std::move(splitRow) : nullptr;
    }

    void PlaceRows(int start) {
        if (start < 0) {
            part_.complete_ = true;
            return;
        }
        if (remaining_ <= 0 && !MustPlace())
            return;
        const RowLayout& first = *table_.GetRow(start);
        // With force, a first row that can't be split, or whose set height takes up all the room,
        // is placed whole even if it runs over the end. No other row follows it.
        if (force_ &&
            (!first.canSplit || (first.hasHeightRule && first.specifiedHeight >= remaining_))) {
            AddRows(start, start);
            return;
        }
        const int crossing = FindCrossingRow(start);
        if (crossing != start) {
            AddRows(start, FindPreviousRow(crossing));
            rowsPlaced_ = true;
            if (force_)
                return;
        }
        // When all rows fit, the crossing index lies behind the table. AddRows has set complete_
        // by then, which keeps that index from being used.
        if (!part_.complete_)
            PlaceCrossingRow(crossing);
    }

    // The page ends in this row.
    void PlaceCrossingRow(int index) {
        const RowLayout& row = *table_.GetRow(index);
        // A row with a set height is split only where that height and both insets fit: 600 with
        // insets of 40 and 20 needs 660.
        const bool fitsRule = !row.hasHeightRule ||
                              remaining_ >= row.specifiedHeight + row.topInset + row.bottomInset;
        const bool fitsPage = row.GetHeight() <= context_.pageBodyHeight;
        const bool maySplit =
            row.canSplit && fitsRule && !row.repeatedHeader && !row.hasVerticalText;
        // For rows with merged cells, being a header or having vertical text is no bar, and one
        // that is higher than a page may be split even against canSplit.
        const bool maySplitMerged = IsMerged(row) && fitsRule && (row.canSplit || !fitsPage);
        // The start of a merged cell may be all that a row holds, and has no height.
        if (y_ <= 0 && !rowsPlaced_) {
            // The next page may have room for the whole row.
            if (MustPlace() || maySplit || maySplitMerged || !fitsPage)
                StartRow(index);
            return;
        }
        if (IsMerged(row)) {
            // Starting the row is tried first, as that keeps the rows already placed. They are
            // given back only if it fails and a cell from above runs into this row.
            if (!(maySplitMerged && StartRow(index)) && row.hasContinueCell)
                GiveBackRows();
        } else if (maySplit || (!rowsPlaced_ && IsHeaderAlone() && !fitsPage)) {
            StartRow(index);
        }
    }

    // Answers whether anything of the row had room.
    bool StartRow(int index) {
        CrossRowLayout* above = nullptr;  // with merged cells that reach down to here
        for (int child = 0; child < part_.GetChildCount(); ++child) {
            if (part_.GetChild(child)->GetType() == LayoutType::CROSS_ROW)
                above = static_cast<CrossRowLayout*>(part_.GetChild(child));
        }
        std::unique_ptr<CrossRowLayout> splitRow = MakePiece(index, nullptr, above, true);
        if (!splitRow) {
            if (!MustPlace())
                return false;
            // On an empty page the row is placed whole, even if it runs over the end, so that the
            // table gets on with every page.
            AddRows(index, index);
            return true;
        }
        part_.complete_ = FindNextRow(index) < 0 && splitRow->IsEnd();
        Add(splitRow.release());
        return true;
    }

    // A merged cell can't be cut between two rows. The lowest row that can be split, and that the
    // cell reaches, becomes the last one of the page.
    void GiveBackRows() {
        while (true) {
            // Each turn takes one row off the last run. The loop ends when a row could be split,
            // when the next one up has no merged cells, or when only the header, a piece of a row
            // or nothing is left.
            const int last = part_.GetChildCount() - 1;
            if (!GetLastRows(&part_) || IsHeaderAlone())
                return;
            auto& rows = static_cast<RowsLayoutRef&>(*part_.GetChild(last));
            const int index = rows.GetLastRow();
            const RowLayout& row = *table_.GetRow(index);
            if (!IsMerged(row))
                return;
            const int before = FindPreviousRow(index);
            if (before < rows.GetFirstRow())
                part_.RemoveChild(last);
            else
                rows.SetLastRow(before);
            // If three rows of 300 stand on the page and the last is taken back, the position
            // falls from 900 to 600 and the room grows by 300, so StartRow can split that row
            // where it stood.
            y_ -= row.GetHeight();
            remaining_ += row.GetHeight();
            if (StartRow(index))
                return;
        }
    }

    // Hidden rows don't count: the table is complete even if some of them follow the last one
    // placed.
    void AddRows(int first, int last) {
        Add(new RowsLayoutRef(table_, first, last, false));
        part_.complete_ = FindNextRow(last) < 0;
    }

    // Takes over the child. Its height has to be final, as the position and the room left are
    // reckoned from it.
    void Add(qro_ctrl::AbstractLayout* child) {
        child->SetY(y_);
        y_ += child->GetHeight();
        remaining_ -= child->GetHeight();
        part_.AddChild(context_, child);
    }

    // The last row's bottom inset is added without its fraction, and the sum is cut to the room:
    // 900 and an inset of 70.8 give 970, or 950 if no more is available. With no room at all there
    // is no limit, so forced rows keep their height. An empty part gets 0.
    void SetHeight() {
        float height = 0;
        if (const RowsLayoutRef* rows = GetLastRows(&part_))
            height = y_ + std::trunc(table_.GetRow(rows->GetLastRow())->bottomInset);
        else if (const CrossRowLayout* splitRow = GetLastPiece(&part_))
            height = y_ + std::trunc(splitRow->GetRowLayout().bottomInset);
        part_.SetHeight(available_ > 0 ? std::min(height, available_) : height);
    }

    CrossTableLayoutRef& part_;
    TableLayout& table_;
    LayoutContext& context_;
    IWriteParagraphReader* reader_ = nullptr;
    bool force_ = false;
    const float available_;
    const bool pageStart_;  // nothing stood on the page before
    float y_ = 0;
    float remaining_ = 0;
    bool rowsPlaced_ = false;  // other than the header
};

// The part shares ownership of the table, which must already be held by a shared_ptr. The
// continuation flag is stored by itself, so that it can be asked later without the part before.
CrossTableLayoutRef::CrossTableLayoutRef(TableLayout& table, CrossTableLayoutRef* previous)
    : CompositeLayout(1),
      table_(table.shared_from_this()),
      previous_(previous),
      continuation_(previous != nullptr) {}

int CrossTableLayoutRef::GetPos() const {
    return table_->GetPos();
}

int CrossTableLayoutRef::GetSize() const {
    return table_->GetSize();
}

qro_text::Node* CrossTableLayoutRef::GetNode() const {
    return table_->GetNode();
}

void CrossTableLayoutRef::Reference(LayoutContext& context, IWriteParagraphReader& reader,
                                    float available, bool force) {
    Filler(*this, context, available).Reference(reader, force);
}

void CrossTableLayoutRef::ReferenceFirstRow(LayoutContext& context, float available) {
    Filler(*this, context, available).ReferenceFirstRow();
}

// A row that the part before has split goes on at once through Reference. Otherwise whole rows are
// tried first, and only a later part that got none, with rows still left, falls back to splitting.
// The first part never splits.
void CrossTableLayoutRef::ReferenceByNote(LayoutContext& context, IWriteParagraphReader& reader,
                                          float available) {
    const qro_ctrl::AbstractLayout* last =
        previous_ ? previous_->GetChild(previous_->GetChildCount() - 1) : nullptr;
    if (!last || last->GetType() != LayoutType::CROSS_ROW) {
        Filler(*this, context, available).ReferenceByNote();
        if (!previous_ || GetChildCount() > 0 || complete_)
            return;
    }
    // The page holds nothing else, and still the whole row has no room.
    const qro_base::ScopedValue pageStart(context.pageStart, true);
    // The new filler empties the part and copies the page start flag, so the flag has to be set
    // before it is made.
    Filler(*this, context, available).Reference(reader, false);
}

void CrossTableLayoutRef::AddChild(LayoutContext& context, qro_ctrl::AbstractLayout* child) {
    if (IsInBody(context))
        context.pageStart = false;
    CompositeLayout::AddChild(child);
}

bool CrossTableLayoutRef::IsInBody(const LayoutContext& context) {
    const qro_text::CompositeNode* root = context.rootNodes.Top();
    return root && root->GetNodeType() == qro_text::NODE_BODY;
}

int CrossTableLayoutRef::GetLastRow() const {
    const qro_ctrl::AbstractLayout* last = GetChild(GetChildCount() - 1);
    if (!last)
        return -1;
    // A child that isn't a run is taken for a piece of a row without a check, so no third type may
    // be added.
    return last->GetType() == LayoutType::ROWS_REF
               ? static_cast<const RowsLayoutRef*>(last)->GetLastRow()
               : static_cast<const CrossRowLayout*>(last)->GetRowIndex();
}

// A run from row 2 to row 5 counts as 4, hidden rows included, and repeated headers count as well.
// A piece counts as 1, so a row split over two pages is counted in both parts.
int CrossTableLayoutRef::GetReferencedRowCount() const {
    int count = 0;
    for (int index = 0; index < GetChildCount(); ++index) {
        const qro_ctrl::AbstractLayout* child = GetChild(index);
        if (child->GetType() == LayoutType::ROWS_REF) {
            const auto& rows = static_cast<const RowsLayoutRef&>(*child);
            count += rows.GetLastRow() - rows.GetFirstRow() + 1;
        } else {
            ++count;
        }
    }
    return count;
}

}  // namespace qro_write_ctrl
