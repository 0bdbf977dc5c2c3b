#include "ctrl/actions/SessionLease.h"

#include "ctrl/actions/ActionContext.h"

namespace qro_ctrl {

SessionLease::SessionLease(ActionContext& context, ModuleDocumentSession& session)
    : context_(&context),
      session_(&session),
      guard_(std::make_unique<ModuleDocumentSession::WorkerGuard>(session,
                                                                  ModuleDocumentSession::HOST)) {}

SessionLease::~SessionLease() {
    if (!session_)
        return;
    const bool close = context_->TakePostponedClose(*session_);
    guard_.reset();
    if (close)
        context_->FinishClosing(*session_);
}

}  // namespace qro_ctrl
