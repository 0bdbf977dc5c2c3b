#include "write/ctrl/navigation/GoTo.h"

#include <mutex>
#include <optional>

#include "write/ctrl/actions/DocumentAction.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/GoToTarget.h"
#include "write/ctrl/navigation/SelectionChange.h"

namespace qro_write_ctrl {

namespace {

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

}  // namespace

bool GoTo::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                    qro_ctrl::ActionListeners& listeners) {
    auto* session =
        static_cast<WriteDocumentSession*>(context.GetDocumentSession(params->GetInt32(0)));
    if (!session)
        return false;
    {
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        WriteSelection& selection = session->GetSelection();
        if (!session->GetDocumentView()->GetPageFlowLayout() || !selection.GetFocusRange())
            return false;
        adjustHeaderFooterInstanceToOriginalStoryId(*session, selection);
        const std::optional<NamedPlace> place = findPlace(*session, *params);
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
