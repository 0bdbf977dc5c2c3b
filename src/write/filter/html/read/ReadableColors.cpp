/*
 * Adapts the colours of CSS declarations to white paper. Backgrounds are first blended with white
 * and either dropped or turned into the general background property. Text colours too light for
 * paper then go as well, unless something coloured lies behind them, either here or, as the caller
 * tells with isOnColor, around the element.
 */
#include "write/filter/html/read/ReadableColors.h"

#include <algorithm>
#include <optional>
#include <string>

#include "write/filter/html/read/CssText.h"
#include "write/filter/html/read/CssValues.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"

namespace qro_write_filter {

using qro_common::ColorValue;

namespace {

constexpr ColorValue::Rgb WHITE(255, 255, 255);

// How much of what is behind it a colour hides, from 0 to 1.
float GetOpacity(std::u16string_view color) {
    constexpr size_t OPACITY = 3;
    const size_t open = color.find(u'(');
    if (open == color.npos || color.back() != u')')
        return 1;
    const auto parts = splitCss(color.substr(open + 1, color.size() - open - 2), u", /\t");
    // The opacity is the fourth part, as in "rgba(0, 0, 0, 0.5)". A colour without one hides
    // everything.
    if (parts.size() <= OPACITY)
        return 1;
    const CssLength opacity = CssValues::ParseLengthString(parts[OPACITY]);
    return std::clamp(opacity.unit == u"%" ? opacity.number / 100 : opacity.number, 0.0f, 1.0f);
}

// The colour as it looks on paper.
std::optional<ColorValue::Rgb> ReadBackground(std::u16string_view value) {
    const auto color = CssValues::ConvertStringToColor(value);
    if (!color)
        return std::nullopt;
    const float opacity = GetOpacity(value);
    const auto blend = [opacity](unsigned char part) {
        // Black at an opacity of 0.5 gives 255 - 127.5, cut to 127. At 0 any colour turns white.
        return static_cast<unsigned char>(255 - opacity * static_cast<float>(255 - part));
    };
    return ColorValue::Rgb(blend(color->red), blend(color->green), blend(color->blue));
}

std::u16string WriteColor(ColorValue::Rgb color) {
    std::u16string text = u"rgb(";
    for (const unsigned char part : {color.red, color.green, color.blue}) {
        for (const char digit : std::to_string(part))
            text += static_cast<char16_t>(digit);
        text += u' ';
    }
    return text + u')';
}

bool IsReadableOnWhite(ColorValue::Rgb color) {
    constexpr unsigned char DARKEST = 208;
    // The smallest part decides: yellow (255, 255, 0) stays, a grey of 210 is too light.
    return std::min({color.red, color.green, color.blue}) < DARKEST;
}

}  // namespace

bool isColored(const qro_write::FormatManager& formats, int shadeIndex) {
    if (shadeIndex < 0)
        return false;
    const ColorValue::Rgb* fill = formats.GetShades().Get(shadeIndex)->GetFill().GetRgbValue();
    return fill && *fill != WHITE;
}

CssDeclarations makeReadable(CssDeclarations declarations, bool isOnColor) {
    bool hasBackground = isOnColor;
    std::erase_if(declarations, [&](CssDeclaration& declaration) {
        if (declaration.property == CssProperty::BACKGROUND)
            hasBackground |= CssValues::FindColor(declaration.value).value_or(WHITE) != WHITE;
        if (declaration.property != CssProperty::BACKGROUND_COLOR)
            return false;
        const auto color = ReadBackground(declaration.value);
        // White is worth keeping only where it covers a colour. What is fully transparent covers
        // nothing, though it blends to white as well.
        if (!color || (*color == WHITE && (!isOnColor || GetOpacity(declaration.value) == 0)))
            return true;
        hasBackground |= *color != WHITE;
        declaration.property = CssProperty::BACKGROUND;
        // The written value still has its opacity, so the blended colour replaces it.
        if (GetOpacity(declaration.value) < 1)
            declaration.value = WriteColor(*color);
        return false;
    });
    // A background may follow the text colour in the list, so this has to wait until all
    // declarations were seen.
    if (!hasBackground) {
        std::erase_if(declarations, [](const CssDeclaration& declaration) {
            const auto color = declaration.property == CssProperty::COLOR
                                   ? CssValues::ConvertStringToColor(declaration.value)
                                   : std::nullopt;
            // A value that can't be read as a colour stays.
            return color && !IsReadableOnWhite(*color);
        });
    }
    return declarations;
}

}  // namespace qro_write_filter
