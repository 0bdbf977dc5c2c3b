#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "base/io/ByteReader.h"

namespace qro_write_filter {

// A table of positions in the text in ascending order. It has a record for each but the last one.
class PositionTable {
public:
    // As much as is really there.
    PositionTable(std::vector<uint8_t> table, size_t recordSize);

    // How many records there are.
    size_t GetCount() const { return count_; }
    // The index may be that of the last position, too. An empty table has only 0.
    int GetPosition(size_t index) const;
    qro_base::ByteReader GetRecord(size_t index) const;

private:
    std::vector<uint8_t> table_;
    size_t recordSize_;
    size_t count_ = 0;
};

}  // namespace qro_write_filter
