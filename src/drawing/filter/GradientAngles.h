#pragma once

#include <vector>

#include "common/graphics/Insets.h"
#include "common/shapes/GradientFill.h"

namespace qro_drawing_filter {

// Gradients of VML and of binary drawings run the other way round than those of the model, from
// another start, and may run forth and back around a focus.
struct FocusedAngle {
    int degrees = 0;
    // In percent.
    int focus = 0;
};

// From an angle of the model, in parts of a degree.
FocusedAngle FindFocusedAngle(int angle);
// And back, both in whole degrees.
int ConvertAngleFromFillFocus(int degrees, float focus);

// The stops of a gradient that names two colours only.
std::vector<qro_common::GradientStop> MakeStops(const qro_common::Color& first,
                                                const qro_common::Color& second, int degrees,
                                                float focus);

// Where the inner colour lies: from fractions of the shape to the insets of the model, which know
// the centre and the corners only.
qro_graphics::Insets ConvertFocusRect(const qro_graphics::Insets& rect);

}  // namespace qro_drawing_filter
