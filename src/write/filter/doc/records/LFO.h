#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// A list as paragraphs refer to it: a definition, and how many of its levels an LFOData changes.
struct LFO {
    static constexpr size_t SIZE = 16;

    int32_t lsid = 0;  // the id of the definition
    uint8_t clfolvl = 0;
    uint8_t ibstFltAutoNum = 0;
    uint8_t grfhic = 0;

    void Read(qro_base::ByteReader& in) {
        in.Read(lsid);
        in.Skip(8);
        in.Read(clfolvl, ibstFltAutoNum, grfhic);
        in.Skip(1);
    }
    void Write(qro_base::ByteWriter& out) const {
        out.Write(lsid);
        out.WriteZeros(8);
        out.Write(clfolvl, ibstFltAutoNum, grfhic);
        out.WriteZeros(1);
    }
};

}  // namespace qro_write_filter
