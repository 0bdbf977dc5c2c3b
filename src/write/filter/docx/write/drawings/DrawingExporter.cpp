/*
 * Writes each drawing of the text as DrawingML, as VML, or as both side by side, and embedded
 * objects as VML frames with an OLE element. Export looks up the node's shape and picks the form;
 * the anchor, size, wrap and names are written here, while the shape's own content is left to
 * shapes_ and vmlShapes_. VML takes its offsets from vmlLayout_, so they have to be set before
 * each VML shape is written. Drawings and objects share the counter lastNumber_, which keeps their
 * numbers distinct. An XML element stays open until its variable leaves scope, so the braces
 * decide what is nested in what.
 */
#include "write/filter/docx/write/drawings/DrawingExporter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "base/Saturate.h"
#include "base/xml/XMLWriter.h"
#include "common/OleData.h"
#include "common/colors/ThemeManager.h"
#include "ctrl/IBitmapBuilder.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeDescription.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/WriteRelationManager.h"
#include "write/filter/story/WrapPolygon.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;
using qro_xml::XMLElement;
using value_names::GetWord;

namespace {

using qro_drawing_filter::ToEmu;

// Percentages are counted in thousandths.
constexpr float WHOLE = 100000;

// Older programs know pictures and charts only. A shape stands for a chart that can't be saved.
std::string_view GetRequirement(const Shape& shape, bool isPicture,
                                WriteRelationManager& relations) {
    // The group test must come first: what follows treats the shape as an AutoShape without a null
    // check.
    if (shape.AsGroupShape())
        return "wpg";
    const bool isChart =
        shape.AsAutoShape()->GetShapeType() == qro_drawing::ShapeValue::HOST_CONTROL;
    // AddChart runs only for a host control that isn't a picture, and it registers the chart as it
    // answers. An empty result means that the drawing needs no alternate content; a chart that
    // gets no number falls through to "wps".
    return isPicture || (isChart && relations.AddChart(shape.GetShapeId()) > 0) ? "" : "wps";
}

}  // namespace

// The offset is a part of what it is relative to where the flag is set. An alignment takes its
// place; it is empty for none.
struct DrawingExporter::Place {
    // The element and the percentage are tag names for one axis, such as wp:positionH with
    // wp14:pctPosHOffset, so that one method can write both axes.
    std::string_view element;
    std::string_view percentage;
    std::u16string_view relativeFrom;
    std::u16string_view alignment;
    // With isPercentage set this is a fraction, so 0.25 stands for a quarter; otherwise it is a
    // length.
    float offset;
    // What programs take that don't know parts.
    float distance;
    // Without effect when there is an alignment.
    bool isPercentage;
};

// vmlShapes_ is given vmlLayout_, which is why the layout is declared before it in the class:
// members are built in the order of their declaration.
DrawingExporter::DrawingExporter(const qro_write::Document& document, DocxExportContext& context,
                                 qro_xml::XMLWriter& xml)
    : document_(document),
      context_(context),
      xml_(xml),
      shapes_(xml, document.GetDrawingGroupContainer()),
      vmlLayout_(document.GetDrawingGroupContainer().GetFormatManager()),
      vmlShapes_(xml, document.GetDrawingGroupContainer(),
                 document.GetThemeManager().GetColorScheme(), vmlLayout_) {}

void DrawingExporter::Export(const qro_write::ShapeNode& node, bool insideTextBox,
                             const qro_common::OleData* object,
                             qro_drawing_filter::DrawingMLTextBoxExporter& textBoxes) {
    // A node whose shape the container doesn't know writes nothing at all.
    const Shape* shape = document_.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    if (!shape)
        return;
    const Part part{*context_.relations, textBoxes};
    // The caller's object wins. Only without one does the object kept in the shape's description
    // count, and that can be null too.
    if (!object)
        object = qro_drawing::ShapeDescription::Get(*shape).object.get();
    // The object's picture is written as VML inside of w:object, and the DrawingML form is left
    // out. The layout needs the offsets of this node first, since WriteShape gets no node to take
    // them from.
    if (object && shape->AsAutoShape()) {
        vmlLayout_.SetOffsets(GetShapeOffsets(document_, node));
        ExportObject(*object, shape->AsAutoShape(), part);
        return;
    }
    // A group can't show it.
    if (object)
        ExportObject(*object, nullptr, part);
    const ShapePosition& position = node.GetShapePosition();
    // Text boxes force the inline form whatever wrap the position asks for. This only steers the
    // DrawingML form; VML goes by the position itself.
    const bool isInline = insideTextBox || position.GetWrapType() == ShapePositionValue::INLINE;
    // These shapes are written as VML alone, without alternates. Horizontal rules belong here
    // because their o:hr attributes exist only in VML.
    if (qro_drawing_filter::VMLExporter::IsNeeded(*shape) ||
        WriteVMLLayoutExporter::IsHorizontalRule(*shape)) {
        ExportVML(*shape, node, part);
        return;
    }
    // Asked before any element is opened, as the answer decides whether there is a wrapper. Ask
    // only once for each export, since the call can register a chart.
    const std::string_view requirement =
        GetRequirement(*shape, shapes_.IsPicture(*shape), *context_.relations);
    if (requirement.empty()) {
        ExportDrawing(*shape, node, isInline, part);
        return;
    }
    // Readers take the first choice whose namespace they know, or else the fallback, so the same
    // shape is written in both forms.
    const XMLElement alternates(xml_, "mc:AlternateContent");
    {
        const XMLElement choice(xml_, "mc:Choice", "Requires", requirement);
        ExportDrawing(*shape, node, isInline, part);
    }
    // Each box inside of another one would double the text that is written.
    if (!insideTextBox) {
        const XMLElement fallback(xml_, "mc:Fallback");
        ExportVML(*shape, node, part);
    }
}

void DrawingExporter::ExportVML(const Shape& shape, const qro_write::ShapeNode& node,
                                const Part& part) {
    // The layout keeps the offsets of the shape written last. Without this call the shape would be
    // placed with those of another node.
    vmlLayout_.SetOffsets(GetShapeOffsets(document_, node));
    const XMLElement picture(xml_, "w:pict");
    vmlShapes_.Write(shape, part);
    // Follows the group because the OLE elements name its members by their shape ids. The w:pict
    // element is still open here.
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape())
        ExportMemberObjects(*group);
}

void DrawingExporter::ExportDrawing(const Shape& shape, const qro_write::ShapeNode& node,
                                    bool isInline, const Part& part) {
    const XMLElement drawing(xml_, "w:drawing");
    if (isInline)
        ExportInlineShape(shape, node, part);
    else
        ExportFloatingShape(shape, node, part);
}

void DrawingExporter::ExportInlineShape(const Shape& shape, const qro_write::ShapeNode& node,
                                        const Part& part) {
    const ShapePosition& position = node.GetShapePosition();
    const XMLElement element(xml_, "wp:inline");
    // Distances are attributes, so they must precede the first child element. The children then
    // follow in the order of the schema: extent, effect extent, names, graphic.
    ExportDistances(position);
    ExportExtent(shape);
    ExportEffectExtent(shape, node);
    ExportShape(shape, position, part);
}

void DrawingExporter::ExportFloatingShape(const Shape& shape, const qro_write::ShapeNode& node,
                                          const Part& part) {
    const ShapePosition& position = node.GetShapePosition();
    // Offsets worked out from the node, used as plain distances for readers that can't take a
    // percentage.
    const ShapeOffsets offsets = GetShapeOffsets(document_, node);
    const XMLElement element(xml_, "wp:anchor");
    ExportDistances(position);
    xml_.Attribute("simplePos", false);
    // The schema allows no negative value here, so a z-order of -5 is written as 0. Whether the
    // shape lies behind the text is told by behindDoc instead.
    xml_.Attribute("relativeHeight", std::max(position.GetZOrder(), 0));
    xml_.Attribute("behindDoc", position.GetWrapType() == ShapePositionValue::BEHIND_TEXT);
    xml_.Attribute("locked", position.GetLocked());
    xml_.Attribute("layoutInCell", position.GetLayoutInCell());
    xml_.Attribute("allowOverlap", position.GetAllowOverlap());
    if (position.GetHidden())
        xml_.Attribute("hidden", true);
    // The schema demands this element even though the simplePos attribute above is false and
    // readers ignore the point.
    xml_.Empty("wp:simplePos", "x", 0, "y", 0);

    // A code without a word would leave an empty attribute, so the usual reference of the axis
    // takes its place.
    const auto relativeTo = [](int code, std::u16string_view usual) {
        const std::u16string_view word = GetWord(value_names::REL_FROM, code);
        return word.empty() ? usual : word;
    };
    const int vertical = position.GetVerticalRelativeFrom();
    ExportPlace({"wp:positionH", "wp14:pctPosHOffset",
                 relativeTo(position.GetHorizontalRelativeFrom(), u"column"),
                 GetWord(value_names::X_ALIGN, position.GetXAlignment()), position.GetXOffset(),
                 offsets.x, position.GetXOffsetIsPercentage()});
    // The schema knows no column for vertical places, so COLUMN is turned into PARAGRAPH before
    // the word is looked up.
    ExportPlace({"wp:positionV", "wp14:pctPosVOffset",
                 relativeTo(vertical == AnchorValue::COLUMN ? +AnchorValue::PARAGRAPH : vertical,
                            u"paragraph"),
                 GetWord(value_names::Y_ALIGN, position.GetYAlignment()), position.GetYOffset(),
                 offsets.y, position.GetYOffsetIsPercentage()});
    // From here on the order is that of the schema as well: extent, effect extent, one wrap
    // element, names, graphic, and the relative sizes at the very end.
    ExportExtent(shape);
    ExportEffectExtent(shape, node);
    ExportWrap(position);
    ExportShape(shape, position, part);
    ExportRelativeSize(shape);
}

// Only newer programs know sizes that are parts of a page. Others take the extent.
void DrawingExporter::ExportRelativeSize(const Shape& shape) {
    // The part is a fraction of what the relation names: 0.5 becomes 50000. A relation without a
    // word counts from the margin.
    const auto write = [this](std::string_view element, std::string_view percentage, int relation,
                              float part) {
        const std::u16string_view word = GetWord(value_names::REL_FROM, relation);
        const XMLElement size(xml_, element, "relativeFrom", word.empty() ? u"margin" : word);
        const XMLElement value(xml_, percentage);
        xml_.Integer(std::lround(part * WHOLE));
    };
    // Width and height are independent: either one can be relative while the other stays a fixed
    // length. A shape without client bounds writes neither.
    const auto* bounds = static_cast<const qro_write::WriteShapeBounds*>(shape.GetClientBounds());
    if (bounds && bounds->GetWidthRelative())
        write("wp14:sizeRelH", "wp14:pctWidth", bounds->GetWidthRelation(), bounds->GetWidth());
    if (bounds && bounds->GetHeightRelative())
        write("wp14:sizeRelV", "wp14:pctHeight", bounds->GetHeightRelation(), bounds->GetHeight());
}

// Only newer programs know offsets that are parts of a page.
void DrawingExporter::ExportPlace(const Place& place) {
    // An alignment makes the offset meaningless, so the percentage form is only for places without
    // one.
    if (place.alignment.empty() && place.isPercentage) {
        const XMLElement alternates(xml_, "mc:AlternateContent");
        {
            // The choice has to close before the fallback opens, since they are siblings. An
            // offset of 0.25 is written as 25000.
            const XMLElement choice(xml_, "mc:Choice", "Requires", "wp14");
            const XMLElement element(xml_, place.element, "relativeFrom", place.relativeFrom);
            const XMLElement offset(xml_, place.percentage);
            xml_.Integer(std::lround(place.offset * WHOLE));
        }
        const XMLElement fallback(xml_, "mc:Fallback");
        const XMLElement element(xml_, place.element, "relativeFrom", place.relativeFrom);
        const XMLElement offset(xml_, "wp:posOffset");
        // The distance is used here and not the offset, which is a fraction in this branch and
        // would come out as next to nothing.
        xml_.Integer(ToEmu(place.distance));
        return;
    }
    const XMLElement element(xml_, place.element, "relativeFrom", place.relativeFrom);
    // The element's name and its content hang on the same test: posOffset holds a number, align
    // holds a word. Change both together.
    const XMLElement value(xml_, place.alignment.empty() ? "wp:posOffset" : "wp:align");
    if (place.alignment.empty())
        xml_.Integer(ToEmu(place.offset));
    else
        xml_.Text(place.alignment);
}

void DrawingExporter::ExportDistances(const ShapePosition& position) {
    // The schema allows no negative distances, so these become 0.
    const auto write = [this](std::string_view name, float distance) {
        xml_.Attribute(name, std::max(ToEmu(distance), 0));
    };
    write("distT", position.GetDistanceTop());
    write("distB", position.GetDistanceBottom());
    write("distL", position.GetDistanceLeft());
    write("distR", position.GetDistanceRight());
}

// The text may give the shape a size of its own.
void DrawingExporter::ExportExtent(const Shape& shape) {
    const auto* bounds = static_cast<const qro_write::WriteShapeBounds*>(shape.GetClientBounds());
    // A relative width is a fraction and no length, so the shape's own bounds supply the size
    // then. The height is decided separately.
    const float width =
        bounds && !bounds->GetWidthRelative() ? bounds->GetWidth() : shape.GetBounds().width;
    const float height =
        bounds && !bounds->GetHeightRelative() ? bounds->GetHeight() : shape.GetBounds().height;
    // Extents can't be negative in the schema either.
    xml_.Empty("wp:extent", "cx", std::max(ToEmu(width), 0), "cy", std::max(ToEmu(height), 0));
}

// What a turned shape, its frame and its shadow need beyond its size. A photo that has been turned
// upright is narrower than its extent: told so, other programs draw it over what stands beside it.
void DrawingExporter::ExportEffectExtent(const Shape& shape, const qro_write::ShapeNode& node) {
    // The layout is asked for by story, so the node's root has to lead to one. Without a story or
    // a bitmap builder the element is left out, which the schema permits.
    const qro_write::Story* story = document_.GetStory(*qro_text::NodeUtils::GetRootNode(node));
    if (!context_.bitmapBuilder || !story)
        return;
    // The builder takes a pointer to a non-const shape, hence the cast.
    const qro_graphics::Insets extent = context_.bitmapBuilder->GetLayoutExtent(
        context_.session, const_cast<Shape*>(&shape), story->GetId());
    // A side where the drawing is narrower than its extent has a negative length, and it is
    // written as 0.
    const auto toRoom = [](float length) { return std::max(ToEmu(length), 0); };
    xml_.Empty("wp:effectExtent", "l", toRoom(extent.left), "t", toRoom(extent.top), "r",
               toRoom(extent.right), "b", toRoom(extent.bottom));
}

void DrawingExporter::ExportShape(const Shape& shape, const ShapePosition& position,
                                  const Part& part) {
    {
        // Shapes get other ids when the document is read again.
        const int number = ++lastNumber_;
        const std::u16string& name = qro_drawing::ShapeDescription::Get(shape).name;
        // The running number serves as id and, for shapes without a name, as part of the name: the
        // third one becomes "shape3".
        const XMLElement names(xml_, "wp:docPr", "id", number);
        if (name.empty())
            xml_.Attribute("name", "shape" + std::to_string(number));
        else
            xml_.Attribute("name", name);
        shapes_.WriteDescription(shape);
        // Still an attribute of wp:docPr, so WriteDescription may add only attributes.
        // WriteDetails comes last because it can add child elements, after which no attribute
        // fits.
        if (position.GetHidden())
            xml_.Attribute("hidden", true);
        shapes_.WriteDetails(shape, part);
    }
    {
        // Written even when it stays empty; only a locked aspect ratio puts something inside.
        const XMLElement properties(xml_, "wp:cNvGraphicFramePr");
        if (shape.GetLockAspectRatio()) {
            const XMLElement locks(xml_, "a:graphicFrameLocks");
            xml_.Namespace({"a", "http://schemas.openxmlformats.org/drawingml/2006/main"});
            xml_.Attribute("noChangeAspect", true);
        }
    }
    shapes_.Write(shape, part);
}

void DrawingExporter::ExportWrap(const ShapePosition& position) {
    // Only square, tight and through wraps use the sides; the other kinds have no such attribute.
    const std::u16string_view sides = GetWord(value_names::WRAP_TEXT, position.GetWrapText());
    switch (position.GetWrapType()) {
        case ShapePositionValue::SQUARE:
            xml_.Empty("wp:wrapSquare", "wrapText", sides);
            break;
        case ShapePositionValue::TIGHT:
        case ShapePositionValue::THROUGH: {
            const bool isTight = position.GetWrapType() == ShapePositionValue::TIGHT;
            const XMLElement wrap(xml_, isTight ? "wp:wrapTight" : "wp:wrapThrough", "wrapText",
                                  sides);
            ExportWrapPolygon(position);
            break;
        }
        case ShapePositionValue::TOP_AND_BOTTOM:
            xml_.Empty("wp:wrapTopAndBottom");
            break;
        // Shapes behind and in front of the text both end up here, told apart by the behindDoc
        // attribute of the anchor.
        default:
            xml_.Empty("wp:wrapNone");
            break;
    }
}

// A shape without a polygon has its rectangle.
void DrawingExporter::ExportWrapPolygon(const ShapePosition& position) {
    // The corners of the default rectangle lie at 0 and 21600 on both axes, whatever the size of
    // the shape.
    constexpr int SIDE = 21600;
    const XMLElement element(xml_, "wp:wrapPolygon", "edited", false);
    std::vector<std::array<int, 2>> points = GetWrapPoints(position.GetWrapPolygon());
    // The last point repeats the first one to close the outline.
    if (points.empty())
        points = {{0, 0}, {0, SIDE}, {SIDE, SIDE}, {SIDE, 0}, {0, 0}};
    // Only the first point is wp:start. The five points of the default rectangle give one start
    // and four wp:lineTo.
    std::string_view name = "wp:start";
    for (const auto& [x, y] : points) {
        xml_.Empty(name, "x", x, "y", y);
        name = "wp:lineTo";
    }
}

void DrawingExporter::ExportObject(const qro_common::OleData& object,
                                   qro_drawing_filter::DrawingMLTextBoxExporter& textBoxes) {
    ExportObject(object, nullptr, {*context_.relations, textBoxes});
}

// Objects stand beside a picture in the older markup, which names its shape.
void DrawingExporter::ExportObject(const qro_common::OleData& object,
                                   const qro_drawing::AutoShape* picture, const Part& part) {
    // The same id goes to the frame and to the OLE element, which is how readers find the picture
    // of an object.
    const std::string id = "_x0000_i" + std::to_string(++lastNumber_);
    const XMLElement element(xml_, "w:object");
    if (picture) {
        vmlShapes_.WriteShape(*picture, id, part);
    } else {
        // No wider than a letter: what shows the object is the text beside it.
        xml_.Empty("v:rect", "id", id, "style", "width:12pt;height:12pt", "filled", "f", "stroked",
                   "f");
    }
    WriteObject(object, id);
}

void DrawingExporter::ExportMemberObjects(const qro_drawing::GroupShape& group) {
    // Goes down into nested groups, so objects at any depth are written one after another. Members
    // without an object add nothing.
    for (int index = 0; index < group.GetChildCount(); ++index) {
        const Shape& member = *group.GetChild(index);
        if (const qro_drawing::GroupShape* inner = member.AsGroupShape())
            ExportMemberObjects(*inner);
        else if (const auto& object = qro_drawing::ShapeDescription::Get(member).object)
            WriteObject(*object, vmlShapes_.GetShapeId(*member.AsAutoShape()));
    }
}

// The shapeId must be that of a shape written to the same part. The ObjectID takes a further
// number: with the counter at 4, an object without a picture gets the frame _x0000_i5 and the
// ObjectID _6. AddEmbeddedObject supplies the number of the relationship that r:id refers to.
void DrawingExporter::WriteObject(const qro_common::OleData& object, const std::string& shapeId) {
    xml_.Empty("o:OLEObject", "Type", "Embed", "ProgID", object.GetProgId(), "ShapeID", shapeId,
               "DrawAspect", object.GetDisplayAsIcon() ? "Icon" : "Content", "ObjectID",
               "_" + std::to_string(++lastNumber_), "r:id",
               "rId" + std::to_string(context_.AddEmbeddedObject(object)));
}

}  // namespace qro_write_filter
