/*
 * Lays out missing pages while the caller waits, as far as they are needed, and leaves the others
 * to a later pass. layOutPages aims at a number of pages and layOutPageOf at a place in a story;
 * both use short passes through runPass, after which goOnInBackground either has the rest laid out
 * or reports the end. layOutMissingPages instead waits for all pages unless its caller gives up.
 * None of this may run on the pass thread, and the layout-tree mutex is released before a pass is
 * asked for.
 */
#include "write/ctrl/session/MissingPages.h"

#include <algorithm>
#include <mutex>

#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

// Serves both as "no target" for a pass and as "no place in the body" from findInBody. It can't be
// mistaken for a real place, as those are clamped to 0 or more.
constexpr int ANYWHERE = -1;

// Ends a pass for which nobody waits any more.
class PassWatch final : public qro_ctrl::IActionListener {
public:
    PassWatch(WriteDocumentSession& session, const std::function<bool()>& isStopped)
        : session_(session), isStopped_(isStopped) {}

    void OnActionProcessing(qro_ctrl::ActionEvent& /*event*/) override {
        // Asked only when the pass reports progress, so a caller who gives up is noticed at the
        // next report.
        if (isStopped_())
            session_.SetLayoutStatus(LAYOUT_FORCE_STOP);
    }
    void OnActionEnded(qro_ctrl::ActionEvent& /*event*/) override {}

private:
    WriteDocumentSession& session_;
    // Refers to the caller's function, which has to outlive the watch.
    const std::function<bool()>& isStopped_;
};

// A pass that waits for its own listener would wait for ever.
bool canLayOut(const WriteDocumentSession& session) {
    return !session.IsClosing() && !session.GetLayoutThread().IsPassThread();
}

// Null stands for complete pages, but also for a layout that doesn't exist yet. That is why
// layOutMissingPages asks isBeginning as well.
const PageFlowLayout* findIncompletePages(WriteDocumentSession& session) {
    const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    return pages && !pages->IsComplete() ? pages : nullptr;
}

// Just after a document was opened, its layout may not have made a page yet.
bool isBeginning(WriteDocumentSession& session) {
    return !session.GetDocumentView()->GetPageFlowLayout() &&
           session.GetLayoutThread().GetStatus() == LAYOUT_PROCESSING;
}

// The answer of Run is dropped, as the callers afterwards look at the pages themselves to see what
// is still missing.
void runPass(WriteDocumentSession& session, int position, int pageBudget) {
    session.GetLayoutThread().Run([&session, position, pageBudget] {
        LayoutContext context(session, LayoutContext::ORDINARY);
        context.targetPosition = position;
        context.pageBudget = pageBudget;
        doLayout(session.GetLayoutThread(), context, 0);
    });
}

// The pages that the view shows at once, and the next one.
int countPagesInView(const WriteDocumentView& view) {
    // With pages 3 to 4 in view this gives 1 + 2 = 3: both of them and page 5. The lower bound of
    // 0 keeps the result at 2 or more.
    return std::max(view.GetLastVisiblePageIndex() - view.GetFirstVisiblePageIndex(), 0) + 2;
}

void goOnInBackground(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners) {
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        session.GetDocumentView()->UpdateDocumentSize();
    }
    if (findIncompletePages(session)) {
        layOutTheRest(session, listeners, false);
        return;
    }
    int pageCount = session.GetDocumentView()->GetPageCount();
    int completed = 1;
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::LAYOUT_ENDED, session.GetDocumentType(),
                                session.GetDocumentId());
    event.AddInt32(&pageCount);
    event.AddInt32(&completed);
    qro_ctrl::notifyActionEnded(event, listeners);
}

// The place in the body that brings a position onto a page; ANYWHERE for headers and footers.
int findInBody(WriteDocumentSession& session, int storyId, int position) {
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    const int last = static_cast<int>(body.GetRootNode()->GetSize()) - 1;
    const qro_write::Story* story = document.GetStory(storyId);
    // Climbs from story to story, each time trading the position for that of the anchor in the
    // surrounding story. A text box within a text box of the body takes two turns. A story without
    // an anchor, such as a header, ends the climb.
    while (story && story != &body) {
        const qro_text::Node* anchor = nullptr;
        // Endnotes come behind the text, so the whole body has to be laid out before their pages
        // can follow.
        if (story->GetType() == qro_text::NODE_ENDNOTE_STORY)
            return last;
        if (story->GetType() == qro_text::NODE_TEXTBOX)
            anchor =
                static_cast<const qro_text::TextBoxNode*>(story->GetRootNode())->GetShapeNode();
        else if (const auto* note = document.GetNoteManager().GetFootNote(story->GetId()))
            anchor = note->GetNoteRefNode();
        if (!anchor)
            return ANYWHERE;
        position = qro_text::NodeUtils::GetAbsStart(*anchor);
        story = document.GetStory(*qro_text::NodeUtils::GetRootNode(*anchor));
    }
    // In a body of size 500, position 500 becomes 499. An empty body makes last -1, and std::max
    // then keeps the upper bound from falling below the lower one, which std::clamp requires.
    return story ? std::clamp(position, 0, std::max(last, 0)) : ANYWHERE;
}

// Whether the last page, or one before it, shows a place in the body. The rest of a long table may
// still be missing.
bool isLaidOut(WriteDocumentSession& session, int position) {
    PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
    int index = pages.GetChildCount() - 1;
    while (index >= 0 && pages.GetPage(index)->HasFlag(PageLayout::BLANK))
        --index;
    const PageLayout* last = pages.GetPage(index);
    // The end is exclusive: a page at position 100 with size 50 reaches 149, so 150 still needs a
    // page.
    if (!last || position >= last->GetPos() + last->GetSize())
        return false;
    if (!last->GetCarry() || last->GetCarry()->IsEmpty())
        return true;
    // Something is carried over to a page that doesn't exist yet, so lying before the end of the
    // last page proves nothing. The pages are asked whether they really show the position.
    M2VParam query(session, -1, position, true);
    pages.ModelToView(query, 0, true);
    return query.IsSuccess();
}

}  // namespace

bool layOutMissingPages(WriteDocumentSession& session, const std::function<bool()>& isStopped) {
    if (!findIncompletePages(session) && !isBeginning(session))
        return true;
    if (!canLayOut(session) || isStopped())
        return false;
    PassWatch watch(session, isStopped);
    // A copy, so that the watch, which lives only as long as this call, never gets into the
    // session's own list.
    qro_ctrl::ActionListeners listeners = session.GetActionListeners();
    listeners.push_back(&watch);
    // Capturing locals by reference relies on Run returning only after the pass. canLayOut has
    // ruled out the pass thread, where Run would merely queue it.
    session.GetLayoutThread().Run([&session, &listeners] {
        LayoutContext context(session, LayoutContext::ORDINARY);
        context.listeners = &listeners;
        doLayout(session.GetLayoutThread(), context, 0);
    });
    if (!findIncompletePages(session))
        return true;
    // Run ended any pass that was under way, and the watch has cut this one short, so the
    // remaining pages need a new one. After an end for another reason none is started here.
    if (isStopped())
        layOutTheRest(session, session.GetActionListeners(), false);
    return false;
}

void layOutPages(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                 int pageCount) {
    if (!findIncompletePages(session) || !canLayOut(session))
        return;
    const WriteDocumentView& view = *session.GetDocumentView();
    const int missing = std::max(pageCount, 0) - view.GetPageCount();
    if (missing <= 0)
        return;
    // For 10 pages with 4 present and two in view, the budget is 6 + 3 = 9, which leaves some
    // pages in reserve beyond those asked for.
    runPass(session, ANYWHERE, missing + countPagesInView(view));
    goOnInBackground(session, listeners);
}

void layOutPageOf(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners, int storyId,
                  int position) {
    if (!findIncompletePages(session) || !canLayOut(session))
        return;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        position = findInBody(session, storyId, position);
        // Returning before runPass also leaves a pass that is under way undisturbed, since Run
        // would end it.
        if (position == ANYWHERE || isLaidOut(session, position))
            return;
    }
    runPass(session, position, 1);
    // If the pass up to the position hasn't finished the document, a second one adds enough pages
    // to fill the view from there.
    if (findIncompletePages(session))
        runPass(session, ANYWHERE, countPagesInView(*session.GetDocumentView()));
    goOnInBackground(session, listeners);
}

bool endsWithinPages(WriteDocumentSession& session, const Range& range, int pageCount) {
    const int storyId = range.storyId;
    const int end = range.GetHigh() - 1;
    layOutPageOf(session, session.GetActionListeners(), storyId, range.GetLow());
    int first = 0;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        first = GetPageLayoutIndex(session, storyId, range.GetLow());
    }
    // With the range starting on page index 5 and a pageCount of 3, this asks for 9 pages, indexes
    // 0 to 8. Index 8 is the last on which the range may end.
    layOutPages(session, session.GetActionListeners(), first + pageCount + 1);

    const std::lock_guard lock(session.GetLayoutTreeMutex());
    // Looked up only now, under a new lock, because the passes above may have added the page that
    // shows the end.
    const int last = GetPageLayoutIndex(session, storyId, end);
    if (!findIncompletePages(session))
        return last - first <= pageCount;
    // What no page shows yet stands behind them all.
    M2VParam query(session, storyId, end, true);
    // While pages are missing, the index alone doesn't prove that the end is shown there, so the
    // page must also contain the position. Otherwise a range that runs on into missing pages could
    // seem to fit.
    PageLayout* page = session.GetDocumentView()->GetPageFlowLayout()->GetPage(last);
    return page && page->Contains(query) && last - first <= pageCount;
}

}  // namespace qro_write_ctrl
