#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// What the position of a frame or floating table starts from.
struct PositionCodeOperand {
    static constexpr BitField PC_VERT = {4, 2};  // one of VERTICAL_ANCHORS
    static constexpr BitField PC_HORZ = {6, 2};  // one of HORIZONTAL_ANCHORS

    uint8_t value = 0;

    void Read(qro_base::ByteReader& in) { in.Read(value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(value); }
};

}  // namespace qro_write_filter
