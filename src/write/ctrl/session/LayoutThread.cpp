/*
 * Keeps the layout passes of a session from overlapping and lets other threads pause, stop or
 * replace them. Start and Run take the start mutex, end the pass before, and go through RunPasses
 * on a worker or on the caller's thread. A request from the pass thread itself goes through Follow
 * into next_, and TakeNext fetches it once the current pass returns. Status changes happen under
 * the layout-status mutex, which is taken after the start mutex where both are needed; a waiting
 * pass polls the atomic status without a lock.
 */
#include "write/ctrl/session/LayoutThread.h"

#include <chrono>
#include <exception>
#include <new>
#include <optional>
#include <utility>

#include "base/Log.h"
#include "base/environment/CleanUp.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

void LayoutThread::SetStatus(LayoutStatus status) {
    const std::lock_guard lock(session_.GetLayoutStatusMutex());
    status_ = status;
}

void LayoutThread::Pause() {
    const std::lock_guard lock(session_.GetLayoutStatusMutex());
    // A stop that was already asked for must not turn into a pause, or whoever waits in Stop would
    // go on waiting until somebody resumes.
    if (status_ == LAYOUT_PROCESSING)
        status_ = LAYOUT_PAUSED;
}

void LayoutThread::Resume() {
    const std::lock_guard lock(session_.GetLayoutStatusMutex());
    if (status_ == LAYOUT_PAUSED)
        status_ = LAYOUT_PROCESSING;
}

void LayoutThread::RequestStop() {
    const std::lock_guard lock(session_.GetLayoutStatusMutex());
    // Drops the queued pass too; otherwise RunPasses would go on with it, and Stop would wait for
    // that one as well.
    next_ = nullptr;
    if (status_ == LAYOUT_PROCESSING || status_ == LAYOUT_PAUSED)
        status_ = LAYOUT_FORCE_STOP;
}

void LayoutThread::Stop() {
    RequestStop();
    session_.WaitForWorkers(WriteDocumentSession::LAYOUT);
}

std::unique_lock<std::mutex> LayoutThread::Hold() {
    // Locked before the stop, so that no Start or Run on another thread can slip a new pass in
    // between the stop and the return.
    std::unique_lock lock(startMutex_);
    Stop();
    return lock;
}

bool LayoutThread::Start(Pass pass) {
    if (IsPassThread())
        return Follow(pass);
    // Memory may end here, while the caller can still be told.
    std::function<void()> work = [this, pass = std::move(pass)]() mutable {
        RunPasses(std::move(pass));
    };
    const std::lock_guard startLock(startMutex_);
    Stop();
    {
        // Before the thread exists, so that the end of a quick pass isn't overwritten.
        const std::lock_guard lock(session_.GetLayoutStatusMutex());
        if (session_.IsClosing())
            return false;
        status_ = LAYOUT_PROCESSING;
    }
    if (session_.StartWorker(WriteDocumentSession::LAYOUT, std::move(work)))
        return true;
    // No pass will run that could end the status, so LAYOUT_PROCESSING has to be taken back here.
    SetStatus(LAYOUT_NONE);
    return false;
}

bool LayoutThread::Run(Pass pass) {
    if (IsPassThread())
        return Follow(pass);
    // Declared outside the block to last until Run returns, while the start mutex is released
    // before the pass. If it were held, another thread's Start or Hold would block on it and never
    // get to ask this pass to stop.
    std::optional<WriteDocumentSession::WorkerGuard> guard;
    {
        const std::lock_guard startLock(startMutex_);
        Stop();
        guard.emplace(session_, WriteDocumentSession::LAYOUT);
    }
    if (session_.IsClosing())
        return false;
    RunPasses(std::move(pass));
    return true;
}

// Queues the pass, since a pass that waited for its own end would wait for ever. True therefore
// means only that it is queued: Start and Run return before it has begun.
bool LayoutThread::Follow(Pass& pass) {
    const std::lock_guard lock(session_.GetLayoutStatusMutex());
    if (session_.IsClosing())
        return false;
    // Replaces an earlier request, so of several made during one pass only the last is run.
    next_ = std::move(pass);
    if (status_ == LAYOUT_PROCESSING || status_ == LAYOUT_PAUSED)
        status_ = LAYOUT_FORCE_STOP;
    return true;
}

void LayoutThread::RunPasses(Pass pass) {
    passThread_ = std::this_thread::get_id();
    for (; pass; pass = TakeNext()) {
        try {
            // Failures are caught in each turn of the loop, so a queued pass still gets its turn
            // after one that failed.
            pass();
        } catch (const std::bad_alloc&) {
            // It hasn't come far enough to tell its listeners itself.
            qro_base::Log(qro_base::LogPriority::Error, "QRO-LAYOUT",
                          "Memory is too short for a layout");
            const qro_base::CleanUp cleanUp;
            qro_ctrl::ActionEvent event(qro_ctrl::EventCode::MEMORY_SHORT,
                                        session_.GetDocumentType(), session_.GetDocumentId());
            qro_ctrl::notifyActionEnded(event, session_.GetActionListeners());
        } catch (const std::exception& error) {
            qro_base::Log(qro_base::LogPriority::Error, "QRO-LAYOUT", "A layout failed: %s",
                          error.what());
        }
    }
    // The default id matches no running thread, so later requests from this thread are again
    // treated as coming from outside.
    passThread_ = std::thread::id();
}

// Also ends the status of a pass that hasn't reported its end.
LayoutThread::Pass LayoutThread::TakeNext() {
    // Taking the pass and setting the status share one lock. A RequestStop from another thread
    // thus either empties next_ beforehand or finds LAYOUT_PROCESSING and can stop the new pass.
    const std::lock_guard lock(session_.GetLayoutStatusMutex());
    Pass next = session_.IsClosing() ? nullptr : std::move(next_);
    // A std::function that was moved from is in an unspecified state, and a closing session
    // doesn't move it at all, so it is emptied explicitly.
    next_ = nullptr;
    if (next)
        status_ = LAYOUT_PROCESSING;
    else if (status_ != LAYOUT_NONE)
        status_ = LAYOUT_ENDED;
    return next;
}

bool LayoutThread::WaitToBegin(int delayInMicroseconds) const {
    using std::chrono::milliseconds;
    // Sleeps in steps of a millisecond so that a pause or stop is noticed soon. A delay of 2500
    // gives two steps, and one below 1000 gives none.
    for (int remaining = delayInMicroseconds / 1000; remaining > 0; --remaining) {
        if (status_ == LAYOUT_PAUSED || status_ == LAYOUT_FORCE_STOP)
            break;
        std::this_thread::sleep_for(milliseconds(1));
    }
    // RequestStop turns LAYOUT_PAUSED into LAYOUT_FORCE_STOP, so a stop ends this loop as well as
    // Resume does.
    while (status_ == LAYOUT_PAUSED)
        std::this_thread::sleep_for(milliseconds(30));
    return status_ != LAYOUT_FORCE_STOP;
}

}  // namespace qro_write_ctrl
