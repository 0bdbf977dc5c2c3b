#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// Where a floating shape stands. The rectangle is in twips.
struct SPA {
    static constexpr size_t SIZE = 26;

    // The fields of the flags.
    static constexpr BitField HDR = {0, 1};  // in a header or footer
    static constexpr BitField BX = {1, 2};   // what the horizontal position starts from
    static constexpr BitField BY = {3, 2};   // what the vertical position starts from
    static constexpr BitField WR = {5, 4};   // how text flows around it
    static constexpr BitField WRK = {9, 4};  // on which sides text flows
    static constexpr BitField RCA_SIMPLE = {13, 1};
    static constexpr BitField BELOW_TEXT = {14, 1};
    static constexpr BitField ANCHOR_LOCK = {15, 1};

    int32_t lid = 0;  // the id of the shape
    int32_t xaLeft = 0;
    int32_t yaTop = 0;
    int32_t xaRight = 0;
    int32_t yaBottom = 0;
    uint16_t flags = 0;

    void Read(qro_base::ByteReader& in) {
        in.Read(lid, xaLeft, yaTop, xaRight, yaBottom, flags);
        in.Skip(4);
    }
    void Write(qro_base::ByteWriter& out) const {
        out.Write(lid, xaLeft, yaTop, xaRight, yaBottom, flags);
        out.WriteZeros(4);
    }
};

}  // namespace qro_write_filter
