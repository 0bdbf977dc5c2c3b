#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <type_traits>

namespace qro_base {

// Reads little-endian numbers one after another and never leaves its bytes. A value that the bytes
// don't hold completely isn't read, and neither is anything behind it: a cut record keeps the
// defaults of the fields that it lacks.
class ByteReader {
public:
    ByteReader() = default;
    // The bytes belong to the caller and must outlive the reader.
    explicit ByteReader(std::span<const uint8_t> bytes) : bytes_(bytes) {}

    size_t GetSize() const { return bytes_.size(); }
    size_t GetPosition() const { return position_; }
    size_t GetLeft() const { return bytes_.size() - position_; }
    bool IsAtEnd() const { return GetLeft() == 0; }
    // Everything that was asked for so far was there.
    bool IsIntact() const { return intact_; }

    // Read fields in their order: numbers, arrays of them, and records with a function
    // Read(ByteReader&). Missing ones stay as they are. Answers whether all were there.
    template <typename... Fields>
    bool Read(Fields&... fields) {
        (ReadField(fields), ...);
        return intact_;
    }

    // Missing numbers give 0.
    uint8_t ReadUInt8() { return ReadNumber<uint8_t>(); }
    int8_t ReadInt8() { return ReadNumber<int8_t>(); }
    uint16_t ReadUInt16() { return ReadNumber<uint16_t>(); }
    int16_t ReadInt16() { return ReadNumber<int16_t>(); }
    uint32_t ReadUInt32() { return ReadNumber<uint32_t>(); }
    int32_t ReadInt32() { return ReadNumber<int32_t>(); }

    // The next bytes, or what is left of them.
    std::span<const uint8_t> ReadBytes(size_t count);
    // The same as a reader of their own, so that what is in them can't run into what follows.
    ByteReader ReadPart(size_t count) { return ByteReader(ReadBytes(count)); }
    // The next UTF-16 units, or what is left of them.
    std::u16string ReadText(size_t units);

    // Both stop at the end, and answer false when the place lies behind it.
    bool Skip(size_t count);
    bool Seek(size_t position);

    // A reader of the bytes from an offset on, wherever this reader stands; an empty one when they
    // don't all exist.
    ByteReader GetPart(size_t offset, size_t count) const;

private:
    template <typename Field>
    void ReadField(Field& field) {
        if constexpr (std::integral<Field>) {
            static_assert(!std::same_as<Field, bool>, "a bool has no width in a file");
            if (GetLeft() < sizeof(Field)) {
                MissRest();
                return;
            }
            std::make_unsigned_t<Field> value = 0;
            for (size_t i = 0; i < sizeof(Field); i++)
                value |= static_cast<std::make_unsigned_t<Field>>(
                    static_cast<std::make_unsigned_t<Field>>(bytes_[position_ + i]) << (8 * i));
            position_ += sizeof(Field);
            field = static_cast<Field>(value);
        } else {
            field.Read(*this);
        }
    }

    template <typename Element, size_t count>
    void ReadField(std::array<Element, count>& elements) {
        for (Element& element : elements)
            ReadField(element);
    }

    template <std::integral T>
    T ReadNumber() {
        T value = 0;
        ReadField(value);
        return value;
    }

    void MissRest() {
        position_ = bytes_.size();
        intact_ = false;
    }

    std::span<const uint8_t> bytes_;
    size_t position_ = 0;
    bool intact_ = true;
};

}  // namespace qro_base
