/*
 * Keeps a pattern style with its two colours, starting with no pattern and with black on white,
 * and can be cloned, reset and compared.
 */
#pragma once

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/colors/Color.h"
#include "common/shapes/PatternImageValue.h"

namespace qro_common {

// The pattern part of a fill.
class PatternFill : public qro_base::Clonable, public Existent32 {
public:
    PatternFill* Clone() const override { return new PatternFill(*this); }
    // The fresh object replaces what the bases hold as well as the three properties.
    void Reset() { *this = PatternFill(); }

    auto operator<=>(const PatternFill&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, PatternImageValue::STYLE, Style, style_, PatternImageValue::NONE)
    QRO_FORMAT_PROPERTY(1, Color, ForeColor, foreColor_, ColorValue::BLACK)
    QRO_FORMAT_PROPERTY(2, Color, BackColor, backColor_, ColorValue::WHITE)
    // clang-format on
};

}  // namespace qro_common
