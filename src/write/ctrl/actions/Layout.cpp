#include "write/ctrl/actions/Layout.h"

#include <memory>
#include <mutex>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/session/Relayout.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// Lays out behind the pages that are there when it begins.
void layOutFurther(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                   int pageBudget) {
    LayoutContext context(session, LayoutContext::ORDINARY);
    context.listeners = &listeners;
    if (pageBudget > 0)
        context.pageBudget = pageBudget;
    const WriteDocumentView& view = *session.GetDocumentView();
    if (const int pageCount = view.GetPageCount()) {
        const auto& lastPage = static_cast<const qro_ctrl::CompositeLayout&>(
            *view.GetPageFlowLayout()->GetChild(pageCount - 1));
        context.pendingCrossTable = GetCrossTableLayoutRef(lastPage, false, false);
    }
    doLayout(session.GetLayoutThread(), context, 0);
}

bool isEmpty(WriteDocumentSession& session) {
    // Somebody may be typing.
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    return session.GetDocument()->GetMainStory()->GetRootNode()->GetSize() == 0;
}

}  // namespace

bool Layout::Run(const ActionRequest& request, bool async, int pageBudget) {
    WriteDocumentSession& session = request.session;
    if (isEmpty(session))
        return false;

    // The pass may outlive the list that it was given.
    const auto makePass = [&](int budget) -> LayoutThread::Pass {
        return [&session, listeners = request.listeners, budget]() mutable {
            session.GetDocumentView()->SetZoomApplied(false);
            layOutFurther(session, listeners, budget);
        };
    };
    LayoutThread& thread = session.GetLayoutThread();
    if (!async)
        return thread.Run(makePass(pageBudget));
    if (thread.Start(makePass(pageBudget)))
        return true;
    if (session.IsClosing())
        return false;
    // There is no memory for a thread. The user sees the first pages at least.
    constexpr int FIRST_PAGES = 3;
    request.Notify(qro_ctrl::EventCode::MEMORY_SHORT);
    return thread.Run(makePass(FIRST_PAGES));
}

}  // namespace qro_write_ctrl
