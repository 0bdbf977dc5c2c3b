/*
 * Reads, merges, looks up and writes the property tables of shapes. A table has a fixed part, with
 * six bytes for each property, and behind it the data of complex properties in the same order.
 * Read fills a set of its own and hands it to Merge, which replaces plain properties and combines
 * sets of switches bit by bit. The getters and setters convert between raw 32-bit values and
 * fixed-point numbers, twips, switches and text.
 */
#include "drawing/filter/officeart/OfficeArtProperties.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "base/Saturate.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"

namespace qro_drawing_filter {

using qro_base::ByteReader;
using qro_base::ByteWriter;

namespace {

constexpr uint16_t ID_MASK = 0x3FFF;
constexpr uint16_t BLIP_BIT = 0x4000;
constexpr uint16_t COMPLEX_BIT = 0x8000;
constexpr float FIXED_ONE = 65536;
constexpr uint8_t TABLE_VERSION = 3;

// A new property that holds an array belongs here too, or its data may be cut short and shift
// those of all later properties.
constexpr OfficeArtId ARRAYS[] = {
    OfficeArtId::P_VERTICES,
    OfficeArtId::P_SEGMENT_INFO,
    OfficeArtId::P_CONNECTION_SITES,
    OfficeArtId::P_CONNECTION_SITES_DIR,
    OfficeArtId::P_ADJUST_HANDLES,
    OfficeArtId::P_GUIDES,
    OfficeArtId::P_INSCRIBE,
    OfficeArtId::FILL_SHADE_COLORS,
    OfficeArtId::LINE_DASH_STYLE,
    OfficeArtId::P_WRAP_POLYGON_VERTICES,
    OfficeArtId::LINE_LEFT_DASH_STYLE,
    OfficeArtId::LINE_TOP_DASH_STYLE,
    OfficeArtId::LINE_RIGHT_DASH_STYLE,
    OfficeArtId::LINE_BOTTOM_DASH_STYLE,
};

// Sets of switches stand at the end of each group of properties.
bool IsFlagSet(OfficeArtId id) {
    // Groups have 64 ids, so the last one ends in six set bits: 0x01BF is a set of switches,
    // 0x0188 is not.
    return (static_cast<uint16_t>(id) & 0x3F) == 0x3F;
}

// The property of an array often leaves out the size of the array's own header.
size_t GetDataSize(OfficeArtId id, uint32_t size, const ByteReader& rest) {
    constexpr size_t HEADER_SIZE = 6;
    constexpr uint16_t PACKED_POINTS = 0xFFF0;
    if (size == 0 || std::ranges::find(ARRAYS, id) == std::end(ARRAYS))
        return size;
    // Works on a copy, so the caller's reader stays in front of the array. Three elements of 8
    // bytes give 6 + 3 * 8 = 30, whether the property said 24 or 30. The mark for packed points
    // stands for 4 bytes each.
    ByteReader header = rest;
    const size_t count = header.ReadUInt16();
    header.Skip(sizeof(uint16_t));
    const uint16_t elementSize = header.ReadUInt16();
    return HEADER_SIZE + count * (elementSize == PACKED_POINTS ? 4 : elementSize);
}

}  // namespace

void OfficeArtProperties::Read(const OfficeArtRecord& table) {
    constexpr size_t PROPERTY_SIZE = 6;
    ByteReader reader(table.data);
    ByteReader properties = reader.ReadPart(table.instance * PROPERTY_SIZE);
    // Collected apart first, so that a repeated id replaces the earlier one as a whole, switches
    // included. Merging happens with what was there before this table.
    OfficeArtProperties read;
    while (properties.GetLeft() >= PROPERTY_SIZE) {
        const uint16_t word = properties.ReadUInt16();
        const int32_t value = properties.ReadInt32();
        const auto id = static_cast<OfficeArtId>(word & ID_MASK);
        Property property{value, {}, (word & COMPLEX_BIT) != 0, (word & BLIP_BIT) != 0};
        if (property.isComplex) {
            // The value of a complex property is the length of its data, and reading these moves
            // on to the data of the next one.
            const auto data =
                reader.ReadBytes(GetDataSize(id, static_cast<uint32_t>(value), reader));
            property.data.assign(data.begin(), data.end());
            property.value = 0;
        }
        read.properties_[id] = std::move(property);
    }
    Merge(read);
}

void OfficeArtProperties::Merge(const OfficeArtProperties& others) {
    for (const auto& [id, other] : others.properties_) {
        Property& own = properties_[id];
        if (!IsFlagSet(id)) {
            own = other;
            continue;
        }
        // Some files set switches without saying that they mean them.
        const auto before = static_cast<uint32_t>(own.value);
        const auto value = static_cast<uint32_t>(other.value);
        // A switch counts as said if either its own bit or the one 16 places higher is set.
        // Merging 0x00100000 into 0x00100010 clears bit 0x0010 and leaves the mark above it: the
        // switch is now off on purpose.
        const uint32_t said = (value | value >> 16) & 0xFFFF;
        own.value = static_cast<int32_t>((before & ~said) | value);
    }
}

OfficeArtProperties OfficeArtProperties::TakeFrom(OfficeArtId first) {
    const auto begin = properties_.lower_bound(first);
    OfficeArtProperties taken;
    taken.properties_.insert(std::move_iterator(begin), std::move_iterator(properties_.end()));
    properties_.erase(begin, properties_.end());
    return taken;
}

void OfficeArtProperties::Write(OfficeArtRecord::Type type, ByteWriter& writer) const {
    if (properties_.empty())
        return;
    const OfficeArtRecordScope record(writer, type, TABLE_VERSION,
                                      static_cast<uint16_t>(properties_.size()));
    for (const auto& [id, property] : properties_) {
        writer.WriteUInt16(static_cast<uint16_t>(static_cast<uint16_t>(id) |
                                                 (property.isComplex ? COMPLEX_BIT : 0) |
                                                 (property.isBlip ? BLIP_BIT : 0)));
        writer.WriteInt32(property.isComplex ? static_cast<int32_t>(property.data.size())
                                             : property.value);
    }
    // Needs the same order as the loop above, since nothing but the order tells whose data these
    // are.
    for (const auto& [id, property] : properties_)
        writer.WriteBytes(property.data);
}

std::optional<int32_t> OfficeArtProperties::Get(OfficeArtId id) const {
    const auto found = properties_.find(id);
    if (found == properties_.end() || found->second.isComplex)
        return std::nullopt;
    return found->second.value;
}

std::optional<float> OfficeArtProperties::GetFixed(OfficeArtId id) const {
    const std::optional<int32_t> value = Get(id);
    // 0x00018000 is 98304, which gives 1.5.
    return value ? std::optional(static_cast<float>(*value) / FIXED_ONE) : std::nullopt;
}

std::optional<float> OfficeArtProperties::GetEmu(OfficeArtId id) const {
    const std::optional<int32_t> value = Get(id);
    return value ? std::optional(static_cast<float>(*value / EMU_PER_TWIP)) : std::nullopt;
}

std::optional<bool> OfficeArtProperties::GetFlag(const OfficeArtFlag& flag) const {
    const auto value = static_cast<uint32_t>(Get(flag.set).value_or(0));
    // For bit 0x0010, 0x00100010 gives true, 0x00100000 gives false and 0x00000010 gives nothing,
    // although IsOn says true there.
    if ((value >> 16 & flag.bit) == 0)
        return std::nullopt;
    return (value & flag.bit) != 0;
}

bool OfficeArtProperties::IsOn(const OfficeArtFlag& flag) const {
    return (static_cast<uint32_t>(Get(flag.set).value_or(0)) & flag.bit) != 0;
}

std::span<const uint8_t> OfficeArtProperties::GetData(OfficeArtId id) const {
    const auto found = properties_.find(id);
    return found == properties_.end() ? std::span<const uint8_t>() : found->second.data;
}

std::optional<std::u16string> OfficeArtProperties::GetText(OfficeArtId id) const {
    const std::span<const uint8_t> data = GetData(id);
    if (data.empty())
        return std::nullopt;
    std::u16string text = ByteReader(data).ReadText(data.size() / sizeof(char16_t));
    // Text without a null stays whole, because npos is larger than the size.
    text.resize(std::min(text.find(u'\0'), text.size()));
    return text;
}

void OfficeArtProperties::SetFixed(OfficeArtId id, float value) {
    Set(id, qro_base::SaturateToInt(std::round(value * FIXED_ONE)));
}

void OfficeArtProperties::SetEmu(OfficeArtId id, float twips) {
    Set(id, ToEmu(twips));
}

void OfficeArtProperties::SetFlag(const OfficeArtFlag& flag, bool on) {
    auto value = static_cast<uint32_t>(Get(flag.set).value_or(0));
    // Switching 0x0008 off in an empty set stores 0x00080000, which Merge can then use to override
    // an earlier on.
    value |= static_cast<uint32_t>(flag.bit) << 16;
    value = on ? value | flag.bit : value & ~uint32_t{flag.bit};
    Set(flag.set, static_cast<int32_t>(value));
}

void OfficeArtProperties::SetData(OfficeArtId id, std::vector<uint8_t> data) {
    properties_[id] = {0, std::move(data), true, false};
}

void OfficeArtProperties::SetText(OfficeArtId id, std::u16string_view text) {
    ByteWriter writer;
    writer.WriteText(text);
    // Even empty text has data this way, so GetText gives an empty string for it and not nothing.
    writer.WriteUInt16(0);
    SetData(id, writer.TakeBytes());
}

}  // namespace qro_drawing_filter
