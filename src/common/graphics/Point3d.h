/*
 * Holds three floats that compare by x, then y, then z; a NaN leaves the order undecided.
 */
#pragma once

#include <compare>

namespace qro_graphics {

struct Point3d {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr Point3d() = default;
    constexpr Point3d(float x, float y, float z) : x(x), y(y), z(z) {}

    friend constexpr auto operator<=>(const Point3d&, const Point3d&) = default;
};

}  // namespace qro_graphics
