#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"

namespace qro_renderer {

// Finds where something on the page lands on the screen: twips become pixels at the screen
// resolution, for the pixel at which the page's origin is drawn and a zoom of 1 for 100 %.
class RenderingUtils : public qro_base::NonCopyable {
public:
    static void CalcPixelScreenRegion(float originX, float originY, float zoom, float x, float y,
                                      float width, float height, qro_graphics::Rect& out);
    static void CalcPixelScreenRegion(const qro_graphics::Rect& rect, float originX, float originY,
                                      float zoom, qro_graphics::Rect& out);

    // The same for a layout object.
    template <typename Layout>
    static void CalcPixelScreenRegion(const Layout& layout, float originX, float originY,
                                      float zoom, qro_graphics::Rect& out) {
        CalcPixelScreenRegion(layout.GetBounds(), originX, originY, zoom, out);
    }
};

}  // namespace qro_renderer
