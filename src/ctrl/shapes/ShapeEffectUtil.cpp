/*
 * Turns compact tables of presets into galleries of ready-made effect formats and whole shape
 * styles, and finds their entries by index. A getter calls find with the loader of its gallery;
 * the first call runs the loader and keeps the vector, later calls only index into it. Styles are
 * the product of two tables, looks by accent colours, put together from a line, a fill and
 * effects. Bevels are read straight from their table instead. The order of the table rows sets the
 * indexes, so a row put in the middle moves the presets behind it.
 */
#include "ctrl/shapes/ShapeEffectUtil.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace qro_ctrl {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::GlowFormat;
using qro_common::GradientFill;
using qro_common::GradientStop;
using qro_common::InnerShadowFormat;
using qro_common::LineFormat;
using qro_common::LineValue;
using qro_common::OuterShadowFormat;
using qro_common::RectAlignmentValue;
using qro_common::ReflectionFormat;
using qro_common::SoftEdgeFormat;
using qro_common::Sp3DValue;
using Effect = ColorValue::Effect;

namespace {

// Angles are handed on in units of 1/60000 degree and lengths in units of 1/12700 point, so 90
// degrees is 5400000 and 6 points are 76200. Line widths are the exception, they stay in twips.
constexpr int DEGREE = 60000;
constexpr int DOWN = 90 * DEGREE;
constexpr int POINT = 12700;

// These are the columns of both the glows and the styles. Adding or moving a colour shifts the
// indexes of both galleries.
constexpr ColorValue::Rgb ACCENTS[] = {{0x31, 0x5F, 0x97}, {0xC7, 0x52, 0x52}, {0xE9, 0xAE, 0x2B},
                                       {0x69, 0x9B, 0x37}, {0x35, 0x87, 0x91}, {0xCA, 0x56, 0xA7}};
constexpr ColorValue::Rgb BLACK{0, 0, 0};
constexpr ColorValue::Rgb WHITE{0xFF, 0xFF, 0xFF};

// Works on its own copy of the colour, so a shared constant or accent can go in unchanged, and
// sets the effects in the order of the list.
Color transform(Color color, std::initializer_list<Effect> effects) {
    for (const Effect& effect : effects)
        color.SetEffect(effect.type, effect.value);
    return color;
}

Color fade(const Color& color, float alpha) {
    return transform(color, {{Effect::ALPHA, alpha}});
}

// The values that a preset leaves alone are no values here.

struct InnerShadowPreset {
    int64_t blurRadius;
    // For an empty value the loader skips the setter, and the format keeps what a newly made one
    // has.
    std::optional<int64_t> distance;
    std::optional<int> degrees;
};
// The fifth preset has only a blur, a wider one of 12 points. The sixth has a distance but leaves
// the direction alone.
constexpr InnerShadowPreset INNER_SHADOWS[] = {
    {6 * POINT, 6 * POINT, 225}, {6 * POINT, 6 * POINT, 270}, {6 * POINT, 6 * POINT, 315},
    {6 * POINT, 6 * POINT, 180}, {12 * POINT, {}, {}},        {6 * POINT, 6 * POINT, {}},
    {6 * POINT, 6 * POINT, 135}, {6 * POINT, 6 * POINT, 90},  {6 * POINT, 6 * POINT, 45},
};

std::vector<InnerShadowFormat> loadInnerShadows() {
    std::vector<InnerShadowFormat> shadows;
    for (const InnerShadowPreset& preset : INNER_SHADOWS) {
        // The reference holds only until the next emplace_back, which may move the elements, so it
        // must not outlive this pass of the loop.
        InnerShadowFormat& shadow = shadows.emplace_back();
        shadow.SetColor(fade(BLACK, 0.5f));
        shadow.SetBlurRadius(preset.blurRadius);
        if (preset.distance)
            shadow.SetDistance(*preset.distance);
        if (preset.degrees)
            shadow.SetDirection(*preset.degrees * DEGREE);
    }
    return shadows;
}

struct OuterShadowPreset {
    std::optional<int64_t> distance;
    std::optional<int> degrees;
    std::optional<RectAlignmentValue::Alignment> alignment;
    // Scales are factors: 1.04 makes the shadow 4% larger than the shape, and -0.25 flattens it to
    // a quarter of the height and turns it upside down.
    std::optional<float> xScale;
    std::optional<float> yScale;
    std::optional<int> skewDegrees;
};
constexpr auto CENTER = RectAlignmentValue::CTR;
// The first nine lie around the shape or right behind it. The fifth of them has no distance, and
// shows on all sides only because it is larger than the shape and blurred.
constexpr OuterShadowPreset OUTER_SHADOWS[] = {
    {6 * POINT, 45, CENTER, 1, 1, {}},
    {6 * POINT, 90, CENTER, 1, 1, {}},
    {6 * POINT, 135, CENTER, 1, 1, {}},
    {6 * POINT, {}, CENTER, 1, 1, {}},
    {{}, {}, CENTER, 1.04f, 1.04f, {}},
    {6 * POINT, 180, CENTER, 1, 1, {}},
    {6 * POINT, 315, CENTER, 1, 1, {}},
    {6 * POINT, 270, CENTER, 1, 1, {}},
    {6 * POINT, 225, CENTER, 1, 1, {}},
    // Thrown onto the ground, behind the shape or in front of it.
    {{}, 225, RectAlignmentValue::BR, {}, 0.25f, 25},
    {{}, 315, RectAlignmentValue::BL, {}, 0.25f, -25},
    {{}, 135, RectAlignmentValue::BR, {}, -0.25f, 25},
    {{}, 45, RectAlignmentValue::BL, {}, -0.25f, -25},
    {25 * POINT, 90, {}, {}, -0.25f, {}},
};

std::vector<OuterShadowFormat> loadOuterShadows() {
    std::vector<OuterShadowFormat> shadows;
    for (const OuterShadowPreset& preset : OUTER_SHADOWS) {
        OuterShadowFormat& shadow = shadows.emplace_back();
        shadow.SetColor(fade(ColorValue::BLACK, 0.5f));
        shadow.SetBlurRadius(6 * POINT);
        shadow.SetRotateWithShape(false);
        if (preset.distance)
            shadow.SetDistance(*preset.distance);
        if (preset.degrees)
            shadow.SetDirection(*preset.degrees * DEGREE);
        if (preset.alignment)
            shadow.SetAlignment(*preset.alignment);
        if (preset.xScale)
            shadow.SetXScale(*preset.xScale);
        if (preset.yScale)
            shadow.SetYScale(*preset.yScale);
        if (preset.skewDegrees)
            shadow.SetXSkew(*preset.skewDegrees * DEGREE);
    }
    return shadows;
}

// Makes the part that the gallery and the styles have in common: a mirror image below the shape.
// Where and how far it fades out is not set here; callers add the end position, and the gallery
// the end alpha too.
ReflectionFormat makeReflection(int64_t blurRadius, int64_t distance, float startAlpha) {
    ReflectionFormat reflection;
    reflection.SetBlurRadius(blurRadius);
    // A distance of 0 is left unset rather than written as 0.
    if (distance > 0)
        reflection.SetDistance(distance);
    reflection.SetDirection(DOWN);
    reflection.SetAlignment(RectAlignmentValue::BL);
    reflection.SetStartAlpha(startAlpha);
    reflection.SetYScale(-1);
    reflection.SetRotateWithShape(false);
    return reflection;
}

std::vector<ReflectionFormat> loadReflections() {
    // The alpha that the reflection has come down to, and how far along it that happens. The last
    // entry ends with the alpha it starts with, 0.5, so it doesn't fade at all.
    constexpr struct {
        float alpha;
        float position;
    } ENDS[] = {{0.003f, 0.35f}, {0.003f, 0.5f}, {0.003f, 0.75f}, {0.003f, 1}, {0.5f, 1}};
    std::vector<ReflectionFormat> reflections;
    // Three distances with five ends each give 15 presets. Index 7 is 1 * 5 + 2: a distance of 4
    // points, faded out at 0.75.
    for (const int distance : {0, 4 * POINT, 8 * POINT}) {
        for (const auto& end : ENDS) {
            reflections.push_back(makeReflection(POINT / 2, distance, 0.5f));
            reflections.back().SetEndAlpha(end.alpha);
            reflections.back().SetEndPosition(end.position);
        }
    }
    return reflections;
}

std::vector<GlowFormat> loadGlows() {
    std::vector<GlowFormat> glows;
    // Three radii with six accents each give 18 glows. Index 8 is 1 * 6 + 2: 10 points in the
    // third accent.
    for (const int radius : {5 * POINT, 10 * POINT, 15 * POINT}) {
        for (const ColorValue::Rgb& accent : ACCENTS) {
            GlowFormat& glow = glows.emplace_back();
            glow.SetRadius(radius);
            glow.SetColor(transform(accent, {{Effect::SAT_MOD, 1.75f}, {Effect::ALPHA, 0.5f}}));
        }
    }
    return glows;
}

std::vector<SoftEdgeFormat> loadSoftEdges() {
    std::vector<SoftEdgeFormat> softEdges;
    for (const int points : {1, 3, 5, 10, 20, 30})
        softEdges.emplace_back().SetRadius(points * POINT);
    return softEdges;
}

// The styles. Each row of the gallery has a look, each column an accent colour.

enum class Paint { ACCENT, DARK_ACCENT, WHITE };
// NONE is a fill that is switched off, not a missing one: it still gets a type and a colour.
enum class Fill { NONE, SOLID, LIGHT_GRADIENT, STRONG_GRADIENT };
enum class Shade { NONE, NEAR_SHADOW, SHADOW, REFLECTION };

// One row of the style gallery, without its accent. Paints are turned into colours only when a
// look meets an accent, in loadStyles.
struct Look {
    int lineWidth;  // in twips; 0 leaves the line unsaid
    Paint line;
    Fill fill;
    Paint fillColor;
    Shade shade;
};
// Seven looks with six accents make 42 styles. The line paint of the fifth look has no effect,
// since its width of 0 makes GetLineInfo return before the colour is used. Widths of 20, 30 and 60
// twips are 1, 1.5 and 3 points.
constexpr Look LOOKS[] = {
    {30, Paint::DARK_ACCENT, Fill::SOLID, Paint::ACCENT, Shade::NONE},
    {20, Paint::ACCENT, Fill::LIGHT_GRADIENT, Paint::ACCENT, Shade::SHADOW},
    {20, Paint::ACCENT, Fill::STRONG_GRADIENT, Paint::ACCENT, Shade::NEAR_SHADOW},
    {30, Paint::WHITE, Fill::STRONG_GRADIENT, Paint::ACCENT, Shade::NEAR_SHADOW},
    {0, Paint::ACCENT, Fill::STRONG_GRADIENT, Paint::ACCENT, Shade::REFLECTION},
    {30, Paint::ACCENT, Fill::SOLID, Paint::WHITE, Shade::NEAR_SHADOW},
    {60, Paint::ACCENT, Fill::NONE, Paint::ACCENT, Shade::REFLECTION},
};

Color mix(Paint paint, const ColorValue::Rgb& accent) {
    switch (paint) {
        case Paint::ACCENT:
            return accent;
        case Paint::DARK_ACCENT:
            return transform(accent, {{Effect::SHADE, 0.2f}});
        // The accent doesn't matter here, so this part of the look is the same in all six columns.
        case Paint::WHITE:
            return WHITE;
    }
    // Reached only by a value that is none of the enumerators; without it the function could end
    // without a result.
    return accent;
}

LineFormat GetLineInfo(int width, const Color& color) {
    LineFormat line;
    if (width == 0)
        return line;
    line.SetCompoundStyle(LineValue::COMPOUND_SNG);
    line.SetDashStyle(LineValue::DASH_SOLID);
    line.SetCapStyle(LineValue::CAP_FLAT);
    line.SetWidth(static_cast<float>(width));
    line.GetFillFormat().SetFillType(FillFormat::SOLID);
    line.GetFillFormat().SetColor(color);
    return line;
}

GradientFill makeGradient(const Color& color, bool strong) {
    GradientFill gradient;
    gradient.SetGradientType(qro_common::GradientFillValue::LINEAR);
    gradient.SetAngle(270 * DEGREE);
    // Only the light gradient is scaled. The two also differ in their stops: the strong one shades
    // the colour, the light one tints it and raises the saturation much further.
    gradient.SetScaled(!strong);
    gradient.SetRotateWithShape(true);
    // Each stop starts again from the plain colour, so the effects of one stop don't add up with
    // those of the next.
    const auto stop = [&](float position, Effect::Type type, float value, float saturation) {
        return GradientStop(transform(color, {{type, value}, {Effect::SAT_MOD, saturation}}),
                            position);
    };
    if (strong)
        gradient.SetGradientStops({stop(0, Effect::SHADE, 0.51f, 1.3f),
                                   stop(0.8f, Effect::SHADE, 0.93f, 1.3f),
                                   stop(1, Effect::SHADE, 0.94f, 1.35f)});
    else
        gradient.SetGradientStops({stop(0, Effect::TINT, 0.5f, 3),
                                   stop(0.35f, Effect::TINT, 0.37f, 3),
                                   stop(1, Effect::TINT, 0.15f, 3.5f)});
    return gradient;
}

FillFormat GetFillInfo(Fill kind, const Color& color) {
    FillFormat fill;
    switch (kind) {
        case Fill::NONE:
            fill.SetFilled(false);
            fill.SetFillType(FillFormat::SOLID);
            fill.SetColor(fade(color, 1));
            break;
        case Fill::SOLID:
            fill.SetFillType(FillFormat::SOLID);
            fill.SetColor(color);
            break;
        case Fill::LIGHT_GRADIENT:
        case Fill::STRONG_GRADIENT:
            fill.SetFillType(FillFormat::GRADIENT);
            fill.SetGradientFill(makeGradient(color, kind == Fill::STRONG_GRADIENT));
            break;
    }
    return fill;
}

// The distance is in 1/12700 point, not in points: the callers' 45398 is about 3.6 points and
// 23000 about 1.8.
OuterShadowFormat makeStyleShadow(float alpha, int64_t distance) {
    OuterShadowFormat shadow;
    shadow.SetColor(fade(ColorValue::BLACK, alpha));
    shadow.SetBlurRadius(5 * POINT);
    shadow.SetDistance(distance);
    shadow.SetDirection(DOWN);
    shadow.SetRotateWithShape(false);
    return shadow;
}

// Sets one effect at most. Inner shadow, glow and soft edge stay empty for all styles.
StyleItem::Effects GetEffectInfo(Shade shade) {
    StyleItem::Effects effects;
    switch (shade) {
        case Shade::NONE:
            break;
        case Shade::SHADOW:
            effects.outerShadow = makeStyleShadow(0.38f, 45398);
            break;
        case Shade::NEAR_SHADOW:
            effects.outerShadow = makeStyleShadow(0.35f, 23000);
            break;
        case Shade::REFLECTION:
            effects.reflection = makeReflection(POINT, 3 * POINT, 0.26f);
            effects.reflection->SetEndPosition(0.28f);
            break;
    }
    return effects;
}

std::vector<StyleItem> loadStyles() {
    std::vector<StyleItem> styles;
    // Looks are the outer loop, so an index is look * 6 + accent. Index 13 is 2 * 6 + 1: the third
    // look in the second accent.
    for (const Look& look : LOOKS) {
        for (const ColorValue::Rgb& accent : ACCENTS)
            styles.push_back({GetLineInfo(look.lineWidth, mix(look.line, accent)),
                              GetFillInfo(look.fill, mix(look.fillColor, accent)),
                              GetEffectInfo(look.shade)});
    }
    return styles;
}

struct Bevel {
    Sp3DValue::BevelStyle style;
    int width;  // in points
    int height;
};
// No bevel has to stay first, because getBevel falls back on the first row for a style that isn't
// found.
constexpr Bevel BEVELS[] = {
    {Sp3DValue::BEVEL_NONE, 0, 0},          {Sp3DValue::BEVEL_CIRCLE, 6, 6},
    {Sp3DValue::BEVEL_RELAXED_INSET, 6, 6}, {Sp3DValue::BEVEL_CROSS, 11, 6},
    {Sp3DValue::BEVEL_COOL_SLANT, 13, 6},   {Sp3DValue::BEVEL_ANGLE, 6, 6},
    {Sp3DValue::BEVEL_SOFT_ROUND, 12, 6},   {Sp3DValue::BEVEL_CONVEX, 6, 4},
    {Sp3DValue::BEVEL_SLOPE, 6, 6},         {Sp3DValue::BEVEL_DIVOT, 11, 6},
    {Sp3DValue::BEVEL_RIBLET, 8, 11},       {Sp3DValue::BEVEL_HARD_EDGE, 9, 6},
    {Sp3DValue::BEVEL_ART_DECO, 9, 6},
};

const Bevel& getBevel(ShapeEffectUtil::BevelStyle style) {
    const int index = ShapeEffectUtil::GetBevelStyleIndex(style);
    // The -1 for an unknown style becomes 0, the row of no bevel, so its default width and height
    // are 0.
    return BEVELS[std::max(index, 0)];
}

// Galleries are loaded when the first of their presets is asked for.
template <auto load>
auto find(int index) {
    // Every loader makes its own instance of this template and so has its own static vector. It is
    // built once, even if threads ask at the same time, and being const it never grows, so the
    // pointers handed out stay valid until the program ends.
    static const auto gallery = load();
    return index >= 0 && index < std::ssize(gallery) ? &gallery[index] : nullptr;
}

}  // namespace

LineFormat StyleItem::MergeLineFormat(const LineFormat* current) const {
    if (!current)
        return line;
    // Starts from a copy of the present line and overwrites just the five properties below.
    // Whatever else the line has survives, and the caller's object isn't touched.
    LineFormat merged = *current;
    merged.SetFillFormat(line.GetFillFormat());
    merged.SetCompoundStyle(line.GetCompoundStyle());
    merged.SetDashStyle(line.GetDashStyle());
    merged.SetWidth(line.GetWidth());
    merged.SetCapStyle(line.GetCapStyle());
    return merged;
}

const InnerShadowFormat* ShapeEffectUtil::GetInnerShadow(int index) {
    return find<loadInnerShadows>(index);
}

const OuterShadowFormat* ShapeEffectUtil::GetOuterShadow(int index) {
    return find<loadOuterShadows>(index);
}

const ReflectionFormat* ShapeEffectUtil::GetReflection(int index) {
    return find<loadReflections>(index);
}

const GlowFormat* ShapeEffectUtil::GetGlow(int index) {
    return find<loadGlows>(index);
}

const SoftEdgeFormat* ShapeEffectUtil::GetSoftEdge(int index) {
    return find<loadSoftEdges>(index);
}

const StyleItem* ShapeEffectUtil::GetStyle(int index) {
    return find<loadStyles>(index);
}

int ShapeEffectUtil::GetBevelStyleCount() {
    return std::size(BEVELS);
}

ShapeEffectUtil::BevelStyle ShapeEffectUtil::GetBevelStyle(int index) {
    return index >= 0 && index < GetBevelStyleCount() ? BEVELS[index].style : Sp3DValue::BEVEL_NONE;
}

int ShapeEffectUtil::GetBevelStyleIndex(BevelStyle style) {
    // Compares only the style member of the rows, and the first match wins, so a style should have
    // one row.
    const auto found = std::ranges::find(BEVELS, style, &Bevel::style);
    return found != std::end(BEVELS) ? static_cast<int>(found - std::begin(BEVELS)) : -1;
}

int ShapeEffectUtil::GetDefaultBevelWidth(BevelStyle style) {
    return getBevel(style).width;
}

int ShapeEffectUtil::GetDefaultBevelHeight(BevelStyle style) {
    return getBevel(style).height;
}

}  // namespace qro_ctrl
