/*
 * Builds the drawing library's canvas for callers that know only the abstract factory; both forms
 * return a bare `new` object and pass false as the last constructor argument.
 */
#include "platform/graphics/SkiaCanvasFactory.h"

#include "platform/graphics/SkiaCanvas.h"

namespace qro_ni {

qro_renderer::Canvas* SkiaCanvasFactory::CreateCanvas(qro_common::FontManager& fontManager,
                                                      qro_graphics::Bitmap* bitmap, float opacity,
                                                      bool flag) {
    return new SkiaCanvas(fontManager, bitmap, opacity, flag, false);
}

qro_renderer::Canvas* SkiaCanvasFactory::CreateCanvas(qro_graphics::Bitmap* bitmap) {
    return new SkiaCanvas(bitmap, false);
}

}  // namespace qro_ni
