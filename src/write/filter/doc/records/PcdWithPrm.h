#pragma once

#include <cstddef>
#include <cstdint>

#include "write/filter/doc/records/BitField.h"

namespace qro_base {
class ByteReader;
}

namespace qro_write_filter {

// A piece of the text: where its characters stand in the main stream, and how.
struct PcdWithPrm {
    static constexpr size_t SIZE = 8;
    static constexpr BitField FC = {0, 30};
    static constexpr BitField COMPRESSED = {30, 1};

    uint16_t flags = 0;
    uint32_t fc = 0;
    // A property modifier, or the index of a list of them, for the whole piece.
    uint16_t prm = 0;

    // The bytes of its characters; the end is the place behind the last one.
    uint64_t start = 0;
    uint64_t end = 0;

    // 8-bit characters instead of UTF-16.
    bool IsCompressed() const { return COMPRESSED.Get(fc); }

    void Read(qro_base::ByteReader& in);
    // Finds the bytes. The length is the distance between the two positions that stand around the
    // piece in the piece table.
    void SetTextRange(int32_t cch);
};

}  // namespace qro_write_filter
