#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// The style of a list.
struct Lstsf {
    static constexpr BitField ISTD = {0, 12};
    static constexpr uint16_t NO_STYLE = 0xFFF;

    uint16_t ilst = 0;   // the index of the list
    uint16_t style = 0;  // ISTD, and four bits that are kept

    void Read(qro_base::ByteReader& in) { in.Read(ilst, style); }
    void Write(qro_base::ByteWriter& out) const { out.Write(ilst, style); }
};

}  // namespace qro_write_filter
