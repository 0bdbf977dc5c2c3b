#pragma once

#include "base/io/InputStream.h"

#include <memory>

namespace qro_base {

// Reads another stream, which it owns, through a buffer.
class BufferedInputStream : public InputStream {
public:
    BufferedInputStream(InputStream* in, unsigned long size);
    BufferedInputStream& operator=(const BufferedInputStream& other);

    // Refills the buffer with the next block. A short block marks the end of the data for good;
    // after it the answer is false.
    bool FillBuffer();

    int Read() override;

    // Stores the next byte and answers true; false at the end of the data.
    bool Read(int& value);

    // Copies bytes without consuming those that it takes from the buffer last: whoever moves block
    // by block follows it with Skip(length).
    unsigned long Read(char* buffer, unsigned long length) override;

    bool Close() override;
    unsigned long Available() override;
    bool Skip(unsigned long count) override;

protected:
    std::unique_ptr<InputStream> in_;
    unsigned long bufferSize_;
    std::unique_ptr<char[]> buffer_;
    char* readPointer_ = nullptr;
    char* dataEnd_ = nullptr;
};

} // namespace qro_base
