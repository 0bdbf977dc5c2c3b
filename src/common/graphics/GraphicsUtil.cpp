/*
 * Collects the stateless arithmetic behind drawing: colour conversion, bounds, ellipse angles,
 * Bezier curves and unit changes. Arcs are built by turning page angles into ellipse parameters,
 * taking the extent between them and cutting it into cubic pieces. Flattening walks a path's
 * segments, picks a line count for each curve from its bend, and samples the curve as a cubic.
 * Several path helpers just forward to PathUtil.
 */
#include "common/graphics/GraphicsUtil.h"

#include "base/MathUtil.h"
#include "base/Saturate.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "common/graphics/PathUtil.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace qro_graphics {

using qro_base::UnitConverter;
using std::numbers::pi;

namespace {

// Caps the work for one curve, and is also the count used when no positive tolerance is given.
constexpr unsigned int MOST_LINES = 30;

// How many lines stay that near to a curve.
unsigned int CountLines(const PathSegment& curve, float tolerance) {
    if (tolerance <= 0)
        return MOST_LINES;
    const std::vector<Point>& p = curve.points;
    // How far the middle one of three points lies off the line between its neighbours, twice.
    float bend = 0;
    for (size_t i = 2; i < p.size(); ++i) {
        bend = std::max(bend, std::hypot(p[i - 2].x - 2 * p[i - 1].x + p[i].x,
                                         p[i - 2].y - 2 * p[i - 1].y + p[i].y));
    }
    // A chord's error falls with the square of the line count, and 0.75 bounds it for a cubic. A
    // bend of 12 with tolerance 1 gives the root of 9, so 3 lines. For a quadratic the factor is
    // larger than needed, which costs lines but not accuracy.
    const float lines = std::ceil(std::sqrt(0.75f * bend / tolerance));
    return lines < MOST_LINES ? static_cast<unsigned int>(std::max(lines, 1.0f)) : MOST_LINES;
}

}  // namespace

void GraphicsUtil::RGB2HSL(unsigned char r, unsigned char g, unsigned char b, float& h, float& s,
                           float& l) {
    h = 0;
    s = 0;
    const float red = static_cast<float>(r / 255.0);
    const float green = static_cast<float>(g / 255.0);
    const float blue = static_cast<float>(b / 255.0);
    const float max = std::max({red, green, blue});
    const float min = std::min({red, green, blue});
    l = (max + min) * 0.5f;
    const float range = max - min;
    // A grey has no hue, and going on would divide by zero, so hue and saturation stay 0.
    if (range <= 0)
        return;
    s = l <= 0.5f ? range / (max + min) : static_cast<float>(range / (2.0 - max - min));

    // The hue in sixths of the circle.
    const float redPart = (max - red) / range;
    const float greenPart = (max - green) / range;
    const float bluePart = (max - blue) / range;
    // Red sits at 0 or 6, green at 2 and blue at 4; the smallest channel tells on which side of
    // the largest one the hue lies. Pure green has blue as its minimum, so 1 + 1 = 2 sixths, or a
    // third.
    if (red == max)
        h = green == min ? 5 + bluePart : 1 - greenPart;
    else if (green == max)
        h = blue == min ? 1 + redPart : 3 - bluePart;
    else
        h = red == min ? 3 + greenPart : 5 - redPart;
    h /= 6;
}

// Gives one channel between the low level p and the high level q. It climbs during the first sixth
// of the circle, stays at q up to one half, falls until two thirds and then rests at p. The hue is
// wrapped just once, so it must lie between -1 and 2.
float GraphicsUtil::HUE2RGB(float p, float q, float h) {
    if (h < 0)
        h += 1;
    if (h > 1)
        h -= 1;
    if (6 * h < 1)
        return p + (q - p) * 6 * h;
    if (2 * h < 1)
        return q;
    if (3 * h < 2)
        return p + (q - p) * (0.6666667f - h) * 6;
    return p;
}

void GraphicsUtil::HSL2RGB(float h, float s, float l, unsigned char& r, unsigned char& g,
                           unsigned char& b) {
    if (s == 0) {
        // Greys are truncated, colours are rounded.
        r = g = b = qro_base::SaturateCast<unsigned char>(l * 255);
        return;
    }
    // The two levels lie evenly around the lightness. Hue 1/3, saturation 1 and lightness 0.5 give
    // q = 1 and p = 0, which comes out as pure green.
    const float q = l < 0.5f ? l * (1 + s) : l + s - l * s;
    const float p = 2 * l - q;
    const auto channel = [&](float hue) {
        const int value = qro_base::MathUtil::Round(HUE2RGB(p, q, hue) * 255);
        return static_cast<unsigned char>(std::clamp(value, 0, 255));
    };
    r = channel(h + 0.33333334f);
    g = channel(h);
    b = channel(h - 0.33333334f);
}

// Blends towards 1: a value of 0.5 with tint 51 keeps a fifth of itself and gains 0.8, giving 0.9.
float GraphicsUtil::ApplyTint(float value, unsigned char tint) {
    const float share = tint / 255.0f;
    return value * share + (1 - share);
}

float GraphicsUtil::ApplyShade(float value, unsigned char shade) {
    return value * (shade / 255.0f);
}

void GraphicsUtil::ConvertRectToPoints(Point* pts, const Rect& rect) {
    const float right = rect.x + rect.width;
    const float bottom = rect.y + rect.height;
    pts[0] = Point(rect.x, rect.y);
    pts[1] = Point(right, rect.y);
    pts[2] = Point(right, bottom);
    pts[3] = Point(rect.x, bottom);
}

void GraphicsUtil::ConvertPointsToBounds(Rect& rect, const Point* pts, int count) {
    constexpr float LARGEST = std::numeric_limits<float>::max();
    // No points give an inside-out rectangle with huge negative sizes, not an empty one at the
    // origin.
    if (count < 1) {
        rect = Rect(LARGEST, LARGEST, -LARGEST, -LARGEST);
        return;
    }
    Point min(LARGEST, LARGEST);
    Point max(-LARGEST, -LARGEST);
    for (int i = 0; i < count; ++i) {
        min = Point(std::min(min.x, pts[i].x), std::min(min.y, pts[i].y));
        max = Point(std::max(max.x, pts[i].x), std::max(max.y, pts[i].y));
    }
    if (min != max)
        rect = Rect(min.x, min.y, max.x - min.x, max.y - min.y);
}

void GraphicsUtil::ConvertQuadToCubic(Point* cubic, const Point* quad) {
    PathUtil::ConvertQuadToCubic(cubic, quad);
}

void GraphicsUtil::ConvertCubicToQuad(Point* quad, const Point* cubic) {
    PathUtil::ConvertCubicToQuad(quad, cubic);
}

Path* GraphicsUtil::CreateRotaionPath(const Point& centre, const Rect& rect, float degrees) {
    return PathUtil::CreateRotaionPath(centre, rect, degrees);
}

Path* GraphicsUtil::CreateRotaionPath(const Rect& pivotRect, const Rect& rect, float degrees) {
    return PathUtil::CreateRotaionPath(pivotRect, rect, degrees);
}

float GraphicsUtil::GetRadianByPoint(const Rect& rect, const Point& point) {
    const float halfWidth = std::fabs(rect.width / 2);
    const float halfHeight = std::fabs(rect.height / 2);
    float dx = point.x - (rect.x + halfWidth);
    // The page's y grows downwards, so it is flipped to make angles run counter-clockwise.
    float dy = rect.y + halfHeight - point.y;
    // Squeezes the ellipse into a circle.
    if (halfWidth > halfHeight)
        dx = dx * halfHeight / halfWidth;
    else if (halfHeight > 0)
        dy = dy * halfWidth / halfHeight;

    // The axes are settled first because the division below needs a non-zero dx. The centre itself
    // answers a quarter of pi, and a point straight to the right answers a whole turn, not 0.
    if (dx == 0) {
        if (dy == 0)
            return static_cast<float>(pi / 4);
        return static_cast<float>(dy > 0 ? pi / 2 : 3 * pi / 2);
    }
    if (dy == 0)
        return static_cast<float>(dx > 0 ? 2 * pi : pi);
    // The arctangent of the bare ratio can't tell opposite quadrants apart, so its size is taken
    // and the signs of dx and dy place it.
    const float angle = std::fabs(std::atan(dy / dx));
    if (dy > 0)
        return static_cast<float>(dx > 0 ? angle : pi - angle);
    return static_cast<float>(dx > 0 ? 2 * pi - angle : pi + angle);
}

float GraphicsUtil::GetExtentRadian(float start, float end, bool clockwise) {
    // Swapping the ends lets one subtraction serve both directions. Clockwise from pi/2 to 2 pi, a
    // is smaller, so the extent is 2 pi - 1.5 pi, returned as -pi/2. Both angles must come from
    // the same turn.
    const float a = clockwise ? start : end;
    const float b = clockwise ? end : start;
    double extent = 2 * pi;
    if (a < b)
        extent -= b - a;
    else if (a > b)
        extent = a - b;
    return static_cast<float>(clockwise ? -extent : extent);
}

std::vector<Point> GraphicsUtil::CreateBezierFromArc(const Rect& rect, float startAngle,
                                                     float sweepAngle) {
    const float rx = rect.width / 2;
    const float ry = rect.height / 2;
    const float cx = rect.x + rx;
    const float cy = rect.y + ry;

    // The angles are those of points far outside the ellipse, not parameters of it.
    const auto findParameter = [&](float degrees) {
        constexpr float FAR_AWAY = 914400;
        const float radians = static_cast<float>(degrees * pi / 180);
        const Point probe(cx + std::cos(radians) * FAR_AWAY, cy + std::sin(radians) * FAR_AWAY);
        return GetRadianByPoint(rect, probe);
    };
    const float start = findParameter(startAngle);
    const float extent = GetExtentRadian(start, findParameter(startAngle + sweepAngle), true);

    const float degrees = static_cast<float>(std::fabs(extent) * 180 / pi);
    // No piece spans more than a quarter turn, where one cubic still follows the ellipse closely.
    // A sweep of 120 degrees on a circle takes two pieces of 60 and returns 7 points.
    const int pieces = qro_base::SaturateToInt(std::ceil(degrees / 90));
    std::vector<Point> points = {Point(cx + rx * std::cos(start), cy - ry * std::sin(start))};
    if (pieces < 1)
        return points;
    points.reserve(1 + 3 * pieces);
    const float step = extent / pieces;
    // This equals 4/3 of the tangent of a quarter step, the usual handle length for a circular
    // arc, about 0.55 in size for a quarter turn. The step is negative here, so k is too, and the
    // handles point along the clockwise direction.
    const float k = 1.3333334f * std::sin(step / 2) / (std::cos(step / 2) + 1);
    for (int i = 0; i < pieces; ++i) {
        const float from = start + step * i;
        const float to = from + step;
        const Point a(std::cos(from), std::sin(from));
        const Point b(std::cos(to), std::sin(to));
        // Handles are set on the unit circle along the tangents at both ends, then stretched by
        // the radii. The y part is subtracted because the angles run counter-clockwise.
        points.emplace_back(cx + rx * (a.x - k * a.y), cy - ry * (a.y + k * a.x));
        points.emplace_back(cx + rx * (b.x + k * b.y), cy - ry * (b.y - k * b.x));
        points.emplace_back(cx + rx * b.x, cy - ry * b.y);
    }
    return points;
}

float GraphicsUtil::GetCircleOutline(float radius) {
    return static_cast<float>(2 * qro_base::MathUtil::s_PI * radius);
}

Point GraphicsUtil::Lerp(Point a, Point b, float t) {
    return a + (b - a) * t;
}

float GraphicsUtil::GetAngleFromPoints(const Point& a, const Point& b) {
    const float dx = b.x - a.x;
    const float dy = b.y - a.y;
    // Slanted lines give -180 to 180 degrees, but a line straight up gives 270 rather than -90.
    // Coinciding points give 90.
    if (dx != 0)
        return std::atan2(dy, dx) * 57.29578f;
    return dy < 0 ? 270 : 90;
}

float GraphicsUtil::GetDistance(const Point& a, const Point& b) {
    return PathUtil::GetDistance(a, b);
}

Point GraphicsUtil::GetCenter(const Point& a, const Point& b) {
    return (a + b) * 0.5f;
}

Point GraphicsUtil::GetPointFromBezier(const Point& p0, const Point& p1, const Point& p2,
                                       const Point& p3, float t) {
    const float u = 1 - t;
    return p0 * (u * u * u) + p1 * (3 * t * u * u) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}

float GraphicsUtil::GetLengthFormBezier(const Point& p0, const Point& p1, const Point& p2,
                                        const Point& p3, float t, unsigned int steps) {
    // The negated test also turns away a NaN. Values above 1 are cut to 1 below, so the curve
    // isn't followed past its end.
    if (!(t > 0) || steps == 0)
        return 0;
    const float dt = std::min(t, 1.0f) / steps;
    float length = 0;
    float position = 0;
    Point last = p0;
    for (unsigned int i = 0; i < steps; ++i) {
        position += dt;
        const Point next = GetPointFromBezier(p0, p1, p2, p3, position);
        // Chords cut corners, so the sum falls short of the true length and nears it as the steps
        // grow.
        length += GetDistance(last, next);
        last = next;
    }
    return length;
}

void GraphicsUtil::ConvertBezierPolygonToLineToPolygon(const PathSegment* segment, Path* path,
                                                       unsigned int steps) {
    // The check guarantees the three or four points that the copies below read.
    if (!segment || steps == 0 || !Path::CheckSegment(segment))
        return;
    Point cubic[4];
    if (segment->type == PathSegment::QUAD)
        ConvertQuadToCubic(cubic, segment->points.data());
    else if (segment->type == PathSegment::CUBIC)
        std::copy_n(segment->points.begin(), 4, cubic);
    else
        return;
    // Starting at 0 also draws a line to the curve's own start, which has no length when the path
    // already ends there. Two steps give lines to t = 0, 0.5 and 1.
    for (unsigned int i = 0; i <= steps; ++i) {
        // Dividing afresh, instead of adding up a step, makes the last t exactly 1, so the path
        // ends on the curve's end point.
        const float t = static_cast<float>(i) / steps;
        const Point p = GetPointFromBezier(cubic[0], cubic[1], cubic[2], cubic[3], t);
        path->LineTo(p.x, p.y);
    }
}

Path* GraphicsUtil::CreateFlattenPath(const Path* path) {
    return CreateFlattenPath(path, 0);
}

Path* GraphicsUtil::CreateFlattenPath(const Path* path, float tolerance) {
    // The path factory must be installed before this call.
    Path* flat = PathFactory::instance->Create();
    for (const PathSegment* segment : path->GetSegments()) {
        switch (segment->type) {
            case PathSegment::MOVE:
                flat->MoveTo(segment->points[0].x, segment->points[0].y);
                break;
            case PathSegment::LINE:
                flat->LineTo(segment->points[0].x, segment->points[0].y);
                break;
            case PathSegment::CLOSE:
                flat->Close();
                break;
            // Start segments land here too, and add nothing because they aren't curves.
            default:
                ConvertBezierPolygonToLineToPolygon(segment, flat, CountLines(*segment, tolerance));
        }
    }
    return flat;
}

void GraphicsUtil::ConvertUnit(UnitConverter::Unit from, UnitConverter::Unit to, float factor,
                               Rect* rect) {
    // Twips are the common step between any two units. The rectangle is changed in place, and the
    // factor applies after the conversion.
    for (float* value : {&rect->x, &rect->y, &rect->width, &rect->height})
        *value = UnitConverter::FromTwips(UnitConverter::ToTwips(*value, from), to) * factor;
}

}  // namespace qro_graphics
