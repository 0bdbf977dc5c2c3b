#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "write/filter/doc/FIB.h"

namespace qro_write_filter {

class DocExportContext;

// Builds the two tables that tell which stretches of the text have something attached to them: one
// with the starts, which name their ends, and one with the ends. Readers need both sorted.
class RangeTables {
public:
    // The columns are those of FBKF::bkc. Answers false, and adds nothing, when the file has no
    // number left for another range.
    bool Add(uint32_t start, uint32_t end, uint16_t columns = 0);

    // The ranges, counted from 0 as they were added, in the order of the table of starts. Whatever
    // else the file says of them has the same order.
    std::vector<size_t> GetOrder() const { return Sort(&Range::start); }

    // Both tables close so far behind the last end.
    void Write(DocExportContext& context, FIB::PAIR starts, FIB::PAIR ends, uint32_t gap) const;

private:
    struct Range {
        uint32_t start;
        uint32_t end;
        uint16_t columns;
    };

    std::vector<size_t> Sort(uint32_t Range::*place) const;

    std::vector<Range> ranges_;
};

}  // namespace qro_write_filter
