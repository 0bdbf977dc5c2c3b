/*
 * Gathers framed paragraphs and drop caps and gives them a place among the floating objects.
 * EnterFrame continues the open frame, takes over one from an earlier attempt at the page, or has
 * OpenFrame start a new one; PlaceFrame later turns it into a floating layout in the container and
 * the column. Placed frames are found again by the story position at which they start, which is
 * how a repeated attempt avoids doing the work twice. A drop cap is the special case: it waits for
 * the paragraph after it, whose lines set its height. A true answer from the placing methods means
 * that the page has to be laid out again.
 */
#include "write/ctrl/layout/pages/ColumnFlow.h"

#include <algorithm>

#include "base/ScopedValue.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/table/TableFootNotes.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/RowHeight.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;
using qro_write::Frame;
using qro_write::RowHeight;

namespace {

// How high a drop cap is that stands beside a number of lines.
float getDropCapHeight(const ParagraphLayout& paragraph, int lineCount) {
    // A paragraph of one line stands for the missing ones with its whole height: 18 high beside 3
    // lines gives 54. Otherwise the lines are added up, and those that don't exist count like the
    // first: lines of 14 and 16 beside 3 give 14 + 16 + 14 = 44. There must be at least one line.
    if (paragraph.GetChildCount() == 1)
        return paragraph.GetHeight() * static_cast<float>(lineCount);
    float height = 0;
    for (int index = 0; index < lineCount; ++index) {
        const LineLayout* line = paragraph.GetLine(index);
        if (!line)
            line = paragraph.GetLine(0);
        height += line->GetAscent() + line->GetDescent();
    }
    return height;
}

}  // namespace

ColumnLayout::Flow::Step ColumnLayout::Flow::EnterFrame(int frameIndex, DIRECTION direction,
                                                        bool& placedBefore) {
    const auto& frames = context_.GetFormatManager().GetFrames();
    // Paragraphs whose frame can be attached to the open one go on filling it, and its stack stays
    // as it is.
    if (frame_ && frames.Get(frameIndex)->IsAttachable(*frames.Get(frameIndex_)))
        return {};
    if (CloseFrame())
        return RESULT_REDO_PAGE;
    frameTextPlace_ = {};
    if (anchor_) {
        // Where the text stands now, measured from the origin of the container. It is stored with
        // the frame, so that a later attempt can tell whether the text has moved since.
        frameTextPlace_ = {anchor_->columnX - anchor_->originX,
                           context_.origins.Top().y + stack_.y - anchor_->originY};
    }
    frameMoveCount_ = 0;
    FloatingFrameLayout* existing =
        container_ ? container_->GetFloatingFrameLayout(position_) : nullptr;
    if (existing && existing != context_.overflowedFloatingLayout &&
        existing->MustFollowText(frameTextPlace_)) {
        // It stays until the frame has found its new place.
        frameMoveCount_ = existing->GetMoveCount() + 1;
        existing = nullptr;
    }
    if (!existing) {
        OpenFrame(frameIndex, direction);
        return {};
    }
    placedBefore = true;
    // This frame has been marked as overflowing, so the column ends before it instead of taking it
    // in again.
    if (existing == context_.overflowedFloatingLayout)
        return RESULT_NO_ROOM;
    column_.AddChild(context_, existing);
    // The page starts over with its notes, but the frame isn't laid out again.
    TableFootNotes(context_, stack_.maxWidth).Place(*existing, GetRoom());
    // Moves on by at least 1, so that an empty frame can't hold up Fill.
    Seek(position_ + std::max(existing->GetSize(), 1));
    if (context_.storyLength <= position_)
        return RESULT_END;
    return {};
}

void ColumnLayout::Flow::OpenFrame(int frameIndex, DIRECTION direction) {
    // This has to come before frame_ is set, because CloseGroups would otherwise use the direction
    // of the frame for the stack of the column.
    CloseGroups(stack_);
    // The text after the frame should follow on from the paragraph before it, so that one is saved
    // for PlaceDropCap and PlaceFrame, and the frame begins without a predecessor.
    paragraphBeforeFrame_ = context_.previousParagraph;
    context_.previousParagraph = {};
    context_.previousParagraph.interrupted = true;
    if (context_.lineSplitter)
        context_.lineSplitter->splitEnabled = false;

    const Frame& frame = *context_.GetFormatManager().GetFrames().Get(frameIndex);
    frame_ = std::make_unique<FrameLayout>(position_, frame, direction,
                                           anchor_ ? anchor_->pageWidth : stack_.maxWidth);
    frameIndex_ = context_.currentFrameIndex = frameIndex;
    frameDirection_ = direction;
    frameStack_ = {};
    frameStack_.maxWidth = stack_.maxWidth;
    frameStack_.maxHeight = stack_.maxHeight;
    frameStack_.remaining = UNBOUNDED;
    // A drop cap keeps the limits of the column; PlaceDropCap fits its width and height later.
    if (frame.GetDropCap() != Frame::DROP_CAP_NONE)
        return;
    // Vertical text stacks sideways, so the width is unbounded and a height that isn't automatic
    // limits the lines. In horizontal text a fixed width limits the lines, and only an exact
    // height limits the stack.
    if (TextDirectionValue::IsVertical(direction)) {
        if (frame.GetHeightRule() != RowHeight::AUTOMATIC)
            frameStack_.maxHeight = frame.GetHeight();
        frameStack_.maxWidth = UNBOUNDED;
        frameStack_.x = IsRightToLeftStack(direction) ? frame_->GetFixedWidth() : 0;
    } else {
        if (frame_->GetFixedWidth() > 0)
            frameStack_.maxWidth = frame_->GetFixedWidth();
        if (frame.GetHeightRule() == RowHeight::EXACT)
            frameStack_.maxHeight = frame.GetHeight();
    }
}

ColumnLayout::Flow::Step ColumnLayout::Flow::PlaceDropCap(qro_text::ParagraphNode& node,
                                                          bool rightToLeft) {
    // The paragraph tells the height of its lines. Afterwards it is laid out beside the drop cap.
    ParagraphLayout trial(node);
    LayoutResult result;
    {
        // The trial only measures. Without the footnote builder it places no footnotes, and the
        // border, shade and previous paragraph are set for its duration alone, so that the real
        // layout starts from the same state. The previous paragraph is the one before the frame,
        // as it will be then.
        const qro_base::ScopedValue<FootNoteLayoutBuilder*> notes(context_.footNoteBuilder,
                                                                  nullptr);
        const qro_base::ScopedValue border(context_.borderInfo, {});
        const qro_base::ScopedValue shade(context_.shadeInfo, {});
        const qro_base::ScopedValue previous(context_.previousParagraph, paragraphBeforeFrame_);
        LayoutUtils::ResolveIndents(context_, rightToLeft);
        const bool upright = TextDirectionValue::IsVertical(direction_);
        result = trial.Layout(context_, {.reader = reader_,
                                         .tabs = LayoutUtils::GetTabsInfo(context_, node),
                                         .direction = direction_,
                                         .rightToLeft = rightToLeft,
                                         .firstInColumn = column_.GetChildCount() == 0,
                                         .start = position_,
                                         .x = stack_.x,
                                         .y = stack_.y,
                                         .width = upright ? UNBOUNDED : stack_.maxWidth,
                                         .height = upright ? stack_.maxHeight : UNBOUNDED});
    }
    if (result == RESULT_REDO_PAGE)
        return result;
    frame_->AdjustWidthToContents(stack_.maxWidth);
    if (trial.GetChildCount() > 0) {
        const float height =
            getDropCapHeight(trial, std::max<int>(frame_->GetFrame().GetLines(), 1));
        // A drop cap that is too high goes to the next column with its paragraph. In a column
        // without children it is placed all the same, since waiting for more room might never end.
        if (height > GetRoom() && column_.GetChildCount() > 0) {
            DropFrame();
            return RESULT_NO_ROOM;
        }
        frame_->SetHeight(height);
    }
    if (PlaceFrame(&trial))
        return RESULT_REDO_PAGE;
    // The trial has moved the reader. Back at position_, the paragraph is laid out once more, now
    // with the drop cap in its way.
    Seek(position_);
    return {};
}

bool ColumnLayout::Flow::IsDropCap() const {
    return frame_ && frame_->GetFrame().GetDropCap() != Frame::DROP_CAP_NONE;
}

bool ColumnLayout::Flow::StandsBesideFirstDropCap() const {
    const int count = column_.GetChildCount();
    // The drop cap may still be open, with no child in the column, or already placed as its single
    // child; PlaceParagraph asks in both situations.
    return startsPage_ && (count == 0 ? IsDropCap() : count == 1 && column_.IsDropCap(0));
}

void ColumnLayout::Flow::DropFrame() {
    // Must come before the reset, as CloseGroups takes the direction from the open frame.
    CloseGroups(frameStack_);
    frame_.reset();
}

bool ColumnLayout::Flow::PlaceFrame(const ParagraphLayout* dropCapParagraph) {
    CloseGroups(frameStack_);
    context_.previousParagraph = paragraphBeforeFrame_;
    if (context_.lineSplitter)
        context_.lineSplitter->splitEnabled = true;
    // From here on no frame is open for the other methods. Closing the groups above still needed
    // it.
    std::unique_ptr<FrameLayout> owned = std::move(frame_);
    frameIndex_ = context_.currentFrameIndex = -1;
    // A frame without paragraphs, or without a container or an anchor, is discarded and doesn't
    // disturb the page.
    if (!container_ || !anchor_ || owned->GetChildCount() == 0)
        return false;

    const qro_graphics::Point origin = context_.origins.Top();
    const uint8_t dropCap = owned->GetFrame().GetDropCap();
    if (dropCapParagraph) {
        // The drop cap lines up with the trial paragraph; any other frame is anchored below what
        // the column already holds.
        anchor_->paragraphY = origin.y + dropCapParagraph->GetY();
    } else {
        const qro_ctrl::AbstractLayout* last = column_.GetNextChild(column_.GetChildCount(), false);
        anchor_->paragraphY = origin.y + (last ? last->GetY() + last->GetHeight() : 0);
    }
    if (dropCap == Frame::DROP_CAP_NONE) {
        anchor_->characterX = origin.x;
    } else {
        anchor_->characterX = dropCap == Frame::DROP_CAP_MARGIN
                                  ? anchor_->originX + anchor_->leftMargin
                                  : anchor_->columnX + anchor_->columnIndent;
    }
    anchor_->lineY = anchor_->paragraphY;

    owned->UpdateFrameLayout(stack_.maxWidth);
    owned->NarrowParagraphs(frameStack_.maxWidth);
    const int position = owned->GetStartPosition();
    // A frame left by an earlier attempt makes way for the new one. The context has to forget it
    // while it still exists, so the removal comes second.
    if (const FloatingFrameLayout* previous = container_->GetFloatingFrameLayout(position)) {
        LayoutUtils::ForgetFloatingLayout(context_, *previous);
        container_->RemoveFloatingFrameLayout(position);
    }
    auto layout = std::make_unique<FloatingFrameLayout>(owned.release());
    // EnterFrame compares this place with that of the text in the next attempt and goes on
    // counting from this number.
    layout->SetTextPlace(frameTextPlace_, frameMoveCount_);
    LayoutUtils::SetFloatingLayoutXY(context_, *container_, *layout);
    LayoutUtils::AdjustFloatingLayoutPosition(context_, *container_, *layout);
    // The container receives the layout through release, so the reference is taken first and used
    // for the column, the notes and the list.
    FloatingFrameLayout& placed = *layout;
    container_->SetFloatingFramelayout(position, layout.release());
    column_.AddChild(context_, &placed);
    TableFootNotes(context_, stack_.maxWidth).Place(placed, GetRoom());
    // The call stands first so that the object enters the list whatever the move count is.
    return PushFloatingLayout(placed) || frameMoveCount_ > 0;
}

// Text that stands above the object already must make way for it, and so must the notes of the
// page. Where there are several columns, that may concern any of them.
bool ColumnLayout::Flow::PushFloatingLayout(FloatingLayout& layout) {
    auto* list = context_.lineSplitter ? context_.lineSplitter->TopFloatingLayoutList() : nullptr;
    if (!list)
        return false;
    list->push_back(&layout);
    // With several columns or with notes on the page, the page is always redone. Otherwise the
    // upper edge decides, including the distance kept from text: with both origins at 50, an
    // object at 200 with 10 above it begins at 240, and text that has reached 230 ends at 280, so
    // the page starts over.
    return !singleColumn_ || GetNotesExtent() > 0 ||
           anchor_->originY + layout.GetY() - layout.GetTopSpace() <
               context_.origins.Top().y + stack_.y;
}

}  // namespace qro_write_ctrl
