/*
 * Writes a paragraph's style index with its properties, and can swap those for a reference
 * beforehand.
 */
#include "write/filter/doc/records/GrpPrlAndIstd.h"

#include "base/io/ByteWriter.h"
#include "write/filter/doc/PrlWriter.h"

namespace qro_write_filter {

void GrpPrlAndIstd::MoveToDataStream(qro_base::ByteWriter& dataStream) {
    PrlWriter reference;
    // The position is taken before the size is written, so the reference points at the size.
    reference.Add(sprmPHugePapx, static_cast<int64_t>(dataStream.GetPosition()));
    dataStream.WriteUInt16(static_cast<uint16_t>(grpprl.size()));
    dataStream.WriteBytes(grpprl);
    grpprl = reference.TakeBytes();
}

void GrpPrlAndIstd::Write(qro_base::ByteWriter& out) const {
    out.WriteUInt16(istd);
    out.WriteBytes(grpprl);
}

}  // namespace qro_write_filter
