#include "ctrl/actions/ActionContext.h"

#include <atomic>

#include "ctrl/ModuleDocumentSession.h"

namespace qro_ctrl {

ActionContext::ActionContext(NativeInterface& owner) : owner_(owner) {}

unsigned int ActionContext::NextDocumentId() {
    static std::atomic<unsigned int> next = 0;
    return next++;
}

void ActionContext::AddDocumentSession(unsigned int id, const std::string& path,
                                       qro_common::Document* document) {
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

ModuleDocumentSession* ActionContext::RemoveDocumentSession(unsigned int id) {
    const std::lock_guard lock(mutex_);
    const auto node = sessions_.extract(id);
    return node ? node.mapped() : nullptr;
}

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

ActionListeners ActionContext::CopyActionListeners() const {
    const std::lock_guard lock(mutex_);
    return listeners_;
}

}  // namespace qro_ctrl
