/*
 * Moves the selection to a page, section, note, comment, bookmark or table of contents given by
 * the parameters. DoAction first has the pages up to a target page laid out, then finds and
 * selects the place under the layout tree lock, and after releasing it brings the place into view
 * and finishes the selection. The pages have to come first, as the search for a page stays within
 * those that exist.
 */
#include "write/ctrl/navigation/GoTo.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "write/ctrl/actions/DocumentAction.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/GoToTarget.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/MissingPages.h"

namespace qro_write_ctrl {

namespace {

// The kind decides how parameter 2 is read: as a name for a bookmark, as a flag for the contents,
// otherwise as a number with the mode in parameter 3.
std::optional<NamedPlace> findPlace(WriteDocumentSession& session,
                                    const qro_common::Params& params) {
    const auto kind = static_cast<GoToKind>(params.GetInt32(1));
    if (kind == GoToKind::BOOKMARK)
        return findBookmarkPlace(session, *params.GetString16(2));
    if (kind == GoToKind::CONTENTS)
        return findContentsPlace(session, params.IsBool(2));
    const std::optional<Range> target =
        findGoToTarget(session, kind, params.GetInt32(2), params.GetInt32(3));
    if (!target)
        return std::nullopt;
    return NamedPlace{*target, WriteSelection::TEXT};
}

// Just after an edit, only the pages are there that can be seen.
void layOutTargetPage(WriteDocumentSession& session, const qro_common::Params& params,
                      qro_ctrl::ActionListeners& listeners) {
    // Bounds the number so that adding it to the page of the caret can't overflow.
    constexpr int MANY = 1 << 20;
    if (static_cast<GoToKind>(params.GetInt32(1)) != GoToKind::PAGE ||
        params.GetInt32(3) == GO_TO_PREVIOUS)
        return;
    const bool fromCaret = params.GetInt32(3) == GO_TO_NEXT;
    int caretPage = 0;
    if (fromCaret) {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        // Counted from 1: with the caret at page index 4 and a request for 2 further, 5 + 2 asks
        // for page 7. A negative index counts as the first page.
        caretPage = std::max(session.GetSelection().GetAdjacentPageIndex(), 0) + 1;
    }
    layOutPages(session, listeners, caretPage + std::clamp(params.GetInt32(2), 0, MANY));
}

}  // namespace

bool GoTo::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                    qro_ctrl::ActionListeners& listeners) {
    auto* session =
        static_cast<WriteDocumentSession*>(context.GetDocumentSession(params->GetInt32(0)));
    if (!session)
        return false;
    layOutTargetPage(*session, *params, listeners);
    {
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        WriteSelection& selection = session->GetSelection();
        if (!session->GetDocumentView()->GetPageFlowLayout())
            return false;
        const bool hadNoFocus = startAtBody(*session);
        const OriginalSelection original(*session);
        const std::optional<NamedPlace> place = findPlace(*session, *params);
        // With no focus at the start, a failed search clears the selection, so that the place
        // where it began isn't left selected.
        if (!place && hadNoFocus)
            clearSelection(selection);
        if (!place)
            return false;
        selectRange(selection, place->range, place->type);
        selection.SetAdjacentPageIndex(
            GetPageLayoutIndex(*session, place->range.storyId, place->range.GetLow()));
    }
    MoveToDotOrMark(*session, listeners, true, -1, false, CaretAlignment::TOP);
    finishSelecting({context, *session, listeners});
    return true;
}

}  // namespace qro_write_ctrl
