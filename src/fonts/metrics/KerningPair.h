#pragma once

#include <tuple>

#include "base/Clonable.h"

namespace qro_common {

// How much closer two neighbouring characters move (negative) or how much further apart, in font
// units.
class KerningPair : public qro_base::Clonable {
public:
    KerningPair(int left, int right, short adjustment = 0)
        : first(left), second(right), delta(adjustment) {}

    KerningPair* Clone() const override { return new KerningPair(*this); }

    // By the two characters only.
    bool operator<(const KerningPair& other) const {
        return std::tie(first, second) < std::tie(other.first, other.second);
    }

    int first;
    int second;
    short delta;
};

}  // namespace qro_common
