/*
 * Compares colour, arc, angle, length and unit calculations with numbers worked out by hand. Most
 * tests are pure calls, but the pixel conversions read the screen resolution from a global
 * environment, so those tests set it through a scoped guard. The last test follows the state a
 * width helper carries from one call to the next.
 */
#include "common/graphics/GraphicsUtil.h"

#include "base/environment/Environment.h"
#include "common/graphics/Path.h"
#include "common/renderer/CompatSpaceWidth.h"
#include "common/renderer/RenderingUtils.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

using namespace qro_graphics;
using qro_base::UnitConverter;

namespace {

// Sets the global resolution for one scope and puts the former value back in the destructor, so
// that other tests don't inherit it. It has to be a named variable, since a temporary would be
// undone at once.
class ScreenResolution {
public:
    explicit ScreenResolution(uint16_t resolution) {
        qro_base::Environment::GetInstance()->SetScreenResolution(resolution);
    }
    ~ScreenResolution() { qro_base::Environment::GetInstance()->SetScreenResolution(old_); }

private:
    // The initialiser runs before the constructor body, so this is the value from before the
    // change.
    uint16_t old_ = qro_base::Environment::GetInstance()->GetScreenResolution();
};

TEST(GraphicsUtil, ConvertsColours) {
    // Components run from 0 to 1, and red is expected at hue 1, the same angle as 0. For 200, 100,
    // 50 the lightness is 250 / 2 / 255 = 0.4902, the saturation 150 / 250 = 0.6 and the hue (50 /
    // 150) / 6 = 1 / 18.
    const struct {
        unsigned char rgb[3];
        float hsl[3];
    } cases[] = {
        {{255, 0, 0}, {1, 1, 0.5f}},
        {{255, 255, 0}, {1 / 6.0f, 1, 0.5f}},
        {{0, 0, 255}, {2 / 3.0f, 1, 0.5f}},
        {{128, 128, 128}, {0, 0, 0.50196f}},
        {{0, 0, 0}, {0, 0, 0}},
        {{200, 100, 50}, {1 / 18.0f, 0.6f, 0.4902f}},
    };
    for (const auto& c : cases) {
        // 9 is outside the range of results, so an output left unwritten fails the comparison.
        float h = 9;
        float s = 9;
        float l = 9;
        GraphicsUtil::RGB2HSL(c.rgb[0], c.rgb[1], c.rgb[2], h, s, l);
        EXPECT_NEAR(h, c.hsl[0], 1e-4);
        EXPECT_NEAR(s, c.hsl[1], 1e-4);
        EXPECT_NEAR(l, c.hsl[2], 1e-4);
        unsigned char r = 0;
        unsigned char g = 0;
        unsigned char b = 0;
        GraphicsUtil::HSL2RGB(h, s, l, r, g, b);
        EXPECT_NEAR(r, c.rgb[0], 1);
        EXPECT_NEAR(g, c.rgb[1], 1);
        EXPECT_NEAR(b, c.rgb[2], 1);
    }
    unsigned char r = 0;
    unsigned char g = 0;
    unsigned char b = 0;
    GraphicsUtil::HSL2RGB(0, 0, 0.5f, r, g, b);
    // Grey drops the fraction of 127.5, while the coloured case below rounds the same 127.5 up to
    // 128.
    EXPECT_EQ(r, 127);
    GraphicsUtil::HSL2RGB(0, 1, 0.25f, r, g, b);
    EXPECT_EQ(r, 128);
    EXPECT_EQ(g, 0);
    // 128 / 255 is about 0.502. The tint gives 0.2 * 0.502 + (1 - 0.502) = 0.598, and the shade
    // 0.8 * 0.502 = 0.402.
    EXPECT_NEAR(GraphicsUtil::ApplyTint(0.2f, 128), 0.59843, 1e-5);
    EXPECT_NEAR(GraphicsUtil::ApplyShade(0.8f, 128), 0.40157, 1e-5);
}

TEST(GraphicsUtil, BuildsArcsAsCubicCurves) {
    const Rect circle(0, 0, 100, 100);
    // The list holds the start point and three more for each curve: 4 is one curve, 7 is two, and
    // an extent of 0 stands for the whole ellipse in four curves, 13 points.
    EXPECT_EQ(GraphicsUtil::CreateBezierFromArc(circle, 0, 45).size(), 4u);
    EXPECT_EQ(GraphicsUtil::CreateBezierFromArc(circle, 0, 90).size(), 7u);
    EXPECT_EQ(GraphicsUtil::CreateBezierFromArc(circle, 0, 100).size(), 7u);
    const std::vector<Point> whole = GraphicsUtil::CreateBezierFromArc(circle, 0, 0);
    ASSERT_EQ(whole.size(), 13u);
    EXPECT_NEAR(whole[1].y, 50 + 50 * 0.55228, 1e-3);

    // From the right, clockwise on the page.
    const std::vector<Point> arc = GraphicsUtil::CreateBezierFromArc(circle, 0, 45);
    EXPECT_NEAR(arc[0].x, 100, 1e-3);
    // 50 + 50 * cos 45° = 85.355. The equal y shows that the angle grows downwards.
    EXPECT_NEAR(arc[3].x, 85.355, 1e-3);
    EXPECT_NEAR(arc[3].y, 85.355, 1e-3);

    // Boxes without width, height or both must not lead to a division that leaves infinite or
    // undefined coordinates.
    for (const Rect& flat : {Rect(5, 5, 0, 0), Rect(5, 5, 10, 0), Rect(5, 5, 0, 10)}) {
        for (const Point& p : GraphicsUtil::CreateBezierFromArc(flat, 30, 200))
            EXPECT_TRUE(std::isfinite(p.x) && std::isfinite(p.y));
    }
}

TEST(GraphicsUtil, MeasuresAnglesAndLengths) {
    constexpr float PI = std::numbers::pi_v<float>;
    EXPECT_EQ(GraphicsUtil::GetAngleFromPoints({0, 0}, {0, -5}), 270);
    EXPECT_EQ(GraphicsUtil::GetAngleFromPoints({0, 0}, {0, 5}), 90);
    EXPECT_FLOAT_EQ(GraphicsUtil::GetAngleFromPoints({0, 0}, {-1, 0}), 180);

    const Rect ellipse(0, 0, 20, 10);
    EXPECT_FLOAT_EQ(GraphicsUtil::GetRadianByPoint(ellipse, {10, 5}), PI / 4);
    EXPECT_FLOAT_EQ(GraphicsUtil::GetRadianByPoint(ellipse, {20, 5}), 2 * PI);
    // Angles run anticlockwise on the page here, unlike those above, and offsets are scaled by the
    // radii first: (-10, -5) becomes one unit left and one up, which is 135°. The centre has no
    // direction and yields PI / 4.
    EXPECT_FLOAT_EQ(GraphicsUtil::GetRadianByPoint(ellipse, {0, 0}), 3 * PI / 4);
    EXPECT_FLOAT_EQ(GraphicsUtil::GetExtentRadian(1, 2, false), 1);
    EXPECT_FLOAT_EQ(GraphicsUtil::GetExtentRadian(1, 2, true), 1 - 2 * PI);
    // Equal angles in this direction mean a full turn, not an empty extent.
    EXPECT_FLOAT_EQ(GraphicsUtil::GetExtentRadian(1, 1, true), -2 * PI);

    const auto length = [](float t, unsigned int steps) {
        return GraphicsUtil::GetLengthFormBezier({0, 0}, {1, 0}, {2, 0}, {3, 0}, t, steps);
    };
    EXPECT_NEAR(length(1, 10), 3, 1e-5);
    // A parameter beyond 1 measures no further than the end of the curve.
    EXPECT_NEAR(length(2, 10), 3, 1e-5);
    EXPECT_EQ(length(1, 0), 0);
}

TEST(GraphicsUtil, ConvertsUnits) {
    const ScreenResolution screen(160);
    // Centimetres go through 567 twips, so 2.54 cm is 1440.18 twips and slightly more than an
    // inch. A value with an unknown unit comes back unconverted.
    const struct {
        float value;
        UnitConverter::Unit from;
        UnitConverter::Unit to;
        float result;
    } cases[] = {
        {12700, UnitConverter::EMU, UnitConverter::POINT, 1},
        {2.54f, UnitConverter::CENTIMETRE, UnitConverter::INCH, 1.000125f},
        {567, UnitConverter::TWIP, UnitConverter::CENTIMETRE, 1},
        {10, UnitConverter::MILLIMETRE, UnitConverter::TWIP, 567},
        {160, UnitConverter::PIXEL, UnitConverter::INCH, 1},
        {7, static_cast<UnitConverter::Unit>(99), UnitConverter::TWIP, 7},
    };
    for (const auto& c : cases) {
        Rect rect(c.value, 0, c.value, -c.value);
        // The third argument scales the result, so even the unknown unit ends up doubled, as 14.
        GraphicsUtil::ConvertUnit(c.from, c.to, 2, &rect);
        EXPECT_FLOAT_EQ(rect.x, 2 * c.result);
        EXPECT_FLOAT_EQ(rect.height, -2 * c.result);
    }
}

TEST(RenderingUtils, FindsScreenPixels) {
    const ScreenResolution screen(160);
    Rect out;
    qro_renderer::RenderingUtils::CalcPixelScreenRegion(Rect(1440, 720, 2880, 1440), 10, 20, 1,
                                                        out);
    // At 160 pixels and 1440 twips to the inch, x is 10 + 1440 * 160 / 1440 = 170 and y is 20 + 80
    // = 100.
    EXPECT_EQ(out, Rect(170, 100, 320, 160));
    qro_renderer::RenderingUtils::CalcPixelScreenRegion(10, 20, 0, 1440, 720, 2880, 1440, out);
    EXPECT_EQ(out, Rect(10, 20, 0, 0));
}

TEST(CompatSpaceWidth, MovesWhatFollowsASpace) {
    qro_renderer::CompatSpaceWidth widths;
    EXPECT_TRUE(widths.IsPreCompatChar(true));
    widths.referenceWidth = 6;
    widths.SetAdjustWidth(true, 4);
    widths.SetPreCompatChar(0, true);
    // The character after index 0 moves by the reference width less the adjusted one, 6 - 4 = 2.
    // Index 0 itself doesn't move.
    EXPECT_EQ(widths.GetAdjustWidth(1, false), 2);
    EXPECT_EQ(widths.GetAdjustWidth(0, false), 0);
    widths.SetPreCompatChar(0, false);
    EXPECT_FALSE(widths.IsPreCompatChar(true));
    widths.Reset();
    EXPECT_EQ(widths.GetAdjustWidth(), 0);
}

}  // namespace
