#include "write/ctrl/render/RenderingUtils.h"

#include "common/colors/Color.h"
#include "common/renderer/Attribute.h"
#include "common/shapes/PatternImageValue.h"
#include "write/model/formats/Shade.h"

namespace qro_write_ctrl {

using qro_common::PatternImageValue;
using qro_renderer::StrokeType;
using qro_write::Shade;

namespace {

constexpr uint32_t BLACK = 0xFF000000;
constexpr uint32_t WHITE = 0xFFFFFFFF;

// clang-format off
// By Underline::TYPE.
constexpr StrokeType::TYPE UNDERLINE_STROKES[] = {
    StrokeType::NO_LINE,
    StrokeType::WORDS,
    StrokeType::SOLID,
    StrokeType::DOUBLE,
    StrokeType::HEAVY_SOLID,
    StrokeType::DOT,
    StrokeType::HEAVY_DOT,
    StrokeType::DASH,
    StrokeType::HEAVY_DASH,
    StrokeType::LONG_DASH,
    StrokeType::HEAVY_LONG_DASH,
    StrokeType::DASH_DOT,
    StrokeType::HEAVY_DASH_DOT,
    StrokeType::DASH_DOT_DOT,
    StrokeType::HEAVY_DASH_DOT_DOT,
    StrokeType::WAVE,
    StrokeType::HEAVY_WAVE,
    StrokeType::DOUBLE_WAVE,
};

// By BORDER_STYLE.
constexpr StrokeType::TYPE BORDER_STROKES[] = {
    StrokeType::NO_LINE,
    StrokeType::SOLID,
    StrokeType::THICK_THIN,  // thick
    StrokeType::DOUBLE,
    StrokeType::DOT,
    StrokeType::BORDER_DASH,
    StrokeType::DASH_DOT,
    StrokeType::DASH_DOT_DOT,
    StrokeType::TRIPLE,
    StrokeType::THIN_THICK,  // with a small gap
    StrokeType::THICK_THIN,
    StrokeType::THIN_THICK_THIN,
    StrokeType::THIN_THICK,  // medium
    StrokeType::THICK_THIN,
    StrokeType::THIN_THICK_THIN,
    StrokeType::THIN_THICK,  // large
    StrokeType::THICK_THIN,
    StrokeType::THIN_THICK_THIN,
    StrokeType::WAVE,
    StrokeType::DOUBLE_WAVE,
    StrokeType::DASH_SMALL_GAP,
    StrokeType::DASH_DOT_STROKED,
    StrokeType::SOLID,  // embossed
    StrokeType::SOLID,  // engraved
    StrokeType::TRIPLE,  // outset
    StrokeType::TRIPLE,  // inset
};
// clang-format on

bool IsPercentage(uint8_t pattern) {
    return pattern >= 5 && pattern <= 95;
}

uint32_t MixColors(uint32_t color, uint32_t ground, uint32_t percentage) {
    uint32_t mixed = 0;
    for (const int shift : {0, 8, 16, 24}) {
        const uint32_t part =
            (color >> shift & 0xFF) * percentage + (ground >> shift & 0xFF) * (100 - percentage);
        mixed |= part / 100 << shift;
    }
    return mixed;
}

}  // namespace

uint32_t RenderingUtils::GetColor(const qro_common::ColorScheme* scheme,
                                  const qro_common::Color& color) {
    return color.GetARGB(scheme, nullptr).ToArgb32();
}

uint8_t RenderingUtils::GetShadeAlphaValue(uint8_t pattern) {
    if (pattern == 0 || pattern >= 100)
        return 255;
    return static_cast<uint8_t>(pattern / 100.0f * 255);
}

void RenderingUtils::SetShadeFormat(const Shade& shade, ShadeFormat& out,
                                    const qro_common::ColorScheme* scheme) {
    out = ShadeFormat();
    out.patternColor = WHITE;
    const uint8_t pattern = shade.GetPattern();
    if (pattern == Shade::NIL)
        return;
    const bool hasPatternColor = !shade.GetPatternColor().IsAutomatic();
    const bool hasFillColor = !shade.GetFill().IsAutomatic();
    const uint32_t color = hasPatternColor ? GetColor(scheme, shade.GetPatternColor()) : BLACK;
    const uint32_t fill = hasFillColor ? GetColor(scheme, shade.GetFill()) : WHITE;

    if (pattern == Shade::CLEAR) {
        out.hasFill = hasFillColor;
        if (!hasFillColor)
            return;
        out.pattern = fill == WHITE ? Shade::CLEAR : Shade::SOLID;
        out.color = fill;
        return;
    }

    out.hasFill = true;
    out.pattern = pattern;
    out.color = color;
    if (pattern == Shade::SOLID)
        return;
    if (!IsPercentage(pattern)) {
        out.hasPattern = true;
        out.patternColor = fill;
        return;
    }
    // So much of one colour on another makes a third, and needs no pattern.
    out.pattern = Shade::SOLID;
    if (fill == WHITE)
        out.alpha = GetShadeAlphaValue(pattern);
    else
        out.color = MixColors(color, fill, pattern);
}

StrokeType::TYPE RenderingUtils::ConvertTextStrokeType(uint8_t underlineType) {
    return underlineType < std::size(UNDERLINE_STROKES) ? UNDERLINE_STROKES[underlineType]
                                                        : StrokeType::SOLID;
}

StrokeType::TYPE RenderingUtils::ConvertStrokeType(qro_text::BORDER_STYLE::Enum style) {
    return style >= 0 && style < static_cast<int>(std::size(BORDER_STROKES)) ? BORDER_STROKES[style]
                                                                             : StrokeType::SOLID;
}

int RenderingUtils::GetFillPatternType(uint8_t pattern) {
    switch (pattern) {
        case 5:
            return PatternImageValue::PCT5;
        case 10:
        case 12:
        case 15:
            return PatternImageValue::PCT10;
        case 20:
            return PatternImageValue::PCT20;
        case 25:
            return PatternImageValue::PCT25;
        case 30:
        case 35:
        case 37:
            return PatternImageValue::PCT30;
        case 40:
        case 45:
            return PatternImageValue::PCT40;
        case 50:
        case 55:
            return PatternImageValue::PCT50;
        case 60:
        case 62:
        case 65:
            return PatternImageValue::PCT60;
        case 70:
            return PatternImageValue::PCT70;
        case 75:
            return PatternImageValue::PCT75;
        case 80:
        case 85:
        case 87:
            return PatternImageValue::PCT80;
        case 90:
        case 95:
            return PatternImageValue::PCT90;
        case Shade::HORIZONTAL_STRIPE:
            return PatternImageValue::DK_HORZ;
        case Shade::VERTICAL_STRIPE:
            return PatternImageValue::DK_VERT;
        case Shade::REVERSE_DIAGONAL_STRIPE:
            return PatternImageValue::DK_DN_DIAG;
        case Shade::DIAGONAL_STRIPE:
            return PatternImageValue::DK_UP_DIAG;
        case Shade::HORIZONTAL_CROSS:
            return PatternImageValue::SM_CHECK;
        case Shade::DIAGONAL_CROSS:
            return PatternImageValue::TRELLIS;
        case Shade::THIN_HORIZONTAL_STRIPE:
            return PatternImageValue::LT_HORZ;
        case Shade::THIN_VERTICAL_STRIPE:
            return PatternImageValue::LT_VERT;
        case Shade::THIN_REVERSE_DIAGONAL_STRIPE:
            return PatternImageValue::LT_DN_DIAG;
        case Shade::THIN_DIAGONAL_STRIPE:
            return PatternImageValue::LT_UP_DIAG;
        case Shade::THIN_HORIZONTAL_CROSS:
            return PatternImageValue::SM_GRID;
        case Shade::THIN_DIAGONAL_CROSS:
            return PatternImageValue::OPEN_DMND;
        default:
            return qro_renderer::Attribute::PLAIN_PATTERN;
    }
}

}  // namespace qro_write_ctrl
