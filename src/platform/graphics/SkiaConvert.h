#pragma once

#include <cstdint>
#include <span>

#include "common/graphics/AffineTransform.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"
#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkPoint.h"
#include "platform/standin/skia/SkRect.h"

namespace qro_ni {

// The engine's geometry in the terms of the drawing library, and back.

inline SkPoint ConvertPoint(qro_graphics::Point point) {
    return {point.x, point.y};
}

inline qro_graphics::Point ConvertPoint(SkPoint point) {
    return {point.x, point.y};
}

inline SkRect ConvertRect(const qro_graphics::Rect& rect) {
    return {rect.x, rect.y, rect.x + rect.width, rect.y + rect.height};
}

inline qro_graphics::Rect ConvertRect(const SkRect& rect) {
    return {rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top};
}

inline SkMatrix ConvertMatrix(const qro_graphics::AffineTransform& transform) {
    SkMatrix matrix;
    matrix.set9(transform.GetMatrix().data());
    return matrix;
}

// Edges are truncated towards zero.
SkIRect TruncateRect(const qro_graphics::Rect& rect);

// Multiplies 0xAARRGGBB values by their alpha for drawing. With `swapRedBlue` red is in the lowest
// byte already.
void PremultiplyPixels(std::span<uint32_t> pixels, bool swapRedBlue);

}  // namespace qro_ni
