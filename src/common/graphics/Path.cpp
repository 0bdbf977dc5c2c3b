/*
 * Keeps a figure as an ordered list of segments that the path owns, and builds, measures, copies
 * and transforms it. A new path opens with a start segment, and several loops skip index 0 on the
 * strength of that. Curves store their start point along with their controls, taken from the end
 * of the list when they are added, so segments must be appended in drawing order. Rectangles and
 * arcs are composed from the move, line and curve calls.
 */
#include "common/graphics/Path.h"

#include "common/graphics/AffineTransform.h"
#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/PathGeometryUtil.h"
#include "common/renderer/Stroke.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace qro_graphics {

// Virtual dispatch doesn't reach derived classes during construction, and the qualified call makes
// that plain.
Path::Path() {
    Path::Start();
}

// Segments are cloned, since each path deletes its own and shared pointers would be deleted twice.
Path::Path(const Path& other) : Clonable(other), fillType_(other.fillType_) {
    CopySegments(other);
}

Path& Path::operator=(const Path& other) {
    // Without this test, assigning a path to itself would delete the segments before they are
    // copied.
    if (this != &other) {
        DeleteSegments();
        CopySegments(other);
    }
    return *this;
}

Path::~Path() {
    DeleteSegments();
}

void Path::CopySegments(const Path& other) {
    segments_.reserve(other.segments_.size());
    for (const PathSegment* segment : other.segments_)
        segments_.push_back(segment->Clone());
}

void Path::DeleteSegments() {
    for (const PathSegment* segment : segments_)
        delete segment;
    segments_.clear();
}

// The start segment goes as well, so the path counts as empty, which a new one doesn't. Call Start
// before refilling it, because AddPath and GetPoints pass over index 0 without looking at its
// type.
void Path::Reset() {
    DeleteSegments();
    fillType_ = PathType::WINDING;
}

void Path::AddPath(const Path& other) {
    // The count is taken first, so that a path can be added to itself.
    const size_t count = other.segments_.size();
    // Index 0 is the other path's start segment, which must not appear in the middle of this one.
    for (size_t i = 1; i < count; ++i)
        segments_.push_back(other.segments_[i]->Clone());
}

void Path::AddSegment(PathSegment::Type type, std::initializer_list<Point> points) {
    segments_.push_back(new PathSegment(type, points));
}

bool Path::Start() {
    AddSegment(PathSegment::START, {Point()});
    return true;
}

bool Path::Close() {
    // The figure starts at the latest move, wherever the segments came from.
    const auto move = std::find_if(segments_.rbegin(), segments_.rend(), [](const auto* segment) {
        return segment->type == PathSegment::MOVE;
    });
    // Storing the figure's first point lets GetLastPoint answer it after a close, so a following
    // curve begins there. After a move to (10, 10) and a line to (50, 10), the close holds (10,
    // 10); with no move it holds the origin.
    AddSegment(PathSegment::CLOSE, {move == segments_.rend() ? Point() : (*move)->points[0]});
    return true;
}

void Path::MoveTo(float x, float y) {
    AddSegment(PathSegment::MOVE, {Point(x, y)});
}

void Path::LineTo(float x, float y) {
    AddSegment(PathSegment::LINE, {Point(x, y)});
}

void Path::QuadTo(float cx, float cy, float x, float y) {
    Point start;
    // On an empty path the start stays at the origin.
    Path::GetLastPoint(start);
    AddSegment(PathSegment::QUAD, {start, Point(cx, cy), Point(x, y)});
}

void Path::CubicTo(float c1x, float c1y, float c2x, float c2y, float x, float y) {
    Point start;
    Path::GetLastPoint(start);
    AddSegment(PathSegment::CUBIC, {start, Point(c1x, c1y), Point(c2x, c2y), Point(x, y)});
}

void Path::AddRoundRect(const Rect&, float, float, PathType::ENUM_DIRECTION) {}

// The builders below call this class's own ones: a platform path adds the whole figure to its side
// by itself.
void Path::AddRect(float x, float y, float width, float height,
                   PathType::ENUM_DIRECTION direction) {
    Path::MoveTo(x, y);
    if (direction == PathType::CLOCKWISE) {
        Path::LineTo(x + width, y);
        Path::LineTo(x + width, y + height);
        Path::LineTo(x, y + height);
    } else {
        Path::LineTo(x, y + height);
        Path::LineTo(x + width, y + height);
        Path::LineTo(x + width, y);
    }
    Path::Close();
}

void Path::ArcTo(const Rect& oval, float startAngle, float sweepAngle, bool forceMoveTo) {
    // A sweep of 360 from 0 becomes 180 from 0 and 180 from 180. A sweep of 0 passes this test as
    // well and is built as two empty halves.
    if (std::fmod(sweepAngle, 360.0f) != 0) {
        BuildArcTo(oval, startAngle, sweepAngle, forceMoveTo);
        return;
    }
    // The ends of a whole turn coincide and would leave nothing to draw.
    const float half = sweepAngle / 2;
    BuildArcTo(oval, startAngle, half, forceMoveTo);
    BuildArcTo(oval, startAngle + half, half, forceMoveTo);
}

void Path::BuildArcTo(const Rect& oval, float startAngle, float sweepAngle, bool forceMoveTo) {
    if (oval.width < 0 || oval.height < 0)
        return;
    Point points[PathGeometryUtil::MAX_ARC_POINTS];
    const int count = PathGeometryUtil::BuildArcPoints(oval, startAngle, sweepAngle, points);
    // With nothing drawn yet there is no point to join, so the arc opens with a move; otherwise a
    // line ties it to the last point.
    const bool isNew = segments_.empty() || segments_.back()->type == PathSegment::START;
    if (isNew || forceMoveTo)
        Path::MoveTo(points[0].x, points[0].y);
    else
        Path::LineTo(points[0].x, points[0].y);
    // After the first point they come in pairs of control and end, so 5 points make two curves.
    for (int i = 1; i + 1 < count; i += 2)
        Path::QuadTo(points[i].x, points[i].y, points[i + 1].x, points[i + 1].y);
}

Rect Path::GetBounds() const {
    return ComputeBounds();
}

// Control points count too, so the box can be larger than the drawn curve.
Rect Path::ComputeBounds() const {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
    bool afterStart = false;
    for (const PathSegment* segment : segments_) {
        if (segment->type == PathSegment::START) {
            afterStart = true;
            continue;
        }
        // A move right after the start segment carries the box, still of size 0, to its point;
        // otherwise the origin would always be included. A move to (10, 20) and a line to (30, 50)
        // give x 10, y 20, width 20 and height 30.
        const bool anchors = afterStart && segment->type == PathSegment::MOVE;
        afterStart = false;
        for (const Point& p : segment->points) {
            if (anchors) {
                // The far edges come first because they need the old left and top.
                right = p.x + (right - left);
                bottom = p.y + (bottom - top);
                left = p.x;
                top = p.y;
            } else {
                left = std::min(left, p.x);
                top = std::min(top, p.y);
                right = std::max(right, p.x);
                bottom = std::max(bottom, p.y);
            }
        }
    }
    return {left, top, right - left, bottom - top};
}

Rect Path::GetStrokeBounds(const qro_renderer::Stroke* stroke) const {
    return GetStrokeBounds(stroke->GetWidth());
}

Rect Path::GetStrokeBounds(float strokeWidth) const {
    Rect bounds = ComputeBounds();
    // Half the stroke lies outside the line: a width of 4 moves each edge out by 2. Pointed joins
    // may reach further.
    if (strokeWidth > 0) {
        const float half = strokeWidth / 2;
        bounds.x -= half;
        bounds.y -= half;
        bounds.width += 2 * half;
        bounds.height += 2 * half;
    }
    return bounds;
}

void Path::GetLastPoint(float& x, float& y) const {
    Point point(x, y);
    Path::GetLastPoint(point);
    x = point.x;
    y = point.y;
}

// Leaves the point as it was when there is nothing to read, so callers set their fallback
// beforehand.
void Path::GetLastPoint(Point& point) const {
    if (!segments_.empty() && !segments_.back()->points.empty())
        point = segments_.back()->points.back();
}

bool Path::TransForm(const AffineTransform& matrix, Path* dst, bool intoThis) {
    // Nothing is written to the target in this case.
    if (IsEmpty() && dst)
        return false;
    Path& target = intoThis || !dst ? *this : *dst;
    // The new list is finished before the target's segments are deleted, because the target may be
    // this very path. It gets a fresh start segment, which the matrix must not move.
    std::vector<PathSegment*> mapped = {new PathSegment(PathSegment::START, {Point()})};
    for (const PathSegment* segment : segments_) {
        if (segment->type == PathSegment::START)
            continue;
        mapped.push_back(segment->Clone());
        for (Point& point : mapped.back()->points)
            matrix.Transform(point);
    }
    target.DeleteSegments();
    target.segments_ = std::move(mapped);
    return true;
}

bool Path::TransForm(const AffineTransform& matrix) {
    return Path::TransForm(matrix, this, false);
}

Path* Path::CopyFlatten() const {
    return GraphicsUtil::CreateFlattenPath(this);
}

bool Path::IsEmpty() const {
    return segments_.empty();
}

int Path::GetSegmentCount() const {
    return static_cast<int>(segments_.size());
}

bool Path::IsContains(float, float, PathType::ENUM_FILLTYPE) const {
    return false;
}

const PathSegment* Path::GetSegment(int index) const {
    return index >= 0 && index < static_cast<int>(segments_.size()) ? segments_[index] : nullptr;
}

PathSegment* Path::GetSegment(int index) {
    return const_cast<PathSegment*>(std::as_const(*this).GetSegment(index));
}

int Path::GetSegmentType(int index) const {
    const PathSegment* segment = GetSegment(index);
    // An index out of range gives -1, which no segment type should use.
    return segment ? segment->type : -1;
}

bool Path::CheckSegment(const PathSegment* segment) {
    if (!segment)
        return false;
    switch (segment->type) {
        case PathSegment::MOVE:
        case PathSegment::LINE:
            return segment->points.size() == 1;
        case PathSegment::QUAD:
            return segment->points.size() == 3;
        case PathSegment::CUBIC:
            return segment->points.size() == 4;
        // Other types, such as start and close, pass whatever number of points they hold.
        default:
            return true;
    }
}

std::vector<Point> Path::GetPoints() const {
    std::vector<Point> points;
    for (size_t i = 1; i < segments_.size(); ++i) {
        const PathSegment& segment = *segments_[i];
        // A close would repeat the figure's first point. Curves do repeat their start: a move
        // followed by a quadratic gives four points, the first two equal.
        if (segment.type != PathSegment::CLOSE)
            points.insert(points.end(), segment.points.begin(), segment.points.end());
    }
    return points;
}

}  // namespace qro_graphics
