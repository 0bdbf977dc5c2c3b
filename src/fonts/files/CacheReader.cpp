/*
 * Builds each number from single bytes, low byte first, so that the check for the end of the data
 * in ReadUInt8 serves the wider reads too.
 */
#include "fonts/files/CacheReader.h"

#include "base/io/InputStream.h"

namespace qro_common {

unsigned char CacheReader::ReadUInt8() {
    const int byte = good_ ? stream_.Read() : -1;
    if (byte < 0) {
        good_ = false;
        return 0;
    }
    return static_cast<unsigned char>(byte);
}

unsigned short CacheReader::ReadUInt16() {
    // Separate statements fix the order of the two reads, which the operands of one expression
    // would leave open.
    const unsigned int low = ReadUInt8();
    const unsigned int high = ReadUInt8();
    return static_cast<unsigned short>(good_ ? low | high << 8 : 0);
}

unsigned int CacheReader::ReadUInt32() {
    const unsigned int low = ReadUInt16();
    const unsigned int high = ReadUInt16();
    return good_ ? low | high << 16 : 0;
}

}  // namespace qro_common
