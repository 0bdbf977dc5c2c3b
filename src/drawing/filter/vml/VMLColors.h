#pragma once

#include <string_view>

#include "common/colors/Color.h"

namespace qro_drawing_filter {

struct VMLShapeInfo;

// A hexadecimal number, which may have one digit a channel, or a name. Editors add an index of
// their own behind a blank.
qro_common::ColorValue::Rgb HandleRgbColor(std::u16string_view value);
// The same for fills, where an unknown name is that of a system colour, and white.
qro_common::ColorValue::Rgb HandleFillColor(std::u16string_view value);

// Changes the colour to a number, a name, or a function of the colours of the shape, such as
// "fill darken(118)".
void HandleColor(std::u16string_view value, const VMLShapeInfo& shape, qro_common::Color& color);
// The same for lines, where an unknown name is that of a system colour, and black.
void HandleLineColor(std::u16string_view value, const VMLShapeInfo& shape,
                     qro_common::Color& color);
void HandleOpacity(std::u16string_view value, qro_common::Color& color);

}  // namespace qro_drawing_filter
