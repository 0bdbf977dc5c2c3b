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
constexpr double kFarthest = 1e12;
constexpr float kFlatness = 0.05f;

ClipperLib::Paths toPolygons(const SkPath& path) {
    ClipperLib::Paths polygons;
    const auto toUnits = [](float value) {
        const double inside =
            std::isnan(value) ? 0 : std::clamp(double(value), -kFarthest, kFarthest);
        return static_cast<ClipperLib::cInt>(std::llround(inside * kUnitsPerPixel));
    };
    for (const SkContour& contour : SkFlattenPath(path, kFlatness)) {
        ClipperLib::Path& polygon = polygons.emplace_back();
        for (const SkPoint& point : contour.points()) {
            polygon.emplace_back(toUnits(point.x), toUnits(point.y));
        }
    }
    return polygons;
}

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

ClipperLib::PolyFillType fillRule(const SkPath& path) {
    return (path.getFillType() & 1) != 0 ? ClipperLib::pftEvenOdd : ClipperLib::pftNonZero;
}

SkPath combine(const SkPath& subject, const SkPath& other, ClipperLib::ClipType type) {
    ClipperLib::Clipper clipper;
    clipper.AddPaths(toPolygons(subject), ClipperLib::ptSubject, true);
    clipper.AddPaths(toPolygons(other), ClipperLib::ptClip, true);
    ClipperLib::Paths result;
    clipper.Execute(type, result, fillRule(subject), fillRule(other));
    return fromPolygons(result);
}

SkPath rectPath(const SkRect& rect) {
    SkPath path;
    path.addRect(rect);
    return path;
}

/// The rectangle that the path draws, when it draws just one with upright sides.
std::optional<SkRect> asRect(const SkPath& path) {
    const std::vector<SkPoint>& p = path.points();
    const std::vector<SkPath::Verb>& verbs = path.verbs();
    if (path.isInverseFillType() || p.size() < 4 || p.size() > 5 ||
        (p.size() == 5 && !(p[4] == p[0]))) {
        return std::nullopt;
    }
    for (size_t i = 0; i < verbs.size(); ++i) {
        const bool isLast = i >= p.size();
        if (verbs[i] != (i == 0   ? SkPath::kMove_Verb
                         : isLast ? SkPath::kClose_Verb
                                  : SkPath::kLine_Verb)) {
            return std::nullopt;
        }
    }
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
    mutable std::once_flag scanned;
    mutable std::vector<SkIRect> pixels;
};

void SkClip::setPolygons(SkPath polygons) {
    if (const std::optional<SkRect> rect = asRect(polygons); rect || polygons.isEmpty()) {
        *this = SkClip(rect.value_or(SkRect()));
        return;
    }
    bounds_ = polygons.getBounds();
    shape_ = std::make_shared<Shape>(std::move(polygons));
}

void SkClip::op(const SkRect& rect, SkRegion::Op op, const SkRect& limit) {
    const SkRect other = rect.isEmpty() ? SkRect() : rect;
    if (op >= SkRegion::kReplace_Op || op < SkRegion::kDifference_Op) {
        *this = SkClip(other);
        bounds_.intersect(limit);
        return;
    }
    SkRect shared = other;
    const bool overlap = shared.intersect(bounds_);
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
    if (path.isInverseFillType()) {
        this->op(SkInvertPath(path, limit), op, limit);
        return;
    }
    const std::optional<SkRect> rect = asRect(path);
    switch (op) {
        case SkRegion::kDifference_Op:
            setPolygons(combine(this->path(), path, ClipperLib::ctDifference));
            return;
        case SkRegion::kIntersect_Op:
            if (rect) {
                SkRect shared = *rect;
                if (isRect() || !shared.intersect(bounds_)) {
                    bounds_.intersect(*rect);
                    *this = SkClip(bounds_);
                    return;
                }
            }
            setPolygons(combine(this->path(), path, ClipperLib::ctIntersection));
            return;
        case SkRegion::kUnion_Op:
            setPolygons(combine(this->path(), path, ClipperLib::ctUnion));
            break;
        case SkRegion::kXOR_Op:
            setPolygons(combine(this->path(), path, ClipperLib::ctXor));
            break;
        default:
            *this = SkClip(limit);
            this->op(path, SkRegion::kIntersect_Op, limit);
            return;
    }
    this->op(limit, SkRegion::kIntersect_Op, limit);
}

void SkClip::intersect(const SkClip& other) {
    if (other.isRect()) {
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
        result.op(matrix.mapRect(bounds_), SkRegion::kIntersect_Op, limit);
    } else {
        SkPath outline;
        path().transform(matrix, &outline);
        result.op(outline, SkRegion::kIntersect_Op, limit);
    }
    return result;
}

SkPath SkClip::path() const {
    return isRect() ? rectPath(bounds_) : shape_->path;
}

const std::vector<SkIRect>& SkClip::shapePixels() const {
    std::call_once(shape_->scanned, [this] {
        SkRegion region;
        region.setPath(shape_->path, SkRegion(bounds_.roundOut()));
        shape_->pixels = region.getRects();
    });
    return shape_->pixels;
}

SkPath SkInvertPath(const SkPath& path, const SkRect& area) {
    return combine(rectPath(area), path, ClipperLib::ctDifference);
}

SkPath SkCutPath(const SkPath& path, const SkRect& area) {
    return combine(rectPath(area), path, ClipperLib::ctIntersection);
}
