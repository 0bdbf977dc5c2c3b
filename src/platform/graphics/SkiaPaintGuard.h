#pragma once

#include "platform/standin/skia/SkPaint.h"

namespace qro_ni {

// Puts the style, the stroke width and the colour of a paint back at the end of a scope. Cheaper
// than a copy of the paint.
class SkiaPaintGuard {
public:
    explicit SkiaPaintGuard(SkPaint& paint)
        : paint_(paint),
          style_(paint.getStyle()),
          strokeWidth_(paint.getStrokeWidth()),
          color_(paint.getColor()) {}
    // Changes the style at once.
    SkiaPaintGuard(SkPaint& paint, SkPaint::Style style) : SkiaPaintGuard(paint) {
        paint.setStyle(style);
    }
    SkiaPaintGuard(const SkiaPaintGuard&) = delete;
    SkiaPaintGuard& operator=(const SkiaPaintGuard&) = delete;
    ~SkiaPaintGuard() {
        paint_.setStyle(style_);
        paint_.setStrokeWidth(strokeWidth_);
        paint_.setColor(color_);
    }

private:
    SkPaint& paint_;
    SkPaint::Style style_;
    float strokeWidth_;
    SkColor color_;
};

}  // namespace qro_ni
