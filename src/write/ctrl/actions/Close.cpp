#include "write/ctrl/actions/Close.h"

#include <memory>

#include "common/Params.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"

namespace qro_write_ctrl {

bool Close::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                     qro_ctrl::ActionListeners& listeners) {
    const unsigned int documentId = params->GetInt32(0);
    qro_ctrl::ModuleDocumentSession* session = Claim(context, documentId);
    if (!session)
        return false;

    // The session ends its work before the delivery returns.
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::CLOSING, context.GetDocumentType(),
                                documentId);
    qro_ctrl::notifyActionEnded(event, listeners);

    context.RemoveActionListener(session);
    std::unique_ptr<qro_ctrl::ModuleDocumentSession> closed;
    const std::lock_guard lock(mutex_);
    closed.reset(context.RemoveDocumentSession(documentId));
    return true;
}

// The session, for the first who asks to close it.
qro_ctrl::ModuleDocumentSession* Close::Claim(qro_ctrl::ActionContext& context,
                                              unsigned int documentId) {
    const std::lock_guard lock(mutex_);
    qro_ctrl::ModuleDocumentSession* session = context.GetDocumentSession(documentId);
    if (!session || session->IsClosing() || session->IsWorkerThread())
        return nullptr;
    session->SetClosing(true);
    return session;
}

}  // namespace qro_write_ctrl
