/*
 * Keeps one int for a code point of the block, so that -1 can mean no value while the whole 16-bit
 * range stays usable. Get and Set turn a code point into an offset from the first one. Write
 * stores the bounds, a count and pairs of offset and value; Read takes them in the same order and
 * checks them before use.
 */
#include "fonts/CodePointValues.h"

#include <algorithm>

#include "base/io/LittleEndian.h"
#include "fonts/files/CacheReader.h"

namespace qro_common {

// The bounds are kept even when they are impossible, but the block then has no values. The size is
// worked out only after the check, so it can't be negative.
CodePointValues::CodePointValues(int first, int last)
    : first_(first),
      last_(last),
      values_(first >= 0 && IsPossible(first, last) ? last - first + 1 : 0, NO_VALUE) {}

bool CodePointValues::IsPossible(int first, int last) {
    if (first < 0)
        return first == -1 && last == -1;
    // A difference of 0xFFFF still fits: that is 65,536 code points with offsets 0 to 65535.
    return last >= first && last - first <= 0xFFFF;
}

std::optional<unsigned short> CodePointValues::Get(unsigned int codePoint) const {
    // Widened first, so that a code point before the block gives a negative offset instead of
    // wrapping round.
    const long long offset = static_cast<long long>(codePoint) - first_;
    return offset >= 0 && offset < GetSize() ? GetAt(static_cast<int>(offset)) : std::nullopt;
}

std::optional<unsigned short> CodePointValues::GetAt(int offset) const {
    // Throws std::out_of_range for an offset outside the block.
    const int value = values_.at(offset);
    if (value == NO_VALUE)
        return std::nullopt;
    return static_cast<unsigned short>(value);
}

void CodePointValues::Set(unsigned int codePoint, unsigned short value) {
    const long long offset = static_cast<long long>(codePoint) - first_;
    if (offset >= 0 && offset < GetSize())
        values_[static_cast<size_t>(offset)] = value;
}

void CodePointValues::RemoveAll() {
    std::fill(values_.begin(), values_.end(), NO_VALUE);
}

bool CodePointValues::Read(qro_base::InputStream& stream) {
    CacheReader reader(stream);
    // The cast turns a stored 0xFFFFFFFF back into the -1 of an empty block.
    const int first = static_cast<int>(reader.ReadUInt32());
    const int last = static_cast<int>(reader.ReadUInt32());
    const int count = reader.ReadUInt16();
    *this = CodePointValues(first, last);
    bool possible = IsPossible(first, last) && count <= GetSize();
    for (int i = 0; i < count && possible && reader.IsGood(); ++i) {
        const size_t offset = reader.ReadUInt16();
        const unsigned short value = reader.ReadUInt16();
        // Checked for each pair, because a small count can still come with an offset past the end.
        possible = offset < values_.size();
        if (possible)
            values_[offset] = value;
    }
    if (possible && reader.IsGood())
        return true;
    *this = CodePointValues(-1, -1);
    return false;
}

bool CodePointValues::Write(qro_base::OutputStream& stream) const {
    const auto count = values_.size() - std::count(values_.begin(), values_.end(), NO_VALUE);
    // The count has 16 bits, so a completely filled block of 65,536 characters drops its last.
    const size_t stored = std::min<size_t>(count, 0xFFFF);
    bool written = qro_base::WriteUInt32(stream, static_cast<unsigned int>(first_)) != 0 &&
                   qro_base::WriteUInt32(stream, static_cast<unsigned int>(last_)) != 0 &&
                   qro_base::WriteUInt16(stream, static_cast<unsigned short>(stored)) != 0;
    // Counts stored values, not offsets, so the loop ends at the last one written.
    for (size_t offset = 0, done = 0; done < stored && written; ++offset) {
        if (values_[offset] == NO_VALUE)
            continue;
        written = qro_base::WriteUInt16(stream, static_cast<unsigned short>(offset)) != 0 &&
                  qro_base::WriteUInt16(stream, static_cast<unsigned short>(values_[offset])) != 0;
        ++done;
    }
    return written;
}

}  // namespace qro_common
