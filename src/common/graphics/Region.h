#pragma once

#include "common/graphics/Rect.h"

namespace qro_graphics {

class Path;

// An area of whole pixels. The edges of a rectangle are truncated towards zero. Regions are made by
// RegionFactory.
class Region {
public:
    enum OP : int { DIFFERENCE = 0, INTERSECT = 1, UNION = 2, XOR = 3, REPLACE = 4 };

    virtual ~Region() = default;

    virtual Region& operator=(const Region& other) = 0;
    virtual bool operator==(const Region& other) const = 0;
    virtual bool operator!=(const Region& other) const = 0;

    virtual bool IsEmpty() const = 0;
    virtual bool SetRect(const Rect& rect) = 0;
    virtual bool SetRegion(const Region& other) = 0;
    virtual bool Intersects(const Rect& rect) const = 0;
    virtual bool Intersects(const Region& other) const = 0;
    virtual bool Contains(int x, int y) const = 0;
    virtual bool Contains(const Rect& rect) const = 0;
    virtual bool Contains(const Region& other) const = 0;
    virtual void Translate(int dx, int dy) = 0;
    // The part of the path's area that is inside `clip`.
    virtual bool SetPath(const Path& path, const Region& clip) = 0;
    // XOR acts as REPLACE here; only a canvas clip knows it.
    virtual bool Op(const Region& other, OP operation) = 0;
    virtual bool Op(const Rect& rect, OP operation) = 0;
    virtual Rect GetBounds() const = 0;
    virtual bool GetBoundaryPath(Path* path) const = 0;

protected:
    Region() = default;
    Region(const Region&) = default;
};

}  // namespace qro_graphics
