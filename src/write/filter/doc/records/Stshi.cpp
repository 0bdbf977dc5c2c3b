/*
 * Reads and writes the header of a style sheet. The fixed part comes first, because its
 * stiMaxWhenSaved limits how many latent styles are taken after it.
 */
#include "write/filter/doc/records/Stshi.h"

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

void Stshif::Read(qro_base::ByteReader& in) {
    in.Read(cstd, cbSTDBaseInFile, flags, stiMaxWhenSaved, istdMaxFixedWhenSaved,
            nVerBuiltInNamesWhenSaved, ftcAsci, ftcFE, ftcOther);
}

void Stshif::Write(qro_base::ByteWriter& out) const {
    out.Write(cstd, cbSTDBaseInFile, flags, stiMaxWhenSaved, istdMaxFixedWhenSaved,
              nVerBuiltInNamesWhenSaved, ftcAsci, ftcFE, ftcOther);
}

void Stshi::Read(qro_base::ByteReader& in) {
    constexpr uint16_t LSD_SIZE = 4;
    in.Read(stshif, ftcBi);
    latentStyles.clear();
    // With another entry size the list stays empty, as the loop below can step through 4-byte
    // entries only.
    if (in.ReadUInt16() != LSD_SIZE)
        return;
    while (latentStyles.size() < stshif.stiMaxWhenSaved && in.GetLeft() >= LSD_SIZE) {
        // The first two bytes of an entry are kept as flags, the other two are skipped.
        latentStyles.push_back({in.ReadUInt16()});
        in.Skip(2);
    }
}

void Stshi::Write(qro_base::ByteWriter& out) const {
    out.Write(stshif);
}

}  // namespace qro_write_filter
