#include "write/ctrl/editing/edits/KeptSelection.h"

namespace qro_write_ctrl {

namespace {

Range::Bias getBias(bool forward) {
    return forward ? Range::FORWARD : Range::BACKWARD;
}

}  // namespace

// The ranges where cells were selected before mean nothing to it.
bool KeptSelection::IsPlain(const WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    if (selection.GetType() != WriteSelection::TEXT || !focus || focus->shapeId != -1 ||
        focus->containerIndex != -1 || selection.GetAllRanges().size() != 1 ||
        !selection.GetSelectedShapes().empty() || selection.GetNavigationOrigin())
        return false;
    const WriteSelection::Ranges* ranges = selection.GetRanges(focus->storyId);
    return ranges && ranges->size() == 1 && ranges->begin()->get() == focus;
}

KeptSelection::KeptSelection(const WriteSelection& selection) {
    if (!IsPlain(selection)) {
        whole_ = std::make_unique<WriteSelection>(selection);
        return;
    }
    const Range& focus = *selection.GetFocusRange();
    storyId_ = focus.storyId;
    start_ = focus.start;
    end_ = focus.end;
    startsForward_ = focus.startBias == Range::FORWARD;
    endsForward_ = focus.endBias == Range::FORWARD;
    textDirection_ = static_cast<int8_t>(focus.textDirection);
    adjacentPageIndex_ = selection.GetAdjacentPageIndex();
    dotPageIndex_ = selection.GetDotPageIndex();
    focusedTextBox_ = selection.GetFocusedTextBox();
    headerFooterEditing_ = selection.GetHeaderFooterEditing();
    composing_ = selection.GetComposing();
    if (const qro_graphics::Rect* rectangle = selection.GetDotRectangle())
        dotRectangle_ = *rectangle;
}

WriteSelection KeptSelection::Restore() const {
    if (whole_)
        return *whole_;
    WriteSelection selection;
    selection.SetType(WriteSelection::TEXT);
    auto focus = std::make_unique<Range>(storyId_, start_, end_, getBias(startsForward_),
                                         getBias(endsForward_), -1, -1);
    focus->textDirection = static_cast<qro_text::TextDirectionValue::DIRECTION>(textDirection_);
    selection.AddRange(focus.release(), true);
    selection.SetAdjacentPageIndex(adjacentPageIndex_);
    selection.SetDotPageIndex(dotPageIndex_);
    selection.SetFocusedTextBox(focusedTextBox_);
    selection.SetHeaderFooterEditing(headerFooterEditing_);
    selection.SetComposing(composing_);
    if (dotRectangle_)
        selection.SetDotRectangle(*dotRectangle_);
    return selection;
}

}  // namespace qro_write_ctrl
