/*
 * Collects ranges of text and writes them as two tables: starts, each with the place of its end,
 * and ends. Write sorts the ends first, because a start can only name its end once that end has
 * its place.
 */
#include "write/filter/doc/write/RangeTables.h"

#include <algorithm>
#include <numeric>

#include "write/filter/doc/records/FBKF.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/PlcWriter.h"

namespace qro_write_filter {

bool RangeTables::Add(uint32_t start, uint32_t end, uint16_t columns) {
    // With this limit the places of the ends fit into 16 bits.
    if (ranges_.size() == UINT16_MAX)
        return false;
    ranges_.push_back({start, end, columns});
    return true;
}

std::vector<size_t> RangeTables::Sort(uint32_t Range::*place) const {
    std::vector<size_t> order(ranges_.size());
    std::iota(order.begin(), order.end(), size_t{0});
    std::ranges::stable_sort(order, {}, [&](size_t index) { return ranges_[index].*place; });
    return order;
}

void RangeTables::Write(DocExportContext& context, FIB::PAIR starts, FIB::PAIR ends,
                        uint32_t gap) const {
    PlcWriter<NoRecord> endTable;
    std::vector<uint16_t> endPlaces(ranges_.size());
    uint16_t place = 0;
    uint32_t limit = gap;
    // For the ranges 10 to 50 and 20 to 30 the ends sort to 30 and 50, so the first range gets end
    // place 1 and the second 0. With a gap of 3 both tables close at 53.
    for (const size_t index : Sort(&Range::end)) {
        endTable.Add(ranges_[index].end, {});
        endPlaces[index] = place++;
        limit = ranges_[index].end + gap;
    }
    PlcWriter<FBKF> startTable;
    for (const size_t index : GetOrder())
        startTable.Add(ranges_[index].start, {endPlaces[index], ranges_[index].columns});

    qro_base::ByteWriter startBytes;
    startTable.Write(startBytes, limit);
    context.AddTable(starts, startBytes.GetBytes());
    qro_base::ByteWriter endBytes;
    endTable.Write(endBytes, limit);
    context.AddTable(ends, endBytes.GetBytes());
}

}  // namespace qro_write_filter
