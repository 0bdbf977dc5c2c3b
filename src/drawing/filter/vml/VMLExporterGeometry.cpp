/*
 * Writes the geometry of a shape in one of two ways. A preset gets a v:shapetype with its path and
 * formulas, where operands still refer to formulas and adjustments, and the shape adds its own
 * adjustments. Any other general shape gets a path of plain coordinates, taken from the outline as
 * drawn. The two overloads of GetText serve these two ways, one for operands and one for finished
 * paths.
 */
#include "drawing/filter/vml/VMLExporter.h"

#include <cmath>
#include <memory>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "base/xml/XMLWriter.h"
#include "common/graphics/Path.h"
#include "drawing/filter/AdjustValueConverter.h"
#include "drawing/filter/DrawnOutline.h"
#include "drawing/filter/vml/VMLValueImporter.h"
#include "drawing/filter/vml/VMLWords.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryFactory.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/VMLPathReader.h"

namespace qro_drawing_filter {

using namespace qro_drawing;
using qro_graphics::PathSegment;
using qro_xml::XMLElement;
using vml_words::GetWord;

namespace {

// The names of what formulas read off the shape.
constexpr vml_words::Entry MEASURES[] = {
    {u"width", Argument::WIDTH},
    {u"height", Argument::HEIGHT},
    {u"xcenter", Argument::X_CENTER},
    {u"ycenter", Argument::Y_CENTER},
    {u"xlimo", Argument::X_LIMO},
    {u"ylimo", Argument::Y_LIMO},
    {u"hasstroke", Argument::HAS_STROKE},
    {u"hasfill", Argument::HAS_FILL},
    {u"pixellinewidth", Argument::PIXEL_LINE_WIDTH},
    {u"pixelwidth", Argument::PIXEL_WIDTH},
    {u"pixelheight", Argument::PIXEL_HEIGHT},
    {u"emuwidth", Argument::EMU_WIDTH},
    {u"emuheight", Argument::EMU_HEIGHT},
    {u"emuwidth2", Argument::EMU_WIDTH_DIV2},
    {u"emuheight2", Argument::EMU_HEIGHT_DIV2},
};

// The third formula is "@2" and the first adjustment "#0", as both count from 0. An operand
// without a name becomes "0", so the result is never empty and GetPath may look at its first
// character.
std::string GetText(const Argument& argument) {
    switch (argument.GetType()) {
        case Argument::VALUE:
            return std::to_string(static_cast<const Value&>(argument).GetValue());
        case Argument::FORMULA_INDEX:
            return "@" + std::to_string(static_cast<const FormulaIndex&>(argument).GetIndex());
        case Argument::ADJUST_INDEX:
            return "#" + std::to_string(static_cast<const AdjustIndex&>(argument).GetIndex());
        default: {
            const std::u16string_view name = GetWord(MEASURES, argument.GetType());
            return name.empty() ? "0" : qro_base::ToUtf8(name);
        }
    }
}

// With the formulas of a preset.
std::string GetPath(const ShapePath& path) {
    // The operands 0, formula 2 and 21600 are written as "0@2,21600": the sign of a reference
    // parts it from the number before it.
    std::string text;
    for (int index = 0; index < path.GetSegmentCount(); ++index) {
        const Segment& command = *path.GetSegment(index);
        text += qro_base::ToUtf8(VMLPathReader::GetCommand(command.GetType()));
        for (int i = 0; i < command.GetArgumentCount(); ++i) {
            const std::string operand = GetText(*command.GetArgument(i));
            // A reference needs no comma, from which some readers make an empty operand.
            const bool isNumber = operand[0] != '@' && operand[0] != '#';
            // The first operand follows its command directly.
            text += i > 0 && isNumber ? "," : "";
            text += operand;
        }
    }
    return text;
}

// Lines and curves, with whole coordinates.
std::string GetText(const qro_graphics::Path& path) {
    // Each segment left after START is skipped writes its command, even if it is the same as the
    // one before. A close has no points.
    std::string text;
    for (const PathSegment* segment : path.GetSegments()) {
        if (segment->type == PathSegment::START)
            continue;
        text += segment->type == PathSegment::MOVE    ? "m"
                : segment->type == PathSegment::LINE  ? "l"
                : segment->type == PathSegment::QUAD  ? "qb"
                : segment->type == PathSegment::CUBIC ? "c"
                                                      : "x";
        if (segment->type == PathSegment::CLOSE)
            continue;
        // Curves repeat the point that they start from.
        const size_t first =
            segment->type == PathSegment::QUAD || segment->type == PathSegment::CUBIC;
        // A cubic with the points 0,0 0,5 5,10 10,10 is written as "c0,5,5,10,10,10", since the
        // point before it is where the reader already stands.
        for (size_t i = first; i < segment->points.size(); ++i) {
            const qro_graphics::Point point = segment->points[i];
            text += (i > first ? "," : "") +
                    std::to_string(qro_base::SaturateToInt(std::round(point.x))) + "," +
                    std::to_string(qro_base::SaturateToInt(std::round(point.y)));
        }
    }
    return text;
}

}  // namespace

// The outline of the preset, for readers that don't know its number.
void VMLExporter::WriteShapeType(const AutoShape& shape) {
    // The same name is the target of the type attribute in WriteShape. A preset without one gets
    // no type.
    const std::u16string id = VMLValueImporter::GetName(shape.GetShapeType());
    if (id.empty())
        return;
    // The geometry comes from the factory by preset number, not from the shape, so its formulas
    // are still unresolved.
    const std::shared_ptr<GeometryProperties> geometry =
        GeometryFactory::GetInstance()->Get(shape.GetShapeType(), true);
    const XMLElement element(xml_, "v:shapetype", "id", id, "coordsize", "21600,21600");
    WriteAdj(shape);
    // Only the first path of the preset is written.
    if (geometry->GetShapePathCount() > 0)
        xml_.Attribute("path", GetPath(*geometry->GetShapePath(0)));
    // References count formulas by their place in this list. A missing formula is therefore
    // written as "val 0", or the numbers of those after it would be off by one.
    if (const std::vector<Formula*>* formulas = geometry->GetFormulas()) {
        const XMLElement list(xml_, "v:formulas");
        for (const Formula* formula : *formulas) {
            std::string text = "val 0";
            if (formula) {
                text = qro_base::ToUtf8(GetWord(vml_words::FORMULAS, formula->GetType()));
                for (int i = 0; i < formula->GetArgumentCount(); ++i)
                    text += ' ' + GetText(*formula->GetArgument(i));
            }
            xml_.Empty("v:f", "eqn", text);
        }
    }
    // This is what lets text follow the outline. WriteTextPath adds the text itself to the shape.
    if (IsWordArt(shape)) {
        xml_.Empty("v:path", "textpathok", "t");
        xml_.Empty("v:textpath", "on", "t", "fitshape", "t");
    }
}

// Without any the preset has its usual ones.
void VMLExporter::WriteAdj(const AutoShape& shape) {
    // Serves the type and the shape alike, so both carry the values of the shape, converted to the
    // units of VML.
    const std::optional<AdjustValue> values = AdjustValueConverter::GetToVmlAdjustValue(shape);
    if (!values)
        return;
    std::string text;
    for (const int value : values->GetValues())
        text += (text.empty() ? "" : ",") + std::to_string(value);
    xml_.Attribute("adj", text);
}

// An outline that the shape brings is written as it is drawn, without formulas.
void VMLExporter::WriteOutline(const AutoShape& shape) {
    // A shape that can't be drawn gets neither a path nor a coordinate space.
    const std::optional<DrawnOutline> outline = DrawOutline(shape);
    if (!outline)
        return;
    std::string text;
    // The marks apply to one figure, so they stand behind its segments and before the "e" that
    // ends it. A figure with a line but no fill ends in "nfe".
    for (const DrawnFigure& figure : outline->figures)
        text += GetText(*figure.path) + (figure.isFilled ? "" : "nf") +
                (figure.isStroked ? "" : "ns") + "e";
    // The coordinates of the path count in this space, so the two attributes belong together.
    xml_.Attribute("coordsize", std::to_string(qro_base::SaturateToInt(outline->space.width)) +
                                    "," +
                                    std::to_string(qro_base::SaturateToInt(outline->space.height)));
    xml_.Attribute("path", text);
}

}  // namespace qro_drawing_filter
