#include "base/io/MemoryOutputStream.h"

#include <cstdio>
#include <cstring>

namespace qro_base {

MemoryOutputStream::MemoryOutputStream(char* buffer, unsigned int capacity)
    : buffer_(buffer), capacity_(buffer ? capacity : 0) {
    SetOpen(capacity_ != 0);
}

MemoryOutputStream& MemoryOutputStream::operator=(const MemoryOutputStream& other) {
    OutputStream::operator=(other);
    return *this;
}

bool MemoryOutputStream::Write(char byte) {
    return Write(&byte, 1);
}

bool MemoryOutputStream::Write(const char* buffer, unsigned long length) {
    if (length > capacity_ - position_) {
        return false;
    }
    if (length > 0) {
        std::memcpy(buffer_ + position_, buffer, length);
        position_ += static_cast<unsigned int>(length);
    }
    return true;
}

bool MemoryOutputStream::Close() {
    buffer_ = nullptr;
    position_ = 0;
    capacity_ = 0;
    return true;
}

unsigned long MemoryOutputStream::Tell() {
    return position_;
}

bool MemoryOutputStream::Seek(unsigned long offset, int whence) {
    unsigned long target = position_;
    if (whence == SEEK_SET) {
        target = offset;
    } else if (whence == SEEK_CUR) {
        target += offset; // a step back wraps around
    } else if (whence == SEEK_END) {
        target = capacity_ - 1UL;
    } else {
        return true;
    }
    if (target >= capacity_) {
        return false;
    }
    position_ = static_cast<unsigned int>(target);
    return true;
}

} // namespace qro_base
