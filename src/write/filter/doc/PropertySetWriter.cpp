/*
 * Values gather in one buffer while a list notes the id and place of each. Places become offsets
 * from the start of the set only in Write, because the list before the values grows with every
 * property. MakeStream puts the header and the places of the sets in front and then writes the
 * sets in the same order.
 */
#include "write/filter/doc/PropertySetWriter.h"

#include <bit>

namespace qro_write_filter {

PropertySetWriter::PropertySetWriter(const FormatId& formatId) : formatId_(formatId) {
    // The number has 16 bits; writing 32 also fills the word with zeros.
    Add(PropertySet::CODE_PAGE, PropertySet::SHORT_NUMBER).WriteUInt32(PropertySet::UTF_8);
}

void PropertySetWriter::AddText(uint32_t id, std::string_view text) {
    qro_base::ByteWriter& out = Add(id, PropertySet::BYTE_TEXT);
    // The size counts the closing zero, but not what fills the last word.
    out.WriteUInt32(static_cast<uint32_t>(text.size() + 1));
    out.WriteBytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    // Closing zero and filling in one, so at least one byte: "abc" gets one zero, "abcd" gets
    // four.
    out.WriteZeros(4 - text.size() % 4);
}

void PropertySetWriter::AddTime(uint32_t id, int64_t time) {
    qro_base::ByteWriter& out = Add(id, PropertySet::FILE_TIME);
    // The shift to 1601 comes before the scaling: time 0 becomes 116444736000000000 steps.
    const auto steps = static_cast<uint64_t>(time + PropertySet::MILLISECONDS_TO_1970) *
                       PropertySet::STEPS_PER_MILLISECOND;
    out.WriteUInt32(static_cast<uint32_t>(steps));
    out.WriteUInt32(static_cast<uint32_t>(steps >> 32));
}

void PropertySetWriter::AddNumber(uint32_t id, int32_t number) {
    Add(id, PropertySet::LONG_NUMBER).WriteInt32(number);
}

void PropertySetWriter::AddNumber(uint32_t id, double number) {
    qro_base::ByteWriter& out = Add(id, PropertySet::REAL_NUMBER);
    const auto bits = std::bit_cast<uint64_t>(number);
    out.WriteUInt32(static_cast<uint32_t>(bits));
    out.WriteUInt32(static_cast<uint32_t>(bits >> 32));
}

void PropertySetWriter::AddTruth(uint32_t id, bool isTrue) {
    constexpr uint32_t TRUE = 0xFFFF;
    Add(id, PropertySet::TRUTH).WriteUInt32(isTrue ? TRUE : 0);
}

void PropertySetWriter::AddNames(const std::vector<std::pair<uint32_t, std::string>>& names) {
    constexpr size_t WORD = 4;
    // The dictionary has no type in front of it, so it can't go through Add.
    properties_.push_back({PropertySet::DICTIONARY, values_.GetPosition()});
    values_.WriteUInt32(static_cast<uint32_t>(names.size()));
    for (const auto& [id, name] : names) {
        values_.WriteUInt32(id);
        values_.WriteUInt32(static_cast<uint32_t>(name.size() + 1));
        values_.WriteBytes({reinterpret_cast<const uint8_t*>(name.data()), name.size()});
        values_.WriteZeros(1);
    }
    // Names are packed without gaps and only their end is filled up. At position 14 that takes 2
    // zeros; at 16 the outer remainder makes it none instead of 4.
    values_.WriteZeros((WORD - values_.GetPosition() % WORD) % WORD);
}

std::vector<uint8_t> PropertySetWriter::MakeStream(std::span<const PropertySetWriter> sets) {
    constexpr size_t HEADER_SIZE = 28;
    constexpr size_t ENTRY_SIZE = 20;
    qro_base::ByteWriter out;
    out.WriteUInt16(0xFFFE);  // the lowest byte of a number comes first
    out.WriteUInt16(0);
    out.WriteUInt32(0x00020106);  // the system
    out.WriteZeros(std::tuple_size_v<FormatId>);
    out.WriteUInt32(static_cast<uint32_t>(sets.size()));
    // One set starts at 48, the first of two at 68.
    size_t place = HEADER_SIZE + ENTRY_SIZE * sets.size();
    for (const PropertySetWriter& set : sets) {
        out.WriteBytes(set.formatId_);
        out.WriteUInt32(static_cast<uint32_t>(place));
        // GetSize must agree with what Write puts out, or the places of later sets would be wrong.
        place += set.GetSize();
    }
    for (const PropertySetWriter& set : sets)
        set.Write(out);
    return out.TakeBytes();
}

// The caller must write the whole value, filled up to a multiple of four bytes, before the next
// property is added, since the next place is simply the end of the buffer.
qro_base::ByteWriter& PropertySetWriter::Add(uint32_t id, PropertySet::VALUE_TYPE type) {
    properties_.push_back({id, values_.GetPosition()});
    values_.WriteUInt32(type);
    return values_;
}

void PropertySetWriter::Write(qro_base::ByteWriter& out) const {
    out.WriteUInt32(static_cast<uint32_t>(GetSize()));
    out.WriteUInt32(static_cast<uint32_t>(properties_.size()));
    for (const Property& property : properties_) {
        out.WriteUInt32(property.id);
        // With two properties the values start at 24, behind 8 bytes of size and count and 8 for
        // each property.
        out.WriteUInt32(static_cast<uint32_t>(GetValuesOffset() + property.place));
    }
    out.WriteBytes(values_.GetBytes());
}

}  // namespace qro_write_filter
