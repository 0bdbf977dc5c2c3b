#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// What a picture does as the bullet of a list.
struct PbiGrfOperand {
    static constexpr BitField PIC_BULLET = {0, 1};
    static constexpr BitField NO_AUTO_SIZE = {1, 1};

    uint16_t value = 0;

    void Read(qro_base::ByteReader& in) { in.Read(value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(value); }
};

}  // namespace qro_write_filter
