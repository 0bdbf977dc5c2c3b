/*
 * Reads a piece and finds the bytes of its text.
 */
#include "write/filter/doc/records/PcdWithPrm.h"

#include <algorithm>

#include "base/io/ByteReader.h"

namespace qro_write_filter {

void PcdWithPrm::Read(qro_base::ByteReader& in) {
    in.Read(flags, fc, prm);
}

void PcdWithPrm::SetTextRange(int32_t cch) {
    const uint64_t length = static_cast<uint64_t>(std::max(cch, 0));
    const uint64_t offset = FC.Get(fc);
    // Offset 2048 with 10 characters gives 1024 to 1034 if compressed, otherwise 2048 to 2068.
    start = IsCompressed() ? offset / 2 : offset;
    end = start + (IsCompressed() ? length : 2 * length);
}

}  // namespace qro_write_filter
