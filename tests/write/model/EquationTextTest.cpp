/*
 * Checks that EquationText turns a structured equation into one readable line. Each case has a
 * function that writes the equation with an EquationWriter into a fresh paragraph, between the
 * words "Take " and " now". The paragraph and then its children are passed to Follow in order, and
 * the text runs also to Append, which builds up the string. The words around the equation show
 * that it neither swallows nor disturbs its surroundings.
 */
#include "write/model/EquationText.h"

#include <gtest/gtest.h>

#include <functional>

#include "math/model/MathAccNode.h"
#include "math/model/MathDNode.h"
#include "math/model/MathFNode.h"
#include "math/model/MathMNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathPhantNode.h"
#include "math/model/MathPlainNodes.h"
#include "math/model/MathRadNode.h"
#include "math/model/MathSSubSupNode.h"
#include "support/EquationWriter.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace {

using namespace qro_math;
using test_support::EquationWriter;

// The structure around its arguments, which hold nothing but text.
template <typename Structure, typename... Arguments, typename... Texts>
Structure& Write(EquationWriter& writer, Texts... texts) {
    // Arguments are named by the caller and Texts are deduced. Both packs expand side by side, so
    // there must be one text for each argument node, and the comma fold adds them from left to
    // right. Callers use the returned reference after End to set properties such as the fraction
    // type.
    Structure& structure = writer.Begin<Structure>();
    (writer.Add<Arguments>(texts), ...);
    writer.End();
    return structure;
}

TEST(EquationTextTest, SaysTheSameInOneLine) {
    // Brackets appear only where the line would otherwise read differently: a+b over c needs them,
    // as does the denominator 3y, but the numerator 2x doesn't. The accent case sets no character
    // and expects the combining circumflex by default.
    const struct {
        const char16_t* text;
        std::function<void(EquationWriter&)> write;
    } cases[] = {
        {u"1/2", [](auto& w) { Write<MathFNode, MathNumNode, MathDenNode>(w, u"1", u"2"); }},
        {u"(a+b)/c", [](auto& w) { Write<MathFNode, MathNumNode, MathDenNode>(w, u"a+b", u"c"); }},
        {u"2x/(3y)", [](auto& w) { Write<MathFNode, MathNumNode, MathDenNode>(w, u"2x", u"3y"); }},
        {u"2 1/2 cups",
         [](auto& w) {
             // Without the spaces around the fraction, the 2 and the 1 would run together as
             // "21/2cups".
             w.AddText(u"2");
             Write<MathFNode, MathNumNode, MathDenNode>(w, u"1", u"2");
             w.AddText(u"cups");
         }},
        {u"(n k)",
         [](auto& w) {
             // No delimiter characters are set, so round brackets are expected. A fraction without
             // a bar isn't a division, so a space stands between its parts instead of a slash.
             w.template Begin<MathDNode>();
             w.template Begin<MathENode>();
             Write<MathFNode, MathNumNode, MathDenNode>(w, u"n", u"k")
                 .SetFractionType(MathValue::FRACTION_NO_BAR);
             w.End();
             w.End();
         }},
        {u"10^3", [](auto& w) { Write<MathSSupNode, MathENode, MathSupNode>(w, u"10", u"3"); }},
        {u"x^(n+1)+1",
         [](auto& w) {
             // The brackets keep the "+1" of the exponent apart from the "+1" that follows the
             // structure. Without them the line would be "x^n+1+1".
             Write<MathSSupNode, MathENode, MathSupNode>(w, u"x", u"n+1");
             w.AddText(u"+1");
         }},
        {u"x_i y_max",
         [](auto& w) {
             // A space separates the two subscripted letters, and "max" needs no brackets although
             // it has several letters.
             Write<MathSSubNode, MathENode, MathSubNode>(w, u"x", u"i");
             Write<MathSSubNode, MathENode, MathSubNode>(w, u"y", u"max");
         }},
        {u"(1/2)^n",
         [](auto& w) {
             // The fraction sits inside the base, so the nodes are opened by hand. Its brackets
             // matter, as 1/2^n would raise only the 2.
             w.template Begin<MathSSupNode>();
             w.template Begin<MathENode>();
             Write<MathFNode, MathNumNode, MathDenNode>(w, u"1", u"2");
             w.End();
             w.template Add<MathSupNode>(u"n");
             w.End();
         }},
        {u"\u221A(16)",
         [](auto& w) {
             w.template Begin<MathRadNode>();
             w.template Begin<MathDegNode>().SetIsEmpty(true);
             w.AddText(u"\u2B1A");
             w.End();
             w.template Add<MathENode>(u"16");
             w.End();
         }},
        {u"\u221A[3](8)",
         [](auto& w) { Write<MathRadNode, MathDegNode, MathENode>(w, u"3", u"8"); }},
        {u"\u2211_(i=1)^n i",
         [](auto& w) {
             // The lower limit is bracketed because of its equals sign, the upper one isn't, and a
             // space sets off the operand.
             Write<MathNaryNode, MathSubNode, MathSupNode, MathENode>(w, u"i=1", u"n", u"i")
                 .SetCharacter(U'\u2211');
         }},
        {u"sin x", [](auto& w) { Write<MathFuncNode, MathFNameNode, MathENode>(w, u"sin", u"x"); }},
        {u"x\u0302", [](auto& w) { Write<MathAccNode, MathENode>(w, u"x"); }},
        {u"[a b; c d]",
         [](auto& w) {
             // Cells are separated by spaces and rows by semicolons. The characters set here
             // replace the round brackets.
             auto& brackets = w.template Begin<MathDNode>();
             brackets.SetBegCharacter(U'[');
             brackets.SetEndCharacter(U']');
             w.template Begin<MathENode>();
             w.template Begin<MathMNode>();
             Write<MathMrNode, MathENode, MathENode>(w, u"a", u"b");
             Write<MathMrNode, MathENode, MathENode>(w, u"c", u"d");
             w.End();
             w.End();
             w.End();
         }},
        {u"ab",
         [](auto& w) {
             // The content of a phantom that isn't shown is left out entirely, so "a" and "b" meet
             // without a space.
             w.AddText(u"a");
             Write<MathPhantNode, MathENode>(w, u"unseen").SetShow(false);
             w.AddText(u"b");
         }},
    };
    const qro_write::FormatManager formats;
    for (const auto& [expected, write] : cases) {
        const std::unique_ptr<qro_text::ParagraphNode> paragraph(
            qro_write::NodeUtils::CreateParagraphNode(false, -1, -1));
        qro_write::NodeUtils::AppendTextNode(*paragraph, u"Take ", nullptr, -1);
        EquationWriter writer(*paragraph);
        writer.Begin<MathNode>();
        write(writer);
        writer.End();
        qro_write::NodeUtils::AppendTextNode(*paragraph, u" now", nullptr, -1);

        qro_write::EquationText equations(formats);
        std::u16string text;
        equations.Follow(*paragraph);
        // Every child goes to Follow, since nodes that aren't text are seen nowhere else. Only
        // Append receives the string, so slashes and closing brackets, which belong to no run,
        // have to be written during the Append of some run, at the latest that of " now".
        for (int index = 0; index < paragraph->GetChildCount(); ++index) {
            qro_text::Node& run = *paragraph->GetChildNode(index);
            equations.Follow(run);
            if (run.GetNodeType() == qro_text::NODE_TEXT)
                equations.Append(*paragraph, run, text);
        }
        EXPECT_EQ(text, std::u16string(u"Take ") + expected + u" now");
    }
}

}  // namespace
