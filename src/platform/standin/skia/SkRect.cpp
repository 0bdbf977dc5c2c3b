/*
 * Intersects, widens and orders rectangles and turns float ones into whole pixels. Both
 * intersections reset an empty result to zeros, so that all empty results are equal. The rounding
 * methods pass each edge through toPixel, which keeps it within the range of an int.
 */
#include "platform/standin/skia/SkRect.h"

#include <algorithm>
#include <cmath>

namespace {

// Beyond this no bitmap reaches, and sums of two coordinates still fit.
constexpr float kFarthestPixel = 1 << 28;

// Converting NaN or a value out of range to an int is undefined, and clamp alone would let NaN
// through.
int32_t toPixel(float value) {
    return std::isnan(value)
               ? 0
               : static_cast<int32_t>(std::clamp(value, -kFarthestPixel, kFarthestPixel));
}

}  // namespace

bool SkIRect::intersect(const SkIRect& other) {
    *this = {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
             std::min(bottom, other.bottom)};
    if (isEmpty()) {
        *this = {};
        return false;
    }
    return true;
}

SkRect SkRect::Make(const SkIRect& rect) {
    return {static_cast<float>(rect.left), static_cast<float>(rect.top),
            static_cast<float>(rect.right), static_cast<float>(rect.bottom)};
}

bool SkRect::intersect(const SkRect& other) {
    *this = {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
             std::min(bottom, other.bottom)};
    if (isEmpty()) {
        *this = {};
        return false;
    }
    return true;
}

void SkRect::outset(float dx, float dy) {
    left -= dx;
    top -= dy;
    right += dx;
    bottom += dy;
}

SkRect SkRect::sorted() const {
    return {std::min(left, right), std::min(top, bottom), std::max(left, right),
            std::max(top, bottom)};
}

// A centre exactly on the left or top edge counts, one on the right or bottom edge doesn't: 0.5 to
// 2.5 gives pixels 0 and 1. Adjoining rectangles thus share no pixel.
SkIRect SkRect::roundToPixels() const {
    return {toPixel(std::ceil(left - 0.5f)), toPixel(std::ceil(top - 0.5f)),
            toPixel(std::ceil(right - 0.5f)), toPixel(std::ceil(bottom - 0.5f))};
}

SkIRect SkRect::roundOut() const {
    return {toPixel(std::floor(left)), toPixel(std::floor(top)), toPixel(std::ceil(right)),
            toPixel(std::ceil(bottom))};
}
