/*
 * Works out the numbers that effects need from format values: lengths scaled by screen resolution
 * and zoom, and the four values of a fade.
 */
#include "drawing/ctrl/layout/EffectLengths.h"

#include <cmath>

#include "base/environment/Environment.h"
#include "drawing/ctrl/format/ShapeFormatResolvers.h"

namespace qro_drawing_ctrl {

// Rounds after the zoom, so 12700 EMU at 96 pixels per inch give 1 at zoom 1 but 3 at zoom 2.
float EffectLengths::ToPixels(int64_t emu) const {
    constexpr double EMU_PER_INCH = 914400;
    const double resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    return static_cast<float>(
        std::round(static_cast<double>(emu) / EMU_PER_INCH * resolution * zoom_));
}

qro_renderer::ImageEffects::Fade EffectLengths::GetFade(
    const ReflectionFormatResolver& reflection) {
    return {reflection.GetStartAlpha(), reflection.GetStartPosition(), reflection.GetEndAlpha(),
            reflection.GetEndPosition(), ToDegrees(reflection.GetFadeDirection())};
}

}  // namespace qro_drawing_ctrl
