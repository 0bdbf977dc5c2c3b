#pragma once

#include <cstdint>
#include <vector>

#include "write/filter/doc/records/TC80.h"

namespace qro_write_filter {

// The cells of a row and where they stand.
struct TDefTableOperand {
    // As many cells as a row may have.
    static constexpr size_t MAX_CELLS = 63;

    // The edges, in twips from the text's left: one more than cells.
    std::vector<int16_t> rgdxaCenter;
    std::vector<TC80> rgTc80;

    // Cells whose descriptors are missing have none of their properties, those without edges don't
    // count.
    void Read(qro_base::ByteReader& in);
    // There must be an edge more than cells.
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
