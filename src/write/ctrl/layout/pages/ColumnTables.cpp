/*
 * Places tables in a column: in the line of the text, inside a frame, floating, or as the rest of
 * a table begun earlier. PlaceTable builds the layout and picks one of the first three ways;
 * ContinueTable takes up what an earlier column left in context_.pendingCrossTable. A table too
 * high for its room is split into parts that share one TableLayout, and a floating one that goes
 * on is handed over in context_.pendingFloatingTable. The reader is cleared while a table is laid
 * out and set up again from the root afterwards. position_ moves behind a table only once it has
 * been placed, so a table that found no room is met again.
 */
#include "write/ctrl/layout/pages/ColumnFlow.h"

#include <algorithm>
#include <utility>

#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableFootNotes.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayoutUpdater.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/TableFormatResolver.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;
using qro_write::AnchorValue;

namespace {

bool isAnchoredToText(const qro_write::TablePosition& place) {
    return place.GetVerticalAnchor() == AnchorValue::CHARACTER ||
           place.GetVerticalAnchor() == AnchorValue::PARAGRAPH;
}

// Whether the table stands so far below its anchor that this takes room.
bool isMovedDown(const qro_write::TablePosition& place) {
    // An offset of 1 or less counts as none.
    return isAnchoredToText(place) && place.GetY() > 1;
}

// Whether a paragraph in the first row that is shown asks for a page break before it.
bool beginsPage(const TableLayout& table) {
    int index = 0;
    while (table.GetRow(index) && table.GetRow(index)->hidden)
        ++index;
    // If every row is hidden, the row is null and no page break is asked for.
    const RowLayout* row = table.GetRow(index);
    for (int column = 0; row && row->GetCell(column); ++column) {
        if (row->GetCell(column)->pageBreakBefore)
            return true;
    }
    return false;
}

}  // namespace

// The column before has started the table.
ColumnLayout::Flow::Step ColumnLayout::Flow::ContinueTable() {
    // The pointer is taken out at once and set again only if no row could be placed or rows are
    // still left, so no later column continues a finished table.
    CrossTableLayoutRef* previous = context_.pendingCrossTable;
    if (!previous)
        return {};
    context_.pendingCrossTable = nullptr;
    TableLayout& table = previous->GetTableLayout();
    reader_.Clear();
    const TableFootNotes notes(context_, stack_.maxWidth);
    auto part = std::make_unique<CrossTableLayoutRef>(table, previous);
    {
        // GetAlignedX reads the format of the node on top of the resolver, so the table has to
        // stay pushed for this block, and the block has to end before the reader returns to the
        // root.
        const qro_filter::PushedNode pushed(context_.GetFormatResolver(), &table.GetTableNode());
        TableLayoutUpdater(table).Update(context_, reader_.IsSkipHidden());
        const bool pageStart = context_.pageStart;
        float x = GetTableX(table, GetAlignedX(table));
        float y = stack_.y;
        float room = GetTableRoom();
        KeepToGap(table, x, y, room);
        // Filled before the floating objects are considered, because AvoidFloatingLayouts goes by
        // the part's own width and height.
        notes.Reference(*part, reader_, std::max(room, 0.0f));
        if (!TextDirectionValue::IsVertical(direction_))
            AvoidFloatingLayouts(*part, x, y, room);
        part->SetX(x);
        part->SetY(y);
        // The part was filled for the room before it was pushed down. If 480 high and pushed down
        // by 100 out of 500, it no longer fits in 400 and is filled again, with the page start as
        // it was before the first try.
        if (y > stack_.y && part->GetHeight() > room) {
            context_.pageStart = pageStart;
            FillBesideFloatingLayouts(*part, notes, y, room);
        }
        // No row found room. On a page that holds something, the same previous part is left for
        // the next column to continue; on an empty page a row is forced, since waiting for another
        // page would get no further.
        if (part->GetHeight() == 0 && !part->IsComplete()) {
            if (!IsPageEmpty()) {
                // The notes leave no room for it.
                context_.pendingCrossTable = previous;
                reader_.Clear();
                return RESULT_NO_ROOM;
            }
            ForceRow(*part, y);
        }
        reader_.Clear();
    }
    reader_.Init(*context_.rootNodes.Top(), *context_.rootNodes.Top());
    // The column's own text begins behind the table, whose characters belong to the column where
    // it started. The maximum keeps the position from going back.
    position_ = column_.startPosition_ =
        std::max(position_, LayoutUtils::GetEnd(table.GetTableNode()));
    if (part->GetHeight() == 0)
        return {};

    // The column takes over the part, so the reference is made before the release; it is also what
    // the next column continues from. Advance comes before the notes are placed, so that GetRoom
    // is asked with the part already counted.
    CrossTableLayoutRef& placed = *part;
    column_.AddChild(context_, part.release());
    Advance(stack_, direction_, placed);
    notes.Place(placed, GetRoom());
    if (anchor_)
        anchor_->lineY = anchor_->paragraphY;
    if (placed.IsComplete())
        return {};
    context_.pendingCrossTable = &placed;
    return RESULT_NO_ROOM;
}

ColumnLayout::Flow::Step ColumnLayout::Flow::PlaceTable() {
    // What is needed from the reader is fetched before Clear.
    qro_write::TableNode& node = *reader_.GetTableNode();
    qro_text::CompositeNode& root = *context_.rootNodes.Top();
    const bool skipHidden = reader_.IsSkipHidden();
    reader_.Clear();
    CloseGroups(frame_ ? frameStack_ : stack_);
    context_.previousParagraph = {};
    context_.previousParagraph.interrupted = true;

    Step ended;
    {
        const qro_filter::PushedNode pushed(context_.GetFormatResolver(), &node);
        const int end = LayoutUtils::GetEnd(node);
        const bool floats = node.GetTablePosition() != nullptr;
        // The index is reset so that a value of 0 or more afterwards comes from this table.
        // Tracking is off for a floating table, whose own position takes precedence over a frame.
        context_.currentFrameIndex = -1;
        context_.frameTracking = !floats;
        TableLayout& table = LayoutUtils::MakeTableLayout(context_, node, skipHidden, true);
        // The cells are laid out in this same context, so what they may have left in it is reset
        // before the column goes on.
        context_.inCell = false;
        context_.previousParagraph = {};
        context_.previousParagraph.interrupted = true;
        if (floats)
            ended = PlaceFloatingTable(node, table, end);
        else if (table.GetFrameIndex() >= 0)
            ended = PlaceTableInFrame(table, end, GetAlignedX(table));
        else
            ended = PlaceInlineTable(table, end, GetAlignedX(table));
        reader_.Clear();
    }
    reader_.Init(root, root);
    // If the table was placed, this is its end. If not, it is still the old position, and the
    // reader stands before the table again.
    reader_.Init(position_);
    context_.afterBreak = false;
    return ended;
}

// To be called while the table's node is pushed. Without section properties the text counts as
// running from left to right.
float ColumnLayout::Flow::GetAlignedX(const TableLayout& table) const {
    const auto& format = context_.GetFormatResolver().GetTableResolver();
    const bool rightToLeft =
        context_.currentSectionProperties && context_.currentSectionProperties->GetRightToLeft();
    return LayoutUtils::GetTableAlignedX(table, format.GetAlign(rightToLeft),
                                         static_cast<float>(format.GetIndent()), stack_.maxWidth,
                                         false);
}

// A page can be laid out several times, so a layout from an earlier pass may exist already. It is
// kept if it is crossed or needn't follow its text; otherwise a new one replaces it and the page
// is laid out again.
ColumnLayout::Flow::Step ColumnLayout::Flow::PlaceFloatingTable(qro_write::TableNode& node,
                                                                TableLayout& table, int end) {
    const auto& format = context_.GetFormatResolver().GetTableResolver();
    const auto indent = static_cast<float>(format.GetIndent());
    if (context_.lineSplitter)
        context_.lineSplitter->splitEnabled = true;
    if (CloseFrame())
        return RESULT_REDO_PAGE;
    // Without a container or an anchor there is nothing to float in, and the table stands in the
    // text at its indent.
    if (!container_ || !anchor_)
        return PlaceInlineTable(table, end, indent);
    // All notes stand where the table begins.
    const TableFootNotes notes(context_, stack_.maxWidth);
    const qro_graphics::Point textPlace = anchor_->GetTextPlace();
    FloatingTableLayout* existing = container_->GetFloatingTableLayout(node);
    if (existing && existing == context_.overflowedFloatingLayout)
        return RESULT_NO_ROOM;
    if (existing && existing->IsCrossed() && context_.pendingFloatingTable &&
        context_.pendingFloatingTable != existing) {
        // One before it has moved since, and now goes on on the next page, too.
        LayoutUtils::ForgetFloatingLayout(context_, *existing);
        container_->RemoveFloatingTableLayout(node);
        return RESULT_REDO_PAGE;
    }
    // The earlier layout keeps its place and is only listed in this column again; its notes are
    // placed anew for this pass. If it is crossed, it becomes pending again and ends the column.
    if (existing && (existing->IsCrossed() || !existing->MustFollowText(textPlace))) {
        column_.AddChild(context_, existing);
        notes.Place(table, GetRoom());
        position_ = end;
        if (!existing->IsCrossed())
            return {};
        context_.pendingFloatingTable = existing;
        return RESULT_NO_ROOM;
    }

    const qro_write::TablePosition& place = *node.GetTablePosition();
    const float room = GetRoom();
    const bool fits = table.GetHeight() <= room;
    // Asked before the table is added, because AddChild marks the page as no longer empty.
    const bool isFirst = IsPageEmpty();
    auto reference = MakeFloatingReference(table, place, room);
    if (!reference)
        return RESULT_NO_ROOM;
    // Anything else is a CrossTableLayoutRef, which makes the cast below valid. Such a part may
    // still hold the complete table, namely when it is used for a table that is moved down.
    const bool isWhole = reference->GetType() == qro_ctrl::LayoutType::TABLE_REF;
    // Only one table can go on on the next page.
    if (context_.pendingFloatingTable && !isWhole &&
        !static_cast<CrossTableLayoutRef&>(*reference).IsComplete())
        return RESULT_NO_ROOM;
    int moveCount = 0;
    // The count outlives the layout it belongs to: one moved once before is replaced by one with a
    // count of 2.
    if (existing) {
        moveCount = existing->GetMoveCount() + 1;
        LayoutUtils::ForgetFloatingLayout(context_, *existing);
        container_->RemoveFloatingTableLayout(node);
    }
    auto owned = std::make_unique<FloatingTableLayout>(reference.release());
    FloatingTableLayout& layout = *owned;
    layout.SetTextPlace(textPlace, moveCount);
    layout.SetBottomLimited(!isWhole || !isAnchoredToText(place));
    layout.SetAllowOverlap(format.IsOverlap());
    if (fits)
        layout.SetLeftIndent(indent);
    LayoutUtils::SetFloatingLayoutXY(context_, *container_, layout);
    LayoutUtils::ApplyFloatingTableAlignedX(layout, table);
    // On an empty page the place is accepted even if the adjustment fails, since the next page
    // would offer nothing better.
    if (!LayoutUtils::AdjustFloatingLayoutPosition(context_, *container_, layout) && !isFirst)
        return RESULT_NO_ROOM;
    // Up to here an early return destroys the new layout; from here on the container owns it, and
    // the column only lists it.
    container_->AddFloatingTableLayout(node, owned.release());
    column_.AddChild(context_, &layout);
    notes.Place(table, GetRoom());
    position_ = end;

    const bool crossed = layout.IsCrossed();
    if (crossed)
        context_.pendingFloatingTable = &layout;
    // PushFloatingLayout comes first so that it runs in any case. After a move the page is redone
    // regardless, because its text was laid out around the old place.
    if (PushFloatingLayout(layout) || moveCount > 0)
        return RESULT_REDO_PAGE;
    if (fits && !crossed)
        return {};
    return RESULT_NO_ROOM;
}

// Null means that the table can't begin here and has to wait for the next column.
std::unique_ptr<qro_ctrl::AbstractLayout> ColumnLayout::Flow::MakeFloatingReference(
    TableLayout& table, const qro_write::TablePosition& place, float room) {
    const bool movedDown = isMovedDown(place);
    const bool fits = table.GetHeight() <= room;
    if (fits && !movedDown)
        return std::make_unique<TableLayoutRef>(table);

    auto part = std::make_unique<CrossTableLayoutRef>(table, nullptr);
    // A table 900 high fits into a room of 1000, but moved down by 200 it has only 800 and may
    // have to be split. With nothing available the part stays without rows, and the first row is
    // tried below.
    const float available = movedDown ? room - place.GetY() : room;
    if (available > 0)
        part->Reference(context_, reader_, available);
    const bool isEmpty = part->GetReferencedRowCount() == 0;
    const bool columnIsEmpty = column_.GetChildCount() == 0;
    // The table is higher than the room here. In a column that already holds something, only a
    // part of exactly one row is accepted.
    if (isAnchoredToText(place) && !movedDown) {
        // Rather than a few rows here, the table gets a column of its own.
        if (!columnIsEmpty && part->GetReferencedRowCount() != 1)
            return nullptr;
        if (isEmpty && IsPageEmpty())
            part->ReferenceFirstRow(context_, UNBOUNDED);
    } else if (isEmpty) {
        // An empty page has to take the first row whatever its height; elsewhere the row is held
        // to the room.
        part->ReferenceFirstRow(context_, IsPageEmpty() ? UNBOUNDED : room);
    }
    if (part->GetReferencedRowCount() == 0)
        return nullptr;
    return part;
}

ColumnLayout::Flow::Step ColumnLayout::Flow::PlaceTableInFrame(TableLayout& table, int end,
                                                               float x) {
    bool placedBefore = false;
    // If the frame was placed before, the table isn't added to it a second time.
    if (const Step ended = EnterFrame(table.GetFrameIndex(), direction_, placedBefore);
        ended || placedBefore)
        return ended;
    // Inside a frame the table stays whole, without regard to the room.
    auto reference = std::make_unique<TableLayoutRef>(table);
    reference->SetX(x);
    reference->SetY(frameStack_.y);
    Advance(frameStack_, frameDirection_, *reference);
    frame_->AddChild(reference.release());
    position_ = end;
    return {};
}

ColumnLayout::Flow::Step ColumnLayout::Flow::PlaceInlineTable(TableLayout& table, int end,
                                                              float x) {
    if (context_.lineSplitter)
        context_.lineSplitter->splitEnabled = true;
    if (CloseFrame())
        return RESULT_REDO_PAGE;
    // Not on an empty page: the table would ask for the break again on each new page and never be
    // placed.
    if (IsBody() && !IsPageEmpty() && beginsPage(table))
        return RESULT_PAGE_BREAK;
    const bool upright = TextDirectionValue::IsVertical(direction_);
    // It may reach into the margin behind the last line, but not beyond the paper.
    const float margin = anchor_ ? anchor_->columnX - anchor_->originX : 0;
    // Vertical lines follow each other sideways, so the room is compared with the width. With a
    // room of 3000 and a margin of 600, a table 3600 wide still stays.
    if (upright && IsBody() && !IsPageEmpty() && table.GetWidth() > GetRoom() + margin)
        return RESULT_NO_ROOM;
    float y = stack_.y;
    float room = GetTableRoom();
    x = GetTableX(table, x);
    if (upright)
        KeepToGap(table, x, y, room);
    else
        AvoidFloatingLayouts(table, x, y, room);

    const TableFootNotes notes(context_, stack_.maxWidth);
    auto reference = std::make_unique<TableLayoutRef>(table);
    // The notes are measured only if the table fits by itself. At 400 high with notes of 80, it is
    // split in a room of 450. Beside vertical text outside the body it is placed whole in any
    // case.
    if ((upright && !IsBody()) ||
        (table.GetHeight() <= room && table.GetHeight() + notes.Measure(*reference) <= room)) {
        reference->SetX(x);
        reference->SetY(y);
        Advance(stack_, direction_, *reference);
        notes.Place(*reference, GetRoom());
        column_.AddChild(context_, reference.release());
        position_ = end;
        if (anchor_)
            anchor_->lineY = anchor_->paragraphY;
        return {};
    }

    auto part = std::make_unique<CrossTableLayoutRef>(table, nullptr);
    part->SetX(x);
    part->SetY(y);
    if (y > stack_.y && !upright)
        FillBesideFloatingLayouts(*part, notes, y, room);
    else if (room > 0)
        notes.Reference(*part, reader_, room);
    if (part->GetHeight() == 0 && IsPageEmpty())
        ForceRow(*part, y);
    // position_ is unchanged here, so the whole table begins in the next column.
    if (part->GetHeight() == 0)
        return RESULT_NO_ROOM;
    CrossTableLayoutRef& placed = *part;
    Advance(stack_, direction_, placed);
    notes.Place(placed, GetRoom());
    column_.AddChild(context_, part.release());
    // The position goes behind the whole table although only its first rows may stand here: the
    // rest is reached through pendingCrossTable, not through the reader. The column ends even if
    // the part is complete.
    position_ = end;
    context_.pendingCrossTable = placed.IsComplete() ? nullptr : &placed;
    return RESULT_NO_ROOM;
}

// Tables lie flat beside vertical text, so that each part can be as high as the column.
float ColumnLayout::Flow::GetTableRoom() const {
    return TextDirectionValue::IsVertical(direction_) ? stack_.maxHeight : GetRoom();
}

// Beside vertical text the alignment doesn't count; the table joins the last line. If lines run to
// the left and the stack is at 5000, a table 1200 wide stands at 3800.
float ColumnLayout::Flow::GetTableX(const TableLayout& table, float alignedX) const {
    if (!TextDirectionValue::IsVertical(direction_))
        return alignedX;
    return IsRightToLeftStack(direction_) ? stack_.x - table.GetWidth() : stack_.x;
}

void ColumnLayout::Flow::KeepToGap(const TableLayout& table, float x, float& y, float& room) const {
    constexpr float LEAST_HEIGHT = 720;
    if (!TextDirectionValue::IsVertical(direction_) || !IsBody() || !anchor_ ||
        !LayoutUtils::IsLineSplittable(context_))
        return;
    // The splitter works from the anchor's origin, the column from its own. The strip is converted
    // for the search, and only the difference goes back: a gap at 1500 in a strip from 1000 moves
    // y down by 500.
    const qro_graphics::Point origin = context_.origins.Top();
    const qro_graphics::Rect strip(origin.x - anchor_->originX + x, origin.y - anchor_->originY + y,
                                   table.GetWidth(), room);
    const qro_graphics::Rect gap = context_.lineSplitter->FindLongestGap(strip);
    // Too short a gap leaves y and the room untouched.
    if (gap.height < LEAST_HEIGHT)
        return;
    y += gap.y - strip.y;
    room = gap.height;
}

// Moves the table right or down until a gap is wide enough. The values passed in and out are
// relative to the column, while the splitter is asked with left and top added.
void ColumnLayout::Flow::AvoidFloatingLayouts(const qro_ctrl::AbstractLayout& table, float& x,
                                              float& y, float& room) {
    if (!anchor_ || !container_ || !LayoutUtils::IsLineSplittable(context_))
        return;
    const qro_graphics::Point origin = context_.origins.Top();
    const float left = origin.x - anchor_->originX;
    const float top = origin.y - anchor_->originY;
    // Below some objects, others may stand.
    while (true) {
        float moveDown = 0;
        const float height = std::min(table.GetHeight(), std::max(room, 0.0f));
        // The lower edge is held at or below the upper one, even where GetWrappedBottom draws it
        // further up.
        const auto spans = context_.lineSplitter->SplitVertically(
            stack_.maxWidth, left, top + y, left + stack_.maxWidth,
            std::max(top + y, GetWrappedBottom(top + y + height)), *anchor_, false, moveDown);
        if (!spans)
            return;
        for (const qro_graphics::Rect& span : *spans) {
            if (span.width < table.GetWidth())
                continue;
            // The first gap wide enough wins. The table moves to the right only as far as it must:
            // aligned at 300, it stays there in a gap that begins at 0.
            x = std::max(x, span.x - left);
            y = span.y - top;
            return;
        }
        // No gap is wide enough: the table stands below the objects.
        float below = spans->empty() ? y + moveDown : y;
        // With y at 100 and the lowest object ending at 340, the next round starts at 340 with 240
        // less room.
        if (const auto edges = FindFloatingEdges(top + below, top + below + height))
            below = std::max(below, edges->bottom - top);
        room -= below - y;
        // Each further round uses up at least 1 of the room, so the loop ends. The room can come
        // back as zero or less, and callers have to allow for that.
        if (below - y < 1 || room <= 0) {
            y = below;
            return;
        }
        y = below;
    }
}

float ColumnLayout::Flow::GetWrappedBottom(float bottom) const {
    float end = bottom - 1;
    for (const FloatingLayout* layout : *context_.lineSplitter->TopFloatingLayoutList()) {
        // Only objects that begin at or below the edge count here. For an edge of 500 and an
        // object at 505 with a top space of 10 and no outline, the result is 494, so that its
        // space isn't touched.
        if (layout->GetY() < bottom - 1)
            continue;
        const float outline = layout->GetLayoutExtentTop() - layout->GetRenderingExtentTop();
        end = std::min(end, layout->GetY() - layout->GetTopSpace() - outline - 1);
    }
    return end;
}

// Called only when y lies below stack_.y. Only KeepToGap and AvoidFloatingLayouts bring that
// about, and both need the anchor and the line splitter that are used here unchecked.
void ColumnLayout::Flow::FillBesideFloatingLayouts(CrossTableLayoutRef& part,
                                                   const TableFootNotes& notes, float y,
                                                   float room) {
    const float top = context_.origins.Top().y - anchor_->originY + stack_.y;
    const auto edges = FindFloatingEdges(top, top + y - stack_.y);
    std::pair larger(y, room);
    std::pair smaller(stack_.y, edges ? edges->top - top : 0);
    // The gap above the objects competes with the room below them: 350 above is tried before 200
    // below. The other is used only if the first takes no row.
    if (larger.second < smaller.second)
        std::swap(larger, smaller);
    // Nothing is forced here, where it might be cut off.
    const bool pageStart = std::exchange(context_.pageStart, false);
    for (const auto& [place, available] : {larger, smaller}) {
        part.SetY(place);
        notes.Reference(part, reader_, std::max(available, 0.0f));
        if (part.GetHeight() > 0)
            break;
    }
    // If both tries failed, the part has no height, and the caller decides whether to force a row.
    context_.pageStart = pageStart;
}

void ColumnLayout::Flow::ForceRow(CrossTableLayoutRef& part, float y) {
    // It lies over the floating objects that left no room, so that one has to do.
    const float room =
        TextDirectionValue::IsVertical(direction_) ? stack_.maxHeight : stack_.remaining;
    // If the table had to give way, y is below stack_.y and nothing is available, so the row comes
    // from the last argument of Reference alone. Otherwise the part may fill what is left.
    const float available = y > stack_.y ? 0 : std::max(room, 0.0f);
    part.SetY(stack_.y);
    part.Reference(context_, reader_, available, true);
}

std::optional<ColumnLayout::Flow::Edges> ColumnLayout::Flow::FindFloatingEdges(float top,
                                                                               float bottom) const {
    std::optional<Edges> edges;
    const float left = context_.origins.Top().x - anchor_->originX;
    for (const FloatingLayout* layout : *context_.lineSplitter->TopFloatingLayoutList()) {
        const float start = layout->GetY() - layout->GetTopSpace();
        const float end = layout->GetY() + layout->GetHeight() + layout->GetBottomSpace();
        // An object that begins less than 1 above the lower edge counts as below it. Sideways, any
        // overlap with the column is enough.
        if (layout->GetY() >= bottom - 1 || end <= top ||
            layout->GetX() >= left + stack_.maxWidth || layout->GetX() + layout->GetWidth() <= left)
            continue;
        // All objects are joined into one range: 100 to 200 and 250 to 320 give 100 to 320,
        // without the gap between them. No object at all gives an empty result.
        edges = edges ? Edges{std::min(edges->top, start), std::max(edges->bottom, end)}
                      : Edges{start, end};
    }
    return edges;
}

}  // namespace qro_write_ctrl
