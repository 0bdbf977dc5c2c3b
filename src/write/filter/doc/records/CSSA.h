#pragma once

#include <cstdint>

#include "write/filter/doc/records/ItcFirstLim.h"

namespace qro_write_filter {

// The space at some sides of several cells of a row, or between them.
struct CSSA {
    // The sides.
    static constexpr uint8_t TOP = 0x01;
    static constexpr uint8_t LEFT = 0x02;
    static constexpr uint8_t BOTTOM = 0x04;
    static constexpr uint8_t RIGHT = 0x08;
    static constexpr uint8_t ALL_SIDES = 0x0F;
    // The only unit that spaces have.
    static constexpr uint8_t FTS_DXA = 3;

    ItcFirstLim cells;
    uint8_t grfbrc = 0;
    uint8_t ftsWidth = FTS_DXA;
    uint16_t wWidth = 0;

    void Read(qro_base::ByteReader& in) { in.Read(cells, grfbrc, ftsWidth, wWidth); }
    void Write(qro_base::ByteWriter& out) const { out.Write(cells, grfbrc, ftsWidth, wWidth); }
};

}  // namespace qro_write_filter
