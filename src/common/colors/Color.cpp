/*
 * Computes the bytes of a colour from its stored kind, value and effects. GetRGB and GetARGB both
 * go through Resolve, which finds the base bytes, calls itself to follow scheme slots and the
 * placeholder, and for GetARGB runs the effects in list order. ApplyEffect maps an effect type to
 * a static Apply method that changes the colour in place. The result is back in bytes after each
 * effect, so order matters and rounding adds up. SetEffect keeps at most one effect of a type.
 */
#include "common/colors/Color.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "base/MathUtil.h"
#include "base/Saturate.h"
#include "common/colors/ColorScheme.h"
#include "common/colors/ColorUtil.h"

namespace qro_common {

using qro_base::MathUtil;
using Effect = ColorValue::Effect;

namespace {

// A scheme may refer to its own slots, even in a circle.
constexpr int MAX_SCHEME_DEPTH = 8;

// Two separate pairs, each of an exponent and its reciprocal. The 2.3 pair takes channels to
// linear light and back; the 2.2 pair serves the gamma effects and shade. Change both halves of a
// pair together, or the way back no longer undoes the way there.
constexpr float LINEAR_EXPONENT = 2.3f;
constexpr float CHANNEL_EXPONENT = 0.43478262f;
constexpr float GAMMA = 2.2f;
constexpr float INVERSE_GAMMA = 0.45454544f;

// As 0xRRGGBB. Two of them differ from what the names mean elsewhere; documents rely on these.
constexpr uint32_t PRESET_COLORS[] = {
    0xF0F8FF, 0xFAEBD7, 0x00FFFF, 0x7FFFD4,  // aliceBlue, antiqueWhite, aqua, aquamarine
    0xF0FFFF, 0xF5F5DC, 0xFFE4C4, 0x000000,  // azure, beige, bisque, black
    0xFFEBCD, 0x0000FF, 0x8A2BE2, 0xA52A2A,  // blanchedAlmond, blue, blueViolet, brown
    0xDEB887, 0x5F9EA0, 0x7FFF00, 0xD2691E,  // burlyWood, cadetBlue, chartreuse, chocolate
    0xFF7F50, 0x6495ED, 0xFFF8DC, 0xDC143C,  // coral, cornflowerBlue, cornsilk, crimson
    0x00FFFF, 0x00008B, 0x008B8B, 0xB8860B,  // cyan, dkBlue, dkCyan, dkGoldenrod
    0xA9A9A9, 0x006400, 0xBDB76B, 0x8B008B,  // dkGray, dkGreen, dkKhaki, dkMagenta
    0x556B2F, 0xFF8C00, 0x9932CC, 0x8B0000,  // dkOliveGreen, dkOrange, dkOrchid, dkRed
    0xE9967A, 0x8FBC8B, 0x483D8B, 0x2F4F4F,  // dkSalmon, dkSeaGreen, dkSlateBlue, dkSlateGray
    0x00CED1, 0x9400D3, 0xFF1493, 0x00BFFF,  // dkTurquoise, dkViolet, deepPink, deepSkyBlue
    0x696969, 0x1E90FF, 0xB22222, 0xFFFAF0,  // dimGray, dodgerBlue, firebrick, floralWhite
    0x228B22, 0xFF00FF, 0xDCDCDC, 0xF8F8FF,  // forestGreen, fuchsia, gainsboro, ghostWhite
    0xFFD700, 0xDAA520, 0x808080, 0x008000,  // gold, goldenrod, gray, green
    0xADFF2F, 0xF0FFF0, 0xFF69B4, 0xCD5C5C,  // greenYellow, honeydew, hotPink, indianRed
    0x4B0082, 0xFFFFF0, 0xF0E68C, 0xE6E6FA,  // indigo, ivory, khaki, lavender
    0xFFF0F5, 0x7CFC00, 0xFFFACD, 0xADD8E6,  // lavenderBlush, lawnGreen, lemonChiffon, ltBlue
    0xF08080, 0xE0FFFF, 0xFAFA78, 0xD3D3D3,  // ltCoral, ltCyan, ltGoldenrodYellow, ltGray
    0x90EE90, 0xFFB6C1, 0xFFA07A, 0x20B2AA,  // ltGreen, ltPink, ltSalmon, ltSeaGreen
    0x87CEFA, 0x778899, 0xB0C4DE, 0xFFFFE0,  // ltSkyBlue, ltSlateGray, ltSteelBlue, ltYellow
    0x00FF00, 0x32CD32, 0xFAF0E6, 0xFF00FF,  // lime, limeGreen, linen, magenta
    0x800000, 0x66CDAA, 0x0000CD, 0xBA55D3,  // maroon, medAquamarine, medBlue, medOrchid
    0x9370DB, 0x3CB371, 0x7B68EE, 0x00FA9A,  // medPurple, medSeaGreen, medSlateBlue, medSpringGreen
    0x48D1CC, 0xC71585, 0x191970, 0xF5FFFA,  // medTurquoise, medVioletRed, midnightBlue, mintCream
    0xFFE4E1, 0xFFE4B5, 0xFFDEAD, 0x000080,  // mistyRose, moccasin, navajoWhite, navy
    0xFDF5E6, 0x808000, 0x6B8E23, 0xFFA500,  // oldLace, olive, oliveDrab, orange
    0xFF4500, 0xDA70D6, 0xEEE8AA, 0x98FB98,  // orangeRed, orchid, paleGoldenrod, paleGreen
    0xAFEEEE, 0xDB7093, 0xFFEFD5, 0xFFDAB9,  // paleTurquoise, paleVioletRed, papayaWhip, peachPuff
    0xCD853F, 0xFFC0CB, 0xDDA0DD, 0xB0E0E6,  // peru, pink, plum, powderBlue
    0x800080, 0xFF0000, 0xBC8F8F, 0x4169E1,  // purple, red, rosyBrown, royalBlue
    0x8B4513, 0xFA8072, 0xF4A460, 0x2E8B57,  // saddleBrown, salmon, sandyBrown, seaGreen
    0xFFF5EE, 0xA0522D, 0xC0C0C0, 0x87CEEB,  // seaShell, sienna, silver, skyBlue
    0x6A5ACD, 0x708090, 0xFFFAFA, 0x00FF7F,  // slateBlue, slateGray, snow, springGreen
    0x4682B4, 0xD2B48C, 0x008080, 0xD8BFD8,  // steelBlue, tan, teal, thistle
    0xFF6347, 0x40E0D0, 0xEE82EE, 0xF5DEB3,  // tomato, turquoise, violet, wheat
    0xFFFFFF, 0xF5F5F5, 0xFFFF00, 0x9ACD32,  // white, whiteSmoke, yellow, yellowGreen
};

// An index past the end of the table gives black.
ColorValue::Rgb FindPresetColor(uint32_t index) {
    const uint32_t rgb = index < std::size(PRESET_COLORS) ? PRESET_COLORS[index] : 0;
    return ColorValue::ARgb::FromArgb32(rgb).ToRgb();
}

// Fractions outside of 0 to 1 give the nearest byte.
unsigned char ToByte(float fraction) {
    return qro_base::SaturateCast<unsigned char>(fraction * 255);
}

// Light isn't proportional to the byte: 128 is half of the scale but only about 0.2 of the light.
float ToLinear(unsigned char channel) {
    return std::pow(channel / 255.0f, LINEAR_EXPONENT);
}

// Offsets and inversions can push the light below 0, where a power with a fractional exponent is
// NaN, so that case gives 0. Light above 1 ends at 255 in ToByte.
unsigned char FromLinear(float light) {
    return light > 0 ? ToByte(std::pow(light, CHANNEL_EXPONENT)) : 0;
}

// Leaves alpha alone. The function gets a byte and must return one.
template <typename Function>
void ForEachChannel(ColorValue::ARgb& color, Function function) {
    for (unsigned char* channel : {&color.red, &color.green, &color.blue})
        *channel = function(*channel);
}

// An exponent below 1 brightens and one above 1 darkens: with 1/2.2 a channel of 64 becomes about
// 136. With a positive exponent, 0 stays 0.
void ApplyPower(ColorValue::ARgb& color, float exponent) {
    ForEachChannel(color, [=](unsigned char channel) {
        return ToByte(std::pow(channel / 255.0f, exponent));
    });
}

// Goes through HSL and back to bytes on each call. A change that ends in black, white or gray
// therefore loses the hue and saturation, and a later effect can't bring them back. Alpha is
// carried over, as HSL has none.
template <typename Function>
void ChangeHSL(ColorValue::ARgb& color, Function change) {
    ColorValue::HSLColor hsl = ColorUtil::ToHSL(color);
    change(hsl);
    const ColorValue::Rgb rgb = ColorUtil::ToRGB(hsl, 1, 1);
    color = {color.alpha, rgb.red, rgb.green, rgb.blue};
}

float ClampFraction(float value) {
    return std::clamp(value, 0.0f, 1.0f);
}

// A NaN is unordered, even against itself, so a colour that held one would equal nothing and break
// the interning order. The constructors and SetEffect filter it out before it is stored.
float WithoutNaN(float value) {
    return std::isnan(value) ? 0 : value;
}

// The complement, gamma, gray and inverse effects ignore the value. There is no default case: a
// type that isn't listed leaves the colour as it is, so a new type needs its line here.
void ApplyEffect(ColorValue::ARgb& color, const Effect& effect) {
    const float value = effect.value;
    switch (effect.type) {
    case Effect::ALPHA: return Color::ApplyValueToAlpha(color.alpha, value);
    case Effect::ALPHA_MOD: return Color::ApplyModulateToAlpha(color.alpha, value);
    case Effect::ALPHA_OFF: return Color::ApplyOffsetToAlpha(color.alpha, value);
    case Effect::BLUE: return Color::ApplyValueToRgb(color.blue, value);
    case Effect::BLUE_MOD: return Color::ApplyModulateToRgb(color.blue, value);
    case Effect::BLUE_OFF: return Color::ApplyOffsetToRgb(color.blue, value);
    case Effect::COMP: return Color::ApplyComplementToRGB(color);
    // The gamma effect raises to 1/2.2 and so brightens; its inverse below raises to 2.2 and
    // darkens.
    case Effect::GAMMA: return Color::ApplyGammaToRGB(color, INVERSE_GAMMA);
    case Effect::GRAY: return Color::ApplyGrayToRGB(color);
    case Effect::GREEN: return Color::ApplyValueToRgb(color.green, value);
    case Effect::GREEN_MOD: return Color::ApplyModulateToRgb(color.green, value);
    case Effect::GREEN_OFF: return Color::ApplyOffsetToRgb(color.green, value);
    case Effect::HUE: return Color::ApplyHueToRGB(color, value);
    case Effect::HUE_MOD: return Color::ApplyHueModulateToRGB(color, value);
    case Effect::HUE_OFF: return Color::ApplyHueOffsetToRGB(color, value);
    case Effect::INV: return Color::ApplyInverseToRGB(color);
    case Effect::INV_GAMMA: return Color::ApplyInverseGammaToRGB(color);
    case Effect::LUM: return Color::ApplyLuminanceToRGB(color, value);
    case Effect::LUM_MOD: return Color::ApplyLuminanceModulateToRGB(color, value);
    case Effect::LUM_OFF: return Color::ApplyLuminanceOffsetToRGB(color, value);
    case Effect::RED: return Color::ApplyValueToRgb(color.red, value);
    case Effect::RED_MOD: return Color::ApplyModulateToRgb(color.red, value);
    case Effect::RED_OFF: return Color::ApplyOffsetToRgb(color.red, value);
    case Effect::SAT: return Color::ApplySaturationToRGB(color, value);
    case Effect::SAT_MOD: return Color::ApplySaturationModulateToRGB(color, value);
    case Effect::SAT_OFF: return Color::ApplySaturationOffsetToRGB(color, value);
    case Effect::SHADE: return Color::ApplyShadeToRGB(color, value);
    case Effect::TINT: return Color::ApplyTintToRGB(color, value);
    }
}

}  // namespace

Color::Color(const ColorValue::SCRGBColor& color)
    : value_(ColorValue::SCRGBColor(WithoutNaN(color.red), WithoutNaN(color.green),
                                    WithoutNaN(color.blue))) {}

Color::Color(const ColorValue::HSLColor& color)
    : value_(ColorValue::HSLColor(WithoutNaN(color.hue), WithoutNaN(color.saturation),
                                  WithoutNaN(color.luminance))) {}

// The stored value has no room for alpha, so it goes into an effect. As an opaque alpha is stored
// too, this colour doesn't equal one made from the same Rgb, and the two are interned apart.
Color::Color(ColorValue::ARgb argb) : value_(argb.ToRgb()) {
    SetAlpha(argb.alpha / 255.0f);
}

// Zero is also the index of the first preset, so a caller needs GetKind to tell the cases apart.
uint32_t Color::GetValue() const {
    switch (GetKind()) {
    case SCHEME: return std::get<SCHEME>(value_);
    case PRESET: return std::get<PRESET>(value_);
    default: return 0;
    }
}

// Leaves the value untouched when there is no such effect, which lets GetAlpha preset its default.
bool Color::GetEffect(float& value, Effect::Type type) const {
    for (const Effect& effect : effects_) {
        if (effect.type == type) {
            value = effect.value;
            return true;
        }
    }
    return false;
}

// Removing first keeps the type unique, but it also moves it: setting the tint again in a list of
// tint, shade gives shade, tint, which can look different.
void Color::SetEffect(Effect::Type type, float value) {
    RemoveEffect(type);
    effects_.push_back({type, WithoutNaN(value)});
}

void Color::RemoveEffect(Effect::Type type) {
    std::erase_if(effects_, [=](const Effect& effect) { return effect.type == type; });
}

// Reads the stored alpha effect alone. Alpha modulation, alpha offset and the alpha of a scheme
// slot show up only in GetARGB.
float Color::GetAlpha() const {
    float alpha = 1;
    GetEffect(alpha, Effect::ALPHA);
    return alpha;
}

// Leaves out the effects of the scheme slots it passes through as well as its own.
ColorValue::Rgb Color::GetRGB(const ColorScheme* scheme, const Color* placeholder) const {
    return Resolve(scheme, placeholder, false, 0).ToRgb();
}

ColorValue::ARgb Color::GetARGB(const ColorScheme* scheme, const Color* placeholder) const {
    return Resolve(scheme, placeholder, true, 0);
}

// Effects run from the inside out: those of the referenced colour are already in its bytes when
// those of this colour start. The depth grows by one with each reference followed, through a slot
// or the placeholder.
ColorValue::ARgb Color::Resolve(const ColorScheme* scheme, const Color* placeholder,
                                bool applyEffects, int depth) const {
    ColorValue::Rgb rgb;
    unsigned char alpha = 255;
    switch (GetKind()) {
    case RGB: rgb = std::get<RGB>(value_); break;
    case PRESET: rgb = FindPresetColor(std::get<PRESET>(value_)); break;
    case SCRGB: rgb = ColorUtil::ToRGB(std::get<SCRGB>(value_)); break;
    case HSL: rgb = ColorUtil::ToRGB(std::get<HSL>(value_), 1, 1); break;
    case SCHEME: {
        ColorValue::ARgb base;
        // At the depth limit a reference ends as if there were no scheme. A slot that refers to
        // itself is followed eight times and then yields the default ARgb, on which the effects
        // still run on the way back.
        if (scheme && depth < MAX_SCHEME_DEPTH) {
            // A slot's colour may refer to the placeholder in turn, so an ordinary slot passes it
            // on. A placeholder with nothing to stand for takes the colour of ACCENT1.
            const uint32_t slot = std::get<SCHEME>(value_);
            // The placeholder may be a placeholder itself; that one then has nothing to stand for.
            if (slot != ColorValue::PLACEHOLDER)
                base = scheme->GetColor(slot).Resolve(scheme, placeholder, applyEffects, depth + 1);
            else if (placeholder)
                base = placeholder->Resolve(scheme, nullptr, applyEffects, depth + 1);
            else
                base = scheme->GetColor(ColorValue::ACCENT1)
                           .Resolve(scheme, nullptr, applyEffects, depth + 1);
        }
        rgb = base.ToRgb();
        // Keeps the transparency of the slot, so that the alpha effects here build on it: a half
        // transparent slot modulated by 0.5 ends at about a quarter.
        alpha = base.alpha;
        break;
    }
    }

    ColorValue::ARgb color(alpha, rgb.red, rgb.green, rgb.blue);
    if (applyEffects) {
        for (const Effect& effect : effects_)
            ApplyEffect(color, effect);
    }
    return color;
}

// Alpha is a plain fraction of 255 in these three methods, without the power curve of the colour
// channels.
void Color::ApplyValueToAlpha(unsigned char& alpha, float value) {
    alpha = ToByte(value);
}

void Color::ApplyModulateToAlpha(unsigned char& alpha, float value) {
    alpha = ToByte(alpha / 255.0f * value);
}

void Color::ApplyOffsetToAlpha(unsigned char& alpha, float value) {
    alpha = ToByte(alpha / 255.0f + value);
}

// The value is linear light, so 0.5 gives about 0.74 of 255 and not half.
void Color::ApplyValueToRgb(unsigned char& channel, float value) {
    channel = FromLinear(value);
}

// Halving the light takes a channel of 200 to about 148, not 100.
void Color::ApplyModulateToRgb(unsigned char& channel, float value) {
    channel = FromLinear(value * ToLinear(channel));
}

// A sum below 0 or above 1 ends at 0 or 255. On a black channel an offset of 0.2 already gives
// about half of the scale.
void Color::ApplyOffsetToRgb(unsigned char& channel, float value) {
    channel = FromLinear(ToLinear(channel) + value);
}

void Color::ApplyGammaToRGB(ColorValue::ARgb& color, float exponent) {
    ApplyPower(color, exponent);
}

// Undoes the gamma effect only up to rounding. Applied first, it turns a channel of 10 into 0,
// which gamma can't restore.
void Color::ApplyInverseGammaToRGB(ColorValue::ARgb& color) {
    ApplyPower(color, GAMMA);
}

// Inverts the light and not the byte: 128 becomes about 230, where 255 minus the byte would be
// 127.
void Color::ApplyInverseToRGB(ColorValue::ARgb& color) {
    ForEachChannel(color, [](unsigned char channel) { return FromLinear(1 - ToLinear(channel)); });
}

void Color::ApplyShadeToRGB(ColorValue::ARgb& color, float value) {
    // The return type is spelled out because the literal 0 is an int and the other return is a
    // byte, which a lambda can't deduce together.
    ForEachChannel(color, [=](unsigned char channel) -> unsigned char {
        // The channel is a divisor below, and 0 / 0 would be NaN.
        if (channel == 0)
            return 0;
        // The product is rounded to a whole step before the curve, so a dark channel can drop to 0
        // at once: 2 at a value of 0.2 gives 0.4 and then 0.
        const auto shaded = static_cast<float>(
            MathUtil::Round(std::clamp(static_cast<float>(channel) * value, 0.0f, 255.0f)));
        // The curve softens the shade: 200 at 0.5 has 100 as its product, but ends near 146.
        // Because the product is capped at 255, a value above 1 can't push the result past 255.
        return qro_base::SaturateCast<unsigned char>(
            static_cast<float>(channel) *
            std::pow(shaded / static_cast<float>(channel), INVERSE_GAMMA));
    });
}

// Mixes with white in linear light. A value of 1 gives the channel back, up to rounding, and 0
// gives white; black at 0.5 becomes about 189.
void Color::ApplyTintToRGB(ColorValue::ARgb& color, float value) {
    ForEachChannel(color, [=](unsigned char channel) {
        return FromLinear(value * ToLinear(channel) + (1 - value));
    });
}

// Red turns into cyan. Grays stay as they are, since they have no saturation.
void Color::ApplyComplementToRGB(ColorValue::ARgb& color) {
    ApplyHueOffsetToRGB(color, 180);
}

void Color::ApplyGrayToRGB(ColorValue::ARgb& color) {
    const unsigned char gray = ColorUtil::ToGray(color.red, color.green, color.blue);
    color = {color.alpha, gray, gray, gray};
}

// The value is in degrees. It is normalised because the way back to RGB picks its sector on the
// assumption that the hue lies within 0 to 360.
void Color::ApplyHueToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.hue = MathUtil::GetNormalizedDegree(value); });
}

// Red has hue 0 and so stays red whatever the factor.
void Color::ApplyHueModulateToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.hue = MathUtil::GetNormalizedDegree(value * hsl.hue); });
}

void Color::ApplyHueOffsetToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.hue = MathUtil::GetNormalizedDegree(hsl.hue + value); });
}

void Color::ApplyLuminanceToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.luminance = ClampFraction(value); });
}

void Color::ApplyLuminanceModulateToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.luminance = ClampFraction(value * hsl.luminance); });
}

// Together with a modulation before it, this lightens a colour: a luminance of 0.4, modulated by
// 0.75 and offset by 0.25, goes to 0.3 and then 0.55.
void Color::ApplyLuminanceOffsetToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.luminance = ClampFraction(hsl.luminance + value); });
}

// A gray has hue 0, so giving it saturation tints it red. The offset below does the same, while
// modulation leaves a gray gray.
void Color::ApplySaturationToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.saturation = ClampFraction(value); });
}

void Color::ApplySaturationModulateToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.saturation = ClampFraction(value * hsl.saturation); });
}

void Color::ApplySaturationOffsetToRGB(ColorValue::ARgb& color, float value) {
    ChangeHSL(color, [=](auto& hsl) { hsl.saturation = ClampFraction(hsl.saturation + value); });
}

}  // namespace qro_common
