/*
 * Stores the outline of a shape as properties, either as a preset with its adjust values or as the
 * path that is drawn. WriteOutline picks the way by IsPreset. For a path, WriteDrawnOutline finds
 * the scale, OutlineArrays gathers the points and commands of the figures, and both arrays go out
 * with the box in whose units they are. The answered type belongs to these properties: a preset
 * keeps its own, a path gives CUSTOM, and a shape of which nothing is drawn becomes RECT with no
 * geometry set.
 */
#include "drawing/filter/officeart/write/ShapeOutlineWriter.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/Saturate.h"
#include "drawing/filter/AdjustValueConverter.h"
#include "drawing/filter/DrawnOutline.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/model/AutoShape.h"

namespace qro_drawing_filter {

using qro_base::ByteWriter;
using qro_drawing::AutoShape;
using qro_drawing::ShapeValue;
using qro_graphics::PathSegment;
using qro_graphics::Point;
using Id = OfficeArtId;

namespace {

// The points of an outline, and the commands that join them.
class OutlineArrays {
public:
    explicit OutlineArrays(float scale) : scale_(scale) {}

    // Each figure gets an END of its own, which also keeps its last line from being counted
    // together with the first one of the next figure.
    void Add(const DrawnFigure& figure) {
        for (const PathSegment* segment : figure.path->GetSegments())
            Add(*segment);
        // These marks come before END, as they hold for the figure that it closes.
        if (!figure.isFilled)
            commands_.push_back(NO_FILL);
        if (!figure.isStroked)
            commands_.push_back(NO_STROKE);
        commands_.push_back(END);
    }
    bool IsEmpty() const { return points_.empty(); }

    void Write(OfficeArtProperties& properties) const {
        // Two coordinates of 4 bytes each, which has to match what the loop writes. Three points
        // make 6 + 3 * 8 = 30 bytes with the header.
        constexpr uint16_t POINT_SIZE = 8;
        ByteWriter points = BeginArray(points_.size(), POINT_SIZE);
        for (const Point& point : points_) {
            points.WriteInt32(ToUnits(point.x));
            points.WriteInt32(ToUnits(point.y));
        }
        properties.SetData(Id::P_VERTICES, points.TakeBytes());
        ByteWriter commands = BeginArray(commands_.size(), sizeof(uint16_t));
        for (const uint16_t command : commands_)
            commands.WriteUInt16(command);
        properties.SetData(Id::P_SEGMENT_INFO, commands.TakeBytes());
    }
    // The edges of the box go through here too, which keeps them in the same units as the points.
    // A length that 32 bits can't hold is clamped.
    int32_t ToUnits(float length) const {
        return qro_base::SaturateToInt(std::round(length * scale_));
    }

private:
    // The low bits of the first four count the repetitions.
    enum Command : uint16_t {
        LINE = 0x0000,
        CURVE = 0x2000,
        MOVE = 0x4000,
        CLOSE = 0x6001,
        END = 0x8000,
        NO_FILL = 0xAA00,
        NO_STROKE = 0xAB00,
    };

    static ByteWriter BeginArray(size_t count, uint16_t elementSize) {
        ByteWriter writer;
        writer.WriteUInt16(static_cast<uint16_t>(count));
        writer.WriteUInt16(static_cast<uint16_t>(count));
        writer.WriteUInt16(elementSize);
        return writer;
    }

    void Add(const PathSegment& segment) {
        const std::vector<Point>& points = segment.points;
        switch (segment.type) {
            case PathSegment::MOVE:
                Add(MOVE, {points[0]});
                break;
            case PathSegment::LINE:
                Add(LINE, {points.back()});
                break;
            case PathSegment::QUAD: {
                // The same curve with two points that pull at it.
                const auto pull = [&](const Point& end) {
                    return Point(end.x + (points[1].x - end.x) * 2 / 3,
                                 end.y + (points[1].y - end.y) * 2 / 3);
                };
                // The curve starts where the command before it ended, so points[0] only helps to
                // find the first pull and isn't stored. With x at 0, 30 and 60 the pulls are at 20
                // and 40.
                Add(CURVE, {pull(points[0]), pull(points[2]), points[2]});
                break;
            }
            case PathSegment::CUBIC:
                Add(CURVE, {points[1], points[2], points[3]});
                break;
            case PathSegment::CLOSE:
                commands_.push_back(CLOSE);
                break;
            default:
                break;
        }
    }

    // Points and commands have to stay in step, so a command whose points don't fit is left out
    // along with them.
    void Add(Command command, std::initializer_list<Point> points) {
        // An array counts its elements in 16 bits. Some commands are left to end the figure.
        constexpr size_t MOST = std::numeric_limits<uint16_t>::max() - 16;
        constexpr uint16_t MOST_REPETITIONS = 0x1FFF;
        if (points_.size() + points.size() > MOST || commands_.size() > MOST)
            return;
        points_.insert(points_.end(), points);
        // A run of lines or curves is one command with a count: three lines give 0x0001, 0x0002
        // and at last 0x0003. The lower bound keeps other commands from being counted up. The
        // upper one stops at 0x1FFF, as one more would carry into the bits of the command and turn
        // a line into a curve; the next line then starts a new command. Moves are never joined and
        // hold no count.
        const bool isRepeated = command != MOVE && !commands_.empty() &&
                                commands_.back() >= (command | 1) &&
                                commands_.back() < (command | MOST_REPETITIONS);
        if (isRepeated)
            ++commands_.back();
        else
            commands_.push_back(command == MOVE ? MOVE : command | 1);
    }

    float scale_;
    std::vector<Point> points_;
    std::vector<uint16_t> commands_;
};

// False when nothing is drawn.
bool WriteDrawnOutline(const AutoShape& shape, OfficeArtProperties& properties) {
    constexpr float FINE = 21600;
    constexpr int COMPLEX_PATH = 4;
    // May be filled, stroked and made solid.
    constexpr int USUAL_FLAGS = 0x00190019;
    const std::optional<DrawnOutline> outline = DrawOutline(shape);
    if (!outline)
        return false;
    // Files hold whole numbers, of which a small space has too few.
    const float size = std::max(outline->space.width, outline->space.height);
    // A space of 100 by 50 gets the scale 216, which makes its box 21600 by 10800. One that is
    // 30000 wide keeps its units, and so does an empty one, by which nothing can be divided.
    OutlineArrays arrays(size > 0 && size < FINE ? FINE / size : 1);
    for (const DrawnFigure& figure : outline->figures)
        arrays.Add(figure);
    // Nothing has been set up to here, so a false answer leaves the properties as they were.
    if (arrays.IsEmpty())
        return false;
    properties.Set(Id::GEO_LEFT, 0);
    properties.Set(Id::GEO_TOP, 0);
    // A straight line can have no width or no height; the minimum of 1 keeps its box from being
    // empty.
    properties.Set(Id::GEO_RIGHT, std::max(arrays.ToUnits(outline->space.width), 1));
    properties.Set(Id::GEO_BOTTOM, std::max(arrays.ToUnits(outline->space.height), 1));
    properties.Set(Id::SHAPE_PATH, COMPLEX_PATH);
    arrays.Write(properties);
    properties.Set(Id::GEOMETRY_FLAGS, USUAL_FLAGS);
    return true;
}

// Tells whether the type and the adjust values are enough to describe the outline. The last case
// relies on the order of the types: those behind TEXT_BOX are drawn instead.
bool IsPreset(const AutoShape& shape) {
    switch (const ShapeValue::ShapeType type = shape.GetShapeType()) {
        case ShapeValue::CUSTOM:
            return false;
        case ShapeValue::PICTURE_FRAME:
        case ShapeValue::HOST_CONTROL:
        case ShapeValue::TEXT_BOX:
            return true;
        default:
            return type <= ShapeValue::TEXT_BOX &&
                   (shape.IsVML() || AdjustValueConverter::HasCounterpart(shape));
    }
}

// Files have room for ten.
void WriteAdjustValues(const AutoShape& shape, OfficeArtProperties& properties) {
    const std::optional<qro_drawing::AdjustValue> values =
        AdjustValueConverter::GetToVmlAdjustValue(shape);
    if (!values)
        return;
    // Relies on the ten ids following one another. Of twelve values the last two are dropped.
    auto id = static_cast<int>(Id::ADJUST_VALUE);
    for (const int value : values->GetValues()) {
        if (id <= static_cast<int>(Id::ADJUST_10_VALUE))
            properties.Set(static_cast<Id>(id++), value);
    }
}

}  // namespace

ShapeValue::ShapeType WriteOutline(const AutoShape& shape, OfficeArtProperties& properties) {
    if (IsPreset(shape)) {
        WriteAdjustValues(shape, properties);
        return shape.GetShapeType();
    }
    return WriteDrawnOutline(shape, properties) ? ShapeValue::CUSTOM : ShapeValue::RECT;
}

}  // namespace qro_drawing_filter
