/*
 * Appends bytes, zeros and text at the end of the buffer; each unit of text passes through
 * WriteField, which puts its low byte first.
 */
#include "base/io/ByteWriter.h"

namespace qro_base {

void ByteWriter::WriteBytes(std::span<const uint8_t> bytes) {
    bytes_.insert(bytes_.end(), bytes.begin(), bytes.end());
}

void ByteWriter::WriteZeros(size_t count) {
    bytes_.resize(bytes_.size() + count);
}

void ByteWriter::WriteText(std::u16string_view text) {
    for (const char16_t unit : text)
        WriteField(unit);
}

}  // namespace qro_base
