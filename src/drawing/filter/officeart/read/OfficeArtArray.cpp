/*
 * Decodes an array property into points, element by element, with each coordinate either packed
 * into 16 bits or stored in 32.
 */
#include "drawing/filter/officeart/read/OfficeArtArray.h"

namespace qro_drawing_filter {

namespace {

// The result of a guide formula, which isn't known here, keeps its place as 0.
int32_t ReadCoordinate(qro_base::ByteReader& point) {
    constexpr uint32_t FIRST_GUIDE = 0x80000000;
    constexpr uint32_t LAST_GUIDE = 0x8000007F;
    const uint32_t value = point.ReadUInt32();
    return value >= FIRST_GUIDE && value <= LAST_GUIDE ? 0 : static_cast<int32_t>(value);
}

}  // namespace

std::vector<OfficeArtPoint> ReadPoints(std::span<const uint8_t> data) {
    constexpr size_t PACKED_SIZE = 4;
    OfficeArtArray array(data);
    std::vector<OfficeArtPoint> points;
    points.reserve(array.GetCount());
    for (size_t i = 0; i < array.GetCount(); ++i) {
        qro_base::ByteReader element = array.Read();
        OfficeArtPoint point;
        // Packed coordinates are unsigned, from 0 to 65535, and can't name a guide formula. Each
        // element has its own reader, so bytes after the second coordinate don't shift the next
        // point: elements of 12 bytes yield their first 8.
        if (array.GetElementSize() == PACKED_SIZE) {
            point.x = element.ReadUInt16();
            point.y = element.ReadUInt16();
        } else {
            point.x = ReadCoordinate(element);
            point.y = ReadCoordinate(element);
        }
        points.push_back(point);
    }
    return points;
}

}  // namespace qro_drawing_filter
