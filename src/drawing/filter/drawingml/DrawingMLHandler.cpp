/*
 * Turns the elements of a DrawingML part into shapes of a drawing container. While a geometry is
 * open, its reader gets what comes; otherwise an element goes to the function that Find names, or
 * to the format reader of the base class. Start functions push a shape or change the current one,
 * and the end functions of shapes pop it. Names such as ext or hlinkClick mean different things in
 * different places, so place_ notes which elements are open. Links and locks read before there is
 * a shape wait in members until PushShape makes the next one. Formats are registered with the
 * format manager, and shapes hold their indexes.
 */
#include "drawing/filter/drawingml/DrawingMLHandler.h"

#include <algorithm>

#include "base/Saturate.h"
#include "common/colors/ThemeManager.h"
#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ChartImporter.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingContainer.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeDescription.h"
#include "openxml/PackageParts.h"

namespace qro_drawing_filter {

using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing::ShapeBounds;
using qro_drawing::ShapeValue;
using qro_drawing::TextFormat;
using qro_xml::XMLAttribute;
using Words = DrawingMLValueImporter;

namespace {

// In which files count rotations. The model has degrees for shapes, and the same parts for texts.
constexpr double PARTS_PER_DEGREE = 60000;

// Changes the side of a rectangle that the attribute gives.
void ReadSide(const qro_xml::XMLAttributes& attributes, std::u16string_view name, float& side) {
    // A missing attribute leaves the side as it was, so callers pass the present value as the
    // default: an offset with x alone keeps the y of the bounds.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, name))
        side = ReadTwips(*value);
}

}  // namespace

// Gives null for a name that isn't in the table. The callers take that as the sign to hand the
// element to the format reader, so a name added here is taken away from that reader.
const DrawingMLHandler::Element* DrawingMLHandler::Find(std::u16string_view localName) {
    using Handler = DrawingMLHandler;
    static constexpr Element ELEMENTS[] = {
        {u"sp", &Handler::StartSp, &Handler::EndSp},
        {u"grpSp", &Handler::StartGrpSp, &Handler::EndGrpSp},
        {u"spTree", &Handler::StartGrpSp, &Handler::EndGrpSp},
        {u"pic", &Handler::StartPic, &Handler::EndPic},
        {u"cxnSp", &Handler::StartCxnSp, &Handler::EndCxnSp},
        {u"graphicFrame", &Handler::StartGraphicFrame, &Handler::EndGraphicFrame},
        {u"chart", &Handler::StartChart, &Handler::EndChart},
        {u"relIds", &Handler::StartRelIds},
        // The same in texts.
        {u"wsp", &Handler::StartSp, &Handler::EndSp},
        {u"wgp", &Handler::StartGrpSp, &Handler::EndGrpSp},
        {u"wpc", &Handler::StartGrpSp, &Handler::EndGrpSp},
        {u"lockedCanvas", &Handler::StartGrpSp, &Handler::EndGrpSp},

        {u"cNvPr", &Handler::StartCNvPr, &Handler::EndCNvPr},
        {u"hlinkClick", &Handler::StartHlinkClick},
        {u"decorative", &Handler::StartDecorative},
        {u"cNvSpPr", &Handler::StartCNvSpPr},
        {u"spPr", &Handler::StartSpPr, &Handler::EndSpPr},
        {u"grpSpPr", &Handler::StartSpPr, &Handler::EndSpPr},
        {u"grpFill", &Handler::StartGrpFill},
        {u"spLocks", &Handler::StartSpLocks},
        {u"picLocks", &Handler::StartSpLocks},
        {u"graphicFrameLocks", &Handler::StartGraphicFrameLocks},
        {u"xfrm", &Handler::StartXfrm, &Handler::EndXfrm},
        {u"off", &Handler::StartOff},
        {u"ext", &Handler::StartExt},
        {u"chOff", &Handler::StartChOff},
        {u"chExt", &Handler::StartChExt},
        {u"prstGeom", &Handler::StartPrstGeom},
        {u"custGeom", &Handler::StartCustGeom},

        {u"bodyPr", &Handler::StartBodyPr, &Handler::EndBodyPr},
        {u"spAutoFit", &Handler::StartSpAutoFit},
        {u"txXfrm", &Handler::StartTxXfrm},
    };
    return FindElement(ELEMENTS, localName);
}

// The base class is built before context_, so the format manager has to come from the parameter.
// The context is held by reference and must outlive the handler.
DrawingMLHandler::DrawingMLHandler(DrawingMLFilterContext& context)
    : ShapeFormatReader(context.container.GetFormatManager()), context_(context) {}

void DrawingMLHandler::StartElement(std::u16string_view localName,
                                    qro_xml::XMLAttributes& attributes) {
    // The geometry comes first because its children have names of their own meaning. Until it is
    // closed, none of them reaches the table or the format reader.
    if (geometry_.IsOpen())
        geometry_.StartElement(localName, attributes);
    else if (const Element* element = Find(localName))
        (this->*element->start)(attributes);
    else
        StartFormatElement(localName, attributes);
}

void DrawingMLHandler::EndElement(std::u16string_view localName) {
    if (geometry_.IsOpen()) {
        // These two ends belong to the elements that opened the geometry. Were they passed on like
        // the others, the geometry would stay open and swallow the rest of the part.
        if (localName == u"prstGeom" || localName == u"custGeom")
            geometry_.Close();
        else
            geometry_.EndElement(localName);
    } else if (const Element* element = Find(localName)) {
        // Rows without an end function have nothing to undo. A prstGeom that found no shape also
        // ends here, since its geometry was never opened.
        if (element->end)
            (this->*element->end)();
    } else {
        EndFormatElement(localName);
    }
}

void DrawingMLHandler::Reset() {
    drawingContainer_ = nullptr;
    relationships_ = nullptr;
    shapes_.Clear();
    // If the part before broke off within a geometry, the elements of the next one would still go
    // to its reader without this.
    geometry_.Close();
    place_ = {};
    textFormat_.reset();
    ResetFormats();
}

// Makes a shape in the container and gives it what was read ahead of it. Without a container
// nothing is made and the waiting values stay where they are.
void DrawingMLHandler::PushShape(bool group) {
    if (!drawingContainer_)
        return;
    shapes_.Push(*drawingContainer_, group);
    Shape* shape = GetTopShape();
    if (!shape)
        return;
    // Each waiting value is emptied as it is used, so that it goes to one shape. For a group this
    // is the group itself, not the shapes in it.
    if (!link_.empty())
        qro_drawing::ShapeDescription::SetLink(*shape, std::exchange(link_, {}),
                                               std::exchange(tooltip_, {}));
    if (std::exchange(isDecorative_, false))
        qro_drawing::ShapeDescription::SetDecorative(*shape);
    if (std::exchange(locksAspect_, false))
        shape->SetLockAspectRatio(true);
}

// Null for a group as well as for no shape, so the callers that set geometry or shape types pass
// over groups with a single test.
AutoShape* DrawingMLHandler::GetAutoShape() const {
    Shape* shape = GetCurrentShape();
    return shape ? shape->AsAutoShape() : nullptr;
}

void DrawingMLHandler::TakeFill(const qro_common::FillFormat& fill) {
    // Fills are also read for other things than the outline, such as text. The flag keeps those
    // from painting the shape.
    if (Shape* shape = GetCurrentShape(); shape && place_.inShapeProperties)
        shape->SetFillFormatIndex(formats_.GetFillFormats().Register(fill));
}

void DrawingMLHandler::TakeLine(const qro_common::LineFormat& line) {
    if (Shape* shape = GetCurrentShape(); shape && place_.inShapeProperties)
        shape->SetLineFormatIndex(formats_.GetLineFormats().Register(line));
}

// Takes a pointer so that the result of FindValue can be passed on directly: a missing attribute,
// missing relationships and an unknown id all give null.
const std::u16string* DrawingMLHandler::FindPart(const std::u16string* relationshipId) const {
    if (!relationships_ || !relationshipId)
        return nullptr;
    const auto found = relationships_->find(*relationshipId);
    return found != relationships_->end() ? &found->second : nullptr;
}

// Goes in two steps, from the relationship's id to the name of the part and from that name to the
// index of the image. If either step finds nothing, the result is -1.
int DrawingMLHandler::FindImage(const std::u16string& relationshipId) const {
    const std::u16string* part = FindPart(&relationshipId);
    if (!part)
        return -1;
    const auto image = context_.images.find(*part);
    return image != context_.images.end() ? image->second : -1;
}

const qro_common::FormatScheme* DrawingMLHandler::GetFormatScheme() const {
    return context_.themes ? context_.themes->GetFormatScheme() : nullptr;
}

void DrawingMLHandler::TakeLinkedPicture(const std::u16string& relationshipId) {
    Shape* shape = GetCurrentShape();
    const std::u16string* address = FindPart(&relationshipId);
    // Within a picture but outside of its shape properties, the image is the picture itself. A
    // linked image that fills the shape must not replace the source of the picture.
    if (shape && address && IsOwnPicture())
        qro_drawing::ShapeDescription::SetSource(*shape, *address);
}

void DrawingMLHandler::TakeDrawingOf(int picture, const std::u16string& relationshipId) {
    // An index below zero means that the image wasn't found. A picture is also not made the
    // drawing of itself, which happens when both relationships lead to the same image.
    if (const int drawing = FindImage(relationshipId); drawing >= 0 && drawing != picture)
        context_.container.GetImageManager().SetDrawingOf(picture, drawing);
}

// Shapes.

void DrawingMLHandler::StartSp(const Attributes& attributes) {
    // The attribute stands on the shape but matters for its text: StartBodyPr needs it for the
    // text flow, so it is kept until the end of the shape.
    place_.inEastAsianFlow = XMLAttribute::FindValue(attributes, u"normalEastAsianFlow");
    PushShape(false);
}

void DrawingMLHandler::EndSp() {
    place_.inEastAsianFlow = false;
    PoPShape();
}

void DrawingMLHandler::StartGrpSp(const Attributes&) {
    PushShape(true);
}

// The shapes of a group that doesn't say how they count have the units of the group.
void DrawingMLHandler::EndGrpSp() {
    Shape* shape = GetTopShape();
    // This waits for the end because the sizes come from elements inside the group. With bounds of
    // 200 by 100 and a child space of 0 by 0, the space becomes 200 by 100 and the children are
    // not scaled. The origin of the space is kept, and a space with just one side at zero is left
    // alone.
    if (GroupShape* group = shape ? shape->AsGroupShape() : nullptr) {
        const ShapeBounds& space = group->GetChildBounds();
        if (space.width == 0 && space.height == 0) {
            const ShapeBounds& bounds = group->GetBounds();
            group->SetChildBounds({space.x, space.y, bounds.width, bounds.height});
        }
    }
    PoPShape();
}

void DrawingMLHandler::StartPic(const Attributes&) {
    place_.inPicture = true;
    PushShape(false);
    // A plain rectangle is the frame until StartPrstGeom finds another preset for it.
    if (AutoShape* shape = GetAutoShape()) {
        shape->SetShapeType(ShapeValue::PICTURE_FRAME);
        shape->InitGeometryProperties(false, false, ShapeValue::RECT);
    }
}

void DrawingMLHandler::EndPic() {
    place_.inPicture = false;
    PoPShape();
}

void DrawingMLHandler::StartCxnSp(const Attributes&) {
    PushShape(false);
}

void DrawingMLHandler::StartGraphicFrame(const Attributes&) {
    // StartChart and EndChart look at this flag to learn whether a chart already has the shape of
    // its frame.
    place_.inGraphicFrame = true;
    PushShape(false);
}

void DrawingMLHandler::EndGraphicFrame() {
    place_.inGraphicFrame = false;
    PoPShape();
}

// A shape stands for the chart, which is drawn from its own part.
void DrawingMLHandler::StartChart(const Attributes& attributes) {
    using qro_filter_import_openxml::PackageParts;
    // In a frame the chart takes over the frame's shape; elsewhere it needs one of its own.
    // EndChart makes the same test, and the two must agree, or the pushes and pops no longer
    // match.
    if (!place_.inGraphicFrame)
        PushShape(false);
    AutoShape* shape = GetAutoShape();
    if (!shape || !drawingContainer_)
        return;
    shape->SetShapeType(ShapeValue::HOST_CONTROL);
    shape->InitGeometryProperties(false, false);
    const std::u16string* part = FindPart(XMLAttribute::FindValue(attributes, u"id"));
    // The shape has become a host control by now and stays one, even if the chart's part can't be
    // found or nobody imports charts.
    if (!part || !context_.chartImporter)
        return;
    const int container = context_.container.GetDrawingContainerIndex(drawingContainer_);
    // The chart isn't read here. The entry notes which container and which shape it belongs to and
    // the name of its part.
    context_.chartImporter->charts.push_back({static_cast<signed char>(container),
                                              shape->GetShapeId(),
                                              PackageParts::GetPartName(*part)});
}

void DrawingMLHandler::EndChart() {
    if (!place_.inGraphicFrame)
        PoPShape();
}

// The drawing of a diagram was read from a part of its own. The shape is known by that part's name,
// which differs from the name of the diagram's data in the kind of part only. Without a drawing an
// empty group stands for the diagram.
void DrawingMLHandler::StartRelIds(const Attributes& attributes) {
    constexpr std::u16string_view DATA = u"diagrams/data";
    // With a shape already open, that shape stands for the diagram and nothing is looked up.
    if (!drawingContainer_ || GetTopShape())
        return;
    const std::u16string* data = FindPart(XMLAttribute::FindValue(attributes, u"dm"));
    // The number and the ending of the name are carried over: diagrams/data1.xml leads to
    // diagrams/drawing1.xml. A name that starts differently counts as a diagram without a drawing.
    const auto drawing =
        data && data->starts_with(DATA)
            ? context_.diagramDrawings.find(u"diagrams/drawing" + data->substr(DATA.size()))
            : context_.diagramDrawings.end();
    if (drawing != context_.diagramDrawings.end()) {
        // This shape exists already, so it becomes the current one without being pushed, and there
        // is nothing to pop later.
        SetCurrentShape(context_.container.FindShape(drawing->second));
    } else {
        // Popping at once leaves no open shape, but the group remains the current shape for what
        // the caller does next.
        PushShape(true);
        PoPShape();
    }
}

// Properties.

void DrawingMLHandler::StartCNvPr(const Attributes& attributes) {
    // Set before the test for a shape, since EndCNvPr clears it in either case. StartHlinkClick
    // and StartDecorative use it to tell the names of a shape from its other contents.
    place_.inNames = true;
    Shape* shape = GetTopShape();
    if (!shape)
        return;
    qro_drawing::ShapeDescription::Set(*shape, XMLAttribute::FindValue(attributes, u"title"),
                                       XMLAttribute::FindValue(attributes, u"descr"));
    if (const std::u16string* name = XMLAttribute::FindValue(attributes, u"name"))
        qro_drawing::ShapeDescription::SetName(*shape, *name);
}

// The names of a whole drawing come before its shape, and their link holds. Texts have links of
// their own.
void DrawingMLHandler::StartHlinkClick(const Attributes& attributes) {
    const std::u16string* address = FindPart(XMLAttribute::FindValue(attributes, u"id"));
    if (!address)
        return;
    const std::u16string* found = XMLAttribute::FindValue(attributes, u"tooltip");
    const std::u16string tooltip = found ? *found : std::u16string();
    Shape* shape = GetTopShape();
    // With no shape open, the link is kept for PushShape. In an open shape it counts within the
    // names only, and a link that PushShape has already set is not replaced.
    if (!shape) {
        link_ = *address;
        tooltip_ = tooltip;
    } else if (place_.inNames && qro_drawing::ShapeDescription::Get(*shape).link.empty()) {
        qro_drawing::ShapeDescription::SetLink(*shape, *address, tooltip);
    }
}

// That of a whole drawing comes before its shape, too.
void DrawingMLHandler::StartDecorative(const Attributes& attributes) {
    // A missing value or one that is off changes nothing; it doesn't take the mark away from a
    // shape that has it.
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"val");
    if (!value || !ParseOnOffValue(*value))
        return;
    Shape* shape = GetTopShape();
    if (!shape)
        isDecorative_ = true;
    else if (place_.inNames)
        qro_drawing::ShapeDescription::SetDecorative(*shape);
}

void DrawingMLHandler::StartCNvSpPr(const Attributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"txBox");
    AutoShape* shape = GetAutoShape();
    // StartPrstGeom looks for this type later, so the mark must be set before the geometry is
    // read.
    if (shape && value && ParseOnOffValue(*value))
        shape->SetShapeType(ShapeValue::TEXT_BOX);
}

void DrawingMLHandler::StartSpPr(const Attributes&) {
    // Serves shapes and groups alike. Fills, lines and group fills are taken while this is set,
    // and a picture's own image while it is not.
    place_.inShapeProperties = true;
}

void DrawingMLHandler::EndSpPr() {
    place_.inShapeProperties = false;
}

void DrawingMLHandler::StartSpLocks(const Attributes& attributes) {
    AutoShape* shape = GetAutoShape();
    if (!shape)
        return;
    PropertyReader(attributes, *shape).OnOff(u"noChangeAspect", &Shape::SetLockAspectRatio);
    // The file states a ban and the model a permission, so the value is turned round: noRot being
    // on gives a shape that may not be rotated.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"noRot"))
        shape->SetRotateOK(!ParseOnOffValue(*value));
}

// The locks of a whole drawing come before its shape.
void DrawingMLHandler::StartGraphicFrameLocks(const Attributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"noChangeAspect");
    const bool isLocked = value && ParseOnOffValue(*value);
    // An open shape is locked directly. In the other cases the flag is stored, so a value that is
    // off also clears a lock that was still waiting.
    if (Shape* shape = GetTopShape(); shape && isLocked)
        shape->SetLockAspectRatio(true);
    else
        locksAspect_ = isLocked;
}

// The shape is filled like the group around it.
void DrawingMLHandler::StartGrpFill(const Attributes&) {
    Shape* shape = GetCurrentShape();
    if (!shape || !place_.inShapeProperties)
        return;
    // The group's properties stand before its children, so its fill is known here. The index is
    // shared and nothing new is registered. If the group has no fill, the shape keeps what it has.
    if (const Shape* group = shape->GetParent(); group && group->HasFillFormatIndex())
        shape->SetFillFormatIndex(group->GetFillFormatIndex());
}

void DrawingMLHandler::StartXfrm(const Attributes& attributes) {
    // StartOff and StartExt change bounds only while this is set, which keeps the ext of an
    // extension list away from the size of the shape.
    place_.inTransform = true;
    Shape* shape = GetCurrentShape();
    if (!shape)
        return;
    // A value of 2700000 becomes 45 degrees, and 5400000 becomes 90.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"rot"))
        shape->SetRotation(static_cast<float>(ReadNumber(*value) / PARTS_PER_DEGREE));
    const PropertyReader read(attributes, *shape);
    read.OnOff(u"flipH", &Shape::SetFlipHorizontal);
    read.OnOff(u"flipV", &Shape::SetFlipVertical);
}

void DrawingMLHandler::EndXfrm() {
    place_.inTransform = false;
}

void DrawingMLHandler::StartOff(const Attributes& attributes) {
    Shape* shape = GetCurrentShape();
    if (!shape || !place_.inTransform)
        return;
    // The bounds are copied, changed and set again, because position and size come in separate
    // elements and neither may undo the other.
    ShapeBounds bounds = shape->GetBounds();
    ReadSide(attributes, u"x", bounds.x);
    ReadSide(attributes, u"y", bounds.y);
    shape->SetBounds(bounds);
}

// Extensions have the same name.
void DrawingMLHandler::StartExt(const Attributes& attributes) {
    Shape* shape = GetCurrentShape();
    if (!shape || !place_.inTransform)
        return;
    ShapeBounds bounds = shape->GetBounds();
    ReadSide(attributes, u"cx", bounds.width);
    ReadSide(attributes, u"cy", bounds.height);
    shape->SetBounds(bounds);
}

void DrawingMLHandler::StartChOff(const Attributes& attributes) {
    Shape* shape = GetCurrentShape();
    GroupShape* group = shape ? shape->AsGroupShape() : nullptr;
    // Only groups have a space for children, so other shapes are passed over here and in
    // StartChExt.
    if (!group)
        return;
    ShapeBounds space = group->GetChildBounds();
    ReadSide(attributes, u"x", space.x);
    ReadSide(attributes, u"y", space.y);
    group->SetChildBounds(space);
}

void DrawingMLHandler::StartChExt(const Attributes& attributes) {
    Shape* shape = GetCurrentShape();
    GroupShape* group = shape ? shape->AsGroupShape() : nullptr;
    if (!group)
        return;
    ShapeBounds space = group->GetChildBounds();
    ReadSide(attributes, u"cx", space.width);
    ReadSide(attributes, u"cy", space.height);
    group->SetChildBounds(space);
}

// A picture is cut to the preset.
void DrawingMLHandler::StartPrstGeom(const Attributes& attributes) {
    AutoShape* shape = GetAutoShape();
    if (!shape)
        return;
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"prst");
    // Without a name the preset is a rectangle, which also lets a text box stay a text box.
    const ShapeValue::ShapeType preset = value ? Words::GetPrst(*value) : ShapeValue::RECT;
    const bool isTextBox =
        preset == ShapeValue::RECT && shape->GetShapeType() == ShapeValue::TEXT_BOX;
    // A picture stays a picture frame whatever the preset. A text box keeps its type with a
    // rectangle only; with another preset it takes the type of that preset. The geometry below
    // gets the preset in all three cases.
    shape->SetShapeType(place_.inPicture ? ShapeValue::PICTURE_FRAME
                        : isTextBox      ? ShapeValue::TEXT_BOX
                                         : preset);
    shape->InitGeometryProperties(false, false, preset);
    // The image of a picture stands before its shape properties, so its format is registered by
    // now. A copy is changed and registered anew, since the registered format may be in use by
    // other shapes.
    if (place_.inPicture && shape->HasImageFormatIndex()) {
        qro_drawing::ImageFormat image =
            *formats_.GetImageFormats().Get(shape->GetImageFormatIndex());
        image.SetPresetShapeType(preset);
        shape->SetImageFormatIndex(formats_.GetImageFormats().Register(image));
    }
    // From here to the end of prstGeom the elements belong to the geometry reader, which gets the
    // adjustments of the preset this way.
    geometry_.Open(*shape);
}

void DrawingMLHandler::StartCustGeom(const Attributes&) {
    AutoShape* shape = GetAutoShape();
    if (!shape)
        return;
    shape->SetShapeType(ShapeValue::CUSTOM);
    shape->InitGeometryProperties(false, false);
    geometry_.Open(*shape);
}

// The text in the shape.

void DrawingMLHandler::StartBodyPr(const Attributes& attributes) {
    if (!GetCurrentShape())
        return;
    // The format stays open until EndBodyPr, so that children such as spAutoFit can still change
    // it. Whatever an earlier body left is replaced.
    TextFormat& format = textFormat_.emplace();
    format.SetDiagramText(false);
    format.SetFitShapeToText(false);
    format.SetUpright(false);

    // Starting from the insets of a new format gives the sides that the file leaves out their
    // default.
    qro_graphics::Insets insets = format.GetInsets();
    ReadSide(attributes, u"lIns", insets.left);
    ReadSide(attributes, u"tIns", insets.top);
    ReadSide(attributes, u"rIns", insets.right);
    ReadSide(attributes, u"bIns", insets.bottom);
    format.SetInsets(insets);

    const PropertyReader read(attributes, format);
    read.Word(u"wrap", &TextFormat::SetWrapMode, &Words::GetTextWrapMode);
    read.Word(u"anchor", &TextFormat::SetAnchor, &Words::GetTextAnchor);
    read.OnOff(u"upright", &TextFormat::SetUpright);
    read.Number(u"rot", &TextFormat::SetTextRotation);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"numCol")) {
        constexpr int MAX_COLUMNS = 16;
        float gap = 0;
        ReadSide(attributes, u"spcCol", gap);
        // The number is saturated before it is clamped, so a huge one can't overflow. A count of 0
        // becomes 1, 40 becomes 16, and a negative gap becomes 0. Columns are kept with the shape,
        // not in the text format.
        const int count = qro_base::SaturateToInt(ReadNumber(*value));
        qro_drawing::ShapeDescription::SetTextColumns(
            *GetCurrentShape(), std::clamp(count, 1, MAX_COLUMNS), std::max(gap, 0.f));
    }
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"vert")) {
        // The same word can mean another flow in East Asian text, hence the flag from StartSp.
        format.SetTextFlow(
            static_cast<uint8_t>(Words::GetTextFlow(*value, place_.inEastAsianFlow)));
    }
}

void DrawingMLHandler::EndBodyPr() {
    Shape* shape = GetCurrentShape();
    if (shape && textFormat_) {
        // A derived class has its say before the format is registered; later changes to the local
        // format would not reach the shape.
        CompleteTextFormat(*textFormat_);
        shape->SetTextFormatIndex(formats_.GetTextFormats().Register(*textFormat_));
    }
    textFormat_.reset();
}

void DrawingMLHandler::StartSpAutoFit(const Attributes&) {
    // Outside of a text body no format is open, and the element is ignored.
    if (textFormat_)
        textFormat_->SetFitShapeToText(true);
}

// Text that stands upright in a shape that lies on its side is turned back.
void DrawingMLHandler::StartTxXfrm(const Attributes& attributes) {
    // In the parts that texts use, a quarter turn is 5400000. A float holds that number exactly,
    // so the comparison below can be exact.
    constexpr float QUARTER = 90 * PARTS_PER_DEGREE;
    Shape* shape = GetCurrentShape();
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"rot");
    // The rotation is added to a format that is already there, so the text body has to be read
    // before this element.
    if (!shape || !shape->HasTextFormatIndex() || !value)
        return;
    const auto rotation = static_cast<float>(ReadNumber(*value));
    TextFormat format = *formats_.GetTextFormats().Get(shape->GetTextFormatIndex());
    // 5400000 turns into -5400000, while 10800000, for example, is taken as it is.
    format.SetTextRotation(rotation == QUARTER ? -QUARTER : rotation);
    shape->SetTextFormatIndex(formats_.GetTextFormats().Register(format));
}

}  // namespace qro_drawing_filter
