/*
 * Starts real worker threads on sessions and checks who has to wait for whom, what the host hears
 * and what state a session is left in. Fake filters and plain workers spin on atomic flags or on
 * the session's stop request, so a test can hold a worker at a chosen point. Filters get the
 * fixture's interface as their listener, and its notifier gathers the events. A body that refers
 * to locals of its test must have ended before they go, which is what the guards, the Wait methods
 * and Close are needed for.
 */
#include "ctrl/DocumentSession.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <random>
#include <stdexcept>
#include <thread>

#include "TestModule.h"
#include "ctrl/filter/ExportFilter.h"
#include "ctrl/filter/FilterThreads.h"
#include "ctrl/filter/ImportFilter.h"
#include "support/TemporaryFolder.h"
#include "support/TestNativeInterface.h"

namespace {

using namespace test_module;
using qro_filter::IFilterListener;
using test_support::HostEvent;

// Reads until it is stopped, or only `steps` steps.
class Import : public qro_filter::ImportFilter {
public:
    explicit Import(int steps) : steps_(steps) {}

    int GetType() override { return 0; }
    bool DoFilter() override {
        listener_->OnFilterStarted(0, GetDocId(), steps_, IFilterListener::IMPORT);
        for (int step = 0; step < steps_ && !session_->IsStopRequested(); ++step)
            std::this_thread::yield();
        // Asked once more after the loop, so that a stop that comes after the last step is still
        // reported as one.
        const bool stopped = session_->IsStopRequested();
        listener_->OnFilterEnded(0, GetDocId(), IFilterListener::IMPORT,
                                 stopped ? IFilterListener::STOPPED : IFilterListener::SUCCESS);
        // Reporting its end isn't the last that a filter does.
        session_->GetDocument()->SetTitle("read");
        return true;
    }
    int GetStepTotal() override { return steps_; }

private:
    int Read(const qro_filter::ImportRequest&, const qro_filter::FilterProgress&) override {
        return IFilterListener::BAD_CONTENT;
    }

    int steps_;
};

class Export : public qro_filter::ExportFilter {
public:
    explicit Export(std::function<void()> body) : body_(std::move(body)) {}

    bool DoFilter() override {
        body_();
        return true;
    }
    int GetStepTotal() override { return 1; }

private:
    std::function<void()> body_;
};

class SessionThreadsTest : public testing::Test {
protected:
    SessionThreadsTest() { interface.RegisterActionContext(0, new Context(interface)); }
    ~SessionThreadsTest() override { interface.Exit(); }

    bool StartImport(Session& session, int steps) {
        auto* filter = new Import(steps);
        filter->Init(&session, nullptr, &interface);
        return qro_ctrl::startImportFilter(filter);
    }

    bool StartExport(Session& session, const std::string& path, std::function<void()> body) {
        auto* filter = new Export(std::move(body));
        filter->Init(&session, nullptr, path, &interface);
        return qro_ctrl::startExportFilter(filter);
    }

    test_support::TestNativeInterface interface;
};

// With 1 << 30 steps the import is still at work when Close comes. The filter sets the title after
// it has reported its end, so Close has to wait for the thread and not just for the report.
TEST_F(SessionThreadsTest, ClosingStopsAnImportAndWaitsForIt) {
    Session& session = openDocument(interface);
    const int id = session.GetDocumentId();
    ASSERT_TRUE(StartImport(session, 1 << 30));
    ASSERT_TRUE(interface.notifier.WaitFor(0, id));
    EXPECT_EQ(session.GetFilterStatus(), Session::FILTER_RUNNING);
    interface.Close(0, id);
    EXPECT_EQ(interface.GetActionContext(0)->GetDocumentSession(id), nullptr);
    EXPECT_EQ(interface.notifier.Take(), std::vector<HostEvent>({{0, id, 0, 1 << 30}}));
}

TEST_F(SessionThreadsTest, ASaveThatFailsReportsItAndLeavesTheSessionReady) {
    Session& session = openDocument(interface);
    const int id = session.GetDocumentId();
    // The exception must not leave the worker thread, where it would end the program; it becomes
    // event 25 instead.
    ASSERT_TRUE(StartExport(session, "b.docx", [] { throw std::runtime_error("disk full"); }));
    session.WaitForWorkers(Session::EXPORT);
    EXPECT_EQ(interface.notifier.Take(), std::vector<HostEvent>({{25, id, 0, 3}}));
    EXPECT_EQ(session.GetFilePath(), "a.docx");

    // A save that reports no end has ended all the same.
    ASSERT_TRUE(StartExport(session, "c.docx", [] {}));
    session.WaitForAllWorkers();
    EXPECT_EQ(session.GetFilterStatus(), Session::FILTER_ENDED);
    EXPECT_EQ(session.GetFilePath(), "c.docx");
}

// The host copies a document every now and then, which doesn't make another one of it.
TEST_F(SessionThreadsTest, ADocumentKeepsItsPathWhenItIsCopiedIntoTheStorage) {
    const test_support::TemporaryFolder folder;
    Session& session = openDocument(interface);
    session.SetStoragePath(folder.GetPath("storage"));
    const std::string own = folder.GetPath("own.docx");
    // Lies beside the storage and not in it, but a plain comparison of prefixes would take it for
    // a part.
    const std::string renamed = folder.GetPath("storage.docx");
    const std::string stored = folder.GetPath("storage/drafts/auto.docx");
    const std::string storedNext = folder.GetPath("storage/next.docx");
    const auto save = [&](const std::string& path) {
        EXPECT_TRUE(StartExport(session, path, [] {}));
        session.WaitForAllWorkers();
        return session.GetFilePath();
    };
    EXPECT_EQ(save(own), own);
    EXPECT_EQ(save(stored), own);
    // Inside the storage only once the dots are resolved, so the path can't be judged as it is
    // spelled.
    EXPECT_EQ(save(folder.GetPath("other/../storage/auto.docx")), own);
    EXPECT_EQ(save(renamed), renamed);
    // One that lies there itself can have another name there.
    session.SetFilePath(stored);
    EXPECT_EQ(save(storedNext), storedNext);
}

// The yield invites a second save in, which would raise running to 2. Closing asks only imports to
// stop, so all 20 saves still run, and Close returns only when they have.
TEST_F(SessionThreadsTest, SavesRunOneAfterTheOther) {
    Session& session = openDocument(interface);
    std::atomic<int> running = 0;
    std::atomic<int> saved = 0;
    for (int count = 0; count < 20; ++count) {
        ASSERT_TRUE(StartExport(session, "a.docx", [&] {
            EXPECT_EQ(++running, 1);
            std::this_thread::yield();
            --running;
            ++saved;
        }));
    }
    interface.Close(0, session.GetDocumentId());
    EXPECT_EQ(saved, 20);
}

// Files hold what their thread has seen when it asked for them.
TEST_F(SessionThreadsTest, ExportsAndChangesExcludeEachOther) {
    using Guard = Session::WorkerGuard;
    Session& session = openDocument(interface);
    std::atomic<bool> mayEnd = false;
    std::atomic<int> ended = 0;
    {
        // Both exports are asked for while this guard is held, so they are accepted but have to
        // wait: no worker shows up and the status stays at FILTER_NONE.
        const Guard change(session, Session::CHANGE);
        ASSERT_TRUE(StartExport(session, "a.docx", [&] {
            EXPECT_TRUE(session.IsAwaited());
            // Inside a worker a guard is refused instead of waited for, since the export would
            // otherwise wait for its own end.
            EXPECT_FALSE(Guard(session, Session::CHANGE));
            EXPECT_FALSE(Guard(session, Session::EXPORT));
            while (!mayEnd)
                std::this_thread::yield();
            ++ended;
        }));
        ASSERT_TRUE(StartExport(session, "b.docx", [&] { ++ended; }));
        EXPECT_FALSE(session.HasWorker(Session::EXPORT));
        EXPECT_FALSE(session.IsAwaited());
        EXPECT_EQ(session.GetFilterStatus(), Session::FILTER_NONE);
    }
    // Until then, others may still change the document.
    while (!session.HasWorker(Session::EXPORT))
        std::this_thread::yield();
    std::thread other([&] {
        const Guard change(session, Session::CHANGE);
        EXPECT_GE(ended, 1);
    });
    // Gives the second export and the other thread time to get in wrongly; the first can't end
    // before mayEnd.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_EQ(ended, 0);
    mayEnd = true;
    {
        const Guard change(session, Session::CHANGE);
        // The thread that asked for both files has to let both finish before it changes the
        // document. The other thread asked for none, so it may also get in between them.
        EXPECT_EQ(ended, 2);
    }
    other.join();
}

// An export that has seen all of the document holds nobody up, and is stopped only when nothing
// else can be meant.
TEST_F(SessionThreadsTest, ReleasedExportsLetOthersBegin) {
    using Guard = Session::WorkerGuard;
    Session& session = openDocument(interface);
    std::atomic<bool> mayRelease = false;
    std::atomic<bool> isSaving = false;
    std::atomic<bool> maySave = false;
    std::atomic<bool> isStopped = false;
    ASSERT_TRUE(session.StartWorker(Session::EXPORT, [&] {
        while (!mayRelease)
            std::this_thread::yield();
        // From here on the worker watches the flag that it got, while the session's own stop
        // request is about an export that still needs the document.
        const Session::StopFlag flag = session.ReleaseDocument();
        EXPECT_TRUE(session.HasReleasedDocument());
        while (!*flag)
            std::this_thread::yield();
        isStopped = true;
    }));
    mayRelease = true;
    {
        const Guard change(session, Session::CHANGE);
        EXPECT_TRUE(change);
        EXPECT_TRUE(session.HasWorker(Session::EXPORT));
        EXPECT_EQ(session.GetFilterStatus(), Session::FILTER_ENDED);
    }
    ASSERT_TRUE(StartExport(session, "a.docx", [&] {
        EXPECT_FALSE(session.HasReleasedDocument());
        isSaving = true;
        // Holds the save open until the stop has been seen and the test agrees, so the checks
        // below meet a save that is still running.
        while (!session.IsStopRequested() || !maySave)
            std::this_thread::yield();
    }));
    while (!isSaving)
        std::this_thread::yield();
    // Asked twice, as the second request must not pass on to the released export while this save
    // still runs.
    session.RequestStopFiltering();
    session.RequestStopFiltering();
    EXPECT_TRUE(session.IsStopRequested());
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_FALSE(isStopped);
    maySave = true;
    // Waits for the save to end. Only the released export is left then, so the next stop request
    // is meant for it.
    const Guard change(session, Session::CHANGE);
    session.RequestStopFiltering();
    session.WaitForWorkers(Session::EXPORT);
    EXPECT_TRUE(isStopped);
}

TEST_F(SessionThreadsTest, AWorkerDoesNotWaitForItself) {
    Session& session = openDocument(interface);
    std::atomic<bool> waited = false;
    EXPECT_FALSE(session.IsWorkerThread());
    ASSERT_TRUE(session.StartWorker(Session::LAYOUT, [&] {
        EXPECT_TRUE(session.IsWorkerThread());
        // Would never return if it waited for the thread that calls it.
        session.WaitForWorkers(Session::LAYOUT);
        waited = true;
    }));
    session.WaitForWorkers(Session::LAYOUT);
    EXPECT_TRUE(waited);
    EXPECT_FALSE(session.HasWorker(Session::LAYOUT));
}

TEST_F(SessionThreadsTest, DocumentsOpenAndCloseSideBySide) {
    const auto work = [this](unsigned int seed) {
        std::minstd_rand random(seed);
        for (int count = 0; count < 300; ++count) {
            Session& session = openDocument(interface);
            // Between 0 and 49 steps here and pauses of up to 199 microseconds below let closing
            // meet imports at different stages.
            ASSERT_TRUE(StartImport(session, static_cast<int>(random() % 50)));
            // Uses the session once more after it has seen the closing, so the session must live
            // until this worker has ended.
            ASSERT_TRUE(session.StartWorker(Session::LAYOUT, [&session] {
                while (!session.IsClosing())
                    std::this_thread::yield();
                session.GetFilePath();
            }));
            std::this_thread::sleep_for(std::chrono::microseconds(random() % 200));
            interface.Close(0, session.GetDocumentId());
        }
    };
    std::thread other(work, 1);
    work(2);
    other.join();
    // Two threads with 300 documents each; an import counts whether it was stopped or not.
    EXPECT_EQ(interface.GetDocumentOpenCount(), 600);
}

// As a host does that closes in the background, and whose phone is turned at that moment.
TEST_F(SessionThreadsTest, TheViewChangesItsSizeWhileDocumentsClose) {
    std::atomic<bool> done = false;
    // Keeps sending sizes to the sessions that are open, so that some can meet a session on its
    // way out.
    std::thread turning([&] {
        while (!done)
            interface.OnSizeChanged(320, 480);
    });
    for (int count = 0; count < 500; ++count) {
        const int id = openDocument(interface).GetDocumentId();
        std::this_thread::yield();
        interface.Close(0, id);
        EXPECT_EQ(interface.GetActionContext(0)->GetDocumentSession(id), nullptr);
    }
    done = true;
    turning.join();
}

}  // namespace
