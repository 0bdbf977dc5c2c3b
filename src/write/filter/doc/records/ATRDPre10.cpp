/*
 * Reads and writes what belongs to a comment's reference mark, turning the counted, fixed-size
 * array of initials into a string and back.
 */
#include "write/filter/doc/records/ATRDPre10.h"

#include <algorithm>
#include <array>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

void ATRDPre10::Read(qro_base::ByteReader& in) {
    uint16_t cch = 0;
    std::array<char16_t, MAX_INITIALS> units = {};
    in.Read(cch, units, ibst, bitsNotUsed, grfNotUsed, lTagBkmk);
    // A stored length beyond the array is cut, so 20 counts as 9, and a zero unit before that ends
    // the initials early.
    const auto end = units.begin() + std::min<size_t>(cch, MAX_INITIALS);
    initials.assign(units.begin(), std::find(units.begin(), end, u'\0'));
}

void ATRDPre10::Write(qro_base::ByteWriter& out) const {
    std::array<char16_t, MAX_INITIALS> units = {};
    const size_t length = std::min(initials.size(), MAX_INITIALS);
    std::copy_n(initials.begin(), length, units.begin());
    out.WriteUInt16(static_cast<uint16_t>(length));
    out.Write(units, ibst, bitsNotUsed, grfNotUsed, lTagBkmk);
}

}  // namespace qro_write_filter
