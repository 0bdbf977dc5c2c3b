#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// One of the two or three marks of a field.
struct Fld {
    static constexpr size_t SIZE = 2;

    // The kinds of marks, which are also the characters in the text.
    static constexpr uint8_t BEGIN = 19;
    static constexpr uint8_t SEPARATOR = 20;
    static constexpr uint8_t END = 21;

    // The flags of an end mark.
    static constexpr BitField DIFFER = {0, 1};
    static constexpr BitField ZOMBIE_EMBED = {1, 1};
    static constexpr BitField RESULTS_DIRTY = {2, 1};
    static constexpr BitField RESULTS_EDITED = {3, 1};
    static constexpr BitField LOCKED = {4, 1};
    static constexpr BitField PRIVATE_RESULT = {5, 1};
    static constexpr BitField NESTED = {6, 1};
    static constexpr BitField HAS_SEPARATOR = {7, 1};

    uint8_t ch = 0;
    uint8_t grffld = 0;  // the type of a field at its begin mark, flags at its end mark

    void Read(qro_base::ByteReader& in) {
        in.Read(ch, grffld);
        ch &= 0x1F;
    }
    void Write(qro_base::ByteWriter& out) const { out.Write(ch, grffld); }
};

}  // namespace qro_write_filter
