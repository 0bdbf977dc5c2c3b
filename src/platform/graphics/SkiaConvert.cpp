#include "platform/graphics/SkiaConvert.h"

#include "base/Saturate.h"

namespace qro_ni {

SkIRect TruncateRect(const qro_graphics::Rect& rect) {
    using qro_base::SaturateToInt;
    return {SaturateToInt(rect.x), SaturateToInt(rect.y), SaturateToInt(rect.x + rect.width),
            SaturateToInt(rect.y + rect.height)};
}

}  // namespace qro_ni
