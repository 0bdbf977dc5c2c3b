/*
 * Converts shading between the model and a single 16-bit value that holds two colour indexes and a
 * pattern code. CanHold tells beforehand whether FromShade would lose a colour.
 */
#include "write/filter/doc/records/Shd80.h"

#include "write/filter/doc/DocValues.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using doc_values::FindIco;
using doc_values::GetIcoColor;
using doc_values::PATTERNS;
using qro_write::Shade;

Shade Shd80::GetShade() const {
    Shade shade;
    // Must come before the fields are taken apart, as NIL would otherwise give colours 31 and 31
    // and pattern 63.
    if (value == NIL)
        return shade;
    shade.SetPattern(static_cast<uint8_t>(PATTERNS.GetValue(static_cast<int>(IPAT.Get(value)))));
    shade.SetPatternColor(GetIcoColor(static_cast<int>(ICO_FORE.Get(value))));
    shade.SetFill(GetIcoColor(static_cast<int>(ICO_BACK.Get(value))));
    return shade;
}

int Shd80::GetShadeIndex(const qro_write::FormatManager& formats) const {
    return formats.GetShades().Register(GetShade());
}

// Looks at the colours only; the pattern has no part in the answer.
bool Shd80::CanHold(const Shade& shade, const qro_common::ColorScheme* scheme) {
    return FindIco(shade.GetPatternColor(), scheme) && FindIco(shade.GetFill(), scheme);
}

Shd80 Shd80::FromShade(const Shade& shade, const qro_common::ColorScheme* scheme) {
    const auto getIco = [&](const qro_common::Color& color) {
        return static_cast<uint32_t>(FindIco(color, scheme).value_or(0));
    };
    Shd80 shd;
    // The fields are packed from the lowest bit: colours 1 and 2 with pattern code 3 give 1 + 64 +
    // 3072 = 3137.
    ICO_FORE.Set(shd.value, getIco(shade.GetPatternColor()));
    ICO_BACK.Set(shd.value, getIco(shade.GetFill()));
    IPAT.Set(shd.value, static_cast<uint32_t>(PATTERNS.GetCode(shade.GetPattern())));
    return shd;
}

}  // namespace qro_write_filter
