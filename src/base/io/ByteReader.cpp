/*
 * Moves through the bytes with every step checked against what is left: a request that goes too
 * far gets what exists, and MissRest then puts the reader at the end and clears IsIntact.
 */
#include "base/io/ByteReader.h"

#include <algorithm>

namespace qro_base {

std::span<const uint8_t> ByteReader::ReadBytes(size_t count) {
    const std::span<const uint8_t> bytes = bytes_.subspan(position_, std::min(count, GetLeft()));
    // Gets the full count, not the clipped one, so that a shortage is noticed.
    Skip(count);
    return bytes;
}

std::u16string ByteReader::ReadText(size_t units) {
    // The text grows only with bytes that exist, whatever length the file claims.
    std::u16string text(std::min(units, GetLeft() / 2), u'\0');
    for (char16_t& unit : text)
        ReadField(unit);
    // With 5 bytes left and 3 units wanted, two are read and the odd byte is passed over.
    if (text.size() < units)
        MissRest();
    return text;
}

bool ByteReader::Skip(size_t count) {
    if (count > GetLeft()) {
        MissRest();
        return false;
    }
    position_ += count;
    return true;
}

bool ByteReader::Seek(size_t position) {
    if (position > bytes_.size()) {
        MissRest();
        return false;
    }
    position_ = position;
    return true;
}

ByteReader ByteReader::GetPart(size_t offset, size_t count) const {
    // Subtracting can't wrap after the first check, while offset + count could.
    if (offset > bytes_.size() || count > bytes_.size() - offset)
        return {};
    return ByteReader(bytes_.subspan(offset, count));
}

}  // namespace qro_base
