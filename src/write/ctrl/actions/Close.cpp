/*
 * Closes a document, then goes on with others that had stopped for want of memory, since the
 * closed one has given its own back. Each remaining session is leased, checked for missing pages
 * and, if it lacks some, handed to layOutTheRest. If the document can't be closed, the others are
 * left alone.
 */
#include "write/ctrl/actions/Close.h"

#include <mutex>

#include "common/Params.h"
#include "ctrl/actions/ActionContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

namespace {

// Pages that are missing while nobody lays them out found no memory.
bool lacksPages(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    return pages && pages->GetChildCount() > 0 && !pages->IsComplete() &&
           session.GetLayoutStatus() == LAYOUT_NONE;
}

void layOutMissingPagesOfOthers(qro_ctrl::ActionContext& context) {
    for (const auto& [id, ignored] : context.GetDocumentSessions()) {
        // The lease has to last until layOutTheRest returns; a document that gives none is passed
        // over.
        const qro_ctrl::SessionLease lease = context.Acquire(id);
        if (!lease)
            continue;
        auto& session = static_cast<WriteDocumentSession&>(*lease);
        // The check has let go of the layout-tree mutex before the layout starts.
        if (lacksPages(session))
            layOutTheRest(session, session.GetActionListeners(), false);
    }
}

}  // namespace

bool Close::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                     qro_ctrl::ActionListeners& /*listeners*/) {
    if (!context.CloseDocument(params->GetInt32(0)))
        return false;
    layOutMissingPagesOfOthers(context);
    return true;
}

}  // namespace qro_write_ctrl
