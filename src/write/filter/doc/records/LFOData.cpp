/*
 * Reads and writes a list's changes to its levels, each with a whole level behind it if its flags
 * say so.
 */
#include "write/filter/doc/records/LFOData.h"

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

void LFOLVL::Read(qro_base::ByteReader& in) {
    in.Read(iStartAt, flags);
    if (FORMATTING.Get(flags))
        in.Read(lvl.emplace());
}

void LFOLVL::Write(qro_base::ByteWriter& out) const {
    // The bit is set in a copy from lvl itself, so it can't contradict what follows.
    uint32_t word = flags;
    FORMATTING.Set(word, lvl.has_value());
    out.Write(iStartAt, word);
    if (lvl)
        out.Write(*lvl);
}

void LFOData::Read(qro_base::ByteReader& in, uint8_t count) {
    in.Read(cp);
    levels.clear();
    // Too high a count ends with the data.
    while (levels.size() < count && !in.IsAtEnd())
        in.Read(levels.emplace_back());
}

void LFOData::Write(qro_base::ByteWriter& out) const {
    out.Write(cp);
    for (const LFOLVL& level : levels)
        out.Write(level);
}

}  // namespace qro_write_filter
