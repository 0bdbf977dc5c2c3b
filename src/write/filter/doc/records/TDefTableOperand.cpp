/*
 * Reads and writes a row as a count of cells, the edges and then the cell descriptors.
 */
#include "write/filter/doc/records/TDefTableOperand.h"

#include <algorithm>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

void TDefTableOperand::Read(qro_base::ByteReader& in) {
    const size_t edges = std::min<size_t>(in.ReadUInt8() + size_t{1}, in.GetLeft() / 2);
    rgdxaCenter.clear();
    for (size_t i = 0; i < edges; i++)
        rgdxaCenter.push_back(in.ReadInt16());

    // The edges that were read decide the number of cells, not the count in the file: 4 edges give
    // 3 cells. Without the test, no edges would make the unsigned size wrap around.
    rgTc80.assign(edges > 0 ? edges - 1 : 0, TC80());
    for (TC80& cell : rgTc80)
        cell.Read(in);
}

void TDefTableOperand::Write(qro_base::ByteWriter& out) const {
    // Read expects one edge more than this count. With another number of edges it would take the
    // descriptors from the wrong place.
    out.WriteUInt8(static_cast<uint8_t>(rgTc80.size()));
    for (const int16_t edge : rgdxaCenter)
        out.WriteInt16(edge);
    for (const TC80& cell : rgTc80)
        cell.Write(out);
}

}  // namespace qro_write_filter
