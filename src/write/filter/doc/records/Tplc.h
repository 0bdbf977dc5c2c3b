#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

// The template that a list was made from.
struct Tplc {
    static constexpr BitField BUILT_IN = {0, 1};
    // Of a built-in template: its index and the language.
    static constexpr BitField ILBL = {1, 15};
    static constexpr BitField LID = {16, 16};
    // Of any other: an arbitrary number.
    static constexpr BitField USER = {1, 31};

    uint32_t value = 0;

    void Read(qro_base::ByteReader& in) { in.Read(value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(value); }
};

}  // namespace qro_write_filter
