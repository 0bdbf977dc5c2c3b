#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_common {
class Document;
}

namespace qro_filter {

// An open document, as import and export filters see it, and the threads that work on it.
class DocumentSession : public qro_base::NonCopyable {
public:
    enum FILTER_STATUS : int {
        FILTER_NONE = 0,
        FILTER_RUNNING = 1,
        FILTER_ENDED = 2,
        FILTER_STOP_REQUESTED = 3
    };

    enum WORKER : int {
        IMPORT,
        EXPORT,
        LAYOUT,
        DRAWING_CACHE,
        CHART_IMAGES,
        HOST,   // a command or a question of the host
        CHANGE  // the part of a command that changes what exports write
    };

    // Keeps the session alive while the calling thread works on it: whoever deletes the session
    // waits for all guards first. A thread of its own gets one from StartWorker.
    //
    // A file holds all of a change or nothing: an export begins when no import runs, no change, and
    // no earlier export; a change begins when no export runs, nor waits that its own thread has
    // asked for. Exports that have released the document don't count.
    class WorkerGuard : public qro_base::NonCopyable {
    public:
        // Waits until the work may begin. An awaited thread doesn't wait: its guard may be empty.
        WorkerGuard(DocumentSession& session, WORKER worker);
        ~WorkerGuard() override;

        explicit operator bool() const;

    private:
        friend class DocumentSession;
        struct Entry;
        struct Workers;

        WorkerGuard(DocumentSession& session, WORKER worker, std::thread::id thread);
        void WaitToBegin();
        bool TryToBegin();

        DocumentSession& session_;
        // Lives as long as the last guard, which touches it after the waiting thread may go on.
        std::shared_ptr<Workers> workers_;
        std::list<Entry>::iterator entry_;
        int filterRun_ = 0;  // of an import or export that has begun
    };

    // Takes ownership of the document.
    DocumentSession(int id, const std::string& path, qro_common::Document* document);
    ~DocumentSession() override;

    // The module type.
    virtual int GetDocumentType() = 0;
    virtual qro_common::Document* GetDocument() { return document_.get(); }
    // Import filters call one of these after a successful read, before they report their end.
    virtual void OnDocumentOpenSuccessed() {}
    virtual void OnHtmlOpenSuccessed() {}

    int GetDocumentId() const { return id_; }

    // Workers.

    // Runs the body on a detached thread that holds a guard, released after everything else. Only
    // that thread waits until the work may begin. False when it couldn't be started; the body
    // hasn't run then.
    bool StartWorker(WORKER worker, std::function<void()> body);
    // Whether one has begun its work.
    bool HasWorker(WORKER worker) const;
    // Whether the calling thread is a worker of this session, and so must not delete it.
    bool IsWorkerThread() const { return GetThreadGuardCount() > 0; }
    int GetThreadGuardCount() const;
    // What the calling thread took its first guard for; none when it holds no guard.
    std::optional<WORKER> GetThreadWork() const;
    // Whether commands wait for the calling thread: it is inside an import, an export or a layout
    // pass, and hears of it as a listener. It must not wait for a command.
    bool IsAwaited() const;
    // Wait until the workers have gone, the calling thread excepted. Never call them with a lock
    // held that a worker takes.
    void WaitForWorkers(WORKER worker);
    void WaitForAllWorkers();

    // Imports and exports.

    FILTER_STATUS GetFilterStatus() const { return filterStatus_; }
    void SetFilterStatus(FILTER_STATUS status);
    // Whether a filter is still filling the document.
    bool IsImporting() const;
    // What a filter asks between its steps.
    bool IsStopRequested() const { return filterStatus_ == FILTER_STOP_REQUESTED; }
    // Marks a filter as running, and answers the number of the run. Guards of imports and exports
    // do it.
    int BeginFiltering();
    // Marks the run as ended, unless another has begun since.
    void EndFiltering(int run);
    // Asks a running import or export to stop, and doesn't wait for it. When none runs, it is the
    // latest that only writes its file any more.
    void RequestStopFiltering();

    // Set when an export shall stop.
    using StopFlag = std::shared_ptr<const std::atomic<bool>>;
    // The export of the calling thread has seen all of the document and only writes its file from
    // now on: changes and other exports needn't wait for it. Instead of IsStopRequested, which is
    // about others then, it asks the flag.
    StopFlag ReleaseDocument();
    // Whether the calling thread is such an export.
    bool HasReleasedDocument() const;

    // Set when the document is about to be closed; a layout pass ends early then.
    bool IsClosing() const { return closing_; }
    void SetClosing(bool closing) { closing_ = closing; }

    // The bytes that an import has to read.
    int64_t GetInputSize() const { return inputSize_; }
    void SetInputSize(int64_t size) { inputSize_ = size; }

    // The document's own path; an export replaces it. Answered by value, as the export's thread
    // writes it.
    std::string GetFilePath() const;
    void SetFilePath(const std::string& path);
    // The file that was read in fact, for example a decrypted copy.
    std::string GetActualPath() const;
    void SetActualPath(const std::string& path);

    // Folders for the files of this document, empty until set. Nothing is created on disk, and no
    // separator is added to the folder or taken from it.
    void SetStoragePath(const std::string& folder);
    const std::string& GetStoragePath() const { return storagePath_; }
    const std::string& GetStaticStoragePath() const { return staticStoragePath_; }
    const std::string& GetTransientStoragePath() const { return transientStoragePath_; }

    // Slots in which one stage leaves something for a later one.

    // Null when the slot is empty.
    void* GetData(int key) const;
    // Replaces what was there without freeing it; null empties the slot. With a deleter the
    // session frees what is still in the slot in the end.
    void PutData(int key, void* data, void (*deleter)(void*) = nullptr);
    // Empties the slot and frees its content, if it came with a deleter.
    void DeleteData(int key);

private:
    struct Data {
        void* pointer = nullptr;
        void (*deleter)(void*) = nullptr;
    };

    const int id_;
    std::unique_ptr<qro_common::Document> document_;
    std::string storagePath_;
    std::string staticStoragePath_;
    std::string transientStoragePath_;
    std::atomic<bool> closing_ = false;
    std::atomic<int64_t> inputSize_ = 0;

    std::mutex filterStatusMutex_;  // held to change the status, the run and what is below
    std::atomic<FILTER_STATUS> filterStatus_ = FILTER_NONE;
    int filterRun_ = 0;
    std::vector<std::weak_ptr<std::atomic<bool>>> released_;  // the flags of exports, latest last

    mutable std::mutex mutex_;  // guards the paths and the slots
    std::string filePath_;
    std::string actualPath_;
    std::map<int, Data> data_;

    std::shared_ptr<WorkerGuard::Workers> workers_;
};

}  // namespace qro_filter
