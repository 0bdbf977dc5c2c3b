#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace qro_base {

// Appends little-endian numbers to a buffer that grows.
class ByteWriter {
public:
    size_t GetPosition() const { return bytes_.size(); }
    std::span<const uint8_t> GetBytes() const { return bytes_; }
    std::vector<uint8_t> TakeBytes() { return std::exchange(bytes_, {}); }

    // Write fields in their order: numbers, arrays of them, and records with a function
    // Write(ByteWriter&). Only fields are taken, because the type of an expression such as `a + 1`
    // isn't the width that the file wants.
    template <typename... Fields>
    requires(std::is_lvalue_reference_v<Fields>&&...) void Write(Fields&&... fields) {
        (WriteField(fields), ...);
    }

    void WriteUInt8(uint8_t value) { WriteField(value); }
    void WriteUInt16(uint16_t value) { WriteField(value); }
    void WriteInt16(int16_t value) { WriteField(value); }
    void WriteUInt32(uint32_t value) { WriteField(value); }
    void WriteInt32(int32_t value) { WriteField(value); }
    void WriteBytes(std::span<const uint8_t> bytes);
    void WriteZeros(size_t count);
    // UTF-16 units, neither counted nor terminated.
    void WriteText(std::u16string_view text);

    // Fill in what was written before its value was known, such as the size of a record. The place
    // must have been written.
    void SetUInt8(size_t position, uint8_t value) { SetField(position, value); }
    void SetUInt16(size_t position, uint16_t value) { SetField(position, value); }
    void SetUInt32(size_t position, uint32_t value) { SetField(position, value); }

private:
    template <typename Field>
    void WriteField(const Field& field) {
        if constexpr (std::integral<Field>) {
            static_assert(!std::same_as<Field, bool>, "a bool has no width in a file");
            bytes_.resize(bytes_.size() + sizeof(Field));
            SetField(bytes_.size() - sizeof(Field), field);
        } else {
            field.Write(*this);
        }
    }

    template <typename Element, size_t count>
    void WriteField(const std::array<Element, count>& elements) {
        for (const Element& element : elements)
            WriteField(element);
    }

    template <std::integral Field>
    void SetField(size_t position, Field value) {
        for (size_t i = 0; i < sizeof(Field); i++)
            bytes_.at(position + i) = static_cast<uint8_t>(value >> (8 * i));
    }

    std::vector<uint8_t> bytes_;
};

}  // namespace qro_base
