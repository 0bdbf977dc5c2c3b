#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// On which pages of a section the page border stands, and where.
struct SPgbPropOperand {
    static constexpr BitField APPLY_TO = {0, 3};     // a SectionProperties::PAGE_BORDER_DISPLAY
    static constexpr BitField PAGE_DEPTH = {3, 2};   // a SectionProperties::PAGE_BORDER_DEPTH
    static constexpr BitField OFFSET_FROM = {5, 3};  // one of PAGE_BORDER_OFFSETS

    uint16_t value = 0;

    void Read(qro_base::ByteReader& in) { in.Read(value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(value); }
};

}  // namespace qro_write_filter
