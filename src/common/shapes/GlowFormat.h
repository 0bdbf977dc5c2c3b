#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/ShapeFormatDefaults.h"

namespace qro_common {

// The glow around a shape, or none when it is not enabled. Lengths are EMU.
class GlowFormat : public qro_base::Clonable, public Existent32 {
public:
    GlowFormat* Clone() const override { return new GlowFormat(*this); }
    void Reset() { *this = GlowFormat(); }

    auto operator<=>(const GlowFormat&) const = default;

    // Fully transparent.
    static Color DefaultColor() {
        Color color = DEFAULT_GLOW_COLOR;
        color.SetAlpha(0);
        return color;
    }

    // clang-format off
    QRO_FORMAT_PROPERTY(0, bool, Enabled, enabled_, true)
    QRO_FORMAT_PROPERTY(1, Color, Color, color_, DefaultColor())
    QRO_FORMAT_PROPERTY(2, int64_t, Radius, radius_, 0)
    QRO_FORMAT_PROPERTY(3, int, Height, height_, 0)
    // clang-format on
};

}  // namespace qro_common
