#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "base/io/ByteReader.h"

namespace qro_drawing_filter {

// Elements of one size, as they stand in the data of a property.
class OfficeArtArray {
public:
    explicit OfficeArtArray(std::span<const uint8_t> data) : reader_(data) {
        constexpr uint16_t PACKED_POINTS = 0xFFF0;
        count_ = reader_.ReadUInt16();
        reader_.ReadUInt16();  // room for more elements
        const uint16_t size = reader_.ReadUInt16();
        elementSize_ = size == PACKED_POINTS ? 4 : size;
        // A count that the data don't hold is none.
        count_ = elementSize_ == 0 ? 0 : std::min(count_, reader_.GetLeft() / elementSize_);
    }

    size_t GetCount() const { return count_; }
    size_t GetElementSize() const { return elementSize_; }
    // The next element.
    qro_base::ByteReader Read() { return reader_.ReadPart(elementSize_); }

private:
    qro_base::ByteReader reader_;
    size_t count_ = 0;
    size_t elementSize_ = 0;
};

struct OfficeArtPoint {
    int32_t x = 0;
    int32_t y = 0;
};

std::vector<OfficeArtPoint> ReadPoints(std::span<const uint8_t> data);

}  // namespace qro_drawing_filter
