#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryFactory.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "support/TestPath.h"

using namespace qro_drawing;

namespace {

GeometryProperties* Get(int type, bool vml) {
    return GeometryFactory::GetInstance()->Get(static_cast<ShapeValue::ShapeType>(type), vml);
}

// The geometry as a shape of 2000 by 1000 with the default adjust values sees it.
struct DrawnShape {
    DrawnShape(ShapeValue::ShapeType type, bool vml) : shape(type, vml, false) {
        const GeometryProperties& geometry = *shape.GetGeometry();
        GeometryContext context{.formulas = geometry.GetFormulas(),
                                .adjustValue = shape.GetAdjustValue(),
                                .frame = qro_graphics::Rect(0, 0, 2000, 1000)};
        for (int i = 0; i < geometry.GetShapePathCount(); ++i) {
            const ShapePath& shapePath = *geometry.GetShapePath(i);
            context.coordinateSpace = shapePath.GetCoordinateSpace();
            for (int j = 0; j < shapePath.GetSegmentCount(); ++j)
                shapePath.GetSegment(j)->GetResult(&path, &context);
        }
        if (geometry.GetTextBoxRect())
            text = geometry.GetTextBoxRect()->GetResult(&context);
    }

    AutoShape shape;
    TestPath path;
    qro_graphics::Rect text;
};

void ExpectNear(const qro_graphics::Rect& actual, const qro_graphics::Rect& expected) {
    EXPECT_NEAR(actual.x, expected.x, 0.1);
    EXPECT_NEAR(actual.y, expected.y, 0.1);
    EXPECT_NEAR(actual.width, expected.width, 0.1);
    EXPECT_NEAR(actual.height, expected.height, 0.1);
}

// Whether every reference of the argument leads somewhere. Formulas refer to those before them.
void ExpectSound(const Argument* argument, int formulaCount, int adjustValueCount) {
    ASSERT_NE(argument, nullptr);
    if (argument->GetType() == Argument::FORMULA_INDEX) {
        EXPECT_GE(static_cast<const FormulaIndex*>(argument)->GetIndex(), 0);
        EXPECT_LT(static_cast<const FormulaIndex*>(argument)->GetIndex(), formulaCount);
    } else if (argument->GetType() == Argument::ADJUST_INDEX) {
        EXPECT_LT(static_cast<const AdjustIndex*>(argument)->GetIndex(), adjustValueCount);
    }
}

}  // namespace

TEST(GeometryFactoryTest, SharesPresetsAndNothingElse) {
    EXPECT_EQ(Get(1, true), Get(1, true));
    EXPECT_NE(Get(1, true), Get(1, false));
    GeometryProperties* const custom = Get(0, false);
    EXPECT_NE(custom, Get(0, false));
    EXPECT_EQ(custom->GetShapePathCount(), 0);
}

TEST(GeometryFactoryTest, GivesUnknownTypesARectangleAndMissingFlavoursNothing) {
    for (const int type : {75, 202, 14, 100, 307, 400, -5}) {
        EXPECT_EQ(Get(type, true)->GetShapePath(0)->GetSegmentCount(), 4) << type;
        EXPECT_EQ(Get(type, false)->GetShapePath(0)->GetSegmentCount(), 6) << type;
    }
    // Text shapes are VML's own, and so are the later presets to DrawingML.
    for (const auto& [type, vml] : {std::pair(136, false), {18, true}, {304, true}, {310, true}})
        EXPECT_EQ(Get(type, vml)->GetShapePathCount(), 0) << type;
}

TEST(GeometryFactoryTest, DrawsBasicShapes) {
    const qro_graphics::Rect frame(0, 0, 2000, 1000);
    for (const bool vml : {true, false}) {
        for (const auto type :
             {ShapeValue::RECT, ShapeValue::ROUND_RECT, ShapeValue::ELLIPSE, ShapeValue::LINE})
            ExpectNear(DrawnShape(type, vml).path.GetBounds(), frame);

        const DrawnShape round(ShapeValue::ROUND_RECT, vml);
        EXPECT_FALSE(round.path.IsVisible({30, 30}));
        EXPECT_TRUE(round.path.IsVisible({60, 60}));
        ExpectNear(round.text, {48.82, 48.82, 1902.36, 902.36});

        const DrawnShape ellipse(ShapeValue::ELLIPSE, vml);
        EXPECT_FALSE(ellipse.path.IsVisible({280, 140}));
        EXPECT_TRUE(ellipse.path.IsVisible({300, 150}));
        EXPECT_TRUE(ellipse.path.IsVisible({1700, 850}));
    }
    ExpectNear(DrawnShape(ShapeValue::RECT, false).text, frame);
    ExpectNear(DrawnShape(ShapeValue::ELLIPSE, false).text, {292.89, 146.45, 1414.21, 707.11});
}

// Holds for every preset that is built.
TEST(GeometryFactoryTest, PresetsAreSound) {
    for (int type = 1; type <= 345; ++type) {
        for (const bool vml : {true, false}) {
            SCOPED_TRACE(testing::Message() << "type " << type << (vml ? " in VML" : ""));
            const AutoShape shape(static_cast<ShapeValue::ShapeType>(type), vml, false);
            const GeometryProperties& geometry = *shape.GetGeometry();
            const int adjustValueCount =
                shape.GetAdjustValue() ? shape.GetAdjustValue()->GetValueCount() : 0;
            const int formulaCount =
                geometry.GetFormulas() ? static_cast<int>(geometry.GetFormulas()->size()) : 0;

            for (int i = 0; i < formulaCount; ++i) {
                const Formula& formula = *geometry.GetFormulas()->at(i);
                for (int j = 0; j < formula.GetArgumentCount(); ++j)
                    ExpectSound(formula.GetArgument(j), i, adjustValueCount);
            }
            for (int i = 0; i < geometry.GetShapePathCount(); ++i) {
                const ShapePath& path = *geometry.GetShapePath(i);
                ASSERT_GT(path.GetSegmentCount(), 0);
                EXPECT_EQ(path.GetSegment(path.GetSegmentCount() - 1)->GetType(), Segment::END);
                for (int j = 0; j < path.GetSegmentCount(); ++j) {
                    const Segment& segment = *path.GetSegment(j);
                    for (int k = 0; k < segment.GetArgumentCount(); ++k)
                        ExpectSound(segment.GetArgument(k), formulaCount, adjustValueCount);
                }
            }
        }
    }
}

TEST(AutoShapeTest, TakesAdjustValuesAndSizeOfItsType) {
    const struct {
        ShapeValue::ShapeType type;
        bool vml;
        std::vector<int> adjustValues;
        float width;
        float height;
    } cases[] = {
        {ShapeValue::LINE, false, {}, 1440, 1440},
        {ShapeValue::ARROW, false, {50000, 50000}, 1540, 763},
        {ShapeValue::ARROW, true, {16200, 5400}, 1440, 1440},
        {ShapeValue::STAR, false, {19098, 105146, 110557}, 1440, 1440},
        {ShapeValue::ARC, true, {-5898240, 0, 0, 21600, 21600}, 1440, 1440},
        {ShapeValue::CLOUD_CALLOUT, false, {-40000, 70000}, 1440, 964},
        {ShapeValue::WEDGE_ELLIPSE_CALLOUT, false, {-20833, 62500}, 1440, 964},
        {ShapeValue::LEFT_CIRCULAR_ARROW, true, {-11796480, 0, 5400}, 1440, 1440},
        {ShapeValue::HOST_CONTROL, false, {}, 7200, 4200},
        // These two count alike in both.
        {ShapeValue::ROUND_RECT, true, {16667}, 1440, 1440},
        {ShapeValue::TEARDROP, true, {100000}, 1440, 1440},
    };
    for (const auto& [type, vml, adjustValues, width, height] : cases) {
        SCOPED_TRACE(type);
        const AutoShape shape(type, vml, true);
        EXPECT_EQ(shape.IsVML(), vml);
        EXPECT_EQ(shape.GetBounds(), ShapeBounds(0, 0, width, height));
        if (adjustValues.empty())
            EXPECT_EQ(shape.GetAdjustValue(), nullptr);
        else
            EXPECT_EQ(shape.GetAdjustValue()->GetValues(), adjustValues);
        EXPECT_EQ(AutoShape(type, vml, false).GetBounds(), ShapeBounds());
    }
}

TEST(AutoShapeTest, KeepsWhatTheNextTypeLeavesOpen) {
    AutoShape shape(ShapeValue::STRAIGHT_CONNECTOR1, false, false);
    EXPECT_TRUE(shape.IsArrowOK());
    EXPECT_FALSE(shape.IsFillOK() || shape.IsRotateOK());
    shape.SetShapeType(ShapeValue::WEDGE_RECT_CALLOUT);
    shape.InitGeometryProperties(false, false);
    EXPECT_TRUE(shape.IsArrowOK());
    EXPECT_FALSE(shape.IsFillOK() || shape.IsRotateOK());

    shape.SetSize(10, 20);
    shape.InitGeometryProperties(false, true, ShapeValue::SEAL4);
    EXPECT_EQ(shape.GetBounds(), ShapeBounds(0, 0, 10, 20));
    EXPECT_EQ(shape.GetShapeType(), ShapeValue::WEDGE_RECT_CALLOUT);
    shape.InitGeometryProperties(false, false);
    shape.InitGeometryProperties(false, true, ShapeValue::FLOW_CHART_PROCESS);
    EXPECT_EQ(shape.GetBounds(), ShapeBounds(0, 0, 1440, 964));
    EXPECT_EQ(shape.GetAdjustValue()->GetValues(), (std::vector<int>{-20833, 62500}));

    EXPECT_FALSE(AutoShape(ShapeValue::TEXT_BOX, true, false).IsRotateOK());
    EXPECT_TRUE(AutoShape(ShapeValue::TEXT_BOX, false, false).IsRotateOK());
}
