/*
 * Keeps a compound file in a vector, from which it is read and into which it is written. An output
 * stream works directly on the source's vector, and creating one empties it, so the former content
 * must have been used by then.
 */
#include "olefs/BufferOleSource.h"

#include <algorithm>
#include <cstdio>

#include "base/io/MemoryInputStream.h"

namespace qro_olefs {

namespace {

// Like a file, it may be written behind its end; what lies between is zero.
class BufferOutputStream final : public qro_base::SeekableOutputStream {
public:
    explicit BufferOutputStream(std::vector<uint8_t>& bytes) : bytes_(bytes) { SetOpen(true); }

    bool Write(char byte) override { return Write(&byte, 1); }
    bool Write(const char* buffer, unsigned long length) override {
        // The larger of the two sizes is taken, so that a write in the middle doesn't cut off what
        // follows. With 10 bytes, position 8 and length 4 the vector grows to 12; at position 2 it
        // stays at 10.
        bytes_.resize(std::max<size_t>(bytes_.size(), position_ + length));
        std::copy_n(buffer, length, bytes_.begin() + static_cast<ptrdiff_t>(position_));
        position_ += length;
        return true;
    }
    bool Close() override { return true; }
    unsigned long Tell() override { return position_; }
    // Only moves the position; the vector doesn't grow before the next write.
    bool Seek(unsigned long offset, int whence) override {
        const unsigned long start = whence == SEEK_CUR   ? position_
                                    : whence == SEEK_END ? bytes_.size()
                                                         : 0;
        position_ = start + offset;
        return true;
    }

private:
    std::vector<uint8_t>& bytes_;
    unsigned long position_ = 0;
};

}  // namespace

qro_base::SeekableInputStream* BufferOleSource::CreateInputStream() {
    return new qro_base::MemoryInputStream(reinterpret_cast<const char*>(bytes_.data()),
                                           bytes_.size());
}

qro_base::SeekableOutputStream* BufferOleSource::CreateOutputStream() {
    bytes_.clear();
    return new BufferOutputStream(bytes_);
}

}  // namespace qro_olefs
