#pragma once

#include "base/io/OutputStream.h"

#include <memory>

namespace qro_base {

// Writes to another stream, which it owns, through a buffer. Neither Close nor the destructor
// flushes: call Flush first.
class BufferedOutputStream : public OutputStream {
public:
    BufferedOutputStream(OutputStream* out, unsigned long size);
    BufferedOutputStream& operator=(const BufferedOutputStream& other);

    bool Write(char byte) override;
    bool Write(const char* buffer, unsigned long length) override;
    bool Flush();
    bool Close() override;

private:
    std::unique_ptr<OutputStream> out_;
    unsigned long bufferSize_;
    std::unique_ptr<char[]> buffer_;
    unsigned long used_ = 0;
};

} // namespace qro_base
