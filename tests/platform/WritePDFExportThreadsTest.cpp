#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "ctrl/actions/EventCodes.h"
#include "platform/graphics/WritePDFExport.h"
#include "support/TemporaryFolder.h"
#include "support/TestDocuments.h"
#include "write/ctrl/TestPages.h"

namespace {

using qro_ctrl::EventCode;
using qro_ni::STATUS;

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

}  // namespace
