#pragma once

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

private:
    Word mask_ = 0;
};

class Existent32 : public ExistentMask<uint32_t> {};
class Existent64 : public ExistentMask<uint64_t> {};

}  // namespace qro_common
