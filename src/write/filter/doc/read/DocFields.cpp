/*
 * Gathers the field marks of all text parts of the file into one map, keyed by position in the
 * whole text, so that a mark can be found later without knowing its part.
 */
#include "write/filter/doc/read/DocFields.h"

#include <cstdint>

#include "write/filter/doc/FieldPairs.h"
#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/PositionTable.h"

namespace qro_write_filter {

void DocFields::Read(const DocReader& reader) {
    int64_t partStart = 0;
    for (int part = 0; part < FIB::TEXT_COUNT; ++part) {
        const uint32_t length = reader.GetFIB().GetTextLength(static_cast<FIB::TEXT>(part));
        const PositionTable table(reader.ReadTable(FIELD_PAIRS[part]), Fld::SIZE);
        for (size_t index = 0; index < table.GetCount(); ++index) {
            const int position = table.GetPosition(index);
            // A negative position becomes a huge unsigned one here, and so is passed over as well.
            if (static_cast<uint32_t>(position) >= length || partStart + position > INT32_MAX)
                continue;
            Fld mark;
            table.GetRecord(index).Read(mark);
            // With parts of 100 and 20 characters, a mark at 5 in the second part gets the key
            // 105. The first mark at a position stays.
            marks_.try_emplace(static_cast<int>(partStart) + position, mark);
        }
        partStart += length;
    }
}

const Fld* DocFields::Find(int position) const {
    const auto found = marks_.find(position);
    return found != marks_.end() ? &found->second : nullptr;
}

}  // namespace qro_write_filter
