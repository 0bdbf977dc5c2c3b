#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// Builds a table of positions in the text, each with a number or a record of what stands there.
template <typename Record>
class PlcWriter {
public:
    bool IsEmpty() const { return entries_.empty(); }
    // Entries may come in any order. Those of one position keep theirs.
    void Add(uint32_t position, const Record& record) { entries_.emplace_back(position, record); }

    size_t GetCount() const { return entries_.size(); }
    // That of an entry, counted as they came.
    Record& GetRecord(size_t index) { return entries_[index].second; }

    // The positions in ascending order, the one that closes the table, then the records.
    void Write(qro_base::ByteWriter& out, uint32_t end) const {
        std::vector<const Entry*> sorted;
        for (const Entry& entry : entries_)
            sorted.push_back(&entry);
        std::ranges::stable_sort(sorted, {}, &Entry::first);
        for (const Entry* entry : sorted)
            out.Write(entry->first);
        out.Write(end);
        for (const Entry* entry : sorted)
            out.Write(entry->second);
    }

private:
    using Entry = std::pair<uint32_t, Record>;

    std::vector<Entry> entries_;
};

// For tables that hold nothing but positions.
using NoRecord = std::array<uint8_t, 0>;

}  // namespace qro_write_filter
