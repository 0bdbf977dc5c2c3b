/*
 * Turns what was gathered while characters were added into a finished layout, and passes totals on
 * to the builder and the line context. A change of format starts a new record in runs_, and Finish
 * later draws the height of the text from these records. Fitting may have read beyond the place
 * where the line ends, so runs, inline objects and notes count only up to lineEnd_.pos. Finish
 * settles the pen before anything else, because the gaps, the bounds and the used width all depend
 * on pen_.x.
 */
#include "write/ctrl/layout/lines/TextFitter.h"

#include <algorithm>
#include <cmath>

#include "text/TextUtils.h"
#include "text/measure/RunFontsMetrics.h"
#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/annotations/Note.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_common::JCValue;
using qro_text::TextDirectionValue;
using qro_text_ctrl::TextLayout;
using qro_text_ctrl::TextUtils;

// Reads only members declared ahead of pen_, so it can be called while pen_ itself is being
// constructed.
TextPen::Settings WriteTextLayoutBuilder::Fitter::MakePenSettings() const {
    TextPen::Settings settings(builder_.measurer_, context_.GetDocument().GetDocProperties());
    settings.balance = context_.GetCompatSpaceWidth();
    settings.gridPitch = context_.charGridPitch;
    settings.fillsGrid = context_.snapToCharGrid;
    settings.tabs = paragraph_.tabs;
    settings.numberLabel = request_.numberLabel;
    return settings;
}

void WriteTextLayoutBuilder::Fitter::UpdateRunFormat() {
    const RunMeasure& run =
        builder_.measurer_.Measure(context_.GetFormatResolver().GetRunResolver(), paragraph_.reader,
                                   nodeType_, request_.fontScale, info_);
    // For a symbol the code is taken from info_ after Measure has run, so this can't move above
    // that call.
    if (nodeType_ == qro_text::NODE_SYMBOL)
        current_.code = info_.code;
    pen_.BeginRun(run);
    // The record keeps a pointer, so the measure must outlive the fitter's use of it. Records are
    // appended in text order, and the height calculation stops at the first one behind the line
    // end.
    runs_.push_back({current_.pos, &run});
}

std::unique_ptr<WriteTextLayout> WriteTextLayoutBuilder::Fitter::Finish(LayoutResult& result) {
    pen_.AlignToGrid();
    // The width of what follows has to be known before SettleTab places the pending tab.
    if (result_ == RESULT_NEXT_ITEM && request_.tab.pendingTab && lineEnd_.pos >= 0)
        request_.tab.nextItemsWidth = MeasureNextItems();
    pen_.SettleTab();
    CountGaps();

    if (lineEnd_.pos >= 0) {
        // Positions count code units, so the last character adds its own size: from start 10 to a
        // line end at 14 gives 5, or 6 if that character takes two units.
        layout_->SetSize(lineEnd_.pos - request_.start + TextUtils::GetCharSize(lineEnd_.code));
        layout_->SetVisibleSize(lineEnd_.index + 1);
        layout_->SetFlag(TextLayout::DIVIDES_WORD, lineEnd_.dividesWord);
    } else if (result_ != RESULT_NO_ROOM) {
        // No character was accepted and room wasn't the cause, so the text ends here.
        result_ = RESULT_END;
    }
    float ascent = 0;
    float descent = 0;
    ApplyFontMetrics(ascent, descent);
    layout_->SetAscent(ascent);
    layout_->SetDescent(descent);
    const float height = CalcLayoutHeight(ascent, descent);
    SetTextLayoutBounds(height);

    context_.line.isVisible |= IsVisible();
    // When the line is too high its notes stay unannounced, so a footnote isn't listed for a line
    // that doesn't fit here.
    if (height > request_.area.height && context_.line.NeedsRoom(result_) &&
        !context_.stopAfterLine)
        result_ = RESULT_NO_ROOM;
    else
        HandOverNotes();

    builder_.usedWidth_ += pen_.x;
    builder_.opposedWidth_ = lineEnd_.spaces;
    if (layout_->IsRTL())
        builder_.rightToLeft_ = true;
    // A number label adds to the used width, but its spaces and characters must not count as text
    // of the paragraph.
    if (!request_.numberLabel) {
        builder_.gaps_ = gaps_;
        builder_.spaceCount_ += spaceCount_;
        builder_.characterCount_ += layout_->GetVisibleSize();
        builder_.endedBreakable_ = lineEnd_.breakable;
    }
    result = result_;
    return std::move(layout_);
}

// Whether there is more than blanks, marks and the anchors of floating objects.
bool WriteTextLayoutBuilder::Fitter::IsVisible() const {
    // With no line end the position is -1, so nothing matches.
    const auto isOnLine = [this](const auto& item) { return item.pos <= lineEnd_.pos; };
    return std::ranges::any_of(inlineObjects_, isOnLine) || std::ranges::any_of(notes_, isOnLine) ||
           std::ranges::any_of(runs_, [this](const RunLayoutInfo& run) {
               return run.visible && run.start <= lineEnd_.pos;
           });
}

void WriteTextLayoutBuilder::Fitter::CountGaps() {
    const CharLayoutInfo& last = lineEnd_.breakable || breakable_.pos < 0 ? lineEnd_ : breakable_;
    // A space at the end makes the whole open run of spaces trailing. Otherwise the run is closed
    // as an ordinary gap.
    if (TextMeasure::IsSpace(last.code)) {
        gaps_.trailingSpaceCount += gaps_.spaceCount;
        gaps_.trailingWidth += gaps_.spaceWidth;
    } else {
        // What hangs over the end of the line would take its text off the page.
        if (gaps_.inSpaces) {
            // The overhang is kept between 0 and the width of the open spaces. With the pen at
            // 105, a limit of 100 and no trailing width yet, the excess is 5: spaces 8 wide add 5,
            // spaces 3 wide add 3.
            const float excess = pen_.x - gaps_.trailingWidth - limit_;
            gaps_.trailingWidth += std::max(std::min(excess, gaps_.spaceWidth), 0.0f);
        }
        CloseSpaceRun();
    }
    int count = 0;
    if (!request_.numberLabel && paragraph_.alignment == JCValue::BOTH) {
        // What ends the line isn't widened.
        const bool endsJustified = result_ != RESULT_NEXT_ITEM && IsJustified(last.code);
        count = std::max(gaps_.justifiable - endsJustified, 0);
    } else if (!request_.numberLabel && paragraph_.alignment == JCValue::DISTRIBUTE)
        count = std::max(gaps_.justifiable - 1, 0);
    layout_->SetAlignCount(count);
}

// The height of text comes from the fonts that show it. Marks count only where there is nothing
// else.
void WriteTextLayoutBuilder::Fitter::ApplyFontMetrics(float& ascent, float& descent) const {
    constexpr int EMPHASIS_UNDER_DOT = 4;
    constexpr float EMPHASIS_HEIGHT = 0.25f;  // of the ascent
    for (size_t index = 0; index < runs_.size(); ++index) {
        const RunLayoutInfo& run = runs_[index];
        if (run.start > lineEnd_.pos)
            break;
        const bool isLast = index + 1 == runs_.size() || runs_[index + 1].start > lineEnd_.pos;
        // A run without text sets the height only if it is the last one on the line and neither an
        // earlier run nor an inline object did. This relies on the caller passing in zeros.
        const bool isEmpty = ascent == 0 && descent == 0 && inlineObjects_.empty();
        if (!run.visible && !(isEmpty && isLast))
            continue;

        const RunMeasure& measure = *run.measure;
        const qro_renderer::FontMetricsInt& font = run.usedFonts.GetTallest(*measure.metrics);
        float above = font.ascent;
        float below = font.descent;
        if (measure.emphasisMark == EMPHASIS_UNDER_DOT)
            below += EMPHASIS_HEIGHT * font.ascent;
        else if (measure.emphasisMark != 0)
            above += EMPHASIS_HEIGHT * font.ascent;
        // Raised text needs more room above, lowered text more below: a position of -3 adds 3 to
        // the descent.
        if (measure.verticalPosition > 0)
            above += static_cast<float>(measure.verticalPosition);
        else
            below -= static_cast<float>(measure.verticalPosition);
        const auto border = static_cast<float>(static_cast<int>(measure.borderWidth) % 256);
        ascent = std::max(ascent, above + border);
        descent = std::max(descent, below + border);
    }
}

// Inline objects stand on the baseline, so they compete with the ascent while the descent is still
// added: 12 and 4 with an object 30 high give 34. The layout's own ascent stays that of the fonts.
float WriteTextLayoutBuilder::Fitter::CalcLayoutHeight(float ascent, float descent) const {
    for (const InlineObject& object : inlineObjects_) {
        if (object.pos <= lineEnd_.pos)
            ascent = std::max(ascent, object.height);
    }
    return ascent + descent;
}

void WriteTextLayoutBuilder::Fitter::SetTextLayoutBounds(float height) {
    qro_graphics::Rect bounds(request_.area.x, request_.area.y, pen_.x, height);
    // Vertical text swaps the sides, then moves the origin to the top left corner. With the area
    // at (100, 500), a pen at 80 and a height of 20, BT_LR gives y 420, and other vertical
    // directions give x 80.
    if (TextDirectionValue::IsVertical(paragraph_.direction)) {
        std::swap(bounds.width, bounds.height);
        if (paragraph_.direction == TextDirectionValue::BT_LR)
            bounds.y -= pen_.x;
        else
            bounds.x -= height;
    }
    layout_->SetBounds(bounds);
}

// Tells of the notes and objects that stayed on the line.
void WriteTextLayoutBuilder::Fitter::HandOverNotes() {
    for (const NoteReference& reference : notes_) {
        if (reference.pos > lineEnd_.pos)
            break;
        layout_->SetFlag(TextLayout::HAS_NOTE);
        if (reference.note->GetNoteType() == qro_write::Note::FOOTNOTE && context_.footNoteBuilder)
            context_.footNoteBuilder->GetLineNotes().push_back(reference.note);
    }
    // Objects are recorded in text order, so if the first isn't on the line, none is.
    if (!inlineObjects_.empty() && inlineObjects_.front().pos <= lineEnd_.pos) {
        layout_->SetFlag(TextLayout::HAS_INLINE_SHAPE);
        context_.line.hasInlineObject = true;
    }
}

}  // namespace qro_write_ctrl
