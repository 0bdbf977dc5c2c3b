#pragma once

#include <compare>
#include <concepts>
#include <cstdint>

namespace qro_common {

// The mask of a record that says which of its properties are set: bit n stands for property n.
template <typename Word>
class ExistentMask {
public:
    ExistentMask() = default;
    ExistentMask(const ExistentMask&) = default;
    ExistentMask& operator=(const ExistentMask&) = default;
    virtual ~ExistentMask() = default;

    Word GetMask() const { return mask_; }
    void SetMask(Word mask) { mask_ = mask; }

    bool IsMarked(int property) const { return (mask_ >> property) & 1; }
    void Mark(int property) { mask_ |= Word{1} << property; }
    void Unmark(int property) { mask_ &= ~(Word{1} << property); }

    // Only for the comparison of a whole record, as in Clonable.
    template <std::same_as<ExistentMask> Base>
    bool operator==(const Base& other) const {
        return mask_ == other.mask_;
    }
    template <std::same_as<ExistentMask> Base>
    std::strong_ordering operator<=>(const Base& other) const {
        return mask_ <=> other.mask_;
    }

private:
    Word mask_ = 0;
};

using Existent32 = ExistentMask<uint32_t>;
using Existent64 = ExistentMask<uint64_t>;

}  // namespace qro_common
