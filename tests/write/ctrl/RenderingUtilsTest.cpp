/*
 * Checks how shades, border codes and fill patterns of the document model turn into what the
 * renderer draws. Convert builds a shade from a pattern and two colours and hands back the format
 * that RenderingUtils fills in, which is compared field by field with a table.
 */
#include "write/ctrl/render/RenderingUtils.h"

#include <gtest/gtest.h>

#include "common/colors/Color.h"
#include "common/renderer/Attribute.h"
#include "write/model/formats/Shade.h"

using namespace qro_write_ctrl;
using qro_common::Color;
using qro_common::ColorValue;
using qro_renderer::StrokeType;
using qro_write::Shade;

namespace {

constexpr uint32_t BLACK = 0xFF000000;
constexpr uint32_t WHITE = 0xFFFFFFFF;
constexpr uint32_t RED = 0xFFFF0000;

ShadeFormat Convert(uint8_t pattern, const Color& patternColor, const Color& fill) {
    Shade shade(pattern);
    shade.SetPatternColor(patternColor);
    shade.SetFill(fill);
    ShadeFormat format;
    RenderingUtils::SetShadeFormat(shade, format, nullptr);
    return format;
}

}  // namespace

TEST(RenderingUtilsTest, ShadesBecomeFills) {
    const Color automatic;
    const Color red = ColorValue::Rgb(255, 0, 0);
    const Color white = ColorValue::Rgb(255, 255, 255);
    // A percentage becomes alpha when the fill is automatic or white: 25 gives 63 of 255, and 50
    // gives 127, both rounded down. On another fill the colours are mixed and stay opaque: a
    // quarter of black on red leaves 191, or BF, of the red. An automatic pattern colour counts as
    // black, and an automatic fill without a pattern draws nothing.
    const struct {
        int pattern;
        Color patternColor;
        Color fill;
        ShadeFormat expected;
    } cases[] = {
        {Shade::CLEAR, automatic, automatic, {0, WHITE, 0, 255, false, false}},
        {Shade::CLEAR, automatic, white, {WHITE, WHITE, 0, 255, true, false}},
        {Shade::CLEAR, automatic, red, {RED, WHITE, 100, 255, true, false}},
        {Shade::SOLID, automatic, red, {BLACK, WHITE, 100, 255, true, false}},
        {25, automatic, automatic, {BLACK, WHITE, 100, 63, true, false}},
        {25, automatic, red, {0xFFBF0000, WHITE, 100, 255, true, false}},
        {50, red, white, {RED, WHITE, 100, 127, true, false}},
        {Shade::HORIZONTAL_STRIPE, automatic, automatic, {BLACK, WHITE, 101, 255, true, true}},
        {Shade::NIL, automatic, automatic, {0, WHITE, 0, 255, false, false}},
    };
    for (const auto& c : cases) {
        // Named patterns and plain percentages share this one number, which the shade takes as a
        // byte.
        const ShadeFormat format = Convert(static_cast<uint8_t>(c.pattern), c.patternColor, c.fill);
        const auto key = [](const ShadeFormat& f) {
            return std::tuple(f.color, f.patternColor, f.pattern, f.alpha, f.hasFill, f.hasPattern);
        };
        EXPECT_EQ(key(format), key(c.expected)) << c.pattern;
    }
}

// 17 is still a stroke of its own, while 18 falls back to a solid line. Fill patterns fall back to
// the plain one in the same way, as 4 does.
TEST(RenderingUtilsTest, CodesOfFilesThatHaveNoCounterpartGiveTheSimplestOne) {
    using qro_text::BORDER_STYLE;
    EXPECT_EQ(RenderingUtils::ConvertTextStrokeType(17), StrokeType::DOUBLE_WAVE);
    EXPECT_EQ(RenderingUtils::ConvertTextStrokeType(18), StrokeType::SOLID);
    EXPECT_EQ(RenderingUtils::ConvertStrokeType(BORDER_STYLE::INSET), StrokeType::TRIPLE);
    EXPECT_EQ(RenderingUtils::ConvertStrokeType(BORDER_STYLE::ART_FIRST), StrokeType::SOLID);
    EXPECT_EQ(RenderingUtils::GetFillPatternType(95), 12);
    EXPECT_EQ(RenderingUtils::GetFillPatternType(4), qro_renderer::Attribute::PLAIN_PATTERN);
}
