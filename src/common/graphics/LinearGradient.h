/*
 * Describes a colour ramp along the line between two points. It keeps its own copies of the points
 * and hands the colours, positions, count and tile mode to the base shader. The array constructor
 * forwards to the other one, so its array must hold two points.
 */
#pragma once

#include "common/graphics/BaseGradientShader.h"
#include "common/graphics/Point.h"

namespace qro_graphics {

class LinearGradient : public BaseGradientShader {
public:
    LinearGradient(Point start, Point end, const unsigned int* colors, const float* positions,
                   int count, TILE_MODE tileMode)
        : BaseGradientShader(LINEAR, colors, positions, count, tileMode),
          start_(start),
          end_(end) {}
    // Takes the start and the end point.
    LinearGradient(const Point* points, const unsigned int* colors, const float* positions,
                   int count, TILE_MODE tileMode)
        : LinearGradient(points[0], points[1], colors, positions, count, tileMode) {}

    const Point& GetStart() const { return start_; }
    const Point& GetEnd() const { return end_; }

private:
    Point start_;
    Point end_;
};

}  // namespace qro_graphics
