#pragma once

#include "platform/graphics/SkiaCanvas.h"

namespace qro_ni {

// The canvas of a page in a PDF file: opaque, and else like every other.
class SkiaPdfCanvas : public SkiaCanvas {
public:
    // The flags have no effect.
    SkiaPdfCanvas(qro_common::FontManager& fontManager, SkCanvas* canvas, bool)
        : SkiaCanvas(fontManager, canvas, true, 1) {}
    SkiaPdfCanvas(qro_common::FontManager& fontManager, qro_graphics::Bitmap* bitmap, float opacity,
                  bool, bool)
        : SkiaCanvas(fontManager, bitmap, opacity, false, true) {}
    SkiaPdfCanvas(qro_graphics::Bitmap* bitmap, bool) : SkiaCanvas(bitmap, true) {}
};

}  // namespace qro_ni
