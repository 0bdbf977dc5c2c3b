/*
 * Checks how equations are read and written through EquationFile. Some tests look at the flat list
 * of children, in which a container is followed by what it holds; others compare the written
 * markup with an expected string. An argument that the markup lacks has no child in the list and
 * appears only when the equation is written. Bad nesting and wrong values still have to end in a
 * valid equation.
 */
#include <gtest/gtest.h>

#include "math/filter/EquationFile.h"
#include "math/model/MathContainerNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathRunContainerNode.h"

using namespace qro_math;

namespace {

std::string InParagraph(const std::string& equation) {
    return "<w:p>" + equation + "</w:p>";
}

std::string ReadAndWrite(const std::string& equation) {
    EquationFile file;
    file.Read(InParagraph(equation));
    return file.Write();
}

// The cast to a reference throws std::bad_cast if the child has another type, so a wrong tree
// fails the test here. The index has to exist.
template <typename Node = MathContainerNode>
const Node& GetChild(const EquationFile& file, int index) {
    return dynamic_cast<const Node&>(*file.paragraph->GetChildNode(index));
}

std::u16string GetText(const EquationFile& file) {
    std::u16string text(file.paragraph->GetSize(), u'\0');
    file.paragraph->GetText().CopyTo(0, static_cast<int>(text.size()), text.data());
    return text;
}

}  // namespace

// x over nothing: what the layout relies on.
TEST(OMathTest, ReadsAFlatTreeWithSpansAndDepths) {
    EquationFile file;
    file.Read(
        InParagraph("<m:oMath><m:f><m:num><m:r><m:t>x</m:t></m:r></m:num><m:den/></m:f>"
                    "<m:r><m:t>+1</m:t></m:r></m:oMath>"));
    // These are the marks of oMath, f and num, then x, the mark of den, the sign of its empty
    // argument and +1. The spans follow by counting: oMath holds the 7 characters after its mark,
    // f the 4 from the mark of num to the sign, num and den 1 each.
    EXPECT_EQ(GetText(file), u"\1\1\1x\1\u2B1A+1");

    const struct {
        int index, type, depth, span, runDepth;
        bool isEmpty;
    } cases[] = {
        {0, qro_text::NODE_RUN_MATH_OMATH, 0, 7, 0, false},
        {2, qro_text::NODE_RUN_MATH_NUM, 2, 1, 1, false},
        {4, qro_text::NODE_RUN_MATH_DEN, 2, 1, 1, true},
    };
    for (const auto& expected : cases) {
        const auto& node = GetChild<MathRunContainerNode>(file, expected.index);
        EXPECT_EQ(node.GetNodeType(), expected.type);
        EXPECT_EQ(node.GetDepth(), expected.depth) << expected.index;
        EXPECT_EQ(node.GetSpan(), expected.span) << expected.index;
        EXPECT_EQ(node.GetRunDepth(), expected.runDepth) << expected.index;
        EXPECT_EQ(node.GetIsEmpty(), expected.isEmpty) << expected.index;
    }
    EXPECT_EQ(GetChild(file, 1).GetSpan(), 4);
}

TEST(OMathTest, OnlyScriptsAndStackedFractionsMakeTextSmaller) {
    // The argument is a child index. The fourth case runs oMath, sSup, sup, sSub, sub, so its
    // innermost argument has index 4 and two steps down in size, one for each script.
    const struct {
        const char* equation;
        int argument;
        int runDepth;
    } cases[] = {
        {"<m:f><m:fPr><m:type m:val='lin'/></m:fPr><m:num/></m:f>", 2, 0},
        {"<m:f><m:fPr><m:type m:val='noBar'/></m:fPr><m:num/></m:f>", 2, 1},
        {"<m:sSup><m:e/></m:sSup>", 2, 0},
        {"<m:sSup><m:sup><m:sSub><m:sub/></m:sSub></m:sup></m:sSup>", 4, 2},
        {"<m:rad><m:deg/></m:rad>", 2, 1},
        {"<m:limLow><m:lim/></m:limLow>", 2, 1},
    };
    for (const auto& [equation, argument, runDepth] : cases) {
        EquationFile file;
        file.Read(InParagraph("<m:oMath>" + std::string(equation) + "</m:oMath>"));
        EXPECT_EQ(GetChild<MathRunContainerNode>(file, argument).GetRunDepth(), runDepth)
            << equation;
    }
}

// Each case holds all that its kind can have, in the order of the format.
TEST(OMathTest, GivesBackWhatItReads) {
    const std::string x = "<m:e><m:r><m:t>x</m:t></m:r></m:e>";
    const std::string signs = "<m:ctrlPr><w:rPr index=\"3\"/></m:ctrlPr>";
    // The comparison is exact, so the cases use double quotes and give flags as 1 or 0, as the
    // writer does. Text behind a structure checks where that structure ends: 2 and + 1 share a
    // node, and the span of m:sup, which is 1, marks the place to split it.
    const std::string cases[] = {
        "<m:f><m:fPr><m:type m:val=\"skw\"/>" + signs + "</m:fPr><m:num/><m:den/></m:f>",
        "<m:sSub><m:sSubPr/>" + x + "<m:sub/></m:sSub>",
        "<m:sSubSup><m:sSubSupPr><m:alnScr m:val=\"1\"/></m:sSubSupPr>" + x +
            "<m:sub/><m:sup/></m:sSubSup>",
        "<m:rad><m:radPr><m:degHide m:val=\"1\"/></m:radPr><m:deg/>" + x + "</m:rad>",
        // A letter beyond the first plane.
        "<m:nary><m:naryPr><m:chr m:val=\"\xF0\x9D\x95\x8A\"/><m:limLoc m:val=\"subSup\"/>"
        "<m:grow m:val=\"1\"/><m:subHide m:val=\"1\"/><m:supHide m:val=\"1\"/></m:naryPr>"
        "<m:sub/><m:sup/>" +
            x + "</m:nary>",
        "<m:acc><m:accPr><m:chr m:val=\"\"/></m:accPr>" + x + "</m:acc>",
        "<m:groupChr><m:groupChrPr><m:chr m:val=\"&lt;\"/><m:pos m:val=\"top\"/>"
        "<m:vertJc m:val=\"bot\"/></m:groupChrPr>" +
            x + "</m:groupChr>",
        "<m:bar><m:barPr><m:pos m:val=\"top\"/></m:barPr>" + x + "</m:bar>",
        "<m:borderBox><m:borderBoxPr><m:hideTop m:val=\"1\"/><m:hideBot m:val=\"1\"/>"
        "<m:hideLeft m:val=\"1\"/><m:hideRight m:val=\"1\"/><m:strikeH m:val=\"1\"/>"
        "<m:strikeV m:val=\"1\"/><m:strikeBLTR m:val=\"1\"/><m:strikeTLBR m:val=\"1\"/>"
        "</m:borderBoxPr>" +
            x + "</m:borderBox>",
        "<m:box><m:boxPr><m:opEmu m:val=\"1\"/><m:noBreak m:val=\"0\"/><m:diff m:val=\"1\"/>"
        "<m:brk m:alnAt=\"2\"/><m:aln m:val=\"1\"/></m:boxPr>" +
            x + "</m:box>",
        "<m:box><m:boxPr><m:brk/></m:boxPr>" + x + "</m:box>",
        "<m:d><m:dPr><m:begChr m:val=\"[\"/><m:sepChr m:val=\"|\"/><m:endChr m:val=\"\"/>"
        "<m:grow m:val=\"0\"/><m:shp m:val=\"match\"/></m:dPr>" +
            x + x + "</m:d>",
        "<m:eqArr><m:eqArrPr><m:baseJc m:val=\"top\"/><m:maxDist m:val=\"1\"/>"
        "<m:objDist m:val=\"1\"/><m:rSpRule m:val=\"3\"/><m:rSp m:val=\"300\"/></m:eqArrPr>" +
            x + x + "</m:eqArr>",
        "<m:m><m:mPr><m:baseJc m:val=\"bottom\"/><m:plcHide m:val=\"1\"/><m:rSpRule m:val=\"4\"/>"
        "<m:cGpRule m:val=\"3\"/><m:rSp m:val=\"1\"/><m:cSp m:val=\"2\"/><m:cGp m:val=\"720\"/>"
        "<m:mcs><m:mc><m:mcPr><m:count m:val=\"2\"/><m:mcJc m:val=\"right\"/></m:mcPr></m:mc>"
        "<m:mc><m:mcPr><m:count m:val=\"1\"/><m:mcJc m:val=\"center\"/></m:mcPr></m:mc></m:mcs>" +
            signs + "</m:mPr><m:mr>" + x + x + x + "</m:mr></m:m>",
        "<m:phant><m:phantPr><m:show m:val=\"0\"/><m:zeroWid m:val=\"1\"/><m:zeroAsc m:val=\"1\"/>"
        "<m:zeroDesc m:val=\"1\"/><m:transp m:val=\"1\"/>" +
            signs + "</m:phantPr>" + x + "</m:phant>",
        "<m:func><m:funcPr/><m:fName><m:limLow><m:limLowPr/>" + x +
            "<m:lim/></m:limLow></m:fName><m:e><m:argPr><m:argSz m:val=\"-2\"/></m:argPr>"
            "<m:r><m:t>y</m:t></m:r></m:e></m:func>",
        // The exponent and what follows it become one run of text.
        "<m:sSup><m:sSupPr/>" + x +
            "<m:sup><m:r><m:t>2</m:t></m:r></m:sup></m:sSup><m:r><m:t>+ 1</m:t></m:r>",
        // So do the sign of an empty argument and what follows it.
        "<m:sPre><m:sPrePr/><m:sub/><m:sup/><m:e/></m:sPre><m:r><m:t>z</m:t></m:r>",
        "<m:r><m:rPr><m:lit m:val=\"1\"/><m:scr m:val=\"double-struck\"/><m:sty m:val=\"b\"/>"
        "<m:brk m:alnAt=\"255\"/><m:aln m:val=\"1\"/></m:rPr><w:rPr index=\"5\"/>"
        "<m:t>R</m:t></m:r><m:r><m:rPr><m:nor m:val=\"1\"/></m:rPr><m:t>if</m:t></m:r>",
    };
    for (const std::string& content : cases) {
        const std::string equation = "<m:oMath>" + content + "</m:oMath>";
        EXPECT_EQ(ReadAndWrite(equation), equation);
    }

    const std::string paragraph =
        "<m:oMathPara><m:oMathParaPr><m:jc m:val=\"left\"/></m:oMathParaPr>"
        "<m:oMath/><m:oMath><m:r><m:t>a</m:t></m:r></m:oMath></m:oMathPara>";
    EXPECT_EQ(ReadAndWrite(paragraph), paragraph);
    // Bold text makes all that it holds bold, but the paragraph has no place for that.
    EquationFile bold;
    bold.Read(InParagraph(paragraph));
    // Child 0 is the m:oMathPara itself, so its format index must leave no w:rPr in the output.
    bold.paragraph->GetChildNode(0)->SetFormatIndex(1);
    EXPECT_EQ(bold.Write(), paragraph);
}

TEST(OMathTest, ValuesThatAreMissingOrWrong) {
    // What a missing value means depends on the element: an empty string for m:begChr, true for
    // m:degHide, and no m:chr at all for an accent. Names are case-sensitive, so Skw is dropped,
    // and the rule 9 is held to 4.
    const struct {
        const char* read;
        const char* written;
    } cases[] = {
        {"<m:d><m:dPr><m:begChr/><m:grow m:val='off'/></m:dPr></m:d>",
         "<m:d><m:dPr><m:begChr m:val=\"\"/><m:grow m:val=\"0\"/></m:dPr><m:e/></m:d>"},
        {"<m:acc><m:accPr><m:chr/></m:accPr></m:acc>", "<m:acc><m:accPr/><m:e/></m:acc>"},
        {"<m:rad><m:radPr><m:degHide/></m:radPr></m:rad>",
         "<m:rad><m:radPr><m:degHide m:val=\"1\"/></m:radPr><m:deg/><m:e/></m:rad>"},
        {"<m:f><m:fPr><m:type m:val='Skw'/></m:fPr></m:f>", "<m:f><m:fPr/><m:num/><m:den/></m:f>"},
        {"<m:eqArr><m:eqArrPr><m:rSpRule m:val='9'/><m:rSp m:val='-5'/></m:eqArrPr></m:eqArr>",
         "<m:eqArr><m:eqArrPr><m:rSpRule m:val=\"4\"/></m:eqArrPr><m:e/></m:eqArr>"},
        {"<m:m><m:mPr><m:count m:val='2'/></m:mPr></m:m>",
         "<m:m><m:mPr/><m:mr><m:e/></m:mr></m:m>"},
        {"<m:rad><m:radPr/><m:e/><m:deg/></m:rad>", "<m:rad><m:radPr/><m:deg/><m:e/></m:rad>"},
        {"<m:sSup><m:sSupPr/><m:sup/><m:e/></m:sSup>",
         "<m:sSup><m:sSupPr/><m:e/><m:sup/></m:sSup>"},
    };
    // Writing completes the structures: a matrix without rows gets one row with one argument, as
    // an m:count outside m:mcs adds no columns.
    for (const auto& [read, written] : cases) {
        EXPECT_EQ(ReadAndWrite("<m:oMath>" + std::string(read) + "</m:oMath>"),
                  "<m:oMath>" + std::string(written) + "</m:oMath>");
    }

    // Limits without a place stand where the document wants them.
    EquationFile file;
    file.Read(
        InParagraph("<m:oMath><m:nary><m:naryPr><m:limLoc/></m:naryPr></m:nary>"
                    "<m:nary><m:naryPr><m:chr m:val='S'/><m:limLoc/></m:naryPr></m:nary>"
                    "</m:oMath>"));
    // Neither structure has arguments, so they are children 1 and 2, right behind m:oMath. With no
    // value in m:limLoc the sign decides: the default sign takes LIMIT_SUB_SUP, the S takes
    // LIMIT_UNDER_OVER.
    EXPECT_EQ(GetChild<MathNaryNode>(file, 1).GetLimitLocation(), MathValue::LIMIT_SUB_SUP);
    EXPECT_EQ(GetChild<MathNaryNode>(file, 2).GetLimitLocation(), MathValue::LIMIT_UNDER_OVER);
}

TEST(OMathTest, DeepNestingKeepsTheTextAndStaysValid) {
    constexpr int LEVELS = 20000;
    std::string equation;
    for (int i = 0; i < LEVELS; ++i)
        equation += "<m:rad><m:e>";
    equation += "<m:r><m:t>x</m:t></m:r>";
    for (int i = 0; i < LEVELS; ++i)
        equation += "</m:e></m:rad>";
    EquationFile file;
    file.Read(InParagraph("<m:oMath>" + equation + "</m:oMath>"));

    // At most 100 containers and the text may remain of the 40,001 containers in the markup. Write
    // depends on this bound too: the start tags of all levels, 12 characters each, would take
    // 240,000 bytes, and its buffer has 65,536.
    ASSERT_LE(file.paragraph->GetChildCount(), 101);
    // The text is the last child, so this is the container right around it. It has to be an m:e,
    // since a cut between m:rad and m:e would leave the text directly in a structure.
    const int last = file.paragraph->GetChildCount() - 2;
    EXPECT_EQ(GetChild(file, last).GetNodeType(), qro_text::NODE_RUN_MATH_E);
    EXPECT_EQ(GetText(file).back(), u'x');
    EXPECT_NE(file.Write().find("<m:e><m:r><m:t>x</m:t></m:r></m:e>"), std::string::npos);
}

TEST(OMathTest, ArgumentsStandInStructuresOnly) {
    EquationFile file;
    file.Read(
        "<w:p><m:oMath><m:e><m:r><m:t>a</m:t></m:r></m:e><m:rad><m:e><m:e><m:num><m:r><m:t>b</m:t>"
        "</m:r></m:num></m:e></m:e></m:rad><m:m><m:mr><m:mr><m:e><m:r><m:t>c</m:t></m:r></m:e>"
        "</m:mr></m:mr></m:m></m:oMath></w:p>");
    std::u16string text;
    uint64_t remaining = UINT64_MAX;
    file.paragraph->FillContents(text, 0, remaining);
    // Five marks remain: m:oMath, m:rad with its m:e, and m:m with its m:e. Misplaced arguments
    // and the rows leave no mark, but the text inside them stays.
    EXPECT_EQ(text, u"\1a\1\1b\1\1c");
}

TEST(OMathTest, AParagraphEndsItsEquations) {
    EquationFile file;
    // The tags overlap, as the first w:p ends inside m:e. That end closes the equation, so the
    // next run lies outside of one and loses its text, and the late end tags of m:e, m:rad and
    // m:oMath close nothing. The m:f outside an equation makes no node.
    file.Read(
        "<w:p><m:oMath><m:rad><m:e><m:r><m:t>a</m:t></m:r></w:p>"
        "<w:p><m:r><m:t>lost</m:t></m:r></m:e></m:rad></m:oMath>"
        "<m:f><m:num/></m:f><m:oMath><m:r><m:t>b</m:t></m:r></m:oMath></w:p>");
    EXPECT_EQ(file.Write(), "<m:oMath><m:r><m:t>b</m:t></m:r></m:oMath>");
    // The two are the m:oMath and its text. Write starts at child 0, so nothing stands before the
    // equation.
    EXPECT_EQ(file.writtenChildren, 2);
}
