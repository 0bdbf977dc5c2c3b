#pragma once

#include "common/shapes/FillFormat.h"

namespace qro_drawing_filter {

// Lines of older drawings have one colour. It is that of a pattern's strokes, or the one that a
// gradient begins with. Null for a line without any of its own.
inline const qro_common::Color* FindLineColor(const qro_common::FillFormat& fill) {
    const qro_common::PatternFill* pattern = fill.GetPatternFill();
    if (fill.GetFillType() == qro_common::FillFormat::PATTERN && pattern)
        return &pattern->GetForeColor();
    const qro_common::GradientFill* gradient = fill.GetGradientFill();
    if (fill.GetFillType() == qro_common::FillFormat::GRADIENT && gradient &&
        !gradient->GetGradientStops().empty())
        return &gradient->GetGradientStops().front().GetColor();
    return fill.HasColor() ? &fill.GetColor() : nullptr;
}

}  // namespace qro_drawing_filter
