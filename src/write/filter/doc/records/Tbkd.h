#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// Where the text of linked text boxes goes on in the next one.
struct Tbkd {
    static constexpr size_t SIZE = 6;

    int16_t itxbxs = 0;  // the index of the text
    uint16_t dcpDepend = 0;
    uint16_t flags = 0;

    void Read(qro_base::ByteReader& in) { in.Read(itxbxs, dcpDepend, flags); }
    void Write(qro_base::ByteWriter& out) const { out.Write(itxbxs, dcpDepend, flags); }
};

}  // namespace qro_write_filter
