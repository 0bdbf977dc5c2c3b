/*
 * Lays out one column step by step: carried notes first, then the rest of a carried table, then
 * paragraphs, tables and frames until room, text or a break ends it. Run brackets Fill, which does
 * the placing, and Finish, which settles the size of the column. Two values drive the work:
 * position_ says how far the story has been used, and stack_ says where the next child goes and
 * how much room is left. Borders, shades, notes and the previous paragraph live in the layout
 * context, through which one column affects the next. A frame collects its paragraphs in a stack
 * of its own and joins the column when it is closed.
 */
#include "write/ctrl/layout/pages/ColumnFlow.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <string>

#include "base/ScopedValue.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/WriteDocumentView.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;
using qro_text::TextDirectionValue;
using qro_text_ctrl::IParagraphReader;

namespace {

constexpr int CONTENTS_TABLE_FIELD = 89;

// Whether the entries of a table of contents are hyperlinks, as its instruction says.
bool hasHyperlinks(const qro_text::CompositeNode& root, const qro_write::Field& field) {
    // The instruction lies between the begin mark of the field and its separator, or its end when
    // the separator position is negative. With the begin at 10 and the separator at 25, the 14
    // characters from 11 to 24 are read.
    const int start = field.GetBeginPos() + 1;
    const int end = field.GetSeparatorPos() >= 0 ? field.GetSeparatorPos() : field.GetEndPos();
    // An empty instruction has no switches. Leaving here also keeps a negative length from turning
    // into a huge unsigned one.
    if (end <= start)
        return false;
    std::u16string instruction;
    auto length = static_cast<uint64_t>(end - start);
    root.FillContents(instruction, static_cast<uint64_t>(start), length);
    return instruction.find(u"\\h") != std::u16string::npos ||
           instruction.find(u"\\H") != std::u16string::npos;
}

}  // namespace

ColumnLayout::Flow::Flow(ColumnLayout& column, LayoutContext& context,
                         IWriteParagraphReader& reader, bool singleColumn, float width,
                         float height)
    : column_(column),
      context_(context),
      reader_(reader),
      singleColumn_(singleColumn),
      direction_(context.textDirections.Top()),
      container_(context.containers.Top()),
      anchor_(context.anchors.Top()),
      startsPage_(context.pageStart),
      position_(column.startPosition_) {
    stack_.maxWidth = width;
    stack_.maxHeight = height;
    // A right-to-left stack begins at the right edge and x shrinks as it grows; the others begin
    // at 0 and grow.
    stack_.x = IsRightToLeftStack(direction_) ? width : 0;
    // Vertical text stacks its paragraphs sideways, so its room is used up in width, not in
    // height.
    stack_.remaining = TextDirectionValue::IsVertical(direction_) ? width : height;
}

LayoutResult ColumnLayout::Flow::Run() {
    const qro_base::ScopedValue<const qro_ctrl::AbstractLayout*> noteWidth(context_.noteWidthLayout,
                                                                           &column_);
    context_.sectionBreakAlone = false;
    if (anchor_)
        anchor_->paragraphY = anchor_->lineY = context_.origins.Top().y;
    LayoutResult result = Fill();
    // A frame may still be open when the text runs out, as nothing after it has closed it. Placing
    // it can call for a new attempt at the page. If one is due already, the frame is merely
    // discarded below.
    if (result != RESULT_REDO_PAGE && CloseFrame())
        result = RESULT_REDO_PAGE;
    if (result == RESULT_REDO_PAGE)
        context_.ResetParagraphs();
    frame_.reset();
    Finish(result);
    return result;
}

// Each step answers an empty value to go on or a result that ends the column. Carried notes and
// the carried table come before the reader is set up, because they belong ahead of new text.
LayoutResult ColumnLayout::Flow::Fill() {
    if (const Step ended = PlaceCarriedNotes())
        return *ended;
    if (const Step ended = ContinueTable())
        return *ended;
    if (!reader_.Init(position_))
        return reader_.IsEnd() ? RESULT_END : RESULT_NEXT;
    // Without any room, the page still gets a line.
    while (stack_.remaining > 0 || IsPageEmpty()) {
        if (context_.forceStopped)
            return RESULT_END;
        // A negative columnEnd sets no limit. Otherwise the column stops at that position even if
        // there is room left.
        if (context_.columnEnd >= 0 && position_ >= context_.columnEnd)
            return RESULT_NO_ROOM;
        // PlaceFrame adds this indent to the place of a drop cap, so the value of an earlier
        // paragraph must not linger.
        if (anchor_)
            anchor_->columnIndent = 0;
        Step ended;
        switch (reader_.CheckState()) {
            case IParagraphReader::STATE_PARAGRAPH:
                ended = PlaceParagraph();
                break;
            case IParagraphReader::STATE_TABLE:
                ended = PlaceTable();
                break;
            default:
                return reader_.IsEnd() ? RESULT_END : RESULT_NEXT;
        }
        if (ended)
            return *ended;
    }
    // The last child may have used up the room and the story at once; then the end of the story
    // counts, not the lack of room.
    return reader_.CheckState() == IParagraphReader::STATE_END ? RESULT_END : RESULT_NO_ROOM;
}

void ColumnLayout::Flow::Finish(LayoutResult result) {
    const int count = column_.GetChildCount();
    const qro_ctrl::AbstractLayout* last = column_.GetChild(count - 1);
    const auto* paragraph = last && last->GetType() == qro_ctrl::LayoutType::PARAGRAPH
                                ? static_cast<const ParagraphLayout*>(last)
                                : nullptr;
    // The last paragraph counts as split when position_ is still before the end of its node. Its
    // border and shade groups are then left open for the next column, and topPending is set if a
    // border is in use. In the other case the groups end here, which may still move the stack, so
    // this comes before the size is taken from it.
    if (paragraph && position_ < LayoutUtils::GetEnd(paragraph->GetParagraphNode())) {
        // The rest of the paragraph stands in the same box, but in another column.
        context_.borderInfo.lastParagraph = nullptr;
        context_.borderInfo.topPending = context_.borderInfo.index >= 0;
        context_.shadeInfo.lastParagraph = nullptr;
    } else {
        CloseGroups(stack_);
    }
    context_.previousParagraph = {};
    column_.Pack();
    if (last) {
        // Text that was skipped before the first child counts as hidden: with a start at 100 and a
        // first child at 104, that is 4 positions. What lies behind the column is counted only
        // when the story has really ended, since otherwise it is still to be laid out.
        column_.hiddenBefore_ = std::max(column_.GetPos() - column_.startPosition_, 0);
        if (result == RESULT_END && !context_.forceStopped)
            column_.hiddenAfter_ =
                std::max(context_.storyLength - column_.startPosition_ - column_.GetSize(), 0);
    }

    if (!TextDirectionValue::IsVertical(direction_)) {
        column_.SetHeight(stack_.y);
        // A section break on a line of its own takes no room.
        if (result == RESULT_SECTION_BREAK && context_.sectionBreakAlone && paragraph &&
            paragraph->GetChildCount() > 1) {
            // Takes off everything from the top of the last line down. With a column height of
            // 300, a paragraph height of 60 and the last line at 45, the column ends up 285 high.
            // A paragraph of one line is left as it is.
            const LineLayout& line = *paragraph->GetLine(paragraph->GetChildCount() - 1);
            column_.SetHeight(column_.GetHeight() - (paragraph->GetHeight() - line.GetY()));
        }
    } else if (IsRightToLeftStack(direction_)) {
        // The stack has grown leftwards, so the unused width is on the left. With a maximum width
        // of 400 and x at 150, the column moves right by 150 and becomes 250 wide, and its
        // children move left by 150 to stay where they were on the page. Floating objects are
        // measured from the origin of the container, not from the column, and keep their
        // coordinates.
        const float free = std::max(stack_.x, 0.0f);
        column_.SetX(column_.GetX() + free);
        column_.SetWidth(stack_.maxWidth - free);
        for (int index = 0; index < count; ++index) {
            qro_ctrl::AbstractLayout* child = column_.GetChild(index);
            if (!LayoutUtils::IsFloatingLayout(*child))
                child->SetX(child->GetX() - free);
        }
    } else {
        column_.SetWidth(stack_.x);
    }
}

// Notes.

ColumnLayout::Flow::Step ColumnLayout::Flow::PlaceCarriedNotes() {
    FootNoteLayoutBuilder* footNotes = context_.footNoteBuilder;
    if (footNotes && footNotes->HasUnfinishedNotes()) {
        // The inner call runs first and answers how many notes are finished; the builder then
        // drops that many from those it carries.
        footNotes->ClearUnfinishedFootNote(PlaceCarriedNotes(*footNotes));
    }
    EndNoteLayoutBuilder* endNotes = context_.endNoteBuilder;
    // Footnotes that are still unfinished end the column if no room is left or if endnotes are
    // waiting behind them. Otherwise text may go on above them.
    if (footNotes && footNotes->HasUnfinishedNotes() &&
        (GetRoom() <= 0 || (endNotes && endNotes->HasUnfinishedNotes())))
        return RESULT_NO_ROOM;
    if (!endNotes || !endNotes->HasUnfinishedNotes())
        return {};
    // They stand behind all text, so that the column holds nothing else.
    endNotes->ClearUnfinishedEndNote(PlaceCarriedNotes(*endNotes));
    // Once the endnotes are done, the column ends like one with a section break, so no text is
    // begun beneath them.
    return endNotes->HasUnfinishedNotes() ? RESULT_NO_ROOM : RESULT_SECTION_BREAK;
}

// Answers how many notes have come to their end.
int ColumnLayout::Flow::PlaceCarriedNotes(NoteLayoutBuilder& builder) {
    float beside = 0;  // what they leave to the objects in the column
    if (anchor_ && context_.lineSplitter) {
        const float left = anchor_->columnX - anchor_->originX;
        const float top = context_.origins.Top().y + stack_.y - anchor_->originY;
        const float right = left + anchor_->columnWidth;
        // The notes have to fit below the floating objects that reach into the column, so the
        // stretch from the current place down to their lowest edge is taken from the room.
        const float edge = context_.lineSplitter->GetLowestEdge(left, right, top);
        beside = edge - top;
        if (&builder == context_.endNoteBuilder) {
            // They stand in one gap, wherever objects have their places on the page.
            const float bottom = top + GetRoom();
            // The sum leaves exactly the highest gap. With top 100, room 500, edge 150 and a
            // highest gap of 300, beside is 50 + (600 - 150 - 300) = 200, and 500 - 200 gives 300
            // again.
            beside +=
                bottom - edge - context_.lineSplitter->GetHighestGap(left, right, edge, bottom);
        }
    }
    const auto layout = [&](const qro_write::Note& note, int start, float room) {
        return TextDirectionValue::IsVertical(direction_)
                   ? builder.Layout(note, direction_, start, room, stack_.maxHeight)
                   : builder.Layout(note, direction_, start, stack_.maxWidth, room);
    };
    const NoteCarry carry = builder.GetCarry();
    int placed = 0;
    for (const qro_write::Note* note : carry.notes) {
        // Only the first carried note can have been begun in an earlier column; the others start
        // at 0.
        const int start = placed == 0 ? carry.resumePosition : 0;
        // The room is computed anew for every note, because GetRoom subtracts the extent of the
        // note areas, which changes as notes are added.
        const float room = GetRoom() - beside;
        const bool alone = placed == 0 && IsPageEmpty();
        bool fits = layout(*note, start, room);
        // The second attempt is for the first note on an empty page, and only if the first attempt
        // left nothing in the area. Without it, a line higher than the page would be carried along
        // for ever.
        if (!fits && alone && !(builder.GetArea() && builder.GetArea()->HasChildLayout())) {
            // What comes next is higher than any page: place a line of it all the same.
            context_.stopAfterLine = true;
            fits = layout(*note, start, UNBOUNDED);
            context_.stopAfterLine = false;
        }
        if (!fits)
            break;
        ++placed;
    }
    // A note that did not fit is not counted, so the callers leave it with the builder for the
    // next column.
    return placed;
}

float ColumnLayout::Flow::GetNotesExtent() const {
    return (context_.footNoteBuilder ? context_.footNoteBuilder->GetAreaExtent() : 0) +
           (context_.endNoteBuilder ? context_.endNoteBuilder->GetAreaExtent() : 0);
}

// Paragraphs.

ColumnLayout::Flow::Step ColumnLayout::Flow::PlaceParagraph() {
    const auto& format = context_.GetFormatResolver().GetParagraphResolver();
    qro_text::ParagraphNode& node = *reader_.GetParagraphNode();
    const bool continues = NodeUtils::GetAbsStart(node) < position_;
    const bool isFirst = column_.GetChildCount() == 0;
    // The break is passed over for the rest of a split paragraph, outside the body, and where the
    // paragraph already opens a column after a break. Without that last test it would ask for a
    // new page again on every page. A first drop cap that stands before the paragraph doesn't
    // count as content either.
    if (format.IsPageBreakBefore() && !continues && IsBody() &&
        !(context_.afterBreak && isFirst && !frame_) && !StandsBesideFirstDropCap()) {
        // A drop cap goes to the page of its paragraph.
        if (IsDropCap())
            DropFrame();
        return RESULT_PAGE_BREAK;
    }
    // A new paragraph at the top of a column starts without an open border or shade. One that
    // continues keeps them, as Finish left them open for it.
    if (isFirst && !frame_ && !continues) {
        context_.borderInfo = {};
        context_.shadeInfo = {};
    }

    context_.inCell = false;
    // The rest of a split paragraph takes the direction that was recorded with its first part, so
    // that both parts agree.
    const bool rightToLeft = continues && position_ == column_.startPosition_
                                 ? context_.lastParagraphRtl
                                 : format.IsBidi();
    const int frameIndex = LayoutUtils::GetValidFrameIndex(context_, format, frameIndex_);
    if (frameIndex >= 0) {
        bool placedBefore = false;
        // With placedBefore set, the frame has been taken over whole from an earlier attempt and
        // position_ is already behind it, so this paragraph must not be laid out again.
        if (const Step ended = EnterFrame(frameIndex, format.GetTextFlow(direction_), placedBefore);
            ended || placedBefore)
            return ended;
        LayoutResult result = RESULT_NEXT;
        // The unbounded room keeps the end of the column from cutting a paragraph inside a frame.
        std::unique_ptr<ParagraphLayout> paragraph =
            MakeParagraph(node, rightToLeft, frameStack_, UNBOUNDED, result);
        return AddParagraph(std::move(paragraph), result);
    }

    // OpenFrame has switched splitting off. It has to be on again here, before PlaceFrame does so,
    // because PlaceDropCap lays out its trial paragraph while the frame is still open.
    if (context_.lineSplitter)
        context_.lineSplitter->splitEnabled = true;
    // This leaves position_ at the paragraph and the frame closed, so the next round of Fill meets
    // the same paragraph again and lays it out normally.
    if (IsDropCap())
        return PlaceDropCap(node, rightToLeft);
    if (CloseFrame())
        return RESULT_REDO_PAGE;
    LayoutResult result = RESULT_NEXT;
    std::unique_ptr<ParagraphLayout> paragraph =
        MakeParagraph(node, rightToLeft, stack_, GetRoom(), result);
    return AddParagraph(std::move(paragraph), result);
}

std::unique_ptr<ParagraphLayout> ColumnLayout::Flow::MakeParagraph(qro_text::ParagraphNode& node,
                                                                   bool rightToLeft, Stack& stack,
                                                                   float room,
                                                                   LayoutResult& result) {
    const DIRECTION direction = frame_ ? frameDirection_ : direction_;
    const bool upright = TextDirectionValue::IsVertical(direction);
    const float remaining = stack.remaining;
    LayoutUtils::BeginParagraph(context_, direction, rightToLeft, stack.x, stack.y,
                                &stack.remaining);
    // BeginParagraph may use up some of the stack, and room was worked out before that. If
    // remaining falls from 500 to 494, a room of 420 becomes 414. Unbounded room stays as it is,
    // so that it can still be recognized.
    if (room != UNBOUNDED)
        room += stack.remaining - remaining;
    if (anchor_ && !upright)
        anchor_->paragraphY = context_.origins.Top().y + stack.y;

    // A frame has no place yet while it is being filled, so its notes wait until PlaceFrame deals
    // with them.
    const qro_base::ScopedValue notesDeferred(context_.notesDeferred, frame_ != nullptr);
    return LayoutUtils::MakeParagraphLayout(context_, node,
                                            {.reader = reader_,
                                             .tabs = LayoutUtils::GetTabsInfo(context_, node),
                                             .direction = direction,
                                             .rightToLeft = rightToLeft,
                                             .firstInColumn = column_.GetChildCount() == 0,
                                             .start = position_,
                                             .x = stack.x,
                                             .y = stack.y,
                                             .width = upright ? room : stack.maxWidth,
                                             .height = upright ? stack.maxHeight : room,
                                             .kept = frame_ ? nullptr : GetKeptParagraphs()},
                                            result);
}

// Takes over the paragraph and decides whether the column goes on. The order matters: position_ is
// moved first, because MarkContentsTable and the test for the end of the story read it. The
// paragraph goes to the frame or to the column, or is destroyed here if it isn't used.
ColumnLayout::Flow::Step ColumnLayout::Flow::AddParagraph(
    std::unique_ptr<ParagraphLayout> paragraph, LayoutResult result) {
    if (result == RESULT_REDO_PAGE) {
        LayoutUtils::ForgetParagraph(context_, *paragraph);
        return result;
    }
    if (result == RESULT_NO_ROOM && paragraph->GetChildCount() == 0 && !frame_ && IsPageEmpty())
        result = ForceLine(*paragraph);
    // Without lines there is either no room, and the next column tries again, or nothing to show.
    // In the latter case the position moves on by at least 1, so that Fill can't meet the same
    // place for ever.
    if (paragraph->GetChildCount() == 0) {
        LayoutUtils::ForgetParagraph(context_, *paragraph);
        if (result == RESULT_NO_ROOM)
            return result;
        // Nothing of it is shown.
        Seek(std::max(LayoutUtils::GetEnd(paragraph->GetParagraphNode()), position_ + 1));
        return {};
    }

    context_.afterBreak = false;
    position_ = paragraph->GetPos() + paragraph->GetSize();
    // The result goes no further here: a break or a lack of room inside a frame doesn't end the
    // column.
    if (frame_) {
        LayoutUtils::KeepParagraph(context_, *paragraph);
        Advance(frameStack_, frameDirection_, *paragraph);
        frame_->AddChild(paragraph.release());
        return {};
    }
    MarkContentsTable(*paragraph);
    // The mark of a section break doesn't advance the stack, so it uses no room of the column.
    if (paragraph->GetSize() == 1 && result == RESULT_SECTION_BREAK)
        AppendSectionBreak(*paragraph);
    else
        Advance(stack_, direction_, *paragraph);
    LayoutUtils::KeepParagraph(context_, *paragraph);
    if (paragraph->HasFlag(ParagraphLayout::RIGHT_TO_LEFT)) {
        LayoutUtils::ChangeLayoutToRTL(*paragraph, direction_, stack_.maxWidth, stack_.maxHeight);
    }
    column_.AddChild(context_, paragraph.release());

    // This comes before the breaks, so a break that is the very last thing in the story counts as
    // its end and opens no further column.
    if (context_.storyLength <= position_)
        return RESULT_END;
    switch (result) {
        case RESULT_END:
            // The text goes on behind something that isn't shown.
            if (context_.forceStopped)
                return result;
            Seek(position_);
            return {};
        case RESULT_NO_ROOM:
        case RESULT_PAGE_BREAK:
        case RESULT_SECTION_BREAK:
        case RESULT_COLUMN_BREAK:
            return result;
        default:
            return {};
    }
}

LayoutResult ColumnLayout::Flow::ForceLine(ParagraphLayout& paragraph) {
    // The reader has moved during the failed attempt and must return to the start of the
    // paragraph. With unbounded room in the stacking direction any line fits, and stopAfterLine
    // has to be reset afterwards or later paragraphs would be cut as well.
    context_.stopAfterLine = true;
    Seek(position_);
    const bool upright = TextDirectionValue::IsVertical(direction_);
    const LayoutResult result = paragraph.Layout(
        context_, {.reader = reader_,
                   .tabs = LayoutUtils::GetTabsInfo(context_, paragraph.GetParagraphNode()),
                   .direction = direction_,
                   .rightToLeft = paragraph.HasFlag(ParagraphLayout::RIGHT_TO_LEFT),
                   .firstInColumn = true,
                   .start = position_,
                   .x = stack_.x,
                   .y = stack_.y,
                   .width = upright ? UNBOUNDED : stack_.maxWidth,
                   .height = upright ? stack_.maxHeight : UNBOUNDED});
    context_.stopAfterLine = false;
    return result;
}

// A section break without text stands at the end of the line before.
void ColumnLayout::Flow::AppendSectionBreak(ParagraphLayout& paragraph) {
    const qro_ctrl::AbstractLayout* last = column_.GetChild(column_.GetChildCount() - 1);
    // The paragraph hasn't been added to the column yet, so the last child is the one before it.
    // If that isn't a paragraph with text, or the text is vertical, the mark stays where it was
    // laid out.
    if (!last || last->GetType() != qro_ctrl::LayoutType::PARAGRAPH || last->GetSize() == 0 ||
        TextDirectionValue::IsVertical(direction_))
        return;
    const auto& previous = static_cast<const ParagraphLayout&>(*last);
    const LineLayout& line = *previous.GetLine(previous.GetChildCount() - 1);
    const LineLayout& own = *paragraph.GetLine(paragraph.GetChildCount() - 1);
    paragraph.SetX(previous.GetX() + line.GetX() + line.GetContentWidth(true));
    // Puts both lines on one baseline: with ascents of 12 and 10, the mark begins 2 below the top
    // of the line before it.
    paragraph.SetY(previous.GetY() + line.GetY() + line.GetAscent() - own.GetAscent());
    // The mark must not draw a second border or shade over the paragraph whose line it shares.
    for (const auto flag : {ParagraphLayout::HAS_BORDER, ParagraphLayout::OPENS_BORDER,
                            ParagraphLayout::CLOSES_BORDER, ParagraphLayout::HAS_SHADE,
                            ParagraphLayout::JOINS_SHADE, ParagraphLayout::CONTINUES_SHADE})
        paragraph.SetFlag(flag, false);
    LayoutUtils::ForgetParagraph(context_, paragraph);
}

// Spares most paragraphs the search through all fields, of which a document may have thousands.
bool ColumnLayout::Flow::MeetsContentsTable(const qro_write::Story& story, int start, int end) {
    if (!contentsTables_) {
        contentsTables_.emplace();
        std::ranges::copy_if(
            story.GetFieldManager().GetAllFields(), std::back_inserter(*contentsTables_),
            [](const auto* field) { return field->GetType() == CONTENTS_TABLE_FIELD; });
    }
    // Both ends are inclusive, so a table that merely touches the paragraph counts too. That is
    // enough for a first sieve, as FindFields has the final word.
    return std::ranges::any_of(*contentsTables_, [&](const qro_write::Field* table) {
        return table->GetBeginPos() <= end && table->GetEndPos() >= start;
    });
}

// Remembers the table it is in from one paragraph to the next: a negative contentsEnd_ means none,
// and then the fields are searched. It relies on position_ being past the paragraph already.
void ColumnLayout::Flow::MarkContentsTable(ParagraphLayout& paragraph) {
    const qro_write::Story* story = context_.GetStory();
    if (!story || story->GetFieldManager().GetAllFields().empty())
        return;
    const int start = paragraph.GetPos();
    const int size = static_cast<int>(paragraph.GetParagraphNode().GetSize());
    if (contentsEnd_ < 0) {
        if (!MeetsContentsTable(*story, start, start + size))
            return;
        const auto fields = story->GetFieldManager().FindFields(start, size);
        if (!fields)
            return;
        const auto table = std::find_if(
            fields->begin(), fields->end(),
            [](const qro_write::Field* field) { return field->GetType() == CONTENTS_TABLE_FIELD; });
        if (table == fields->end() || !hasHyperlinks(*story->GetRootNode(), **table))
            return;
        contentsStart_ = (*table)->GetBeginPos();
        contentsEnd_ = (*table)->GetEndPos() + 1;
    }
    // One position after the end of the field still belongs to the table. If the field ends at
    // 180, contentsEnd_ is 181; a paragraph that leaves position_ at 182 is marked, and after it
    // the table is forgotten.
    if (start >= contentsStart_ && position_ - 1 <= contentsEnd_)
        paragraph.SetFlag(ParagraphLayout::IN_CONTENTS_TABLE);
    if (position_ > contentsEnd_)
        contentsEnd_ = -1;
}

// Shared steps.

void ColumnLayout::Flow::Advance(Stack& stack, DIRECTION direction,
                                 const qro_ctrl::AbstractLayout& child) const {
    // The new edge is the left side of the child. With x at 400 and the child at 370, remaining
    // loses 30, which includes a gap between the two.
    if (IsRightToLeftStack(direction)) {
        stack.remaining -= stack.x - child.GetX();
        stack.x = child.GetX();
    } else if (TextDirectionValue::IsVertical(direction)) {
        const float edge = child.GetX() + child.GetWidth();
        stack.remaining -= edge - stack.x;
        stack.x = edge;
    } else {
        // Measuring up to the edge also counts the space before the child: with y at 100 and a
        // child at 110 that is 20 high, y becomes 130 and remaining loses 30.
        const float edge = child.GetY() + child.GetHeight();
        stack.remaining -= edge - stack.y;
        stack.y = edge;
        if (anchor_)
            anchor_->paragraphY = context_.origins.Top().y + edge;
    }
}

// The direction depends on whether a frame is open, so the stack of the column must be closed
// before frame_ is set, and that of a frame before frame_ is given up.
void ColumnLayout::Flow::CloseGroups(Stack& stack) {
    const Stack before = stack;
    LayoutUtils::CloseParagraphGroups(context_, frame_ ? frameDirection_ : direction_, stack.x,
                                      stack.y);
    // Absolute distances, because x falls in a right-to-left stack while the room shrinks all the
    // same.
    stack.remaining -= std::abs(stack.x - before.x) + std::abs(stack.y - before.y);
}

KeptParagraphs* ColumnLayout::Flow::GetKeptParagraphs() const {
    PageFlowLayout* pages = context_.GetDocumentView().GetPageFlowLayout();
    return pages && IsBody() ? &pages->GetKeptParagraphs() : nullptr;
}

bool ColumnLayout::Flow::IsBody() const {
    const qro_text::CompositeNode* root = context_.rootNodes.Top();
    return root && root->GetNodeType() == qro_text::NODE_BODY;
}

// While this holds, something is placed even where it doesn't fit, since a page left empty would
// bring no progress. Notes and an open frame count as content.
bool ColumnLayout::Flow::IsPageEmpty() const {
    return context_.pageStart && column_.GetChildCount() == 0 && !frame_ && GetNotesExtent() == 0;
}

// The reader and position_ have to agree, so both are set together. This also serves to rewind the
// reader after a trial or a failed attempt.
void ColumnLayout::Flow::Seek(int position) {
    position_ = position;
    reader_.Clear();
    reader_.Init(position);
}

}  // namespace qro_write_ctrl
