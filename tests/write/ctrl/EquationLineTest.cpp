/*
 * Lays out paragraphs that hold equations and checks where these stand in their lines, on their
 * pages and in the drawn pixels. A test sets the page, adds paragraphs through a callback that
 * writes the equation, calls Layout, and then reads the blocks or draws the page. The fixture's
 * document is shared by these steps and can be replaced as a whole by Reset, after which the page
 * has to be set again.
 */
#include "write/ctrl/layout/lines/WriteMathLayout.h"

#include <gtest/gtest.h>

#include <cmath>

#include "math/model/MathBorderBoxNode.h"
#include "math/model/MathEqArrNode.h"
#include "math/model/MathParaNode.h"
#include "math/model/MathPhantNode.h"
#include "math/model/MathPlainNodes.h"
#include "support/DrawnPage.h"
#include "support/EquationWriter.h"
#include "support/SmallPage.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"

using namespace qro_math;
using namespace qro_write_ctrl;
using qro_ctrl::LayoutType;
using qro_text::TextDirectionValue;

namespace {

class EquationLineTest : public testing::Test {
protected:
    void SetPage(TextDirectionValue::DIRECTION direction = TextDirectionValue::LR_TB) {
        qro_write::SectionProperties page = test_support::MakeSmallPage();
        page.SetTextDirection(direction);
        document_->builder.SetSectionProperties(page);
    }
    // Makes a paragraph with an equation between two texts.
    template <typename Write>
    void AddParagraph(std::u16string_view before, Write&& write, std::u16string_view after = {},
                      const qro_text::ParagraphFormat& format = {}) {
        qro_text::ParagraphNode& paragraph =
            document_->builder.BeginParagraph(document_->builder.Add(format));
        document_->builder.AddText(before);
        test_support::EquationWriter writer(paragraph);
        write(writer);
        document_->builder.AddText(after);
        document_->builder.EndParagraph();
    }
    // Takes the first block of the line. The casts are not checked, so the paragraph index must
    // point to a child of the column that really is a paragraph.
    const WriteLineBlockLayout& GetBlock(int line, int paragraph = 0, int page = 0) const {
        return *static_cast<const ParagraphLayout&>(*document_->GetColumn(page).GetChild(paragraph))
                    .GetLine(line)
                    ->GetBlock(0);
    }

    // For another document.
    void Reset() { document_.emplace(); }

    // An optional, so that Reset can build a new document in place within one test.
    std::optional<test_support::TestLayout> document_{std::in_place};
};

void WriteLetters(test_support::EquationWriter& writer, size_t count) {
    writer.Add<MathNode>(std::u16string(count, u'm'));
}

TEST_F(EquationLineTest, StandsBetweenTheTexts) {
    SetPage();
    AddParagraph(
        u"see ",
        [](auto& writer) {
            // The keyword template is needed because the type of the writer is deduced: without
            // it, the < would be read as a comparison.
            writer.template Begin<MathNode>();
            writer.template Begin<MathSSupNode>();
            writer.template Add<MathENode>(u"x");
            writer.template Add<MathSupNode>(u"2", 1);
            writer.End();
            writer.End();
        },
        u" here");
    document_->Layout();
    const WriteLineBlockLayout& block = GetBlock(0);
    ASSERT_EQ(block.GetChildCount(), 3);
    const auto& equation = *block.GetChild(1);
    EXPECT_EQ(equation.GetType(), LayoutType::WRITE_MATH);
    // "see " fills positions 0 to 3, so the equation begins at 4.
    EXPECT_EQ(equation.GetPos(), 4);
    // Two letters, and one position for each of the four containers: the equation, the superscript
    // node, its base and its exponent. The text behind therefore begins at 4 + 6 = 10.
    EXPECT_EQ(equation.GetSize(), 6);
    EXPECT_EQ(block.GetChild(2)->GetPos(), 10);
    EXPECT_FLOAT_EQ(equation.GetX(), block.GetChild(0)->GetWidth());
    EXPECT_FLOAT_EQ(block.GetChild(2)->GetX(), equation.GetX() + equation.GetWidth());
    // On one baseline.
    EXPECT_NEAR(equation.GetY() + equation.GetAscent(),
                block.GetChild(2)->GetY() + block.GetChild(2)->GetAscent(), 0.1);
    document_->ExpectCovered();
}

// The code of a link stands between its beginning and the equation.
TEST_F(EquationLineTest, FollowsTextThatIsNotShown) {
    SetPage();
    test_support::DocumentBuilder& builder = document_->builder;
    qro_text::ParagraphNode& paragraph = builder.BeginParagraph();
    builder.BeginField();
    builder.AddText(u"HYPERLINK x");
    builder.SeparateField();
    test_support::EquationWriter writer(paragraph);
    WriteLetters(writer, 3);
    builder.EndField();
    builder.EndParagraph();
    document_->Layout();
    const WriteLineBlockLayout& block = GetBlock(0);
    // Child 0 is already the equation, so the hidden code has made no child of its own in the
    // block.
    const auto& equation = *block.GetChild(0);
    EXPECT_EQ(equation.GetType(), LayoutType::WRITE_MATH);
    // One mark, 11 characters of code and the separator make 13, and the equation adds three
    // letters and one position for its node: 17. Only the end is checked, so it stays open whether
    // the equation's range takes in the hidden text before it.
    EXPECT_EQ(equation.GetPos() + equation.GetSize(), 17);
    document_->ExpectCovered();
}

TEST_F(EquationLineTest, HidesTheInstructionOfALinkInsideIt) {
    float widths[2];
    // The same letters, first plain and then as the result of a link. If the instruction took up
    // room, the second equation would be wider.
    for (const bool isLink : {false, true}) {
        Reset();
        SetPage();
        test_support::DocumentBuilder& builder = document_->builder;
        test_support::EquationWriter writer(builder.BeginParagraph());
        writer.Begin<MathNode>();
        if (isLink) {
            builder.BeginField();
            builder.AddText(u" HYPERLINK x");
            builder.SeparateField();
        }
        WriteLetters(writer, 3);
        if (isLink)
            builder.EndField();
        writer.End();
        builder.EndParagraph();
        document_->Layout();
        // The flag serves as the index: 0 without the link, 1 with it.
        widths[isLink] = GetBlock(0).GetChild(0)->GetWidth();
        document_->ExpectCovered();
    }
    // Two widths of zero would also be equal, so this makes sure that there is something to
    // compare.
    EXPECT_GT(widths[0], 0);
    EXPECT_FLOAT_EQ(widths[0], widths[1]);
}

TEST_F(EquationLineTest, WideEquationsGetLinesOfTheirOwn) {
    SetPage();
    qro_text::ParagraphFormat centred;
    centred.SetLogicalAlign(qro_common::JCValue::CENTER);
    AddParagraph(
        u"text ", [](auto& writer) { WriteLetters(writer, 36); }, u" text", centred);
    // Wider than any line.
    AddParagraph(
        u"text ", [](auto& writer) { WriteLetters(writer, 80); }, u"text", centred);
    document_->Layout();
    EXPECT_EQ(GetBlock(0).GetChildCount(), 1);
    EXPECT_EQ(GetBlock(1).GetChild(0)->GetType(), LayoutType::WRITE_MATH);
    // There is room left on this line, so centring moves the equation away from the edge.
    EXPECT_GT(GetBlock(1).GetX(), 0);
    // Centring something wider than the line would give a negative start. The equation begins at
    // the edge instead, and sticks out at the other side.
    EXPECT_EQ(GetBlock(1, 1).GetX(), 0);
    EXPECT_EQ(GetBlock(1, 1).GetChildCount(), 1);
    // The width stays that of all 80 letters: the equation is neither broken nor squeezed to fit.
    EXPECT_GT(GetBlock(1, 1).GetWidth(), 6000);
    document_->ExpectCovered();
}

TEST_F(EquationLineTest, TallEquationsMoveToTheNextPage) {
    SetPage();
    // Ten rows fit on a page, but twenty do not. As an equation stays in one piece, the second has
    // to move as a whole.
    const auto writeRows = [](auto& writer) {
        writer.template Begin<MathNode>();
        writer.template Begin<MathEqArrNode>();
        for (int row = 0; row < 10; ++row)
            writer.template Add<MathENode>(u"a=b");
        writer.End();
        writer.End();
    };
    AddParagraph(u"", writeRows);
    AddParagraph(u"", writeRows);
    document_->Layout();
    ASSERT_EQ(document_->GetPageCount(), 2);
    // The first line of the first paragraph on the second page, which is where the moved equation
    // must be.
    EXPECT_EQ(GetBlock(0, 0, 1).GetChild(0)->GetType(), LayoutType::WRITE_MATH);
    document_->ExpectCovered();
}

// The bounds of what is drawn within the edges of the page.
qro_graphics::Rect GetInk(const test_support::TestPage& page, float width, float height) {
    int left = 10000;
    int top = 10000;
    int right = 0;
    int bottom = 0;
    // Leaves out two pixels at each side, so that the edge of the page does not count as ink.
    for (int y = 2; y < static_cast<int>(height) - 2; ++y) {
        for (int x = 2; x < static_cast<int>(width) - 2; ++x) {
            // Looks at the lowest byte of the colour alone, which is enough to tell black marks
            // from white paper.
            if ((page.GetColor(x, y) & 0xFF) == 0xFF)
                continue;
            left = std::min(left, x);
            top = std::min(top, y);
            // The right and bottom bounds lie one behind the last pixel. A single dot at x = 5
            // gives 5 and 6, and so a width of 1.
            right = std::max(right, x + 1);
            bottom = std::max(bottom, y + 1);
        }
    }
    return qro_graphics::Rect(static_cast<float>(left), static_cast<float>(top),
                              static_cast<float>(right - left), static_cast<float>(bottom - top));
}

// The frame around the letters shows where the equation stands, and that nothing hidden is drawn.
TEST_F(EquationLineTest, IsDrawnAlongTheLine) {
    for (const auto direction :
         {TextDirectionValue::LR_TB, TextDirectionValue::TB_RL, TextDirectionValue::BT_LR}) {
        SCOPED_TRACE(direction);
        SetPage(direction);
        AddParagraph(u"", [](auto& writer) {
            writer.template Begin<MathNode>();
            writer.template Begin<MathBorderBoxNode>();
            writer.template Add<MathENode>(u"mmmmm");
            writer.End();
            // Takes as much room as the letters in the frame but draws nothing. Ink should thus
            // cover half the length of the equation, and more if the hidden letters were drawn.
            writer.template Begin<MathPhantNode>().SetShow(false);
            writer.template Add<MathENode>(u"mmmmm");
            writer.End();
            writer.End();
        });
        document_->Layout();
        const auto& equation = *GetBlock(0).GetChild(0);
        // Pixels for one unit of the layout, with 1440 units to the inch. At 96 dots per inch this
        // is 1/15, so a width of 8000 becomes about 533 pixels.
        const float pixels =
            static_cast<float>(qro_base::Environment::GetInstance()->GetScreenResolution()) / 1440;
        const qro_graphics::Rect ink =
            GetInk(test_support::DrawPage(*document_, 0), 8000 * pixels, 6000 * pixels);
        const bool vertical = TextDirectionValue::IsVertical(direction);
        // Width and height of the layout follow the page, not the line. In vertical text the line
        // runs along the height, so the half moves from the width to the height.
        EXPECT_NEAR(ink.width, equation.GetWidth() * pixels * (vertical ? 1 : 0.5f), 3);
        EXPECT_NEAR(ink.height, equation.GetHeight() * pixels * (vertical ? 0.5f : 1), 3);
        // Comes last, since the equation used above belongs to the document that is thrown away
        // here.
        Reset();
    }
}

TEST_F(EquationLineTest, OnlyTheEditorShowsPlaceholders) {
    SetPage();
    AddParagraph(u"", [](auto& writer) {
        // Marks the equation as empty, so that the character written next is a placeholder and not
        // content.
        writer.template Begin<MathNode>().SetIsEmpty(true);
        writer.AddText(u"\u2B1A");
        writer.End();
    });
    document_->Layout();
    // Draws one and the same layout twice. As only the render mode differs, a difference in ink
    // comes from drawing and not from the layout.
    for (const bool isOutput : {false, true}) {
        WriteRenderContext context;
        test_support::ShowPage(*document_, 0, 1, context);
        // Set after ShowPage, which fills the context for the page, so that the mode chosen here
        // is the one in force for drawing.
        context.renderMode = isOutput ? WriteRenderContext::PAGE_OUTPUT : 0;
        test_support::TestPage page(static_cast<unsigned int>(context.viewWidth),
                                    static_cast<unsigned int>(context.viewHeight));
        test_support::DrawPage(*document_, context, page.GetCanvas());
        // An empty page gives a negative width, so the comparison is false for output and true for
        // the editor.
        EXPECT_EQ(GetInk(page, context.viewWidth, context.viewHeight).width > 0, !isOutput);
    }
}

}  // namespace
