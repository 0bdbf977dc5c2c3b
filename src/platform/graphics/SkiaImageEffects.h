/*
 * Offers the picture effects of the renderer on top of the device library, for callers that hold
 * only the ImageEffects interface. Some methods just compute sizes, some draw from a source into a
 * separate target, and the rest change one picture in place. The class has no fields, so calls
 * depend only on their arguments.
 */
#pragma once

#include "common/renderer/ImageEffects.h"

namespace qro_ni {

// The effects of the device's own library, which knows nothing of premultiplied pixels.
class SkiaImageEffects : public qro_renderer::ImageEffects {
public:
    int GetGlowWidth(int width, int height, float radius) override;
    int GetGlowHeight(int width, int height, float radius) override;
    int GetOuterShadowWidth(int width, int height, const Projection& projection) override;
    int GetOuterShadowHeight(int width, int height, const Projection& projection) override;
    int GetReflectionWidth(int width, int height, const Projection& projection) override;
    int GetReflectionHeight(int width, int height, float endPosition,
                            const Projection& projection) override;
    // Needs no pixels, only the geometry of the shadow.
    Rect GetOuterShadowRect(const Rect& rect, const Projection& projection,
                            const Placement& placement) override;

    // Target and source are premultiplied, and the target is premultiplied again on return.
    Point Glow(const Pixels& target, const Pixels& source, unsigned int argb,
               float radius) override;
    void OuterShadow(const Pixels& target, const Pixels& source, unsigned int argb,
                     const Projection& projection, const Placement& placement) override;
    // The source pixels stay unchanged, since a straightened copy is used.
    Point ReflectionEx(const Pixels& target, const Pixels& source, const Projection& projection,
                       const Placement& placement, const Fade& fade) override;

    // From here on the result replaces the given pixels.
    void InnerShadow(const Pixels& pixels, unsigned int argb, float blur, float direction,
                     float distance) override;
    void SoftEdge(const Pixels& pixels, float radius) override;
    void Bevel2(const Pixels& pixels, int style) override;

    void Grayscale(const Pixels& pixels) override;
    void BiLevel(const Pixels& pixels, float threshold) override;
    // Both colours are ARGB values with alpha in the top byte.
    void Duotone(const Pixels& pixels, unsigned int dark, unsigned int light) override;
    void Luminance(const Pixels& pixels, float brightness, float contrast) override;
};

}  // namespace qro_ni
