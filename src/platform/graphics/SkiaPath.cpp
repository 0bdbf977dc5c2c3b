/*
 * Keeps two records of one figure in step: the segments of the base class and path_, the path of
 * the drawing library. Most drawing methods write to both, while rounded rectangles and circles go
 * into path_ alone. Questions about bounds, the last point and containment are answered from
 * path_, which is therefore the fuller record. Relative methods read the last point and then call
 * the absolute ones, so they update both records too.
 */
#include "platform/graphics/SkiaPath.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "platform/graphics/SkiaConvert.h"
#include "platform/standin/skia/SkRegion.h"

namespace qro_ni {

using qro_graphics::AffineTransform;
using qro_graphics::PathSegment;
using qro_graphics::PathType;
using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

// The cast keeps the number, so both enums must number their directions alike.
SkPath::Direction ConvertDirection(PathType::ENUM_DIRECTION direction) {
    return static_cast<SkPath::Direction>(direction);
}

}  // namespace

// Adds to the target without clearing it first. Figures that exist only in path_ have no segments
// and aren't replayed.
int SkiaPath::Iter::Do(const SkiaPath* source) const {
    for (const PathSegment* segment : source->GetSegments()) {
        const std::vector<Point>& p = segment->points;
        // Skipped segments still count in the returned number. The check has to come before the
        // points are read by index below.
        if (!CheckSegment(segment))
            continue;
        switch (segment->type) {
            case PathSegment::MOVE:
                target_.moveTo(p[0].x, p[0].y);
                break;
            case PathSegment::LINE:
                target_.lineTo(p[0].x, p[0].y);
                break;
            case PathSegment::QUAD:
                // Curves start reading at index 1, whereas moves and lines take their point from
                // index 0.
                target_.quadTo(p[1].x, p[1].y, p[2].x, p[2].y);
                break;
            case PathSegment::CUBIC:
                target_.cubicTo(p[1].x, p[1].y, p[2].x, p[2].y, p[3].x, p[3].y);
                break;
            case PathSegment::CLOSE:
                target_.close();
                break;
            default:
                break;
        }
    }
    return source->GetSegmentCount();
}

void SkiaPath::Reset() {
    Path::Reset();
    path_.reset();
}

void SkiaPath::AddPath(const Path& other) {
    Path::AddPath(other);
    // The cast is unchecked, so the other path has to be a SkiaPath.
    path_.addPath(static_cast<const SkiaPath&>(other).path_);
}

bool SkiaPath::Close() {
    path_.close();
    return Path::Close();
}

void SkiaPath::MoveTo(float x, float y) {
    Path::MoveTo(x, y);
    path_.moveTo(x, y);
}

void SkiaPath::LineTo(float x, float y) {
    Path::LineTo(x, y);
    path_.lineTo(x, y);
}

void SkiaPath::QuadTo(float cx, float cy, float x, float y) {
    Path::QuadTo(cx, cy, x, y);
    path_.quadTo(cx, cy, x, y);
}

void SkiaPath::CubicTo(float c1x, float c1y, float c2x, float c2y, float x, float y) {
    Path::CubicTo(c1x, c1y, c2x, c2y, x, y);
    path_.cubicTo(c1x, c1y, c2x, c2y, x, y);
}

void SkiaPath::RelativeMoveTo(float dx, float dy) {
    Point last;
    GetLastPoint(last);
    // Calling the absolute method keeps both records in step. From a last point of (10, 5), an
    // offset of (3, -2) moves to (13, 3).
    MoveTo(last.x + dx, last.y + dy);
}

void SkiaPath::RelativeLineTo(float dx, float dy) {
    Point last;
    GetLastPoint(last);
    LineTo(last.x + dx, last.y + dy);
}

void SkiaPath::RelativeQuadTo(float dcx, float dcy, float dx, float dy) {
    Point last;
    GetLastPoint(last);
    QuadTo(last.x + dcx, last.y + dcy, last.x + dx, last.y + dy);
}

void SkiaPath::RelativeCubicTo(float dc1x, float dc1y, float dc2x, float dc2y, float dx, float dy) {
    Point last;
    GetLastPoint(last);
    // The control points and the end are all measured from the same last point, not from one
    // another.
    CubicTo(last.x + dc1x, last.y + dc1y, last.x + dc2x, last.y + dc2y, last.x + dx, last.y + dy);
}

Rect SkiaPath::GetBounds() const {
    // The library's bounds enclose the control points of curves, so they can be larger than the
    // visible figure.
    return ConvertRect(path_.getBounds());
}

void SkiaPath::AddRoundRect(const Rect& rect, float rx, float ry,
                            PathType::ENUM_DIRECTION direction) {
    // Only path_ gets the figure, so GetSegments doesn't show it.
    path_.addRoundRect(ConvertRect(rect), rx, ry, ConvertDirection(direction));
}

void SkiaPath::ArcTo(const Rect& oval, float startAngle, float sweepAngle, bool forceMoveTo) {
    Path::ArcTo(oval, startAngle, sweepAngle, forceMoveTo);
    const SkRect rect = ConvertRect(oval);
    // The library takes the sweep modulo 360, so a full turn in one call would draw no circle. It
    // is split instead: 360 degrees from 90 become 180 from 90 and 180 from 270.
    if (std::fmod(sweepAngle, 360.0f) != 0) {
        path_.arcTo(rect, startAngle, sweepAngle, forceMoveTo);
        return;
    }
    const float half = sweepAngle / 2;
    path_.arcTo(rect, startAngle, half, forceMoveTo);
    path_.arcTo(rect, startAngle + half, half, forceMoveTo);
}

void SkiaPath::AddRect(float x, float y, float width, float height,
                       PathType::ENUM_DIRECTION direction) {
    Path::AddRect(x, y, width, height, direction);
    // The library wants edges instead of a size: x 10 with width 30 gives a right edge of 40.
    path_.addRect(x, y, x + width, y + height, ConvertDirection(direction));
}

void SkiaPath::AddCircle(float cx, float cy, float radius, PathType::ENUM_DIRECTION direction) {
    path_.addCircle(cx, cy, radius, ConvertDirection(direction));
}

void SkiaPath::GetLastPoint(float& x, float& y) const {
    Point last;
    GetLastPoint(last);
    x = last.x;
    y = last.y;
}

void SkiaPath::GetLastPoint(Point& point) const {
    SkPoint last;
    path_.getLastPt(&last);
    point = ConvertPoint(last);
}

bool SkiaPath::TransForm(const AffineTransform& matrix, Path* dst, bool intoThis) {
    // If the base class refuses, path_ stays as it was.
    if (!Path::TransForm(matrix, dst, intoThis))
        return false;
    // Both sides of the figure go to the same path.
    SkiaPath& target = intoThis || !dst ? *this : static_cast<SkiaPath&>(*dst);
    path_.transform(ConvertMatrix(matrix), &target.path_);
    return true;
}

bool SkiaPath::TransForm(const AffineTransform& matrix) {
    // Passing this path as the destination makes the change happen in place.
    return TransForm(matrix, this, false);
}

bool SkiaPath::IsContains(float x, float y, PathType::ENUM_FILLTYPE fillType) const {
    // The area is counted in pixels, which have a limited range.
    constexpr float FARTHEST_PIXEL = 32768;

    const SkRect bounds = path_.getBounds();
    // The comparisons are negated so that a coordinate that is no number counts as outside.
    if (bounds.isEmpty() || !(x >= bounds.left && x < bounds.right) ||
        !(y >= bounds.top && y < bounds.bottom))
        return false;

    // Another thread may be drawing the path, so its fill type can't be switched.
    SkPath tested = path_;
    tested.setFillType(static_cast<SkPath::FillType>(fillType));
    // The reach is the largest distance of the bounds from zero on either axis. A reach of 100000
    // gives a scale of 4, which brings the figure within 25000 pixels. Smaller figures keep a
    // scale of 1.
    const float reach = std::max({bounds.right, bounds.bottom, -bounds.left, -bounds.top});
    const float scale = std::max(std::ceil(reach / FARTHEST_PIXEL), 1.0f);
    if (scale > 1)
        tested.transform(SkMatrix::Scale(1 / scale, 1 / scale));
    const int column = qro_base::SaturateToInt(std::floor(x / scale));
    const int row = qro_base::SaturateToInt(std::floor(y / scale));
    // The region is clipped to the one pixel that holds the point, and setPath tells whether
    // anything of the path is left in it. The answer is thus as coarse as a pixel, or as several
    // units after scaling.
    return SkRegion().setPath(tested, SkRegion(SkIRect{column, row, column + 1, row + 1}));
}

void SkiaPath::SetFillType(PathType::ENUM_FILLTYPE fillType) {
    SetFillTypeValue(fillType);
    // Both records need the fill type, and the cast again relies on equal numbering.
    path_.setFillType(static_cast<SkPath::FillType>(fillType));
}

}  // namespace qro_ni
