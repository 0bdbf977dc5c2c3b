#pragma once

#include <memory>
#include <vector>

#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkRect.h"
#include "platform/standin/skia/SkRegion.h"

/// The area that may be drawn on, in device units: a rectangle in nearly all cases, else polygons.
/// Cheap to copy.
class SkClip {
public:
    SkClip() = default;
    explicit SkClip(const SkRect& rect) : bounds_(rect) {}

    bool isEmpty() const { return bounds_.isEmpty(); }
    bool isRect() const { return !shape_; }
    const SkRect& bounds() const { return bounds_; }

    /// Combines the clip with a shape; `limit` is the whole device.
    void op(const SkRect& rect, SkRegion::Op op, const SkRect& limit);
    void op(const SkPath& path, SkRegion::Op op, const SkRect& limit);
    void intersect(const SkClip& other);
    SkClip mapped(const SkMatrix& matrix, const SkRect& limit) const;

    /// The outline; its fill type tells what lies inside.
    SkPath path() const;
    /// Calls the function with each rectangle of the pixels whose centre lies inside.
    template <typename Function>
    void forEachPixelRect(Function function) const {
        if (isRect()) {
            function(bounds_.roundToPixels());
            return;
        }
        for (const SkIRect& rect : shapePixels()) {
            function(rect);
        }
    }

    bool operator==(const SkClip&) const = default;

private:
    struct Shape;
    void setPolygons(SkPath polygons);
    const std::vector<SkIRect>& shapePixels() const;

    SkRect bounds_;
    std::shared_ptr<const Shape> shape_;
};

/// Polygons for everything in the area that the path doesn't cover, by the even-odd rule.
SkPath SkInvertPath(const SkPath& path, const SkRect& area);
/// What the path covers inside the area, as lines with the path's own fill type.
SkPath SkCutPath(const SkPath& path, const SkRect& area);
