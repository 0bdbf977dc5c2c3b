/*
 * Lays out equations in a made-up font of fixed measures, so that positions can be calculated by
 * hand. The tests write nodes into a paragraph with an EquationWriter, where a Begin needs its
 * End, and MathLayoutBuilder::Build turns them into a tree of layouts, with PlainTextBuilder
 * supplying the text. The arguments of a structure are its children in the order of writing, while
 * signs and bars are kept apart from them. A font size of 10 equals 200 units of the layout.
 */
#include "math/ctrl/layout/MathLayoutBuilder.h"

#include <gtest/gtest.h>

#include "math/ctrl/layout/AbstractMathLayout.h"
#include "math/ctrl/layout/MathTextLayoutBuilder.h"
#include "math/model/MathAccNode.h"
#include "math/model/MathBarNode.h"
#include "math/model/MathBorderBoxNode.h"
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
#include "math/model/MathRunFormat.h"
#include "math/model/MathSSubSupNode.h"
#include "math/model/MathTextNode.h"
#include "support/EquationWriter.h"

namespace {

using namespace qro_math;
using qro_graphics::Rect;
using qro_math_ctrl::AbstractMathLayout;
using qro_text::ParagraphNode;

// A font of 10 points whose characters are all as large: 100 wide, 150 above the baseline and 50
// below it.
class PlainText final : public qro_text_ctrl::TextLayout {
public:
    // The scale applies to every measure. At 0.75, the scale of scripts and small fractions, a
    // character is 75 wide and 150 high, with 112.5 above the baseline and 37.5 below.
    PlainText(ParagraphNode& paragraph, int start, int size, float scale) : TextLayout(paragraph) {
        SetStart(start);
        SetSize(size);
        SetBounds({0, 0, 100 * scale * static_cast<float>(size), 200 * scale});
        SetAscent(150 * scale);
        SetDescent(50 * scale);
    }
    PlainText* Clone() const override { return new PlainText(*this); }
    int GetPos() const override { return GetStart(); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::TEXT; }
    const char* GetName() const override { return "PlainText"; }
    bool IsNumberingBlock() const override { return false; }
};

class PlainTextBuilder final : public qro_math_ctrl::MathTextLayoutBuilder {
public:
    explicit PlainTextBuilder(ParagraphNode& paragraph) : paragraph_(paragraph) {
        literal_.SetLiteral(true);
    }

    std::unique_ptr<qro_text_ctrl::TextLayout> Build(int start, int stop,
                                                     float fontScale) override {
        return std::make_unique<PlainText>(paragraph_, start, stop - start, fontScale);
    }
    float GetFontSize(const qro_text::Node& run) const override {
        // The format index itself is the font size, so a test makes text of 30 points by giving it
        // format 30.
        return static_cast<float>(run.GetFormatIndex());
    }
    const MathRunFormat* GetFormat(const MathTextNode& text) const override {
        // Math format 0 marks text as literal. The test of arrays uses it for an & that is to be
        // shown.
        return text.GetMathRunFormatIndex() == 0 ? &literal_ : nullptr;
    }

private:
    ParagraphNode& paragraph_;
    MathRunFormat literal_;
};

class MathLayoutBuilderTest : public testing::Test {
protected:
    // What was written, in an equation of its own.
    std::unique_ptr<AbstractMathLayout> Layout() {
        PlainTextBuilder textBuilder(paragraph_);
        return qro_math_ctrl::MathLayoutBuilder::Build(paragraph_, 0, textBuilder, {10, width_});
    }
    // The structure that is the whole equation.
    const AbstractMathLayout& LayoutStructure() {
        // Closes the MathNode that BeginStructure opened. The layout is kept in equation_ because
        // the returned reference points into it; another call replaces it and leaves the older
        // reference dangling.
        writer_.End();
        equation_ = Layout();
        return static_cast<const AbstractMathLayout&>(*equation_->GetChild(0));
    }

    template <typename Kind>
    Kind& BeginStructure() {
        // Leaves two nodes open, the equation and the structure in it. EndStructure closes the
        // second and LayoutStructure the first.
        writer_.Begin<MathNode>();
        return writer_.Begin<Kind>();
    }
    const AbstractMathLayout& EndStructure() {
        writer_.End();
        return LayoutStructure();
    }

    ParagraphNode paragraph_{64, 64, -1};
    test_support::EquationWriter writer_{paragraph_};
    std::unique_ptr<AbstractMathLayout> equation_;
    // Wide enough for the equations to stay in one row. A test that wants them broken sets it
    // before it calls Layout.
    float width_ = 10000;
};

TEST_F(MathLayoutBuilderTest, FractionsStandOnTheirBars) {
    BeginStructure<MathFNode>();
    writer_.Add<MathNumNode>(u"a", 1);
    writer_.Add<MathDenNode>(u"bcd", 1);
    const AbstractMathLayout& fraction = EndStructure();
    // Text of three quarters its size, centred above and below the bar.
    EXPECT_EQ(fraction.GetBounds(), Rect(0, 0, 257, 300));
    // The denominator is the wider part with 3 * 75 = 225. The fraction goes 16 beyond it on both
    // sides, which makes 257, and the numerator of 75 is centred at (257 - 75) / 2 = 91. The bar
    // at 150 stands 50 above the baseline, hence the ascent of 200.
    EXPECT_EQ(fraction.GetChild(0)->GetBounds(), Rect(91, 0, 75, 150));
    EXPECT_EQ(fraction.GetChild(1)->GetBounds(), Rect(16, 150, 225, 150));
    EXPECT_EQ(fraction.GetAscent(), 200);
    ASSERT_EQ(fraction.GetLines().size(), 1u);
    EXPECT_EQ(fraction.GetLines()[0].to.y, 150);

    EXPECT_EQ(equation_->GetPos(), 0);
    // Four letters make 8 positions because the nodes count as well.
    EXPECT_EQ(equation_->GetSize(), 8);
    EXPECT_EQ(equation_->GetType(), qro_ctrl::LayoutType::MATH);
    EXPECT_EQ(equation_->GetAscent(), fraction.GetAscent());
}

// Where an equation has lines of its own, its fractions are as large as the text.
TEST_F(MathLayoutBuilderTest, DisplayedFractionsKeepTheirSize) {
    writer_.Begin<MathParaNode>();
    BeginStructure<MathFNode>();
    writer_.Begin<MathNumNode>(1);
    writer_.Begin<MathFNode>();
    writer_.Add<MathNumNode>(u"a", 2);
    writer_.End();
    writer_.End();
    writer_.Add<MathDenNode>(u"b", 1);
    writer_.End();
    writer_.End();
    writer_.End();
    const auto paragraph = Layout();
    const auto getChild = [](const AbstractMathLayout& parent, int index) -> const auto& {
        return static_cast<const AbstractMathLayout&>(*parent.GetChild(index));
    };
    // The paragraph holds the equation, and that holds the fraction. The outer denominator keeps
    // the scale 1, while the fraction inside the numerator has its own numerator reduced to 0.75.
    const AbstractMathLayout& fraction = getChild(getChild(*paragraph, 0), 0);
    EXPECT_EQ(getChild(fraction, 1).GetFontScale(), 1);
    EXPECT_EQ(getChild(getChild(getChild(fraction, 0), 0), 0).GetFontScale(), 0.75f);
}

TEST_F(MathLayoutBuilderTest, ScriptsHangOnTheirBase) {
    BeginStructure<MathSSubSupNode>();
    writer_.Add<MathENode>(u"x");
    writer_.Add<MathSubNode>(u"i", 1);
    writer_.Add<MathSupNode>(u"22", 1);
    const AbstractMathLayout& scripts = EndStructure();
    // The baseline of the base is at 38.5 + 150 = 188.5. That of the superscript is at 112.5,
    // which is 76 higher, and that of the subscript at 126 + 112.5 = 238.5, which is 50 lower.
    // Both scripts begin where the base ends, so the longer one gives the width: 100 + 150.
    EXPECT_EQ(scripts.GetChild(0)->GetBounds(), Rect(0, 38.5f, 100, 200));
    EXPECT_EQ(scripts.GetChild(1)->GetBounds(), Rect(100, 126, 75, 150));
    EXPECT_EQ(scripts.GetChild(2)->GetBounds(), Rect(100, 0, 150, 150));
    EXPECT_EQ(scripts.GetBounds(), Rect(0, 0, 250, 276));
    EXPECT_EQ(scripts.GetAscent(), 188.5f);
}

// Text of its own size takes its scripts along.
TEST_F(MathLayoutBuilderTest, DistancesFollowTheText) {
    BeginStructure<MathSSupNode>();
    writer_.Begin<MathENode>();
    NodeUtils::AppendMathTextNode(paragraph_, u"x", nullptr, 30, -1);
    writer_.End();
    writer_.Add<MathSupNode>(u"2", 1);
    const AbstractMathLayout& power = EndStructure();
    const auto getBaseLine = [&](int index) {
        const auto& part = static_cast<const AbstractMathLayout&>(*power.GetChild(index));
        return part.GetY() + part.GetAscent();
    };
    // Child 0 is the base and child 1 its superscript. The rise is 76 at 10 points, as in the test
    // above, and text of 30 points makes it 228.
    EXPECT_FLOAT_EQ(getBaseLine(0) - getBaseLine(1), 3 * 76);
}

TEST_F(MathLayoutBuilderTest, RootsCoverTheirContent) {
    BeginStructure<MathRadNode>();
    writer_.Add<MathDegNode>(u"3", 1);
    writer_.Add<MathENode>(u"xy");
    const AbstractMathLayout& root = EndStructure();
    const Rect radicand = root.GetChild(1)->GetBounds();
    // The radical is a sign, not a child. It begins left of the radicand, ends right of it and is
    // exactly as high, while the degree stands at the top edge.
    ASSERT_EQ(root.GetSigns().size(), 1u);
    const Rect sign = root.GetSigns()[0].rect;
    EXPECT_EQ(root.GetChild(0)->GetY(), 0);
    EXPECT_GT(radicand.x, sign.x);
    EXPECT_GT(sign.x + sign.width, radicand.x + radicand.width);
    EXPECT_EQ(sign.y, radicand.y);
    EXPECT_EQ(sign.height, radicand.height);
    EXPECT_EQ(root.GetWidth(), sign.x + sign.width);
}

TEST_F(MathLayoutBuilderTest, LargeOperatorsCarryTheirLimits) {
    for (const bool beside : {false, true}) {
        SCOPED_TRACE(beside);
        // A paragraph for each round, since the fixture's would still hold the first equation and
        // Build starts at position 0.
        ParagraphNode paragraph(32, 32, -1);
        test_support::EquationWriter writer(paragraph);
        writer.Begin<MathNode>();
        auto& node = writer.Begin<MathNaryNode>();
        node.SetCharacter(U'\u2211');
        node.SetLimitLocation(beside);
        node.SetSupHide(beside);
        writer.Add<MathSubNode>(u"iiiiiii", 1);
        writer.Add<MathSupNode>(u"n", 1);
        writer.Add<MathENode>(u"i");
        writer.End();
        writer.End();
        PlainTextBuilder textBuilder(paragraph);
        const auto equation =
            qro_math_ctrl::MathLayoutBuilder::Build(paragraph, 0, textBuilder, {10, 10000});
        const auto& nary = static_cast<const AbstractMathLayout&>(*equation->GetChild(0));
        const auto& upper = static_cast<const AbstractMathLayout&>(*nary.GetChild(1));
        const Rect lower = nary.GetChild(0)->GetBounds();
        const Rect sign = nary.GetSigns()[0].rect;
        // A hidden limit remains a child, so the operand is child 2 in both rounds.
        EXPECT_EQ(upper.IsHidden(), beside);
        // The operand keeps away from the wide limit.
        EXPECT_GT(nary.GetChild(2)->GetX(), lower.x + lower.width + 10);
        if (beside) {
            EXPECT_GT(lower.x, sign.x + sign.width / 2);
        } else {
            EXPECT_NEAR(sign.x + sign.width / 2, lower.x + lower.width / 2, 0.1);
            EXPECT_NEAR(sign.x + sign.width / 2, upper.GetX() + upper.GetWidth() / 2, 0.1);
            EXPECT_LT(upper.GetY(), sign.y);
            EXPECT_GT(lower.y + lower.height, sign.y + sign.height);
        }
    }
}

TEST_F(MathLayoutBuilderTest, DelimitersSeparateTheirArguments) {
    auto& node = BeginStructure<MathDNode>();
    // Without an end character two signs remain, the opening one and the separator. The width then
    // ends with the last argument, whose two letters take 200.
    node.SetEndCharacter(0);
    writer_.Add<MathENode>(u"a");
    writer_.Add<MathENode>(u"bc");
    const AbstractMathLayout& delimiters = EndStructure();
    ASSERT_EQ(delimiters.GetSigns().size(), 2u);
    EXPECT_EQ(delimiters.GetSigns()[1].character, U'\u2502');
    const auto getMiddle = [&](size_t sign) {
        const Rect& rect = delimiters.GetSigns()[sign].rect;
        return rect.x + rect.width / 2;
    };
    EXPECT_GT(delimiters.GetChild(0)->GetX(), getMiddle(0));
    EXPECT_GT(getMiddle(1), delimiters.GetChild(0)->GetX() + 100);
    EXPECT_GT(delimiters.GetChild(1)->GetX(), getMiddle(1));
    EXPECT_EQ(delimiters.GetWidth(), delimiters.GetChild(1)->GetX() + 200);
}

// A brace stretches over its base, and an accent keeps its size. Both stand close to the letters.
TEST_F(MathLayoutBuilderTest, AccentsFitTheirBase) {
    for (const char32_t character : {U'\u23DE', U'\u0307'}) {
        ParagraphNode paragraph(32, 32, -1);
        test_support::EquationWriter writer(paragraph);
        writer.Begin<MathNode>();
        writer.Begin<MathAccNode>().SetCharacter(character);
        writer.Add<MathENode>(u"xxxx");
        writer.End();
        writer.End();
        PlainTextBuilder textBuilder(paragraph);
        const auto equation =
            qro_math_ctrl::MathLayoutBuilder::Build(paragraph, 0, textBuilder, {10, 10000});
        const auto& accent = static_cast<const AbstractMathLayout&>(*equation->GetChild(0));
        const Rect sign = accent.GetSigns()[0].rect;
        // Four letters are 400 wide with their middle at 200. Comparing two truth values checks
        // both directions: the brace has to be wider than 390, and the dot must not be.
        EXPECT_EQ(sign.width > 390, character == U'\u23DE');
        EXPECT_NEAR(sign.x + sign.width / 2, 200, 0.1);
        // Letters are taken to reach 96 above the baseline. The middle of the sign belongs about
        // 30 above that, between 116 and 136, which is still within the 150 of the text.
        const float letterTop = accent.GetAscent() - 96;
        EXPECT_NEAR(sign.y + sign.height / 2, letterTop - 30, 10);
    }
}

// The rows of a damaged matrix are of different lengths.
TEST_F(MathLayoutBuilderTest, MatricesAlignTheirColumns) {
    auto& node = BeginStructure<MathMNode>();
    node.AddMcPr({1, MathValue::COLUMN_RIGHT});
    writer_.Begin<MathMrNode>();
    writer_.Add<MathENode>(u"a");
    writer_.End();
    writer_.Begin<MathMrNode>();
    writer_.Add<MathENode>(u"bcd");
    writer_.Add<MathENode>(u"e");
    writer_.End();
    const AbstractMathLayout& matrix = EndStructure();
    // The widest cells give columns of 300 and 100, and a gap of 180 makes 580, so e begins at
    // 480. In the right-aligned first column a begins at 300 - 100 = 200. Two rows of 200 with 20
    // between them make 420. Their middle at 210 lies 50 above the baseline, like the bar of a
    // fraction, hence 260.
    EXPECT_EQ(matrix.GetBounds(), Rect(0, 0, 580, 420));
    EXPECT_EQ(matrix.GetAscent(), 260);
    const auto& first = static_cast<const AbstractMathLayout&>(*matrix.GetChild(0));
    const auto& second = static_cast<const AbstractMathLayout&>(*matrix.GetChild(1));
    EXPECT_EQ(first.GetChild(0)->GetX(), 200);
    EXPECT_EQ(second.GetY(), 220);
    EXPECT_EQ(second.GetChild(1)->GetX(), 480);
}

// By what they mean: a minus sign belongs to its number, and typed spaces are enough.
TEST_F(MathLayoutBuilderTest, SignsGetRoomByTheirMeaning) {
    const struct {
        const char16_t* text;
        float room;  // in eighteenths of the font size
    } cases[] = {{u"ab", 0},    {u"2a", 0},  {u"a=b", 10},  {u"a+b", 8},   {u"-a", 0},
                 {u"a=-b", 10}, {u"a,b", 3}, {u"(a+b)", 8}, {u"a = b", 0}, {u"a\u2208b", 10}};
    for (const auto& expected : cases) {
        ParagraphNode paragraph(32, 32, -1);
        test_support::EquationWriter writer(paragraph);
        writer.Add<MathNode>(expected.text);
        PlainTextBuilder textBuilder(paragraph);
        const auto equation =
            qro_math_ctrl::MathLayoutBuilder::Build(paragraph, 0, textBuilder, {10, 10000});
        const auto length = static_cast<float>(std::u16string_view(expected.text).size());
        // At 10 points an eighteenth is 200 / 18 = 11.1 units. So a=b is 300 + 10 * 11.1 = 411.1
        // wide, and a=-b gets the same room for its four characters, since the minus adds none.
        EXPECT_NEAR(equation->GetWidth(), 100 * length + expected.room * 200 / 18, 0.1)
            << testing::PrintToString(std::u16string(expected.text));
    }
}

TEST_F(MathLayoutBuilderTest, LongEquationsGoOnBeforeAnOperator) {
    writer_.Add<MathNode>(u"aaa=bbb+ccc+ddd");
    width_ = 1000;
    const auto equation = Layout();
    // Operands and operators make seven pieces. As far as ccc the row would be 1100 wide even
    // without spacing, so it ends before the first plus, which begins the next row at 0. The
    // ascent remains that of the first row.
    ASSERT_EQ(equation->GetChildCount(), 7);
    EXPECT_EQ(equation->GetChild(2)->GetY(), 0);
    EXPECT_EQ(equation->GetChild(3)->GetBounds().x, 0);
    EXPECT_EQ(equation->GetChild(3)->GetY(), 200);
    EXPECT_LE(equation->GetWidth(), width_);
    EXPECT_EQ(equation->GetAscent(), 150);
}

TEST_F(MathLayoutBuilderTest, EquationsWithoutOperatorsAreCutWhereTheyMust) {
    writer_.Add<MathNode>(u"aaaaa11111bbbbb22222");
    width_ = 1000;
    const auto equation = Layout();
    // The text is cut between letters and digits into four pieces of 500, so two of them fill a
    // row of 1000 exactly.
    ASSERT_EQ(equation->GetChildCount(), 4);
    EXPECT_LE(equation->GetWidth(), width_);
    EXPECT_GT(equation->GetChild(3)->GetY(), equation->GetChild(0)->GetY());
}

TEST_F(MathLayoutBuilderTest, ALineBreakEndsTheRowOfADisplayedEquation) {
    writer_.Begin<MathParaNode>().SetJustification(MathValue::JUSTIFY_RIGHT);
    writer_.Begin<MathNode>();
    writer_.AddText(u"abc");
    NodeUtils::AppendLineBreakNode(paragraph_, nullptr, qro_text::NodeValue::CLEAR_NONE, -1);
    writer_.End();
    writer_.Add<MathNode>(u"d");
    writer_.Add<MathNode>(u"e");
    writer_.End();
    const auto paragraph = Layout();
    ASSERT_EQ(paragraph->GetChildCount(), 3);
    // The break is laid out as a fourth character, which makes 400. The two equations behind it
    // share the second row and are moved right by 400 - 200 = 200, so rows are aligned to the
    // widest one and not to width_.
    EXPECT_EQ(paragraph->GetChild(0)->GetBounds(), Rect(0, 0, 400, 200));
    EXPECT_EQ(paragraph->GetChild(1)->GetBounds(), Rect(200, 200, 100, 200));
    EXPECT_EQ(paragraph->GetChild(2)->GetBounds(), Rect(300, 200, 100, 200));
    EXPECT_EQ(paragraph->GetAscent(), 150);
    EXPECT_EQ(paragraph->GetJustification(), 3);
    EXPECT_FALSE(paragraph->EndsLine());
}

TEST_F(MathLayoutBuilderTest, RowsOfArraysAreAlignedAtTheirMarks) {
    BeginStructure<MathEqArrNode>();
    writer_.Add<MathENode>(u"aaa&=b&");
    writer_.Add<MathENode>(u"a&=bbb");
    writer_.Begin<MathENode>();
    NodeUtils::AppendMathTextNode(paragraph_, u"R&D", nullptr, -1, 0);
    writer_.End();
    writer_.Begin<MathENode>();
    writer_.Add<MathBarNode>(u"&");
    writer_.End();
    const AbstractMathLayout& array = EndStructure();
    ASSERT_EQ(array.GetChildCount(), 4);
    const auto getPart = [&](int row, int part) {
        return static_cast<const AbstractMathLayout&>(*array.GetChild(row)).GetChild(part);
    };
    // The marks themselves aren't shown.
    EXPECT_EQ(static_cast<const AbstractMathLayout&>(*array.GetChild(0)).GetChildCount(), 3);
    // The a of the second row is moved by 300 - 100 = 200 so that both equals signs stand at the
    // same x. The literal R&D keeps its three characters, and the & under the bar is shown too, as
    // it stands in a structure inside the row and not in the row itself.
    EXPECT_EQ(getPart(0, 0)->GetX(), 0);
    EXPECT_FLOAT_EQ(getPart(1, 0)->GetX(), 200);
    EXPECT_EQ(getPart(0, 1)->GetX(), getPart(1, 1)->GetX());
    EXPECT_EQ(array.GetChild(2)->GetWidth(), 300);
    EXPECT_EQ(array.GetChild(3)->GetWidth(), 100);
}

TEST_F(MathLayoutBuilderTest, NumbersStandAtTheEndOfTheLine) {
    writer_.Begin<MathParaNode>();
    writer_.Begin<MathNode>();
    writer_.Begin<MathEqArrNode>().SetMaxDistribution(true);
    writer_.Add<MathENode>(u"ab#(1)");
    writer_.Add<MathENode>(u"abcd");
    for (int open = 0; open < 3; ++open)
        writer_.End();
    const auto paragraph = Layout();
    const auto getPart = [](const AbstractMathLayout& whole,
                            int part) -> const AbstractMathLayout& {
        return static_cast<const AbstractMathLayout&>(*whole.GetChild(part));
    };
    const AbstractMathLayout& array = getPart(getPart(*paragraph, 0), 0);
    const AbstractMathLayout& row = getPart(array, 0);
    ASSERT_EQ(row.GetChildCount(), 4) << "the sign in front of the number isn't shown";
    // The rows are centred as a block as wide as abcd, so both begin at (10000 - 400) / 2 = 4800.
    // The number (1) is 300 wide and ends at the right edge, so it begins at 9700 and its last
    // bracket at 9900.
    EXPECT_EQ(row.GetChild(0)->GetX(), 4800);
    EXPECT_EQ(row.GetChild(1)->GetX(), 9700);
    EXPECT_EQ(row.GetChild(3)->GetX(), 9900);
    EXPECT_EQ(getPart(array, 1).GetChild(0)->GetX(), 4800);
    EXPECT_EQ(array.GetWidth(), width_);
}

// Signs are as large as the text of the structure, also behind an argument that is left out.
TEST_F(MathLayoutBuilderTest, EmptyArgumentsSayNothingAboutTheSize) {
    BeginStructure<MathRadNode>();
    writer_.Begin<MathDegNode>(1).SetIsEmpty(true);
    writer_.AddText({&MathRunContainerNode::EMPTY_CHARACTER, 1});
    writer_.End();
    writer_.Begin<MathENode>();
    constexpr int FORMAT = 36;  // which gives the size here
    NodeUtils::AppendMathTextNode(paragraph_, u"x", nullptr, FORMAT, -1);
    writer_.End();
    // The degree comes first but is marked as empty, so the size has to come from the x in the
    // radicand.
    EXPECT_EQ(EndStructure().GetFontSize(), 36);
}

// Files can leave out every argument, and have text where none belongs.
TEST_F(MathLayoutBuilderTest, StructuresWithoutArgumentsStayDrawable) {
    writer_.Begin<MathNode>();
    const auto addEmpty = [this]<typename... Kinds>() {
        ((writer_.Begin<Kinds>(), writer_.End()), ...);
    };
    addEmpty.
    operator()<MathFNode, MathSSubNode, MathSPreNode, MathRadNode, MathNaryNode, MathAccNode,
               MathLimLowNode, MathGroupChrNode, MathBarNode, MathBorderBoxNode, MathFuncNode,
               MathDNode, MathEqArrNode, MathMNode, MathMrNode, MathPhantNode>();
    writer_.Add<MathFNode>(u"lost");
    writer_.End();
    const auto equation = Layout();
    const auto& last = *equation->GetChild(equation->GetChildCount() - 1);
    // The four letters written directly into the fraction are laid out as text 400 wide, and the
    // equation ends with them.
    EXPECT_EQ(last.GetWidth(), 400);
    EXPECT_EQ(equation->GetWidth(), last.GetX() + 400);
}

}  // namespace
