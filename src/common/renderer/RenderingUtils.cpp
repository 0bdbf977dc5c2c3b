/*
 * Turns page rectangles into screen rectangles. Position and size are both scaled, but the origin
 * is added to the position alone, as it is in pixels already.
 */
#include "common/renderer/RenderingUtils.h"

#include "base/environment/Environment.h"

namespace qro_renderer {

void RenderingUtils::CalcPixelScreenRegion(float originX, float originY, float zoom, float x,
                                           float y, float width, float height,
                                           qro_graphics::Rect& out) {
    constexpr float TWIPS_PER_INCH = 1440;
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // At a zoom of 2 and a resolution of 96, 720 twips become 720 * 2 * 96 / 1440 = 96 pixels.
    const auto toPixels = [&](float twips) { return twips * zoom * resolution / TWIPS_PER_INCH; };
    out = qro_graphics::Rect(originX + toPixels(x), originY + toPixels(y), toPixels(width),
                             toPixels(height));
}

void RenderingUtils::CalcPixelScreenRegion(const qro_graphics::Rect& rect, float originX,
                                           float originY, float zoom, qro_graphics::Rect& out) {
    CalcPixelScreenRegion(originX, originY, zoom, rect.x, rect.y, rect.width, rect.height, out);
}

}  // namespace qro_renderer
