/*
 * Turns positions that count from the start of a part into ranges within the whole text. GetPart
 * finds a part by adding up the lengths of those before it, and ReadAll moves the positions of a
 * table there.
 */
#include "write/filter/doc/read/TextRange.h"

#include <algorithm>
#include <cstdint>

#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/PositionTable.h"

namespace qro_write_filter {

TextRange TextRange::GetPart(const FIB& fib, FIB::TEXT part) {
    // Summed in 64 bits, so that a total beyond INT32_MAX can be noticed below instead of
    // overflowing.
    int64_t start = 0;
    for (int before = FIB::MAIN_TEXT; before < part; ++before)
        start += fib.GetTextLength(static_cast<FIB::TEXT>(before));
    const int64_t end = start + fib.GetTextLength(part);
    if (end > INT32_MAX)
        return {};
    return {static_cast<int>(start), static_cast<int>(end)};
}

std::vector<TextRange> TextRange::ReadAll(const DocReader& reader, FIB::PAIR table, FIB::TEXT part,
                                          size_t recordSize) {
    const TextRange all = GetPart(reader.GetFIB(), part);
    // The last position only says where the part ends, with a mark that belongs to none of them.
    const PositionTable positions(reader.ReadTable(table), recordSize);
    std::vector<TextRange> ranges;
    int64_t last = all.start;
    const auto getNext = [&](size_t index) {
        // Positions can't go back or leave the part: where it spans 100 to 150, the positions 0,
        // 20 and 10 become 100, 120 and 120, which makes the second range empty.
        last =
            std::clamp<int64_t>(int64_t{all.start} + positions.GetPosition(index), last, all.end);
        return static_cast<int>(last);
    };
    for (size_t index = 0; index + 1 < positions.GetCount(); ++index) {
        const int start = getNext(index);
        ranges.push_back({start, getNext(index + 1)});
    }
    return ranges;
}

}  // namespace qro_write_filter
