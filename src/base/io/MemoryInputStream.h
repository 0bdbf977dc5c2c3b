#pragma once

#include "base/io/SeekableInputStream.h"

namespace qro_base {

// Reads bytes that the caller keeps alive. Available, Skip and Seek count to the last byte, not
// past it: the readers of compound files rely on that.
class MemoryInputStream : public SeekableInputStream {
public:
    MemoryInputStream(const char* bytes, unsigned long length);
    MemoryInputStream& operator=(const MemoryInputStream& other);

    int Read() override;
    unsigned long Read(char* buffer, unsigned long length) override;
    bool Close() override;
    unsigned long Available() override;
    bool Skip(unsigned long count) override;
    unsigned long Tell() override;
    bool Seek(unsigned long offset, int whence) override;

private:
    const char* bytes_;
    int length_;
    int position_ = 0;
};

} // namespace qro_base
