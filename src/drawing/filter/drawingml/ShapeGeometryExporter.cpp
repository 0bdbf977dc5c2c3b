/*
 * Turns a shape's geometry into a DrawingML a:prstGeom or a:custGeom element. Write chooses
 * between the name of a preset, the shape's own guides and paths, and, for VML shapes without a
 * counterpart, the finished drawing in plain numbers. Paths are cut into figures at their END
 * segments; a figure is written command by command with guide names or, where that can't express
 * it, as the lines and curves that it draws. Formulas are named by position, fm0, fm1 and so on,
 * so none may drop out of the list.
 */
#include "drawing/filter/drawingml/ShapeGeometryExporter.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <memory>
#include <optional>
#include <utility>

#include "base/xml/XMLWriter.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "drawing/filter/AdjustValueConverter.h"
#include "drawing/filter/drawingml/AdjustNames.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/drawingml/DrawingMLWords.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing_filter {

using qro_drawing::Formula;
using qro_drawing::Segment;
using qro_drawing::ShapePath;
using qro_drawing::ShapeValue;
using qro_graphics::PathSegment;
using qro_xml::XMLElement;

namespace {

// Ties a segment type to its element and to the number of a:pt children that one such element
// takes.
struct Command {
    Segment::SegmentType type;
    std::string_view element;
    int points;
};
constexpr Command COMMANDS[] = {
    {Segment::MOVE_TO, "a:moveTo", 1},
    {Segment::LINE_TO, "a:lnTo", 1},
    {Segment::CURVE_TO, "a:cubicBezTo", 3},
    {Segment::CUBIC_BEZIER_TO, "a:cubicBezTo", 3},
    {Segment::QUADRATIC_BEZIER_TO, "a:quadBezTo", 2},
};

// Null means that the type has no element made of points, which WriteCommand and HasElement both
// rely on.
const Command* FindCommand(Segment::SegmentType type) {
    const auto command = std::ranges::find(COMMANDS, type, &Command::type);
    return command != std::end(COMMANDS) ? command : nullptr;
}

// NO_FILL and NO_STROKE count as writable because WriteFigure turns them into attributes of
// a:path. Whatever is missing here sends the whole figure to WriteDrawn.
bool HasElement(Segment::SegmentType type) {
    return FindCommand(type) || type == Segment::CLOSE || type == Segment::ANGLE_ARC_TO ||
           type == Segment::NO_FILL || type == Segment::NO_STROKE;
}

}  // namespace

// The writer and the shape are kept by reference and the geometry by pointer, so they must outlive
// the exporter.
ShapeGeometryExporter::ShapeGeometryExporter(qro_xml::XMLWriter& xml,
                                             const qro_drawing::AutoShape& shape)
    : xml_(xml), shape_(shape), geometry_(shape.GetGeometry()) {}

void ShapeGeometryExporter::Write() {
    // A custom shape without a geometry has nothing of its own to write and goes on to the other
    // branches.
    if (shape_.GetShapeType() == ShapeValue::CUSTOM && geometry_)
        WriteOwn();
    else if (shape_.IsVML() && !AdjustValueConverter::HasCounterpart(shape_))
        WriteOutline();
    else
        WritePreset(shape_.GetShapeType());
}

// Those types are shapes of the program, not of the file.
void ShapeGeometryExporter::WritePreset(ShapeValue::ShapeType preset) {
    const bool isNamed = preset != ShapeValue::TEXT_BOX && preset != ShapeValue::PICTURE_FRAME &&
                         preset != ShapeValue::HOST_CONTROL;
    const std::u16string_view name =
        isNamed ? words::GetText(words::SHAPES, preset) : std::u16string_view();
    // A type without a name, or one of the three above, becomes a rectangle, so that prst is not
    // left empty.
    const XMLElement element(xml_, "a:prstGeom", "prst", name.empty() ? u"rect" : name);
    WriteAdjustValues(preset);
}

// The order of the lists is that of the DrawingML schema: adjust values, guides, text rectangle,
// paths.
void ShapeGeometryExporter::WriteOwn() {
    const XMLElement element(xml_, "a:custGeom");
    WriteAdjustValues(ShapeValue::CUSTOM);
    WriteFormulas();
    WriteTextRect();
    const XMLElement list(xml_, "a:pathLst");
    for (int index = 0; index < geometry_->GetShapePathCount(); ++index)
        WriteFigures(*geometry_->GetShapePath(index));
}

void ShapeGeometryExporter::WriteOutline() {
    // From here on WriteFigure sends its figures to WriteDrawn. The shape's formulas are not
    // written in this case, so points that named them would refer to nothing.
    isDrawn_ = true;
    const XMLElement element(xml_, "a:custGeom");
    WriteDrawnTextRect();
    const XMLElement list(xml_, "a:pathLst");
    for (int index = 0; index < geometry_->GetShapePathCount(); ++index)
        WriteFigures(*geometry_->GetShapePath(index));
}

// Without any the preset has its usual ones.
void ShapeGeometryExporter::WriteAdjustValues(ShapeValue::ShapeType preset) {
    // The list is opened before the values are looked up, so it is written even when it stays
    // empty.
    const XMLElement list(xml_, "a:avLst");
    const std::optional<qro_drawing::AdjustValue> values =
        AdjustValueConverter::GetToMlAdjustValue(shape_);
    if (!values)
        return;
    for (int index = 0; index < values->GetValueCount(); ++index) {
        const std::string name = GetAdjustName(preset, index, values->GetValueCount());
        if (!name.empty())
            xml_.Empty("a:gd", "name", name, "fmla",
                       "val " + std::to_string(values->GetValue(index)));
    }
}

// Guides.

void ShapeGeometryExporter::WriteFormulas() {
    const XMLElement list(xml_, "a:gdLst");
    const std::vector<Formula*>* formulas = geometry_->GetFormulas();
    if (!formulas)
        return;
    // Must come before the loop: whether a formula's edge is "l" or "t" depends on who uses the
    // formula, and its users come later in the list or in the paths.
    MarkVerticalFormulas(*formulas);
    for (size_t index = 0; index < formulas->size(); ++index) {
        const Formula* formula = (*formulas)[index];
        // A null formula still gets an entry, since leaving it out would shift the names of those
        // behind it: without fm1, references to fm2 would miss their guide.
        std::string text = "val 0";
        if (formula) {
            const std::u16string_view operation =
                words::GetText(words::OPERATORS, formula->GetType());
            text = operation.empty() ? "val" : std::string(operation.begin(), operation.end());
            for (int argument = 0; argument < formula->GetArgumentCount(); ++argument)
                text += ' ' + GetText(formula->GetArgument(argument), verticalFormulas_[index]);
        }
        xml_.Empty("a:gd", "name", "fm" + std::to_string(index), "fmla", text);
    }
}

// Formulas use those before them.
void ShapeGeometryExporter::MarkVerticalFormulas(const std::vector<Formula*>& formulas) {
    // Marks first the formulas that stand directly for a vertical position, in the paths and in
    // the text rectangle, and then those that they are calculated from.
    verticalFormulas_.assign(formulas.size(), false);
    for (int index = 0; index < geometry_->GetShapePathCount(); ++index) {
        const ShapePath& path = *geometry_->GetShapePath(index);
        for (int command = 0; command < path.GetSegmentCount(); ++command) {
            const Segment& segment = *path.GetSegment(command);
            // Points are stored as x, y, x, y, so the y values have the odd places.
            for (int y = 1; y < segment.GetArgumentCount(); y += 2)
                MarkVertical(segment.GetArgument(y));
        }
    }
    if (const qro_drawing::TextBoxRect* rect = geometry_->GetTextBoxRect()) {
        MarkVertical(rect->GetTop());
        MarkVertical(rect->GetBottom());
    }
    // Going backwards, a formula has got its marks from its users before it hands them on, so one
    // pass is enough. If a path uses fm2 as y, fm2 uses fm1 and fm1 uses fm0, the steps at 2 and 1
    // mark fm1 and then fm0.
    for (size_t index = formulas.size(); index-- > 0;) {
        const Formula* formula = verticalFormulas_[index] ? formulas[index] : nullptr;
        for (int argument = 0; formula && argument < formula->GetArgumentCount(); ++argument)
            MarkVertical(formula->GetArgument(argument));
    }
}

void ShapeGeometryExporter::MarkVertical(const Argument* argument) {
    if (!argument || argument->GetType() != Argument::FORMULA_INDEX)
        return;
    const int index = static_cast<const qro_drawing::FormulaIndex*>(argument)->GetIndex();
    // An index outside the list is ignored, as it would write past the marks.
    if (index >= 0 && index < std::ssize(verticalFormulas_))
        verticalFormulas_[index] = true;
}

// What DrawingML has no guide for is 0.
std::string ShapeGeometryExporter::GetText(const Argument* argument, bool vertical) const {
    if (!argument)
        return "0";
    switch (argument->GetType()) {
        case Argument::VALUE:
            return std::to_string(static_cast<const qro_drawing::Value*>(argument)->GetValue());
        case Argument::FORMULA_INDEX:
            return "fm" + std::to_string(
                              static_cast<const qro_drawing::FormulaIndex*>(argument)->GetIndex());
        // A name is given just for a value that the shape has; with two values, index 2 gives "0"
        // instead of a name.
        case Argument::ADJUST_INDEX: {
            const qro_drawing::AdjustValue* values = shape_.GetAdjustValue();
            const int index = static_cast<const qro_drawing::AdjustIndex*>(argument)->GetIndex();
            const int count = values ? values->GetValueCount() : 0;
            return index >= 0 && index < count ? GetAdjustName(ShapeValue::CUSTOM, index, count)
                                               : "0";
        }
        // The same argument type serves both axes, so the caller has to say which one is meant.
        case Argument::TOP_LEFT:
            return vertical ? "t" : "l";
        case Argument::BOTTOM_RIGHT:
            return vertical ? "b" : "r";
        default: {
            const std::u16string_view name = words::GetText(words::GUIDES, argument->GetType());
            return name.empty() ? "0" : std::string(name.begin(), name.end());
        }
    }
}

void ShapeGeometryExporter::WriteTextRect() {
    const qro_drawing::TextBoxRect* rect = geometry_->GetTextBoxRect();
    // The rectangle is written with four edges or not at all.
    if (rect && rect->GetLeft() && rect->GetTop() && rect->GetRight() && rect->GetBottom()) {
        xml_.Empty("a:rect", "l", GetText(rect->GetLeft(), false), "t",
                   GetText(rect->GetTop(), true), "r", GetText(rect->GetRight(), false), "b",
                   GetText(rect->GetBottom(), true));
    }
}

// The edges are parts of the shape's width and height.
void ShapeGeometryExporter::WriteDrawnTextRect() {
    constexpr int SIDE = 21600;
    const qro_drawing::TextBoxRect* rect = geometry_->GetTextBoxRect();
    if (!rect)
        return;
    const qro_drawing::CoordinateSpace space(qro_graphics::Rect(0, 0, SIDE, SIDE));
    const qro_drawing::GeometryContext context = GetContext(&space);
    const qro_graphics::Rect area = rect->GetResult(&context);
    // The order is left, top, right, bottom, and gives the names fm0 to fm3 that a:rect uses
    // below.
    const std::pair<const char*, float> edges[] = {
        {"w", area.x}, {"h", area.y}, {"w", area.x + area.width}, {"h", area.y + area.height}};
    {
        // The block ends the list before a:rect is written, which would otherwise land inside it.
        const XMLElement list(xml_, "a:gdLst");
        for (size_t index = 0; index < std::size(edges); ++index) {
            const int place = qro_base::SaturateToInt(std::round(edges[index].second));
            xml_.Empty("a:gd", "name", "fm" + std::to_string(index), "fmla",
                       "*/ " + std::string(edges[index].first) + " " + std::to_string(place) + " " +
                           std::to_string(SIDE));
        }
    }
    xml_.Empty("a:rect", "l", "fm0", "t", "fm1", "r", "fm2", "b", "fm3");
}

// Paths.

void ShapeGeometryExporter::WriteFigures(const ShapePath& path) {
    int begin = 0;
    // Runs one step past the last segment, so that a figure without an END is written too; the
    // count is checked first, before a segment is fetched. With MOVE, LINE, END, END, MOVE, LINE
    // the figures are 0 to 2 and 4 to 6, and the empty one between the two ENDs is skipped.
    for (int index = 0; index <= path.GetSegmentCount(); ++index) {
        if (index < path.GetSegmentCount() && path.GetSegment(index)->GetType() != Segment::END)
            continue;
        if (index > begin)
            WriteFigure({path, begin, index});
        begin = index + 1;
    }
}

void ShapeGeometryExporter::WriteFigure(const Figure& figure) {
    // Looks through the whole figure in advance, because attributes must be written before the
    // first child of a:path, while NO_FILL and NO_STROKE may stand behind the points, where
    // ShapeGeometryReader puts them.
    const auto has = [&](auto&& condition) {
        for (int index = figure.begin; index < figure.end; ++index) {
            if (condition(figure.path.GetSegment(index)->GetType()))
                return true;
        }
        return false;
    };
    const XMLElement element(xml_, "a:path");
    const qro_drawing::CoordinateSpace* space = figure.path.GetCoordinateSpace();
    // Without w and h the path counts in EMU, which is right when its space is just the shape's
    // size.
    const bool hasOwnUnits = space && !IsSizeOfShape(*space);
    if (hasOwnUnits) {
        xml_.Attribute("w", qro_base::SaturateToInt(space->GetRect().width));
        xml_.Attribute("h", qro_base::SaturateToInt(space->GetRect().height));
    }
    if (has([](Segment::SegmentType type) { return type == Segment::NO_FILL; }))
        xml_.Attribute("fill", "none");
    if (has([](Segment::SegmentType type) { return type == Segment::NO_STROKE; }))
        xml_.Attribute("stroke", false);
    // Here a path begins at 0.
    const bool isMoved = space && (space->GetRect().x != 0 || space->GetRect().y != 0);
    // A figure is drawn when names or commands can't carry it over: its space doesn't start at 0,
    // it mixes the shape's measures with units of its own, or it has a command without an element.
    if (isDrawn_ || isMoved || (hasOwnUnits && HasMeasures(figure)) ||
        has([](Segment::SegmentType type) { return !HasElement(type); })) {
        WriteDrawn(figure);
        return;
    }
    for (int index = figure.begin; index < figure.end; ++index)
        WriteCommand(*figure.path.GetSegment(index));
}

// Such a path counts in the units of the file, as one does that names no size.
bool ShapeGeometryExporter::IsSizeOfShape(const qro_drawing::CoordinateSpace& space) const {
    // The bounds are in twips, the space in EMU, at 635 to a twip. Differences below one twip
    // count as rounding: for a width of 100 twips, or 63500, a space of 64000 matches and one of
    // 64135 doesn't.
    const qro_drawing::ShapeBounds& bounds = shape_.GetBounds();
    return std::abs(space.GetRect().width - bounds.width * EMU_PER_TWIP) < EMU_PER_TWIP &&
           std::abs(space.GetRect().height - bounds.height * EMU_PER_TWIP) < EMU_PER_TWIP;
}

// Measures of the shape, such as its right edge, have the units of the file, whatever those of the
// path are.
bool ShapeGeometryExporter::HasMeasures(const Figure& figure) {
    for (int index = figure.begin; index < figure.end; ++index) {
        const Segment& segment = *figure.path.GetSegment(index);
        for (int argument = 0; argument < segment.GetArgumentCount(); ++argument) {
            const Argument* value = segment.GetArgument(argument);
            // Relies on the order of the argument types: those behind ADJUST_INDEX are taken for
            // measures of the shape.
            if (value && value->GetType() > Argument::ADJUST_INDEX)
                return true;
        }
    }
    return false;
}

void ShapeGeometryExporter::WriteCommand(const Segment& command) {
    const int count = command.GetArgumentCount();
    if (command.GetType() == Segment::CLOSE) {
        xml_.Empty("a:close");
    } else if (command.GetType() == Segment::ANGLE_ARC_TO) {
        constexpr int ARGUMENTS = 4;
        // The four are the two radii, the start angle and the swing, in the order in which
        // ShapeGeometryReader stores them. With another count no arc is written.
        if (count == ARGUMENTS) {
            xml_.Empty("a:arcTo", "wR", GetText(command.GetArgument(0), false), "hR",
                       GetText(command.GetArgument(1), true), "stAng",
                       GetText(command.GetArgument(2), false), "swAng",
                       GetText(command.GetArgument(3), false));
        }
    } else if (const Command* known = FindCommand(command.GetType())) {
        // One segment may hold several curves or lines, while an element holds one. A CURVE_TO
        // with 12 arguments gives two a:cubicBezTo, from 0 and from 6; with 8 it gives one, and
        // the two left over are not written.
        const int step = known->points * 2;
        for (int first = 0; first + step <= count; first += step) {
            const XMLElement element(xml_, known->element);
            for (int x = first; x < first + step; x += 2) {
                WritePoint(GetText(command.GetArgument(x), false),
                           GetText(command.GetArgument(x + 1), true));
            }
        }
    }
}

// Commands that only VML has become the lines and curves that they draw.
void ShapeGeometryExporter::WriteDrawn(const Figure& figure) {
    // Lets the segments draw themselves into an empty path and writes what that path then holds,
    // so formulas and adjust values are already worked out to numbers.
    const qro_drawing::GeometryContext context = GetContext(figure.path.GetCoordinateSpace());
    const std::unique_ptr<qro_graphics::Path> path(qro_graphics::PathFactory::instance->Create());
    for (int index = figure.begin; index < figure.end; ++index)
        figure.path.GetSegment(index)->GetResult(path.get(), &context);

    for (const PathSegment* drawn : path->GetSegments()) {
        if (drawn->type == PathSegment::START)
            continue;
        if (drawn->type == PathSegment::CLOSE) {
            xml_.Empty("a:close");
            continue;
        }
        // Curves repeat the point that they start from.
        const bool isCurve = drawn->type == PathSegment::QUAD || drawn->type == PathSegment::CUBIC;
        const XMLElement element(xml_, drawn->type == PathSegment::MOVE   ? "a:moveTo"
                                       : drawn->type == PathSegment::LINE ? "a:lnTo"
                                       : drawn->type == PathSegment::QUAD ? "a:quadBezTo"
                                                                          : "a:cubicBezTo");
        // The flag counts as 1 for a curve, which skips its first point: a cubic with four points
        // writes the last three.
        for (size_t point = isCurve; point < drawn->points.size(); ++point) {
            WritePoint(std::to_string(qro_base::SaturateToInt(std::round(drawn->points[point].x))),
                       std::to_string(qro_base::SaturateToInt(std::round(drawn->points[point].y))));
        }
    }
}

// For results in the coordinates of the space.
qro_drawing::GeometryContext ShapeGeometryExporter::GetContext(
    const qro_drawing::CoordinateSpace* space) const {
    // The context holds pointers to the formulas, the adjust values and the space, so it must not
    // outlive them. The frame starts at 0 even if the space doesn't, as a:path has no origin.
    qro_drawing::GeometryContext context;
    context.formulas = geometry_->GetFormulas();
    context.adjustValue = shape_.GetAdjustValue();
    context.coordinateSpace = space;
    context.frame =
        space ? qro_graphics::Rect(0, 0, space->GetRect().width, space->GetRect().height)
              : qro_graphics::Rect(0, 0, shape_.GetBounds().width, shape_.GetBounds().height);
    return context;
}

// The coordinates are text because they may be numbers or names of guides.
void ShapeGeometryExporter::WritePoint(const std::string& x, const std::string& y) {
    xml_.Empty("a:pt", "x", x, "y", y);
}

}  // namespace qro_drawing_filter
