#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// The start of a bookmark.
struct FBKF {
    // Of bkc. The limit is the column behind the last one.
    static constexpr BitField FIRST_COLUMN = {0, 7};
    static constexpr BitField COLUMN_LIMIT = {8, 7};
    static constexpr BitField HAS_COLUMNS = {15, 1};

    uint16_t ibkl = 0;  // the index of its end
    uint16_t bkc = 0;   // the columns of a table that it covers

    void Read(qro_base::ByteReader& in) { in.Read(ibkl, bkc); }
    void Write(qro_base::ByteWriter& out) const { out.Write(ibkl, bkc); }
};

}  // namespace qro_write_filter
