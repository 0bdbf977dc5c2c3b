#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// How a cell merges with those above and below.
struct VertMergeOperand {
    uint8_t itc = 0;
    uint8_t vertMergeFlags = 0;  // one of VERTICAL_MERGES

    void Read(qro_base::ByteReader& in) { in.Read(itc, vertMergeFlags); }
    void Write(qro_base::ByteWriter& out) const { out.Write(itc, vertMergeFlags); }
};

}  // namespace qro_write_filter
