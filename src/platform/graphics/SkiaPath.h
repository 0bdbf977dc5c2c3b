#pragma once

#include "common/graphics/Path.h"
#include "platform/standin/skia/SkPath.h"

namespace qro_ni {

// The path that can be drawn. Beside the list of segments it keeps the same figure as a path of the
// drawing library; rounded rectangles, circles and outlines of text exist only there.
class SkiaPath : public qro_graphics::Path {
public:
    // Replays the segments of a path into one of the drawing library.
    class Iter {
    public:
        explicit Iter(SkPath* target) : target_(*target) {}
        // Returns how many segments there were.
        int Do(const SkiaPath* source) const;

    private:
        SkPath& target_;
    };

    SkiaPath() = default;
    SkiaPath(const SkiaPath&) = default;
    SkiaPath& operator=(const SkiaPath&) = default;

    SkiaPath* Clone() const override { return new SkiaPath(*this); }

    SkPath& GetSkPath() { return path_; }
    const SkPath& GetSkPath() const { return path_; }

    void Reset() override;
    // Both paths are SkiaPaths, here and in TransForm.
    void AddPath(const Path& other) override;
    Path* Outline() override { return nullptr; }

    bool Close() override;
    void MoveTo(float x, float y) override;
    void LineTo(float x, float y) override;
    void QuadTo(float cx, float cy, float x, float y) override;
    void CubicTo(float c1x, float c1y, float c2x, float c2y, float x, float y) override;
    void RelativeMoveTo(float dx, float dy) override;
    void RelativeLineTo(float dx, float dy) override;
    void RelativeQuadTo(float dcx, float dcy, float dx, float dy) override;
    void RelativeCubicTo(float dc1x, float dc1y, float dc2x, float dc2y, float dx,
                         float dy) override;

    qro_graphics::Rect GetBounds() const override;
    void GetBounds(qro_graphics::Rect& bounds) const { bounds = GetBounds(); }

    void AddRoundRect(const qro_graphics::Rect& rect, float rx, float ry,
                      qro_graphics::PathType::ENUM_DIRECTION direction) override;
    void ArcTo(const qro_graphics::Rect& oval, float startAngle, float sweepAngle,
               bool forceMoveTo) override;
    void AddRect(float x, float y, float width, float height,
                 qro_graphics::PathType::ENUM_DIRECTION direction) override;
    void AddCircle(float cx, float cy, float radius,
                   qro_graphics::PathType::ENUM_DIRECTION direction);

    // The origin when there is no last point.
    void GetLastPoint(float& x, float& y) const override;
    void GetLastPoint(qro_graphics::Point& point) const override;

    bool TransForm(const qro_graphics::AffineTransform& matrix, Path* dst, bool intoThis) override;
    bool TransForm(const qro_graphics::AffineTransform& matrix) override;

    // A point on the right or bottom edge of the bounds is outside, whatever the fill type.
    bool IsContains(float x, float y,
                    qro_graphics::PathType::ENUM_FILLTYPE fillType) const override;
    void SetFillType(qro_graphics::PathType::ENUM_FILLTYPE fillType);

private:
    SkPath path_;
};

}  // namespace qro_ni
