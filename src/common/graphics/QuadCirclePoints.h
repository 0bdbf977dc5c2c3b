#pragma once

#include <array>

#include "common/graphics/Point.h"

namespace qro_graphics {

// The unit circle as eight quadratic curves of 45 degrees, counter-clockwise from the positive x
// axis. The even points are on the circle; the odd ones are control points, where the tangents
// of their neighbours meet.
inline constexpr std::array<Point, 17> QUAD_CIRCLE_POINTS = [] {
    constexpr float r = 0.70710677f;  // the square root of 1/2
    constexpr float t = 0.41421357f;  // the tangent of 22.5 degrees
    return std::array<Point, 17>{{{1, 0}, {1, t}, {r, r}, {t, 1},
                                  {0, 1}, {-t, 1}, {-r, r}, {-1, t},
                                  {-1, 0}, {-1, -t}, {-r, -r}, {-t, -1},
                                  {0, -1}, {t, -1}, {r, -r}, {1, -t},
                                  {1, 0}}};
}();

}  // namespace qro_graphics
