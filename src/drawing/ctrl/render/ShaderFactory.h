#pragma once

#include "common/graphics/Insets.h"
#include "common/graphics/LinearGradient.h"
#include "common/graphics/RadialGradient.h"
#include "common/graphics/Rect.h"
#include "common/shapes/PatternImageValue.h"

namespace qro_common {
class Color;
class ColorScheme;
class GradientFill;
}  // namespace qro_common
namespace qro_graphics {
class BitmapShader;
}

namespace qro_drawing_ctrl {

// Turns the fills of shapes into shaders, which are the caller's. Null when there is nothing to
// shade with. Colours are 0xAARRGGBB, positions fractions.
struct ShaderFactory {
    using Color = qro_common::Color;
    using ColorScheme = qro_common::ColorScheme;
    using GradientFill = qro_common::GradientFill;
    using Point = qro_graphics::Point;
    using Rect = qro_graphics::Rect;
    using Shader = qro_graphics::Shader;

    // Without a gradient fill, from the first colour to the second; both may be null.
    static qro_graphics::LinearGradient* CreateLinearGradientFillShader(
        const Point& start, const Point& end, const GradientFill* gradient, const Color* first,
        const Color* second, const ColorScheme* scheme, const Color* placeholder);
    // For a rectangle of a shape that is turned. Null for gradients that no shader can draw.
    static Shader* CreateGradientFillShader(const Rect& rect, float rotation,
                                            const GradientFill* gradient, const Color* first,
                                            const Color* second, const ColorScheme* scheme,
                                            const Color* placeholder);

    // Across the rectangle at an angle in degrees. Scaled gradients run from corner to corner.
    static qro_graphics::LinearGradient* CreateFillShadeScale(const unsigned int* colors,
                                                              const float* positions, int count,
                                                              const Rect& rect, int angle,
                                                              bool scaled);
    // Around a corner or the centre, which the fractions tell.
    static qro_graphics::RadialGradient* CreateFillShadeCircle(const unsigned int* colors,
                                                               const float* positions, int count,
                                                               const Rect& rect,
                                                               const qro_graphics::Insets& fillTo);

    // Tiles the pattern, whatever the transform of the canvas is: it takes that one's inverse.
    static qro_graphics::BitmapShader* CreatePatternFillShader(
        const qro_graphics::AffineTransform& transform, qro_common::PatternImageValue::STYLE style,
        unsigned int background, unsigned int foreground);
};

}  // namespace qro_drawing_ctrl
