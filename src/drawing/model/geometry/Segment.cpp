/*
 * Turns the commands of a shape's path into calls on a graphics path. Draw picks a method by type;
 * most of these make a Reader, which evaluates all arguments at once, checks their number and
 * hands them out in order, with points and offsets mapped into the frame. Where a command draws
 * may depend on where the path stands, so the commands have to be drawn in their order. Angles
 * arrive in VML or DrawingML units and are turned into degrees.
 */
#include "drawing/model/geometry/Segment.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/Path.h"
#include "drawing/model/geometry/GeometryContext.h"

namespace qro_drawing {

using qro_graphics::Path;
using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

constexpr float VML_DEGREE = 65536;
constexpr float DRAWINGML_DEGREE = 60000;
// A smaller part of a turn is lost in rounding, which could make it a whole one.
constexpr float SMALLEST_SWEEP = 0.001f;

float ToDegrees(float radians) {
    return radians * 180 / std::numbers::pi_v<float>;
}

// The angle, in radians, at which an ellipse of that size lies in the direction of the point.
float FindAngle(const Rect& ellipse, Point centre, Point point) {
    const Point direction = point - centre;
    // Each axis is multiplied by the size of the other, which has the same effect as dividing it
    // by its own radius: the ellipse becomes a circle. In a box of 20 by 10, the direction (10,
    // 10) gives atan2(200, 100), about 63 degrees and not 45.
    return std::atan2(ellipse.width * direction.y, ellipse.height * direction.x);
}

// The type is known only at run time but is a template argument of PathCommand, so a table holds
// one maker per type. Offsets count from 0: type 3 takes entry 2, which makes a
// PathCommand<CURVE_TO>. The index isn't checked here, so the caller must check the range.
template <int... OFFSETS>
Segment* NewCommand(int type, std::integer_sequence<int, OFFSETS...>) {
    using Maker = Segment* (*)();
    static constexpr Maker MAKERS[] = {[]() -> Segment* {
        return new PathCommand<static_cast<Segment::SegmentType>(Segment::MOVE_TO + OFFSETS)>;
    }...};
    return MAKERS[type - Segment::MOVE_TO]();
}

}  // namespace

// Reads the arguments of a command in order.
class Segment::Reader {
public:
    // Everything is evaluated up front, so that the checks see each value before anything is
    // drawn. A missing argument counts as 0 and keeps its place.
    Reader(const Segment& segment, const GeometryContext& context) : context_(context) {
        const SegmentType type = segment.GetType();
        for (size_t i = 0; i < segment.arguments_.size(); ++i) {
            const Argument* const argument = segment.arguments_[i].Get();
            values_.push_back(argument ? argument->GetResult(&context, IsHorizontal(type, i)) : 0);
        }
    }

    // Whether there are arguments for one or more groups of that size, and nothing else. Results
    // that are no numbers, of formulas that divide by zero, are as good as missing: one such point
    // would keep the whole path from being drawn.
    bool HoldsGroupsOf(size_t size) const {
        // The test for empty is needed because 0 is a multiple of any size: DoRMove would
        // otherwise read past the end.
        return !values_.empty() && values_.size() % size == 0 &&
               std::ranges::all_of(values_, [](float value) { return std::isfinite(value); });
    }
    bool HoldsOneGroupOf(size_t size) const {
        return values_.size() == size && HoldsGroupsOf(size);
    }
    bool AtEnd() const { return next_ == values_.size(); }

    float ReadNumber() { return values_[next_++]; }
    Point ReadPoint() { return context_.MapPoint(ReadPair()); }
    Point ReadOffset() { return context_.MapOffset(ReadPair()); }

private:
    // The two numbers of a pair lie along the x and the y axis, while angles always count along x.
    static bool IsHorizontal(SegmentType type, size_t index) {
        // An ellipse has groups of centre x, centre y, radius x, radius y, start and sweep. The
        // sweep, at 5, 11 and so on, has an odd place but is an angle. ANGLE_ARC_TO has two radii,
        // start and sweep, which puts the sweep at 3.
        switch (type) {
            case ANGLE_ELLIPSE_TO:
            case ANGLE_ELLIPSE:
                return index % 2 == 0 || index % 6 == 5;
            case ANGLE_ARC_TO:
                return index % 2 == 0 || index == 3;
            default:
                return index % 2 == 0;
        }
    }

    Point ReadPair() {
        const float x = ReadNumber();
        const float y = ReadNumber();
        return {x, y};
    }

    const GeometryContext& context_;
    std::vector<float> values_;
    size_t next_ = 0;
};

Segment* Segment::Create(int type) {
    if (type < MOVE_TO || type > ANGLE_ARC_TO)
        return nullptr;
    return NewCommand(type, std::make_integer_sequence<int, ANGLE_ARC_TO - MOVE_TO + 1>());
}

void Segment::Draw(SegmentType type, Path& path, const GeometryContext& context) const {
    // Without a default, a compiler can warn when a new type has no case here.
    switch (type) {
        case MOVE_TO:
            return DoMove(path, context);
        case LINE_TO:
            return DoLine(path, context);
        case CURVE_TO:
            return DoCurve(path, context);
        case CLOSE:
            path.Close();
            return;
        case END:
        case NO_FILL:
        case NO_STROKE:
            return;
        case R_MOVE_TO:
            return DoRMove(path, context);
        case R_LINE_TO:
            return DoRLine(path, context);
        case R_CURVE_TO:
            return DoRCurve(path, context);
        case ANGLE_ELLIPSE_TO:
            return DoAngleEllipse(path, context, true);
        case ANGLE_ELLIPSE:
            return DoAngleEllipse(path, context, false);
        case ARC_TO:
            return DoArc(path, context, true, false);
        case ARC:
            return DoArc(path, context, false, false);
        case CLOCKWISE_ARC_TO:
            return DoArc(path, context, true, true);
        case CLOCKWISE_ARC:
            return DoArc(path, context, false, true);
        case ELLIPTICAL_QUADRANT_X:
            return DoEllipticalQuadrant(path, context, true);
        case ELLIPTICAL_QUADRANT_Y:
            return DoEllipticalQuadrant(path, context, false);
        case QUADRATIC_BEZIER_TO:
            return DoQuadraticBezier(path, context);
        case CUBIC_BEZIER_TO:
            return DoCubicBezier(path, context);
        case ANGLE_ARC_TO:
            return DoAngleArc(path, context);
    }
}

void Segment::DoMove(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    if (!reader.HoldsOneGroupOf(2))
        return;
    const Point point = reader.ReadPoint();
    path.MoveTo(point.x, point.y);
}

void Segment::DoLine(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    if (!reader.HoldsGroupsOf(2))
        return;
    while (!reader.AtEnd()) {
        const Point point = reader.ReadPoint();
        path.LineTo(point.x, point.y);
    }
}

void Segment::DoCurve(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    // Two control points and an end make six numbers for each curve: 12 arguments draw two curves,
    // 8 draw none.
    if (!reader.HoldsGroupsOf(6))
        return;
    while (!reader.AtEnd()) {
        const Point first = reader.ReadPoint();
        const Point second = reader.ReadPoint();
        const Point end = reader.ReadPoint();
        path.CubicTo(first.x, first.y, second.x, second.y, end.x, end.y);
    }
}

void Segment::DoRMove(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    if (!reader.HoldsGroupsOf(2))
        return;
    // A relative move is a distance, to which the origin of the coordinate space must not be
    // added.
    const Point offset = reader.ReadOffset();
    path.RelativeMoveTo(offset.x, offset.y);
}

void Segment::DoRLine(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    if (!reader.HoldsGroupsOf(2))
        return;
    while (!reader.AtEnd()) {
        const Point offset = reader.ReadOffset();
        path.RelativeLineTo(offset.x, offset.y);
    }
}

void Segment::DoRCurve(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    if (!reader.HoldsGroupsOf(6))
        return;
    while (!reader.AtEnd()) {
        const Point first = reader.ReadOffset();
        const Point second = reader.ReadOffset();
        const Point end = reader.ReadOffset();
        path.RelativeCubicTo(first.x, first.y, second.x, second.y, end.x, end.y);
    }
}

// Each group holds the centre, the radii, the start angle and the sweep, counter-clockwise.
void Segment::DoAngleEllipse(Path& path, const GeometryContext& context,
                             bool startsNewFigure) const {
    Reader reader(*this, context);
    if (!reader.HoldsGroupsOf(6))
        return;
    while (!reader.AtEnd()) {
        const Point centre = reader.ReadPoint();
        const Point radii = reader.ReadOffset();
        // An ellipse without a size ends the command; the groups before it stay drawn.
        if (radii == Point())
            return;
        // A VML sweep of 5898240 is 90 degrees and becomes -90, as a positive sweep is clockwise
        // on the path.
        const float start = -reader.ReadNumber() / VML_DEGREE;
        const float sweep = -reader.ReadNumber() / VML_DEGREE;
        const Rect box(centre.x - radii.x, centre.y - radii.y, 2 * radii.x, 2 * radii.y);
        path.ArcTo(box, start, sweep, startsNewFigure);
    }
}

// Each group holds two corners of the ellipse's box, and two points in whose directions the arc
// starts and ends.
void Segment::DoArc(Path& path, const GeometryContext& context, bool lineToStart,
                    bool clockwise) const {
    Reader reader(*this, context);
    if (!reader.HoldsGroupsOf(8))
        return;
    for (bool isFirst = true; !reader.AtEnd(); isFirst = false) {
        const Point corner = reader.ReadPoint();
        const Point opposite = reader.ReadPoint();
        const Point from = reader.ReadPoint();
        const Point to = reader.ReadPoint();
        const Rect box(corner.x, corner.y, std::fabs(opposite.x - corner.x),
                       std::fabs(opposite.y - corner.y));
        if (box.width == 0 && box.height == 0)
            return;

        const Point centre(box.x + box.width / 2, box.y + box.height / 2);
        const float start = FindAngle(box, centre, from);
        float sweep = ToDegrees(FindAngle(box, centre, to) - start);
        // Both angles lie between -180 and 180, so their difference may go the wrong way round.
        // From 170 to -170 it is -340, which becomes 20 for a clockwise arc and stays as it is for
        // the other kind. Equal directions leave a sweep of 0.
        if (clockwise && sweep < 0)
            sweep += 360;
        else if (!clockwise && sweep > 0)
            sweep -= 360;

        if (isFirst && lineToStart)
            path.LineTo(from.x, from.y);
        else if (isFirst)
            path.MoveTo(from.x, from.y);
        // The start is still in radians here, while the sweep is already in degrees.
        path.ArcTo(box, ToDegrees(start), sweep, false);
    }
}

// Each point ends a quarter of an ellipse, which leaves the point before it along one axis and
// arrives along the other.
void Segment::DoEllipticalQuadrant(Path& path, const GeometryContext& context,
                                   bool horizontalFirst) const {
    Reader reader(*this, context);
    if (!reader.HoldsGroupsOf(2))
        return;
    // The axis changes with each point, so a quadrant leaves along the axis on which the one
    // before it arrived.
    for (; !reader.AtEnd(); horizontalFirst = !horizontalFirst) {
        const Point to = reader.ReadPoint();
        Point from;
        path.GetLastPoint(from);
        const Point radii(std::fabs(to.x - from.x), std::fabs(to.y - from.y));
        if (radii == Point())
            return;

        // A quadrant that leaves horizontally has its centre straight above or below its start.
        // From (0, 0) to (10, 5) the centre is (0, 5) and the radii are (10, 5); the angles are
        // -90 and 0, so the sweep is 90.
        const Point centre = horizontalFirst ? Point(from.x, to.y) : Point(to.x, from.y);
        const Rect box(centre.x - radii.x, centre.y - radii.y, 2 * radii.x, 2 * radii.y);
        const float start = FindAngle(box, centre, from);
        float sweep = ToDegrees(FindAngle(box, centre, to) - start);
        // A quarter of an ellipse takes the short way, so a larger difference is turned round:
        // from 180 to -90 it is -270, which becomes 90.
        if (sweep > 180)
            sweep -= 360;
        else if (sweep < -180)
            sweep += 360;
        path.ArcTo(box, ToDegrees(start), sweep, false);
    }
}

void Segment::DoQuadraticBezier(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    // A single pair would pass the check for groups of 2, but the second ReadPoint would then read
    // past the end.
    if (!reader.HoldsGroupsOf(2) || GetArgumentCount() < 4)
        return;
    const Point control = reader.ReadPoint();
    const Point end = reader.ReadPoint();
    path.QuadTo(control.x, control.y, end.x, end.y);
}

void Segment::DoCubicBezier(Path& path, const GeometryContext& context) const {
    // Exactly one curve, while DoCurve takes several. Whether the values are finite is checked
    // there.
    if (GetArgumentCount() == 6)
        DoCurve(path, context);
}

// An arc from the current point, which lies on the ellipse at the start angle. It is built where
// the ellipse's box starts at the origin, and then moved.
void Segment::DoAngleArc(Path& path, const GeometryContext& context) const {
    Reader reader(*this, context);
    if (!reader.HoldsOneGroupOf(4))
        return;
    // The radii are read as plain numbers and not as an offset, because the arc is built in the
    // units of the coordinate space and its points are mapped afterwards.
    const float rx = reader.ReadNumber();
    const float ry = reader.ReadNumber();
    float start = reader.ReadNumber() / DRAWINGML_DEGREE;
    const float sweep = reader.ReadNumber() / DRAWINGML_DEGREE;
    if ((rx == 0 && ry == 0) || std::fabs(sweep) < SMALLEST_SWEEP)
        return;

    // Arcs are built clockwise: one that turns the other way starts at its far end.
    const bool backwards = sweep < 0;
    // A start of 90 with a sweep of -90 becomes an arc from 0 over 90 degrees, whose points are
    // reversed below.
    if (backwards)
        start += sweep;
    // A whole turn is passed on as 0. Tiny sweeps have returned above, so 0 can't stand for an arc
    // without length.
    const float extent = std::fabs(sweep) == 360 ? 0 : std::fabs(sweep);
    const Rect box(0, 0, rx == 0 ? 2 : 2 * rx, ry == 0 ? 2 : 2 * ry);
    std::vector<Point> points = qro_graphics::GraphicsUtil::CreateBezierFromArc(box, start, extent);
    for (Point& point : points)
        point = context.MapPoint(point);
    // Read from the back, a chain of cubic curves has the same outline in the other direction.
    // This has to come before the shift, which takes the first point for the start.
    if (backwards)
        std::reverse(points.begin(), points.end());

    Point current;
    path.GetLastPoint(current);
    // Brings the start of the arc to the current point, which also cancels any origin that
    // MapPoint has added.
    const Point shift = current - points.front();
    // Point 0 is where the path already stands, and each curve takes three more: 7 points give
    // curves at 1 and 4.
    for (size_t i = 1; i + 2 < points.size(); i += 3) {
        const Point first = points[i] + shift;
        const Point second = points[i + 1] + shift;
        const Point end = points[i + 2] + shift;
        path.CubicTo(first.x, first.y, second.x, second.y, end.x, end.y);
    }
}

}  // namespace qro_drawing
