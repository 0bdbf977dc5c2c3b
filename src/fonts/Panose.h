/*
 * Keeps ten classification bytes, indexed by the Digit names, in an object that can be cloned.
 */
#pragma once

#include <array>
#include <cstdint>

#include "base/Clonable.h"

namespace qro_common {

// The PANOSE 1.0 classification of a font.
struct Panose : qro_base::Clonable {
    enum Digit : int {
        FAMILY_KIND,
        SERIF_STYLE,
        WEIGHT,
        PROPORTION,
        CONTRAST,
        STROKE_VARIATION,
        ARM_STYLE,
        LETTERFORM,
        MIDLINE,
        X_HEIGHT,
        // Is 10, since the names count from 0; it sizes the array, so it must stay last.
        DIGIT_COUNT,
    };

    Panose() = default;
    explicit Panose(const std::array<uint8_t, DIGIT_COUNT>& values) : digits(values) {}

    // The caller owns the copy.
    Panose* Clone() const override { return new Panose(*this); }

    std::array<uint8_t, DIGIT_COUNT> digits{};
};

}  // namespace qro_common
