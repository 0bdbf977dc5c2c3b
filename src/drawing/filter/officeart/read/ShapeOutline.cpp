/*
 * Builds the geometry of a shape from its vertices, segment words and adjust values. ReadOutline
 * is the way in and branches on the type. A CUSTOM shape gets a path that PathBuilder draws by
 * handing the vertices out to the segments in order. Any other type keeps its preset outline,
 * unless the shape brings vertices and a coordinate space with extent; then the preset is copied,
 * its constants are replaced, and the shape becomes CUSTOM. Both branches measure their points in
 * the space that ReadSpace gives.
 */
#include "drawing/filter/officeart/read/ShapeOutline.h"

#include <algorithm>
#include <memory>

#include "base/Saturate.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/read/OfficeArtArray.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryFactory.h"
#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing_filter {

using qro_drawing::AutoShape;
using qro_drawing::CoordinateSpace;
using qro_drawing::Formula;
using qro_drawing::GeometryProperties;
using qro_drawing::Segment;
using qro_drawing::ShapePath;
using qro_drawing::ShapeValue;
using qro_drawing::Value;
using Id = OfficeArtId;

namespace {

// These are the values of the top three bits of a segment word, so their order is fixed by the
// file. Kinds that PathBuilder has no case for draw nothing.
enum SegmentKind : int { LINES, CURVES, MOVE, CLOSE, END, ESCAPE, CLIENT_ESCAPE, INVALID };

// Commands by their escape codes, and how many points each of them takes. A count in a file is one
// of points.
struct EscapeCommand {
    Segment::SegmentType type;
    size_t points;
};
// The index is the escape code, so an entry can't be moved or left out without shifting the
// meaning of those behind it. Code 4, for example, is ARC with four points.
constexpr EscapeCommand ESCAPES[] = {
    {Segment::END, 0},  // extension: nothing to draw
    {Segment::ANGLE_ELLIPSE_TO, 3},
    {Segment::ANGLE_ELLIPSE, 3},
    {Segment::ARC_TO, 4},
    {Segment::ARC, 4},
    {Segment::CLOCKWISE_ARC_TO, 4},
    {Segment::CLOCKWISE_ARC, 4},
    {Segment::ELLIPTICAL_QUADRANT_X, 1},
    {Segment::ELLIPTICAL_QUADRANT_Y, 1},
    {Segment::QUADRATIC_BEZIER_TO, 2},
    {Segment::NO_FILL, 0},
    {Segment::NO_STROKE, 0},
};

// Files store the four edges, while the model wants a corner and an extent. Each edge that is
// missing has its own standard, so a left edge of 600 alone gives a width of 21600 - 600 = 21000.
CoordinateSpace ReadSpace(const OfficeArtProperties& properties) {
    constexpr int32_t SIZE = 21600;
    const auto read = [&](Id id, int32_t standard) {
        return static_cast<float>(properties.Get(id).value_or(standard));
    };
    const float left = read(Id::GEO_LEFT, 0);
    const float top = read(Id::GEO_TOP, 0);
    return {left, top, read(Id::GEO_RIGHT, SIZE) - left, read(Id::GEO_BOTTOM, SIZE) - top};
}

// Joins the vertices as the segments say.
class PathBuilder {
public:
    PathBuilder(std::vector<OfficeArtPoint> vertices, ShapePath& path)
        : vertices_(std::move(vertices)), path_(path) {}

    // Answers false when the vertices don't suffice.
    bool Add(uint16_t segment) {
        // The kind sits in the upper three bits and the count in the lower thirteen. The word
        // 0x2003 gives kind 1 and count 3: three curves, which take nine vertices.
        const int kind = segment >> 13;
        const size_t count = segment & 0x1FFF;
        switch (kind) {
            case LINES:
                return AddAll(Segment::LINE_TO, 1, count);
            case CURVES:
                return AddAll(Segment::CURVE_TO, 3, count);
            case MOVE:
                return AddAll(Segment::MOVE_TO, 1, count);
            case CLOSE:
                return Add(Segment::CLOSE, 0);
            case END:
                return Add(Segment::END, 0);
            case ESCAPE:
                // An escape splits its thirteen bits again, into a code of five bits and a number
                // of points of eight. The word 0xA604 has kind 5, code 6 and four points, which is
                // one CLOCKWISE_ARC.
                return AddEscape(count >> 8, count & 0xFF);
            default:
                // An unknown kind isn't an error. The builder goes on, so that the segments behind
                // it are still drawn.
                return true;
        }
    }

private:
    bool AddAll(Segment::SegmentType type, size_t points, size_t count) {
        // None stands for one.
        for (size_t i = 0; i < std::max<size_t>(count, 1); ++i) {
            if (!Add(type, points))
                return false;
        }
        return true;
    }

    // Codes that aren't in the table tell editors how to treat a point.
    bool AddEscape(size_t code, size_t points) {
        if (code == 0 || code >= std::size(ESCAPES)) {
            // The points are passed over though nothing is drawn, because the next command would
            // otherwise take vertices that belong to this one.
            next_ += points;
            return next_ <= vertices_.size();
        }
        const EscapeCommand& command = ESCAPES[code];
        // Commands without points are added once, whatever number the word holds. They must leave
        // here, since the division below would be one by zero.
        if (command.points == 0)
            return Add(command.type, 0);
        // Quadrants turn by turns, so that they must stay together.
        if (command.points == 1)
            return Add(command.type, std::max<size_t>(points, 1));
        // The word counts points and AddAll counts commands: eight points for ARC make 8 / 4 = 2
        // arcs.
        return AddAll(command.type, command.points, points / command.points);
    }

    bool Add(Segment::SegmentType type, size_t points) {
        // Tested before a segment is made, so a command is added with all its points or not at
        // all. The minimum keeps the unsigned difference from wrapping when an escape has moved
        // next_ beyond the last vertex.
        if (points > vertices_.size() - std::min(next_, vertices_.size()))
            return false;
        std::unique_ptr<Segment> command(Segment::Create(type));
        for (size_t i = 0; i < points; ++i, ++next_)
            command->AddArgument(new Value(vertices_[next_].x), new Value(vertices_[next_].y));
        path_.AddSegment(command.release());
        return true;
    }

    const std::vector<OfficeArtPoint> vertices_;
    size_t next_ = 0;
    ShapePath& path_;
};

void ReadOwnOutline(const OfficeArtProperties& properties, AutoShape& shape) {
    if (!properties.Has(Id::P_VERTICES) && !properties.Has(Id::SHAPE_PATH))
        return;
    auto* const path = new ShapePath;
    // The geometry holds the path from here on, and it is filled through the pointer afterwards.
    // When the segments run out of vertices, the part drawn until then stays in the shape.
    shape.GetGeometry()->SetShapePath(path);
    path->SetCoordinateSpace(new CoordinateSpace(ReadSpace(properties)));
    PathBuilder builder(ReadPoints(properties.GetData(Id::P_VERTICES)), *path);
    OfficeArtArray segments(properties.GetData(Id::P_SEGMENT_INFO));
    for (size_t i = 0; i < segments.GetCount(); ++i) {
        if (!builder.Add(segments.Read().ReadUInt16()))
            return;
    }
}

void CopyFormulas(const GeometryProperties& from, GeometryProperties& to) {
    if (!from.GetFormulas())
        return;
    for (const Formula* formula : *from.GetFormulas()) {
        // A missing formula is handed on as null and not skipped, so that the formulas behind it
        // keep their positions in the list.
        std::unique_ptr<Formula> copy(formula ? Formula::Create(formula->GetType(), true)
                                              : nullptr);
        for (int i = 0; copy && i < formula->GetArgumentCount(); ++i)
            copy->AddArgument(formula->GetArgument(i)->Clone());
        to.AddFormula(copy.release());
    }
}

// The vertices take the places of the constants in the preset outline, which becomes the shape's
// own.
void MovePresetPoints(const OfficeArtProperties& properties, AutoShape& shape) {
    const std::vector<OfficeArtPoint> vertices = ReadPoints(properties.GetData(Id::P_VERTICES));
    // Looked up while the shape still has its preset type, because that type is the key and is
    // overwritten below.
    const std::shared_ptr<GeometryProperties> preset =
        qro_drawing::GeometryFactory::GetInstance()->Get(shape.GetShapeType(), true);
    const CoordinateSpace space = ReadSpace(properties);
    // Some programs write the outline of every preset, with formulas for its points and no room to
    // measure them in.
    const bool hasExtent = space.GetRect().width != 0 && space.GetRect().height != 0;
    // All conditions are tested before the first change, so a shape that fails one keeps its
    // preset type and outline untouched.
    if (vertices.empty() || !preset || !hasExtent)
        return;
    shape.SetShapeType(ShapeValue::CUSTOM);
    shape.InitGeometryProperties(true, false);
    GeometryProperties& own = *shape.GetGeometry();
    CopyFormulas(*preset, own);

    // One position runs through all paths of the preset. The second path goes on with the vertex
    // after the last one that the first path used.
    auto vertex = vertices.begin();
    for (int index = 0; index < preset->GetShapePathCount(); ++index) {
        // The values are written into a copy, since the preset is held by a shared pointer and may
        // be in use for other shapes.
        auto* const path = new ShapePath(*preset->GetShapePath(index));
        own.SetShapePath(path);
        path->SetCoordinateSpace(new CoordinateSpace(space));
        for (int i = 0; i < path->GetSegmentCount(); ++i) {
            const Segment& command = *path->GetSegment(i);
            for (int k = 0; k < command.GetArgumentCount(); ++k) {
                qro_drawing::Argument* const argument = command.GetArgument(k);
                // Arguments that are formulas stay formulas. Once the vertices are used up, the
                // remaining constants keep the preset's values.
                if (vertex == vertices.end() || argument->GetType() != qro_drawing::Argument::VALUE)
                    continue;
                const bool isHorizontal = k % 2 == 0;
                static_cast<Value*>(argument)->SetValue(isHorizontal ? vertex->x : vertex->y);
                if (!isHorizontal)
                    ++vertex;
            }
        }
    }
}

// Values beyond those of the preset have no meaning.
void ReadAdjustValues(const OfficeArtProperties& properties, AutoShape& shape) {
    constexpr int64_t ROUND_RECT_SCALE = 100000;
    constexpr int64_t SIZE = 21600;
    qro_drawing::AdjustValue* const adjustValue = shape.GetAdjustValue();
    if (!adjustValue)
        return;
    // Starts from the values that the shape has, so that those the file leaves out remain as they
    // are.
    std::vector<int> values = adjustValue->GetValues();
    for (size_t i = 0; i < values.size(); ++i) {
        // The ids of the adjust values follow each other, so the index is added to the first. The
        // loop ends at the tenth even when the preset has more.
        const auto id = static_cast<Id>(static_cast<size_t>(Id::ADJUST_VALUE) + i);
        if (id > Id::ADJUST_10_VALUE)
            break;
        if (const std::optional<int32_t> value = properties.Get(id))
            values[i] = *value;
    }
    // The file measures the corner in parts of 21600 and the model in parts of 100000: 5400
    // becomes 5400 * 100000 / 21600 = 25000. Only a value from the file is converted, since the
    // one already in the shape has the model's scale. The product is formed in 64 bits, where it
    // can't overflow.
    if (shape.GetShapeType() == ShapeValue::ROUND_RECT && properties.Has(Id::ADJUST_VALUE) &&
        !values.empty())
        values[0] =
            qro_base::SaturateToInt(static_cast<double>(values[0] * ROUND_RECT_SCALE / SIZE));
    adjustValue->SetValues(std::move(values));
}

}  // namespace

void ReadOutline(const OfficeArtProperties& properties, AutoShape& shape) {
    // This has to come first: the test for a round rectangle needs the preset type, which
    // MovePresetPoints may turn into CUSTOM.
    ReadAdjustValues(properties, shape);
    if (shape.GetShapeType() == ShapeValue::CUSTOM)
        ReadOwnOutline(properties, shape);
    else
        MovePresetPoints(properties, shape);
}

}  // namespace qro_drawing_filter
