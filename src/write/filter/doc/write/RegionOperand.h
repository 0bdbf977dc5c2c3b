#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace qro_base {
class ByteWriter;
}

namespace qro_write_filter {

class PrlWriter;

// What a table style sets for one region of a table.
struct RegionOperand {
    // What an operand has room for, besides the region.
    static constexpr size_t MAX_LIST = 253;

    uint16_t cnfc = 0;
    std::vector<uint8_t> grpprl;

    // Of a list that is too long, properties in the form of Word 97 go first where the list also
    // has them in the newer one, and then those at its end.
    static RegionOperand Make(uint16_t cnfc, const PrlWriter& list);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
