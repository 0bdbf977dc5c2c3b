#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/DTTM.h"

namespace qro_write_filter {

// What later versions add to a comment.
struct ATRDPost10 {
    static constexpr size_t SIZE = 18;

    DTTM dttm;  // when it was made
    uint16_t padding1 = 0;
    uint32_t cDepth = 0;       // in its thread of replies
    int32_t diatrdParent = 0;  // how far away the comment is that it answers
    uint32_t discardRest = 0;

    void Read(qro_base::ByteReader& in) {
        in.Read(dttm, padding1, cDepth, diatrdParent, discardRest);
    }
    void Write(qro_base::ByteWriter& out) const {
        out.Write(dttm, padding1, cDepth, diatrdParent, discardRest);
    }
};

}  // namespace qro_write_filter
