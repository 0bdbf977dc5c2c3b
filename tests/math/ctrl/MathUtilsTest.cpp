/*
 * Checks that the spans of math containers follow when text in an equation is deleted and when the
 * deletion is undone. A span counts the characters that a container holds after its own mark, so
 * the zone here starts at 7. Each removal first adjusts the spans, then takes the character out;
 * the way back inserts the character first and then undoes the change of the spans.
 */
#include "math/ctrl/MathUtils.h"

#include <gtest/gtest.h>

#include "math/ctrl/UpdateMathContainerForDeletionEdit.h"
#include "math/model/MathPlainNodes.h"
#include "support/EquationWriter.h"
#include "support/StoryNodes.h"
#include "text/nodes/TabNode.h"

using namespace qro_math;
using qro_math_ctrl::MathUtils;
using qro_text::ParagraphNode;

// x², a tab and y in a second paragraph: y is removed, then the tab, and both come back. The
// exponent ends where the tab begins.
TEST(MathUtilsTest, SpansFollowARemovalAndItsUndo) {
    test_support::BlockNode root(qro_text::NODE_CELL);
    root.AppendChildNode(test_support::MakeParagraph(u"before", true));
    auto* paragraph = new ParagraphNode(8, 8, -1);
    test_support::EquationWriter equation(*paragraph);
    const MathNode& zone = equation.Begin<MathNode>();
    const MathSSupNode& power = equation.Begin<MathSSupNode>();
    equation.Add<MathENode>(u"x");
    const MathSupNode& exponent = equation.Begin<MathSupNode>();
    equation.AddText(u"2");
    equation.End();
    equation.End();
    NodeUtils::AppendTabNode(*paragraph, nullptr, -1);
    equation.AddText(u"y");
    equation.End();
    root.AppendChildNode(paragraph);

    // Offsets 0 to 5 hold the marks of zone, power and base, then x, the mark of the exponent and
    // 2, which puts the tab at 6 and y at 7.
    const int tab = paragraph->GetStart() + 6;
    const struct {
        int position;
        int spanOfZone;
    } removals[] = {{tab + 1, 6}, {tab, 5}};
    std::vector<std::unique_ptr<qro_math_ctrl::UpdateMathContainerForDeletionEdit>> edits;
    std::vector<std::unique_ptr<qro_text::CompositeNode>> removed;
    ASSERT_EQ(zone.GetSpan(), 7);
    for (const auto& [position, spanOfZone] : removals) {
        // The position names a character that is still in the text, so this call has to come
        // before Extract.
        const int count = MathUtils::UpdateMathContainerForDeletion(root, position, 1);
        EXPECT_EQ(count, 1);
        edits.push_back(std::make_unique<qro_math_ctrl::UpdateMathContainerForDeletionEdit>(
            root, position, 1, count));
        int depth = 0;
        removed.emplace_back(
            paragraph->Extract(position - paragraph->GetStart(), 1, depth, nullptr));
        EXPECT_EQ(zone.GetSpan(), spanOfZone);
    }
    // The tab has to return first: with only six characters left, offset 7 for y lies beyond the
    // end of the paragraph.
    for (int index = 1; index >= 0; --index) {
        auto& runs = static_cast<ParagraphNode&>(*removed[index]);
        NodeUtils::InsertRunIntoParagraph(
            *paragraph, runs, removals[index].position - paragraph->GetStart(), nullptr);
        runs.EmptyChildren();
        edits[index]->Undo();
    }
    EXPECT_EQ(zone.GetSpan(), 7);
    EXPECT_EQ(power.GetSpan(), 4);
    EXPECT_EQ(exponent.GetSpan(), 1);

    // Neither ordinary text nor what lies behind the story concerns an equation.
    EXPECT_EQ(MathUtils::UpdateMathContainerForDeletion(root, 2, 1), 0);
    EXPECT_EQ(MathUtils::UpdateMathContainerForDeletion(root, 1000, 1), 0);
}
