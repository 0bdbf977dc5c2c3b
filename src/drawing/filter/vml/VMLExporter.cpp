/*
 * Walks a tree of shapes and writes it as VML elements. HandleShape sends groups to
 * HandleGroupShape, which comes back to it for the members, and single shapes to WriteShape. An
 * element stays open as long as its XMLElement object lives, and its attributes have to be written
 * before its first child. Formats are looked up by index in the format manager. Ids and links
 * between text boxes share the map numbers_, so a box can be referred to before it is written.
 */
#include "drawing/filter/vml/VMLExporter.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "base/xml/XMLWriter.h"
#include "drawing/filter/AdjustValueConverter.h"
#include "drawing/filter/ShapeTurn.h"
#include "drawing/filter/Watermark.h"
#include "drawing/filter/drawingml/DrawingMLTextBoxExporter.h"
#include "drawing/filter/vml/VMLLayoutExporter.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/filter/vml/VMLValueImporter.h"
#include "drawing/filter/vml/VMLWords.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/ShapePath.h"
#include "fonts/FontManager.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_drawing_filter {

using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
using qro_drawing::Segment;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;
using qro_drawing::TextFormat;
using qro_xml::XMLElement;

namespace {

std::string GetPair(float first, float second) {
    return FormatNumber(first) + "," + FormatNumber(second);
}

// Coordinate spaces are counted in whole numbers.
std::string GetWholePair(float first, float second) {
    // Rounds to the nearest whole number and then limits it to the range of int: 10.6 becomes
    // "11".
    const auto format = [](float number) {
        return std::to_string(qro_base::SaturateToInt(std::round(number)));
    };
    return format(first) + "," + format(second);
}

// A path counts when it has a first segment other than END. A shape without a geometry has no
// paths, so the answer is false.
bool HasOutline(const AutoShape& shape) {
    const qro_drawing::GeometryProperties* geometry = shape.GetGeometry();
    const int count = geometry ? geometry->GetShapePathCount() : 0;
    for (int index = 0; index < count; ++index) {
        const qro_drawing::ShapePath& path = *geometry->GetShapePath(index);
        if (path.GetSegmentCount() > 0 && path.GetSegment(0)->GetType() != Segment::END)
            return true;
    }
    return false;
}

std::string_view GetElement(const AutoShape& shape) {
    // Without an outline a shape is drawn as a rectangle.
    if (!HasOutline(shape))
        return "v:rect";
    // The shapes that get here have an outline. Whatever is not named below becomes a general
    // v:shape.
    switch (shape.GetShapeType()) {
        case ShapeValue::RECT:
        case ShapeValue::PICTURE_FRAME:
        case ShapeValue::HOST_CONTROL:
            // With a picture the rectangle is written as v:shape, so that WriteShape also gives it
            // a type or an outline, and its shadow.
            return shape.HasImageFormatIndex() ? "v:shape" : "v:rect";
        case ShapeValue::ROUND_RECT:
            return "v:roundrect";
        case ShapeValue::ELLIPSE:
            return "v:oval";
        case ShapeValue::LINE:
            // Outside of groups its ends would stand for its place and its size.
            return shape.GetGrouped() ? "v:line" : "v:shape";
        default:
            return "v:shape";
    }
}

}  // namespace

// The writer, the format manager, the scheme and the layout are not copied and must outlive the
// exporter.
VMLExporter::VMLExporter(qro_xml::XMLWriter& xml,
                         const qro_drawing::IDrawingGroupContainer& drawings,
                         const qro_common::ColorScheme* colors, const VMLLayoutExporter& layout)
    : xml_(xml), formats_(drawings.GetFormatManager()), colors_(colors), layout_(layout) {}

// One member that needs VML, at whatever depth, makes the whole group need it. An empty group
// doesn't.
bool VMLExporter::IsNeeded(const Shape& shape) {
    if (const AutoShape* autoShape = shape.AsAutoShape())
        return IsWordArt(*autoShape) || autoShape->GetWatermark() ||
               qro_drawing::ShapeDescription::Get(shape).object;
    const GroupShape& group = *shape.AsGroupShape();
    for (int index = 0; index < group.GetChildCount(); ++index) {
        if (IsNeeded(*group.GetChild(index)))
            return true;
    }
    return false;
}

// The text presets stand together.
bool VMLExporter::IsWordArt(const AutoShape& shape) {
    // Relies on the order of the enum: a preset added between these two values would count as word
    // art.
    return shape.GetShapeType() >= ShapeValue::TEXT_PLAIN_TEXT &&
           shape.GetShapeType() < ShapeValue::FLOW_CHART_ALTERNATE_PROCESS;
}

void VMLExporter::Write(const Shape& shape, const Part& part) {
    HandleShape(shape, part);
}

void VMLExporter::HandleShape(const Shape& shape, const Part& part) {
    if (const GroupShape* group = shape.AsGroupShape())
        HandleGroupShape(*group, part);
    else
        WriteShape(*shape.AsAutoShape(), GetShapeId(*shape.AsAutoShape()), part);
}

// The origin and the size of the coordinate space are multiplied by the same scale as the members
// that are placed in it.
void VMLExporter::HandleGroupShape(const GroupShape& group, const Part& part) {
    const float scale = GetMemberScale(&group);
    const qro_drawing::ShapeBounds& space = group.GetChildBounds();
    // One side other than zero is enough. Without a space of its own the group counts in the units
    // of its bounds.
    const bool isGiven = space.width != 0 || space.height != 0;
    const qro_drawing::ShapeBounds& size = isGiven ? space : group.GetBounds();
    const XMLElement element(xml_, "v:group", "style", layout_.GetShapeStyle(group), "coordorigin",
                             GetWholePair(space.x * scale, space.y * scale), "coordsize",
                             GetWholePair(size.width * scale, size.height * scale));
    // These are attributes of the group, so they have to come before the frame and the members.
    WriteDescription(group);
    layout_.WriteAttributes(xml_, group);
    if (group.GetDiagram())
        WriteFrame(group);
    for (int index = 0; index < group.GetChildCount(); ++index)
        HandleShape(*group.GetChild(index), part);
    layout_.WriteWrap(xml_, group);
}

// Opened again, the frame of a diagram is a member like others.
void VMLExporter::WriteFrame(const GroupShape& diagram) {
    // A temporary rectangle over the whole space of the group lets the layout make the style. It
    // has to be marked as grouped and given its bounds before the style is asked for.
    const float scale = GetMemberScale(&diagram);
    const qro_drawing::ShapeBounds& space = diagram.GetChildBounds();
    AutoShape frame(ShapeValue::RECT, true, false);
    frame.SetGrouped(true);
    frame.SetBounds({space.x * scale, space.y * scale, space.width * scale, space.height * scale});
    // Neither filled nor stroked, the frame doesn't show. It carries the number of the diagram.
    const XMLElement element(xml_, "v:rect", "id", GetNumber(diagram.GetShapeId()), "style",
                             layout_.GetShapeStyle(frame), "filled", "f", "fillcolor", "#ffffff",
                             "stroked", "f");
    xml_.Empty("v:stroke");
}

// Works in a fixed order: the shape type as an element before the shape, then the attributes of
// the shape, then its children.
void VMLExporter::WriteShape(const AutoShape& shape, const std::string& id, const Part& part) {
    const ShapeValue::ShapeType type = shape.GetShapeType();
    const std::string_view name = GetElement(shape);
    const bool isGeneral = name == "v:shape";
    // Just a v:shape refers to a preset, and only if the shape came from VML or its preset has a
    // counterpart there. Other general shapes bring their outline with WriteOutline.
    const bool isPreset = isGeneral && type != ShapeValue::CUSTOM &&
                          (shape.IsVML() || AdjustValueConverter::HasCounterpart(shape));
    // The type is a sibling of the shape, so it must be closed before the element of the shape is
    // opened.
    if (isPreset)
        WriteShapeType(shape);

    const XMLElement element(xml_, name, "id", id);
    if (isPreset) {
        // For a preset without a name WriteShapeType has written no element, so there is nothing
        // to refer to and the number alone remains.
        if (const std::u16string typeName = VMLValueImporter::GetName(type); !typeName.empty())
            xml_.Attribute("type", u"#" + typeName);
        xml_.Attribute("o:spt", static_cast<int>(type));
    }
    xml_.Attribute("style", layout_.GetShapeStyle(shape));
    WriteDescription(shape);
    layout_.WriteAttributes(xml_, shape);
    if (isPreset)
        WriteAdj(shape);
    else if (isGeneral)
        WriteOutline(shape);
    // The adjustment counts in 100000ths: 25000 stands for 0.25.
    if (type == ShapeValue::ROUND_RECT && shape.GetAdjustValue())
        xml_.Attribute(
            "arcsize",
            FormatFixed(static_cast<float>(shape.GetAdjustValue()->GetValue(0) / 100000.0)));
    // A line is placed by its two ends, in the scaled units of its group.
    if (name == "v:line") {
        const float scale = GetMemberScale(shape.GetParent());
        const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
        xml_.Attribute("from", GetPair(bounds.x * scale, bounds.y * scale));
        xml_.Attribute(
            "to", GetPair((bounds.x + bounds.width) * scale, (bounds.y + bounds.height) * scale));
    }
    // The last attributes. What follows writes children, after which the element can take no more
    // attributes.
    WriteFillColor(shape);
    WriteLineColor(shape);

    layout_.WriteWrap(xml_, shape);
    WriteTextBox(shape, part);
    if (IsWordArt(shape))
        WriteTextPath(shape);
    WriteStroke(shape);
    WriteFill(shape, part);
    if (isGeneral)
        WriteShadow(shape);
}

void VMLExporter::WriteDescription(const Shape& shape) {
    const auto& description = qro_drawing::ShapeDescription::Get(shape);
    if (!description.text.empty())
        xml_.Attribute("alt", description.text);
    if (!description.title.empty())
        xml_.Attribute("title", description.title);
    if (!description.link.empty())
        xml_.Attribute("href", description.link);
}

// A watermark goes by its name, other shapes by a number from GetNumber.
std::string VMLExporter::GetShapeId(const AutoShape& shape) {
    if (!shape.GetWatermark())
        return GetNumber(shape.GetShapeId());
    return qro_base::ToUtf8(GetWatermarkName(shape));
}

// Shapes get other ids when the document is read again.
std::string VMLExporter::GetNumber(int shapeId) {
    // Numbers are given in the order of the first request. If the ids 57, 12 and 57 are asked for,
    // the answers are 1, 2 and 1, because try_emplace keeps an entry that exists.
    const int next = static_cast<int>(numbers_.size()) + 1;
    return std::to_string(numbers_.try_emplace(shapeId, next).first->second);
}

// A box in a chain has an element without a text of its own.
void VMLExporter::WriteTextBox(const AutoShape& shape, const Part& part) {
    using qro_text::TextDirectionValue;
    const qro_drawing::ClientTextbox* text = shape.GetClientTextbox();
    if (!text && !shape.HasNextLinkedTextBox() && !shape.HasPreviousLinkedTextBox())
        return;
    const XMLElement element(xml_, "v:textbox");
    std::string style;
    // Puts a semicolon between declarations but none before the first.
    const auto add = [&](const std::string& declaration) {
        style += (style.empty() ? "" : ";") + declaration;
    };
    // A link back is not written. It only makes sure that the element exists.
    if (shape.HasNextLinkedTextBox())
        add("mso-next-textbox:#" + GetNumber(shape.GetNextLinkedTextBox()));
    std::string inset;
    if (shape.HasTextFormatIndex()) {
        const TextFormat& format = *formats_.GetTextFormats().Get(shape.GetTextFormatIndex());
        const int flow = format.GetTextFlow();
        if (flow != TextDirectionValue::LR_TB) {
            // Text from bottom to top is written as the flow TB_RL, with a second declaration that
            // turns it round.
            const bool isTurned = flow == TextDirectionValue::BT_LR;
            add("layout-flow:" +
                qro_base::ToUtf8(vml_words::GetWord(vml_words::TEXT_FLOWS,
                                                    isTurned ? TextDirectionValue::TB_RL : flow)));
            if (isTurned)
                add("mso-layout-flow-alt:bottom-to-top");
        }
        if (format.GetFitShapeToText())
            add("mso-fit-shape-to-text:t");
        // The order is left, top, right, bottom. Without a text format the inset stays empty and
        // its attribute is left out.
        const qro_graphics::Insets insets = DrawingMLExporter::GetTextInsets(format, shape);
        inset = FormatPoints(insets.left) + "," + FormatPoints(insets.top) + "," +
                FormatPoints(insets.right) + "," + FormatPoints(insets.bottom);
    }
    if (!style.empty())
        xml_.Attribute("style", style);
    if (!inset.empty())
        xml_.Attribute("inset", inset);
    if (text)
        part.textBoxes.ExportTxbxContent(*text);
    else
        xml_.Empty("w:txbxContent");
}

void VMLExporter::WriteTextPath(const AutoShape& shape) {
    constexpr float TWIPS_PER_POINT = 20;
    if (!shape.HasGeoTextFormatIndex())
        return;
    const qro_drawing::GeoTextFormat& format =
        *formats_.GetGeoTextFormats().Get(shape.GetGeoTextFormatIndex());
    // Without a font manager, or a name for the font, the family is left out of the style.
    const qro_common::FontManager* fonts = qro_common::FontManager::instance;
    const std::string* font = fonts ? fonts->GetFontName(format.GetFontIndex()) : nullptr;
    // Twips are cut to whole points, at least one: 250 gives 12, and 10 gives 1 instead of 0.
    const int size = std::max(static_cast<int>(format.GetFontSize() / TWIPS_PER_POINT), 1);
    std::string style = "font-size:" + std::to_string(size) + "pt";
    if (font)
        style = "font-family:\"" + *font + "\";" + style;
    if (format.GetBold())
        style += ";font-weight:bold";
    if (format.GetItalic())
        style += ";font-style:italic";
    const XMLElement element(xml_, "v:textpath", "style", style);
    if (format.GetTrimmed())
        xml_.Attribute("trim", "t");
    xml_.Attribute("string", format.GetText());
}

}  // namespace qro_drawing_filter
