#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// The tag by which a comment finds the bookmark around its text.
struct ATNBE {
    uint16_t bmc = 0;
    int32_t lTag = 0;
    int32_t lTagOld = 0;

    void Read(qro_base::ByteReader& in) { in.Read(bmc, lTag, lTagOld); }
    void Write(qro_base::ByteWriter& out) const { out.Write(bmc, lTag, lTagOld); }
};

}  // namespace qro_write_filter
