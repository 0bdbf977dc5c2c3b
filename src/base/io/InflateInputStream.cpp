#include "base/io/InflateInputStream.h"

#include <cstring>
#include <zlib.h>

namespace qro_base {

InflateInputStream::InflateInputStream(InputStream& in, unsigned int length)
    : InflateInputStream(in, length, nullptr, 0) {}

InflateInputStream::InflateInputStream(InputStream& in, unsigned int length, char* output,
                                       unsigned int capacity)
    : in_(in),
      length_(length),
      output_(output),
      capacity_(capacity),
      lastRead_(static_cast<unsigned int>(in.Available())) {}

InflateInputStream& InflateInputStream::operator=(const InflateInputStream& other) {
    InputStream::operator=(other);
    return *this;
}

int InflateInputStream::Read() {
    if (capacity_ == 0) {
        return 0;
    }
    return Inflate(output_, capacity_) ? static_cast<int>(length_) : result_;
}

unsigned long InflateInputStream::Read(char* output, unsigned long capacity) {
    return Inflate(output, capacity) ? length_ : 0;
}

bool InflateInputStream::Close() {
    return false;
}

unsigned long InflateInputStream::Available() {
    return lastRead_;
}

bool InflateInputStream::Skip(unsigned long /*count*/) {
    return false;
}

// Moves output past what the data produced and lowers the capacity by it. What is left is zeroed:
// callers make room generously and would pass on old memory.
bool InflateInputStream::Inflate(char*& output, unsigned long& capacity) {
    z_stream stream {};
    result_ = inflateInit(&stream);
    bool ended = capacity == 0;
    while (!ended) {
        const unsigned long count = in_.Read(input_.data(), CHUNK_SIZE);
        lastRead_ = count > CHUNK_SIZE ? 0 : static_cast<unsigned int>(count);
        if (lastRead_ == 0) {
            break;
        }
        stream.next_in = reinterpret_cast<Bytef*>(input_.data());
        stream.avail_in = lastRead_;
        bool usedAllRoom = true;
        while (usedAllRoom && !ended) {
            const auto room = static_cast<unsigned int>(std::min(capacity, 0UL + CHUNK_SIZE));
            stream.next_out = reinterpret_cast<Bytef*>(output);
            stream.avail_out = room;
            result_ = inflate(&stream, Z_NO_FLUSH);
            output += room - stream.avail_out;
            capacity -= room - stream.avail_out;
            usedAllRoom = stream.avail_out == 0;
            if (result_ == Z_NEED_DICT) {
                result_ = Z_DATA_ERROR;
            }
            ended = capacity == 0 || result_ == Z_STREAM_END || result_ == Z_DATA_ERROR ||
                    result_ == Z_MEM_ERROR;
        }
    }
    inflateEnd(&stream);
    if (capacity > 0) {
        std::memset(output, 0, capacity);
    }
    return result_ != Z_DATA_ERROR && result_ != Z_MEM_ERROR;
}

} // namespace qro_base
