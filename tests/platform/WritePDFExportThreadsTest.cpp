#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/ioctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <numeric>
#include <random>
#include <thread>

#include "ctrl/actions/EventCodes.h"
#include "platform/PictureDocument.h"
#include "platform/graphics/WritePDFExport.h"
#include "support/CommandOutput.h"
#include "support/DrawnPages.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"
#include "support/TestDocuments.h"
#include "write/ctrl/TestPages.h"
#include "write/filter/WriteExportFilterFactory.h"

namespace {

using qro_ctrl::EventCode;
using qro_ni::STATUS;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::WriteDocumentSession;

constexpr int PDF = qro_write_filter::WriteExportFilterFactory::PDF;

class WritePDFExportThreadsTest : public testing::Test {
protected:
    int OpenWithPages(int count) {
        const int id = documents.Open();
        for (int page = 0; page < count; ++page)
            test_pages::addPage(documents.GetSession(id), 3000, 2000);
        return id;
    }
    // How the export ended, as the host was told.
    int WaitForEnd(int id) {
        EXPECT_TRUE(documents.interface.notifier.WaitFor(EventCode::EXPORT_ENDED, id));
        return static_cast<int>(documents.interface.notifier.Take().back().b);
    }
    STATUS::TYPE Start(int id) {
        return qro_ni::writeSaveAsPDF(documents.interface, 0, id, path.c_str(), 0, 1000, true,
                                      nullptr);
    }

    test_support::TestDocuments documents;
    const test_support::TemporaryFolder folder;
    const std::string path = folder.GetPath("out.pdf");
};

TEST_F(WritePDFExportThreadsTest, TellsTheEndInEveryCase) {
    const int id = OpenWithPages(5);
    ASSERT_EQ(Start(id), STATUS::SUCCESS);
    EXPECT_EQ(WaitForEnd(id), 10);
    EXPECT_EQ(folder.Read("out.pdf").substr(0, 5), "%PDF-");
    const int empty = documents.Open();
    ASSERT_EQ(Start(empty), STATUS::SUCCESS);
    EXPECT_EQ(WaitForEnd(empty), 11);
    EXPECT_EQ(Start(id + 100), STATUS::NO_SESSION);
    EXPECT_EQ(WaitForEnd(id + 100), 11);
}

TEST_F(WritePDFExportThreadsTest, StopsAndClosesAtAnyMoment) {
    std::mt19937 random(1);
    for (int round = 0; round < 40; ++round) {
        const int id = OpenWithPages(20);
        ASSERT_EQ(Start(id), STATUS::SUCCESS);
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 20000));
        if (round % 2)
            documents.interface.RequestStopFiltering(0, id);
        documents.interface.Close(0, id);
        const int end = WaitForEnd(id);
        EXPECT_TRUE(end == 10 || end == 11) << end;
    }
}

// Whoever comes too late is told so.
TEST_F(WritePDFExportThreadsTest, BeginsWhileTheDocumentCloses) {
    std::mt19937 random(1);
    for (int round = 0; round < 60; ++round) {
        const int id = OpenWithPages(3);
        std::thread other([&] {
            for (int count = 0; count < 4; ++count) {
                const STATUS::TYPE status = Start(id);
                EXPECT_TRUE(status == STATUS::SUCCESS || status == STATUS::NO_SESSION) << status;
            }
        });
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 300));
        documents.interface.Close(0, id);
        other.join();
    }
}

// A document whose host acts inside events.
class PdfExportEventsThreadsTest : public testing::Test {
protected:
    PdfExportEventsThreadsTest() {
        for (int line = 0; line < 900; ++line)
            document.builder.AddParagraph(u"line");
        document.Open();
        document.Select(1, 1);
        document.interface.SetEventNotifier(&host);
    }
    STATUS::TYPE Export(bool threaded) {
        return qro_ni::writeSaveAsPDF(document.interface, 0, document.session.GetDocumentId(),
                                      folder.GetPath("out.pdf").c_str(), 0, 1000, threaded,
                                      nullptr);
    }
    bool Type() {
        return document.Run(ActionId::REPLACE_TEXT, 1, 1, std::u16string(u"x"), 1, 0, false, true);
    }

    class Host : public test_support::RecordingNotifier {
    public:
        void NotifyEvent(int code, int docId, int a, int b) override {
            if (onEvent)
                onEvent(code);
            RecordingNotifier::NotifyEvent(code, docId, a, b);
        }
        std::function<void(int code)> onEvent;
    };

    Host host;
    const test_support::TemporaryFolder folder;
    test_support::EditedDocument document;
};

TEST_F(PdfExportEventsThreadsTest, HoldNobodyUpThatAsksForThem) {
    std::atomic<int> asked = 0;
    host.onEvent = [&](int code) {
        if (code != EventCode::LAYOUT_PROGRESS || asked >= 6)
            return;
        if (++asked % 2)
            EXPECT_EQ(Export(true), STATUS::SUCCESS);
        else
            EXPECT_TRUE(document.Run(ActionId::SAVE, folder.GetPath("saved.pdf"), PDF));
    };
    test_support::RemovePages(document.session);
    ASSERT_TRUE(document.Run(ActionId::LAYOUT, true, 0));
    while (asked < 2)
        std::this_thread::yield();
    EXPECT_TRUE(Type());
    document.session.WaitForWorkers(WriteDocumentSession::EXPORT);
    EXPECT_EQ(folder.Read("out.pdf").substr(0, 5), "%PDF-");
    EXPECT_EQ(folder.Read("saved.pdf").substr(0, 5), "%PDF-");
}

// A file that takes no more than some bytes until somebody reads them.
class Pipe {
public:
    explicit Pipe(const std::string& path) {
        EXPECT_EQ(mkfifo(path.c_str(), 0600), 0);
        end_ = open(path.c_str(), O_RDONLY | O_NONBLOCK);
        EXPECT_GE(end_, 0);
    }
    ~Pipe() { close(end_); }
    Pipe(const Pipe&) = delete;
    Pipe& operator=(const Pipe&) = delete;

    // The writer has come far enough to wait for its reader.
    void WaitUntilFull() const {
        constexpr int NEARLY_ALL = 60'000;
        for (int size = 0; size < NEARLY_ALL; std::this_thread::yield())
            ASSERT_EQ(ioctl(end_, FIONREAD, &size), 0);
    }

    std::string ReadUntil(const std::function<bool()>& isEnded) const {
        std::string all;
        for (bool ended = false;;) {
            char buffer[65536];
            const ssize_t size = read(end_, buffer, sizeof buffer);
            if (size > 0)
                all.append(buffer, static_cast<size_t>(size));
            else if (ended)
                return all;
            else
                ended = isEnded();
        }
    }

private:
    int end_;
};

// Whoever has asked for a PDF goes on typing, and saves, while its pictures are written. The file
// holds the document as it was.
TEST(PdfExportAndEditsThreadsTest, GoOnBesideEachOther) {
    using Session = WriteDocumentSession;
    test_support::EditedDocument document;
    document.builder.AddParagraph(u"before");
    const std::string photograph = test_support::MakeNoise(900, 600, SkImageEncoder::kJPEG_Type);
    ASSERT_GT(photograph.size(), 200'000u);
    test_support::AddPicture(document, photograph, 3000, 2000);
    document.Open();
    document.Select(1, 1);
    const int id = document.session.GetDocumentId();
    test_support::RecordingNotifier& notifier = document.interface.notifier;
    const test_support::TemporaryFolder folder;
    for (const bool isStopped : {false, true}) {
        const std::string name = isStopped ? "stopped.pdf" : "whole.pdf";
        const Pipe pipe(folder.GetPath(name));
        ASSERT_EQ(qro_ni::writeSaveAsPDF(document.interface, 0, id, folder.GetPath(name).c_str(), 0,
                                         9, true, nullptr),
                  STATUS::SUCCESS);
        // Without it, a failure would last for ever.
        std::atomic<bool> isTyped = false;
        std::thread rescue([&] {
            for (int wait = 0; wait < 1000 && !isTyped; ++wait)
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            if (!isTyped)
                pipe.ReadUntil([&] { return isTyped.load(); });
        });
        EXPECT_TRUE(
            document.Run(ActionId::REPLACE_TEXT, 1, 1, std::u16string(u"x"), 1, 0, false, true));
        EXPECT_TRUE(document.session.HasWorker(Session::EXPORT))
            << "typing has waited for the file";
        isTyped = true;
        rescue.join();

        notifier.Take();
        EXPECT_TRUE(document.Run(ActionId::SAVE, folder.GetPath("saved.pdf"), PDF));
        EXPECT_TRUE(notifier.WaitFor(EventCode::EXPORT_ENDED, id));
        EXPECT_EQ(notifier.Take().back().b, 0);
        EXPECT_TRUE(document.session.HasWorker(Session::EXPORT));
        // The save has ended, so it must be the other one.
        while (document.session.GetFilterStatus() != Session::FILTER_ENDED)
            std::this_thread::yield();
        // The photograph is being written.
        pipe.WaitUntilFull();
        if (isStopped)
            document.interface.RequestStopFiltering(0, id);

        const std::string pdf =
            pipe.ReadUntil([&] { return !document.session.HasWorker(Session::EXPORT); });
        EXPECT_EQ(notifier.Take().back().b, isStopped ? 11 : 10);
        EXPECT_EQ(pdf.find(photograph) != std::string::npos, true);
        EXPECT_EQ(pdf.ends_with("%%EOF\n"), !isStopped);
        if (!isStopped) {
            folder.Write("copy.pdf", pdf);
            EXPECT_EQ(test_support::GetCommandOutput("pdftotext " + folder.GetPath("copy.pdf") +
                                                     " - | head -1"),
                      "before\n");
        }
    }
}

// A host that answers each export with the next one can still close the document.
TEST_F(PdfExportEventsThreadsTest, BeginNoMoreOnceTheDocumentCloses) {
    std::atomic<int> ended = 0;
    constexpr int TOO_MANY = 10;
    host.onEvent = [&](int code) {
        if (code != EventCode::EXPORT_ENDED || ++ended == TOO_MANY)
            return;
        while (!document.session.IsClosing())
            std::this_thread::yield();
        EXPECT_EQ(Export(true), STATUS::NO_SESSION);
    };
    ASSERT_EQ(Export(true), STATUS::SUCCESS);
    document.interface.Close(0, document.session.GetDocumentId());
    EXPECT_EQ(ended, 1);
}

TEST_F(PdfExportEventsThreadsTest, RefuseEditsOfTheirOwnThread) {
    int asked = 0;
    host.onEvent = [&](int code) {
        if (code == EventCode::EXPORT_PROGRESS && ++asked)
            EXPECT_FALSE(Type());
    };
    EXPECT_EQ(Export(false), STATUS::SUCCESS);
    EXPECT_GT(asked, 3);
    EXPECT_TRUE(Type());
}

TEST(PdfPagesThreadsTest, WriteTheSameFileHoweverManyDraw) {
    test_support::EditedDocument edited;
    test_support::DocumentBuilder& builder = edited.builder;
    qro_text::RunFormat bold;
    bold.SetBold(qro_text::RunFormat::TOGGLE_ON);
    const int boldFormat = builder.Add(bold);
    for (int number = 0; number < 900; ++number) {
        const auto digits = std::to_string(number);
        const std::u16string name(digits.begin(), digits.end());
        builder.BeginParagraph();
        builder.AddText(u"Paragraph " + name + u" with a few words, ");
        builder.AddText(u"and heavy ones \u05D0\u05D1 \u0E01\u0E33", boldFormat);
        if (number % 7 == 0)
            builder.AddFootnote(u"Note " + name);
        if (number % 11 == 0)
            builder.AddShape(1000, 1000);
        builder.EndParagraph();
        if (number % 13 == 0) {
            builder.BeginTable(-1, {3000, 3000});
            builder.BeginRow();
            builder.AddCell(name);
            builder.AddCell(u"cell");
            builder.EndRow();
            builder.EndTable();
        }
    }
    edited.Open();
    edited.Run(qro_write_ctrl::ActionId::LAYOUT, false, 0);

    const test_support::TemporaryFolder folder;
    std::vector<int> pages(static_cast<size_t>(edited.session.GetDocumentView()->GetPageCount()));
    ASSERT_GT(pages.size(), 20u);
    std::iota(pages.begin(), pages.end(), 0);
    std::string first;
    for (const int threadCount : {1, 3, 8}) {
        const auto data = qro_ni::CreateExportData(
            edited.interface, 0, static_cast<int>(edited.session.GetDocumentId()),
            folder.GetPath("out.pdf").c_str(), pages, nullptr);
        data->threadCount = threadCount;
        ASSERT_EQ(qro_ni::performSaveAsPDF(*data), STATUS::SUCCESS);
        const std::string file = folder.Read("out.pdf");
        first = first.empty() ? file : first;
        EXPECT_TRUE(file == first) << threadCount << " threads";
    }
}

}  // namespace
