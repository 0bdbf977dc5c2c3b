/*
 * Converts shading between the file's two colours with a pattern code and the model's shade, which
 * can also be registered in the pool of the format manager.
 */
#include "write/filter/doc/records/Shd.h"

#include "write/filter/doc/DocValues.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using doc_values::PATTERNS;
using qro_write::Shade;

Shade Shd::GetShade() const {
    Shade shade;
    shade.SetPattern(static_cast<uint8_t>(PATTERNS.GetValue(ipat)));
    shade.SetPatternColor(cvFore.GetColor());
    shade.SetFill(cvBack.GetColor());
    return shade;
}

int Shd::GetShadeIndex(const qro_write::FormatManager& formats) const {
    return formats.GetShades().Register(GetShade());
}

Shd Shd::FromShade(const Shade& shade, const qro_common::ColorScheme* scheme) {
    // The values follow the order of the members: pattern colour, fill, pattern code.
    return {COLORREF::FromColor(shade.GetPatternColor(), scheme),
            COLORREF::FromColor(shade.GetFill(), scheme),
            static_cast<uint16_t>(PATTERNS.GetCode(shade.GetPattern()))};
}

}  // namespace qro_write_filter
