/*
 * Looks up kerning by the two characters alone and stores the pairs as a 32-bit count followed by
 * two 32-bit characters and a 16-bit delta for each pair. Write and Read must keep to the same
 * order and widths.
 */
#include "fonts/metrics/KerningInfo.h"

#include "base/io/LittleEndian.h"
#include "fonts/files/CacheReader.h"

namespace qro_common {

int KerningInfo::Register(int first, int second, short delta) {
    return Register(KerningPair(first, second, delta));
}

int KerningInfo::GetDelta(int first, int second) const {
    // The delta of the key stays 0, since it takes no part in the comparison.
    const int index = Find(KerningPair(first, second));
    return index < 0 ? 0 : Get(index)->delta;
}

bool KerningInfo::Read(qro_base::InputStream& stream) {
    CacheReader reader(stream);
    const unsigned int count = reader.ReadUInt32();
    // The count comes from the stream, so a failed read ends the loop early however large it is.
    for (unsigned int i = 0; i < count && reader.IsGood(); ++i) {
        const int first = static_cast<int>(reader.ReadUInt32());
        const int second = static_cast<int>(reader.ReadUInt32());
        const short delta = static_cast<short>(reader.ReadUInt16());
        // A pair that is cut short is left out; the complete ones before it stay registered.
        if (reader.IsGood())
            Register(first, second, delta);
    }
    return reader.IsGood();
}

bool KerningInfo::Write(qro_base::OutputStream& stream) const {
    const int count = GetSize();
    bool written = qro_base::WriteUInt32(stream, static_cast<unsigned int>(count)) != 0;
    for (int i = 0; i < count && written; ++i) {
        const KerningPair& pair = *Get(i);
        written = qro_base::WriteUInt32(stream, static_cast<unsigned int>(pair.first)) != 0 &&
                  qro_base::WriteUInt32(stream, static_cast<unsigned int>(pair.second)) != 0 &&
                  qro_base::WriteUInt16(stream, static_cast<unsigned short>(pair.delta)) != 0;
    }
    return written;
}

}  // namespace qro_common
