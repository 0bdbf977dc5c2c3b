/*
 * Covers a path with copies of a stamp and gives back closed polygons to fill. filterPath flattens
 * stamp and source into contours of short lines, then steps along each source contour by the
 * advance while placePiece turns a piece of the stamp into a polygon there. Bending stamps that
 * isBar accepts go through addBand instead, which draws the two sides of the contour at once.
 */
#include "platform/standin/skia/SkPath1DPathEffect.h"

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkPathMeasure.h"
#include "platform/standin/skia/SkPictureFile.h"

namespace {

constexpr float kMostStamps = 100000;

void addPolygon(const std::vector<SkPoint>& points, SkPath* result) {
    for (size_t i = 0; i < points.size(); ++i) {
        i == 0 ? result->moveTo(points[i].x, points[i].y)
               : result->lineTo(points[i].x, points[i].y);
    }
    result->close();
}

/// The contour moved sideways; its corners stay corners.
std::vector<SkPoint> offsetContour(const SkContour& contour, float distance) {
    std::vector<SkPoint> points;
    for (const SkPoint& point : contour.points()) {
        // Repeated points would give segments of length 0, by which normalAfter divides. At least
        // two different points must remain; filterPath sees to that by skipping contours without
        // length.
        if (points.empty() || !(point == points.back())) {
            points.push_back(point);
        }
    }
    const size_t count = points.size();
    const auto normalAfter = [&](size_t i) {
        const SkPoint a = points[i];
        const SkPoint b = points[i + 1];
        const float length = std::hypot(b.x - a.x, b.y - a.y);
        return SkPoint{-(b.y - a.y) / length, (b.x - a.x) / length};
    };
    std::vector<SkPoint> moved;
    for (size_t i = 0; i < count; ++i) {
        const bool isEnd = i + 1 == count;
        SkPoint before = normalAfter(i > 0 ? i - 1 : 0);
        SkPoint after = normalAfter(isEnd ? i - 1 : i);
        // A closed contour ends on its first point, so both ends get the corner between the last
        // segment and the first.
        if (contour.isClosed() && (i == 0 || isEnd)) {
            before = normalAfter(count - 2);
            after = normalAfter(0);
        }
        const float cosine = before.x * after.x + before.y * after.y;
        if (cosine < -0.8f) {
            // So sharp that the corner would run away: cut it off.
            moved.push_back({points[i].x + distance * before.x, points[i].y + distance * before.y});
            moved.push_back({points[i].x + distance * after.x, points[i].y + distance * after.y});
            continue;
        }
        // Keeps both neighbouring edges at the full distance. At a right angle the cosine is 0 and
        // the corner moves by 1.41 times the distance; at the limit of -0.8 it moves by 3.16
        // times.
        const float reach = distance / (1 + cosine);
        moved.push_back({points[i].x + reach * (before.x + after.x),
                         points[i].y + reach * (before.y + after.y)});
    }
    return moved;
}

/// Whether the piece is an upright box as long as the stamps' distance: then the stamps join to one
/// band without seams.
bool isBar(const SkContour& piece, const SkRect& box, float advance) {
    return box.left == 0 && box.right == advance &&
           std::all_of(piece.points().begin(), piece.points().end(), [&](const SkPoint& point) {
               return (point.x == box.left || point.x == box.right) &&
                      (point.y == box.top || point.y == box.bottom);
           });
}

SkRect boundsOf(const SkContour& piece) {
    SkPath path;
    addPolygon(piece.points(), &path);
    return path.getBounds();
}

void addBand(const SkContour& contour, float top, float bottom, SkPath* result) {
    std::vector<SkPoint> outline = offsetContour(contour, top);
    std::vector<SkPoint> back = offsetContour(contour, bottom);
    // Reversed, the second side leads an open contour's outline back to its start. For a closed
    // contour it becomes a ring running against the first, so that the windings cancel in the
    // middle.
    std::reverse(back.begin(), back.end());
    if (contour.isClosed()) {
        addPolygon(outline, result);
        addPolygon(back, result);
        return;
    }
    outline.insert(outline.end(), back.begin(), back.end());
    addPolygon(outline, result);
}

/// Puts a piece of the stamp at a distance along the contour.
std::vector<SkPoint> placePiece(const SkContour& contour, float start, const SkContour& piece,
                                SkPath1DPathEffect::Style style) {
    constexpr int kPiecesPerEdge = 8;
    const int steps = style == SkPath1DPathEffect::kMorph_Style ? kPiecesPerEdge : 1;
    std::vector<SkPoint> placed;
    SkPoint position;
    SkPoint tangent;
    for (size_t i = 0; i < piece.points().size(); ++i) {
        const SkPoint from = piece.points()[i];
        const SkPoint to = piece.points()[(i + 1) % piece.points().size()];
        for (int step = 0; step < steps; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(steps);
            const SkPoint point{from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t};
            const bool bends = style == SkPath1DPathEffect::kMorph_Style;
            // A bending stamp looks up the contour at each point's own x and lays off only y
            // across it, which is why its edges are cut in 8. The other styles look up the start
            // alone and place the piece rigidly.
            contour.getPosTan(bends ? start + point.x : start, &position, &tangent);
            if (style == SkPath1DPathEffect::kTranslate_Style) {
                tangent = {1, 0};
            }
            const float along = bends ? 0 : point.x;
            placed.push_back({position.x + along * tangent.x - point.y * tangent.y,
                              position.y + along * tangent.y + point.y * tangent.x});
        }
    }
    return placed;
}

}  // namespace

// A value that isn't finite becomes 0; for the advance this makes filterPath answer unchanged.
SkPath1DPathEffect::SkPath1DPathEffect(const SkPath& stamp, float advance, float phase, Style style)
    : stamp_(stamp),
      advance_(std::isfinite(advance) ? advance : 0),
      phase_(std::isfinite(phase) ? phase : 0),
      style_(style) {}

SkPathEffect::Result SkPath1DPathEffect::filterPath(const SkPath& source, float scale,
                                                    SkPath* result) const {
    if (!(advance_ > 0) || stamp_.isEmpty()) {
        return Result::unchanged;
    }
    // A tenth of a pixel: at scale 2 that is 0.05 units.
    const float flatness = 0.1f / std::max(scale, 1e-6f);
    const std::vector<SkContour> stamp = SkFlattenPath(stamp_, flatness);
    result->reset();
    float stamps = 0;
    for (const SkContour& contour : SkFlattenPath(source, flatness)) {
        const float length = contour.length();
        stamps += length / advance_ * static_cast<float>(stamp.size());
        // Tested before this contour draws anything; the negated form also catches NaN. It bounds
        // the loop below too, as the advance stays large enough beside the length to move `at` in
        // float. Earlier contours may already be in the result when this returns.
        if (!(stamps <= kMostStamps)) {
            return Result::unchanged;
        }
        if (!(length > 0)) {
            continue;
        }
        for (const SkContour& piece : stamp) {
            const SkRect box = boundsOf(piece);
            if (style_ == kMorph_Style && isBar(piece, box, advance_)) {
                addBand(contour, box.top, box.bottom, result);
                continue;
            }
            // With phase 13, advance 5 and length 10 the stamps start at -3, 2 and 7; getPosTan
            // continues the contour straight back for the part before 0.
            for (float at = -std::fmod(phase_, advance_); at < length; at += advance_) {
                addPolygon(placePiece(contour, at, piece, style_), result);
            }
        }
    }
    return Result::fill;
}

void SkPath1DPathEffect::write(SkPictureWriter& writer) const {
    writer.writePath(stamp_);
    writer.write(advance_);
    writer.write(phase_);
    writer.write(static_cast<uint32_t>(style_));
}
