#pragma once

#include <memory>
#include <utility>

#include "ctrl/ModuleDocumentSession.h"

namespace qro_ctrl {

class ActionContext;

// The right to use an open document for a while: closing waits for the leases of other threads, and
// comes after the last lease of its own thread. Empty for a document that isn't open.
class SessionLease {
public:
    SessionLease() = default;
    SessionLease(SessionLease&& other) noexcept
        : context_(other.context_),
          session_(std::exchange(other.session_, nullptr)),
          guard_(std::move(other.guard_)) {}
    SessionLease& operator=(SessionLease&&) = delete;
    ~SessionLease();

    explicit operator bool() const { return session_; }
    ModuleDocumentSession* Get() const { return session_; }
    ModuleDocumentSession& operator*() const { return *session_; }
    ModuleDocumentSession* operator->() const { return session_; }

private:
    friend class ActionContext;
    SessionLease(ActionContext& context, ModuleDocumentSession& session);

    ActionContext* context_ = nullptr;
    ModuleDocumentSession* session_ = nullptr;
    std::unique_ptr<ModuleDocumentSession::WorkerGuard> guard_;
};

}  // namespace qro_ctrl
