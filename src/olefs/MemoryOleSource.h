#pragma once

#include <cstdint>
#include <vector>

#include "base/io/MemoryInputStream.h"
#include "olefs/OleSource.h"

namespace qro_olefs {

// Reads a compound file from bytes that the caller keeps alive. They can't be written.
class MemoryOleSource final : public OleSource {
public:
    explicit MemoryOleSource(const std::vector<uint8_t>& bytes) : bytes_(bytes) {}

    qro_base::MemoryInputStream* CreateInputStream() override {
        return new qro_base::MemoryInputStream(reinterpret_cast<const char*>(bytes_.data()),
                                               bytes_.size());
    }
    qro_base::SeekableOutputStream* CreateOutputStream() override { return nullptr; }

private:
    const std::vector<uint8_t>& bytes_;
};

}  // namespace qro_olefs
