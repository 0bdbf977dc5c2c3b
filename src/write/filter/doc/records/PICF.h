#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

#include "write/filter/doc/records/Brc80.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// The header of an inline picture in the Data stream; the drawing records of its shape follow.
struct PICF {
    static constexpr uint16_t SIZE = 68;

    enum MM : uint16_t {
        MM_SHAPE = 100,
        MM_SHAPEFILE = 102,  // a name follows the header
    };

    // The size of the picture with its shape. Whoever writes one fills it in at the record's first
    // byte when the shape has been written.
    uint32_t lcb = 0;
    uint16_t cbHeader = SIZE;
    uint16_t mm = MM_SHAPE;
    // The size in twips before it is scaled, without what is cropped.
    uint16_t dxaGoal = 0;
    uint16_t dyaGoal = 0;
    // In tenths of a percent.
    uint16_t mx = 0;
    uint16_t my = 0;
    Brc80 brcTop80;
    Brc80 brcLeft80;
    Brc80 brcBottom80;
    Brc80 brcRight80;
    std::string stPicName;  // one byte a character

    // What follows the header and the name; 0 when the sizes contradict each other.
    size_t GetShapeSize() const;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;

private:
    void Crop(int left, int top, int right, int bottom);
    size_t GetHeaderSize() const { return SIZE + (mm == MM_SHAPEFILE ? 1 + stPicName.size() : 0); }
};

}  // namespace qro_write_filter
