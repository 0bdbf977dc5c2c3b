#include "base/io/LittleEndian.h"

#include "base/io/InputStream.h"
#include "base/io/OutputStream.h"

namespace qro_base {

namespace {

unsigned int ReadBytes(InputStream& in, int count) {
    unsigned int value = 0;
    for (int i = 0; i < count; i++) {
        value |= (static_cast<unsigned int>(in.Read()) & 0xFF) << (8 * i);
    }
    return value;
}

int WriteBytes(OutputStream& out, unsigned int value, int count) {
    char bytes[4];
    for (int i = 0; i < count; i++) {
        bytes[i] = static_cast<char>(value >> (8 * i));
    }
    return out.Write(bytes, count) ? count : 0;
}

} // namespace

int readInt32(const char* bytes, unsigned long offset) {
    unsigned int value = 0;
    for (int i = 0; i < 4; i++) {
        const unsigned int byte = static_cast<unsigned char>(bytes[offset + i]);
        value |= byte << (8 * i);
    }
    return static_cast<int>(value);
}

unsigned short readUInt16(InputStream& in) {
    return static_cast<unsigned short>(ReadBytes(in, 2));
}

int readInt32(InputStream& in) {
    return static_cast<int>(ReadBytes(in, 4));
}

unsigned int readUInt32(InputStream& in) {
    return ReadBytes(in, 4);
}

int WriteUInt16(OutputStream& out, unsigned short value) {
    return WriteBytes(out, value, 2);
}

int WriteUInt32(OutputStream& out, unsigned int value) {
    return WriteBytes(out, value, 4);
}

} // namespace qro_base
