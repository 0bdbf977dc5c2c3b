#pragma once

#include "common/graphics/PathType.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

#include <vector>

namespace qro_graphics {

class Path;
class PathSegment;

// Roots, crossings and distances of lines and curves, and ready-made paths. New paths are the
// caller's.
struct PathUtil {
    // The imaginary part of a real root is exactly 0.
    struct Root {
        double real = 0;
        double imaginary = 0;
    };

    static std::vector<Root> QuadraticEquation(double a, double b, double c);
    static std::vector<Root> CubicEquation(double a, double b, double c, double d);
    // All roots of the polynomial, whose coefficients run from the highest power down. Leading
    // zeros are removed from them.
    static std::vector<Root> BairstowMethod(std::vector<double>& coefficients);

    // How often the line from a to b crosses the line from c to d, or a cubic curve.
    static int GetIntersectCount(const Point& a, const Point& b, const Point& c, const Point& d);
    static int GetIntersectCount(const Point& a, const Point& b, const Point* cubic);
    static int GetIntersectCount(const Point& a, const Point& b, const PathSegment& segment);

    static float GetDistance(const Point& a, const Point& b);
    // From p to the line between a and b; not a number when they are the same.
    static float GetDistance(const Point& p, const Point& a, const Point& b);
    // From p to a quadratic and to a cubic curve.
    static float GetDistance(const Point& p, const Point& q0, const Point& q1, const Point& q2);
    static float GetDistance(const Point& p, const Point& c0, const Point& c1, const Point& c2,
                             const Point& c3);

    static void ConvertQuadToCubic(Point* cubic, const Point* quad);
    static void ConvertCubicToQuad(Point* quad, const Point* cubic);

    static Path* CreateOvalPath(const Rect& rect, PathType::ENUM_DIRECTION direction);
    static Path* CreateRectPath(float left, float top, float right, float bottom,
                                PathType::ENUM_DIRECTION direction);
    // The rectangle turned about a point, or about the centre of another rectangle.
    static Path* CreateRotaionPath(const Point& centre, const Rect& rect, float degrees);
    static Path* CreateRotaionPath(const Rect& pivotRect, const Rect& rect, float degrees);
    // Takes segments whose curves do not repeat their start point.
    static Path* CreatePath(const std::vector<PathSegment*>& segments);

    // Appends the points of all segments.
    static void ConvertSegmentToPoints(const std::vector<PathSegment*>& segments,
                                       std::vector<Point>& points);
    // Whether the line from p to q crosses a straight edge of the path. Curves are ignored.
    static bool IntersectsByLine(const Path* path, const Point& p, const Point& q);
};

}  // namespace qro_graphics
