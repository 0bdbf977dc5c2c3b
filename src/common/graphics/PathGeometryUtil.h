#pragma once

#include "common/graphics/PathType.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

namespace qro_graphics {

class AffineTransform;

// The unit circle as eight quadratic curves, from the x axis towards the y axis: even points are on
// the circle, odd ones are the control points between them.
inline constexpr Point QUAD_CIRCLE_POINTS[17] = {
    {1, 0},  {1, 0.41421357f},   {0.70710677f, 0.70710677f},   {0.41421357f, 1},
    {0, 1},  {-0.41421357f, 1},  {-0.70710677f, 0.70710677f},  {-1, 0.41421357f},
    {-1, 0}, {-1, -0.41421357f}, {-0.70710677f, -0.70710677f}, {-0.41421357f, -1},
    {0, -1}, {0.41421357f, -1},  {0.70710677f, -0.70710677f},  {1, -0.41421357f},
    {1, 0},
};

// Arcs of ellipses as quadratic curves.
struct PathGeometryUtil {
    // The most points that an arc can have.
    static constexpr int MAX_ARC_POINTS = 17;

    // Writes the first point of the arc and then a control and an end point for each curve; `pts`
    // must hold MAX_ARC_POINTS. Angles in degrees. Returns the number of points.
    static int BuildArcPoints(const Rect& oval, float startAngle, float sweepAngle, Point* pts);
    // The same for the unit circle between two unit vectors, mapped by the matrix if there is one.
    static int BuildQuadArc(const Point& unitStart, const Point& unitStop,
                            PathType::ENUM_DIRECTION direction, const AffineTransform* matrix,
                            Point* quadPoints);
};

// Splits a quadratic curve at t into two that share dst[2].
void ChopQuadAt(const Point src[3], Point dst[5], float t);

// The roots of a t^2 + b t + c strictly between 0 and 1, ascending; returns their number.
int FindUnitQuadRoots(float a, float b, float c, float roots[2]);

}  // namespace qro_graphics
