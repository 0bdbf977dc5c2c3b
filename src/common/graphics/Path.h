#pragma once

#include "base/Clonable.h"
#include "common/graphics/PathSegment.h"
#include "common/graphics/PathType.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"

#include <vector>

namespace qro_renderer {
class Stroke;
}

namespace qro_graphics {

class AffineTransform;

// A 2-D path of lines and curves. It answers bounds, hits and crossings from its own list of
// segments; the platform derives the path that can be drawn. Paths are made by PathFactory.
// Queries change nothing, so that several threads may ask one path at a time.
class Path : public qro_base::Clonable {
public:
    Path();
    Path(const Path& other);
    // Takes over the segments; the fill type stays.
    Path& operator=(const Path& other);
    ~Path() override;

    Path* Clone() const override = 0;

    // Leaves no segment at all, not even the start marker that a new path has.
    virtual void Reset();
    // Appends the segments of the other path but for its start marker.
    virtual void AddPath(const Path& other);
    virtual Path* Outline() = 0;

    virtual bool Start();
    virtual bool Close();
    virtual void MoveTo(float x, float y);
    virtual void LineTo(float x, float y);
    virtual void QuadTo(float cx, float cy, float x, float y);
    virtual void CubicTo(float c1x, float c1y, float c2x, float c2y, float x, float y);
    // Every point counts from the last point of the path.
    virtual void RelativeMoveTo(float dx, float dy) = 0;
    virtual void RelativeLineTo(float dx, float dy) = 0;
    virtual void RelativeQuadTo(float dcx, float dcy, float dx, float dy) = 0;
    virtual void RelativeCubicTo(float dc1x, float dc1y, float dc2x, float dc2y, float dx,
                                 float dy) = 0;

    // The bounds of all stored points, control points included. They include the origin when the
    // path was reset and its first move follows no start marker.
    virtual Rect GetBounds() const;
    virtual Rect GetStrokeBounds(const qro_renderer::Stroke* stroke) const;
    virtual Rect GetStrokeBounds(float strokeWidth) const;

    // Does nothing here: rounded rectangles exist in the platform's path only.
    virtual void AddRoundRect(const Rect& rect, float rx, float ry,
                              PathType::ENUM_DIRECTION direction);
    // Angles in degrees, clockwise on a page.
    virtual void ArcTo(const Rect& oval, float startAngle, float sweepAngle, bool forceMoveTo);
    virtual void AddRect(float x, float y, float width, float height,
                         PathType::ENUM_DIRECTION direction);

    // Leave the output unchanged when there is no last point.
    virtual void GetLastPoint(float& x, float& y) const;
    virtual void GetLastPoint(Point& point) const;

    // Maps the path into `dst`, or into itself when `intoThis` is set. False for an empty path.
    virtual bool TransForm(const AffineTransform& matrix, Path* dst, bool intoThis);
    virtual bool TransForm(const AffineTransform& matrix);
    // A new path with lines in place of curves; the caller's.
    virtual Path* CopyFlatten() const;

    virtual bool IsEmpty() const;
    virtual int GetSegmentCount() const;
    // Whether the drawn figure holds the point; false here.
    virtual bool IsContains(float x, float y, PathType::ENUM_FILLTYPE fillType) const;

    PathType::ENUM_FILLTYPE GetFillType() const { return fillType_; }

    // The path keeps the segments.
    const std::vector<PathSegment*>& GetSegments() const { return segments_; }
    std::vector<PathSegment*>& GetSegments() { return segments_; }
    // Null for an index without a segment.
    const PathSegment* GetSegment(int index) const;
    PathSegment* GetSegment(int index);
    // -1 for an index without a segment.
    int GetSegmentType(int index) const;
    // Whether the segment has the points that its type needs.
    static bool CheckSegment(const PathSegment* segment);
    // The points of every segment but the first one and closing ones.
    std::vector<Point> GetPoints() const;

    // Whether the point is in the area that the path encloses, by the even-odd rule.
    bool IsVisible(const Point& point) const;
    // Whether the point is on the outline of that width, or nearly so for a thin one.
    bool IsOutlineVisible(const Point& point, float width) const;
    bool IsOutlineVisible(const Point& point, const qro_renderer::Stroke* stroke) const;
    // Always false: hits are not tested against a rectangle.
    bool IsOutlineVisible(const Point& point, const Rect& rect) const;

    // Whether the line from a to b, or an edge of the rectangle, crosses the path. `flattened`
    // says that the path has no curves.
    bool Intersects(const Point& a, const Point& b, bool flattened) const;
    bool Intersects(const Rect& rect, bool flattened) const;

protected:
    void SetFillTypeValue(PathType::ENUM_FILLTYPE fillType) { fillType_ = fillType; }

private:
    void AddSegment(PathSegment::Type type, std::initializer_list<Point> points);
    void CopySegments(const Path& other);
    void DeleteSegments();
    void BuildArcTo(const Rect& oval, float startAngle, float sweepAngle, bool forceMoveTo);
    Rect ComputeBounds() const;
    Point ChooseRayStart(const Rect& bounds, const Point& point) const;

    PathType::ENUM_FILLTYPE fillType_ = PathType::WINDING;
    std::vector<PathSegment*> segments_;
    Point figureStart_;
};

}  // namespace qro_graphics
