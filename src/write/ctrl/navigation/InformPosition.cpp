/*
 * Translates a pixel of the view into a selection of the document and leaves it in the view as the
 * informed selection. The pixel becomes a point of the page flow, the layout is queried there, and
 * the result may grow to a word before it is fitted to fields and kept in its story. The layout
 * tree mutex is held from the first look at the pages to the end.
 */
#include "write/ctrl/navigation/InformPosition.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/WordSelection.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// A selection cuts no field, and a caret doesn't stand at the edge of a field's result.
void adjustToFields(const qro_write::Document& document, WriteSelection& selection) {
    // The steps below work on a copy. The caller must have checked that there is a focus range,
    // since it is dereferenced here.
    Range range = *selection.GetFocusRange();
    const qro_write::Story* story = document.GetStory(range.storyId);
    if (!story)
        return;
    const qro_write::FieldManager& fields = story->GetFieldManager();
    if (isCaret(selection)) {
        leaveField(*story, range);
    } else if (const auto cut =
                   fields.FindInvalidFields(range.GetLow(), range.GetHigh() - range.GetLow())) {
        adjustRangeForFields(range, cut.get());
    } else {
        expandIfRangeFitFieldResult(fields, range);
    }
    keepCaretInStory(document, range);
    // Written back only when a step has changed it, under the type that the selection already has.
    if (!(range == *selection.GetFocusRange()))
        selectRange(selection, range, selection.GetType());
}

}  // namespace

bool InformPosition::Run(const ActionRequest& request, float x, float y, bool takeWord, bool enter,
                         bool fromMiddle) {
    WriteDocumentSession& session = request.session;
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    WriteDocumentView& view = *session.GetDocumentView();
    PageFlowLayout* pages = view.GetPageFlowLayout();
    if (!pages)
        return false;
    const qro_graphics::Point point = toPageFlow(view, x, y);
    V2MParam query(session, point.x, point.y, view.GetZoom());
    query.allowContextSwitch = takeWord;
    query.allowHeaderFooterSwitch = enter;
    query.enterTextBoxes = enter;
    // Entering wins: with both flags set, the half character rule stays off.
    query.halfCharacterRule = fromMiddle && !enter;
    pages->ViewToModel(query, view.GetFirstVisiblePageIndex());

    WriteSelection& found = query.result;
    if (takeWord && found.GetType() == WriteSelection::TEXT && !query.contextSwitched)
        SelectWord(*session.GetDocument(), found);
    if (!found.GetFocusRange())
        return true;
    if (found.GetType() != WriteSelection::SHAPES)
        adjustToFields(*session.GetDocument(), found);
    // While a header or footer is edited, a point outside of it doesn't count unless `enter` is
    // set. The answer is then the session's own selection, and the result is false.
    const bool leavesHeader = !enter && session.GetSelection().GetHeaderFooterEditing() &&
                              !IsInHeaderFooter(session, found.GetFocusRange());
    view.GetInformedSelection() = leavesHeader ? session.GetSelection() : found;
    return !leavesHeader;
}

}  // namespace qro_write_ctrl
