/*
 * Opens a shape for each VML shape element and gives it its place, paint and outline. Most
 * handlers go the same way: OpenAutoShape pushes the shape and reads the common attributes, the
 * paint goes to the last entry of work_.shapes, and SetOutline prepares the geometry that paths
 * and adjust values are then added to. Shape types are kept by id in shapeTypes_ and copied into a
 * shape that refers to them, so a definition counts only for shapes after it. Handlers for child
 * elements, such as formulas and locks, change the shape that is open at that moment.
 */
#include "drawing/filter/vml/VMLHandler.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "drawing/filter/Watermark.h"
#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/filter/vml/VMLColors.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLGeometry.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/VMLPathReader.h"

namespace qro_drawing_filter {

using qro_drawing::AdjustValue;
using qro_drawing::AutoShape;
using qro_drawing::CoordinateSpace;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_xml::XMLAttribute;

namespace {

// The lines of shapes that don't say how wide they are.
constexpr float SHAPE_LINE_WIDTH = 15;
// For rectangles, ovals, polylines, arcs and curves. StartShape and StartLine use the width above.
constexpr float PLAIN_LINE_WIDTH = 20;

// The type of a shape that is none of the presets.
constexpr std::u16string_view OWN_OUTLINE = u"100";

// The number of a type that files may name; others have no outline.
ShapeValue::ShapeType ReadShapeType(const std::u16string& text) {
    // The number is cast as it stands, so the values of ShapeType must remain those that files
    // use. There are two ranges with a gap between them, and CUSTOM itself lies outside both.
    const int type = ReadInteger(text);
    const bool isKnown = (type > ShapeValue::CUSTOM && type <= ShapeValue::TEXT_BOX) ||
                         (type >= ShapeValue::SNIP1_RECT && type <= ShapeValue::CHART_PLUS);
    return isKnown ? static_cast<ShapeValue::ShapeType>(type) : ShapeValue::CUSTOM;
}

void SetOutline(ShapeValue::ShapeType type, AutoShape& shape) {
    // The type comes first, then the geometry. Paths and adjust values belong after this call,
    // since they build on both.
    shape.SetShapeType(type);
    shape.InitGeometryProperties(true, false);
}

// A preset has as many values as it needs. Those that the text leaves out are its own.
void SetAdjustValues(std::vector<int> values, AutoShape& shape) {
    // Depends on the type of the shape, so SetOutline has to run first. The preset decides the
    // number of values: if it has 5400 and 10800, a text with only 7000 gives 7000 and 10800, and
    // a third value in the text would be dropped.
    if (const AdjustValue* defaults = shape.GetAdjustValue()) {
        std::vector<int> merged = defaults->GetValues();
        for (size_t i = 0; i < std::min(values.size(), merged.size()); ++i) {
            if (values[i] != DEFAULT_ADJUST_VALUE)
                merged[i] = values[i];
        }
        values = std::move(merged);
    } else if (shape.GetShapeType() != ShapeValue::CUSTOM) {
        // A preset without adjust values has no use for those in the text. A custom shape takes
        // them all as they are.
        return;
    }
    // A new object, so the defaults that were read above are not changed in place. The shape gets
    // the pointer first, and the values are filled in through it.
    auto* adjustValue = new AdjustValue;
    shape.SetAdjustValue(adjustValue);
    adjustValue->SetValues(std::move(values));
}

// Of a rounded rectangle. Its corners are counted in other parts than those of all shapes.
int ToArcSize(int value) {
    constexpr float SHAPE_SPACE = 21600;
    // From 21600ths to parts of WHOLE: 10800 becomes half of WHOLE, 3600 a sixth. Results too
    // large for an int are held at its limit.
    return qro_base::SaturateToInt(std::round(static_cast<float>(value) * WHOLE / SHAPE_SPACE));
}

// An open line.
void SetPath(const std::string& text, const Rect& space, AutoShape& shape) {
    SetOutline(ShapeValue::CUSTOM, shape);
    // The "e" that ends a VML path is added here, so callers pass their text without it. Each path
    // gets a coordinate space of its own, and release() hands the path to the geometry.
    for (auto& path : qro_drawing::VMLPathReader::ParsePath(qro_base::ToUtf16(text + "e"))) {
        path->SetCoordinateSpace(new CoordinateSpace(space));
        shape.GetGeometry()->SetShapePath(path.release());
    }
}

// The box around points, in whole twips.
Rect GetBounds(const std::vector<Point>& points) {
    // Needs at least one point. The box starts as that point, without size.
    Rect bounds(points[0].x, points[0].y, 0, 0);
    for (const Point& point : points) {
        // Right and bottom are worked out before x and y move, or the old far edges would be lost.
        // From (10,10) to (4,30): right is 10 and bottom 30, x becomes 4, and the box is 6 wide
        // and 20 high.
        const float right = std::max(bounds.x + bounds.width, point.x);
        const float bottom = std::max(bounds.y + bounds.height, point.y);
        bounds.x = std::min(bounds.x, point.x);
        bounds.y = std::min(bounds.y, point.y);
        bounds.width = right - bounds.x;
        bounds.height = bottom - bounds.y;
    }
    return bounds;
}

}  // namespace

void VMLHandler::ReadShape(const Attributes& attributes) {
    // Works on the top of shapes_, so PushShape has to come first.
    Shape* shape = shapes_.GetTop();
    if (!shape)
        return;
    // The map holds a plain pointer. When an id occurs twice, the later shape takes its place.
    if (const std::u16string* id = XMLAttribute::FindValue(attributes, u"id"))
        shapesById_[*id] = shape;
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"style"))
        layoutHandler_.HandleShapeStyle(*shape, *value, css_);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"wrapcoords"))
        layoutHandler_.HandleWrapCoords(*shape, *value);
    // Title and alternative text are handed on as pointers, which are null for a missing
    // attribute.
    qro_drawing::ShapeDescription::Set(*shape, XMLAttribute::FindValue(attributes, u"title"),
                                       XMLAttribute::FindValue(attributes, u"alt"));
    if (const std::u16string* link = XMLAttribute::FindValue(attributes, u"href"))
        qro_drawing::ShapeDescription::SetLink(*shape, *link);
}

AutoShape* VMLHandler::OpenAutoShape(const Attributes& attributes) {
    // The shape is pushed even if null is returned below. A caller that gives up early has
    // therefore still opened an element.
    PushShape(false);
    ReadShape(attributes);
    return shapes_.GetTop() ? shapes_.GetTop()->AsAutoShape() : nullptr;
}

// Shape types.

void VMLHandler::StartShapeType(const Attributes& attributes) {
    const std::u16string* id = XMLAttribute::FindValue(attributes, u"id");
    // Points into the map until EndShapeType, so the entry must neither move nor be erased in the
    // meantime. It is emptied at once, and a second definition with the same id starts afresh.
    // Types without an id share the empty name.
    work_.shapeType = &shapeTypes_[id ? *id : std::u16string()];
    *work_.shapeType = {};
    ReadFlag(attributes, u"stroked", work_.shapeType->stroked);
    ReadFlag(attributes, u"filled", work_.shapeType->filled);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"spt"))
        work_.shapeType->type = ReadShapeType(*value);
}

void VMLHandler::EndShapeType() {
    work_.shapeType = nullptr;
}

// The definition may stand in a part of the file that isn't read. The usual types are known by
// their names.
void VMLHandler::CopyShapeType(const std::u16string& reference) {
    VMLShapeInfo& info = work_.shapes.back();
    // The bool serves as the position to start from, 1 with a leading "#" and 0 without: "#a" and
    // "a" both give "a".
    const std::u16string name = reference.substr(reference.starts_with(u'#'));
    if (const auto type = shapeTypes_.find(name); type != shapeTypes_.end()) {
        // Replaces the whole entry, paint included. Attributes of the shape itself must be read
        // after this, or they would be lost.
        info = type->second;
        return;
    }
    // Only the type is known here; line and fill keep their present settings. Picture frames lose
    // both, and ReadPaint, which runs later, can still switch them on again.
    info.type = VMLValueImporter::GetId(name);
    if (info.type == ShapeValue::PICTURE_FRAME)
        info.filled = info.stroked = false;
}

// Shapes.

void VMLHandler::StartShape(const Attributes& attributes) {
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    if (const std::u16string* id = XMLAttribute::FindValue(attributes, u"id"))
        shape->SetWatermark(IsWatermarkName(*id));
    // Before ReadPaint, because copying the type overwrites all that has been read about paint.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"type"))
        CopyShapeType(*value);
    ReadPaint(attributes, SHAPE_LINE_WIDTH);

    // The type that was copied counts unless the shape names a number of its own.
    ShapeValue::ShapeType type = work_.shapes.back().type;
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"spt"))
        type = *value == OWN_OUTLINE ? ShapeValue::CUSTOM : ReadShapeType(*value);
    // Done even if a path follows, since this is what brings in the adjust values that the shape
    // keeps when its type turns to CUSTOM below.
    SetOutline(type, *shape);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"path")) {
        // A shape with an outline of its own keeps the adjust values of its type.
        if (type != ShapeValue::CUSTOM)
            SetOutline(ShapeValue::CUSTOM, *shape);
        // Starts from the default space. Origin and size are read separately, so one of them may
        // be missing.
        Rect space = CoordinateSpace().GetRect();
        if (const std::u16string* origin = XMLAttribute::FindValue(attributes, u"coordorigin"))
            ParseCoordorigin(*origin, space);
        if (const std::u16string* size = XMLAttribute::FindValue(attributes, u"coordsize"))
            ParseCoordsize(*size, space);
        for (auto& path : qro_drawing::VMLPathReader::ParsePath(*value)) {
            path->SetCoordinateSpace(new CoordinateSpace(space));
            shape->GetGeometry()->SetShapePath(path.release());
        }
    }
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"adj")) {
        std::vector<int> values = ParseAdjustValue(*value);
        // Only for the preset: with a path of its own the shape is CUSTOM by now, and its values
        // stay as written. The mark for a value left out must not be converted, since
        // SetAdjustValues recognises it by comparing.
        if (shape->GetShapeType() == ShapeValue::ROUND_RECT && !values.empty() &&
            values[0] != DEFAULT_ADJUST_VALUE)
            values[0] = ToArcSize(values[0]);
        SetAdjustValues(std::move(values), *shape);
    }
}

void VMLHandler::StartGroup(const Attributes& attributes) {
    PushShape(true);
    ReadShape(attributes);
    Shape* shape = shapes_.GetTop();
    qro_drawing::GroupShape* group = shape ? shape->AsGroupShape() : nullptr;
    if (!group)
        return;
    // Starts from the bounds the group already has, so an attribute that is missing leaves its
    // part alone.
    qro_drawing::ShapeBounds space = group->GetChildBounds();
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"coordorigin"))
        ParseCoordorigin(*value, space);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"coordsize"))
        ParseCoordsize(*value, space);
    group->SetChildBounds(space);
}

void VMLHandler::StartRect(const Attributes& attributes) {
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    ReadPaint(attributes, PLAIN_LINE_WIDTH);
    SetOutline(ShapeValue::RECT, *shape);
}

void VMLHandler::StartOval(const Attributes& attributes) {
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    ReadPaint(attributes, PLAIN_LINE_WIDTH);
    SetOutline(ShapeValue::ELLIPSE, *shape);
}

void VMLHandler::StartRoundRect(const Attributes& attributes) {
    constexpr int DEFAULT_ARC_SIZE = 16667;
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    ReadPaint(attributes, PLAIN_LINE_WIDTH);
    SetOutline(ShapeValue::ROUND_RECT, *shape);
    int arcSize = DEFAULT_ARC_SIZE;
    // The attribute is a share and not a count of 21600ths, so ToArcSize isn't needed: 0.25
    // becomes a quarter of WHOLE. Negative shares become 0.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"arcsize"))
        arcSize = std::max(qro_base::SaturateToInt(ReadFixed(*value) * WHOLE), 0);
    // After SetOutline, which provides the preset values that this one is merged into.
    SetAdjustValues({arcSize}, *shape);
}

void VMLHandler::StartLine(const Attributes& attributes) {
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    // A line has no area, so the attributes for the fill are not read.
    ReadStroke(attributes, SHAPE_LINE_WIDTH);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"from"))
        layoutHandler_.HandleLineFrom(*shape, *value);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"to"))
        layoutHandler_.HandleLineTo(*shape, *value, Rect());
    SetOutline(ShapeValue::LINE, *shape);
}

// An open line through the points.
void VMLHandler::StartPolyLine(const Attributes& attributes) {
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    ReadFreeformPaint(attributes, PLAIN_LINE_WIDTH);
    SetOutline(ShapeValue::CUSTOM, *shape);
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"points");
    if (!value)
        return;
    std::vector<Point> points = ParsePoints(*value);
    // Fractions are cut off towards zero before the box is taken, so box and points agree in whole
    // numbers: 10.7 becomes 10 and -3.5 becomes -3.
    for (Point& point : points)
        point = {std::trunc(point.x), std::trunc(point.y)};
    // GetBounds looks at the first point, so ParsePoints has to deliver at least one.
    const Rect bounds = GetBounds(points);
    layoutHandler_.HandlePointBounds(*shape, bounds);

    auto* path = new qro_drawing::ShapePath;
    shape->GetGeometry()->SetShapePath(path);
    // The shape has the position, the path only what lies inside the box. Points (100,50) and
    // (160,20) give a box at (100,20), 60 wide and 30 high, and the path runs from (0,30) to
    // (60,0).
    path->SetCoordinateSpace(new CoordinateSpace(0, 0, bounds.width, bounds.height));
    for (size_t i = 0; i < points.size(); ++i) {
        // The first point moves the pen, each further one draws. The cast gives both branches a
        // common type.
        qro_drawing::Segment* command =
            i == 0 ? static_cast<qro_drawing::Segment*>(new qro_drawing::MoveTo)
                   : new qro_drawing::LineTo;
        command->AddArgument(
            new qro_drawing::Value(qro_base::SaturateToInt(points[i].x - bounds.x)),
            new qro_drawing::Value(qro_base::SaturateToInt(points[i].y - bounds.y)));
        path->AddSegment(command);
    }
    path->AddSegment(new qro_drawing::End);
}

// A part of the ellipse that fills the shape. Angles are counted clockwise from its top.
void VMLHandler::StartArc(const Attributes& attributes) {
    constexpr float QUARTER = 90;
    constexpr float RADIUS = 10800;
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    ReadFreeformPaint(attributes, PLAIN_LINE_WIDTH);
    const auto read = [&](std::u16string_view name, float missing) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        return value ? ReadFloat(*value) : missing;
    };
    // Without any angles this is the quarter from the top to the right.
    const float start = read(u"startangle", 0);
    const float end = read(u"endangle", QUARTER);
    // "wr" draws clockwise and takes the box of the ellipse, then a start and an end point.
    std::string path = "wr0,0,21600,21600";
    // The smaller angle goes first, so the order in the file doesn't matter. Sine gives x and the
    // negative cosine y, because 0 is at the top and y grows downwards. 0 and 90 add ",10800,0"
    // and ",21600,10800".
    for (const float angle : {std::min(start, end), std::max(start, end)}) {
        const float radians = angle * std::numbers::pi_v<float> / 180;
        path += "," + std::to_string(std::lround(RADIUS + RADIUS * std::sin(radians))) + "," +
                std::to_string(std::lround(RADIUS - RADIUS * std::cos(radians)));
    }
    SetPath(path, {0, 0, 2 * RADIUS, 2 * RADIUS}, *shape);
}

void VMLHandler::StartCurve(const Attributes& attributes) {
    // Checked before a shape is opened, because StartNamedShape opens one itself.
    if (!XMLAttribute::FindValue(attributes, u"to")) {
        StartNamedShape(attributes);
        return;
    }
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    ReadFreeformPaint(attributes, PLAIN_LINE_WIDTH);
    std::vector<Point> points;
    for (const std::u16string_view name : {u"from", u"control1", u"control2", u"to"}) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        // Always four points, as the path needs them. Those missing are default points, and of a
        // longer list only the first counts.
        points.push_back(value ? ParsePoints(*value).front() : Point());
    }
    // The control points are included, so the box can be larger than the curve that is seen.
    const Rect bounds = GetBounds(points);
    layoutHandler_.HandlePointBounds(*shape, bounds);
    std::string path;
    for (const Point& point : points) {
        // "m" before the first point, "c" before the second and commas between the rest, as in
        // "m0,0c10,0,20,10,30,10".
        path += path.empty() ? "m" : path.find('c') == path.npos ? "c" : ",";
        path += std::to_string(std::lround(point.x - bounds.x)) + "," +
                std::to_string(std::lround(point.y - bounds.y));
    }
    SetPath(path, {0, 0, bounds.width, bounds.height}, *shape);
}

// Pictures, whose outline is known only when they are named like a shape type.
void VMLHandler::StartNamedShape(const Attributes& attributes) {
    AutoShape* shape = OpenAutoShape(attributes);
    if (!shape)
        return;
    const std::u16string* id = XMLAttribute::FindValue(attributes, u"id");
    // Without an id the outline is a plain rectangle. No paint is read here, so line and fill stay
    // as they were when the shape was opened.
    SetOutline(id ? VMLValueImporter::GetId(*id) : ShapeValue::RECT, *shape);
}

// The outline of a shape that brings its own.

void VMLHandler::StartFormulas(const Attributes&) {
    if (AutoShape* shape = GetCustomShape())
        shape->GetGeometry()->SetFormulas(nullptr);
}

// A formula that can't be read keeps its place, and gives 0.
void VMLHandler::StartF(const Attributes& attributes) {
    AutoShape* shape = GetCustomShape();
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"eqn");
    // The geometry takes over the formula. They are added in the order of the file.
    if (shape && value)
        shape->GetGeometry()->AddFormula(ParseFmla(*value).release());
}

void VMLHandler::StartPath(const Attributes& attributes) {
    AutoShape* shape = GetCustomShape();
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"textboxrect");
    if (!shape || !value)
        return;
    // A rectangle that can't be read leaves the present one in place.
    if (auto rect = ParseTextBoxRect(*value))
        shape->GetGeometry()->SetTextBoxRect(rect.release());
}

// What is said about a whole shape.

void VMLHandler::StartLock(const Attributes& attributes) {
    Shape* shape = GetOpenShape();
    if (!shape)
        return;
    PropertyReader(attributes, *shape).OnOff(u"aspectratio", &Shape::SetLockAspectRatio);
    const std::u16string* rotation = XMLAttribute::FindValue(attributes, u"rotate");
    // The attribute locks, the setting allows, hence the negation. Only an AutoShape has this
    // setting, while the aspect ratio can be locked for any shape.
    if (AutoShape* autoShape = shape->AsAutoShape(); autoShape && rotation)
        autoShape->SetRotateOK(!ParseOnOffValue(*rotation));
}

void VMLHandler::StartWrap(const Attributes& attributes) {
    const std::u16string* type = XMLAttribute::FindValue(attributes, u"type");
    if (Shape* shape = GetOpenShape(); shape && type)
        layoutHandler_.HandleWrapType(*shape, *type);
}

}  // namespace qro_drawing_filter
