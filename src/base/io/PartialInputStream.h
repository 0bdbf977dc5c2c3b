#pragma once

#include "base/io/InputStream.h"

namespace qro_base {

// A window of fixed length on another stream, from its current position on. It bounds the payload
// of a record; the stream under it stays where the reads left it.
class PartialInputStream : public InputStream {
public:
    PartialInputStream(InputStream& in, unsigned long length);
    PartialInputStream& operator=(const PartialInputStream& other);

    int Read() override;
    unsigned long Read(char* buffer, unsigned long length) override;
    bool Close() override;
    unsigned long Available() override;
    bool Skip(unsigned long count) override;

private:
    InputStream& in_;
    unsigned long left_;
};

} // namespace qro_base
