/*
 * Turns paths into chains of short lines and measures along them. SkFlattenPath walks the verbs of
 * a path, cuts curves with flattenQuad and flattenCubic and makes an SkContour of each run of
 * points. The contour keeps a running length per point; getPosTan and getSegment find the segment
 * for a distance with segmentAt and interpolate within it.
 */
#include "platform/standin/skia/SkPathMeasure.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kMostPieces = 512;

float distance(SkPoint a, SkPoint b) {
    return std::hypot(b.x - a.x, b.y - a.y);
}

SkPoint between(SkPoint a, SkPoint b, float t) {
    return {a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t};
}

// How far the middle point lies off the line between its neighbours, twice.
float bend(SkPoint a, SkPoint b, SkPoint c) {
    return std::hypot(a.x - 2 * b.x + c.x, a.y - 2 * b.y + c.y);
}

int pieceCount(float squared) {
    // Coordinates that overflow give infinity or NaN, which must not reach the cast to int; such a
    // curve becomes one straight line.
    if (!std::isfinite(squared)) {
        return 1;
    }
    // Far-out curves have more pieces than an integer can hold.
    return static_cast<int>(std::clamp(std::ceil(std::sqrt(squared)), 1.0f, kMostPieces));
}

void flattenQuad(SkPoint p0, SkPoint p1, SkPoint p2, float tolerance, std::vector<SkPoint>* out) {
    // A quadratic strays from its chord by a quarter of the bend, and n pieces divide that by n
    // squared. A bend of 40 at tolerance 0.1 gives 100, so 10 pieces. Where the count is capped at
    // 512, the tolerance may be exceeded.
    const int pieces = pieceCount(bend(p0, p1, p2) / (4 * tolerance));
    for (int i = 1; i < pieces; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(pieces);
        out->push_back(between(between(p0, p1, t), between(p1, p2, t), t));
    }
    out->push_back(p2);
}

void flattenCubic(SkPoint p0, SkPoint p1, SkPoint p2, SkPoint p3, float tolerance,
                  std::vector<SkPoint>* out) {
    const float most = std::max(bend(p0, p1, p2), bend(p1, p2, p3));
    // The second derivative is at most 6 times the larger bend and the error an eighth of it,
    // hence 0.75. A bend of 30 at tolerance 0.1 gives 225, so 15 pieces.
    const int pieces = pieceCount(0.75f * most / tolerance);
    for (int i = 1; i < pieces; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(pieces);
        const SkPoint a = between(p0, p1, t);
        const SkPoint b = between(p1, p2, t);
        const SkPoint c = between(p2, p3, t);
        out->push_back(between(between(a, b, t), between(b, c, t), t));
    }
    out->push_back(p3);
}

}  // namespace

SkContour::SkContour(std::vector<SkPoint> points, bool closed)
    : points_(std::move(points)), closed_(closed) {
    lengths_.reserve(points_.size());
    // Summed in double, so that many short segments don't pile up rounding errors.
    double length = 0;
    for (size_t i = 0; i < points_.size(); ++i) {
        length += i > 0 ? distance(points_[i - 1], points_[i]) : 0;
        lengths_.push_back(static_cast<float>(length));
    }
}

size_t SkContour::segmentAt(float distance) const {
    // Leaving out the first and last length keeps the answer on a real segment; this takes two
    // points or more. With lengths 0, 10 and 30, a distance of -5 gives 0, and 10 or 50 gives 1.
    const auto next = std::upper_bound(lengths_.begin() + 1, lengths_.end() - 1, distance);
    return static_cast<size_t>(next - lengths_.begin()) - 1;
}

void SkContour::getPosTan(float distance, SkPoint* position, SkPoint* tangent) const {
    if (points_.size() < 2 || !(length() > 0)) {
        *position = points_.front();
        *tangent = {1, 0};
        return;
    }
    size_t i = segmentAt(distance);
    // Segments without length have no direction; the nearest one that has lends its own.
    while (i > 0 && lengths_[i + 1] == lengths_[i]) {
        --i;
    }
    // Needed when the contour starts with segments of no length. The total is above 0, so one with
    // length must follow.
    while (lengths_[i + 1] == lengths_[i]) {
        ++i;
    }
    // The quotient below isn't clamped: that is how distances before the start or past the end run
    // straight on.
    const float size = lengths_[i + 1] - lengths_[i];
    *position = between(points_[i], points_[i + 1], (distance - lengths_[i]) / size);
    // Measured anew, since the difference of two rounded running lengths would make the tangent's
    // length inexact. The parameter hides the function's name, hence the `::`.
    const float exact = ::distance(points_[i], points_[i + 1]);
    *tangent = {(points_[i + 1].x - points_[i].x) / exact,
                (points_[i + 1].y - points_[i].y) / exact};
}

void SkContour::getSegment(float from, float to, bool move, SkPath* dst) const {
    from = std::max(from, 0.0f);
    to = std::min(to, length());
    if (!(from <= to) || points_.size() < 2) {
        return;
    }
    SkPoint position;
    SkPoint tangent;
    getPosTan(from, &position, &tangent);
    if (move) {
        dst->moveTo(position.x, position.y);
    }
    // For 5 to 20 on lengths 0, 10 and 30 this adds the one point at 10; the ends are
    // interpolated.
    for (size_t i = segmentAt(from) + 1; i < points_.size() && lengths_[i] < to; ++i) {
        if (lengths_[i] > from) {
            dst->lineTo(points_[i].x, points_[i].y);
        }
    }
    getPosTan(to, &position, &tangent);
    dst->lineTo(position.x, position.y);
}

std::vector<SkContour> SkFlattenPath(const SkPath& path, float tolerance) {
    std::vector<SkContour> contours;
    std::vector<SkPoint> current;
    const auto finish = [&](bool closed) {
        if (!current.empty()) {
            // The closing edge becomes a real segment and so counts in the length.
            if (closed && !(current.front() == current.back())) {
                current.push_back(current.front());
            }
            contours.emplace_back(std::move(current), closed);
        }
        current.clear();
    };

    const SkPoint* p = path.points().data();
    for (const SkPath::Verb verb : path.verbs()) {
        switch (verb) {
            case SkPath::kMove_Verb:
                finish(false);
                current.push_back(p[0]);
                p += 1;
                break;
            case SkPath::kLine_Verb:
                current.push_back(p[0]);
                p += 1;
                break;
            case SkPath::kQuad_Verb:
                flattenQuad(current.back(), p[0], p[1], tolerance, &current);
                p += 2;
                break;
            case SkPath::kCubic_Verb:
                flattenCubic(current.back(), p[0], p[1], p[2], tolerance, &current);
                p += 3;
                break;
            case SkPath::kClose_Verb:
                finish(true);
                break;
        }
    }
    finish(false);
    return contours;
}
