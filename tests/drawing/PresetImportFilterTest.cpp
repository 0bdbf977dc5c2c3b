/*
 * Runs PresetImportFilter on XML shape definitions and compares the C++ source text it generates.
 * Import stores the definitions in a temporary file and returns the result of the session, while
 * the generated text goes to four files under /tmp that ReadOutput loads as strings. An import
 * therefore has to come before any reading. The fixture deletes the four files after each test, so
 * that no later test reads stale text.
 */
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include <gtest/gtest.h>

#include "ctrl/filter/IFilterListener.h"
#include "drawing/filter/drawingml/PresetImportFilter.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"

using qro_drawing_filter::PresetImportFilter;
using qro_filter::IFilterListener;

namespace {

std::string GetOutputPath(const std::string& name) {
    return "/tmp/PresetDrawingML" + name + ".txt";
}

std::string ReadOutput(const std::string& name) {
    // A file that can't be opened reads as an empty string, so a missing output shows up as a text
    // mismatch.
    std::ifstream in(GetOutputPath(name), std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

int Import(const std::string& definitions) {
    // Locals are destroyed in reverse order, so the folder holding presets.xml outlasts the
    // session and the filter.
    const test_support::TemporaryFolder folder;
    test_support::TestFilterSession session(folder.Write("presets.xml", definitions));
    PresetImportFilter filter;
    return session.Import(filter);
}

class PresetImportFilterTest : public testing::Test {
protected:
    // Runs after failed assertions too; remove just returns false for a file that was never
    // written.
    ~PresetImportFilterTest() override {
        for (const char* name : {"InitHeader", "InitSource", "CreateHeader", "CreateSource"})
            std::filesystem::remove(GetOutputPath(name));
    }
};

}  // namespace

TEST_F(PresetImportFilterTest, WritesTheSourceCodeOfEachShape) {
    // The first shape uses the prefix a and the second none, yet both are understood. The extra
    // spaces around -8333 do no harm, and the value without a number is left out. The formula
    // "skipped" has an unknown operator and takes up no index, so "a" is 0 and "x" is 1.
    constexpr const char* DEFINITIONS = R"(
        <presetShapeDefinitons>
          <bracket xmlns:a="main">
            <a:avLst><a:gd name="adj" fmla="val  -8333 "/><a:gd name="none" fmla="val"/></a:avLst>
            <a:gdLst>
              <a:gd name="a" fmla="pin 0 adj 50000"/>
              <a:gd name="skipped" fmla="what w h"/>
              <a:gd name="x" fmla="cos wd2 a"/>
            </a:gdLst>
            <a:ahLst><a:ahXY><a:pos x="x" y="t"/></a:ahXY></a:ahLst>
            <a:rect l="l" t="t" r="x" b="skipped"/>
            <a:pathLst>
              <a:path stroke="false" fill="none">
                <a:moveTo><a:pt x="l" y="a"/></a:moveTo>
                <a:arcTo wR="x" hR="a" stAng="cd2" swAng="-5400000"/>
                <a:close/>
              </a:path>
            </a:pathLst>
          </bracket>
          <rect>
            <rect l="l" t="t" r="r" b="b"/>
            <pathLst><path/></pathLst>
          </rect>
        </presetShapeDefinitons>)";
    ASSERT_EQ(Import(DEFINITIONS), IFilterListener::SUCCESS);
    EXPECT_EQ(ReadOutput("InitHeader"), "\tvoid InitBracket();\n");
    // The second shape has no avLst and so gets no Init method.
    EXPECT_EQ(ReadOutput("InitSource"),
              "void AutoShape::InitBracket() {\n"
              "\tAdjustValue* adjustValue;\n"
              "\n"
              "\tSetAdjustValue(adjustValue = new AdjustValue());\n"
              "\tadjustValue->AddValue(-8333);\n"
              "}\n"
              "\n"
              "\n");
    EXPECT_EQ(ReadOutput("CreateHeader"),
              "\tvoid CreateBracket(GeometryProperties* geometryProperties);\n"
              "\tvoid CreateRect(GeometryProperties* geometryProperties);\n");
    // References follow the indices: adj becomes AdjustIndex(0), x becomes FormulaIndex(1), and
    // "skipped", which has no formula, becomes Value(0). Both l and t give TopLeft, both r and b
    // BottomRight. The stroke and fill attributes are written after the segments, just before End.
    EXPECT_EQ(
        ReadOutput("CreateSource"),
        "void GeometryFactory::CreateBracket(GeometryProperties* geometryProperties) {\n"
        "\tFormula* formula;\n"
        "\tgeometryProperties->SetFormula(formula = new Formula());\n"
        "\tformula->AddFormula(formula = new Pin());\n"
        "\tformula->AddArgument(new Value(0), new AdjustIndex(0), new Value(50000));\n"
        "\tformula->AddFormula(formula = new Cos(false));\n"
        "\tformula->AddArgument(new WidthDiv2(), new FormulaIndex(0));\n"
        "\n"
        "\tTextBoxRect* textBoxRect;\n"
        "\n"
        "\tgeometryProperties->SetTextBoxRect(textBoxRect = new TextBoxRect());\n"
        "\ttextBoxRect->Set(new TopLeft(), new TopLeft(), new FormulaIndex(1), new Value(0));\n"
        "\n"
        "\tShapePath* shapePath;\n"
        "\tSegment* segment;\n"
        "\tgeometryProperties->SetShapePath(shapePath = new ShapePath());\n"
        "\tshapePath->AddSegment(segment = new MoveTo());\n"
        "\tsegment->AddArgument(new TopLeft(), new FormulaIndex(0));\n"
        "\tshapePath->AddSegment(segment = new AngleArcTo());\n"
        "\tsegment->AddArgument(new FormulaIndex(1), new FormulaIndex(0), new CircleDiv2(), "
        "new Value(-5400000));\n"
        "\tshapePath->AddSegment(new Close());\n"
        "\tshapePath->AddSegment(new NoStroke());\n"
        "\tshapePath->AddSegment(new NoFill());\n"
        "\tshapePath->AddSegment(new End());\n"
        "}\n"
        "\n"
        "void GeometryFactory::CreateRect(GeometryProperties* geometryProperties) {\n"
        "\tTextBoxRect* textBoxRect;\n"
        "\n"
        "\tgeometryProperties->SetTextBoxRect(textBoxRect = new TextBoxRect());\n"
        "\ttextBoxRect->Set(new TopLeft(), new TopLeft(), new BottomRight(), new BottomRight());\n"
        "\n"
        "\tShapePath* shapePath;\n"
        "\tSegment* segment;\n"
        "\tgeometryProperties->SetShapePath(shapePath = new ShapePath());\n"
        "\tshapePath->AddSegment(new End());\n"
        "}\n"
        "\n"
        "\n");
}

TEST_F(PresetImportFilterTest, TellsWhenDefinitionsAreMissing) {
    EXPECT_EQ(Import(""), IFilterListener::BAD_CONTENT);
    // Breaking off with two elements open fails the import, although the text is well formed up to
    // there.
    EXPECT_EQ(Import("<presetShapeDefinitons><rect>"), IFilterListener::BAD_CONTENT);
}
