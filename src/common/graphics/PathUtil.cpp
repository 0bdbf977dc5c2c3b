/*
 * Builds ovals, rectangles and turned rectangles as paths, rebuilds paths from stored segments,
 * and tests a path's straight edges against a line. The makers get an object from
 * PathFactory::instance, add steps in drawing order and hand the pointer to the caller. They use
 * that instance without a check, so it must be installed first. Turned rectangles get their
 * corners from TransformUtil, and the line test leaves the crossing itself to GetIntersectCount.
 */
#include "common/graphics/PathUtil.h"

#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "common/graphics/TransformUtil.h"

#include <algorithm>
#include <cmath>

namespace qro_graphics {

// Approximates the ellipse by eight quadratic curves, starting and ending at its rightmost point.
// Only the sign of ry depends on the direction, so both directions share the same calls.
Path* PathUtil::CreateOvalPath(const Rect& rect, PathType::ENUM_DIRECTION direction) {
    const float right = rect.x + rect.width;
    const float bottom = rect.y + rect.height;
    const float cx = (rect.x + right) / 2;
    const float cy = (rect.y + bottom) / 2;
    const float rx = rect.width / 2;
    // The counter-clockwise ellipse is the clockwise one upside down.
    const float ry = direction == PathType::CLOCKWISE ? rect.height / 2 : -rect.height / 2;

    constexpr float TANGENT = 0.41421357f;   // of an eighth of half a turn
    constexpr float DIAGONAL = 0.70710677f;  // cosine and sine of an eighth of a turn
    const float sx = rx * TANGENT;
    const float sy = ry * TANGENT;
    const float mx = rx * DIAGONAL;
    const float my = ry * DIAGONAL;

    Path* path = PathFactory::instance->Create();
    // For the clockwise rectangle (0, 0, 100, 50), the centre is (50, 25), rx is 50 and ry is 25.
    // The path starts at (100, 25), and its first curve has the control point (100, 35.36) and
    // ends near (85.36, 42.68).
    path->MoveTo(cx + rx, cy);
    path->QuadTo(cx + rx, cy + sy, cx + mx, cy + my);
    path->QuadTo(cx + sx, cy + ry, cx, cy + ry);
    path->QuadTo(cx - sx, cy + ry, cx - mx, cy + my);
    path->QuadTo(cx - rx, cy + sy, cx - rx, cy);
    path->QuadTo(cx - rx, cy - sy, cx - mx, cy - my);
    path->QuadTo(cx - sx, cy - ry, cx, cy - ry);
    path->QuadTo(cx + sx, cy - ry, cx + mx, cy - my);
    path->QuadTo(cx + rx, cy - sy, cx + rx, cy);
    path->Close();
    return path;
}

// Both directions start at (left, top) and differ only in the order of the other corners. The
// edges are not sorted, so swapping left and right reverses the actual winding.
Path* PathUtil::CreateRectPath(float left, float top, float right, float bottom,
                               PathType::ENUM_DIRECTION direction) {
    Path* path = PathFactory::instance->Create();
    path->MoveTo(left, top);
    if (direction == PathType::CLOCKWISE) {
        path->LineTo(right, top);
        path->LineTo(right, bottom);
        path->LineTo(left, bottom);
    } else {
        path->LineTo(left, bottom);
        path->LineTo(right, bottom);
        path->LineTo(right, top);
    }
    path->Close();
    return path;
}

// Turns the four corners in place and joins them, so the result keeps its tilt instead of growing
// to an upright bounding box.
Path* PathUtil::CreateRotaionPath(const Point& centre, const Rect& rect, float degrees) {
    Point corners[4] = {{rect.x, rect.y},
                        {rect.x + rect.width, rect.y},
                        {rect.x + rect.width, rect.y + rect.height},
                        {rect.x, rect.y + rect.height}};
    TransformUtil::Rotate(corners, corners, degrees, 4, centre);
    Path* path = PathFactory::instance->Create();
    path->MoveTo(corners[0].x, corners[0].y);
    for (int i = 1; i < 4; ++i)
        path->LineTo(corners[i].x, corners[i].y);
    path->Close();
    return path;
}

Path* PathUtil::CreateRotaionPath(const Rect& pivotRect, const Rect& rect, float degrees) {
    // The pivot rectangle gives only its centre: (10, 20, 40, 60) turns the other rectangle about
    // (30, 50).
    const Point centre(pivotRect.x + pivotRect.width * 0.5f, pivotRect.y + pivotRect.height * 0.5f);
    return CreateRotaionPath(centre, rect, degrees);
}

Path* PathUtil::CreatePath(const std::vector<PathSegment*>& segments) {
    Path* path = PathFactory::instance->Create();
    for (const PathSegment* segment : segments) {
        const std::vector<Point>& p = segment->points;
        // Each size check guards the indexing below it, so a segment with too few points is
        // skipped. A START segment matches no branch, and the points of a CLOSE are not read. For
        // a QUAD, p[0] is the control point and p[1] the end.
        if (segment->type == PathSegment::MOVE && p.size() >= 1)
            path->MoveTo(p[0].x, p[0].y);
        else if (segment->type == PathSegment::LINE && p.size() >= 1)
            path->LineTo(p[0].x, p[0].y);
        else if (segment->type == PathSegment::QUAD && p.size() >= 2)
            path->QuadTo(p[0].x, p[0].y, p[1].x, p[1].y);
        else if (segment->type == PathSegment::CUBIC && p.size() >= 3)
            path->CubicTo(p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
        else if (segment->type == PathSegment::CLOSE)
            path->Close();
    }
    return path;
}

void PathUtil::ConvertSegmentToPoints(const std::vector<PathSegment*>& segments,
                                      std::vector<Point>& points) {
    // Existing contents of points stay in front. The types are lost, and a START contributes its
    // (0, 0) like any other point.
    for (const PathSegment* segment : segments)
        points.insert(points.end(), segment->points.begin(), segment->points.end());
}

bool PathUtil::IntersectsByLine(const Path* path, const Point& p, const Point& q) {
    Point current;
    Point figureStart;
    bool moved = false;
    bool hasEdge = false;
    // Tests the edge from current to end, then makes end the start of the next edge. Edges of no
    // length and a query line of no length count as no hit, without asking GetIntersectCount.
    const auto crosses = [&](const Point& end) {
        const bool hit = current != end && p != q && GetIntersectCount(current, end, p, q) > 0;
        current = end;
        moved = false;
        hasEdge = true;
        return hit;
    };
    for (const PathSegment* segment : path->GetSegments()) {
        if (segment->type == PathSegment::MOVE) {
            // Both points are set together, because a later CLOSE must return to the point where
            // this figure began.
            figureStart = current = segment->points[0];
            moved = true;
        } else if (segment->type == PathSegment::LINE) {
            // A line with nothing before it only tells where the next one starts.
            if (!moved && !hasEdge)
                current = segment->points[0];
            else if (crosses(segment->points[0]))
                return true;
        } else if (segment->type == PathSegment::CLOSE && hasEdge) {
            // The closing edge is not stored as a LINE, so it is tested here. If current is
            // already at figureStart, the edge has no length and cannot hit.
            if (crosses(figureStart))
                return true;
        }
    }
    return false;
}

}  // namespace qro_graphics
