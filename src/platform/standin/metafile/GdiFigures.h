#pragma once

#include <span>

#include "platform/standin/skia/SkPath.h"

/// The figures of metafiles as paths.

struct GdiArc {
    SkRect frame;
    /// The arc runs from the ray through one point to that through the other.
    SkPoint start;
    SkPoint end;
    bool isClockwise = false;

    /// Joined by a line to what the path has, unless the arc starts a figure of its own.
    void addTo(SkPath* path, bool startsFigure) const;
};

enum class GdiArcKind { arc, chord, pie };

SkPath GdiPolygon(std::span<const SkPoint> points, bool isClosed);
/// Three points for each curve, after the one where the first begins.
SkPath GdiCurves(std::span<const SkPoint> points);
SkPath GdiPathOf(const GdiArc& arc, GdiArcKind kind);
