/*
 * Keeps a path as two lists, the verbs and the points they use, together with the start of the
 * current contour. Drawing calls append to both lists through add(), and lines and curves first
 * open a contour if none is open. Arcs, ovals and rounded rectangles are broken down into lines
 * and cubics, so readers of a path only meet the five verbs. The lists must stay in step, since
 * nothing else tells which points belong to which verb.
 */
#include "platform/standin/skia/SkPath.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

namespace {

// The handle length, in radii, of a cubic that draws a quarter circle.
constexpr float kQuarterHandle = 0.5522847f;

/// The list may be appended to itself.
template <typename Item>
void append(const std::vector<Item>& added, std::vector<Item>* list) {
    const size_t count = added.size();
    // Room for just these would have every small path copy all that came before it.
    if (list->size() + count > list->capacity()) {
        // Must come before the copy: when both lists are one, growing during the copy would
        // invalidate the iterators that are being read.
        list->reserve(std::max(list->size() + count, 2 * list->capacity()));
    }
    std::copy_n(added.begin(), count, std::back_inserter(*list));
}

}  // namespace

void SkPath::reset() {
    *this = SkPath();
}

void SkPath::add(Verb verb, std::initializer_list<SkPoint> points) {
    verbs_.push_back(verb);
    points_.insert(points_.end(), points);
}

void SkPath::beginContourIfNeeded() {
    // After a close, drawing goes on from the start of the closed contour; in a new path it begins
    // at the origin.
    if (verbs_.empty() || verbs_.back() == kClose_Verb) {
        moveTo(contourStart_.x, contourStart_.y);
    }
}

void SkPath::moveTo(float x, float y) {
    contourStart_ = {x, y};
    // A move that nothing was drawn from leaves no trace.
    if (!verbs_.empty() && verbs_.back() == kMove_Verb) {
        points_.back() = contourStart_;
        return;
    }
    add(kMove_Verb, {contourStart_});
}

void SkPath::lineTo(float x, float y) {
    beginContourIfNeeded();
    add(kLine_Verb, {{x, y}});
}

void SkPath::quadTo(float x1, float y1, float x2, float y2) {
    beginContourIfNeeded();
    add(kQuad_Verb, {{x1, y1}, {x2, y2}});
}

void SkPath::cubicTo(float x1, float y1, float x2, float y2, float x3, float y3) {
    beginContourIfNeeded();
    add(kCubic_Verb, {{x1, y1}, {x2, y2}, {x3, y3}});
}

void SkPath::close() {
    // A second close in a row, or one in an empty path, adds nothing.
    if (!verbs_.empty() && verbs_.back() != kClose_Verb) {
        add(kClose_Verb, {});
    }
}

void SkPath::arcTo(const SkRect& oval, float startAngle, float sweepAngle, bool forceMoveTo) {
    if (!std::isfinite(startAngle) || !std::isfinite(sweepAngle)) {
        return;
    }
    // More than one full turn draws the same ellipse again; only where it ends matters.
    if (std::abs(sweepAngle) > 360) {
        // Keeps one full turn plus the rest, with the sign: 800 becomes 360 + 80 = 440, which ends
        // at the same angle.
        sweepAngle = std::copysign(360.0f, sweepAngle) + std::fmod(sweepAngle, 360.0f);
    }
    const double cx = (static_cast<double>(oval.left) + oval.right) / 2;
    const double cy = (static_cast<double>(oval.top) + oval.bottom) / 2;
    const double rx = (static_cast<double>(oval.right) - oval.left) / 2;
    const double ry = (static_cast<double>(oval.bottom) - oval.top) / 2;
    // Maps a point of the unit circle to the ellipse. As y grows downwards, rising angles run
    // clockwise.
    const auto at = [&](double x, double y) {
        return SkPoint{static_cast<float>(cx + rx * x), static_cast<float>(cy + ry * y)};
    };

    double angle = startAngle * std::numbers::pi / 180;
    const SkPoint start = at(std::cos(angle), std::sin(angle));
    if (forceMoveTo || verbs_.empty()) {
        moveTo(start.x, start.y);
    } else {
        SkPoint last;
        getLastPt(&last);
        // After a close the pen is back at the start of the contour rather than at the last point,
        // so the distance says nothing and the line is always added. Otherwise a gap too small to
        // matter gets no line.
        if (verbs_.back() == kClose_Verb ||
            std::hypot(last.x - start.x, last.y - start.y) > 1e-4f) {
            lineTo(start.x, start.y);
        }
    }
    if (sweepAngle == 0) {
        return;
    }

    // Each cubic covers at most about a quarter turn, which keeps it close to the ellipse. The
    // small deduction stops a rounding error just above a multiple of 90 from adding a piece; a
    // sweep of 440 makes 5 pieces of 88 degrees.
    const int pieces = static_cast<int>(std::ceil(std::abs(sweepAngle) / 90 - 1e-4f));
    const double step = sweepAngle * std::numbers::pi / 180 / pieces;
    // For a quarter turn this is about 0.5523, the same as kQuarterHandle. A negative step makes
    // it negative, so the formulas below serve both directions.
    const double handle = 4.0 / 3 * std::tan(step / 4);
    for (int i = 0; i < pieces; ++i) {
        const double next = angle + step;
        const SkPoint p1 = at(std::cos(angle) - handle * std::sin(angle),
                              std::sin(angle) + handle * std::cos(angle));
        const SkPoint p2 =
            at(std::cos(next) + handle * std::sin(next), std::sin(next) - handle * std::cos(next));
        const SkPoint p3 = at(std::cos(next), std::sin(next));
        cubicTo(p1.x, p1.y, p2.x, p2.y, p3.x, p3.y);
        angle = next;
    }
}

void SkPath::addRect(const SkRect& rect, Direction direction) {
    addRect(rect.left, rect.top, rect.right, rect.bottom, direction);
}

void SkPath::addRect(float left, float top, float right, float bottom, Direction direction) {
    moveTo(left, top);
    if (direction == kCCW_Direction) {
        lineTo(left, bottom);
        lineTo(right, bottom);
        lineTo(right, top);
    } else {
        lineTo(right, top);
        lineTo(right, bottom);
        lineTo(left, bottom);
    }
    close();
}

void SkPath::addRoundRect(const SkRect& rect, float rx, float ry, Direction direction) {
    rx = std::min(rx, rect.width() / 2);
    ry = std::min(ry, rect.height() / 2);
    // Written as a negation so that a radius that is not a number also ends up as a plain
    // rectangle.
    if (!(rx > 0 && ry > 0)) {
        addRect(rect, direction);
        return;
    }
    const auto [l, t, r, b] = rect;
    // How far the control points lie from the corner, not from the end of the arc: a radius of 10
    // gives about 4.48.
    const float hx = rx * (1 - kQuarterHandle);
    const float hy = ry * (1 - kQuarterHandle);
    if (direction == kCCW_Direction) {
        moveTo(l + rx, t);
        cubicTo(l + hx, t, l, t + hy, l, t + ry);
        lineTo(l, b - ry);
        cubicTo(l, b - hy, l + hx, b, l + rx, b);
        lineTo(r - rx, b);
        cubicTo(r - hx, b, r, b - hy, r, b - ry);
        lineTo(r, t + ry);
        cubicTo(r, t + hy, r - hx, t, r - rx, t);
    } else {
        moveTo(l + rx, t);
        lineTo(r - rx, t);
        cubicTo(r - hx, t, r, t + hy, r, t + ry);
        lineTo(r, b - ry);
        cubicTo(r, b - hy, r - hx, b, r - rx, b);
        lineTo(l + rx, b);
        cubicTo(l + hx, b, l, b - hy, l, b - ry);
        lineTo(l, t + ry);
        cubicTo(l, t + hy, l + hx, t, l + rx, t);
    }
    close();
}

void SkPath::addOval(const SkRect& oval, Direction direction) {
    // Begins at the rightmost point and draws four cubics; the sign of the sweep sets the
    // direction.
    arcTo(oval, 0, direction == kCCW_Direction ? -360.0f : 360.0f, true);
    close();
}

void SkPath::addCircle(float x, float y, float radius, Direction direction) {
    if (radius > 0) {
        addOval({x - radius, y - radius, x + radius, y + radius}, direction);
    }
}

void SkPath::addPath(const SkPath& path) {
    // An empty path must not replace the start of the current contour below.
    if (path.isEmpty()) {
        return;
    }
    append(path.verbs_, &verbs_);
    append(path.points_, &points_);
    // What is drawn next continues the added path, so a line after its close has to begin at its
    // last contour. The fill type stays that of this path.
    contourStart_ = path.contourStart_;
}

void SkPath::addPath(const SkPath& path, const SkMatrix& matrix) {
    // Mapped into a path of its own, so that the added path stays as it is and may even be this
    // one.
    SkPath mapped;
    path.transform(matrix, &mapped);
    addPath(mapped);
}

void SkPath::getLastPt(SkPoint* point) const {
    *point = points_.empty() ? SkPoint() : points_.back();
}

int SkPath::getPoints(SkPoint points[], int max) const {
    // The clamp makes a negative maximum copy nothing.
    std::copy_n(points_.begin(), std::clamp(max, 0, countPoints()), points);
    return countPoints();
}

SkRect SkPath::getBounds() const {
    if (points_.empty()) {
        return {};
    }
    const SkPoint first = points_.front();
    // Starts from a real point, because starting from zeros would always draw the origin into the
    // bounds.
    SkRect bounds{first.x, first.y, first.x, first.y};
    for (const SkPoint& point : points_) {
        bounds = {std::min(bounds.left, point.x), std::min(bounds.top, point.y),
                  std::max(bounds.right, point.x), std::max(bounds.bottom, point.y)};
    }
    return bounds;
}

void SkPath::transform(const SkMatrix& matrix, SkPath* dst) const {
    if (dst != this) {
        *dst = *this;
    }
    matrix.mapPoints(dst->points_.data(), dst->points_.data(), dst->countPoints());
    // The contour start is kept apart from the points and has to be mapped with them, or drawing
    // after a close would resume at the unmapped place.
    dst->contourStart_ = matrix.mapPoint(dst->contourStart_);
}

void SkPath::transform(const SkMatrix& matrix, SkPath* dst) {
    // The cast picks the const overload; without it this one would call itself forever.
    std::as_const(*this).transform(matrix, dst ? dst : this);
}
