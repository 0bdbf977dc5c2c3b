#pragma once

#include <array>
#include <cstdint>

#include "base/Clonable.h"

namespace qro_common {

// The signature of a font: what its OS/2 table says it covers.
struct Sig : qro_base::Clonable {
    static constexpr int UNICODE_SUBSET_COUNT = 128;

    Sig() = default;
    Sig(const std::array<uint32_t, 4>& unicodeSubsets, const std::array<uint32_t, 2>& codePages)
        : usb(unicodeSubsets), csb(codePages) {}

    Sig* Clone() const override { return new Sig(*this); }

    bool HasUnicodeSubset(int bit) const {
        return bit >= 0 && bit < UNICODE_SUBSET_COUNT && (usb[bit / 32] >> (bit % 32) & 1) != 0;
    }

    std::array<uint32_t, 4> usb{};  // Unicode subset bits, lowest first
    std::array<uint32_t, 2> csb{};  // code page bits, lowest first
};

}  // namespace qro_common
