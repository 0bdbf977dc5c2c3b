#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// The text of a text box or of a chain of linked ones.
struct FTXBXS {
    static constexpr size_t SIZE = 22;

    // The number of text boxes in the chain; in a free entry the index of the next free one.
    int32_t reusable01 = 0;
    // How often a free entry was used again.
    int32_t reusable02 = 0;
    uint16_t fReusable = 0;  // 1 when the entry is free
    int32_t lid = 0;         // the id of the shape

    // The last entry of a table only closes it, whatever it says of itself.
    void Read(qro_base::ByteReader& in, bool last = false) {
        in.Read(reusable01, reusable02, fReusable);
        in.Skip(4);
        in.Read(lid);
        in.Skip(4);
        if (last)
            fReusable = 1;
    }
    void Write(qro_base::ByteWriter& out) const {
        out.Write(reusable01, reusable02, fReusable);
        out.WriteZeros(4);
        out.Write(lid);
        out.WriteZeros(4);
    }
};

}  // namespace qro_write_filter
