#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/FormatProperty.h"
#include "common/colors/Color.h"

namespace qro_write {

// The shading of a run, paragraph, table or cell: a pattern in one colour over a fill in another.
class Shade final : public qro_base::Clonable {
public:
    // Codes from 5 to 95 are dot patterns of that many percent.
    enum PATTERN : int {
        CLEAR = 0,
        // The pattern colour covers the fill.
        SOLID = 100,
        HORIZONTAL_STRIPE = 101,
        VERTICAL_STRIPE = 102,
        REVERSE_DIAGONAL_STRIPE = 103,
        DIAGONAL_STRIPE = 104,
        HORIZONTAL_CROSS = 105,
        DIAGONAL_CROSS = 106,
        THIN_HORIZONTAL_STRIPE = 107,
        THIN_VERTICAL_STRIPE = 108,
        THIN_REVERSE_DIAGONAL_STRIPE = 109,
        THIN_DIAGONAL_STRIPE = 110,
        THIN_HORIZONTAL_CROSS = 111,
        THIN_DIAGONAL_CROSS = 112,
        NIL = 113,
    };

    Shade() = default;
    explicit Shade(unsigned char pattern) : pattern_(pattern) {}

    Shade* Clone() const override { return new Shade(*this); }

    auto operator<=>(const Shade&) const = default;

    // clang-format off
    QRO_FORMAT_FIELD(uint8_t, Pattern, pattern_, CLEAR)
    QRO_FORMAT_FIELD(qro_common::Color, PatternColor, patternColor_, {})
    QRO_FORMAT_FIELD(qro_common::Color, Fill, fill_, {})
    // Only carried along.
    QRO_FORMAT_FIELD(qro_common::Color, ThirdColor, thirdColor_, {})
    // clang-format on
};

} // namespace qro_write
