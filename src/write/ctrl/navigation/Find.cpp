/*
 * Makes one step of a text search and selects the match. A first run, or one whose request no
 * longer fits the session's FindContext, collects the matches of all stories in scope in a new
 * context; other runs step on in the old one. Run() decides this under the layout tree's mutex,
 * lets go of it for the listeners and the search, and takes it again to store the context and
 * select. The new context is local until it is filled, so the session doesn't get a partial one.
 */
#include "write/ctrl/navigation/Find.h"

#include <iterator>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/FindScope.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/TextSearch.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;

namespace {

// The match at the caret, or the first one from there in the direction. A caret behind the last
// match goes around.
int chooseMatch(const FindInfoItem& matches, const Range& focus, int storyId, int direction) {
    const bool isBackward = direction == FindContext::BACKWARD;
    const int first = isBackward ? matches.GetCount() - 1 : 0;
    // Positions in different stories can't be compared, so the caret has no say here.
    if (matches.GetStoryId() != storyId)
        return first;
    const WriteSelection::Ranges& ranges = matches.GetRanges();
    const auto next = ranges.lower_bound(focus.GetLow());
    // With matches at 3, 10 and 20 and the caret at 10, this is 1: forward takes index 1, backward
    // index 0. From 25, forward goes around to 0; from 2, backward goes around to 2.
    const auto before = static_cast<int>(std::distance(ranges.begin(), next));
    if (isBackward)
        return before > 0 ? before - 1 : first;
    return direction == FindContext::FORWARD && next != ranges.end() ? before : first;
}

// Fills a new context, which nobody else sees yet.
void search(WriteDocumentSession& session, FindContext& context, FindContext::Scope scope,
            const Range& focus, int direction) {
    qro_write::Document& document = *session.GetDocument();
    // Run() has made sure, after the listeners were called, that this story is there.
    qro_write::Story& focusStory = *document.GetStory(focus.storyId);
    std::vector<qro_write::Story*> stories;
    {
        // Layout adds shapes to headers.
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        stories = getFindStories(document, scope, focusStory);
    }
    TextSearch textSearch(document, context.GetText(), context.GetMatchCase(),
                          context.GetWholeWord());
    for (const qro_write::Story* story : stories) {
        // Has to come before the search, which fills the item that the context then hands out.
        context.SetStoryId(document, story->GetId());
        textSearch.Search(*story, context.GetFindInfoItem());
    }
    // Leads back from the last story searched to the caret's. The item may still be one of another
    // story, for which chooseMatch() has its own case.
    context.UpdateFindInfoItem(document, focusStory.GetId());
    FindInfoItem& item = context.GetFindInfoItem();
    item.Visit(chooseMatch(item, focus, focusStory.GetId(), direction));
}

// Goes on from the current match: to another story when all of this one have been seen.
void step(FindContext& context, int direction) {
    const bool isBackward = direction == FindContext::BACKWARD;
    if (context.GetFindInfoItem().IsAllVisited()) {
        const int storyId = context.GetFindInfoItem().GetStoryId();
        if (isBackward)
            context.MovePrevItem();
        else
            context.MoveNextItem();
        // Whoever comes into another story from behind begins with its last match.
        if (isBackward && context.GetFindInfoItem().GetStoryId() != storyId)
            context.GetFindInfoItem().SetCurrentIndex(-1);
        // When the matches of all stories have been seen, the visits are forgotten before the next
        // one is made, so that stepping can go round again.
        if (context.IsAllVisited())
            context.ResetVisitList(false);
    }
    context.GetFindInfoItem().VisitNext(isBackward);
}

void selectMatch(WriteDocumentSession& session, FindContext& context) {
    const Range* match = context.GetFindInfoItem().GetCurrentRange();
    // Without a current match the selection stays as it was.
    if (!match)
        return;
    selectRange(session.GetSelection(), *match);
    session.GetSelection().SetAdjacentPageIndex(
        GetPageLayoutIndex(session, match->storyId, match->GetLow()));
    // Reads the selection, so it comes after the new one is set.
    session.GetFormatContext().Refresh(*session.GetDocument(), session.GetSelection());
    // The next run recognises by this that the caret hasn't been moved since.
    context.SetLastSelectedRange(*match);
}

}  // namespace

bool Find::Run(const ActionRequest& request, const std::u16string& text, bool matchCase,
               bool wholeWord, int direction) {
    WriteDocumentSession& session = request.session;
    const qro_write::Document& document = *session.GetDocument();
    std::unique_lock lock(session.GetLayoutTreeMutex());
    if (!session.GetDocumentView()->GetPageFlowLayout())
        return false;
    // Remembered so that a search without matches can take away a caret that was only put there
    // for it.
    const bool hadNoFocus = startAtBody(session);
    adjustHeaderFooterInstanceToOriginalStoryId(session, session.GetSelection());
    // A copy, because the selection can change while the mutex is free.
    const Range focus = *session.GetSelection().GetFocusRange();
    if (!document.GetStory(focus.storyId))
        return false;
    FindContext* context = session.GetFindContext();
    // With the caret still at the last match, the earlier scope is kept, so that the match
    // selected by the search doesn't narrow or widen it.
    const bool isAtMatch = context && context->IsLastMatch(focus);
    const FindContext::Scope scope =
        isAtMatch ? context->GetSearchedScope() : getFindScope(session);
    std::unique_ptr<FindContext> newContext;
    // What wasn't there may have been written since.
    if (!context || context->GetTotal() == 0 ||
        context->SetContext(document, text, focus.storyId, matchCase, wholeWord, scope)) {
        newContext = std::make_unique<FindContext>();
        newContext->SetContext(document, text, focus.storyId, matchCase, wholeWord, scope);
        // The place where the first search began is handed on from context to context.
        newContext->SetStartRange(context ? context->GetStartRange() : focus);
        newContext->SetSearchedScope(scope);
        if (isAtMatch)
            newContext->SetLastSelectedRange(focus);
    }
    // Listeners run without the mutex, and search() takes it itself for a moment.
    lock.unlock();
    request.Notify(EventCode::FIND_STARTED, newContext ? 1 : 0);
    // A host that edits when it hears of it may have removed the text with the caret.
    if (!document.GetStory(focus.storyId)) {
        request.Notify(EventCode::FIND_RESULT, 0, 0);
        return false;
    }
    if (newContext)
        search(session, *newContext, scope, focus, direction);

    // The mutex was free in between, so the session's context is asked for again below instead of
    // using the old pointer.
    lock.lock();
    if (newContext)
        session.SetFindContext(std::move(newContext));
    else if (session.GetFindContext())
        step(*session.GetFindContext(), direction);
    context = session.GetFindContext();
    const int total = context ? context->GetTotal() : 0;
    // A total above 0 implies a context, so a null one is not touched here.
    const int order = total > 0 ? context->GetOrder() : 0;
    if (total > 0)
        selectMatch(session, *context);
    else if (hadNoFocus)
        clearSelection(session.GetSelection());
    selectInShownInstance(session);
    lock.unlock();
    // Scrolls only to a match, and after the mutex is released. The result is announced in both
    // cases, with 0 and 0 when nothing was found, and the answer is true even then.
    if (total > 0)
        MoveToDotOrMark(session, request.listeners, false, -1, true, CaretAlignment::NEAREST);
    request.Notify(EventCode::FIND_RESULT, order, total);
    return true;
}

}  // namespace qro_write_ctrl
