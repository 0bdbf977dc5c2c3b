/*
 * Judges from the matrix and the two rectangles whether a part of a bitmap can be drawn at all and
 * whether its pixels are to be blended; a picture shown pixel for pixel isn't smoothed even when
 * the paint asks for it.
 */
#include "platform/standin/skia/SkBitmapPlace.h"

#include <cmath>

#include "platform/standin/skia/SkPaint.h"

namespace {

/// Whether the bitmap shrinks on its way to the screen. Leaving out pixels would break thin lines.
bool isReduced(const SkBitmapPlace& place) {
    const SkMatrix& m = place.matrix;
    // Measures the mapped axis, so that turning doesn't count as shrinking: 100 pixels put into a
    // width of 50 at scale 2 cover 100 and aren't reduced.
    const float width = std::hypot(m.get(0), m.get(3)) * place.destination.width();
    const float height = std::hypot(m.get(1), m.get(4)) * place.destination.height();
    return width < static_cast<float>(place.source.width()) * 0.999f ||
           height < static_cast<float>(place.source.height()) * 0.999f;
}

bool isOneToOne(const SkBitmapPlace& place) {
    constexpr float kTolerance = 0.01f;
    const auto isNear = [](float length, int32_t pixels) {
        return std::abs(length - static_cast<float>(pixels)) < kTolerance;
    };
    const SkMatrix& m = place.matrix;
    return m.get(1) == 0 && m.get(3) == 0 &&
           isNear(m.get(0) * place.destination.width(), place.source.width()) &&
           isNear(m.get(4) * place.destination.height(), place.source.height());
}

}  // namespace

bool SkBitmapPlace::isDrawable() const {
    constexpr float kSmallest = 1e-6f;
    // A NaN size fails the comparison, an infinite one isfinite. The inverse itself isn't wanted,
    // only whether there is one.
    return !source.isEmpty() && destination.width() > kSmallest &&
           std::isfinite(destination.width()) && destination.height() > kSmallest &&
           std::isfinite(destination.height()) && matrix.invert(nullptr);
}

bool SkBitmapPlace::isSmoothed(const SkPaint& paint) const {
    return (paint.getFilterLevel() != 0 || isReduced(*this)) && !isOneToOne(*this);
}
