/*
 * Adds a centre and a radius to the colours, positions and tile mode that BaseGradientShader
 * receives with the kind RADIAL. The radius is stored as given, with no range check.
 */
#pragma once

#include "common/graphics/BaseGradientShader.h"
#include "common/graphics/Point.h"

namespace qro_graphics {

class RadialGradient : public BaseGradientShader {
public:
    RadialGradient(const Point& center, float radius, const unsigned int* colors,
                   const float* positions, int count, TILE_MODE tileMode)
        : BaseGradientShader(RADIAL, colors, positions, count, tileMode),
          center_(center),
          radius_(radius) {}

    const Point& GetCenter() const { return center_; }
    float GetRadius() const { return radius_; }

private:
    Point center_;
    float radius_;
};

}  // namespace qro_graphics
