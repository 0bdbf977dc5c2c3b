/*
 * Keeps a module's sessions and listeners under one mutex, and closes documents while other
 * threads may be using them. Lookups hand out leases, and a session marked as closing is found
 * only by its own workers. CloseDocument sets that mark, and FinishClosing then tells the
 * listeners, waits for the workers and deletes the session, either at once or when the closing
 * thread gives up its last lease. The mutex isn't recursive, so slow or foreign work is done
 * outside it.
 */
#include "ctrl/actions/ActionContext.h"

#include <atomic>
#include <exception>

#include "base/Log.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "fonts/FontManager.h"

namespace qro_ctrl {

ActionContext::ActionContext(NativeInterface& owner) : owner_(owner) {}

unsigned int ActionContext::NextDocumentId() {
    static std::atomic<unsigned int> next = 0;
    // One counter serves all contexts, so ids differ between modules too.
    return next++;
}

void ActionContext::AddDocumentSession(unsigned int id, const std::string& path,
                                       qro_common::Document* document) {
    // Made before locking, so the module's code may call the context. The id must be new, since
    // the assignment below would replace a session without deleting it.
    ModuleDocumentSession* session = CreateDocumentSession(id, path, document);
    const std::lock_guard lock(mutex_);
    sessions_[id] = session;
    listeners_.push_back(session);
}

ModuleDocumentSession* ActionContext::GetDocumentSession(unsigned int id) const {
    const std::lock_guard lock(mutex_);
    const auto found = sessions_.find(id);
    return found != sessions_.end() ? found->second : nullptr;
}

SessionLease ActionContext::Acquire(unsigned int id) {
    const std::lock_guard lock(mutex_);
    ModuleDocumentSession* session = FindUsable(id);
    // The lease is made under the lock, so no close can come between the check and the lease.
    return session && !session->IsImporting() ? SessionLease(*this, *session) : SessionLease();
}

SessionLease ActionContext::AcquireUnready(unsigned int id) {
    const std::lock_guard lock(mutex_);
    ModuleDocumentSession* session = FindUsable(id);
    return session ? SessionLease(*this, *session) : SessionLease();
}

// A closing document still serves those who are at work on it: a save has to end well.
ModuleDocumentSession* ActionContext::FindUsable(unsigned int id) const {
    const auto found = sessions_.find(id);
    if (found == sessions_.end())
        return nullptr;
    ModuleDocumentSession* session = found->second;
    return session->IsClosing() && !session->IsWorkerThread() ? nullptr : session;
}

bool ActionContext::CloseDocument(unsigned int id) {
    ModuleDocumentSession* session = nullptr;
    {
        const std::lock_guard lock(mutex_);
        const auto found = sessions_.find(id);
        if (found == sessions_.end() || found->second->IsClosing())
            return false;
        session = found->second;
        // Empty when the calling thread isn't working on the document, which then closes at once.
        // HOST work postpones the close, and other work refuses it.
        const auto work = session->GetThreadWork();
        if (work && *work != ModuleDocumentSession::HOST)
            return false;
        // Set under the lock, so of two threads that close the same document only one goes on.
        session->SetClosing(true);
        if (work) {
            postponedCloses_[session] = std::this_thread::get_id();
            return true;
        }
    }
    // Has to run unlocked, because it takes the mutex again.
    FinishClosing(*session);
    return true;
}

// Whether the calling thread has to close the session, and is about to give up its last lease.
bool ActionContext::TakePostponedClose(const ModuleDocumentSession& session) {
    // With two nested leases the count is 2 and the inner one gets false; the outer one, at 1,
    // gets true and erases the entry, so the close happens once.
    const std::lock_guard lock(mutex_);
    const auto found = postponedCloses_.find(&session);
    if (found == postponedCloses_.end() || found->second != std::this_thread::get_id() ||
        session.GetThreadGuardCount() > 1)
        return false;
    postponedCloses_.erase(found);
    return true;
}

void ActionContext::FinishClosing(ModuleDocumentSession& session) {
    const auto id = static_cast<unsigned int>(session.GetDocumentId());
    // A listener's exception must not stop the steps below, or the session would stay marked as
    // closing and never be deleted.
    try {
        // The session ends its work before the delivery returns.
        ActionEvent event(EventCode::CLOSING, GetDocumentType(), id);
        notifyActionEnded(event, session.GetActionListeners());
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-ACTION", "Closing failed: %s",
                      error.what());
    }
    session.WaitForAllWorkers();
    // Comes before the deletion, since RemoveDocumentSession leaves the pointer among the
    // listeners.
    RemoveActionListener(&session);
    delete RemoveDocumentSession(id);
}

ModuleDocumentSession* ActionContext::RemoveDocumentSession(unsigned int id) {
    const std::lock_guard lock(mutex_);
    const auto node = sessions_.extract(id);
    // Only documents keep hold of them.
    if (node && sessions_.empty() && qro_common::FontManager::instance)
        qro_common::FontManager::instance->ForgetOldFonts();
    return node ? node.mapped() : nullptr;
}

// The copy keeps no session alive; take a lease by id before using one.
std::map<unsigned int, ModuleDocumentSession*> ActionContext::GetDocumentSessions() const {
    const std::lock_guard lock(mutex_);
    return sessions_;
}

void ActionContext::AddActionListener(IActionListener* listener) {
    const std::lock_guard lock(mutex_);
    listeners_.push_back(listener);
}

void ActionContext::RemoveActionListener(IActionListener* listener) {
    const std::lock_guard lock(mutex_);
    listeners_.remove(listener);
}

}  // namespace qro_ctrl
