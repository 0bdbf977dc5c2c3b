/*
 * Combines clip areas with shapes, as a plain rectangle for as long as possible and as polygons
 * otherwise. Both `op` overloads take short cuts for rectangles. The rest goes to `SkCutPath` when
 * one of two intersected areas is a rectangle, else to `combine`, which joins polygons exactly or,
 * when there are many points, row by row. Results pass through `setPolygons`, which turns them
 * back into a rectangle where it can. Copies of a clip share one `Shape`, whose pixels are scanned
 * on first use.
 */
#include "platform/standin/skia/SkClip.h"

#include <polyclipping/clipper.hpp>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <optional>

#include "platform/standin/skia/SkPathMeasure.h"

namespace {

// Polygons are cut in whole numbers, 1024 to a unit; this far out they still fit.
constexpr double kUnitsPerPixel = 1024;
// Times 1024 this is about 1e15, which a signed 64-bit integer holds with room to spare.
constexpr float kFarthest = 1e12f;
constexpr float kFlatness = 0.05f;

// NaN becomes 0 and infinities end at the farthest value. Rounding to whole numbers and finding
// where a line crosses a side both need finite coordinates.
SkPoint toFinite(const SkPoint& point) {
    const auto clamped = [](float value) {
        return std::isnan(value) ? 0 : std::clamp(value, -kFarthest, kFarthest);
    };
    return {clamped(point.x), clamped(point.y)};
}

// Curves become short lines first, then each point is rounded to 1/1024: 1.5 turns into 1536.
ClipperLib::Paths toPolygons(const SkPath& path) {
    ClipperLib::Paths polygons;
    const auto toUnits = [](float value) {
        return static_cast<ClipperLib::cInt>(std::llround(value * kUnitsPerPixel));
    };
    for (const SkContour& contour : SkFlattenPath(path, kFlatness)) {
        ClipperLib::Path& polygon = polygons.emplace_back();
        for (const SkPoint& point : contour.points()) {
            const SkPoint inside = toFinite(point);
            polygon.emplace_back(toUnits(inside.x), toUnits(inside.y));
        }
    }
    return polygons;
}

// The way back from `toPolygons`: 1536 becomes 1.5. Holes come back as polygons of their own, and
// the even-odd rule keeps them empty.
SkPath fromPolygons(const ClipperLib::Paths& polygons) {
    SkPath path;
    path.setFillType(SkPath::kEvenOdd_FillType);
    for (const ClipperLib::Path& polygon : polygons) {
        for (size_t i = 0; i < polygon.size(); ++i) {
            const float x = static_cast<float>(static_cast<double>(polygon[i].X) / kUnitsPerPixel);
            const float y = static_cast<float>(static_cast<double>(polygon[i].Y) / kUnitsPerPixel);
            i == 0 ? path.moveTo(x, y) : path.lineTo(x, y);
        }
        path.close();
    }
    return path;
}

// Only the lowest bit counts, so an inverse path is taken as its ordinary inside. `SkInvertPath`
// can thus subtract it from the area like any other path.
ClipperLib::PolyFillType fillRule(const SkPath& path) {
    return (path.getFillType() & 1) != 0 ? ClipperLib::pftEvenOdd : ClipperLib::pftNonZero;
}

// Lets `combinePixels` do the same operation on regions that Clipper would do on polygons.
SkRegion::Op regionOp(ClipperLib::ClipType type) {
    switch (type) {
        case ClipperLib::ctIntersection:
            return SkRegion::kIntersect_Op;
        case ClipperLib::ctUnion:
            return SkRegion::kUnion_Op;
        case ClipperLib::ctDifference:
            return SkRegion::kDifference_Op;
        default:
            return SkRegion::kXOR_Op;
    }
}

/// How often the lines of a path cross a row of pixels.
double countCrossings(const SkPath& path, const SkRect& area) {
    // Adds up the height that the lines climb and fall: one from y 10 to y 60 counts as 50 rows.
    // Jumps between contours count too, so this is an estimate to compare with a threshold.
    double crossings = 0;
    float last = 0;
    for (const SkPoint& point : path.points()) {
        // Parts above or below the area shrink to its edge and add nothing.
        const float y = std::clamp(toFinite(point).y, area.top, area.bottom);
        crossings += std::abs(y - last);
        last = y;
    }
    return crossings;
}

/// Row by row, in a time that grows only with the number of points. Small areas get finer rows.
SkPath combinePixels(const SkPath& subject, const SkPath& other, ClipperLib::ClipType type,
                     const SkRect& area) {
    constexpr float kMostRows = 4000;
    // An odd number has rows through the middle of each pixel.
    constexpr float kFiner = 3;
    // More than any drawing has that makes sense. Going around what is left of them takes seconds.
    constexpr double kMostCrossings = 100'000;
    const bool isDense =
        countCrossings(subject, area) + countCrossings(other, area) > kMostCrossings;
    // An area 1000 high gets 3000 rows, three to a pixel. One 1400 high would need 4200, so it
    // gets one row to a pixel, as does anything dense.
    const float scale = !isDense && area.height() * kFiner < kMostRows ? kFiner : 1;
    // Rounded outwards, so that pixels only partly inside the area are still scanned. Both paths
    // are limited to this region.
    const SkRegion all(SkMatrix::Scale(scale, scale).mapRect(area).roundOut());
    const auto toRegion = [&](const SkPath& path) {
        SkPath scaled;
        path.transform(SkMatrix::Scale(scale, scale), &scaled);
        SkRegion region;
        region.setPath(scaled, all);
        return region;
    };
    SkRegion region = toRegion(subject);
    region.op(toRegion(other), regionOp(type));
    SkPath outline;
    // Tracing an outline is the slow part for dense drawings, so the rectangles themselves become
    // the path. They must not overlap, or the even-odd rule would leave gaps.
    if (isDense) {
        for (const SkIRect& rect : region.getRects()) {
            outline.addRect(static_cast<float>(rect.left), static_cast<float>(rect.top),
                            static_cast<float>(rect.right), static_cast<float>(rect.bottom));
        }
    } else {
        region.getBoundaryPath(&outline);
    }
    // Back to the units of the caller: at three rows to a pixel, an edge at 4 ends up at 1.333.
    outline.transform(SkMatrix::Scale(1 / scale, 1 / scale));
    outline.setFillType(SkPath::kEvenOdd_FillType);
    return outline;
}

/// Only what lies inside the area counts.
SkPath combine(const SkPath& subject, const SkPath& other, ClipperLib::ClipType type,
               const SkRect& area) {
    // Joining polygons takes a time that grows with the square of their points.
    constexpr int kMostPoints = 600;
    // The points of both paths count together, before curves are flattened: 400 and 300 already go
    // row by row.
    if (subject.countPoints() + other.countPoints() > kMostPoints) {
        return combinePixels(subject, other, type, area);
    }
    // This way doesn't look at `area`. A union or XOR can therefore reach beyond it, and `op` cuts
    // the result to the limit afterwards.
    ClipperLib::Clipper clipper;
    clipper.AddPaths(toPolygons(subject), ClipperLib::ptSubject, true);
    clipper.AddPaths(toPolygons(other), ClipperLib::ptClip, true);
    ClipperLib::Paths result;
    // Each path keeps its own fill rule, because a clip made by `fromPolygons` is even-odd while
    // the new path may not be.
    clipper.Execute(type, result, fillRule(subject), fillRule(other));
    return fromPolygons(result);
}

SkPath rectPath(const SkRect& rect) {
    SkPath path;
    path.addRect(rect);
    return path;
}

/// One of the sides of a rectangle, as the line that it is part of.
struct Side {
    // Pointers to members let the same code cut at upright and level sides: `across` is the
    // coordinate compared with `place`, `along` is the other one.
    float SkPoint::*across;
    float SkPoint::*along;
    float place;
    // True for the right and bottom sides, where the inside has the smaller coordinates.
    bool keepsLess;

    // Points exactly on the side count as inside, for either direction.
    bool hasInside(const SkPoint& point) const {
        return keepsLess ? point.*across <= place : point.*across >= place;
    }
    // The points must lie on different sides of the line, which also keeps the divisor from being
    // zero. From (0, 0) to (10, 20) with `place` at x 4, `part` is 0.4 and the crossing is (4, 8).
    SkPoint crossing(const SkPoint& a, const SkPoint& b) const {
        const double part = (double{place} - a.*across) / (double{b.*across} - a.*across);
        SkPoint point;
        // Set exactly and not calculated, so that `addCorner` can compare points on the side with
        // `==`.
        point.*across = place;
        point.*along = static_cast<float>(a.*along + (double{b.*along} - a.*along) * part);
        return point;
    }
};

/// Leaves out points between others on an upright or level line, where they enclose nothing.
void addCorner(const SkPoint& point, std::vector<SkPoint>* polygon) {
    const auto isBetween = [&](const SkPoint& before, const SkPoint& last) {
        return (before.x == last.x && last.x == point.x) ||
               (before.y == last.y && last.y == point.y);
    };
    // With (0, 0), (5, 0) and then (9, 0), the middle point goes. It repeats because taking one
    // away can put another in between.
    while (polygon->size() > 1 && isBetween(polygon->end()[-2], polygon->back())) {
        polygon->pop_back();
    }
    if (polygon->empty() || !(polygon->back() == point)) {
        polygon->push_back(point);
    }
}

/// What leaves the side runs along it, so that everything inside is enclosed as often as before.
std::vector<SkPoint> cutPolygon(const std::vector<SkPoint>& polygon, const Side& side) {
    std::vector<SkPoint> kept;
    for (size_t i = 0; i < polygon.size(); ++i) {
        // The point before the first is the last one, so the closing line is cut as well.
        const SkPoint& last = polygon[i > 0 ? i - 1 : polygon.size() - 1];
        const bool isInside = side.hasInside(polygon[i]);
        // The line crosses the side here. The crossing goes in before the point itself to keep the
        // order around the polygon.
        if (isInside != side.hasInside(last)) {
            addCorner(side.crossing(last, polygon[i]), &kept);
        }
        if (isInside) {
            addCorner(polygon[i], &kept);
        }
    }
    return kept;
}

/// The rectangle that the path draws, when it draws just one with upright sides.
std::optional<SkRect> asRect(const SkPath& path) {
    const std::vector<SkPoint>& p = path.points();
    const std::vector<SkPath::Verb>& verbs = path.verbs();
    // Four corners, or five when the last repeats the first.
    if (path.isInverseFillType() || p.size() < 4 || p.size() > 5 ||
        (p.size() == 5 && !(p[4] == p[0]))) {
        return std::nullopt;
    }
    for (size_t i = 0; i < verbs.size(); ++i) {
        // With four points, verb 0 must be a move, 1 to 3 lines and whatever follows a close.
        // Curves never match.
        const bool isLast = i >= p.size();
        if (verbs[i] != (i == 0   ? SkPath::kMove_Verb
                         : isLast ? SkPath::kClose_Verb
                                  : SkPath::kLine_Verb)) {
            return std::nullopt;
        }
    }
    // Both ways round are accepted: (0, 0), (9, 0), (9, 5), (0, 5) starts level, and the same
    // corners beginning with (0, 5) after (0, 0) start upright.
    const bool startsLevel =
        p[0].y == p[1].y && p[1].x == p[2].x && p[2].y == p[3].y && p[3].x == p[0].x;
    const bool startsUpright =
        p[0].x == p[1].x && p[1].y == p[2].y && p[2].x == p[3].x && p[3].y == p[0].y;
    if (!startsLevel && !startsUpright) {
        return std::nullopt;
    }
    return path.getBounds();
}

}  // namespace

struct SkClip::Shape {
    explicit Shape(SkPath outline) : path(std::move(outline)) {}

    SkPath path;
    // A `Shape` is shared as const between copies of a clip, so the scan is guarded to run once
    // even when several threads ask for it.
    mutable std::once_flag scanned;
    mutable std::vector<SkIRect> pixels;
};

void SkClip::setPolygons(SkPath polygons) {
    // Going back to a rectangle drops the shape and makes the short cuts in `op` available again.
    // No polygons at all give an empty clip.
    if (const std::optional<SkRect> rect = asRect(polygons); rect || polygons.isEmpty()) {
        *this = SkClip(rect.value_or(SkRect()));
        return;
    }
    // Has to be read before the polygons are moved into the shape.
    bounds_ = polygons.getBounds();
    // Always a new shape, so copies that hold the old one don't change.
    shape_ = std::make_shared<Shape>(std::move(polygons));
}

void SkClip::op(const SkRect& rect, SkRegion::Op op, const SkRect& limit) {
    // Empty rectangles of whatever form become the same one.
    const SkRect other = rect.isEmpty() ? SkRect() : rect;
    if (op >= SkRegion::kReplace_Op || op < SkRegion::kDifference_Op) {
        *this = SkClip(other);
        bounds_.intersect(limit);
        return;
    }
    SkRect shared = other;
    const bool overlap = shared.intersect(bounds_);
    // When the rectangle covers all of the bounds, a clip with a shape stays as it is and keeps
    // the pixels already scanned.
    if (op == SkRegion::kIntersect_Op && (!overlap || isRect() || shared == bounds_)) {
        if (!overlap || isRect()) {
            *this = SkClip(shared);
        }
        return;
    }
    if (op == SkRegion::kDifference_Op && !overlap) {
        return;
    }
    this->op(rectPath(other), op, limit);
}

void SkClip::op(const SkPath& path, SkRegion::Op op, const SkRect& limit) {
    // The inverted polygons have an ordinary fill type, so this calls itself only once.
    if (path.isInverseFillType()) {
        this->op(SkInvertPath(path, limit), op, limit);
        return;
    }
    const std::optional<SkRect> rect = asRect(path);
    switch (op) {
        case SkRegion::kDifference_Op:
            // Taking away can't make the clip larger, so its own bounds are area enough.
            setPolygons(combine(this->path(), path, ClipperLib::ctDifference, bounds_));
            return;
        case SkRegion::kIntersect_Op:
            if (rect) {
                SkRect shared = *rect;
                if (isRect() || !shared.intersect(bounds_)) {
                    bounds_.intersect(*rect);
                    *this = SkClip(bounds_);
                    return;
                }
                // Cutting at four straight sides takes a time that grows with the number of
                // points, unlike joining polygons.
                setPolygons(SkCutPath(this->path(), shared));
                return;
            }
            // The same with the roles swapped: here the clip is the rectangle and the path gets
            // cut.
            setPolygons(isRect()
                            ? SkCutPath(path, bounds_)
                            : combine(this->path(), path, ClipperLib::ctIntersection, bounds_));
            return;
        case SkRegion::kUnion_Op:
            setPolygons(combine(this->path(), path, ClipperLib::ctUnion, limit));
            break;
        case SkRegion::kXOR_Op:
            setPolygons(combine(this->path(), path, ClipperLib::ctXor, limit));
            break;
        // Replacing is intersecting with everything that the limit allows.
        default:
            *this = SkClip(limit);
            this->op(path, SkRegion::kIntersect_Op, limit);
            return;
    }
    // Only union and XOR get here, as they alone can grow past the limit.
    this->op(limit, SkRegion::kIntersect_Op, limit);
}

void SkClip::intersect(const SkClip& other) {
    if (other.isRect()) {
        // The limit refers to the bounds that `op` is about to change. That works because
        // intersecting reads the limit only for inverse paths, and a clip never holds one.
        op(other.bounds_, SkRegion::kIntersect_Op, bounds_);
    } else {
        op(other.path(), SkRegion::kIntersect_Op, bounds_);
    }
}

SkClip SkClip::mapped(const SkMatrix& matrix, const SkRect& limit) const {
    SkClip result(limit);
    if (matrix.isIdentity()) {
        result = *this;
        result.op(limit, SkRegion::kIntersect_Op, limit);
    } else if (isRect() && matrix.mapsRectsToRects()) {
        // A rectangle stays a rectangle here, for example when it is only moved or scaled.
        result.op(matrix.mapRect(bounds_), SkRegion::kIntersect_Op, limit);
    } else {
        // Turned by 45 degrees, a rectangle becomes a polygon with four corners.
        SkPath outline;
        path().transform(matrix, &outline);
        result.op(outline, SkRegion::kIntersect_Op, limit);
    }
    return result;
}

SkPath SkClip::path() const {
    return isRect() ? rectPath(bounds_) : shape_->path;
}

// Call it only when there is a shape. Clips that share one have the same bounds, so it doesn't
// matter which of them scans first. The reference lasts as long as the shape.
const std::vector<SkIRect>& SkClip::shapePixels() const {
    std::call_once(shape_->scanned, [this] {
        SkRegion region;
        region.setPath(shape_->path, SkRegion(bounds_.roundOut()));
        shape_->pixels = region.getRects();
    });
    return shape_->pixels;
}

SkPath SkInvertPath(const SkPath& path, const SkRect& area) {
    return combine(rectPath(area), path, ClipperLib::ctDifference, area);
}

SkPath SkCutPath(const SkPath& path, const SkRect& area) {
    const Side sides[] = {{&SkPoint::x, &SkPoint::y, area.left, false},
                          {&SkPoint::x, &SkPoint::y, area.right, true},
                          {&SkPoint::y, &SkPoint::x, area.top, false},
                          {&SkPoint::y, &SkPoint::x, area.bottom, true}};
    SkPath cut;
    cut.setFillType(path.getFillType());
    // Each contour is cut alone and keeps its direction, so the path's own fill type still holds.
    for (const SkContour& contour : SkFlattenPath(path, kFlatness)) {
        std::vector<SkPoint> polygon;
        for (const SkPoint& point : contour.points()) {
            polygon.push_back(toFinite(point));
        }
        for (const Side& side : sides) {
            polygon = cutPolygon(polygon, side);
        }
        // `addCorner` compares a point only with those before it, so the ends of the polygon may
        // still coincide.
        if (polygon.size() > 1 && polygon.front() == polygon.back()) {
            polygon.pop_back();
        }
        // Fewer than three points enclose nothing, and a contour wholly outside has none left.
        if (polygon.size() < 3) {
            continue;
        }
        cut.moveTo(polygon[0].x, polygon[0].y);
        for (size_t i = 1; i < polygon.size(); ++i) {
            cut.lineTo(polygon[i].x, polygon[i].y);
        }
        cut.close();
    }
    return cut;
}
