/*
 * Stacks the paragraphs and tables of a table cell into a container, either the cell's own layout
 * or a piece of it, and tells whether text is left over. Run prepares the context, then Fill goes
 * round: the reader says what stands at position_, and a Place method adds it and moves position_
 * and x_ or y_ on. An empty Step lets Fill go on, a filled one ends it with that result. When a
 * floating object lands above text already placed, Restart takes the children off again and goes
 * back to start_. Finished paragraphs are then taken from kept_, not laid out again.
 */
#include "write/ctrl/layout/table/CellFlow.h"

#include <algorithm>
#include <cmath>

#include "base/ScopedValue.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;
using qro_text_ctrl::IParagraphReader;

namespace {

// A paragraph taken ready made skips BeginParagraph and MakeParagraphLayout, so it must be whole
// and need nothing from its neighbours. One with decoration, shade or anchors is laid out anew.
bool isReusable(const ParagraphLayout& paragraph) {
    return paragraph.HasFlag(ParagraphLayout::COMPLETE) && !paragraph.IsInvalid() &&
           !paragraph.HasFlag(ParagraphLayout::DECORATED) &&
           !paragraph.HasFlag(ParagraphLayout::HAS_SHADE) &&
           !paragraph.HasFlag(ParagraphLayout::HAS_ANCHORS);
}

}  // namespace

// The initializers depend on each other: upright_ needs direction_, and room_ needs upright_, so
// the header must keep declaring them in that order. With a room of 100 and insets of 5 above and
// below, upright lines are 90 long. Horizontal text keeps 100 as the place where it ends and
// starts at 5, which leaves it 95.
CellFlow::CellFlow(LayoutContext& context, IWriteParagraphReader& reader, const CellLayout& cell,
                   FloatingContainerLayout& container, float room)
    : context_(context),
      reader_(reader),
      cell_(cell),
      container_(container),
      direction_(container.GetTextDirection()),
      upright_(TextDirectionValue::IsVertical(direction_)),
      room_(upright_ ? room - cell.topInset - cell.bottomInset : room),
      textWidth_(container.GetWidth() - cell.leftInset - cell.rightInset) {}

CellFlow::~CellFlow() = default;

// Compares identity, not content. The cast makes both sides pointers to the same base, so the flow
// is a piece whenever the container is another object than the cell.
bool CellFlow::IsPiece() const {
    return static_cast<const FloatingContainerLayout*>(&cell_) != &container_;
}

// The origins here are absolute, taken from the top of the context's stack, so the container's
// origin has to be there before Run. paragraphY starts at the top inset and follows y_ later on.
AnchorInfo CellFlow::MakeAnchorInfo() const {
    const qro_graphics::Point origin = context_.origins.Top();
    AnchorInfo anchor;
    anchor.originX = anchor.columnX = origin.x;
    anchor.originY = origin.y;
    anchor.leftMargin = cell_.leftInset;
    anchor.topMargin = cell_.topInset;
    anchor.rightMargin = cell_.rightInset;
    anchor.bottomMargin = cell_.bottomInset;
    anchor.paragraphY = anchor.lineY = origin.y + cell_.topInset;
    anchor.pageWidth = container_.GetWidth();
    anchor.pageHeight = UNBOUNDED;
    anchor.textWidth = textWidth_;
    anchor.textHeight = UNBOUNDED;
    anchor.columnWidth = upright_ ? UNBOUNDED : textWidth_;
    return anchor;
}

// The counts, the flags and unfinishedTable_ keep their values from one call to the next, so a
// flow object serves for one Run.
LayoutResult CellFlow::Run(int position) {
    anchor_ = MakeAnchorInfo();
    const auto anchor = context_.anchors.Push(&anchor_);
    const auto container = context_.containers.Push(&container_);
    // The cell's first paragraph must not join the box, the shade or the spacing of text outside
    // the cell, so these start out empty and come back when Run ends.
    const qro_base::ScopedValue border(context_.borderInfo, {});
    const qro_base::ScopedValue shade(context_.shadeInfo, {});
    const qro_base::ScopedValue previous(context_.previousParagraph, {});
    const qro_base::ScopedValue inCell(context_.inCell, true);
    const qro_base::ScopedValue breaksIgnored(context_.breaksIgnored, true);
    // Objects of the cell affect only its own lines.
    LineSplitter* const splitter = context_.lineSplitter;
    // The new list begins empty, which agrees with sortedCount_ and restartCount_ beginning at 0.
    const LineSplitter::ListScope wrapping(
        splitter, splitter ? std::make_unique<LineSplitter::FloatingLayoutList>() : nullptr);
    std::optional<qro_base::ScopedValue<bool>> splitterInCell;
    if (splitter)
        splitterInCell.emplace(splitter->inCell, true);

    // start_ and firstChild_ are what a restart goes back to, and ResetPlace reads firstChild_, so
    // both are set before it. Children below firstChild_ were there before this flow and are left
    // alone.
    start_ = position;
    firstChild_ = container_.GetChildCount();
    container_.SetAlignmentShift({});
    ResetPlace();
    Seek(position);
    const LayoutResult result = Fill();
    // The box of a paragraph that goes on on the next page stays open.
    const qro_ctrl::AbstractLayout* last = container_.GetChild(container_.GetChildCount() - 1);
    if (!last || last->GetType() != qro_ctrl::LayoutType::PARAGRAPH ||
        static_cast<const ParagraphLayout*>(last)->HasFlag(ParagraphLayout::COMPLETE))
        CloseGroups();
    kept_.clear();
    reader_.Clear();
    return result;
}

// One round places one paragraph or table, or restarts. RESULT_NEXT means that the cell's text is
// used up, RESULT_NO_ROOM that position_ is where the next piece begins, and RESULT_END that the
// layout was stopped from outside.
LayoutResult CellFlow::Fill() {
    const int end = LayoutUtils::GetEnd(cell_.GetCellNode());
    while (!context_.forceStopped) {
        // The round before may have added floating objects, and the lines that come now are split
        // around them.
        SortFloatingLayouts();
        anchor_.columnIndent = 0;
        Step ended;
        switch (reader_.CheckState()) {
            case IParagraphReader::STATE_PARAGRAPH:
                ended = PlaceParagraph();
                break;
            case IParagraphReader::STATE_TABLE:
                ended = PlaceTable();
                break;
            default:
                position_ = end;
                return RESULT_NEXT;
        }
        if (ended)
            return *ended;
        // Room is checked after placing, so one item is tried even in a full container. With room_
        // 100 and y_ 100 the flow ends: at position 40 of 60 with RESULT_NO_ROOM, at 60 with
        // RESULT_NEXT.
        if (!HasRoom())
            return position_ < end ? RESULT_NO_ROOM : RESULT_NEXT;
    }
    return RESULT_END;
}

// In a stack from right to left x_ is the right edge of the next paragraph and shrinks; otherwise
// it is the left edge. In an empty container the child asked for below has the index -1, and the
// code counts on null for it, as it does wherever it looks up the last child.
void CellFlow::ResetPlace() {
    x_ =
        IsRightToLeftStack(direction_) ? container_.GetWidth() - cell_.rightInset : cell_.leftInset;
    y_ = cell_.topInset;
    // The rest of a table from the page before stands at the top.
    if (const qro_ctrl::AbstractLayout* last = container_.GetChild(firstChild_ - 1))
        y_ = std::max(y_, last->GetY() + last->GetHeight());
}

// Sets position_ and the reader together, so that the two agree. Whoever moves position_ by hand
// has to call this before the reader is asked again.
void CellFlow::Seek(int position) {
    position_ = position;
    reader_.Clear();
    reader_.Init(*context_.rootNodes.Top(), cell_.GetCellNode(), position);
}

// Upright lines stacked from left to right always have room, as the container's width doesn't
// bound them. From right to left they end at the left inset, and horizontal text ends at room_.
bool CellFlow::HasRoom() const {
    if (IsRightToLeftStack(direction_))
        return x_ > cell_.leftInset;
    return upright_ || y_ < room_;
}

// Paragraphs.

CellFlow::Step CellFlow::PlaceParagraph() {
    // The reader knows nothing of a paragraph that was taken ready made, so it is moved behind it.
    // AddParagraph has set position_ by then.
    if (std::unique_ptr<ParagraphLayout> paragraph = TakeFinishedParagraph()) {
        AddParagraph(std::move(paragraph));
        Seek(position_);
        return {};
    }

    qro_text::ParagraphNode& node = *reader_.GetParagraphNode();
    // Counted before the paragraph is laid out, so that MustRestart can tell whether this
    // paragraph brought new objects.
    const size_t count = GetFloatingCount();
    LayoutResult result = RESULT_NEXT;
    std::unique_ptr<ParagraphLayout> paragraph = MakeParagraph(node, result);
    if (result == RESULT_REDO_PAGE ||
        MustRestart(paragraph->GetY() + paragraph->GetHeight(), count)) {
        // A restart needs more objects than there were at the last one, or it would go on forever.
        // If one object caused a restart, restartCount_ is 1; meeting the same one again gives 1 >
        // 1 and the text goes on, while a second one gives 2 > 1 and starts it again.
        if (GetFloatingCount() > restartCount_) {
            // The context has to forget the paragraph while it still exists, so this comes before
            // the reset.
            LayoutUtils::ForgetParagraph(context_, *paragraph);
            paragraph.reset();
            Restart();
            return {};
        }
        if (result == RESULT_REDO_PAGE) {
            // The text can't get out of the way of an object, so it goes through it.
            LayoutUtils::ForgetParagraph(context_, *paragraph);
            const qro_base::ScopedValue split(context_.lineSplitter->splitEnabled, false);
            // The first try has used the reader, so it goes back to the start of the paragraph.
            Seek(position_);
            paragraph = MakeParagraph(node, result);
        }
    }

    if (paragraph->GetChildCount() == 0) {
        LayoutUtils::ForgetParagraph(context_, *paragraph);
        // position_ hasn't moved, so the next piece begins with this same paragraph.
        if (result == RESULT_NO_ROOM) {
            RemoveOverflowedFloatingShapeLayout();
            return result;
        }
        // Nothing of it is shown.
        Seek(std::max(LayoutUtils::GetEnd(node), position_ + 1));
        // The step above goes at least one position ahead, even if the node's end isn't behind
        // position_, since Fill would otherwise meet the same place again.
        return {};
    }
    LayoutUtils::KeepParagraph(context_, *paragraph);
    // With insets of 10 on the left and 20 on the right and a container width of 130, the text is
    // 100 wide and runs from 10 to 110. The mirror gets a width of 120, so its middle is 60, that
    // of the text, where the cell's would be 65.
    if (paragraph->HasFlag(ParagraphLayout::RIGHT_TO_LEFT)) {
        // The mirror stands in the middle of the text, not of the cell.
        LayoutUtils::ChangeLayoutToRTL(*paragraph, direction_, textWidth_ + 2 * cell_.leftInset,
                                       room_ + 2 * cell_.topInset);
    }
    AddParagraph(std::move(paragraph));
    // The lines that had room are in the container already and position_ stands behind them. The
    // removal below needs that new position.
    if (result == RESULT_NO_ROOM) {
        RemoveOverflowedFloatingShapeLayout();
        return result;
    }
    if (result == RESULT_END && !context_.forceStopped)
        Seek(position_);
    return {};
}

// The first paragraph is one in an empty container, so text below the rest of a table doesn't
// count as first. pageBreakBefore_ is only ever added to, so it outlasts a restart that takes the
// paragraph ready made.
std::unique_ptr<ParagraphLayout> CellFlow::MakeParagraph(qro_text::ParagraphNode& node,
                                                         LayoutResult& result) {
    const auto& format = context_.GetFormatResolver().GetParagraphResolver();
    const bool isFirst = container_.GetChildCount() == 0;
    if (isFirst)
        pageBreakBefore_ |= format.IsPageBreakBefore();
    if (!IsPiece())
        TrackFrame(format);
    const bool rightToLeft = format.IsBidi();
    LayoutUtils::BeginParagraph(context_, direction_, rightToLeft, x_, y_, nullptr);
    const qro_text::Node& table = *cell_.GetCellNode().GetParent()->GetParent();
    const auto* tabs = LayoutUtils::GetTabsInfoForTable(
        context_, static_cast<const qro_write::TableNode&>(table), node);
    if (!upright_)
        anchor_.paragraphY = anchor_.originY + y_;
    // For upright text the height is the length of a line and the width has no bound. For
    // horizontal text the height is what is left: with room_ 200 and y_ 50 it is 150.
    return LayoutUtils::MakeParagraphLayout(context_, node,
                                            {.reader = reader_,
                                             .tabs = tabs,
                                             .direction = direction_,
                                             .rightToLeft = rightToLeft,
                                             .firstInColumn = isFirst,
                                             .start = position_,
                                             .x = x_,
                                             .y = y_,
                                             .width = upright_ ? UNBOUNDED : textWidth_,
                                             .height = upright_ ? room_ : GetRoom()},
                                            result);
}

// Tries what a restart kept, then, for a piece with horizontal text, a copy from the cell. On null
// the caller lays the paragraph out from the reader; position_ is unchanged, and a kept paragraph
// that was turned down is gone.
std::unique_ptr<ParagraphLayout> CellFlow::TakeFinishedParagraph() {
    std::unique_ptr<ParagraphLayout> paragraph = TakeKeptParagraph();
    // The upright lines of a piece have a length of their own.
    if (!paragraph && IsPiece() && !upright_ && !context_.stopAfterLine)
        paragraph = CopyCellParagraph();
    if (!paragraph || (!upright_ && paragraph->GetHeight() > GetRoom()))
        return nullptr;

    // The spacing and the end of a box belong above this paragraph and can still move the place,
    // so they come before it is set.
    LayoutUtils::ApplySpacingAfter(context_);
    CloseGroups();
    if (!upright_)
        paragraph->SetY(y_);
    else
        paragraph->SetX(IsRightToLeftStack(direction_) ? x_ - paragraph->GetWidth() : x_);
    // Lines that meet a floating object have to be split around it, which a finished paragraph
    // can't do. The test needs the paragraph in its new place.
    if (context_.lineSplitter && context_.lineSplitter->IsIntersects(*paragraph))
        return nullptr;

    const auto& format = context_.GetFormatResolver().GetParagraphResolver();
    LayoutContext::PreviousParagraph& previous = context_.previousParagraph;
    // Notes for the next paragraph what this one leaves behind, since it didn't pass through
    // MakeParagraph. The pointers lead into this flow and its container; Run puts the outer value
    // back before they could outlive it.
    previous = {};
    previous.layout = paragraph.get();
    previous.direction = direction_;
    previous.x = &x_;
    previous.y = &y_;
    previous.contextualSpacing = format.IsContextualSpacing();
    previous.spaceAfter = static_cast<float>(format.GetSpacingAfterValue());
    previous.spaceAfterAuto = format.IsSpacingAfterAuto();
    previous.styleIndex = format.GetStyleIndex();
    previous.numberingIndex = format.GetNumberingRefIndex(
        context_.GetDocument().GetNumberingManager().GetNumberingRefs());
    return paragraph;
}

// kept_ is ordered by position. At position 20 with paragraphs at 5, 12 and 20, the first two are
// dropped and the third is taken. One at 25 would stay for later, and one that can't be reused is
// dropped.
std::unique_ptr<ParagraphLayout> CellFlow::TakeKeptParagraph() {
    while (!kept_.empty() && kept_.front()->GetPos() < position_)
        kept_.pop_front();
    if (kept_.empty() || kept_.front()->GetPos() != position_)
        return nullptr;
    std::unique_ptr<ParagraphLayout> paragraph = std::move(kept_.front());
    kept_.pop_front();
    return isReusable(*paragraph) ? std::move(paragraph) : nullptr;
}

// The flow mostly moves forward, so the child after the last one found is tried first. Otherwise a
// binary search finds the first child at or behind position_, which needs children in ascending
// order. With children at 0, 10 and 25 and position 10, high goes from 3 to 1, then low from 0 to
// 1, which is the match. The cell keeps its own paragraph; the piece gets a copy.
std::unique_ptr<ParagraphLayout> CellFlow::CopyCellParagraph() {
    int low = nextCopied_;
    const qro_ctrl::AbstractLayout* next = cell_.GetChild(low);
    if (!next || next->GetPos() != position_) {
        low = 0;
        int high = cell_.GetChildCount();
        while (low < high) {
            const int middle = (low + high) / 2;
            if (cell_.GetChild(middle)->GetPos() < position_)
                low = middle + 1;
            else
                high = middle;
        }
    }
    nextCopied_ = low + 1;
    const qro_ctrl::AbstractLayout* child = cell_.GetChild(low);
    if (!child || child->GetType() != qro_ctrl::LayoutType::PARAGRAPH ||
        child->GetPos() != position_)
        return nullptr;
    const auto& paragraph = static_cast<const ParagraphLayout&>(*child);
    return isReusable(paragraph) && paragraph.GetHeight() <= GetRoom()
               ? std::make_unique<ParagraphLayout>(paragraph)
               : nullptr;
}

// A cell can't end with a table. What files put behind it only holds the caret.
bool CellFlow::EndsTable(const ParagraphLayout& paragraph) const {
    // Looks at the last child as the one above, so it must be asked before the paragraph is added.
    // With the cell's end at 31, a paragraph of size 1 at position 30 qualifies.
    const qro_ctrl::AbstractLayout* above = container_.GetChild(container_.GetChildCount() - 1);
    return !upright_ && above &&
           (above->GetType() == qro_ctrl::LayoutType::TABLE_REF ||
            above->GetType() == qro_ctrl::LayoutType::CROSS_TABLE_REF) &&
           !paragraph.HasFlag(ParagraphLayout::HAS_BORDER) && paragraph.GetSize() == 1 &&
           paragraph.GetPos() + 1 >= LayoutUtils::GetEnd(cell_.GetCellNode());
}

// The height is settled first, because y_ is derived from it: an ending paragraph of height 0
// leaves y_ at the table's bottom. position_ comes from the paragraph's own size, so the rest of
// an unfinished one remains to be placed. The container takes ownership.
void CellFlow::AddParagraph(std::unique_ptr<ParagraphLayout> paragraph) {
    if (EndsTable(*paragraph))
        paragraph->SetHeight(0);
    position_ = paragraph->GetPos() + paragraph->GetSize();
    hasNumbering_ |= paragraph->HasFlag(ParagraphLayout::HAS_NUMBERING);
    if (IsRightToLeftStack(direction_)) {
        x_ = paragraph->GetX();
    } else if (upright_) {
        x_ = paragraph->GetX() + paragraph->GetWidth();
    } else {
        y_ = paragraph->GetY() + paragraph->GetHeight();
        anchor_.paragraphY = anchor_.originY + y_;
    }
    Add(paragraph.release());
}

// A table stands in a text frame when all of its paragraphs do.
void CellFlow::TrackFrame(const qro_write_filter::ParagraphFormatResolver& format) const {
    if (!context_.frameTracking)
        return;
    const int index =
        LayoutUtils::GetValidFrameIndex(context_, format, context_.currentFrameIndex);
    const bool isFrame =
        index >= 0 && context_.GetFormatManager().GetFrames().Get(index)->GetDropCap() ==
                          qro_write::Frame::DROP_CAP_NONE;
    const bool isFirst = context_.currentFrameIndex < 0;
    // Once a paragraph breaks the rule, tracking stays off until someone outside turns it on
    // again. Paragraphs in frame 3 and 3 keep the index 3; one in frame 4 after them turns
    // tracking off and sets the index to -1. Drop caps don't count as frames.
    context_.frameTracking = isFrame && (isFirst || index == context_.currentFrameIndex);
    context_.currentFrameIndex = context_.frameTracking ? index : -1;
}

// Tables.

CellFlow::Step CellFlow::PlaceTable() {
    qro_write::TableNode& node = *reader_.GetTableNode();
    const bool skipHidden = reader_.IsSkipHidden();
    const int end = LayoutUtils::GetEnd(node);
    // The node and the flag for hidden text are read before this, because the reader is cleared
    // and then lent to a table that has to be split.
    reader_.Clear();
    CloseGroups();
    context_.previousParagraph = {};
    context_.previousParagraph.interrupted = true;

    Step ended;
    const int start = position_;
    {
        // The placing methods read the table's formats from the resolver, so the node stays pushed
        // until they are done and is gone again before Seek.
        const qro_filter::PushedNode pushed(context_.GetFormatResolver(), &node);
        TableLayout& table = LayoutUtils::MakeTableLayout(context_, node, skipHidden, false);
        hasNumbering_ |= table.GetHasNumbering();
        position_ = end;
        // Upright text doesn't wrap, so that nothing can float beside it.
        ended = node.GetTablePosition() && !upright_ ? PlaceFloatingTable(node, table)
                                                     : PlaceInlineTable(table);
        reader_.Clear();
    }
    // Without an unfinished table nothing was placed, so the next piece gets the whole table. With
    // one, position_ stays behind the table, and its remaining rows are reached through
    // GetUnfinishedTable.
    if (ended && !unfinishedTable_)
        position_ = start;
    Seek(position_);
    return ended;
}

CellFlow::Step CellFlow::PlaceInlineTable(TableLayout& table) {
    const auto& format = context_.GetFormatResolver().GetTableResolver();
    const bool rightToLeft =
        context_.currentSectionProperties && context_.currentSectionProperties->GetRightToLeft();
    float x = cell_.leftInset + LayoutUtils::GetTableAlignedX(
                                    table, format.GetAlign(rightToLeft),
                                    static_cast<float>(format.GetIndent()), textWidth_, true);
    if (upright_)
        x = IsRightToLeftStack(direction_) ? x_ - table.GetWidth() : x_;

    // Upright flows don't split tables: one is referred to whole, however high it is.
    if (upright_ || table.GetHeight() <= GetRoom()) {
        auto reference = std::make_unique<TableLayoutRef>(table);
        reference->SetX(x);
        reference->SetY(y_);
        if (upright_)
            x_ = IsRightToLeftStack(direction_) ? x : x + table.GetWidth();
        else
            y_ += table.GetHeight();
        anchor_.paragraphY = anchor_.lineY = anchor_.originY + y_;
        Add(reference.release());
        return {};
    }

    auto part = std::make_unique<CrossTableLayoutRef>(table, nullptr);
    part->SetX(x);
    part->SetY(y_);
    part->Reference(context_, reader_, GetRoom());
    // Not even a part fits, so nothing is added and the caller puts position_ back.
    if (part->GetHeight() == 0)
        return RESULT_NO_ROOM;
    y_ += part->GetHeight();
    if (!part->IsComplete())
        unfinishedTable_ = part.get();
    Add(part.release());
    return unfinishedTable_ ? Step(RESULT_NO_ROOM) : std::nullopt;
}

// The container finds the layout by its node, so a table is made once and only added to the
// children again after a restart.
CellFlow::Step CellFlow::PlaceFloatingTable(qro_write::TableNode& node, TableLayout& table) {
    // It is there already when the text starts again.
    if (FloatingTableLayout* existing = container_.GetFloatingTableLayout(node))
        return PassFloatingTable(*existing, existing->IsCrossed());

    std::unique_ptr<qro_ctrl::AbstractLayout> reference =
        MakeFloatingReference(table, *node.GetTablePosition());
    if (!reference)
        return RESULT_NO_ROOM;
    const bool isWhole = reference->GetType() == qro_ctrl::LayoutType::TABLE_REF;
    auto owned = std::make_unique<FloatingTableLayout>(reference.release());
    FloatingTableLayout& layout = *owned;
    layout.SetAllowOverlap(context_.GetFormatResolver().GetTableResolver().IsOverlap());
    LayoutUtils::SetFloatingLayoutXY(context_, container_, layout);
    LayoutUtils::AdjustFloatingLayoutPosition(context_, container_, layout);
    // A table that would reach below the room is moved up: with room_ 100 and a height of 40, one
    // at 80 goes to 60. One higher than the room starts at 0.
    if (layout.GetY() + layout.GetHeight() > room_)
        layout.SetY(std::max(room_ - layout.GetHeight(), 0.0f));
    // Being at y_ or below also keeps a split table from causing the restart further down.
    if (!isWhole) {
        // It takes the rest of the page, and leaves the text before it where it is.
        layout.SetX(std::max(layout.GetX(), 0.0f));
        layout.SetY(std::max(layout.GetY(), y_));
    }
    container_.AddFloatingTableLayout(node, owned.release());
    if (context_.lineSplitter)
        context_.lineSplitter->TopFloatingLayoutList()->push_back(&layout);
    // Only text of this flow can make way, so there must be a child from firstChild_ on. Restart
    // has set position_ back to start_, and the empty step makes Fill begin there.
    if (layout.GetY() < y_ && container_.GetChildCount() > firstChild_ &&
        GetFloatingCount() > restartCount_) {
        Restart();
        return {};
    }
    return PassFloatingTable(layout, layout.IsCrossed());
}

std::unique_ptr<qro_ctrl::AbstractLayout> CellFlow::MakeFloatingReference(
    TableLayout& table, const qro_write::TablePosition& place) {
    using qro_write::AnchorValue;
    const bool toText = place.GetVerticalAnchor() == AnchorValue::CHARACTER ||
                        place.GetVerticalAnchor() == AnchorValue::PARAGRAPH;
    // Offsets from the text count from y_, others from the container's top. With room_ 200, y_ 50
    // and an offset of 30, the room is 150; the room there is 120 for a paragraph anchor and 165
    // for a margin anchor with a top inset of 5.
    const float room = GetRoom();
    float roomThere = room;
    if (place.GetY() > 1) {
        const float inset = place.GetVerticalAnchor() == AnchorValue::MARGIN ? cell_.topInset : 0;
        roomThere = toText ? room - place.GetY() : room_ - place.GetY() - inset;
    }
    const bool fits = table.GetHeight() <= room;
    if (fits && table.GetHeight() <= roomThere)
        return std::make_unique<TableLayoutRef>(table);

    // Waiting for the next page is allowed only if this flow starts the cell and something stands
    // on the page already. On a fresh page the table would be put off again and again.
    const bool mayMove = start_ <= cell_.GetPos() && !context_.pageStart;
    if (fits && !toText && mayMove)
        return nullptr;
    auto part = std::make_unique<CrossTableLayoutRef>(table, nullptr);
    part->Reference(context_, reader_, std::min(roomThere, room));
    // If no part fits below the offset and waiting isn't allowed, the offset is ignored and all
    // the room is tried, so that the flow gets ahead if it can.
    if (part->GetHeight() == 0 && !mayMove)
        part->Reference(context_, reader_, room);
    return part->GetHeight() > 0 ? std::move(part) : nullptr;
}

CellFlow::Step CellFlow::PassFloatingTable(qro_ctrl::AbstractLayout& layout, bool crossed) {
    Add(&layout);
    if (crossed) {
        unfinishedTable_ = &layout;
        return RESULT_NO_ROOM;
    }
    // No text fits beside it.
    if (std::abs(textWidth_ - (layout.GetWidth() - layout.GetX())) < LayoutUtils::TWIP_EPSILON)
        y_ += layout.GetHeight();
    return {};
}

// Shared steps.

void CellFlow::Add(qro_ctrl::AbstractLayout* child) {
    container_.AddChild(child);
    // From here on the page counts as used, which MakeFloatingReference asks about.
    context_.pageStart = false;
}

void CellFlow::CloseGroups() {
    LayoutUtils::CloseParagraphGroups(context_, direction_, x_, y_);
}

// Without a line splitter the count is 0, like sortedCount_, so the list isn't touched.
void CellFlow::SortFloatingLayouts() {
    if (GetFloatingCount() == sortedCount_)
        return;
    LineSplitter::FloatingLayoutList& list = *context_.lineSplitter->TopFloatingLayoutList();
    std::stable_sort(list.begin(), list.end(), IsFurtherLeft);
    sortedCount_ = list.size();
}

size_t CellFlow::GetFloatingCount() const {
    return context_.lineSplitter ? context_.lineSplitter->TopFloatingLayoutList()->size() : 0;
}

// An object must have come with this paragraph, but then the whole list is tested. With a bottom
// of 80, an object at 60 calls for a restart and one at exactly 80 doesn't.
bool CellFlow::MustRestart(float bottom, size_t count) const {
    if (GetFloatingCount() <= count)
        return false;
    const auto& list = *context_.lineSplitter->TopFloatingLayoutList();
    return std::any_of(list.begin(), list.end(),
                       [bottom](const FloatingLayout* layout) { return layout->GetY() < bottom; });
}

void CellFlow::Restart() {
    restartCount_ = GetFloatingCount();
    std::deque<std::unique_ptr<ParagraphLayout>> kept;
    // Going backwards and adding at the front keeps the paragraphs in ascending order.
    for (int index = container_.GetChildCount() - 1; index >= firstChild_; --index) {
        qro_ctrl::AbstractLayout* child = container_.GetChild(index);
        if (child->GetType() != qro_ctrl::LayoutType::PARAGRAPH)
            continue;
        kept.emplace_front(static_cast<ParagraphLayout*>(child));
        // The paragraph belongs to kept now, so the container has to let go of it before its
        // children are removed.
        container_.ClearChild(index);
    }
    // Tables are quickly referred to again.
    container_.RemoveChildren(firstChild_);
    // What is left from an earlier restart lies further on in the text, so it goes behind: 0 and
    // 10 from now, then 25 and 40 from before.
    std::move(kept_.begin(), kept_.end(), std::back_inserter(kept));
    kept_ = std::move(kept);
    // The notes on the previous paragraph may point to one that was just taken off, so they are
    // reset before the text begins again.
    context_.ResetParagraphs();
    ResetPlace();
    Seek(start_);
}

void CellFlow::RemoveOverflowedFloatingShapeLayout() {
    // Works on a copy of the list, because the loop removes layouts from the container. With
    // position_ 50, a shape anchored at 30 stays and those at 50 and 70 go; they come back with
    // their text in the next piece.
    const FloatingContainerLayout::FloatingLayoutList layouts = container_.GetOrderedLayouts();
    for (const FloatingLayout* layout : layouts) {
        if (layout->GetType() != qro_ctrl::LayoutType::FLOATING_SHAPE ||
            layout->GetPos() < position_)
            continue;
        // The layout must still exist when the context forgets it, so this comes before the
        // removal.
        LayoutUtils::ForgetFloatingLayout(context_, *layout);
        container_.RemoveFloatingShapeLayout(
            static_cast<const FloatingShapeLayout*>(layout)->GetShapeNode());
    }
}

}  // namespace qro_write_ctrl
