#pragma once

#include <vector>

#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkRect.h"

struct _cairo_region;

/// A set of whole pixels.
class SkRegion {
public:
    enum Op : int {
        kDifference_Op = 0,
        kIntersect_Op = 1,
        kUnion_Op = 2,
        kXOR_Op = 3,
        kReplace_Op = 4,
    };

    SkRegion();
    explicit SkRegion(const SkIRect& rect);
    SkRegion(const SkRegion& other);
    SkRegion(SkRegion&& other) noexcept;
    SkRegion& operator=(SkRegion other) noexcept;
    ~SkRegion();

    bool isEmpty() const;
    /// Empty regions have the bounds (0, 0, 0, 0).
    SkIRect getBounds() const;
    std::vector<SkIRect> getRects() const;

    /// These answer whether the region is not empty afterwards.
    bool setEmpty();
    bool setRect(const SkIRect& rect);
    /// The pixels of the clip whose centre lies inside the path.
    bool setPath(const SkPath& path, const SkRegion& clip);
    bool op(const SkRegion& other, Op op);
    bool op(const SkIRect& rect, Op op);
    void translate(int dx, int dy);

    bool contains(int x, int y) const;
    bool contains(const SkIRect& rect) const;
    bool contains(const SkRegion& other) const;
    bool intersects(const SkIRect& rect) const;
    bool intersects(const SkRegion& other) const;

    /// Writes the outline of the region; false when it is empty.
    bool getBoundaryPath(SkPath* path) const;

    bool operator==(const SkRegion& other) const;

private:
    _cairo_region* region_;
};
