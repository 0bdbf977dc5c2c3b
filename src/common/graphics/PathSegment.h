#pragma once

#include "base/Clonable.h"
#include "common/graphics/Point.h"

#include <vector>

namespace qro_graphics {

// One stored step of a path. Curves repeat the point that they start from, so that each segment
// can be evaluated on its own.
class PathSegment : public qro_base::Clonable {
public:
    enum Type : int {
        START = 0,  // opens a new path; holds (0, 0)
        MOVE = 1,
        LINE = 3,
        QUAD = 5,
        CUBIC = 7,
        CLOSE = 13  // holds the start of the figure that it closes
    };

    PathSegment(int type, std::vector<Point> points) : type(type), points(std::move(points)) {}

    PathSegment* Clone() const override { return new PathSegment(*this); }

    int type;
    std::vector<Point> points;
};

}  // namespace qro_graphics
