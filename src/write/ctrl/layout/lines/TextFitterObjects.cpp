/*
 * Fits what isn't plain text into the line being built: tabs, shapes, note references and breaks.
 * The Add methods have the pen measure or advance, compare with limit_ where an object can be
 * refused, and answer with a step that goes on, ends the line, often at previous_, or gives it up.
 * result_ keeps the reason why a line ended. What happens to a floating shape depends on the pass
 * and the counts in context_.line, and notes gather in notes_ with the position they belong to.
 */
#include "write/ctrl/layout/lines/TextFitter.h"

#include <algorithm>
#include <mutex>

#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/Shape.h"
#include "text/nodes/LineBreakNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/pages/NoteNumber.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/PageBreakNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;
using qro_write::CompatibilityProperties;
using qro_write::Note;
using qro_write::ShapeNode;
using qro_write::ShapePositionValue;

namespace {

bool WrapsText(ShapePositionValue::WrapType wrapType) {
    return wrapType != ShapePositionValue::BEHIND_TEXT &&
           wrapType != ShapePositionValue::IN_FRONT_OF_TEXT;
}

}  // namespace

// Tabs.

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddTab() {
    // Measuring moves the pen: it aligns to the grid and settles an earlier aligned tab. So it has
    // to come before pen_.x is read for previous_.endX and for the limit.
    const TextPen::TabStep step = pen_.MeasureTab(paragraph_.reader.GetRunNode());
    // The text before it has now moved to its own stop.
    previous_.endX = pen_.x;
    const TabInfo& tab = request_.tab;
    // Kept in a copy until the tab is accepted, so that a rejected one leaves limit_ alone. With
    // an origin of 200, a limit of 9000 and a right limit of 9600, an aligned stop at 9500 lies
    // beyond 9200 and raises the limit to 9400.
    float limit = limit_;
    // Text before an aligned stop may stand beside the right indent, as the stop does.
    if (step.isAligned && static_cast<float>(step.stop->GetPosition()) > tab.origin + limit)
        limit = std::max(limit, tab.rightLimit - tab.origin);
    // A negative previous_.pos means that there is no earlier place to end at, so the whole line
    // is abandoned.
    if ((step.isBeyondLine || pen_.x + step.width > limit) && !MustStand())
        return previous_.pos >= 0 ? EndAt(previous_) : ABANDON;
    limit_ = limit;

    pen_.AddTab(step);
    current_.width = step.width;
    runs_.back().usedFonts.Add();
    // Justification widens what stands behind the last tab.
    gaps_ = {.lastLeadingWhitespace = current_.pos};
    ++spaceCount_;
    const Step next = Accept();
    AllowBreak();
    return next;
}

// Shapes.

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddShape() {
    runs_.back().usedFonts.Add();
    auto& node = static_cast<ShapeNode&>(*paragraph_.reader.GetRunNode());
    qro_write::DrawingContainer* drawing = context_.GetDrawingContainer();
    qro_drawing::Shape* shape = drawing ? drawing->FindShape(node.GetShapeId()) : nullptr;
    if (!shape || node.GetShapePosition().GetHidden())
        return AddInvisible(false);

    // Only a shape that is found and not hidden gets this far, so a hidden one brings no notes to
    // the page.
    AddShapeNotes(node);
    FloatingContainerLayout* container = context_.containers.Top();
    const bool isFloating = node.GetShapePosition().GetWrapType() != ShapePositionValue::INLINE;
    return isFloating && container ? AddFloatingShape(*container, node, *shape)
                                   : AddInlineShape(*shape);
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddInlineShape(
    qro_drawing::Shape& shape) {
    bool cached = false;
    const qro_drawing_ctrl::ShapeLayout* layout =
        LayoutUtils::GetShapeLayout(context_, shape, cached, true);
    if (!layout)
        return AddInvisible(false);

    // The extent counts on each side: 10 + 300 + 10 wide and 5 + 200 + 5 high give 320 by 210. In
    // vertical text the two change places, and the shape takes 210 of the line.
    const qro_graphics::Insets& extent = layout->GetLayoutExtent();
    float width = extent.left + layout->GetWidth() + extent.right;
    float height = extent.top + layout->GetHeight() + extent.bottom;
    if (TextDirectionValue::IsVertical(paragraph_.direction))
        std::swap(width, height);
    // Comes before the test because it can move the pen forward, which leaves the shape less room.
    pen_.AlignToGrid();
    if (pen_.x + width > limit_) {
        if (MustStand())
            context_.lineFull = true;
        else
            return EndFullLine(true);
    }

    inlineObjects_.push_back({current_.pos, height});
    current_.width = width;
    pen_.AddObject(width);
    LeaveSpaces();
    CalcDistributeCharCount();
    const Step step = Accept();
    const CompatibilityProperties* settings = context_.GetCompatSettings();
    if (!settings || !settings->GetAutofitToFirstFixedWidthCell())
        AllowBreak();
    return step;
}

// Objects that text wraps around can change the line that they are anchored in. They wait until the
// line has been built once, and the line is then built again beside them.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddFloatingShape(
    FloatingContainerLayout& container, ShapeNode& node, qro_drawing::Shape& shape) {
    using LineInfo = LineContext::LineInfo;
    // Set before any placing, so that the anchor has the x of this character: an origin of 1440
    // and a pen at 360 give 1800.
    if (AnchorInfo* anchor = context_.anchors.Top())
        anchor->characterX = context_.origins.Top().x + pen_.x;

    LineInfo& line = context_.line;
    const bool wrapsText = WrapsText(node.GetShapePosition().GetWrapType());
    const auto place = [&] { LayoutUtils::LayoutFloatingShape(context_, &container, node, shape); };
    // The shape has a layout already. The line ends before it if that layout overflowed or belongs
    // to the next column. An overflow is reported as no room only when there is no earlier place
    // to end at, the next column in either case.
    if (FloatingLayout* layout = container.GetFloatingShapeLayout(node)) {
        if (layout == context_.overflowedFloatingLayout) {
            if (previous_.pos < 0)
                result_ = RESULT_NO_ROOM;
            return EndAt(previous_);
        }
        if (BelongsToNextColumn(*layout)) {
            result_ = RESULT_NO_ROOM;
            return EndAt(previous_);
        }
        FollowText(container, *layout);
        ++line.metCount;
    } else if (!line.splittingSupported) {
        place();
    } else if (wrapsText) {
        // In any pass but AFTER_ANCHORS the shape is counted and not placed, and RestartLine drops
        // the layouts that this line has met.
        if (line.pass == LineInfo::AFTER_ANCHORS)
            place();
        else
            RestartLine(container);
    } else if (line.pass == LineInfo::INTO_BLOCKS) {
        line.deferredShapes.push_back(&node);
    } else if (line.pass == LineInfo::FIRST_BUILD && line.anchoredCount == 0 &&
               !LayoutUtils::IsLineSplittable(context_)) {
        place();
    } else {
        // Reached when the line can be split, when a wrapping shape came before, or in a later
        // build. The shape is counted and not placed.
        ++line.skippedCount;
    }
    return AddInvisible(false);
}

// The page was started again, and the line doesn't stand where it stood before.
void WriteTextLayoutBuilder::Fitter::FollowText(const FloatingContainerLayout& container,
                                                FloatingLayout& layout) {
    const AnchorInfo* anchor = context_.anchors.Top();
    if (!anchor || context_.inCell || !layout.MustFollowText(anchor->GetTextPlace()))
        return;
    layout.FollowText(anchor->GetTextPlace());
    LayoutUtils::SetFloatingLayoutXY(context_, container, layout);
    LayoutUtils::AdjustFloatingLayoutPosition(context_, container, layout);
    // The OR keeps a move that an earlier shape in the line reported. Only objects of the content
    // layer count.
    context_.line.objectMoved |= layout.IsContentLayer();
}

// Text at the top of a column stays, as no other has more room for it.
bool WriteTextLayoutBuilder::Fitter::BelongsToNextColumn(const FloatingLayout& layout) const {
    const AnchorInfo* anchor = context_.anchors.Top();
    return anchor && !context_.inCell && layout.IsContentLayer() &&
           LayoutUtils::IsLineSplittable(context_) &&
           anchor->paragraphY > anchor->columnY + LayoutUtils::TWIP_EPSILON &&
           layout.HasLeftWithText(anchor->GetTextPlace(), anchor->columnsRightToLeft);
}

void WriteTextLayoutBuilder::Fitter::RestartLine(FloatingContainerLayout& container) {
    LineContext::LineInfo& line = context_.line;
    // The layouts already met are given up, so their number moves to skippedCount: two met give
    // skippedCount 2 and metCount 0.
    if (line.metCount > 0) {
        line.skippedCount = line.metCount;
        line.metCount = 0;
        // The loop has no step of its own and relies on ForgetFloatingLayout taking the layout out
        // of the list. The layout must outlive that call, because its type and shape node are read
        // after it.
        while (!line.floatingLayouts.empty()) {
            FloatingLayout* layout = line.floatingLayouts.back();
            LayoutUtils::ForgetFloatingLayout(context_, *layout);
            if (layout->GetType() == qro_ctrl::LayoutType::FLOATING_SHAPE) {
                container.RemoveFloatingShapeLayout(
                    static_cast<FloatingShapeLayout*>(layout)->GetShapeNode());
            }
        }
    }
    ++line.anchoredCount;
}

// Notes.

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddNoteReference() {
    const auto& node = static_cast<const qro_write::NoteRefNode&>(*paragraph_.reader.GetRunNode());
    Note& note = *node.GetNote();
    // The number has to be current before its width is measured. A note with a custom mark gives
    // the pen an empty number and takes no width here.
    if (!node.GetCustomMark())
        UpdateNoteNumber(note);
    current_.width =
        pen_.AddNoteNumber(node.GetCustomMark() ? std::u16string_view() : note.GetNumberText());
    // The pen has already moved past the number, so its place alone is compared. Fonts and notes
    // are recorded after this test, so a rejected reference adds no note.
    if (pen_.x > limit_ && !MustStand())
        return EndFullLine(false);
    runs_.back().usedFonts.Add();
    // Another mark only shows the number. Nobody would tell this page when the note changes.
    if (note.GetNoteRefNode() == &node)
        notes_.push_back({current_.pos, &note});
    LeaveSpaces();
    CalcDistributeCharCount();
    return Accept();
}

// The notes of its text boxes stand on its page. Their numbers are part of the text in the boxes.
void WriteTextLayoutBuilder::Fitter::AddShapeNotes(const ShapeNode& node) {
    if (!context_.footNoteBuilder)
        return;
    for (Note* note : context_.footNoteBuilder->GetShapeNotes(node)) {
        // Comes before push_back because UpdateNoteNumber counts the footnotes in notes_, and the
        // note would otherwise count itself.
        if (!note->GetNoteRefNode()->GetCustomMark())
            UpdateNoteNumber(*note);
        notes_.push_back({current_.pos, note});
    }
}

// Outside a pass over the body, as in the text of the note itself, the number stays.
void WriteTextLayoutBuilder::Fitter::UpdateNoteNumber(Note& note) {
    const bool isFootnote = note.GetNoteType() == Note::FOOTNOTE;
    NoteLayoutBuilder* notes = isFootnote
                                   ? static_cast<NoteLayoutBuilder*>(context_.footNoteBuilder)
                                   : context_.endNoteBuilder;
    if (!notes || !notes->GetNoteFormat())
        return;

    const auto isNumberedFootnote = [](const NoteReference& reference) {
        return reference.note->GetNoteType() == Note::FOOTNOTE && reference.note->IsNumbered();
    };
    // Numbered footnotes gathered for this line are added to the builder's count: 2 on the page
    // and 1 earlier in the line give 3. An endnote gets 0. The footnote builder can't be null for
    // a footnote, as notes points to it.
    const int countOnPage =
        isFootnote ? context_.footNoteBuilder->GetPageCount() +
                         static_cast<int>(std::ranges::count_if(notes_, isNumberedFootnote))
                   : 0;
    std::u16string text =
        MakeNoteNumber(context_.GetDocument().GetNoteManager(), notes->GetNoteOrder(),
                       *notes->GetNoteFormat(), note, countOnPage);
    if (text == note.GetNumberText())
        return;
    // Drawing reads it.
    const std::lock_guard lock(context_.GetSession().GetLayoutTreeMutex());
    note.SetNumberText(std::move(text));
}

// Breaks.

// Marks have a width even while they aren't shown, which alignment leaves out.
void WriteTextLayoutBuilder::Fitter::AddMark(char16_t mark) {
    // Nothing here compares with limit_, and the step from Accept isn't used, so a full line still
    // takes the mark.
    gaps_.trailingWidth += pen_.AddMark(info_, mark);
    runs_.back().usedFonts.Add();
    Accept();
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddLineBreak() {
    const auto& node = static_cast<const qro_text::LineBreakNode&>(*paragraph_.reader.GetRunNode());
    if (node.GetBrClear() == qro_text::NodeValue::CLEAR_ALL)
        result_ = RESULT_CLEARING_BREAK;
    const CompatibilityProperties* settings = context_.GetCompatSettings();
    builder_.justify_ = !settings || !settings->GetDoNotExpandShiftReturn();
    AddMark(TextPen::LINE_BREAK_MARK);
    context_.line.endedByBreakMark = true;
    return EndAt(previous_);
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddParagraphMark() {
    AddMark(TextPen::PARAGRAPH_MARK);
    // Behind a page break the mark stays in the same line, result_ keeps RESULT_PAGE_BREAK, and
    // reading goes on. markKept_ then makes DoNotApplyPageBreak refuse a second paragraph mark.
    if (pageBreakPending_) {
        markKept_ = true;
        return GO_ON;
    }
    result_ = RESULT_PARAGRAPH_BREAK;
    return EndAt(previous_);
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddColumnBreak() {
    if (context_.breaksIgnored)
        return AddInvisible();
    AddMark(TextPen::BREAK_MARK);
    result_ = RESULT_COLUMN_BREAK;
    return EndAt(previous_);
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddSectionBreak() {
    if (context_.breaksIgnored)
        return AddInvisible();
    // Must be read before AddMark, which moves the pen.
    context_.sectionBreakAlone = pen_.x == 0 && builder_.characterCount_ == 0;
    // RESULT_SECTION_BREAK replaces RESULT_PAGE_BREAK below, so this flag still tells that a page
    // break came before.
    if (pageBreakPending_)
        context_.sectionBreakHold = true;
    AddMark(TextPen::BREAK_MARK);
    result_ = RESULT_SECTION_BREAK;
    return EndAt(previous_);
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddPageBreak() {
    const auto& node =
        static_cast<const qro_write::PageBreakNode&>(*paragraph_.reader.GetRunNode());
    if (context_.breaksIgnored || (context_.pageBreaksSuppressed && !node.GetPageBreak()))
        return AddInvisible();
    AddMark(TextPen::BREAK_MARK);
    pageBreakPending_ = true;
    result_ = RESULT_PAGE_BREAK;
    return GO_ON;
}

// Answers for the node at hand in a fixed order. The option to split break and mark gives false
// for any node, and a section break then gives true. A paragraph mark or the anchor of a floating
// shape can give true only until a paragraph mark has been kept.
bool WriteTextLayoutBuilder::Fitter::DoNotApplyPageBreak() const {
    const CompatibilityProperties* settings = context_.GetCompatSettings();
    if (settings && settings->GetSplitPgBreakAndParaMark())
        return false;
    if (nodeType_ == qro_text::NODE_SECTION_BREAK)
        return true;
    const bool isMark = nodeType_ == qro_text::NODE_PARAGRAPH_BREAK;
    const bool isAnchor = nodeType_ == qro_text::NODE_SHAPE &&
                          static_cast<const ShapeNode&>(*paragraph_.reader.GetRunNode())
                                  .GetShapePosition()
                                  .GetWrapType() != ShapePositionValue::INLINE;
    if (markKept_ || !(isMark || isAnchor))
        return false;
    const qro_text::ParagraphNode* paragraph = paragraph_.reader.GetParagraphNode();
    // The answer is true only if something follows the paragraph. One that starts at 100 with a
    // size of 20 ends at 120, which gives false in a root of 120 and true in one of 150.
    const int end =
        qro_text::NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize());
    return end < static_cast<int>(paragraph_.reader.GetRoot()->GetSize());
}

}  // namespace qro_write_ctrl
