/*
 * Looks up gallery entries for shape gradients, picture colours, effects and styles by index and
 * compares chosen ones with fixed values. The lookups are static and the tests share only the
 * resolve helper, so they don't depend on each other's order. The behaviour at the edges matters
 * as much as the values, and it differs: a gradient or effect outside its gallery is null, while a
 * duotone falls back to the first and a bevel to BEVEL_NONE.
 */
#include <gtest/gtest.h>

#include "ctrl/shapes/ShapeEffectUtil.h"
#include "ctrl/shapes/ShapeUIUtil.h"

using namespace qro_ctrl;
using namespace qro_common;

namespace {

// Passes null for both arguments, so it is meant for colours that resolve on their own.
unsigned int resolve(const Color& color) {
    return color.GetARGB(nullptr, nullptr).ToArgb32();
}

TEST(ShapeGalleriesTest, OfferGradients) {
    ASSERT_EQ(ShapeUIUtil::GetGradientStopsCount(), 30);
    const ShapeUIUtil::GradientStops& steel = *ShapeUIUtil::GetGradientStops(21);
    ASSERT_EQ(steel.size(), 8u);
    EXPECT_EQ(resolve(steel[1].GetColor()), 0xFF5F5F5F);
    EXPECT_EQ(steel[2].GetPosition(), 0.21001f);
    EXPECT_EQ(ShapeUIUtil::GetGradientStops(22)->back().GetPosition(), 0.81f);
    EXPECT_NEAR(ShapeUIUtil::GetGradientStops(19)->back().GetColor().GetAlpha(), 0.99, 1e-6);
    // With 30 entries the last index is 29, so -1 and 30 are the nearest ones outside.
    EXPECT_FALSE(ShapeUIUtil::GetGradientStops(-1));
    EXPECT_FALSE(ShapeUIUtil::GetGradientStops(30));

    EXPECT_EQ(ShapeUIUtil::GetGradientAngle(2), 5400000);
    EXPECT_EQ(ShapeUIUtil::GetGradientAngle(8), 0);
    EXPECT_EQ(ShapeUIUtil::GetGradientRects(1).fillTo, qro_graphics::Insets(100000, 0, 0, 100000));
    EXPECT_EQ(ShapeUIUtil::GetGradientRects(5).tile, qro_graphics::Insets());

    // Codes without a gradient give an empty list and not null.
    for (const int style : {-9, 5, 10, 55, 61})
        EXPECT_TRUE(ShapeUIUtil::CreateGradientStopsForShapeStyle(style).empty()) << style;
    const auto strong = ShapeUIUtil::CreateGradientStopsForShapeStyle(54);
    ASSERT_EQ(strong.size(), 2u);
    EXPECT_EQ(resolve(strong[0].GetColor()), 0xFFA1327F);
    // Different codes can share the same stops.
    EXPECT_EQ(strong, ShapeUIUtil::CreateGradientStopsForShapeStyle(52));
}

TEST(ShapeGalleriesTest, OfferPictureColors) {
    EXPECT_EQ(ShapeUIUtil::GetSepiaColors().first, 0xFF000000);
    ASSERT_EQ(ShapeUIUtil::GetDuotoneCount(), 14);
    EXPECT_EQ(ShapeUIUtil::GetDuotoneColors(6).first, 0xFF000000);
    EXPECT_EQ(ShapeUIUtil::GetDuotoneColors(7).second, 0xFFFFFFFF);
    EXPECT_EQ(ShapeUIUtil::GetDuotoneColors(14), ShapeUIUtil::GetDuotoneColors(0));
    // The host tells the presets apart by their colours.
    for (int index = 1; index < ShapeUIUtil::GetDuotoneCount(); ++index)
        EXPECT_NE(ShapeUIUtil::GetDuotoneColors(index), ShapeUIUtil::GetDuotoneColors(index - 1));
}

TEST(ShapeGalleriesTest, OfferEffects) {
    EXPECT_EQ(ShapeEffectUtil::GetInnerShadow(0)->GetDirection(), 13500000);
    // The entry exists but has no distance set, which callers have to ask for separately.
    EXPECT_FALSE(ShapeEffectUtil::GetInnerShadow(4)->HasDistance());
    EXPECT_FALSE(ShapeEffectUtil::GetInnerShadow(9));
    const OuterShadowFormat& around = *ShapeEffectUtil::GetOuterShadow(4);
    EXPECT_EQ(around.GetXScale(), 1.04f);
    EXPECT_FALSE(around.HasDistance() || around.HasDirection());
    EXPECT_EQ(ShapeEffectUtil::GetOuterShadow(10)->GetXSkew(), -1500000);
    EXPECT_FALSE(ShapeEffectUtil::GetOuterShadow(14));
    EXPECT_EQ(ShapeEffectUtil::GetReflection(9)->GetDistance(), 50800);
    EXPECT_EQ(ShapeEffectUtil::GetReflection(9)->GetEndAlpha(), 0.5f);
    EXPECT_FALSE(ShapeEffectUtil::GetReflection(15));
    EXPECT_EQ(ShapeEffectUtil::GetGlow(17)->GetRadius(), 190500);
    EXPECT_FALSE(ShapeEffectUtil::GetGlow(18));
    EXPECT_EQ(ShapeEffectUtil::GetSoftEdge(5)->GetRadius(), 381000);
    EXPECT_FALSE(ShapeEffectUtil::GetSoftEdge(-1));

    ASSERT_EQ(ShapeEffectUtil::GetBevelStyleCount(), 13);
    // Goes from index to style and back, which works only as long as no style is in the gallery
    // twice.
    for (int index = 0; index < 13; ++index)
        EXPECT_EQ(ShapeEffectUtil::GetBevelStyleIndex(ShapeEffectUtil::GetBevelStyle(index)),
                  index);
    EXPECT_EQ(ShapeEffectUtil::GetBevelStyle(13), Sp3DValue::BEVEL_NONE);
    // Index 12 exists, as the loop shows, but the style with the number 12 has no place in the
    // gallery: indexes and style numbers are not the same.
    EXPECT_EQ(ShapeEffectUtil::GetBevelStyleIndex(static_cast<Sp3DValue::BevelStyle>(12)), -1);
    EXPECT_EQ(ShapeEffectUtil::GetDefaultBevelWidth(Sp3DValue::BEVEL_COOL_SLANT), 13);
    EXPECT_EQ(ShapeEffectUtil::GetDefaultBevelHeight(Sp3DValue::BEVEL_RIBLET), 11);
}

// The style's width wins over the given line's, so 100 becomes 60, while the oval arrow head of
// the given line stays. Without a given line the style's own line comes out unchanged.
TEST(ShapeGalleriesTest, MergeStylesIntoLines) {
    EXPECT_FALSE(ShapeEffectUtil::GetStyle(42));
    const StyleItem& frame = *ShapeEffectUtil::GetStyle(36);
    EXPECT_FALSE(frame.fill.GetFilled());
    EXPECT_EQ(frame.line.GetWidth(), 60);
    EXPECT_TRUE(frame.effects.reflection && !frame.effects.outerShadow);

    LineFormat arrow;
    arrow.SetEndArrowHead(LineValue::ARROW_HEAD_OVAL);
    arrow.SetWidth(100);
    const LineFormat merged = frame.MergeLineFormat(&arrow);
    EXPECT_EQ(merged.GetEndArrowHead(), LineValue::ARROW_HEAD_OVAL);
    EXPECT_EQ(merged.GetWidth(), 60);
    EXPECT_EQ(frame.MergeLineFormat(nullptr), frame.line);
    // A style without a line resets the one that is there.
    EXPECT_EQ(ShapeEffectUtil::GetStyle(24)->MergeLineFormat(&arrow).GetWidth(), 15);
}

}  // namespace
