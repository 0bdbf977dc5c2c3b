#pragma once

#include <map>
#include <mutex>
#include <string>
#include <thread>

#include "base/NonCopyable.h"
#include "ctrl/actions/IActionListener.h"
#include "ctrl/actions/SessionLease.h"

namespace qro_common {
class Document;
}
namespace qro_filter {
class IExportFilterFactory;
class IFilterListener;
class IImportFilterFactory;
}  // namespace qro_filter
namespace qro_renderer {
class IRenderer;
}

namespace qro_ctrl {

class ActionHandler;
class NativeInterface;

// A module's open documents, and the services that its actions share. Documents may be opened,
// looked up and closed on several threads at once.
class ActionContext : public qro_base::NonCopyable {
public:
    explicit ActionContext(NativeInterface& owner);

    virtual ModuleDocumentSession* CreateDocumentSession(unsigned int id, const std::string& path,
                                                         qro_common::Document* document) = 0;
    virtual qro_filter::IImportFilterFactory* GetImportFilterFactory() = 0;
    // Null for a module that writes no files.
    virtual qro_filter::IExportFilterFactory* GetExportFilterFactory() { return nullptr; }
    virtual qro_renderer::IRenderer* GetDocumentRenderer() = 0;
    virtual ActionHandler* GetActionHandler() = 0;
    virtual int GetDocumentType() = 0;

    // Ids start at 0 and are never given twice in the life of the process.
    static unsigned int NextDocumentId();

    // Makes a session over the document, which the session then owns. The context knows it, and
    // counts it among its listeners, until it is removed.
    void AddDocumentSession(unsigned int id, const std::string& path,
                            qro_common::Document* document);
    // Whoever works on a document holds a lease. Until an import has ended, and once the document
    // is closing, it counts as not open.
    SessionLease Acquire(unsigned int id);
    // Also while a filter still reads the document, for what stops or shows that.
    SessionLease AcquireUnready(unsigned int id);
    // For code that runs under a lease. Null for an id that isn't open.
    ModuleDocumentSession* GetDocumentSession(unsigned int id) const;
    // Hands the session to the caller, who deletes it; null for an id that isn't open. It stays a
    // listener until RemoveActionListener.
    ModuleDocumentSession* RemoveDocumentSession(unsigned int id);
    // Ends all work on a document, and deletes it with its session. A command that is asked to
    // close its own document does so when it ends. False when the document isn't open, is closing
    // already, or when one of its workers asks.
    bool CloseDocument(unsigned int id);
    std::map<unsigned int, ModuleDocumentSession*> GetDocumentSessions() const;

    // Listeners hear the events of the module as a whole. One that is added twice hears twice.
    void AddActionListener(IActionListener* listener);
    // Removes every occurrence.
    void RemoveActionListener(IActionListener* listener);
    // Not to be gone through while documents may open or close.
    ActionListeners& GetActionListeners() { return listeners_; }

    // Hears of imports and exports; null when nobody does.
    qro_filter::IFilterListener* GetFilterListener() const { return filterListener_; }
    void SetFilterListener(qro_filter::IFilterListener* listener) { filterListener_ = listener; }

    NativeInterface& GetNativeInterface() const { return owner_; }

private:
    friend class SessionLease;
    ModuleDocumentSession* FindUsable(unsigned int id) const;
    bool TakePostponedClose(const ModuleDocumentSession& session);
    void FinishClosing(ModuleDocumentSession& session);

    NativeInterface& owner_;
    mutable std::mutex mutex_;  // guards the sessions and changes of the listeners
    std::map<unsigned int, ModuleDocumentSession*> sessions_;
    // The threads that close a session when their last lease ends.
    std::map<const ModuleDocumentSession*, std::thread::id> postponedCloses_;
    ActionListeners listeners_;
    qro_filter::IFilterListener* filterListener_ = nullptr;
};

}  // namespace qro_ctrl
