/*
 * Reads a table of count + 1 positions followed by count records, finding the place of each by its
 * index when it is asked for.
 */
#include "write/filter/doc/read/PositionTable.h"

#include <algorithm>
#include <utility>

namespace qro_write_filter {

namespace {

constexpr size_t POSITION_SIZE = 4;

}  // namespace

PositionTable::PositionTable(std::vector<uint8_t> table, size_t recordSize)
    : table_(std::move(table)), recordSize_(recordSize) {
    // With records of 2 bytes, 18 bytes give (18 - 4) / 6 = 2 records; the odd 2 bytes don't
    // count.
    if (table_.size() > POSITION_SIZE)
        count_ = (table_.size() - POSITION_SIZE) / (POSITION_SIZE + recordSize);
}

int PositionTable::GetPosition(size_t index) const {
    const uint32_t position =
        qro_base::ByteReader(table_).GetPart(index * POSITION_SIZE, POSITION_SIZE).ReadUInt32();
    // Larger values would turn negative as an int and break the ascending order.
    return static_cast<int>(std::min<uint32_t>(position, INT32_MAX));
}

qro_base::ByteReader PositionTable::GetRecord(size_t index) const {
    return qro_base::ByteReader(table_).GetPart((count_ + 1) * POSITION_SIZE + index * recordSize_,
                                                recordSize_);
}

}  // namespace qro_write_filter
