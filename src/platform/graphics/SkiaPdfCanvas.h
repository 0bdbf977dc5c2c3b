#pragma once

#include "platform/graphics/SkiaCanvas.h"

namespace qro_ni {

// The canvas of a page in a PDF file: opaque, and else like every other.
class SkiaPdfCanvas : public SkiaCanvas {
public:
    // Lines are drawn in whole units, so a unit is finer than a point.
    static constexpr float UNITS_PER_POINT = 4;

    // The flags have no effect.
    SkiaPdfCanvas(qro_common::FontManager& fontManager, SkCanvas* canvas, bool)
        : SkiaCanvas(fontManager, canvas, true, 1) {}
    SkiaPdfCanvas(qro_common::FontManager& fontManager, qro_graphics::Bitmap* bitmap, float opacity,
                  bool, bool)
        : SkiaCanvas(fontManager, bitmap, opacity, false, true) {}
    SkiaPdfCanvas(qro_graphics::Bitmap* bitmap, bool) : SkiaCanvas(bitmap, true) {}

protected:
    float GetPatternScale() const override { return UNITS_PER_POINT; }
};

}  // namespace qro_ni
