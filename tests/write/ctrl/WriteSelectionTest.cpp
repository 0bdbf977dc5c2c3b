/*
 * Checks the bookkeeping of a WriteSelection: ranges kept per story in the order of the text, and
 * one focus range among them. The focus can exist without being in a set, and several tests rely
 * on that. A test builds a selection with makeRange and AddRange, whose flag makes the range the
 * focus, and reads the sets back through getEdges.
 */
#include "write/ctrl/story/WriteSelection.h"

#include <gtest/gtest.h>

namespace {

using qro_write_ctrl::Range;
using qro_write_ctrl::WriteSelection;
using Edges = std::vector<std::pair<int, int>>;

Range* makeRange(int start, int end, int storyId = 0) {
    return new Range(storyId, start, end, Range::FORWARD, Range::FORWARD, -1, -1);
}

// Empty for a story without ranges, where GetRanges returns null. The edges come as stored, so a
// backward range shows its larger offset first.
Edges getEdges(const WriteSelection& selection, int storyId) {
    Edges edges;
    if (const WriteSelection::Ranges* ranges = selection.GetRanges(storyId)) {
        for (const auto& range : *ranges)
            edges.emplace_back(range->start, range->end);
    }
    return edges;
}

TEST(WriteSelectionTest, KeepsRangesInTheOrderOfTheText) {
    WriteSelection selection;
    selection.AddRange(makeRange(30, 40), true);
    // Sorted by its smaller offset, 10, not by its start, and added without taking the focus.
    selection.AddRange(makeRange(20, 10), false);
    selection.AddRange(makeRange(50, 50), true);
    selection.AddRange(makeRange(3, 4, -1), false);
    EXPECT_EQ(getEdges(selection, 0), (Edges{{20, 10}, {30, 40}, {50, 50}}));
    EXPECT_EQ(selection.GetAllRanges().begin()->first, -1);
    EXPECT_EQ(selection.GetFocusRange()->start, 50);

    // A second range from the same offset isn't stored, but can be the focus.
    selection.AddRange(makeRange(10, 25), false);
    EXPECT_EQ(selection.GetFocusRange()->start, 50);
    selection.AddRange(makeRange(10, 25), true);
    EXPECT_EQ(getEdges(selection, 0), (Edges{{20, 10}, {30, 40}, {50, 50}}));
    EXPECT_EQ(selection.GetFocusRange()->end, 25);

    // Clearing a story that has no ranges leaves the focus alone, while clearing its own story
    // drops it, even though it isn't in the set.
    selection.ClearRanges(7);
    EXPECT_EQ(selection.GetFocusRange()->end, 25);
    selection.ClearRanges(0);
    EXPECT_EQ(selection.GetFocusRange(), nullptr);
    EXPECT_EQ(selection.GetRanges(0), nullptr);
}

TEST(WriteSelectionTest, TheFocusKeepsItsPlaceInTheOrderWhenItsEdgesMove) {
    WriteSelection selection;
    // Without a focus there is nothing to move, and no range is created: 1 and 2 turn up in no
    // later result.
    selection.SetFocusEdges(1, 2);
    for (int start : {10, 20, 30})
        selection.AddRange(makeRange(start, start + 5), start == 10);
    // The smaller edge, 40, decides the new place, so the former first range goes behind the one
    // from 30.
    selection.SetFocusEdges(45, 40);
    EXPECT_EQ(getEdges(selection, 0), (Edges{{20, 25}, {30, 35}, {45, 40}}));
    EXPECT_EQ(selection.GetFocusRange()->start, 45);

    // Where another range begins, the focus is in no set until it moves on.
    selection.SetFocusEdges(20, 22);
    EXPECT_EQ(getEdges(selection, 0), (Edges{{20, 25}, {30, 35}}));
    EXPECT_EQ(selection.GetFocusRange()->end, 22);
    selection.SetFocusEdges(5, 6);
    EXPECT_EQ(getEdges(selection, 0), (Edges{{5, 6}, {20, 25}, {30, 35}}));

    selection.SetType(WriteSelection::CELLS);
    selection.SetComposing(true);
    // A caret starts afresh: type and composing are reset, and the ranges of story 0 go when the
    // single one in story 3 is set.
    selection.SetCaret(3, 7);
    EXPECT_EQ(selection.GetType(), WriteSelection::TEXT);
    EXPECT_FALSE(selection.GetComposing());
    EXPECT_EQ(selection.GetRanges(0), nullptr);
    EXPECT_EQ(getEdges(selection, 3), (Edges{{7, 7}}));
}

TEST(WriteSelectionTest, MovesTheFocusBetweenRanges) {
    WriteSelection selection;
    EXPECT_EQ(selection.MoveFocusPrevRange(), nullptr);
    for (int start : {10, 20, 30})
        selection.AddRange(makeRange(start, start + 5), start == 20);
    EXPECT_EQ(selection.MoveFocusNextRange(0)->start, 30);
    // At the last range the focus stays where it is, as it does at the first one.
    EXPECT_EQ(selection.MoveFocusNextRange(0)->start, 30);
    EXPECT_EQ(selection.MoveFocusFirstRange(0)->start, 10);
    EXPECT_EQ(selection.MoveFocusPrevRange()->start, 10);
    EXPECT_EQ(selection.MoveFocusLastRange(0)->start, 30);
    EXPECT_EQ(selection.MoveFocusPrevRange()->start, 20);
    EXPECT_EQ(selection.MoveFocusFirstRange(5)->start, 20);
}

TEST(WriteSelectionTest, MovesToAnotherStory) {
    WriteSelection selection;
    selection.GetSelectedShapes().emplace_back(makeRange(1, 2, 3));
    selection.AddRange(makeRange(1, 2, 3), false);
    selection.AddRange(makeRange(7, 8, 9), true);
    // Neither call changes anything: the first names the same story twice, the second one a story
    // that holds nothing.
    selection.ChangeStoryId(3, 3);
    selection.ChangeStoryId(4, 9);
    EXPECT_EQ(selection.GetSelectedShapes()[0]->storyId, 3);

    // What was in the other story is gone, but the focus stays usable.
    selection.ChangeStoryId(3, 9);
    EXPECT_EQ(selection.GetRanges(3), nullptr);
    EXPECT_EQ(getEdges(selection, 9), (Edges{{1, 2}}));
    EXPECT_EQ((*selection.GetRanges(9)->begin())->storyId, 9);
    EXPECT_EQ(selection.GetSelectedShapes()[0]->storyId, 9);
    EXPECT_EQ(selection.GetFocusRange()->start, 7);
}

TEST(WriteSelectionTest, CopiesRangesButNoAreas) {
    WriteSelection selection;
    selection.SetType(WriteSelection::TEXT);
    // The caret rectangle and the areas of floating shapes stay behind in a copy, while the dot
    // rectangle, origin and selected shapes go along.
    selection.SetCaretRectangle({1, 2, 3, 4});
    selection.SetDotRectangle({5, 6, 7, 8});
    selection.SetNavigationOrigin(Range());
    selection.GetFloatingShapeSelectionArea()[0].emplace_back(1, 1, 1, 1);
    selection.GetSelectedShapes().emplace_back(makeRange(1, 2));
    selection.AddRange(makeRange(10, 20), false);
    selection.AddRange(makeRange(30, 30), true);

    WriteSelection copy(selection);
    EXPECT_EQ(getEdges(copy, 0), getEdges(selection, 0));
    EXPECT_EQ(copy.GetType(), WriteSelection::TEXT);
    EXPECT_EQ(copy.GetCaretRectangle(), nullptr);
    EXPECT_EQ(*copy.GetDotRectangle(), *selection.GetDotRectangle());
    EXPECT_TRUE(copy.GetNavigationOrigin());
    EXPECT_TRUE(copy.GetFloatingShapeSelectionArea().empty());
    EXPECT_EQ(copy.GetSelectedShapes().size(), 1u);
    // The copy has a Range of its own with equal values, so moving one focus can't move the other.
    EXPECT_NE(copy.GetFocusRange(), selection.GetFocusRange());
    EXPECT_EQ(*copy.GetFocusRange(), *selection.GetFocusRange());

    copy.ClearSelectionArea();
    copy.ClearAllRanges();
    EXPECT_TRUE(copy.GetDotRectangle());
    EXPECT_EQ(copy.GetType(), WriteSelection::TEXT);
    EXPECT_EQ(copy.GetFocusRange(), nullptr);
    copy = selection;
    EXPECT_EQ(getEdges(copy, 0), getEdges(selection, 0));
}

}  // namespace
