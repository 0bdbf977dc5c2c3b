/*
 * Moves the selection between the main text and the header or footer of the page that the
 * selection names as adjacent. Run() does this under the layout tree's mutex through enter() or
 * leave(), and answers false without any further step when one of them declines. Once the mutex is
 * free, it finishes the selection, scrolls to the caret and announces the new layout.
 */
#include "write/ctrl/navigation/EnableHeaderFooter.h"

#include <algorithm>
#include <mutex>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/CompositeNode.h"
#include "write/ctrl/editing/pages/HeaderFooterStories.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

bool enter(WriteDocumentSession& session, const PageLayout& page, bool header) {
    const PageLayout::HeaderFooterInfo* shown =
        header ? page.GetHeaderInfo() : page.GetFooterInfo();
    const qro_write::Story* story =
        shown ? session.GetDocument()->GetStory(shown->GetInstanceStoryId()) : nullptr;
    // The page may have no header or footer, or its story may be unknown. Both are found out
    // before the selection is touched.
    if (!story)
        return false;
    enterHeaderFooter(session, story->GetId());
    // The caret goes one position before the end of the story: a size of 12 gives 11, and a size
    // of 0 stays at 0.
    const int end = std::max(static_cast<int>(story->GetRootNode()->GetSize()) - 1, 0);
    session.GetSelection().SetFocusEdges(end, end);
    return true;
}

bool leave(WriteDocumentSession& session, PageFlowLayout& pages, int page) {
    if (!IsInHeaderFooter(session))
        return false;
    // An empty range at the start of the main text serves twice: as the place the query begins
    // from, and as the new selection when the query finds nothing on the page.
    const Range body(session.GetDocument()->GetMainStory()->GetId(), 0, 0, Range::FORWARD,
                     Range::FORWARD, -1, -1);
    NavigationParam query(session, body, qro_ctrl::NAVIGATION_PAGE_UP, false);
    pages.GetBeginPosition(query, page);
    selectRange(session.GetSelection(), query.IsSuccess() ? query.resultRange : body);
    session.GetSelection().SetHeaderFooterEditing(false);
    return true;
}

}  // namespace

bool EnableHeaderFooter::Run(const ActionRequest& request, bool enable, bool header) {
    WriteDocumentSession& session = request.session;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
        WriteSelection& selection = session.GetSelection();
        // A negative index means that no page is set; the first one is taken then.
        const int index = std::max(selection.GetAdjacentPageIndex(), 0);
        const PageLayout* page = pages ? pages->GetPage(index) : nullptr;
        // The order matters: a null `pages` gives a null `page`, which ends the condition before
        // leave() gets a reference to it.
        if (!page || !selection.GetFocusRange() ||
            !(enable ? enter(session, *page, header) : leave(session, *pages, index)))
            return false;
        selection.ClearCaretRectangle();
        selection.ClearDotRectangle();
        selection.SetComposing(false);
        // Written back because the index may have been negative, and so that the page chosen above
        // stays the caret's page after the selection has changed.
        selection.SetAdjacentPageIndex(index);
        // What was pale gets its colours back, and the other way round.
        session.GetDocumentView()->SetModifiedRectangle({});
    }
    // From here on the mutex is free, since listeners are called.
    finishSelecting(request);
    MoveToDotOrMark(session, request.listeners, false, -1, true, CaretAlignment::NEAREST);
    request.Notify(qro_ctrl::EventCode::CONTENT_LAID_OUT);
    return true;
}

}  // namespace qro_write_ctrl
