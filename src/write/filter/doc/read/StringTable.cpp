/*
 * Reads a table of counted UTF-16 strings, each followed by a block of extra bytes whose size the
 * header gives once for all entries.
 */
#include "write/filter/doc/read/StringTable.h"

#include <utility>

#include "base/io/ByteReader.h"

namespace qro_write_filter {

std::vector<StringTable::Entry> StringTable::Read(std::span<const uint8_t> table) {
    constexpr uint16_t WIDE_TEXT = 0xFFFF;
    qro_base::ByteReader in(table);
    if (in.ReadUInt16() != WIDE_TEXT)
        return {};
    const size_t count = in.ReadUInt16();
    const size_t dataSize = in.ReadUInt16();
    std::vector<Entry> entries;
    while (entries.size() < count && !in.IsAtEnd()) {
        const size_t length = in.ReadUInt16();
        Entry entry;
        entry.text = in.ReadText(length);
        entry.data = in.ReadBytes(dataSize);
        // An entry that the table cuts short is dropped, while those before it are kept.
        if (!in.IsIntact())
            break;
        entries.push_back(std::move(entry));
    }
    return entries;
}

}  // namespace qro_write_filter
