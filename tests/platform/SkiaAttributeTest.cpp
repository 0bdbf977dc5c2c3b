/*
 * Checks how font names become typefaces, how an attribute's fields become a Skia paint, and how
 * strokes become path effects and arrow heads. Font tests start the test fonts first, register a
 * name with the FontManager and pass the index on to the mapper or the attribute. Shaders and
 * colour filters reach the paint only through UpdatePaint, while transfer modes show in it at
 * once. An attribute refers to its stroke rather than copying it, so later changes to the stroke
 * count without setting it again.
 */
#include "platform/graphics/SkiaAttribute.h"

#include <gtest/gtest.h>

#include "common/graphics/LinearGradient.h"
#include "common/renderer/DashPathEffect.h"
#include "common/renderer/Stroke.h"
#include "fonts/FontManager.h"
#include "platform/graphics/ArrowUtil.h"
#include "platform/graphics/SkiaPath.h"
#include "platform/graphics/SkiaPathEffect.h"
#include "support/TestFonts.h"

namespace {

using qro_common::FontManager;
using qro_graphics::Point;
using qro_ni::ArrowUtil;
using qro_ni::SkiaAttribute;
using qro_ni::SkiaPath;
using qro_renderer::RasterOpMode;
using qro_renderer::Stroke;
using qro_renderer::StrokeType;

TEST(SkiaAttributeTest, LoadsEachFontOnce) {
    test_support::StartTestFonts();
    FontManager& fonts = *FontManager::instance;
    qro_ni::SkiaFontMapper mapper;
    const int serif = fonts.Register("Liberation Serif");
    SkTypeface* regular = mapper.GetFontStyle(serif, false, false);
    ASSERT_NE(regular, nullptr);
    // Asking again must return the same object, which is what the pointer comparison shows.
    EXPECT_EQ(mapper.GetFontStyle(serif, false, false), regular);
    SkTypeface* bold = mapper.GetFontStyle(serif, true, false);
    EXPECT_NE(bold, regular);
    EXPECT_TRUE(bold->isBold());
    EXPECT_EQ(mapper.GetFontStyle(serif, 0, false, false), regular) << "one file, one typeface";
    // An unknown name still yields a typeface, so text in a font that is not installed can be
    // drawn.
    EXPECT_NE(mapper.GetFontStyle(fonts.Register("Not Installed"), false, false), nullptr);

    // All faces of the collection are in one file.
    SkTypeface* korean = mapper.GetFontStyle(fonts.GetFontIndex("Noto Sans CJK KR"), false, false);
    SkTypeface* chinese = mapper.GetFontStyle(fonts.GetFontIndex("Noto Sans CJK SC"), false, false);
    ASSERT_TRUE(korean && chinese);
    // The path alone can't tell these faces apart; a cache that used only the path would return
    // the Korean face for the Chinese one.
    EXPECT_EQ(korean->path(), chinese->path());
    EXPECT_NE(korean->faceIndex(), chinese->faceIndex());
}

TEST(SkiaAttributeTest, MeasuresText) {
    test_support::StartTestFonts();
    SkiaAttribute attribute;
    attribute.SetFontIndex(FontManager::instance->Register("Liberation Mono"));
    attribute.SetFontSize(20);
    const float width = attribute.GetStringWidth("m");
    EXPECT_NEAR(width, 12, 0.1f);
    // Lengths count the units of the text's type: é takes two bytes, so this text has 3 chars but
    // only 2 units in the wider forms below.
    EXPECT_FLOAT_EQ(attribute.GetStringWidth("mé", 3), 2 * width);
    // Starts at offset 1 and takes 2 characters, leaving out both hyphens.
    EXPECT_FLOAT_EQ(attribute.GetStringWidth("-mm-", 1, 2), 2 * width);
    EXPECT_FLOAT_EQ(attribute.GetStringWidth(u"mé", 2), 2 * width);
    EXPECT_FLOAT_EQ(attribute.GetStringWidth(U"mé", 2), 2 * width);
    // The measuring scale must cancel out of the result and leave the paint's text size at 20.
    attribute.SetMeasuringScale(2);
    EXPECT_FLOAT_EQ(attribute.GetStringWidth("m"), width);
    EXPECT_EQ(attribute.GetSkPaint().getTextSize(), 20);

    float widths[2] = {};
    // The result and the widths go by characters, not bytes: the three bytes give 2.
    EXPECT_EQ(attribute.GetTextWidths("mé", widths), 2);
    EXPECT_FLOAT_EQ(widths[1], width);

    qro_renderer::FontMetricsInt metrics;
    EXPECT_GE(attribute.GetFontMetricsInt(metrics), 20);
    // The ascent is positive here, unlike the one in SkPaint::FontMetrics.
    EXPECT_NEAR(metrics.ascent, 20 * 0.83f, 0.5f);
    EXPECT_NEAR(metrics.descent, 20 * 0.3f, 0.5f);
}

TEST(SkiaAttributeTest, OutlinesText) {
    test_support::StartTestFonts();
    SkiaAttribute attribute;
    attribute.SetFontIndex(FontManager::instance->Register("Liberation Mono"));
    attribute.SetFontSize(20);
    const auto outline = [&](auto text, int length) {
        SkiaPath path;
        attribute.GetTextPath(text, length, 100, 100, path);
        return path.GetBounds();
    };
    // A character of this font is 12 wide at size 20, so the letter has to lie between 100 and
    // 112.
    const qro_graphics::Rect letter = outline("é", 2);
    EXPECT_GT(letter.x, 100);
    EXPECT_LT(letter.x + letter.width, 112);
    EXPECT_EQ(outline(u"é", 1), letter);
    EXPECT_EQ(outline(U"é", 1), letter);
    // With this encoding the length of a char text no longer counts bytes: 1 covers the two bytes
    // of é.
    attribute.SetTextEncoding(SkiaAttribute::UTF16);
    EXPECT_EQ(outline("é", 1), letter);
    attribute.SetTextEncoding(SkiaAttribute::UTF32);
    EXPECT_EQ(outline("é", 1), qro_graphics::Rect());
}

TEST(SkiaAttributeTest, TurnsFieldsIntoPaint) {
    SkiaAttribute attribute;
    // A reference to the attribute's own paint, so the updates below are visible through it.
    const SkPaint& paint = attribute.GetSkPaint();
    const unsigned int colors[] = {0xFF000000, 0xFFFFFFFF};
    qro_graphics::LinearGradient gradient(Point(0, 0), Point(1, 1), colors, nullptr, 2,
                                          qro_graphics::Shader::CLAMP);
    attribute.SetShader(&gradient);
    attribute.SetColorFilter({RasterOpMode::DESTINATION_IN, 0x7F000000});
    attribute.UpdatePaint(1);
    EXPECT_NE(paint.getShader(), nullptr);
    ASSERT_NE(paint.getColorFilter(), nullptr);
    EXPECT_EQ(paint.getColorFilter()->mode(), SkXfermode::kDstIn_Mode);

    SkiaAttribute copy(attribute);
    copy.UpdatePaint(1);
    // The copy builds a shader of its own instead of sharing the one of the original.
    EXPECT_NE(copy.GetSkPaint().getShader(), paint.getShader());
    attribute.SetShader(nullptr);
    attribute.SetColorFilter({});
    // Clearing the fields removes the shader and the filter from the paint only with this update.
    attribute.UpdatePaint(1);
    EXPECT_EQ(paint.getShader(), nullptr);
    EXPECT_EQ(paint.getColorFilter(), nullptr);

    attribute.SetXferMode(RasterOpMode::XOR);
    EXPECT_EQ(paint.getXfermode()->mode(), SkXfermode::kXor_Mode);
    attribute.SetXferMode(RasterOpMode::NONE);
    EXPECT_EQ(paint.getXfermode()->mode(), SkXfermode::kSrc_Mode);
    attribute.SetXferMode(RasterOpMode::SOURCE_OVER);
    // Drawing over is what a paint does without a transfer mode, so null stands for it.
    EXPECT_EQ(paint.getXfermode(), nullptr);
}

TEST(SkiaAttributeTest, FindsPathEffects) {
    using Kind = SkPathEffect::Kind;
    Stroke stroke;
    stroke.SetWidth(6);
    SkiaAttribute attribute;
    // The stroke is kept by pointer and has to live as long as the attribute uses it.
    attribute.SetStroke(&stroke);
    const auto find = [&] { return attribute.GetSkPathEffect(false); };
    const auto findKind = [&] {
        const auto effect = find();
        return effect ? effect->kind() : Kind::none;
    };
    EXPECT_EQ(findKind(), Kind::none);
    stroke.SetType(StrokeType::DASH);
    EXPECT_EQ(findKind(), Kind::dash);
    // Both results are alive during the comparison, so two separate objects could not share an
    // address.
    EXPECT_EQ(find(), find()) << "made once";
    stroke.SetType(StrokeType::DOUBLE);
    EXPECT_EQ(findKind(), Kind::stamp);
    EXPECT_EQ(find(), find());
    // A double line that is also dashed needs both effects, joined into one.
    stroke.SetDashType(StrokeType::DASH);
    EXPECT_EQ(findKind(), Kind::compose);
    EXPECT_EQ(find(), find());

    // The caller's own dashes are new each time and must not be kept.
    qro_renderer::DashPathEffect dashes({3, 4});
    attribute.SetPathEffect(&dashes);
    stroke.SetDashType(StrokeType::CUSTOM);
    EXPECT_EQ(findKind(), Kind::compose);
    // The temporary result holds the only reference, so neither the attribute nor the stroke has
    // kept the effect.
    EXPECT_EQ(find()->getRefCnt(), 1);
    stroke.SetType(StrokeType::SOLID);
    EXPECT_EQ(findKind(), Kind::dash);
    stroke.SetType(StrokeType::NO_LINE);
    EXPECT_EQ(findKind(), Kind::none);
}

TEST(ArrowUtilTest, OutlinesHeads) {
    constexpr auto MEDIUM = StrokeType::MEDIUM_LENGTH_ARROW;
    constexpr auto MEDIUM_WIDTH = StrokeType::MEDIUM_WIDTH_ARROW;
    // The first number follows the length, 8 * 1.5 = 12, and the second the width, 8 * 0.75 = 6.
    EXPECT_EQ(ArrowUtil::GetArrowScaledRadius(8, StrokeType::LONG_ARROW, StrokeType::NARROW_ARROW),
              std::pair(12.0f, 6.0f));
    // An unknown length makes both numbers fall back to the plain 8, even though the width is a
    // known one.
    EXPECT_EQ(ArrowUtil::GetArrowScaledRadius(8, static_cast<ArrowUtil::Length>(5),
                                              StrokeType::NARROW_ARROW),
              std::pair(8.0f, 8.0f));
    const auto outline = [](ArrowUtil::Head head, float angle) {
        return ArrowUtil::CreateArrowPoints({0, 0}, angle, 4, head, MEDIUM, MEDIUM_WIDTH);
    };
    using Points = std::vector<Point>;
    // The tip is the given point, and at angle 0 the head extends from it towards positive x.
    EXPECT_EQ(outline(StrokeType::OPEN_ARROW, 0), (Points{{8, 4}, {0, 0}, {8, -4}}));
    // A quarter turn takes (x, y) to (-y, x), so (8, 4) becomes (-4, 8).
    const Points turned = outline(StrokeType::OPEN_ARROW, 90);
    EXPECT_NEAR(turned[0].x, -4, 1e-4);
    EXPECT_NEAR(turned[0].y, 8, 1e-4);
    EXPECT_EQ(outline(StrokeType::OVAL_ARROW, 0).size(), 16u) << "four curves of four points";
    EXPECT_TRUE(outline(StrokeType::NO_ARROW, 0).empty());
    // A rectangle with the triangle of the head cut out of it. It starts 2, half the line width of
    // 4, beyond the tip.
    EXPECT_EQ(
        ArrowUtil::CreateDropPoints({0, 0}, 0, 4, StrokeType::TRIANGLE_ARROW, MEDIUM, MEDIUM_WIDTH),
        (Points{{-2, -4}, {8, -4}, {0, 0}, {8, 4}, {-2, 4}}));
}

}  // namespace
