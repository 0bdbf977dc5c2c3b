#pragma once

namespace qro_base {

// Sink of bytes. Nothing throws: a failure is false.
class OutputStream {
public:
    OutputStream() = default;
    OutputStream(const OutputStream&) = delete;

    // Copies the open flag only, never the target.
    virtual OutputStream& operator=(const OutputStream& other) {
        open_ = other.open_;
        return *this;
    }
    virtual ~OutputStream() = default;

    virtual bool Write(char byte) = 0;
    virtual bool Write(const char* buffer, unsigned long length) = 0;
    virtual bool Close() = 0;

    // Whether the target was usable when the stream was made. Closing doesn't change it.
    bool IsOpen() const { return open_; }

protected:
    void SetOpen(bool open) { open_ = open; }

private:
    bool open_ = false;
};

} // namespace qro_base
