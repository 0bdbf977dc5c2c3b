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
    std::thread::id thread;  // none until a new thread has begun to run
};

struct DocumentSession::WorkerGuard::Workers {
    std::mutex mutex;
    std::condition_variable gone;
    std::list<Entry> entries;

    // Whether a worker other than the calling thread is there; with `worker`, only of that kind.
    bool HasOthers(const WORKER* worker) const {
        return std::any_of(entries.begin(), entries.end(), [worker](const Entry& entry) {
            return entry.thread != std::this_thread::get_id() &&
                   (!worker || entry.worker == *worker);
        });
    }

    void Wait(const WORKER* worker) {
        std::unique_lock lock(mutex);
        gone.wait(lock, [&] { return !HasOthers(worker); });
    }
};

DocumentSession::WorkerGuard::WorkerGuard(DocumentSession& session, WORKER worker)
    : workers_(session.workers_) {
    const std::lock_guard lock(workers_->mutex);
    entry_ =
        workers_->entries.insert(workers_->entries.end(), {worker, std::this_thread::get_id()});
}

DocumentSession::WorkerGuard::~WorkerGuard() {
    {
        const std::lock_guard lock(workers_->mutex);
        workers_->entries.erase(entry_);
    }
    workers_->gone.notify_all();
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
    const auto run = [](std::unique_ptr<WorkerGuard> held, std::function<void()> work) {
        {
            const std::lock_guard lock(held->workers_->mutex);
            held->entry_->thread = std::this_thread::get_id();
        }
        try {
            work();
        } catch (const std::exception& error) {
            qro_base::Log(qro_base::LogPriority::Error, "QRO-SESSION", "A worker failed: %s",
                          error.what());
        }
        work = nullptr;
        held.reset();
    };
    try {
        auto guard = std::make_unique<WorkerGuard>(*this, worker);
        {
            // Until the thread runs, it counts as a worker that is nobody's own.
            const std::lock_guard lock(workers_->mutex);
            guard->entry_->thread = {};
        }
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
    return std::any_of(workers_->entries.begin(), workers_->entries.end(),
                       [worker](const auto& entry) { return entry.worker == worker; });
}

int DocumentSession::GetThreadGuardCount() const {
    const std::lock_guard lock(workers_->mutex);
    return static_cast<int>(std::count_if(
        workers_->entries.begin(), workers_->entries.end(),
        [](const auto& entry) { return entry.thread == std::this_thread::get_id(); }));
}

std::optional<DocumentSession::WORKER> DocumentSession::GetThreadWork() const {
    const std::lock_guard lock(workers_->mutex);
    for (const WorkerGuard::Entry& entry : workers_->entries) {
        if (entry.thread == std::this_thread::get_id())
            return entry.worker;
    }
    return std::nullopt;
}

bool DocumentSession::IsImporting() const {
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
    if (run == filterRun_)
        filterStatus_ = FILTER_ENDED;
}

void DocumentSession::RequestStopFiltering() {
    const std::lock_guard lock(filterStatusMutex_);
    if (filterStatus_ != FILTER_RUNNING)
        return;
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                  "FilterStatus - FORCE_STOP, ModuleDocumentSession::RequestStopFiltering()");
    filterStatus_ = FILTER_STOP_REQUESTED;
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
        data = std::exchange(data_[key], {});
    }
    if (data.pointer && data.deleter)
        data.deleter(data.pointer);
}

}  // namespace qro_filter
