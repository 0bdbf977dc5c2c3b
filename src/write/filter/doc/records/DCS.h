/*
 * Packs the kind of a drop cap and its number of lines into one 16-bit word.
 */
#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// A drop cap.
struct DCS {
    static constexpr BitField FDCT = {0, 3};  // one of DROP_CAPS
    // With a kind of 1 and 3 lines the word is 1 + (3 << 3) = 25.
    static constexpr BitField LINES = {3, 5};

    uint16_t value = 0;

    void Read(qro_base::ByteReader& in) { in.Read(value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(value); }
};

}  // namespace qro_write_filter
