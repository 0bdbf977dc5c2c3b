/*
 * Holds the conversions that aren't inline: rectangles to whole-number edges, and pixels to
 * premultiplied ones in place.
 */
#include "platform/graphics/SkiaConvert.h"

#include <algorithm>

#include "base/Saturate.h"
#include "platform/standin/skia/SkColor.h"

namespace qro_ni {

SkIRect TruncateRect(const qro_graphics::Rect& rect) {
    using qro_base::SaturateToInt;
    // Edges are truncated, not the size: x 1.6 and width 1.6 give 1 and 3.
    return {SaturateToInt(rect.x), SaturateToInt(rect.y), SaturateToInt(rect.x + rect.width),
            SaturateToInt(rect.y + rect.height)};
}

void PremultiplyPixels(std::span<uint32_t> pixels, bool swapRedBlue) {
    std::transform(pixels.begin(), pixels.end(), pixels.begin(), [swapRedBlue](uint32_t pixel) {
        const uint32_t result = SkPreMultiplyColor(pixel);
        // Alpha and green stay while the other two bytes trade places: 0xFF102030 becomes
        // 0xFF302010.
        return swapRedBlue ? (result & 0xFF00FF00) | (result & 0xFF) << 16 | (result >> 16 & 0xFF)
                           : result;
    });
}

}  // namespace qro_ni
