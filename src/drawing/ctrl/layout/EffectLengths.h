#pragma once

#include <cstdint>

#include "common/renderer/ImageEffects.h"

namespace qro_drawing_ctrl {

class ReflectionFormatResolver;

// Turns what effect formats hold into what the effects of pictures take: pixels of the screen at a
// zoom, degrees and fractions. Shadows and reflections are thrown in the same way.
class EffectLengths {
public:
    using ImageEffects = qro_renderer::ImageEffects;

    explicit EffectLengths(float zoom) : zoom_(zoom) {}

    // Whole pixels.
    float ToPixels(int64_t emu) const;
    static float ToDegrees(int64_t angle) { return static_cast<float>(angle) / 60000; }

    template <typename Resolver>
    ImageEffects::Projection GetProjection(const Resolver& effect) const {
        return {ToPixels(effect.GetBlurRadius()), effect.GetXScale(), effect.GetYScale(),
                ToDegrees(effect.GetXSkew()), ToDegrees(effect.GetYSkew())};
    }
    // Effects are made from the shape as it lies on the page, turned by `rotation`. Some are turned
    // with it.
    template <typename Resolver>
    ImageEffects::Placement GetPlacement(const Resolver& effect, float rotation) const {
        const float turn = effect.GetRotateWithShape() ? rotation : 0;
        return {ToDegrees(effect.GetDirection()) + turn, ToPixels(effect.GetDistance()),
                effect.GetAlignment()};
    }
    static ImageEffects::Fade GetFade(const ReflectionFormatResolver& reflection);

private:
    float zoom_;
};

}  // namespace qro_drawing_ctrl
