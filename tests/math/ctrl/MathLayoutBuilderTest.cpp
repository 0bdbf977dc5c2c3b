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
    explicit PlainTextBuilder(ParagraphNode& paragraph) : paragraph_(paragraph) {}

    std::unique_ptr<qro_text_ctrl::TextLayout> Build(int start, int stop,
                                                     float fontScale) override {
        return std::make_unique<PlainText>(paragraph_, start, stop - start, fontScale);
    }
    bool IsLiteral(const MathTextNode& text) const override {
        return text.GetMathRunFormatIndex() == 0;
    }

private:
    ParagraphNode& paragraph_;
};

class MathLayoutBuilderTest : public testing::Test {
protected:
    // What was written, in an equation of its own.
    std::unique_ptr<AbstractMathLayout> Layout() {
        PlainTextBuilder textBuilder(paragraph_);
        return qro_math_ctrl::MathLayoutBuilder::Build(paragraph_, 0, textBuilder, 10);
    }
    // The structure that is the whole equation.
    const AbstractMathLayout& LayoutStructure() {
        writer_.End();
        equation_ = Layout();
        return static_cast<const AbstractMathLayout&>(*equation_->GetChild(0));
    }

    template <typename Kind>
    Kind& BeginStructure() {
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
};

TEST_F(MathLayoutBuilderTest, FractionsStandOnTheirBars) {
    BeginStructure<MathFNode>();
    writer_.Add<MathNumNode>(u"a", 1);
    writer_.Add<MathDenNode>(u"bcd", 1);
    const AbstractMathLayout& fraction = EndStructure();
    // Text of three quarters its size, centred above and below the bar.
    EXPECT_EQ(fraction.GetBounds(), Rect(0, 0, 225, 315));
    EXPECT_EQ(fraction.GetChild(0)->GetBounds(), Rect(75, 0, 75, 150));
    EXPECT_EQ(fraction.GetChild(1)->GetBounds(), Rect(0, 165, 225, 150));
    EXPECT_EQ(fraction.GetAscent(), 176.25f);
    ASSERT_EQ(fraction.GetLines().size(), 1u);
    EXPECT_EQ(fraction.GetLines()[0].to.x, 225);
    EXPECT_EQ(fraction.GetLines()[0].to.y, 157);

    EXPECT_EQ(equation_->GetPos(), 0);
    EXPECT_EQ(equation_->GetSize(), 8);
    EXPECT_EQ(equation_->GetType(), qro_ctrl::LayoutType::MATH);
    EXPECT_EQ(equation_->GetAscent(), fraction.GetAscent());
}

TEST_F(MathLayoutBuilderTest, ScriptsHangOnTheirBase) {
    BeginStructure<MathSSubSupNode>();
    writer_.Add<MathENode>(u"x");
    writer_.Add<MathSubNode>(u"i", 1);
    writer_.Add<MathSupNode>(u"22", 1);
    const AbstractMathLayout& scripts = EndStructure();
    EXPECT_EQ(scripts.GetChild(0)->GetBounds(), Rect(0, 75, 100, 200));
    EXPECT_EQ(scripts.GetChild(1)->GetBounds(), Rect(100, 162.5f, 75, 150));
    EXPECT_EQ(scripts.GetChild(2)->GetBounds(), Rect(100, 0, 150, 150));
    EXPECT_EQ(scripts.GetBounds(), Rect(0, 0, 250, 312.5f));
    EXPECT_EQ(scripts.GetAscent(), 225);
}

TEST_F(MathLayoutBuilderTest, RootsCoverTheirContent) {
    BeginStructure<MathRadNode>();
    writer_.Add<MathDegNode>(u"3", 1);
    writer_.Add<MathENode>(u"xy");
    const AbstractMathLayout& root = EndStructure();
    // The degree ends 66 below the top of the sign.
    EXPECT_EQ(root.GetChild(0)->GetY(), 0);
    EXPECT_EQ(root.GetChild(1)->GetBounds(), Rect(275, 84, 200, 200));
    ASSERT_EQ(root.GetSigns().size(), 1u);
    EXPECT_EQ(root.GetSigns()[0].rect, Rect(75, 84, 400, 200));
}

TEST_F(MathLayoutBuilderTest, LargeOperatorsCarryTheirLimits) {
    for (const bool beside : {false, true}) {
        ParagraphNode paragraph(32, 32, -1);
        test_support::EquationWriter writer(paragraph);
        writer.Begin<MathNode>();
        auto& node = writer.Begin<MathNaryNode>();
        node.SetLimitLocation(beside);
        node.SetSupHide(beside);
        writer.Add<MathSubNode>(u"i=0", 1);
        writer.Add<MathSupNode>(u"n", 1);
        writer.Add<MathENode>(u"i");
        writer.End();
        writer.End();
        PlainTextBuilder textBuilder(paragraph);
        const auto equation =
            qro_math_ctrl::MathLayoutBuilder::Build(paragraph, 0, textBuilder, 10);
        const auto& nary = static_cast<const AbstractMathLayout&>(*equation->GetChild(0));
        const auto& upper = static_cast<const AbstractMathLayout&>(*nary.GetChild(1));
        EXPECT_EQ(upper.IsHidden(), beside);
        if (beside) {
            EXPECT_EQ(nary.GetSigns()[0].rect, Rect(0, 0, 200, 200));
            EXPECT_EQ(nary.GetChild(0)->GetBounds(), Rect(200, 87.5f, 225, 150));
            EXPECT_EQ(nary.GetChild(2)->GetBounds(), Rect(425, 10, 100, 200));
            EXPECT_EQ(nary.GetAscent(), 160);
        } else {
            EXPECT_EQ(nary.GetSigns()[0].rect, Rect(12.5f, 150, 200, 200));
            EXPECT_EQ(nary.GetChild(0)->GetBounds(), Rect(0, 350, 225, 150));
            EXPECT_EQ(upper.GetBounds(), Rect(75, 0, 75, 150));
            EXPECT_EQ(nary.GetChild(2)->GetBounds(), Rect(225, 160, 100, 200));
            EXPECT_EQ(nary.GetBounds(), Rect(0, 0, 325, 500));
        }
    }
}

TEST_F(MathLayoutBuilderTest, DelimitersSeparateTheirArguments) {
    auto& node = BeginStructure<MathDNode>();
    node.SetEndCharacter(0);
    writer_.Add<MathENode>(u"a");
    writer_.Add<MathENode>(u"bc");
    const AbstractMathLayout& delimiters = EndStructure();
    ASSERT_EQ(delimiters.GetSigns().size(), 2u);
    EXPECT_EQ(delimiters.GetSigns()[0].rect, Rect(0, 0, 200, 200));
    EXPECT_EQ(delimiters.GetSigns()[1].character, U'\u2502');
    EXPECT_EQ(delimiters.GetSigns()[1].rect, Rect(300, 0, 200, 200));
    EXPECT_EQ(delimiters.GetChild(1)->GetX(), 500);
    EXPECT_EQ(delimiters.GetWidth(), 700);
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
    EXPECT_EQ(matrix.GetBounds(), Rect(0, 0, 450, 405));
    EXPECT_EQ(matrix.GetAscent(), 252.5f);
    const auto& first = static_cast<const AbstractMathLayout&>(*matrix.GetChild(0));
    const auto& second = static_cast<const AbstractMathLayout&>(*matrix.GetChild(1));
    EXPECT_EQ(first.GetChild(0)->GetX(), 200);
    EXPECT_EQ(second.GetY(), 205);
    EXPECT_EQ(second.GetChild(1)->GetX(), 350);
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
    EXPECT_EQ(paragraph->GetChild(0)->GetBounds(), Rect(0, 0, 400, 200));
    EXPECT_EQ(paragraph->GetChild(1)->GetBounds(), Rect(200, 200, 100, 200));
    EXPECT_EQ(paragraph->GetChild(2)->GetBounds(), Rect(300, 200, 100, 200));
    EXPECT_EQ(paragraph->GetAscent(), 150);
    EXPECT_EQ(paragraph->GetJustification(), 3);
    EXPECT_FALSE(paragraph->EndsLine());
}

TEST_F(MathLayoutBuilderTest, AlignmentMarksOfArraysAreNotShown) {
    BeginStructure<MathEqArrNode>();
    writer_.Add<MathENode>(u"a&=b&");
    writer_.Begin<MathENode>();
    NodeUtils::AppendMathTextNode(paragraph_, u"R&D", nullptr, -1, 0);
    writer_.End();
    writer_.Begin<MathENode>();
    writer_.Add<MathBarNode>(u"&");
    writer_.End();
    const AbstractMathLayout& array = EndStructure();
    ASSERT_EQ(array.GetChildCount(), 3);
    EXPECT_EQ(array.GetChild(0)->GetWidth(), 300);
    EXPECT_EQ(array.GetChild(1)->GetWidth(), 300);
    EXPECT_EQ(array.GetChild(2)->GetWidth(), 100);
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
    EXPECT_EQ(last.GetWidth(), 400);
    EXPECT_EQ(equation->GetWidth(), last.GetX() + 400);
}

}  // namespace
