#pragma once

namespace qro_base {

// The position that seekable streams add.
class SeekableStream {
public:
    virtual ~SeekableStream() = default;

    virtual unsigned long Tell() = 0;

    // whence is SEEK_SET, SEEK_CUR or SEEK_END; a step back is passed in two's complement.
    virtual bool Seek(unsigned long offset, int whence) = 0;
};

} // namespace qro_base
