/*
 * Converts between the outline that text wraps around, as a path, and plain points. GetWrapPoints
 * reads one point from each segment, and MakeWrapPolygon makes one segment for each corner.
 */
#include "write/filter/story/WrapPolygon.h"

#include "base/Saturate.h"
#include "drawing/model/geometry/Argument.h"
#include "drawing/model/geometry/Segment.h"
#include "drawing/model/geometry/ShapePath.h"

namespace qro_write_filter {

std::vector<std::array<int, 2>> GetWrapPoints(const qro_drawing::ShapePath* polygon) {
    // Fewer than three points enclose no area, so there is no outline to give back.
    if (!polygon || polygon->GetSegmentCount() < 3)
        return {};
    const auto getValue = [](const qro_drawing::Segment& segment, int index) {
        const qro_drawing::Argument* argument =
            index < segment.GetArgumentCount() ? segment.GetArgument(index) : nullptr;
        // Only constant arguments have a number to read here. A missing one or one of another type
        // counts as 0, so the points still match the segments one to one.
        return argument && argument->GetType() == qro_drawing::Argument::VALUE
                   ? static_cast<const qro_drawing::Value*>(argument)->GetValue()
                   : 0;
    };
    std::vector<std::array<int, 2>> points;
    for (int index = 0; index < polygon->GetSegmentCount(); ++index) {
        const qro_drawing::Segment& segment = *polygon->GetSegment(index);
        points.push_back({getValue(segment, 0), getValue(segment, 1)});
    }
    return points;
}

std::shared_ptr<const qro_drawing::ShapePath> MakeWrapPolygon(
    const std::vector<qro_graphics::Point>& corners) {
    using qro_drawing::Segment;
    using qro_drawing::Value;
    if (corners.empty())
        return nullptr;
    auto polygon = std::make_shared<qro_drawing::ShapePath>();
    for (const qro_graphics::Point& corner : corners) {
        // A path has to begin with a move, which sets the point where the first line starts.
        const bool isFirst = polygon->GetSegmentCount() == 0;
        Segment* const line = Segment::Create(isFirst ? Segment::MOVE_TO : Segment::LINE_TO);
        // Coordinates beyond the range of an int end at its limits instead of overflowing.
        line->AddArgument(new Value(qro_base::SaturateToInt(corner.x)),
                          new Value(qro_base::SaturateToInt(corner.y)));
        polygon->AddSegment(line);
    }
    return polygon;
}

}  // namespace qro_write_filter
