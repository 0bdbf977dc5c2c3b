#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// Which regions of its style a table shows.
struct TLP {
    // The fields of the flags.
    static constexpr BitField FIRST_ROW = {5, 1};
    static constexpr BitField LAST_ROW = {6, 1};
    static constexpr BitField FIRST_COLUMN = {7, 1};
    static constexpr BitField LAST_COLUMN = {8, 1};
    static constexpr BitField NO_ROW_BANDS = {9, 1};
    static constexpr BitField NO_COLUMN_BANDS = {10, 1};

    int16_t itl = 0;
    uint16_t grfatl = 0;

    void Read(qro_base::ByteReader& in) { in.Read(itl, grfatl); }
    void Write(qro_base::ByteWriter& out) const { out.Write(itl, grfatl); }
};

}  // namespace qro_write_filter
