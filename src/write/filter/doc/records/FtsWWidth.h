/*
 * Stores a table width as a unit code and a whole number, which mean something only together.
 */
#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/model/formats/TableWidth.h"

namespace qro_write_filter {

// A width and its unit.
struct FtsWWidth {
    // One byte for the unit and two for the number, as Read and Write handle them.
    static constexpr size_t SIZE = 3;

    uint8_t ftsWidth = 0;  // one of WIDTH_TYPES
    int16_t wWidth = 0;

    qro_write::TableWidth GetTableWidth() const;
    static FtsWWidth FromTableWidth(const qro_write::TableWidth& width);

    void Read(qro_base::ByteReader& in) { in.Read(ftsWidth, wWidth); }
    void Write(qro_base::ByteWriter& out) const { out.Write(ftsWidth, wWidth); }
};

}  // namespace qro_write_filter
