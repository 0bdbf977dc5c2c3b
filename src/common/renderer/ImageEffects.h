#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

namespace qro_graphics {
class Bitmap;
}

namespace qro_renderer {

// Shadows, glows, bevels and changed colours for pictures of shapes. The platform installs it at
// start-up; null means that there are no effects.
//
// Pixels are those that canvases draw, before and after, so nothing is left to convert. Lengths are
// pixels, angles degrees clockwise from the right, colours 0xAARRGGBB, and scales, positions and
// alphas fractions.
class ImageEffects : public qro_base::NonCopyable {
public:
    using Point = qro_graphics::Point;
    using Rect = qro_graphics::Rect;

    // Packed rows of a 32-bit picture that belongs to somebody else. Without data nothing happens.
    struct Pixels {
        Pixels(void* data, unsigned int width, unsigned int height);
        // No data when the bitmap isn't a 32-bit one.
        explicit Pixels(const qro_graphics::Bitmap& bitmap);

        void* data = nullptr;
        int width = 0;
        int height = 0;
    };
    // How a shape is thrown: a negative scale mirrors.
    struct Projection {
        float blur = 0;
        float scaleX = 1;
        float scaleY = 1;
        float skewX = 0;
        float skewY = 0;
    };
    // Where it falls: a distance along a direction, seen from the corner, the side or the centre
    // that stays in place, a RectAlignmentValue::Alignment.
    struct Placement {
        float direction = 0;
        float distance = 0;
        int alignment = 0;
        bool rotatesWithShape = false;
    };
    // The alpha runs from the start to the end along a direction; nothing shows beyond the end.
    struct Fade {
        float startAlpha = 1;
        float startPosition = 0;
        float endAlpha = 0;
        float endPosition = 1;
        float direction = 90;
    };

    static ImageEffects* instance;

    // The size that the bitmap of an effect must have for a source of the given size.
    virtual int GetGlowWidth(int width, int height, float radius) = 0;
    virtual int GetGlowHeight(int width, int height, float radius) = 0;
    virtual int GetOuterShadowWidth(int width, int height, const Projection& projection) = 0;
    virtual int GetOuterShadowHeight(int width, int height, const Projection& projection) = 0;
    virtual int GetReflectionWidth(int width, int height, const Projection& projection) = 0;
    virtual int GetReflectionHeight(int width, int height, float endPosition,
                                    const Projection& projection) = 0;
    // Where the shadow of a rectangle falls.
    virtual Rect GetOuterShadowRect(const Rect& rect, const Projection& projection,
                                    const Placement& placement) = 0;

    // Draw the effect into an empty picture of its own. Glow and ReflectionEx answer the offset of
    // its origin from the source's.
    virtual Point Glow(const Pixels& target, const Pixels& source, unsigned int argb,
                       float radius) = 0;
    virtual void OuterShadow(const Pixels& target, const Pixels& source, unsigned int argb,
                             const Projection& projection, const Placement& placement) = 0;
    virtual Point ReflectionEx(const Pixels& target, const Pixels& source,
                               const Projection& projection, const Placement& placement,
                               const Fade& fade) = 0;

    // Change a picture in place.
    virtual void InnerShadow(const Pixels& pixels, unsigned int argb, float blur, float direction,
                             float distance) = 0;
    virtual void SoftEdge(const Pixels& pixels, float radius) = 0;
    // The style is a code of BevelConverter.
    virtual void Bevel2(const Pixels& pixels, int style) = 0;

    // Recolour a picture. Brightness and contrast reach from -1 to 1.
    virtual void Grayscale(const Pixels& pixels) = 0;
    virtual void BiLevel(const Pixels& pixels, float threshold) = 0;
    virtual void Duotone(const Pixels& pixels, unsigned int dark, unsigned int light) = 0;
    virtual void Luminance(const Pixels& pixels, float brightness, float contrast) = 0;
};

}  // namespace qro_renderer
