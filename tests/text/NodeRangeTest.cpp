/*
 * Checks positions and ranges that are held as a node plus an offset, so they move along when text
 * before them grows. An offset may also be a marker for the node's start, its end or no position
 * at all. When runs join, split or are taken out, the range has to be told through the matching
 * Update call, which rewrites node and offset. The last tests cover the tracers, which walk the
 * runs of a range or a whole tree in document order.
 */
#include "text/nodes/NodeRange.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/StoryNodes.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/RunNodeTracer.h"
#include "text/nodes/TextNode.h"

using namespace qro_text;
using namespace test_support;
using testing::ElementsAre;

namespace {

// A paragraph of bare runs with the given sizes; the formats keep them apart.
std::unique_ptr<ParagraphNode> MakeRuns(const std::vector<int>& sizes) {
    auto paragraph = std::make_unique<ParagraphNode>(1, 2, -1);
    for (size_t i = 0; i < sizes.size(); ++i)
        paragraph->AppendChildNode(new TextNode(sizes[i], static_cast<int>(i)));
    return paragraph;
}

}  // namespace

TEST(NodeRangeTest, PositionsFollowTheirNode) {
    const auto paragraph = MakeRuns({10, 4});
    Node* run = paragraph->GetChildNode(1);
    const NodePosition end(run, NodePosition::NODE_END);
    EXPECT_EQ(end.GetPos(), 14);
    // The end is a marker and not the number 4, so it moves with the growth from 14 to 17.
    run->IncreaseSize(3);
    EXPECT_EQ(end.GetPos(), 17);
    EXPECT_EQ(NodePosition(run, NodePosition::NODE_START).GetPos(), 10);
    // Two nodes but one place, 10, and that counts as equal.
    EXPECT_TRUE(NodePosition(run, 0) ==
                NodePosition(paragraph->GetChildNode(0), NodePosition::NODE_END));
}

TEST(NodeRangeTest, MissingPositions) {
    const auto paragraph = MakeRuns({5, 5});
    Node* run = paragraph->GetChildNode(1);
    NodeRange startOnly(run, true);
    EXPECT_EQ(startOnly.GetStart(), 5);
    // A missing position gives -3; the size is then 0, but the range isn't a caret.
    EXPECT_EQ(startOnly.GetEnd(), -3);
    EXPECT_EQ(startOnly.GetSize(), 0);
    EXPECT_FALSE(startOnly.IsCaret());
    EXPECT_EQ(startOnly.GetEndNode(), run);
    EXPECT_TRUE(NodeRange().IsCaret());
    EXPECT_EQ(NodeRange().GetEndNode(), nullptr);
    EXPECT_TRUE(NodeRange(run).IsCaret());

    NodeRange whole(run, false);
    EXPECT_EQ(whole.GetSize(), 5);
    // The end lies before the start, and the size is 0 instead of -3.
    EXPECT_EQ(NodeRange(run, 4, 1).GetSize(), 0);
    whole = NodeRange(run, 2, true);
    EXPECT_EQ(whole.GetStart(), 7);
    EXPECT_EQ(whole.GetEnd(), 10);
    // Start and range are assigned to themselves, which must not free what is about to be copied.
    whole.SetStartNodePos(whole.GetStartNodePos());
    whole = *&whole;
    EXPECT_EQ(whole.GetStart(), 7);
    whole.SetEndNode(run, NodePosition::NO_POSITION);
    EXPECT_EQ(whole.GetEndNodePos(), nullptr);
    whole.RemoveRange();
    EXPECT_EQ(whole.GetStart(), -3);
}

TEST(NodeRangeTest, Intersections) {
    const auto paragraph = MakeRuns({10});
    Node* run = paragraph->GetChildNode(0);
    constexpr int NONE = NodePosition::NO_POSITION;
    const struct {
        // The start counts and the end doesn't: 7 to 7 misses 5 to 7, while 5 to 5 hits it. A
        // missing end is treated as a caret at the start, so 6 alone hits 5 to 7.
        int start, end, otherStart, otherEnd;
        bool intersect;
    } cases[] = {
        {3, 3, 3, 3, true},    {0, 5, 5, 9, false},   {0, 5, 3, 5, true},     {7, 7, 5, 7, false},
        {5, 5, 5, 7, true},    {0, 9, 3, 4, true},    {3, 4, 0, 9, true},     {0, 2, 5, 7, false},
        {5, NONE, 5, 7, true}, {6, NONE, 5, 7, true}, {NONE, 7, 5, 7, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(
            NodeRange(run, c.start, c.end).Intersects(NodeRange(run, c.otherStart, c.otherEnd)),
            c.intersect)
            << c.start << " " << c.end << " " << c.otherStart << " " << c.otherEnd;
    }
}

TEST(NodeRangeTest, FollowsStructuralChanges) {
    constexpr int START = NodePosition::NODE_START;
    constexpr int END = NodePosition::NODE_END;
    enum Change { JOINED, JOINED_LEFT, SPLIT };
    // On runs of 6 and 4, both as they are told when the call is made; the position sits on one.
    const struct {
        Change change;
        // Markers shift as well: the second run joins at 6 - 4 = 2, so its start becomes 2 and its
        // offset 1 becomes 3, while its end remains the marker.
        int node, offset;
        int newNode, newOffset;
    } cases[] = {
        // The second run (4) went to the end of the first, which has 6 with it.
        {JOINED, 1, 1, 0, 3},
        {JOINED, 1, START, 0, 2},
        {JOINED, 1, END, 0, END},
        {JOINED, 0, 1, 0, 1},
        {JOINED, 0, END, 0, 2},
        // The first run took in the second before its own text.
        {JOINED_LEFT, 0, 1, 0, 5},
        {JOINED_LEFT, 0, START, 0, 4},
        {JOINED_LEFT, 0, END, 0, END},
        {JOINED_LEFT, 1, 3, 0, 3},
        {JOINED_LEFT, 1, START, 0, START},
        {JOINED_LEFT, 1, END, 0, 4},
        // The first run had 10 and gave 4 to the second.
        {SPLIT, 0, 7, 1, 1},
        {SPLIT, 0, 6, 0, 6},
        {SPLIT, 0, 5, 0, 5},
        {SPLIT, 0, START, 0, START},
        {SPLIT, 0, END, 1, END},
    };
    for (const auto& c : cases) {
        const auto paragraph = MakeRuns({6, 4});
        Node* first = paragraph->GetChildNode(0);
        Node* second = paragraph->GetChildNode(1);
        NodeRange range(paragraph->GetChildNode(c.node), c.offset, c.offset);
        // The run that takes the text comes second here and first in the call for the left.
        if (c.change == JOINED)
            range.UpdateForNodeJoined(second, first);
        else if (c.change == JOINED_LEFT)
            range.UpdateForNodeJoinedMyLeft(first, second);
        else
            range.UpdateForNodeSplitted(first, first, second);
        for (const NodePosition* position : {range.GetStartNodePos(), range.GetEndNodePos()}) {
            EXPECT_EQ(position->GetNode(), paragraph->GetChildNode(c.newNode));
            EXPECT_EQ(position->GetOffset(), c.newOffset) << c.change << " " << c.offset;
        }
    }
}

// Text that is typed at the cut belongs to neither of two ranges that meet there.
TEST(NodeRangeTest, RangesPartAtACut) {
    const auto paragraph = MakeRuns({6, 4});
    Node* left = paragraph->GetChildNode(0);
    Node* right = paragraph->GetChildNode(1);
    // Both count in the left run as it was with 10 characters, before 4 of them went to the right
    // one.
    NodeRange before(left, 2, 6);
    NodeRange behind(left, 6, 8);
    for (NodeRange* range : {&before, &behind})
        range->UpdateForNodeSplitted(left, left, right);
    // Stands for three characters typed at the end of the left run; growing it doesn't move its
    // neighbour, hence SetStart.
    left->IncreaseSize(3);
    right->SetStart(9);
    EXPECT_EQ(before.GetEnd(), 6);
    // The start at 6 went over to the right run, unlike a caret at 6, which stays on the left: 9
    // to 11 is behind the typed text.
    EXPECT_EQ(behind.GetStart(), 9);
    EXPECT_EQ(behind.GetEnd(), 11);
}

TEST(NodeRangeTest, KeepsThePlaceOfExtractedText) {
    const auto paragraph = MakeRuns({6, 4, 2});
    NodeRange range(paragraph->GetChildNode(1), 1, 3);
    NodeRange other(range);
    // The range covered 7 to 9. It collapses to the start of the next run, still 10 here because
    // nothing has moved up yet.
    range.UpdateForNodeExtracted(paragraph->GetChildNode(1), paragraph->GetChildNode(2));
    EXPECT_EQ(range.GetStartNode(), paragraph->GetChildNode(2));
    EXPECT_EQ(range.GetStart(), 10);
    EXPECT_TRUE(range.IsCaret());
    // Nothing follows: no node may be kept.
    other.UpdateForNodeExtracted(paragraph->GetChildNode(1), nullptr);
    EXPECT_EQ(other.GetStartNode(), nullptr);
    // The lost run began at 6.
    EXPECT_EQ(other.GetStart(), 6);
    EXPECT_EQ(other.GetEnd(), 6);
    // The range has no node left, so a null node would match it; the place must stay.
    other.UpdateForNodeExtracted(nullptr, paragraph->GetChildNode(0));
    EXPECT_EQ(other.GetStart(), 6);
}

TEST(NodeTracerTest, VisitsTheRunsOfARange) {
    const auto paragraph = MakeRuns({3, 4, 3});
    const auto visit = [](CompositeNode& root, int start, int end) {
        std::vector<int> starts;
        RunNodeTracer tracer(root, start, end);
        EXPECT_EQ(tracer.GetNode(), nullptr);
        while (tracer.MoveNext())
            starts.push_back(tracer.GetNode()->GetStart());
        EXPECT_FALSE(tracer.MoveNext());
        return starts;
    };
    // The runs start at 0, 3 and 7. The end is exclusive, so 0 to 3 gives one run, but a caret at
    // 4 still finds the run it sits in.
    EXPECT_THAT(visit(*paragraph, 4, 8), ElementsAre(3, 7));
    EXPECT_THAT(visit(*paragraph, 4, 4), ElementsAre(3));
    EXPECT_THAT(visit(*paragraph, 0, 3), ElementsAre(0));
    EXPECT_THAT(visit(*paragraph, 0, 100), ElementsAre(0, 3, 7));
    EXPECT_THAT(visit(*paragraph, 10, 12), ElementsAre());
    EXPECT_THAT(visit(*paragraph, -1, 12), ElementsAre());
}

TEST(NodeTracerTest, WalksWholeTrees) {
    BlockNode body(NODE_BODY);
    EXPECT_FALSE(NodeTracer(body).MoveNext());
    body.AppendChildNode(MakeParagraph(u"ab", true));
    body.AppendChildNode(new BlockNode(NODE_SECTION));
    body.AppendChildNode(MakeTable({{u"c"}}));

    std::vector<int> types;
    NodeTracer tracer(body);
    while (tracer.MoveNext())
        types.push_back(tracer.GetNode()->GetNodeType());
    EXPECT_FALSE(tracer.MoveNext());
    // Parents come before their children, and the root isn't listed.
    EXPECT_THAT(types, ElementsAre(NODE_PARAGRAPH, NODE_TEXT, NODE_PARAGRAPH_BREAK, NODE_SECTION,
                                   NODE_TABLE, NODE_ROW, NODE_CELL, NODE_PARAGRAPH, NODE_TEXT,
                                   NODE_PARAGRAPH_BREAK, NODE_ROW_BREAK));

    // Runs in other paragraphs and cells, past the empty section.
    std::vector<int> runs;
    // Offset 5 is the row's break and is left out.
    RunNodeTracer runTracer(body, 1, 5);
    while (runTracer.MoveNext())
        runs.push_back(runTracer.GetNode()->GetNodeType());
    EXPECT_THAT(runs,
                ElementsAre(NODE_TEXT, NODE_PARAGRAPH_BREAK, NODE_TEXT, NODE_PARAGRAPH_BREAK));
}
