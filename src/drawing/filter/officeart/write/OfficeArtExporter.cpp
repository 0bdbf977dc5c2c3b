#include "drawing/filter/officeart/write/OfficeArtExporter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/colors/ThemeManager.h"
#include "common/graphics/TransformUtil.h"
#include "drawing/filter/ShapeTurn.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/officeart/OfficeArtCodes.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/write/PropertySource.h"
#include "drawing/filter/officeart/write/ShapePaintWriter.h"
#include "drawing/filter/officeart/write/ShapePropertyWriter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeDescription.h"

namespace qro_drawing_filter {

using qro_base::ByteWriter;
using qro_drawing::GroupShape;
using qro_drawing::Image;
using qro_drawing::ImageFormat;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;
using qro_graphics::Point;
using qro_graphics::Rect;
using Drawing = OfficeArtAnchor::Drawing;
using Id = OfficeArtId;
using Record = OfficeArtRecord;
using Scope = OfficeArtRecordScope;

// What a file says of a shape, wherever it stands.
struct StoredShape {
    ShapeValue::ShapeType type = ShapeValue::PICTURE_FRAME;
    ShapeTurn turn;
    OfficeArtProperties properties;
    // A picture with its effects, in place of the shape's own one.
    std::unique_ptr<Image> drawn;
};

namespace {

enum ShapeFlags : uint32_t {
    GROUP = 0x0001,
    CHILD = 0x0002,
    TOP_GROUP = 0x0004,
    EMBEDDED_OBJECT = 0x0010,
    FLIP_HORIZONTAL = 0x0040,
    FLIP_VERTICAL = 0x0080,
    HAS_ANCHOR = 0x0200,
    BACKGROUND = 0x0400,
    HAS_TYPE = 0x0800,
};

// The first property of the table that ends a shape.
constexpr Id FIRST_OF_LAST_TABLE = Id::POSH;

void WriteNumber(Record::Type type, int32_t number, ByteWriter& writer) {
    const Scope record(writer, type, 0);
    writer.WriteInt32(number);
}

void WriteHeader(ShapeValue::ShapeType type, int32_t id, uint32_t flags, ByteWriter& writer) {
    constexpr uint8_t VERSION = 2;
    const Scope record(writer, Record::FSP, VERSION, static_cast<uint16_t>(type));
    writer.WriteInt32(id);
    writer.WriteUInt32(flags);
}

// Members are stored as large as they are drawn, finer than in twips. A group may draw them wider
// than they are: one that is turned would come back in another form if the file left that to its
// readers.
void WriteRect(const Rect& rect, ByteWriter& writer) {
    for (const float edge : {rect.x, rect.y, rect.x + rect.width, rect.y + rect.height})
        writer.WriteInt32(ToEmu(edge));
}

// In which the members of a group are measured.
void WriteSpace(const Rect& space, ByteWriter& writer) {
    const Scope record(writer, Record::FSPGR, 1);
    WriteRect(space, writer);
}

// How much larger the members of a group are drawn than they are. A top shape has no group.
Point GetDrawnScale(const GroupShape* group) {
    if (!group)
        return {1, 1};
    const Point own = GetDrawnScale(group->GetParent());
    const Rect& bounds = group->GetBounds();
    const Rect& space = group->GetChildBounds();
    return {space.width != 0 ? own.x * bounds.width / space.width : own.x,
            space.height != 0 ? own.y * bounds.height / space.height : own.y};
}

// From the corner of its group.
Rect GetDrawnBounds(const Shape& shape) {
    const GroupShape* const group = shape.GetParent();
    const Rect& bounds = shape.GetBounds();
    const Rect space = group ? Rect(group->GetChildBounds()) : Rect();
    const Point scale = GetDrawnScale(group);
    return {(bounds.x - space.x) * scale.x, (bounds.y - space.y) * scale.y, bounds.width * scale.x,
            bounds.height * scale.y};
}

void WriteChildAnchor(const Shape& shape, ByteWriter& writer) {
    Rect bounds = GetDrawnBounds(shape);
    if (ShapeTurn::Get(shape).LiesOnSide())
        qro_graphics::TransformUtil::Rotate(bounds, -90);
    const Scope record(writer, Record::CHILD_ANCHOR, 0);
    WriteRect(bounds, writer);
}

// A copy in the form that the shape is drawn in, on which its outline depends. Null when it has
// that one already.
std::unique_ptr<Shape> CopyAsDrawn(const Shape& shape) {
    constexpr float ROUNDING = 0.001f;
    const Point scale = GetDrawnScale(shape.GetParent());
    if (!shape.AsAutoShape() || std::abs(scale.x - scale.y) <= scale.x * ROUNDING)
        return nullptr;
    std::unique_ptr<Shape> copy(shape.Clone());
    copy->SetBounds(GetDrawnBounds(shape));
    return copy;
}

void WriteTables(OfficeArtProperties properties, ByteWriter& writer) {
    // Other programs look for this flag in the first table alone.
    const bool isBehindText = properties.IsOn(officeart_flags::BEHIND_DOCUMENT);
    const OfficeArtProperties last = properties.TakeFrom(FIRST_OF_LAST_TABLE);
    if (isBehindText)
        properties.SetFlag(officeart_flags::BEHIND_DOCUMENT, true);
    properties.Write(Record::FOPT, writer);
    last.Write(Record::TERTIARY_FOPT, writer);
}

uint32_t GetFlags(const ShapeTurn& turn) {
    return (turn.flipHorizontal ? FLIP_HORIZONTAL : 0u) | (turn.flipVertical ? FLIP_VERTICAL : 0u);
}

template <typename Format>
bool IsEnabled(const qro_common::Storage<Format>& pool, int index) {
    return index >= 0 && index < pool.GetSize() && pool.Get(index)->GetEnabled();
}

// The address of a picture that isn't in the document.
void WriteSource(const Shape& shape, OfficeArtProperties& properties) {
    using namespace officeart_codes;
    const std::u16string& source = qro_drawing::ShapeDescription::Get(shape).source;
    if (source.empty())
        return;
    properties.SetText(Id::PIB_NAME, source);
    const bool isAddress = source.find(u"://") != source.npos;
    properties.Set(Id::PIB_FLAGS, (isAddress ? ADDRESS : PATH) | NOT_SAVED | LINKED);
}

}  // namespace

OfficeArtExporter::OfficeArtExporter(const qro_drawing::IDrawingGroupContainer& drawings,
                                     const qro_common::ThemeManager& themes,
                                     IOfficeArtClientExporter& client)
    : drawings_(drawings),
      themes_(themes),
      client_(client),
      backgroundId_(numbers_.Take(OfficeArtAnchor::MAIN)),
      blips_(drawings.GetImageManager()) {}

void OfficeArtExporter::SetShapes(Drawing drawing, std::vector<Shape*> shapes) {
    shapes_[drawing] = std::move(shapes);
    for (Shape* shape : shapes_[drawing])
        AddNumbers(*shape, drawing);
}

void OfficeArtExporter::AddNumbers(Shape& shape, Drawing drawing) {
    numbers_.Add(drawing, shape);
    GroupShape* const group = shape.AsGroupShape();
    if (!group)
        return;
    if (group->GetDiagram()) {
        auto frame = std::make_unique<qro_drawing::AutoShape>(ShapeValue::RECT, false, false);
        frame->SetParent(group);
        frame->SetBounds(group->GetChildBounds());
        numbers_.Add(drawing, *frame);
        frames_[group] = std::move(frame);
    }
    for (int index = 0; index < group->GetChildCount(); ++index)
        AddNumbers(*group->GetChild(index), drawing);
}

int OfficeArtExporter::GetImageIndex(const Shape& shape) const {
    const auto& pool = drawings_.GetFormatManager().GetImageFormats();
    const int format = shape.GetImageFormatIndex();
    return format >= 0 && format < pool.GetSize() ? pool.Get(format)->GetImageIndex() : -1;
}

bool OfficeArtExporter::IsDrawnPicture(const Shape& shape) const {
    const qro_drawing::AutoShape* const frame = shape.AsAutoShape();
    if (!frame || frame->GetShapeType() != ShapeValue::PICTURE_FRAME || shape.GetParent() ||
        GetImageIndex(shape) < 0)
        return false;
    const qro_drawing::FormatManager& formats = drawings_.GetFormatManager();
    const ImageFormat& picture = *formats.GetImageFormats().Get(shape.GetImageFormatIndex());
    return picture.GetEffectKind() == ImageFormat::DUOTONE ||
           picture.GetPresetShapeType() != ShapeValue::RECT ||
           IsEnabled(formats.GetInnerShadowFormats(), shape.GetInnerShadowFormatIndex()) ||
           IsEnabled(formats.GetReflectionFormats(), shape.GetReflectionFormatIndex()) ||
           IsEnabled(formats.GetGlowFormats(), shape.GetGlowFormatIndex()) ||
           IsEnabled(formats.GetSoftEdgeFormats(), shape.GetSoftEdgeFormatIndex());
}

// A picture that can't be drawn is stored without its effects.
StoredShape OfficeArtExporter::Store(Shape& shape, bool isDrawn,
                                     const PropertySource& source) const {
    StoredShape stored;
    if (isDrawn) {
        const std::unique_ptr<qro_graphics::Bitmap> bitmap = client_.Draw(shape);
        stored.drawn = bitmap ? qro_drawing::encodePicture(*bitmap) : nullptr;
    }
    if (stored.drawn) {
        WriteDrawnPicture(shape, stored.properties);
    } else {
        stored.turn = ShapeTurn::Get(shape);
        stored.type = WriteProperties(shape, source, stored.properties);
    }
    return stored;
}

bool OfficeArtExporter::Export(ByteWriter& drawings, qro_base::SeekableOutputStream& pictures) {
    // Their pictures stand before them.
    ByteWriter shapes;
    for (const Drawing drawing : {OfficeArtAnchor::HEADERS, OfficeArtAnchor::MAIN}) {
        shapes.WriteUInt8(drawing);
        WriteDrawing(drawing, shapes);
    }
    {
        const Scope group(drawings, Record::DGG_CONTAINER);
        WriteGroupHeader(drawings);
        if (!blips_.Write(drawings, pictures))
            return false;
        // The colours that menus of the writing program show.
        constexpr uint32_t MENU_COLORS[] = {0x0000FFFF, 0x00FF0000, 0x00808080, 0x100000F7};
        const Scope colors(drawings, Record::SPLIT_MENU_COLORS, 0, std::size(MENU_COLORS));
        for (const uint32_t color : MENU_COLORS)
            drawings.WriteUInt32(color);
    }
    drawings.WriteBytes(shapes.GetBytes());
    return true;
}

// How many shapes there are, and which drawing has which ids.
void OfficeArtExporter::WriteGroupHeader(ByteWriter& writer) const {
    constexpr uint32_t DRAWING_COUNT = 2;
    const auto clusters = numbers_.GetClusters();
    const Scope record(writer, Record::FDGG_BLOCK, 0);
    writer.WriteInt32(std::max(numbers_.GetLast(OfficeArtAnchor::MAIN),
                               numbers_.GetLast(OfficeArtAnchor::HEADERS)) +
                      1);
    writer.WriteUInt32(static_cast<uint32_t>(clusters.size()) + 1);
    writer.WriteInt32(numbers_.GetCount(OfficeArtAnchor::MAIN) +
                      numbers_.GetCount(OfficeArtAnchor::HEADERS));
    writer.WriteUInt32(DRAWING_COUNT);
    for (const ShapeNumbers::Cluster& cluster : clusters) {
        writer.WriteUInt32(cluster.drawing + 1u);
        writer.WriteInt32(cluster.count);
    }
}

void OfficeArtExporter::WriteDrawing(Drawing drawing, ByteWriter& writer) {
    const bool isMain = drawing == OfficeArtAnchor::MAIN;
    const Scope container(writer, Record::DG_CONTAINER);
    {
        const Scope header(writer, Record::FDG, 0, static_cast<uint16_t>(drawing + 1));
        // The background doesn't count.
        writer.WriteInt32(numbers_.GetCount(drawing) - (isMain ? 1 : 0));
        writer.WriteInt32(numbers_.GetLast(drawing));
    }
    {
        const Scope top(writer, Record::SPGR_CONTAINER);
        {
            const Scope shape(writer, Record::SP_CONTAINER);
            WriteSpace({}, writer);
            WriteHeader(ShapeValue::CUSTOM, numbers_.GetTopGroup(drawing), GROUP | TOP_GROUP,
                        writer);
        }
        for (Shape* shape : shapes_[drawing])
            WriteShape(*shape, writer);
    }
    if (isMain)
        WriteBackground(writer);
}

void OfficeArtExporter::WriteBackground(ByteWriter& writer) const {
    constexpr int WHITE = 9;
    const bool hasColor = !pageColor_.IsAutomatic();
    OfficeArtProperties properties;
    if (hasColor)
        properties.Set(Id::FILL_COLOR, GetColorNumber(pageColor_, themes_));
    properties.SetFlag(officeart_flags::FILLED, hasColor);
    properties.Set(Id::LINE_WIDTH, 0);
    properties.SetFlag(officeart_flags::LINE, false);
    properties.Set(Id::B_W_MODE, WHITE);
    properties.SetFlag(officeart_flags::BACKGROUND, true);
    const Scope container(writer, Record::SP_CONTAINER);
    WriteHeader(ShapeValue::RECT, backgroundId_, HAS_ANCHOR | BACKGROUND | HAS_TYPE, writer);
    properties.Write(Record::FOPT, writer);
    WriteNumber(Record::CLIENT_DATA, 1, writer);
}

void OfficeArtExporter::WriteShape(Shape& shape, ByteWriter& writer) {
    const GroupShape* const group = shape.AsGroupShape();
    if (!group) {
        WriteShapeContainer(shape, writer);
        return;
    }
    const Scope container(writer, Record::SPGR_CONTAINER);
    WriteShapeContainer(shape, writer);
    if (const auto frame = frames_.find(group); frame != frames_.end())
        WriteShapeContainer(*frame->second, writer);
    for (int index = 0; index < group->GetChildCount(); ++index)
        WriteShape(*group->GetChild(index), writer);
}

void OfficeArtExporter::WriteShapeContainer(Shape& shape, ByteWriter& writer) {
    const GroupShape* const group = shape.AsGroupShape();
    const bool isMember = shape.GetParent() != nullptr;
    const std::unique_ptr<Shape> drawn = CopyAsDrawn(shape);
    StoredShape stored = Store(drawn ? *drawn : shape, IsDrawnPicture(shape),
                               {drawings_.GetFormatManager(), themes_, &blips_});
    const std::optional<int32_t> picture = stored.drawn
                                               ? blips_.AddDrawnImage(std::move(stored.drawn))
                                               : blips_.AddImage(GetImageIndex(shape));
    if (picture)
        stored.properties.SetBlip(Id::PIB, *picture);
    else
        WriteSource(shape, stored.properties);
    const OfficeArtAnchor anchor = client_.GetAnchor(shape);
    if (!isMember)
        WriteAnchor(anchor, stored.properties);
    else if (anchor.isHidden)
        stored.properties.SetFlag(officeart_flags::HIDDEN, true);
    if (anchor.textBox)
        stored.properties.Set(Id::L_TXID, static_cast<int32_t>(*anchor.textBox));
    if (anchor.object)
        stored.properties.Set(Id::PICTURE_ID, static_cast<int32_t>(*anchor.object));
    const Shape* const next = drawings_.FindShape(shape.GetNextLinkedTextBox());
    if (const int32_t nextId = next ? numbers_.Get(*next) : 0; nextId > 0)
        stored.properties.Set(Id::HSP_NEXT, nextId);

    const Scope container(writer, Record::SP_CONTAINER);
    if (group) {
        const Rect bounds = GetDrawnBounds(shape);
        WriteSpace({0, 0, bounds.width, bounds.height}, writer);
    }
    WriteHeader(
        stored.type, numbers_.Get(shape),
        HAS_ANCHOR | (group ? GROUP : HAS_TYPE) | (isMember ? CHILD : 0u) |
            (anchor.object ? EMBEDDED_OBJECT : 0u) | GetFlags(stored.turn),
        writer);
    WriteTables(std::move(stored.properties), writer);
    if (isMember)
        WriteChildAnchor(shape, writer);
    else
        WriteNumber(Record::CLIENT_ANCHOR, anchor.index.value_or(-1), writer);
    WriteNumber(Record::CLIENT_DATA, 0, writer);
    if (anchor.textBox)
        WriteNumber(Record::CLIENT_TEXTBOX, static_cast<int32_t>(*anchor.textBox), writer);
}

void OfficeArtExporter::ExportInline(Shape& shape, bool isDrawn, ByteWriter& writer) {
    constexpr auto IN_A_LINE = static_cast<int32_t>(0x80000001);
    StoredShape stored = Store(shape, isDrawn, {drawings_.GetFormatManager(), themes_});
    const Image* const image = stored.drawn
                                   ? stored.drawn.get()
                                   : drawings_.GetImageManager().GetImage(GetImageIndex(shape));
    ByteWriter picture;
    if (image)
        BlipStoreWriter::WriteInline(*image, picture);
    if (!picture.GetBytes().empty())
        stored.properties.SetBlip(Id::PIB, ++inlinePictureCount_);
    else
        WriteSource(shape, stored.properties);
    {
        const Scope container(writer, Record::SP_CONTAINER);
        // Such ids are unique among themselves only.
        WriteHeader(stored.type, ShapeNumbers::CLUSTER_SIZE + 1 + inlinePictureCount_,
                    HAS_ANCHOR | HAS_TYPE | GetFlags(stored.turn), writer);
        WriteTables(std::move(stored.properties), writer);
        WriteNumber(Record::CLIENT_ANCHOR, IN_A_LINE, writer);
    }
    writer.WriteBytes(picture.GetBytes());
}

}  // namespace qro_drawing_filter
