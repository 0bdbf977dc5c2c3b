#pragma once

namespace qro_base {

// Source of bytes. Nothing throws: a failure is false, 0 or -1. A stream placed under a buffered
// one must fill every request completely unless its data has ended.
class InputStream {
public:
    InputStream() = default;
    InputStream(const InputStream&) = delete;

    // Copies the open flag only, never the source.
    virtual InputStream& operator=(const InputStream& other) {
        open_ = other.open_;
        return *this;
    }
    virtual ~InputStream() = default;

    // The next byte as 0 to 255, or -1 when none is left.
    virtual int Read() = 0;

    // Copies up to length bytes and answers how many. At the end of the data that is 0, or for a
    // zip entry the value with all bits set: treat a count above length as 0.
    virtual unsigned long Read(char* buffer, unsigned long length) = 0;

    virtual bool Close() = 0;

    // The bytes left to read, by each stream's own rule.
    virtual unsigned long Available() = 0;

    virtual bool Skip(unsigned long count) = 0;

    // Whether the source was usable when the stream was made. Closing doesn't change it.
    bool IsOpen() const { return open_; }

protected:
    void SetOpen(bool open) { open_ = open; }

private:
    bool open_ = false;
};

} // namespace qro_base
