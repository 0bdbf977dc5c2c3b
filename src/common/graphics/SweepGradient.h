/*
 * Adds a centre to the gradient data of BaseGradientShader. The constructor takes no tile mode and
 * passes CLAMP with the kind SWEEP.
 */
#pragma once

#include "common/graphics/BaseGradientShader.h"
#include "common/graphics/Point.h"

namespace qro_graphics {

// Colours that turn about a centre.
class SweepGradient : public BaseGradientShader {
public:
    SweepGradient(float cx, float cy, const unsigned int* colors, const float* positions, int count)
        : BaseGradientShader(SWEEP, colors, positions, count, CLAMP), center_(cx, cy) {}

    const Point& GetCenter() const { return center_; }

private:
    Point center_;
};

}  // namespace qro_graphics
