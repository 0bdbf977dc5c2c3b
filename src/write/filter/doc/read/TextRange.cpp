#include "write/filter/doc/read/TextRange.h"

#include <algorithm>
#include <cstdint>

#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/PositionTable.h"

namespace qro_write_filter {

std::vector<TextRange> TextRange::ReadAll(const DocReader& reader, FIB::PAIR table,
                                          FIB::TEXT part) {
    int64_t partStart = 0;
    for (int before = FIB::MAIN_TEXT; before < part; ++before)
        partStart += reader.GetFIB().GetTextLength(static_cast<FIB::TEXT>(before));
    const int64_t partEnd = partStart + reader.GetFIB().GetTextLength(part);
    if (partEnd > INT32_MAX)
        return {};

    // The last position only says where the part ends, with a mark that belongs to none of them.
    const PositionTable positions(reader.ReadTable(table), 0);
    std::vector<TextRange> ranges;
    int64_t last = partStart;
    const auto getNext = [&](size_t index) {
        last = std::clamp(partStart + positions.GetPosition(index), last, partEnd);
        return static_cast<int>(last);
    };
    for (size_t index = 0; index + 1 < positions.GetCount(); ++index) {
        const int start = getNext(index);
        ranges.push_back({start, getNext(index + 1)});
    }
    return ranges;
}

}  // namespace qro_write_filter
