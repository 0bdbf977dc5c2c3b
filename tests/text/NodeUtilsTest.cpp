/*
 * Exercises the helper functions that edit and search a text tree: building paragraphs, pasting
 * paragraphs or content at an offset, splitting, finding ancestors and turning offsets into ranges
 * on runs. Several tests edit a Story, whose paragraphs "abcd$", "efgh$" and "z$" start at 0, 5
 * and 10, and compare what Describe returns. Neighbouring text runs join if their formats are
 * equal, so the format given to pasted text decides whether a "|" appears. Some helpers touch just
 * the child list, and the test then has to set sizes and starts itself.
 */
#include "text/nodes/NodeUtils.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "support/NodeChangeRecorder.h"
#include "support/StoryNodes.h"
#include "text/nodes/NodeRange.h"
#include "text/nodes/ParagraphBreakNode.h"
#include "text/nodes/TabNode.h"
#include "text/nodes/TextNode.h"

using namespace qro_text;
using namespace test_support;
using testing::ElementsAre;

namespace {

// Gives one byte for each UTF-16 unit, so offsets in the tree also index the result. The text must
// be ASCII for the cast to keep it.
std::string TextOf(const Node& node) {
    std::string text;
    for (char16_t unit : GetLeafText(node))
        text += unit == 10 ? '$' : unit == 9 ? '>' : static_cast<char>(unit);
    return text;
}

// The texts of the paragraphs, with "|" between their runs. Checks the whole tree on the way.
std::vector<std::string> Describe(const CompositeNode& container) {
    // Goes up to the root, because an edit can be right in the container and still leave a wrong
    // start above or beside it.
    const auto& root = static_cast<const CompositeNode&>(*NodeUtils::GetRootNode(container));
    EXPECT_EQ(FindInconsistency(root), "");
    std::vector<std::string> paragraphs;
    for (int i = 0; i < container.GetChildCount(); ++i) {
        const auto& paragraph = static_cast<const CompositeNode&>(*container.GetChildNode(i));
        const std::string text = TextOf(paragraph);
        std::string runs;
        for (int run = 0; run < paragraph.GetChildCount(); ++run) {
            const Node& node = *paragraph.GetChildNode(run);
            // A run's start counts from its paragraph, as text does.
            runs += (run > 0 ? "|" : "") + text.substr(node.GetStart(), node.GetSize());
        }
        paragraphs.push_back(runs);
    }
    return paragraphs;
}

// All paragraphs but the last get their break for certain. Format 0 lets the text join the Story's
// runs, and another one keeps it apart.
ContentNode* MakeContent(const std::vector<std::u16string>& texts, bool lastComplete,
                         int runFormat = 0) {
    auto* content = new ContentNode(2, -1);
    for (size_t i = 0; i < texts.size(); ++i)
        content->AppendChildNode(
            MakeParagraph(texts[i], i + 1 < texts.size() || lastComplete, runFormat));
    return content;
}

// A body with a section that holds the paragraphs "abcd" and "efgh", and one behind it.
struct Story {
    Story() {
        body.AppendChildNode(section);
        section->AppendChildNode(MakeParagraph(u"abcd", true));
        section->AppendChildNode(MakeParagraph(u"efgh", true));
        auto* next = new BlockNode(NODE_SECTION);
        next->AppendChildNode(MakeParagraph(u"z", true));
        body.AppendChildNode(next);
    }

    ParagraphNode* GetParagraph(int index) const {
        return static_cast<ParagraphNode*>(section->GetChildNode(index));
    }

    BlockNode body{NODE_BODY};
    BlockNode* section = new BlockNode(NODE_SECTION);
};

}  // namespace

TEST(NodeUtilsTest, BuildsParagraphs) {
    const std::unique_ptr<ParagraphNode> paragraph(
        NodeUtils::CreateParagraphNode(u"ab", false, 1, 7));
    EXPECT_EQ(paragraph->GetFormatIndex(), 7);
    EXPECT_FALSE(NodeUtils::IsParagraphComplete(*paragraph));
    // "c" has the format of "ab" and joins its run; "d" has another and starts one, so the
    // paragraph ends up with five runs.
    NodeUtils::AppendTextNode(*paragraph, u"c", nullptr, 1);
    NodeUtils::AppendTextNode(*paragraph, u"d", nullptr, 2);
    NodeUtils::AppendTabNode(*paragraph, nullptr, 2);
    NodeUtils::AppendLineBreakNode(*paragraph, nullptr, NodeValue::CLEAR_ALL, 2);
    EXPECT_FALSE(NodeUtils::IsParagraphComplete(*paragraph));
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 3);
    EXPECT_TRUE(NodeUtils::IsParagraphComplete(*paragraph));

    EXPECT_EQ(NodeUtils::GetParagraphTextForDebug(*paragraph), "abcd\t\v\n");
    EXPECT_EQ(FindInconsistency(*paragraph), "");
    std::vector<std::pair<int, int>> runs;
    for (int i = 0; i < paragraph->GetChildCount(); ++i)
        runs.emplace_back(paragraph->GetChildNode(i)->GetNodeType(),
                          paragraph->GetChildNode(i)->GetFormatIndex());
    // The types 14, 16, 18 and 19 are text, tab, line break and paragraph break.
    EXPECT_THAT(runs, ElementsAre(std::pair(14, 1), std::pair(14, 2), std::pair(16, 2),
                                  std::pair(18, 2), std::pair(19, 3)));

    // An empty text still gets a run of its own in front of the break: two children, one
    // character.
    const std::unique_ptr<ParagraphNode> empty(NodeUtils::CreateParagraphNode(u"", true, 0, 0));
    EXPECT_EQ(empty->GetChildCount(), 2);
    EXPECT_EQ(empty->GetSize(), 1u);
    const std::unique_ptr<ParagraphNode> bare(NodeUtils::CreateParagraphNode(false, 0, 0));
    EXPECT_EQ(bare->GetChildCount(), 0);
    EXPECT_FALSE(NodeUtils::IsParagraphComplete(*bare));
}

TEST(NodeUtilsTest, DebugTextIsAlwaysValidUtf8) {
    const std::unique_ptr<ParagraphNode> paragraph(
        NodeUtils::CreateParagraphNode(u"\u00E9\U0001F600\xDC00z\xD83D", false, 0, 0));
    EXPECT_EQ(NodeUtils::GetParagraphTextForDebug(*paragraph), "\u00E9\U0001F600\uFFFDz\uFFFD");
}

TEST(NodeUtilsTest, InsertsParagraphs) {
    const struct {
        std::u16string text;
        bool complete;
        int runFormat;
        // Counted from the section's start. In front of the break at 4, a complete "XY" leaves a
        // paragraph behind it that is just "$".
        int offset;
        std::vector<std::string> expected;
    } cases[] = {
        {u"XY", true, 0, 0, {"XY|$", "abcd|$", "efgh|$"}},
        {u"XY", true, 0, 2, {"abXY|$", "cd|$", "efgh|$"}},
        {u"XY", true, 1, 2, {"ab|XY|$", "cd|$", "efgh|$"}},
        {u"XY", true, 1, 4, {"abcd|XY|$", "$", "efgh|$"}},
        {u"XY", false, 0, 2, {"abXYcd|$", "efgh|$"}},
        {u"XY", false, 1, 2, {"ab|XY|cd|$", "efgh|$"}},
        {u"XY", false, 1, 0, {"XY|abcd|$", "efgh|$"}},
    };
    for (const auto& c : cases) {
        Story story;
        // At 2 the paragraph is cut: an open "XY" is followed by "cd" in the same paragraph, while
        // a complete one keeps its break and "cd" becomes the next.
        NodeUtils::InsertParagraphIntoParent(
            *story.section, MakeParagraph(c.text, c.complete, c.runFormat), 0, c.offset, nullptr);
        EXPECT_EQ(Describe(*story.section), c.expected);
    }
    Story story;
    NodeUtils::InsertParagraphIntoParent(*story.section, nullptr, 0, 0, nullptr);
    EXPECT_EQ(story.section->GetChildCount(), 2);
}

TEST(NodeUtilsTest, InsertsContent) {
    const struct {
        std::vector<std::u16string> texts;
        bool lastComplete;
        // The paragraph that holds the offset: 7 lies in the second, at 5 + 2, so "efgh" is cut
        // into "ef" and "gh".
        int index;
        int offset;
        std::vector<std::string> expected;
    } cases[] = {
        {{u"X"}, false, 0, 2, {"ab|X|cd|$", "efgh|$"}},
        {{u"X", u"Y"}, true, 1, 5, {"abcd|$", "X|$", "Y|$", "efgh|$"}},
        {{u"X", u"Y", u"Z"}, false, 0, 0, {"X|$", "Y|$", "Z|abcd|$", "efgh|$"}},
        {{u"X", u"Y"}, true, 1, 7, {"abcd|$", "ef|X|$", "Y|$", "gh|$"}},
        {{u"X", u"Y"}, false, 1, 7, {"abcd|$", "ef|X|$", "Y|gh|$"}},
    };
    for (const auto& c : cases) {
        Story story;
        NodeUtils::InsertContentIntoParent(*story.section, MakeContent(c.texts, c.lastComplete, 1),
                                           c.index, c.offset, nullptr);
        EXPECT_EQ(Describe(*story.section), c.expected);
    }

    Story story;
    ContentNode empty(2, -1);
    NodeUtils::InsertContentIntoParent(*story.section, &empty, 0, 0, nullptr);
    EXPECT_EQ(story.section->GetChildCount(), 2);
}

// Bookmarks hold on to runs; none may be left on a run that a seam has swallowed.
TEST(NodeUtilsTest, PositionsFollowInsertedContent) {
    class Follower : public INodeChangeListener {
    public:
        void OnNodeJoined(Node* a, Node* b) override { range.UpdateForNodeJoined(a, b); }
        void OnNodeJoinedMyLeft(Node* a, Node* b) override {
            range.UpdateForNodeJoinedMyLeft(a, b);
        }
        void OnNodeSplitted(Node* a, Node* b, Node* c) override {
            range.UpdateForNodeSplitted(a, b, c);
        }
        void OnNodeExtracted(Node* a, Node* b) override { range.UpdateForNodeExtracted(a, b); }
        NodeRange range;
    };

    for (bool lastComplete : {false, true}) {
        Story story;
        Follower follower;
        NodeChangeListeners listeners{&follower};
        // "b" to "c", around the cut.
        NodeUtils::MakeNodeRange(story.body, 1, 3, follower.range);
        // The pasted format equals the Story's, so "X" merges with "ab" and an open "Y" with "cd".
        NodeUtils::InsertContentIntoParent(*story.section, MakeContent({u"X", u"Y"}, lastComplete),
                                           0, 2, &listeners);
        EXPECT_EQ(Describe(*story.section).front(), "abX|$");
        EXPECT_EQ(follower.range.GetStart(), 1);
        // Behind "abX$" comes "Ycd$" with the end of "c" at 4 + 2 = 6, or "Y$" and "cd$" with it
        // at 6 + 1 = 7.
        EXPECT_EQ(follower.range.GetEnd(), lastComplete ? 7 : 6);
    }
}

TEST(NodeUtilsTest, SplitsParagraphs) {
    Story story;
    ParagraphNode* paragraph = story.GetParagraph(0);
    NodeUtils::SplitParagraph(*story.section, 0, *paragraph, 2);
    // The given node keeps the back half and moves to index 1; the front half goes into a new one
    // before it, with a new break.
    EXPECT_EQ(story.GetParagraph(1), paragraph);
    EXPECT_EQ(story.GetParagraph(0)->GetChildNode(1)->GetFormatIndex(), 0);

    // SplitParagraph leaves this to its caller: the new break adds one character, so the section
    // grows from 10 to 11, its three children get new starts, and the section behind moves along.
    story.section->IncreaseSize(1);
    NodeUtils::ResetChildrenStart(*story.section, 0, 3);
    story.body.UpdateSizeAndStartOfRightSideChildren(1, story.section, false);
    EXPECT_THAT(Describe(*story.section), ElementsAre("ab|$", "cd|$", "efgh|$"));
}

TEST(NodeUtilsTest, RunsGoInAndOutOfTheBareChildList) {
    Story story;
    ParagraphNode& paragraph = *story.GetParagraph(0);
    NodeChangeRecorder recorder;
    EXPECT_TRUE(NodeUtils::SplitParagraphRun(paragraph, 1, &recorder.list));
    EXPECT_EQ(recorder.calls.size(), 1u);
    // There is a seam at 1 already, and another at 4 where the break begins, so nothing is cut.
    EXPECT_FALSE(NodeUtils::SplitParagraphRun(paragraph, 1, &recorder.list));
    EXPECT_FALSE(NodeUtils::ConfirmParagraphTextRunSplitted(paragraph, 4));

    const std::unique_ptr<TextNode> run(new TextNode(3, 0));
    // The paragraph gets a plain pointer, while the unique_ptr remains the owner; ClearTextNode
    // therefore has to take the run out again before it goes.
    NodeUtils::InsertTextNode(paragraph, 1, run.get());
    EXPECT_EQ(run->GetParent(), &paragraph);
    EXPECT_EQ(paragraph.GetChildNode(1), run.get());
    NodeUtils::ClearTextNode(paragraph, 1);
    NodeUtils::InsertTextNode(paragraph, -1, run.get());
    NodeUtils::ClearTextNode(paragraph, -1);
    EXPECT_THAT(Describe(*story.section), ElementsAre("a|bcd|$", "efgh|$"));
}

TEST(NodeUtilsTest, FindsItsWayInTheTree) {
    BlockNode body(NODE_BODY);
    auto* section = new BlockNode(NODE_SECTION);
    body.AppendChildNode(section);
    section->AppendChildNode(MakeParagraph(u"ab", true));
    section->AppendChildNode(MakeTable({{u"c", u"d"}, {u"e", u"f"}}));
    // The root's own start must not count, so that the cell below is at 8 and not at 58.
    body.SetStart(50);

    // The text is ab$c$d$$e$f$$, and offset 8 is the "e".
    Node* run = body.GetChildNode(8, NODE_NONE);
    CompositeNode* cell = NodeUtils::GetParentMatchedType(NODE_CELL, run);
    ASSERT_TRUE(cell);
    EXPECT_EQ(TextOf(*cell), "e$");
    EXPECT_EQ(NodeUtils::GetAbsStart(*cell), 8);
    EXPECT_EQ(NodeUtils::GetAbsStart(*cell->GetParent(), *cell), 0);
    EXPECT_EQ(NodeUtils::GetAbsStart(*cell, *cell), 0);
    EXPECT_EQ(NodeUtils::GetAbsStart(body), 0);
    EXPECT_EQ(NodeUtils::GetRootNode(*run), &body);
    // The top is the nearest cell, the node itself included, or else the root.
    EXPECT_EQ(NodeUtils::GetTopNode(*run), cell);
    EXPECT_EQ(NodeUtils::GetTopNode(*cell), cell);
    EXPECT_EQ(NodeUtils::GetTopNode(*section), &body);
    // Paragraph, cell, row, table, section and body lie above the run.
    EXPECT_EQ(NodeUtils::GetDepth(run), 6);
    EXPECT_EQ(NodeUtils::GetDepth(&body), 0);
    EXPECT_EQ(NodeUtils::GetIndexInParent(*cell->GetParent()), 1);
    EXPECT_EQ(NodeUtils::GetIndexInParent(body), 0);
    // The search begins above the node, unlike CheckAncestor, which takes a node as its own
    // ancestor.
    EXPECT_EQ(NodeUtils::GetParentMatchedType(NODE_CELL, cell), nullptr);
    EXPECT_EQ(NodeUtils::GetParentMatchedType(NODE_CELL, nullptr), nullptr);
    EXPECT_TRUE(NodeUtils::CheckAncestor(run, section));
    EXPECT_TRUE(NodeUtils::CheckAncestor(cell, cell));
    EXPECT_FALSE(NodeUtils::CheckAncestor(section, cell));
    EXPECT_FALSE(NodeUtils::CheckAncestor(run, nullptr));
    EXPECT_FALSE(NodeUtils::CheckAncestor(nullptr, nullptr));

    // An empty neighbour starts at the same offset.
    auto* empty = new BlockNode(NODE_CELL);
    // The empty cell and the table behind it both start at 3, so an index worked out from the
    // offset alone could be wrong.
    section->InsertChildNode(empty, 1);
    EXPECT_EQ(NodeUtils::GetIndexInParent(*empty), 1);
}

TEST(NodeUtilsTest, SearchesParagraphsOfAList) {
    Story story;
    qro_common::GapBuffer<ParagraphNode*> list;
    EXPECT_EQ(NodeUtils::SearchParagraphRangeIndex(list, 3), -1);
    EXPECT_EQ(NodeUtils::SearchParagraphIndex(list, *story.GetParagraph(0)), -1);

    // The list starts with the second paragraph, so offsets 0 to 4 lie before its first entry and
    // give -1.
    list.Append(story.GetParagraph(1));
    EXPECT_EQ(NodeUtils::SearchParagraphIndex(list, *story.GetParagraph(0)), -1);
    EXPECT_EQ(NodeUtils::SearchParagraphIndex(list, *story.GetParagraph(1)), 0);
    list.Append(static_cast<ParagraphNode*>(story.body.GetChildNode(10, NODE_PARAGRAPH)));
    const int expected[] = {-1, -1, -1, -1, -1, 0, 0, 0, 0, 0, 1, 1, 1};
    for (int offset = 0; offset < 13; ++offset)
        EXPECT_EQ(NodeUtils::SearchParagraphRangeIndex(list, offset), expected[offset]) << offset;
}

TEST(NodeUtilsTest, AnchorsRangesOnRuns) {
    Story story;
    const Node* first = story.GetParagraph(0)->GetChildNode(0);
    const Node* mark = story.GetParagraph(0)->GetChildNode(1);
    const struct {
        int start, end;
        const Node *startNode, *endNode;
        // The markers for a node's start and end are -1 and -2. At a seam the start goes to the
        // run that begins there and the end to the one that ends there: 4 to 5 starts on the
        // break, 0 to 4 ends on the text.
        int startOffset, endOffset;
    } cases[] = {
        {0, 0, first, first, -1, -1}, {2, 2, first, first, 2, 2}, {0, 4, first, first, -1, -2},
        {1, 3, first, first, 1, 3},   {1, 5, first, mark, 1, -2}, {4, 5, mark, mark, -1, -2},
    };
    for (const auto& c : cases) {
        const std::unique_ptr<NodeRange> range(
            NodeUtils::CreateNodeRange(story.body, c.start, c.end));
        EXPECT_EQ(range->GetStartNode(), c.startNode);
        EXPECT_EQ(range->GetEndNode(), c.endNode);
        EXPECT_EQ(range->GetStartNodePos()->GetOffset(), c.startOffset);
        EXPECT_EQ(range->GetEndNodePos()->GetOffset(), c.endOffset);
    }

    NodeRange range;
    // An end past the text is cut back to 12.
    NodeUtils::MakeNodeRange(story.body, 6, 1000, range);
    EXPECT_EQ(range.GetStart(), 6);
    EXPECT_EQ(range.GetEnd(), 12);
    // A missing start and a start at the end of the text leave the range with its old values.
    NodeUtils::MakeNodeRange(story.body, NodePosition::NO_POSITION, 2, range);
    NodeUtils::MakeNodeRange(story.body, 12, 12, range);
    EXPECT_EQ(range.GetStart(), 6);
}

TEST(NodeUtilsTest, WritesDebugOutput) {
    std::ostringstream out;
    // Two spaces for a level; a negative one writes nothing.
    NodeUtils::AppendIndent(out, 3);
    NodeUtils::AppendIndent(out, -1);
    EXPECT_EQ(out.str(), "      ");
    EXPECT_STREQ(NodeUtils::GetNodeName(35), "NODE_RUN_BINDATA");
    EXPECT_STREQ(NodeUtils::GetNodeName(0), "NODE_NONE");
}
