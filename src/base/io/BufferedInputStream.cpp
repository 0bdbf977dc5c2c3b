/*
 * Reads from another stream in blocks and serves small reads from memory. The bytes between
 * readPointer_ and dataEnd_ are those not yet handed out; when they meet, FillBuffer fetches the
 * next block. A block that comes back short marks the end, and the source isn't read again.
 */
#include "base/io/BufferedInputStream.h"

#include <cstring>

namespace qro_base {

BufferedInputStream::BufferedInputStream(InputStream* in, unsigned long size)
    : in_(in), bufferSize_(size) {
    if (size == 0) {
        return;
    }
    buffer_.reset(new char[size]);
    // Makes the buffer look full and used up, which FillBuffer requires.
    readPointer_ = dataEnd_ = buffer_.get() + size;
    FillBuffer();
    SetOpen(true);
}

BufferedInputStream& BufferedInputStream::operator=(const BufferedInputStream& other) {
    InputStream::operator=(other);
    return *this;
}

bool BufferedInputStream::FillBuffer() {
    // After a short block dataEnd_ lies before the buffer's end.
    if (!buffer_ || dataEnd_ != buffer_.get() + bufferSize_) {
        return false;
    }
    unsigned long count = in_->Read(buffer_.get(), bufferSize_);
    // More than was asked for can't be a count of bytes, so it is taken as none.
    if (count > bufferSize_) {
        count = 0;
    }
    readPointer_ = buffer_.get();
    dataEnd_ = readPointer_ + count;
    return true;
}

int BufferedInputStream::Read() {
    // A fill can succeed and still bring no bytes.
    if (readPointer_ == dataEnd_ && (!FillBuffer() || readPointer_ == dataEnd_)) {
        return -1;
    }
    return static_cast<unsigned char>(*readPointer_++);
}

bool BufferedInputStream::Read(int& value) {
    const int byte = BufferedInputStream::Read();
    if (byte < 0) {
        return false;
    }
    value = byte;
    return true;
}

unsigned long BufferedInputStream::Read(char* buffer, unsigned long length) {
    if (length == 0 || (readPointer_ == dataEnd_ && !FillBuffer())) {
        return 0;
    }
    unsigned long wanted = length;
    while (true) {
        const unsigned long count = std::min<unsigned long>(wanted, dataEnd_ - readPointer_);
        std::memcpy(buffer + (length - wanted), readPointer_, count);
        wanted -= count;
        if (wanted == 0 || !FillBuffer()) {
            return length - wanted;
        }
    }
}

bool BufferedInputStream::Close() {
    return in_->Close();
}

unsigned long BufferedInputStream::Available() {
    return in_->Available() + (dataEnd_ - readPointer_);
}

bool BufferedInputStream::Skip(unsigned long count) {
    // With 4 bytes left and blocks of 10, skipping 25 leaves 21, 11, then 1 to step over.
    while (count > static_cast<unsigned long>(dataEnd_ - readPointer_)) {
        count -= dataEnd_ - readPointer_;
        readPointer_ = dataEnd_;
        if (!FillBuffer()) {
            return true;
        }
    }
    readPointer_ += count;
    return true;
}

} // namespace qro_base
