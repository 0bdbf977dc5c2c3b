/*
 * Answers whether a point lies inside a path or on its outline, and whether a line or rectangle
 * crosses it. IsVisible sends a ray from outside the bounds to the point and counts crossings,
 * while IsOutlineVisible compares distances with half the stroke width. Both walk the segments in
 * order and carry the current point and the start of the figure along, since a line stores its end
 * only and a closing segment needs both. Intersects works on a path without curves and makes a
 * temporary one when needed.
 */
#include "common/graphics/Path.h"

#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/PathUtil.h"
#include "common/renderer/Stroke.h"

#include <algorithm>
#include <cmath>
#include <memory>

namespace qro_graphics {

namespace {

// The right and bottom edges are outside, and so is everything when there is no area.
bool IsInside(const Rect& bounds, const Point& point) {
    return bounds.width > 0 && bounds.height > 0 && point.x >= bounds.x &&
           point.x < bounds.x + bounds.width && point.y >= bounds.y &&
           point.y < bounds.y + bounds.height;
}

}  // namespace

// A ray that runs through the joint of two edges would count both of them. Its start may be any
// point left of the bounds, so one is looked for from which the ray misses all joints.
Point Path::ChooseRayStart(const Rect& bounds, const Point& point) const {
    constexpr int MAX_ATTEMPTS = 16;
    constexpr double GOLDEN_RATIO = 0.6180339887;
    // The tolerance grows with the path: bounds of 10 by 10 give 0.0002.
    const double tolerance = 1e-5 * (bounds.width + bounds.height);
    const auto hitsJoint = [&](const Point& start) {
        const double dx = point.x - start.x;
        const double dy = point.y - start.y;
        const double length = std::hypot(dx, dy);
        return std::any_of(segments_.begin(), segments_.end(), [&](const PathSegment* segment) {
            if (segment->type == PathSegment::START || segment->points.empty())
                return false;
            const Point& joint = segment->points.back();
            // The cross product is the joint's distance from the ray times the ray's length, hence
            // the length on the other side of the comparison. The ray counts as an endless line
            // here, so joints beyond the point are avoided too.
            const double cross = (joint.x - start.x) * dy - (joint.y - start.y) * dx;
            return std::fabs(cross) <= tolerance * length;
        });
    };
    Point start(bounds.x - 1, bounds.y - 1);
    for (int attempt = 1; attempt <= MAX_ATTEMPTS && hitsJoint(start); ++attempt) {
        // Multiples of the golden ratio spread the tries without repeating: 0.618, 0.236, 0.854.
        // For a square from (0, 0) to (10, 10) and the point (5, 5), the first ray runs through a
        // corner; the next starts at y = 6.416 and misses all four. If every try fails, the last
        // candidate is used.
        const double share = std::fmod(attempt * GOLDEN_RATIO, 1.0);
        start.y = static_cast<float>(bounds.y - 1 + share * (bounds.height + 2));
    }
    return start;
}

bool Path::IsVisible(const Point& point) const {
    // The bounds reject distant points cheaply, and the ray must start outside them for the parity
    // of the crossings to mean anything.
    const Rect bounds = ComputeBounds();
    if (!IsInside(bounds, point))
        return false;

    const Point rayStart = ChooseRayStart(bounds, point);
    int crossings = 0;
    Point current;
    Point figureStart;
    bool newFigure = true;
    bool closed = false;
    for (const PathSegment* segment : segments_) {
        if (!CheckSegment(segment))
            continue;
        const std::vector<Point>& points = segment->points;
        switch (segment->type) {
            case PathSegment::START:
                newFigure = true;
                break;
            case PathSegment::MOVE:
                figureStart = current = points[0];
                break;
            case PathSegment::LINE:
                // A figure may begin without a move, for example after a close. It then starts at
                // the current point, and a later close must return there.
                if (newFigure)
                    figureStart = current;
                crossings += PathUtil::GetIntersectCount(rayStart, point, current, points[0]);
                current = points[0];
                newFigure = false;
                break;
            case PathSegment::QUAD: {
                Point cubic[4];
                // The stored points include the curve's own start, so the current point is not
                // needed.
                PathUtil::ConvertQuadToCubic(cubic, points.data());
                if (newFigure)
                    figureStart = cubic[0];
                crossings += PathUtil::GetIntersectCount(rayStart, point, cubic);
                current = points[2];
                newFigure = false;
                break;
            }
            case PathSegment::CUBIC:
                if (newFigure)
                    figureStart = points[0];
                crossings += PathUtil::GetIntersectCount(rayStart, point, *segment);
                current = points[3];
                newFigure = false;
                break;
            case PathSegment::CLOSE:
                // The closing edge is not stored as a line and has to be counted here, or a ray
                // leaving through it would give the wrong parity.
                if (current != figureStart)
                    crossings += PathUtil::GetIntersectCount(rayStart, point, current, figureStart);
                current = figureStart;
                // One closing segment is enough for the whole path, as the flag is not cleared
                // again. Without one, the last figure must end exactly where it began.
                closed = newFigure = true;
                break;
        }
    }
    // An open outline has no inside.
    return (closed || current == figureStart) && crossings % 2 == 1;
}

bool Path::IsOutlineVisible(const Point& point, float width) const {
    if (!IsInside(GetStrokeBounds(width), point))
        return false;

    // A width of 10 allows a distance below 5; widths up to 1 allow a distance below 1, so that
    // hairlines can still be hit.
    const float tolerance = width > 1 ? width / 2 : 1;
    Point current;
    Point figureStart;
    bool newFigure = true;
    for (const PathSegment* segment : segments_) {
        if (!CheckSegment(segment))
            continue;
        const std::vector<Point>& points = segment->points;
        switch (segment->type) {
            case PathSegment::START:
                newFigure = true;
                break;
            case PathSegment::MOVE:
                figureStart = current = points[0];
                break;
            case PathSegment::LINE:
                if (newFigure)
                    figureStart = current;
                // The distance is that to the stretch between the two points, not to the endless
                // line.
                if (PathUtil::GetDistance(point, current, points[0]) < tolerance)
                    return true;
                current = points[0];
                newFigure = false;
                break;
            case PathSegment::QUAD:
                if (newFigure)
                    figureStart = points[0];
                if (PathUtil::GetDistance(point, points[0], points[1], points[2]) < tolerance)
                    return true;
                current = points[2];
                newFigure = false;
                break;
            case PathSegment::CUBIC:
                if (newFigure)
                    figureStart = points[0];
                if (PathUtil::GetDistance(point, points[0], points[1], points[2], points[3]) <
                    tolerance)
                    return true;
                current = points[3];
                newFigure = false;
                break;
            case PathSegment::CLOSE:
                // If the figure already ended at its start, this edge has no length and its
                // distance is NaN. The comparison is then false, and the walk goes on.
                if (PathUtil::GetDistance(point, current, figureStart) < tolerance)
                    return true;
                current = figureStart;
                newFigure = true;
                break;
        }
    }
    return false;
}

bool Path::IsOutlineVisible(const Point& point, const qro_renderer::Stroke* stroke) const {
    // The stroke is read without a check and must not be null.
    return IsOutlineVisible(point, stroke->GetWidth());
}

bool Path::IsOutlineVisible(const Point&, const Rect&) const {
    return false;
}

bool Path::Intersects(const Point& a, const Point& b, bool flattened) const {
    if (flattened)
        return PathUtil::IntersectsByLine(this, a, b);
    // The flattened copy belongs to this call and is freed on return.
    const std::unique_ptr<Path> flat(GraphicsUtil::CreateFlattenPath(this));
    return PathUtil::IntersectsByLine(flat.get(), a, b);
}

bool Path::Intersects(const Rect& rect, bool flattened) const {
    if (!flattened) {
        // Flattening once here spares a new copy for each of the four edges.
        const std::unique_ptr<Path> flat(GraphicsUtil::CreateFlattenPath(this));
        return flat->Intersects(rect, true);
    }
    Point corners[4];
    GraphicsUtil::ConvertRectToPoints(corners, rect);
    for (int i = 0; i < 4; ++i) {
        // The remainder joins the last corner to the first. Only edges are tested, not whether the
        // path lies within the rectangle.
        if (Intersects(corners[i], corners[(i + 1) % 4], true))
            return true;
    }
    return false;
}

}  // namespace qro_graphics
