#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

#include "base/NonCopyable.h"
#include "write/ctrl/layout/LayoutStatus.h"

namespace qro_write_ctrl {

class LayoutContext;
class WriteDocumentSession;

// Runs the layout passes of a session, one at a time: on a worker of the session, or on the thread
// that asks. The rest of the engine steers a pass through the status.
class LayoutThread : public qro_base::NonCopyable {
public:
    // Tells the session's listeners of its start and its end, sleeps while the status is
    // LAYOUT_PAUSED, and ends early when it is LAYOUT_FORCE_STOP.
    using Pass = std::function<void()>;

    explicit LayoutThread(WriteDocumentSession& session) : session_(session) {}

    LayoutStatus GetStatus() const { return status_; }
    void SetStatus(LayoutStatus status);
    // Each changes a status that it applies to, and returns at once.
    void Pause();
    void Resume();
    void RequestStop();

    // Both end a running pass and wait for it first. When the running pass itself asks, by way of a
    // listener, the new one follows it on the same thread. False when the session is closing or no
    // thread could be started; the pass hasn't run then.
    bool Start(Pass pass);
    bool Run(Pass pass);

    // Whether the caller hears of a pass as its listener.
    bool IsPassThread() const { return passThread_ == std::this_thread::get_id(); }

    // Ends a running pass and waits until it has let go of the pages, unless it is the caller.
    void Stop();
    // The same, and no other pass starts as long as the lock is held. Whoever wants one waits.
    [[nodiscard]] std::unique_lock<std::mutex> Hold();

    // What a pass does first: sleeps for the delay, which a pause or a stop cuts short, and then as
    // long as it is paused. False when it must not lay out.
    bool WaitToBegin(int delayInMicroseconds) const;

private:
    bool Follow(Pass& pass);
    void RunPasses(Pass pass);
    Pass TakeNext();

    WriteDocumentSession& session_;
    std::mutex startMutex_;  // held while a pass waits for the one before it
    std::atomic<LayoutStatus> status_ = LAYOUT_NONE;  // changed under the layout-status mutex
    Pass next_;                                       // guarded by the layout-status mutex
    std::atomic<std::thread::id> passThread_;
};

// One pass over the pages, as the context says. Without being allowed to begin, or after a failure,
// it still reports an end.
void doLayout(const LayoutThread& thread, LayoutContext& context, int delayInMicroseconds);

}  // namespace qro_write_ctrl
