/*
 * Builds paths for polygons, curves and arcs from points, in whatever units those points have.
 * GdiPathOf relies on GdiArc::addTo, which either starts a figure or joins the one already begun.
 */
#include "platform/standin/metafile/GdiFigures.h"

#include <cmath>
#include <numbers>

SkPath GdiPolygon(std::span<const SkPoint> points, bool isClosed) {
    SkPath path;
    for (const SkPoint& point : points) {
        if (path.isEmpty()) {
            path.moveTo(point.x, point.y);
        } else {
            path.lineTo(point.x, point.y);
        }
    }
    if (isClosed) {
        path.close();
    }
    return path;
}

SkPath GdiCurves(std::span<const SkPoint> points) {
    SkPath path;
    if (!points.empty()) {
        path.moveTo(points[0].x, points[0].y);
    }
    // Each curve takes three more points; one or two left over are dropped. Of six points, 4 and 5
    // go unused.
    for (size_t i = 1; i + 2 < points.size(); i += 3) {
        path.cubicTo(points[i].x, points[i].y, points[i + 1].x, points[i + 1].y, points[i + 2].x,
                     points[i + 2].y);
    }
    return path;
}

void GdiArc::addTo(SkPath* path, bool startsFigure) const {
    const SkRect oval = frame.sorted();
    const SkPoint center{(oval.left + oval.right) / 2, (oval.top + oval.bottom) / 2};
    // On the circle that the ellipse is a squeezed picture of.
    const auto angleOf = [&](SkPoint point) {
        // Multiplying crosswise undoes the squeeze without dividing by a side that may be zero. In
        // an oval of 200 by 100, a point 100 right and 50 below the centre is at 45 degrees.
        return std::atan2((point.y - center.y) * oval.width(),
                          (point.x - center.x) * oval.height()) *
               180 / std::numbers::pi_v<float>;
    };
    const float from = angleOf(start);
    float sweep = angleOf(end) - from;
    // From 170 to -170 is -340, which clockwise becomes 20. Equal angles give 360, not 0.
    if (isClockwise) {
        sweep += sweep <= 0 ? 360 : 0;
    } else {
        sweep -= sweep >= 0 ? 360 : 0;
    }
    path->arcTo(oval, from, sweep, startsFigure);
}

SkPath GdiPathOf(const GdiArc& arc, GdiArcKind kind) {
    SkPath path;
    if (kind == GdiArcKind::pie) {
        path.moveTo((arc.frame.left + arc.frame.right) / 2, (arc.frame.top + arc.frame.bottom) / 2);
    }
    // A pie goes on from its centre, so a line leads to the arc and closing leads back.
    arc.addTo(&path, kind != GdiArcKind::pie);
    if (kind != GdiArcKind::arc) {
        path.close();
    }
    return path;
}
