#pragma once

#include "base/io/InputStream.h"

#include <array>

namespace qro_base {

// Inflates a whole zlib stream at once. A successful read answers the length given at
// construction, which the caller knows from its record header.
class InflateInputStream : public InputStream {
public:
    InflateInputStream(InputStream& in, unsigned int length);
    InflateInputStream(InputStream& in, unsigned int length, char* output, unsigned int capacity);
    InflateInputStream& operator=(const InflateInputStream& other);

    // Inflates into the buffer given at construction and moves past what it produced there.
    // Answers 0 without room, the zlib error code on failure.
    int Read() override;

    // Inflates into output and zeroes what the data didn't fill; 0 on a zlib error.
    unsigned long Read(char* output, unsigned long capacity) override;

    bool Close() override;

    // The count of the latest read from the stream under it.
    unsigned long Available() override;

    bool Skip(unsigned long count) override;

private:
    static constexpr unsigned int CHUNK_SIZE = 16384;

    bool Inflate(char*& output, unsigned long& capacity);

    InputStream& in_;
    unsigned int length_;
    char* output_;
    unsigned long capacity_;
    int result_ = 0; // of the last zlib call
    unsigned int lastRead_;
    std::array<char, CHUNK_SIZE> input_ {};
};

} // namespace qro_base
