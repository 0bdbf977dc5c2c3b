#pragma once

#include <concepts>
#include <cstdint>

namespace qro_write_filter {

// Where a small value stands in a word of flags, which a record keeps whole.
struct BitField {
    int first = 0;
    int count = 1;

    constexpr uint32_t GetMask() const { return ((uint32_t{1} << count) - 1) << first; }
    constexpr uint32_t Get(uint32_t word) const { return (word & GetMask()) >> first; }
    // Bits of the value that the field has no room for are dropped.
    template <std::unsigned_integral Word>
    constexpr void Set(Word& word, uint32_t value) const {
        word = static_cast<Word>((word & ~GetMask()) | (value << first & GetMask()));
    }
};

}  // namespace qro_write_filter
