#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <span>

/// Reads the fields of a record in their order. Whatever lies beyond its end reads as 0.
class RecordReader {
public:
    explicit RecordReader(std::span<const uint8_t> bytes) : bytes_(bytes) {}

    size_t left() const { return bytes_.size() - position_; }
    void skip(size_t count) { position_ += std::min(count, left()); }
    void seek(size_t position) { position_ = std::min(position, bytes_.size()); }

    template <typename Number>
    Number read() {
        Number number{};
        if (left() >= sizeof number) {
            std::memcpy(&number, bytes_.data() + position_, sizeof number);
        }
        skip(sizeof number);
        return number;
    }
    uint8_t u8() { return read<uint8_t>(); }
    uint16_t u16() { return read<uint16_t>(); }
    int16_t i16() { return read<int16_t>(); }
    uint32_t u32() { return read<uint32_t>(); }
    int32_t i32() { return read<int32_t>(); }
    float f32() { return read<float>(); }

    /// The bytes from here on, as many of them as there are.
    std::span<const uint8_t> rest(size_t count = SIZE_MAX) const {
        return bytes_.subspan(position_, std::min(count, left()));
    }
    /// The same at a distance from the record's start.
    std::span<const uint8_t> part(size_t start, size_t count) const {
        RecordReader reader(bytes_);
        reader.seek(start);
        return reader.rest(count);
    }

private:
    std::span<const uint8_t> bytes_;
    size_t position_ = 0;
};
