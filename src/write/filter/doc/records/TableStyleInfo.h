#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "text/formats/CnfStyle.h"

namespace qro_write_filter {

// The table style that a paragraph takes its looks from, and the regions that it belongs to.
struct TableStyleInfo {
    // The bits of the regions.
    static constexpr uint16_t CONDITIONS = 0x0FFF;

    int16_t istd = -1;
    uint16_t unknown1 = 0;
    uint32_t unknown2 = 0;
    uint16_t cnf = 0;
    uint16_t unknown3 = 0;
    uint32_t unknown4 = 0;

    qro_text::CnfStyle GetCnfStyle() const { return qro_text::CnfStyle(cnf & CONDITIONS); }

    void Read(qro_base::ByteReader& in) {
        in.Read(istd, unknown1, unknown2, cnf, unknown3, unknown4);
    }
    void Write(qro_base::ByteWriter& out) const {
        out.Write(istd, unknown1, unknown2, cnf, unknown3, unknown4);
    }
};

}  // namespace qro_write_filter
