/*
 * Breaks a paragraph into lines and stacks them until the text or the room ends; finished
 * paragraphs can be placed again, extended or cut. Layout resets the paragraph and hands it to a
 * LineFlow, which reads the format, builds line after line and writes sizes, spaces and flags
 * back. The ParagraphContext outlives the paragraph and carries borders, notes, floating objects
 * and the record for the next paragraph's spacing, so paragraphs have to come in the order of the
 * text. RESULT_NO_ROOM says that the column ends here, RESULT_REDO_PAGE that placed text would
 * have to make way.
 */
#include "write/ctrl/layout/lines/ParagraphLayout.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/ParagraphContext.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingLayout.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_common::JCValue;
using qro_text::NodeUtils;
using qro_text::ParagraphFormat;
using qro_text::ParagraphValue;
using qro_text::TextDirectionValue;

// Stacks the lines of a paragraph until its end, or until the room ends. Offsets are counted from
// the side at which the first line stands; a right-to-left stack is turned round at the end.
class ParagraphLayout::LineFlow {
public:
    // Members are set in the order of their declaration, and some need earlier ones: axis_ needs
    // text_, isFirst_ needs position_, limit_ needs axis_, and room_ needs limit_. Keep that order
    // when the declarations change.
    LineFlow(ParagraphLayout& paragraph, ParagraphContext& context, const ParagraphRequest& request,
             float width)
        : paragraph_(paragraph),
          context_(context),
          text_(MakeText(paragraph, context, request)),
          axis_(text_.direction),
          firstInColumn_(request.firstInColumn),
          position_(std::max(request.start, text_.start)),
          isFirst_(LayoutUtils::IsFirstLine(context, text_.node, position_, text_.start)),
          indents_(context.indentInfo),
          border_(context.borderInfo),
          width_(width),
          limit_(axis_.IsUpright() ? width : request.height),
          room_(limit_) {
        ReadFormat();
    }

    bool IsFirst() const { return isFirst_; }

    LayoutResult Run(float x, float y) {
        const float inner = text_.availableLength - indents_.left - indents_.right;
        lineLength_ = inner;
        // A first line that hangs out makes the box longer. With border spaces of 100 on both
        // sides, 9000 between the indents and a first line at -360, the box has 9560.
        boxLength_ = border_.leftSpace + inner + border_.rightSpace +
                     (isFirst_ ? std::max(-indents_.firstLine, 0.0f) : 0);
        paragraph_.SetX(x);
        paragraph_.SetY(y);
        // BT_LR text begins at the lower end, so the upper end of the box depends on the values of
        // the right side.
        const float boxIndent = text_.direction == TextDirectionValue::BT_LR
                                    ? indents_.right - border_.rightSpace
                                    : indents_.left - border_.leftSpace;
        axis_.SetPosition(paragraph_, axis_.GetPosition(paragraph_) + boxIndent);
        // The space for the upper edge is taken once for a border. Interrupt asks for it again
        // when the border goes on elsewhere.
        if (border_.topPending)
            extent_ = border_.topSpace;
        border_.topPending = false;
        paragraph_.spaceBefore_ = isFirst_ ? CalcSpaceBefore() : 0;
        extent_ += paragraph_.spaceBefore_;
        // This overwrites the record of the paragraph before, so CalcSpaceBefore must have run
        // already.
        RecordParagraph();

        if (extent_ > limit_)
            return Interrupt();
        room_ -= extent_;
        const auto origin = context_.PushOrigin(paragraph_.GetX(), paragraph_.GetY());
        context_.clearingBreak = false;
        // A line that stands whatever its height isn't built again: its objects are placed at once.
        context_.line.splittingSupported = !axis_.IsUpright() && !context_.stopAfterLine &&
                                           LayoutUtils::CheckLineSplitSupport(context_);
        LayoutResult result = RESULT_NEXT;
        while (AddLine(result)) {
        }
        Finish();
        return result;
    }

    // Moves a finished paragraph without building its lines, and leaves the record, the anchor and
    // the reader as Run would. False comes before anything is moved or recorded, so that the
    // paragraph can still be laid out afresh.
    bool PlaceAgain(float x, float y) {
        constexpr float ROUNDING = 1;
        // The lines alone have to fit, without the space after them: a height of 1000 with 200 of
        // space after it needs a limit of 801.
        if (CalcSpaceBefore() != paragraph_.spaceBefore_ || spaceAfter_ != paragraph_.spaceAfter_ ||
            paragraph_.GetHeight() - spaceAfter_ + ROUNDING > limit_)
            return false;
        paragraph_.SetX(x + indents_.left);
        paragraph_.SetY(y);
        paragraph_.SetFlag(IN_CONTENTS_TABLE, false);
        RecordParagraph();
        context_.clearingBreak = false;
        context_.line.Reset();
        const int last = paragraph_.GetChildCount() - 1;
        // The same value that AddLine leaves behind: the top of the last line, or that of the
        // paragraph if there is just one line.
        if (AnchorInfo* anchor = context_.anchors.Top()) {
            anchor->lineY =
                context_.origins.Top().y + y + (last > 0 ? paragraph_.GetLine(last)->GetY() : 0);
        }
        // The text isn't read here, so the reader has to be moved behind the paragraph for
        // whatever follows.
        text_.reader.Clear();
        text_.reader.Init(GetEnd());
        return true;
    }

private:
    static ParagraphText MakeText(const ParagraphLayout& paragraph, const ParagraphContext& context,
                                  const ParagraphRequest& request) {
        const auto& format = context.GetFormatResolver().GetParagraphResolver();
        return {.node = paragraph.node_,
                .reader = request.reader,
                .tabs = request.tabs,
                .direction = request.direction,
                .rightToLeft = request.rightToLeft,
                .alignment = format.GetAlign(request.rightToLeft),
                .start = NodeUtils::GetAbsStart(paragraph.node_),
                .availableLength = paragraph.availableLength_};
    }

    void ReadFormat() {
        const auto& format = context_.GetFormatResolver().GetParagraphResolver();
        textAlignment_ = format.GetTextAlign();
        rule_ = format.GetSpacingRule();
        lineValue_ = static_cast<float>(format.GetSpacingLine());
        spaceAfter_ = static_cast<float>(format.GetSpacingAfterValue());
        spaceAfterAuto_ = format.IsSpacingAfterAuto();
        contextualSpacing_ = format.IsContextualSpacing();
        styleIndex_ = format.GetStyleIndex();
        numberingIndex_ = format.GetNumberingRefIndex(
            context_.GetDocument().GetNumberingManager().GetNumberingRefs());
        paragraph_.SetFlag(
            KEEP, format.IsKeepNext() || format.IsKeepLines() || format.IsPageBreakBefore());
        paragraph_.SetFlag(KEEP_NEXT, format.IsKeepNext());
        paragraph_.SetFlag(KEEP_LINES, format.IsKeepLines());
        paragraph_.SetFlag(WIDOW_CONTROL, format.IsWidowControl());

        const auto* compatibility = context_.GetCompatSettings();
        // In a cell the grid counts if there are no compatibility settings, or if they ask for it.
        usesGrid_ =
            format.IsSnapToGrid() && context_.gridType != 0 &&
            (!context_.inCell || !compatibility || compatibility->GetAdjustLineHeightInTable());
        const float gridPitch = usesGrid_ ? static_cast<float>(context_.gridLinePitch) : 0;
        switch (rule_) {
            case ParagraphFormat::RULE_EXACT:
                pitch_ = lineValue_;
                break;
            case ParagraphFormat::RULE_AT_LEAST:
                // A least height of 0 switches the grid off for the paragraph, and its lines take
                // the height of their content.
                pitch_ = lineValue_ != 0 ? gridPitch : 0;
                break;
            default:
                constexpr float SINGLE_LINE = 240;
                // The format counts in parts of a single line: 360 gives a multiple of 1.5.
                multiple_ = lineValue_ / SINGLE_LINE;
                pitch_ = gridPitch;
        }
    }

    float CalcSpaceBefore() const {
        const auto& format = context_.GetFormatResolver().GetParagraphResolver();
        const ParagraphContext::PreviousParagraph& previous = context_.previousParagraph;
        auto space = static_cast<float>(format.GetSpacingBeforeValue());
        // Of the spaces between two paragraphs only the greater one shows.
        const auto* compatibility = context_.GetCompatSettings();
        // The space after the previous paragraph is part of that paragraph's thickness, so only
        // the excess is added here. With 240 before this one and 200 after the other, 40 remain;
        // with 100 the difference is negative and becomes 0 at the end.
        if (compatibility && !compatibility->GetDoNotUseHTMLParagraphAutoSpacing() &&
            !previous.interrupted)
            space -= previous.spaceAfter;

        const bool sameStyle =
            contextualSpacing_ && previous.contextualSpacing && styleIndex_ == previous.styleIndex;
        // Automatic space disappears at the top of a column and between items of the same list. A
        // negative index stands for no list, so two paragraphs without a list don't count as items
        // of one.
        if (format.IsSpacingBeforeAuto()) {
            if (firstInColumn_ ||
                (numberingIndex_ >= 0 && numberingIndex_ == previous.numberingIndex))
                return 0;
        } else if (position_ != 0 && firstInColumn_ && !format.IsPageBreakBefore() &&
                   !context_.inCell) {
            // Fixed space disappears at the top of a column, too, but stays at position 0, in a
            // cell, and where the paragraph asks for a page break before it.
            return 0;
        }
        if (position_ != 0 && sameStyle)
            return 0;
        return std::max(space, 0.0f);
    }

    // Leaves behind what CalcSpaceBefore of the next paragraph compares with. The space after is
    // recorded as the format has it; CalcSpaceAfter corrects this at the end of a cell.
    void RecordParagraph() {
        ParagraphContext::PreviousParagraph& record = context_.previousParagraph;
        record.layout = &paragraph_;
        record.interrupted = false;
        record.contextualSpacing = contextualSpacing_;
        record.spaceAfter = spaceAfter_;
        record.spaceAfterAuto = spaceAfterAuto_;
        record.styleIndex = styleIndex_;
        record.numberingIndex = numberingIndex_;
    }

    // The paragraph goes on elsewhere.
    LayoutResult Interrupt() {
        paragraph_.SetFlag(COMPLETE, false);
        // The line that didn't fit is read again where the paragraph goes on, and its notes are
        // listed anew there.
        ForgetLineNotes();
        // The border stays open at the end of this part, and the next part begins with the space
        // for an upper edge.
        if (border_.index >= 0) {
            paragraph_.SetFlag(CLOSES_BORDER, false);
            border_.topPending = true;
        }
        if (context_.shadeInfo.index >= 0)
            paragraph_.SetFlag(CONTINUES_SHADE);
        return RESULT_NO_ROOM;
    }

    // The paragraph goes on elsewhere with this line.
    LayoutResult LeaveLine(const LineLayout& line) {
        // Set when the line that moves on reaches the end of the paragraph, so that it would stand
        // alone there.
        paragraph_.SetFlag(LEAVES_ONE_LINE, position_ + line.GetSize() >= GetEnd());
        return Interrupt();
    }

    int GetEnd() const { return text_.start + static_cast<int>(paragraph_.node_.GetSize()); }

    void ForgetLineNotes() {
        if (context_.footNoteBuilder)
            context_.footNoteBuilder->GetLineNotes().clear();
    }

    // Whether another line follows; otherwise the result is that of the paragraph.
    bool AddLine(LayoutResult& result) {
        // A text position at which the column has to end; a negative value sets no such end.
        if (context_.columnEnd >= 0 && position_ >= context_.columnEnd) {
            result = Interrupt();
            return false;
        }
        auto line = std::make_unique<LineLayout>(paragraph_.node_);
        context_.line.Reset();
        // A line that MoveOn sends further down hasn't been added yet, so it still counts as the
        // first and keeps its indent.
        indent_ =
            isFirst_ && paragraph_.GetChildCount() == 0 ? indents_.firstLine : indents_.otherLines;
        // For the first line this is the top of the paragraph, so the space before it isn't
        // counted.
        if (AnchorInfo* anchor = context_.anchors.Top(); anchor && !axis_.IsUpright()) {
            anchor->lineY =
                context_.origins.Top().y + (paragraph_.GetChildCount() > 0 ? extent_ : 0);
        }
        result = BuildLine(*line);
        if (context_.line.objectMoved) {
            result = RESULT_REDO_PAGE;
            return false;
        }
        if (result == RESULT_NO_ROOM) {
            LeaveLine(*line);
            return false;
        }
        float lineHeight = CalcHeight(*line);
        // The two ways around floating objects exclude each other: this one is for upright lines,
        // while splittingSupported is set for horizontal ones alone.
        if (KeepsToGaps()) {
            if (MeetsNewObject()) {
                result = RESULT_REDO_PAGE;
                return false;
            }
            result = KeepToGap(line, lineHeight, result);
            if (line->GetChildCount() == 0)
                return MoveOn(lineHeight);
        }
        if (context_.line.splittingSupported) {
            // LayoutAfter works around the objects where they stand, so they have to follow the
            // alignment of the line before it runs.
            AdjustFloatingLayout(*line);
            result = LayoutAfter(*line, lineHeight, result);
            if (result == RESULT_REDO_PAGE)
                return false;
            if (result == RESULT_NO_ROOM) {
                Interrupt();
                return false;
            }
            if (line->GetChildCount() == 0)
                return MoveOn(lineHeight);
        }
        if (line->GetSize() == 0) {
            // There is nothing left to show.
            ForgetLineNotes();
            result = text_.reader.IsEnd() ? RESULT_END : RESULT_NEXT;
            return false;
        }

        const float spaceAfter = result == RESULT_PARAGRAPH_BREAK ? CalcSpaceAfter(*line) : 0;
        const float bottomSpace = CalcBottomSpace(*line, result);
        // In a cell the space after the paragraph has to fit as well, elsewhere it may reach over
        // the end. With 500 left, a line of 300 and 240 after it, the line fits on a page but not
        // in a cell.
        if (!Fits(lineHeight + bottomSpace + (context_.inCell ? spaceAfter : 0), lineHeight,
                  result)) {
            result = LeaveLine(*line);
            return false;
        }
        if (bottomSpace > 0) {
            paragraph_.SetFlag(CLOSES_BORDER);
            paragraph_.SetFlag(CONTINUES_SHADE, false);
        }
        const float before = extent_;
        // These two move against each other: together they make limit_, less what footnotes have
        // taken from room_.
        extent_ += lineHeight;
        room_ -= lineHeight;
        line->LineAlignLayoutBounds(GetLineAlignment(lineHeight), text_.direction, rule_, multiple_,
                                    usesGrid_, lineHeight);
        axis_.SetOffset(*line, before);

        // Notes can have just what the line leaves, so the line is counted first. It isn't added
        // yet, and the paragraph hasn't got its new size, so the line can still be given up.
        const NotePlace notes = PlaceFootNotes();
        if (notes == NOTES_MOVE_LINE) {
            result = LeaveLine(*line);
            return false;
        }
        // Spaces and sizes are written again with each line, so that the paragraph is consistent
        // wherever the loop stops.
        paragraph_.spaceAfter_ = spaceAfter;
        axis_.SetLength(paragraph_, boxLength_);
        axis_.SetThickness(paragraph_, extent_ + spaceAfter + bottomSpace);
        if (line->IsNumberingSetted())
            paragraph_.SetFlag(HAS_NUMBERING);
        if (context_.line.anchoredCount > 0)
            paragraph_.SetFlag(HAS_ANCHORS);
        if (context_.line.hasInlineObject)
            paragraph_.SetFlag(HAS_INLINE_OBJECT);
        // Mirroring needs the width and height that the paragraph got just above.
        if (text_.rightToLeft) {
            LayoutUtils::ChangeLayoutToRTL(*line, text_.direction, paragraph_.GetWidth(),
                                           paragraph_.GetHeight());
        }
        line->SetEndedByBreakMark(context_.line.endedByBreakMark);
        position_ += line->GetSize();
        paragraph_.AddChild(line.release());
        paragraph_.SetFlag(ENDED_BY_NOTE, notes == NOTES_CUT);
        // The request is used up even if the line ends the column by itself and no further stop is
        // needed.
        const bool stops = std::exchange(context_.stopAfterLine, false) && !EndsColumn(result);
        if (notes == NOTES_CUT || stops) {
            context_.clearingBreak = false;
            // If the text ends with this line, the paragraph stays COMPLETE, although the result
            // still says that the column is over.
            if (position_ < GetEnd())
                Interrupt();
            ForgetLineNotes();
            result = RESULT_NO_ROOM;
            return false;
        }
        return GoesOn(result);
    }

    // Nothing fits beside the floating objects: the line is tried again below.
    bool MoveOn(float lineHeight) {
        ForgetLineNotes();
        // A step of at least 1 brings each new try nearer to the end of the room, so the loop in
        // Run ends even when the height is 0.
        lineHeight = std::max(lineHeight, 1.0f);
        extent_ += lineHeight;
        room_ -= lineHeight;
        return true;
    }

    // Upright lines aren't split. Each stands in the longest gap between the floating objects.
    bool KeepsToGaps() const {
        return axis_.IsUpright() && !text_.rightToLeft && !context_.inCell &&
               !context_.stopAfterLine && context_.anchors.Top() &&
               LayoutUtils::IsLineSplittable(context_);
    }

    // Whether text that is placed already may have to make way for an object of the line.
    bool MeetsNewObject() const {
        const auto& layouts = context_.line.floatingLayouts;
        return std::ranges::any_of(layouts, &FloatingLayout::IsContentLayer);
    }

    // The line is left empty where no gap is long enough.
    LayoutResult KeepToGap(std::unique_ptr<LineLayout>& line, float lineHeight,
                           LayoutResult result) {
        constexpr float LEAST_LENGTH = 720;
        const AnchorInfo& anchor = *context_.anchors.Top();
        const float x = context_.origins.Top().x - anchor.originX;
        // A right-to-left stack grows to the left. With x at 5000, 1000 used up and a line of 300,
        // the strip begins at 3700; in the other direction it would begin at 6000.
        const float left =
            IsRightToLeftStack(text_.direction) ? x - extent_ - lineHeight : x + extent_;
        const float top = context_.origins.Top().y - anchor.originY + line->GetY();
        const qro_graphics::Rect strip(left, top, lineHeight, line->GetHeight());
        const qro_graphics::Rect gap = context_.lineSplitter->FindLongestGap(strip);
        // Nothing stands in the way, so the line stays as it was built.
        if (gap.height == strip.height)
            return result;
        // The line is built again from the same position, and its notes would be listed twice.
        ForgetLineNotes();
        paragraph_.SetFlag(DECORATED);
        line = std::make_unique<LineLayout>(paragraph_.node_);
        // For a gap that is too short the new line stays empty, which makes AddLine call MoveOn.
        // Otherwise the line is shifted to where the gap begins.
        return gap.height < LEAST_LENGTH ? result : BuildLine(*line, gap.y - top, gap.height);
    }

    // For what stands in the line. Where the height is exact, that may be higher than its line.
    float GetLineRoom() const {
        return rule_ == ParagraphFormat::RULE_EXACT ? UNBOUNDED : limit_ - extent_;
    }

    LayoutResult BuildLine(LineLayout& line) { return BuildLine(line, 0, lineLength_ - indent_); }

    LayoutResult BuildLine(LineLayout& line, float shift, float length) {
        const float start =
            shift + (text_.direction == TextDirectionValue::BT_LR ? border_.rightSpace
                                                                  : border_.leftSpace + indent_);
        const float room = GetLineRoom();
        const bool upright = axis_.IsUpright();
        // In upright text the lines are stacked along X and run along Y, so the two starts and the
        // two sizes change places.
        const qro_graphics::Rect area = upright ? qro_graphics::Rect(extent_, start, room, length)
                                                : qro_graphics::Rect(start, extent_, length, room);
        // The area counts from the edge of the box, and the indent for the tab stops from the
        // paragraph's origin, so the left indent is added here but not to the area.
        const LayoutResult result =
            line.Layout(context_, text_, position_, indent_ + indents_.left, area);
        line.TextAlignLayoutBounds(textAlignment_, text_.direction);
        return result;
    }

    // A format may ask for more than a page has. Then the line takes the page.
    float CalcHeight(const LineLayout& line) const {
        const float height =
            CalcLineLayoutHeight(line, text_.direction, rule_, lineValue_, pitch_, multiple_);
        // The limit applies to what the format adds, not to the content. On a page of 14000, a
        // format that asks for 20000 gets 14000, but a line whose content has 15000 keeps these.
        // Without a known page height there is no limit.
        return context_.pageBodyHeight > 0
                   ? std::min(height, std::max(context_.pageBodyHeight, axis_.GetThickness(line)))
                   : height;
    }

    // Lays the line out again around floating objects: those that stand beside it already, and
    // those that it anchors. The height is that of the line, or by how much a line without any
    // block has to move down.
    LayoutResult LayoutAfter(LineLayout& line, float& lineHeight, LayoutResult result) {
        AnchorInfo* const anchor = context_.anchors.Top();
        LineContext::LineInfo& record = context_.line;
        const bool splittable = LayoutUtils::IsLineSplittable(context_);
        // With no object beside the line, none anchored in it and none skipped, the line of the
        // first pass is final.
        if (!anchor || (!splittable && record.anchoredCount == 0 && record.skippedCount == 0))
            return result;

        std::unique_ptr<std::vector<qro_graphics::Rect>> spans;
        if (splittable) {
            const float left = context_.origins.Top().x + line.GetX() - anchor->originX;
            const float top = context_.origins.Top().y + line.GetY() - anchor->originY;
            // The space after the last line belongs to the strip that is searched for objects.
            const float spaceAfter = result == RESULT_PARAGRAPH_BREAK ? spaceAfter_ : 0;
            spans = context_.lineSplitter->SplitVertically(
                line.GetWidth(), left, top, left + line.GetWidth() - 1,
                top + lineHeight + spaceAfter - 1, *anchor, context_.clearingBreak, lineHeight);
        }
        const auto rebuild = [&](LineContext::LineInfo::Pass pass) {
            record.pass = pass;
            if (spans) {
                result = line.LayoutLineBlocks(context_, text_, position_, indent_ + indents_.left,
                                               GetLineRoom(), *spans);
                paragraph_.SetFlag(DECORATED);
                if (line.GetChildCount() > 0)
                    line.TextAlignLayoutBounds(textAlignment_, text_.direction);
            } else {
                ForgetLineNotes();
                // The text is read again from the same position, so the blocks of the earlier pass
                // have to go first. LayoutLineBlocks does this by itself.
                line.RemoveAll();
                result = BuildLine(line);
                AdjustFloatingLayout(line);
            }
        };

        // At most two more passes follow: one if the line anchors objects, and one if some were
        // skipped, or if there are spans and the first pass wasn't needed.
        if (record.anchoredCount > 0) {
            rebuild(LineContext::LineInfo::AFTER_ANCHORS);
            if (result != RESULT_NO_ROOM && (ExistContentShapeAboveLine(*anchor, line) ||
                                             ExistContentShapeInOtherColumn(*anchor)))
                return RESULT_REDO_PAGE;
        }
        if (result != RESULT_NO_ROOM &&
            (record.skippedCount > 0 || (spans && record.anchoredCount == 0)))
            rebuild(LineContext::LineInfo::INTO_BLOCKS);
        LayoutNonContentShape();
        // Without any block lineHeight isn't calculated here, and AddLine hands it to MoveOn.
        if (line.GetChildCount() > 0)
            lineHeight = CalcHeight(line);
        return result;
    }

    // Whether text that is placed already would have to make way for an object of the line.
    bool ExistContentShapeAboveLine(const AnchorInfo& anchor, const LineLayout& line) const {
        // An object whose upper edge, with its space, lies above the lower edge of the line
        // touches this line or text before it. With an origin of 1000, Y 500 and a top space of
        // 100 it begins at 1400, which is too high for a line that ends at 1600.
        const float bottom = context_.origins.Top().y + extent_ + line.GetHeight();
        const auto& layouts = context_.line.floatingLayouts;
        return std::any_of(layouts.begin(), layouts.end(), [&](const FloatingLayout* layout) {
            return layout->IsContentLayer() &&
                   anchor.originY + layout->GetY() - layout->GetTopSpace() < bottom;
        });
    }

    // The columns before may hold text where an object of the line reaches.
    bool ExistContentShapeInOtherColumn(const AnchorInfo& anchor) const {
        // A column that is as wide as the text has no others beside it.
        if (context_.inCell || anchor.columnWidth >= anchor.textWidth)
            return false;
        // One epsilon of tolerance on either side lets an object pass that fills the column
        // exactly. The end adds two, because the start has been moved back by one.
        const float start = anchor.columnX - anchor.originX - LayoutUtils::TWIP_EPSILON;
        const float end = start + anchor.columnWidth + 2 * LayoutUtils::TWIP_EPSILON;
        const auto& layouts = context_.line.floatingLayouts;
        return std::any_of(layouts.begin(), layouts.end(), [&](const FloatingLayout* layout) {
            return layout->IsContentLayer() &&
                   (layout->GetX() < start || layout->GetX() + layout->GetWidth() > end);
        });
    }

    // Places the shapes that no text wraps around, now that the line has its final place.
    void LayoutNonContentShape() {
        FloatingContainerLayout* container = context_.containers.Top();
        const qro_write::DrawingContainer* drawings = context_.GetDrawingContainer();
        for (qro_write::ShapeNode* node : context_.line.deferredShapes) {
            qro_drawing::Shape* shape =
                drawings ? drawings->FindShape(node->GetShapeId()) : nullptr;
            // A shape that has a layout in the container already isn't placed a second time.
            if (shape && container && !container->GetFloatingShapeLayout(*node))
                LayoutUtils::LayoutFloatingShape(context_, container, *node, *shape);
        }
        context_.line.deferredShapes.clear();
    }

    // Objects that are anchored to a character follow it when the line is aligned.
    void AdjustFloatingLayout(const LineLayout& line) {
        using qro_write::AnchorValue;
        const FloatingContainerLayout* container = context_.containers.Top();
        AnchorInfo* anchor = context_.anchors.Top();
        const WriteLineBlockLayout* block = line.GetBlock(0);
        if (context_.line.floatingLayouts.empty() || !container || !anchor || !block)
            return;
        // How far the alignment has moved the first block. The objects were placed before that, so
        // those that hang on a character, a line or a paragraph get their X again, and the others
        // stay.
        const float shift = block->GetX() - block->GetUnalignedX();
        if (shift == 0)
            return;
        anchor->characterX += shift;
        for (FloatingLayout* layout : context_.line.floatingLayouts) {
            switch (layout->GetHAnchor()) {
                case AnchorValue::CHARACTER:
                case AnchorValue::LINE:
                case AnchorValue::PARAGRAPH:
                    LayoutUtils::SetFloatingLayoutX(context_, *container, *layout);
                    LayoutUtils::AdjustFloatingLayoutPosition(context_, *container, *layout);
                    break;
                default:
                    break;
            }
        }
    }

    // The last paragraph of a cell may have no space after it.
    float CalcSpaceAfter(const LineLayout& line) {
        using qro_text_ctrl::IParagraphReader;
        if (!context_.inCell)
            return spaceAfter_;
        const int state = text_.reader.CheckState();
        if (state != IParagraphReader::STATE_CLEARED && state != IParagraphReader::STATE_END)
            return spaceAfter_;
        // The next paragraph then takes nothing off its own space before, whatever is returned
        // here.
        context_.previousParagraph.spaceAfter = 0;
        if (spaceAfterAuto_)
            return 0;
        if (contextualSpacing_) {
            if (numberingIndex_ < 0 && !line.IsNumberingSetted())
                return 0;
            context_.previousParagraph.styleIndex = -1;
        }
        return spaceAfter_;
    }

    // The lower edge of a box needs room below the last line of the text. Elsewhere the next
    // paragraph tells whether the box ends.
    float CalcBottomSpace(const LineLayout& line, LayoutResult result) const {
        if (border_.index < 0 || border_.bottomSpace <= 0)
            return 0;
        if (result == RESULT_END || result == RESULT_SECTION_BREAK)
            return border_.bottomSpace;
        const qro_text::CompositeNode* top = text_.reader.GetTop();
        // The text ends with this line if the line reaches the end of the reader's top node: with
        // a start of 100 and a size of 50, that is position 150.
        const bool isLast = result == RESULT_PARAGRAPH_BREAK && top &&
                            position_ + line.GetSize() >=
                                NodeUtils::GetAbsStart(*top) + static_cast<int>(top->GetSize());
        return isLast ? border_.bottomSpace : 0;
    }

    bool Fits(float needed, float lineHeight, LayoutResult result) const {
        if (!context_.line.NeedsRoom(result))
            return true;
        // No page has room for this line, so it gets one of its own.
        const bool standsAlone = firstInColumn_ && paragraph_.GetChildCount() == 0 &&
                                 context_.pageBodyHeight <= lineHeight;
        // Without the exception a line that is higher than a page would be moved on from page to
        // page for ever.
        return standsAlone || needed <= room_;
    }

    ParagraphValue::TextAlign GetLineAlignment(float lineHeight) const {
        switch (rule_) {
            case ParagraphFormat::RULE_EXACT:
                return textAlignment_;
            case ParagraphFormat::RULE_AT_LEAST:
                // Follows the choice in CalcLineLayoutHeight: the line is centred where its height
                // came from the grid, and stands at the bottom where the least height decided.
                return pitch_ != 0 && (lineValue_ < lineHeight || lineValue_ < pitch_)
                           ? ParagraphValue::ALIGN_CENTER
                           : ParagraphValue::ALIGN_BOTTOM;
            default:
                return pitch_ != 0 ? ParagraphValue::ALIGN_CENTER : ParagraphValue::ALIGN_TOP;
        }
    }

    enum NotePlace {
        NOTES_FIT,
        NOTES_CUT,       // they go on on the next page
        NOTES_MOVE_LINE  // the line belongs there, too
    };

    // The notes to which the line refers stand on its page, if there is room.
    NotePlace PlaceFootNotes() {
        FootNoteLayoutBuilder* builder = context_.footNoteBuilder;
        if (!builder || builder->GetLineNotes().empty())
            return NOTES_FIT;
        if (context_.inCell || context_.notesDeferred) {
            // They stand on the page of their row or frame, which isn't known yet.
            ForgetLineNotes();
            return NOTES_FIT;
        }
        const float width =
            context_.noteWidthLayout ? axis_.GetLength(*context_.noteWidthLayout) : width_;
        const float room = room_ - CalcRoomBesideObjects();
        const float extent = builder->GetAreaExtent();
        // A copy, so that the loop doesn't depend on the builder's list while the builder works.
        const NoteLayoutBuilder::NoteList notes = builder->GetLineNotes();
        for (size_t index = 0; index < notes.size(); ++index) {
            // What the notes of this line have added to the area so far is taken off. With 1000 of
            // room and an area that grew from 400 to 650, 750 are left.
            const float left = room - (builder->GetAreaExtent() - extent);
            const bool fits = axis_.IsUpright()
                                  ? builder->Layout(*notes[index], text_.direction, 0, left, width)
                                  : builder->Layout(*notes[index], text_.direction, 0, width, left);
            if (fits)
                continue;
            const NoteLayout* area = builder->GetArea();
            const bool isAlone = firstInColumn_ && paragraph_.GetChildCount() == 0;
            // The line moves if its very first note doesn't fit, unless the line is alone in its
            // column or the area holds notes already. A line that stands alone would find no more
            // room elsewhere, so it stays and its notes are cut.
            if (index == 0 && !isAlone && !(area && area->HasChildLayout())) {
                ForgetLineNotes();
                return NOTES_MOVE_LINE;
            }
            builder->MoveLineFootNotesToUnfinished(static_cast<int>(index));
            return NOTES_CUT;
        }
        // Notes take room from the page but don't add to the paragraph, so extent_ stays as it is.
        room_ -= builder->GetAreaExtent() - extent;
        ForgetLineNotes();
        return NOTES_FIT;
    }

    // What notes leave free, because an object reaches further down than the text.
    float CalcRoomBesideObjects() const {
        const AnchorInfo* anchor = context_.anchors.Top();
        if (axis_.IsUpright() || !context_.lineSplitter || !anchor)
            return 0;
        const float left = anchor->columnX - anchor->originX;
        const float bottom = context_.origins.Top().y - anchor->originY + extent_;
        // With text down to 5000 and an object down to 5600, the notes get 600 less.
        return context_.lineSplitter->GetLowestEdge(left, left + anchor->columnWidth, bottom) -
               bottom;
    }

    bool GoesOn(LayoutResult& result) {
        context_.clearingBreak = result == RESULT_CLEARING_BREAK;
        switch (result) {
            case RESULT_END:
            case RESULT_REDO_PAGE:
            case RESULT_PAGE_BREAK:
            case RESULT_SECTION_BREAK:
            case RESULT_COLUMN_BREAK:
                return false;
            case RESULT_PARAGRAPH_BREAK:
                // The plain end of a paragraph is reported as RESULT_NEXT, while the breaks above
                // reach the caller unchanged.
                result = RESULT_NEXT;
                return false;
            default:
                return text_.reader.GetState() != qro_text_ctrl::IParagraphReader::STATE_TABLE;
        }
    }

    void Finish() {
        if (paragraph_.GetChildCount() == 0)
            return;
        if (isFirst_)
            MoveHangingLines();
        if (IsRightToLeftStack(text_.direction)) {
            // Offsets from the right become X from the left: in a width of 1000, a first line of
            // 300 at offset 0 goes to 700. The paragraph's own X was its right edge until now and
            // becomes the left one below.
            for (int index = 0; LineLayout* line = paragraph_.GetLine(index); ++index)
                line->SetX(paragraph_.GetWidth() - line->GetX() - line->GetWidth());
            paragraph_.SetX(paragraph_.GetX() - paragraph_.GetWidth());
        }
        paragraph_.SetFlag(HAS_SPACE_AFTER,
                           paragraph_.spaceAfter_ > 0 && paragraph_.HasFlag(COMPLETE));
        // The bands are made from the final spaces and sizes, so this has to follow the loop over
        // the lines.
        paragraph_.SetTextSelectionArea();
        paragraph_.Pack();
    }

    // The box begins where the outermost line does, with the border's space before it.
    void MoveHangingLines() {
        float start = axis_.GetPosition(*paragraph_.GetLine(0));
        float end = 0;
        for (int index = 0; const LineLayout* line = paragraph_.GetLine(index); ++index) {
            start = std::min(start, axis_.GetPosition(*line));
            end = std::max(end, axis_.GetPosition(*line) + axis_.GetLength(*line));
        }
        if (text_.direction == TextDirectionValue::BT_LR) {
            paragraph_.SetHeight(std::max(paragraph_.GetHeight(), end));
            return;
        }
        start -= text_.rightToLeft ? border_.rightSpace : border_.leftSpace;
        if (text_.rightToLeft ? start <= 0 : start >= 0)
            return;
        // The box moves out and the lines move back by the same amount, so they stay where they
        // are on the page. With a border space of 100 and a first line at -360, the lines stand at
        // -260 and 100, and start is -360. The box moves by -360, and the lines get 460 and 100,
        // the first one having 100.
        axis_.SetPosition(paragraph_,
                          axis_.GetPosition(paragraph_) + (text_.rightToLeft ? -start : start));
        for (int index = 0; LineLayout* line = paragraph_.GetLine(index); ++index)
            axis_.SetPosition(*line, axis_.GetPosition(*line) - start);
    }

    ParagraphLayout& paragraph_;
    ParagraphContext& context_;
    const ParagraphText text_;
    const FlowAxis axis_;
    const bool firstInColumn_;
    // The absolute text position of the next line; it advances when a line is added.
    int position_;
    const bool isFirst_;
    const ParagraphContext::ParagraphIndentInfo indents_;
    // A reference, unlike the indents, because topPending has to reach whatever is laid out next.
    ParagraphContext::ParagraphBorderInfo& border_;

    // The format.
    ParagraphValue::TextAlign textAlignment_ = ParagraphValue::ALIGN_AUTO;
    int rule_ = ParagraphFormat::RULE_AUTO;
    float lineValue_ = 0;
    float multiple_ = 1;
    float pitch_ = 0;  // of the lines: that of the document's grid, or an exact height
    bool usesGrid_ = false;
    float spaceAfter_ = 0;
    bool spaceAfterAuto_ = false;
    bool contextualSpacing_ = false;
    int styleIndex_ = -1;
    int numberingIndex_ = -1;

    const float width_;
    const float limit_;     // across the lines
    float room_;            // what is left of it for more lines
    float lineLength_ = 0;  // between the indents
    float boxLength_ = 0;
    float indent_ = 0;  // of the current line
    float extent_ = 0;  // of the lines so far
};

ParagraphLayout::ParagraphLayout(qro_text::ParagraphNode& node) : CompositeLayout(1), node_(node) {}

ParagraphLayout::ParagraphLayout(const ParagraphLayout& other) = default;

qro_text::Node* ParagraphLayout::GetNode() const {
    return &node_;
}

LineLayout* ParagraphLayout::GetLine(int index) const {
    return static_cast<LineLayout*>(GetChild(index));
}

float ParagraphLayout::GetContentWidth(bool includeTrailing) const {
    float width = 0;
    for (int index = 0; const LineLayout* line = GetLine(index); ++index)
        width = std::max(width, line->GetX() + line->GetContentWidth(includeTrailing));
    return width;
}

LayoutResult ParagraphLayout::Layout(ParagraphContext& context, const ParagraphRequest& request) {
    constexpr float MINIMUM_WIDTH = 20;
    const float width = request.width < 0 ? MINIMUM_WIDTH : request.width;
    RemoveAll();
    direction_ = request.direction;
    // MakeText copies this, so it has to be set before the LineFlow is made.
    availableLength_ = FlowAxis(direction_).IsUpright() ? request.height : width;
    spaceAfter_ = 0;
    request.reader.rtlParagraph = request.rightToLeft;
    SetFlag(RIGHT_TO_LEFT, request.rightToLeft);
    SetFlag(VERTICAL, TextDirectionValue::IsVertical(direction_));
    // Counts as complete until Interrupt or CutBehind says otherwise, and so has to be set before
    // the flow runs.
    SetFlag(COMPLETE);
    LineFlow flow(*this, context, request, width);
    SetFlag(HAS_FIRST_LINE, flow.IsFirst());
    return flow.Run(request.x, request.y);
}

// Needs the lines of an earlier Layout. The new LineFlow reads the format again and compares the
// old spaces and height with the new place.
bool ParagraphLayout::PlaceAgain(ParagraphContext& context, const ParagraphRequest& request) {
    return LineFlow(*this, context, request, request.width).PlaceAgain(request.x, request.y);
}

void ParagraphLayout::SetTextSelectionArea() {
    const FlowAxis axis(direction_);
    const bool mirrored = IsRightToLeftStack(direction_);
    for (int index = 0; const LineLayout* line = GetLine(index); ++index) {
        const float before = index == 0 ? spaceBefore_ : 0;
        const float after = index + 1 == GetChildCount() ? spaceAfter_ : 0;
        for (int item = 0; WriteLineBlockLayout* block = line->GetBlock(item); ++item) {
            // The band covers the whole thickness of the line, so a selection has no holes between
            // lines. A first line of 300 with a block at 20 and a space before of 100 gets a band
            // from -120 with a thickness of 400. In a right-to-left stack the space after lies on
            // the left, so it moves the start instead.
            block->SetSelectionBand(-axis.GetOffset(*block) - (mirrored ? after : before),
                                    axis.GetThickness(*line) + before + after);
        }
    }
}

// Only the last line has the space after in its bands, so the amount is taken from that line. In a
// right-to-left stack the start moves with it, since the space lies before the line there.
void ParagraphLayout::AdjustTextSelectionArea(float amount) {
    const LineLayout* line = GetLine(GetChildCount() - 1);
    for (int index = 0; WriteLineBlockLayout* block = line ? line->GetBlock(index) : nullptr;
         ++index) {
        const float mirrored = IsRightToLeftStack(direction_) ? amount : 0;
        block->SetSelectionBand(block->GetSelectionBandOffset() + mirrored,
                                block->GetSelectionBandThickness() - amount);
    }
}

void ParagraphLayout::Extend(float amount) {
    const FlowAxis axis(direction_);
    axis.SetThickness(*this, axis.GetThickness(*this) + amount);
    if (!IsRightToLeftStack(direction_))
        return;
    // The paragraph grows to the left here, and the lines are moved against that, so that they
    // keep their place on the page. A negative amount does the reverse, as in RemoveSpaceAfter.
    SetX(GetX() - amount);
    for (int index = 0; LineLayout* line = GetLine(index); ++index)
        line->SetX(line->GetX() + amount);
}

bool ParagraphLayout::CutBehind(int lineCount) {
    // The first line may hang out, and its box begins where the outermost line does.
    const LineLayout* next = GetLine(lineCount);
    if (!next || lineCount < (HasFlag(HAS_FIRST_LINE) ? 2 : 1))
        return false;
    // The top of the first line that goes is the new lower edge. Height and Y are used directly,
    // so the lines have to be horizontal.
    SetHeight(next->GetY());
    RemoveChildren(lineCount);
    // Has to be cleared before SetTextSelectionArea, which would add the space to the new last
    // line.
    spaceAfter_ = 0;
    SetFlag(COMPLETE, false);
    SetFlag(HAS_SPACE_AFTER, false);
    SetFlag(LEAVES_ONE_LINE, false);
    SetTextSelectionArea();
    Pack();
    return true;
}

// Takes the space off the paragraph and off the selection bands of its last line, and returns how
// much that was. A second call returns 0.
float ParagraphLayout::RemoveSpaceAfter() {
    const float space = spaceAfter_;
    if (space > 0) {
        Extend(-space);
        AdjustTextSelectionArea(space);
    }
    spaceAfter_ = 0;
    SetFlag(HAS_SPACE_AFTER, false);
    return space;
}

float ParagraphLayout::CalcLineLayoutHeight(const LineLayout& line, DIRECTION direction, int rule,
                                            float value, float pitch, float multiple) {
    const float height = FlowAxis(direction).GetThickness(line);
    switch (rule) {
        case ParagraphFormat::RULE_EXACT:
            // For this rule ReadFormat has put the exact height into the pitch, so the content
            // doesn't matter.
            return pitch;
        case ParagraphFormat::RULE_AT_LEAST:
            // The grid decides as soon as the content or the pitch exceeds the least height. A
            // least height of 300, a pitch of 360 and content of 280 give 360; with a least height
            // of 400 the result is 400.
            return pitch != 0 && (height > value || pitch > value)
                       ? CalcLineGridHeight(pitch, 1, height)
                       : std::max(height, value);
        default: {
            if (pitch != 0)
                return CalcLineGridHeight(pitch, multiple, height);
            const float textHeight = line.GetAscent() + line.GetDescent();
            // The multiple applies to the text alone. A height of 500 with 250 of text and a
            // multiple of 2 gives 250 + 500 = 750.
            return (height - textHeight) + textHeight * multiple;
        }
    }
}

float CalcLineGridHeight(float pitch, float lines, float height) {
    if (pitch == 0)
        return 0;
    // A low line gets the number of grid lines asked for, a higher one is rounded up to whole
    // ones. With a pitch of 360 and 1.5 lines, a height of 300 gives 540, and 600 gives 720.
    return height < pitch * lines ? pitch * lines : pitch * std::ceil(height / pitch);
}

}  // namespace qro_write_ctrl
