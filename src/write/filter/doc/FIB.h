#pragma once

#include <array>
#include <cstdint>

namespace qro_base {
class SeekableInputStream;
}

namespace qro_write_filter {

// The file information block: the start of a DOC document's main stream, which tells what the file
// is and where everything in it lies.
class FIB {
public:
    // From this version on, files have the format of Word 97.
    static constexpr int WORD_97 = 192;

    explicit FIB(qro_base::SeekableInputStream& in);

    int GetVersion() const { return ReadUInt16(2); }
    bool IsEncrypted() const { return ReadUInt16(10) & 0x100; }
    // The characters of the main text.
    uint32_t GetTextLength() const { return ReadUInt16(76) | uint32_t{ReadUInt16(78)} << 16; }

private:
    uint16_t ReadUInt16(size_t offset) const {
        return static_cast<uint16_t>(bytes_[offset] | bytes_[offset + 1] << 8);
    }

    std::array<uint8_t, 2048> bytes_ = {};
};

}  // namespace qro_write_filter
