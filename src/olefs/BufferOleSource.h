#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "base/io/SeekableOutputStream.h"
#include "olefs/OleSource.h"

namespace qro_olefs {

// A compound file in memory. It grows as it is written.
class BufferOleSource final : public OleSource {
public:
    explicit BufferOleSource(std::vector<uint8_t> bytes = {}) : bytes_(std::move(bytes)) {}

    qro_base::SeekableInputStream* CreateInputStream() override;
    // Begins with an empty buffer. The source must outlive the stream.
    qro_base::SeekableOutputStream* CreateOutputStream() override;

    const std::vector<uint8_t>& GetBytes() const { return bytes_; }
    // The bytes, for good: the source is empty then.
    std::vector<uint8_t> TakeBytes() { return std::exchange(bytes_, {}); }

private:
    std::vector<uint8_t> bytes_;
};

}  // namespace qro_olefs
