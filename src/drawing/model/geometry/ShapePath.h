#pragma once

#include <vector>

#include "base/ClonedPointer.h"
#include "drawing/model/geometry/CoordinateSpace.h"
#include "drawing/model/geometry/Segment.h"

namespace qro_drawing {

// An outline: commands that are drawn in order, in groups that end with an End. Also polygons that
// text wraps around, and ink. A copy shares nothing with its source.
class ShapePath {
public:
    // Null for a path that counts in the units of the shape. Adopts the space.
    const CoordinateSpace* GetCoordinateSpace() const { return coordinateSpace_.Get(); }
    void SetCoordinateSpace(CoordinateSpace* space) { coordinateSpace_.Reset(space); }

    // Adopts the command.
    void AddSegment(Segment* segment) { segments_.emplace_back(segment); }
    int GetSegmentCount() const { return static_cast<int>(segments_.size()); }
    Segment* GetSegment(int index) const { return segments_.at(index).Get(); }

private:
    qro_base::ClonedPointer<CoordinateSpace> coordinateSpace_;
    std::vector<qro_base::ClonedPointer<Segment>> segments_;
};

}  // namespace qro_drawing
