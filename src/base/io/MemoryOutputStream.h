#pragma once

#include "base/io/SeekableOutputStream.h"

namespace qro_base {

// Writes into the caller's buffer and never past its capacity.
class MemoryOutputStream : public SeekableOutputStream {
public:
    MemoryOutputStream(char* buffer, unsigned int capacity);
    MemoryOutputStream& operator=(const MemoryOutputStream& other);

    bool Write(char byte) override;
    bool Write(const char* buffer, unsigned long length) override;
    bool Close() override;
    unsigned long Tell() override;
    bool Seek(unsigned long offset, int whence) override;

private:
    char* buffer_;
    unsigned int position_ = 0;
    unsigned int capacity_;
};

} // namespace qro_base
