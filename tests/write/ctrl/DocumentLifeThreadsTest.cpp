/*
 * Opens, lays out, draws, saves and closes documents from several threads, to show that closing
 * waits for whatever still uses a document. A stub import filter builds the documents in memory, a
 * renderer scans the layout, and PassOnly can take the place of the layout action where only the
 * life of the threads matters. The fixture registers these with one interface. Events come back
 * through Notifier, whose callbacks let a test act in the middle of a command.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <random>
#include <thread>

#include "common/Params.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/FilterProgress.h"
#include "ctrl/filter/IImportFilterFactory.h"
#include "ctrl/filter/ImportFilter.h"
#include "ctrl/layout/LayoutScanner.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/RecordingCanvas.h"
#include "support/TemporaryFolder.h"
#include "support/TestFonts.h"
#include "support/TestNativeInterface.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteRenderer.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace {

using qro_ctrl::EventCode;
using qro_filter::IFilterListener;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::WriteDocumentSession;

// The kinds of file that can be opened.
enum FILE_TYPE : int { SHORT = 0, LONG = 1 };

// Reads a document of one section with equal paragraphs, whatever the file.
class Import : public qro_filter::ImportFilter {
public:
    // A hundred paragraphs are enough for more than one page, which LaysOutWhatItHasOpened
    // expects.
    explicit Import(int type) : paragraphCount_(type == SHORT ? 5 : 100) {}

    int GetType() override { return 0; }
    int GetStepTotal() override { return paragraphCount_; }

private:
    int Read(const qro_filter::ImportRequest&,
             const qro_filter::FilterProgress& progress) override {
        test_support::DocumentBuilder builder(
            static_cast<qro_write::Document&>(*session_->GetDocument()));
        for (int paragraph = 0; paragraph < paragraphCount_; ++paragraph) {
            builder.AddParagraph(u"Some text");
            // Step returns false once the import has been asked to stop. Leaving here skips
            // OnDocumentOpenSuccessed, so the session isn't told that a half-read document is
            // complete.
            if (!progress.Step(paragraph))
                return IFilterListener::STOPPED;
        }
        session_->OnDocumentOpenSuccessed();
        return IFilterListener::SUCCESS;
    }

    int paragraphCount_;
};

class ImportFactory : public qro_filter::IImportFilterFactory {
public:
    qro_filter::ImportFilter* Create(const std::string&, int type) override {
        // Null for an unknown type makes the opening fail, as the last test tries with 9.
        return type == SHORT || type == LONG ? new Import(type) : nullptr;
    }
};

// Walks through all that has been laid out.
class Renderer : public qro_write_ctrl::WriteRenderer {
public:
    void DrawDocument(qro_write::Document&, qro_write_ctrl::WriteRenderContext& context,
                      qro_renderer::Canvas&, const qro_graphics::Rect&) override {
        // The scan reads the layout from end to end, so a thread that changed or freed it during a
        // drawing would collide with this one.
        qro_ctrl::LayoutScanner scanner;
        context.pageFlowLayout->Scan(scanner);
    }
};

class Context : public qro_write_ctrl::WriteActionContext {
public:
    using WriteActionContext::WriteActionContext;
    qro_renderer::IRenderer* GetDocumentRenderer() override { return &renderer_; }
    qro_filter::IImportFilterFactory* GetImportFilterFactory() override { return &factory_; }

private:
    Renderer renderer_;
    ImportFactory factory_;
};

// Behaves as a pass over many pages does, without any.
class PassOnly : public qro_ctrl::IAction {
public:
    // Takes the document id, whether to use Start or Run, and the number of pages. Either way the
    // pass goes through the session's own layout thread, so that waiting and closing meet it as
    // they would meet a real one.
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners&) override {
        auto* session =
            static_cast<WriteDocumentSession*>(context.GetDocumentSession(params->GetInt32(0)));
        if (!session)
            return false;
        const int pageCount = params->GetInt32(2);
        // The pass holds the session by a bare pointer, so the session must not be destroyed
        // before the pass has ended.
        const auto pass = [session, pageCount] { LayOut(*session, pageCount); };
        return params->IsBool(1) ? session->GetLayoutThread().Start(pass)
                                 : session->GetLayoutThread().Run(pass);
    }
    unsigned int GetId() override { return ActionId::LAYOUT; }

private:
    // A sleep stands for the work on each page. The pass ends when all pages are done, the session
    // is closing or a forced stop is seen. LAYOUT_ENDED is sent in each case, even when the pass
    // wasn't allowed to begin, so that nobody waits for it in vain. It carries the pages made and
    // whether these were all: stopped after 3 of 5, it reports 3 and 0.
    static void LayOut(WriteDocumentSession& session, int pageCount) {
        const bool begun = session.GetLayoutThread().WaitToBegin(0);
        qro_ctrl::ActionEvent started(EventCode::LAYOUT_STARTED, 0, session.GetDocumentId());
        if (begun)
            qro_ctrl::notifyActionStarted(started, session.GetActionListeners());
        int page = 0;
        while (begun && page < pageCount && !session.IsClosing()) {
            // A pause holds the pass between two pages. The status is read again afterwards, so a
            // forced stop that ends the pause is noticed before another page is made.
            while (session.GetLayoutStatus() == qro_write_ctrl::LAYOUT_PAUSED)
                std::this_thread::yield();
            if (session.GetLayoutStatus() == qro_write_ctrl::LAYOUT_FORCE_STOP)
                break;
            std::this_thread::sleep_for(std::chrono::microseconds(20));
            ++page;
        }
        int completed = page == pageCount;
        qro_ctrl::ActionEvent ended(EventCode::LAYOUT_ENDED, 0, session.GetDocumentId());
        ended.AddInt32(&page);
        ended.AddInt32(&completed);
        qro_ctrl::notifyActionEnded(ended, session.GetActionListeners());
    }
};

// Tells each thread which document it has opened last.
class Notifier : public test_support::RecordingNotifier {
public:
    // The event is recorded first, so a callback already finds it there. Callbacks run on the
    // reporting thread, which can't go on until they return.
    void NotifyEvent(int code, int docId, int a, int b) override {
        if (code == EventCode::SESSION_CREATED)
            openedDocument = docId;
        RecordingNotifier::NotifyEvent(code, docId, a, b);
        if (code == EventCode::IMPORT_STARTED && onReading)
            onReading(docId);
        if (code == EventCode::DRAWING_ENDED && onDrawn)
            onDrawn(docId);
        if (code == EventCode::SELECTION_CHANGED && onSelected)
            onSelected(docId);
    }

    // These are read without a lock, so a test has to set them while no other thread reports
    // events.
    std::function<void(int docId)> onReading;
    std::function<void(int docId)> onDrawn;
    std::function<void(int docId)> onSelected;

    // Several hosts open documents at the same time and would pick up each other's ids from a
    // shared variable. This relies on SESSION_CREATED being reported on the thread that called
    // Open, even when the import runs in the background.
    static inline thread_local int openedDocument = -1;
};

class DocumentLifeThreadsTest : public testing::Test {
protected:
    DocumentLifeThreadsTest() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
        interface.SetEventNotifier(&notifier);
        interface.RegisterActionContext(0, context);
        interface.RegisterModuleNativeInterface(0, facade);
    }
    ~DocumentLifeThreadsTest() override { interface.Exit(); }

    void UsePassOnly() {
        // PassOnly takes the id of the real layout action, so facade->Layout leads to it from then
        // on.
        static_cast<qro_write_ctrl::WriteActionHandler&>(*context->GetActionHandler())
            .Register<PassOnly>(ActionId::LAYOUT);
    }

    // The id of the new document, -1 when it wasn't opened.
    int Open(int fileType, bool async) {
        // Without the reset, a failed opening would return the id of the document before it.
        Notifier::openedDocument = -1;
        interface.Open(0, "a.txt", "", fileType, "", "/tmp", async);
        return Notifier::openedDocument;
    }
    WriteDocumentSession& GetSession(int id) {
        return static_cast<WriteDocumentSession&>(*context->GetDocumentSession(id));
    }

    // Opens a document, lays it out on a thread of its own, and closes it, each at any moment.
    void LiveThrough(int fileType, std::mt19937& random) {
        // The remainder is used as a flag, and only 0 means false, so about seven of eight
        // documents are opened in the background. The flag for the layout below is chosen in the
        // same way.
        const int id = Open(fileType, random() % 8);
        ASSERT_GE(id, 0);
        // In about one of four rounds the layout is asked for while the import may still be
        // running.
        if (random() % 4)
            GetSession(id).WaitForWorkers(WriteDocumentSession::IMPORT);
        facade->Layout(id, random() % 8, static_cast<int>(random() % 20));
        RecordingCanvas canvas;
        interface.Draw(0, id, canvas, 0, 0, 300, 400, 300, 400);
        // Half of the rounds, with 3 to 5, only wait for up to 299 microseconds. The others pause,
        // stop or repeat the layout, so that closing meets the pass in different states.
        switch (random() % 6) {
            case 0:
                interface.PauseBackgroundJob(0, id);
                break;
            case 1:
                interface.StopBackgroundJob(0, id);
                break;
            case 2:
                facade->Layout(id, true, 5);
                break;
            default:
                std::this_thread::sleep_for(std::chrono::microseconds(random() % 300));
                break;
        }
        interface.Draw(0, id, canvas, 0, 0, 300, 400, 300, 400);
        // Nothing waits for the pass before this call. Closing has to bring it to its end, and the
        // session must be gone on return.
        interface.Close(0, id);
        ASSERT_EQ(context->GetDocumentSession(id), nullptr);
    }

    // The same for many documents, side by side.
    void LiveThroughAll(int fileType, int rounds) {
        std::vector<std::thread> hosts;
        for (int seed = 0; seed < HOST_COUNT; ++seed) {
            hosts.emplace_back([this, fileType, seed, rounds] {
                // A generator of its own spares each thread a lock, and the fixed seed repeats the
                // choices from run to run, so that only the timing varies.
                std::mt19937 random(seed);
                // 2000 rounds for four hosts make 500 each.
                for (int round = 0; round < rounds / HOST_COUNT; ++round)
                    LiveThrough(fileType, random);
            });
        }
        for (std::thread& host : hosts)
            host.join();
    }

    static constexpr int HOST_COUNT = 4;

    // Declared before the interface and so destroyed after it, because the interface is given a
    // pointer to it.
    Notifier notifier;
    test_support::TestNativeInterface interface;
    Context* context = new Context(interface);
    qro_write_ctrl::WriteNativeInterface* facade =
        new qro_write_ctrl::WriteNativeInterface(interface);
};

TEST_F(DocumentLifeThreadsTest, ClosesAtAnyMoment) {
    UsePassOnly();
    LiveThroughAll(SHORT, 2000);
}

TEST_F(DocumentLifeThreadsTest, SavesWhatHasBeenRead) {
    const test_support::TemporaryFolder folder;
    const int id = Open(SHORT, false);
    const auto save = [&](const char* name, int format) {
        return interface.Run(0, ActionId::SAVE, id, folder.GetPath(name), format);
    };
    EXPECT_FALSE(save("saved.txt", 0));
    // A save waits for the one before it, and closing for both.
    ASSERT_TRUE(save("saved.txt", 182));
    ASSERT_TRUE(save("again.txt", 182));
    interface.Close(0, id);
    EXPECT_TRUE(notifier.WaitFor(EventCode::EXPORT_ENDED, id));
    // Closing has waited for both saves, so the files are complete. The first line has nine
    // characters and two for the line end, which makes 11.
    EXPECT_EQ(folder.Read("saved.txt").substr(0, 11), "Some text\r\n");
    EXPECT_EQ(folder.Read("again.txt"), folder.Read("saved.txt"));
}

// Whoever saves to the same file would lose the rest.
TEST_F(DocumentLifeThreadsTest, DoesNotSaveWhatWasReadInPart) {
    const test_support::TemporaryFolder folder;
    folder.Write("a.txt", "the only copy");
    // The stop is requested as the import starts, so the filter returns STOPPED. The session
    // exists all the same and can be asked to save.
    notifier.onReading = [this](int docId) { interface.RequestStopFiltering(0, docId); };
    const int id = Open(SHORT, false);
    // Drops the events of the import, so that the end of the refused save is the only one left to
    // check.
    notifier.Take();
    interface.Save(0, id, folder.GetPath("a.txt").c_str(), 182);
    const std::vector<test_support::HostEvent> events = notifier.Take();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].code, EventCode::EXPORT_ENDED);
    EXPECT_EQ(events[0].b, IFilterListener::BAD_CONTENT);
    EXPECT_EQ(folder.Read("a.txt"), "the only copy");
}

TEST_F(DocumentLifeThreadsTest, ClosesOnceNobodyUsesTheDocument) {
    const auto openWithPages = [this] {
        const int id = Open(SHORT, false);
        facade->Layout(id, false, 0);
        return id;
    };
    const auto draw = [this](int id) {
        RecordingCanvas canvas;
        interface.Draw(0, id, canvas, 0, 0, 300, 400, 300, 400);
    };
    for (int round = 0; round < 30; ++round) {
        const int id = openWithPages();
        std::thread other([&] {
            // The document can vanish between this question and the drawing, so Draw also has to
            // cope with an id that has just gone.
            while (interface.GetPosition(0, id))
                draw(id);
        });
        // The delay grows from 0 to 1450 microseconds, so that closing falls into different
        // moments of a drawing.
        std::this_thread::sleep_for(std::chrono::microseconds(50 * round));
        interface.Close(0, id);
        EXPECT_EQ(context->GetDocumentSession(id), nullptr);
        other.join();
    }

    // A command whose own report makes the host close the document goes on to its end.
    const int id = openWithPages();
    notifier.onDrawn = [this](int docId) {
        // The drawing that sent this event is still under way on this thread, and closing can't
        // wait for it without waiting for itself. So Close returns with the session in place, and
        // the session goes when the drawing is over.
        interface.Close(0, docId);
        EXPECT_NE(context->GetDocumentSession(docId), nullptr);
    };
    draw(id);
    EXPECT_EQ(context->GetDocumentSession(id), nullptr);
}

TEST_F(DocumentLifeThreadsTest, ClosesWhilePagesAreMade) {
    // UsePassOnly isn't called here, so the real layout runs, in 50 rounds for each of the four
    // hosts.
    LiveThroughAll(LONG, 200);
}

// What the import is still writing must not be read.
TEST_F(DocumentLifeThreadsTest, AnswersOnceTheDocumentHasBeenRead) {
    int asked = 0;
    notifier.onReading = [&](int docId) {
        ++asked;
        // The import can't go on before this callback returns, so the answer has to be no at once.
        // Waiting for the end of the import would never end.
        EXPECT_FALSE(facade->HasCaret(docId));
    };
    EXPECT_TRUE(facade->HasCaret(Open(SHORT, false)));
    EXPECT_EQ(asked, 1);
}

// Two threads command a document each, and the other one from its events.
TEST_F(DocumentLifeThreadsTest, DocumentsCommandEachOther) {
    const int first = Open(SHORT, false);
    const int second = Open(SHORT, false);
    facade->Layout(first, false, 0);
    facade->Layout(second, false, 0);
    std::atomic<int> selecting = 0;
    notifier.onSelected = [&](int docId) {
        // The first two events come from different threads, since the first one waits here for the
        // second. Both commands are thus under way when each thread turns to the other document,
        // and a command that kept its document locked while reporting would hang. Later events
        // come from these inner commands and return at once, which ends the chain.
        if (++selecting > 2)
            return;
        while (selecting < 2)
            std::this_thread::yield();
        interface.SelectAll(0, docId == first ? second : first);
    };
    std::thread other([&] { EXPECT_TRUE(interface.SelectAll(0, second)); });
    EXPECT_TRUE(interface.SelectAll(0, first));
    other.join();
}

TEST_F(DocumentLifeThreadsTest, LaysOutWhatItHasOpened) {
    EXPECT_EQ(Open(9, true), -1);
    for (const bool async : {false, true}) {
        const int id = Open(LONG, async);
        // In the background case Open returns before the import is over, and the layout should
        // find all paragraphs.
        ASSERT_TRUE(notifier.WaitFor(EventCode::IMPORT_ENDED, id));
        facade->Layout(id, async, 0);
        ASSERT_TRUE(notifier.WaitFor(EventCode::LAYOUT_ENDED, id));
        // The 0 given to Layout is no limit of zero pages for the real action.
        EXPECT_GT(facade->GetTotalPageCount(id), 1);
        EXPECT_TRUE(facade->HasCaret(id));
    }
}

}  // namespace
