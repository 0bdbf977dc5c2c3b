/*
 * Checks how the numbers behind shape outlines are calculated, from single arguments to formulas
 * that refer to one another. An argument is evaluated with a GeometryContext, which carries the
 * frame, adjust values, formats and formulas; where the formulas, adjust values or line format are
 * missing, the result is 0. The context also keeps the results of indexed formulas, so the order
 * in which a test asks, changes values and copies the context decides what it sees.
 */
#include <cmath>
#include <memory>

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "base/ScopedValue.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/LineFormat.h"
#include "drawing/model/geometry/AdjustValue.h"
#include "drawing/model/geometry/Argument.h"
#include "drawing/model/geometry/CoordinateSpace.h"
#include "drawing/model/geometry/Formula.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryProperties.h"

using namespace qro_drawing;

namespace {

// The order of the values decides their roles, as in ADD_SUB, where the third one is subtracted.
template <typename... Values>
Formula* NewFormula(Formula::Type type, bool vml, Values... values) {
    Formula* const formula = Formula::Create(type, vml);
    formula->AddArgument(values...);
    return formula;
}

// The flag picks the axis for arguments that have two answers: TOP_LEFT gives 10 or 20 for the
// frame used below.
float Evaluate(Argument::Type type, const GeometryContext& context, bool horizontal = true) {
    const std::unique_ptr<Argument> argument(Argument::CreateMeasure(type));
    return argument->GetResult(&context, horizontal);
}

}  // namespace

TEST(ArgumentTest, MeasuresTheRectangleOfTheContext) {
    // WIDTH_DIV32 is 100 / 32 = 3.125, BOTTOM_RIGHT is 10 + 100 across and 20 + 50 down, X_CENTER
    // is 10 + 100 / 2 = 60, and EMU_WIDTH_DIV2 is 50 twips of 635 EMU each.
    const GeometryContext context{.frame = qro_graphics::Rect(10, 20, 100, 50)};
    const struct {
        Argument::Type type;
        float horizontal;
        float vertical;
    } cases[] = {
        {Argument::WIDTH, 100, 100},
        {Argument::WIDTH_DIV32, 3.125, 3.125},
        {Argument::HEIGHT_DIV4, 12.5, 12.5},
        {Argument::LONGEST_SIDE, 100, 100},
        {Argument::SHORTEST_SIDE, 50, 50},
        {Argument::SHORTEST_SIDE_DIV32, 1.5625, 1.5625},
        {Argument::TOP_LEFT, 10, 20},
        {Argument::BOTTOM_RIGHT, 110, 70},
        {Argument::LEFT, 0, 0},
        {Argument::RIGHT, 100, 100},
        {Argument::CENTER, 55, 35},
        {Argument::X_CENTER, 60, 60},
        {Argument::Y_CENTER, 45, 45},
        {Argument::EMU_WIDTH_DIV2, 31750, 31750},
        {Argument::X_LIMO, -1, -1},
        {Argument::CIRCLE_MUL3_DIV4, 16200000, 16200000},
    };
    for (const auto& [type, horizontal, vertical] : cases) {
        EXPECT_FLOAT_EQ(Evaluate(type, context, true), horizontal) << type;
        EXPECT_FLOAT_EQ(Evaluate(type, context, false), vertical) << type;
    }

    // A coordinate space takes precedence over the frame: the height is the 21600 of a default
    // space and no longer 50.
    const CoordinateSpace space;
    GeometryContext inSpace = context;
    inSpace.coordinateSpace = &space;
    EXPECT_EQ(Evaluate(Argument::HEIGHT, inSpace), 21600);
    EXPECT_EQ(Evaluate(Argument::WIDTH, GeometryContext()), 0);
    EXPECT_EQ(Evaluate(Argument::Y_LIMO, GeometryContext()), -1);
}

TEST(ArgumentTest, ReadsFormatsAndAdjustValues) {
    qro_common::LineFormat line;
    line.SetWidth(9);
    qro_common::FillFormat fill;
    AdjustValue adjustValue;
    adjustValue.AddValue(10800);
    const GeometryContext context{.adjustValue = &adjustValue,
                                  .frame = qro_graphics::Rect(0, 0, 1440, 720),
                                  .lineFormat = &line,
                                  .fillFormat = &fill};

    // The environment is shared by the whole process, so the old resolution is put back; EXPECT
    // goes on after a failure and still reaches that line. At 160 dots per inch, 9 points take 9 *
    // 160 / 72 = 20 pixels, and 1440 twips, one inch, take 160.
    qro_base::Environment* const environment = qro_base::Environment::GetInstance();
    const uint16_t resolution = environment->GetScreenResolution();
    environment->SetScreenResolution(160);
    EXPECT_EQ(Evaluate(Argument::PIXEL_LINE_WIDTH, context), 20);
    EXPECT_EQ(Evaluate(Argument::PIXEL_WIDTH, context), 160);
    environment->SetScreenResolution(resolution);

    EXPECT_EQ(Evaluate(Argument::HAS_STROKE, context), 1);
    EXPECT_EQ(Evaluate(Argument::HAS_FILL, context), 1);
    // The context only points at the formats, so these changes show in the next results.
    line.GetFillFormat().SetFilled(false);
    fill.SetFilled(false);
    EXPECT_EQ(Evaluate(Argument::LINE_DRAWN, context), 0);
    EXPECT_EQ(Evaluate(Argument::HAS_FILL, context), 0);
    EXPECT_EQ(Evaluate(Argument::PIXEL_LINE_WIDTH, GeometryContext()), 0);

    // An index past the last adjust value gives 0, as does a context without adjust values.
    EXPECT_EQ(AdjustIndex(0).GetResult(&context, true), 10800);
    EXPECT_EQ(AdjustIndex(1).GetResult(&context, true), 0);
    const GeometryContext empty;
    EXPECT_EQ(AdjustIndex(0).GetResult(&empty, true), 0);
}

TEST(ArgumentTest, IsCreatedByTheTypesThatFilesName) {
    for (int type = -1; type <= 58; ++type) {
        // The loop runs one step beyond both limits. Numbers that name no argument give null,
        // which callers have to expect.
        const bool isNamed =
            type >= 1 && type <= 57 && type != 28 && type != 29 && !(type >= 32 && type <= 35);
        const std::unique_ptr<Argument> argument(Argument::Create(type));
        ASSERT_EQ(argument != nullptr, isNamed) << type;
        if (!argument)
            continue;
        EXPECT_EQ(argument->GetType(), type);
        const std::unique_ptr<Argument> copy(argument->Clone());
        EXPECT_EQ(copy->GetType(), type);
    }
}

TEST(FormulaTest, Calculates) {
    // Angles count in 60000ths of a degree, in VML in 65536ths. MID drops the fraction toward
    // zero, so -3.5 becomes -3. MOD is the root of 4 + 9 + 36. SINATAN2 is 10 times the sine of
    // the angle in a triangle with the sides 3 and 4, so 8. ELLIPSE with 6, 10 and 200 is 200 *
    // sqrt(1 - 0.36) = 160. PIN takes lower limit, value and upper limit.
    const struct {
        Formula::Type type;
        bool vml;
        std::vector<int> arguments;
        float result;
    } cases[] = {
        {Formula::VAL, false, {-7}, -7},
        {Formula::ADD_SUB, false, {10, 20, 5}, 25},
        {Formula::ADD_DIV, false, {1, 2, 4}, 0.75},
        {Formula::ADD_DIV, false, {1, 2, 0}, INFINITY},
        {Formula::MUL_DIV, false, {21600, 3, 4}, 16200},
        {Formula::MID, false, {3, 4}, 3},
        {Formula::MID, false, {-3, -4}, -3},
        {Formula::ABS, false, {-5}, 5},
        {Formula::MIN, false, {3, 2}, 2},
        {Formula::MAX, false, {3, 2}, 3},
        {Formula::IF, false, {0, 7, 9}, 9},
        {Formula::IF, false, {1, 7, 9}, 7},
        {Formula::SQRT, false, {16}, 4},
        {Formula::MOD, false, {2, 3, 6}, 7},
        {Formula::SIN, false, {100, 5400000}, 100},
        {Formula::SIN, true, {100, 90 * 65536}, 100},
        {Formula::COS, true, {100, 60 * 65536}, 50},
        {Formula::TAN, false, {100, 2700000}, 100},
        {Formula::ATAN2, false, {1, 1}, 2700000},
        {Formula::ATAN2, true, {0, 1}, 90 * 65536},
        {Formula::SINATAN2, false, {10, 3, 4}, 8},
        {Formula::COSATAN2, true, {10, 3, 4}, 6},
        {Formula::SUMANGLE, true, {1, 90, 30}, 1 + 60 * 65536},
        {Formula::SUMANGLE, false, {0, 90, 0}, 5400000},
        {Formula::ELLIPSE, false, {0, 10, 200}, 200},
        {Formula::ELLIPSE, false, {6, 10, 200}, 160},
        {Formula::PIN, false, {0, 50, 30}, 30},
        {Formula::PIN, false, {10, 5, 30}, 10},
        {Formula::PIN, false, {0, 20, 30}, 20},
    };
    const GeometryContext context;
    for (const auto& [type, vml, arguments, result] : cases) {
        const std::unique_ptr<Formula> formula(Formula::Create(type, vml));
        EXPECT_EQ(formula->GetType(), type);
        for (const int argument : arguments)
            formula->AddArgument(new Value(argument));
        EXPECT_FLOAT_EQ(formula->GetResult(&context, true), result) << type;
        // A wrong number of arguments makes the result 0. No case above expects 0, so the change
        // is visible; it also shows that a formula asked directly calculates anew.
        formula->AddArgument(new Value(1));
        EXPECT_EQ(formula->GetResult(&context, true), 0) << type << " with one too many";
    }
    EXPECT_EQ(Formula::Create(0, false), nullptr);
    EXPECT_EQ(Formula::Create(21, true), nullptr);
}

TEST(FormulaTest, KeepsResultsForTheContext) {
    GeometryProperties geometry;
    geometry.AddFormula(NewFormula(Formula::VAL, false, new BottomRight));
    geometry.AddFormula(
        NewFormula(Formula::ADD_SUB, false, new FormulaIndex(0), new Value(1), new AdjustIndex(0)));
    AdjustValue adjustValue;
    adjustValue.AddValue(5);
    const GeometryContext context{.formulas = geometry.GetFormulas(),
                                  .adjustValue = &adjustValue,
                                  .frame = qro_graphics::Rect(0, 0, 100, 50)};
    // Formula 1 gives 100 + 1 - 5 = 96. This first question fixes both results in the context, so
    // neither the new adjust value nor the other axis changes them afterwards.
    EXPECT_EQ(FormulaIndex(1).GetResult(&context, true), 96);
    adjustValue.SetValues({50});
    EXPECT_EQ(FormulaIndex(1).GetResult(&context, false), 96);
    EXPECT_EQ(FormulaIndex(0).GetResult(&context, false), 100);

    // A copied context starts without results. Asked for the vertical axis, formula 0 now gives 50
    // and formula 1 gives 50 + 1 - 50 = 1.
    const GeometryContext next = context;
    EXPECT_EQ(FormulaIndex(1).GetResult(&next, false), 1);
    EXPECT_EQ(FormulaIndex(2).GetResult(&next, true), 0);
    EXPECT_EQ(FormulaIndex(-1).GetResult(&next, true), 0);
    const GeometryContext empty;
    EXPECT_EQ(FormulaIndex(0).GetResult(&empty, true), 0);
}

// A small file may hold either, and must not exhaust the stack or the reader's patience.
TEST(FormulaTest, EndsCirclesAndLongChains) {
    GeometryProperties geometry;
    constexpr int COUNT = 100000;
    // The remainder leads the end back to the start: formula 99999 refers to 0, to itself and to
    // 1. The evaluation meets circles of one step and of 100000 steps.
    for (int i = 0; i < COUNT; ++i)
        geometry.AddFormula(NewFormula(Formula::ADD_SUB, false, new FormulaIndex((i + 1) % COUNT),
                                       new FormulaIndex(i), new FormulaIndex((i + 2) % COUNT)));
    const GeometryContext context{.formulas = geometry.GetFormulas()};
    EXPECT_EQ(FormulaIndex(0).GetResult(&context, true), 0);
}
