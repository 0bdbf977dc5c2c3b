/*
 * Checks the outlines and text rectangles of preset shapes, and how AutoShape takes over the
 * defaults of its type. The drawing tests go through DrawnShape, which builds an AutoShape, runs
 * the segments of its paths with a GeometryContext of the wanted size and keeps the figures they
 * leave; the tests then compare rectangles and probe single points for being filled. Other tests
 * ask GeometryFactory itself for shared or missing geometries, or walk through formulas and
 * segments to see where their references lead. The vml flag chooses between two sets of presets,
 * each with its own units and adjust values.
 */
#include <algorithm>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryFactory.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "support/TestPath.h"

using namespace qro_drawing;

namespace {

// Takes a plain number, so that tests can also ask for types without a preset, such as -5.
std::shared_ptr<GeometryProperties> Get(int type, bool vml) {
    return GeometryFactory::GetInstance()->Get(static_cast<ShapeValue::ShapeType>(type), vml);
}

// The geometry as a shape of that size sees it, with the default adjust values unless there are
// others.
struct DrawnShape {
    DrawnShape(ShapeValue::ShapeType type, bool vml, float width = 2000, float height = 1000,
               const std::vector<int>& adjustValues = {})
        : shape(type, vml, false) {
        // The shape's own object is changed, so other values may be given only for types that have
        // adjust values. They have to be in place before a segment runs, because formula results
        // are kept once they are calculated.
        if (!adjustValues.empty())
            shape.GetAdjustValue()->SetValues(adjustValues);
        const GeometryProperties& geometry = *shape.GetGeometry();
        const GeometryContext frame{.formulas = geometry.GetFormulas(),
                                    .adjustValue = shape.GetAdjustValue(),
                                    .frame = qro_graphics::Rect(0, 0, width, height)};
        for (int i = 0; i < geometry.GetShapePathCount(); ++i)
            Draw(*geometry.GetShapePath(i), frame);
        if (!geometry.GetTextBoxRect())
            return;
        GeometryContext context(frame);
        // The text rectangle counts in the coordinate space of the first path, so a geometry with
        // such a rectangle needs at least one path.
        context.coordinateSpace = geometry.GetShapePath(0)->GetCoordinateSpace();
        text = geometry.GetTextBoxRect()->GetResult(&context);
    }

    // Plays the segments of one path into a figure and cuts it at each END. The path works on its
    // own copy of the context, because formula results are kept there and may depend on the
    // coordinate space. Segments after the last END would be lost; PresetsAreSound checks that
    // paths end with one.
    void Draw(const ShapePath& shapePath, const GeometryContext& frame) {
        GeometryContext context(frame);
        context.coordinateSpace = shapePath.GetCoordinateSpace();
        TestPath figure;
        bool isFilled = true;
        for (int i = 0; i < shapePath.GetSegmentCount(); ++i) {
            const Segment& segment = *shapePath.GetSegment(i);
            segment.GetResult(&figure, &context);
            // This counts for the whole figure, wherever it stands before the END. Such a figure
            // joins the path but not the areas.
            if (segment.GetType() == Segment::NO_FILL)
                isFilled = false;
            if (segment.GetType() != Segment::END)
                continue;
            path.AddPath(figure);
            if (isFilled)
                areas.push_back(figure);
            figure = TestPath();
            isFilled = true;
        }
    }

    // Figures are asked one by one, so two that overlap cannot cancel each other.
    bool IsFilled(qro_graphics::Point point) const {
        return std::ranges::any_of(areas, [&](const auto& area) { return area.IsVisible(point); });
    }

    AutoShape shape;
    TestPath path;
    std::vector<TestPath> areas;
    qro_graphics::Rect text;
};

// The tolerance suits expected values that are rounded to two decimals.
void ExpectNear(const qro_graphics::Rect& actual, const qro_graphics::Rect& expected) {
    EXPECT_NEAR(actual.x, expected.x, 0.1);
    EXPECT_NEAR(actual.y, expected.y, 0.1);
    EXPECT_NEAR(actual.width, expected.width, 0.1);
    EXPECT_NEAR(actual.height, expected.height, 0.1);
}

// Whether every reference of the argument leads somewhere. Formulas refer to those before them.
void ExpectSound(const Argument* argument, int formulaCount, int adjustValueCount) {
    // ASSERT leaves only this function; it keeps the lines below from reading through null, and
    // the caller goes on with its next argument.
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
    // A preset is one shared object for each pair of type and flavour, so a change to it would
    // show in other shapes. Type 0 is for custom outlines: each call gives a new, empty geometry.
    EXPECT_EQ(Get(1, true), Get(1, true));
    EXPECT_NE(Get(1, true), Get(1, false));
    const auto custom = Get(0, false);
    EXPECT_NE(custom, Get(0, false));
    EXPECT_EQ(custom->GetShapePathCount(), 0);
}

TEST(GeometryFactoryTest, GivesUnknownTypesARectangleAndMissingFlavoursNothing) {
    // The numbers lie below, between and beyond the presets. The rectangle that stands in for them
    // has 4 segments in VML and 6 in DrawingML.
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

        // The corner radius is 1000 * 16667 / 100000 = 166.67. From the centre of the corner's
        // arc, (30, 30) is 193.3 away and thus outside, (60, 60) only 150.9. The text keeps 0.2929
        // of the radius, 48.82, from each side.
        const DrawnShape round(ShapeValue::ROUND_RECT, vml);
        EXPECT_FALSE(round.path.IsVisible({30, 30}));
        EXPECT_TRUE(round.path.IsVisible({60, 60}));
        ExpectNear(round.text, {48.82, 48.82, 1902.36, 902.36});

        // With radii of 1000 and 500 around (1000, 500), the first point gives 0.72² + 0.72² =
        // 1.04, just outside, and the next gives 0.7² + 0.7² = 0.98, just inside.
        const DrawnShape ellipse(ShapeValue::ELLIPSE, vml);
        EXPECT_FALSE(ellipse.path.IsVisible({280, 140}));
        EXPECT_TRUE(ellipse.path.IsVisible({300, 150}));
        EXPECT_TRUE(ellipse.path.IsVisible({1700, 850}));
    }
    ExpectNear(DrawnShape(ShapeValue::RECT, false).text, frame);
    ExpectNear(DrawnShape(ShapeValue::ELLIPSE, false).text, {292.89, 146.45, 1414.21, 707.11});
}

TEST(GeometryFactoryTest, DrawsDrawingMLPresets) {
    // The probes lie close to an edge where possible. The slanted side of the parallelogram, for
    // example, runs from x = 50 at the top to 0 at the bottom, so at y = 10 it passes 47.5,
    // between the probes at 40 and 60. For the cloud callout, an adjust value of 100000 sets the
    // tip a whole height below the centre, at 10800 + 21600 = 32400, so both probes are below the
    // frame. The bracket has a radius of 10, of which 2.93 is cut from its text at top and bottom.
    const struct {
        ShapeValue::ShapeType type;
        std::vector<int> adjustValues;
        qro_graphics::Point size;
        qro_graphics::Rect text;
        qro_graphics::Point inside;
        qro_graphics::Point outside;
    } cases[] = {
        {ShapeValue::PARALLELOGRAM, {}, {400, 200}, {25, 27.08f, 350, 145.83f}, {60, 10}, {40, 10}},
        {ShapeValue::PLUS, {}, {300, 200}, {0, 50, 300, 100}, {60, 10}, {40, 10}},
        {ShapeValue::CUBE, {}, {200, 100}, {0, 25, 175, 75}, {190, 10}, {5, 5}},
        {ShapeValue::CORNER, {}, {200, 100}, {0, 50, 200, 50}, {25, 25}, {100, 25}},
        {ShapeValue::PIE, {}, {200, 100}, {29.29f, 14.64f, 141.42f, 70.71f}, {90, 10}, {110, 10}},
        {ShapeValue::CHORD,
         {},
         {2000, 1000},
         {292.89f, 146.45f, 1414.21f, 707.11f},
         {600, 500},
         {1600, 500}},
        {ShapeValue::ARC, {}, {2000, 1000}, {1000, 0, 1000, 500}, {1200, 100}, {900, 100}},
        {ShapeValue::BLOCK_ARC, {}, {2000, 1000}, {0, 0, 2000, 500}, {100, 450}, {1000, 450}},
        {ShapeValue::MOON, {}, {200, 200}, {29.29f, 47.9f, 70.71f, 104.2f}, {90, 100}, {110, 100}},
        {ShapeValue::LIGHTNING_BOLT,
         {},
         {21600, 21600},
         {8757, 7437, 5160, 6840},
         {10000, 9000},
         {20000, 9000}},
        // Wider than high, where the right edge is not the bottom edge.
        {ShapeValue::UTURN_ARROW, {}, {200, 100}, {0, 0, 200, 100}, {175, 70}, {100, 60}},
        {ShapeValue::DOWN_ARROW_CALLOUT,
         {},
         {1000, 1000},
         {0, 0, 1000, 649.77f},
         {500, 950},
         {350, 700}},
        {ShapeValue::CIRCULAR_ARROW,
         {},
         {1000, 1000},
         {190.64f, 190.64f, 618.73f, 618.73f},
         {875, 480},
         {500, 500}},
        {ShapeValue::CLOUD_CALLOUT,
         {0, 100000},
         {21600, 21600},
         {2977, 3262, 14110, 14075},
         {10800, 32900},
         {10800, 30800}},
        {ShapeValue::RIGHT_BRACKET,
         {10000},
         {100, 400},
         {0, 2.93f, 70.71f, 394.14f},
         {90, 200},
         {95, 3}},
        {ShapeValue::RIBBON, {}, {200, 100}, {50, 16.67f, 100, 83.33f}, {5, 5}, {10, 41.67f}},
        {ShapeValue::ELLIPSE_RIBBON,
         {},
         {1000, 1000},
         {250, 250, 500, 718.75f},
         {500, 500},
         {60, 380}},
    };
    for (const auto& [type, adjustValues, size, text, inside, outside] : cases) {
        SCOPED_TRACE(type);
        // The size belongs to the case, since many presets measure parts of themselves by their
        // shorter side.
        const DrawnShape shape(type, false, size.x, size.y, adjustValues);
        ExpectNear(shape.text, text);
        EXPECT_TRUE(shape.IsFilled(inside));
        EXPECT_FALSE(shape.IsFilled(outside));
    }
}

// On a shape as large as the space in which they count.
TEST(GeometryFactoryTest, DrawsVmlPresets) {
    // The text of the home plate ends halfway between the start of its point and the tip: (16200 +
    // 21600) / 2 = 18900.
    const struct {
        ShapeValue::ShapeType type;
        std::vector<int> adjustValues;
        qro_graphics::Rect text;
        qro_graphics::Point inside;
        qro_graphics::Point outside;
    } cases[] = {
        {ShapeValue::ISOSCELES_TRIANGLE,
         {},
         {5400, 10800, 10800, 7200},
         {10800, 900},
         {5000, 5000}},
        {ShapeValue::HOME_PLATE, {}, {0, 0, 18900, 21600}, {21000, 10800}, {21000, 2000}},
        {ShapeValue::MOON, {}, {3163.4f, 5173, 7636.6f, 11254}, {10000, 10800}, {12000, 10800}},
        // The outline starts with an arc, not at the corner of the space.
        {ShapeValue::BLOCK_ARC, {}, {0, 0, 21600, 10800}, {2700, 10000}, {1500, 1500}},
        {ShapeValue::CIRCULAR_ARROW, {}, {3163, 3163, 15274, 15274}, {18900, 15000}, {10800, 9000}},
        {ShapeValue::CURVED_LEFT_ARROW,
         {},
         {2893.8f, 3780, 15812.4f, 11880},
         {1000, 17280},
         {2000, 10800}},
        {ShapeValue::LEFT_UP_ARROW,
         {},
         {3085.25f, 12343, 15428.75f, 6171},
         {15428, 1000},
         {5000, 5000}},
        {ShapeValue::SEAL8, {}, {4958, 4958, 11684, 11684}, {10800, 500}, {500, 500}},
        {ShapeValue::ELLIPSE_RIBBON2,
         {},
         {5400, 639.9f, 10800, 15560.1f},
         {10800, 8000},
         {500, 13000}},
        {ShapeValue::WAVE, {}, {0, 5618, 21600, 10364}, {5400, 1000}, {16200, 1000}},
        // Some adjust values leave points that are no numbers; the rest is drawn.
        {ShapeValue::CLOUD_CALLOUT,
         {10800, 21600},
         {2977, 3262, 14110, 14075},
         {10800, 10800},
         {1000, 1000}},
        {ShapeValue::QUAD_ARROW,
         {10800, 8640, 4320},
         {0, 0, 21600, 21600},
         {10800, 8000},
         {3000, 3000}},
    };
    for (const auto& [type, adjustValues, text, inside, outside] : cases) {
        SCOPED_TRACE(type);
        // With a frame of 21600 each way, the scale is 1, so the expected numbers can be read as
        // frame or as space coordinates.
        const DrawnShape shape(type, true, 21600, 21600, adjustValues);
        ExpectNear(shape.text, text);
        EXPECT_TRUE(shape.IsFilled(inside));
        EXPECT_FALSE(shape.IsFilled(outside));
    }
}

TEST(GeometryFactoryTest, ShapesWithoutAWidthKeepTheirTextInTheFrame) {
    // A side of 0 makes the shortest side 0 too, and a formula that divides by it has no finite
    // result. The text still has to get a finite rectangle.
    ExpectNear(DrawnShape(ShapeValue::TRAPEZOID, false, 0, 1000).text, {0, 0, 0, 1000});
    ExpectNear(DrawnShape(ShapeValue::GEAR9, false, 1000, 0).text, {0, 0, 1000, 0});
}

// Holds for every preset.
TEST(GeometryFactoryTest, PresetsAreSound) {
    for (int type = 1; type <= 345; ++type) {
        for (const bool vml : {true, false}) {
            SCOPED_TRACE(testing::Message() << "type " << type << (vml ? " in VML" : ""));
            const AutoShape shape(static_cast<ShapeValue::ShapeType>(type), vml, false);
            const GeometryProperties& geometry = *shape.GetGeometry();
            // In VML, shapes may read more adjust values than a new one has.
            const int ownValueCount =
                shape.GetAdjustValue() ? shape.GetAdjustValue()->GetValueCount() : 0;
            // Formulas and segments may therefore use the indices up to 7 in VML; in DrawingML the
            // index has to be one that a new shape fills.
            const int adjustValueCount = vml ? 8 : ownValueCount;
            const int formulaCount =
                geometry.GetFormulas() ? static_cast<int>(geometry.GetFormulas()->size()) : 0;

            // The formula's own index serves as the count, so a reference to itself or to a later
            // formula fails. That rules out circles among the presets.
            for (int i = 0; i < formulaCount; ++i) {
                const Formula& formula = *geometry.GetFormulas()->at(i);
                // A formula with a wrong number of arguments would give 0 without any other sign.
                EXPECT_EQ(formula.GetArgumentCount(), Formula::CountArguments(formula.GetType()));
                for (int j = 0; j < formula.GetArgumentCount(); ++j)
                    ExpectSound(formula.GetArgument(j), i, adjustValueCount);
            }
            for (int i = 0; i < geometry.GetShapePathCount(); ++i) {
                const ShapePath& path = *geometry.GetShapePath(i);
                // ASSERT, because the next line would ask for segment -1 of an empty path.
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
    // Adjust values of angles count in 65536ths of a degree in VML: -5898240 is -90 degrees and
    // -11796480 is -180. Sizes are in twips, so 1440 is one inch.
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
        // A type without adjust values has no object for them at all, so callers must check for
        // null.
        if (adjustValues.empty())
            EXPECT_EQ(shape.GetAdjustValue(), nullptr);
        else
            EXPECT_EQ(shape.GetAdjustValue()->GetValues(), adjustValues);
        // With the last flag off, the bounds stay empty; the default size is given only on
        // request.
        EXPECT_EQ(AutoShape(type, vml, false).GetBounds(), ShapeBounds());
    }
}

TEST(AutoShapeTest, KeepsWhatTheNextTypeLeavesOpen) {
    AutoShape shape(ShapeValue::STRAIGHT_CONNECTOR1, false, false);
    // A connector sets all three flags. The callout that follows says nothing about them, so they
    // keep the connector's values even after its geometry is set up.
    EXPECT_TRUE(shape.IsArrowOK());
    EXPECT_FALSE(shape.IsFillOK() || shape.IsRotateOK());
    shape.SetShapeType(ShapeValue::WEDGE_RECT_CALLOUT);
    shape.InitGeometryProperties(false, false);
    EXPECT_TRUE(shape.IsArrowOK());
    EXPECT_FALSE(shape.IsFillOK() || shape.IsRotateOK());

    shape.SetSize(10, 20);
    // The same call has two outcomes here. With SEAL4 as the last argument, the size of 10 x 20
    // stays; with FLOW_CHART_PROCESS, the shape gets 1440 x 964, the size that the table above has
    // for other callouts. The shape type is not changed by the argument.
    shape.InitGeometryProperties(false, true, ShapeValue::SEAL4);
    EXPECT_EQ(shape.GetBounds(), ShapeBounds(0, 0, 10, 20));
    EXPECT_EQ(shape.GetShapeType(), ShapeValue::WEDGE_RECT_CALLOUT);
    shape.InitGeometryProperties(false, false);
    shape.InitGeometryProperties(false, true, ShapeValue::FLOW_CHART_PROCESS);
    EXPECT_EQ(shape.GetBounds(), ShapeBounds(0, 0, 1440, 964));
    EXPECT_EQ(shape.GetAdjustValue()->GetValues(), (std::vector<int>{-20833, 62500}));

    // Whether a text box may be rotated depends on the flavour and not only on the type.
    EXPECT_FALSE(AutoShape(ShapeValue::TEXT_BOX, true, false).IsRotateOK());
    EXPECT_TRUE(AutoShape(ShapeValue::TEXT_BOX, false, false).IsRotateOK());
}
