#include "write/ctrl/actions/Close.h"

#include "common/Params.h"
#include "ctrl/actions/ActionContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

namespace {

// Pages that are missing while nobody lays them out found no memory.
void layOutMissingPagesOfOthers(qro_ctrl::ActionContext& context) {
    for (const auto& [id, ignored] : context.GetDocumentSessions()) {
        const qro_ctrl::SessionLease lease = context.Acquire(id);
        if (!lease)
            continue;
        auto& session = static_cast<WriteDocumentSession&>(*lease);
        const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
        if (pages && pages->GetChildCount() > 0 && !pages->IsComplete() &&
            session.GetLayoutStatus() == LAYOUT_NONE)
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
