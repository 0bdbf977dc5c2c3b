/*
 * Checks the math nodes of a paragraph on three sides: what a copy and a newly created node take
 * over, when neighbouring text is joined, and which positions a container covers. Containers and
 * text lie in one flat sequence inside a ParagraphNode, and a container's span tells how many of
 * the positions after it belong to it. Nodes must therefore be appended in reading order, outer
 * container first. MathContent turns the spans back into nested items with a start and an
 * exclusive end.
 */
#include <gtest/gtest.h>

#include <memory>

#include "math/model/MathAccNode.h"
#include "math/model/MathBarNode.h"
#include "math/model/MathBorderBoxNode.h"
#include "math/model/MathBoxNode.h"
#include "math/model/MathContent.h"
#include "math/model/MathDNode.h"
#include "math/model/MathEqArrNode.h"
#include "math/model/MathFNode.h"
#include "math/model/MathGroupChrNode.h"
#include "math/model/MathMNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathParaNode.h"
#include "math/model/MathPhantNode.h"
#include "math/model/MathPlainNodes.h"
#include "math/model/MathRadNode.h"
#include "math/model/MathSSubSupNode.h"
#include "math/model/MathTextNode.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

using namespace qro_math;
using qro_text::ParagraphNode;

namespace {

// The returned pointer is the very node that was appended, so a test can still change its span
// while it stands in the paragraph.
MathContainerNode* Add(ParagraphNode& paragraph, MathContainerNode* node, int span) {
    node->SetSpan(span);
    NodeUtils::AppendMathContainerNode(paragraph, node);
    return node;
}

}  // namespace

TEST(MathNodesTest, CopiesKeepPropertiesAndNewNodesOnlyTheFormat) {
    MathMNode matrix(7);
    matrix.SetRowSpace(300);
    matrix.SetSpan(5);
    matrix.AddMcPr({2, MathValue::COLUMN_RIGHT});

    const std::unique_ptr<MathContainerNode> clone(matrix.Clone());
    // The cast to a reference throws if the copy has another type, which fails the test without a
    // separate check.
    const auto& copy = dynamic_cast<MathMNode&>(*clone);
    EXPECT_EQ(copy.GetRowSpace(), 300);
    EXPECT_EQ(copy.GetSpan(), 5);
    EXPECT_EQ(copy.GetMcPrs().at(0).justification, MathValue::COLUMN_RIGHT);

    const std::unique_ptr<MathContainerNode> fresh(matrix.Create());
    EXPECT_EQ(fresh->GetNodeType(), qro_text::NODE_RUN_MATH_M);
    EXPECT_EQ(fresh->GetFormatIndex(), 7);
    // A created node shares type and format index 7 with its model, but its span is back at -1
    // rather than 5 and its column list is empty.
    EXPECT_EQ(fresh->GetSpan(), -1);
    EXPECT_TRUE(dynamic_cast<MathMNode&>(*fresh).GetMcPrs().empty());
}

TEST(MathNodesTest, TextJoinsOnlyTextOfTheSameFormats) {
    ParagraphNode paragraph(8, 8, -1);
    // Only "a" and "b" agree in both numbers, so they become one node. "c" differs in the last
    // number, "d" in the first, and "e" is plain text although it shares the 4. That leaves four
    // children with 2 + 1 + 1 + 1 = 5 characters.
    NodeUtils::AppendMathTextNode(paragraph, u"a", nullptr, 1, 2);
    NodeUtils::AppendMathTextNode(paragraph, u"b", nullptr, 1, 2);
    NodeUtils::AppendMathTextNode(paragraph, u"c", nullptr, 1, 3);
    NodeUtils::AppendMathTextNode(paragraph, u"d", nullptr, 4, 3);
    NodeUtils::AppendTextNode(paragraph, u"e", nullptr, 4);

    ASSERT_EQ(paragraph.GetChildCount(), 4);
    EXPECT_EQ(paragraph.GetChildNode(0)->GetSize(), 2u);
    EXPECT_EQ(paragraph.GetSize(), 5u);
    EXPECT_EQ(paragraph.GetText().Size(), 5);

    // Splitting at 1 cuts "ab" in two, so child 1 is now "b". It must still be math text and keep
    // its math format 2.
    ASSERT_TRUE(paragraph.SplitRun(1, nullptr));
    const auto* second = dynamic_cast<MathTextNode*>(paragraph.GetChildNode(1));
    ASSERT_TRUE(second);
    EXPECT_EQ(second->GetMathRunFormatIndex(), 2);
}

// x² + 1 between two words, where the exponent and what follows are one run of text.
TEST(MathNodesTest, ContentIsFoundByPosition) {
    // The positions are: "so " 0 to 2, the zone 3, the superscript structure 4, its base 5, "x" 6,
    // the exponent 7, "2+1" 8 to 10 and the paragraph break 11.
    ParagraphNode paragraph(16, 16, -1);
    NodeUtils::AppendTextNode(paragraph, u"so ", nullptr, -1);
    MathContainerNode* zone = Add(paragraph, new MathNode(-1), 7);
    Add(paragraph, new MathSSupNode(-1), 4);
    Add(paragraph, new MathENode(-1), 1);
    NodeUtils::AppendMathTextNode(paragraph, u"x", nullptr, -1, -1);
    // Claims more than its structure holds.
    Add(paragraph, new MathSupNode(-1), 100);
    NodeUtils::AppendMathTextNode(paragraph, u"2+1", nullptr, -1, -1);
    NodeUtils::AppendParagraphBreakNode(paragraph, nullptr, -1);

    // A span doesn't count the container itself: the zone at 3 with span 7 covers 4 to 10 and ends
    // before 11.
    const MathContent::Item whole = MathContent::GetItem(paragraph, *zone);
    EXPECT_EQ(whole.start, 3);
    EXPECT_EQ(whole.end, 11);

    const auto items = MathContent::GetItems(paragraph, whole);
    ASSERT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0].container->GetNodeType(), qro_text::NODE_RUN_MATH_SSUP);
    // An item without a container stands for bare text. The structure at 4 with span 4 ends at 9,
    // which cuts the run "2+1" after the "2" and leaves "+1" as 9 to 11.
    EXPECT_EQ(items[1].container, nullptr);
    EXPECT_EQ(items[1].start, 9);
    EXPECT_EQ(items[1].end, 11);

    const auto scripts = MathContent::GetItems(paragraph, items[0]);
    ASSERT_EQ(scripts.size(), 2u);
    EXPECT_EQ(scripts[1].start, 7);
    // The exponent at 7 claims 100 positions but is cut at 9, the end of the structure around it.
    // Its content is then just the "2" at 8.
    EXPECT_EQ(scripts[1].end, 9);
    const auto exponent = MathContent::GetItems(paragraph, scripts[1]);
    ASSERT_EQ(exponent.size(), 1u);
    EXPECT_EQ(exponent[0].start, 8);
    EXPECT_EQ(exponent[0].end, 9);

    // A zone is cut as well: instead of reaching 104 it stops at 11, so that the paragraph break
    // stays outside.
    zone->SetSpan(100);
    EXPECT_EQ(MathContent::GetItem(paragraph, *zone).end, 11);
}
