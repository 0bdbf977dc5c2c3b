/*
 * Reads and writes the header of an inline picture, and finds how much shape data follows it.
 * Cropping is taken off the size while reading, so the other code sees only the visible size.
 */
#include "write/filter/doc/records/PICF.h"

#include <algorithm>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// The comparison comes first because the unsigned difference would wrap. With a name of 5 bytes
// the header has 74, so an lcb of 100 leaves 26.
size_t PICF::GetShapeSize() const {
    return lcb > GetHeaderSize() ? lcb - GetHeaderSize() : 0;
}

void PICF::Read(qro_base::ByteReader& in) {
    in.Read(lcb, cbHeader, mm);
    in.Skip(20);
    in.Read(dxaGoal, dyaGoal, mx, my);
    int16_t left = 0;
    int16_t top = 0;
    int16_t right = 0;
    int16_t bottom = 0;
    in.Read(left, top, right, bottom);
    Crop(left, top, right, bottom);
    in.Skip(2);
    in.Read(brcTop80, brcLeft80, brcBottom80, brcRight80);
    in.Skip(6);
    stPicName.clear();
    if (mm != MM_SHAPEFILE)
        return;
    const size_t length = in.ReadUInt8();
    const std::span<const uint8_t> name = in.ReadBytes(length);
    stPicName.assign(name.begin(), name.end());
}

// Some programs give the size of the whole picture, and what is cropped of it behind that. Others
// have zeros there.
void PICF::Crop(int left, int top, int right, int bottom) {
    // A width of 3000 with 200 and 300 cropped becomes 2500. A result that is not positive or too
    // large leaves the size as it was.
    const int width = dxaGoal - left - right;
    const int height = dyaGoal - top - bottom;
    if (width > 0 && width <= UINT16_MAX)
        dxaGoal = static_cast<uint16_t>(width);
    if (height > 0 && height <= UINT16_MAX)
        dyaGoal = static_cast<uint16_t>(height);
}

void PICF::Write(qro_base::ByteWriter& out) const {
    out.Write(lcb, cbHeader, mm);
    out.WriteZeros(20);
    out.Write(dxaGoal, dyaGoal, mx, my);
    // Zeros for the cropping, which the size already accounts for; otherwise reading would take it
    // off again.
    out.WriteZeros(10);
    out.Write(brcTop80, brcLeft80, brcBottom80, brcRight80);
    out.WriteZeros(6);
    if (mm != MM_SHAPEFILE)
        return;
    const size_t length = std::min<size_t>(stPicName.size(), UINT8_MAX);
    out.WriteUInt8(static_cast<uint8_t>(length));
    for (const char character : stPicName.substr(0, length))
        out.WriteUInt8(static_cast<uint8_t>(character));
}

}  // namespace qro_write_filter
