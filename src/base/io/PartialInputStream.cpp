#include "base/io/PartialInputStream.h"

namespace qro_base {

PartialInputStream::PartialInputStream(InputStream& in, unsigned long length)
    : in_(in), left_(length) {}

PartialInputStream& PartialInputStream::operator=(const PartialInputStream& other) {
    InputStream::operator=(other);
    return *this;
}

int PartialInputStream::Read() {
    if (left_ == 0) {
        return -1;
    }
    left_--;
    return in_.Read();
}

unsigned long PartialInputStream::Read(char* buffer, unsigned long length) {
    if (left_ == 0) {
        return 0;
    }
    const unsigned long wanted = std::min(length, left_);
    unsigned long count = in_.Read(buffer, wanted);
    if (count > wanted) {
        count = 0;
    }
    left_ = length > left_ ? 0 : left_ - count;
    return count;
}

bool PartialInputStream::Close() {
    left_ = 0;
    return true;
}

unsigned long PartialInputStream::Available() {
    return left_;
}

bool PartialInputStream::Skip(unsigned long count) {
    count = std::min(count, left_);
    if (!in_.Skip(count)) {
        return false;
    }
    left_ -= count;
    return true;
}

} // namespace qro_base
