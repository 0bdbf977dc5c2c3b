/*
 * Checks how a tree of nodes finds, inserts, copies, cuts and moves its children while sizes and
 * starts stay right. A child's start counts from its parent, so an edit deep down has to grow the
 * nodes above and shift the ones behind. The tests build small trees, edit them and compare the
 * joined text of the leaves; FindInconsistency returns an empty string if the tree still adds up.
 * In the expected texts a paragraph's break and a row's end each show as \n.
 */
#include "text/nodes/CompositeNode.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <random>

#include "support/NodeChangeRecorder.h"
#include "support/StoryNodes.h"
#include "text/nodes/LineBreakNode.h"
#include "text/nodes/TextBoxNode.h"
#include "text/nodes/TextNode.h"

using namespace qro_text;
using namespace test_support;

namespace {

TEST(CompositeNodeTest, FindsChildrenByOffset) {
    ContentNode content(2, -1);
    EXPECT_EQ(content.GetChildIndex(0), -1);
    EXPECT_EQ(content.GetChildNode(0, NODE_NONE), nullptr);
    for (const char16_t* text : {u"abc", u"", u"defg"})
        content.AppendChildNode(MakeParagraph(text, false));
    // The children cover 0 to 3, nothing, and 3 to 7. Offset 3 belongs to the third, as an empty
    // child contains no offset.
    const int expected[] = {0, 0, 0, 2, 2, 2, 2};
    for (int offset = 0; offset < 7; ++offset)
        EXPECT_EQ(content.GetChildIndex(offset), expected[offset]) << offset;
    EXPECT_EQ(content.GetChildIndex(7), -1);
    EXPECT_EQ(content.GetChildIndex(-1), -1);
    EXPECT_EQ(content.SearchChildIndex(7), 2);
    // The empty child starts where the next one does.
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(content.GetIndexOfChild(content.GetChildNode(i)), i);
}

TEST(CompositeNodeTest, FindsTheOutermostOrInnermostNodeOfAType) {
    BlockNode cell(NODE_CELL);
    BlockNode* table = MakeTable({{u"ab"}});
    auto* innerCell = static_cast<CompositeNode*>(table->GetChildNode(1, NODE_CELL));
    BlockNode* nested = MakeTable({{u"cd"}});
    // The nested table goes in front of "ab", so offset 1 is the "d" and lies in both tables.
    innerCell->InsertChildNode(nested, 0);
    cell.AppendChildNode(table);
    EXPECT_EQ(cell.GetChildNode(1, NODE_TABLE), table);
    // With false the search goes on to the deepest match instead of stopping at the outermost.
    EXPECT_EQ(cell.GetChildNode(1, NODE_TABLE, false), nested);
    EXPECT_EQ(cell.GetChildNode(1, NODE_TEXT), cell.GetChildNode(1, NODE_NONE));
    EXPECT_EQ(cell.GetChildNode(1, NODE_SECTION), nullptr);
    EXPECT_EQ(cell.GetChildNode(1, NODE_SECTION, false), nullptr);
}

TEST(CompositeNodeTest, CarriesGrowthUpFromAnEmptyCell) {
    auto table = std::unique_ptr<BlockNode>(MakeTable({{u"a", u"b"}, {u"c"}}));
    auto* row = static_cast<CompositeNode*>(table->GetChildNode(0));
    auto* cell = new BlockNode(NODE_CELL);
    row->InsertChildNode(cell, 1);
    // The refused cell dies at the end of the statement, so the row must not have kept it.
    EXPECT_FALSE(row->PutChild(std::make_unique<BlockNode>(NODE_CELL).get(), 0));
    // These 7 characters have to grow the cell, the row and the table, and move the cell of "b"
    // within the row from 2 to 9.
    cell->AppendChildNode(MakeParagraph(u"filled", true));
    EXPECT_EQ(FindInconsistency(*table), "");
    EXPECT_EQ(GetLeafText(*table), u"a\nfilled\nb\n\nc\n\n");
}

TEST(CompositeNodeTest, AppendsAtTheDeepestFittingPlace) {
    TextBoxNode box(2, -1);
    EXPECT_FALSE(box.Append(nullptr, nullptr));
    box.Append(MakeTable({{u"a"}}), nullptr);
    box.Append(MakeTable({{u"b"}}), nullptr);
    box.Append(MakeParagraph(u"c", false), nullptr);
    // The paragraph "c" has no break of its own yet and takes the node: 1 + 1 = 2 characters, and
    // no fourth child.
    box.Append(new LineBreakNode(0, NodeValue::CLEAR_ALL), nullptr);
    ASSERT_EQ(box.GetChildCount(), 3) << "two tables stay apart, the break goes into the paragraph";
    EXPECT_EQ(box.GetChildNode(2)->GetSize(), 2u);
    EXPECT_EQ(box.GetChildNode(1)->GetNodeType(), NODE_TABLE);
}

TEST(CompositeNodeTest, CopiesRanges) {
    BlockNode body(NODE_BODY);
    body.Append(MakeParagraph(u"ab", true), nullptr);
    body.Append(MakeTable({{u"cd", u"ef"}}), nullptr);
    body.Append(MakeParagraph(u"gh", true), nullptr);
    const std::u16string text = GetLeafText(body);
    // The text has 13 characters, which makes 13 * 14 / 2 = 91 ranges, among them those that start
    // in a cell and end behind the table.
    for (int start = 0; start < static_cast<int>(text.size()); ++start) {
        for (int length = 1; start + length <= static_cast<int>(text.size()); ++length) {
            std::unique_ptr<CompositeNode> copy(body.Copy(start, length));
            ASSERT_EQ(GetLeafText(*copy), text.substr(start, length)) << start << '+' << length;
            ASSERT_EQ(FindInconsistency(*copy), "") << start << '+' << length;
        }
    }
    std::unique_ptr<CompositeNode> part(body.Copy(1, 1));
    EXPECT_EQ(part->GetNodeType(), NODE_PARAGRAPH);
    EXPECT_EQ(GetLeafText(body), text);

    std::u16string collected;
    // Counted down by what is collected: from offset 1, six characters reach to the "e".
    uint64_t remaining = 6;
    body.FillContents(collected, 1, remaining);
    EXPECT_EQ(collected, u"b\ncd\ne") << "the bare test row has no text for its end";
    EXPECT_EQ(remaining, 0u);
}

TEST(CompositeNodeTest, ACutAcrossATablesEndKeepsItsLevelsAndFormats) {
    ContentNode content(2, -1);
    BlockNode* table = MakeTable({{u"a", u"bcd"}});
    content.AppendChildNode(table);
    content.AppendChildNode(MakeParagraph(u"ef", true));
    const int formats[] = {7, 8, 9};
    const int types[] = {NODE_TABLE, NODE_ROW, NODE_CELL};
    for (int i = 0; i < 3; ++i)
        content.GetChildNode(3, types[i])->SetFormatIndex(formats[i]);
    int depth = 0;
    // The text is a\nbcd\n\nef\n. Offsets 3 to 8 take the ends of the cell's paragraph and of the
    // row with them, so "b" and "f" meet.
    std::unique_ptr<CompositeNode> piece(content.Extract(3, 5, depth, nullptr));
    EXPECT_EQ(depth, 0);
    EXPECT_EQ(GetLeafText(*piece), u"cd\n\ne");
    EXPECT_EQ(GetLeafText(content), u"a\nbf\n");
    for (int i = 0; i < 3; ++i) {
        const Node* node = piece->GetChildNode(0, types[i]);
        ASSERT_TRUE(node) << types[i];
        EXPECT_EQ(node->GetFormatIndex(), formats[i]);
    }
}

TEST(CompositeNodeTest, MergesParagraphsWhereInsertedContentMeetsThem) {
    struct {
        // Counted in "abcd\nef\n": 5 is the seam between the paragraphs and 8 the end.
        int offset;
        // Each text and whether it ends its paragraph. An open last one joins what follows: a
        // complete "x" and an open "y" at 2 give "abx" and "ycd".
        std::vector<std::pair<const char16_t*, bool>> pasted;
        std::vector<std::u16string> result;
        int survivor; // where the paragraph "abcd" ends up
    } const cases[] = {
        {5, {{u"x", true}, {u"y", true}}, {u"abcd\n", u"x\n", u"y\n", u"ef\n"}, 0},
        {5, {{u"x", true}, {u"y", false}}, {u"abcd\n", u"x\n", u"yef\n"}, 0},
        {2, {{u"x", false}}, {u"abxcd\n", u"ef\n"}, 0},
        {2, {{u"x", true}}, {u"abx\n", u"cd\n", u"ef\n"}, 0},
        {2, {{u"x", true}, {u"y", false}}, {u"abx\n", u"ycd\n", u"ef\n"}, 0},
        {0, {{u"x", true}, {u"y", false}}, {u"x\n", u"yabcd\n", u"ef\n"}, 1},
        {8, {{u"x", true}}, {u"abcd\n", u"ef\n", u"x\n"}, 0},
    };
    for (const auto& test : cases) {
        BlockNode body(NODE_BODY);
        auto* paragraph = MakeParagraph(u"abcd", true);
        body.Append(paragraph, nullptr);
        body.Append(MakeParagraph(u"ef", true), nullptr);
        ContentNode content(2, -1);
        for (const auto& [text, complete] : test.pasted)
            content.Append(MakeParagraph(text, complete), nullptr);
        ASSERT_TRUE(body.Insert(test.offset, &content, 1, nullptr));
        const auto& section = static_cast<const CompositeNode&>(*body.GetChildNode(0));
        std::vector<std::u16string> result;
        for (int i = 0; i < section.GetChildCount(); ++i)
            result.push_back(GetLeafText(*section.GetChildNode(i)));
        EXPECT_EQ(result, test.result);
        // The same node, not just the same text: with "x" and an open "y" at 0 it moves to index
        // 1.
        EXPECT_EQ(section.GetChildNode(test.survivor), paragraph);
        EXPECT_EQ(FindInconsistency(body), "");
    }
}

TEST(CompositeNodeTest, RefusesContentThatFindsNoPlace) {
    BlockNode body(NODE_BODY);
    body.Append(MakeTable({{u"a"}}), nullptr);
    const std::u16string text = GetLeafText(body);
    ContentNode content(2, -1);
    EXPECT_FALSE(body.Insert(0, &content, -1, nullptr)) << "nothing to insert";
    content.Append(MakeParagraph(u"x", true), nullptr);
    // With the body as level 0, the section is 1, the table 2, the row 3 and the row's break 4; at
    // offset 0 the cell is 4 and its paragraph 5.
    EXPECT_FALSE(body.Insert(2, &content, 4, nullptr)) << "the row's end is a leaf";
    EXPECT_FALSE(body.Insert(0, &content, 5, nullptr)) << "a paragraph takes runs only";
    auto table = std::unique_ptr<BlockNode>(new BlockNode(NODE_TABLE));
    EXPECT_FALSE(table->Insert(0, &content, -1, nullptr)) << "nothing here holds paragraphs";
    EXPECT_EQ(GetLeafText(body), text);
    EXPECT_EQ(FindInconsistency(body), "");
}

TEST(CompositeNodeTest, InsertsCopiesAtAnIndex) {
    struct {
        const char16_t* pasted;
        bool complete;
        // Counts children: 2 is behind the open "cd", which then takes the "x" and its break, so
        // the count stays 2.
        int index;
        std::u16string text;
        int count;
    } const cases[] = {
        {u"x", true, 0, u"x\nab\ncd", 3},
        {u"x", false, 0, u"xab\ncd", 2},
        {u"x", true, 1, u"ab\nx\ncd", 3},
        {u"x", true, 2, u"ab\ncdx\n", 2},
    };
    for (const auto& test : cases) {
        for (bool asContent : {false, true}) {
            ContentNode holder(2, -1);
            holder.AppendChildNode(MakeParagraph(u"ab", true));
            holder.AppendChildNode(MakeParagraph(u"cd", false));
            std::unique_ptr<CompositeNode> pasted(MakeParagraph(test.pasted, test.complete));
            if (asContent) {
                auto content = std::make_unique<ContentNode>(1, -1);
                // Released first, or the assignment below would delete the paragraph that the
                // content now holds.
                content->AppendChildNode(pasted.release());
                pasted = std::move(content);
            }
            // The holder takes copies; pasted remains the test's own and is deleted after each
            // round.
            holder.InsertChildNode(test.index, pasted.get(), nullptr);
            EXPECT_EQ(GetLeafText(holder), test.text);
            EXPECT_EQ(holder.GetChildCount(), test.count);
            EXPECT_EQ(FindInconsistency(holder), "");
        }
    }
}

TEST(CompositeNodeTest, MovesChildrenBetweenNodes) {
    ContentNode source(2, -1);
    ContentNode target(2, -1);
    for (const char16_t* text : {u"a", u"bb", u"ccc"})
        source.AppendChildNode(MakeParagraph(text, true));
    target.AppendChildNode(MakeParagraph(u"x", true));
    target.AppendChildNode(MakeParagraph(u"y", true));
    // Two children from the source's index 1 go to index 1 of the target. Both nodes list them
    // until the source forgets its share, which deletes nothing.
    target.InsertChildNode(source, 1, 2, 1);
    source.ForgetChildren(1, 2);
    EXPECT_EQ(GetLeafText(target), u"x\nbb\nccc\ny\n");
    EXPECT_EQ(FindInconsistency(target), "");

    // EmptyChildren drops the list without deleting, so the child needs an owner; its parent
    // pointer stays as it was.
    std::unique_ptr<Node> detached(source.GetChildNode(0));
    source.EmptyChildren();
    EXPECT_EQ(source.GetSize(), 0u);
    EXPECT_EQ(detached->GetParent(), &source);
}

// Neighbouring edits share their shift of what follows; every start must still be right at once.
TEST(CompositeNodeTest, KeepsStartsThroughLongSeriesOfEdits) {
    constexpr int COUNT = 60;
    const struct {
        const char* name;
        // Gives a place from 0 to COUNT - 1, whatever the number of children is by then.
        std::function<int(int step, std::mt19937& random)> next;
    } walks[] = {
        {"forwards", [](int step, std::mt19937&) { return step % COUNT; }},
        {"backwards", [](int step, std::mt19937&) { return COUNT - 1 - step % COUNT; }},
        {"to and fro", [](int step, std::mt19937&) { return step % 2 == 0 ? 3 : COUNT - 4; }},
        {"at random", [](int, std::mt19937& random) { return static_cast<int>(random() % COUNT); }},
    };
    for (const auto& walk : walks) {
        // A fixed seed repeats the same edits, so a failing step can be found again.
        std::mt19937 random(7);
        BlockNode body(NODE_BODY);
        body.AppendChildNode(new BlockNode(NODE_SECTION));
        auto& section = static_cast<BlockNode&>(*body.GetChildNode(0));
        for (int i = 0; i < COUNT; ++i)
            section.AppendChildNode(MakeParagraph(u"some text", true, i % 3));
        for (int step = 0; step < 5 * COUNT; ++step) {
            const int count = section.GetChildCount();
            // Scales the place to the children there are: with 90 of them, 30 becomes 30 * 90 / 60
            // = 45. Multiplying first keeps the fraction.
            const int index = walk.next(step, random) * count / COUNT;
            const Node& child = *section.GetChildNode(index);
            const int start = child.GetStart();
            const int size = static_cast<int>(child.GetSize());
            int depth = 0;
            switch (random() % 6) {
                case 0:  // within a paragraph
                case 1: {
                    ContentNode content(1, -1);
                    content.Append(MakeParagraph(u"more", false, 1), nullptr);
                    body.Insert(start + size / 2, &content, -1, nullptr);
                    break;
                }
                case 2:  // a new one, which a copy of the whole must have as well
                    section.InsertChildNode(MakeParagraph(u"new", true), index);
                    EXPECT_EQ(FindInconsistency(*std::unique_ptr<BlockNode>(body.Clone())), "");
                    break;
                case 3:
                    section.SplitChildAt(start + size / 2, nullptr);
                    break;
                case 4:  // parts of two, which join
                    // A paragraph of 4 characters is cut from 2 to 6, over its break and into the
                    // next; one of 10 loses 5 to 9 and keeps its break.
                    delete body.Extract(start + size / 2, std::min(size, 4), depth, nullptr);
                    break;
                default:  // a whole one, which goes to another node and to the end
                    std::unique_ptr<CompositeNode> piece(
                        body.Extract(start, size, depth, nullptr));
                    section.InsertChildNode(section.GetChildCount(), piece.get(), nullptr);
            }
            // Checked after each edit, since a shift that is still pending must not show.
            ASSERT_EQ(FindInconsistency(body), "") << walk.name << ", step " << step;
        }
    }
}

TEST(CompositeNodeTest, KeepsStartsHoweverMuchTextComesAndGoes) {
    BlockNode cell(NODE_CELL);
    // Twenty-two of these pass the largest 32-bit int, 2,147,483,647, so a shift that just kept
    // adding up over the rounds would overflow; the four nodes held at most make 400 million.
    constexpr int HUGE_SIZE = 100'000'000;
    for (int round = 0; round < 50; ++round) {
        cell.InsertChildNode(new TextNode(HUGE_SIZE, -1), 0);
        if (cell.GetChildCount() <= 3)
            continue;
        // ForgetChildren leaves the size alone, so the node is deleted by hand and its size taken
        // off afterwards.
        delete cell.GetChildNode(3);
        cell.ForgetChildren(3, 1);
        cell.DecreaseSize(HUGE_SIZE);
        for (int index = 0; index < 3; ++index)
            ASSERT_EQ(cell.GetChildNode(index)->GetStart(), index * HUGE_SIZE) << round;
    }
}

} // namespace
