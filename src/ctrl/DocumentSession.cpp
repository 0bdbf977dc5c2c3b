/*
 * Keeps track of who works on an open document and makes them take turns. Work is held by a
 * WorkerGuard, whose entry joins the shared Workers list when the guard is made, begins when
 * TryToBegin lets it, and leaves with the guard. Imports and exports also share one filter status,
 * through which they are asked to stop. An export that has called ReleaseDocument goes on writing
 * without blocking changes or the next export.
 */
#include "ctrl/DocumentSession.h"

#include <algorithm>
#include <condition_variable>
#include <exception>
#include <thread>
#include <utility>

#include "base/Log.h"
#include "common/Document.h"

namespace qro_filter {

struct DocumentSession::WorkerGuard::Entry {
    WORKER worker;
    std::thread::id thread;   // none until a new thread has begun to run
    std::thread::id asker;    // none for an awaited thread, whose changes don't wait for the work
    bool waits = true;        // to begin
    bool isReleased = false;  // the document, by an export that still writes

    // Commands wait for all other work.
    bool IsAwaited() const { return worker != HOST && worker != CHANGE; }
};

struct DocumentSession::WorkerGuard::Workers {
    std::mutex mutex;
    std::condition_variable gone;
    std::list<Entry> entries;

    // Whether a worker other than the calling thread is there; with `worker`, only of that kind.
    bool HasOthers(const WORKER* worker) const {
        // A thread that has not begun to run has no id yet, so it counts as another worker for
        // whoever asks. Entries that still wait to begin count too.
        return std::any_of(entries.begin(), entries.end(), [worker](const Entry& entry) {
            return entry.thread != std::this_thread::get_id() &&
                   (!worker || entry.worker == *worker);
        });
    }

    void Wait(const WORKER* worker) {
        std::unique_lock lock(mutex);
        gone.wait(lock, [&] { return !HasOthers(worker); });
    }

    bool IsAwaited() const {
        return std::any_of(entries.begin(), entries.end(), [](const Entry& entry) {
            return entry.thread == std::this_thread::get_id() && entry.IsAwaited();
        });
    }

    // Of the calling thread; null when it doesn't export.
    Entry* FindExport() {
        const auto found = std::find_if(entries.begin(), entries.end(), [](const Entry& entry) {
            return entry.thread == std::this_thread::get_id() && entry.worker == EXPORT &&
                   !entry.waits;
        });
        return found != entries.end() ? &*found : nullptr;
    }

    // Exports begin in the order they were asked for: only those listed before `self` can block
    // it, and isLater turns true at `self` to let it and the later ones pass. With A, B and C
    // listed, C waits until A and B have each released the document or gone. A change under way
    // also blocks, and so does an import while the filter status has not ended.
    bool MayExport(const Entry& self, bool isReading) const {
        bool isLater = false;
        return std::none_of(entries.begin(), entries.end(), [&](const Entry& entry) {
            isLater |= &entry == &self;
            return (entry.worker == EXPORT && !isLater && !entry.isReleased) ||
                   (entry.worker == CHANGE && !entry.waits) ||
                   (entry.worker == IMPORT && isReading);
        });
    }

    bool MayChange(const Entry& self) const {
        return std::none_of(entries.begin(), entries.end(), [&](const Entry& entry) {
            // A waiting export blocks too when the changing thread itself asked for it, so that
            // the save comes before changes made after the request. Another thread's waiting
            // export doesn't block.
            return entry.worker == EXPORT && !entry.isReleased &&
                   (!entry.waits || entry.asker == self.thread);
        });
    }
};

DocumentSession::WorkerGuard::WorkerGuard(DocumentSession& session, WORKER worker,
                                          std::thread::id thread)
    : session_(session), workers_(session.workers_) {
    const std::lock_guard lock(workers_->mutex);
    // Has to be worked out before the new entry goes in, as that entry could itself make the
    // thread an awaited one.
    const auto asker = workers_->IsAwaited() ? std::thread::id() : std::this_thread::get_id();
    entry_ = workers_->entries.insert(workers_->entries.end(), {worker, thread, asker});
    TryToBegin();
}

DocumentSession::WorkerGuard::WorkerGuard(DocumentSession& session, WORKER worker)
    : WorkerGuard(session, worker, std::this_thread::get_id()) {
    // An awaited thread doesn't wait here, since others may be waiting for it to finish. It has to
    // test the guard to learn whether the work has begun.
    if (entry_->asker == std::this_thread::get_id())
        WaitToBegin();
}

DocumentSession::WorkerGuard::~WorkerGuard() {
    if (filterRun_ > 0)
        session_.EndFiltering(filterRun_);
    {
        const std::lock_guard lock(workers_->mutex);
        // From here on a thread in WaitForAllWorkers may go on and destroy the session, so only
        // the shared workers_ is used below.
        workers_->entries.erase(entry_);
    }
    workers_->gone.notify_all();
}

DocumentSession::WorkerGuard::operator bool() const {
    return !entry_->waits;
}

void DocumentSession::WorkerGuard::WaitToBegin() {
    std::unique_lock lock(workers_->mutex);
    // The check and the start happen under one lock, so two exports woken together can't both
    // begin.
    workers_->gone.wait(lock, [this] { return TryToBegin(); });
}

// With the mutex of the workers held.
bool DocumentSession::WorkerGuard::TryToBegin() {
    const bool isReading = session_.filterStatus_ != FILTER_ENDED;
    // Kinds other than export and change begin at once. For work that has already begun this only
    // reports true, so it gets no second filter run.
    if (!entry_->waits || (entry_->worker == EXPORT && !workers_->MayExport(*entry_, isReading)) ||
        (entry_->worker == CHANGE && !workers_->MayChange(*entry_)))
        return !entry_->waits;
    entry_->waits = false;
    if (entry_->worker == IMPORT || entry_->worker == EXPORT)
        filterRun_ = session_.BeginFiltering();
    return true;
}

DocumentSession::DocumentSession(int id, const std::string& path, qro_common::Document* document)
    : id_(id),
      document_(document),
      filePath_(path),
      actualPath_(path),
      workers_(std::make_shared<WorkerGuard::Workers>()) {}

DocumentSession::~DocumentSession() {
    for (const auto& [key, data] : data_) {
        if (data.pointer && data.deleter)
            data.deleter(data.pointer);
    }
}

bool DocumentSession::StartWorker(WORKER worker, std::function<void()> body) {
    // Whoever closes waits for all workers, so none may start the next one for ever. A save that
    // the host has asked for before still begins.
    if (closing_ && IsAwaited())
        return false;
    const auto run = [](std::unique_ptr<WorkerGuard> held, std::function<void()> work) {
        {
            const std::lock_guard lock(held->workers_->mutex);
            held->entry_->thread = std::this_thread::get_id();
        }
        held->WaitToBegin();
        try {
            work();
        } catch (const std::exception& error) {
            qro_base::Log(qro_base::LogPriority::Error, "QRO-SESSION", "A worker failed: %s",
                          error.what());
        }
        // What the body has captured is destroyed while the guard still counts, so none of it
        // outlives a wait for the workers.
        work = nullptr;
        held.reset();
    };
    try {
        // Until the thread runs, it counts as a worker that is nobody's own.
        std::unique_ptr<WorkerGuard> guard(new WorkerGuard(*this, worker, {}));
        // The guard exists before the thread does, so a wait right after this call already sees
        // the worker. When no thread can be made, the guard is destroyed and its entry goes with
        // it.
        std::thread(run, std::move(guard), std::move(body)).detach();
        return true;
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-SESSION", "No thread for a worker: %s",
                      error.what());
        return false;
    }
}

bool DocumentSession::HasWorker(WORKER worker) const {
    const std::lock_guard lock(workers_->mutex);
    return std::any_of(
        workers_->entries.begin(), workers_->entries.end(),
        [worker](const auto& entry) { return entry.worker == worker && !entry.waits; });
}

int DocumentSession::GetThreadGuardCount() const {
    const std::lock_guard lock(workers_->mutex);
    return static_cast<int>(std::count_if(
        workers_->entries.begin(), workers_->entries.end(),
        [](const auto& entry) { return entry.thread == std::this_thread::get_id(); }));
}

std::optional<DocumentSession::WORKER> DocumentSession::GetThreadWork() const {
    const std::lock_guard lock(workers_->mutex);
    // Entries are in the order they were made, so a thread with nested guards gets the kind of its
    // oldest one.
    for (const WorkerGuard::Entry& entry : workers_->entries) {
        if (entry.thread == std::this_thread::get_id())
            return entry.worker;
    }
    return std::nullopt;
}

bool DocumentSession::IsAwaited() const {
    const std::lock_guard lock(workers_->mutex);
    return workers_->IsAwaited();
}

bool DocumentSession::IsImporting() const {
    // Exports use the same status, so it speaks for an import only while no export is under way.
    return filterStatus_ != FILTER_ENDED && HasWorker(IMPORT) && !HasWorker(EXPORT);
}

void DocumentSession::WaitForWorkers(WORKER worker) {
    workers_->Wait(&worker);
}

void DocumentSession::WaitForAllWorkers() {
    workers_->Wait(nullptr);
}

void DocumentSession::SetFilterStatus(FILTER_STATUS status) {
    const std::lock_guard lock(filterStatusMutex_);
    filterStatus_ = status;
}

int DocumentSession::BeginFiltering() {
    const std::lock_guard lock(filterStatusMutex_);
    filterStatus_ = FILTER_RUNNING;
    return ++filterRun_;
}

void DocumentSession::EndFiltering(int run) {
    const std::lock_guard lock(filterStatusMutex_);
    // A released export may finish after a later one has begun. If it was run 1 and run 2 is under
    // way, its end must not mark run 2 as ended.
    if (run == filterRun_)
        filterStatus_ = FILTER_ENDED;
}

void DocumentSession::RequestStopFiltering() {
    const std::lock_guard lock(filterStatusMutex_);
    if (filterStatus_ == FILTER_STOP_REQUESTED)
        return;
    if (filterStatus_ != FILTER_RUNNING) {
        // With no filter running, an export may still be writing after its release. The stop then
        // goes to the latest released one whose flag is still held.
        std::erase_if(released_, [](const auto& flag) { return flag.expired(); });
        if (const auto latest = released_.empty() ? nullptr : released_.back().lock())
            *latest = true;
        return;
    }
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                  "FilterStatus - FORCE_STOP, ModuleDocumentSession::RequestStopFiltering()");
    filterStatus_ = FILTER_STOP_REQUESTED;
}

DocumentSession::StopFlag DocumentSession::ReleaseDocument() {
    const auto flag = std::make_shared<std::atomic<bool>>(false);
    {
        // Copying the request and listing the flag under one lock keeps a stop from getting lost:
        // an earlier one is already in the flag, and a later one finds the flag in released_.
        const std::lock_guard lock(filterStatusMutex_);
        *flag = IsStopRequested();
        filterStatus_ = FILTER_ENDED;
        // The list doesn't keep the flag alive, so the caller must hold the returned one for as
        // long as it writes.
        released_.push_back(flag);
    }
    {
        // Locked only once the filter status mutex is free again, because TryToBegin takes that
        // one while holding this one.
        const std::lock_guard lock(workers_->mutex);
        if (WorkerGuard::Entry* entry = workers_->FindExport())
            entry->isReleased = true;
    }
    workers_->gone.notify_all();
    return flag;
}

bool DocumentSession::HasReleasedDocument() const {
    const std::lock_guard lock(workers_->mutex);
    const WorkerGuard::Entry* entry = workers_->FindExport();
    return entry && entry->isReleased;
}

std::string DocumentSession::GetFilePath() const {
    const std::lock_guard lock(mutex_);
    return filePath_;
}

void DocumentSession::SetFilePath(const std::string& path) {
    const std::lock_guard lock(mutex_);
    filePath_ = path;
}

std::string DocumentSession::GetActualPath() const {
    const std::lock_guard lock(mutex_);
    return actualPath_;
}

void DocumentSession::SetActualPath(const std::string& path) {
    const std::lock_guard lock(mutex_);
    actualPath_ = path;
}

void DocumentSession::SetStoragePath(const std::string& folder) {
    storagePath_ = folder;
    staticStoragePath_ = folder + "/static/";
    transientStoragePath_ = folder + "/transient/";
}

void* DocumentSession::GetData(int key) const {
    const std::lock_guard lock(mutex_);
    const auto found = data_.find(key);
    return found != data_.end() ? found->second.pointer : nullptr;
}

void DocumentSession::PutData(int key, void* data, void (*deleter)(void*)) {
    const std::lock_guard lock(mutex_);
    data_[key] = {data, deleter};
}

void DocumentSession::DeleteData(int key) {
    Data data;
    {
        const std::lock_guard lock(mutex_);
        // The entry is emptied under the lock but the deleter runs outside it, so a deleter may
        // use the session's data itself, and a second call finds nothing to delete.
        data = std::exchange(data_[key], {});
    }
    if (data.pointer && data.deleter)
        data.deleter(data.pointer);
}

}  // namespace qro_filter
