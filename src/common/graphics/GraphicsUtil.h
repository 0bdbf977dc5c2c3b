#pragma once

#include "base/UnitConverter.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

#include <vector>

namespace qro_graphics {

class Path;
class PathSegment;

// Helpers shared by renderers and shape geometry. New paths are the caller's.
struct GraphicsUtil {
    // Hue, saturation and lightness run from 0 to 1; pure red comes out with hue 1.
    static void RGB2HSL(unsigned char r, unsigned char g, unsigned char b, float& h, float& s,
                        float& l);
    static float HUE2RGB(float p, float q, float h);
    static void HSL2RGB(float h, float s, float l, unsigned char& r, unsigned char& g,
                        unsigned char& b);
    // 255 keeps the value; 0 gives white and black.
    static float ApplyTint(float value, unsigned char tint);
    static float ApplyShade(float value, unsigned char shade);

    // The corners clockwise on a page, from (x, y).
    static void ConvertRectToPoints(Point* pts, const Rect& rect);
    // Leaves the rectangle unchanged when all points coincide.
    static void ConvertPointsToBounds(Rect& rect, const Point* pts, int count);

    static void ConvertQuadToCubic(Point* cubic, const Point* quad);
    static void ConvertCubicToQuad(Point* quad, const Point* cubic);
    static Path* CreateRotaionPath(const Point& centre, const Rect& rect, float degrees);
    static Path* CreateRotaionPath(const Rect& pivotRect, const Rect& rect, float degrees);

    // The angle, counter-clockwise on a page and in radians, at which the ellipse in the rectangle
    // lies in the direction of the point.
    static float GetRadianByPoint(const Rect& rect, const Point& point);
    // Equal angles mean a whole turn. Clockwise extents are negative.
    static float GetExtentRadian(float start, float end, bool clockwise);
    // An arc of the ellipse in the rectangle, clockwise and in degrees: a start point and then
    // three points for each cubic curve. A sweep of 0 is a whole turn.
    static std::vector<Point> CreateBezierFromArc(const Rect& rect, float startAngle,
                                                  float sweepAngle);

    static float GetCircleOutline(float radius);
    static Point Lerp(Point a, Point b, float t);
    static float GetAngleFromPoints(const Point& a, const Point& b);
    static float GetDistance(const Point& a, const Point& b);
    static Point GetCenter(const Point& a, const Point& b);

    static Point GetPointFromBezier(const Point& p0, const Point& p1, const Point& p2,
                                    const Point& p3, float t);
    // The length from parameter 0 to t, measured along that many chords.
    static float GetLengthFormBezier(const Point& p0, const Point& p1, const Point& p2,
                                     const Point& p3, float t, unsigned int steps);

    // Appends a curve to the path as steps + 1 lines; other segments add nothing.
    static void ConvertBezierPolygonToLineToPolygon(const PathSegment* segment, Path* path,
                                                    unsigned int steps);
    static Path* CreateFlattenPath(const Path* path);
    // With no more lines than it takes to stay that near to the curves; 0 takes the most.
    static Path* CreateFlattenPath(const Path* path, float tolerance);

    static void ConvertUnit(qro_base::UnitConverter::Unit from, qro_base::UnitConverter::Unit to,
                            float factor, Rect* rect);
};

}  // namespace qro_graphics
