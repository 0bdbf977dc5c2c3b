/*
 * Builds the shapes of a document from its binary drawings. Import reads the drawing group first,
 * because its default properties and its numbered pictures serve the shapes of the drawings that
 * follow. Each drawing is walked container by container, and a Place carries the current group,
 * its coordinate space and its depth from shape to shape. Links between text boxes are only
 * collected on the way, since a link may point to a shape further on, and are made at the end.
 * ImportInline and AddPicture build a single shape through the same AddShape, without defaults or
 * links.
 */
#include "drawing/filter/officeart/read/OfficeArtImporter.h"

#include <algorithm>
#include <memory>

#include "drawing/filter/officeart/BlipStore.h"
#include "drawing/filter/officeart/read/OfficeArtColor.h"
#include "drawing/filter/officeart/read/ShapePlace.h"
#include "drawing/filter/officeart/read/ShapeProperties.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingContainer.h"
#include "drawing/model/IDrawingGroupContainer.h"

namespace qro_drawing_filter {

using qro_base::ByteReader;
using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;
using qro_graphics::Rect;
using Record = OfficeArtRecord;

// The type comes from the instance field of the record, the id and the flags from its first eight
// bytes.
struct OfficeArtImporter::ShapeHeader {
    enum Flags : uint32_t {
        GROUP = 0x0001,
        PATRIARCH = 0x0004,
        FLIP_HORIZONTAL = 0x0040,
        FLIP_VERTICAL = 0x0080,
        BACKGROUND = 0x0400,
    };

    uint16_t type = 0;
    int32_t id = 0;
    uint32_t flags = 0;

    bool Is(Flags flag) const { return (flags & flag) != 0; }

    // Nothing for a container that holds no shape.
    static std::optional<ShapeHeader> Read(const std::vector<Record>& records);
};

namespace {

// The picture behind a shape in a line, whatever number its properties give it.
class InlineBlip final : public Blips {
public:
    explicit InlineBlip(int image) : image_(image) {}

    int GetImage(int /*number*/) const override { return image_; }
    qro_common::PatternImageValue::STYLE GetPattern(int /*number*/) const override {
        return qro_common::PatternImageValue::NONE;
    }

private:
    int image_;
};

// Null when there is none.
const Record* Find(const std::vector<Record>& records, Record::Type type) {
    const auto found = std::ranges::find(records, type, &Record::type);
    return found == records.end() ? nullptr : &*found;
}

std::optional<int32_t> ReadNumber(const Record* record) {
    int32_t number = 0;
    if (!record || !ByteReader(record->data).Read(number))
        return std::nullopt;
    return number;
}

// The record holds four edges while a Rect takes a size: edges 100, 50, 300 and 150 give a width
// of 200 and a height of 100.
Rect ReadRect(const Record& record) {
    ByteReader reader(record.data);
    const auto left = static_cast<float>(reader.ReadInt32());
    const auto top = static_cast<float>(reader.ReadInt32());
    const auto right = static_cast<float>(reader.ReadInt32());
    const auto bottom = static_cast<float>(reader.ReadInt32());
    return {left, top, right - left, bottom - top};
}

bool IsPropertyTable(const Record& record) {
    return record.type == Record::FOPT || record.type == Record::SECONDARY_FOPT ||
           record.type == Record::TERTIARY_FOPT;
}

// The starting properties come by value, so the tables of one shape don't change the defaults of
// the next.
OfficeArtProperties ReadProperties(const std::vector<Record>& records,
                                   OfficeArtProperties properties) {
    for (const Record& record : records) {
        if (IsPropertyTable(record))
            properties.Read(record);
    }
    return properties;
}

}  // namespace

void OfficeArtImporter::Import(std::span<const uint8_t> data) {
    ByteReader reader(data);
    const std::optional<Record> group = Record::Read(reader);
    if (!group || group->type != Record::DGG_CONTAINER)
        return;
    ReadDrawingGroup(*group);
    Place place;
    while (!reader.IsAtEnd()) {
        // An unknown label belongs to the drawing before it.
        const uint8_t label = reader.ReadUInt8();
        if (label <= OfficeArtAnchor::HEADERS) {
            place.drawing = static_cast<OfficeArtAnchor::Drawing>(label);
            place.container = drawings_.GetDrawingContainer(label);
        }
        const std::optional<Record> drawing = Record::Read(reader);
        // Anything but a drawing ends the loop, yet the shapes read before it still get their
        // links.
        if (!drawing || drawing->type != Record::DG_CONTAINER)
            break;
        // Without a container the drawing is skipped, but its record has been consumed, so the
        // next label is found in its place.
        if (place.container)
            ReadDrawing(*drawing, place);
    }
    LinkTextBoxes();
}

void OfficeArtImporter::ReadDrawingGroup(const Record& record) {
    const std::vector<Record> children = record.GetChildren();
    defaults_ = ReadProperties(children, {});
    // Every shape gets a copy: names and outlines of megabytes would fill the memory.
    defaults_.RemoveData();
    // How shapes are painted is common to them, but each says itself whether it is: a line shows in
    // files that switch lines off here.
    defaults_.Remove(OfficeArtId::FILL_FLAGS);
    defaults_.Remove(OfficeArtId::LINE_FLAGS);
    for (const Record& child : children) {
        if (child.type == Record::B_STORE_CONTAINER)
            blips_.Read(child);
    }
}

// Groups are read without recursion, because a file may nest them as deep as it likes.
void OfficeArtImporter::ReadDrawing(const Record& record, const Place& place) {
    struct Level {
        ByteReader records;
        Place place;
    };
    // Each level has its own copy of the place. When the first shape of a group container is the
    // group itself, ReadShape changes this copy, so that the following records of the container
    // become members; popping the level brings back the place of the group outside.
    std::vector<Level> levels{{ByteReader(record.data), place}};
    while (!levels.empty()) {
        const std::optional<Record> child = Record::Read(levels.back().records);
        if (!child) {
            levels.pop_back();
        } else if (child->type == Record::SPGR_CONTAINER) {
            levels.push_back({ByteReader(child->data), levels.back().place});
        } else if (child->type == Record::SP_CONTAINER) {
            ReadShape(*child, levels.back().place);
        }
    }
}

std::optional<OfficeArtImporter::ShapeHeader> OfficeArtImporter::ShapeHeader::Read(
    const std::vector<Record>& records) {
    const Record* const record = Find(records, Record::FSP);
    if (!record)
        return std::nullopt;
    ShapeHeader header;
    header.type = record->instance;
    ByteReader reader(record->data);
    // The top group stands for the drawing itself.
    if (!reader.Read(header.id, header.flags) || header.Is(PATRIARCH))
        return std::nullopt;
    return header;
}

// The place is both input and output: a group shape replaces it at the end with its own, while an
// early return leaves it as it was.
void OfficeArtImporter::ReadShape(const Record& record, Place& place) {
    const std::vector<Record> children = record.GetChildren();
    const std::optional<ShapeHeader> header = ShapeHeader::Read(children);
    if (!header)
        return;
    if (header->Is(ShapeHeader::BACKGROUND)) {
        // A background takes only its own properties: a default fill colour must not pass for one
        // that the drawing has chosen.
        ReadBackground(ReadProperties(children, {}));
        return;
    }
    // The members of a group that is too deep belong to the group above.
    if (header->Is(ShapeHeader::GROUP) && place.depth >= GroupShape::MAX_GROUP_NESTING)
        return;
    const OfficeArtProperties properties = ReadProperties(children, defaults_);
    Shape* const shape = AddShape(*header, properties, blips_, place);
    if (!shape)
        return;
    // When an id occurs twice, the first shape keeps it and links lead there.
    shapesById_.try_emplace(header->id, shape);
    if (const std::optional<int32_t> next = properties.Get(OfficeArtId::HSP_NEXT))
        links_.push_back({shape, *next});

    GroupShape* const group = shape->AsGroupShape();
    if (const Record* childAnchor = Find(children, Record::CHILD_ANCHOR)) {
        Rect bounds = ReadRect(*childAnchor);
        // The anchor of a member counts in the units of its group's space. The group shape itself
        // has been through this method before, so its bounds can serve as the target.
        if (place.group)
            ScaleToGroup(place.space, place.group->GetBounds(), bounds);
        SetStoredBounds(bounds, *shape);
    }
    OfficeArtAnchor anchor;
    anchor.drawing = place.drawing;
    anchor.shapeId = header->id;
    anchor.index = ReadNumber(Find(children, Record::CLIENT_ANCHOR));
    if (const auto textBox = ReadNumber(Find(children, Record::CLIENT_TEXTBOX)))
        anchor.textBox = static_cast<uint32_t>(*textBox);
    ReadAnchor(properties, anchor);
    // The client is told of the shape even when there is no anchor record; the index is then
    // empty.
    client_.Anchor(*shape, anchor);
    // Only now, because the group's own anchor and parent belong to the place around it. From here
    // on, shapes of the same container are its members.
    if (group) {
        const Record* const space = Find(children, Record::FSPGR);
        place.group = group;
        place.space = space ? ReadRect(*space) : Rect();
        ++place.depth;
    }
}

void OfficeArtImporter::ReadBackground(const OfficeArtProperties& properties) {
    constexpr uint32_t WHITE = 0xFFFFFF;
    const std::optional<int32_t> value = properties.Get(OfficeArtId::FILL_COLOR);
    if (!value)
        return;
    const OfficeArtColor color(*value);
    const qro_common::ColorValue::Rgb rgb = color.GetRgb();
    // The stored value has red in its lowest byte, while the client gets it in the highest of
    // three: 0x336699 is passed on as 0x996633.
    client_.HandleBackgroundColor(color.IsSystemColor() || color.IsSchemeColor()
                                      ? WHITE
                                      : uint32_t{rgb.red} << 16 | uint32_t{rgb.green} << 8 |
                                            rgb.blue);
}

// Null for a type that drawings of this kind don't have.
Shape* OfficeArtImporter::AddShape(const ShapeHeader& header, const OfficeArtProperties& properties,
                                   const Blips& blips, const Place& place) {
    const bool isGroup = header.Is(ShapeHeader::GROUP);
    if (!isGroup && header.type > ShapeValue::TEXT_BOX)
        return nullptr;
    std::unique_ptr<Shape> made;
    if (isGroup)
        made = std::make_unique<GroupShape>();
    else
        made = std::make_unique<AutoShape>(GetShapeType(header.type, properties), true, false);
    Shape* const shape = made.get();
    // The shape gets a fresh id from its container, not the one in the file, so LinkTextBoxes
    // finds a shape by the file's id but links it by this one.
    shape->SetShapeId(place.container->IncreaseLastShapeId());
    shape->SetFlipHorizontal(header.Is(ShapeHeader::FLIP_HORIZONTAL));
    shape->SetFlipVertical(header.Is(ShapeHeader::FLIP_VERTICAL));
    place.container->AddShape(made.release(), place.group);
    ApplyProperties(properties, blips, drawings_.GetFormatManager(), *shape);
    return shape;
}

Shape* OfficeArtImporter::ImportInline(std::span<const uint8_t> data,
                                       qro_drawing::IDrawingContainer& container) {
    ByteReader reader(data);
    const std::optional<Record> record = Record::Read(reader);
    if (!record || record->type != Record::SP_CONTAINER)
        return nullptr;
    const std::optional<Record> picture = Record::Read(reader);
    const int image = picture ? blips_.ReadInline(*picture) : -1;

    const std::vector<Record> children = record->GetChildren();
    const std::optional<ShapeHeader> header = ShapeHeader::Read(children);
    if (!header || header->Is(ShapeHeader::BACKGROUND))
        return nullptr;
    OfficeArtProperties properties = ReadProperties(children, {});
    // Which number is set makes no difference, because InlineBlip gives its one image for all of
    // them.
    if (image >= 0 && !properties.Has(OfficeArtId::PIB))
        properties.SetBlip(OfficeArtId::PIB, 1);
    Place place;
    place.container = &container;
    return AddShape(*header, properties, InlineBlip(image), place);
}

Shape& OfficeArtImporter::AddPicture(int image, qro_drawing::IDrawingContainer& container) {
    ShapeHeader header;
    header.type = ShapeValue::PICTURE_FRAME;
    OfficeArtProperties properties;
    if (image >= 0)
        properties.SetBlip(OfficeArtId::PIB, 1);
    Place place;
    place.container = &container;
    // AddShape returns null only for a type above TEXT_BOX, so the dereference relies on
    // PICTURE_FRAME not being one.
    return *AddShape(header, properties, InlineBlip(image), place);
}

// A text goes on in one box only, and comes back to none.
void OfficeArtImporter::LinkTextBoxes() {
    // The two ends of each chain know each other.
    std::map<Shape*, Shape*> otherEnds;
    // A shape not met before is a chain of one and thus its own other end.
    const auto getOtherEnd = [&](Shape* end) {
        return otherEnds.try_emplace(end, end).first->second;
    };
    for (const Link& link : links_) {
        const auto found = shapesById_.find(link.nextId);
        if (found == shapesById_.end())
            continue;
        Shape* const shape = link.shape;
        Shape* const next = found->second;
        // A link is dropped if its target already continues another box or if it would close a
        // ring. After A to B and B to C, the ends are A and C, so C to A is refused; a box that
        // names itself is refused in the same way.
        if (next->HasPreviousLinkedTextBox() || getOtherEnd(shape) == next)
            continue;
        shape->SetNextLinkedTextBox(next->GetShapeId());
        next->SetPreviousLinkedTextBox(shape->GetShapeId());
        Shape* const first = getOtherEnd(shape);
        Shape* const last = getOtherEnd(next);
        // Only the two ends are kept up to date. Shapes inside a chain aren't asked for again:
        // they have a previous box, and their one link has been used.
        otherEnds[first] = last;
        otherEnds[last] = first;
    }
    links_.clear();
}

}  // namespace qro_drawing_filter
