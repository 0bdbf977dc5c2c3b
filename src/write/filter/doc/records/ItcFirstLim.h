#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// Cells of a row, from the first to before the limit.
struct ItcFirstLim {
    uint8_t itcFirst = 0;
    uint8_t itcLim = 0;

    bool Contains(int cell) const { return cell >= itcFirst && cell < itcLim; }

    void Read(qro_base::ByteReader& in) { in.Read(itcFirst, itcLim); }
    void Write(qro_base::ByteWriter& out) const { out.Write(itcFirst, itcLim); }
};

}  // namespace qro_write_filter
