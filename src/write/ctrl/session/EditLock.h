#pragma once

#include <mutex>
#include <optional>

#include "base/NonCopyable.h"
#include "base/environment/MemoryReserve.h"
#include "ctrl/DocumentSession.h"
#include "write/ctrl/session/ModifiedParagraph.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// While it is held, a document may change: no layout pass, drawing ahead or save runs, and nobody
// looks at the pages.
class EditLock : public qro_base::NonCopyable {
public:
    // Whether the calling thread may take it. An export or a layout pass that tells the host of its
    // progress would wait for itself.
    static bool CanTake(const WriteDocumentSession& session);

    // Throws std::bad_alloc when too little memory is left to change anything.
    explicit EditLock(WriteDocumentSession& session);
    // Lets go, as the end does. No event is sent before.
    void Release();

    WriteDocumentSession& GetSession() const { return session_; }
    // As it was when the lock was taken.
    const ModifiedParagraph& GetOldParagraph() const { return *oldParagraph_; }

private:
    WriteDocumentSession& session_;
    std::optional<qro_base::MemoryReserve> reserve_;
    std::optional<qro_filter::DocumentSession::WorkerGuard> change_;
    std::unique_lock<std::mutex> layoutHold_;
    std::unique_lock<std::recursive_mutex> pages_;
    std::optional<ModifiedParagraph> oldParagraph_;
};

}  // namespace qro_write_ctrl
