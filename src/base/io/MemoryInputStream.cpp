#include "base/io/MemoryInputStream.h"

#include <cstdio>
#include <cstring>
#include <limits>

namespace qro_base {

MemoryInputStream::MemoryInputStream(const char* bytes, unsigned long length)
    : bytes_(bytes),
      length_(bytes && length <= std::numeric_limits<int>::max() ? static_cast<int>(length) : 0) {
    SetOpen(length_ != 0);
}

MemoryInputStream& MemoryInputStream::operator=(const MemoryInputStream& other) {
    InputStream::operator=(other);
    return *this;
}

int MemoryInputStream::Read() {
    return position_ < length_ ? static_cast<unsigned char>(bytes_[position_++]) : -1;
}

unsigned long MemoryInputStream::Read(char* buffer, unsigned long length) {
    if (static_cast<int>(length) <= 0 || position_ >= length_) {
        return 0;
    }
    const int count = std::min(static_cast<int>(length), length_ - position_);
    std::memcpy(buffer, bytes_ + position_, count);
    position_ += count;
    return count;
}

bool MemoryInputStream::Close() {
    position_ = length_;
    return true;
}

unsigned long MemoryInputStream::Available() {
    return std::max(length_ - 1 - position_, 0);
}

bool MemoryInputStream::Skip(unsigned long count) {
    if (count >= static_cast<unsigned long>(length_ - position_)) {
        return false;
    }
    position_ += static_cast<int>(count);
    return true;
}

unsigned long MemoryInputStream::Tell() {
    return position_;
}

bool MemoryInputStream::Seek(unsigned long offset, int whence) {
    if (length_ == 0) {
        return false;
    }
    if (whence == SEEK_SET) {
        position_ = 0;
    } else if (whence == SEEK_END) {
        position_ = length_ - 1;
    }
    const unsigned long target = position_ + offset; // a step back wraps around
    if (target >= static_cast<unsigned long>(length_)) {
        return false;
    }
    position_ = static_cast<int>(target);
    return true;
}

} // namespace qro_base
