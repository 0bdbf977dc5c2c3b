/*
 * Describes positions, scrolling, rectangles and ranges for the host. Bounds and RangeEdges are
 * built from engine types and convert them on construction, so the tuples can copy plain members.
 */
#pragma once

#include <algorithm>
#include <optional>

#include "base/Saturate.h"
#include "common/Position.h"
#include "common/ScrollInfo.h"
#include "common/graphics/Rect.h"
#include "platform/jni/HostRecord.h"
#include "write/ctrl/story/Range.h"

namespace qro_ni {

inline constexpr std::tuple POSITION_FIELDS = {
    field("x", &qro_common::Position::x),
    field("y", &qro_common::Position::y),
};

inline constexpr std::tuple SCROLL_FIELDS = {
    field("vPosRatio", &qro_common::ScrollInfo::verticalPosition),
    field("vSizeRatio", &qro_common::ScrollInfo::verticalSize),
    field("hPosRatio", &qro_common::ScrollInfo::horizontalPosition),
    field("hSizeRatio", &qro_common::ScrollInfo::horizontalSize),
};

// A rectangle as the host has it.
struct Bounds {
    // Not explicit, so a Rect can be passed where Bounds is wanted. The host wants edges, not
    // sizes: x 10 and width 30 give left 10 and right 40. Values beyond the range of int stop at
    // its limits.
    Bounds(const qro_graphics::Rect& rectangle)
        : left(qro_base::SaturateToInt(rectangle.x)),
          top(qro_base::SaturateToInt(rectangle.y)),
          right(qro_base::SaturateToInt(rectangle.x + rectangle.width)),
          bottom(qro_base::SaturateToInt(rectangle.y + rectangle.height)) {}

    int left;
    int top;
    int right;
    int bottom;
};

inline constexpr std::tuple BOUNDS_FIELDS = {
    field("left", &Bounds::left),
    field("top", &Bounds::top),
    field("right", &Bounds::right),
    field("bottom", &Bounds::bottom),
};

// The positions of a range, the smaller one first.
struct RangeEdges {
    // Takes the ends in either order: 9 and 4 give start 4 and end 9.
    RangeEdges(int first, int second)
        : start(std::min(first, second)), end(std::max(first, second)) {}
    // Also implicit, and a range selected backwards is put in order here.
    RangeEdges(const qro_write_ctrl::Range& range) : RangeEdges(range.start, range.end) {}

    bool valid = true;
    int start;
    int end;
};

inline constexpr std::tuple RANGE_FIELDS = {
    field("mValid", &RangeEdges::valid),
    field("mStart", &RangeEdges::start),
    field("mEnd", &RangeEdges::end),
};

// Leaves the positions of the host's range.
struct NoRange {
    // The default is all it carries, so WriteRange can pass empty braces.
    bool valid = false;
};

inline constexpr std::tuple NO_RANGE_FIELDS = {field("mValid", &NoRange::valid)};

}  // namespace qro_ni
