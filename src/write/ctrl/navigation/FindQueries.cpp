/*
 * Answers questions about the last search and resets or rewinds it, through the FindContext that
 * the session keeps. The yes/no questions go through ask, which holds the layout tree mutex while
 * it looks at the context; the functions that change the context take the same mutex themselves.
 * gotoFindStartRange also moves the selection, and tells the listeners once the lock is released.
 */
#include "write/ctrl/navigation/FindQueries.h"

#include <mutex>

#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/FindContext.h"

namespace qro_write_ctrl {

namespace {

// A context whose total is 0 counts as none: the answer is false and the test isn't called, so the
// tests need no check of their own.
template <typename Test>
bool ask(WriteDocumentSession& session, Test test) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const FindContext* context = session.GetFindContext();
    return context && context->GetTotal() > 0 && test(*context);
}

}  // namespace

bool isAllFindItemVisited(WriteDocumentSession& session) {
    return ask(session, [](const FindContext& context) { return context.IsAllVisited(); });
}

// False doesn't prove that the request is the same: ask gives it before any comparison when there
// is no context or its total is 0.
bool isFindInfoChanged(WriteDocumentSession& session, const std::u16string& text, bool matchCase,
                       bool wholeWord) {
    return ask(session, [&](const FindContext& context) {
        return context.IsFindInfoChanged(text, matchCase, wholeWord);
    });
}

bool isInFirstFindItem(WriteDocumentSession& session) {
    return ask(session, [](const FindContext& context) { return context.IsInFirst(); });
}

bool isInLastFindItem(WriteDocumentSession& session) {
    return ask(session, [](const FindContext& context) { return context.IsInLast(); });
}

void resetFindContext(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    session.SetFindContext(nullptr);
}

void resetFindItemVisitedInfo(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    if (FindContext* context = session.GetFindContext())
        context->ResetVisitList(false);
}

void gotoFindStartRange(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners) {
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        FindContext* context = session.GetFindContext();
        if (!context)
            return;
        context->ResetVisitList(true);
        // Works on a copy. If it can't be fitted into its story, the selection stays as it was,
        // but the visit list is already reset.
        Range start = context->GetStartRange();
        if (!fitIntoStory(*session.GetDocument(), start))
            return;
        context->SetLastSelectedRange(start);
        selectRange(session.GetSelection(), start);
        session.GetSelection().SetAdjacentPageIndex(
            GetPageLayoutIndex(session, start.storyId, start.GetLow()));
        selectInShownInstance(session);
    }
    // Runs after the block, without the lock: a listener that asks one of the queries above takes
    // that mutex itself.
    MoveToDotOrMark(session, listeners, false, -1, true, CaretAlignment::NEAREST);
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::SELECTION_CHANGED, session.GetDocumentType(),
                                session.GetDocumentId());
    qro_ctrl::notifyActionEnded(event, listeners);
}

}  // namespace qro_write_ctrl
