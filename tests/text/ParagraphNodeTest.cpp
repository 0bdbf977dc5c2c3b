/*
 * Checks how a paragraph's runs are appended, split, joined, extracted and inserted, and that they
 * stay in step with its text. Build turns a short string into nodes and characters, an operation
 * changes them, and Describe turns the result back into a string after a consistency check. Where
 * the exact steps matter, a NodeChangeRecorder is given names for the runs and its log is compared
 * too. Nodes and characters are added separately, so code that adds runs must also supply the
 * matching text.
 */
#include "text/nodes/ParagraphNode.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/NodeChangeRecorder.h"
#include "support/StoryNodes.h"
#include "text/nodes/ParagraphBreakNode.h"
#include "text/nodes/TabNode.h"
#include "text/nodes/TextNode.h"

using namespace qro_text;
using namespace test_support;
using testing::ElementsAre;

namespace {

// Builds a paragraph from its text: a tab and a line feed become their nodes, lower-case letters
// runs of format 0, capitals runs of format 1, and "." starts a new run of the same format.
std::unique_ptr<ParagraphNode> Build(std::u16string_view source) {
    auto paragraph = std::make_unique<ParagraphNode>(4, 2, 5);
    bool newRun = false;
    for (char16_t unit : source) {
        if (unit == u'.') {
            newRun = true;
            continue;
        }
        Node* node = nullptr;
        if (unit == TabNode::GetTabCharacter())
            node = new TabNode(0);
        else if (unit == ParagraphBreakNode::GetParagraphBreakCharacter())
            node = new ParagraphBreakNode(0);
        else
            node = new TextNode(1, unit < u'a' ? 1 : 0);
        // Append may merge the node into an equal run before it, while AppendChildNode keeps it
        // apart: "ab.cd" gives two runs of two units, "abcd" one of four.
        if (newRun)
            paragraph->AppendChildNode(node);
        else
            paragraph->Append(node, nullptr);
        newRun = false;
        paragraph->GetText().Append(unit);
    }
    return paragraph;
}

// The runs in the notation of Build, with "." between all of them.
std::string Describe(const ParagraphNode& paragraph) {
    // A fault is reported without stopping, so the string is still built and compared.
    EXPECT_EQ(FindInconsistency(paragraph), "");
    std::string runs;
    for (int i = 0; i < paragraph.GetChildCount(); ++i) {
        const Node* run = paragraph.GetChildNode(i);
        runs += i > 0 ? "." : "";
        for (uint64_t at = 0; at < run->GetSize(); ++at) {
            const char16_t unit = paragraph.GetText()[run->GetStart() + static_cast<int>(at)];
            runs += unit == 9 ? '>' : unit == 10 ? '$' : static_cast<char>(unit);
        }
    }
    return runs;
}

// Names are tied to node addresses, so they follow a run when its index changes. A node created
// later has none and is logged as "?".
void NameRuns(const ParagraphNode& paragraph, const std::string& prefix,
              NodeChangeRecorder& recorder) {
    for (int i = 0; i < paragraph.GetChildCount(); ++i)
        recorder.names[paragraph.GetChildNode(i)] = prefix + std::to_string(i);
}

TEST(ParagraphNodeTest, AppendedRunsMergeAndGrowTheStory) {
    BlockNode cell(NODE_CELL);
    cell.AppendChildNode(MakeParagraph(u"ab", false));
    cell.AppendChildNode(MakeParagraph(u"next", true));
    auto* paragraph = static_cast<ParagraphNode*>(cell.GetChildNode(0));
    NodeChangeRecorder recorder;
    NameRuns(*paragraph, "run", recorder);
    // The node announces three units before the text has them, then the characters are added at
    // the end. Format 0 merges into run0 and format 1 becomes a second run, so the capitals don't
    // show the format here.
    for (int format : {0, 1}) {
        ASSERT_TRUE(paragraph->Append(new TextNode(3, format), &recorder.list));
        paragraph->GetText().SetPoint(paragraph->GetText().Size());
        paragraph->GetText().InsertItems(u"XYZ", 3);
    }
    EXPECT_EQ(Describe(*paragraph), "abXYZ.XYZ");
    EXPECT_EQ(FindInconsistency(cell), "");
    EXPECT_THAT(recorder.calls, ElementsAre("joined ? into run0"));

    ParagraphNode other(1, 1, 0);
    EXPECT_FALSE(paragraph->AppendSelf(&other, nullptr));
}

TEST(ParagraphNodeTest, SplitsAndJoins) {
    // At 2, "abcd" is cut inside a run and "abCD" between two, while 0 and 5 leave one side with
    // no runs and so nothing to join.
    struct {
        const char16_t* source;
        int position;
        const char* left;
        const char* right;
    } const cases[] = {
        {u"abcd\n", 0, "", "abcd.$"},
        {u"abcd\n", 2, "ab", "cd.$"},
        {u"abCD\n", 2, "ab", "CD.$"},
        {u"ab\t\n", 3, "ab.>", "$"},
        {u"abCD\n", 5, "abCD.$", ""},
    };
    for (const auto& test : cases) {
        auto left = Build(test.source);
        std::unique_ptr<ParagraphNode> right(left->Create());
        const std::string whole = Describe(*left);
        left->Split(test.position, right.get(), nullptr);
        EXPECT_EQ(right->GetStart(), test.position);
        EXPECT_EQ(Describe(*right), test.right);
        if (test.position < 5)
            EXPECT_EQ(Describe(*left), test.left);
        if (right->GetChildCount() == 0 || left->GetChildCount() == 0)
            continue;
        // Join takes all children from the right half, so both halves are cloned first to try the
        // same join from the other side.
        std::unique_ptr<ParagraphNode> leftCopy(left->Clone());
        std::unique_ptr<ParagraphNode> rightCopy(right->Clone());
        EXPECT_TRUE(left->CanJoin(right.get()));
        EXPECT_FALSE(right->CanJoin(left.get()));
        left->Join(right.get(), nullptr);
        EXPECT_EQ(Describe(*left), whole);
        rightCopy->JoinMyLeft(leftCopy.get(), nullptr);
        EXPECT_EQ(Describe(*rightCopy), whole);
        EXPECT_EQ(right->GetChildCount(), 0);
    }
}

TEST(ParagraphNodeTest, ExtractsAndCopiesRanges) {
    // The log shows the order of work: runs are split where a border falls inside them, taken out
    // from last to first, and then equal neighbours of the gap merge. For "abcd" with start 1 and
    // length 2, "a" and "bcd" arise, then "bc" and "d"; "bc" leaves and "d" joins run0 to give
    // "ad". In the last two rows one side of the gap is empty, so no join follows.
    struct {
        const char16_t* source;
        int start;
        int length;
        const char* piece;
        const char* rest;
        std::vector<std::string> calls;
    } const cases[] = {
        {u"ab\tcd\n", 2, 1, ">", "abcd.$",
         {"extracted run1 before run2", "joined run2 into run0"}},
        {u"abcd\n", 1, 2, "bc", "ad.$",
         {"split run0 at 1, rest 3", "split ? at 2, rest 1", "extracted ? before ?",
          "joined ? into run0"}},
        {u"abCDef\n", 1, 4, "b.CD.e", "af.$",
         {"split run0 at 1, rest 1", "split run2 at 1, rest 1", "extracted run2 before ?",
          "extracted run1 before ?", "extracted ? before ?", "joined ? into run0"}},
        {u"abCD\n", 3, 2, "D.$", "ab.C",
         {"split run1 at 1, rest 1", "extracted run2 before none", "extracted ? before none"}},
        {u"abCD\n", 0, 3, "ab.C", "D.$",
         {"split run1 at 1, rest 1", "extracted run1 before ?", "extracted run0 before ?"}},
    };
    for (const auto& test : cases) {
        auto paragraph = Build(test.source);
        // The copy is made before the extraction, so a copy that altered the paragraph would show
        // in the results below.
        std::unique_ptr<ParagraphNode> copy(paragraph->Copy(test.start, test.length));
        EXPECT_EQ(Describe(*copy), test.piece);
        NodeChangeRecorder recorder;
        NameRuns(*paragraph, "run", recorder);
        int depth = 3;
        std::unique_ptr<ParagraphNode> piece(
            paragraph->Extract(test.start, test.length, depth, &recorder.list));
        EXPECT_EQ(Describe(*piece), test.piece);
        EXPECT_EQ(Describe(*paragraph), test.rest);
        EXPECT_EQ(recorder.calls, test.calls) << test.piece;
        EXPECT_EQ(piece->GetFormatIndex(), 5);
        EXPECT_EQ(depth, 3);
    }
}

TEST(ParagraphNodeTest, SplitsRunsAndMergesThemAgain) {
    auto paragraph = Build(u"abcdEF\t\n");
    NodeChangeRecorder recorder;
    NameRuns(*paragraph, "run", recorder);
    // These are borders of runs: "abcd" ends at 4, "EF" at 6, the tab at 7 and the line feed at 8.
    // Nothing is left to cut there, so no split may be logged either.
    for (int position : {0, 4, 6, 7, 8})
        EXPECT_FALSE(paragraph->SplitRun(position, &recorder.list)) << position;
    EXPECT_TRUE(paragraph->SplitRun(1, &recorder.list));
    EXPECT_TRUE(paragraph->SplitRun(3, &recorder.list));
    EXPECT_EQ(Describe(*paragraph), "a.bc.d.EF.>.$");
    // The splits made unnamed nodes, so part0 is now "a", part1 "bc" and part2 "d". The log has
    // "d" going into "bc" before that goes into "a"; "EF" stays apart because its format differs.
    NameRuns(*paragraph, "part", recorder);
    paragraph->ConfirmTextRunJoin(1, &recorder.list);
    paragraph->ConfirmTextRunJoin(1, &recorder.list);
    EXPECT_EQ(Describe(*paragraph), "abcd.EF.>.$");
    EXPECT_THAT(recorder.calls,
                ElementsAre("split run0 at 1, rest 3", "split ? at 2, rest 1",
                            "joined part2 into part1", "joined part1 into part0"));
}

TEST(ParagraphNodeTest, TakesInRunsOfAnotherParagraph) {
    // "xy" between "ab" and "cd" closes all three into one run. When several runs go in, the first
    // can merge to the left and the last to the right, as in "abx.Y.zcd", while tabs stay single.
    struct {
        const char16_t* target;
        const char16_t* source;
        int position;
        const char* result;
    } const cases[] = {
        {u"ab.cd\n", u"xy", 2, "abxycd.$"},
        {u"abCD\n", u"xy", 2, "abxy.CD.$"},
        {u"abCD\n", u"XY", 2, "ab.XYCD.$"},
        {u"ABcd\n", u"xy", 0, "xy.AB.cd.$"},
        {u"abCD\n", u"xy", 0, "xyab.CD.$"},
        {u"abCD", u"XY", 2, "ab.XY.CD"},
        {u"ab\tCD\n", u"\t", 3, "ab.>.>.CD.$"},
        {u"ab.cd\n", u"xYz", 2, "abx.Y.zcd.$"},
        {u"ab.cd\n", u"xz\tv", 2, "abxz.>.vcd.$"},
        {u"ab.cd\n", u"x\tZ", 2, "abx.>.Z.cd.$"},
        {u"abCD\n", u"XyZ", 2, "ab.X.y.ZCD.$"},
        {u"ab\n", u"cD", 2, "abc.D.$"},
        {u"\n", u"xYz", 0, "x.Y.z.$"},
    };
    for (const auto& test : cases) {
        BlockNode cell(NODE_CELL);
        auto* target = Build(test.target).release();
        cell.AppendChildNode(target);
        cell.AppendChildNode(MakeParagraph(u"next", true));
        auto source = Build(test.source);
        const int count = source->GetChildCount();
        target->GetText().SetPoint(test.position);
        // The characters go in first because the calls below add only runs, and Describe reads the
        // text at the runs' offsets.
        target->GetText().InsertItems(source->GetText(), 0, source->GetText().Size());
        if (target->GetChildCount() == 1)
            target->InsertRunsDirectly(*source, 0, count, test.position);
        else if (count == 1)
            target->InsertRun(*source, test.position);
        else
            target->_InsertRuns(*source, 0, count, test.position);
        source->EmptyChildren();
        EXPECT_EQ(Describe(*target), test.result);
        EXPECT_EQ(FindInconsistency(cell), "") << test.result;
    }
}

} // namespace
