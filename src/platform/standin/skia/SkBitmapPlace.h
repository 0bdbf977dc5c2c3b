#pragma once

#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkRect.h"

class SkPaint;

/// Where a part of a bitmap is drawn.
struct SkBitmapPlace {
    const SkMatrix& matrix;
    const SkIRect& source;
    const SkRect& destination;

    /// False for bitmaps that are stretched without end or squeezed to nothing.
    bool isDrawable() const;
    /// Whether its pixels run into each other.
    bool isSmoothed(const SkPaint& paint) const;
};
