/*
 * Gathers the shapes of a document while its text is written, and afterwards builds the tables
 * that place them in a binary Word file. During the text, WriteInline, AddFloating and AddObject
 * record shapes through Add, which keeps main text and headers apart, while pictures in the line
 * go straight into the data with a mark in the text. The texts and objects of the recorded shapes
 * are then written in the order of GetTexts, with AddText noting each end. Write comes last, as it
 * turns the recorded positions and ends into tables and runs the export. The anchors and text
 * numbers are kept by the address of the shape, so a recorded shape must stay where it is until
 * then.
 */
#include "write/filter/doc/write/DrawingTables.h"

#include <algorithm>

#include "base/Saturate.h"
#include "common/OleData.h"
#include "common/graphics/TransformUtil.h"
#include "common/shapes/LineFormat.h"
#include "ctrl/IBitmapBuilder.h"
#include "drawing/filter/ShapeTurn.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeFormats.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/records/FTXBXS.h"
#include "write/filter/doc/records/Fld.h"
#include "write/filter/doc/records/PICF.h"
#include "write/filter/doc/records/Tbkd.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/DocTextWriter.h"
#include "write/filter/doc/write/PlcWriter.h"
#include "write/filter/story/AnchorExtents.h"
#include "write/filter/story/OfficeArtPosition.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/fields/FieldType.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_drawing::AutoShape;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;
using qro_graphics::Rect;
using qro_write::ShapeNode;
using qro_write::ShapePosition;

namespace {

// This mark carries the position of its picture in the data. SHAPE_MARK carries none: the position
// in the text that Add recorded leads to its shape.
constexpr char16_t PICTURE_MARK = 1;
constexpr char16_t SHAPE_MARK = 8;

// How far behind the last position tables close.
constexpr uint32_t GAP = 3;

bool IsPicture(const Shape& shape) {
    const AutoShape* const own = shape.AsAutoShape();
    return own && (own->GetShapeType() == ShapeValue::PICTURE_FRAME ||
                   own->GetShapeType() == ShapeValue::HOST_CONTROL);
}

// Stands in the line for a shape that can only float. It looks like that shape as far as a picture
// can.
std::unique_ptr<AutoShape> MakePictureFrame(const Shape& source) {
    // Only looks are taken over, as indexes into the formats that the document shares. The text
    // box and its story stay with the source, so the frame brings no second copy of the text.
    auto frame = std::make_unique<AutoShape>(ShapeValue::PICTURE_FRAME, false, false);
    frame->SetParent(source.GetParent());
    frame->SetConnectType(source.GetConnectType());
    frame->SetFillFormatIndex(source.GetFillFormatIndex());
    frame->SetLineFormatIndex(source.GetLineFormatIndex());
    frame->SetOuterShadowFormatIndex(source.GetOuterShadowFormatIndex());
    frame->SetInnerShadowFormatIndex(source.GetInnerShadowFormatIndex());
    frame->SetReflectionFormatIndex(source.GetReflectionFormatIndex());
    frame->SetGlowFormatIndex(source.GetGlowFormatIndex());
    frame->SetSoftEdgeFormatIndex(source.GetSoftEdgeFormatIndex());
    frame->SetImageFormatIndex(source.GetImageFormatIndex());
    frame->SetTextFormatIndex(source.GetTextFormatIndex());
    frame->SetGeoTextFormatIndex(source.GetGeoTextFormatIndex());
    frame->SetInkFormatIndex(source.GetInkFormatIndex());
    frame->SetBounds(source.GetBounds());
    frame->SetRotation(source.GetRotation());
    // The client bounds may hold a size that the text gives the shape, which GetBounds prefers to
    // the shape's own. The frame needs its own copy to come out as large as the source.
    if (source.GetClientBounds())
        frame->SetClientBounds(source.GetClientBounds()->Clone());
    return frame;
}

// Swaps width and height for a shape that lies on its side: 200 by 100 becomes 100 by 200. A
// second call brings the first size back, which GetPlace relies on. Other shapes keep their
// bounds.
void TurnBounds(const Shape& shape, Rect& bounds) {
    if (qro_drawing_filter::ShapeTurn::Get(shape).LiesOnSide())
        qro_graphics::TransformUtil::Rotate(bounds, -90);
}

// The outline of a picture is a border of the text, too. Its colour there is the nearest of the few
// that it can have.
Brc80 GetBorder(Shape& shape, const qro_write::Document& document) {
    const qro_drawing::FormatManager& formats =
        document.GetDrawingGroupContainer().GetFormatManager();
    const auto* line = qro_drawing::ShapeFormats(shape, formats).Get<qro_common::LineFormat>();
    // A line without a fill isn't seen, so the picture gets the empty border.
    if (!line || !line->GetFillFormat().GetFilled())
        return {};
    qro_text::BorderLine border;
    border.SetWidth(line->GetWidth());
    // A border has one style for both properties of the line. A compound line wins, and its dashes
    // are lost; only a single line is styled by its dashes.
    border.SetStyle(line->GetCompoundStyle() == qro_common::LineValue::COMPOUND_SNG
                        ? doc_values::DASH_STYLES.GetValue(line->GetDashStyle())
                        : doc_values::COMPOUND_STYLES.GetValue(line->GetCompoundStyle()));
    Brc80 stored = Brc80::FromBorderLine(border, nullptr);
    // Set after the conversion, which is given no colour of the line, so that the nearest palette
    // entry is what stays in the border.
    stored.ico = static_cast<uint8_t>(doc_values::FindNearestIco(
        line->GetFillFormat().GetColor(), document.GetThemeManager().GetColorScheme()));
    return stored;
}

// How many pixels an inch of the shape needs to lose nothing of its picture, nor in print.
float GetResolution(const Shape& shape, const qro_write::DrawingGroupContainer& drawings) {
    constexpr float PRINTED = 300;
    constexpr float TWIPS_PER_INCH = 1440;
    const auto* format = qro_common::Find(drawings.GetFormatManager().GetImageFormats(),
                                          shape.GetImageFormatIndex());
    // A missing format leads to no picture, and no picture to no size. So the check below also
    // covers the format that is used for the crop.
    const qro_drawing::Image* picture =
        format ? drawings.GetImageManager().GetImage(format->GetImageIndex()) : nullptr;
    const auto size = picture ? qro_drawing::getPictureSize(*picture) : std::nullopt;
    if (!size || !(shape.GetBounds().width > 0))
        return PRINTED;
    const qro_graphics::Insets& crop = format->GetCrop();
    // Cropped parts don't count, as they aren't shown. A picture 3000 pixels wide with a quarter
    // cropped on both sides shows 1500; over 2880 twips, which are two inches, that makes 750
    // pixels an inch. With 300 pixels shown it would be 150, and PRINTED wins.
    const float shown = static_cast<float>(size->width) * (1 - crop.left - crop.right);
    return std::max(PRINTED, shown * TWIPS_PER_INCH / shape.GetBounds().width);
}

// Whether the text has a field around the shape already. Some programs show the words of one that
// stands in another.
bool IsResultOfShapeField(const ShapeNode& node) {
    // The shape must stand directly between the separator and the end of the field. With anything
    // else beside it in the result, WriteInline puts a field of its own around it.
    const auto& paragraph = static_cast<const qro_text::ParagraphNode&>(*node.GetParent());
    const int index = paragraph.GetChildIndex(node.GetStart());
    if (index < 1 || index + 1 >= paragraph.GetChildCount() ||
        paragraph.GetChildNode(index - 1)->GetNodeType() != qro_text::NODE_SEPARATE_FIELD ||
        paragraph.GetChildNode(index + 1)->GetNodeType() != qro_text::NODE_END_FIELD)
        return false;
    const qro_write::Field* field =
        static_cast<const qro_write::FieldNode*>(paragraph.GetChildNode(index - 1))->GetField();
    return field && field->GetType() == qro_write::FieldType::SHAPE;
}

// The floating picture that is all that the field of an embedded object shows; null for others.
const ShapeNode* FindFloatingResult(const qro_write::Field& field) {
    const auto* object =
        static_cast<const qro_common::OleData*>(field.GetData(qro_write::Field::EMBED));
    const qro_text::Node* separator = field.GetSeparatorNode();
    if (!object || object->GetData().empty() || !separator)
        return nullptr;
    // The result counts only if separator, shape and end follow each other as children of one
    // parent. The last must be the end of this very field, so the end of another one doesn't
    // match.
    const qro_text::CompositeNode& paragraph = *separator->GetParent();
    const int index = paragraph.GetIndexOfChild(separator) + 1;
    if (index + 1 >= paragraph.GetChildCount() ||
        paragraph.GetChildNode(index)->GetNodeType() != qro_text::NODE_SHAPE ||
        paragraph.GetChildNode(index + 1) != field.GetEndNode())
        return nullptr;
    const auto* node = static_cast<const ShapeNode*>(paragraph.GetChildNode(index));
    // A picture in the line is no floating result. Null makes AddObject return false, and nothing
    // is recorded.
    const bool isInline =
        node->GetShapePosition().GetWrapType() == qro_write::ShapePositionValue::INLINE;
    return isInline ? nullptr : node;
}

}  // namespace

// The exporter gets a reference to this object while it is still being built, so it must not call
// back before the constructor is done.
DrawingTables::DrawingTables(DocExportContext& context)
    : context_(context),
      exporter_(context.document.GetDrawingGroupContainer(), context.document.GetThemeManager(),
                *this) {}

DrawingTables::~DrawingTables() = default;

// In the text.

void DrawingTables::WriteInline(const ShapeNode& node, DocTextWriter& text) {
    // The node must name a shape that the document has, as the result is used without a check.
    Shape& shape = *context_.document.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    if (IsPicture(shape)) {
        WritePicture(shape, exporter_.IsDrawnPicture(shape), node, text);
        return;
    }
    // Other texts can't hold shapes, only what they look like.
    const bool canHoldShapes = text.GetPart() == FIB::MAIN_TEXT || text.GetPart() == FIB::HEADERS;
    // Drawing comes first because it shows the whole shape, while a frame shows only what a
    // picture can have. Without a bitmap builder the frame has to do.
    if (!canHoldShapes && context_.bitmapBuilder) {
        WritePicture(shape, true, node, text);
        return;
    }
    // The frame belongs to this call alone. It is never recorded in the anchors or places, which
    // would keep its address after it is gone.
    const std::unique_ptr<AutoShape> frame = MakePictureFrame(shape);
    if (!canHoldShapes) {
        WritePicture(*frame, false, node, text);
        return;
    }
    // The shape goes out twice within the field: as a floating shape tied to SHAPE_MARK, and as a
    // picture frame behind it. The field is locked, so that an update doesn't replace this result.
    qro_write::Field field(qro_write::FieldType::SHAPE);
    field.SetFlag(qro_write::Field::FLAG_LOCKED, true);
    const bool needsField = !IsResultOfShapeField(node);
    if (needsField) {
        text.AppendFieldMark(Fld::BEGIN, field, node);
        text.AppendText(u" SHAPE  \\* MERGEFORMAT ", {});
        text.AppendFieldMark(Fld::SEPARATOR, field, node);
    }
    // Must come before the mark is appended, since the position of the text is then still that of
    // the mark itself.
    Add(node, text.GetPart(), text.GetPosition(), true);
    text.AppendMark(SHAPE_MARK, node);
    WritePicture(*frame, false, node, text);
    if (needsField)
        text.AppendFieldMark(Fld::END, field, node);
}

// Puts a PICF and the exported shape behind it into one block of data, then a mark into the text
// that points there. The shape may be a temporary frame, while offsets and story come from the
// node.
void DrawingTables::WritePicture(Shape& shape, bool isDrawn, const ShapeNode& node,
                                 DocTextWriter& text) {
    constexpr uint16_t WHOLE = 1000;
    const Rect bounds = GetBounds(shape, isDrawn, node);
    PICF picture;
    // The fields have 16 bits. A width of 70000 twips is stored as 65535 instead of wrapping round
    // to 4464.
    picture.dxaGoal = qro_base::SaturateCast<uint16_t>(bounds.width);
    picture.dyaGoal = qro_base::SaturateCast<uint16_t>(bounds.height);
    picture.mx = WHOLE;
    picture.my = WHOLE;
    // What is drawn has its outline already.
    const Brc80 border = isDrawn ? Brc80() : GetBorder(shape, context_.document);
    picture.brcTop80 = border;
    picture.brcLeft80 = border;
    picture.brcBottom80 = border;
    picture.brcRight80 = border;

    qro_base::ByteWriter data;
    picture.Write(data);
    exporter_.ExportInline(shape, isDrawn, data);
    // The block starts with its own length, which is known only once the shape has been exported.
    // It has to be filled in before the bytes are handed to the context.
    data.SetUInt32(0, static_cast<uint32_t>(data.GetPosition()));
    // Without a position there is nothing to point at, so the text gets no mark and the picture is
    // left out.
    if (const std::optional<uint32_t> position = context_.AddData(data.GetBytes()))
        text.AppendMark(PICTURE_MARK, node, *position);
}

// Gives the place and size that the shape takes up in the file. The origin includes the offsets of
// the node, which GetPlace takes off again; WritePicture uses only the size.
Rect DrawingTables::GetBounds(Shape& shape, bool isDrawn, const ShapeNode& node) const {
    const ShapeOffsets offsets = GetShapeOffsets(context_.document, node);
    if (context_.bitmapBuilder && isDrawn) {
        // A copy, so that the offsets set here for measuring don't change the node in the
        // document.
        ShapePosition position = node.GetShapePosition();
        position.SetXOffset(offsets.x);
        position.SetYOffset(offsets.y);
        const qro_text::Node* root = &node;
        while (root->GetParent())
            root = root->GetParent();
        const qro_write::Story* story = context_.document.GetStory(*root);
        return context_.bitmapBuilder->GetExtentBounds(context_.session, &shape, &position,
                                                       story ? story->GetId() : -1);
    }
    // The text may give the shape a size of its own.
    const auto* given = static_cast<const qro_write::WriteShapeBounds*>(shape.GetClientBounds());
    const Rect& own = shape.GetBounds();
    // A size relative to something else is no length that could be used here, so the shape's own
    // stands in for it. Width and height are decided separately: one may come from the text and
    // the other from the shape.
    Rect bounds = {offsets.x, offsets.y,
                   given && !given->GetWidthRelative() ? given->GetWidth() : own.width,
                   given && !given->GetHeightRelative() ? given->GetHeight() : own.height};
    // For a drawn picture the bitmap shows the turn already, so its bounds are not turned again.
    if (!isDrawn)
        TurnBounds(shape, bounds);
    return bounds;
}

void DrawingTables::AddFloating(const ShapeNode& node, FIB::TEXT part, uint32_t position) {
    Add(node, part, position, false);
}

// Records the floating picture of an embedded object as a shape and the object as one of its
// texts. False means that the field shows no such picture and nothing was recorded. True also
// covers a shape that had its place before, for which nothing is added.
bool DrawingTables::AddObject(const qro_write::Field& field, FIB::TEXT part, uint32_t position) {
    const ShapeNode* const node = FindFloatingResult(field);
    const Shape* const shape =
        node ? context_.document.GetDrawingGroupContainer().FindShape(node->GetShapeId()) : nullptr;
    if (!shape || !IsPicture(*shape))
        return false;
    Drawing& drawing =
        drawings_[part == FIB::HEADERS ? OfficeArtAnchor::HEADERS : OfficeArtAnchor::MAIN];
    // Add may return without a new place. The count tells this apart, so that the object isn't
    // listed a second time for the same shape.
    const size_t count = drawing.places.size();
    Add(*node, part, position, false);
    if (drawing.places.size() > count) {
        // Taken from the place and not from the node, because in headers Add may have recorded a
        // copy instead of the shape itself.
        const Shape* const picture = drawing.places.back().shape;
        // Its number follows with those of the other texts.
        anchors_[picture].object = 0;
        const auto* object =
            static_cast<const qro_common::OleData*>(field.GetData(qro_write::Field::EMBED));
        drawing.texts.push_back({picture, nullptr, 0, object, node, &field});
    }
    return true;
}

// Only for texts that stand for an object. Those with a story are recorded without a node, which
// is needed here for the bounds and the mark.
void DrawingTables::WriteObjectPicture(const Text& object, DocTextWriter& text) {
    Shape& shape =
        *context_.document.GetDrawingGroupContainer().FindShape(object.shape->GetShapeId());
    if (IsPicture(shape))
        WritePicture(shape, exporter_.IsDrawnPicture(shape), *object.node, text);
    else
        WritePicture(*MakePictureFrame(shape), false, *object.node, text);
}

// Records one place together with its anchor and texts. Places must come in rising order of
// position, as WritePlaces takes the last one for the furthest.
void DrawingTables::Add(const ShapeNode& node, FIB::TEXT part, uint32_t position, bool isInline) {
    Shape* shape = context_.document.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    const auto label = part == FIB::HEADERS ? OfficeArtAnchor::HEADERS : OfficeArtAnchor::MAIN;
    Drawing& drawing = drawings_[label];
    // The same text may be written several times, but a shape has one place. Headers show another
    // one like it each time.
    if (anchors_.contains(shape)) {
        if (part != FIB::HEADERS)
            return;
        // The places, texts and anchors hold plain pointers to the copy, so repeatedShapes_ has to
        // own it until everything is written.
        shape = repeatedShapes_.emplace_back(shape->Clone()).get();
        // The further boxes of a chain belong to the first shape. The copy must not lead
        // NumberTexts on to them, so its text has just one box.
        shape->SetNextLinkedTextBox(-1);
    }
    OfficeArtAnchor& anchor = anchors_[shape];
    FillAnchor(MeasureMarginsFromPage(context_.document, node, 0, 0), anchor);
    anchor.drawing = label;
    // Counts places in the order of the text, starting at 0, so it has to be read before the place
    // is added. The sorting in SetShapes works on a copy and doesn't disturb it.
    anchor.index = static_cast<int32_t>(drawing.places.size());
    if (isInline) {
        anchor.horizontalRelation = OfficeArtAnchor::CHARACTER;
        anchor.verticalRelation = OfficeArtAnchor::CHARACTER;
        anchor.isPseudoInline = true;
    }
    drawing.places.push_back({shape, &node, position, isInline});
    AddTexts(*shape, node, drawing);
}

// Goes down into groups, so that each shape inside with a story or an object gets its own text.
// The node stays that of the outermost shape, as only this one stands in the text. A story goes
// before an object.
void DrawingTables::AddTexts(const Shape& shape, const ShapeNode& node, Drawing& drawing) {
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            AddTexts(*group->GetChild(index), node, drawing);
        return;
    }
    const auto* box = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    const qro_write::Story* story =
        box && box->GetStoryId() >= 0 ? context_.document.GetStory(box->GetStoryId()) : nullptr;
    if (story) {
        // An end of 0 marks a text that isn't written yet; AddText looks for it.
        drawing.texts.push_back({&shape, story, 0});
    } else if (const auto& object = qro_drawing::ShapeDescription::Get(shape).object) {
        anchors_[&shape].object = 0;
        drawing.texts.push_back({&shape, nullptr, 0, object.get(), &node});
    }
}

const std::vector<DrawingTables::Text>& DrawingTables::GetTexts(FIB::TEXT part) const {
    return drawings_[part == FIB::HEADERS ? OfficeArtAnchor::HEADERS : OfficeArtAnchor::MAIN].texts;
}

// Closes the first text that has no end yet, so the calls must follow the order of GetTexts, one
// for each text. The end must be above 0, or the next call would find the same text again. Once
// all have ends, a call does nothing.
void DrawingTables::AddText(FIB::TEXT part, uint32_t end) {
    auto& texts =
        drawings_[part == FIB::HEADERS ? OfficeArtAnchor::HEADERS : OfficeArtAnchor::MAIN].texts;
    const auto next = std::ranges::find(texts, 0u, &Text::end);
    if (next != texts.end())
        next->end = end;
}

// Behind the text.

bool DrawingTables::Write(qro_base::SeekableOutputStream& main) {
    SetShapes(OfficeArtAnchor::MAIN);
    SetShapes(OfficeArtAnchor::HEADERS);
    WritePlaces(drawings_[OfficeArtAnchor::MAIN], FIB::PLC_SPA_MOM);
    WritePlaces(drawings_[OfficeArtAnchor::HEADERS], FIB::PLC_SPA_HDR);
    WriteTexts(drawings_[OfficeArtAnchor::MAIN], FIB::PLCFTXBX_TXT, FIB::PLCF_TXBX_BKD);
    WriteTexts(drawings_[OfficeArtAnchor::HEADERS], FIB::PLCF_HDRTXBX_TXT, FIB::PLCF_TXBX_HDR_BKD);

    exporter_.SetPageColor(context_.document.GetBackgroundColor());
    qro_base::ByteWriter drawings;
    if (!exporter_.Export(drawings, main))
        return false;
    context_.AddTable(FIB::DGG_INFO, drawings.GetBytes());
    return true;
}

// The file has the shapes in the order in which they lie upon each other.
void DrawingTables::SetShapes(OfficeArtAnchor::Drawing drawing) {
    // A copy, because the table of places needs the order of the text. The stable sort leaves
    // shapes of equal height in that order.
    std::vector<Place> places = drawings_[drawing].places;
    std::ranges::stable_sort(
        places, {}, [](const Place& place) { return place.node->GetShapePosition().GetZOrder(); });
    std::vector<Shape*> shapes;
    for (const Place& place : places)
        shapes.push_back(place.shape);
    exporter_.SetShapes(drawing, std::move(shapes));
}

void DrawingTables::WritePlaces(const Drawing& drawing, FIB::PAIR pair) {
    if (drawing.places.empty())
        return;
    PlcWriter<SPA> table;
    for (const Place& place : drawing.places)
        table.Add(place.position, GetPlace(place));
    qro_base::ByteWriter bytes;
    table.Write(bytes, drawing.places.back().position + GAP);
    context_.AddTable(pair, bytes.GetBytes());
}

// Both the corners and the codes for anchor and wrapping come from the position measured here.
// Codes replace the relations because a place in the table is always a distance from page, margin
// or text.
SPA DrawingTables::GetPlace(const Place& place) const {
    constexpr int IN_FRONT_OF_TEXT = 3;
    const bool isDrawn = exporter_.IsDrawnPicture(*place.shape);
    Rect bounds = GetBounds(*place.shape, isDrawn, *place.node);
    // Alignments go by the shape before it was turned. Turning it again gives that size.
    Rect upright = bounds;
    if (!isDrawn)
        TurnBounds(*place.shape, upright);
    const ShapePosition position =
        MeasureMarginsFromPage(context_.document, *place.node, upright.width, upright.height);
    const ShapeOffsets offsets = GetShapeOffsets(context_.document, *place.node);
    // Exchanges the node's offset for the measured one and keeps what the drawing reaches beyond
    // the shape. With an offset of 100, drawn bounds from 90 and a measured 1540, the left edge is
    // 90 + 1540 - 100 = 1530, still 10 before the shape.
    bounds.x += position.GetXOffset() - offsets.x;
    bounds.y += position.GetYOffset() - offsets.y;
    SPA spa;
    spa.lid = exporter_.GetShapeId(*place.shape);
    spa.xaLeft = qro_base::SaturateToInt(bounds.x);
    spa.yaTop = qro_base::SaturateToInt(bounds.y);
    spa.xaRight = qro_base::SaturateToInt(bounds.x + bounds.width);
    spa.yaBottom = qro_base::SaturateToInt(bounds.y + bounds.height);

    const auto set = [&](BitField field, int value) {
        field.Set(spa.flags, static_cast<uint32_t>(value));
    };
    set(SPA::BX, doc_values::SPA_X_ANCHORS.GetCode(position.GetHorizontalRelativeFrom()));
    set(SPA::BY, doc_values::SPA_Y_ANCHORS.GetCode(position.GetVerticalRelativeFrom()));
    set(SPA::WR, place.isInline ? IN_FRONT_OF_TEXT : GetWrapTypeCode(position));
    set(SPA::WRK, position.GetWrapText());
    set(SPA::BELOW_TEXT, position.GetWrapType() == qro_write::ShapePositionValue::BEHIND_TEXT);
    set(SPA::ANCHOR_LOCK, place.isInline || position.GetLocked());
    return spa;
}

// Numbers the texts from 1 and the boxes of each chain from 0, with the text in the upper 16 bits
// and the box in the lower. The second text with three boxes gives 0x20000, 0x20001 and 0x20002
// and a count of 3. Counting starts anew for each drawing.
std::vector<int32_t> DrawingTables::NumberTexts(const Drawing& drawing) {
    constexpr int NUMBER_SHIFT = 16;
    const auto& shapes = context_.document.GetDrawingGroupContainer();
    std::vector<int32_t> boxCounts;
    uint32_t number = 0;
    for (const Text& text : drawing.texts) {
        ++number;
        // Grows only after a box got its number, so at the end it is how many boxes were numbered.
        // The limit keeps the box from spilling into the bits of the text.
        uint32_t count = 0;
        // Damaged chains may lead back to where they came from.
        for (const Shape* shape = text.shape;
             shape && count <= UINT16_MAX &&
             textNumbers_.try_emplace(shape, number << NUMBER_SHIFT | count).second;
             shape = shapes.FindShape(shape->GetNextLinkedTextBox()))
            ++count;
        // A shape that already has a number from an earlier text gives a count of 0, but an entry
        // stands for at least one box.
        boxCounts.push_back(std::max(static_cast<int32_t>(count), 1));
    }
    return boxCounts;
}

void DrawingTables::WriteTexts(const Drawing& drawing, FIB::PAIR texts, FIB::PAIR breaks) {
    if (drawing.texts.empty())
        return;
    const std::vector<int32_t> boxCounts = NumberTexts(drawing);
    PlcWriter<FTXBXS> textTable;
    PlcWriter<Tbkd> breakTable;
    // Each text starts where the one before it ends. With ends at 12 and 30, the entries stand at
    // 0 and 12, the closing one at 30, and the tables close at 33.
    uint32_t start = 0;
    for (size_t index = 0; index < drawing.texts.size(); ++index) {
        const Text& text = drawing.texts[index];
        textTable.Add(start, {boxCounts[index], 0, 0, exporter_.GetShapeId(*text.shape)});
        breakTable.Add(start, {static_cast<int16_t>(index)});
        start = text.end;
    }
    // Both end with an entry that stands for no text.
    const bool isFree = texts == FIB::PLCF_HDRTXBX_TXT;
    textTable.Add(start, {-1, 0, static_cast<uint16_t>(isFree), 0});
    breakTable.Add(start, {-1});

    qro_base::ByteWriter textBytes;
    textTable.Write(textBytes, start + GAP);
    context_.AddTable(texts, textBytes.GetBytes());
    qro_base::ByteWriter breakBytes;
    breakTable.Write(breakBytes, start + GAP);
    context_.AddTable(breaks, breakBytes.GetBytes());
}

// Returns a copy, so what is added here doesn't change the recorded anchor. Shapes that were never
// recorded, such as the frames in the line, start from an empty one.
qro_drawing_filter::OfficeArtAnchor DrawingTables::GetAnchor(const Shape& shape) {
    const auto found = anchors_.find(&shape);
    OfficeArtAnchor anchor = found == anchors_.end() ? OfficeArtAnchor() : found->second;
    if (shape.GetHidden())
        anchor.isHidden = true;
    // One number serves both kinds of text. Where Add or AddObject set an object, it goes there,
    // otherwise to the text box.
    if (const auto text = textNumbers_.find(&shape); text != textNumbers_.end())
        (anchor.object ? anchor.object : anchor.textBox) = text->second;
    return anchor;
}

// Gives null if there is no bitmap builder; otherwise the caller owns the new bitmap. The
// resolution follows the picture's own pixels, so a finely detailed one isn't coarsened to the
// usual for print.
std::unique_ptr<qro_graphics::Bitmap> DrawingTables::Draw(Shape& picture) {
    if (!context_.bitmapBuilder)
        return nullptr;
    const float resolution = GetResolution(picture, context_.document.GetDrawingGroupContainer());
    return std::unique_ptr<qro_graphics::Bitmap>(
        context_.bitmapBuilder->CreatePrintBitmap(context_.session, &picture, resolution));
}

}  // namespace qro_write_filter
