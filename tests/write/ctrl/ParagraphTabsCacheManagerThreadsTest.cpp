/*
 * Fills the cache in one thread while another reads from it, so that unguarded access can show up
 * in a thread sanitizer or as a wrong value.
 */
#include <gtest/gtest.h>

#include <thread>

#include "write/ctrl/readers/ParagraphTabsCacheManager.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {
namespace {

TEST(ParagraphTabsCacheManagerThreadsTest, DrawingReadsWhileLayoutFills) {
    constexpr int FORMATS = 500;
    ParagraphTabsCacheManager cache;
    const qro_write::TableNode table(1, -1, nullptr, nullptr);
    std::thread layout([&] {
        for (int i = 0; i < FORMATS; ++i) {
            auto* tabs = new qro_write_filter::TabsInfo;
            tabs->SetIndentPosition(i);
            cache.PutDocumentTabsInfo(i, *tabs);
            cache.PutTableTabsInfo(table, i, *new qro_write_filter::TabsInfo);
        }
    });
    for (int i = 0; i < FORMATS; ++i) {
        const qro_write_filter::TabsInfo* tabs = nullptr;
        // Waits until the other thread has put in entry i.
        while (!(tabs = cache.GetDocumentTabsInfo(i)))
            std::this_thread::yield();
        EXPECT_EQ(tabs->GetIndentPosition(), i);
        // The entry may not be there yet, so the result isn't checked.
        cache.GetTableTabsInfo(table, i);
    }
    layout.join();
}

}  // namespace
}  // namespace qro_write_ctrl
