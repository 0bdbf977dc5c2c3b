/*
 * Checks the value behaviour of the shape formats: a mask records which properties are set, and
 * comparison looks at the mask as well as the values. The typed suite runs the same steps on nine
 * formats and uses Storage to show when two count as equal. The other tests cover fills with a
 * gradient or pattern, the nested fill of a line and the camera presets of a scene.
 */
#include <gtest/gtest.h>

#include <limits>
#include <memory>

#include "common/shapes/FillFormat.h"
#include "common/shapes/GlowFormat.h"
#include "common/shapes/InnerShadowFormat.h"
#include "common/shapes/LineFormat.h"
#include "common/shapes/OuterShadowFormat.h"
#include "common/shapes/ReflectionFormat.h"
#include "common/shapes/Scene3dFormat.h"
#include "common/shapes/SoftEdgeFormat.h"
#include "common/shapes/Sp3dFormat.h"
#include "common/Storage.h"

using namespace qro_common;

namespace {

const Color RED = ColorValue::Rgb(255, 0, 0);

template <typename Format>
class ShapeFormat : public testing::Test {};

using ShapeFormats =
    testing::Types<FillFormat, LineFormat, GlowFormat, InnerShadowFormat, OuterShadowFormat,
                   ReflectionFormat, SoftEdgeFormat, Scene3dFormat, Sp3dFormat>;
TYPED_TEST_SUITE(ShapeFormat, ShapeFormats);

// Puts a null behind each stop to show that nulls are dropped: positions {0, 1} make a list of
// four entries, of which two stops remain. The list and its stops pass to the gradient, so nothing
// here deletes them.
GradientFill MakeGradient(const std::vector<float>& positions) {
    GradientFill gradient;
    auto* stops = new std::vector<GradientStop*>;
    for (float position : positions) {
        stops->push_back(new GradientStop(RED, position));
        stops->push_back(nullptr);
    }
    gradient.SetGradientStops(stops);
    return gradient;
}

}  // namespace

TYPED_TEST(ShapeFormat, InternsByMaskAndValue) {
    Storage<TypeParam> pool;
    TypeParam format;
    EXPECT_EQ(pool.Register(format), 0);
    EXPECT_EQ(pool.Register(TypeParam()), 0);

    // A property that is set to its default is still set.
    format.Mark(0);
    // Only the mask differs from a new format, yet that is enough for an index of its own.
    EXPECT_EQ(pool.Register(format), 1);
    EXPECT_TRUE(TypeParam() < format && !(format < TypeParam()));

    const std::unique_ptr<TypeParam> copy(format.Clone());
    EXPECT_EQ(pool.Register(*copy), 1);
    format.Reset();
    EXPECT_EQ(pool.Register(format), 0);
}

TEST(FillFormat, CopiesItsParts) {
    FillFormat fill;
    fill.SetGradientFill(MakeGradient({0, 1}));
    fill.SetPatternFill(PatternFill());
    EXPECT_EQ(fill.GetMask(), 0x60u);

    auto copy = std::make_unique<FillFormat>(fill);
    EXPECT_EQ(*copy, fill);
    // Deleting the copy must leave the stops of fill alive, so the two may not share them.
    copy.reset();
    ASSERT_EQ(fill.GetGradientFill()->GetGradientStops().size(), 2u);
    EXPECT_EQ(fill.GetGradientFill()->GetGradientStops()[1].GetPosition(), 1);

    fill = FillFormat();
    EXPECT_EQ(fill.GetGradientFill(), nullptr);
}

TEST(FillFormat, OrdersByItsParts) {
    FillFormat plain;
    // Sets one of the two bits behind the 0x60 above without supplying a gradient; such a fill
    // sorts below those that have one.
    plain.SetMask(0x20);
    std::vector<FillFormat> ascending(4, plain);
    // Stops compare one after another, and a list comes before its own continuation: {0} is less
    // than {0, 1}, which is less than {0.5} because 0 is less than 0.5, although it is longer.
    const std::vector<float> stops[] = {{0}, {0, 1}, {0.5f}};
    for (int i = 0; i < 3; ++i)
        ascending[i + 1].SetGradientFill(MakeGradient(stops[i]));
    for (size_t i = 0; i < ascending.size(); ++i) {
        for (size_t j = 0; j < ascending.size(); ++j) {
            EXPECT_EQ(ascending[i] < ascending[j], i < j) << i << " " << j;
            EXPECT_EQ(ascending[i] == ascending[j], i == j) << i << " " << j;
        }
    }

    // Marked as set, with or without a list.
    GradientFill without = MakeGradient({1});
    without.SetGradientStops(nullptr);
    EXPECT_EQ(without, MakeGradient({}));
    EXPECT_NE(without, GradientFill());
}

TEST(LineFormat, ClearedPropertyIsAsNew) {
    LineFormat line;
    EXPECT_EQ(line.GetWidth(), 15);
    EXPECT_EQ(line.GetFillFormat().GetColor(), DEFAULT_LINE_COLOR);
    line.SetWidth(std::numeric_limits<float>::quiet_NaN());
    // NaN turns into 0; kept as it is, it would compare unequal even to itself.
    EXPECT_EQ(line.GetWidth(), 0);
    line.ClearWidth();
    EXPECT_EQ(line, LineFormat());
    line.GetFillFormat().SetFilled(true);
    EXPECT_NE(line, LineFormat());
}

TEST(Scene3dFormat, PresetCamerasSetTheirAngles) {
    const struct {
        Scene3DValue::CameraStyle style;
        uint32_t mask;
        float fieldOfView, latitude, longitude, revolution;
    } cases[] = {
        {Scene3DValue::CAMERA_NONE, 0x008, 1, 1, 1, 1},
        {Scene3DValue::CAMERA_ISOMETRIC_LEFT_DOWN, 0x1C8, 1, 2100000, 2700000, 0},
        {Scene3DValue::CAMERA_OBLIQUE_TOP, 0x1C8, 1, 0, 0, 0},
        {Scene3DValue::CAMERA_ORTHOGRAPHIC_FRONT, 0x008, 1, 1, 1, 1},
        {Scene3DValue::CAMERA_PERSPECTIVE_HEROIC_EXTREME_LEFT_FACING, 0x1D8, 4800000, 487347,
         2067641, 21425484},
        {Scene3DValue::CAMERA_PERSPECTIVE_RIGHT, 0x1D8, 2700000, 0, 20400000, 0},
        {Scene3DValue::CameraStyle(63), 0x008, 1, 1, 1, 1},
    };
    for (const auto& expected : cases) {
        Scene3dFormat scene;
        // The ones are markers: a preset that leaves a value alone leaves 1 behind. Clearing the
        // mask afterwards ensures that the bits seen below come from the style and its defaults.
        // 0x008 is the style, 0x1C0 the three angles and 0x010 the field of view, so 0x1C8 means a
        // preset with angles and 0x1D8 one with all four.
        scene.SetCameraFieldOfView(1);
        scene.SetCameraLatitude(1);
        scene.SetCameraLongitude(1);
        scene.SetCameraRevolution(1);
        scene.SetMask(0);
        scene.SetCameraStyle(expected.style);
        scene.InitCameraStyleDefaultValue();
        EXPECT_EQ(scene.GetMask(), expected.mask) << expected.style;
        EXPECT_EQ(scene.GetCameraFieldOfView(), expected.fieldOfView) << expected.style;
        EXPECT_EQ(scene.GetCameraLatitude(), expected.latitude) << expected.style;
        EXPECT_EQ(scene.GetCameraLongitude(), expected.longitude) << expected.style;
        EXPECT_EQ(scene.GetCameraRevolution(), expected.revolution) << expected.style;
    }
}
