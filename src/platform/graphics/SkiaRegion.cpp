/*
 * Implements regions by forwarding each operation to an SkRegion. Arguments arrive as base types
 * and are first turned into what the library takes: regions and paths by a cast, rectangles by
 * TruncateRect, operations by a switch.
 */
#include "platform/graphics/SkiaRegion.h"

#include "platform/graphics/SkiaConvert.h"
#include "platform/graphics/SkiaPath.h"

namespace qro_ni {

using qro_graphics::Path;
using qro_graphics::Rect;
using qro_graphics::Region;

namespace {

// An operation that isn't one of the three named ones replaces the region with the operand.
SkRegion::Op ConvertOperation(Region::OP operation) {
    switch (operation) {
        case Region::DIFFERENCE:
            return SkRegion::kDifference_Op;
        case Region::INTERSECT:
            return SkRegion::kIntersect_Op;
        case Region::UNION:
            return SkRegion::kUnion_Op;
        default:
            return SkRegion::kReplace_Op;
    }
}

}  // namespace

const SkRegion& SkiaRegion::SkRegionOf(const Region& region) {
    // The cast is unchecked, so a region of another class would be undefined behaviour.
    return static_cast<const SkiaRegion&>(region).region_;
}

Region& SkiaRegion::operator=(const Region& other) {
    region_ = SkRegionOf(other);
    return *this;
}

bool SkiaRegion::operator==(const Region& other) const {
    return region_ == SkRegionOf(other);
}

bool SkiaRegion::SetRect(const Rect& rect) {
    return region_.setRect(TruncateRect(rect));
}

bool SkiaRegion::SetRegion(const Region& other) {
    region_ = SkRegionOf(other);
    // The result tells whether the region has any area, not whether the copy worked.
    return !region_.isEmpty();
}

bool SkiaRegion::Intersects(const Rect& rect) const {
    return region_.intersects(TruncateRect(rect));
}

bool SkiaRegion::Intersects(const Region& other) const {
    return region_.intersects(SkRegionOf(other));
}

bool SkiaRegion::Contains(const Rect& rect) const {
    return region_.contains(TruncateRect(rect));
}

bool SkiaRegion::Contains(const Region& other) const {
    return region_.contains(SkRegionOf(other));
}

bool SkiaRegion::SetPath(const Path& path, const Region& clip) {
    // The path is cut to the clip, so an empty clip leaves an empty region.
    return region_.setPath(static_cast<const SkiaPath&>(path).GetSkPath(), SkRegionOf(clip));
}

bool SkiaRegion::Op(const Region& other, OP operation) {
    return region_.op(SkRegionOf(other), ConvertOperation(operation));
}

bool SkiaRegion::Op(const Rect& rect, OP operation) {
    return region_.op(TruncateRect(rect), ConvertOperation(operation));
}

Rect SkiaRegion::GetBounds() const {
    return ConvertRect(SkRect::Make(region_.getBounds()));
}

bool SkiaRegion::GetBoundaryPath(Path* path) const {
    // A null path gives false. The outline goes into the drawn path only, and the segment list
    // isn't touched.
    return path && region_.getBoundaryPath(&static_cast<SkiaPath&>(*path).GetSkPath());
}

}  // namespace qro_ni
