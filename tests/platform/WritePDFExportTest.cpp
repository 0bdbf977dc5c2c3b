#include "platform/graphics/WritePDFExport.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numeric>

#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/ICancelSignal.h"
#include "platform/NativeMemoryChecker.h"
#include "platform/PictureDocument.h"
#include "platform/graphics/PdfPages.h"
#include "support/CommandOutput.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"
#include "support/TestDocuments.h"
#include "support/TestOutputStream.h"
#include "write/ctrl/TestPages.h"
#include "write/filter/WriteExportFilterFactory.h"

namespace {

using qro_ctrl::EventCode;
using qro_ni::STATUS;
using test_support::GetCommandOutput;
using test_support::HostEvent;

class CancelAfter : public qro_ctrl::ICancelSignal {
public:
    explicit CancelAfter(int pages) : pages_(pages) {}
    bool IsCanceled() const override { return pages_-- == 0; }

private:
    mutable int pages_;
};

class CancelAlways : public qro_ctrl::ICancelSignal {
    bool IsCanceled() const override { return true; }
};

class WritePDFExportTest : public testing::Test {
protected:
    STATUS::TYPE Export(std::vector<int> pages, qro_ctrl::ICancelSignal* cancel = nullptr) {
        return qro_ni::writeSaveAsPDF(documents.interface, 0, id, path.c_str(), pages, false,
                                      cancel);
    }
    HostEvent Ended(int code) const {
        return {EventCode::EXPORT_ENDED, id, 0, static_cast<float>(code)};
    }

    test_support::TestDocuments documents;
    const int id = documents.Open();
    test_support::TemporaryFolder folder;
    std::string path = folder.GetPath("out.pdf");
};

TEST_F(WritePDFExportTest, WritesThePagesInTheOrderAskedFor) {
    test_pages::addPage(documents.GetSession(id), 11906, 16838);
    test_pages::addPage(documents.GetSession(id), 5760, 2880);
    test_pages::addPage(documents.GetSession(id), -1, 0);  // blank, the back of the one before
    ASSERT_EQ(Export({1, 0, 2, 3, -1, 1}), STATUS::SUCCESS);

    const std::string info = GetCommandOutput("pdfinfo -l 9 " + path);
    EXPECT_NE(info.find("Pages:           4"), std::string::npos) << info;
    EXPECT_NE(info.find("Page    1 size:  288 x 144 pts"), std::string::npos) << info;
    EXPECT_NE(info.find("Page    2 size:  595 x 842 pts"), std::string::npos) << info;
    EXPECT_NE(info.find("Page    3 size:  288 x 144 pts"), std::string::npos) << info;
    EXPECT_EQ(GetCommandOutput("pdftotext " + path + " -"),
              "page 1\n\n\fpage 0\n\n\f\fpage 1\n\n\f");
    std::vector<HostEvent> expected = {{EventCode::EXPORT_STARTED, id, 0, 3}};
    for (float position = 0; position < 6; ++position)
        expected.push_back({EventCode::EXPORT_PROGRESS, id, 0, position});
    expected.push_back(Ended(10));
    EXPECT_EQ(documents.interface.notifier.Take(), expected);

    const auto exportRange = [&](int first, int end) {
        return qro_ni::writeSaveAsPDF(documents.interface, 0, id, path.c_str(), first, end, false,
                                      nullptr);
    };
    ASSERT_EQ(exportRange(1, 0x7FFFFFFF), STATUS::SUCCESS);
    EXPECT_EQ(GetCommandOutput("pdftotext " + path + " -"), "page 1\n\n\f\f");
    // Of pages that don't exist there can't be a file, only of none.
    EXPECT_EQ(exportRange(500, 501), STATUS::NOT_WRITTEN);
    EXPECT_EQ(Export({500, -1}), STATUS::NOT_WRITTEN);
    EXPECT_EQ(documents.interface.notifier.Take().back(), Ended(11));
    EXPECT_EQ(GetCommandOutput("pdftotext " + path + " -"), "page 1\n\n\f\f");
    ASSERT_EQ(exportRange(3, 3), STATUS::SUCCESS);
    EXPECT_EQ(folder.Read("out.pdf").substr(0, 5), "%PDF-");
}

TEST_F(WritePDFExportTest, LeavesTheOldFileWhenItFails) {
    EXPECT_EQ(Export({0}), STATUS::NO_PAGES);
    test_pages::addPage(documents.GetSession(id), 11906, 16838);
    test_pages::addPage(documents.GetSession(id), 11906, 16838);
    folder.Write("out.pdf", "old");
    documents.interface.notifier.Take();

    EXPECT_EQ(Export({0, 1}, new CancelAfter(1)), STATUS::CANCELLED);
    EXPECT_EQ(documents.interface.notifier.Take().back(), Ended(11));
    EXPECT_EQ(folder.Read("out.pdf"), "old");

    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker(1));
    EXPECT_EQ(Export({0}), STATUS::MEMORY_SHORT);
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker);
    EXPECT_TRUE(documents.interface.notifier.Take().empty());

    path = folder.GetPath("missing/out.pdf");
    EXPECT_EQ(Export({0}), STATUS::NOT_WRITTEN);
    EXPECT_EQ(documents.interface.notifier.Take().back(), Ended(11));
    path = folder.GetPath("link.pdf");
    std::filesystem::create_symlink("/dev/full", path);
    EXPECT_EQ(Export({0}), STATUS::NOT_WRITTEN);
    EXPECT_TRUE(std::filesystem::is_symlink(path));

    documents.interface.Close(0, id);
    EXPECT_EQ(Export({0}), STATUS::NO_SESSION);
}

// Whoever types waits until the document has been read, and should not wait for the file as well.
TEST_F(WritePDFExportTest, ReadsAllPagesBeforeItWritesAlsoWithRoomForFewThreads) {
    class RoomForOnePage : public qro_base::IMemoryChecker {
    public:
        bool CanAlloc(size_t bytes) override { return bytes < 6'000'000; }
    };
    std::vector<int> pages(50);
    std::iota(pages.begin(), pages.end(), 0);
    for (size_t count = 0; count < pages.size(); ++count)
        test_pages::addPage(documents.GetSession(id), 3000, 2000);
    test_support::TestOutputStream file;
    std::string writtenBefore = "never read";
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    environment.SetMemoryChecker(new RoomForOnePage);
    const auto result = qro_ni::PdfPages(documents.GetSession(id), pages, 2)
                            .Write(file, {.goOn = [](size_t) { return true; },
                                          .isStopped = [] { return false; },
                                          .onRead = [&] { writtenBefore = file.GetBytes(); }});
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker);
    EXPECT_EQ(result, qro_ni::PdfPages::WRITTEN);
    EXPECT_EQ(writtenBefore.find("stream"), std::string::npos);
    EXPECT_NE(writtenBefore, "never read");
    EXPECT_NE(file.GetBytes().find("stream"), std::string::npos);
}

TEST_F(WritePDFExportTest, IsAFormatToSaveIn) {
    test_pages::addPage(documents.GetSession(id), 11906, 16838);
    documents.interface.notifier.Take();
    documents.interface.Save(0, id, path.c_str(), qro_write_filter::WriteExportFilterFactory::PDF);
    ASSERT_TRUE(documents.interface.notifier.WaitFor(EventCode::EXPORT_ENDED, id));
    EXPECT_EQ(documents.interface.notifier.Take().back(), Ended(0));
    EXPECT_EQ(GetCommandOutput("pdftotext " + path + " -"), "page 0\n\n\f");
    // The document itself still stands in its old file.
    documents.GetSession(id).WaitForAllWorkers();
    EXPECT_EQ(documents.GetSession(id).GetFilePath(), "");
}

TEST(WritePDFExportCodesTest, TellTheHostHowItEnded) {
    const std::vector<int> codes = {11, 10, 11, 12, 11, 11, 11, 11, 11, 11, 11, 11};
    for (size_t status = 0; status < codes.size(); ++status)
        EXPECT_EQ(qro_ni::changeFilterValue(static_cast<STATUS::TYPE>(status)), codes[status]);
    EXPECT_NEAR(qro_ni::ConvertSize(11906), 595.3f, 0.001f);
}

// What somebody has cut away must not be in the file. Changed photographs stay as small as they are
// printed, and in a format for photographs.
TEST(WritePDFExportPicturesTest, HoldWhatIsShown) {
    using qro_drawing::ImageFormat;
    struct Case {
        const char* name;
        SkImageEncoder::Type type;
        qro_graphics::Insets crop;
        float brightness;
        int64_t softEdge;
        const char* expected;  // width, height, colours, bits, filter
    };
    constexpr SkImageEncoder::Type PHOTOGRAPH = SkImageEncoder::kJPEG_Type;
    constexpr SkImageEncoder::Type DRAWING = SkImageEncoder::kPNG_Type;
    const Case cases[] = {
        {"a photograph", PHOTOGRAPH, {}, 0, 0, "1200 600 rgb 3 8 jpeg "},
        {"half a photograph", PHOTOGRAPH, {0.5f, 0, 0, 0}, 0, 0, "300 300 rgb 3 8 jpeg "},
        {"half a drawing", DRAWING, {0, 0, 0.5f, 0}, 0, 0, "1200 300 rgb 3 8 image "},
        {"a part", DRAWING, {0.25f, 0.5f, 0.5f, 0.25f}, 0, 0, "300 150 rgb 3 8 image "},
        {"a margin", PHOTOGRAPH, {-0.5f, 0, 0, 0}, 0, 0, "1200 600 rgb 3 8 jpeg "},
        {"a brighter one", PHOTOGRAPH, {}, 0.2f, 0, "300 300 rgb 3 8 jpeg "},
        {"soft edges", PHOTOGRAPH, {}, 0, 63500, "300 300 rgb 3 8 jpeg 300 300 gray 1 8 image "},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        test_support::EditedDocument document;
        ImageFormat format;
        format.SetCrop(test.crop);
        format.SetBrightness(test.brightness);
        qro_drawing::AutoShape& shape = test_support::AddPicture(
            document, test_support::MakeNoise(1200, 600, test.type), 1440, 1440, format);
        if (test.softEdge > 0) {
            qro_common::SoftEdgeFormat edge;
            edge.SetRadius(test.softEdge);
            shape.SetSoftEdgeFormatIndex(document.session.GetDocument()
                                             ->GetDrawingGroupContainer()
                                             .GetFormatManager()
                                             .GetSoftEdgeFormats()
                                             .Register(edge));
        }
        document.Open();
        const test_support::TemporaryFolder folder;
        const std::string path = folder.GetPath("out.pdf");
        ASSERT_EQ(qro_ni::writeSaveAsPDF(document.interface, 0, document.session.GetDocumentId(),
                                         path.c_str(), 0, 1, false, nullptr),
                  STATUS::SUCCESS);
        EXPECT_EQ(GetCommandOutput("pdfimages -list " + path +
                                   " | awk 'NR > 2 {printf \"%s %s %s %s %s %s \", $4, $5, $6, $7, "
                                   "$8, $9}'"),
                  test.expected);
    }
}

TEST(WritePDFExportAfterEditsTest, HoldsThePagesThatAnEditHasRemoved) {
    using qro_write_ctrl::ActionId;
    test_support::EditedDocument edited;
    for (int line = 0; line < 600; ++line)
        edited.builder.AddParagraph(u"line");
    edited.Open();
    const int pageCount = edited.session.GetDocumentView()->GetPageCount();
    ASSERT_GT(pageCount, 8);
    const test_support::TemporaryFolder folder;
    const std::string path = folder.GetPath("out.pdf");
    const int id = edited.session.GetDocumentId();
    for (const bool threaded : {false, true}) {
        edited.Select(1, 1);
        ASSERT_TRUE(
            edited.Run(ActionId::REPLACE_TEXT, 1, 1, std::u16string(u"x"), 1, 0, false, true));
        ASSERT_LT(edited.session.GetDocumentView()->GetPageCount(), pageCount);
        edited.interface.notifier.Take();
        ASSERT_EQ(qro_ni::writeSaveAsPDF(edited.interface, 0, id, path.c_str(), 0, 1000, threaded,
                                         nullptr),
                  STATUS::SUCCESS);
        ASSERT_TRUE(edited.interface.notifier.WaitFor(EventCode::EXPORT_ENDED, id));
        const std::string info = GetCommandOutput("pdfinfo " + path);
        EXPECT_NE(info.find("Pages:           " + std::to_string(pageCount)), std::string::npos)
            << info;
    }

    // Whoever gives up gets no part of the document.
    edited.Select(1, 1);
    ASSERT_TRUE(edited.Run(ActionId::REPLACE_TEXT, 1, 1, std::u16string(u"x"), 1, 0, false, true));
    std::filesystem::remove(path);
    EXPECT_EQ(qro_ni::writeSaveAsPDF(edited.interface, 0, id, path.c_str(), 0, 1000, false,
                                     new CancelAlways),
              STATUS::CANCELLED);
    EXPECT_FALSE(std::filesystem::exists(path));
}

}  // namespace
