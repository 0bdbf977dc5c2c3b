/*
 * Turns a shape into DrawingML on an XML writer. Write picks one of four forms, a group, a chart,
 * a picture or a plain shape, and groups run through their members and make the same choice for
 * each, to any depth. An XMLElement closes its element when it goes out of scope, so the bare
 * blocks decide what is nested in what, and attributes have to be written before the first child.
 * Pictures, charts and links go through the relationships of the part being written. The one state
 * that lasts between calls here is the map of chain numbers for linked text boxes.
 */
#include "drawing/filter/drawingml/DrawingMLExporter.h"

#include <algorithm>
#include <string>

#include "base/xml/XMLWriter.h"
#include "drawing/filter/drawingml/DrawingMLTextBoxExporter.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/drawingml/DrawingMLWords.h"
#include "drawing/filter/drawingml/ShapeGeometryExporter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageFormat.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "openxml/OpenXMLExportRelsManager.h"

namespace qro_drawing_filter {

using qro_drawing::GroupShape;
using qro_drawing::Image;
using qro_drawing::Shape;
using qro_drawing::ShapeBounds;
using qro_drawing::ShapeValue;
using qro_drawing::TextFormat;
using qro_text::TextDirectionValue;
using qro_xml::XMLElement;

namespace {

// The a, pic and c prefixes are declared on the elements that bring them in. The wps, wpg and r
// prefixes are used here without a declaration, so an enclosing element has to supply them.
constexpr qro_xml::XMLNamespace DRAWINGML = {
    "a", "http://schemas.openxmlformats.org/drawingml/2006/main"};
constexpr qro_xml::XMLNamespace PICTURE = {
    "pic", "http://schemas.openxmlformats.org/drawingml/2006/picture"};
constexpr qro_xml::XMLNamespace CHART = {"c",
                                         "http://schemas.openxmlformats.org/drawingml/2006/chart"};
// The uri of a:graphicData tells a reader what kind of content follows, so it has to match the
// element that the same branch of Write opens: this one goes with wps:wsp, the next with wpg:wgp.
constexpr std::string_view SHAPE_URI =
    "http://schemas.microsoft.com/office/word/2010/wordprocessingShape";
constexpr std::string_view GROUP_URI =
    "http://schemas.microsoft.com/office/word/2010/wordprocessingGroup";

// True is not enough to write a chart: callers also need a number other than 0 from AddChart, and
// otherwise treat the shape as a picture or a plain shape.
bool IsChart(const Shape& shape) {
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    return autoShape && autoShape->GetShapeType() == ShapeValue::HOST_CONTROL;
}

std::string GetRelationship(int number) {
    return "rId" + std::to_string(number);
}

// That of a shape which says nothing about its text.
TextFormat MakeUsualTextFormat() {
    TextFormat format;
    // Set outright, so that WriteTextFormat leaves out the upright attribute for this format.
    format.SetUpright(false);
    return format;
}

// The trapezoid of VML stands upside down.
bool IsFlippedVertically(const Shape& shape) {
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    const bool isTurned = autoShape && autoShape->IsVML() &&
                          autoShape->GetShapeType() == qro_drawing::ShapeValue::TRAPEZOID;
    // Comparing two bools with != toggles the first: a VML trapezoid without a flip is written as
    // flipped, one with a flip as not flipped, and other shapes keep their own value.
    return shape.GetFlipVertical() != isTurned;
}

}  // namespace

const Image* DrawingMLExporter::FindImage(const Shape& shape) const {
    return shape.AsAutoShape() ? formats_.FindImage(shape.GetImageFormatIndex()) : nullptr;
}

bool DrawingMLExporter::IsPicture(const Shape& shape) const {
    // Two ways lead to a picture: a picture frame with an image index, even if no image is found
    // for it, or an auto shape of any type whose index leads to an image.
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    // A frame that never had a picture is a rectangle.
    return (autoShape && autoShape->GetShapeType() == ShapeValue::PICTURE_FRAME &&
            shape.HasImageFormatIndex()) ||
           FindImage(shape);
}

// The order of the tests matters. AddChart is called only for chart shapes, and when it returns 0
// the shape falls through to the picture and plain forms. What is not a group has to be an auto
// shape, because the writers below dereference AsAutoShape.
void DrawingMLExporter::Write(const Shape& shape, const Part& part) {
    const XMLElement graphic(xml_, "a:graphic");
    xml_.Namespace(DRAWINGML);
    const XMLElement data(xml_, "a:graphicData");
    if (const GroupShape* group = shape.AsGroupShape()) {
        xml_.Attribute("uri", GROUP_URI);
        const XMLElement element(xml_, "wpg:wgp");
        WriteGroupContent(*group, part);
    } else if (const int chart = IsChart(shape) ? part.relations.AddChart(shape.GetShapeId()) : 0) {
        xml_.Attribute("uri", CHART.uri);
        WriteChart(chart);
    } else if (IsPicture(shape)) {
        xml_.Attribute("uri", PICTURE.uri);
        WriteImage(shape, part);
    } else {
        xml_.Attribute("uri", SHAPE_URI);
        WriteShape(shape, 0, part);
    }
}

// The children follow the sequence that the schema sets for wps:wsp: names, locks, properties,
// style, text box, bodyPr. With number 0 no wps:cNvPr is written.
void DrawingMLExporter::WriteShape(const Shape& shape, int number, const Part& part) {
    const TextFormat text =
        shape.HasTextFormatIndex()
            ? *drawings_.GetFormatManager().GetTextFormats().Get(shape.GetTextFormatIndex())
            : MakeUsualTextFormat();
    const XMLElement element(xml_, "wps:wsp");
    // This attribute belongs to wps:wsp and not to wps:bodyPr, so it is written here, before the
    // first child, and not in WriteTextFormat.
    if (text.GetTextFlow() == TextDirectionValue::LR_TB_V)
        xml_.Attribute("normalEastAsianFlow", true);
    // A member without a name of its own gets one from its number, such as "차일드 3" for number 3.
    if (number > 0)
        WriteNames("wps:cNvPr", shape, number, "차일드 " + std::to_string(number), part);
    WriteLocks(*shape.AsAutoShape());
    {
        const XMLElement properties(xml_, "wps:spPr");
        WriteShapePosition("a:xfrm", shape);
        ShapeGeometryExporter(xml_, *shape.AsAutoShape()).Write();
        formats_.WriteFormats(shape, part.relations);
    }
    if (const qro_drawing::ShapeStyle* style = shape.GetShapeStyle())
        formats_.WriteStyle(*style);
    WriteTextBox(shape, part);
    WriteTextFormat(text, *shape.AsAutoShape());
}

// The name given in the description wins over the one passed in. Attributes come first and
// WriteDetails last, since it opens child elements.
void DrawingMLExporter::WriteNames(std::string_view element, const Shape& shape, int number,
                                   std::string_view name, const Part& part) {
    const std::u16string& given = qro_drawing::ShapeDescription::Get(shape).name;
    const XMLElement names(xml_, element, "id", number);
    if (given.empty())
        xml_.Attribute("name", name);
    else
        xml_.Attribute("name", given);
    WriteDescription(shape);
    WriteDetails(shape, part);
}

void DrawingMLExporter::WriteDescription(const Shape& shape) {
    const auto& description = qro_drawing::ShapeDescription::Get(shape);
    if (!description.text.empty())
        xml_.Attribute("descr", description.text);
    if (!description.title.empty())
        xml_.Attribute("title", description.title);
}

// What has been described since then does more than decorate.
void DrawingMLExporter::WriteDetails(const Shape& shape, const Part& part) {
    constexpr qro_xml::XMLNamespace DECORATIVE = {
        "adec", "http://schemas.microsoft.com/office/drawing/2017/decorative"};
    constexpr std::string_view DECORATIVE_URI = "{C183D7F6-B498-43B3-948B-1728B52AA6E4}";
    // The link comes before the extension list, as the schema orders them, and is written whether
    // or not the shape is decorative.
    WriteLink(shape, part);
    const auto& description = qro_drawing::ShapeDescription::Get(shape);
    if (!description.decorative || !description.text.empty())
        return;
    const XMLElement extensions(xml_, "a:extLst");
    // Declared again because this method is public and can run outside a:graphic, where Write has
    // declared the prefix.
    xml_.Namespace(DRAWINGML);
    const XMLElement extension(xml_, "a:ext", "uri", DECORATIVE_URI);
    const XMLElement mark(xml_, "adec:decorative");
    xml_.Namespace(DECORATIVE);
    xml_.Attribute("val", 1);
}

void DrawingMLExporter::WriteLink(const Shape& shape, const Part& part) {
    const auto& description = qro_drawing::ShapeDescription::Get(shape);
    if (description.link.empty())
        return;
    using Kind = qro_filter_import_openxml::OpenXMLExportRelsManager::AddressKind;
    const XMLElement element(xml_, "a:hlinkClick");
    xml_.Namespace(DRAWINGML);
    // The address goes into the relationships of the part; the element carries only the id, such
    // as rId5 for number 5.
    xml_.Attribute("r:id",
                   GetRelationship(part.relations.AddAddress(Kind::HYPERLINK, description.link)));
    if (!description.tooltip.empty())
        xml_.Attribute("tooltip", description.tooltip);
}

void DrawingMLExporter::WriteLocks(const qro_drawing::AutoShape& shape) {
    const XMLElement properties(xml_, "wps:cNvSpPr");
    if (shape.GetShapeType() == ShapeValue::TEXT_BOX)
        xml_.Attribute("txBox", true);
    const qro_xml::XMLOptionalElement locks(xml_, "a:spLocks");
    if (shape.GetLockAspectRatio())
        xml_.Attribute("noChangeAspect", true);
    // Some kinds of shapes never turn here, but do in other programs.
    const bool neverTurns =
        !qro_drawing::AutoShape(shape.GetShapeType(), shape.IsVML(), false).IsRotateOK();
    if (!shape.IsRotateOK() && !neverTurns)
        xml_.Attribute("noRot", true);
}

// The text of diagrams has the whole shape, that of others the part which the outline leaves it.
qro_graphics::Insets DrawingMLExporter::GetTextInsets(const TextFormat& text,
                                                      const qro_drawing::AutoShape& shape) {
    qro_graphics::Insets insets = text.GetInsets();
    const qro_drawing::GeometryProperties* geometry = shape.GetGeometry();
    if (!text.GetDiagramText() || !geometry || !geometry->GetTextBoxRect())
        return insets;
    const ShapeBounds& bounds = shape.GetBounds();
    qro_drawing::GeometryContext context;
    context.formulas = geometry->GetFormulas();
    context.adjustValue = shape.GetAdjustValue();
    // The frame starts at 0, 0, so the text rectangle comes out relative to the shape's own corner
    // and not to its place on the page.
    context.frame = qro_graphics::Rect(0, 0, bounds.width, bounds.height);
    const qro_graphics::Rect rect = geometry->GetTextBoxRect()->GetResult(&context);
    // Takes the margin between outline and text rectangle off each inset, as readers add the
    // insets to that rectangle. In a shape 100 wide with a rectangle at x 10 and 80 wide, insets
    // of 12 on the left and right both become 2. An inset smaller than its margin turns negative,
    // which lets the text reach beyond the rectangle.
    insets.left -= rect.x;
    insets.top -= rect.y;
    insets.right -= bounds.width - rect.x - rect.width;
    insets.bottom -= bounds.height - rect.y - rect.height;
    return insets;
}

void DrawingMLExporter::WriteTextFormat(const TextFormat& text,
                                        const qro_drawing::AutoShape& shape) {
    const auto flow = static_cast<TextDirectionValue::DIRECTION>(text.GetTextFlow());
    const std::u16string_view direction = words::GetText(words::TEXT_FLOWS, flow);
    const std::u16string_view anchor = words::GetText(words::TEXT_ANCHORS, text.GetAnchor());
    const qro_graphics::Insets insets = GetTextInsets(text, shape);
    // A flow or anchor without a word falls back to horz or t, and any wrap mode other than
    // WRAP_SQUARE becomes none.
    const XMLElement element(
        xml_, "wps:bodyPr", "rot", qro_base::SaturateToInt(text.GetTextRotation()), "vert",
        direction.empty() ? u"horz" : direction, "wrap",
        text.GetWrapMode() == qro_drawing::TextValue::WRAP_SQUARE ? "square" : "none", "lIns",
        ToEmu(insets.left), "tIns", ToEmu(insets.top), "rIns", ToEmu(insets.right), "bIns",
        ToEmu(insets.bottom), "anchor", anchor.empty() ? u"t" : anchor);
    const auto& description = qro_drawing::ShapeDescription::Get(shape);
    // The columns are attributes of wps:bodyPr too, so they have to come before the autofit child
    // below.
    if (description.textColumns > 0) {
        xml_.Attribute("numCol", description.textColumns);
        xml_.Attribute("spcCol", ToEmu(description.textColumnGap));
    }
    if (text.GetUpright())
        xml_.Attribute("upright", true);
    xml_.Empty(text.GetFitShapeToText() ? "a:spAutoFit" : "a:noAutofit");
}

void DrawingMLExporter::WriteImage(const Shape& shape, const Part& part) {
    const int image = shape.GetImageFormatIndex();
    const XMLElement picture(xml_, "pic:pic");
    xml_.Namespace(PICTURE);
    {
        const XMLElement names(xml_, "pic:nvPicPr");
        WriteNames("pic:cNvPr", shape, 0, "이미지", part);
        // The element that WriteNames opened is closed when it returns, so this one becomes its
        // sibling inside pic:nvPicPr.
        const XMLElement properties(xml_, "pic:cNvPicPr");
        if (shape.GetLockAspectRatio())
            xml_.Empty("a:picLocks", "noChangeAspect", true);
    }
    {
        const XMLElement fill(xml_, "pic:blipFill");
        formats_.WriteImage(image, qro_drawing::ShapeDescription::Get(shape).source,
                            part.relations);
    }
    const XMLElement properties(xml_, "pic:spPr");
    WriteShapePosition("a:xfrm", shape);
    ShapeGeometryExporter geometry(xml_, *shape.AsAutoShape());
    // A custom outline is written from the shape itself. Otherwise the preset comes from the image
    // format, not from the shape's type.
    if (shape.AsAutoShape()->GetShapeType() == ShapeValue::CUSTOM)
        geometry.Write();
    else
        geometry.WritePreset(formats_.GetImageFormat(image).GetPresetShapeType());
    formats_.WriteFormats(shape, part.relations);
}

void DrawingMLExporter::WriteChart(int relationship) {
    const XMLElement chart(xml_, "c:chart");
    xml_.Namespace(CHART);
    xml_.Attribute("r:id", GetRelationship(relationship));
}

void DrawingMLExporter::WriteGroupContent(const GroupShape& group, const Part& part) {
    xml_.Empty("wpg:cNvGrpSpPr");
    {
        const XMLElement properties(xml_, "wpg:grpSpPr");
        WriteShapePosition("a:xfrm", group);
    }
    // Numbers start at 1 in each group. With a diagram, the frame takes 1 and the first child 2.
    int number = 0;
    if (group.GetDiagram())
        WriteFrame(group.GetChildBounds(), ++number);
    for (int index = 0; index < group.GetChildCount(); ++index)
        WriteMember(*group.GetChild(index), ++number, part);
}

// Groups are as large as what they hold, but a diagram keeps its frame.
void DrawingMLExporter::WriteFrame(const ShapeBounds& bounds, int number) {
    qro_drawing::AutoShape frame(ShapeValue::RECT, false, false);
    frame.SetBounds(bounds);
    const XMLElement element(xml_, "wps:wsp");
    xml_.Empty("wps:cNvPr", "id", number, "name", "차일드 " + std::to_string(number));
    xml_.Empty("wps:cNvSpPr");
    {
        const XMLElement properties(xml_, "wps:spPr");
        WriteShapePosition("a:xfrm", frame);
        ShapeGeometryExporter(xml_, frame).Write();
        xml_.Empty("a:noFill");
        const XMLElement line(xml_, "a:ln");
        xml_.Empty("a:noFill");
    }
    WriteTextFormat(MakeUsualTextFormat(), frame);
}

void DrawingMLExporter::WriteMember(const Shape& shape, int number, const Part& part) {
    if (const GroupShape* group = shape.AsGroupShape()) {
        const XMLElement element(xml_, "wpg:grpSp");
        WriteNames("wpg:cNvPr", shape, number, "그룹 " + std::to_string(number), part);
        WriteGroupContent(*group, part);
        return;
    }
    // Inside a group a chart needs a wpg:graphicFrame with a position of its own. The a prefix is
    // already in scope from the a:graphic around the outermost group.
    if (const int chart = IsChart(shape) ? part.relations.AddChart(shape.GetShapeId()) : 0) {
        const XMLElement frame(xml_, "wpg:graphicFrame");
        WriteNames("wpg:cNvPr", shape, number, "차트 " + std::to_string(number), part);
        xml_.Empty("wpg:cNvFrPr");
        WriteShapePosition("wpg:xfrm", shape);
        const XMLElement graphic(xml_, "a:graphic");
        const XMLElement data(xml_, "a:graphicData", "uri", CHART.uri);
        WriteChart(chart);
        return;
    }
    if (IsPicture(shape))
        WriteImage(shape, part);
    else
        WriteShape(shape, number, part);
}

void DrawingMLExporter::WriteShapePosition(std::string_view name, const Shape& shape) {
    // Serves both pairs of elements below. Offsets may be negative, but a negative size is written
    // as 0, since DrawingML allows no negative extents.
    const auto write = [this](std::string_view offset, std::string_view extent,
                              const ShapeBounds& bounds) {
        xml_.Empty(offset, "x", ToEmu(bounds.x), "y", ToEmu(bounds.y));
        xml_.Empty(extent, "cx", ToEmu(std::max(bounds.width, 0.0f)), "cy",
                   ToEmu(std::max(bounds.height, 0.0f)));
    };
    const XMLElement transform(xml_, name);
    if (shape.GetRotation() != 0)
        xml_.Attribute("rot", ToAngle(shape.GetRotation()));
    if (shape.GetFlipHorizontal())
        xml_.Attribute("flipH", true);
    if (IsFlippedVertically(shape))
        xml_.Attribute("flipV", true);
    write("a:off", "a:ext", shape.GetBounds());
    const GroupShape* group = shape.AsGroupShape();
    if (!group)
        return;
    // Members count in the units of the group unless it has others for them.
    ShapeBounds space = group->GetChildBounds();
    // If both sizes are 0, the group's own size is taken, so that members keep a scale of 1: a
    // group of 200 by 100 gets a child extent of 200 by 100. The child offset stays as it is.
    if (space.width == 0 && space.height == 0)
        space = {space.x, space.y, group->GetBounds().width, group->GetBounds().height};
    write("a:chOff", "a:chExt", space);
}

// The first box of a chain has all its text.
void DrawingMLExporter::WriteTextBox(const Shape& shape, const Part& part) {
    const bool continues = shape.HasPreviousLinkedTextBox();
    const bool isLinked = continues || shape.HasNextLinkedTextBox();
    // A box with content of its own is written as wps:txbx, with the chain's id if it starts a
    // chain. A linked box without content only points to its chain and its place there.
    if (const qro_drawing::ClientTextbox* textBox = shape.GetClientTextbox()) {
        const XMLElement element(xml_, "wps:txbx");
        if (isLinked && !continues)
            xml_.Attribute("id", FindChainPlace(shape).chainId);
        part.textBoxes.ExportTxbxContent(*textBox);
    } else if (isLinked) {
        const ChainPlace place = FindChainPlace(shape);
        xml_.Empty("wps:linkedTxbx", "id", place.chainId, "seq", place.sequence);
    }
}

DrawingMLExporter::ChainPlace DrawingMLExporter::FindChainPlace(const Shape& shape) {
    const Shape* first = &shape;
    int sequence = 0;
    // Walks back along the links and counts the steps. A previous box that cannot be found ends
    // the walk, and the last one reached counts as the first.
    while (const Shape* previous = first->HasPreviousLinkedTextBox()
                                       ? drawings_.FindShape(first->GetPreviousLinkedTextBox())
                                       : nullptr) {
        // Stops when the links lead back to the shape where the walk began, which would otherwise
        // go round without end.
        if (previous == &shape)
            break;
        first = previous;
        ++sequence;
    }
    const int nextId = static_cast<int>(chainIds_.size()) + 1;
    // try_emplace adds a number only for a first box not met before, so the boxes of a chain share
    // an id in whatever order they are written. If the third box of the first chain comes first,
    // it gets id 1 and sequence 2, and the first box later finds id 1 again. The keys are
    // addresses, so the shapes have to stay in place during the export.
    return {chainIds_.try_emplace(first, nextId).first->second, sequence};
}

}  // namespace qro_drawing_filter
