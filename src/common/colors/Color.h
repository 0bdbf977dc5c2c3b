#pragma once

#include <compare>
#include <cstdint>
#include <variant>
#include <vector>

#include "common/colors/ColorValue.h"

namespace qro_common {

class ColorScheme;

// What a document calls a colour of its theme. Other programs go by that name once the document has
// another theme.
struct ThemeColorName {
    uint8_t slot = 0;  // 0 for a colour that isn't the theme's
    // In parts of 255, which leave it as it is.
    uint8_t tint = 255;
    uint8_t shade = 255;

    auto operator<=>(const ThemeColorName&) const = default;
};

// A colour as the document gave it, with its transforms in the order in which they apply. It
// becomes red, green and blue only when it is drawn or written.
class Color {
public:
    enum Kind : int { RGB = 0, SCHEME = 1, PRESET = 2, SCRGB = 3, HSL = 4 };

    // The automatic colour.
    constexpr Color() = default;
    constexpr Color(ColorValue::Rgb rgb) : value_(rgb) {}
    constexpr Color(const ColorValue::SRGBColor& rgb)
        : value_(ColorValue::Rgb(rgb.red, rgb.green, rgb.blue)) {}
    constexpr Color(ColorValue::SchemeColor slot) : value_(slot) {}
    constexpr Color(ColorValue::PresetColor index) : value_(index) {}
    Color(const ColorValue::SCRGBColor& color);
    Color(const ColorValue::HSLColor& color);
    // The alpha becomes a transform, also when it is opaque.
    Color(ColorValue::ARgb argb);

    void Reset() { *this = Color(); }

    Kind GetKind() const { return static_cast<Kind>(value_.index()); }
    bool IsAutomatic() const { return GetKind() == PRESET && GetValue() == ColorValue::AUTOMATIC; }
    // The scheme slot or the preset index; 0 for the other kinds.
    uint32_t GetValue() const;
    // Null unless the colour is of that kind.
    const ColorValue::Rgb* GetRgbValue() const { return std::get_if<RGB>(&value_); }
    const ColorValue::SCRGBColor* GetSCRGBValue() const { return std::get_if<SCRGB>(&value_); }
    const ColorValue::HSLColor* GetHSLValue() const { return std::get_if<HSL>(&value_); }

    // Keeps the transforms.
    void SetRGB(ColorValue::Rgb rgb) {
        value_ = rgb;
        themeName_ = {};
    }
    void SetRGB(unsigned char red, unsigned char green, unsigned char blue) {
        SetRGB(ColorValue::Rgb(red, green, blue));
    }

    // Says nothing about how the colour looks here.
    const ThemeColorName& GetThemeName() const { return themeName_; }
    void SetThemeName(const ThemeColorName& name) { themeName_ = name; }
    // Whatever the colours are called.
    bool LooksLike(const Color& other) const {
        return value_ == other.value_ && effects_ == other.effects_;
    }

    const std::vector<ColorValue::Effect>& GetEffects() const { return effects_; }
    bool GetEffect(float& value, ColorValue::Effect::Type type) const;
    // Replaces a transform of the same type; the new one applies last.
    void SetEffect(ColorValue::Effect::Type type, float value);
    void RemoveEffect() { effects_.clear(); }
    void RemoveEffect(ColorValue::Effect::Type type);

    float GetAlpha() const;
    void SetAlpha(float alpha) { SetEffect(ColorValue::Effect::ALPHA, alpha); }

    // The base colour, without any transform. Scheme colours are black without a scheme.
    ColorValue::Rgb GetRGB(const ColorScheme* scheme, const Color* placeholder) const;
    // The full colour, transforms applied. Scheme colours are transparent without a scheme.
    ColorValue::ARgb GetARGB(const ColorScheme* scheme, const Color* placeholder) const;

    // The interning order: kind, value, transforms, name.
    auto operator<=>(const Color&) const = default;

    static void ApplyValueToAlpha(unsigned char& alpha, float value);
    static void ApplyModulateToAlpha(unsigned char& alpha, float value);
    static void ApplyOffsetToAlpha(unsigned char& alpha, float value);
    static void ApplyValueToRgb(unsigned char& channel, float value);
    static void ApplyModulateToRgb(unsigned char& channel, float value);
    static void ApplyOffsetToRgb(unsigned char& channel, float value);
    static void ApplyGammaToRGB(ColorValue::ARgb& color, float exponent);
    static void ApplyInverseGammaToRGB(ColorValue::ARgb& color);
    static void ApplyInverseToRGB(ColorValue::ARgb& color);
    static void ApplyShadeToRGB(ColorValue::ARgb& color, float value);
    static void ApplyTintToRGB(ColorValue::ARgb& color, float value);
    static void ApplyComplementToRGB(ColorValue::ARgb& color);
    static void ApplyGrayToRGB(ColorValue::ARgb& color);
    static void ApplyHueToRGB(ColorValue::ARgb& color, float value);
    static void ApplyHueModulateToRGB(ColorValue::ARgb& color, float value);
    static void ApplyHueOffsetToRGB(ColorValue::ARgb& color, float value);
    static void ApplyLuminanceToRGB(ColorValue::ARgb& color, float value);
    static void ApplyLuminanceModulateToRGB(ColorValue::ARgb& color, float value);
    static void ApplyLuminanceOffsetToRGB(ColorValue::ARgb& color, float value);
    static void ApplySaturationToRGB(ColorValue::ARgb& color, float value);
    static void ApplySaturationModulateToRGB(ColorValue::ARgb& color, float value);
    static void ApplySaturationOffsetToRGB(ColorValue::ARgb& color, float value);

private:
    ColorValue::ARgb Resolve(const ColorScheme* scheme, const Color* placeholder,
                             bool applyEffects, int depth) const;

    // In the order of Kind.
    std::variant<ColorValue::Rgb, ColorValue::SchemeColor, ColorValue::PresetColor,
                 ColorValue::SCRGBColor, ColorValue::HSLColor>
        value_ = ColorValue::AUTOMATIC;
    std::vector<ColorValue::Effect> effects_;
    ThemeColorName themeName_;
};

}  // namespace qro_common
