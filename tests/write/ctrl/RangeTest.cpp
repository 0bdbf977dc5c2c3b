/*
 * Checks when two ranges count as sharing text and which fields make them equal. makeRange builds
 * ranges that differ just in their two offsets, so those results rest on the offsets alone.
 */
#include "write/ctrl/story/Range.h"

#include <gtest/gtest.h>

namespace {

using qro_write_ctrl::Range;

Range makeRange(int start, int end) {
    return Range(0, start, end, Range::FORWARD, Range::FORWARD, -1, -1);
}

TEST(RangeTest, RangesIntersectWhereTheyShareText) {
    // Ends are exclusive and may come in either order. A caret has to lie strictly inside the
    // other range: 15 is in 10 to 20, but not in 15 to 20.
    const struct {
        Range first;
        Range second;
        bool intersects;
    } cases[] = {
        {makeRange(10, 20), makeRange(20, 30), false},
        {makeRange(10, 20), makeRange(19, 30), true},
        {makeRange(20, 10), makeRange(12, 14), true},
        {makeRange(15, 15), makeRange(10, 20), true},
        {makeRange(15, 15), makeRange(15, 20), false},
        {makeRange(15, 15), makeRange(15, 15), false},
    };
    for (const auto& [first, second, intersects] : cases) {
        EXPECT_EQ(first.Intersects(second), intersects) << first.start << " " << second.start;
        EXPECT_EQ(second.Intersects(first), intersects) << second.start << " " << first.start;
    }
    // These fit a start and a length: 18 to 30 meets 10 to 20, while 25 to 30 doesn't. As two
    // ends, 25 and 5 would enclose the range.
    EXPECT_TRUE(makeRange(10, 20).Intersects(18, 12));
    EXPECT_FALSE(makeRange(10, 20).Intersects(25, 5));
}

TEST(RangeTest, EqualityLeavesOutTheTextDirection) {
    Range range(3, 4, 9, Range::FORWARD, Range::BACKWARD, 7, 1);
    Range other = range;
    other.textDirection = qro_text::TextDirectionValue::TB_RL;
    EXPECT_EQ(range, other);
    other.endBias = Range::FORWARD;
    EXPECT_FALSE(range == other);
    EXPECT_FALSE(makeRange(1, 2) == makeRange(2, 1));
    range.Reset();
    EXPECT_EQ(range, makeRange(0, 0));
}

}  // namespace
