#pragma once

#include <vector>

#include "platform/standin/skia/SkPath.h"

/// One contour of a path as a chain of short lines, with the length up to each point.
class SkContour {
public:
    SkContour(std::vector<SkPoint> points, bool closed);

    const std::vector<SkPoint>& points() const { return points_; }
    bool isClosed() const { return closed_; }
    float length() const { return lengths_.back(); }

    /// Appends the piece between two distances; with `move`, as a new contour.
    void getSegment(float from, float to, bool move, SkPath* dst) const;
    /// The point at a distance, and the direction (of length 1) in which the contour runs there.
    /// Distances outside the contour continue its end straight on.
    void getPosTan(float distance, SkPoint* position, SkPoint* tangent) const;

private:
    size_t segmentAt(float distance) const;

    std::vector<SkPoint> points_;
    std::vector<float> lengths_;
    bool closed_;
};

/// Cuts a path into contours of lines that stray from the curves by at most `tolerance`.
/// Contours of a single point are kept; closed ones end where they start.
std::vector<SkContour> SkFlattenPath(const SkPath& path, float tolerance);
