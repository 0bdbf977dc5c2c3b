/*
 * Represents an area of whole pixels behind the common Region interface, with one SkRegion as its
 * whole state. Copies are independent values. Many of the changing methods return whether the
 * region still has any area.
 */
#pragma once

#include "common/graphics/Region.h"
#include "platform/standin/skia/SkRegion.h"

namespace qro_ni {

// Other regions and paths must be those of this platform.
class SkiaRegion : public qro_graphics::Region {
public:
    SkiaRegion() = default;
    SkiaRegion(const SkiaRegion&) = default;
    // Assigning through the base type doesn't count as copy assignment, so both forms are
    // declared.
    SkiaRegion& operator=(const SkiaRegion&) = default;

    Region& operator=(const Region& other) override;
    bool operator==(const Region& other) const override;
    // Derived from equality so that the two can't disagree.
    bool operator!=(const Region& other) const override { return !(*this == other); }

    bool IsEmpty() const override { return region_.isEmpty(); }
    bool SetRect(const qro_graphics::Rect& rect) override;
    bool SetRegion(const Region& other) override;
    bool Intersects(const qro_graphics::Rect& rect) const override;
    bool Intersects(const Region& other) const override;
    // The right and bottom edges are exclusive: a region from 0 to 10 contains 9 but not 10.
    bool Contains(int x, int y) const override { return region_.contains(x, y); }
    bool Contains(const qro_graphics::Rect& rect) const override;
    bool Contains(const Region& other) const override;
    void Translate(int dx, int dy) override { region_.translate(dx, dy); }
    bool SetPath(const qro_graphics::Path& path, const Region& clip) override;
    bool Op(const Region& other, OP operation) override;
    bool Op(const qro_graphics::Rect& rect, OP operation) override;
    qro_graphics::Rect GetBounds() const override;
    bool GetBoundaryPath(qro_graphics::Path* path) const override;

private:
    // Gives access to the other region without copying it.
    static const SkRegion& SkRegionOf(const Region& region);

    SkRegion region_;
};

}  // namespace qro_ni
