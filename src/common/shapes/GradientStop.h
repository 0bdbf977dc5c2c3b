#pragma once

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/colors/Color.h"

namespace qro_common {

// A colour at a place along a gradient.
class GradientStop : public qro_base::Clonable, public Existent32 {
public:
    GradientStop() = default;
    GradientStop(const Color& color, float position) {
        SetColor(color);
        SetPosition(position);
    }

    GradientStop* Clone() const override { return new GradientStop(*this); }
    void Reset() { *this = GradientStop(); }

    auto operator<=>(const GradientStop&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, Color, Color, color_, Color())
    // A fraction of the way.
    QRO_FORMAT_PROPERTY(1, float, Position, position_, 0)
    // clang-format on
};

}  // namespace qro_common
