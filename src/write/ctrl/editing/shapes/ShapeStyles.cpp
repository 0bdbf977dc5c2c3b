/*
 * Gives a shape a complete look by number. setShapeStyle splits its number into a colour and a
 * look, setPresetStyle looks up a ready item, and setPictureStyle takes a frame from a table and
 * doesn't touch the fill. Once a style is applied, replaceEffects sets or clears every kind of
 * effect, so none is left from the style before. Numbers past the tables here strip the shape,
 * while an unknown preset leaves it as it is.
 */
#include "write/ctrl/editing/shapes/ShapeStyles.h"

#include <iterator>
#include <optional>

#include "ctrl/shapes/ShapeEffectUtil.h"
#include "ctrl/shapes/ShapeUIUtil.h"

namespace qro_write_ctrl {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::GlowFormat;
using qro_common::GradientFill;
using qro_common::InnerShadowFormat;
using qro_common::LineFormat;
using qro_common::OuterShadowFormat;
using qro_common::RectAlignmentValue;
using qro_common::ReflectionFormat;
using qro_common::SoftEdgeFormat;
using qro_ctrl::ShapeEffectUtil;
using qro_ctrl::ShapeUIUtil;
using qro_ctrl::StyleItem;
using qro_drawing::ShapeFormats;

namespace {

// Angles count in 60000ths of a degree: 45 degrees are 2700000.
constexpr int DEGREE = 60000;
// Distances and radii of effects count in 12700ths of a point, so 5 points are 63500. Widths of
// lines are in twips and don't use this.
constexpr int64_t POINT = 12700;
constexpr uint32_t BLACK = 0x000000;
constexpr uint32_t GRAY = 0x808080;
constexpr uint32_t WHITE = 0xFFFFFF;

Color makeColor(uint32_t rgb) {
    return ColorValue::ARgb::FromArgb32(rgb).ToRgb();
}

// Alpha is a share, with 0.5 half transparent. It is set afterwards because the colour numbers
// here are 0xRRGGBB and hold none.
Color makeColor(uint32_t rgb, float alpha) {
    Color color = makeColor(rgb);
    color.SetAlpha(alpha);
    return color;
}

// The width is in twips: 30 are 1.5 points.
LineFormat makeLine(uint32_t rgb, int width) {
    LineFormat line;
    line.SetWidth(static_cast<float>(width));
    line.GetFillFormat().SetFillType(FillFormat::SOLID);
    line.GetFillFormat().SetColor(makeColor(rgb));
    return line;
}

// A shape that takes its paint from the theme has to say that it has none.

void removeFill(const ShapeFormats& shape) {
    // Clearing alone would let the fill of the theme show through, so a shape whose style refers
    // to one gets an explicit empty fill on top. A negative reference means that the theme gives
    // none, and clearing is enough.
    shape.Clear<FillFormat>();
    const qro_drawing::ShapeStyle* theme = shape.GetShape().GetShapeStyle();
    if (theme && theme->GetFillReference() >= 0)
        shape.Modify<FillFormat>([](FillFormat& fill) { fill.SetFilled(false); });
}

// Works like removeFill, but with the line reference, and switches off the paint inside the line.
void removeLine(const ShapeFormats& shape) {
    shape.Clear<LineFormat>();
    const qro_drawing::ShapeStyle* theme = shape.GetShape().GetShapeStyle();
    if (theme && theme->GetLineReference() >= 0)
        shape.Modify<LineFormat>([](LineFormat& line) { line.GetFillFormat().SetFilled(false); });
}

// An absent effect is cleared and not skipped; otherwise it would survive from an earlier style.
template <typename Effect>
void replace(const ShapeFormats& shape, const std::optional<Effect>& effect) {
    if (effect)
        shape.Set(*effect);
    else
        shape.Clear<Effect>();
}

void replaceEffects(const ShapeFormats& shape, const StyleItem::Effects& effects) {
    replace(shape, effects.softEdge);
    replace(shape, effects.glow);
    replace(shape, effects.innerShadow);
    replace(shape, effects.outerShadow);
    replace(shape, effects.reflection);
}

// The looks of shapes.

struct StyleColors {
    // Used by PLAIN alone; gradients take their colours from the style number.
    uint32_t fill;
    // The outline of PLAIN.
    uint32_t dark;
    // The outline of LIGHT, STRONG and WHITE_INSIDE.
    uint32_t line;
};
// The tens of a style number are the index here, so the order is part of what the numbers mean.
constexpr StyleColors STYLE_COLORS[] = {
    {0x315F97, 0x172D48, 0x2E5F9A}, {0xC75252, 0x5F2727, 0xCA4F4F}, {0xE9AE2B, 0x705315, 0xEEB026},
    {0x699B37, 0x324A1A, 0x699E35}, {0x358791, 0x194045, 0x338993}, {0xCA56A7, 0x60294F, 0xCD53A8},
};

// The last digit of a style number is cast to this, so the order has to stay. LOOK_COUNT is the
// limit for that digit and no look itself.
enum Look { PLAIN, LIGHT, STRONG, WHITE_EDGE, NO_EDGE, WHITE_INSIDE, LOOK_COUNT };

// Two looks are solid, the others a gradient whose stops are made from the whole style number.
FillFormat makeFill(int style, Look look, const StyleColors& colors) {
    FillFormat fill;
    if (look == PLAIN || look == WHITE_INSIDE) {
        fill.SetFillType(FillFormat::SOLID);
        fill.SetColor(makeColor(look == PLAIN ? colors.fill : WHITE));
        return fill;
    }
    GradientFill gradient;
    gradient.SetAngle(ShapeUIUtil::GetGradientAngleForShapeStyle());
    gradient.SetGradientStops(ShapeUIUtil::CreateGradientStopsForShapeStyle(style));
    fill.SetFillType(FillFormat::GRADIENT);
    fill.SetGradientFill(gradient);
    return fill;
}

std::optional<LineFormat> makeLine(Look look, const StyleColors& colors) {
    switch (look) {
        case PLAIN:
            return makeLine(colors.dark, 30);
        case LIGHT:
            return makeLine(colors.line, 15);
        case STRONG:
        case WHITE_INSIDE:
            return makeLine(colors.line, 30);
        case WHITE_EDGE:
            return makeLine(WHITE, 40);
        // NO_EDGE ends here; the caller takes the empty result as an order to remove the line.
        default:
            return std::nullopt;
    }
}

// Sets no blur; a caller that wants a soft shadow adds it.
OuterShadowFormat makeShadow(int degrees, int64_t distance) {
    OuterShadowFormat shadow;
    shadow.SetColor(makeColor(GRAY, 0.5f));
    shadow.SetDirection(degrees * DEGREE);
    shadow.SetDistance(distance);
    shadow.SetAlignment(RectAlignmentValue::CTR);
    shadow.SetRotateWithShape(false);
    return shadow;
}

// The frames of pictures.

enum class Shadow { NONE, LOWER_RIGHT, UPPER_LEFT, AROUND, CLOSE };

// A frame with nothing set has no line and no effects, so it strips a picture.
struct Frame {
    int lineWidth = 0;  // in twips
    uint32_t lineColor = BLACK;
    Shadow shadow = Shadow::NONE;
    bool innerShadow = false;
    // Optional, because 0 is a colour too, namely black.
    std::optional<uint32_t> glow;
    int64_t softEdge = 0;
    float reflection = 0;  // how much of the picture it shows
    // Read only when reflection is above 0.
    int reflectionDirection = 90 * DEGREE;
};

// Style 1 is the first entry. Moving one would change what the numbers after it mean.
constexpr Frame FRAMES[] = {
    {.shadow = Shadow::LOWER_RIGHT},
    {.shadow = Shadow::UPPER_LEFT},
    {.innerShadow = true},
    {.reflection = 0.4f},
    {.reflection = 0.56f, .reflectionDirection = 152400},
    {.lineWidth = 15},
    {.lineWidth = 30},
    {.shadow = Shadow::AROUND},
    {.glow = 0x0B5BBD},
    {.glow = 0xF32626},
    {.glow = 0xFFC900},
    {.glow = 0x69C111},
    {.glow = 0x12A2B4},
    {.glow = 0xF62BB8},
    {.softEdge = 5 * POINT},
    {.softEdge = 10 * POINT},
    {.softEdge = 20 * POINT},
    {.lineWidth = 15, .innerShadow = true},
    {.lineWidth = 30, .shadow = Shadow::CLOSE},
    {.lineWidth = 30, .lineColor = WHITE, .shadow = Shadow::AROUND},
    {.softEdge = 10 * POINT, .reflection = 0.56f},
    {.softEdge = 20 * POINT, .reflection = 0.56f},
};

std::optional<OuterShadowFormat> makeShadow(Shadow kind) {
    constexpr int64_t FAR = 108000;
    switch (kind) {
        case Shadow::NONE:
            return std::nullopt;
        case Shadow::LOWER_RIGHT:
            return makeShadow(45, FAR);
        case Shadow::UPPER_LEFT:
            return makeShadow(225, FAR);
        // Without distance or direction, but 4 percent larger than the picture and centred on it:
        // around a width of 1000 it reaches out 20 on both sides, and the blur softens it.
        case Shadow::AROUND: {
            OuterShadowFormat shadow;
            shadow.SetColor(makeColor(BLACK, 0.5f));
            shadow.SetBlurRadius(6 * POINT);
            shadow.SetAlignment(RectAlignmentValue::CTR);
            shadow.SetXScale(1.04f);
            shadow.SetYScale(1.04f);
            shadow.SetRotateWithShape(false);
            return shadow;
        }
        // Starts from the grey shadow to the lower right and then overrides its colour and blur.
        case Shadow::CLOSE: {
            OuterShadowFormat shadow = makeShadow(45, 2 * POINT);
            shadow.SetColor(makeColor(BLACK, 0.75f));
            shadow.SetBlurRadius(3 * POINT);
            return shadow;
        }
    }
    return std::nullopt;
}

InnerShadowFormat makeInnerShadow() {
    InnerShadowFormat shadow;
    shadow.SetColor(makeColor(BLACK, 0.5f));
    shadow.SetBlurRadius(12 * POINT);
    shadow.SetDistance(12 * POINT);
    shadow.SetDirection(225 * DEGREE);
    return shadow;
}

GlowFormat makeGlow(uint32_t rgb) {
    GlowFormat glow;
    glow.SetRadius(20 * POINT);
    glow.SetColor(makeColor(rgb, 0.5f));
    return glow;
}

SoftEdgeFormat makeSoftEdge(int64_t radius) {
    SoftEdgeFormat softEdge;
    softEdge.SetRadius(radius);
    return softEdge;
}

// The negative scale turns the picture upside down, and the alignment holds it at the lower left.
// It fades from half transparent to almost nothing at endPosition, so 0.4 ends it after 40
// percent.
ReflectionFormat makeReflection(float endPosition, int direction) {
    ReflectionFormat reflection;
    reflection.SetBlurRadius(POINT / 2);
    reflection.SetDirection(direction);
    reflection.SetAlignment(RectAlignmentValue::BL);
    reflection.SetStartAlpha(0.5f);
    reflection.SetEndAlpha(0.003f);
    reflection.SetEndPosition(endPosition);
    reflection.SetYScale(-1);
    reflection.SetRotateWithShape(false);
    return reflection;
}

// Effects that the frame doesn't name stay empty, which makes replaceEffects clear them.
StyleItem::Effects makeEffects(const Frame& frame) {
    StyleItem::Effects effects;
    effects.outerShadow = makeShadow(frame.shadow);
    if (frame.innerShadow)
        effects.innerShadow = makeInnerShadow();
    if (frame.glow)
        effects.glow = makeGlow(*frame.glow);
    if (frame.softEdge > 0)
        effects.softEdge = makeSoftEdge(frame.softEdge);
    if (frame.reflection > 0)
        effects.reflection = makeReflection(frame.reflection, frame.reflectionDirection);
    return effects;
}

}  // namespace

void setShapeStyle(const ShapeFormats& shape, int style) {
    // Style 23 has look 3, WHITE_EDGE, in the third colour. Last digits from 6 to 9 and tens from
    // 6 up name nothing and strip fill, line and effects.
    const int look = style % 10;
    const int color = style / 10;
    if (look < 0 || look >= LOOK_COUNT || color >= std::ssize(STYLE_COLORS)) {
        removeFill(shape);
        removeLine(shape);
        replaceEffects(shape, {});
        return;
    }
    constexpr int64_t NEAR = 36000;
    // About 8.5 points, three times NEAR. Looks without a coloured or white edge on a gradient,
    // NO_EDGE and WHITE_INSIDE, get this deeper shadow.
    constexpr int64_t FAR = 108000;
    const StyleColors& colors = STYLE_COLORS[color];
    shape.Set(makeFill(style, static_cast<Look>(look), colors));
    if (const auto line = makeLine(static_cast<Look>(look), colors))
        shape.Set(*line);
    else
        removeLine(shape);
    StyleItem::Effects effects;
    // PLAIN passes empty effects on, which takes away a shadow from before.
    if (look != PLAIN)
        effects.outerShadow = makeShadow(45, look == NO_EDGE || look == WHITE_INSIDE ? FAR : NEAR);
    replaceEffects(shape, effects);
}

void setPresetStyle(const ShapeFormats& shape, int style) {
    const StyleItem* item = ShapeEffectUtil::GetStyle(style);
    if (!item)
        return;
    shape.Set(item->fill);
    // The item is merged with the line that the shape has now, so that line is read before the new
    // one is set.
    shape.Set(item->MergeLineFormat(shape.Get<LineFormat>()));
    replaceEffects(shape, item->effects);
}

void setPictureStyle(const ShapeFormats& shape, int style) {
    // 1 to 22 pick a frame: 7 is a black line of 30 twips without effects. Others, 0 included, get
    // the empty frame, which removes line and effects.
    const Frame frame = style >= 1 && style <= std::ssize(FRAMES) ? FRAMES[style - 1] : Frame();
    if (frame.lineWidth > 0)
        shape.Set(makeLine(frame.lineColor, frame.lineWidth));
    else
        removeLine(shape);
    replaceEffects(shape, makeEffects(frame));
}

}  // namespace qro_write_ctrl
