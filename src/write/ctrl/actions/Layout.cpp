#include "write/ctrl/actions/Layout.h"

#include <memory>

#include "common/Params.h"
#include "ctrl/actions/ActionContext.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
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
    doLayout(context, 0);
}

// Whether a filter is still filling the document.
bool isImporting(const WriteDocumentSession& session) {
    return session.GetFilterStatus() != WriteDocumentSession::FILTER_ENDED &&
           session.HasWorker(WriteDocumentSession::IMPORT) &&
           !session.HasWorker(WriteDocumentSession::EXPORT);
}

}  // namespace

bool Layout::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                      qro_ctrl::ActionListeners& listeners) {
    auto* session =
        static_cast<WriteDocumentSession*>(context.GetDocumentSession(params->GetInt32(0)));
    if (!session || isImporting(*session))
        return false;
    const bool async = params->IsBool(1);
    const int pageBudget = params->GetInt32(2);
    if (session->GetDocument()->GetMainStory()->GetRootNode()->GetSize() == 0)
        return false;

    // The pass may outlive the list that it was given.
    const LayoutThread::Pass pass = [session, listeners, pageBudget]() mutable {
        session->GetDocumentView()->SetZoomApplied(false);
        layOutFurther(*session, listeners, pageBudget);
    };
    LayoutThread& thread = session->GetLayoutThread();
    return async ? thread.Start(pass) : thread.Run(pass);
}

}  // namespace qro_write_ctrl
