/*
 * Finds the one colour that stands for a fill, whatever its kind, by walking the formats from the
 * topmost down.
 */
#include "drawing/ctrl/format/ShapeFormatResolvers.h"

namespace qro_drawing_ctrl {

using qro_common::Color;
using qro_common::FillFormat;

const Color& FillFormatResolver::GetColor() const {
    const Color& initial =
        isLineFill_ ? qro_common::DEFAULT_LINE_COLOR : qro_common::DEFAULT_FILL_COLOR;
    for (auto fill = GetFormats().rbegin(); fill != GetFormats().rend(); ++fill) {
        const FillFormat& format = **fill;
        if (format.HasColor())
            return format.GetColor();
        // A gradient that is set ends the search even when it has no stops: the answer is then the
        // initial colour, not that of a format below.
        if (format.HasGradientFill()) {
            const auto* gradient = format.GetGradientFill();
            return gradient && !gradient->GetGradientStops().empty()
                       ? gradient->GetGradientStops().front().GetColor()
                       : initial;
        }
        if (format.HasPatternFill())
            return format.GetPatternFill() ? format.GetPatternFill()->GetForeColor() : initial;
    }
    return initial;
}

}  // namespace qro_drawing_ctrl
