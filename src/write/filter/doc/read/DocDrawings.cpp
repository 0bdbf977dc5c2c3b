/*
 * Brings the shapes and pictures of a DOC file into the drawings of the document and into its
 * text. Floating shapes take two steps: ReadShapes imports them, and Anchor files those that have
 * a place in anchors_, under the position of their character; when the text comes to that
 * position, AppendShape takes the entry out and appends it. So ReadTexts has to run before
 * ReadShapes, and ReadShapes before the text is read. Pictures in line with the text skip anchors_
 * and are appended at once.
 */
#include "write/filter/doc/read/DocDrawings.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>
#include <utility>

#include "base/environment/RequireMemory.h"
#include "common/OleData.h"
#include "common/shapes/LineFormat.h"
#include "drawing/filter/officeart/read/ShapePlace.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeFormats.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/FieldInstructionText.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/PositionTable.h"
#include "write/filter/doc/read/TextRange.h"
#include "write/filter/doc/records/PICF.h"
#include "write/filter/story/ObjectPicture.h"
#include "write/filter/story/OfficeArtPosition.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/GeoTextSize.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_drawing_filter::OfficeArtAnchor;
using qro_graphics::Rect;
using qro_write::ShapePosition;

namespace {

// Some files store the box around a text that is turned by half a right angle: a square, whatever
// the text. Its own sides are together as long as the diagonal of that.
void FitSlantedText(const qro_drawing::FormatManager& formats, Shape& shape) {
    constexpr float ROUNDING = 20;
    constexpr float LARGE = 2000;
    const Rect box = shape.GetBounds();
    const auto* text = qro_drawing::ShapeFormats(shape, formats).Get<qro_drawing::GeoTextFormat>();
    // Only odd multiples of 45 degrees pass, such as 45, -135 or 315, and only boxes whose sides
    // differ by no more than ROUNDING.
    if (!text || std::fmod(std::abs(shape.GetRotation()), 90.0f) != 45 ||
        std::abs(box.width - box.height) > ROUNDING)
        return;
    // Measures a copy, so that the shape keeps its own font size. The large size cancels out
    // below, where only the proportions of the text count.
    qro_drawing::GeoTextFormat letters = *text;
    letters.SetFontSize(LARGE);
    const qro_graphics::Point size = qro_write::MeasureGeoText(letters);
    if (size.x <= 0 || size.y <= 0)
        return;
    // A text of w by h that is turned by 45 degrees fills a square with sides of (w + h) / √2, so
    // w + h has to be the side times √2. For a box of 100 and letters of 3000 by 1000, the scale
    // is 141.4 / 4000 = 0.0354, which gives about 106 by 35.
    const float scale = box.width * std::numbers::sqrt2_v<float> / (size.x + size.y);
    const float width = size.x * scale;
    const float height = size.y * scale;
    // Keeps the centre of the box. In the same example the new box begins 3 to the left of the old
    // one and 32 below its top.
    shape.SetBounds(
        Rect(box.x + (box.width - width) / 2, box.y + (box.height - height) / 2, width, height));
}

// Ties the shape to the anchor, in the size that the file stores. Answers where it puts the shape.
Rect Take(const Rect& stored, const qro_drawing::FormatManager& formats, Shape& shape,
          ShapeAnchor& anchor) {
    // The stored bounds come first, as FitSlantedText works on them and may change them. The
    // anchor then gets only the size, with the corner at 0, 0; the place goes back to the caller,
    // and Anchor makes offsets of it.
    qro_drawing_filter::SetStoredBounds(stored, shape);
    FitSlantedText(formats, shape);
    const Rect bounds = shape.GetBounds();
    shape.SetBounds({0, 0, bounds.width, bounds.height});
    anchor.bounds = shape.GetBounds();
    anchor.Take(shape);
    return bounds;
}

// The frame of a picture is a border of its own, beside the outline of its shape.
void SetFrame(const qro_text::BorderLine& border, const qro_drawing::FormatManager& formats,
              Shape& shape) {
    using qro_common::LineValue;
    const int style = border.GetStyle();
    // A border without a style or width leaves the outline as it is, and so does a shape that has
    // no line format to change.
    if (style == qro_text::BORDER_STYLE::NONE || style == qro_text::BORDER_STYLE::NIL ||
        border.GetWidth() <= 0 || shape.GetLineFormatIndex() < 0)
        return;
    const qro_drawing::ShapeFormats shapeFormats(shape, formats);
    shapeFormats.Modify<qro_common::LineFormat>([&](qro_common::LineFormat& line) {
        line.SetWidth(border.GetWidth());
        line.SetDashStyle(
            static_cast<LineValue::DashStyle>(doc_values::DASH_STYLES.GetCode(style)));
        line.SetCompoundStyle(
            static_cast<LineValue::CompoundStyle>(doc_values::COMPOUND_STYLES.GetCode(style)));
        line.GetFillFormat().SetFillType(qro_common::FillFormat::SOLID);
        line.GetFillFormat().SetFilled(true);
    });
}

}  // namespace

// The importer gets this object as its client before textBoxes_, places_ and anchors_ are built,
// so it may call back only after construction. The blips are read through the reader, which has to
// outlive this object.
DocDrawings::DocDrawings(qro_write::Document& document, const DocReader& reader)
    : document_(document),
      reader_(reader),
      blips_(document.GetDrawingGroupContainer().GetImageManager(),
             [&reader](uint64_t offset, size_t length) { return reader.ReadMain(offset, length); }),
      importer_(document.GetDrawingGroupContainer(), blips_, *this) {}

// Floating shapes.

void DocDrawings::ReadShapes(DocImportContext& context) {
    // Both tables have to be there before the import, because Anchor looks up the places in them.
    places_[OfficeArtAnchor::MAIN] = ReadPlaces(FIB::PLC_SPA_MOM, FIB::MAIN_TEXT);
    places_[OfficeArtAnchor::HEADERS] = ReadPlaces(FIB::PLC_SPA_HDR, FIB::HEADERS);
    importer_.Import(reader_.ReadTable(FIB::DGG_INFO));

    // Some programs name a text in the properties of its shape only.
    qro_write::DrawingGroupContainer& drawings = document_.GetDrawingGroupContainer();
    for (const Drawing drawing : {OfficeArtAnchor::MAIN, OfficeArtAnchor::HEADERS}) {
        for (const auto& [id, shape] : drawings.GetDrawingContainer(drawing)->GetShapeMap()) {
            const auto* format = qro_drawing::ShapeFormats(*shape, drawings.GetFormatManager())
                                     .Get<qro_drawing::TextFormat>();
            if (format)
                textBoxes_.SetText(*shape, drawing, static_cast<uint32_t>(format->GetTextId()));
        }
        // Has to wait until the loop above is done: it adds shapes to the container whose map the
        // loop walks, and its copies start from the texts set there.
        RepeatShapes(drawing);
    }
    textBoxes_.CopyTexts(context);
}

DocDrawings::Places DocDrawings::ReadPlaces(FIB::PAIR table, FIB::TEXT part) const {
    const PositionTable positions(reader_.ReadTable(table), SPA::SIZE);
    const TextRange text = TextRange::GetPart(reader_.GetFIB(), part);
    Places places;
    for (size_t index = 0; index < positions.GetCount(); ++index) {
        // Positions in the table count from the start of their part: in a part from 500 to 900, 30
        // becomes 530, while 450 would be 950 and becomes -1. Such an entry is kept all the same,
        // because FindPlace also finds places by their index in the table.
        const int64_t position = int64_t{text.start} + positions.GetPosition(index);
        Place place = {position < text.end ? static_cast<int>(position) : -1, {}};
        positions.GetRecord(index).Read(place.spa);
        // Keeps the first place of a shape that has several. RepeatShapes fills the others with
        // copies.
        places.indexes.try_emplace(place.spa.lid, index);
        places.places.push_back(place);
    }
    return places;
}

// Red, green and blue follow each other from the third byte down: 0x336699 gives 0x33, 0x66 and
// 0x99. The top byte is dropped.
void DocDrawings::HandleBackgroundColor(uint32_t color) {
    document_.SetBackgroundColor(qro_common::ColorValue::Rgb(static_cast<uint8_t>(color >> 16),
                                                             static_cast<uint8_t>(color >> 8),
                                                             static_cast<uint8_t>(color)));
}

void DocDrawings::Anchor(Shape& shape, const OfficeArtAnchor& anchor) {
    // Texts and objects come before the search for a place, because members of groups have none
    // and would miss them after the return below.
    if (anchor.textBox)
        textBoxes_.SetText(shape, anchor.drawing, *anchor.textBox);
    if (anchor.object && shape.GetGrouped())
        KeepObject(shape, anchor.drawing, *anchor.object);
    const Place* const place = FindPlace(shape, anchor);
    if (!place)
        return;
    // One character anchors one shape.
    const auto [found, isNew] = anchors_.try_emplace(place->position);
    if (!isNew)
        return;
    found->second.object = anchor.object;
    ShapeAnchor& shapeAnchor = found->second.anchor;
    const SPA& spa = place->spa;
    const auto left = static_cast<float>(spa.xaLeft);
    const auto top = static_cast<float>(spa.yaTop);
    // Edges in the wrong order give a size of 0: with left at 900 and right at 700, the width
    // isn't -200.
    const Rect bounds =
        Take({left, top, std::max(static_cast<float>(spa.xaRight) - left, 0.0f),
              std::max(static_cast<float>(spa.yaBottom) - top, 0.0f)},
             document_.GetDrawingGroupContainer().GetFormatManager(), shape, shapeAnchor);

    ShapePosition& position = shapeAnchor.position;
    SetPosition(anchor, position);
    // An aligned axis takes no offset, so SetPosition has to run before these tests. The offsets
    // come from the bounds instead of the SPA, as FitSlantedText may have moved the box.
    if (position.GetXAlignment() == qro_write::AnchorValue::X_NONE)
        position.SetXOffset(bounds.x);
    if (position.GetYAlignment() == qro_write::AnchorValue::Y_NONE)
        position.SetYOffset(bounds.y);
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    const bool isBehindText = anchor.isBehindText || SPA::BELOW_TEXT.Get(spa.flags) != 0;
    SetWrapType(SPA::WR.Get(spa.flags), isBehindText, position);
    SetWrapSide(SPA::WRK.Get(spa.flags), position);
    if (SPA::ANCHOR_LOCK.Get(spa.flags) != 0) {
        position.SetLocked(true);
        position.SetDistanceLeft(0);
        position.SetDistanceRight(0);
    }
    // The file has the shapes in the order in which they lie upon each other.
    position.SetZOrder(++shapeCount_);
    // The counter is shared by the body and the headers, and it grows only for shapes that got an
    // anchor, so no two of them have the same number.
    document_.GetDrawingGroupContainer()
        .GetDrawingContainer(anchor.drawing)
        ->AdjustZIndex(shapeCount_);
}

void DocDrawings::KeepObject(Shape& member, Drawing drawing, uint32_t name) const {
    const qro_write::Field* field = textBoxes_.FindObject(drawing, name);
    if (!field)
        return;
    // Any number of shapes may name the same object.
    qro_base::RequireMemory();
    qro_drawing::ShapeDescription::SetObject(
        member, std::make_shared<qro_common::OleData>(*static_cast<const qro_common::OleData*>(
                    field->GetData(qro_write::Field::EMBED))));
}

// The table names the shapes, and some files say nowhere else that they are anchored.
const DocDrawings::Place* DocDrawings::FindPlace(const Shape& shape,
                                                 const OfficeArtAnchor& anchor) const {
    if (shape.GetGrouped())
        return nullptr;
    const auto& [places, indexes] = places_[anchor.drawing];
    const auto named = indexes.find(anchor.shapeId);
    // The id decides, and the index counts only when the table doesn't have the id. Without an
    // index, -1 becomes the largest size_t, fails the range test and gives null, as an index past
    // the end does.
    const size_t index =
        named != indexes.end() ? named->second : static_cast<size_t>(anchor.index.value_or(-1));
    return index < places.size() ? &places[index] : nullptr;
}

// Some programs store a shape of headers once for all sections.
void DocDrawings::RepeatShapes(Drawing drawing) {
    // Damaged files may have thousands of places for a group of thousands.
    constexpr int MAX_COPIES = 10'000;
    qro_drawing::IDrawingContainer& container =
        *document_.GetDrawingGroupContainer().GetDrawingContainer(drawing);
    const int lastId = container.GetLastShapeId();
    const auto& [places, indexes] = places_[drawing];
    for (const Place& place : places) {
        const Place& first = places[indexes.at(place.spa.lid)];
        const auto original = anchors_.find(first.position);
        // Skips the first place itself, places outside the text, shapes that Anchor hasn't tied
        // and characters that already anchor a shape.
        if (&place == &first || place.position < 0 || first.position < 0 ||
            original == anchors_.end() || anchors_.contains(place.position))
            continue;
        // Counts ids, so members of groups count too: a group of three takes four ids for each
        // copy. After 2,500 such copies the difference is 10,000, which still passes; one more is
        // made, and then the loop stops.
        if (container.GetLastShapeId() - lastId > MAX_COPIES)
            return;
        qro_base::RequireMemory();
        // These references stay valid while anchors_ grows below, as an insertion into a std::map
        // moves no element.
        const auto& [source, object] = original->second;
        Shape* const copy = source.GetShape()->Clone();
        // The copy needs an id of its own before the container takes it, or it would come in under
        // that of the original.
        Renew(*copy, container);
        container.AddShape(copy, nullptr);

        Anchored& anchored = anchors_[place.position];
        anchored.object = object;
        // Offsets, wrapping and z-order are those of the original. Of the copy's own record only
        // the character counts.
        anchored.anchor.position = source.position;
        anchored.anchor.bounds = source.bounds;
        anchored.anchor.Take(*copy);
    }
}

void DocDrawings::Renew(Shape& copy, qro_drawing::IDrawingContainer& drawing) {
    copy.SetShapeId(drawing.IncreaseLastShapeId());
    // Otherwise the copy would stay linked to the text boxes before and after the original.
    copy.SetPreviousLinkedTextBox(-1);
    copy.SetNextLinkedTextBox(-1);
    textBoxes_.RenewText(copy);
    if (const qro_drawing::GroupShape* group = copy.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            Renew(*group->GetChild(index), drawing);
    }
}

void DocDrawings::AppendShape(StoryBuilder& story, int position, int runFormat) {
    const auto found = anchors_.find(position);
    if (found == anchors_.end())
        return;
    auto& [anchor, text] = found->second;
    // When the named object isn't found, the shape is appended alone, without a field.
    const qro_write::Field* object =
        text ? textBoxes_.FindObject(GetDrawingLabel(position), *text) : nullptr;
    if (object)
        AppendObject(story, *object, anchor, runFormat);
    else
        Append(story, anchor, runFormat);
    // Each entry serves once. It has to go last, as the anchor and the text used above are
    // references into it.
    anchors_.erase(found);
}

void DocDrawings::AppendObject(StoryBuilder& story, const qro_write::Field& object,
                               ShapeAnchor& anchor, int runFormat) {
    // Any number of shapes may name the same object.
    qro_base::RequireMemory();
    // The clone lets each shape set its own picture on the object. The field takes it over with
    // release().
    std::unique_ptr<qro_common::OleData> data(
        static_cast<const qro_common::OleData*>(object.GetData(qro_write::Field::EMBED))->Clone());
    SetObjectPicture(document_, *anchor.GetShape(), *data);

    qro_write::Field& field = story.BeginField(runFormat);
    field.SetToldType(object.GetToldType());
    field.SetFlags(object.GetFlags());
    field.SetData(qro_write::Field::EMBED, data.release());
    story.AppendText(ReadInstruction(object), runFormat);
    story.SeparateField(runFormat);
    Append(story, anchor, runFormat);
    story.EndField(runFormat);
}

// Pictures in line with the text.

void DocDrawings::AppendPicture(StoryBuilder& story, uint32_t offset, int position, int runFormat) {
    constexpr float WHOLE = 1000;
    const std::vector<uint8_t> header = reader_.ReadData(offset, PICF::SIZE + 1 + UINT8_MAX);
    PICF picture;
    qro_base::ByteReader(header).Read(picture);
    const size_t size = picture.GetShapeSize();
    // The shape data are the last bytes of the picture, so they are found from its end: at offset
    // 1000, with an lcb of 5000 and 4900 bytes of shape data, reading starts at 1100.
    Shape* const shape = importer_.ImportInline(
        reader_.ReadData(uint64_t{offset} + picture.lcb - size, size), GetDrawing(position));
    if (!shape)
        return;
    const qro_drawing::FormatManager& formats =
        document_.GetDrawingGroupContainer().GetFormatManager();
    // The top border stands for the whole frame, since the outline has one line format for all
    // sides.
    SetFrame(picture.brcTop80.GetBorderLine(), formats, *shape);
    ShapeAnchor anchor;
    // The scales are in thousandths: a dxaGoal of 2880 with an mx of 500 gives a width of 1440.
    Take({0, 0, static_cast<float>(picture.dxaGoal) * static_cast<float>(picture.mx) / WHOLE,
          static_cast<float>(picture.dyaGoal) * static_cast<float>(picture.my) / WHOLE},
         formats, *shape, anchor);
    Append(story, anchor, runFormat);
}

void DocDrawings::AppendPicture(StoryBuilder& story, DocObjects::Picture picture, int position,
                                int runFormat) {
    qro_write::DrawingGroupContainer& drawings = document_.GetDrawingGroupContainer();
    // Without an image the shape is made all the same, with the index -1, so that the object keeps
    // its place and size in the text.
    const int image =
        picture.image ? drawings.GetImageManager().AddImage(std::move(picture.image)) : -1;
    ShapeAnchor anchor;
    Take({0, 0, picture.width, picture.height}, drawings.GetFormatManager(),
         importer_.AddPicture(image, GetDrawing(position)), anchor);
    Append(story, anchor, runFormat);
}

DocDrawings::Drawing DocDrawings::GetDrawingLabel(int position) const {
    const FIB& fib = reader_.GetFIB();
    const bool isInHeaders = TextRange::GetPart(fib, FIB::HEADERS).Contains(position) ||
                             TextRange::GetPart(fib, FIB::HEADER_TEXT_BOXES).Contains(position);
    return isInHeaders ? OfficeArtAnchor::HEADERS : OfficeArtAnchor::MAIN;
}

qro_drawing::IDrawingContainer& DocDrawings::GetDrawing(int position) const {
    return *document_.GetDrawingGroupContainer().GetDrawingContainer(GetDrawingLabel(position));
}

void DocDrawings::Append(StoryBuilder& story, ShapeAnchor& anchor, int runFormat) {
    // The story's own section goes first, and section_ serves stories that have none. With
    // neither, a watermark is appended but not recorded.
    qro_write::SectionNode* const section = story.GetSection() ? story.GetSection() : section_;
    if (section && anchor.GetShape()->GetWatermark())
        document_.GetWatermarkSections().push_back(section);
    story.AppendShape(anchor, runFormat);
}

}  // namespace qro_write_filter
