/*
 * Lays out the part of a cell that fits on one page and remembers where the next part goes on.
 * Layout takes the position and an unfinished nested table over from the piece before, finishes
 * that table first, then lets a CellFlow place text from the position on. Afterwards
 * nextPosition_, unfinishedTable_, nextBlockIndex_ and end_ describe what is left, so pieces must
 * be laid out in page order. Blocks are looked up in the whole CellLayout by document position.
 */
#include "write/ctrl/layout/table/CrossCellLayout.h"

#include <algorithm>
#include <memory>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/table/CellFlow.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

CrossCellLayout::CrossCellLayout(RowLayout& row, std::shared_ptr<CellLayout> cell,
                                 CrossCellLayout* previous)
    : FloatingContainerLayout(2),
      row_(row),
      cell_(std::move(cell)),
      previous_(previous),
      nextPosition_(cell_->GetPos()) {
    // CrossRowLayout asks for the direction before it calls Layout, so it is set here.
    SetTextDirection(cell_->GetTextDirection());
}

CrossCellLayout::~CrossCellLayout() {
    LayoutUtils::ClearFloatingChildren(*this, 0);
}

int CrossCellLayout::GetPos() const {
    // An empty piece stands at the end of the cell: with position 40 and size 10 it answers 50.
    return GetChildCount() > 0 ? CompositeLayout::GetPos() : cell_->GetPos() + cell_->GetSize();
}

qro_text::Node* CrossCellLayout::GetNode() const {
    return cell_->GetNode();
}

void CrossCellLayout::RemoveChildren(int from) {
    LayoutUtils::ClearFloatingChildren(*this, from);
    CompositeLayout::RemoveChildren(from);
}

void CrossCellLayout::RemoveAll() {
    RemoveChildren(0);
    RemoveFloatingLayouts();
}

bool CrossCellLayout::IsLeftLimit(const FloatingLayout& layout) const {
    return layout.IsContentLayer();
}

bool CrossCellLayout::IsRightLimit(const FloatingLayout& layout) const {
    return layout.IsContentLayer();
}

bool CrossCellLayout::IsTopLimit(const FloatingLayout& layout) const {
    return layout.IsContentLayer();
}

bool CrossCellLayout::IsBottomLimit(const FloatingLayout& layout) const {
    // A floating table may pass the bottom, since ContinueTable can carry it on in the next piece.
    return layout.IsContentLayer() && layout.GetType() == qro_ctrl::LayoutType::FLOATING_SHAPE;
}

LayoutResult CrossCellLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                     float available) {
    const auto origin = context.PushOrigin(GetX(), GetY());
    // The cell may reach down from a row above.
    const qro_filter::PushedNode row(context.GetFormatResolver(), cell_->GetCellNode().GetParent());
    const qro_filter::PushedNode cell(context.GetFormatResolver(), &cell_->GetCellNode());

    LayoutResult result = RESULT_NEXT;
    bool goesOn = true;
    // Taken over once: CrossRowLayout may call Layout again on a piece that stayed empty, which
    // then starts from its own state, and the piece before isn't needed any longer.
    if (previous_) {
        nextPosition_ = previous_->nextPosition_;
        unfinishedTable_ = previous_->unfinishedTable_;
        goesOn = !previous_->end_;
        previous_ = nullptr;
    }
    if (goesOn && unfinishedTable_)
        goesOn = ContinueTable(context, reader, available, result);
    if (goesOn && FindChildBlockIndex(0, nextPosition_) >= 0) {
        CellFlow flow(context, reader, *cell_, *this, available);
        result = flow.Run(nextPosition_);
        nextPosition_ = flow.GetPosition();
        unfinishedTable_ = flow.GetUnfinishedTable();
    }

    nextBlockIndex_ = FindChildBlockIndex(0, nextPosition_);
    // The next piece has to begin with the table, even if nextPosition_ is already behind it.
    if (unfinishedTable_) {
        nextBlockIndex_ = FindChildBlockIndex(
            0, LayoutUtils::GetCrossTableLayoutRef(*unfinishedTable_)->GetPos());
    }
    end_ = nextBlockIndex_ < 0;
    if (GetChildCount() > 0)
        SetHeight(cell_->topInset + GetContentHeight() + cell_->bottomInset);
    return result;
}

bool CrossCellLayout::ContinueTable(LayoutContext& context, IWriteParagraphReader& reader,
                                    float available, LayoutResult& result) {
    CrossTableLayoutRef& previous = *LayoutUtils::GetCrossTableLayoutRef(*unfinishedTable_);
    TableLayout& table = previous.GetTableLayout();
    auto part = std::make_unique<CrossTableLayoutRef>(table, &previous);
    part->SetX(previous.GetX());
    part->SetY(cell_->topInset);
    {
        // The nested table shares the reader, so it is cleared on both sides, and the block ends
        // the table's formats before the cell's text goes on.
        reader.Clear();
        const qro_filter::PushedNode pushed(context.GetFormatResolver(), &table.GetTableNode());
        part->Reference(context, reader, available - cell_->topInset);
        reader.Clear();
    }
    const bool complete = part->IsComplete();
    // The empty part is dropped here. If rows are left, unfinishedTable_ still names the table of
    // the earlier piece, and the next piece tries from there.
    if (part->GetHeight() == 0) {
        if (complete)
            unfinishedTable_ = nullptr;
        else
            result = RESULT_NO_ROOM;
        return complete;
    }

    if (unfinishedTable_->GetType() == qro_ctrl::LayoutType::FLOATING_TABLE) {
        const auto& floating = static_cast<const FloatingTableLayout&>(*unfinishedTable_);
        // A floating table goes on as one: it keeps its X and its overlap setting, but starts at
        // the top of the text.
        auto* layout = new FloatingTableLayout(part.release());
        layout->SetAllowOverlap(floating.AllowOverlap());
        layout->SetX(floating.GetX());
        layout->SetY(cell_->topInset);
        AddFloatingTableLayout(table.GetTableNode(), layout);
        unfinishedTable_ = layout;
    } else {
        unfinishedTable_ = part.release();
    }
    AddChild(unfinishedTable_);
    // What follows no longer stands first on the page, even when the part leaves the table
    // unfinished.
    context.pageStart = false;
    if (complete)
        unfinishedTable_ = nullptr;
    else
        result = RESULT_NO_ROOM;
    return complete;
}

// Binary search for the first block that ends behind the position, which needs the blocks in
// document order. For blocks 0 to 10 and 10 to 25, position 10 finds index 1 and position 25 gives
// -1.
int CrossCellLayout::FindChildBlockIndex(int from, int position) const {
    int low = std::max(from, 0);
    int high = cell_->GetChildCount();
    while (low < high) {
        const int middle = (low + high) / 2;
        const qro_ctrl::AbstractLayout& block = *cell_->GetChild(middle);
        if (block.GetPos() + block.GetSize() > position)
            high = middle;
        else
            low = middle + 1;
    }
    return low < cell_->GetChildCount() ? low : -1;
}

bool CrossCellLayout::IsLastParagraphLayoutRTL() const {
    const qro_ctrl::AbstractLayout* last = GetChild(GetChildCount() - 1);
    return last && last->GetType() == qro_ctrl::LayoutType::PARAGRAPH &&
           static_cast<const ParagraphLayout*>(last)->HasFlag(ParagraphLayout::RIGHT_TO_LEFT);
}

}  // namespace qro_write_ctrl
