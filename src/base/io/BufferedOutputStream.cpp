/*
 * Gathers small writes in one block and hands it to the owned stream when the next bytes don't
 * fit; with a size of 0 there is no buffer, and writing and flushing fail.
 */
#include "base/io/BufferedOutputStream.h"

#include <cstring>

namespace qro_base {

BufferedOutputStream::BufferedOutputStream(OutputStream* out, unsigned long size)
    : out_(out), bufferSize_(size) {
    if (size > 0) {
        buffer_.reset(new char[size]);
        SetOpen(true);
    }
}

BufferedOutputStream& BufferedOutputStream::operator=(const BufferedOutputStream& other) {
    OutputStream::operator=(other);
    return *this;
}

bool BufferedOutputStream::Write(char byte) {
    if (!buffer_ || (used_ == bufferSize_ && !Flush())) {
        return false;
    }
    buffer_[used_++] = byte;
    return true;
}

bool BufferedOutputStream::Write(const char* buffer, unsigned long length) {
    if (!buffer_) {
        return false;
    }
    // With a size of 8 and 3 bytes waiting, a write of 8 first flushes the 3, which keeps the
    // order, and then goes past the buffer.
    if (length >= bufferSize_) {
        return (used_ == 0 || Flush()) && out_->Write(buffer, length);
    }
    if (length > bufferSize_ - used_ && !Flush()) {
        return false;
    }
    if (length > 0) {
        std::memcpy(buffer_.get() + used_, buffer, length);
        used_ += length;
    }
    return true;
}

bool BufferedOutputStream::Flush() {
    if (!buffer_ || !out_->Write(buffer_.get(), used_)) {
        return false;
    }
    // Reached only after success, so a failed flush keeps the bytes waiting.
    used_ = 0;
    return true;
}

bool BufferedOutputStream::Close() {
    return out_->Close();
}

} // namespace qro_base
