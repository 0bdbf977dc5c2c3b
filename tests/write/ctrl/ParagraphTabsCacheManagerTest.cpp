/*
 * Checks which tabs the cache hands out and that it owns what is put in: nothing is deleted here,
 * so replacing, removing, resetting and destroying have to free it. Document entries are found by
 * format, table entries by table and format.
 */
#include "write/ctrl/readers/ParagraphTabsCacheManager.h"

#include <gtest/gtest.h>

#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {
namespace {

using qro_write::TableNode;
using qro_write_filter::TabsInfo;

// The sanitizers see what is deleted twice, too early or not at all.
TEST(ParagraphTabsCacheManagerTest, KeepsTabsByFormatAndTable) {
    ParagraphTabsCacheManager cache;
    const TableNode table(1, -1, nullptr, nullptr);
    const TableNode otherTable(1, -1, nullptr, nullptr);
    EXPECT_EQ(cache.GetDocumentTabsInfo(5), nullptr);
    EXPECT_EQ(cache.GetTableTabsInfo(table, 5), nullptr);

    auto* inDocument = new TabsInfo;
    auto* replaced = new TabsInfo;
    auto* inTable = new TabsInfo;
    auto* inOtherTable = new TabsInfo;
    cache.PutDocumentTabsInfo(5, *replaced);
    cache.PutDocumentTabsInfo(5, *inDocument);
    // Putting in the same object again must not delete it as if it were replaced.
    cache.PutDocumentTabsInfo(5, *inDocument);
    EXPECT_EQ(cache.GetTableTabsInfo(table, 5), nullptr);
    cache.PutTableTabsInfo(table, 5, *inTable);
    cache.PutTableTabsInfo(otherTable, 5, *inOtherTable);
    EXPECT_EQ(cache.GetDocumentTabsInfo(5), inDocument);
    EXPECT_EQ(cache.GetDocumentTabsInfo(4), nullptr);
    EXPECT_EQ(cache.GetTableTabsInfo(table, 5), inTable);

    // Removing a format that was never put in does nothing.
    cache.RemoveDocumentTabsInfo(7);
    cache.RemoveDocumentTabsInfo(5);
    cache.RemoveTable(table);
    EXPECT_EQ(cache.GetDocumentTabsInfo(5), nullptr);
    EXPECT_EQ(cache.GetTableTabsInfo(table, 5), nullptr);
    EXPECT_EQ(cache.GetTableTabsInfo(otherTable, 5), inOtherTable);

    cache.Reset();
    EXPECT_EQ(cache.GetTableTabsInfo(otherTable, 5), nullptr);
    // Still in the cache when it is destroyed, so the destructor has to free it.
    cache.PutDocumentTabsInfo(1, *new TabsInfo);
}

}  // namespace
}  // namespace qro_write_ctrl
