/*
 * Checks how a list of tab stops sorts, merges, prunes and compares. A helper builds lists through
 * the same adding call that sorts them, so expected lists can be compared whole. A list may also
 * be absent, a state apart from empty.
 */
#include "write/model/formats/Tabs.h"

#include <gtest/gtest.h>

#include <memory>

using namespace qro_write;

namespace {

Tabs MakeTabs(std::initializer_list<std::pair<int, TabValue::ALIGN>> stops) {
    Tabs tabs;
    for (const auto& [position, alignment] : stops)
        tabs.AddTab(Tab(alignment, position, TabValue::NONE));
    return tabs;
}

} // namespace

TEST(TabsTest, KeepsDifferentStopsInOrder) {
    // Stops sort by position and then alignment, and an exact repeat is dropped: four go in and
    // three stay, with LEFT before RIGHT at 720.
    const Tabs tabs = MakeTabs({{1440, TabValue::LEFT},
                                {720, TabValue::RIGHT},
                                {720, TabValue::LEFT},
                                {720, TabValue::LEFT}});
    ASSERT_EQ(tabs.GetTabCount(), 3);
    EXPECT_EQ(tabs.GetTab(0).GetAlignment(), TabValue::LEFT);
    EXPECT_EQ(tabs.GetTab(1).GetAlignment(), TabValue::RIGHT);
    EXPECT_EQ(tabs.GetTab(2).GetPosition(), 1440);
}

TEST(TabsTest, FillsOnlyFreePositions) {
    Tabs target = MakeTabs({{1440, TabValue::CLEAR}});
    const Tabs source = MakeTabs(
        {{720, TabValue::BAR}, {1440, TabValue::LEFT}, {2160, TabValue::LEFT}});
    // The clear stop holds 1440 against the source's LEFT, and true leaves out the bar at 720, so
    // just 2160 is added. Removing clear stops before filling would free 1440 for the source.
    source.FillTabs(target, true);
    EXPECT_TRUE(target == MakeTabs({{1440, TabValue::CLEAR}, {2160, TabValue::LEFT}}));
    target.RemoveClearTabs();
    EXPECT_TRUE(target == MakeTabs({{2160, TabValue::LEFT}}));

    Tabs all;
    source.FillTabs(all, false);
    EXPECT_TRUE(all == source);
    Tabs withoutBars;
    source.FillTabs(withoutBars, true);
    EXPECT_EQ(withoutBars.GetTabCount(), 2);
    Tabs().FillTabs(withoutBars, false);
    EXPECT_EQ(withoutBars.GetTabCount(), 2);
}

TEST(TabsTest, RemovesOneStopACall) {
    Tabs tabs = MakeTabs({{720, TabValue::CLEAR}, {1440, TabValue::CLEAR}, {2160, TabValue::BAR}});
    // One call takes away the first clear stop, at 720, and leaves the one at 1440.
    tabs.RemoveClearTabs();
    EXPECT_TRUE(tabs == MakeTabs({{1440, TabValue::CLEAR}, {2160, TabValue::BAR}}));
    tabs.RemoveBarTabs();
    EXPECT_TRUE(tabs == MakeTabs({{1440, TabValue::CLEAR}}));
}

TEST(TabsTest, AnAbsentListComesBeforeAnEmptyOne) {
    const Tabs absent;
    Tabs empty;
    // Reset leaves an empty list in place of none, which makes this record differ from a new one.
    empty.Reset();
    EXPECT_FALSE(absent == empty);
    EXPECT_TRUE(absent < empty);
    const std::unique_ptr<Tabs> copy(absent.Clone());
    EXPECT_TRUE(*copy == absent);

    EXPECT_TRUE(MakeTabs({{100, TabValue::LEFT}}) <
                MakeTabs({{100, TabValue::LEFT}, {200, TabValue::LEFT}}));
}
